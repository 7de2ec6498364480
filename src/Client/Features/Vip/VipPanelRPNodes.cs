namespace Vela.RedPoint;

/// <summary>The cards, for who is no VIP and hasn't looked at them. News of his VIP time isn't worth a badge: the main screen tells it.</summary>
public sealed class VipPanelVipRPNode : RedPointNode
{
    bool isConfirm, listener;

    public override void SetListeners()
    {
        base.SetListeners();
        listener = true;
        Listeners.Add(ObjectManager.mRole?.eventTimerRecordData, OnVipTimeChanged);
    }

    void OnVipTimeChanged(RecordMode mode, int key, EventTimerRecordItem? timer)
    {
        if (key != CRoleObject.VipTimer && timer is not null)
            return;
        listener = true;
        Evaluate();
    }

    public override void OnEvaluate()
    {
        base.OnEvaluate();
        ShowRed = !listener && !isConfirm && ObjectManager.mRole?.CheckVip() == false;
        listener = false;
    }

    public override void OnConfirm() => ShowRed = !(isConfirm = true);
}

/// <summary>Shows until the player has looked at the products.</summary>
public class VipPanelRechageRPNode : RedPointNode
{
    public override void SetListeners()
    {
        base.SetListeners();
        ShowRed = true;
    }

    public override void OnConfirm() => ShowRed = false;
}

/// <inheritdoc/>
public sealed class VipPanelGiftRPNode : VipPanelRechageRPNode;
