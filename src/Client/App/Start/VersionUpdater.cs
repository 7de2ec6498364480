/*
 * Gets the version data as JSON, checks it and spreads it over Config, where the later stages find
 * versions and addresses. LoadVersionData takes the text that the platform already has, or has
 * LoadConfigText fetch it; VersionData parses it and Publish copies it. LoadConfigText is also
 * open to other callers and takes several addresses, each asked through StartFile. StartFile
 * decides whether an address is on the web or names one of the game's own files.
 */
using System.Globalization;
using System.Text;
using System.Text.Json;

namespace Vela.Client;

/// <summary>Asks which versions there are, and where the other files and services of the start lie.</summary>
public sealed class VersionUpdater : Script
{
    /// <summary>The answer, as it comes.</summary>
    public sealed class VersionData
    {
        /// <summary>
        /// The four numbers, lvlVersion, appVersion, patchVersion and baseDLC, come as text and are
        /// parsed in Publish. Only lvlVersion may be empty and then counts as 0; an empty text in
        /// one of the others makes the whole answer fail.
        /// </summary>
        public string lvlVersion = "";
        public string appVersion = "";
        public string resUrl = "";
        public string appUrl = "";
        public string reviewVersion = "";
        public string serversUrl = "";
        public string noticeUrl = "";
        public string pushUrl = "";
        public string protocolUrl = "";
        public string profileUrl = "";
        public string disableAssetRepair = "";
        public string versionName = "";
        public string abQueryUrl = "";
        public string patchVersion = "";
        public string baseDLC = "";
        public bool? s1;
        public bool? r1;
        public string[]? plugins;

        /// <summary>
        /// On failure data is a fresh, empty object, so callers have to go by the result and not by
        /// data.
        /// </summary>
        public static bool TryParseFromJson(string json, out VersionData data)
        {
            try
            {
                data = PlatformUtils.GetJsonConfig<VersionData>(json);
                return true;
            }
            catch (JsonException e)
            {
                LogHelper.Error($"The version data can't be read: {e.Message}");
                data = new();
                return false;
            }
        }
    }

    /// <summary>Calls back with false when the answer makes no sense.</summary>
    public IEnumerator LoadVersionData(Action<bool> onFinish, bool forceQuery)
    {
        var text = PlatformUtils.GetVersionJson();
        if (text == "" || forceQuery)
        {
            // With forceQuery a stored text may be there. It is cleared so that an empty text
            // below can only mean that no answer came.
            text = "";
            yield return LoadConfigText([VersionAddress()], answer => text = answer);
        }
        // onFinish isn't called in this case, so whoever waits for it doesn't go on.
        if (text == "")
            yield break; // the player leaves
        // Publish runs only after the text was parsed, and its own result decides as well.
        onFinish(VersionData.TryParseFromJson(text, out var data) && Publish(data));
    }

    /// <summary>
    /// Unless the settings come from the web, bdmConfig is itself the address or path, with nothing
    /// added.
    /// </summary>
    static string VersionAddress()
    {
        if (Config.configLoadFrom != ConfigLoadFrom.Web)
            return Config.bdmConfig;
        // With a platform object the version is the simulated one, which lets the launch settings
        // choose what the server is asked for.
        var version = Config.usePlatformObject ? Config.simVersionCode : Config.packageInfo.versionCode;
        var app = Config.GetPackageName();
        return $"{Config.bdmConfig}/{app}?v={version}&deviceId={PlatformUtils.GetDeviceID()}&game={Config.packageInfo.game}";
    }

