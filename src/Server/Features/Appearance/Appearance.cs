/*
 * Lets a role's appearance grow by experience from daily tasks; a level can bring attributes and
 * an effect to wear. Experience, level and worn effect are properties of the role's Object, while
 * the unlocked effects are rows of a record. Experience alone changes no level: the client has to
 * ask for it.
 */
using static Vela.Client.Core.OuterDataType;
using static Vela.Client.MessageDefine.EmC2SActvtyApprncSubMsg;

namespace Vela.Server;

public partial class Player // its appearance
{
    const string AppearanceRecord = DataViewRecordNameDefine.ActivityApprncRecord;
    const int ExpOfDayTask = 10;

    // The effects that are unlocked, as text.
    [Schema]
    static void DeclareAppearance(ServerSchema schema) => schema.AddRecord(AppearanceRecord, OUTER_TYPE_STRING);

    [Entering]
    void PrepareAppearance() => _ = Record(AppearanceRecord);

    [Deed]
    void LearnAppearance(TaskDone done)
    {
        if ((int)CRoleObject.GetTaskType(done.Task) == DailyTasks)
            LearnAppearance(ExpOfDayTask);
    }

    [Command("appearance EXP")]
    void LearnAppearance(int exp) => Object.Add("ActyApprncExp", exp);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_ACTIVITY_APPRNC, C2S_ACTVTY_APPRNC_SUB_MSG_UPLEVEL)]
    void OnGrowAppearance(ValueList args)
    {
        var (levels, level) = (World.Tables.Get<ActvtyApprncMainData>(), Object.Int("ActyApprncLevel"));
        if (levels.Next(level, Object.Int("ActyApprncExp")) is not { } next)
            return;
        // Each request brings one level at most. UpExp is that of the level being left, and what
        // is over stays: 130 less 100 leaves 30.
        Object.Add("ActyApprncExp", -levels.GetTemplate(level)!.UpExp);
        Object.Set("ActyApprncLevel", next.ID);
        if (next.UnlockConfig != 0)
            Record(AppearanceRecord).AddRow(next.UnlockConfig.ToString());
        // Comes after the new level is set, since PacksOfAppearance reads it from Object.
        UpdateAttributes();
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_ACTIVITY_APPRNC, C2S_ACTVTY_APPRNC_SUB_MSG_WEAR)]
    void OnWearAppearance(ValueList args)
    {
        var (effect, unlocked) = (args.GetString(1, ""), Record(AppearanceRecord));
        // An effect that isn't unlocked is ignored without a message.
        if (Enumerable.Range(0, unlocked.GetRowCount()).Any(row => unlocked.GetRow(row)!.GetString(0, "") == effect))
            Object.Set("ActyApprncName", effect);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_ACTIVITY_APPRNC, C2S_ACTVTY_APPRNC_SUB_MSG_HIDE)]
    void OnHideAppearance(ValueList args) => Object.Set("ActyApprncName", "");

    /// <summary>
    /// A level without a row gives no packs; one whose PropID has no row gives a null in the list.
    /// </summary>
    [Packs]
    IEnumerable<BasePropTpl?> PacksOfAppearance() =>
        World.Tables.Get<ActvtyApprncMainData>().GetTemplate(Object.Int("ActyApprncLevel"), allowNull: true) is { } level
            ? [World.Tables.Get<ActvtyApprncPackData>().GetTemplate(level.PropID, allowNull: true)] : [];
}
