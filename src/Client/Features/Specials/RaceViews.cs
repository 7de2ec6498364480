/*
 * Draws activities in which players are ranked and asks for the rewards. RaceView finds data,
 * record row and template by activityID at each use, asks for the current standing on opening, and
 * redraws when a change with its own id arrives; the subclasses supply the drawing.
 * OPANormalRankView also waits for its rank list to name the first player, then queries that
 * player and shows the figure. OPARankView fills a list of OpenServerActivityItem rows, whose
 * buttons lead back to the view's Take. A request begun by Take ends in OnOPADataChange.
 */
using static Vela.Client.OPARewardState;

namespace Vela.Client;

/// <summary>A race: how the player stands, what that brings, and how to do better.</summary>
public abstract class RaceView : OPAViewBase
{
    /// <summary>
    /// These three are looked up at each use, so a redraw sees the current state. Each may be null,
    /// so callers either stop or fall back to type 0.
    /// </summary>
    protected OPARankData? Data => OPAManager.GetOPAData<OPARankData>(activityID);
    protected OpActivityDoingRecordItem? Row => Role?.opActivityDoingRecordData.GetItemByID(activityID);
    protected OPAClientTpl? Kind => OPAClientData.GetTpl(Row?.ActivityType ?? 0);

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        // What is held already is drawn first, and only then is the current standing asked for.
        Draw();
        MessageHandler.OnLogicRequestOPARankState(Row?.ActivityType ?? 0, activityID); // others run, too
    }

    protected override void OnOPADataChange(Args? args)
    {
        // The first argument must be the id of this activity; changes of other activities are
        // passed over.
        if (args is not [int id, ..] || id != activityID)
            return;
        // This matches exactly two arguments, the second a string. A change of another shape
        // redraws but leaves the request open.
        if (args is [_, string])
            Request.End(); // a reward was taken
        DrawSoon(Draw);
    }

    void Draw()
    {
        // Without both data and template nothing is written, and what the view showed before
        // stays.
        if (Data is not { } data || Kind is not { } kind)
            return;
        Write("Tex_Introduce", data.ActivityDesc);
        SetActivityTimeDown(data);
        Draw(data, kind);
    }

    protected abstract void Draw(OPARankData data, OPAClientTpl kind);

    /// <summary>
    /// One place is written alone: 1 to 1 gives "1", while 4 to 10 gives "4-10".
    /// </summary>
    internal static string PlacesOf(OPARankData.RankItemInfo reward) => reward.StartRank == reward.EndRank ? reward.StartRank.ToString() : $"{reward.StartRank}-{reward.EndRank}";

    /// <summary>All that the player may have comes at once.</summary>
    internal void Take()
    {
        // Comparing with true also covers missing data, so nothing is asked for unless the data
        // says that a reward waits.
        if (Data?.CheckOPARPState() == true)
            Ask(() => MessageHandler.OnLogicRequestOPARankReward(Row?.ActivityType ?? 0, activityID));
    }

    /// <summary>Makes a button lead to what makes one better at this; none where there is no such way.</summary>
    protected void BindWay(Button way, OPAFunRec? unit, Action<FuncRecTpl, string>? show = null)
    {
        // A null unit leaves row null. Past the return below unit therefore can't be null, which
        // both uses of "unit!" rely on.
        var row = unit is null ? null : TemplateManager.GetTemplateData<FuncRecData>()?.GetTemplate(unit.FuncRec.ToString());
        // The button shows only while the activity runs. The click is bound even when it is hidden
        // for that reason, but not when there is no row.
        way.sceneObject.SetActive(row is not null && Row?.ActivityState == (int)OPActivityState.OPA_STATE_BEGIN);
        if (row is null)
            return;
        show?.Invoke(row, unit!.Desc);
        BindButton(way, () =>
        {
            // Role and access are checked at the click, not at drawing, as both may have changed
            // since.
            if (Role is { } role && role.CheckFuncActivity(row.ID, showTip: true))
                role.GoToEvent(row, [unit!.OpenParams.ToString()]);
        });
    }
}

