/*
 * Keeps what the role knows of a wedding and drives the main panel through it: the notice that one
 * begins, the garden with its countdown, the ceremony film, fireworks and baskets of candy. The
 * handlers of the party's state store the new value first and then call a delegate without
 * arguments, so listeners read the properties. The last notice and the candy checks are static and
 * so are still there for a later role object. OnEnterWedding registers the clean-up that the next
 * scene change runs. An NPC registers its basket with the role and hands back the action that
 * removes it.
 */
using System.Globalization;

namespace Vela.Client;

public enum WeddingPartyFireworkType { WEDDING_PARTY_FIREWORK_TYPE_SMALL = 1, WEDDING_PARTY_FIREWORK_TYPE_BIG = 2 }
public enum WeddingPartyDancerType { WEDDING_PARTY_DANCER_TYPE_LOW = 1, WEDDING_PARTY_DANCER_TYPE_MIDDLE = 2, WEDDING_PARTY_DANCER_TYPE_HIGH = 3 }

/// <summary>A wedding in the ranking of the merriest.</summary>
public sealed class HotRankInfo
{
    public int rank;
    /// <summary>Who gave it.</summary>
    public string name = "";
    public int hot, job, sex, level;
}

public partial class CRoleObject // at a wedding
{
    /// <summary>A wedding that has begun.</summary>
    public sealed class WeddingPartyParam
    {
        public string name1 = "", name2 = "";
        public int weddingType;
        /// <summary>Seconds since 1970.</summary>
        public long weddingStartTime;

        /// <summary>
        /// Doesn't go below 0: with a start at 1000 and a party of 600 seconds, 1200 gives 400 and
        /// 1700 gives 0.
        /// </summary>
        public int SecondsLeft => (int)Math.Max(weddingStartTime + MarriageRules.PartySeconds - UtilTools.GetTotleSeconds(), 0);
    }

    /// <summary>The two whose ceremony was shown.</summary>
    public sealed class WeddingPartyRoleInfo
    {
        public string id = "", name0 = "", name1 = "";
        public int job0, sex0, job1, sex1;
    }

    const int BigFirework = 32469, SmallFirework = 32470, BigFireworkLight = 32475, FireworkSound = 287;
    const float NearBasket = 5;

    /// <summary>The last notice, and who got it: it outlasts a journey.</summary>
    static (string Role, WeddingPartyParam? Wedding) _wedding = ("", null);
    /// <summary>
    /// A moment on Clock.RealTime, from which partyCD is worked out at each read. With an end at
    /// 100 and a clock of 97.4, the 2.6 seconds left are rounded up to 3.
    /// </summary>
    double _partyEnds;

    /// <summary>
    /// A notice that another character got on the same client gives null.
    /// </summary>
    public WeddingPartyParam? weddingPartyParam => _wedding.Role == mstrUid ? _wedding.Wedding : null;
    public WeddingPartyRoleInfo? weddingPartyRoleInfo { get; set; }

    /// <summary>1 for the two, 0 for guests.</summary>
    public int partyRole { get; private set; }
    /// <summary>1 once it was held.</summary>
    public int ceremonyState { get; private set; }
    public int totalEatTimes { get; private set; }
    public int curEatTimes { get; private set; }
    /// <summary>What the role has learned here.</summary>
    public long totalPartyExp { get; private set; }
    /// <summary>How often there were baskets, up to 3.</summary>
    public int candyState { get; private set; }
    public int totalPartyHot { get; private set; }
    public int curPartyHot { get; private set; }
    /// <summary>Seconds that are left.</summary>
    public int partyCD => Math.Max((int)Math.Ceiling(_partyEnds - Clock.RealTime), 0);

