namespace Vela.Client;

/// <summary>A text that counts up, a step each interval.</summary>
public class UITextTimerCompontent : Script, ICounter
{
    /// <summary>Writes the number.</summary>
    public UITextFormater? m_pFormater { get; set; }
    /// <summary>Without one, the text on its object.</summary>
    [Authored] public Text? m_pText { get; set; }
    /// <summary>Milliseconds.</summary>
    [Authored] public long InterVal { get; set; } = 1000;
    [Authored] public long m_nValue { get; set; }
    public long Value => m_nValue;

    public Action? BeginEvent { get; set; }
    public Action? EndEvent { get; set; }

    bool m_bInQueue;

    protected override void FirstFrame()
    {
        m_pFormater ??= new();
        m_pText = m_pText.Alive() ?? Get<Text>();
        InnerAddToCounter(false);
    }

    protected override void Destroyed() => InnerRemoveCounter();

    /// <summary>Counts on from a number, also after its end.</summary>
    public void ResetValue(long nValue)
    {
        m_nValue = nValue;
        InnerAddToCounter(false);
    }

    public virtual void OnBegin() => BeginEvent?.Invoke();
    public virtual void OnEnd() => EndEvent?.Invoke();
    public virtual void OnTick(long nCount) => Show(m_nValue + 1);

    protected void Show(long value)
    {
        m_nValue = value;
        if (m_pText.Alive() is { } text)
            text.text = (m_pFormater ??= new()).FormatString(value);
    }

    /// <summary>Ticks from the counter's next tick on, or at once.</summary>
    public void InnerAddToCounter(bool bInmmed)
    {
        if (m_bInQueue)
            return;
        m_bInQueue = Instance.Get<Game>()!.PerTimerCounter.AddCounter(this, InterVal, bInmmed);
        if (!m_bInQueue && IsActive)
            StartRoutine(AddLater());
    }

    /// <summary>A counter that has just ended, and begins anew because of that, is taken again a little later.</summary>
    IEnumerator AddLater()
    {
        yield return null;
        InnerAddToCounter(false);
    }

    public void InnerRemoveCounter()
    {
        if (!m_bInQueue)
            return;
        m_bInQueue = false;
        Instance.Get<Game>()!.PerTimerCounter.RemoveCounter(this);
    }
}

/// <summary>Counts down to 0 and stops.</summary>
public class UITextSurplusTimerCompontent : UITextTimerCompontent
{
    public override void OnTick(long nCount)
    {
        Show(Math.Max(Value - 1, 0));
        if (Value == 0)
            InnerRemoveCounter();
    }
}

/// <summary>Counts up to a number and stops.</summary>
public class UITextRangeTimerCompontent : UITextTimerCompontent
{
    [Authored] public int MaxValue { get; set; } = int.MaxValue;

    public override void OnTick(long nCount)
    {
        base.OnTick(nCount);
        if (Value >= MaxValue)
            InnerRemoveCounter();
    }
}
