/*
 * Describes the kinds of bosses one can choose from, a tab for each, behind the common face of
 * BossTab. A caller takes the floors, asks List for the bosses of one, and hands the chosen
 * BossChoice back to Chances, Entry, Cost and Go. Go checks what the way demands, asks before gold
 * is spent, and sends the request; SetOff then arranges the walk for after the arrival. Open-world
 * bosses are walked to without a request, and lone fights start an instance instead. Counts and
 * tables are read at each call, so the tabs hold no state.
 */
using static Vela.Client.CRoleObject;

namespace Vela.Client;

/// <summary>A boss in a list.</summary>
/// <param name="Row">The number by which requests name it, where that isn't the scene.</param>
public sealed record BossChoice(WildBossInfo Info, int Level, int Row = 0);

/// <summary>A kind of bosses: which there are on each floor, what the way to them costs, and the way itself.</summary>
public abstract class BossTab
{
    protected const int NoneLeft = 263, VipTooLow = 19702;

    public abstract AFMFunction Function { get; }
    /// <summary>Their names; none where all are in one list.</summary>
    public virtual IReadOnlyList<string> Floors => [];
    /// <summary>Under which number its name is known.</summary>
    public virtual int FloorIndex(int floor) => floor;
    /// <summary>The tip that explains them; none when there is nothing to explain.</summary>
    public virtual string Tip => "";

    /// <param name="known">Brings what the server told of a boss.</param>
    public abstract IReadOnlyList<BossChoice> List(int floor, Func<BossItem, WildBossInfo> known);
    /// <summary>Which is chosen at first.</summary>
    public virtual int ChooseFirst(IReadOnlyList<BossChoice> bosses, int level) => 0;

    /// <summary>How much is left today, "1/3".</summary>
    public abstract string Chances(BossChoice? boss, out bool hasSome);
    /// <summary>Says so at once when it isn't worth going any more today.</summary>
    public virtual void Warn() { }
    /// <summary>Who may enter, in words.</summary>
    public virtual string Entry(BossChoice boss) => "";
    /// <summary>What it takes, "id:count".</summary>
    public virtual string Cost(BossChoice boss) => "";
    /// <summary>
    /// Calls done once the role is on its way, which may be after Go has returned, as Ask waits for
    /// the player. A refusal leaves it uncalled, except where PersonBossTab goes on to the VIP
    /// panel.
    /// </summary>
    public abstract void Go(CRoleObject role, BossChoice boss, Action done);

    /// <summary>
    /// The comparison runs first and sets hasSome for the caller: 1 used of 3 gives "2/3" and true,
    /// 4 of 3 gives "0/3" and false.
    /// </summary>
    protected static string Left(int used, int most, out bool hasSome) => $"{((hasSome = used < most) ? most - used : 0)}/{most}";
    protected static IReadOnlyList<BossChoice> Of(IEnumerable<BossItem>? bosses, Func<BossItem, WildBossInfo> known) => [.. (bosses ?? []).Select(boss => new BossChoice(known(boss), boss.LevelLimit))];

    /// <summary>
    /// The step runs from the prompt's callback, when the role's gold may have changed; so callers
    /// check the gold in there and not before asking.
    /// </summary>
    protected static void Ask(string text, Action then) => SystemPrompt.ShowMsgBox("47", text, PromptType.Style.CANCEL_OK, _ => then(), sureText: "573");

    /// <summary>The role goes on to the boss when it has arrived: only once the request is on its way.</summary>
    protected static void SetOff(CRoleObject role, BossChoice boss, bool isSent, Action done)
    {
        if (!isSent)
            return;
        // A boss without a target position gets no walk, yet done still runs since the request is
        // out. At a place to collect, ForceHangUp is left out.
        if (TargetPositionData.GetTpl(boss.Info.npcID) is { } place)
            role.SetAutoCrossMap(new(place.PosX, place.PosY, place.PosZ), 2, BeastSoulCollectData.IsInTplByNpcId(boss.Info.npcID) ? null : ForceHangUp, AutoMoveMode.PLANE, 0, boss.Info.sceneID.ToString(), isOnlyThere: true); // the server may refuse
        done();
    }
}