/// <summary>A race with a button of its own: who is first, with the figure, all others, and the rewards.</summary>
public sealed class OPANormalRankView : RaceView
{
    /// <summary>
    /// Collects one answer about a player, and is replaced once that answer is complete.
    /// </summary>
    ThirdRoleBaseInfo _info = new();
    /// <summary>
    /// The name of the first in the list, empty while none is known. It also decides which answers
    /// about players belong here.
    /// </summary>
    string _first = "";
    SceneObject? effectGo;
    /// <summary>
    /// Stands for the effect that is still being made; OnLeave closes it, and a new call of
    /// ShowEffect renews it.
    /// </summary>
    Ticket? _effect;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Btn_Get"), Take);
        BindButton(Child<Button>("Btn_Search"), () =>
        {
            if (_first.Length > 0)
                ThirdRolePanel.Show(_first);
        }, ButtonAniType.none);
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        Listeners.Add(MessageHandler.queryRoleInfoDelegate, UpdataRoleInfo);
        // Both stay hidden until the list names someone or nobody, so that an earlier opening
        // doesn't show through.
        Show("RoleNamePart", false);
        Show("Empty", false);
        ShowEffect(Kind?.EffectID ?? 0);
        var places = Child<OPARankList>("RankPart");
        // The listener must be there before the list opens, or a name given out during Open would
        // be missed.
        Listeners.Add(places.Shown, ShowFirst);
        places.Open([activityID, Row?.ActivityType ?? 0]);
    }

    protected override void OnLeave()
    {
        base.OnLeave();
        // With no name kept, an answer that completes after leaving fails the comparison in
        // UpdataRoleInfo and draws nothing.
        _first = "";
        _effect?.Close();
        UtilTools.DestroyEffect(effectGo, 0);
        effectGo = null;
        Instance.Get<AssemblerControl>()!.DestoryUIModel(Child<UISceneBox>("MidView"), AssemblerControl.LoadModelEnum.ThirdRole, destroyRoot: true);
    }

    /// <summary>Glitters beside the picture that says what counts.</summary>
    void ShowEffect(int effect)
    {
        if (effect == 0)
            return;
        var ticket = Ticket.Renew(ref _effect);
        // The order is one above that of the panel; without a panel it is -1 + 1 = 0.
        UtilTools.InstantiateUIEffect(Child("EffectRoot"), effect, 1, default, (UIManager.GetPanelScript<OPANormalRankPanel>()?.UIFlag ?? -1) + 1, made =>
        {
            // The effect arrives by callback, perhaps after the view was left. If the ticket can't
            // be taken, nobody would keep the effect, so it is destroyed here.
            if (ticket.Take())
                effectGo = made;
            else
                UtilTools.DestroyEffect(made, 0);
        });
    }

    /// <summary>
    /// An empty name means that nobody is placed: the note for that appears and no query is sent.
    /// Otherwise the answer comes to UpdataRoleInfo.
    /// </summary>
    void ShowFirst(string name)
    {
        _first = name;
        Show("Empty", name.Length == 0);
        if (name.Length > 0)
            MessageHandler.OnLogicQueryPlayer(name);
    }

    /// <summary>Others ask about players, too.</summary>
    void UpdataRoleInfo(Args? args)
    {
        if (args is not [ValueList page, ..])
            return;
        _info.UpdataInfo(page, () =>
        {
            // Both parts are taken out before _info is replaced, so the drawing below uses this
            // answer while the next page starts on a fresh object.
            var (who, look) = (_info.mRoleInfo, _info.mRoleModel);
            _info = new();
            // The answer may be about a player someone else asked for, or about one who was first
            // before.
            if (who.PropName != _first)
                return;
            look.Show(Child<UISceneBox>("MidView"), who.PropSex, who.PropJob);
            Show("RoleNamePart", true);
            Write("Text_Name", who.PropName);
            Write("Text_Level", Local("644", who.PropLvl));
            BindPhoto(Child<UIImage>("Img_RolePicture"), who.PropName, who.PropCustomHeadIcon, who.PropJob, who.PropSex);
            // Only 1 picks the first icon; all other values get the second.
            BindIcon(Child<UIImage>("ImgSex"), who.PropSex == 1 ? "common_sex_icon_01" : "common_sex_icon_02");
        });
    }

    protected override void Draw(OPARankData data, OPAClientTpl kind)
    {
        ShowPicture("Img_Desc", kind.ImgInfo1);
        ShowPicture("Img_Title", kind.ImgTitle);
        // Only the first reward is asked for its limit, and it counts from 2 upwards: 500 gives
        // the text with 500, while 1 or an empty list clears the line.
        Write("Text_Condition", data.dicRankItemInfos.Values.FirstOrDefault() is { Limit: > 1 and var limit } ? Local("746", Local(kind.Title), limit) : "");
        Child<LoopList>("RewardPart").Show([.. data.dicRankItemInfos.Values], (row, reward) =>
        {
            // A reward with bDependRank 1 is described by the figure to reach, the others by their
            // places.
            row.Write("RankNum", reward.bDependRank == 1 ? Local("SpecialReach", Local(kind.Title), reward.Limit) : Local("739", PlacesOf(reward)));
            OPARewardList.Show(row, "TogReward", $"{reward.CaptialRewards};{reward.ItemRewards}");
            // The two marks exclude each other, and a reward in any other state shows neither.
            row.Show("Taken", reward.State == (int)OPA_REWARD_STATE_RECEIVED);
            row.Show("RedPoint", reward.State == (int)OPA_REWARD_STATE_EXIST);
        });
        // Take makes the same check, so the button and the request agree on when something is
        // there.
        Child<Button>("Btn_Get").ShowReady(data.CheckOPARPState() ? null : Local("NoPrizeYet"));
        var way = Child<Button>("Btn_Way");
        BindWay(way, kind.Units.FirstOrDefault(), (_, says) => way.GetInChildren<Text>(inactive: true)!.text = GetString(says, StringType.Null));
    }

    void ShowPicture(string place, string picture)
    {
        // An empty name leaves the place as it is. Otherwise the image is switched on by the
        // callback, not before.
        if (picture.Length > 0)
            BindRawImage(Child<UIRawImage>(place), picture, static image => image.sceneObject.SetActive(true), bSetNativeSize: false);
    }
}

