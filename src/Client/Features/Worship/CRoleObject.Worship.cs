namespace Vela.Client;

public partial class CRoleObject // statues of the best that it comes near
{
    /// <summary>The ring around each, by who it is.</summary>
    readonly Dictionary<string, CheckPos> dicWorshipCheckPos = [];

    public void AddWorshipChecks(string ident, float x, float y, float z, float radius, CGameObject npc)
    {
        if (dicWorshipCheckPos.ContainsKey(ident))
            return;
        var check = new CheckPos(OnGround(new(x, y, z)), OnWorshipCheck, radius, [npc]);
        dicWorshipCheckPos.Add(ident, check);
        CheckPosManager.Add(check);
    }

    public void RemoveWorshipChecks(string ident)
    {
        if (!dicWorshipCheckPos.Remove(ident, out var check))
            return;
        if (check.isEnter)
            check.Leave();
        CheckPosManager.Remove(check);
    }

    /// <summary>Near a statue lies what one brings to it, in the place of the skills.</summary>
    public void OnWorshipCheck(CheckPos? check)
    {
        if (check?.objects is not [CGameObject statue, ..])
            return;
        if (check.isEnter)
            UIManager.CallPanelFunc<PlayerMainPanel>(nameof(PlayerMainPanel.OfferWorship), null, [statue]);
        else if (dicWorshipCheckPos.Values.FirstOrDefault(static other => other.isEnter) is { objects: [CGameObject next, ..] }) // their rings meet
            mPlayerMainPanel.Alive()?.OfferWorship(next);
        else
            mPlayerMainPanel.Alive()?.EndWorship();
    }
}

public partial class CNpcObject // a statue of one of the best
{
    [NpcScript("WorshipNpc")]
    Action? WatchWorshippers(NpcTpl info)
    {
        var ident = mstrIdent;
        ObjectManager.mRole?.AddWorshipChecks(ident, Position.X, Position.Y, Position.Z, GameConfigManager.GetIntVal("SpecialRing"), this);
        return () => ObjectManager.mRole?.RemoveWorshipChecks(ident);
    }
}
