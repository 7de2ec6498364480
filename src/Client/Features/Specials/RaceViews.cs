using Vela.Client.Core;
using static Vela.Client.OPActivityType;
using static Vela.Client.OPARewardState;

namespace Vela.Client;

/// <summary>Who is in a race, the own place, and what it brings. While it runs the ranking tells; once it is over, the activity itself does.</summary>
public abstract class RaceView : OPAViewBase
{
    readonly record struct Runner(int Place, string Name, long Value);

    const int CustomId = 2, MostRanked = 100;
    const string Unreached = "607", NotRanked = "608";

    readonly List<Runner> _runners = [];
    ThirdRoleBaseInfo _first = new();
    OneRequest _request;

    static CRoleObject? Role => ObjectManager.mRole;
    OPARankData? Data => OPAManager.GetOPAData<OPARankData>(activityID);
    OpActivityDoingRecordItem? Row => Role?.opActivityDoingRecordData.GetItemByID(activityID);
    OPAClientTpl? Kind => OPAClientData.GetTpl(Row?.ActivityType ?? 0);
    static string Local(string key, params Args args) => TextManager.GetString(key, TextManager.StringType.CommonLocal, args);

    public override void OnInit()
    {
        base.OnInit();
        BindButton(uiBind!.Get<Button>("Btn_Way"), Go);
        BindButton(uiBind.Get<Button>("Btn_Get"), Take);
        BindButton(uiBind.Get<Button>("Btn_Search"), () =>
        {
            if (_runners is [var first, ..])
                ThirdRolePanel.Show(first.Name);
        }, ButtonAniType.none);
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        Listeners.Add(MessageHandler.queryRoleInfoDelegate, UpdataRoleInfo);
        Role?.RegistOPARankCallback(OnRankCallback);
        _runners.Clear();
        uiBind!.Get<SceneObject>("RoleNamePart")!.SetActive(false);
        Draw();
        if (Kind is not { } kind)
            return;
        if (Role?.CheckOPAOpen1(activityID) == true)
            RankManager.QueryRankProp(CustomId, kind.RankName, 1, MostRanked, OnRankCallback);
        else
            MessageHandler.OnLogicRequestOPARankList(kind.Type, activityID);
    }

    protected override void OnLeave()
    {
        base.OnLeave();
        Role?.UnRegistOPARankCallback(OnRankCallback);
        Instance.Get<AssemblerControl>()!.DestoryUIModel(uiBind!.Get<UISceneBox>("MidView")!, AssemblerControl.LoadModelEnum.ThirdRole, destroyRoot: true);
    }

    void OnRankCallback(ValueList args, int row, int col, int index, int start)
    {
        if (!this.IsAlive() || !IsOpened || Kind is not { } kind)
            return;
        ShowRunners(RankManager.OnRankCallBack(args, row, col, index, start).Select((runner, place) =>
            new Runner(place + 1, runner.GetValueOrDefault(RankDefine.RANKNAME, ""), long.TryParse(runner.GetValueOrDefault(kind.Title), out var value) ? value : 0)));
    }

    /// <param name="args">The answer, and where in it the activity stands.</param>
    void OnRankCallback(Args? args)
    {
        if (args is not [ValueList list, int start] || new ValueReader(list, start) is var reader && reader.Int() != activityID)
            return;
        ShowRunners(reader.Rows(static one => new Runner(one.Int(), one.WideText(), one.Long())));
    }

    void ShowRunners(IEnumerable<Runner> runners)
    {
        _runners.Clear();
        _runners.AddRange(runners);
        uiBind!.Get<LoopList>("RankScroll")!.Show(_runners, (row, runner) =>
        {
            row.Get<Text>("Text1")!.text = runner.Place.ToString();
            row.Get<Text>("Text2")!.text = runner.Name == Role?.Name ? LabelTool.GreenString(runner.Name) : runner.Name;
            row.Get<Text>("Text3")!.text = UtilsProp.GetBigNum(runner.Value);
            BindButton(row.Get<Button>("Button"), () => ThirdRolePanel.Show(runner.Name), ButtonAniType.none);
        });
        if (_runners is [var first, ..])
            MessageHandler.OnLogicQueryPlayer(first.Name);
    }

