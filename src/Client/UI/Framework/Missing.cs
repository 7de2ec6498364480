namespace Vela.Client;

/// <summary>What the interface looks for and the content doesn't have: an error line, once for each place.</summary>
static class Missing
{
    static readonly HashSet<string> Told = [];

    public static void Report(string line)
    {
        if (Told.Add(line))
            LogHelper.Error(line);
    }
}
