using Vela.Client.Core;
using static Vela.Client.TextManager;

namespace Vela.Client;

public partial class PlayerMainPanel // flowers and bombs for the statues of the best, in the place of the skills
{
    const string bulletTimer = "BulletTimer";
    const int WorshipActivity = 32, WorshipPhrases = 4;

    /// <summary>Something to bring to a statue: its count of the day, and its rest after each time.</summary>
    sealed class WorshipGift(string name, string times, string most, string usedUp, Func<CRoleObject, int> used, Action<string> send)
    {
        public string Name => name;
        /// <summary>The role's property with the count.</summary>
        public string Times => times;
        /// <summary>The text that says that there is none left today.</summary>
        public string UsedUp => usedUp;
        public Action<string> Send => send;
        public string Timer => $"Worship{name}CD";
        public int Used => Role is { } role ? used(role) : 0;
        public int Limit => GameConfigManager.GetIntVal(most);
        public bool IsResting, IsEnough;
    }

    static readonly WorshipGift
        Bomb = new("Bomb", "BombTimes", "BombTime", "671", static role => role.mWorshipBombNum, MessageHandler.OnWorshipBomb),
        Flower = new("Flower", "FlowerTimes", "FlowerTime", "672", static role => role.mWorshipFlowerNum, MessageHandler.OnWorshipFlower);

    /// <summary>Its picture, too.</summary>
    const string WorshipButton = "worship_flower";

    CGameObject? worshipTarget;
    bool bWorshipOpen;

    SceneObject worshipPartForRightBottom => uiRightBottom.Get<SceneObject>("WorshipPart")!;

    public bool canWorshipBomb => MayGive(Bomb);
    public bool canWorshipFlower => MayGive(Flower);

    bool MayGive(WorshipGift gift) => !gift.IsResting && gift.IsEnough && bWorshipOpen;

    static string WorshipText(string key, params Args args) => GetString(key, StringType.CommonLocal, args);

    /// <summary>The statue at which the role stands.</summary>
    public void SetWorshipTarget(CGameObject target) => worshipTarget = target;

    /// <summary>A button brings what one may give to the place of the skills, and takes it away again.</summary>
    [Operation]
    public void OfferWorship(CGameObject target)
    {
        SetWorshipTarget(target);
        ShowInteractiveBtn(WorshipButton, false, _ =>
        {
            if (Role is { IsInFly: true } role)
                role.FlyOff(SwitchWorship);
            else
                SwitchWorship();
        }, []);
    }

    void SwitchWorship() => ForceMenuBtn(worshipPartForRightBottom.activeSelf ? RightBottomShowType.SkillPart : RightBottomShowType.WorshipPart);

    /// <summary>The role has gone on, on foot or through the air.</summary>
    public void EndWorship()
    {
        HideBtn(WorshipButton, false);
        if (worshipPartForRightBottom.activeSelf)
            ForceMenuBtn(RightBottomShowType.SkillPart);
        else if (defaultOneRBShowType == RightBottomShowType.WorshipPart)
            ResetDefaultOneRBShowType();
    }

    partial void ShowWorshipPart()
    {
        UnbindWorshipCounts(); // from one statue to the next
        BindButton(uiRightBottom.Get<Button>("BtnBomb"), () => Give(Bomb));
        BindButton(uiRightBottom.Get<Button>("BtnFlower"), () => Give(Flower));
        BindButton(uiRightBottom.Get<Button>("BtnLookInfo"), OnWorshipLook);
        var comments = uiRightBottom.Get<UIToggle>("BtnBulletScene")!;
        BindUIToggle(comments, OnWorshipBulletScreen);
        comments.SwitchToggleOn();
        BindPropManager.BindProp(Role, Bomb.Times, OnWorshipBombNumChanged, FirstCall: true);
        BindPropManager.BindProp(Role, Flower.Times, OnWorshipFlowerNumChanged, FirstCall: true);
        var open = UtilTools.ActivityIsOpen(WorshipActivity);
        RefreshWorshipBomb(0, open);
        RefreshWorshipFlower(0, open);
        worshipPartForRightBottom.SetActive(true);
    }

    partial void HideWorshipPart()
    {
        UnbindWorshipCounts();
        if (!worshipPartForRightBottom.activeSelf)
            return;
        uiRightBottom.Get<UIToggle>("BtnBulletScene")!.SwitchToggleOff();
        worshipPartForRightBottom.SetActive(false);
    }

