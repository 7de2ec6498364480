/*
 * Runs the main panel's share of the guild's hall: the way out, the quiz, the hunt, the fire and
 * the dancer. OnEnterGuild binds the role's counts and callbacks and sends the role on to what it
 * came for; OnExitGuild takes all of that back at the change of scene, so whatever is bound in the
 * one needs its counterpart in the other. Clicks on the hen and the dancer send requests, and
 * changed counts of hens come back through the bound properties. The dancer's own script reports
 * to CheckGuildDanceBGM, which keeps in bStartDance which music plays.
 */
namespace Vela.Client;

public partial class PlayerMainPanel // in the hall of the role's guild
{
    const string GUILDDANCERTIMERKEY = "GuildDancerTimerKey";
    const int DancerNpc = 751005;
    const string DanceMusic = "283";
    const float SecondsToRoast = 2;

    /// <summary>Somebody dances, and the music goes with her.</summary>
    bool bStartDance;

    [SceneShape(SceneMode.GuildStation)]
    void OnEnterGuild()
    {
        GameSceneManager.mSceneChanged.AppendCalls(OnExitGuild);
        ShowTimeDownPart(0, OnClickGuildQuitBtn);
        bStartDance = false; // the scene has begun with its own music
        // A dancer may have been there before this runs. As the field is false by now, finding one
        // starts her music again, and finding none changes nothing.
        CheckGuildDanceBGM(ObjectManager.mObjects.Values.Any(static o => o is CNpcObject { mNpcInfo.NpcType: CNpcObject.Dancer }));
        if (Role is not { } role)
            return;
        // Both counts decide which button the fire shows, so a change of either must draw it
        // again.
        foreach (var count in (ReadOnlySpan<string>)["BBQChickTimes", "DailyBBQChickTimes"])
            BindPropManager.BindProp(role, count, OnBBQTimeChange, FirstCall: true);
        role.guildRaidStateCallback.AppendCalls(OnGuildRaidStateChange);
        role.guildRaidCountCallback.AppendCalls(CheckRaidState);
        // Uses up the mode that OnClickEnterStationBtn left, so a later entry without one doesn't
        // lead to the same place.
        role.CheckStationFindRoad();
        role.AddGuildQuizCheck();
        // A hunt that began before the role came in won't announce its start again, so its state
        // is asked here.
        if (role.BStartGuildRaid)
            OnEnterGuildRaid(role.GuildRaidCount);
    }

    void OnExitGuild(Args? args)
    {
        // Takes itself off, or it would also run at changes of scene that have nothing to do with
        // the hall.
        GameSceneManager.mSceneChanged.RemoveCalls(OnExitGuild);
        QuizPanel.DestroyQuizPanel();
        CRoleObject.LeaveGuildQuiz();
        OnExitGuildRaid();
        HideTimeDown();
        HideBtn(NpcBtnKey_Chick, true);
        HideBtn(NpcBtnKey_EatChick, true);
        // The steps above need no role and run even when it is gone; only the unbinding needs the
        // object that was bound.
        if (Role is { } role)
        {
            role.guildRaidStateCallback.RemoveCalls(OnGuildRaidStateChange);
            role.guildRaidCountCallback.RemoveCalls(CheckRaidState);
            foreach (var count in (ReadOnlySpan<string>)["BBQChickTimes", "DailyBBQChickTimes"])
                BindPropManager.UnBindProp(role, count, OnBBQTimeChange);
        }
        TimerManager.Destroy(GUILDDANCERTIMERKEY);
    }

    static void OnClickGuildQuitBtn() => MessageHandler.OnLogicLeaveGuildStation();

    // The quiz

    public void ShowGuildQuiz() => TakePartInQuiz(true);
    public void HideGuildQuiz() => TakePartInQuiz(false);

    static void TakePartInQuiz(bool does)
    {
        // Setting this is enough: its setter calls CheckGuildQuiz, which shows the question or the
        // countdown, or hides both.
        if (Role is { } role)
            role.BInGuildQuiz = does;
    }

    // The hunt

    void OnEnterGuildRaid(int count)
    {
        // A tab that is there stays untouched; the count matters only for one that is opened now.
        if (GetSpecialTabScript<UnionRaidPanel>() is null)
            OpenSpecialTab(SpecialTab.UnionRaidPanel, [count]);
    }

    void OnExitGuildRaid()
    {
        // Another special tab may have taken the place meanwhile, and that one must stay.
        if (curShowTab == SpecialTab.UnionRaidPanel)
            CloseSpecialTab(SpecialTab.UnionRaidPanel);
    }

