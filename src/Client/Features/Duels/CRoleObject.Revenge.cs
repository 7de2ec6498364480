/*
 * Runs a revenge fight on the client, from the challenge to the result, and keeps the list of
 * revenges to praise. OnReceiveEnemyChallengeMsg reads the kind of each server message and hands
 * on the rest; the MessageHandler methods send answers and requests. A fight goes through
 * challenge, reply, ready, start and end, and the next scene change tidies up. isInChallenge keeps
 * a second challenge out meanwhile, while beHeadModel, GameSceneManager.lastResult and the named
 * timers carry state between the steps. OnChallengePathfind and GotoSayGood walk to the ring and
 * open a panel on arrival.
 */
namespace Vela.Client;

/// <summary>Why a challenge can't be; whoever asks hears it from the server.</summary>
public enum RevengeArenaCheckResult { success, noChance, noMoney, inCD, toFar }

/// <summary>A revenge that somebody has had, for others to praise.</summary>
public sealed class ArenaListInfo
{
    public string ID = "", mName = "", eName = "";
    /// <summary>
    /// OnListReceive fills these from one row; eName and eGender also go into eRoleModel, and
    /// sayGoodCount orders the list.
    /// </summary>
    public int mLevel, mJob, mGender, eLevel, eJob, eGender, sayGoodCount;
    public RoleModel eRoleModel = new();
}

public partial class CRoleObject // revenge: a fight with somebody whom the role hasn't forgiven
{
    public readonly record struct EnemyInfo(string name, int level, int fightnum, int job, int sex);

    /// <summary>
    /// The position is the number that the server sends, from Ready as 0 to TimeLeft as 8, so a new
    /// kind inserted in between would shift all that follow.
    /// </summary>
    enum RevengeReply { Ready, Start, End, List, Praised, Challenged, Waits, NothingComesOfIt, TimeLeft }

    const int InPvp = 12;
    const float UntilPanel = .2f, UntilResult = 2.5f, UntilReadyAgain = .5f;
    /// <summary>
    /// Timers are found again by these names: what one method starts, another destroys.
    /// </summary>
    const string DelayPanelTimer = "DelayOpenEnemyChallengePanel", ReadyTimer = "ReadyTimeDelay", StartTimer = "StartTimeDelay", ResultTimer = "EnemyChallengeDelay";

    /// <summary>
    /// Static, so that the static Play can read it and another role object still finds it; the
    /// property beHeadModel writes through to it.
    /// </summary>
    static RoleModel? _beHeadModel;

    /// <summary>Somebody waits for its answer, it waits for one, or they fight. The ring's own word sets it there: a fight may never begin.</summary>
    public bool isInChallenge { get; private set; }
    /// <summary>The other one in the films about the fight, which lasts from the village into the ring.</summary>
    public RoleModel? beHeadModel { get => _beHeadModel; set => _beHeadModel = value; }
    public string challengerName { get; private set; } = "";
    public List<ArenaListInfo> arenaListInfos { get; } = [];
    /// <summary>
    /// Null when the data or its row 1 is missing, so each use has to allow for that.
    /// </summary>
    public static RevengeArenaConfig? RevengeArenaConfig => TemplateManager.GetTemplateData<RevengeArenaConfigData>()?.GetTemplate(1, allowNull: true);

    public bool CurrentActionInPVP => ReadInt("CurAction") == InPvp;
    public static RevengeArenaCheckResult CheckConfirm(bool showTip) => RevengeArenaCheckResult.success;

