namespace Vela.Client;

/// <summary>In the night city: what its beasts have taught beyond the usual and how many still count, and two ways.</summary>
public sealed class NightCityPanel : SubPanelLogic
{
    const float AtGate = 5, AtHunt = 10, ArriveWithin = 2, BesideOthers = 1.5f;
    const int IsAtGate = 150007, IsAtHunt = 150008;

    int maxCount, maxKillCount, dropType;
    string _kills = "";

    public override void OnInit()
    {
        base.OnInit();
        (maxCount, maxKillCount) = (GameConfigManager.GetIntVal("MaxNCAddExpNum"), GameConfigManager.GetIntVal("MaxNCKillNum"));
        BindButton(Child<Button>("Btn_1"), OnClickBtn1);
        BindButton(Child<Button>("Btn_2"), OnClickBtn2);
        GameSceneManager.mScene?.QueryPropInt("DropLimitType", ref dropType);
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        RegistCallback();
        RefreshKillMonster();
    }

    void RegistCallback()
    {
        if (Role is not { } role)
            return;
        Listeners.Add(role, "NCAddExpNum", _ => RefreshNCNum(), now: true);
        Listeners.Add(role, "NCAddExp", _ => RefreshNCExp(), now: true);
        Listeners.Add(role.dropLimitRecordData, (_, _, _) => RefreshKillMonster());
    }

    void RefreshNCNum() => Write("Text1", $"{Role?.NCAddExpNum ?? 0}/{maxCount}");
    void RefreshNCExp() => Write("Text2", UtilTools.ConvertNumber(Role?.NCAddExp ?? 0));

    /// <summary>The record tells of each kill, also of those that don't count any more.</summary>
    void RefreshKillMonster()
    {
        var kills = $"{Role?.dropLimitRecordData.GetKillMonsterCount(dropType) ?? 0}/{maxKillCount}";
        if (kills != _kills)
            Write("Text3", _kills = kills);
    }

    /// <summary>To where one comes in.</summary>
    void OnClickBtn1()
    {
        if (TemplateManager.GetTemplateData<SceneBornPosData>()?.GetTemplate(GameSceneManager.sceneID, allowNull: true)?.PositionList is not [var first, ..])
        {
            LogHelper.ErrorFormat("无法找到{0}场景的出生点!", GameSceneManager.sceneID);
            return;
        }
        Role?.AIIdle();
        var gate = UtilTools.ParseVector3(first.sPos);
        GoTo(gate with { Y = 0 }, AtGate, IsAtGate, null);
    }

    static Vector3 HangUpPoint() => SceneIdComparisionData.GetTplByLv(GameSceneManager.sceneID, Role?.mLevel ?? 0) is { pos.Length: > 0 } point ? UtilTools.ParseVector3(point.pos) : NullVector.NULL_VECTOR3;

    /// <summary>To beasts that suit the role.</summary>
    void OnClickBtn2()
    {
        var place = HangUpPoint();
        if (place == NullVector.NULL_VECTOR3)
            return;
        Role?.AIIdle();
        GoTo(place, AtHunt, IsAtHunt, CRoleObject.ForceHangUp);
    }

    static void GoTo(Vector3 place, float near, int isThere, Action? arrived)
    {
        if (Role is not { } role)
            return;
        if (MathUtils.Distance2DLessEqual(role.Position, place, near))
            SystemText.ShowNoneSystemText(isThere, null);
        else
            role.AutoMove(GameSceneManager.sceneID.ToString(), place.X, place.Y, place.Z, ArriveWithin, arrived, BesideOthers, CRoleObject.AutoMoveMode.PLANE);
    }
}

/// <summary>A place for a flag: who holds it, which beasts are there, and the way. A guild raises its flag here, has its thanks for it, and takes it down.</summary>
public sealed class PointInfoPanel : PanelLogic
{
    const int Usual = 1; // there is one kind of flag

    Text index = null!, occGuild = null!, monsterLevel = null!;
    Button goBtn = null!;
    TplNightCityPoint? _point;

    public override void OnInit()
    {
        base.OnInit();
        (index, occGuild, monsterLevel, goBtn) = (GetText("index")!, GetText("occGuild")!, GetText("monsterLevel")!, GetButton("goBtn")!);
        BindButton(GetButton("Mask"), HideSelf);
        BindButton(GetButton("takeDownBtn"), static () => SystemPrompt.ShowMsgBox("", Local("NightCity_TakeDown"), PromptType.Style.CANCEL_OK, static _ => MessageHandler.RecycleFlag(Usual)));
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (showParams is not [TplNightCityPoint point, ..])
            return;
        _point = point;
        ShowPointInfo(point);
        MessageHandler.SceneFlagCallBack += ShowNews;
        MessageHandler.RetreatFlagCallBack += AskAgain;
        MessageHandler.QuerySceneFlag();
    }

    protected override void OnLeave()
    {
        MessageHandler.SceneFlagCallBack -= ShowNews;
        MessageHandler.RetreatFlagCallBack -= AskAgain;
    }

    /// <summary>The flag is down: from elsewhere one isn't told who holds the places.</summary>
    static void AskAgain(int flag) => MessageHandler.QuerySceneFlag();

    void ShowNews()
    {
        if (_point is not null)
            ShowPointInfo(_point);
    }

