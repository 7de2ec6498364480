namespace Vela.Client;

public partial class CNpcObject // who gets what a boss leaves behind
{
    /// <summary>The player to whom the award would go now.</summary>
    public CGameObject? dropAwardPlayer { get; private set; }

    /// <summary>Who is to get whose award, by ident: the player may be out of view.</summary>
    static readonly Dictionary<CNpcObject, string> Awards = [];

    void OnPropDropAwardPlayerChange()
    {
        var holder = ObjectID.zero;
        mDataObject?.QueryPropObject("DropAwardPlayer", ref holder);
        if (holder.IsNull || IsDead)
        {
            ForgetAward();
            return;
        }
        Awards[this] = holder.ToString();
        if (ObjectManager.FindObject(Awards[this]) is { } player)
            SetAwardHolder(player);
    }

    void ForgetAward()
    {
        Awards.Remove(this);
        SetAwardHolder(null);
    }

    /// <summary>A player has come into view, or has a new plate: whether the medal belongs on it.</summary>
    public static bool GetsAward(CGameObject player)
    {
        var gets = false;
        foreach (var (npc, ident) in Awards)
            if (ident == player.mstrIdent)
            {
                npc.SetAwardHolder(player);
                gets = true;
            }
        return gets && !GameSceneManager.bInSingleZoneScene();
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
