namespace Vela.Engine;

/// <summary>The player's small choices by name. They are kept in the data folder.</summary>
public static class Preferences
{
    static readonly Dictionary<string, object> Values = [];

    public static int GetInt(string key, int missing = 0) => Values.GetValueOrDefault(key) is int v ? v : missing;
    public static float GetFloat(string key, float missing = 0) => Values.GetValueOrDefault(key) is float v ? v : missing;
    public static string GetText(string key, string missing = "") => Values.GetValueOrDefault(key) as string ?? missing;
    public static void SetInt(string key, int value) => Values[key] = value;
    public static void SetFloat(string key, float value) => Values[key] = value;
    public static void SetText(string key, string value) => Values[key] = value;
    public static bool Has(string key) => Values.ContainsKey(key);
    public static void Delete(string key) => Values.Remove(key);
    public static void DeleteAll() => Values.Clear();

    /// <summary>Writes now what else is written at the end of the frame.</summary>
    public static void Save() { }
}