/// <summary>Those of the open world.</summary>
public sealed class WildBossTab : BossTab
{
    /// <summary>
    /// Has to stay a byte: GetBossItems(byte) picks by Type, whereas an int would pick the overload
    /// that takes a scene.
    /// </summary>
    const byte OpenWorld = 1;
    const int LimitType = 2;

    public override AFMFunction Function => AFMFunction.AFM_BOSS;
    public override IReadOnlyList<BossChoice> List(int floor, Func<BossItem, WildBossInfo> known) => Of(TemplateManager.GetTemplateData<SceneBossData>()?.GetBossItems(OpenWorld).OrderBy(static boss => boss.LevelLimit), known);

    /// <summary>The lowest that is still worth it for the role; the strongest for whoever has outgrown them all.</summary>
    public override int ChooseFirst(IReadOnlyList<BossChoice> bosses, int level)
    {
        // Needs the bosses sorted by level, as List leaves them. With a minimum of 50, a role of
        // level 200 gets the first boss of level 150 or more. An empty list gives 0 as well, so
        // check the index before use.
        var least = GameConfigManager.GetIntVal("ChallengeMinLevel");
        for (var i = 0; i < bosses.Count; i++)
            if (bosses[i].Level + least >= level)
                return i;
        return Math.Max(0, bosses.Count - 1);
    }

    public override string Chances(BossChoice? boss, out bool hasSome) => Left(ObjectManager.mRole?.dropLimitRecordData.GetValue(LimitType).BossCount ?? 0, GameConfigManager.GetIntVal("WildBossCount"), out hasSome);

    public override void Warn()
    {
        Chances(null, out var hasSome);
        if (!hasSome)
            SystemText.ShowNoneSystemText(NoneLeft, null);
    }

    public override void Go(CRoleObject role, BossChoice boss, Action done)
    {
        // The walk needs no request, so done follows at once.
        role.AutoMove(boss.Info.npcID, 2, ForceHangUp, 1, AutoMoveMode.PLANE);
        done();
    }
}

/// <summary>Those on floors for VIPs: in peace, and where players may fight each other.</summary>
public sealed class VipBossTab : BossTab
{
    public override AFMFunction Function => AFMFunction.AFM_SECRET_BOSS;
    public override IReadOnlyList<string> Floors => [.. Rows.Select((_, floor) => GetString(FloorIndex(floor) + 1, StringType.Challengeplies))];
    public override string Tip => "VipBoss";

    /// <summary>The peaceful ones come first, and there may be three.</summary>
    public override int FloorIndex(int floor)
    {
        const int mostInPeace = 3;
        // Keeps the numbers of the later floors fixed however many peaceful ones there are: with 2
        // of them, floors 0 and 1 stay, and floor 2 becomes 2 - 2 + 3 = 3.
        var peaceful = EnterBossSceneConfigData.GetSceneListByMode(EnterBossSceneConfigTpl.Peace).Count;
        return floor < peaceful ? floor : floor - peaceful + mostInPeace;
    }

    /// <summary>
    /// A floor is a position in this sequence, so Floors, FloorIndex and List all depend on
    /// peaceful scenes coming first. The scenes come from the very table GetTpl searches, hence
    /// none is missing.
    /// </summary>
    static EnterBossSceneConfigTpl[] Rows =>
    [
        .. EnterBossSceneConfigData.GetSceneListByMode(EnterBossSceneConfigTpl.Peace).Concat(EnterBossSceneConfigData.GetSceneListByMode(EnterBossSceneConfigTpl.Chaos)).Select(static scene => EnterBossSceneConfigData.GetTpl(scene)!),
    ];

