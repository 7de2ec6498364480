/*
 * Shows the guild battle on the main screen: points, the player's own figures, both flags on the
 * maps, and buttons that walk him to a goal. OnSubOpen subscribes to the role's delegates and
 * properties, and the Show methods redraw from what the role holds at that moment. The Goto
 * methods choose a place and leave the walk and its mark to GoTo. The ranking opens when ShowRank
 * is called by a delegate that OpenRank or ShowResult has hooked it to, and it needs the data of
 * both sides.
 */
namespace Vela.Client;

/// <summary>The fight of two guilds for a city on the main screen.</summary>
public sealed class PlunderBattlePanel : BattleBase
{
    const int AimEffect = 34025, NoEnemies = 130020, AtFight = 130014, AtFlag = 130013, NoFlag = 130005;
    /// <summary>
    /// Chosen by whether the flag belongs to the player's side, not by which marker carries it.
    /// </summary>
    const string OwnFlag = "battle_flag2", EnemyFlag = "battle_flag4";
    const float Near = 2, Beside = 1.5f;

    SceneObject selfFlagObj = null!, enemyFlagObj = null!, protectObj = null!, backObj = null!;
    /// <summary>
    /// Made on demand: the copies when a large map is open, the effect when a walk starts.
    /// OnSubClose destroys them.
    /// </summary>
    SceneObject? bigSelfFlagObj, bigEnemyFlagObj, effectObj;
    UIText lblTimeDesc = null!;
    Button btnGotoFlag = null!, btnGotoKill = null!;

    /// <summary>
    /// Needs mapComBind, in which the markers of the small map are looked up. Both hints start
    /// hidden, until the state of the flags calls for one.
    /// </summary>
    protected override void OnSubInit()
    {
        (selfFlagObj, enemyFlagObj) = (mapComBind!.Get<SceneObject>("SelfFlag")!, mapComBind.Get<SceneObject>("EnemyFlag")!);
        (lblTimeDesc, protectObj, backObj) = (Child<UIText>("TimeDesc"), Child("HuQi"), Child("HuiJia"));
        (btnGotoFlag, btnGotoKill) = (Child<Button>("Btn_GoBaQi"), Child<Button>("Btn_GoYingDi"));
        BindButton(Child<Button>("Btn_Helpme"), static () => UIManager.CreatePanel<CommonExplanation>(true, ["UnionBattleHelp2"]));
        BindButton(btnGotoFlag, GotoFlag);
        BindButton(btnGotoKill, GotoKill);
        BindButton(Child<Button>("Btn_GoHuQi"), GotoFlag);
        BindButton(Child<Button>("Btn_GoHuiJia"), GotoHome);
        protectObj.SetActive(false);
        backObj.SetActive(false);
    }

    protected override void OnSubOpen(Args showParams)
    {
        // Without a role nothing is subscribed, and the panel keeps its initial state.
        if (Role is not { } role)
            return;
        Listeners.Add(role.guildBattleInStartDelegate, ShowTimeInfo);
        Listeners.Add(role.guildBattleSelfInfoDelegate, ShowSelfInfo);
        Listeners.Add(role.guildBattleResultDelegate, ShowResult);
        Follow(ShowPointInfo, role.guildBattlePointDelegate);
        Follow(ShowFlagPoint, role.guildBattleFlagUnitDelegate);
        Follow(RefreshBoard, role.guildBattleRankDelegate);
        Listeners.Add(role, "FlagCamp", OnFlagCampCallBack, now: true);
        // A change of camp swaps which side is the player's own, so points and names have to be
        // assigned again.
        Listeners.Add(role, "Camp", _ => ShowPointInfo());
        // Draws what the role knows already, since the delegates report just what comes later.
        ShowTimeInfo(null);
        ShowPointInfo();
        ShowSelfInfo(null);
    }

    protected override void OnSubClose()
    {
        UtilTools.DestroyEffect(effectObj, 0);
        EngineObject.Destroy(bigSelfFlagObj); // the large map outlasts the battle
        EngineObject.Destroy(bigEnemyFlagObj);
        (effectObj, bigSelfFlagObj, bigEnemyFlagObj) = (null, null, null);
    }

