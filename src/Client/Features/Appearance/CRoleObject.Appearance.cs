namespace Vela.Client;

/// <summary>The effects that the role has unlocked, by their numbers.</summary>
public sealed class ActivityApprncRecordData() : RecordData<int, ActivityApprncRecordItem>(columns: 1, values => new(values))
{
    public override int GetKey(GameTable table, int nRow) => UtilTools.IntParse(table.GetRow(nRow)?.GetString(0, ""));

    /// <summary>Whether the role has the effect of a level.</summary>
    public bool ContainItem(int level) => ActvtyApprncMainData.GetTpl(level) is { } row && HasKey(row.UnlockConfig);
}

public sealed record ActivityApprncRecordItem(RecordItem Values) : IRecordItem
{
    public string uid => Values.GetString(column: 0, missing: "");
}

public partial class CRoleObject // its appearance, which grows with the tasks of each day
{
    [RoleTable(DataViewRecordNameDefine.ActivityApprncRecord)]
    public ActivityApprncRecordData activityApprncRecordData { get; } = new();

    public int AppearanceLevel => ReadInt("ActyApprncLevel");
    public int AppearanceExp => ReadInt("ActyApprncExp");
    /// <summary>The effect that it wears, 0 for none.</summary>
    public int WornAppearance => UtilTools.IntParse(actyApprncName);
}

public static partial class MessageHandler // the appearance
{
    /// <summary>On to the next level, with what it unlocks.</summary>
    public static bool OnLogicAAOperate() => SendAppearance(EmC2SActvtyApprncSubMsg.C2S_ACTVTY_APPRNC_SUB_MSG_UPLEVEL);
    public static bool OnLogicAAEquip(int id) => SendAppearance(EmC2SActvtyApprncSubMsg.C2S_ACTVTY_APPRNC_SUB_MSG_WEAR, id.ToString());
    public static bool OnLogicAAHide() => SendAppearance(EmC2SActvtyApprncSubMsg.C2S_ACTVTY_APPRNC_SUB_MSG_HIDE);

    static bool SendAppearance(EmC2SActvtyApprncSubMsg what, params Args args) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_ACTIVITY_APPRNC, [(int)what, .. args]);
}
