namespace Vela.Client;

/// <summary>
/// One great target's health as a stack of coloured lines, with the number of those that are left and a trace of what was just lost.
/// Whoever has it in a layout tells it whom to follow, as the ranking beside a boss does.
/// </summary>
public sealed class BossStatusUI : Script
{
    public enum IconDefine { Monster_WorldBoss, Monster_Boss, Monster_Elite, Flag_White, Flag_Red, Flag_Blue, Hero_1, Hero_2, Hero_3, Hero_1_n, Hero_2_n, Hero_3_n }

    const int WorldBoss = 8, Elite = 2;
    const int LinesOfBoss = 5, LinesOfElite = 3;
    const float TraceSpeed = 2, FirstTraceDelay = .3f;

    [Authored] public SceneObject? m_MainObj { get; set; }
    [Authored] public SceneObject? m_GageCountObj { get; set; }
    [Authored] public SceneObject? m_BackHPObj { get; set; }
    [Authored] public UIText? playerHPText { get; set; }
    [Authored] public UISlider? m_SliderHP { get; set; }
    /// <summary>Fills until its next great blow.</summary>
    [Authored] public UISlider? m_SliderGaint { get; set; }
    [Authored] public UIText? m_LabelCount { get; set; }
    [Authored] public UIText? m_LabelCurLv { get; set; }
    [Authored] public UIText? m_LabelLv { get; set; }
    [Authored] public UIText? m_LabelName { get; set; }
    [Authored] public UIImage? m_SpriteBackHP { get; set; }
    [Authored] public UIImage? m_SpriteFrontHP { get; set; }
    [Authored] public UIImage? m_SpriteYellowHP { get; set; }
    /// <summary>In the order of <see cref="IconDefine"/>.</summary>
    [Authored] public SceneObject?[] icons { get; set; } = [];

    CGameObject? m_ActiveObj;
    /// <summary>So many lines when it is in full health.</summary>
    long _lines = 1;
    /// <summary>Of a single line one can't see enough.</summary>
    bool showPercentHP;
    /// <summary>Health before the last frame, and where the trace begins, both in lines; how much of the trace is left.</summary>
    double _before, _traceFrom;
    float _trace, _delay = FirstTraceDelay;

    protected override void FirstFrame()
    {
        if (m_LabelLv.Alive() is { } label)
            label.text = "Lv";
    }

    protected override void Frame()
    {
        if (m_ActiveObj is null)
            return;
        if (ObjectManager.FindObject(m_ActiveObj.mstrIdent) == m_ActiveObj)
            UpdateSlider();
        else
            HideMain(); // one of them has gone too far away
    }

    public void UpdateActiveObj(CGameObject target)
    {
        if (target.mHp < 1 || target.mMaxHP < 1)
        {
            HideMain();
            return;
        }
        if (m_ActiveObj?.mstrIdent == target.mstrIdent)
            return;
        m_ActiveObj = target;
        var wanted = CNpcObject.bCheckElite(target) ? LinesOfElite : CNpcObject.bCheckBoss(target) ? LinesOfBoss : 1;
        (_lines, showPercentHP) = (CountLines(target.mMaxHP, wanted), wanted == 1);
        (_before, _traceFrom, _trace) = (HealthInLines(target.mHp, target.mMaxHP, _lines), 0, 0);
        Describe(target);
        UpdateSlider();
    }

    void Describe(CGameObject target)
    {
        var kind = (target as CNpcObject)?.mNpcInfo?.NpcType switch { WorldBoss => IconDefine.Monster_WorldBoss, Elite => IconDefine.Monster_Elite, _ => IconDefine.Monster_Boss };
        for (var i = 0; i < icons.Length; i++)
            icons[i].Alive()?.SetActive(i == (int)kind);
        m_LabelName!.text = target is CNpcObject { mNpcInfo: { } info } ? GetString(info.ID, StringType.NpcName) : target.Name;
        m_LabelCurLv!.text = target.mLevel.ToString();
    }

    public void HideMain()
    {
        m_ActiveObj = null;
        m_MainObj.Alive()?.SetActive(false);
    }

    /// <summary>What doesn't fill the wanted lines evenly has one more.</summary>
    internal static long CountLines(long most, int wanted) => Math.Max(most / wanted, 1) is var perLine ? (most + perLine - 1) / perLine : 1;

    /// <summary>Health as lines: 3.25 are three whole ones below a quarter.</summary>
    internal static double HealthInLines(long health, long most, long lines) => Math.Max(health, 0) * (double)lines / Math.Max(most, 1);

    /// <summary>The whole lines below the one on top, and how full that is.</summary>
    internal static (int Below, float Top) Split(double lines)
    {
        var below = Math.Max((int)Math.Ceiling(lines) - 1, 0);
        return (below, (float)(lines - below));
    }

    public void UpdateSlider()
    {
        var health = HealthInLines(m_ActiveObj!.mHp, m_ActiveObj.mMaxHP, _lines);
        if (health <= 0)
        {
            HideMain();
            return;
        }
        var (below, top) = Split(health);
        m_MainObj!.SetActive(true);
        m_SliderHP!.value = top;
        ShowGathering();
        m_GageCountObj!.SetActive(true);
        m_LabelCount!.transform.parent!.sceneObject.SetActive(!showPercentHP);
        playerHPText!.sceneObject.SetActive(showPercentHP);
        if (showPercentHP)
            ShownPercent = (int)Math.Round(health * 100);
        else
            m_LabelCount.text = (below + 1).ToString();
        m_SpriteFrontHP!.color = ColorDefine.BossHealth[below % ColorDefine.BossHealth.Length];
        m_BackHPObj!.SetActive(below > 0);
        if (below > 0)
            m_SpriteBackHP!.color = ColorDefine.BossHealth[(below - 1) % ColorDefine.BossHealth.Length];
        FollowLoss(health, below, top);
    }

    int ShownPercent
    {
        set
        {
            if (field == value)
                return;
            field = value;
            playerHPText!.text = $"{value}%";
        }
    } = -1;

    /// <summary>The server tells it by the second; between two of them the gauge goes on. Who strikes no such blows has none.</summary>
    void ShowGathering()
    {
        const float perSecond = 1.5f;
        if (m_SliderGaint.Alive() is not { } gauge)
            return;
        var most = m_ActiveObj!.maxGaintVal;
        gauge.transform.parent!.sceneObject.SetActive(most > 0);
        if (most > 0 && (float)m_ActiveObj.gaintVal / most is var share)
            gauge.value = share < gauge.value ? share : Math.Min(share, gauge.value + perSecond / most * Clock.Delta);
    }

    /// <summary>What was lost fades. A loss beyond the line fills the line.</summary>
    void FollowLoss(double health, int below, float top)
    {
        if (_trace > 0)
        {
            if (_delay > 0)
                _delay -= Clock.Delta;
            else
                _trace = Math.Max(_trace - Clock.Delta * TraceSpeed, 0);
        }
        else if (health < _before)
            (_trace, _traceFrom) = (1, _before);
        var (traceBelow, traceTop) = Split(_traceFrom);
        m_SpriteYellowHP!.fillAmount = float.Lerp(top, _trace > 0 && traceBelow != below ? 1 : Math.Max(traceTop, top), _trace);
        _before = health;
    }
}