    void ShowTimeInfo(Args? args)
    {
        if (Role is not { } role)
            return;
        lblTimeDesc.text = role.battleState switch { BattleState.BATTLE_STATE_START => Local("BattleStart"), BattleState.BATTLE_STATE_PREPARE => Local("BattlePrepare"), _ => "" };
        // During preparation there is nowhere to go yet, so both buttons are hidden. In other
        // states they show, even where the description is empty.
        btnGotoFlag.sceneObject.SetActive(role.battleState != BattleState.BATTLE_STATE_PREPARE);
        btnGotoKill.sceneObject.SetActive(role.battleState != BattleState.BATTLE_STATE_PREPARE);
        BattleStart(role.battleCountDown);
    }

    void ShowPointInfo()
    {
        if (Role is not { } role)
            return;
        foreach (var (label, name, camp) in (ReadOnlySpan<(UIText?, string, EnumCamp)>)[(lblSelfPoint, "SelfGuild", (EnumCamp)role.Camp), (lblEnemyPoint, "EnemyGuild", GetEnemyCamp())])
        {
            // A side whose data hasn't come yet shows 0 points and an empty name.
            role.guildBattleInfoDic.TryGetValue(camp, out var side);
            label!.text = (side?.point ?? 0).ToString();
            Write(name, side?.guildName ?? "");
        }
    }

    void ShowSelfInfo(Args? args)
    {
        if (Role?.selfPlunderRankInfo is { } own)
            (lblPoint!.text, lblKilled!.text, lblDie!.text, lblHelp!.text) = (own.point.ToString(), own.killNum.ToString(), own.dieNum.ToString(), own.helpNum.ToString());
    }

    // Flags

    void ShowFlagPoint()
    {
        if (Role is not { } role)
            return;
        foreach (var flag in role.guildBattFlagInfoList)
        {
            // The flag of the other side is on its way and the player holds none himself, so he is
            // called to protect whoever carries it.
            if (flag.camp != (EnumCamp)role.Camp)
                protectObj.SetActive(flag.bInCarry && role.FlagCamp == 0);
            // The marker depends on the camp, the picture on the player. For a defender his own
            // flag sits on enemyFlagObj but gets the OwnFlag picture; for an attacker the same
            // marker gets EnemyFlag.
            var marker = flag.camp == EnumCamp.Defend ? enemyFlagObj : selfFlagObj;
            BindIcon(marker.Get<UIImage>(), flag.camp == (EnumCamp)role.Camp ? OwnFlag : EnemyFlag);
            Place(marker, mBigmapController, flag.pos);
            if (OpenedMap.Alive() is not { mBigmapController: { } big })
                continue;
            // A reference to the field itself, so that the copy made below is kept there and used
            // again at the next update.
            ref var copy = ref flag.camp == EnumCamp.Defend ? ref bigEnemyFlagObj : ref bigSelfFlagObj;
            if (copy == null)
                copy = EngineObject.Copy(marker);
            // The large map may have been opened anew with another region image; the copy then
            // moves over to that one.
            if (big.regionImage.Alive() is { } region && copy.transform.parent != region.transform)
                copy.transform.AttachTo(region.transform);
            Place(copy, big, flag.pos);
        }
    }

    static void Place(SceneObject marker, BigmapController? map, Vector3 place)
    {
        marker.SetActive(true);
        // Without a map the marker is switched on but stays where it was.
        if (map is not null && marker.rect is { } rect && map.TranslateVecter(place) is var at)
            rect.anchoredPosition = new(at.X, at.Y);
    }

    /// <summary>
    /// Puts the flags on a large map as it opens, without waiting for the next message about them.
    /// </summary>
    public override void OnCallMapPanel(PanelLogic panel, Args? args) => ShowFlagPoint();

    /// <summary>Whoever carries the flag of the others should go home with it. Once there he sees the button that plants it.</summary>
    public void OnFlagCampCallBack(IGameSceneObject? obj)
    {
        if (Role is not { } role)
            return;
        // With camp 1, a FlagCamp of 2 means the other side's flag, while 0 means no flag and 1
        // the player's own.
        var carries = role.FlagCamp != 0 && role.FlagCamp != role.Camp;
        // Once the button for planting shows, the hint to go home has done its work. If the main
        // screen is gone, the comparison with true fails and the hint may show.
        backObj.SetActive(carries && parentRoot.Alive()?.IsBtnShown(PlayerMainPanel.NpcBtnKey_GuildBattlePlantKey) != true);
        if (carries)
            protectObj.SetActive(false);
    }

