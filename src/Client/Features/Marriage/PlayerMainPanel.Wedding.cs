/*
 * Shows weddings on the main screen: a button while a proposal waits, another with a countdown
 * while a party goes on, and at the party itself the heat bar and the buttons for host or guest.
 * The facts live on Role; the methods here copy them into controls that InitWedding has to fetch
 * first. ShowMarriageSigns restores both timed signs from the seconds the role still counts.
 * OpenWedding and CloseWedding, like ShowMarryPart and HideMarryPart, are pairs that add and
 * remove listeners on the role, so each opening needs its closing.
 */
namespace Vela.Client;

public partial class PlayerMainPanel // weddings: the question whether one would, the way there, and the party itself
{
    const string MarriedApplyTimer = "MarriedApplyTimer", WeddingTimer = "WeddingBtn", WeddingButton = "btn_Wedding";
    const int Tasted = 160022;

    SceneObject root_Wedding = null!, btnMarry = null!;
    UISlider slider_WeddingHot = null!;
    Text txt_PartyHot = null!;
    /// <summary>
    /// Null until ShowMarryPart fetches it, which is why ShowRedPoint allows for its absence.
    /// </summary>
    SceneObject? redPoint;

    SceneObject weddingPartForRightBottom => uiRightBottom.Get<SceneObject>("weddingPartForRightBottom")!;

    partial void InitWedding()
    {
        (root_Wedding, btnMarry) = (uiTopMiddle.Get<SceneObject>("root_Wedding")!, uiMiddleBottom.Get<SceneObject>("Btn_Marry")!);
        (slider_WeddingHot, txt_PartyHot) = (uiTopMiddle.Get<UISlider>("slider_WeddingHot")!, uiTopMiddle.Get<Text>("txt_PartyHot")!);
        BindButton(uiTopMiddle.Get<Button>("BtnHotRank"), static () => UIManager.CreatePanel<HotRankPanel>());
        BindButton(uiMiddleBottom.Get<Button>("Btn_Marry"), static () => UIManager.CreatePanel<MarriedSpeakPanel>());
        slider_WeddingHot.value = .01f;
        root_Wedding.SetActive(false);
        btnMarry.SetActive(false);
    }

    /// <summary>Each scene begins without these signs, but a question stays asked, and a party goes on.</summary>
    partial void ShowMarriageSigns() => UtilTools.WhenTimeIsKnown(ShowMarriageSigns);

    void ShowMarriageSigns(Args? args)
    {
        // Takes itself off CorrectionTime, so that a later correction of the clock doesn't set
        // both signs again.
        UtilTools.CorrectionTime.RemoveCalls(ShowMarriageSigns);
        // Without a role, or with nothing pending, both calls get 0 seconds, which hides the
        // signs.
        ShowMarriedInfo(Role?.MarriedApplySeconds ?? 0);
        OnStartWedding(Role?.weddingPartyParam?.SecondsLeft ?? 0);
    }

    /// <summary>Somebody waits for an answer, for so many seconds.</summary>
    public void ShowMarriedInfo(int seconds)
    {
        // The earlier timer goes first, even for 0 seconds, so that what is left of an old
        // question can't hide the button of a newer one.
        TimerManager.Destroy(MarriedApplyTimer);
        btnMarry.SetActive(seconds > 0);
        // The button may be destroyed before the time is up, hence Alive().
        if (seconds > 0)
            TimerManager.AddTimer(MarriedApplyTimer, seconds, _ => btnMarry.Alive()?.SetActive(false));
    }

    /// <summary>Whether somebody of a level hears of weddings.</summary>
    internal static bool IsOldForWeddings(int? level) => ActivateFunctionData.GetTplByFuncID("86") is { } row && level >= row.Value;

    /// <summary>A wedding goes on, for so many seconds.</summary>
    public void OnStartWedding(int seconds)
    {
        // For a player below the level, or with no role or no table row, a running wedding is
        // treated as none. If the row says 30, level 29 gets 0 seconds and level 30 keeps them.
        if (!IsOldForWeddings(Role?.mLevel))
            seconds = 0;
        HudButtons.SetOccasion(WeddingButton, seconds > 0);
        // The countdown writes what is left and takes the button away itself at 0, without waiting
        // for a message from the server.
        TimerManager.CountDown(WeddingTimer, seconds, left =>
        {
            uiRightTop.Write("txt_Wedding", UtilTools.ConvertSecs(left));
            if (left == 0)
                HudButtons.SetOccasion(WeddingButton, false);
        });
    }

    internal void ClosePush() => msgPush.Alive()?.Hide();

    // The party

    [SceneShape(SceneMode.WeddingPartyScene)]
    void OnEnterWedding() => Role?.OnEnterWedding();

    /// <summary>
    /// The event tells only of later changes, so the present heat is drawn by hand before
    /// listening.
    /// </summary>
    public void OpenWedding()
    {
        root_Wedding.SetActive(true);
        RefreshHeat(null);
        Role?.OnPartyHotChange.AppendCalls(RefreshHeat);
    }

    /// <summary>
    /// Undoes OpenWedding; without the removal the role would go on calling RefreshHeat after the
    /// party.
    /// </summary>
    public void CloseWedding()
    {
        root_Wedding.SetActive(false);
        Role?.OnPartyHotChange.RemoveCalls(RefreshHeat);
    }

