namespace Vela.Client;

/// <summary>In a scene that carries it, messages also go into a plain text file of this run, for testers without tools.</summary>
public sealed class LogRedirect : Script
{
    const int MostFiles = 5;

    readonly List<string> mWriteTxt = [];
    string outpath = "";

    protected override void FirstFrame()
    {
        if (Directory.GetFiles(AppPaths.Data, "Message*.Log") is { Length: >= MostFiles } old)
            File.Delete(old[0]);
        outpath = Path.Combine(AppPaths.Data, $"Message{Clock.Now:yyyyMdHms}.Log");
        Log.Received += HandleLog;
    }

    protected override void Destroyed() => Log.Received -= HandleLog;

    void HandleLog(string text, string stackTrace, LogMessageKind kind) // on any thread
    {
        lock (mWriteTxt)
            if (kind is LogMessageKind.Error or LogMessageKind.Exception)
                mWriteTxt.AddRange([$"[{Clock.Now:G}]  {text}", stackTrace, ""]);
            else
                mWriteTxt.AddRange([text, ""]);
    }

    protected override void Frame()
    {
        lock (mWriteTxt)
        {
            if (mWriteTxt.Count == 0)
                return;
            try
            {
                File.AppendAllLines(outpath, mWriteTxt);
            }
            catch (IOException)
            {
                // To log it would only make more lines that can't be written.
            }
            mWriteTxt.Clear();
        }
    }
}
