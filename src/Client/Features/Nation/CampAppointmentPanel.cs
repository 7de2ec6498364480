/*
 * Lets the king choose one player from a ranking and appoint him to the office it was opened with.
 * OnOpen notes who holds an office, shows an empty list and asks for the ranking; OnRankCallback
 * fills the list when the answer comes. Search narrows what shows, a click on a row chooses it,
 * and Appoint sends the choice after a prompt. Whatever replaces the list must also reset
 * mSelectedIndex, which is a place in the list that shows.
 */
namespace Vela.Client;

/// <summary>The king looks for somebody for an office: the strongest of the world, as far as they have none yet. Opened with the office and all that there are.</summary>
public sealed class CampAppointmentPanel : SubPanelLogic
{
    const string Page = "MaskBG/Buttom/", Yes = "573", Ranking = "camp_fight_power_rank_list";
    const int Candidates = 50, Asked = 28001;

    /// <summary>
    /// Office holders by name, so that OnRankCallback can leave them out.
    /// </summary>
    readonly Dictionary<string, CampPanel.OfficialInfoData> officialDic = [];
    /// <summary>
    /// What shows, and all candidates of the last answer. Both may be the same list, so neither
    /// should be changed in place.
    /// </summary>
    List<RankData.RankInfo> rankInfoList = [], sourceList = [];
    ENationOfficialType type;
    /// <summary>The place in the list that shows.</summary>
    int mSelectedIndex = -1;
    ChosenFrame? _frame;

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (args is not [ENationOfficialType post, Dictionary<ENationOfficialType, CampPanel.OfficialInfoData> officials])
            return;
        type = post;
        _frame = new(ChildAt(Page + "List/Selected"));
        // Offices that nobody holds have no name to leave out.
        foreach (var official in officials.Values.Where(static official => official.name.Length > 0))
            officialDic[official.name] = official;
        BindButton(ChildAt<Button>("MaskBG/Top/CloseBG/BtnClose"), Leave);
        BindButton(ChildAt<Button>(Page + "ApplyBtn"), Appoint);
        BindButton(ChildAt<Button>("SearchBtn"), Search);
        BindButton(ChildAt<Button>(Page + "RankBtn"), () =>
        {
            Leave();
            UIManager.CreatePanel<FightPowerPanel>(true, [Ranking, post]);
        });
        WriteAt(Page + "Office", Role?.GetOfficialName(post) ?? "");
        ShowList();
        RankManager.QueryRankProp(Asked, Ranking, 1, Candidates, OnRankCallback, 0, "player_nation", Role?.Nation ?? 0);
    }

    protected override void OnLeave() => _frame?.Hide();

    void Leave() => sceneObject.GetInParent<CampPanel>()?.ClosePart();

    /// <param name="col">Cells of each row.</param>
    public void OnRankCallback(ValueList args, int row, int col, int index, int start)
    {
        if (!this.IsAlive())
            return; // the king has left meanwhile
        sourceList = [];
        // Steps by col, though only the first seven cells are read, so further columns do no harm.
        // With col 9 and index 10 the rows begin at 10 and 19. A last row that is cut short is
        // dropped.
        for (var (i, at) = (0, index); i < row && at + col <= args.GetCount(); i++, at += col)
        {
            var reader = new ValueReader(args, at);
            var one = new RankData.RankInfo { totleNum = reader.Int(), localNum = reader.Int(), roleName = reader.WideText(), job = reader.Int(), sex = reader.Int(), nation = reader.Int(), info = reader.Int() };
            if (!officialDic.ContainsKey(one.roleName))
                sourceList.Add(one);
        }
        // Sorted before it is shown, because rows are chosen by their place.
        sourceList.Sort();
        (rankInfoList, mSelectedIndex) = (sourceList, -1);
        _frame?.Hide();
        ShowList();
    }

    void ShowList() => ChildAt<LoopList>(Page + "List/Scroll View").Show([.. rankInfoList.Index()], FillRow);

    void FillRow(UICommonBind names, (int Index, RankData.RankInfo Official) entry)
    {
        var (row, (index, one)) = (names.sceneObject, entry);
        // Places 1 to 3 have a badge of their own, named after the number; from 4 on the number is
        // written instead. Everything is switched both on and off, so a row that is filled again
        // keeps nothing of its former entry.
        for (var place = 1; place <= 3; place++)
            row.FindRecursively(place.ToString())!.SetActive(one.localNum == place);
        var rank = row.FindChild<Text>("RankText")!;
        rank.sceneObject.SetActive(one.localNum > 3);
        rank.text = one.localNum.ToString();
        row.FindRecursively("PlayerName")!.Get<Text>()!.text = $"{one.roleName}({CRoleObject.GetCampName(one.nation)})";
        row.FindRecursively("Info")!.Get<Text>()!.text = one.info?.ToString() ?? "";
        _frame!.Show(row, index == mSelectedIndex);
        BindButton(row.Get<Button>(), () =>
        {
            // Filling the rows again is what moves the frame to the new choice.
            mSelectedIndex = index;
            ShowList();
        });
    }

    /// <summary>Narrows down what shows; whoever was chosen is chosen no more.</summary>
    void Search()
    {
        var text = ChildAt<UIInputField>("InputField").text;
        // Searches in what already shows, so a second search narrows the first: "an" and then "b"
        // leaves the names that contain both. An empty text brings all candidates back. Upper and
        // lower case count as different.
        rankInfoList = text.Length == 0 ? sourceList : rankInfoList.FindAll(one => one.roleName.Contains(text));
        mSelectedIndex = -1;
        _frame?.Hide();
        ShowList();
    }

    void Appoint()
    {
        // Gives null for -1 and for a place past the end, so no choice and an empty list both end
        // in the tip.
        if (rankInfoList.ElementAtOrDefault(mSelectedIndex) is not { } chosen)
        {
            SystemText.ShowNoneSystemText("CampPanel_AppointTip", 2);
            return;
        }
        // The prompt keeps the name and not the place, since the list may change while it is open.
        var name = chosen.roleName;
        SystemPrompt.ShowMsgBox("SystemPrompt_UI00031", Local("FightPowerRankPanel_Appoint", name, Role?.GetOfficialName(type) ?? ""), PromptType.Style.CANCEL_OK, _ =>
        {
            MessageHandler.OnLogicAppoint(name, (int)type);
            // The appointment is sent in any case; only the closing needs a page that still lives.
            if (this.IsAlive())
                Leave();
        }, sureText: Yes);
    }
}