public sealed class OPANormalRankPanel() : OPASinglePanelBase(OPAPanelType.NormalRankPanel, "Btn_Close");

/// <summary>A race of the opening days: each reward has a button, and there are up to four ways to do better.</summary>
public sealed class OPARankView : RaceView
{
    /// <summary>
    /// The buttons are named BtnFunc1 to BtnFunc4, so a higher number needs more of them in the
    /// layout.
    /// </summary>
    const int Ways = 4;
    const string Unreached = "607", NoPlace = "608", ResultsFor = "836";

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Btn_luckydrawshop"), () => UIManager.CreatePanel<OPARankPanel>(true, [activityID, Row?.ActivityType ?? 0]));
        BindButton(Child<Button>("Btn_Explain"), static () => UIManager.CreatePanel<CommonExplanation>(true, ["OpenServer"]));
    }

    protected override string TextOfResults => ResultsFor;

    protected override void OnOPADataChange(Args? args)
    {
        base.OnOPADataChange(args);
        // The same two arguments that end the request in the base class bring the message that a
        // reward was taken.
        if (args is [int id, string] && id == activityID)
            SystemText.ShowNoneSystemText("629", 2);
    }

    protected override void Draw(OPARankData data, OPAClientTpl kind)
    {
        // The texts are kept by the type of the activity, so each kind of race has its own
        // wording.
        string Text(StringType type, params Args args) => GetString(kind.Type.ToString(), type, args);
        Write("Text_MyMsgTitle", Text(StringType.OPATitle1));
        Write("Text_Title2", Role?.CheckOPAOpen1(activityID) == true ? Text(StringType.OPATitle2) : ""); // the ways below it go with the race
        if (kind.ImgInfo.Length > 0)
            BindRawImage(Child<UIRawImage>("Img_Desc"), kind.ImgInfo, bSetNativeSize: false);
        ShowSelf(data, kind);
        for (var i = 0; i < Ways; i++)
        {
            var way = Child<Button>($"BtnFunc{i + 1}");
            // A missing unit comes as null and hides its button: with two units, BtnFunc3 and
            // BtnFunc4 disappear. "way" is declared inside the loop, so each callback writes to
            // its own button.
            BindWay(way, kind.Units.ElementAtOrDefault(i), (row, says) =>
            {
                BindIcon(way.transform.Find("Icon")?.sceneObject.Get<UIImage>(), row.SpriteName);
                way.GetInChildren<Text>(inactive: true)!.text = GetString(says, StringType.Null);
            });
        }
        Child<LoopList>("Content").Show([.. data.dicRankItemInfos.Values], (OpenServerActivityItem row, OPARankData.RankItemInfo reward) => row.Open([activityID, reward]));
    }

    /// <summary>What the player has reached, or why that isn't enough for a place. Power stands in figures of its own.</summary>
    void ShowSelf(OPARankData data, OPAClientTpl kind)
    {
        var state = (OPARankAS)data.MyState;
        var isPower = kind.Type == (int)OPActivityType.OPACTIVITY_TYPE_RANK_BA && state == OPARankAS.OPA_RANK_AS_NONE;
        var (message, power, place) = (Child<Text>("Text_MyMesage"), Child<Text>("Text_MyMesagePowerNum"), Child<Text>("Text_MyRankNum"));
        // Both texts get the same words and exactly one is shown below. MISS and UNREACH give
        // fixed texts; other states describe the player's value.
        message.text = power.text = state switch
        {
            OPARankAS.OPA_RANK_AS_MISS => Local(NoPlace),
            OPARankAS.OPA_RANK_AS_UNREACH => Local(Unreached),
            _ => CRoleObject.GetDesc(kind.Type, data.MyRankValue),
        };
        message.sceneObject.SetActive(!isPower);
        power.sceneObject.SetActive(isPower);
        // MISS comes first, whatever the rank says. Otherwise rank 12 gives "12", and a rank of 0
        // gives the text for unreached.
        place.text = state == OPARankAS.OPA_RANK_AS_MISS ? Local(NoPlace) : data.MyRank > 0 ? data.MyRank.ToString() : Local(Unreached);
    }
}