    /// <summary>
    /// The first value is the kind and the rest belongs to it, starting at index 1. A message
    /// without a kind reads as -1 and matches no case; without a role the whole message is dropped.
    /// </summary>
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_REVENGE_ARENA)]
    public static void OnReceiveEnemyChallengeMsg(int id, ValueList args, object? context)
    {
        const int first = 1;
        if (ObjectManager.mRole is not { } role)
            return;
        switch ((RevengeReply)args.GetInt32(0, -1))
        {
            case RevengeReply.Ready:
                role.isInChallenge = true;
                role.OnFightReady(args, first);
                break;
            case RevengeReply.Start:
                role.isInChallenge = true;
                role.OnFightStart(args.GetInt32(first, 0));
                break;
            case RevengeReply.End:
                role.isInChallenge = false;
                role.OnFightEnd(args.GetWideStr(first, ""), args.GetInt32(first + 1, 0), args.GetWideStr(first + 2, ""));
                break;
            case RevengeReply.List: role.OnListReceive(args, first); break;
            case RevengeReply.Praised: OnSayGoodSuccess(args.GetString(first, "")); break;
            case RevengeReply.Challenged: role.OnReceiveChallenge(args.GetInt32(first, 0), args.GetWideStr(first + 1, ""), args.GetInt64(first + 2, 0)); break;
            case RevengeReply.Waits: UIManager.GetPanelScript<EnemyChallengePanel>()?.OnChallenge(); break;
            case RevengeReply.NothingComesOfIt: UIManager.GetPanelScript<EnemyChallengePanel>()?.StopWaiting(); break;
            case RevengeReply.TimeLeft: Hud.Alive()?.ShowTimeDownPart(args.GetInt32(first, 0)); break; // whoever wants revenge must win in time
        }
    }

    // A challenge

    void OnReceiveChallenge(int answerTime, string name, long killTime)
    {
        // A further challenge is passed over without an answer while one is going on.
        if (isInChallenge)
            return;
        // A role that is busy with any action refuses by itself with 0 and is only told about it.
        // isInChallenge stays false, so the next challenge is heard.
        if (ReadInt("CurAction") != 0)
        {
            Notices.Ask(NoticeKind.Happened, static () => SystemPrompt.ShowMsgBox("", Local("EnemyChallengePanel_InActivity"), sureText: "573"));
            MessageHandler.AnswerRevenge(0);
            return;
        }
        isInChallenge = true;
        if (UIManager.HasPanel<EnemyChallengePanel>())
        {
            UIManager.HidePanel(nameof(EnemyChallengePanel));
            // EndChallenge, meant for when that page goes, would clear the flag here, since
            // CurAction is 0 and not InPvp.
            isInChallenge = true; // the page that went had nothing to do with it
            // The new page is of the same kind as the one just hidden, and is asked for only 0.2
            // seconds later.
            TimerManager.AddDelayTimer(DelayPanelTimer, UntilPanel, _ => DelayOpenEnemyChallengePanel(answerTime, name, killTime));
        }
        else
            DelayOpenEnemyChallengePanel(answerTime, name, killTime);
    }

    /// <summary>It closes all else, and so waits until the player has answered what he is being asked.</summary>
    static void DelayOpenEnemyChallengePanel(int answerTime, string name, long killTime) => Notices.Ask(NoticeKind.Asked, answerTime / 1000, left =>
    {
        // Hiding comes first, or the new page would be hidden with the rest.
        UIManager.HideAllPanel(all: false);
        UIManager.CreatePanel<EnemyChallengePanel>(true, [EnemyChallengePanel.Challenged]);
        UIManager.CallPanelFunc<EnemyChallengePanel>((panel, _) =>
        {
            // The notice counts in whole seconds and the page in milliseconds: 15500 is asked with
            // 15, and if 12 are left the page gets 12000.
            if (panel is EnemyChallengePanel shown)
                shown.ReveiveChallenge(left * 1000, name, killTime);
        }, null);
    }, static () => ObjectManager.mRole?.ReplyChallenge(0));

    /// <summary>
    /// Only 1 keeps the role in the challenge. Any other answer frees it for the next one.
    /// </summary>
    public void ReplyChallenge(int answer)
    {
        isInChallenge = answer == 1;
        MessageHandler.AnswerRevenge(answer);
    }

    /// <summary>The page that waited for the other one has gone. If it went because the fight begins, that goes on.</summary>
    internal void EndChallenge() => isInChallenge &= CurrentActionInPVP;

    // The fight

    void OnFightReady(ValueList args, int start)
    {
        // After the time come the two fighters, five cells each: name, sex, model id, clothes and
        // weapon. The challenger is the first.
        const int millisecondsPerSecond = 1000, cellsOfOne = 5;
        // So many milliseconds from now on: the moment itself wouldn't fit into the number.
        UIManager.CreatePanel<CountDownPanel>(true, [UtilTools.GetTotleSeconds() + args.GetInt32(start, 0) / millisecondsPerSecond]);
        challengerName = args.GetWideStr(start + 1, "");
        // The other one is wanted, so the first fighter is skipped if that is the role itself.
        // With start 1 the names stand at 2 and 7.
        var other = new ValueReader(args, challengerName == Name ? start + 1 + cellsOfOne : start + 1);
        // The arguments are read from left to right, and ReadModel goes on from the third cell
        // with the same reader.
        beHeadModel = ReadModel(other.WideText(), other.Int(), other);
        TimerManager.AddTimerRepeat(ReadyTimer, UntilReadyAgain, static _ => OnReadyTimeDelay());
    }

    /// <summary>The model's id is that of a job.</summary>
    static RoleModel ReadModel(string name, int sex, ValueReader rest)
    {
        // Read once and kept, since it serves as both model id and job; the clothes and the weapon
        // must follow in this order.
        var id = rest.Text();
        return new() { name = name, gender = sex, modelId = id, job = TemplateUtilTools.IntParse(id), clothModel = rest.Int(), weapenModel = rest.Int() };
    }

    /// <summary>The film waits for the ring.</summary>
    static void OnReadyTimeDelay()
    {
        // The timer is left running, so this is tried again half a second later.
        if (ObjectManager.mRole is not { IsRoleReady: true })
            return;
        // Stopped before the film starts, so that it plays once. A CGName of 0, or no config,
        // means no film.
        TimerManager.Destroy(ReadyTimer);
        if (RevengeArenaConfig is { CGName: not 0 and var film })
            Play(film);
    }

    /// <summary>With the other one of the fight.</summary>
    internal static void Play(int film) => Instance.Get<SequenceControl>()?.StartCG(SequenceControl.CGMode.LocalCG, [film, _beHeadModel?.Look]);

    void OnFightStart(int countDown)
    {
        TimerManager.AddTimerCount(StartTimer, countDown / 1000, static (_, _) => { });
        // The tidying hangs on the next scene change. ExitEnemyChallenge takes itself off again,
        // so it runs once for each time it is added here.
        GameSceneManager.mSceneChanged.AppendCalls(ExitEnemyChallenge);
    }

    void OnFightEnd(string winner, int ignored, string revenger)
    {
        PlayCameraAnimation();
        Hud.Alive()?.HideTimeDown();
        // PlayCameraAnimation has taken the camera from the player; this gives it back when the
        // role is next ready.
        OnRoleReadyCallBack += RoleReadyCallBack;
        // 1 for a win and 0 for anything else. It outlasts the fight, as OfferReturnToChallenge
        // reads it later.
        GameSceneManager.lastResult = Name == winner ? 1 : 0;
        var isRevenger = revenger == Name;
        // The result page waits 2.5 seconds, longer than the camera's move of 2. If the scene
        // changes sooner, ExitEnemyChallenge destroys this timer and the page doesn't open.
        TimerManager.AddDelayTimer(ResultTimer, UntilResult, _ =>
        {
            UIManager.HidePanel(nameof(EnemyChallengeOverPanel));
            UIManager.CreatePanel<EnemyChallengeOverPanel>(true, [GameSceneManager.lastResult, isRevenger]);
        });
    }

    /// <summary>Looks at the role from before it.</summary>
    void PlayCameraAnimation()
    {
        const float eyes = 2, far = 10, near = 5, seconds = 2;
        // The player's control is switched off first, even if no camera is found, and
        // RoleReadyCallBack switches it on again.
        mRoleControl.Alive()?.AbleFirstCameraControl(false);
        if (Camera.Main is not { } camera || camera.transform.parent.Alive() is not { } rig)
            return;
        var focus = Position + Vector3.UnitY * eyes;
        // The rig starts 10 in front of a point 2 above the role's position, turns to it and moves
        // up to 5 within two seconds.
        rig.position = focus + Forward * far;
        rig.LookAt(focus);
        rig.MoveTo(focus + Forward * near, seconds);
        camera.cullingMask = GameLayer.GetOverPanelMask(camera.cullingMask, true);
    }

    static void RoleReadyCallBack(Args? args)
    {
        OnRoleReadyCallBack -= RoleReadyCallBack; // others may still wait
        Instance.Get<RoleControl>()?.AbleFirstCameraControl(true);
        if (Camera.Main is { } camera)
            camera.cullingMask = GameLayer.GetOverPanelMask(camera.cullingMask, false);
    }

    static void ExitEnemyChallenge(Args? args)
    {
        GameSceneManager.mSceneChanged.RemoveCalls(ExitEnemyChallenge);
        // A result still waiting would otherwise open in the next scene.
        TimerManager.Destroy(ResultTimer);
        Hud.Alive()?.HideTimeDown();
        UIManager.HidePanel(nameof(EnemyChallengeOverPanel));
    }

    /// <summary>Back from a fight that it has won: somebody sits in jail now, and may be visited.</summary>
    partial void OfferReturnToChallenge()
    {
        const int visit = 3;
        // Both must hold: the role comes from the challenge scene, and the last result was a win.
        if (GameSceneManager.lastSceneId != GameConfigManager.GetIntVal("ChallengeSceneId") || GameSceneManager.lastResult != 1)
            return;
        GameSceneManager.lastResult = 0; // it is offered once
        Notices.Ask(NoticeKind.Happened, static () => SystemPrompt.ShowMsgBox("", Local("EnemyChallengePanel_Goto2"), PromptType.Style.CANCEL_OK,
            static _ => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_PRISONER, [visit]), sureText: "573"));
    }

    // Praise

    void OnListReceive(ValueList args, int start)
    {
        // The list is replaced as a whole and not merged. Rows with the same count keep the
        // server's order, because the sort is stable: 3, 9, 3 becomes 9, then the first 3, then
        // the second.
        arenaListInfos.Clear();
        arenaListInfos.AddRange(new ValueReader(args, start).Rows(static row =>
        {
            var info = new ArenaListInfo
            {
                ID = row.Text(), mName = row.Text(), mLevel = row.Int(), mJob = row.Int(), mGender = row.Int(), eName = row.Text(), eLevel = row.Int(), eJob = row.Int(), eGender = row.Int(),
            };
            // The reader stands behind eGender now: model id, clothes and weapon come next, and
            // the count of praise last. Changing the order of any read here would shift all that
            // follow.
            info.eRoleModel = ReadModel(info.eName, info.eGender, row);
            info.sayGoodCount = row.Int();
            return info;
        }).OrderByDescending(static info => info.sayGoodCount));
        // Without an open panel the list just stays in arenaListInfos.
        UIManager.GetPanelScript<SayGoodPanel>()?.InitScroll(arenaListInfos);
    }

    static void OnSayGoodSuccess(string reward)
    {
        // "a:50" gives item a and count 50. Anything that doesn't split into exactly two parts
        // gives no item and 0, and then no name is looked up.
        var (item, count) = reward.Split(':') is [var id, var number] ? (id, TemplateUtilTools.IntParse(number)) : ("", 0);
        var capital = item.Length == 0 ? "" : UtilsItem.GetName(UtilsItem.GetItemInfo(item, 0));
        SystemText.ShowNoneSystemText(Local("SayGoodPanel_Success", count, capital), 2);
        // Asks for the list again, which brings the new count of praise.
        MessageHandler.AskForRevenges();
        UIManager.GetPanelScript<SayGoodPanel>()?.ShowCD();
    }

    // The ways there

    public void OnChallengePathfind(EnemyInfo enemy) => GoToRing(RevengeArenaConfig?.RevengeDistance ?? 0, () =>
    {
        // A page that is open already is left as it is, and the name isn't passed to it. An empty
        // name opens the page with nobody chosen.
        if (!UIManager.HasPanel<EnemyChallengePanel>())
            UIManager.CreatePanel<EnemyChallengePanel>(true, enemy.name.Length > 0 ? [EnemyChallengePanel.Chosen, enemy.name] : []);
    });

    public void GotoSayGood()
    {
        const float near = 4;
        // Fighting by itself is stopped before the walk begins.
        UseHangUp(HangUpType.Stop);
        GoToRing(near, static () => UIManager.CreatePanel<SayGoodPanel>());
    }

    void GoToRing(float distance, Action arrived)
    {
        const float beside = 1.5f;
        // The scene is written as an expression, whose result is turned into text without
        // decimals, so 41 becomes "41". Without a config or a scene the role stays where it is and
        // arrived isn't called.
        if (RevengeArenaConfig is { targetScene.Length: > 0 } config)
            AutoMove(Expression.Express(config.targetScene).ToString("F0"), config.targetPos.X, config.targetPos.Y, config.targetPos.Z, distance, arrived, beside, AutoMoveMode.PLANE);
    }
}

public static partial class MessageHandler // revenge
{
    /// <summary>
    /// The number of the request goes first and its arguments follow in the same flat list:
    /// praising sends 2 and then the id.
    /// </summary>
    static bool SendRevenge(int what, params Args arguments) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_REVENGE_RING, [what, .. arguments]);

    public static bool ChallengeEnemy(string name) => SendRevenge(0, new WideStr(name));
    public static bool AskForRevenges() => SendRevenge(1);
    public static bool PraiseRevenge(string id) => SendRevenge(2, id);
    /// <param name="answer">1 for yes.</param>
    public static bool AnswerRevenge(int answer) => SendRevenge(3, answer);
}
