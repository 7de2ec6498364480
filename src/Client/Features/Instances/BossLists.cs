/*
 * Draws the boss lists shown on the main screen of a VIP floor, the abyss and the pool. The shared
 * base keeps bossList, redraws it each second while somebody is awaited, and leads the role to a
 * tapped boss. Derived panels open the base first, add their listeners and then ask; the answer
 * reaches Take, which replaces the list and draws it. Later state messages change remainSecond on
 * the entries in place. The abyss countdown is static and driven by the role's MindAbyssExit, not
 * by the panel.
 */
namespace Vela.Client;

/// <summary>On the main screen where bosses live: which of them are there, and when the others are back. A tap on one leads the role to it.</summary>
public abstract class LairList : SubPanelLogic
{
    protected List<WildBossInfo> bossList { get; private set; } = [];

    /// <summary>
    /// The name of the concrete panel, so that two kinds of list open at once don't stop each
    /// other's timer.
    /// </summary>
    string Timer => GetType().Name;

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (Role is not { } role)
            return;
        Listeners.Add(role.BossStateChangeCallBack, OnStateChanged);
        TimerManager.AddTimerRepeat(Timer, 1, _ => ShowTimes()); // one for the whole list
        Draw();
    }

    protected override void OnLeave() => TimerManager.Destroy(Timer);

    protected virtual bool CountsDown => true;

    /// <summary>
    /// Copies the sequence at once: a lazy one would make new entries on every pass and lose the
    /// seconds written into them. The entries themselves stay shared with the sender.
    /// </summary>
    protected void Take(IEnumerable<WildBossInfo> bosses)
    {
        bossList = [.. bosses];
        Draw();
    }

    void OnStateChanged(Args? args)
    {
        // Anything but two ints is ignored, and so is a boss that isn't in the list, such as one
        // beyond the rows taken.
        if (args is not [int npc, int seconds] || bossList.Find(boss => boss.npcID == npc) is not { } boss)
            return;
        boss.remainSecond = seconds;
        Draw(); // also when nobody is awaited any more
    }

    void Draw()
    {
        Show("Img_Empty", bossList.Count == 0);
        Child<LoopList>("Rank").Show(bossList, FillRow);
    }

    void ShowTimes()
    {
        // With nobody awaited the tick redraws nothing; the draw for a boss that has just come
        // back is left to OnStateChanged.
        if (bossList.Exists(static boss => boss.remainSecond != 0))
            Draw();
    }

    protected virtual void FillRow(UICommonBind row, WildBossInfo boss)
    {
        row.Write("Txt_lv", (FuncNpcData.GetTpl(boss.npcID) ?? NpcData.GetTpl(boss.npcID))?.Level.ToString() ?? "");
        row.Write("Txt_name", GetString(boss.npcID, StringType.NpcName));
        // The && binds first. With CountsDown false, a LastTime of 0 gives the state and 30 the
        // red text; with it true, 30 gives the state as well and -1 the red text.
        row.Write("Txt_state", boss.LastTime == 0 || boss.LastTime > 0 && CountsDown ? boss.State : LabelTool.RedString(Local("535")));
        // Cleared here so that an override has to write it just for the bosses with something to
        // show.
        row.Write("Txt_spec", "");
        BindButton(row.Get<Button>("Button"), () => WalkTo(boss.npcID), ButtonAniType.none);
    }

    internal static void WalkTo(int npc)
    {
        if (TargetPositionData.GetTpl(npc) is { } place)
            Role?.AutoMove(place.SceneID.ToString(), place.PosX, place.PosY, place.PosZ, 2, CRoleObject.ForceHangUp, 1.5f, CRoleObject.AutoMoveMode.PLANE);
    }

    protected void Explain(string tip) => BindButton(Child<Button>("Btn_Explain"), () => UIManager.CreatePanel<CommonExplanation>(true, [tip]));
}

/// <summary>A floor for VIPs.</summary>
public class BossListPanel : LairList
{
    const int MostRows = 9;

    protected override bool CountsDown => false;

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        Explain("VipBoss");
        if (Role is not { } role)
            return;
        Listeners.Add(role.PartSceneBossInfoCallBack, OnBosses);
        MessageHandler.OnLogicQuerySceneBossInfo(GameSceneManager.sceneID);
    }

    void OnBosses(Args? args)
    {
        if (args is [List<WildBossInfo> bosses])
            Take(bosses.Take(MostRows));
    }
}

/// <summary>The abyss, where each victory costs strength: whoever has none left must go.</summary>
public sealed class SpecBossListPanel : BossListPanel
{
    const string exitTimeDownTimer = "SpecBossListPanel_ExitTimeDown_Timer";

