/*
 * Handles friendly duels: asking, answering, the start of the fight and its result. The button in
 * InteractivePanel leads to RequestPVP, and OnResceivePVPMsg passes the server's messages to the
 * role, which asks the player, shows the countdowns and keeps bPVP set while the fight lasts.
 * Asking and agreeing both put a name into PvpPartners through MeanToFight, and OnPvpTime aims at
 * the last of them. OnPVPResult undoes this and empties the list.
 */
namespace Vela.Client;

public partial class CRoleObject // a friendly fight with somebody whom one meets
{
    /// <summary>Those whom the role has asked or told yes since its last fight, the latest last: the server doesn't say which of them it is.</summary>
    static readonly List<string> PvpPartners = [];

    public bool bPVP { get; private set; }

    /// <summary>
    /// False for null and outside a fight. Within one it holds for each name in PvpPartners, not
    /// just for the latest.
    /// </summary>
    public bool FightsDuelWith(CGameObject? other) => bPVP && other is not null && PvpPartners.Contains(other.Name);

    internal static void MeanToFight(string name)
    {
        // Taking the name out first avoids duplicates and moves it to the end: with A, B in the
        // list, meaning to fight A gives B, A.
        PvpPartners.Remove(name);
        PvpPartners.Add(name);
    }

    public void OnPVPRequest(ValueList args, int start)
    {
        var (name, seconds) = (args.GetString(start, ""), args.GetInt32(start + 1, 0));
        void Reply(InformalPVPResponse answer) => MessageHandler.ReplyPVP(name, (int)answer);
        void Refuse() => Reply(InformalPVPResponse.INFORMAL_PVP_RESPONSE_REFUSE);
        // The box stays open only for the seconds that are left. Cancelling, letting it run out
        // and the last callback of the notice all refuse; only the OK button agrees.
        Notices.Ask(NoticeKind.Asked, seconds, left => SystemPrompt.ShowMsgBox(Local("GuildInfoPanel_PVP"), Local("SystemPrompt_PVP", name), PromptType.Style.CANCEL_OK,
            funOk: _ => Reply(InformalPVPResponse.INFORMAL_PVP_RESPONSE_AGREE),
            funCancel: _ => Refuse(),
            sureText: Local("GuildInfoPanel_AgreeApply"), cancelText: Local("GuildInfoPanel_RefuseApply"), bSpaceCancel: true,
            limitTimeToClose: left, limitTimeCallBack: Refuse), Refuse, name: $"Duel {name}");
    }

    /// <summary>
    /// The number is handed on as it came, while OnFightReady first adds its duration to the
    /// present time.
    /// </summary>
    public void OnPVPReadyTime(ValueList args, int start) => UIManager.CreatePanel<CountDownPanel>(true, [args.GetInt32(start, 0)]);

    public void OnPvpTime(ValueList args, int start)
    {
        UIManager.GetPanelScript<PlayerMainPanel>()?.EnterPVP([args.GetInt32(start, 0)]);
        // Set before the names are refreshed, because FightsDuelWith is false until then.
        bPVP = true;
        // If the latest partner isn't among the known players, AimAt gets null and clears the
        // lock; with an empty list the aim stays as it was.
        if (PvpPartners is [.., var latest])
            AimAt(ObjectManager.playerObjects.GetValueOrDefault(latest));
        ObjectManager.RefreshName();
        DownMount(null);
    }

    /// <summary>Foxes can wait, also for a role that fights by itself.</summary>
    static void AimAt(CGameObject? partner)
    {
        var targets = Instance.Get<LockTargetControl>()!;
        targets.SetSpecTarget(partner);
        if (partner is not null)
            targets.SetLockTarget(partner, tell: true);
        else
            targets.ClearLockTarget();
    }

    public void OnPVPResult()
    {
        UIManager.GetPanelScript<PlayerMainPanel>()?.ExitPVP([]);
        // A result can come without a fight having begun. Then the aim and the role's behaviour
        // are left alone, but the panel, the list and the names are still reset.
        if (bPVP)
        {
            AimAt(null);
            if (!HangUp)
                AIIdle(); // else it would go for the next fox
        }
        bPVP = false;
        PvpPartners.Clear();
        ObjectManager.RefreshName();
    }
}

