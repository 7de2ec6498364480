/*
 * Holds the two views that the city map opens, and plain data for bids. The detail view writes the
 * fixed texts of a city at once, then asks the server and fills in the rest when the answer for
 * that same city comes. The reward view needs no server: its tabs set rightIndex and topIndex, and
 * RefreshRewardItems builds the rows anew from templates for that choice. Its rows are copies that
 * it owns and destroys on each change and on leaving.
 */
namespace Vela.Client;

/// <summary>One city: what it is like, who fights for it, and its income. Opened with its number and the panel.</summary>
public sealed class LoaderBattleDetailView : SubPanelLogic
{
    Button RewardBtn = null!;
    LoaderBattleCityDetail? info;
    int id;

    public override void OnInit()
    {
        base.OnInit();
        RewardBtn = Child<Button>("RewardBtn");
        BindButton(RewardBtn, OnClickGetReward);
        BindButton(Child<Button>("LeftButton"), GotoGuildListPanel);
        BindButton(Child<Button>("RightButton"), GotoGuildListPanel);
        BindButton(Child<Button>("BG"), Hide);
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (args is not [int city, _] || Role is not { } role)
            return;
        // Set before the question is sent, since answers are compared with it.
        id = city;
        RefreshBaseUI();
        Listeners.Add(role.loaderBattleCityDetailDelegate, OnLoaderBattleChanged);
        MessageHandler.OnLogicLoaderBattleCityDetail(id);
    }

    public override void OnRefresh(Args? args)
    {
        base.OnRefresh(args);
        RefreshUI();
    }

    void RefreshBaseUI()
    {
        if (PlunderCityData.GetTpl(id) is not { } city)
            return;
        Write("Tex_Dec", GetString(city.SceneID, StringType.SceneDesc));
        Write("Tex_Title1", GetString(city.SceneID, StringType.SceneName));
    }

    void OnLoaderBattleChanged(Args? args)
    {
        // The player may have moved on before an answer comes: with city 3 open, one for city 2 is
        // dropped.
        if (args is not [LoaderBattleCityDetail detail, ..] || detail.id != id)
            return;
        info = detail;
        RefreshUI();
    }

    void RefreshUI()
    {
        // After a change of city, info still belongs to the last one until its answer is here, so
        // nothing of it is drawn. A null info stops here as well, as null differs from any number.
        if (info?.id != id)
            return;
        Write("Tex_Buffer", GetString(info.buffID, StringType.BuffDecs));
        RefeshRewardParts(info);
        RefreshFightPart(info);
        RefreshBelongPart(info);
    }

    void RefeshRewardParts(LoaderBattleCityDetail city)
    {
        RewardBtn.sceneObject.SetActive(city.bHaveReward != 0);
        RewardBtn.transform.parent!.sceneObject.SetActive(city.bHaveReward != 0);
        // At 0 the button and its frame are hidden, at 1 it can be pressed, and at any other value
        // it is seen but can't be pressed.
        RewardBtn.interactable = city.bHaveReward == 1;
        Child<ItemRow>("Reward").Show(city.rewardID);
    }

    void RefreshFightPart(LoaderBattleCityDetail city)
    {
        Show("FightPart", city.CanFight);
        Write("Tex_UnionName1", Marked(city.firstGuild));
        Write("Tex_UnionName2", Marked(city.secondGuild));
    }

    static string Marked(string guild) => guild == Role?.mstrGuildName ? LabelTool.GreenString(guild) : guild;

    void RefreshBelongPart(LoaderBattleCityDetail city)
    {
        Show("BelongPart", city.belongGuild.Length > 0);
        Write("Tex_Belong", Local("CityOwnCity", city.belongGuild));
    }

    void OnClickGetReward()
    {
        MessageHandler.OnLogicLoaderBattleReward(id);
        // Claiming changes nothing here by itself. Asking again for the detail updates this
        // button, and asking for the state updates the red point on the map.
        MessageHandler.OnLogicLoaderBattleCityDetail(id);
        MessageHandler.OnLogicLoaderBattleCityState();
    }

