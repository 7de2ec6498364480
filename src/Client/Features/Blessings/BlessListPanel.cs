/*
 * Lists blessing rows in two tabs, and asks the server for one row or for all at once. OnOpen
 * hooks up the listeners and then picks a tab; after that, changed rows reach ShowRows through
 * OnChange, and changed daily counts reach ShowTimes. The open tab, curTab, decides which record,
 * counter, limit, texts and request are used, so it has to be set before anything is drawn. Both
 * kinds of request pass MayGoOn first.
 */
namespace Vela.Client;

/// <summary>Whom the player may congratulate on a milestone, and who has congratulated the player.</summary>
public sealed class BlessListPanel : PanelLogic
{
    public enum Tab { GetBless, SendBelss }

    const string Up = "Root/Content/Up/", Down = "Root/Content/Down/";

    Tab curTab;
    Transform _marker = null!; // it moves from tab to tab

    /// <summary>
    /// Null without a role. Each read sorts the rows into a new list, so a caller that needs them
    /// twice should keep the result.
    /// </summary>
    BlessingsRecordData? Rows => curTab == Tab.SendBelss ? Role?.sendBlessingRecordData : Role?.getbeBlessingRecordData;
    /// <summary>
    /// The property that counts today's uses; the same name picks the maximum in Limit.
    /// </summary>
    string Today => curTab == Tab.SendBelss ? "SendBlessingTimes" : "GetBlessingTimes";

    static int Limit(string today) => GameConfigManager.GetIntVal(today == "SendBlessingTimes" ? "SendBlessMaxTimes" : "GetBlessMaxTimes");

    static int Times(string today)
    {
        // Stays 0 when there is no role or no data object.
        var times = 0;
        Role?.mDataObject?.QueryPropInt(today, ref times);
        return times;
    }

    public override void OnInit()
    {
        base.OnInit();
        _marker = ChildAt(Down + "Selected").transform;
        BindButton(ChildAt<Button>("Root/BGItem3/CloseBtn"), HideSelf);
        BindButton(ChildAt<Button>(Down + "BtnGetList"), () => OnClickTab(Tab.GetBless));
        BindButton(ChildAt<Button>(Down + "BtnSendList"), () => OnClickTab(Tab.SendBelss));
        BindButton(ChildAt<Button>(Down + "BtnOneKey"), OnClickOneKeyBtn);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (Role is not { } role)
            return;
        Listeners.Add(role.sendBlessingRecordData, OnSendChange);
        Listeners.Add(role.getbeBlessingRecordData, OnGetChange);
        Listeners.Add(role, "SendBlessingTimes", OnSendTimesChange, now: true);
        Listeners.Add(role, "GetBlessingTimes", OnGetTimesChange, now: true);
        RefreshBaseUI(role);
        Follow(() => RefreshBaseUI(role), role.ChangesOf("Level"));
        // Starts on the sending tab only if that list has rows and the other has none; with both
        // filled or both empty it is GetBless. It is forced because curTab may already hold that
        // tab, and OnClickTab would then return without drawing.
        OnClickTab(role.sendBlessingRecordData.GetData().Count > 0 && role.getbeBlessingRecordData.GetData().Count == 0 ? Tab.SendBelss : Tab.GetBless, force: true);
    }

    void RefreshBaseUI(CRoleObject role)
    {
        WriteAt(Up + "HeadIcon/headBg/Level", role.mLevel.ToString());
        WriteAt(Up + "Name", role.Name);
        var camps = ChildAt(Up + "HeadIcon/Camp").transform;
        // Nations count from 1 and children from 0: nation 2 shows child 1, and nation 0 shows
        // none.
        for (var camp = 0; camp < camps.childCount; camp++)
            camps.GetChild(camp).sceneObject.SetActive(role.Nation == camp + 1);
        BindPhoto(ChildAt<UIImage>(Up + "HeadIcon/Photo"), role.Name, "", role.job, role.sex);
    }

