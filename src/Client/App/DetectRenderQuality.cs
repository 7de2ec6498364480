/*
 * Grades the device in two passes: CheckAndroid first takes a grade from the graphics name and the
 * memory, then lets the lists of models overrule it. The name is put in lower case and cut into
 * tokens; the first ones choose the chip family, and that family's method searches the rest for a
 * model number. The way there also sets SystemSetting.cpuFrameLock, which the frame loop reads, so
 * asking for a grade changes state.
 */
using System.Globalization;

namespace Vela.Client;

/// <summary>Tells the quality that suits the device, by the name of its graphics chip and its memory.</summary>
public static class DetectRenderQuality
{
    /// <summary>Devices with less megabytes get a low quality, whatever their chip.</summary>
    const int LittleMemory = 1500;

    // Models, in lower case, that get a quality of their own; a later list wins.
    static readonly HashSet<string> highSpec = [], middleSpec = [], lowSpec = [], superLowSpec = [];

    public static GameQuality CheckAndroid()
    {
        LogHelper.Debug(">>>> DeviceModel : " + Device.Model);
        var level = CheckGPUAndroid(HostBridge.GraphicsName);
        // Comes last, so a listed model overrules the memory limit too.
        CheckDeviceAndroid(ref level);
        return level;
    }

    public static void CheckDeviceAndroid(ref GameQuality level)
    {
        var model = Device.Model.ToLowerInvariant();
        if (highSpec.Contains(model)) level = GameQuality.HIGH;
        if (middleSpec.Contains(model)) level = GameQuality.MIDDLE;
        if (lowSpec.Contains(model)) level = GameQuality.LOW;
        if (superLowSpec.Contains(model)) level = GameQuality.SUPER_LOW;
    }

    public static GameQuality CheckGPUAndroid(string gpuName)
    {
        // Below 0 the frame loop doesn't wait. It is set before Check, because the Mali branch
        // there puts its own value in.
        SystemSetting.cpuFrameLock = -1;
        gpuName = gpuName.ToLowerInvariant();
        LogHelper.Debug(">>>> GPU : " + gpuName);
        var level = Check(gpuName);
        return Device.MemorySize < LittleMemory ? GameQuality.LOW : level;
    }

    static GameQuality Check(string gpuName)
    {
        if (gpuName.Contains("opengl es translator")) // an emulator on a desktop
            return GameQuality.HIGH;
        // "Adreno (TM) 530" becomes "adreno", "(tm)", "530". An empty name still gives one empty
        // token, so tokens[0] exists and the default applies.
        var tokens = gpuName.Split(' ', '\t', '\r', '\n', '+', '-', ':');
        switch (tokens[0])
        {
            case var vivante when vivante.Contains("vivante"):
                return GameQuality.LOW;
            case "adreno":
                return CheckGPUAdreno(tokens);
            case "powervr" or "imagination" or "sgx":
                return CheckGPUPowerVR(tokens);
            case "arm" or "mali":
            // Takes names whose first word is something else but whose second is "mali".
            case var _ when tokens.Length > 1 && tokens[1] == "mali":
                SystemSetting.cpuFrameLock = .02f;
                return CheckGPUMali(tokens);
            case "tegra" or "nvidia":
                return CheckGPUTegra(tokens);
            default:
                return GameQuality.LOW;
        }
    }

    public static GameQuality CheckGPUAdreno(string[] tokens)
    {
        // The first token that is a whole number decides; "(tm)" is passed over. The bounds are
        // tried in order and don't rise evenly: 430 is high, 505 middle, 530 high again.
        foreach (var token in tokens.Skip(1))
            if (TryGetInt(out var n, token))
                return n switch
                {
                    < 320 => GameQuality.LOW,
                    < 430 => GameQuality.MIDDLE,
                    < 500 => GameQuality.HIGH,
                    < 530 => GameQuality.MIDDLE,
                    _ => GameQuality.HIGH,
                };
        return GameQuality.LOW;
    }

    public static GameQuality CheckGPUPowerVR(string[] tokens)
    {
        bool sgx = false, rogue = false;
        for (var i = 1; i < tokens.Length; i++)
        {
            var token = tokens[i];
            if (token == "sgx")
                sgx = true;
            else if (token == "rogue")
                rogue = true;
            else if (sgx)
            {
                // "544mp2" is cut to 544. Without a number n is 0 and the search goes on.
                var cores = token.IndexOf("mp", StringComparison.Ordinal);
                TryGetInt(out var n, cores > 0 ? token[..cores] : token);
                // 544 is middle only if "mp" stands in this token or a later one; plain 544 is
                // low.
                if (n >= 1)
                    return n > 544 || n == 544 && tokens.Skip(i).Any(static t => t.Contains("mp")) ? GameQuality.MIDDLE : GameQuality.LOW;
            }
            else if (token.Length > 4 || rogue)
            {
                // One or two letters are cut off: "g6200" gives 6200, middle; "gx6450" gives 6450,
                // high.
                if (token is ['g', var second, ..] && TryGetInt(out var n, token[(char.IsAsciiDigit(second) ? 1 : 2)..]) && n >= 1)
                    return n switch { < 6200 => GameQuality.LOW, < 6450 => GameQuality.MIDDLE, _ => GameQuality.HIGH };
            }
        }
        return GameQuality.LOW;
    }

    public static GameQuality CheckGPUMali(string[] tokens)
    {
        foreach (var token in tokens.Skip(1))
        {
            if (token.Length < 3)
                continue;
            // A blank series means a bare number such as "400", which ends as low.
            var series = token[0] is 't' or 'g' ? token[0] : ' ';
            var cores = token.LastIndexOf("mp", StringComparison.Ordinal);
            // "g72mp12" loses its core count, then its letter, and leaves 72: high, where 71 is
            // middle.
            var number = (cores > 0 ? token[..cores] : token)[(series == ' ' ? 0 : 1)..];
            if (TryGetInt(out var n, number) && n >= 1)
                return (series, n) switch
                {
                    ('g', < 72) => GameQuality.MIDDLE,
                    ('g', < 500) => GameQuality.HIGH,
                    ('t', >= 860) => GameQuality.HIGH,
                    ('t', >= 624 and < 700 or >= 760 and < 800 or >= 820) => GameQuality.MIDDLE,
                    _ => GameQuality.LOW,
                };
        }
        return GameQuality.LOW;
    }

    public static GameQuality CheckGPUTegra(string[] tokens)
    {
        var isOld = false;
        foreach (var token in tokens.Skip(1))
        {
            if (token is "k1" or "x1")
                return GameQuality.HIGH;
            if (!TryGetInt(out var n, token))
                continue;
            if (n >= 3)
                return n > 3 ? GameQuality.HIGH : GameQuality.MIDDLE;
            // 0 to 2 counts as old, but a later token may still decide.
            isOld = true;
        }
        // Without any number the grade is middle.
        return isOld ? GameQuality.LOW : GameQuality.MIDDLE;
    }

    /// <summary>
    /// After a failure value is 0, which the PowerVR search relies on.
    /// </summary>
    public static bool TryGetInt(out int value, string text) => int.TryParse(text, CultureInfo.InvariantCulture, out value);
}