    static bool Publish(VersionData data)
    {
        // All four numbers are read before the first value is written, so a bad answer leaves
        // Config as it was.
        if (!Read(data.lvlVersion == "" ? "0" : data.lvlVersion, "lvlVersion", out var lvlVersion) ||
            !Read(data.appVersion, "appVersion", out var appVersion) ||
            !Read(data.patchVersion, "patchVersion", out var patchVersion) ||
            !Read(data.baseDLC, "baseDLC", out var baseDLC))
            return false;
        Config.remotedLVLVersion = lvlVersion;
        // An appVersion of 0 stands for the installed one: on an app with version code 12, "0"
        // gives 12.
        Config.remotedAppVersionCode = appVersion == 0 ? Config.packageInfo.versionCode : appVersion;
        Config.remotedVersionName = data.versionName;
        Config.remotedPatchVersion = patchVersion;
        Config.appUrl = data.appUrl;
        Config.reviewVersion = data.reviewVersion;
        // These two come from the game's own files in both cases, unlike the addresses below that
        // depend on web.
        Config.mstrCustomInfoUrl = Config.GetStreamedUrl("Config/CustomInfo.json");
        Config.mstrProtocolUrl = Config.GetStreamedUrl("Config/Protocol.xml");
        Config.mstrProfileUrl = data.profileUrl;
        Config.mstrRemotedABRootUrl = data.resUrl;
        Config.disableAssetRepair = data.disableAssetRepair == "true";
        Config.abQueryUrl = data.abQueryUrl;
        Config.baseDLCLevel = baseDLC;
        // Notices, servers and notifications take their addresses from the answer only for web
        // settings; otherwise files that came with the game are used, and protocolUrl is empty.
        var web = Config.configLoadFrom == ConfigLoadFrom.Web;
        Config.mstrNoticeUrl = web ? data.noticeUrl : Config.GetStreamedUrl("Config/Notice.json");
        Config.protocolUrl = web ? data.protocolUrl : "";
        Config.mstrServersUrl = web ? data.serversUrl : Config.GetStreamedUrl("Config/Server.json");
        Config.notificationUrl = web ? data.pushUrl : Config.GetStreamedUrl("Config/LocalNotification.json");
        Config.s1 = data.s1 ?? false;
        Config.r1 = data.r1 ?? false;
        Config.plugins = data.plugins;
        return true;
    }

    static bool Read(string text, string name, out int value)
    {
        // Whole numbers only, whatever the language of the device: "1.5" and numbers too large for
        // an int fail.
        if (int.TryParse(text, CultureInfo.InvariantCulture, out value))
            return true;
        LogHelper.Error($"The version data has a \"{name}\" that is no number: \"{text}\"");
        return false;
    }

    /// <summary>The text of the first address that gives one. When none does, the player may have all of them tried again, or leave.</summary>
    public IEnumerator LoadConfigText(IReadOnlyList<string> urls, Action<string> cb, Encoding? encoding = null)
    {
        while (true)
        {
            foreach (var url in urls)
            {
                // Disposed at the end of each pass, also when the loop goes on to the next address
                // or the method ends.
                using var request = StartFile.Ask(url);
                LogHelper.InfoFormat(">> Start Http Request: {0}", request.Address);
                yield return request;
                // An empty file counts as a failure like an error does, so callers can take an
                // empty text as "none came".
                if (request.IsError || request.Bytes.Length == 0)
                    continue;
                // GetString keeps a byte order mark as a character, which would stand before the
                // first one that a parser expects.
                cb((encoding ?? Encoding.UTF8).GetString(request.Bytes).TrimStart('\uFEFF'));
                yield break;
            }
            // 0 is the first button, the exit; it also holds if no choice is reported. Another
            // value starts over with the first address.
            var choice = 0;
            yield return SystemPrompt.WaitMessageBox(2, Config.GetUdpateLangage("VerionJsonError"),
                Config.GetUdpateLangage("ExitBtn"), Config.GetUdpateLangage("ReTryBtn"), chosen => choice = chosen);
            if (choice != 0)
                continue;
            // cb has not been called by then, so the caller must notice by itself that it got no
            // text.
            OnErrorQuit();
            yield break;
        }
    }

    public static void OnErrorQuit() => GameWindow.Quit();
}

/// <summary>Files that the start reads: from the web, or from those that came with the game.</summary>
static class StartFile
{
    const float LongestWait = 30;

    /// <summary>Sends the question. A web address is asked past all caches; a path is one of the game's own files, and there is none beside them.</summary>
    public static WebRequest Ask(string address)
    {
        // The ticks make each address differ from earlier ones. They follow "&" if there is a
        // query already, as in "?v=1&x=...", and "?" if not.
        if (address.StartsWith("http://", StringComparison.Ordinal) || address.StartsWith("https://", StringComparison.Ordinal))
            address += $"{(address.Contains('?') ? '&' : '?')}x={Clock.Now.Ticks}";
        else
            address = FileUtils.DirectorToUrl(Own(address));
        var request = WebRequest.Get(address);
        request.TimeOut = LongestWait;
        // The request is on its way when it is returned; the caller waits for it and disposes it.
        return request.Send();
    }

    /// <summary>Servers name these files, too: whatever they say, no other file of the player's is read.</summary>
    static string Own(string path)
    {
        // Both paths are made full first, so that ".." is resolved before they are compared. The
        // separator after the folder matters: without it "/game/data2/a" would pass as a file in
        // "/game/data".
        var (file, folder) = (Path.GetFullPath(Config.GetStreamedUrl(path)), Path.GetFullPath(Config.GetStreamedUrl(".")));
        return file.StartsWith(folder + Path.DirectorySeparatorChar, StringComparison.Ordinal) ? file : "";
    }
}
