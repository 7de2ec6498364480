namespace Vela.Engine;

/// <summary>Marks the steps of a frame for whoever measures them. While nobody listens a mark does nothing. On the main thread only.</summary>
public static class ProfilerSampler
{
    public interface IListener
    {
        /// <param name="step">Its name, or the object whose turn it is.</param>
        void Begin(object step);
        /// <summary>The step that began last ends.</summary>
        void End();
    }

    public static bool enable { get; set; } = true;
    /// <summary>Names with places for values are put together; otherwise all of one form count as one step.</summary>
    public static bool enableFormatString { get; set; }

    public static IListener? Listener { get; set; }

    static IListener? Heard => enable ? Listener : null;

    public static void BeginSample(string name) => Heard?.Begin(name);
    public static void BeginSample(string formatName, params object[] args) => Heard?.Begin(enableFormatString ? string.Format(formatName, args) : formatName);
    /// <summary>The step is named after what runs.</summary>
    public static void BeginSample(object runs) => Heard?.Begin(runs);
    public static void EndSample() => Heard?.End();
}
