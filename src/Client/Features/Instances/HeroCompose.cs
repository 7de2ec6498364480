/*
 * Keeps the client's side of the tower: floor templates, the role's floor records, the state of a
 * sweep, and the messages to and from the server. OnMsgHeroCompose takes the server's answers and
 * either opens the result panel or calls a method of the role. For a sweep, those methods change
 * HeroSweep first and raise their signal afterwards, so listeners read the new state. HeroSweep is
 * static and therefore survives a change of role object. The main screen adds the countdown of a
 * fight while the role is in the tower's scene.
 */
namespace Vela.Client;

/// <summary>A floor of the tower.</summary>
public sealed class HeroPedigreeTpl : ITemplate<int>
{
    public int ID, RecommendPower;
    /// <summary>Who waits there.</summary>
    public int NpcID;
    /// <summary>Rewards: each time, the first time and, on some floors, for the first of all players.</summary>
    [TemplateStrPool] public string RewardList = "";
    /// <summary>Who stands in the ring meanwhile.</summary>
    [TemplateStrPool] public string NpcList = "";

    public int GetKey() => ID;
}

public sealed class HeroPedigreeData : TemplateDict<int, HeroPedigreeTpl>
{
    /// <summary>
    /// Null for a floor that the table lacks, which callers use as the test for whether a floor
    /// exists.
    /// </summary>
    public static HeroPedigreeTpl? GetTpl(int floor) => TemplateManager.GetTemplateData<HeroPedigreeData>()?.GetTemplate(floor, allowNull: true);
    /// <summary>
    /// Counts rows, so it equals the top floor only while the IDs run from 1 without a gap.
    /// </summary>
    public static int MaxFloor => TemplateManager.GetTemplateData<HeroPedigreeData>()?.GetAll()?.Count() ?? 0;
}

/// <summary>
/// The record's number is cast straight to this type, so the order of the names carries meaning.
/// The same holds for the reward states below, and the sweep types are sent as numbers.
/// </summary>
public enum HeroComposeChallengStatus { CHALLENGE_STATUS_NONE, CHALLENGE_STATUS_DOING, CHALLENGE_STATUS_FAILURE, CHALLENGE_STATUS_DONE }
public enum HeroComposeSpRewardStates { HERO_PEDIGREE_SP_REWARD_STATE_NONE, HERO_PEDIGREE_SP_REWARD_STATE_UNRECEIVE, HERO_PEDIGREE_SP_REWARD_STATE_RECEIVED }
public enum HeroComposeSweepType { TYPE_FREE, TYPE_COST }

public readonly record struct HeroComposeRecordItem(RecordItem Values) : IRecordItem
{
    /// <summary>
    /// Each property reads its column anew and gives 0 where the value is missing; the column
    /// numbers must match the order in the record.
    /// </summary>
    public int floor => Values.GetInt32(column: 0, missing: 0);
    public int state => Values.GetInt32(column: 1, missing: 0);
    public HeroComposeChallengStatus progress => (HeroComposeChallengStatus)Values.GetInt32(column: 2, missing: 0);
    public long startTime => Values.GetInt64(column: 3, missing: 0);
    public long endTime => Values.GetInt64(column: 4, missing: 0);
    public int isFirstPass => Values.GetInt32(column: 5, missing: 0);
}

/// <summary>The floors that the role has passed since it began at the bottom.</summary>
public sealed class HeroComposeRecordData() : RecordData<int, HeroComposeRecordItem>(columns: 6, static values => new(values))
{
    public int GetCurFloor()
    {
        // Takes the number of rows as the key of the last floor, which needs keys that run from 1
        // without a gap. No rows give floor 1. With three rows the answer is 4 if the third is
        // done, and 3 if it is still being fought or was lost.
        var count = GetData().Count;
        return !GetData().TryGetValue(count, out var last) ? count + 1 : last.floor + (last.progress == HeroComposeChallengStatus.CHALLENGE_STATUS_DONE ? 1 : 0);
    }
}

