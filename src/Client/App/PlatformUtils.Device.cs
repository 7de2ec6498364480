using System.Text;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Vela.Client;

public sealed partial class PlatformUtils // what the phone is asked for
{
    static readonly JsonSerializerOptions Fields = new()
    {
        IncludeFields = true, NumberHandling = JsonNumberHandling.AllowReadingFromString, Converters = { new AnyText() },
    };

    /// <summary>Reads a number as a text, too, and what isn't there as an empty one.</summary>
    sealed class AnyText : JsonConverter<string>
    {
        public override bool HandleNull => true;

        public override string Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            using var value = JsonDocument.ParseValue(ref reader);
            return JsonUtil.Text(value.RootElement);
        }

        public override void Write(Utf8JsonWriter writer, string value, JsonSerializerOptions options) => writer.WriteStringValue(value);
    }

    static readonly HashSet<string> _plugins = [];
    static bool _usesPlugins;

    static T App<T>(string method, params Args args) => (T)HostBridge.Call(HostBridge.AppUtils, method, args)!;
    static void App(string method, params Args args) => HostBridge.Call(HostBridge.AppUtils, method, args);
    static T Sdk<T>(string method, params Args args) => (T)HostBridge.Call(HostBridge.SDKMiddleware, method, args)!;
    static void Sdk(string method, string text) => HostBridge.Call(HostBridge.SDKMiddleware, method, text);

    public static void InitSDK() => Sdk("initSDK", "");
    public static void Login() => Sdk("login", "");
    public static void Logout() => Sdk("logout", "");
    public static void ChangeAccount() => Sdk("changeAccount", "");
    public static void PayForProduct(string json) => Sdk("pay", json);
    public static void EmitSDKEvnet(string json) => Sdk("emitGameEvent", json);
    /// <summary>Takes ids with commas between.</summary>
    public static void RequestIAPProducts(string json) => Sdk("requestIAPProducts", json);
    public static bool CheckRealName(string json) => Sdk<bool>("realName", json);

    public static void HideSplash() => App("HideSplash");
    public static string GetVersionJson() => App<string>("versionInfo");
    public static void FlushPhotoAlbum(string photoPath) => App("flushPhotoAlbum", photoPath);
    public static void SetScreenBrightness(bool bReset) => App("setScreenBrightness", bReset);
    public static ulong GetStorageAvailaleSize() => (ulong)App<long>("getStorageAvailaleSize");
    public static float GetBatteryLevel() => App<float>("getBatteryLevel");
    public static void CopyToClipboard(string str) => App("setClipboardText", str);
    public static string GetFromClipboard() => App<string>("getClipboardText");
    public static string GetDeviceInfomation() => App<string>("getDeviceInfo");
    public static string GetDeviceID() => App<string>("getDeviceID");
    public static void RebootApplication() => App("rebootApplication");
    public static void SetLocalNotifition(int id, string title, string content, int afterSeconds, int loopSeconds) =>
        App("setLocalNotifition", id, title, content, afterSeconds, loopSeconds);
    public static void CancelLocalNotifition(int id) => App("cancelLocalNotifition");
    public static string QueryPluginParamter(string plugin, string paramterName) => App<string>("findPluginKey", plugin, paramterName);
    public static string QueryPluginConfig(string pluginName, string key) => App<string>("queryPluginConfig", pluginName, key);
    public static void EventAnalysis(int e, string desc) => App("eventAnalysis", e, desc);

    // In megabytes.
    public static float GetAvailMemory() => Megabytes(App<long>("getAvailMemory"));
    public static float GetTotalMemory() => Megabytes(App<long>("getTotalMemory"));
    public static float GetAppMemory() => Megabytes(App<long>("getAppMemory"));
    static float Megabytes(long bytes) => bytes / (float)(1 << 20);

    /// <summary>The major version above the lower 16 bits: 0x30000 is 3.0.</summary>
    public static int GetGLESVersion() => App<int>("getGLESVersion");

    /// <summary>1 Android, 2 iOS, 3 Linux.</summary>
    public static int GetDeviceOS() => 1;
    public static int GetDeviceType() => Try(static () => App<int>("GetDeviceType"), -1);
    public static string externalStorageRoot => App<string>("externalStorageRoot");

    static string? m_sdCardPath;

    /// <summary>Where the phone keeps what all its apps may read.</summary>
    public static string CurrentSDCardPath
    {
        get
        {
            if (m_sdCardPath is null)
            {
                m_sdCardPath = (string)HostBridge.Call(HostBridge.Environment, "getExternalStorageDirectory")!;
                LogHelper.Info("m_sdCardPath = " + m_sdCardPath);
            }
            return m_sdCardPath;
        }
    }

    /// <summary>The files that came with the game for its start.</summary>
    public static string streamingAssetsPath => Try(static () => App<string>("streamingAssetsPath"), AppPaths.Content);
    /// <summary>The content that came with the game: a folder or a package.</summary>
    public static string dataPath => Try(static () => App<string>("dataPath"), AppPaths.Content);

    static T Try<T>(Func<T> ask, T otherwise)
    {
        try
        {
            return ask();
        }
        catch (Exception e) // whatever is wrong with the phone, the game has an answer of its own
        {
            LogHelper.Exception(e);
            return otherwise;
        }
    }

    public static bool IsFileStreamed(string subpath) => App<bool>("existInStreamingAssets", subpath);

    /// <summary>The highest number among the names of bundles with a suffix: those that came with the game.</summary>
    public static int LastStreamedABVersion(string ext) => LastVersion(App<string[]>("listInStreamingAssets", Config.assetbundleDirName), ext);

    /// <summary>The same for a folder, or those that were downloaded.</summary>
    public static int LastCachedABVersion(string ext, string dir = "")
    {
        var folder = dir == "" ? Config.localABRootPath : dir;
        return Directory.Exists(folder) ? LastVersion(Directory.GetFiles(folder), "." + ext) : 0;
    }

    static int LastVersion(string[] names, string end) => names.Where(name => name.EndsWith(end, StringComparison.Ordinal))
        .Select(static name => int.TryParse(Path.GetFileNameWithoutExtension(name), out var version) ? version : 0).Append(0).Max();

    /// <summary>The text of a file that came with the game for its start; nothing when there is none.</summary>
    public static string? GetStreamedConfig(string subPath)
    {
        var bytes = Try(() => App<byte[]?>("loadFromStreamingAssets", subPath), null);
        return bytes is null ? null : Encoding.UTF8.GetString(bytes).TrimStart('\uFEFF');
    }

    /// <summary>The same as a record; an empty one when there is no such file or it is broken.</summary>
    public static T GetStreamedJsonConfig<T>(string subPath) where T : new()
    {
        if (GetStreamedConfig(subPath) is not { } text)
            return new();
        try
        {
            return GetJsonConfig<T>(text);
        }
        catch (JsonException e)
        {
            LogHelper.Error($"{subPath} can't be read: {e.Message}");
            return new();
        }
    }

    public static T GetJsonConfig<T>(string content) where T : new() => JsonSerializer.Deserialize<T>(content, Fields) ?? new();

    /// <summary>Settings of the launch by their key; nothing when the file is missing or no JSON object.</summary>
    public static Dictionary<string, string>? GetPlatformConfig(string platname)
    {
        if (GetStreamedConfig(platname + ".json") is not { } text)
        {
            LogHelper.Error($"There is no launch file {platname}.json in {streamingAssetsPath}");
            return null;
        }
        try
        {
            var settings = JsonUtil.JsonParamsToDictionary(text);
            _usesPlugins = settings.GetValueOrDefault("disablePlugins") != "true";
            _plugins.UnionWith(settings.GetValueOrDefault("plugins", "").Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries));
            return settings;
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException)
        {
            LogHelper.Error($"The launch file {platname}.json can't be read: {e.Message}");
            return null;
        }
    }

    public static bool CheckPluginEnable(string pluginName) => _usesPlugins && _plugins.Contains(pluginName);

    /// <summary>Whether the phone has such a method.</summary>
    public static bool HasMethodInClass(string className, string methodName, Args args, bool isStatic)
    {
        if (HostBridge.Has(className, methodName))
            return true;
        LogHelper.WarningFormat("can't find method {0} in {1}.({2})", methodName, className, "no such method");
        return false;
    }
}