    void RefreshHeat(Args? args)
    {
        if (Role is not { } role)
            return;
        txt_PartyHot.text = $"{role.curPartyHot}/{role.totalPartyHot}";
        // The cast comes before the division, as two ints would give 0 for nearly all of the way:
        // 30 of 120 is .25. A goal of 0 would divide by zero, so the bar is empty then.
        slider_WeddingHot.value = role.totalPartyHot > 0 ? (float)role.curPartyHot / role.totalPartyHot : 0;
    }

    partial void OnClickFeastBtn()
    {
        // OnRequestEat checks MayEat again, so this call sends nothing and only shows the text.
        // One who may eat kneels first, and the request goes out from the callback given to Kneel.
        if (Role?.MayEat != true)
            MessageHandler.OnRequestEat(); // tells why not
        else
            Role.Kneel(NpcBtnKey_Feast, GameConfigManager.GetIntVal(NpcBtnKey_Feast), static _ =>
            {
                SystemText.ShowNoneSystemText(Tasted, null);
                MessageHandler.OnRequestEat();
            }, null);
    }

    // In the place of the skills

    partial void ShowMarryPart()
    {
        if (Role is not { } role)
            return;
        var names = uiRightBottom;
        weddingPartForRightBottom.SetActive(true);
        BindButton(names.Get<Button>("btn_Ceremony"), () =>
        {
            // Checked at the click, not when the button is bound, since the state may have changed
            // and a film may have begun in between.
            if (Role is { ceremonyState: 0 } && !IsFilmPlaying)
                MessageHandler.OnRequestCeremony();
        });
        BindButton(names.Get<Button>("btn_Dancer"), static () => UIManager.CreatePanel<DanceGirlPanel>());
        BindButton(names.Get<Button>("btn_WeddingShop"), static () => UIManager.CreatePanel<ShopPanel>(true, [ShopEnum.MarryShop]));
        BindButton(names.Get<Button>("btn_Guest"), static () => UIManager.CreatePanel<GuestPanel>());
        BindButton(names.Get<Button>("btn_Replay"), () =>
        {
            // With the film's data on the role it is played from there, otherwise the server is
            // asked for it. WeddingPartyPanel clears that data when it is left.
            if (Role?.weddingPartyRoleInfo is null)
                MessageHandler.OnRequestReplayWeddingCG();
            else if (!IsFilmPlaying)
                Role.ShowCeremony();
        });
        redPoint = names.Get<SceneObject>("redPoint");
        // HideMarryPart removes these same three; a listener added here must be removed there.
        role.OnCeremonyStateChange.AppendCalls(RefreshWeddingButtons);
        role.OnPartyRoleChange.AppendCalls(RefreshWeddingButtons);
        role.OnGuestListChange.AppendCalls(RefreshWeddingRedPoint);
        RefreshWeddingButtons(null);
        // Asked last, when RefreshWeddingRedPoint already listens for the guest list.
        MessageHandler.OnLogicQueryMarriedInviation();
    }

    /// <summary>
    /// Without a SequenceControl nothing counts as playing.
    /// </summary>
    static bool IsFilmPlaying => Instance.Get<SequenceControl>()?.isTotlePlaying == true;

    partial void HideMarryPart()
    {
        // The role may be gone by now, and RefreshWeddingRedPoint may have removed itself already.
        Role?.OnCeremonyStateChange.RemoveCalls(RefreshWeddingButtons);
        Role?.OnPartyRoleChange.RemoveCalls(RefreshWeddingButtons);
        Role?.OnGuestListChange.RemoveCalls(RefreshWeddingRedPoint);
        weddingPartForRightBottom.SetActive(false);
    }

    void RefreshWeddingButtons(Args? args)
    {
        if (Role is not { } role)
            return;
        // Party role 1 is the host, ceremony state 1 means held. A host sees the ceremony, guest
        // and dancer buttons before the ceremony, and replay in place of ceremony after it. Others
        // see only replay, whatever the state.
        var (isHost, isHeld) = (role.partyRole == 1, role.ceremonyState == 1);
        uiRightBottom.Write("txt_Ceremony", Local("SayYesTo", role.PartnerName));
        foreach (var (button, shown) in (ReadOnlySpan<(string, bool)>)[("btn_Ceremony", isHost && !isHeld), ("effect_Ceremon", isHost && !isHeld), ("btn_Guest", isHost), ("btn_Dancer", isHost), ("btn_Replay", !isHost || isHeld)])
            uiRightBottom.Show(button, shown);
    }

    /// <summary>Only the first list counts: later ones come with a sign of their own.</summary>
    void RefreshWeddingRedPoint(Args? args)
    {
        Role?.OnGuestListChange.RemoveCalls(RefreshWeddingRedPoint);
        // Only a list with at least one name shows the sign; an empty one, or other arguments,
        // hides it.
        ShowRedPoint(args is [List<string> { Count: > 0 }, ..]);
    }

    /// <summary>Somebody would like to come.</summary>
    public void ShowRedPoint(bool shown) => redPoint.Alive()?.SetActive(shown);
}