    static void GotoGuildListPanel() => UIManager.CreatePanel<UnionListPanel>(true);
}

/// <summary>What cities bring: to both guilds that fight, and to the one that holds a city.</summary>
public sealed class LoaderBattleRewardView : SubPanelLogic
{
    const int ForFight = 1, ForHolder = 2;

    readonly List<SceneObject> listRewardLists = [];
    List<Action> topActions = [], rightActions = [];
    int topIndex, rightIndex;

    public override void OnInit()
    {
        base.OnInit();
        // The lists count from 0 but the tabs from 1: rightActions[0] belongs to ForFight.
        // ShowFights looks into topActions only when it is called, so that list may be filled
        // after this one.
        rightActions = BindTab([Tab("Right", ForFight, ShowFights), Tab("Right", ForHolder, () => Choose(ForHolder, 0))]);
        topActions = BindTab([Tab("Top", 1, () => Choose(ForFight, 1)), Tab("Top", 2, () => Choose(ForFight, 2))]);
        BindButton(Child<Button>("Btn_Close2"), Hide);
    }

    ToggleTab Tab(string strip, int number, Action choose) => new()
    {
        btnTab = Child<Button>($"{strip}Tab{number}"), m_ActiveObj = Child($"{strip}Select{number}"), m_ToggleAction = choose,
    };

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        // Each opening starts at the same place: this leads to ShowFights, then to topActions[0],
        // and so to Choose(ForFight, 1).
        rightActions[0]();
    }

    protected override void OnLeave() => ClearAwardItem();

    void ShowFights() => topActions[0]();

    /// <summary>
    /// Both numbers are set before the rows are built, because RefreshRewardItems reads them. For
    /// ForHolder the top number is 0 and isn't used.
    /// </summary>
    void Choose(int right, int top)
    {
        (rightIndex, topIndex) = (right, top);
        Show("TopTabPage", right == ForFight);
        RefreshRewardItems();
    }

    void RefreshRewardItems()
    {
        ClearAwardItem();
        if (rightIndex == ForFight)
            foreach (var row in PlunderResultRewardData.GetTpls(topIndex.ToString()))
            {
                // The part before the first underscore is the city: "3_1" gives "3", which picks
                // both its name and the picture UnionBattle3.
                var city = row.ID.Split('_')[0];
                RefreshRewardItem(city, Local($"CityName{city}"), row.RewardID);
            }
        else
            foreach (var city in TemplateManager.GetTemplateData<PlunderCityData>()?.GetData() ?? [])
                RefreshRewardItem(city.ID.ToString(), Local("BattleRewardCatch", Local($"CityName{city.ID}")), city.RewardID);
    }

    void RefreshRewardItem(string city, string text, int reward)
    {
        var row = EngineObject.Copy(Child("BaseRewardItem"));
        row.transform.AttachTo(Child("ItemParent").transform);
        row.SetActive(true);
        listRewardLists.Add(row);
        BindRawImage(row.FindChild<UIRawImage>("Picture"), $"UnionBattle{city}", bSetNativeSize: false);
        row.FindChild<Text>("Text")!.text = text;
        row.FindChild<ItemRow>("ItemParent")!.Show(reward);
    }

    void ClearAwardItem()
    {
        foreach (var row in listRewardLists)
            row.Destroy();
        // The list must be emptied along with the rows, or the next change would destroy the same
        // ones again.
        listRewardLists.Clear();
    }
}

/// <summary>What guilds bid for a city, for data that carries it along.</summary>
public sealed class LoaderBattleAuctionInfo
{
    /// <summary>The city, and the currency of the bids.</summary>
    public int id, captialType;
    /// <summary>The highest bid first.</summary>
    public List<LoaderBattleAuctionRankInfo> listRanks = [];
}

/// <summary>
/// One guild's bid; the names start empty rather than null.
/// </summary>
public sealed class LoaderBattleAuctionRankInfo
{
    public int rank;
    public string guildName = "", masterName = "";
    public int flag, guildLv, price;
}
