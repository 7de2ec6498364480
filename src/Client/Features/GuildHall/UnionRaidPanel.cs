namespace Vela.Client;

/// <summary>The hunt of the guild: how long it goes on, and what the player and all together have caught. Opened with the latter.</summary>
public sealed class UnionRaidPanel : SubPanelLogic
{
    const string UNIONRAIDPANELTIMEKEY = "UnionRaidPanelTimeKey";
    /// <summary>Its row in <see cref="DailyActivityData"/>.</summary>
    const int Hunt = 25;

    CRoleObject? _role;
    int dropType;

    public override void OnInit()
    {
        base.OnInit();
        _role = Role;
        _role?.guildRaidCountCallback.AppendCalls(SetTotalCount);
        _role?.dropLimitRecordData.RegistCallback(OnDropLimitRecordChange);
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        StartTimeDown();
        SetSelfCount();
        SetTotalCount(args);
    }

    /// <summary>Only minutes and seconds show: the hens get out again on the hour.</summary>
    void StartTimeDown()
    {
        if (DailyActivityData.GetTpl(Hunt) is { } hunt)
            TimerManager.CountDown(UNIONRAIDPANELTIMEKEY, UtilTools.GetTimeWithoutWeekday(hunt.sEndTime), left =>
                Write("TimeCountValue", UtilTools.ConvertSecsToMinute(left)));
    }

    void SetSelfCount()
    {
        GameSceneManager.mScene?.QueryPropInt("DropLimitType", ref dropType);
        Write("SelfCountValue", UtilTools.BuildConsumeString(_role?.dropLimitRecordData.GetKillMonsterCount(dropType) ?? 0, GameConfigManager.GetIntVal("GuildRaidLimitCount")));
    }

    public void SetTotalCount(Args? args)
    {
        if (args is [int count, ..])
            Write("TotalCountValue", count.ToString());
    }

    void OnDropLimitRecordChange(RecordMode mode, int type, DropLimitRecordDataItem item) => SetSelfCount();

    public override void OnClose()
    {
        base.OnClose();
        TimerManager.Destroy(UNIONRAIDPANELTIMEKEY);
        _role?.guildRaidCountCallback.RemoveCalls(SetTotalCount);
        _role?.dropLimitRecordData.UnRegistCallback(OnDropLimitRecordChange);
    }
}
