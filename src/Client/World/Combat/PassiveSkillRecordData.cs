/*
 * Keeps the role's passive skills as the server's record holds them and tells listeners when a row
 * is new or changed. Both overrides let the base class work first and then call Tell, which looks
 * up the skill's template to choose the listeners. Guild skills go their own way: their levels are
 * copied to guildSkillDic, and both new and changed rows reach guildSkillUpgrade only. The reset
 * isn't found out from the record; MessageHandler calls resetPassiveSkill when the server reports
 * it.
 */
namespace Vela.Client;

/// <summary>
/// A view of one row; the properties read the columns at each call.
/// </summary>
public readonly record struct PassiveSkillRecordItem(RecordItem Values) : IRecordItem
{
    /// <summary>
    /// As text, because the templates are keyed by text; a missing value gives "0".
    /// </summary>
    public string passiveSkillID => Values.GetInt32(column: 0, missing: 0).ToString();
    public int level => Values.GetInt32(column: 1, missing: 0);
}

/// <summary>The passive skills of the role, by their numbers.</summary>
public sealed class PassiveSkillRecordData() : RecordData<int, PassiveSkillRecordItem>(columns: 2, values => new(values))
{
    /// <summary>
    /// Levels by skill id. Written in Tell, cleaned up only in OnRecordClear.
    /// </summary>
    readonly Dictionary<string, int> guildSkillDic = [];
    // Get the skill's number as text.
    readonly UserDelegate passivitySkillUnLock = new(), passivitySkillModify = new(), guildSkillUpgrade = new();

    /// <summary>All were taken back.</summary>
    public UserDelegate resetPassiveSkill { get; } = new();

    /// <summary>
    /// Hears of skills that are not the guild's; those have their own callback even when they are
    /// new.
    /// </summary>
    public void RegistPassiveSkillUnLockCallBack(UserDelegate.OnCallBack? callback) => passivitySkillUnLock.AppendCalls(callback);
    public void UnRegistPassiveSkillUnLockCallBack(UserDelegate.OnCallBack? callback) => passivitySkillUnLock.RemoveCalls(callback);
    public void RegistPassiveSkillModifyCallBack(UserDelegate.OnCallBack? callback) => passivitySkillModify.AppendCalls(callback);
    public void UnRegistPassiveSkillModifyCallBack(UserDelegate.OnCallBack? callback) => passivitySkillModify.RemoveCalls(callback);
    public void RegistPassiveSkillResetCallBack(UserDelegate.OnCallBack? callback) => resetPassiveSkill.AppendCalls(callback);
    public void UnRegistPassiveSkillResetCallBack(UserDelegate.OnCallBack? callback) => resetPassiveSkill.RemoveCalls(callback);
    public void RegistGuildSkillUpgradeCallBack(UserDelegate.OnCallBack? callback) => guildSkillUpgrade.AppendCalls(callback);
    public void UnRegistGuildSkillUpgradeCallBack(UserDelegate.OnCallBack? callback) => guildSkillUpgrade.RemoveCalls(callback);

    public PassiveSkillRecordItem? GetPassiveSkillInfoByID(int id) => HasKey(id) ? GetValue(id) : null;
    public bool IsLock(int id) => !HasKey(id);

    /// <summary>The guild skill's level, 0 when the role hasn't got it. It outlasts the row.</summary>
    public int IsActiveGuildSkill(string id) => guildSkillDic.GetValueOrDefault(id);
    /// <summary>
    /// The sum over all remembered skills: levels 3 and 5 give 8, none gives 0.
    /// </summary>
    public int GetGuildSkillLevel() => guildSkillDic.Values.Sum();

    /// <param name="type">A <see cref="PassiveSkillType"/>.</param>
    public List<PassiveSkillRecordItem> GetPassiveSkillInfoListByType(int type) =>
        [.. GetData().Values.Where(skill => PassiveSkillRegData.GetTpl(skill.passiveSkillID)?.SkillPath == type)];

    public override void OnRecordNewRow(CGameObject obj, GameTable table, int nRow)
    {
        // Has to come first: Tell looks the row up by its key and silently gives up if it isn't
        // there.
        base.OnRecordNewRow(obj, table, nRow);
        Tell(GetKey(table, nRow), passivitySkillUnLock);
    }

    /// <summary>
    /// The column doesn't matter: a change in either one is told.
    /// </summary>
    public override void OnRecordValueChanged(CGameObject obj, GameTable table, int nRow, int nCol)
    {
        base.OnRecordValueChanged(obj, table, nRow, nCol);
        Tell(GetKey(table, nRow), passivitySkillModify);
    }

    /// <summary>
    /// Without a template nobody is told and no level is stored, as the source of the skill is
    /// unknown then.
    /// </summary>
    void Tell(int key, UserDelegate ofOthers)
    {
        if (GetPassiveSkillInfoByID(key) is not { } skill)
            return;
        var id = skill.passiveSkillID;
        if (PassiveSkillRegData.GetTpl(id) is not { } row)
        {
            LogHelper.ErrorFormat("PassiveSkillRegTpl is null, passive skill id is : {0}", id);
            return;
        }
        var isOfGuild = row.SkillPath == (int)PassiveSkillType.GuildSkill;
        // Stored before the call, so that listeners who ask for the level get the new one.
        if (isOfGuild)
            guildSkillDic[id] = skill.level;
        (isOfGuild ? guildSkillUpgrade : ofOthers).ExecuteCalls([id]);
    }

    public override void OnRecordClear(CGameObject obj, GameTable table)
    {
        base.OnRecordClear(obj, table);
        // Drops the levels whose rows are gone. Dictionary allows Remove while its keys are walked
        // through, so no copy is needed. Nobody is told.
        foreach (var id in guildSkillDic.Keys)
            if (!HasKey(UtilTools.IntParse(id)))
                guildSkillDic.Remove(id);
    }
}
