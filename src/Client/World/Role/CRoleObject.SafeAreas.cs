/*
 * Keeps circles on the ground, each under its own ident, and tells whether a point lies in one of
 * them. The NPC script puts its circle on the player's role and returns the action that takes it
 * out again.
 */
namespace Vela.Client;

public partial class CRoleObject // areas in which nobody stands in the way of others
{
    readonly DictionaryEx<string, Cricle2D> mSafeArea = new();

    /// <summary>The scene itself lets nobody attack.</summary>
    public bool bInSafeArea
    {
        get
        {
            const int safe = 1;
            // Stays 0, which doesn't count as safe, when there is no scene to ask.
            var kind = 0;
            GameSceneManager.mScene?.QueryPropInt("AttackType", ref kind);
            return kind == safe;
        }
    }

    /// <param name="ident">Of whoever stands in its middle.</param>
    public void AddSafeArea(string ident, Cricle2D area)
    {
        mSafeArea[ident] = area;
        RefreshDynamicGrid();
    }

    public bool RemoveSafeArea(string ident) => mSafeArea.Remove(ident);

    partial void ClearSafeAreas() => mSafeArea.Clear();

    public bool CheckSafeArea(float x, float y, float z) => TestInSafeArea(x, y, z);

    /// <summary>
    /// Height doesn't count and the rim does: with the middle at (10, 10) and radius 5, the point
    /// (13, 14) gives 9 + 16 = 25, so it is inside.
    /// </summary>
    public bool TestInSafeArea(float x, float y, float z)
    {
        foreach (var ident in mSafeArea.mList)
            if (mSafeArea[ident] is var area && Vector2.DistanceSquared(area.pos, new(x, z)) <= area.radius * area.radius)
                return true;
        return false;
    }
}

public partial class CNpcObject
{
    [NpcScript("SafeAreaNpc")]
    Action? KeepSafe(NpcTpl info)
    {
        ObjectManager.mRole?.AddSafeArea(mstrIdent, new(new(mDestPos.X, mDestPos.Z), info.SpringRange));
        return () => ObjectManager.mRole?.RemoveSafeArea(mstrIdent);
    }
}
