namespace Vela.Client;

public partial class CRoleObject // milestones, its own and those of others
{
    [RoleTable(DataViewRecordNameDefine.SendBless)]
    public SendBlessingRecordData sendBlessingRecordData { get; } = new();

    [RoleTable(DataViewRecordNameDefine.GetBless)]
    public GetBlessingRecordData getbeBlessingRecordData { get; } = new();

    partial void InitBlessings()
    {
        sendBlessingRecordData.RegistCallback(OnGetBlessRecordChange);
        getbeBlessingRecordData.RegistCallback(OnGetBlessRecordChange);
        foreach (var today in (ReadOnlySpan<string>)["SendBlessingTimes", "GetBlessingTimes"])
            BindPropManager.BindProp(this, today, _ => ShowBlessings()); // ends with the object
        ShowBlessings();
    }

    public void OnGetBlessRecordChange(RecordMode mode, string? key, BlessingRecordItem? item) => ShowBlessings();

    /// <summary>There is somebody to congratulate or to thank, and the day allows it.</summary>
    public bool HasBlessingsToday =>
        sendBlessingRecordData.GetData().Count > 0 && ReadInt("SendBlessingTimes") < GameConfigManager.GetIntVal("SendBlessMaxTimes") ||
        getbeBlessingRecordData.GetData().Count > 0 && ReadInt("GetBlessingTimes") < GameConfigManager.GetIntVal("GetBlessMaxTimes");

    /// <summary>A sign on the main screen, as long as there is something to do about it.</summary>
    void ShowBlessings() => mPlayerMainPanel.Alive()?.SetFastBtnState("Bless", HasBlessingsToday);
}

public partial class PlayerMainPanel // signs by what they stand for
{
    /// <summary>"Bless" is the only one so far.</summary>
    public void SetFastBtnState(string key, bool shown)
    {
        var icon = $"Icon_{key}";
        if (shown)
            ShowFuncTip(icon, static _ => UIManager.CreatePanel<BlessListPanel>(), []);
        else
            HideFuncBtn(icon, bDestroy: false);
    }
}

public static partial class MessageHandler // blessings
{
    /// <summary>For all rows at once.</summary>
    internal const int AllBlessings = -1;

    /// <param name="index">The row, as <see cref="BlessingsRecordData.GetDataIndex"/> says, or <see cref="AllBlessings"/>.</param>
    public static bool OnLogicSendBless(int index) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_BLESSING, [(int)CSBlessSubMsg.C2S_BLESSING_SEND_BLESSING, index]);

    /// <inheritdoc cref="OnLogicSendBless"/>
    public static bool OnLogicGetBless(int index) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_BLESSING, [(int)CSBlessSubMsg.C2S_BLESSING_GET_BLESSING, index]);
}
