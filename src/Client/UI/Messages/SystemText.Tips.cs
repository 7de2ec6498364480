namespace Vela.Client;

public enum ArtTipType { Upgrade = 0, OPAction = 1, ChaosBattle = 2 }

public partial class SystemText // large tips, tips at the sides, and changes of the role's properties
{
    const string ArtTimer = "ArtFontTipTimerKey", SideTimer = "SystemTextExpShowTimerKey";
    const string RightPool = "Prefab_SystemRightTip", LeftPool = "Prefab_SystemLeftTip", RisePool = "Prefab_SysPropAdd", FallPool = "Prefab_SysPropSub";
    const float ArtSeconds = 1, PortraitSeconds = 10, SideInterval = .1f, SideSeconds = .6f, SideLine = 26;
    /// <summary>What one gets is read for so long, or a little less when more comes.</summary>
    const float GainSeconds = 2.4f, GainLeast = .6f, GainLine = 28, GainFade = .3f;
    const int MostGains = 3;
    const float PropWait = .5f, PropWaitMore = .2f, PropFade = 1, PropDrift = 100;

    static readonly Vector2 SideWay = new(-20, 90);
    static readonly Vector3 LeftTipsPlace = new(-300, -146, 0), LeftTipsInCopy = new(-500, -100, 0);

    readonly SceneObject[] _artRoots = new SceneObject[3];
    readonly Text[] _artTexts = new Text[3];
    UIImage _portrait = null!;

    readonly Queue<(string value, bool bRight)> queueExpAdd = [];
    readonly List<UIRect> expAddGo = [];
    /// <summary>On a high screen the ways up and away stand there.</summary>
    static readonly Vector2 BelowWays = new(0, -68);
    /// <summary>Beside the bag: the menu's first row begins right below it.</summary>
    static readonly Vector2 AboveMenu = new(-162, 92);
    /// <summary>Of a warning, while somebody says a sentence where it stands.</summary>
    static readonly Vector2 BelowTip = new(16, -72);
    Vector2 _gainsPlace, _warningPlace;
    SceneObject downTipGoR = null!, downTipGoL = null!, propBaseAdd = null!, propBaseSub = null!;
    Transform downTipParentR = null!, downTipParentL = null!, propRoot = null!;
    /// <summary>On the screen now, the highest first.</summary>
    readonly List<UIRect> propItemList = [];

    void InitTips()
    {
        for (var i = 0; i < _artRoots.Length; i++)
        {
            var number = i == 0 ? "" : (i + 1).ToString();
            _artRoots[i] = Child("ArtFontTipRoot" + number);
            _artTexts[i] = Child<Text>("ArtFontTip" + number);
        }
        _portrait = Child<UIImage>("ArtFontTipIcon3");
        (downTipGoR, downTipGoL) = (Child("RightTipGo"), Child("LeftTipGo"));
        (downTipParentR, downTipParentL) = (Child("RightTips").transform, Child("LeftTips").transform);
        (_gainsPlace, _warningPlace) = (((UIRect)downTipParentR).anchoredPosition, _artRoots[(int)ArtTipType.OPAction].rect!.anchoredPosition);
        (propBaseAdd, propBaseSub) = (Child("PropAdd"), Child("PropSubtract"));
        propRoot = Child("PropRoot").transform;
    }

    void CloseTips()
    {
        TimerManager.Destroy(ArtTimer);
        TimerManager.Destroy(SideTimer);
        foreach (var tip in expAddGo)
            Tween.KillAll(tip);
        foreach (var (line, _) in _gained)
            Tween.KillAll(line);
        expAddGo.Clear();
        _gained.Clear();
    }

    /// <param name="content">For <see cref="ArtTipType.ChaosBattle"/> the number of the one it tells of, after the last "_".</param>
    public static void ShowArtTip(string content, ArtTipType artType) => Call((panel, _) => ((SystemText)panel).ShowArtTips(content, artType));

