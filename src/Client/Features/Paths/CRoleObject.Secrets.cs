namespace Vela.Client;

/// <summary>Paths between two levels, for <see cref="CRoleObject.ResloveActive(IReadOnlyDictionary{int,int}?,SecretParam?)"/>.</summary>
public sealed class SecretParam
{
    public string targetSceneId = "";
    public SecretType type;
    public int maxLevel, minLevel;
}

/// <summary>What opens a path or daily zone. Server and client ask the same.</summary>
public static class SecretRules
{
    /// <summary>The task that comes first for somebody of a camp; below 0 there is none.</summary>
    public static int NeededTask(SecretItemTpl place, int nation) => nation == 1 ? place.NeedTask_JH : place.NeedTask_CT;

    public static bool IsOpen(SecretItemTpl place, int level, int nation, Func<int, bool> hasWon, Func<int, bool> hasDone) =>
        level >= place.MinLevel && (place.NeedScene == 0 || hasWon(place.NeedScene)) && (NeededTask(place, nation) is < 0 || hasDone(NeededTask(place, nation)));

    /// <summary>What the next clone coin costs: a list of prices, of which the last one stays.</summary>
    public static int CoinPrice(string prices, int bought) => prices.Split(',') is var all ? UtilTools.IntParse(all[Math.Clamp(bought, 0, all.Length - 1)]) : 0;
}

public partial class CRoleObject // old paths and daily zones
{
    static readonly string[] CoinProperties = ["CloneCoin", "CloneCoinBuyTimes"];

    Dictionary<int, SecretItemTpl>? m_secretDatas;

    /// <summary>By the kind of their scene, the lowest level first.</summary>
    public static OrderedDictionary<SceneMode, List<SecretItemTpl>> m_dailyZones { get; } = [];
    public static List<int> m_secretCloneChapters { get; } = [];

    [RoleTable(DataViewRecordNameDefine.CloneSceneRecordID)]
    public CloneSceneRecordData cloneSceneRecordData { get; } = new();

    [RoleTable(DataViewRecordNameDefine.SecretDailyDropRecordData)]
    public SecretDailyDropRecordData secretDailyDropRecordData { get; } = new();

    /// <summary>Gets each reply about paths, whatever shows just now.</summary>
    public Signal<Core.ValueList> SecretReplied { get; } = new();

    partial void QueryBossState()
    {
        MessageHandler.OnClientQueryBossState();
        InitLocalSecretData();
        InitSecretPass(GameSceneManager.sceneID);
    }

    // Which there are

    public void GetSecretItemData()
    {
        if (m_secretDatas is null && TemplateManager.GetTemplateData<SecretItemData>()?.GetAll() is { } all)
            m_secretDatas = all.ToDictionary(static row => row.ID);
    }

    IEnumerable<SecretItemTpl> Secrets
    {
        get
        {
            GetSecretItemData();
            return m_secretDatas?.Values ?? Enumerable.Empty<SecretItemTpl>();
        }
    }

    SecretItemTpl? GetDataByID(int id)
    {
        GetSecretItemData();
        return m_secretDatas?.GetValueOrDefault(id);
    }

    public SecretItemTpl? GetDataByID(string id) => GetDataByID(UtilTools.IntParse(id));
    public SecretItemTpl? GetDataBySceneID(int scene) => GetDataByID(TemplateManager.GetTemplateData<SecretItemData>()?.GetIDBySceneID(scene) ?? 0);

    /// <summary>Of the scene where the role is.</summary>
    public int GetCurSecretType => GetDataBySceneID(GameSceneManager.sceneID)?.Type ?? 0;
    public int GetCurSecretSubType => CheckIsOpenMode(GameSceneManager.sceneID);
    public int CheckIsOpenMode(int scene) => GetDataBySceneID(scene)?.SubType ?? (int)SecretSubType.NONE;
    public bool CheckCloseCamera() => (SecretType)GetCurSecretType is >= SecretType.ALONE and <= SecretType.AWARD_Meridian;

    /// <summary>The lowest level first.</summary>
    public static int Compare_Index(SecretItemTpl? a, SecretItemTpl? b) => a is null || b is null ? 0 : a.MinLevel.CompareTo(b.MinLevel);

    static List<SecretItemTpl> Sorted(IEnumerable<SecretItemTpl> places) => [.. places.Order(Comparer<SecretItemTpl>.Create(Compare_Index))];

    public List<SecretItemTpl> GetSecretList(SecretType type) => Sorted(Secrets.Where(place => place.Type == (int)type));
    public List<SecretItemTpl> GetSecretListLevel(SecretType type, int min, int max) => Sorted(Secrets.Where(place => place.Type == (int)type && place.MinLevel >= min && place.MaxLevel <= max));
    public List<SecretItemTpl> GetSecretListByChaper(int chapter) => [.. Secrets.Where(place => place.CloneCatalog == (int)CloneCatalog.MIXED && place.MixedCloneChapter == chapter)];

