namespace Vela.Client;

public enum ACHIEVEMENT_STATE_TYPE
{
    ACHIEVEMENT_STATE_TYPE_UNFINISHED,
    /// <summary>Done; its reward waits.</summary>
    ACHIEVEMENT_STATE_TYPE_CANGETREWARD,
    ACHIEVEMENT_STATE_TYPE_FINISHED,
}

public enum EAchievementAwardStatus { EACHIEVE_AWARD_STATUS_NONE, EACHIEVE_AWARD_STATUS_CGET, EACHIEVE_AWARD_STATUS_DONE }

/// <summary>How far the role is with an achievement.</summary>
public sealed record AchivementRecordItem(RecordItem Values) : IRecordItem
{
    public int uid => Values.GetInt32(column: 0, missing: 0);
    /// <summary>An <see cref="EAchieveMainType"/>.</summary>
    public int type => Values.GetInt32(column: 1, missing: 0);
    public int process => Values.GetInt32(column: 2, missing: 0);
    public int totalProcess => Values.GetInt32(column: 3, missing: 0);
    /// <summary>An <see cref="ACHIEVEMENT_STATE_TYPE"/>.</summary>
    public int state => Values.GetInt32(column: 4, missing: 0);

    internal bool IsReady => state == (int)ACHIEVEMENT_STATE_TYPE.ACHIEVEMENT_STATE_TYPE_CANGETREWARD;
}

public sealed class AchivementRecordData() : RecordData<int, AchivementRecordItem>(columns: 5, values => new(values))
{
    public AchivementRecordItem? GetItem(int id) => GetValue(id);
    /// <summary>A reward waits on the panel.</summary>
    public bool HasAward() => GetData().Values.Any(static row => row.IsReady && row.type != (int)EAchieveMainType.EACHIEVE_MAIN_TYPE_FULI);
    public bool HasAwardByType(int type) => GetData().Values.Any(row => row.IsReady && row.type == type);
}

/// <summary>Whether the reward of a step was taken.</summary>
public sealed record AchievementAwardRecordItem(RecordItem Values) : IRecordItem
{
    public int uid => Values.GetInt32(column: 0, missing: 0);
    /// <summary>An <see cref="EAchievementAwardStatus"/>.</summary>
    public int state => Values.GetInt32(column: 1, missing: 0);
}

public sealed class AchievementAwardRecordData() : RecordData<int, AchievementAwardRecordItem>(columns: 2, values => new(values))
{
    /// <summary>Gets the row that has changed.</summary>
    public UserDelegate changeCallback { get; } = new();

    public AchievementAwardRecordItem? GetItem(int id) => GetValue(id);
    public bool HasAward() => GetData().Values.Any(static row => row.state == (int)EAchievementAwardStatus.EACHIEVE_AWARD_STATUS_CGET);

    public override void OnRecordValueChanged(CGameObject obj, GameTable table, int nRow, int nCol)
    {
        base.OnRecordValueChanged(obj, table, nRow, nCol);
        changeCallback.ExecuteCalls([GetItem(GetKey(table, nRow))]);
    }
}

/// <summary>An achievement for those who keep a note of their own.</summary>
public sealed class CAchievementItem
{
    public int idItem, valueProcess;
    /// <summary>An <see cref="ACHIEVEMENT_STATE_TYPE"/>.</summary>
    public int stateAchievement;
}
