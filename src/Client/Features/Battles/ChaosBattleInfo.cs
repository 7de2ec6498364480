namespace Vela.Client;

public enum ChaosBattleInfoView { BATTLEINFO, BOSSINFO }

/// <summary>The own score, how many beasts still have to fall before a boss comes, and ways to the places of the field.</summary>
public sealed class ChaosBattleInfoSubPanel : SubPanelLogic
{
    const int NotYet = 160081;

    readonly List<ChaosBossItem> chaosBossItems = [];
    UICommonBind bind = null!;
    ChaosBossRewardSubPanel _rewards = null!;
    ChaosBattleInfoView curSelectedView;

    public override void OnInit()
    {
        base.OnInit();
        bind = Get<UICommonBind>()!;
        _rewards = UIManager.ViewOn<ChaosBossRewardSubPanel>(bind.Get<SceneObject>("view_BossReward")!);
        BindButton(bind.Get<Button>("btn_CommonTip"), static () => UIManager.CreatePanel<CommonExplanation>(true, ["ChaosBattle"]));
        BindButton(bind.Get<Button>("btn_Reward"), static () => UIManager.CreatePanel<BattlePreAwardPanel>(true));
        BindButton(bind.Get<Button>("btn_BossInfo"), ShowBossInfo);
        BindButton(bind.Get<Button>("btn_BattleInfo"), ShowBattleInfo);
        BindButton(bind.Get<Button>("btn_BossReweard"), () => _rewards.Open());
        BindButton(bind.Get<Button>("btn_CloseBossInfo"), HideBossInfo);
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (Role is not { } role)
            return;
        curSelectedView = args is [ChaosBattleInfoView view, ..] ? view : ChaosBattleInfoView.BATTLEINFO;
        Listeners.Add(role, "ChaosBattleScore", _ => bind.Get<UIText>("txt_BattleScore")!.text = role.ChaosBattleScore.ToString(), now: true);
        Listeners.Add(role, "ChaosBattleTeamNo", _ => ShowCamp(role), now: true);
        Listeners.Add(GameSceneManager.ChangesOfScene("KillNpcNum"), ShowKills);
        Follow(ShowRewardButton, role.chaosBossKillRecordData);
        ShowKills();
        ShowRewardButton();
        OnRefresh(null);
    }

    public override void OnRefresh(Args? args)
    {
        base.OnRefresh(args);
        if (curSelectedView == ChaosBattleInfoView.BOSSINFO)
            ShowBossInfo();
        else
            ShowBattleInfo();
    }

    protected override void OnLeave()
    {
        _rewards.Close();
        HideBossInfo();
    }

    void ShowRewardButton() => bind.Get<SceneObject>("btn_BossReweard")!.SetActive(Role?.chaosBossKillRecordData.GetData().Count > 0);

    void ShowCamp(CRoleObject role)
    {
        if (ChaosBattlePlayerBornPosData.GetTpl(role.ChaosBattleTeamNo) is { } team)
            BindIcon(bind.Get<UIImage>("img_Camp"), team.sHeadIcon);
    }

    void ShowKills()
    {
        var kills = GameSceneManager.ReadScene("KillNpcNum");
        if (TemplateManager.GetTemplateData<ChaosBattleBossInfoData>() is not { } table || table.GetCurLevel(kills) is not { } stage)
            return;
        bind.Get<UISlider>("slider_Progress")!.value = stage.TriggerKillNum > 0 ? Math.Clamp((float)kills / stage.TriggerKillNum, 0, 1) : 0;
        bind.Get<UIText>("txt_Progress")!.text = $"{kills}/{stage.TriggerKillNum}";
        bind.Get<UIText>("txt_MainProgress")!.text = $"{(kills < stage.TriggerKillNum ? stage.level : table.Stages.Count)}/{table.Stages.Count}";
    }

    void ShowBattleInfo()
    {
        HideBossInfo();
        bind.Get<SceneObject>("view_BattleInfo")!.SetActive(true);
    }

