using static Vela.Client.MessageDefine;

namespace Vela.Client;

public static partial class PlateNames // over the flag of a battle stands whose it is
{
    static partial void FindWordsOfFlag(CNpcObject flag, ref (string Text, Color Color) words)
    {
        if (ObjectManager.mRole is { } role && role.InfoOf(flag) is { } known)
            words = known.camp == (EnumCamp)role.Camp ? (Local("FlagIsYours"), ColorDefine.OwnSide)
                : known.camp != EnumCamp.None ? (Local("FlagIsRed"), ColorDefine.OtherSide)
                : (Local(known.bCarryFlag ? "FlagIsFree" : "FlagIsNobodys"), Color.White);
    }
}

public partial class HeadInfoItem // and how far it has come over to one side
{
    partial void ShowFlag(CGameObject o)
    {
        var (flag, full, lean) = (IsFlag ? ObjectManager.mRole?.InfoOf((CNpcObject)o) : null, GameConfigManager.GetIntVal("AsuraBattleBar"), 0);
        if (flag is not null && !(flag.camp != EnumCamp.None && Math.Abs(flag.curProcess) == full)) // of one that is held, and firmly, the word says all
            lean = ObjectManager.mRole!.Camp == (int)EnumCamp.Attack ? -flag.curProcess : flag.curProcess;
        foreach (var (bar, side) in (ReadOnlySpan<(string, int)>)[("OursBar", 1), ("TheirsBar", -1)])
            if (Child(bar) is { } shown)
            {
                Switch(shown, side * lean > 0);
                shown.Get<Slider>()!.value = (float)Math.Abs(lean) / full;
            }
    }
}