    /// <summary>Others ask about players, too.</summary>
    void UpdataRoleInfo(Args? args)
    {
        if (args is not [ValueList page, ..])
            return;
        _first.UpdataInfo(page, () =>
        {
            var (who, look) = (_first.mRoleInfo, _first.mRoleModel);
            _first = new();
            if (_runners is not [var first, ..] || who.PropName != first.Name)
                return;
            look.Show(uiBind!.Get<UISceneBox>("MidView")!, who.PropSex, who.PropJob);
            uiBind.Get<SceneObject>("RoleNamePart")!.SetActive(true);
            uiBind.Get<Text>("Text_Name")!.text = first.Name;
        });
    }

    protected override void OnOPADataChange(Args? args)
    {
        if (args is not [int id, ..] || id != activityID)
            return;
        _request.End();
        DrawSoon(Draw);
    }

    /// <summary>What was taken a moment ago stays, until the race goes.</summary>
    void Draw()
    {
        if (Data is not { } data || Kind is not { } kind)
            return;
        uiBind!.Get<Text>("Tex_Introduce")!.text = data.ActivityDesc;
        SetActivityTimeDown(data);
        uiBind.Get<Text>("TextTitle3")!.text = Local(kind.Title);
        uiBind.Get<Text>("Text_MyRankNum")!.text = data.MyState == (int)OPARankAS.OPA_RANK_AS_UNREACH ? Local(Unreached) : data.MyRank == 0 ? Local(NotRanked) : data.MyRank.ToString();
        uiBind.Get<Text>("Text_MyMesage")!.text = UtilsProp.GetBigNum(data.MyRankValue);
        uiBind.Get<LoopList>("RewardPart")!.Show([.. data.dicRankItemInfos.Values], (row, reward) =>
        {
            var places = reward.StartRank == reward.EndRank ? reward.StartRank.ToString() : $"{reward.StartRank}–{reward.EndRank}";
            row.Get<Text>("RankNum")!.text = reward.bDependRank == 1 ? Local("SpecialReach", Local(kind.Title), reward.Limit) : Local("739", places);
            row.Get<ItemRow>("TogReward")!.Show(CRoleObject.GetOPARewardList($"{reward.CaptialRewards};{reward.ItemRewards}") ?? []);
            row.Get<SceneObject>("Taken")!.SetActive(reward.State == (int)OPA_REWARD_STATE_RECEIVED);
            row.Get<SceneObject>("RedPoint")!.SetActive(reward.State == (int)OPA_REWARD_STATE_EXIST);
        });
        uiBind.Get<Button>("Btn_Get")!.ShowReady(data.CheckOPARPState());
        uiBind.Get<SceneObject>("Btn_Way")!.SetActive(kind.Units.Count > 0 && Row?.ActivityState == (int)OPActivityState.OPA_STATE_BEGIN);
    }

    void Take()
    {
        if (Data?.CheckOPARPState() == true && _request.Begin())
            MessageHandler.OnLogicRequestOPARankReward(Row?.ActivityType ?? 0, activityID);
    }

    /// <summary>To whatever makes one better at this.</summary>
    void Go()
    {
        if (Kind?.Units is [var way, ..] && Role is { } role && TemplateManager.GetTemplateData<FuncRecData>()?.GetTemplate(way.FuncRec.ToString()) is { } row && role.CheckFuncActivity(row.ID, showTip: true))
            role.GoToEvent(row, [way.OpenParams.ToString()]);
    }
}

/// <summary>A race with a button of its own.</summary>
public sealed class OPANormalRankView : RaceView
{
    /// <summary>Its panel goes with it.</summary>
    protected override void OnOPADataDel(Args? args)
    {
        if (args is [OpActivityDoingRecordItem row, ..] && row.ActivityID == activityID)
            UIManager.HidePanel(nameof(OPANormalRankPanel));
    }
}

/// <summary>A race of the opening days.</summary>
public sealed class OPARankView : RaceView;

public sealed class OPANormalRankPanel() : OPASinglePanelBase(OPAPanelType.NormalRankPanel, "Btn_Close");
