namespace Vela.Client;

/// <summary>
/// Health in several bars, one under the other, each in its colour. What is lost stays visible for a moment, as a shadow
/// that follows the top bar.
/// </summary>
public class UIBloodSlider : Script
{
    public struct Bars
    {
        /// <summary>Of the bar, and of its shadow.</summary>
        public Color first, second;
    }

    const float Near = .001f;

    Routine? _catchUp;
    int m_MaxCount = 1;
    bool isInit;

    /// <summary>Taken in turn.</summary>
    [Authored] public Bars[] healthBarArray { get; set; } = [];
    [Authored] public UIImage? HPImageTop { get; set; }
    [Authored] public UIImage? HPImageTop_Shadow { get; set; }
    [Authored] public UIImage? HPImageMid { get; set; }
    [Authored] public UIImage? HPImageMid_Shadow { get; set; }
    [Authored] public UIImage? HPImageBot { get; set; }
    [Authored] public UIImage? HPImageBot_Shadow { get; set; }
    /// <summary>Health, and how many bars are left.</summary>
    [Authored] public UIText? TextHp { get; set; }
    /// <inheritdoc cref="TextHp"/>
    [Authored] public UIText? TextValue { get; set; }
    /// <summary>Seconds until the shadow has caught up.</summary>
    [Authored] public float smoothDuration { get; set; }

    /// <summary>Health in one bar, and in all.</summary>
    public float MaxValue { get; private set; }
    /// <inheritdoc cref="MaxValue"/>
    public float MaxHP { get; private set; }
    public float totalHP { get; private set; }
    /// <summary>Full bars below the top one.</summary>
    public int curCount { get; private set; }

    float TopFill => totalHP % MaxValue / MaxValue;
    int FullBars => Math.Abs((int)MathF.Floor(totalHP / MaxValue));

    /// <summary>So many bars for this much health.</summary>
    public void InitByCount(float hp, int maxCount)
    {
        m_MaxCount = Math.Max(maxCount, 1);
        if (hp > m_MaxCount)
            hp -= hp % m_MaxCount;
        Init(hp, hp > m_MaxCount ? hp / m_MaxCount : hp, isShowPrecent: false);
    }

    /// <summary>For health that is only known in percent.</summary>
    public void InitByPercent(float hp, float maxValue) => Init(hp, maxValue, isShowPrecent: true);

    public void Init(float hp, float maxValue, bool isShowPrecent)
    {
        if (maxValue == 0)
        {
            LogHelper.Debug("Max Value is Zero");
            return;
        }
        (totalHP, MaxHP, MaxValue) = (hp, hp, maxValue);
        curCount = FullBars;
        WriteHealth(isShowPrecent);
        if (!isShowPrecent)
            WriteCount();
        Paint(shadow: TopFill);
        isInit = true;
    }

    /// <summary>Shows a value at once.</summary>
    public void ReSetHp(float value)
    {
        StopRoutine(_catchUp);
        if (MaxValue == 0)
            return;
        totalHP = Math.Clamp(value, 0, MaxHP);
        curCount = FullBars;
        WriteHealth(isPercent: false);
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
        StopRoutine(_catchUp);
        if (MaxValue == 0)
            return;
        totalHP += value;
        if (!isShowPrecent)
            totalHP = Math.Clamp(totalHP, 0, MaxHP);
        WriteHealth(isShowPrecent);
        if (isShowPrecent && TextValue.Alive() is { } count)
            count.text = "";
        if (!IsActive)
            return;
        if (FullBars == curCount)
            Fill(HPImageTop, TopFill);
        else
        {
            curCount = FullBars;
            if (!isShowPrecent)
                WriteCount();
            Paint(shadow: value < 0 ? 1 : 0);
        }
        _catchUp = StartRoutine(CatchUp());
    }

    void WriteHealth(bool isPercent)
    {
        if (TextHp.Alive() is { } text)
            text.text = isPercent ? $"{totalHP:F2}%" : $"{UtilTools.ConvertNumber((long)totalHP)}/{UtilTools.ConvertNumber((long)MaxHP)}";
    }

    void WriteCount()
    {
        if (TextValue.Alive() is { } text)
            text.text = $"x {curCount}";
    }

    void Paint(float shadow)
    {
        if (MaxValue == 0)
            return;
        if (healthBarArray.Length == 0)
        {
            LogHelper.ErrorFormat("index : {0}, array count : {1} : ", curCount, 0);
            return;
        }
        Paint(HPImageTop, HPImageTop_Shadow, 0, TopFill, shadow);
        Paint(HPImageMid, HPImageMid_Shadow, 1, curCount >= 1 ? 1 : 0, curCount >= 1 ? 1 : 0);
        Paint(HPImageBot, HPImageBot_Shadow, 2, curCount >= 2 ? 1 : 0, curCount >= 2 ? 1 : 0);
    }

    void Paint(UIImage? bar, UIImage? itsShadow, int below, float fill, float shadowFill)
    {
        var colors = healthBarArray[(curCount + below) % healthBarArray.Length];
        if (bar.Alive() is { } front)
            front.color = colors.first;
        if (itsShadow.Alive() is { } back)
            back.color = colors.second;
        Fill(bar, fill);
        Fill(itsShadow, shadowFill);
    }

    static void Fill(UIImage? bar, float amount)
    {
        if (bar.Alive() is { } image)
            image.fillAmount = amount;
    }

    static bool EqualFillMount(float a, float b) => MathF.Abs(a - b) <= Near;

    IEnumerator CatchUp()
    {
        if (HPImageTop_Shadow.Alive() is not { } shadow)
            yield break;
        for (var time = 0f; time < smoothDuration && !EqualFillMount(shadow.fillAmount, TopFill);)
        {
            time += Clock.Delta;
            shadow.fillAmount += (TopFill - shadow.fillAmount) * Math.Min(time / smoothDuration, 1);
            yield return null;
        }
        shadow.fillAmount = TopFill;
    }

    protected override void Disabled()
    {
        StopRoutine(_catchUp);
        (m_MaxCount, isInit) = (1, false);
    }
}
