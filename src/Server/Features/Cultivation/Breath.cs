/*
 * Deepens a role's breath by tea, whose experience raises its level. CupsThatHelp works out how
 * many cups are of use, and DrinkTea counts one cup and applies its experience without checking
 * limits itself. The level reached selects the attributes that PacksOfBreath yields.
 */
using static Vela.Client.CRoleObject;

namespace Vela.Server;

public partial class Player // how deep it breathes, which tea deepens
{
    const string TeaEffect = "tea", BreathLevel = "MeridianLevel", BreathExp = "MeridianExp", TeasDrunk = DataViewRecordNameDefine.UseMeridianItemRec;
    const int BreathIsDeeper = 631303, NoMoreOfThisTea = 631304, NoDeeperBreath = 631305;

    [Schema]
    static void DeclareBreath(ServerSchema schema) => schema.AddRecord(TeasDrunk, OuterDataType.OUTER_TYPE_STRING, OuterDataType.OUTER_TYPE_DWORD);

    [Entering]
    void PrepareBreath() => Record(TeasDrunk);

    TplMeridianLevel? Breath(int level) => World.Tables.Get<MeridianLevelData>().GetTemplate(level, allowNull: true);

    /// <summary>How many cups of a tea still help. The player hears why none does.</summary>
    int CupsThatHelp(string tea)
    {
        if (!IsOpen(AFMFunction.AFM_TRAIN_STATE) || World.Tables.Get<MeridianExpItemData>().GetTemplate(tea, allowNull: true) is not { } row)
            return 0;
        var (level, missing) = (Object.Int(BreathLevel), -Object.Int(BreathExp));
        // Sums what all further levels need, up to the first that the table lacks, less the
        // experience already there.
        while (Breath(++level) is { } next)
            missing += next.NeedExp;
        var left = Math.Max(row.MaxUseNum - Drunk(tea), 0);
        if (missing <= 0 || left == 0)
            Notify(missing <= 0 ? NoDeeperBreath : NoMoreOfThisTea);
        // Rounds up, so the last cup may overshoot: with 250 missing and 60 a cup, (250 + 59) / 60
        // gives 5.
        return Math.Min(left, (missing + row.AddExp - 1) / row.AddExp);
    }

    int Drunk(string tea) => Record(TeasDrunk) is var teas && teas.GetRow(teas.FindText(0, tea)) is { } row ? row.GetInt32(1, 0) : 0;

    void DrinkTea(string tea)
    {
        var (teas, drunk) = (Record(TeasDrunk), Drunk(tea));
        if (drunk == 0)
            teas.AddRow(tea, 1);
        else
            teas.SetInt(teas.FindText(0, tea), 1, drunk + 1);
        var (level, exp) = (Object.Int(BreathLevel), Object.Int(BreathExp) + World.Tables.Get<MeridianExpItemData>().GetTemplate(tea)!.AddExp);
        var before = level;
        // One cup can raise several levels. With 250 experience and levels that need 100 and 200,
        // it rises once and keeps 150.
        while (Breath(level + 1) is { } next && exp >= next.NeedExp)
            (level, exp) = (level + 1, exp - next.NeedExp);
        // At the top nothing is kept, so CupsThatHelp finds exactly 0 missing there.
        Object.Set(BreathExp, Breath(level + 1) is null ? 0 : exp);
        if (level == before)
            return;
        // Set before the attributes are updated, because PacksOfBreath reads the level from here.
        Object.Set(BreathLevel, level);
        UpdateAttributes();
        Notify(BreathIsDeeper, level);
    }

    [Packs]
    IEnumerable<BasePropTpl?> PacksOfBreath()
    {
        if (Breath(Object.Int(BreathLevel)) is { } level)
            yield return World.Tables.Get<TrainStatePackData>().GetTemplate(level.PropertyPak, allowNull: true);
    }
}