    /// <summary>
    /// Peaceful floors keep their bosses in a table of their own. As row.ID is an int, both calls
    /// look up a scene, not a Type; a floor beyond the last gives an empty list.
    /// </summary>
    public override IReadOnlyList<BossChoice> List(int floor, Func<BossItem, WildBossInfo> known) => Rows.ElementAtOrDefault(floor) is not { } row ? []
        : Of(row.Mode == EnterBossSceneConfigTpl.Peace ? TemplateManager.GetTemplateData<SecretBossData>()?.GetBossItems(row.ID) : TemplateManager.GetTemplateData<SceneBossData>()?.GetBossItems(row.ID), known);

    public override string Chances(BossChoice? boss, out bool hasSome)
    {
        hasSome = true;
        return Local("AnyNumber");
    }

    public override string Entry(BossChoice boss) => EnterBossSceneConfigData.GetTpl(boss.Info.sceneID) is not { } row ? ""
        : TemplateManager.GetTemplateData<SecretBossData>()?.GetTemplate(row.ID, allowNull: true) is { sBornTime.Length: > 0 } peaceful ? $"{Price(row)}\n{peaceful.sBornTime}" : Price(row);

    static string Price(EnterBossSceneConfigTpl row) => Local("VipFree", row.FreeVipLevel, row.ConsumeCapital);

    public override void Go(CRoleObject role, BossChoice boss, Action done)
    {
        if (EnterBossSceneConfigData.GetTpl(boss.Info.sceneID) is not { } row)
            return;
        void Enter() => SetOff(role, boss, MessageHandler.OnLogicVipBossTransmit(row.ID), done);
        // Free entry is tested before the minimum. With a minimum of 3 and free entry from 6, VIP
        // 7 goes in at once, 2 is refused, and 4 is asked for gold.
        if (role.vipLevel >= row.FreeVipLevel)
            Enter();
        else if (role.vipLevel < row.MinVipLevel)
            SystemText.ShowNoneSystemText(VipTooLow, [row.MinVipLevel]);
        else
            Ask(Local("511", row.ConsumeCapital), () =>
            {
                if (role.HaveEnoughGold(row.ConsumeCapital))
                    Enter();
            });
    }
}

/// <summary>Those in the abyss, where each victory costs strength.</summary>
public sealed class AbyssBossTab : BossTab
{
    public override AFMFunction Function => AFMFunction.AFM_ABYSS;
    public override IReadOnlyList<string> Floors => [.. EnterBossSceneConfigData.GetSceneListByMode(EnterBossSceneConfigTpl.Abyss).Select(static (_, floor) => GetString(floor + 1, StringType.ChallengeAbyss))];
    public override string Tip => "AbyssBoss";

    /// <summary>
    /// Also picks the price of the next entry: after 1 entry Cost takes the second count of the
    /// configured list, and past its end there is no cost.
    /// </summary>
    static int Entries => ObjectManager.mRole?.ReadInt("AbyssEntryNum") ?? 0;
    static int Allowed => (int)VipRightData.GetVipRightTimes(VipRightType.vip_north_abyss_num);

    public override IReadOnlyList<BossChoice> List(int floor, Func<BossItem, WildBossInfo> known) =>
        EnterBossSceneConfigData.GetTpl(EnterBossSceneConfigTpl.Abyss, floor) is { } row ? Of(TemplateManager.GetTemplateData<SceneBossData>()?.GetBossItems(row.ID), known) : [];

    public override string Chances(BossChoice? boss, out bool hasSome) => Left(Entries, Allowed, out hasSome);

    /// <summary>Each further entry of a day takes more.</summary>
    public override string Cost(BossChoice boss) =>
        TemplateUtilTools.FormatStringDot(GameConfigManager.GetStrVal("NorthAbyssConsumeItemNum")).ElementAtOrDefault(Entries) is { Length: > 0 } count ? $"{GameConfigManager.GetStrVal("NorthAbyssConsumeItem")}:{count}" : "";

