namespace Vela.Client;

public static partial class PlateNames // over the flag of a battle stand its name and whose it is
{
    static partial void FindWordsOfFlag(CNpcObject flag, ref (string Text, Color Color) words)
    {
        if (ObjectManager.mRole is not { } role || role.InfoOf(flag) is not { } known)
        {
            words.Text = GetString(flag.mConfig, StringType.NpcName); // nobody has told yet whose it is
            return;
        }
        if (role.StandsAt(known))
            return;
        var comesOver = known.way == (role.Camp == (int)EnumCamp.Attack ? -1 : 1);
        var (state, color) = known.camp == (EnumCamp)role.Camp ? ("FlagIsYours", ColorDefine.OwnSide)
            : known.camp != EnumCamp.None ? ("FlagIsRed", ColorDefine.OtherSide)
            : known.bCarryFlag ? ("FlagIsFree", Color.White)
            : comesOver ? ("FlagComesOver", Color.White) : ("FlagGoesToRed", ColorDefine.OtherSide);
        words = (Local("FlagAndState", CRoleObject.FlagName(known.flagID), Local(state)), color);
    }
}

public partial class HeadInfoItem // and how far it has come over to one side
{
    partial void ShowFlag(CGameObject o)
    {
        var (flag, full, lean) = (o is CNpcObject { mNpcInfo.sScript: "GenieFlagNpc" } npc ? ObjectManager.mRole?.InfoOf(npc) : null, GameConfigManager.GetIntVal("AsuraBattleBar"), 0);
        if (flag is not null && !ObjectManager.mRole!.StandsAt(flag) && !(flag.camp != EnumCamp.None && Math.Abs(flag.curProcess) == full)) // of one that is held, and firmly, the word says all
            lean = ObjectManager.mRole!.Camp == (int)EnumCamp.Attack ? -flag.curProcess : flag.curProcess;
        foreach (var (bar, side) in (ReadOnlySpan<(string, int)>)[("OursBar", 1), ("TheirsBar", -1)])
            if (ChildIfAny(bar) is { } shown)
            {
                Switch(shown, side * lean > 0);
                shown.Get<Slider>()!.value = (float)Math.Abs(lean) / full;
            }
    }
}
