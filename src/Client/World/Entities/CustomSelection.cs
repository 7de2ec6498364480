namespace Vela.Client;

/// <summary>Whom the role picked last without being able to attack them. The server remembers it.</summary>
[OfRole]
public static class CustomSelection
{
    public static CGameObject? mSelectObj { get; private set; }

    /// <summary>Gets the new selection and the one before it.</summary>
    public static UserDelegate mSelectChange { get; } = new();

    /// <summary>Selects nobody where the ident is empty or means someone who can't be picked.</summary>
    public static void SetSelection(string ident)
    {
        if (ObjectManager.mRole?.mstrIdent != ident)
            ChanageSelect(ObjectManager.FindObject(ident) is { } o && IsChoice(o) ? o : null);
    }

    public static void ChanageSelect(CGameObject? o)
    {
        if (o == mSelectObj)
            return;
        mSelectChange.ExecuteCalls([o, mSelectObj]);
        mSelectObj = o;
    }

    /// <summary>It dies or goes.</summary>
    public static void Forget(CGameObject o)
    {
        if (o == mSelectObj)
            ChanageSelect(null);
    }

    public static void Clear()
    {
        mSelectObj = null;
        mSelectChange.ClearCalls();
    }

    static bool IsChoice(CGameObject o) =>
        o is { CantBeAttack: true, IsDead: false } && (CNpcObject.CObjAsCNpc(o) is not { } npc || CNpcObject.bBattleNpc(npc) || npc.mNpcInfo!.NpcType is 2 or 3 or 8 or 121);
}

public partial class CRoleObject
{
    public string mstrSelectIdent { get; private set; } = "";

    partial void OnPropLastObjectChange(string name)
    {
        var picked = ObjectID.zero;
        mDataObject?.QueryPropObject("LastObject", ref picked);
        mstrSelectIdent = picked.IsNull ? "" : picked.ToString();
        CustomSelection.SetSelection(mstrSelectIdent);
    }
}