public readonly record struct HeroComposePassRecordItem(RecordItem Values) : IRecordItem
{
    public int floor => Values.GetInt32(column: 0, missing: 0);
    public HeroComposeSpRewardStates state => (HeroComposeSpRewardStates)Values.GetInt32(column: 1, missing: 0);
}

public sealed class HeroComposePassRecordData() : RecordData<int, HeroComposePassRecordItem>(columns: 2, static values => new(values))
{
    public HeroComposeSpRewardStates GetFloorState(int floor) => GetValue(floor).state;
    /// <summary>A reward for the first of all waits.</summary>
    public bool HasAward() => GetData().Values.Any(static row => row.state == HeroComposeSpRewardStates.HERO_PEDIGREE_SP_REWARD_STATE_UNRECEIVE);
}

/// <summary>
/// The broom in the tower. It goes on while its page is closed and in other scenes, where the role is another object.
/// </summary>
[OfRole]
public static class HeroSweep
{
    public const int SecondsForFloor = 10;

    /// <summary>
    /// Begin leads to Sweeping, and GoTo to Finished once the highest floor is reached. Cancel
    /// returns to Ready from anywhere, Forget only from Finished.
    /// </summary>
    public enum Phase { Ready, Sweeping, Finished }

    public static Phase State { get; private set; }

    /// <summary>The floor before the first that was swept, and the last one so far.</summary>
    public static int From { get; private set; }
    public static int Done { get; private set; }

    static CRoleObject? Role => ObjectManager.mRole;

    /// <summary>
    /// Stops at 0 but doesn't end the sweep: the phase changes only through the methods below, when
    /// the server has answered.
    /// </summary>
    public static int SecondsLeft => State == Phase.Sweeping ? Math.Max(0, (int)(_end - UtilTools.GetTotleSeconds())) : 0;
    static long _end;

    internal static void Begin()
    {
        if (Role is not { } role)
            return;
        // The current floor isn't passed yet, so the last one done is the floor below it.
        Done = role.heroComposeRecordData.GetCurFloor() - 1;
        // A start that comes during a sweep keeps the old From, so the range still covers all
        // floors since the first start.
        if (State != Phase.Sweeping)
            From = Done;
        // At floor 4 with 10 as the highest, Done is 3, seven floors remain, and the end lies 70
        // seconds ahead.
        _end = UtilTools.GetTotleSeconds() + (role.HighestFloor - Done) * SecondsForFloor;
        State = Phase.Sweeping;
    }

    /// <param name="first">For gold all floors come at once.</param>
    internal static void GoTo(int first, int floor)
    {
        // Without a running sweep nothing has set From, so it comes from the message: a first
        // floor of 4 gives 3. During a sweep the value from Begin stays, though each message may
        // bring only the newest floors.
        if (State != Phase.Sweeping)
            From = first - 1;
        Done = floor;
        // Short of the highest floor, the phase stays as it was.
        if (Role is { } role && floor >= role.HighestFloor)
            State = Phase.Finished;
    }

    /// <summary>
    /// From and Done keep their values; the next Begin or GoTo sets them anew.
    /// </summary>
    internal static void Cancel() => State = Phase.Ready;

    /// <summary>The player has seen what it brought.</summary>
    internal static void Forget()
    {
        // A sweep that is still running must not be lost here, so only a finished one is put back.
        if (State == Phase.Finished)
            State = Phase.Ready;
    }
}

public partial class CRoleObject // in the tower
{
    [RoleTable(DataViewRecordNameDefine.HeroRecord)]
    public HeroComposeRecordData heroComposeRecordData { get; } = new();

    [RoleTable(DataViewRecordNameDefine.HeroPassRecord)]
    public HeroComposePassRecordData heroComposePassRecordData { get; } = new();

    public Signal onHeroStartSweepCallback { get; } = new();
    public Signal onHeroCancelSweepCallback { get; } = new();
    /// <summary>Gets the first and the last floor that are done.</summary>
    public Signal<(int Start, int End)> onHeroSweepSucCallback { get; } = new();
    /// <summary>Gets the name of who was first on the floor that was asked for.</summary>
    public Signal<string> onHeroFPNameCallback { get; } = new();
    /// <summary>Gets the seconds of a fight that begins.</summary>
    public Signal<int> onHeroTimeDownCallback { get; } = new();
    /// <summary>The same for whoever comes later.</summary>
    public int curHeroTimeDown { get; set; }

