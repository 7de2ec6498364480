/*
 * Shows the map of cities and opens a detail view, a reward view and the ranking from it. OnInit
 * makes one item for each city that has a place on the map; OnOpen listens for changes and asks
 * the server for the state. Each answer goes through OnLoaderBattlerChanged, which hands every
 * known city its number and this panel, and restarts the countdown of the phase. The items read
 * their state from the role, and a click on one comes back to ShwoDetailPanel. OnLeave closes the
 * views and stops the timer.
 */
namespace Vela.Client;

/// <summary>A map of the cities: who holds them, where guilds fight now, and what waits for the player there.</summary>
public sealed partial class LoaderBattlePanel : PanelLogic
{
    const string LOADERBATTLERTIMERKEY = "LoaderBattlerTimerKey";
    const int ActivityOfCities = 10;

    readonly Dictionary<int, LoaderBattleCityItem> dicCityItems = [];
    LoaderBattleDetailView _detail = null!;
    LoaderBattleRewardView _rewards = null!;

    public override void OnInit()
    {
        base.OnInit();
        var map = Child("CityPart");
        // A city without a place on the map gets no item, so later lookups by number must bear a
        // missing one.
        foreach (var city in TemplateManager.GetTemplateData<PlunderCityData>()?.GetData() ?? [])
            if (map.FindChild($"Citys/City{city.Index}") is { } place)
                dicCityItems[city.Index] = UIManager.ViewOn<LoaderBattleCityItem>(place);
        _detail = UIManager.ViewOn<LoaderBattleDetailView>(Child("MapInfo"));
        _rewards = UIManager.ViewOn<LoaderBattleRewardView>(Child("ReawardPopWindows"));
        InitRanking();
        BindButton(Child<Button>("Btn_Close"), HideSelf);
        BindButton(Child<Button>("Btn_Reward"), OnClickRewardBtn);
        BindButton(Child<Button>("Btn_Bids"), static () => UIManager.CreatePanel<UnionBattlePanel>(true));
        BindButton(Child<Button>("Btn_Helpme"), static () => UIManager.CreatePanel<CommonExplanation>(true, ["UnionBattleHelp"]));
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (Role is not { } role)
            return;
        // The listeners are added before the state is asked for, so that the answer finds them.
        Listeners.Add(role.loaderBattleCityStateDelegate, OnLoaderBattlerChanged);
        // The phase is new: so are all cities.
        Listeners.Add(role.guildBattleApplyStateDelegate, static _ => MessageHandler.OnLogicLoaderBattleCityState());
        MessageHandler.OnLogicLoaderBattleCityState();
    }

    protected override void OnLeave()
    {
        _rewards.Close();
        _detail.Close();
        foreach (var city in dicCityItems.Values)
            city.Close();
        // This also gives the pooled rows of the ranking back, not only hides the window.
        HideRankInterface();
        // The countdown writes to a text of this panel, so it must not outlive the visit.
        TimerManager.Destroy(LOADERBATTLERTIMERKEY);
    }

    void OnLoaderBattlerChanged(Args? args)
    {
        RefreshAll();
        if (_detail.IsOpened)
            _detail.Refresh();
    }

    public void RefreshAll()
    {
        RefreshCityItems();
        RefreshTimerDown();
    }

    void RefreshCityItems()
    {
        // Opening an item again is how it gets its number and this panel; its Refresh alone only
        // redraws the number it already has.
        foreach (var (id, _) in Role?.dicLBStates ?? [])
            if (dicCityItems.GetValueOrDefault(id) is { } city)
                city.Open([id, this]);
    }

    public void RefreshCityItem(int city) => dicCityItems.GetValueOrDefault(city)?.Refresh();

    public void OnClickRewardBtn() => _rewards.Open();

    public void ShwoDetailPanel(int city)
    {
        // The view is hung under the chosen city's location. Where that is missing it still opens,
        // at the place it had before.
        if (dicCityItems.ContainsKey(city) && Child("CityPart").FindChild($"Location{city}") is { } place)
            _detail.sceneObject.transform.AttachTo(place.transform);
        _detail.Open([city, this]);
    }

    // What is left of the phase

    enum Phase { Bids, Guesses, Fights, Over }

