namespace Vela.Engine;

/// <summary>
/// The player's small choices by name, kept in the data folder. A value that is asked for as another kind than it was set
/// counts as missing. Changes are written within a second, and at the end of the program.
/// </summary>
public static class Preferences
{
    static PreferenceFile? _file;
    static string? _folder;

    static Preferences()
    {
        Loop.On(FramePhase.Draw, static () => _file?.SaveSoon());
        AppDomain.CurrentDomain.ProcessExit += static (_, _) => _file?.Save();
    }

    static PreferenceFile File
    {
        get
        {
            if (_file is { } known && _folder == AppPaths.Data)
                return known;
            _file?.Save();
            return _file = new(Path.Combine(_folder = AppPaths.Data, "preferences.json"));
        }
    }

    public static int GetInt(string key, int missing = 0) => File.Get(key) is int v ? v : missing;
    public static float GetFloat(string key, float missing = 0) => File.Get(key) is float v ? v : missing;
    public static string GetText(string key, string missing = "") => File.Get(key) as string ?? missing;
    public static void SetInt(string key, int value) => File.Set(key, value);
    public static void SetFloat(string key, float value) => File.Set(key, value);
    public static void SetText(string key, string value) => File.Set(key, value);
    public static bool Has(string key) => File.Get(key) is not null;
    public static void Delete(string key) => File.Set(key, null);

    /// <summary>Writes now; false if that fails, which is logged.</summary>
    public static bool Save() => File.Save();

    /// <summary>Writes now, and reads anew when somebody asks again.</summary>
    public static void Close()
    {
        _file?.Save();
        _file = null;
    }
}
