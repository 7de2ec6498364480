using System.Globalization;
using System.IO.Compression;

namespace Vela.Client;

/// <summary>
/// The phone that the game believes to run on. It answers the static methods of the phone's classes, which
/// <see cref="PlatformUtils"/> calls by name, and sends what comes later as messages to the object "PlatformUtils".
/// It starts no program but the game itself anew, and opens nothing but web pages.
/// </summary>
public static class HostBridge
{
    public const string AppUtils = "com.ovarn.hostplugins.AppUtils";
    /// <summary>The publisher's accounts and payments.</summary>
    public const string SDKMiddleware = "com.ovarn.hostplugins.SDKMiddleware";
    public const string Environment = "android.os.Environment";
    /// <summary>Pictures that the player has or takes.</summary>
    public const string Photos = "com.ruvela.plugins.SPhotoer";

    /// <summary>The app's identifier.</summary>
    public const string PackageName = "com.vela.client";

    /// <summary>Below this folder of the content lie the files that are read before anything is mounted.</summary>
    internal const string StartFolder = "assets/start";

    const string Good = """{"result":"0"}""", Refused = """{"result":"1"}""";

    /// <summary>
    /// The graphics chip as a phone would name it: the game knows only those, and offers no high quality on others.
    /// A desktop counts as an emulator on one, without a graphics card as a phone in the middle.
    /// </summary>
    public static string GraphicsName => Device.GraphicsName is var name && GraphicsDevice.IsSoftwareName(name)
        ? "Adreno (TM) 506"
        : $"Android Emulator OpenGL ES Translator ({name})";

    static readonly Dictionary<string, Func<Args, object?>> Methods = new()
    {
        [AppUtils + ".HideSplash"] = static _ => null,
        [AppUtils + ".versionInfo"] = static _ => "", // the client asks the version server
        [AppUtils + ".streamingAssetsPath"] = static _ => StartPath,
        [AppUtils + ".dataPath"] = static _ => AppPaths.Content,
        [AppUtils + ".externalStorageRoot"] = static _ => AppPaths.Data,
        [AppUtils + ".listInStreamingAssets"] = static args => ListStartFiles((string)args[0]!),
        [AppUtils + ".loadFromStreamingAssets"] = static args => ReadStartFile((string)args[0]!),
        [AppUtils + ".existInStreamingAssets"] = static args => File.Exists(Path.Combine(StartPath, (string)args[0]!)),
        [AppUtils + ".flushPhotoAlbum"] = static _ => null,
        [AppUtils + ".setScreenBrightness"] = static _ => null,
        [AppUtils + ".getStorageAvailaleSize"] = static _ => Device.FreeStorage,
        [AppUtils + ".getBatteryLevel"] = static _ => Device.BatteryLevel,
        [AppUtils + ".setClipboardText"] = static args => Device.Clipboard = (string)args[0]!,
        [AppUtils + ".getClipboardText"] = static _ => Device.Clipboard,
        [AppUtils + ".getAvailMemory"] = static _ => (long)Device.FreeMemory << 20,
        [AppUtils + ".getTotalMemory"] = static _ => (long)Device.MemorySize << 20,
        [AppUtils + ".getAppMemory"] = static _ => (long)Device.UsedMemory << 20,
        [AppUtils + ".getGLESVersion"] = static _ => 0x30000, // what a desktop's OpenGL 3.3 amounts to
        [AppUtils + ".setLocalNotifition"] = static _ => null,
        [AppUtils + ".cancelLocalNotifition"] = static _ => null,
        [AppUtils + ".getDeviceInfo"] = static _ => string.Create(CultureInfo.InvariantCulture, $"{Device.Model}|{Device.SystemName}|{Device.GraphicsName}"),
        [AppUtils + ".getDeviceID"] = static _ => DeviceId,
        [AppUtils + ".GetDeviceType"] = static _ => 0,
        [AppUtils + ".rebootApplication"] = static _ => Restart(),
        [AppUtils + ".findPluginKey"] = static _ => "",
        [AppUtils + ".queryPluginConfig"] = static _ => "",

        [Environment + ".getExternalStorageDirectory"] = static _ => AppPaths.Data,

        [Photos + ".hasCamera"] = static _ => false,
        [Photos + ".cropPhoto"] = static args => ChoosePhoto((int)args[1]!, (int)args[2]!),

        [SDKMiddleware + ".getSDKLoginType"] = static _ => 0, // accounts are the game's own
        [SDKMiddleware + ".getSDKPayType"] = static _ => 0,
        [SDKMiddleware + ".getSDKChannelInfo"] = static _ => """{"channelName":"desktop"}""",
        [SDKMiddleware + ".initSDK"] = static _ => SendLater("OnInitSDKResult", Good),
        [SDKMiddleware + ".login"] = static _ => SendLater("OnLoginResult", Refused),
        [SDKMiddleware + ".logout"] = static _ => SendLater("OnLogoutResult", Good),
        [SDKMiddleware + ".changeAccount"] = static _ => SendLater("OnChangeAccountResult", Refused),
        [SDKMiddleware + ".pay"] = static args => AskToPay((string)args[0]!),
        [SDKMiddleware + ".emitGameEvent"] = static args => TellEvent((string)args[0]!),
        [SDKMiddleware + ".requestIAPProducts"] = static _ => 0,
        [SDKMiddleware + ".realName"] = static _ => false,
    };