    public override void Go(CRoleObject role, BossChoice boss, Action done)
    {
        const int noEntryLeft = 802;
        // Entries are checked first, then the scene, the VIP level and the item. Nobody can pay
        // gold for a missing VIP level here, so FreeVipLevel is the bar. A cost that isn't an
        // id:count pair asks for no item.
        if (Entries >= Allowed)
            SystemText.ShowNoneSystemText(noEntryLeft, null);
        else if (EnterBossSceneConfigData.GetTpl(boss.Info.sceneID) is not { } row)
            return;
        else if (role.vipLevel < row.FreeVipLevel)
            SystemText.ShowNoneSystemText(VipTooLow, [row.FreeVipLevel]);
        else if (Cost(boss).Split(':') is not [var item, var count] || role.HaveEnoughItem(item, UtilTools.IntParse(count), jumpTo: true))
            SetOff(role, boss, MessageHandler.OnLogicAbyssBossEnter(row.ID), done);
    }
}

/// <summary>Those of the pool, and where one collects there.</summary>
public sealed class PoolBossTab : BossTab
{
    const int LimitType = 4, Special = 2;

    public override AFMFunction Function => AFMFunction.AFM_BEAST_SOUL;
    public override IReadOnlyList<string> Floors =>
        [.. (TemplateManager.GetTemplateData<BeastSoulBossData>()?.GetAll() ?? []).DistinctBy(static row => row.Type).OrderBy(static row => row.Type).Select(static row => GetString(row.ID, StringType.SceneName))];
    public override string Tip => "PoolBoos";

    public override IReadOnlyList<BossChoice> List(int floor, Func<BossItem, WildBossInfo> known)
    {
        // Floors count from 0 and Type from 1, so floor 0 asks for Type 1; without the cast to
        // byte the number would be taken for a scene. The list is a new one, so WithSouls may add
        // to it. A place added there has a LevelLimit of 0 and sorts ahead of bosses with a higher
        // one.
        var choices = Of(WithSouls(TemplateManager.GetTemplateData<BeastSoulBossData>()?.GetBossItems((byte)(floor + 1)) ?? [], floor).OrderBy(static boss => boss.LevelLimit), known);
        foreach (var choice in choices)
            if (IsPlace(choice))
                choice.Info.remainSecond = MessageHandler.SecondsUntilSouls;
        return choices;
    }

    /// <summary>The bosses of a floor, and where one collects great souls there.</summary>
    internal static List<BossItem> WithSouls(List<BossItem> bosses, int floor)
    {
        // Changes the list it is given and returns the same one, so pass a copy of anything kept.
        // NpcId holds a number for each floor: with "11,12,13", floor 1 gives 12. The scene is
        // taken from the first boss, hence an empty list gets no place; a number of 0 or one
        // already listed adds nothing either.
        if (bosses is [var any, ..] && TemplateManager.GetTemplateData<BeastSoulCollectData>()?.GetTemplate(Special, allowNull: true) is { } place
            && UtilTools.IntParse(place.NpcId.Split(',').ElementAtOrDefault(floor)) is not 0 and var npc && !bosses.Exists(boss => boss.BossID == npc))
            bosses.Add(new() { BossID = npc, AwardID = UtilTools.IntParse(place.AwardID.Split(',').ElementAtOrDefault(floor)), SceneID = any.SceneID });
        return bosses;
    }

    static bool IsPlace(BossChoice boss) => BeastSoulCollectData.IsInTplByNpcId(boss.Info.npcID);

    public override string Chances(BossChoice? boss, out bool hasSome) => Left(ObjectManager.mRole?.dropLimitRecordData.GetValue(LimitType).BossCount ?? 0, GameConfigManager.GetIntVal("PoolBossCount"), out hasSome);

    /// <summary>
    /// A boss gets no text; a place shows the allowance less what the role has collected, and
    /// crossBossCollectNum.
    /// </summary>
    public override string Entry(BossChoice boss) => !IsPlace(boss) ? ""
        : Local("PoolCollect", GameConfigManager.GetIntVal("PoolCollectCount") - (ObjectManager.mRole?.beastSoulCollectRecData.GetValue(Special).Count ?? 0), MessageHandler.crossBossCollectNum);

