using static Vela.Client.CRoleObject;
using static Vela.Client.TextManager;

namespace Vela.Client;

/// <summary>The page "VIP": the cards for sale, or for whoever is a VIP the own level and what each level has. It changes with the role.</summary>
public sealed partial class VipPanelVip : SubPanelLogic
{
    UICommonBind _names = null!;
    CRoleObject? role;
    VipLvItem? curSelectedItem;
    VipLvParam? curSelectedVip;

    SceneObject Child(string name) => _names.Get<SceneObject>(name)!;
    Text Text(string name) => _names.Get<Text>(name)!;

    static long TimeLeft(EventTimerRecordItem timer) => UtilTools.GetRemainingTime(timer.endTime);

    public override void OnInit()
    {
        _names = Get<UICommonBind>()!;
        InitCards();
        InitLevels();
    }

    public override void OnOpen(Args? args)
    {
        role = ObjectManager.mRole;
        role?.eventTimerRecordData.RegistCallback(OnVipTimeChanged);
        ShowPage();
    }

    protected override void OnLeave()
    {
        role?.eventTimerRecordData.UnRegistCallback(OnVipTimeChanged);
        LeaveCards();
        LeaveLevels();
        role = null;
    }

    void ShowPage()
    {
        var isVip = role?.CheckVip() == true;
        Child("page_NoVip").SetActive(!isVip);
        Child("page_HasVip").SetActive(isVip);
        (curSelectedItem, curSelectedVip) = (null, null);
        if (isVip)
        {
            LeaveCards();
            ShowVipPage();
        }
        else
        {
            LeaveLevels();
            ShowVipCards();
        }
    }

    void OnVipTimeChanged(RecordMode mode, int key, EventTimerRecordItem? timer)
    {
        if (key != VipTimer)
            return;
        if (role?.CheckVip() == true && Child("page_HasVip").activeSelf)
            ShowTimeLeft();
        else
            ShowPage();
    }
}