/// <summary>A reward of such a race: who gets it, and the button that takes it.</summary>
public sealed class OpenServerActivityItem : OPAListItem<OPARankData.RankItemInfo>
{
    public override void RefreshUI()
    {
        var activity = Role?.opActivityDoingRecordData.GetItemByID(activityID);
        string Text(StringType type, params Args args) => GetString((activity?.ActivityType ?? 0).ToString(), type, args);
        // With bDependRank 1 only the limit is named; otherwise the places and the limit are.
        Write("Text_Condition", shopinfo.bDependRank == 1
            ? Text(StringType.OPADec2, shopinfo.Limit) : Text(StringType.OPADec1, RaceView.PlacesOf(shopinfo), shopinfo.Limit));
        ShowItems("ShowReward", $"{shopinfo.CaptialRewards};{shopinfo.ItemRewards}");
        // A missing record counts as over too, since null differs from the running state.
        RefreshRewardState(isOver: activity?.ActivityState != (int)OPActivityState.OPA_STATE_BEGIN);
    }

    void RefreshRewardState(bool isOver)
    {
        var (state, take) = ((OPARewardState)shopinfo.State, Child<Button>("Btn_Reached"));
        take.sceneObject.SetActive(state is OPA_REWARD_STATE_EXIST or OPA_REWARD_STATE_RECEIVED);
        take.ShowOver(state == OPA_REWARD_STATE_RECEIVED ? Local("73") : null);
        Show("Img_redpoint", state == OPA_REWARD_STATE_EXIST);
        // While the race runs, a reward in state NONE shows neither button nor mark; once it is
        // over, the mark says it wasn't reached.
        Show("Img_NotReach", state == OPA_REWARD_STATE_NONE && isOver);
        // The row must sit in a RaceView, or the cast throws. Take asks for all waiting rewards,
        // not just for the one in this row.
        BindButton(take, ((RaceView)View).Take);
    }
}
