namespace Vela.Client;

/// <summary>Calls back some frames later.</summary>
[OfRole]
public static partial class AsyncTrigger
{
    public delegate void OnTrigger(Args? args);

    static readonly List<(int Delay, OnTrigger? Call, Args? Args)> Waiting = [];

    /// <summary>Fires in the late step of the frame before the given one: 5 means in the fourth, 0 to 2 in the first.</summary>
    public static void CreateFrameTrigger(int frameDelay, OnTrigger? onTrigger, Args? args = null) => Waiting.Add((frameDelay, onTrigger, args));

    /// <summary>Triggers don't watch whom they call: anyone will do.</summary>
    public static bool IsTargetValid(object? oFuncTarget) => true;

    /// <summary>The late step of a frame.</summary>
    public static void UpdateFrameTrigger()
    {
        for (var i = 0; i < Waiting.Count;) // a callback may add triggers: they count down in this same step
        {
            var (delay, call, args) = Waiting[i];
            if (delay > 2)
            {
                Waiting[i++] = (delay - 1, call, args);
                continue;
            }
            Waiting.RemoveAt(i);
            try
            {
                call?.Invoke(args);
            }
            catch (Exception e)
            {
                LogHelper.Error("UpdateFrameTrigger : " + e);
            }
        }
    }
}