    public UserDelegate OnPartyRoleChange { get; } = new();
    public UserDelegate OnCeremonyStateChange { get; } = new();
    public UserDelegate OnEatTimesChange { get; } = new();
    public UserDelegate OnPartyExpChange { get; } = new();
    public UserDelegate OnCandyStateChange { get; } = new();
    public UserDelegate OnPartyHotChange { get; } = new();
    public UserDelegate OnPartyCDChange { get; } = new();
    /// <summary>Gets a list of <see cref="HotRankInfo"/>.</summary>
    public UserDelegate onGetHotRankInfo { get; } = new();

    /// <summary>
    /// The assignment is an argument, so the property is set before Tell calls the listeners, here
    /// and in the handlers below.
    /// </summary>
    internal void OnPartyRoleChanged(int role) => Tell(OnPartyRoleChange, partyRole = role);
    internal void OnEatTimesChanged(int total, int eaten) => Tell(OnEatTimesChange, (totalEatTimes, curEatTimes) = (total, eaten));
    internal void OnPartyExpChanged(long exp) => Tell(OnPartyExpChange, totalPartyExp = exp);
    internal void OnCeremonyStateChanged(int state) => Tell(OnCeremonyStateChange, ceremonyState = state);
    internal void OnCandyStateChanged(int state) => Tell(OnCandyStateChange, candyState = state);
    internal void OnPartyHotChanged(int goal, int heat) => Tell(OnPartyHotChange, (totalPartyHot, curPartyHot) = (goal, heat));
    internal void OnPartyCDChanged(int seconds) => Tell(OnPartyCDChange, _partyEnds = Clock.RealTime + seconds);
    internal void GetHotRankInfo(List<HotRankInfo> ranking) => onGetHotRankInfo.ExecuteCalls([ranking]);

    /// <param name="changed">What has just been set.</param>
    static void Tell<T>(UserDelegate listeners, T changed) => listeners.ExecuteCalls([]);

    // One begins

    internal void OnStartWedding(ValueList args, int index)
    {
        // The reader moves on with each call, so the initializers have to stay in the order of the
        // message: both names, the type, the start.
        var rows = new ValueReader(args, index);
        _wedding = (mstrUid, new() { name1 = rows.WideText(), name2 = rows.WideText(), weddingType = rows.Int(), weddingStartTime = rows.Long() });
        // SecondsLeft needs the server's time, which may not be known yet.
        UtilTools.WhenTimeIsKnown(ShowWeddingTips);
    }

    void ShowWeddingTips(Args? args)
    {
        // Taken off before any return, so that a later correction of the time doesn't show the
        // tips again.
        UtilTools.CorrectionTime.RemoveCalls(ShowWeddingTips);
        if (mPlayerMainPanel.Alive() is not { } main || weddingPartyParam is not { SecondsLeft: > 0 and var left })
            return;
        main.OnWeddingStarted(left);
        main.OnStartWedding(left);
    }

    // The garden

    /// <summary>The role has come to a wedding.</summary>
    public void OnEnterWedding()
    {
        // Stands before the check of the panel, so that leaving is handled even if the panel is
        // missing now.
        GameSceneManager.mSceneChanged.AppendCalls(OnExitWeddingScene);
        if (mPlayerMainPanel.Alive() is not { } main)
            return;
        main.OpenSpecialTab(main.oriShowTab = PlayerMainPanel.SpecialTab.WeddingPanel);
        main.OpenWedding();
        main.ForceMenuBtn(PlayerMainPanel.RightBottomShowType.MarryPart);
        // The countdown may arrive after the scene. Without one, the first OnPartyCDChange starts
        // the display, and ShowWeddingPartyCD then takes itself off again.
        if (partyCD != 0)
            ShowWeddingPartyCD(null);
        else
            OnPartyCDChange.AppendCalls(ShowWeddingPartyCD);
    }