    partial void OnRoleReadyHeroCompose()
    {
        // The ring of onlookers belongs to the tower's scene; elsewhere the role comes without it.
        if (GameSceneManager.GetSceneMode() == SceneMode.HeroPedigree)
            HeroNpcGenerater.Init();
    }

    partial void OnRoleRemoveHeroCompose() => HeroNpcGenerater.Clear();

    public void OnHeroStartTimeDown(int seconds)
    {
        // Stored before the signal, because the message can arrive while the main screen isn't
        // listening yet. OnEnterHeroCompose then picks the seconds up from here.
        curHeroTimeDown = seconds;
        onHeroTimeDownCallback.Raise(seconds);
    }

    public void OnHeroStartSweep()
    {
        // The phase must change before the signal, or a listener would still see the old one.
        HeroSweep.Begin();
        onHeroStartSweepCallback.Raise();
    }

    public void OnHeroCancelSweep()
    {
        HeroSweep.Cancel();
        onHeroCancelSweepCallback.Raise();
    }

    /// <summary>No end at all, but the answer to who was first.</summary>
    public void OnHeroCancelSweep(string playerName) => onHeroFPNameCallback.Raise(playerName);

    /// <param name="end">-1: it can't begin now.</param>
    public void OnSweepSuccess(int start, int end)
    {
        // Leaves before GoTo, which would otherwise take -1 as the last floor done.
        if (end == -1)
        {
            SystemText.ShowNoneSystemText("184", 2);
            return;
        }
        HeroSweep.GoTo(start, end);
        onHeroSweepSucCallback.Raise((start, end));
    }
}

public static partial class MessageHandler // the tower
{
    public static bool OnLogicEnterHeroCompose(int floor) => SendHero(MessageDefine.C2S_Hero_Pedigree_SubMsg.C2S_HERO_PEDIGREE_SUBMSG_START_CHALLENGE, floor);
    public static bool OnLogicHeroComposeSweep(HeroComposeSweepType type) => SendHero(MessageDefine.C2S_Hero_Pedigree_SubMsg.C2S_HERO_PEDIGREE_SUBMSG_SWEEP, (int)type);
    public static bool OnLogicHeroComposeSweepCancel() => SendHero(MessageDefine.C2S_Hero_Pedigree_SubMsg.C2S_HERO_PEDIGREE_SUBMSG_CANCEL_SWEEP);
    public static bool OnLogicHeroComposeLeave() => SendHero(MessageDefine.C2S_Hero_Pedigree_SubMsg.C2S_HERO_PEDIGREE_SUBMSG_LEAVE);
    /// <summary>Asks who was the first on a floor.</summary>
    public static bool OnLogicHeroComposeServerPass(int floor) => SendHero(MessageDefine.C2S_Hero_Pedigree_SubMsg.C2S_HERO_PEDIGREE_SUBMSG_REQUEST_FP_NAME, floor);
    /// <summary>Begins at the bottom again.</summary>
    public static bool OnLogicHeroComposeReset() => SendHero(MessageDefine.C2S_Hero_Pedigree_SubMsg.C2S_HERO_PEDIGREE_SUBMSG_REQUEST_RESET_FLOOR);

