namespace Vela.Client;

/// <summary>A stack of short lines: a new one comes in below and lifts the others, and soon after they came to rest all go at once.</summary>
public sealed class SeqPrompt : Script
{
    /// <summary>Where lines come from and go to.</summary>
    internal const string Pool = "Prefab_SystemTextTip";

    const float LineHeight = 30, decimalValue = .5f;

    readonly List<UIRect> list = [];
    bool bReset;
    double clearTime;

    /// <summary>How fast lines come to rest.</summary>
    [Authored] public float Speed { get; set; } = 5;
    /// <summary>Seconds until they go.</summary>
    [Authored] public float DelayClear { get; set; } = 2;
    /// <summary>One more, and the oldest goes.</summary>
    [Authored] public int MaxCount { get; set; } = 5;
    /// <summary>Seconds from one line to the next, for whoever brings them.</summary>
    [Authored] public float Interval { get; set; } = .3f;

    public void AddItem(SceneObject go)
    {
        var line = (UIRect)go.transform;
        line.AttachTo(transform);
        line.anchoredPosition = new(0, MaxCount == 1 ? LineHeight : 0); // one alone has no room below itself to rise from
        if (list.Count > 0 && list.Count + 1 > MaxCount)
        {
            PoolManagerUtils.PushPrefab(Pool, list[0].sceneObject);
            list.RemoveAt(0);
        }
        list.Add(line);
        bReset = true;
        ResetClearTime();
    }

    public void KeepNewest()
    {
        for (; list.Count > 1; list.RemoveAt(0))
            PoolManagerUtils.PushPrefab(Pool, list[0].Alive()?.sceneObject);
    }

    public void ClearTips()
    {
        foreach (var line in list)
            PoolManagerUtils.PushPrefab(Pool, line.Alive()?.sceneObject);
        list.Clear();
        clearTime = 0;
    }

    public void ResetClearTime() => clearTime = Clock.RealTime + DelayClear;

    protected override void Frame()
    {
        if (clearTime > 0 && Clock.RealTime >= clearTime)
            ClearTips();
        if (!bReset)
            return;
        bReset = false;
        for (var i = 0; i < list.Count; i++)
        {
            var at = list[i].anchoredPosition;
            var target = (list.Count - i) * LineHeight;
            if (Math.Abs(target - at.Y) <= decimalValue)
                continue;
            list[i].anchoredPosition = at with { Y = float.Lerp(at.Y, target, Math.Min(Clock.Delta * Speed, 1)) };
            bReset = true;
            ResetClearTime();
        }
    }
}