    void ShowWeddingPartyCD(Args? args)
    {
        OnPartyCDChange.RemoveCalls(ShowWeddingPartyCD);
        // The callbacks capture nothing and look up role and panel when the player answers, as
        // both may have changed by then. The request to leave goes out even without a panel.
        mPlayerMainPanel.Alive()?.ShowTimeDownPart(partyCD, static () => AskToLeave(static () =>
        {
            if (ObjectManager.mRole?.mPlayerMainPanel.Alive() is { } main)
            {
                main.CloseWedding();
                main.ForceMenuBtn(PlayerMainPanel.RightBottomShowType.SkillPart);
            }
            MessageHandler.OnRequestLeaveWedding();
        }));
    }

    /// <summary>The next scene is there already, and its own role: nothing here asks where that is.</summary>
    void OnExitWeddingScene(Args? args)
    {
        GameSceneManager.mSceneChanged.RemoveCalls(OnExitWeddingScene);
        if (mPlayerMainPanel.Alive() is not { } main)
            return;
        // OnEnterWedding had set this to the wedding tab, so it is cleared before the restore.
        main.oriShowTab = PlayerMainPanel.SpecialTab.NULL;
        main.RestoreOriSpecialTab();
        main.CloseWedding();
        main.HideTimeDown();
        main.ForceMenuBtn(PlayerMainPanel.RightBottomShowType.SkillPart);
    }

    // The ceremony

    internal void OnInviteCeremony(string name) => Notices.Ask(NoticeKind.Asked, () => SystemPrompt.ShowMsgBox("", Local("685", name), PromptType.Style.CANCEL_OK,
        static _ => MessageHandler.OnResponseCeremony(1), funCancel: static _ => MessageHandler.OnResponseCeremony(0), sureText: "573", cancelText: "CeremonyLater"), () => ObjectManager.mRole is { ceremonyState: 0 });

    internal void OnPlayCeremony(string id, List<CeremonyCGPlayerParam> partners)
    {
        // Fewer than two partners show nothing; further ones are ignored.
        if (partners is not [var one, var other, ..])
            return;
        weddingPartyRoleInfo = new() { id = id, name0 = one.name, job0 = one.job, sex0 = one.sex, name1 = other.name, job1 = other.job, sex1 = other.sex };
        ShowCeremony();
    }

    /// <summary>Shows the film of the two, as their sexes want it.</summary>
    internal void ShowCeremony()
    {
        // Equal sexes choose 3, different ones 4; then come job and sex of each partner, in the
        // order of the list. Without a stored couple nothing is shown.
        const int ofOneSex = 3, ofBoth = 4;
        if (weddingPartyRoleInfo is { } two)
            Instance.Get<SequenceControl>()?.StartCG(SequenceControl.CGMode.MarriedCG, [two.sex0 == two.sex1 ? ofOneSex : ofBoth, two.job0, two.sex0, two.job1, two.sex1]);
    }

    // Fireworks

    internal void OnPlayFirework(int type)
    {
        var effects = Instance.Get<DEffectControl>()!;
        // A number outside the enum leaves by the default case, before the sound.
        switch ((WeddingPartyFireworkType)type)
        {
            case WeddingPartyFireworkType.WEDDING_PARTY_FIREWORK_TYPE_BIG:
                effects.CreateEffect(BigFirework, GetRankVector(), hasWeight: true, null);
                effects.CreateEffect(BigFireworkLight, Vector3.Zero, hasWeight: true, null);
                break;
            case WeddingPartyFireworkType.WEDDING_PARTY_FIREWORK_TYPE_SMALL:
                effects.CreateEffect(SmallFirework, GetRankVector(), hasWeight: true, null);
                break;
            default:
                return;
        }
        SoundControl.PlayUIAudio(FireworkSound);
    }

    static Vector3 GetRankVector() => FireworkPlace(GameConfigManager.GetStrVal("FireworkPos"), static count => Chance.Range(0, count));

