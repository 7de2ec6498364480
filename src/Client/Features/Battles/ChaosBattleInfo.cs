/*
 * Fills the info side of the chaos battle from scene values, the role's records and template
 * tables. ChaosBattleInfoSubPanel registers its listeners on opening, then switches between two
 * views through ShowBattleInfo and ShowBossInfo; the rows of places exist only while the boss view
 * is up. ChaosBossRewardSubPanel is bound once in OnInit, opened by a button and closed when its
 * owner leaves. Both panels borrow rows from pools, keep them in a list and must give them back
 * under the key they came from.
 */
namespace Vela.Client;

public enum ChaosBattleInfoView { BATTLEINFO, BOSSINFO }

/// <summary>The own score, how many beasts still have to fall before a boss comes, and ways to the places of the field.</summary>
public sealed class ChaosBattleInfoSubPanel : SubPanelLogic
{
    const int NotYet = 160081;

    /// <summary>
    /// Rows on loan from the pool. An empty list is what tells ShowBossInfo to build them, so
    /// recycling and clearing belong together.
    /// </summary>
    readonly List<ChaosBossItem> chaosBossItems = [];
    ChaosBossRewardSubPanel _rewards = null!;
    ChaosBattleInfoView curSelectedView;

    public override void OnInit()
    {
        base.OnInit();
        _rewards = UIManager.ViewOn<ChaosBossRewardSubPanel>(Child("view_BossReward"));
        BindButton(Child<Button>("btn_CommonTip"), static () => UIManager.CreatePanel<CommonExplanation>(true, ["ChaosBattle"]));
        BindButton(Child<Button>("btn_Reward"), static () => UIManager.CreatePanel<BattlePreAwardPanel>(true));
        BindButton(Child<Button>("btn_BossInfo"), ShowBossInfo);
        BindButton(Child<Button>("btn_BattleInfo"), ShowBattleInfo);
        BindButton(Child<Button>("btn_BossReweard"), () => _rewards.Open());
        BindButton(Child<Button>("btn_CloseBossInfo"), HideBossInfo);
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (Role is not { } role)
            return;
        // Any argument but a view, null included, gives BATTLEINFO. Only opening sets this field:
        // the buttons switch views without touching it, and OnRefresh returns to the view asked
        // for here.
        curSelectedView = args is [ChaosBattleInfoView view, ..] ? view : ChaosBattleInfoView.BATTLEINFO;
        // These two listeners fill their texts at once through now; the kills and the reward
        // button get their first values from the direct calls further down.
        Listeners.Add(role, "ChaosBattleScore", _ => Write("txt_BattleScore", role.ChaosBattleScore.ToString()), now: true);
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

    /// <summary>
    /// Without a role the count is null and the comparison false, so the button hides.
    /// </summary>
    void ShowRewardButton() => Show("btn_BossReweard", Role?.chaosBossKillRecordData.GetData().Count > 0);

    void ShowCamp(CRoleObject role)
    {
        if (ChaosBattlePlayerBornPosData.GetTpl(role.ChaosBattleTeamNo) is { } team)
            BindIcon(Child<UIImage>("img_Camp"), team.sHeadIcon);
    }

    /// <summary>
    /// With 20 kills and a TriggerKillNum of 50 the slider stands at 0.4 and the text reads
    /// "20/50". For level 2 of 3 stages the main text is "2/3"; a stage whose number is already
    /// reached gives "3/3". A TriggerKillNum of 0 leaves the slider empty instead of dividing by
    /// it.
    /// </summary>
    void ShowKills()
    {
        var kills = GameSceneManager.ReadScene("KillNpcNum");
        if (TemplateManager.GetTemplateData<ChaosBattleBossInfoData>() is not { } table || table.GetCurLevel(kills) is not { } stage)
            return;
        Child<UISlider>("slider_Progress").value = stage.TriggerKillNum > 0 ? Math.Clamp((float)kills / stage.TriggerKillNum, 0, 1) : 0;
        Write("txt_Progress", $"{kills}/{stage.TriggerKillNum}");
        Write("txt_MainProgress", $"{(kills < stage.TriggerKillNum ? stage.level : table.Stages.Count)}/{table.Stages.Count}");
    }

    void ShowBattleInfo()
    {
        HideBossInfo();
        Show("view_BattleInfo", true);
    }

    /// <summary>
    /// Refused with a message while BattleState is below 1, which is the phase of preparation.
    /// </summary>
    void ShowBossInfo()
    {
        if (GameSceneManager.ReadScene("BattleState") < 1)
        {
            SystemText.ShowNoneSystemText(NotYet, null);
            return;
        }
        Show("view_BossInfo", true);
        // The rows are built only into an empty list, because a refresh may come while the view is
        // already open and would double them. A row that cannot be loaded is passed over.
        if (chaosBossItems.Count == 0)
            foreach (var team in TemplateManager.GetTemplateData<ChaosBattlePlayerBornPosData>()?.GetData() ?? [])
                if (UIManager.LoadCommonUIs<ChaosBossItem>(PoolManagerUtils.PoolKey.Prefab_ChaosBossItem, Child("prefab_BossItem")) is { } row)
                {
                    row.sceneObject.transform.AttachTo(Child("root_BossInfos").transform);
                    row.Open([team]);
                    chaosBossItems.Add(row);
                }
    }

    /// <summary>
    /// Also runs when nothing is open: ShowBattleInfo and OnLeave call it without asking, and an
    /// empty list recycles nothing.
    /// </summary>
    void HideBossInfo()
    {
        Show("view_BossInfo", false);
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
        BindIcon(Child<UIImage>("img_Icon"), team.sHeadIcon);
        Write("txt_Name", GetString(team.FindPathPoint, StringType.ChaosNpcName));
        // The role is read at the click, not at opening, so a click without a role does nothing.
        BindButton(Child<Button>("btn_Go"), () => Role?.AutoMove(team.FindPathPoint, Near, CRoleObject.ForceHangUp, Beside, CRoleObject.AutoMoveMode.PLANE));
    }
}

/// <summary>The bosses that the own team has struck down.</summary>
public sealed class ChaosBossRewardSubPanel : SubPanelLogic
{
    readonly List<SceneObject> _rows = [];

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("btn_Close"), Hide);
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        Follow(ShowBosses, Role?.chaosBossKillRecordData);
        ShowBosses();
    }

    /// <summary>
    /// ShowBosses calls this too, to empty the list before a rebuild. Whatever is added here
    /// therefore runs on each change of the record, not only on leaving.
    /// </summary>
    protected override void OnLeave()
    {
        foreach (var row in _rows)
            PoolManagerUtils.PushPrefab(PoolManagerUtils.PoolKey.prefab_BossRewardItem, row);
        _rows.Clear();
    }

    void ShowBosses()
    {
        OnLeave();
        foreach (var (_, boss) in Role?.chaosBossKillRecordData.GetData() ?? [])
        {
            // When the pool gives nothing the rest is dropped; rows already made are in the list
            // and still go back later.
            if (PoolManagerUtils.PopPrefab(PoolManagerUtils.PoolKey.prefab_BossRewardItem, Child("prefab_BossRewardItem")) is not { } row)
                return;
            row.transform.AttachTo(Child("root_BossRewardInfos").transform);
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
        Write("txt_Name", GetString(boss.bossid, StringType.NpcName));
        foreach (var label in (string[])["txt_BossNum", "txt_RewardNum"])
            Write(label, boss.bossnum.ToString());
    }
}
