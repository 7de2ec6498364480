/*
 * Shows the entrance of one adventure and sends the requests to enter it, sweep it or buy another
 * attempt. OnOpen turns the ZoneType into an OpenParams through Describe and stores it in _zone;
 * the Show methods and the button handlers read it from there, so it has to be set before they
 * run. The bTeam flag decides which challenge record counts the attempts and which family of
 * MessageHandler requests is used. ShowTimes and ShowMatch are also handed to Follow together with
 * the data they depend on, besides the direct calls that fill the panel on opening.
 */
using static Vela.Client.MoneyRecordData;

namespace Vela.Client;

/// <summary>
/// The way into a raid, the god's hall, the pair's bay or the stars palace: what it asks for and brings, how often one may go today, and with whom. Opened
/// with a <see cref="ZoneType"/>.
/// </summary>
public sealed class InstanceZoneTeamPanel : PanelLogic
{
    /// <summary>
    /// Describe has cases for Team_Exp, Team_God, Team_Couple and Single_StarsPalace; the other
    /// kinds make OnOpen log an error and hide the panel. OfTeam uses the member's number as the
    /// activity type, which is later compared with Raid, God and Couple, so the team members must
    /// keep the numbers of TeamInstanceType.
    /// </summary>
    public enum ZoneType { Team_Boss, Team_Exp, Team_Knowledge, Team_God, Team_Couple, Team_Demon_Palace, Single_StarsPalace }

    public sealed class OpenParams
    {
        /// <summary>By this requests and records name it: a <see cref="TeamInstanceType"/> or, for one player, a <see cref="SingleCoppyType"/>.</summary>
        public int ActivityType;
        public VipRightType VipRightType = VipRightType.Null;
        public int ID, OpenLv, FreeTime, Reward, TeamType, EventRule;
        public string Icon = "";
        public DailyActivityType DailyActivityType;
        public bool bTeam;
        /// <summary>
        /// CostItems is a list of pairs such as a:2,b:1, while SweepItems holds a single pair,
        /// because OnSweep splits it at the colon and wants two pieces.
        /// </summary>
        public string CostItems = "", SweepItems = "";
        public int SweepLevel;
    }

    const string AutoMatch = "AutoMatch";
    const int Raid = (int)TeamInstanceType.Team_Exp, God = (int)TeamInstanceType.Team_God, Couple = (int)TeamInstanceType.Team_Couple;