    /// <summary>The highest of some scenes; of two that are as high, the first.</summary>
    public SecretItemTpl? ResloveActive(IReadOnlyDictionary<int, int>? scenes) => Highest(scenes?.Keys.Select(GetDataBySceneID));

    /// <summary>The same or, between two levels, the highest of those whose own numbers are named.</summary>
    public SecretItemTpl? ResloveActive(IReadOnlyDictionary<int, int>? open, SecretParam? value) =>
        open is not null && value is { maxLevel: not 0, minLevel: not 0 } ? Highest(GetSecretListLevel(SecretType.ALONE, value.minLevel, value.maxLevel).Where(place => open.ContainsKey(place.ID))) : ResloveActive(open);

    static SecretItemTpl? Highest(IEnumerable<SecretItemTpl?>? places)
    {
        SecretItemTpl? highest = null;
        foreach (var place in places ?? [])
            if (place is not null && (highest is null || place.MinLevel > highest.MinLevel))
                highest = place;
        return highest;
    }

    /// <summary>Daily zones are those whose own scene is of such a kind, and chapters those of the old paths.</summary>
    public static void InitLocalSecretData()
    {
        m_dailyZones.Clear();
        m_secretCloneChapters.Clear();
        foreach (var place in TemplateManager.GetTemplateData<SecretItemData>()?.GetAll() ?? [])
        {
            var mode = (SceneMode)GameSceneManager.GetSceneType(SceneData.GetTpl(place.SceneID)?.sSceneMode ?? "");
            if (mode is SceneMode.SingleGold or SceneMode.SingleServant)
            {
                if (!m_dailyZones.TryGetValue(mode, out var zones))
                    m_dailyZones[mode] = zones = [];
                zones.Add(place);
            }
            else if (place.CloneCatalog == (int)CloneCatalog.MIXED && !m_secretCloneChapters.Contains(place.MixedCloneChapter))
                m_secretCloneChapters.Add(place.MixedCloneChapter);
        }
    }

    // What opens them

    /// <summary>Which could be open by now and aren't yet.</summary>
    /// <param name="args">A <see cref="SecretListenerType"/>, and the task or the path that has just been won.</param>
    public bool CheckCloneUnluckState(ref List<string> unlockSceneIds, Args args)
    {
        var (cause, just) = (args is [{ } kind, ..] ? (SecretListenerType)Convert.ToInt32(kind) : default, args.ElementAtOrDefault(1));
        var (wonNow, doneNow) = (cause == SecretListenerType.NEED_SCENE_LISTENER ? just as string : null, cause == SecretListenerType.TASK_COMPLETE_LISTENER && just is TaskRecordItem task ? task.TaskID : -1);
        var (level, nation) = (ReadInt("Level"), ReadInt("Nation"));
        unlockSceneIds.Clear();
        foreach (var place in Secrets)
            if (!cloneSceneRecordData.HasKey(place.ID) && SecretRules.IsOpen(place, level, nation,
                id => id.ToString() == wonNow || cloneSceneRecordData.GetValue(id).maxScore >= 1, id => id == doneNow || taskCompleteRecordData.CheckTaskComplete(id)))
                unlockSceneIds.Add(place.ID.ToString());
        return unlockSceneIds.Count > 0;
    }

    /// <summary>Whether such a scene can be entered from here: not from within another one.</summary>
    public bool EnterSecretScene(int scene) => GetDataBySceneID(scene) is not null && !CheckCloseCamera();

    // Sweeping, and what happens there

    /// <summary>Takes what a path brings, for a coin or its price in gold.</summary>
    public void OnClickSweepBtn(PanelLogic? panel, int id)
    {
        if (ReadInt(CoinProperties[0]) >= 1 || HaveEnoughMoney(MoneyRecordData.CapitalType.CAPITAL_GOLD, NextCoinPrice, jumpTo: true, null, showTip: true))
            MessageHandler.OnLogicRequestSecretSweep(id);
        else
            panel?.HideSelf();
    }

    internal int NextCoinPrice => SecretRules.CoinPrice(GameConfigManager.GetStrVal("SecretBuyCoin"), ReadInt(CoinProperties[1]));

    public void InitSecretPass(int scene)
    {
        if (GetCurSecretSubType != (int)SecretSubType.SCREEN || Instance.Get<FrameDriver>()?.sceneObject is not { } driver)
            return;
        (driver.Get<SecretPassControl>() ?? driver.Add<SecretPassControl>()).SetInfo(scene.ToString());
    }

    public void SendSkipCGToServer() => MessageHandler.OnLogicRequestSkipCG();
}