    void ShowArtTips(string content, ArtTipType artType)
    {
        if (artType == ArtTipType.ChaosBattle)
        {
            if (NpcData.GetTpl(TemplateUtilTools.IntParse(content[(content.LastIndexOf('_') + 1)..])) is not { } npc)
                return;
            _portrait.spriteName = npc.sPicture;
            content = GetString(npc.ID, StringType.NpcName);
        }
        if (artType == ArtTipType.OPAction && GuidePanel.HasPicture)
        {
            _lateWarning = content;
            return;
        }
        if (artType != ArtTipType.ChaosBattle && UIManager.ScreenUse.HasFlag(ScreenUse.Page)) // it would lie on what one reads or presses there
        {
            Show(new() { DisplayModel = MessageKind.Floating, SortIdx = 1, fContent = content });
            return;
        }
        if (artType == ArtTipType.OPAction)
        {
            var (shown, before) = (_artRoots[(int)artType].activeSelf, _artTexts[(int)artType].text);
            if (shown && before != content && Clock.Time - _warnedAt < ArtSeconds / 2)
                _lateWarning = before;
            _warnedAt = Clock.Time;
        }
        // One tip at a time: they share their place and their timer.
        for (var i = 0; i < _artRoots.Length; i++)
            _artRoots[i].SetActive(i == (int)artType);
        _artTexts[(int)artType].text = content;
        if (artType != ArtTipType.ChaosBattle) // that one stays long, and has a place of its own
            HideAnnouncements(ArtSeconds);
        ShowSides(artType != ArtTipType.OPAction);
        TimerManager.AddTimer(ArtTimer, artType == ArtTipType.ChaosBattle ? PortraitSeconds : ArtSeconds, _ =>
        {
            _artRoots[(int)artType].Alive()?.SetActive(false);
            ShowSides(true);
        });
    }

    /// <summary>It would lie on what a guide explains, or nobody could read it before the next one came: it comes after that.</summary>
    string? _lateWarning;
    double _warnedAt;

    /// <summary>A page or a guide opens right where it stands: it is told anew, as it should be there.</summary>
    void KeepTipsOffPages()
    {
        var hasPage = UIManager.ScreenUse.HasFlag(ScreenUse.Page);
        foreach (var artType in (ReadOnlySpan<ArtTipType>)[ArtTipType.Upgrade, ArtTipType.OPAction])
            if (_artRoots[(int)artType].activeSelf && (hasPage || artType == ArtTipType.OPAction && GuidePanel.HasPicture))
            {
                _artRoots[(int)artType].SetActive(false);
                ShowArtTips(_artTexts[(int)artType].text, artType);
            }
    }

    void ShowLateWarning()
    {
        if (_lateWarning is not { } text || GuidePanel.HasPicture || _artRoots[(int)ArtTipType.OPAction].activeSelf)
            return;
        _lateWarning = null;
        ShowArtTips(text, ArtTipType.OPAction);
    }

    /// <summary>What rises at the sides would pass through a warning, and what has grown would lie on it.</summary>
    void ShowSides(bool shown)
    {
        foreach (var side in (ReadOnlySpan<Transform>)[downTipParentL, downTipParentR, propRoot])
            if (side.Alive() is { } parent)
                parent.sceneObject.GetOrAdd<CanvasGroup>().alpha = shown ? 1 : 0;
    }

    /// <summary>A small line that rises at one side.</summary>
    public static void ShowDownTip(string str, bool bRight) => Call((panel, _) => ((SystemText)panel).AddDownTip(str, bRight));

    void AddDownTip(string str, bool bRight)
    {
        queueExpAdd.Enqueue((str, bRight));
        if (!TimerManager.IsHaveTimer(SideTimer))
            TimerManager.AddTimerRepeat(SideTimer, SideInterval, _ => ShowDownTip());
    }

    void ShowDownTip()
    {
        if (!this.IsAlive() || !queueExpAdd.TryPeek(out var next))
        {
            TimerManager.Destroy(SideTimer);
            return;
        }
        if (next.bRight)
        {
            if (_gained.Count < MostGains || Clock.Time - _gained[0].Since > GainLeast)
                AddGain(queueExpAdd.Dequeue().value);
            return;
        }
        if (expAddGo.Exists(static before => before.anchoredPosition.Y < SideLine))
            return; // it would lie over the one before
        queueExpAdd.Dequeue();
        if (AddLine(LeftPool, downTipGoL, downTipParentL, next.value) is not { } tip)
            return;
        expAddGo.Add(tip);
        tip.AnchorTo(SideWay, SideSeconds).Ease(Ease.Linear).OnEnd(() =>
        {
            expAddGo.Remove(tip);
            PoolManagerUtils.PushPrefab(LeftPool, tip.sceneObject);
        });
    }

    static UIRect? AddLine(string pool, SceneObject template, Transform parent, string text)
    {
        if (PoolManagerUtils.PopPrefab(pool, template) is not { } spawned)
            return null;
        spawned.transform.AttachTo(parent);
        spawned.SetActive(true);
        spawned.GetInChildren<UIText>()!.text = text;
        return (UIRect)spawned.transform;
    }

