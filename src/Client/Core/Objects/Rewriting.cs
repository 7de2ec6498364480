namespace Vela.Client.Core;

/// <summary>
/// Some servers clear a table and write all its rows anew. Whoever follows it hears what has come of that as soon as something else is said, or at the frame's end.
/// </summary>
public static class Rewriting
{
    static readonly Queue<Action> Waiting = [];

    public static void AtEnd(Action tell) => Waiting.Enqueue(tell);

    public static void End()
    {
        while (Waiting.TryDequeue(out var tell))
            try
            {
                tell();
            }
            catch (Exception e) // the others are told all the same
            {
                LogHelper.Exception(e);
            }
    }
}