    /// <summary>Seconds until the role is sent away; it counts without the panel, too.</summary>
    public static int lastSec { get; private set; }
    static Signal<int> ExitTime { get; } = new();
    protected override bool CountsDown => true;

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        Explain("AbyssBoss");
        Show("Strength", true);
        Follow(RefreshSilder, Role?.ChangesOf("AbyssFag"));
        Listeners.Add(ExitTime, ShowExit);
        RefreshSilder();
        // The signal brings changes alone, so a countdown already running has to be shown from its
        // last value.
        ShowExit(lastSec);
    }

    void RefreshSilder()
    {
        var (now, most) = (Role?.ReadInt("AbyssFag") ?? 0, GameConfigManager.GetIntVal("NorthAbyssMaxFag"));
        // Without a maximum there is nothing to divide by, and slider and text keep what they had.
        // Otherwise 30 of 120 gives 0.25 and "30/120".
        if (most == 0)
            return;
        Child<Slider>("Slider").value = (float)now / most;
        Write("ChapterProgress", $"{now}/{most}");
    }

    void ShowExit(int seconds)
    {
        var text = Child<Text>("Txt_exitTimer");
        text.sceneObject.SetActive(seconds > 0);
        text.text = Local("563", seconds);
    }

    public static void StartExitTimeDown(int seconds) => TimerManager.AddTimerCount(exitTimeDownTimer, seconds, static (left, _) => ExitTime.Raise(lastSec = left));

    internal static void EndExitTimeDown()
    {
        // The timer goes first, lest a later tick overwrite the 0, which hides the text through
        // ShowExit.
        TimerManager.Destroy(exitTimeDownTimer);
        ExitTime.Raise(lastSec = 0);
    }

    protected override void FillRow(UICommonBind row, WildBossInfo boss)
    {
        base.FillRow(row, boss);
        if (TemplateManager.GetTemplateData<KillNpcFagData>()?.GetTemplate(boss.npcID, allowNull: true) is { } cost)
            row.Write("Txt_spec", $"-{cost.ConsumeFag}");
    }
}

/// <summary>The pool: its bosses, and where one collects.</summary>
public sealed class CrossBossListPanel : LairList
{
    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        Explain("PoolBoos");
        if (Role is not { } role)
            return;
        Listeners.Add(role.CrossBossInfoCallBack, OnBosses);
        Listeners.Add(role.CrossBossCollectCallBack, OnCollected);
        // Fills the list from the table before the server answers. The bosses are copied because
        // WithSouls adds to the list it gets, which would otherwise change the table's own. Type
        // counts floors from 1, WithSouls from 0.
        if (TemplateManager.GetTemplateData<BeastSoulBossData>()?.GetTemplate(GameSceneManager.sceneID, allowNull: true) is { } pool)
            Take(PoolBossTab.WithSouls([.. pool.BossDataList], pool.Type - 1).Select(static boss => new WildBossInfo { npcID = boss.BossID, sceneID = boss.SceneID }));
        MessageHandler.OnLogicQueryPoolBoss(GameSceneManager.sceneID);
    }

    void OnBosses(Args? args)
    {
        if (args is not [List<WildBossInfo> told])
            return;
        // The answer changes the seconds, not which bosses are listed. A place to collect goes by
        // the time of the souls, and a boss the answer leaves out keeps the seconds it had.
        foreach (var boss in bossList)
            boss.remainSecond = IsPlace(boss) ? MessageHandler.SecondsUntilSouls : told.Find(info => info.npcID == boss.npcID)?.remainSecond ?? boss.remainSecond;
        Take(bossList);
    }

    /// <summary>Somebody has taken souls.</summary>
    void OnCollected(Args? args)
    {
        foreach (var place in bossList.Where(IsPlace))
            place.remainSecond = MessageHandler.SecondsUntilSouls;
        Take(bossList);
    }

    static bool IsPlace(WildBossInfo boss) => BeastSoulCollectData.IsInTplByNpcId(boss.npcID);

    protected override void FillRow(UICommonBind row, WildBossInfo boss)
    {
        base.FillRow(row, boss);
        if (IsPlace(boss))
            row.Write("Txt_spec", $"{MessageHandler.crossBossCollectNum}");
    }
}

/// <summary>Beside the list of the pool: how much one may collect there today, and how many bosses leave something.</summary>
public sealed class CrossBossListPanel2 : SubPanelLogic
{
    const int Small = 1, Great = 2, PoolBosses = 4;

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (Role is not { } role)
            return;
        Follow(ShowCounts, role.beastSoulCollectRecData, role.dropLimitRecordData);
        ShowCounts();
    }

    void ShowCounts()
    {
        if (Role is not { } role)
            return;
        Write("CommonLabel", "PoolComCollectCount", role.beastSoulCollectRecData.GetValue(Small).Count);
        Write("SpecialLabel", "PoolCollectCount", role.beastSoulCollectRecData.GetValue(Great).Count);
        Write("BossLabel", "PoolBossCount", role.dropLimitRecordData.GetValue(PoolBosses).BossCount);
    }

    /// <summary>
    /// Turns what was used into what is left: a maximum of 5 with 2 used shows 3.
    /// </summary>
    void Write(string child, string most, int used) => Write(child, $"{GameConfigManager.GetIntVal(most) - used}");
}

public partial class CRoleObject // in the abyss
{
    partial void MindAbyssExit()
    {
        if (GameSceneManager.GetSceneMode() != SceneMode.NorthAybss)
            return;
        // No strength left starts the countdown; any other value ends it, even if none was
        // running.
        if (abyssFag == 0)
            SpecBossListPanel.StartExitTimeDown(GameConfigManager.GetIntVal("AbyssExitTime"));
        else
            SpecBossListPanel.EndExitTimeDown(); // a new day gives it back
    }
}
