namespace Vela.Client;

/// <summary>
/// Health in several bars, one under the other, each in its colour. What is lost stays visible for a moment, as a shadow
/// that follows the top bar.
/// </summary>
public class UIBloodSlider : Script
{
    /// <summary>Colours of a bar and of its shadow.</summary>
    public struct Bars
    {
        public Color first, second;
    }

    const float Near = .001f;

    /// <summary>Seconds for which the shadow has been following; below 0 it rests.</summary>
    float _catchingUp = -1;
    int m_MaxCount = 1;
    bool isInit, direction;

    /// <summary>Taken in turn.</summary>
    [Authored] public Bars[] healthBarArray { get; set; } = [];
    [Authored] public UIImage? HPImageTop { get; set; }
    [Authored] public UIImage? HPImageTop_Shadow { get; set; }
    [Authored] public UIImage? HPImageMid { get; set; }
    [Authored] public UIImage? HPImageMid_Shadow { get; set; }
    [Authored] public UIImage? HPImageBot { get; set; }
    [Authored] public UIImage? HPImageBot_Shadow { get; set; }
    /// <summary>Health, and how many bars lie below the top one.</summary>
    [Authored] public UIText? TextHp { get; set; }
    /// <inheritdoc cref="TextHp"/>
    [Authored] public UIText? TextValue { get; set; }
    /// <summary>Seconds in which the shadow catches up.</summary>
    [Authored] public float smoothDuration { get; set; }

    /// <summary>Health in one bar, and in all.</summary>
    public float MaxValue { get; private set; }
    /// <inheritdoc cref="MaxValue"/>
    public float MaxHP { get; private set; }
    public float totalHP { get; private set; }
    /// <summary>Full bars below the top one: at the start, and now.</summary>
    public int totalCount { get; private set; }
    /// <inheritdoc cref="totalCount"/>
    public int curCount { get; private set; }

    /// <summary>Not any more after it was hidden: then it has to be told anew how much health there is in all.</summary>
    public bool IsReady => isInit;
    public float curHPValue => totalHP % MaxValue;
    float TopFill => curHPValue / MaxValue;
    int FullBars => Math.Abs((int)MathF.Floor(totalHP / MaxValue));

    /// <summary>Cuts health into so many bars; what doesn't fill them evenly is left out.</summary>
    public void InitByCount(float hp, int maxCount)
    {
        m_MaxCount = Math.Max(maxCount, 1);
        var bar = hp;
        if (hp > m_MaxCount)
        {
            hp -= hp % m_MaxCount;
            bar = hp / m_MaxCount;
        }
        Init(hp, bar, isShowPrecent: false);
    }

    /// <summary>For health that is only known in percent.</summary>
    public void InitByPercent(float hp, float maxValue) => Init(hp, maxValue, isShowPrecent: true);

    /// <param name="maxValue">Health in one bar.</param>
    public void Init(float hp, float maxValue, bool isShowPrecent)
    {
        if (maxValue == 0)
        {
            LogHelper.Debug("Max Value is Zero");
            return;
        }
        (totalHP, MaxHP, MaxValue) = (hp, hp, maxValue);
        totalCount = FullBars;
        WriteHealth(isShowPrecent);
        ShowAll(withCount: !isShowPrecent);
    }

    /// <summary>Shows a value at once.</summary>
    public void ReSetHp(float value)
    {
        _catchingUp = -1;
        if (MaxValue == 0)
            return;
        totalHP = Math.Clamp(value, 0, MaxHP);
        WriteHealth(isPercent: false);
        ShowAll(withCount: true);
    }

    void ShowAll(bool withCount)
    {
        curCount = FullBars;
        if (withCount)
            WriteCount();
        Paint(shadow: TopFill);
        isInit = true;
    }

    public void RefreshValue(float value) => Refresh(value, isPercent: false);
    public void RefreshPercent(float value) => Refresh(value, isPercent: true);

