using Vela.Client.Core;

namespace Vela.Client;

public partial class CNpcObject // who gets what a boss leaves behind
{
    /// <summary>The player to whom the award would go now.</summary>
    public CGameObject? dropAwardPlayer { get; private set; }

    void OnPropDropAwardPlayerChange()
    {
        var holder = ObjectID.zero;
        mDataObject?.QueryPropObject("DropAwardPlayer", ref holder);
        if (holder.IsNull)
            SetAwardHolder(null);
        else if (!IsDead && ObjectManager.FindObject(holder.ToString()) is { } player)
            SetAwardHolder(player);
    }

    /// <summary>The holder has a flag over the head. The role's skills go first at whoever stands between it and the award.</summary>
    void SetAwardHolder(CGameObject? player)
    {
        if (dropAwardPlayer == player)
            return;
        var plates = GameSceneManager.bInSingleZoneScene() ? null : mPlayerHeadPanel.Alive();
        if (dropAwardPlayer is { } before)
            plates?.HideSpecFlag(before);
        dropAwardPlayer = player;
        if (player is not null)
            plates?.ShowSpecFlag(player, 1);
        Instance.Get<LockTargetControl>()!.SetSpecTarget(player is CRoleObject ? this : player);
        if (player is null && GameSceneManager.GetSceneMode() != SceneMode.WorldBoss)
            OnAwardOver();
    }

    /// <summary>Nobody fights for it any more.</summary>
    partial void OnAwardOver();
}
