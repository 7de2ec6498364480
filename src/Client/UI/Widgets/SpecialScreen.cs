using System.Globalization;
using System.Text;
using System.Text.Json;

namespace Vela.Client;

/// <summary>
/// Moves what hugs the sides of the screen away from the notch of a phone, also when the phone is turned over. How far, a
/// service tells by the kind of device. There is none of these where nothing has to move.
/// </summary>
public class SpecialScreen : Script
{
    /// <summary>True when the notch came to the left.</summary>
    public delegate void ScreenRotateCallback(bool isLeft);

    Dictionary<string, UIRect?[]>? dicSceenFitLeft, dicSceenFitRight;

    /// <summary>Width of the notch in units of the interface, and that of a hole, which counts without one.</summary>
    public static float PmpOffsetX { get; set; }
    /// <inheritdoc cref="PmpOffsetX"/>
    public static float PmpHoleOffsetX { get; set; }
    /// <summary>Whether panels have to register what lies at their sides.</summary>
    public static bool BFitScreen { get; set; }
    /// <inheritdoc cref="BFitScreen"/>
    public static bool BFitHole { get; set; }

    public ScreenRotateCallback? screenRotateCallback { get; set; }

    /// <summary>The side on which the phone lies, or lay before it was held in another way.</summary>
    public DeviceOrientation CurOrientation
    {
        get;
        set
        {
            field = value;
            screenRotateCallback?.Invoke(value == DeviceOrientation.LandscapeLeft);
            OnScreenRotate();
        }
    } = DeviceOrientation.LandscapeLeft;

    public static void Init() => UploadCoroutine.StartCoroutineTask(RequestOffset());

    /// <summary>Asks the service once. Without its address, nothing about the device is sent.</summary>
    public static IEnumerator RequestOffset()
    {
        var address = Config.GetStringHttpVal("device");
        if (address.Length == 0)
            yield break;
        var body = JsonUtil.DictionaryToJsonParams(new Dictionary<string, string?>
        {
            ["osVersion"] = Device.SystemName,
            ["os"] = "Android",
            ["deviceId"] = PlatformUtils.GetDeviceID(),
            ["deviceModel"] = Device.Model,
            ["appCode"] = Config.remotedAppVersionCode.ToString(),
            ["appVersion"] = Config.remotedVersionName,
            ["cpu"] = Device.ProcessorName,
            ["gpu"] = Device.GraphicsName,
            ["mem"] = Device.MemorySize.ToString(),
            ["deviceType"] = "Handheld",
            ["deviceName"] = Device.Model,
        });
        using var request = WebRequest.Post(address, Encoding.UTF8.GetBytes(body), "application/json");
        yield return request.Send();
        if (!request.IsError)
            TakeAnswer(request.Text);
    }

    static void TakeAnswer(string json)
    {
        try
        {
            using var answer = JsonDocument.Parse(json);
            if (answer.RootElement is not { ValueKind: JsonValueKind.Object } root || !root.TryGetProperty("obj", out var offsets) || offsets.ValueKind != JsonValueKind.Object)
                return;
            PmpOffsetX = Read(offsets, "screenOffset", PmpOffsetX);
            PmpHoleOffsetX = Read(offsets, "holeOffset", PmpHoleOffsetX);
        }
        catch (JsonException)
        {
            return; // the service is down or not one of ours: nothing moves
        }
        if (PmpOffsetX <= 0)
            return;
        BFitScreen = true;
        var own = new SceneObject(nameof(SpecialScreen));
        own.Add<SpecialScreen>();
        own.Add<DontDestroy>();
    }

    static float Read(JsonElement offsets, string name, float missing)
    {
        if (!offsets.TryGetProperty(name, out var value))
            return missing;
        return float.TryParse(JsonUtil.Text(value), CultureInfo.InvariantCulture, out var offset) && float.IsFinite(offset) ? offset : 0;
    }

    /// <summary>Takes what a panel has at its sides, once for each name. <see cref="OnScreenRotate"/> then places it.</summary>
    public void AddToScreenFitDic(string name, UIRect?[]? leftGos, UIRect?[]? rightGos)
    {
        (dicSceenFitLeft ??= []).TryAdd(name, leftGos ?? []);
        (dicSceenFitRight ??= []).TryAdd(name, rightGos ?? []);
    }

    /// <summary>Lets a panel's elements be, where they are.</summary>
    public void ClearScreenFitDic(string name)
    {
        dicSceenFitLeft?.Remove(name);
        dicSceenFitRight?.Remove(name);
    }

    public void ClearAllScreenFitDic() => dicSceenFitLeft = dicSceenFitRight = null;

    /// <summary>Places all elements for the side on which the phone lies.</summary>
    public void OnScreenRotate()
    {
        var offset = PmpOffsetX != 0 ? PmpOffsetX : PmpHoleOffsetX;
        var isLeft = BLandscapeLeft();
        Place(dicSceenFitLeft, isLeft ? offset : 0, mayStay: isLeft);
        Place(dicSceenFitRight, isLeft ? 0 : -offset, mayStay: !isLeft);
    }

    static void Place(Dictionary<string, UIRect?[]>? elements, float x, bool mayStay)
    {
        if (elements is null || x == 0 && mayStay)
            return;
        foreach (var ofPanel in elements.Values)
            foreach (var element in ofPanel)
                if (element.Alive() is { } place)
                    place.anchoredPosition = place.anchoredPosition with { X = x };
    }

    /// <summary>Whether the notch is on the left; so it is where nobody knows.</summary>
    public bool BLandscapeLeft() => Device.Orientation == DeviceOrientation.Unknown || CurOrientation == DeviceOrientation.LandscapeLeft;

    static bool IsOnSide(DeviceOrientation orientation) => orientation is DeviceOrientation.LandscapeLeft or DeviceOrientation.LandscapeRight;

    protected override void Created()
    {
        Instance.Set(this);
        if (IsOnSide(Device.Orientation))
            CurOrientation = Device.Orientation;
    }

    protected override void Frame()
    {
        if (IsOnSide(Device.Orientation) && Device.Orientation != CurOrientation)
            CurOrientation = Device.Orientation;
    }

    protected override void Destroyed()
    {
        Instance.Clean<SpecialScreen>();
        ClearAllScreenFitDic();
        screenRotateCallback = null;
    }
}

public partial class FrameDriver
{
    partial void InitSpecialScreen() => SpecialScreen.Init();
}
