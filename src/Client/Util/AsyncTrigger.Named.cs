namespace Vela.Client;

/// <summary>Triggers known by a name, one at a time: after a time, again and again so many times, or once so many others have reported.</summary>
public static partial class AsyncTrigger
{
    static readonly Dictionary<string, int> Named = []; // how often each still has to be triggered

    /// <summary>Fires once, with its name and the arguments. False when the name is taken.</summary>
    public static bool CreateTimeTrigger(string strTriggerName, float fDelayTime, OnTrigger? onTrigger, Args? args = null) =>
        CreateCountTrigger(strTriggerName, fDelayTime, 1, onTrigger, args);

    /// <summary>Fires so many times at a distance, with its name and the arguments; a count of 0 has no end.</summary>
    public static bool CreateCountTrigger(string strTriggerName, float fDelayTime, int iCount, OnTrigger? onTrigger, Args? args = null)
    {
        if (!Named.TryAdd(strTriggerName, iCount))
            return false;
        TimerManager.AddTimerRepeat(strTriggerName, fDelayTime, _ =>
        {
            if (!Named.ContainsKey(strTriggerName))
                return;
            var left = --Named[strTriggerName];
            Fire(onTrigger, [strTriggerName, .. args ?? []]);
            if (left != 0)
                return;
            Named.Remove(strTriggerName);
            TimerManager.Destroy(strTriggerName);
        });
        return true;
    }

    /// <summary>Waits for so many calls of <see cref="Trigger"/>.</summary>
    public static bool CreateTrigger(string strTriggerName, int iTriggerCount) => Named.TryAdd(strTriggerName, iTriggerCount);

    /// <summary>One of those it waits for has reported: the last one brings what is to be called.</summary>
    public static void Trigger(string strTriggerName, OnTrigger? onTrigger, Args? args = null)
    {
        if (!Named.ContainsKey(strTriggerName) || --Named[strTriggerName] > 0)
            return;
        Fire(onTrigger, args);
        Named.Remove(strTriggerName);
    }

    static void Fire(OnTrigger? onTrigger, Args? args)
    {
        try
        {
            onTrigger?.Invoke(args);
        }
        catch (Exception e)
        {
            LogHelper.Exception(e);
        }
    }
}