    void Refresh(float value, bool isPercent)
    {
        if (!isInit)
            Init(value, m_MaxCount, isPercent);
        HurtOrRecoverValue(value - totalHP, isPercent);
    }

    /// <param name="value">The change, negative for a loss.</param>
    public void HurtOrRecoverValue(float value, bool isShowPrecent)
    {
        _catchingUp = -1;
        if (MaxValue == 0)
            return;
        direction = value < 0;
        totalHP += value;
        if (!isShowPrecent)
            totalHP = Math.Clamp(totalHP, 0, MaxHP);
        else if (TextValue.Alive() is { } count)
            count.text = "";
        WriteHealth(isShowPrecent);
        if (!IsActive)
            return;
        if (FullBars == curCount)
            Fill(HPImageTop, TopFill);
        else
        {
            curCount = FullBars;
            if (!isShowPrecent)
                WriteCount();
            ResetTop();
        }
        _catchingUp = 0;
    }

    /// <summary>Another bar is on top now: its shadow starts full after a loss, and empty after a gain.</summary>
    public void ResetTop()
    {
        if (MaxValue != 0)
            Paint(shadow: direction ? 1 : 0);
    }

    /// <summary>It changes seldom, and what is left at each blow.</summary>
    string MostText
    {
        get
        {
            if (_mostText.Length == 0 || _shownMost != MaxHP)
                (_shownMost, _mostText) = (MaxHP, "/" + UtilTools.ConvertNumber((long)MaxHP));
            return _mostText;
        }
    }
    string _mostText = "";
    float _shownMost;

    void WriteHealth(bool isPercent)
    {
        if (TextHp.Alive() is { } text)
            text.text = isPercent ? string.Create(System.Globalization.CultureInfo.InvariantCulture, $"{totalHP:F2}%")
                : UtilTools.ConvertNumber((long)totalHP) + MostText;
    }

    void WriteCount()
    {
        if (TextValue.Alive() is { } text)
            text.text = $"x {curCount}";
    }

    void Paint(float shadow)
    {
        if (healthBarArray.Length == 0)
        {
            LogHelper.ErrorFormat("index : {0}, array count : {1} : ", curCount, healthBarArray.Length);
            return;
        }
        var (middle, bottom) = (curCount >= 1 ? 1 : 0, curCount >= 2 ? 1 : 0);
        Paint(HPImageTop, HPImageTop_Shadow, 0, TopFill, shadow);
        Paint(HPImageMid, HPImageMid_Shadow, 1, middle, middle);
        Paint(HPImageBot, HPImageBot_Shadow, 2, bottom, bottom);
    }

    void Paint(UIImage? bar, UIImage? itsShadow, int below, float fill, float shadowFill)
    {
        var colors = healthBarArray[(curCount + below) % healthBarArray.Length];
        Fill(bar, fill, colors.first);
        Fill(itsShadow, shadowFill, colors.second);
    }

    static void Fill(UIImage? bar, float amount, Color? color = null)
    {
        if (bar.Alive() is not { } image)
            return;
        image.fillAmount = amount;
        image.color = color ?? image.color;
    }

    public bool EqualFillMount(float a, float b) => MathF.Abs(a - b) <= Near;

    /// <summary>The shadow follows what was lost.</summary>
    protected override void Frame()
    {
        if (_catchingUp < 0 || HPImageTop_Shadow.Alive() is not { } shadow)
            return;
        if (_catchingUp >= smoothDuration || EqualFillMount(shadow.fillAmount, TopFill))
        {
            shadow.fillAmount = TopFill;
            _catchingUp = -1;
            return;
        }
        _catchingUp += Clock.Delta;
        shadow.fillAmount += (TopFill - shadow.fillAmount) * Math.Min(_catchingUp / smoothDuration, 1);
    }

    protected override void Disabled()
    {
        _catchingUp = -1;
        (m_MaxCount, isInit) = (1, false);
    }
}