public static partial class MessageHandler // friendly fights
{
    /// <summary>Asks somebody; both must stand where one can walk.</summary>
    public static void RequestPVP(CGameObject? target)
    {
        // The target's own body tests both places, so a target that is null or has no mDynamicUnit
        // ends in the failure text, just like bad ground does.
        if (target is { mDynamicUnit: { } body } && ObjectManager.mRole is { } role && CanStand(target.Position) && CanStand(role.Position))
        {
            // Noted before sending, as the later start message doesn't name the opponent.
            CRoleObject.MeanToFight(target.Name);
            SendPvp(C2S_InformalPVP_SubMsg.C2S_INFORMAL_PVP_SUBMSG_REQUEST, new WideStr(target.Name));
        }
        else
            SystemText.ShowNoneSystemText("PVP_Faild", 2);

        bool CanStand(Vector3 place)
        {
            // Passed by ref, so each test starts from a fresh Ground and not from what the one
            // before left in it.
            var surface = NavGridCellData.SurfaceType.Ground;
            return body.IsValidForWalk(place, ref surface, ignoreUseData: true, ignoreBlockHeight: false);
        }
    }

    public static void ReplyPVP(string name, int answer)
    {
        // Only a yes is noted; somebody refused must not become the latest partner.
        if (answer == (int)InformalPVPResponse.INFORMAL_PVP_RESPONSE_AGREE)
            CRoleObject.MeanToFight(name);
        SendPvp(C2S_InformalPVP_SubMsg.C2S_INFORMAL_PVP_SUBMSG_RESPONSE, new WideStr(name), answer);
    }

    public static void GiveUpPVP() => SendPvp(C2S_InformalPVP_SubMsg.C2S_INFORMAL_PVP_SUBMSG_GIVEUP);

    static void SendPvp(C2S_InformalPVP_SubMsg what, params Args arguments) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_INFORMAL_PVP, [(int)what, .. arguments]);

    /// <summary>
    /// The first value chooses the case and the rest is read from index 1. Unknown kinds are
    /// ignored, and so is everything that comes without a role.
    /// </summary>
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_INFORMAL_PVP)]
    public static void OnResceivePVPMsg(int id, ValueList args, object? context)
    {
        const int first = 1;
        if (ObjectManager.mRole is not { } role)
            return;
        switch ((S2C_InformalPVP_SubMsg)args.GetInt32(0, 0))
        {
            case S2C_InformalPVP_SubMsg.S2C_INFORMAL_PVP_SUBMSG_REQUEST: role.OnPVPRequest(args, first); break;
            case S2C_InformalPVP_SubMsg.S2C_INFORMAL_PVP_SUBMSG_READY_TIME: role.OnPVPReadyTime(args, first); break;
            case S2C_InformalPVP_SubMsg.S2C_INFORMAL_PVP_SUBMSG_PVP_TIME: role.OnPvpTime(args, first); break;
            case S2C_InformalPVP_SubMsg.S2C_INFORMAL_PVP_SUBMSG_PVP_RESULT: OnPVPResult(); break;
        }
    }

    public static void OnPVPResult() => ObjectManager.mRole?.OnPVPResult();
}

public partial class PlayerMainPanel // while the role fights a friend
{
    /// <param name="args">The seconds that they have.</param>
    public void EnterPVP(Args? args) => ShowTimeDownPart(args is [int seconds, ..] ? seconds : 0, static () => MessageHandler.GiveUpPVP());

    /// <summary>
    /// Also called for a result without a fight, when there may be nothing to hide; args isn't
    /// read.
    /// </summary>
    public void ExitPVP(Args? args)
    {
        HideTimeDown();
        HideQuitBtn();
    }
}

public sealed partial class InteractivePanel
{
    /// <summary>Only for somebody who is in sight.</summary>
    static void AddDuelButton(List<SystemBtnItem> buttons, string name)
    {
        // The player is looked up again on the click. If they have gone by then, RequestPVP gets
        // null and shows its failure text.
        if (Role is { bPVP: false } && GameSceneManager.GetSceneMode() == SceneMode.Normal && ObjectManager.playerObjects.GetValueOrDefault(name) is not null)
            buttons.Add(Button("Duel", _ => MessageHandler.RequestPVP(ObjectManager.playerObjects.GetValueOrDefault(name))));
    }
}