    void RefreshTimerDown()
    {
        if (Role is not { } role)
            return;
        // Only the closed state needs the clock to tell what goes on; the others take the time
        // left from the role. Any state besides auction and close counts as Guesses.
        var (phase, left) = role.loaderBattleState switch
        {
            LoaderBattleState.GUILD_PLUNDER_STATE_AUCTION => (Phase.Bids, role.loaderBattleApplyTime),
            LoaderBattleState.GUILD_PLUNDER_STATE_CLOSE => Evening(),
            _ => (Phase.Guesses, role.loaderBattleApplyTime),
        };
        Write("Tex_tips", Local(phase switch { Phase.Bids => "846", Phase.Guesses => "845", Phase.Fights => "847", _ => "844" }));
        var time = Child<Text>("Tex_timeValue");
        // Emptied first, because the countdown writes only while more than 0 seconds are left:
        // when all is over, left is 0 and no old time may remain.
        time.text = "";
        TimerManager.CountDown(LOADERBATTLERTIMERKEY, left, seconds =>
        {
            if (seconds > 0)
                time.text = UtilTools.GetSurplusTime(seconds);
        });
    }

    /// <summary>No more bids are taken: the fights are still to come, go on, or are over.</summary>
    static (Phase, int Left) Evening()
    {
        // On a day without the activity, or without its row, nothing is to come and no time is
        // counted.
        if (DailyActivityData.GetTpl(ActivityOfCities) is not { } activity || !UtilTools.ActivityIsCurDay(ActivityOfCities))
            return (Phase.Over, 0);
        var begins = UtilTools.Lasting(GameConfigManager.GetIntVal("GuildBattleMatchTime") - UtilTools.GetLocalTotleSecond());
        var ends = UtilTools.GetTimeWithoutWeekday(activity.sEndTime);
        // The order matters: the start is checked before the end. If begins is 600, it is Guesses
        // with 600 seconds; if begins is -60 and ends is 1800, it is Fights with 1800; if ends is
        // 0 too, it is Over.
        return begins >= 0 ? (Phase.Guesses, (int)begins) : ends >= 1 ? (Phase.Fights, (int)ends) : (Phase.Over, 0);
    }

    /// <summary>Ways to the cities lead here.</summary>
    [Link(nameof(UnionBattlePanel))]
    internal static void GoToCities(int number)
    {
        const int noGuild = 160038;
        if (Role?.IsJionGuild() == true)
            UIManager.CreatePanel<LoaderBattlePanel>(true);
        else
            SystemText.ShowNoneSystemText(noGuild, null);
    }
}

/// <summary>A city on the map. Opened with its number and the panel.</summary>
public sealed class LoaderBattleCityItem : SubPanelLogic
{
    SceneObject imgState = null!, redPoint = null!, skyBoyGo = null!;
    Button btnGo = null!;
    UIImage imgFlag = null!;
    Text txtGuildName = null!;
    LoaderBattlePanel? lbPanel;
    int id;

    public override void OnInit()
    {
        base.OnInit();
        (imgState, redPoint, skyBoyGo) = (ChildAt("ImgState"), ChildAt("RedPoint"), ChildAt("Mark"));
        (btnGo, imgFlag, txtGuildName) = (ChildAt<Button>("BtnGo"), ChildAt<UIImage>("FlagItem/Image"), ChildAt<Text>("FlagItem/Image/CurTip"));
        BindButton(sceneObject.Get<Button>(), OnClickSelf, ButtonAniType.none);
        BindButton(btnGo, OnClickGoBtn);
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        // Without a number and a panel the item keeps what it showed before.
        if (args is not [int city, var panel])
            return;
        (id, lbPanel) = (city, panel as LoaderBattlePanel);
        RefreshUI();
    }

    public override void OnRefresh(Args? args)
    {
        base.OnRefresh(args);
        RefreshUI();
    }

    void RefreshUI()
    {
        if (Role?.dicLBStates.GetValueOrDefault(id) is not { } city)
            return;
        redPoint.SetActive(city.bHaveReward);
        // The parent of the picture is the whole flag, and the guild's name lies under it too, so
        // a city that nobody holds shows neither.
        imgFlag.transform.parent!.sceneObject.SetActive(city.belongGuild.Length > 0);
        txtGuildName.text = city.belongGuild;
        // An empty icon name is not bound, so the picture stays as it was.
        if (CRoleObject.GetGuildIcon(city.belongGuildFlag) is { Length: > 0 } icon)
            BindIcon(imgFlag, icon);
        imgState.SetActive(city.bInBit);
        skyBoyGo.SetActive(city.bInBit);
        // The way in needs both: the city is marked by bInBit and has a scene above 0 to go to.
        btnGo.sceneObject.SetActive(city.bInBit && city.warSceneID > 0);
    }

    void OnClickSelf() => lbPanel.Alive()?.ShwoDetailPanel(id);

    void OnClickGoBtn() => MessageHandler.OnLogicJoinGuildBattle(id);
}