    void ShowBossInfo()
    {
        if (GameSceneManager.ReadScene("BattleState") < 1)
        {
            SystemText.ShowNoneSystemText(NotYet, null);
            return;
        }
        bind.Get<SceneObject>("view_BossInfo")!.SetActive(true);
        if (chaosBossItems.Count == 0)
            foreach (var team in TemplateManager.GetTemplateData<ChaosBattlePlayerBornPosData>()?.GetData() ?? [])
                if (UIManager.LoadCommonUIs<ChaosBossItem>(PoolManagerUtils.PoolKey.Prefab_ChaosBossItem, bind.Get<SceneObject>("prefab_BossItem")!) is { } row)
                {
                    row.sceneObject.transform.AttachTo(bind.Get<SceneObject>("root_BossInfos")!.transform);
                    row.Open([team]);
                    chaosBossItems.Add(row);
                }
    }

    void HideBossInfo()
    {
        bind.Get<SceneObject>("view_BossInfo")!.SetActive(false);
        foreach (var row in chaosBossItems)
            UIManager.RecycleCommonUI<ChaosBossItem>(PoolManagerUtils.PoolKey.Prefab_ChaosBossItem, row.sceneObject);
        chaosBossItems.Clear();
    }
}

/// <summary>A place of the field, by the team that begins near it.</summary>
public sealed class ChaosBossItem : SubPanelLogic
{
    const float Near = 4, Beside = 1.5f;

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (args is not [ChaosBattlePlayerBornPosTpl team])
            return;
        var bind = Get<UICommonBind>()!;
        BindIcon(bind.Get<UIImage>("img_Icon"), team.sHeadIcon);
        bind.Get<UIText>("txt_Name")!.text = GetString(team.FindPathPoint, StringType.ChaosNpcName);
        BindButton(bind.Get<Button>("btn_Go"), () => ObjectManager.mRole?.AutoMove(team.FindPathPoint, Near, CRoleObject.ForceHangUp, Beside, CRoleObject.AutoMoveMode.PLANE));
    }
}

/// <summary>The bosses that the own team has struck down.</summary>
public sealed class ChaosBossRewardSubPanel : SubPanelLogic
{
    readonly List<SceneObject> _rows = [];
    UICommonBind bind = null!;

    public override void OnInit()
    {
        base.OnInit();
        bind = Get<UICommonBind>()!;
        BindButton(bind.Get<Button>("btn_Close"), Hide);
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        Follow(ShowBosses, ObjectManager.mRole?.chaosBossKillRecordData);
        ShowBosses();
    }

    protected override void OnLeave()
    {
        foreach (var row in _rows)
            PoolManagerUtils.PushPrefab(PoolManagerUtils.PoolKey.prefab_BossRewardItem, row);
        _rows.Clear();
    }

    void ShowBosses()
    {
        OnLeave();
        foreach (var (_, boss) in ObjectManager.mRole?.chaosBossKillRecordData.GetData() ?? [])
        {
            if (PoolManagerUtils.PopPrefab(PoolManagerUtils.PoolKey.prefab_BossRewardItem, bind.Get<SceneObject>("prefab_BossRewardItem")) is not { } row)
                return;
            row.transform.AttachTo(bind.Get<SceneObject>("root_BossRewardInfos")!.transform);
            row.SetActive(true);
            _rows.Add(row);
            UIManager.ViewOn<ChaosBossRewardItem>(row).Open([boss]);
        }
    }
}

/// <summary>A boss, how often it has fallen, and as often its reward comes.</summary>
public sealed class ChaosBossRewardItem : SubPanelLogic
{
    public override void OnRefresh(Args? args) => OnOpen(args);

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (args is not [ChaosBossKillRecordItem boss])
            return;
        var parts = Get<UICommonBind>()!;
        parts.Get<UIText>("txt_Name")!.text = GetString(boss.bossid, StringType.NpcName);
        parts.Get<UIText>("txt_BossNum")!.text = parts.Get<UIText>("txt_RewardNum")!.text = boss.bossnum.ToString();
    }
}