    void UnbindWorshipCounts()
    {
        BindPropManager.UnBindProp(Role, Bomb.Times, OnWorshipBombNumChanged);
        BindPropManager.UnBindProp(Role, Flower.Times, OnWorshipFlowerNumChanged);
    }

    // Flowers and bombs

    void OnWorshipBombNumChanged(IGameSceneObject? role) => ShowGift(Bomb);
    void OnWorshipFlowerNumChanged(IGameSceneObject? role) => ShowGift(Flower);

    void Count(WorshipGift gift)
    {
        var (used, limit) = (gift.Used, gift.Limit);
        gift.IsEnough = used < limit;
        var text = $"{used}/{limit}";
        uiRightBottom.Get<Text>($"{gift.Name}NumText")!.text = gift.IsEnough ? LabelTool.GreenString(text) : LabelTool.RedString(text);
    }

    /// <param name="seconds">Until the next one; 0 leaves a rest that goes on as it is.</param>
    public void RefreshWorshipBomb(int seconds, bool open) => RefreshGift(Bomb, seconds, open);
    /// <inheritdoc cref="RefreshWorshipBomb"/>
    public void RefreshWorshipFlower(int seconds, bool open) => RefreshGift(Flower, seconds, open);

    void RefreshGift(WorshipGift gift, int seconds, bool open)
    {
        bWorshipOpen = open;
        if (open && seconds > 0)
        {
            TimerManager.AddTimerCount(gift.Timer, seconds, (left, _) => OnRest(gift, left));
            ShowRest(gift, seconds);
            return;
        }
        if (TimerManager.IsHaveTimer(gift.Timer))
            ShowGift(gift);
        else
            ShowRest(gift, 0);
    }

    /// <summary>It goes on wherever the role is, and whether or not the buttons show.</summary>
    static void OnRest(WorshipGift gift, int left)
    {
        if (left < 1)
            TimerManager.Destroy(gift.Timer);
        gift.IsResting = left >= 1;
        UIManager.GetPanelScript<PlayerMainPanel>()?.ShowRest(gift, left);
    }

    void ShowRest(WorshipGift gift, int left)
    {
        gift.IsResting = left >= 1;
        var label = uiRightBottom.Get<Text>($"{gift.Name}CoolDown")!;
        label.sceneObject.SetActive(gift.IsResting);
        label.text = left.ToString();
        ShowGift(gift);
    }

    void ShowGift(WorshipGift gift)
    {
        Count(gift);
        uiRightBottom.Get<UIImage>($"{gift.Name}Img")!.isEnabled = MayGive(gift);
    }

    void Give(WorshipGift gift)
    {
        if (worshipTarget is not { } statue)
            return;
        if (MayGive(gift))
            gift.Send(statue.mstrIdent);
        else
            SystemText.ShowNoneSystemText(WorshipText(!bWorshipOpen ? "155" : !gift.IsEnough ? gift.UsedUp : "673"), 2);
    }

    // What others write there

    void OnWorshipLook()
    {
        if (worshipTarget is { } statue)
            MessageHandler.OnWorshipLook(statue.mstrIdent);
    }

    void OnWorshipBulletScreen(bool on)
    {
        if (!on)
        {
            TimerManager.Destroy(bulletTimer);
            _praise = "";
            if (worshipTarget is { } statue)
                Plates.Alive()?.RemoveTalkInfo(statue.mstrIdent);
        }
        else if (worshipTarget is not null && !TimerManager.IsHaveTimer(bulletTimer))
            TimerManager.AddTimerRepeat(bulletTimer, 1, _ => OnBulletAction());
    }

    void OnBulletAction()
    {
        if (worshipTarget is not { } statue || !worshipPartForRightBottom.activeInHierarchy) // a timer that was just ended may fire once more
            return;
        if (Clock.Time < _praiseEnds)
            return;
        _praiseEnds = Clock.Time + SecondsOfPraise;
        var praise = GetString(Chance.Range(1, WorshipPhrases + 1), StringType.AdmireChat);
        if (praise != _praise) // nobody reads the same words twice
            Plates.Alive()?.AddTalkInfo(statue, _praise = praise, SecondsOfPraise);
    }

    const float SecondsOfPraise = 4;

    string _praise = "";
    double _praiseEnds;

    static PlayerHeadPanel? Plates => UIManager.GetPanelScript<PlayerHeadPanel>();
}