    void CheckRaidState(Args? args)
    {
        // A count alone is reason enough to open the tab, also when no start was heard.
        if (args is [int count, ..])
            OnEnterGuildRaid(count);
    }

    void OnGuildRaidStateChange(Args? args)
    {
        if (args is [true, ..])
            OpenSpecialTab(SpecialTab.UnionRaidPanel, [0]); // anew, also where nobody has told the end of the last one
        else
            OnExitGuildRaid();
    }

    // The fire

    void OnBBQTimeChange(IGameSceneObject? role) => ShowInteractiveBtn(NpcBtnKey_Chick, false, null, null);

    /// <summary>None when the role has had enough for today.</summary>
    static string GetChickSpriteName() => Role is not { } role || role.DailyBBQChickTimes >= GameConfigManager.GetIntVal("DailyBBQChickTimes") ? ""
        : role.BBQChickTimes < 1 ? NpcBtnKey_Chick : NpcBtnKey_EatChick;

    /// <summary>
    /// With a limit of 3 for the day: 3 had gives no button; 2 had gives NpcBtnKey_Chick while no
    /// hen is done, and NpcBtnKey_EatChick once one is.
    /// </summary>
    partial void FindChickSprite(ref string sprite) => sprite = GetChickSpriteName();

    partial void OnClickChickBtn()
    {
        if (Role is not { } role)
            return;
        // A hen that is done gets eaten at once; only roasting a new one needs the item, the
        // question and the wait.
        if (role.BBQChickTimes >= 1)
        {
            MessageHandler.OnLogicGuildDineChick();
            return;
        }
        var hen = GameConfigManager.GetStrVal("GuildChickItem");
        if (role.GetItemCountByItemId(hen) < 1)
            Instance.Get<ShowTip>()!.ShowItemTip(UtilsItem.GetItemInfo(hen, 0), ShowTip.OpenType.None);
        else
            SystemPrompt.ShowMsgBox(Local("167"), Local("166"), PromptType.Style.CANCEL_OK, _ => StartSlider(NpcBtnKey_Chick, SecondsToRoast, static _ =>
            {
                // Looked up only now, since the item can be gone after the question and the two
                // seconds; then nothing is sent.
                if (Role?.GetFirstUIDByItemId(GameConfigManager.GetStrVal("GuildChickItem")) is { } first)
                    MessageHandler.OnLogicUseItem(first, 1);
            }, null), sureText: "573");
    }

    // The dancer

    partial void OnClickDancerBtn()
    {
        if (ObjectManager.FindCNpcObjectByNpcID(DancerNpc) is not { } dancer)
            return;
        var rewards = dancer.AwardNum;
        // The text names the rewards so far and ten times that number: 3 rewards give 3 and 30.
        SystemPrompt.ShowMsgBox(Local("165"), Local("164", rewards, rewards * 10), PromptType.Style.CANCEL_OK, static _ =>
        {
            // The money is checked at the OK and not before the question. Without a role the
            // result is null, which isn't true, so nothing is sent.
            if (Role?.HaveEnoughMoney(MoneyRecordData.CapitalType.CAPITAL_GOLD, GameConfigManager.GetIntVal("GuildDanceCost"), jumpTo: true, completeCallBack: null, showTip: true) == true)
                MessageHandler.OnLogicGuildDineDance();
        }, sureText: "573");
    }

    /// <param name="dancing">Somebody who dances has come; false: has gone.</param>
    public void CheckGuildDanceBGM(bool dancing)
    {
        // The entry and the dancer's script can both report the same dancer; the second report
        // must not start the music over.
        if (bStartDance == dancing)
            return;
        bStartDance = dancing;
        if (dancing)
            Instance.Get<SoundControl>()?.PlayMusicBg(DanceMusic);
        else
            GameSceneManager.PlayBgSound(true);
    }
}

public partial class CNpcObject
{
    /// <summary>How often guests have rewarded her.</summary>
    public int AwardNum => ReadInt("AwardNum");

    internal const int Dancer = 211;

    [NpcScript(NpcScriptAttribute.Any)]
    Action? DanceToMusic(NpcTpl info)
    {
        // The script is asked about npcs of any kind, so all but dancers are turned away here.
        if (info.NpcType != Dancer)
            return null;
        UIManager.GetPanelScript<PlayerMainPanel>()?.CheckGuildDanceBGM(true);
        // What is returned is the counterpart for when she goes. It looks the panel up again, as
        // the one from her coming may no longer be there.
        return static () => UIManager.GetPanelScript<PlayerMainPanel>()?.CheckGuildDanceBGM(false);
    }
}