    void ShowPointInfo(TplNightCityPoint point)
    {
        ShowOwnButtons(point);
        index.text = Local("NightCity_PointIndex", point.Index);
        monsterLevel.text = point.MonsterLevel;
        occGuild.text = MessageHandler.sceneFlagDic.TryGetValue(point.ID, out var flag) ? flag.guildName : Local("NightCityOccGuild");
        BindButton(goBtn, () =>
        {
            Role?.AutoMove(point.SceneID.ToString(), point.flagPos.X, point.flagPos.Y, point.flagPos.Z, 2, null, 1.5f, CRoleObject.AutoMoveMode.PLANE);
            HideSelf();
        });
    }

    /// <summary>What the role's guild can do here.</summary>
    void ShowOwnButtons(TplNightCityPoint point)
    {
        var (guild, flags, button) = (Role?.mstrGuildName ?? "", MessageHandler.sceneFlagDic, GetButton("flagBtn")!);
        var isOwn = guild.Length > 0 && flags.TryGetValue(point.ID, out var flag) && flag.guildName == guild;
        var mayRaise = guild.Length > 0 && GameSceneManager.IsNightCity() && !flags.ContainsKey(point.ID);
        GetButton("takeDownBtn")!.sceneObject.SetActive(isOwn);
        button.sceneObject.SetActive(isOwn || mayRaise);
        button.sceneObject.FindChild<Text>("Text")!.text = Local(isOwn ? "NightCity_Thanks" : "NightCity_Raise");
        BindButton(button, isOwn ? MessageHandler.OnLogicAcceptNCFlagAward : () => MessageHandler.DropFlagPos(point.ID, Usual), rest: 1);
    }
}

public partial class MapPanel // places for flags
{
    /// <summary>Whoever looks for a flag's place on the map of the night city reads who holds it.</summary>
    static void ShowFlagPlace(SpecialPoint point)
    {
        if (GameSceneManager.IsNightCity() && NightCityPointData.GetTpl(point.FlagId) is { } place)
            UIManager.CreatePanel<PointInfoPanel>(true, [place]);
    }
}

public partial class PlayerMainPanel // in the night city
{
    NightCityPanel? nightCityPanel;

    [SceneShape(SceneMode.AllNight)]
    void OnEnterNightCity()
    {
        GameSceneManager.mSceneChanged.AppendCalls(OnExitNightCity);
        if (nightCityPanel.Alive() is { } strip)
            strip.OnOpen(null);
        else if (UiPanelData.GetTpl(nameof(NightCityPanel)) is { } row)
            AssetManager.SpawnAsync(ResourceDefine.UIPath + row.sResPath, nameof(NightCityPanel), args =>
            {
                if (args is not [SceneObject made, ..])
                    return;
                if (!this.IsAlive() || !GameSceneManager.IsNightCity() || nightCityPanel.IsAlive())
                {
                    AssetManager.Despawn(made);
                    return;
                }
                made.transform.AttachTo(transform);
                made.transform.SetAsFirstSibling();
                made.transform.localScale = Vector3.One;
                made.rect!.Stretch();
                made.SetActive(true);
                nightCityPanel = made.Add<NightCityPanel>();
                nightCityPanel.OnInit();
                nightCityPanel.OnOpen(null);
            });
        MessageHandler.QuerySceneFlag();
        ShowLevelOrFuncPre();
        ShowTimeDownPart(0, static () => UIManager.CreatePanel<MapPanel>(true, [0]));
    }

    void OnExitNightCity(Args? args)
    {
        GameSceneManager.mSceneChanged.RemoveCalls(OnExitNightCity);
        if (nightCityPanel.Alive() is { } strip)
        {
            strip.OnClose();
            strip.sceneObject.Destroy();
        }
        nightCityPanel = null;
        HideTimeDown();
        ShowLevelOrFuncPre();
    }

    const string FlagButton = "nation_flag", FlagTimer = "NightFlagHp";
    /// <summary>A little more than it takes until the next news.</summary>
    const float SecondsOfNews = 35;

    /// <summary>A flag of the guild is attacked, wherever the role is: what is left of it, and a way to help.</summary>
    /// <param name="args">The flag's place and, from 0 to 1, its health.</param>
    public void SetFlagHp(Args args)
    {
        if (args is not [int place, float share])
            return;
        ShowInteractiveBtn(FlagButton, false, _ => HelpFlag(place), null);
        if (dicInteractiveBtns.GetValueOrDefault(FlagButton).Alive()?.Get<UICommonBind>() is { } parts)
            parts.Write("Caption", Local("NightCity_FlagHp", Math.Max(1, (int)MathF.Round(share * 100))));
        TimerManager.AddDelayTimer(FlagTimer, SecondsOfNews, _ => HideFlagHp());
    }

    /// <summary>It has fallen, or nobody strikes it any more.</summary>
    internal void HideFlagHp()
    {
        TimerManager.Destroy(FlagTimer);
        if (this.IsAlive())
            HideBtn(FlagButton, false);
    }

    /// <summary>Officials can do something from afar, others go there.</summary>
    static void HelpFlag(int place)
    {
        if (Role?.mOfficial is > MessageDefine.ENationOfficialType.NATION_OFFICIAL_None)
            UIManager.CreatePanel<OfficialSkillSelectPanel>();
        else if (NightCityPointData.GetTpl(place) is { } point)
            UIManager.CreatePanel<PointInfoPanel>(true, [point]);
    }

    /// <summary>An official sends help to a flag.</summary>
    /// <param name="args">The flag's row of <see cref="BattleBuildingData"/>.</param>
    public void PlayOfficialSkill(Args args)
    {
        if (args is not [int building])
            return;
        MessageHandler.OnLogicHelpFlag(building);
        HideFlagHp(); // if it is refused, the next news bring it back
    }
}
