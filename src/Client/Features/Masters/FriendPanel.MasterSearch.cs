/*
 * Searches for masters or pupils and shows them in the window that otherwise recommends friends.
 * ShowMADropDownInfo fills the filters for one of the two searches, SearchMasters turns that
 * window over and sends the filters, and ShowFoundMasters draws the players from the role's record
 * when it changes. bSearchMaster says who is sought, and _showsMasters who has the window now.
 * CloseFoundMasters gives it back to the friends.
 */
namespace Vela.Client;

public partial class FriendPanel // looks for a master, or for pupils
{
    /// <summary>What only those use who look for friends.</summary>
    static readonly string[] FriendControls = ["SearchBtn", "UIInputField", "UIDropdown", "Btn_AddAll"];

    UICommonBind getMasterComBind = null!;
    UIDropdown sexDropDown = null!, jobDropDown = null!, lvDropDown = null!, rankDropDown = null!;
    bool bSearchMaster, _showsMasters;

    void InitMasterSearch(UICommonBind view)
    {
        getMasterComBind = view;
        (sexDropDown, jobDropDown) = (view.Get<UIDropdown>("SexDropdown")!, view.Get<UIDropdown>("JobDropdown")!);
        (lvDropDown, rankDropDown) = (view.Get<UIDropdown>("LvDropdown")!, view.Get<UIDropdown>("RankDropdown")!);
        BindButton(view.Get<Button>("Img_Close"), () => view.sceneObject.SetActive(false));
        BindButton(view.Get<Button>("Btn_GetMaster"), SearchMasters);
    }

    /// <summary>
    /// Numbers that aren't positive are dropped: "30,0,60" gives 30 and 60.
    /// </summary>
    static int[] Limits(string constant) => [.. GameConfigManager.GetStrVal(constant).Split(',').Select(static limit => UtilTools.IntParse(limit)).Where(static limit => limit > 0)];
    int[] LevelLimits => Limits(bSearchMaster ? "SearchMasterLv" : "SearchApprenticeLv");

    void ShowMADropDownInfo(bool forMaster)
    {
        // Set before anything else, because LevelLimits picks its setting by it.
        bSearchMaster = forMaster;
        getMasterComBind.sceneObject.SetActive(true);
        Offer(sexDropDown, ["NoLimit", "FriendSex1", "FriendSex2"]);
        Offer(jobDropDown, ["NoLimit", "FriendJob1", "FriendJob2"]);
        var first = GameConfigManager.GetIntVal(forMaster ? "MasterLv" : "GradutionLv");
        var ranges = new List<string> { "NoLimit" };
        // Each limit ends a range and the next begins one above it: from 30 with the limits 40 and
        // 60 come "30-40" and "41-60".
        foreach (var last in LevelLimits)
        {
            ranges.Add($"{first}-{last}");
            first = last + 1;
        }
        Offer(lvDropDown, ranges);
        // Only masters are filtered by rank; SearchMasters sends 0 for pupils whatever this list
        // holds.
        rankDropDown.sceneObject.SetActive(forMaster);
        Offer(rankDropDown, ["NoLimit", .. Limits("SearchMasterRank").Select(static rank => $"0-{rank}")]);
    }

    /// <summary>Keys, or finished texts.</summary>
    static void Offer(UIDropdown dropdown, IEnumerable<string> texts)
    {
        dropdown.options = [.. texts.Select(static text => new UIDropdown.OptionData(GetStringOrText(text)))];
        // Back to the first entry, "NoLimit", so that a filter from the last search doesn't
        // linger.
        dropdown.value = 0;
    }

    void SearchMasters()
    {
        getMasterComBind.sceneObject.SetActive(false);
        recommendPart.sceneObject.SetActive(true);
        ShowControlsForFriends(false);
        // The rows of the earlier search go back before the new one is sent.
        GiveBackFound();
        // Sex and job go as positions in their lists, with 0 for no limit, but level and rank go
        // as the limit itself.
        MessageHandler.OnLogicRefreshRecommondMA(sexDropDown.value, jobDropDown.value, Chosen(lvDropDown, LevelLimits), bSearchMaster ? Chosen(rankDropDown, Limits("SearchMasterRank")) : 0);
    }

    /// <summary>
    /// Entry 0 is "NoLimit", so entry n belongs to limit n - 1: with 40 and 60, entry 2 gives 60.
    /// Anything out of range counts as no limit.
    /// </summary>
    static int Chosen(UIDropdown dropdown, int[] limits) => dropdown.value > 0 && dropdown.value <= limits.Length ? limits[dropdown.value - 1] : 0;

    /// <summary>Masters and pupils are found in the same window as friends.</summary>
    void ShowControlsForFriends(bool isForFriends)
    {
        // Kept in step with the controls below; ShowFoundMasters and CloseFoundMasters go by it.
        _showsMasters = !isForFriends;
        foreach (var control in FriendControls)
            recommendPart.Show(control, isForFriends);
        var whoFits = recommendPart.Get<Text>("WhoFits")!;
        whoFits.sceneObject.SetActive(!isForFriends);
        whoFits.text = "";
    }

    void CloseFoundMasters()
    {
        getMasterComBind.sceneObject.SetActive(false);
        // Only a window that was turned over is turned back; otherwise its controls and text stay
        // untouched.
        if (_showsMasters)
            ShowControlsForFriends(true);
    }

    /// <summary>
    /// Whichever member changed, the whole list is drawn again from the record.
    /// </summary>
    void OnGetMARecommdRecordChange(RecordMode mode, string? uid, MAMemberInfoItem member) => DrawSoon(ShowFoundMasters);

    void ShowFoundMasters()
    {
        // The drawing comes later than the change, and by then the window may show friends again.
        if (!_showsMasters)
            return;
        GiveBackFound();
        var found = Role?.maRecommdRecord.GetData().Values.ToArray() ?? [];
        recommendPart.Write("WhoFits", Local(found.Length == 0 ? "NobodyFits" : bSearchMaster ? "MastersFound" : "PupilsFound"));
        foreach (var player in found)
        {
            // When no row is to be had the rest is left out, since the players after it would need
            // one too.
            if (AddFound(player.name, "", player.lv, player.job, player.sex) is not { } row)
                return;
            row.Write("Text", player.guildName);
            row.Show("Add", true);
            // The click needs only the name, so it is copied and the handler doesn't hold on to
            // the record's row.
            var name = player.name; // the row may go
            BindButton(row.Get<Button>("Add"), () => MessageHandler.OnLogicAddMA(name), rest: 2);
        }
    }
}
