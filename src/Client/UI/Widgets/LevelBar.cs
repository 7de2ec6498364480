namespace Vela.Client;

/// <summary>How far something has come on its way to the next level. Where levels pass, the bar runs over its end once for each.</summary>
public sealed class LevelBar(UISlider bar, Text numbers)
{
    /// <summary>A bar that ends exactly with a lap would be full.</summary>
    const float JustBegun = .001f;

    /// <summary>It shows a value, from which it can move on.</summary>
    bool _stands;

    public UISlider Bar => bar;

    /// <summary>What comes next is shown at once: the page opens, or it is about something else.</summary>
    public void BeginAnew() => _stands = false;

    public void Show(int level, long exp, long need)
    {
        numbers.text = $"{exp}/{need}";
        var value = level + (exp == 0 ? JustBegun : (float)exp / Math.Max(need, 1));
        if (_stands)
            bar.value = value;
        else
            bar.InitValue(value);
        _stands = true;
    }

    /// <summary>There is no further level.</summary>
    public void ShowComplete(string words = "")
    {
        numbers.text = words;
        bar.InitValue(1);
        _stands = false;
    }
}