    /// <summary>The oldest stands on top.</summary>
    readonly List<(UIRect Line, float Since)> _gained = [];

    void PlaceWarning() => _artRoots[(int)ArtTipType.OPAction].rect!.anchoredPosition = _warningPlace + (TaskTipPanel.IsSeen ? BelowTip : Vector2.Zero);

    void PlaceGains()
    {
        ((UIRect)downTipParentR).anchoredPosition = _gainsPlace +
            (PlayerMainPanel.IsHighScreen ? BelowWays : ObjectManager.mRole?.mPlayerMainPanel.Alive()?.IsMenuOpen == true ? AboveMenu : Vector2.Zero);
    }

    void AddGain(string text)
    {
        if (_gained.Count == MostGains)
            RemoveGain(_gained[0].Line);
        if (AddLine(RightPool, downTipGoR, downTipParentR, text) is not { } line)
            return;
        PlaceGains();
        line.anchoredPosition = new(0, -GainLine * _gained.Count);
        _gained.Add((line, Clock.Time));
        var shown = line.Get<CanvasGroup>()!;
        shown.alpha = 1;
        Tween.Value(1f, 0f, GainFade, alpha => shown.alpha = alpha).For(line).Delay(GainSeconds).OnEnd(() => RemoveGain(line));
    }

    void RemoveGain(UIRect line)
    {
        Tween.KillAll(line);
        _gained.RemoveAll(gain => gain.Line == line);
        PoolManagerUtils.PushPrefab(RightPool, line.sceneObject);
        for (var i = 0; i < _gained.Count; i++)
            _gained[i].Line.anchoredPosition = new(0, -GainLine * i);
    }

    /// <summary>Single instances have their own things where the tips of the left side usually are.</summary>
    public static void GetInGoldCopy(bool isEnter) =>
        UIManager.CallPanelFunc<SystemText>((panel, _) => ((SystemText)panel).downTipParentL.localPosition = isEnter ? LeftTipsInCopy : LeftTipsPlace, null);

    /// <summary>Tells that a property of the role has changed, when the player is to know. Pages say so themselves, and would be covered.</summary>
    public static void ShowRoleProp(string propName, long last, long cur)
    {
        if (last != cur && !UIManager.IsMainPanelCovered && ObjectManager.mRole?.needShowPropDic.ContainsKey(propName) == true)
            Call((panel, _) =>
            {
                var gains = ((SystemText)panel)._gains;
                gains[propName] = gains.GetValueOrDefault(propName) + cur - last;
            });
    }

    /// <summary>What has changed while other large words showed: it comes together with the power.</summary>
    readonly Dictionary<string, long> _gains = [];

    void ShowGains()
    {
        if (_gains.Count == 0 || !IsStageFree && !mFightBg.activeSelf || ObjectManager.mRole is { IsInFight: true }) // warnings stand there
            return;
        PlacePower();
        foreach (var (propName, delta) in _gains)
            if (delta != 0)
                TweenProp(propName, delta);
        _gains.Clear();
    }

    void TweenProp(string propName, long delta)
    {
        var (pool, template) = delta > 0 ? (RisePool, propBaseAdd) : (FallPool, propBaseSub);
        if (PoolManagerUtils.PopPrefab(pool, template) is not { } spawned)
            return;
        var text = spawned.Get<UIText>()!;
        text.color = Color.White;
        var change = UtilsProp.GetPorpValueStr(propName, (int)Math.Clamp(delta, int.MinValue, int.MaxValue));
        text.text = $"{Local(propName)}  {(delta > 0 ? "+" : "")}{change}";
        var line = text.rect;
        line.AttachTo(propRoot);
        spawned.SetActive(true);
        // Below those that still show, also when the first have gone.
        line.anchoredPosition = new(0, propItemList.Count == 0 ? 0 : propItemList[^1].anchoredPosition.Y - line.size.Y);
        propItemList.Add(line);
        var wait = PropWait + PropWaitMore * (propItemList.Count - 1);
        line.AnchorXTo(PropDrift, PropFade).Delay(wait);
        text.AlphaTo(0, PropFade).Delay(wait).OnEnd(() =>
        {
            propItemList.Remove(line);
            PoolManagerUtils.PushPrefab(pool, spawned);
        });
    }
}