    /// <summary>
    /// The number of the message goes first and its arguments follow, so entering floor 12 sends
    /// the message number and then 12.
    /// </summary>
    static bool SendHero(MessageDefine.C2S_Hero_Pedigree_SubMsg message, params Args arguments) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_HERO_PEDIGREE, [(int)message, .. arguments]);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_HERO_PEDIGREE)]
    static void OnMsgHeroCompose(int id, ValueList args, object? context)
    {
        // Times arrive in milliseconds and are cut to whole seconds, so 83500 becomes 83. Rewards
        // begin at position 5 of a success message.
        const int second = 1000, firstReward = 5;
        if (ObjectManager.mRole is not { } role)
            return;
        switch ((MessageDefine.S2C_HEROPEDIGREE_SUBMSG)args.GetInt32(0, -1))
        {
            case MessageDefine.S2C_HEROPEDIGREE_SUBMSG.S2C_HEROPEDIGREE_SUBMSG_CHALLENGE_FAILUER:
                UIManager.CreatePanel<HeroOverPanel>(true, [false, args.GetInt32(1, 0), args.GetInt32(2, 0) / second]);
                break;
            case MessageDefine.S2C_HEROPEDIGREE_SUBMSG.S2C_HEROPEDIGREE_SUBMSG_CHALLENGE_SUCCESS:
                // Nine values give the rewards at positions 5 to 8. With fewer than five the count
                // is held at 0, because Range throws on a negative one.
                int[] rewards = [.. Enumerable.Range(firstReward, Math.Max(0, args.GetCount() - firstReward)).Select(at => args.GetInt32(at, 0))];
                UIManager.CreatePanel<HeroOverPanel>(true, [true, args.GetInt32(1, 0), args.GetInt32(3, 0) / second, args.GetInt32(4, 0) == 1, rewards]);
                break;
            case MessageDefine.S2C_HEROPEDIGREE_SUBMSG.S2C_HEROPEDIGREE_SUBMSG_SWEEP_AWARD_EFFECT:
                role.OnSweepSuccess(args.GetInt32(1, 0), args.GetInt32(2, 0));
                break;
            case MessageDefine.S2C_HEROPEDIGREE_SUBMSG.S2C_HEROPEDIGREE_SUBMSG_CHALLENGE_COUNTDOWN:
                role.OnHeroStartTimeDown(args.GetInt32(2, 0) / second);
                break;
            case MessageDefine.S2C_HEROPEDIGREE_SUBMSG.S2C_HEROPEDIGREE_SUBMSG_SP_PLAYER_NAME:
                role.OnHeroCancelSweep(args.GetWideStr(1, ""));
                break;
            case MessageDefine.S2C_HEROPEDIGREE_SUBMSG.S2C_HEROPEDIGREE_SUBMSG_BEGIN_SWEEP_SUC:
                role.OnHeroStartSweep();
                break;
            case MessageDefine.S2C_HEROPEDIGREE_SUBMSG.S2C_HEROPEDIGREE_SUBMSG_CANCEL_SWEEP_SUC:
                role.OnHeroCancelSweep();
                break;
        }
    }
}

public partial class PlayerMainPanel // in the tower
{
    [SceneShape(SceneMode.HeroPedigree)]
    void OnEnterHeroCompose()
    {
        // Registered before the role is checked, so that leaving the scene brings back the hidden
        // part of the screen even if no role was there.
        GameSceneManager.mSceneChanged.AppendCalls(OnExitHeroCompose);
        HideLeftMid();
        if (Role is not { } role)
            return;
        role.onHeroTimeDownCallback.Add(OnHeroTimeDown);
        // Covers a countdown that was announced before this listener was added.
        if (role.curHeroTimeDown > 0)
            OnHeroTimeDown(role.curHeroTimeDown);
        role.curHeroTimeDown = 0;
        CRoleObject.ForceHangUp();
    }

    void OnExitHeroCompose(Args? args)
    {
        // Takes itself off first, so one entry leads to one exit.
        GameSceneManager.mSceneChanged.RemoveCalls(OnExitHeroCompose);
        ShowLeftMid();
        Role?.onHeroTimeDownCallback.Remove(OnHeroTimeDown);
        HideTimeDown();
    }

    void OnHeroTimeDown(int seconds)
    {
        // A new fight makes the last result obsolete, so that panel goes even when there are no
        // seconds to show.
        UIManager.HidePanel(nameof(HeroOverPanel));
        if (seconds <= 0)
            return;
        // The action only opens a question; the request to leave is sent from the answer to that
        // box.
        ShowTimeDownPart(seconds, static () => SystemPrompt.ShowMsgBox("Tip1", Local("375"), PromptType.Style.CANCEL_OK,
            static _ => MessageHandler.OnLogicHeroComposeLeave(), sureText: "573"));
    }
}
