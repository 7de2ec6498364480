namespace Vela.Client;

/// <summary>What is said to minors who have played for long.</summary>
public sealed class AntiIndulgenceTpl : ITemplate<int>
{
    public int ID;
    public int Time;
    /// <summary>1: in a box; 2: in the chat.</summary>
    public int Type;
    /// <summary>The key of the text.</summary>
    [TemplateStrPool] public string Des = "";

    public int GetKey() => ID;
}

public sealed class AntiIndulgenceData : TemplateDict<int, AntiIndulgenceTpl>
{
    public static AntiIndulgenceTpl? GetTpl(int id) => TemplateManager.GetTemplateData<AntiIndulgenceData>()?.GetTemplate(id, allowNull: true);
}

public static partial class MessageHandler // the server sees to the playing time of minors
{
    const string CountDown = "DownCountTime";

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_ANTI_ADDICTION)]
    internal static void OnMsgAntiAddictionTipsReturn(int nid, ValueList args, object? context)
    {
        if (args.GetInt32(0, 0) != (int)MessageDefine.S2C_ANTI_ADDICTION.S2C_ANTI_ADDICTION_NOTIFY || GameConfigManager.GetStrVal("AntiIndulgenceOpen") != "1"
            || AntiIndulgenceData.GetTpl(args.GetInt32(1, 0)) is not { } row)
            return;
        var tip = GetString(row.Des, StringType.CommonLocalfangchenmi);
        if (row.Type == 1)
            ShowPlayTimeTip(tip);
        else if (row.Type == 2)
            ChatModule.SendToChannelBySystem(ChatType.System, tip, bPMP: true);
    }

    static void ShowPlayTimeTip(string tip) => Notices.Ask(NoticeKind.Happened, () =>
    {
        SystemPrompt.ShowMsgBox(Local("47"), tip, PromptType.Style.CANCEL_OK);
        var question = SystemPrompt.Current;
        TimerManager.CountDown(CountDown, GameConfigManager.GetLongVal("AntiIndulgenceUIClose"), left =>
        {
            if (left == 0 && SystemPrompt.Current == question) // there may be another by now
                UIManager.HidePanel(nameof(SystemPrompt));
        });
    });
}
