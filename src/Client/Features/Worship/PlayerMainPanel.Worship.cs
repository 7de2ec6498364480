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

    CGameObject? worshipTarget;
    bool bWorshipOpen, _isAtStatue;

    SceneObject worshipPartForRightBottom => uiRightBottom.Get<SceneObject>("WorshipPart")!;

    public bool canWorshipBomb => MayGive(Bomb);
    public bool canWorshipFlower => MayGive(Flower);

    bool MayGive(WorshipGift gift) => !gift.IsResting && gift.IsEnough && bWorshipOpen;

    /// <summary>The statue at which the role stands.</summary>
    public void SetWorshipTarget(CGameObject target) => worshipTarget = target;

    /// <summary>The role has come to a statue.</summary>
    [Operation]
    public void OfferWorship(CGameObject target)
    {
        var isAnother = worshipTarget != target;
        SetWorshipTarget(target);
        _isAtStatue = true;
        if (isAnother && worshipPartForRightBottom.activeSelf)
            ForceMenuBtn(RightBottomShowType.WorshipPart); // from one statue to the next
        else
            RefreshWorship();
    }

    /// <summary>The role has gone on, on foot or through the air.</summary>
    public void EndWorship()
    {
        _isAtStatue = false;
        RefreshWorship();
    }

    /// <summary>Whoever fights needs the skills, and whoever flies the keys for that.</summary>
    internal void RefreshWorship()
    {
        var place = _isAtStatue && Role is { IsInFight: false } ? RightBottomShowType.WorshipPart : RightBottomShowType.SkillPart;
        if (defaultOneRBShowType == place || place == RightBottomShowType.SkillPart && defaultOneRBShowType != RightBottomShowType.WorshipPart)
            return;
        if (Role is { IsInFly: true })
            defaultOneRBShowType = place;
        else
            ForceMenuBtn(place);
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
        uiRightBottom.Write($"{gift.Name}NumText", gift.IsEnough ? LabelTool.GreenString(text) : LabelTool.RedString(text));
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
            TimerManager.CountDown(gift.Timer, seconds, left => OnRest(gift, left));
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
        if (!bWorshipOpen && UtilTools.ActivityIsOpen(WorshipActivity)) // its hour has come since
            foreach (var any in (ReadOnlySpan<WorshipGift>)[Bomb, Flower])
                RefreshGift(any, 0, open: true);
        if (MayGive(gift))
            gift.Send(statue.mstrIdent);
        else
            SystemText.ShowNoneSystemText(!bWorshipOpen ? "155" : !gift.IsEnough ? gift.UsedUp : "673", 2);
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
            SystemText.StopBarrage();
        }
        else if (worshipTarget is not null && !TimerManager.IsHaveTimer(bulletTimer))
            TimerManager.AddTimerRepeat(bulletTimer, 1, _ => OnBulletAction());
    }

    void OnBulletAction()
    {
        if (worshipTarget is { } statue && worshipPartForRightBottom.activeInHierarchy) // a timer that was just ended may fire once more
            SystemText.ShowBarrage(Local("667", LabelTool.GreenString(statue.Name), GetString(Chance.Range(1, WorshipPhrases + 1), StringType.AdmireChat)), bRandomSpeed: true);
    }
}