    public static bool Has(string className, string method) => Methods.ContainsKey($"{className}.{method}");

    /// <summary>Throws when the phone has no such method.</summary>
    public static object? Call(string className, string method, params Args args) =>
        Methods.TryGetValue($"{className}.{method}", out var answer) ? answer(args) : throw new MissingMethodException(className, method);

    /// <summary>Has another answer take the place of a method's own, which is given back; without one, the method is gone.</summary>
    public static Func<Args, object?>? Exchange(string className, string method, Func<Args, object?>? answer)
    {
        Methods.Remove($"{className}.{method}", out var before);
        if (answer is not null)
            Methods[$"{className}.{method}"] = answer;
        return before;
    }

    public static void Send(string message, string payload) => SceneObject.Find(nameof(PlatformUtils))?.Call(message, payload);

    /// <summary>In the next frame, as the phone never answers within the call.</summary>
    static object SendLater(string message, string payload)
    {
        Routine.Run(Steps());
        return 0;

        IEnumerator Steps()
        {
            yield return null;
            Send(message, payload);
        }
    }

    /// <summary>The middle of a picture that the player chooses: "0;" and its file, "1;" without one, or "2;" for a file that is none.</summary>
    static object? ChoosePhoto(int width, int height)
    {
        FileDialog.ChooseFile("Pictures", "png;jpg;jpeg;webp;bmp", path =>
            Send("OnPortraitCallback", path is null ? "1;" : CutPhoto(path, width, height) is { } file ? "0;" + file : "2;"));
        return null;
    }

    static string? CutPhoto(string path, int width, int height)
    {
        const int longestSide = 8192;
        try
        {
            if (FileUtils.ReadBinary(path) is not { } bytes || Texture.FromFile(bytes, longestSide) is not { } picture)
                return null;
            picture.CutTo(width, height);
            var file = Path.Combine(AppPaths.Data, "portrait.png");
            FileUtils.WriteBytes(file, picture.ToPng());
            EngineObject.Destroy(picture);
            return file;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            LogHelper.Error($"The photo can't be taken over: {e.Message}");
            return null;
        }
    }

    /// <summary>No shop takes money here. The player says how the payment ends.</summary>
    static object AskToPay(string json)
    {
        var order = JsonUtil.JsonParamsToDictionary(json);
        SystemPrompt.ShowMsgBox("TestPayment", Local("TestPaymentAsk", order["productName"], order["spayAmount"]),
            PromptType.Style.CANCEL_OK, _ => Routine.Run(Pay(order["orderId"])), funCancel: static _ => SendLater("OnPayResult", Refused), sureText: "TestPaymentPay");
        return 0;
    }

    /// <summary>The account service hears that the order is paid, and has the game's server book it.</summary>
    static IEnumerator Pay(string order)
    {
        yield return null;
        var service = Config.GetStringHttpVal("PayUrl");
        var isPaid = UploadUtils.IsSafe(service);
        if (isPaid)
        {
            using var request = WebRequest.Post(service, new Dictionary<string, string> { ["orderId"] = order, ["token"] = PayManager.mToken });
            yield return request.Send();
            isPaid = !request.IsError && JsonUtil.ReadParams(request.Text)?.GetValueOrDefault("code") == "10000";
        }
        if (!isPaid)
            LogHelper.Error($"[Pay] the account service has no word of the order {order}");
        Send("OnPayResult", isPaid ? Good : Refused);
    }

    /// <summary>No publisher listens; the log says what one would hear. Events hold no tokens.</summary>
    static object TellEvent(string json)
    {
        LogHelper.Info("[Publisher] " + json);
        return 0;
    }

    static object? Restart()
    {
        GameWindow.Restart();
        return null;
    }

    static string StartPath => File.Exists(AppPaths.Content) ? UnpackStart() : Path.Combine(AppPaths.Content, StartFolder);

    static string? _unpacked;

    /// <summary>The files of the start lie in the package of all content: they are put where they can be read one by one.</summary>
    static string UnpackStart()
    {
        if (_unpacked is not null)
            return _unpacked;
        var folder = Path.Combine(AppPaths.Data, "start");
        using var package = ZipFile.OpenRead(AppPaths.Content);
        foreach (var entry in package.Entries)
            if (entry.FullName.StartsWith(StartFolder + "/", StringComparison.Ordinal) && entry.Name != "" && !entry.FullName.Contains(".."))
            {
                var file = Path.Combine(folder, entry.FullName[(StartFolder.Length + 1)..]);
                Directory.CreateDirectory(Path.GetDirectoryName(file)!);
                entry.ExtractToFile(file, overwrite: true);
            }
        return _unpacked = folder;
    }

    static string[] ListStartFiles(string folder) =>
        Directory.Exists(Path.Combine(StartPath, folder)) ? [.. Directory.GetFiles(Path.Combine(StartPath, folder)).Select(Path.GetFileName)!] : [];

    static byte[]? ReadStartFile(string path) => FileUtils.ReadBinary(Path.Combine(StartPath, path));

    /// <summary>Made up at the first question, and then this device's for good.</summary>
    static string DeviceId
    {
        get
        {
            const string key = "DeviceID";
            if (!Preferences.Has(key))
                Preferences.SetText(key, Guid.NewGuid().ToString("N"));
            return Preferences.GetText(key);
        }
    }
}
