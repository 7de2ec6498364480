namespace Vela.Client;

/// <summary>A buff that the whole server has for a while, such as twice the experience.</summary>
public readonly record struct EventBuffRecordItem(RecordItem Values) : IRecordItem
{
    public const string buffKey = "Buff_DoubleEXP_001";

    public int type => Values.GetInt32(column: 0, missing: 0);
    /// <summary>In seconds of the server's clock.</summary>
    public long endTime => Values.GetInt64(column: 1, missing: 0);
    public float remianTime => endTime - UtilTools.tick;
    public BuffClientTpl? buffClient => BuffClientData.GetTpl(buffKey);
}

/// <summary>There is one at a time.</summary>
public sealed class EventBuffRecordData() : RecordData<string, EventBuffRecordItem>(columns: 2, static values => new(values))
{
    public override string GetKey(GameTable table, int nRow) => EventBuffRecordItem.buffKey;
}

/// <summary>Shows a buff and its time: opened with one of the role, or with one of the server, which it counts down.</summary>
public abstract class BuffInfo : SubPanelLogic
{
    // Each has a count of its own, or they would end one another.
    string Timer => $"{GetType().Name}{InstanceId}";

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        switch (args)
        {
            case [BuffDataViewObjectItem buff, ..]:
                Show(BuffClientData.GetTpl(buff.bufferID));
                break;
            case [EventBuffRecordItem buff, ..]:
                Show(buff.buffClient);
                Count(buff);
                break;
        }
    }

    public override void OnRefresh(Args? args)
    {
        if (args is [EventBuffRecordItem buff, ..])
            Count(buff);
    }

    void Count(EventBuffRecordItem buff) => TimerManager.CountDown(Timer, buff.remianTime, left =>
    {
        if (left > 0)
            ShowTime(UtilTools.ConvertCountDown(left));
    });

    protected abstract void Show(BuffClientTpl? buff);
    protected abstract void ShowTime(string text);

    public override void OnHide()
    {
        base.OnHide();
        TimerManager.Destroy(Timer);
    }

    public override void OnClose()
    {
        base.OnClose();
        TimerManager.Destroy(Timer);
    }
}

/// <summary>The small form, which can be clicked.</summary>
public sealed class BuffItemInfo : BuffInfo
{
    public static Action<bool>? ClickBuffCallBack { get; set; }

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Get<Button>(), static () => ClickBuffCallBack?.Invoke(true));
    }

    protected override void Show(BuffClientTpl? buff) => BindIcon(Get<UIImage>(), buff?.sIcon ?? "");
    protected override void ShowTime(string text) => WriteAt("buffRemainTime", text);
}

/// <summary>The form that tells what it does.</summary>
public sealed class BuffPrefabInfo : BuffInfo
{
    protected override void Show(BuffClientTpl? buff)
    {
        if (buff is null)
            return;
        BindIcon(ChildAt<UIImage>("BuffIcon"), buff.sIcon);
        WriteAt("BuffName", GetString(buff.ID, StringType.BuffName));
        WriteAt("BuffEffect", GetString(buff.ID, StringType.BuffDecs));
    }

    protected override void ShowTime(string text) => WriteAt("remainTime", text);
}