    /// <summary>One of the places in a list such as "1,20,3;4,20,6;": the last entry is never used.</summary>
    /// <param name="choose">Gets how many there are to choose from.</param>
    internal static Vector3 FireworkPlace(string places, Func<int, int> choose)
    {
        // The text "1,20,3;4,20,6;" splits into three, the last one empty, so choose gets 2 and
        // has to return 0 or 1. Without the closing ';' the second place is left out of the
        // choice, and a text without any ';' uses its only entry. An entry that isn't three parts
        // gives zero, and a part that isn't a number throws.
        var all = places.Split(';');
        return all[all.Length > 1 ? choose(all.Length - 1) : 0].Split(',') is [var x, var y, var z] ? new(Number(x), Number(y), Number(z)) : Vector3.Zero;

        static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);
    }

    // What there is to eat

    internal bool MayEat => curEatTimes < totalEatTimes;

    /// <summary>Where the role notices a basket of candy, by the basket's ident.</summary>
    static readonly Dictionary<string, CheckPos> weddingCandyChecks = [];

    public void AddWeddingCandyChecks(string ident, Vector3 position, ObjectID basket)
    {
        if (GameSceneManager.GetSceneMode() != SceneMode.WeddingPartyScene)
            return;
        // Both the dictionary and CheckPosManager hold a check, so the old one must leave both;
        // otherwise it would still report its old place.
        if (weddingCandyChecks.Remove(ident, out var before)) // it lies elsewhere now
            CheckPosManager.Remove(before);
        // The basket travels as the first object of the check, where OnCandyGathered looks for it.
        weddingCandyChecks[ident] = new(OnGround(position), OnCandyNear, NearBasket, [basket]);
        CheckPosManager.Add(weddingCandyChecks[ident]);
    }

    public void RemoveWeddingCandyCheck(string ident)
    {
        if (weddingCandyChecks.Remove(ident, out var check))
            CheckPosManager.Remove(check);
        // Asked after the removal, so that the basket that is gone can't be offered again.
        OfferNextCandy();
    }

    void OnCandyNear(CheckPos check)
    {
        if (mPlayerMainPanel.Alive() is not { } main)
            return;
        // Seconds and check are passed in the order that StartCandyGather matches; other arguments
        // make it do nothing.
        if (check.isEnter)
            main.ShowInteractiveBtn(PlayerMainPanel.NpcBtnKey_Candy, false, StartCandyGather, [GameConfigManager.GetIntVal(PlayerMainPanel.NpcBtnKey_Candy), check]);
        else
            OfferNextCandy();
    }

    /// <summary>The button goes, unless another basket is as near.</summary>
    void OfferNextCandy()
    {
        // Only a check with isEnter set is passed on, so OnCandyNear shows the button and doesn't
        // come back here.
        if (weddingCandyChecks.Values.FirstOrDefault(static check => check.isEnter) is { } other)
            OnCandyNear(other);
        else
            mPlayerMainPanel.Alive()?.HideBtn(PlayerMainPanel.NpcBtnKey_Candy, false);
    }

    void StartCandyGather(Args? args)
    {
        if (args is [int seconds, CheckPos check])
            Kneel(PlayerMainPanel.NpcBtnKey_Candy, seconds, OnCandyGathered, [check]);
    }

    void OnCandyGathered(Args? args)
    {
        if (args is [CheckPos { objects: [ObjectID basket, ..] }])
            MessageHandler.OnRequestPickCandy(basket);
        mPlayerMainPanel.Alive()?.HideBtn(PlayerMainPanel.NpcBtnKey_Candy, false);
    }
}

public partial class CNpcObject
{
    [NpcScript(ObjPropDefine.SnatchsugarNpc)]
    Action? OfferCandy(NpcTpl info)
    {
        // Without a data object no check is added, but the returned action can still run: it
        // removes by ident and ignores an unknown one.
        if (mDataObject is { } data)
            ObjectManager.mRole?.AddWeddingCandyChecks(mstrIdent, Position, data.GetObjId());
        return () => ObjectManager.mRole?.RemoveWeddingCandyCheck(mstrIdent);
    }
}
