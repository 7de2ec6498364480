/*
 * Holds the role's two achievement tables, passes their changes to listeners and sends the
 * requests for rewards. InitAchievement hooks OnAchievementItemChange to the achievement table,
 * and UnInitAchievement unhooks the same method. The requests return only what SendCustom reports;
 * whether a reward was given shows in the state of the records.
 */
namespace Vela.Client;

public partial class CRoleObject // its achievements
{
    [RoleTable(DataViewRecordNameDefine.AchievementRecordName)]
    public AchivementRecordData achivementRecordData { get; } = new();
    [RoleTable(DataViewRecordNameDefine.AchievementAwardRecordName)]
    public AchievementAwardRecordData achievementAwardRecordData { get; } = new();

    /// <summary>Gets the row of an achievement that has come further.</summary>
    public UserDelegate achievementItemChangeCallback { get; } = new();

    public AchivementRecordItem? GetAchivementRecordItem(int id) => achivementRecordData.GetItem(id);
    public AchievementAwardRecordItem? GetAchievementAwardRecordItem(int id) => achievementAwardRecordData.GetItem(id);

    public void RegisterAchievementItemChangeCallback(UserDelegate.OnCallBack callback) => achievementItemChangeCallback.AppendCalls(callback);
    public void UnregisterAchievementItemChangeCallback(UserDelegate.OnCallBack callback) => achievementItemChangeCallback.RemoveCalls(callback);
    /// <summary>
    /// The delegate lives in the record data, which runs it with the row after each changed value,
    /// so no hook in InitAchievement is needed.
    /// </summary>
    public void RegisterAchievementPointAwardChangeCallback(UserDelegate.OnCallBack callback) => achievementAwardRecordData.changeCallback.AppendCalls(callback);
    public void UnregisterAchievementPointAwardChangeCallback(UserDelegate.OnCallBack callback) => achievementAwardRecordData.changeCallback.RemoveCalls(callback);

    partial void InitAchievement() => achivementRecordData.RegistCallback(OnAchievementItemChange);
    partial void UnInitAchievement() => achivementRecordData.UnRegistCallback(OnAchievementItemChange);

    void OnAchievementItemChange(RecordMode mode, int id, AchivementRecordItem? row)
    {
        // Other modes are not passed on. The row can be null even here, so listeners have to check
        // it.
        if (mode == RecordMode.UPDATE)
            achievementItemChangeCallback.ExecuteCalls([row]); // none when all are gone
    }
}

public static partial class MessageHandler // achievements
{
    /// <summary>
    /// The position of a member is sent as the first value, 0 for an achievement and 1 for a step,
    /// so reordering them changes what is asked for.
    /// </summary>
    public enum C2S_Achievement_Sub_Msg { C2S_ACHIEVEMENT_SUB_MSG_GET_ACHIEVE_REWARD, C2S_ACHIEVEMENT_SUB_MSG_GET_POINT_REWARD }

    public static bool GetAchievementAward(int id) =>
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_ACHIEVEMENT, [(int)C2S_Achievement_Sub_Msg.C2S_ACHIEVEMENT_SUB_MSG_GET_ACHIEVE_REWARD, id]);

    public static bool GetAchievementPointAward(int id) =>
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_ACHIEVEMENT, [(int)C2S_Achievement_Sub_Msg.C2S_ACHIEVEMENT_SUB_MSG_GET_POINT_REWARD, id]);
}