    public override void Go(CRoleObject role, BossChoice boss, Action done) => SetOff(role, boss, MessageHandler.OnLogicPoolBossEnter(boss.Info.sceneID), done);
}

/// <summary>Those whom one fights alone.</summary>
public sealed class PersonBossTab : BossTab
{
    const int Kind = (int)SingleCoppyType.BossCoppy;

    public override AFMFunction Function => AFMFunction.AFM_SINGLE_BOSS;

    /// <summary>
    /// Neither floor nor known is used, as the table holds everything. The ID travels as Row
    /// because the lookups and the request in Go need it. An OpenLv of 100 with an offset of 10
    /// gives level 90.
    /// </summary>
    public override IReadOnlyList<BossChoice> List(int floor, Func<BossItem, WildBossInfo> known) =>
    [
        .. (TemplateManager.GetTemplateData<BossCoppyConfigData>()?.GetAll() ?? []).Select(row =>
            new BossChoice(new() { npcID = row.NpcId, awardId = row.RewardID, sceneID = row.SceneID }, row.OpenLv - GameConfigManager.GetIntVal("VipBossOffsetLv"), row.ID)),
    ];

    /// <summary>
    /// One count for the whole kind, shared by these bosses, while the allowance it is held against
    /// comes from the chosen row.
    /// </summary>
    static int Used => ObjectManager.mRole?.singleCoppyChallengeRecordData.GetItem(Kind)?.usedTimes ?? 0;

    public override string Chances(BossChoice? boss, out bool hasSome) => Left(Used, BossCoppyConfigData.GetTpl(boss?.Row ?? 0)?.FreeChance ?? 0, out hasSome);
    public override string Entry(BossChoice boss) => BossCoppyConfigData.GetTpl(boss.Row) is { VipLevel: > 0 } row ? Local("VipFree", row.VipLevel, row.VipCost) : "";
    public override string Cost(BossChoice boss) => BossCoppyConfigData.GetTpl(boss.Row)?.sConsumItem ?? "";

    public override void Go(CRoleObject role, BossChoice boss, Action done)
    {
        const int tooStrong = 701, neither = 9005;
        if (BossCoppyConfigData.GetTpl(boss.Row) is not { } row)
            return;
        var isVip = role.vipLevel >= row.VipLevel;
        void Enter()
        {
            // Starts an instance instead of moving to a scene, so SetOff and its walk have no part
            // in it.
            MessageHandler.OnRequestStartInstanceZone(Kind, row.ID);
            done();
        }
        void Pay(string text, int price) => Ask(Local(text, price, price), () =>
        {
            if (role.HaveEnoughGold(price))
                Enter();
        });
        // Chances and level are settled before any payment. The role may be below the boss by the
        // offset: with 10, level 90 may fight 100 but not 101. Where the boss has no table row the
        // comparison is false and stops nobody.
        if (Used >= row.FreeChance)
            SystemText.ShowNoneSystemText(NoneLeft, null);
        else if (role.mLevel + GameConfigManager.GetIntVal("VipBossOffsetLv") < NpcData.GetTpl(row.NpcId)?.Level)
            SystemText.ShowNoneSystemText(tooStrong, null);
        else if (row.sConsumItem.Split(':') is not [var item, var count] || role.HaveEnoughItem(item, UtilTools.IntParse(count), jumpTo: false))
        {
            if (isVip)
                Enter();
            else
                Pay("482", row.VipCost);
        }
        else if (isVip)
            Pay("483", row.TicketCost);
        else
        {
            SystemText.ShowNoneSystemText(neither, null);
            // Lacking both item and VIP level, the role can't buy its way in. This is the one case
            // where done runs though nobody sets out; it comes before the VIP panel opens.
            done();
            UIManager.CreatePanel<VipPanel>(true);
        }
    }
}