    OpenParams _zone = new();
    /// <summary>
    /// The AutoMatch value last read by ShowMatch. At 0 btn_FastTeam passes true to Match, at any
    /// other value false.
    /// </summary>
    int matchState;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("btn_Close"), HideSelf);
        BindButton(Child<Button>("btn_Join"), OnJoin, rest: 2);
        BindButton(Child<Button>("btn_Team"), OnJoinTeam, rest: 2);
        BindButton(Child<Button>("btn_FastTeam"), () => LibraryDoorPanel.Match(matchState == 0, _zone.TeamType), rest: 1);
        BindButton(Child<Button>("VipAdd"), OnBuy);
        BindButton(Child<Button>("BtnSweep"), OnSweep);
    }

    public override void OnRefresh(Args? showParams) => OnOpen(showParams);

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // Wants exactly one argument that is not null; Convert.ToInt32 takes the enum as well as
        // its plain number. On failure _zone keeps its former value.
        if (showParams is not [{ } type] || Describe((ZoneType)Convert.ToInt32(type)) is not { } zone)
        {
            LogHelper.Error("InstanceZoneTeamPanel OpenParams Error");
            HideSelf();
            return;
        }
        _zone = zone;
        Follow(ShowTimes, zone.bTeam ? Role?.teamInsChallengeRecordData : Role?.singleCoppyChallengeRecordData);
        Follow(ShowMatch, Role?.ChangesOf(AutoMatch));
        ShowZone();
        ShowTimes();
        ShowCosts();
        ShowMatch();
    }

    /// <summary>
    /// The first row stands for the whole table. A missing or empty table gives null, so the when
    /// clause in Describe fails and the panel does not stay open.
    /// </summary>
    static TRow? First<T, TRow>() where T : TemplateDict<int, TRow> where TRow : class, ITemplate<int>, new() => TemplateManager.GetTemplateData<T>()?.GetAll() is [var row, ..] ? row : null;

    static OpenParams? Describe(ZoneType type)
    {
        switch (type)
        {
            case ZoneType.Team_Exp when First<TeamInstaceExpData, TeamInstaceExpTpl>() is { } raid:
                return OfTeam(raid, raid.Reward, raid.Icon, type, VipRightType.vip_right_team_exp, DailyActivityType.ExpTeamZone, rule: 3);
            case ZoneType.Team_God when First<TeamInstaceGodData, TeamInstaceBossTpl>() is { } god:
                return OfTeam(god, god.RewardID, god.Icon, type, VipRightType.Null, DailyActivityType.GodTeamZone, rule: 5);
            case ZoneType.Team_Couple when First<TeamInstaceCoupleData, TeamInstaceCoupleTpl>() is { } couple:
                return OfTeam(couple, couple.RewardID, couple.Icon, type, VipRightType.Null, DailyActivityType.CoupleTeamZone, rule: 6);
            case ZoneType.Single_StarsPalace when First<StarsCoppyConfigData, StarsCoppyConfigTpl>() is { } stars:
                return new()
                {
                    ActivityType = (int)SingleCoppyType.StarsPalace, VipRightType = VipRightType.vip_stars_hall_num, ID = stars.ID, OpenLv = stars.OpenLv, FreeTime = stars.FreeChance, Reward = stars.RewardID,
                    EventRule = 7, Icon = stars.Icon, DailyActivityType = DailyActivityType.BaptiseZone, CostItems = stars.sConsumItem, SweepItems = stars.SweepItem, SweepLevel = stars.SweepLv,
                };
            default:
                return null;
        }
    }

    static OpenParams OfTeam(TeamInstaceTpl row, int reward, string icon, ZoneType type, VipRightType right, DailyActivityType activity, int rule) => new()
    {
        ActivityType = (int)type, VipRightType = right, ID = row.ID, OpenLv = row.OpenLevel, FreeTime = row.FreeTime, Reward = reward, TeamType = row.TeamType, EventRule = rule, Icon = icon,
        DailyActivityType = activity, bTeam = true,
    };

    // What there is to know

    void ShowZone()
    {
        var activity = DailyActivityData.GetTpl((int)_zone.DailyActivityType);
        Write("txt_Name", activity is null ? GetString(_zone.TeamType, StringType.TeamSubName) : GetString(activity.sEventName, StringType.Null));
        Write("txt_Level", Local("LevelLimit", Role?.mLevel < _zone.OpenLv ? TextColors.LevelTooLow : TextColors.LevelReached, _zone.OpenLv));
        Write("txt_Type", Local("PeopleLimit", !_zone.bTeam ? Local("335") : activity is null ? "" : GetString(activity.TeamType, StringType.TeamLimit)));
        Write("TextEventTimeValue", activity is null ? "" : GetString(activity.sTimeLimit, StringType.Null));
        Write("txt_EventDec", GetString(_zone.EventRule, StringType.EventRule));
        var pictures = Child("Images").transform;
        // Turns on the picture named like the zone's icon and turns off the rest, so a picture
        // must bear the name given in the table.
        for (var i = 0; i < pictures.childCount; i++)
            pictures.GetChild(i).sceneObject.SetActive(pictures.GetChild(i).sceneObject.name == _zone.Icon);
        Show("VipAdd", _zone.VipRightType != VipRightType.Null);
        // The pair's bay is entered with a team, so it gets btn_Team without btn_Join; the raid
        // and the god's hall offer both, and the stars palace has btn_Join alone.
        Show("btn_Join", !_zone.bTeam || _zone.ActivityType is Raid or God);
        Show("btn_Team", _zone.bTeam);
        Show("btn_FastTeam", _zone.bTeam && _zone.ActivityType is Raid or God);
        Show("BtnSweep", _zone.SweepItems.Length > 0);
        Child<ItemRow>("root_Rewards").Show(_zone.Reward);
    }

    SingleCoppyChallengeRecordItem SingleTimes => Role?.singleCoppyChallengeRecordData.GetItem(_zone.ActivityType) ?? default;

    /// <summary>
    /// Free attempts plus bought ones less used ones: 2 free, 1 bought and 0 used leave 3, which
    /// ShowTimes writes as 3/2. A single zone without a valid record row still has its free
    /// attempts.
    /// </summary>
    int Left => _zone.bTeam
        ? _zone.FreeTime + (Role?.teamInsChallengeRecordData.GetAllBuyTimesByInsType(_zone.ActivityType) ?? 0) - (Role?.teamInsChallengeRecordData.GetTotalTimesByInsType(_zone.ActivityType) ?? 0)
        : SingleTimes.Values.IsValid() ? _zone.FreeTime + SingleTimes.buyTimes - SingleTimes.usedTimes : _zone.FreeTime;

    void ShowTimes()
    {
        var text = Local("DailyTimes", $"{Left}/{_zone.FreeTime}");
        Write("txt_Time", Left > 0 ? text : LabelTool.RedString(text));
        // The level is checked first, so a role too low for the zone sees that reason even with no
        // attempts left. Comparing the level of a missing role gives false, and the negation then
        // blocks the buttons too.
        foreach (var button in (ReadOnlySpan<string>)["btn_Join", "btn_Team", "BtnSweep"])
            Child<Button>(button).ShowReady(!(Role?.mLevel >= _zone.OpenLv) ? Local("DailyOpenLevel", _zone.OpenLv) : Left < 1 ? Local("NoneLeftToday") : null);
    }

    void ShowCosts()
    {
        Show("Costs", _zone.CostItems.Length > 0);
        UIManager.ViewOn<CostList>(Child("CostRoot")).Show(_zone.CostItems);
    }

    void ShowMatch()
    {
        matchState = ExpRaidPanel.Read(AutoMatch);
        Write("txt_FastMatch", Local(matchState == 0 ? "325" : "326"));
    }

    // Ways in

    static void Ask(string text, Action then) => SystemPrompt.ShowMsgBox("Tip1", text, PromptType.Style.CANCEL_OK, _ => then(), sureText: "573");

    void OnJoin()
    {
        if (_zone.bTeam)
            Ask(Local("564"), () => MessageHandler.OnRequestInstanceZoneStart(_zone.ActivityType, _zone.ID, false));
        else if (HasAll(_zone.CostItems))
            MessageHandler.OnRequestStartInstanceZone(_zone.ActivityType, _zone.ID);
    }

    /// <summary>
    /// All stops at the first item that is short, so later ones are not checked. Without a role a
    /// piece counts as missing.
    /// </summary>
    static bool HasAll(string items) => TemplateUtilTools.FormatKeyNumber(items, [','], [':']).All(static piece => Role?.HaveEnoughItem(piece.Key, piece.Value, jumpTo: true) == true);

    void OnJoinTeam()
    {
        void Start() => MessageHandler.OnRequestInstanceZoneStart(_zone.ActivityType, _zone.ID, true);
        // The rules for pairs apply once the role is in a team; a pair without a team goes through
        // SetOffTogether like the other zones, with Start as the callback. In a team, an empty
        // member list leads to inviting the partner by name, and CheckMarriedMember decides
        // between starting and a text.
        if (_zone.ActivityType != Couple || Role is not { teamID: not 0 } role)
            LibraryDoorPanel.SetOffTogether(_zone.TeamType, Start);
        else if (role.GetTeamMemberList().Count == 0)
            Ask(Local("MarryZone1"), () => MessageHandler.OnLogicTeamInvite(role.marryName));
        else if (role.CheckMarriedMember())
            Start();
        else
            SystemText.ShowNoneSystemText("MarryZone2", 2);
    }

    void OnBuy()
    {
        if (Role is not { } role)
            return;
        var type = _zone.ActivityType;
        var bought = _zone.bTeam ? role.teamInsChallengeRecordData.GetBuyTimesByInsType(type) : SingleTimes.buyTimes;
        // For a team zone the price is that of the next purchase: after 2 bought, GetCost is asked
        // for number 3.
        var price = _zone.bTeam ? TeamInsBuyChallengeData.GetCost(type, bought + 1) : SingleCopyBuyChallengeData.GetCost(type, 1);
        if (bought >= (int)role.GetVipRightTimes(_zone.VipRightType))
            UIManager.CreatePanel<VipUpgradePrompt>(true, [_zone.VipRightType]);
        else
            SystemPrompt.ShowMsgBox("47", Local("537", price), PromptType.Style.CANCEL_OK, _ =>
            {
                // Role and gold are looked at again on confirmation, since both may have changed
                // while the box was open; type and price stay as they were when it was shown.
                if (Role?.HaveEnoughMoney(CapitalType.CAPITAL_GOLD, price, jumpTo: true, null, showTip: true) != true)
                    return;
                if (_zone.bTeam)
                    MessageHandler.OnRequestInstanceBuyTime(type);
                else
                    MessageHandler.OnRequestBuyTimeSingle(type);
            }, sureText: "573");
    }

    void OnSweep()
    {
        if (Role?.mLevel < _zone.SweepLevel)
            SystemText.ShowNoneSystemText(Local("719", _zone.SweepLevel), 2);
        else if (_zone.bTeam)
            return;
        else if (_zone.SweepItems.Split(':') is [var item, var count])
            Ask(Local("718", count, UtilsItem.GetColorName(item, 0)), () =>
            {
                if (HasAll(_zone.SweepItems))
                    MessageHandler.OnRequestSweepSingle(_zone.ActivityType, _zone.ID);
            });
        else
            LogHelper.Error("sweepItem in xml is Error");
    }
}