    void OnClickTab(Tab tab, bool force = false)
    {
        if (tab == curTab && !force)
            return;
        // Must come before ShowRows, which reads the list through curTab.
        curTab = tab;
        _marker.AttachTo(ChildAt(Down + (tab == Tab.GetBless ? "BtnGetList" : "BtnSendList")).transform);
        _marker.SetAsFirstSibling();
        WriteAt(Down + "BtnOneKey/Title", Local(tab == Tab.GetBless ? "OneKeyGetAward" : "OneKeySendBless"));
        ShowRows();
    }

    void OnSendChange(RecordMode mode, string? key, BlessingRecordItem? item) => OnChange(Tab.SendBelss);
    void OnGetChange(RecordMode mode, string? key, BlessingRecordItem? item) => OnChange(Tab.GetBless);

    void OnChange(Tab tab)
    {
        // Rows of the hidden tab need no drawing, since OnClickTab reads them afresh.
        if (tab == curTab)
            DrawSoon(ShowRows); // once for all that go together
    }

    void ShowRows()
    {
        var listBlessInfos = Rows?.Rows ?? [];
        ChildAt<LoopList>(Down + "Scroll View").Show(listBlessInfos, RefreshBlessItem, of: curTab);
        ChildAt(Down + "EmptyGo").SetActive(listBlessInfos.Count == 0);
        ChildAt<Button>(Down + "BtnOneKey").interactable = listBlessInfos.Count > 0;
    }

    void RefreshBlessItem(UICommonBind names, BlessingRecordItem item)
    {
        var row = names.sceneObject;
        var isSend = curTab == Tab.SendBelss;
        row.FindChild<Text>("BtnFunc/Title")!.text = Local(isSend ? "PrincessWishPanel_MainButtonText" : "MailPanel_BtnGet");
        // Bound to the item and not to its place, because rows move up when one goes. It is bound
        // before the award is looked up, so the button works without one.
        BindButton(row.FindChild<Button>("BtnFunc"), () => OnClickRow(item), rest: .5f);
        if (BlessingAwardData.GetTpl(item.Type, item.BlessValue) is { } award)
            row.FindChild<Text>("Content")!.text = Local(isSend ? "BlessListSendStr" : "BlessListGetStr", item.Name, KindOf(item), isSend ? award.sendAwardCount : award.getAwardCount);
        else
            LogHelper.Info("BlessPanel RefreshUI Get-BlessingAwardData is Null");
    }

    /// <summary>
    /// Every type but the level one is named as power. BlessPanel uses this too.
    /// </summary>
    internal static string KindOf(BlessingRecordItem item) =>
        Local(item.Type == (int)BlessingType.BLESSING_TYPE_LEVEL ? "FriendPanel_Title_Level" : "PlayerMainPanel_PowerUp");

    void OnClickRow(BlessingRecordItem item)
    {
        if (!MayGoOn())
            return;
        if (curTab == Tab.SendBelss)
            UIManager.CreatePanel<BlessPanel>(true, [item]);
        else
            Rows?.Ask(item, MessageHandler.OnLogicGetBless);
    }

    /// <summary>
    /// Sends AllBlessings, which is -1, in place of a row. This bypasses Ask, so it neither heeds
    /// nor starts the wait between questions.
    /// </summary>
    void OnClickOneKeyBtn()
    {
        if (!MayGoOn())
            return;
        if (curTab == Tab.SendBelss)
            MessageHandler.OnLogicSendBless(MessageHandler.AllBlessings);
        else
            MessageHandler.OnLogicGetBless(MessageHandler.AllBlessings);
    }

    /// <summary>Otherwise the player hears that it is enough for today.</summary>
    bool MayGoOn()
    {
        // With a limit of 10, a count of 9 still passes and 10 does not.
        if (Times(Today) < Limit(Today))
            return true;
        SystemText.ShowNoneSystemText(curTab == Tab.SendBelss ? "MaxSendBlessTip" : "MaxGetBlessTip", 2);
        return false;
    }

    void OnSendTimesChange(IGameSceneObject? obj) => ShowTimes("SendBless/value", "SendBlessingTimes");
    void OnGetTimesChange(IGameSceneObject? obj) => ShowTimes("GetBless/value", "GetBlessingTimes");

    void ShowTimes(string path, string today) => WriteAt(Up + path, Local("GuildFightTimesFormat", Times(today), Limit(today)));
}