    // Ways

    void GoTo(Vector3 place, int isThere)
    {
        if (Role is not { } role)
            return;
        // Within a distance of 1 he counts as arrived: he gets the given notice, and neither walk
        // nor mark is started.
        if (MathUtils.Distance2D(place, role.Position) <= 1)
        {
            SystemText.ShowNoneSystemText(isThere, null);
            return;
        }
        role.AutoMove(GameSceneManager.sceneID.ToString(), place.X, place.Y, place.Z, Near, null, Beside, CRoleObject.AutoMoveMode.PLANE);
        AsuraBattlePanel.ShowMark(mBigmapController, AimEffect, place, (parentRoot.Alive()?.UIFlag ?? 0) + 1, mark =>
        {
            // The mark arrives through a callback. The one before is destroyed at that point, so
            // that a new goal replaces the old mark.
            UtilTools.DestroyEffect(effectObj, 0);
            effectObj = mark;
        });
    }

    void GotoKill()
    {
        // The pattern fails both without a role and with an empty list, so MinBy below has at
        // least one place to choose the nearest from.
        if (Role is not { guildBattleEnemyPointList.Count: > 0 } role)
            SystemText.ShowNoneSystemText(NoEnemies, null);
        else
            GoTo(role.guildBattleEnemyPointList.MinBy(place => MathUtils.Distance2D(place, role.Position)), AtFight);
    }

    void GotoFlag()
    {
        if (Role is not { guildBattFlagInfoList.Count: > 0 } role)
            return;
        // Whoever carries a flag is led home instead of to another one. Otherwise the target is
        // the first flag of the other side; flags without a camp don't count, and a player whose
        // camp is 0 finds none.
        if (role.FlagCamp != 0)
            GotoHome();
        else if (role.guildBattFlagInfoList.Find(flag => flag.camp != EnumCamp.None && role.Camp != 0 && flag.camp != (EnumCamp)role.Camp) is { } target)
            GoTo(target.pos, AtFlag);
        else
            SystemText.ShowNoneSystemText(NoFlag, null);
    }

    void GotoHome()
    {
        // If there is no place for the player's camp, the press has no effect.
        if (CRoleObject.PlantPlace(Role?.Camp ?? 0) is { } home)
            GoTo(home, AtFlag);
    }

    // The ranking, and the end

    public override void LeaveBattle() =>
        SystemPrompt.ShowMsgBox("", Local("LeaveBattle"), PromptType.Style.CANCEL_OK, static _ => MessageHandler.OnLogicExitGuildBattle(), sureText: "573", bSpaceCancel: true);

    public override void OpenRank()
    {
        MessageHandler.OnLogicGuildBattleDetail();
        // ShowRank waits here for the answer and takes itself off again when called, so that later
        // rankings don't open the window uncalled.
        Role?.guildBattleRankDelegate.AppendCalls(ShowRank);
    }

    /// <summary>
    /// The result alone opens nothing: the window waits for the ranking that belongs to it.
    /// </summary>
    void ShowResult(Args? args) => Role?.guildBattleResultRankDelegate.AppendCalls(ShowRank);

    /// <summary>Each side comes with a message of its own, and the second one may be late.</summary>
    static void RefreshBoard()
    {
        // Brings an open window up to date and doesn't open one.
        if (UIManager.HasPanel<BattleResultPanel>())
            ShowBoard();
    }

    void ShowRank(Args? args)
    {
        // It may have been hooked to either delegate or to both, so it is taken off both.
        Role?.guildBattleRankDelegate.RemoveCalls(ShowRank);
        Role?.guildBattleResultRankDelegate.RemoveCalls(ShowRank);
        DrawSoon(ShowBoard);
    }

    static void ShowBoard()
    {
        // Both sides must be known. If one is missing, nothing opens. The panel gets the player's
        // own side first, then the enemy's.
        if (Role is { } role && role.guildBattleInfoDic.TryGetValue((EnumCamp)role.Camp, out var own) && role.guildBattleInfoDic.TryGetValue(GetEnemyCamp(), out var enemy))
            UIManager.CreatePanel<BattleResultPanel>(true, [own, enemy]);
    }
}
