using System.Text.Json;

namespace Vela.Client;

public sealed partial class PlatformUtils // parts of the phone that a channel may leave out
{
    const string Adjust = "com.ruvela.AdjustUtils", Notifications = "com.ruvela.plugins.LocalNotification";
    const string Publisher = "com.publisher.SdkHelper", PublisherDevice = "com.publisher.framework.utils.DeviceUtils";

    static Action<int, string>? sphotoer_callback;

    /// <summary>Only one channel follows what its players do, and has a forum.</summary>
    public static bool HasAdjust => sdkChannelInfo == "rilo";

    public static void ShowUserService() => CallAdjust("ShowCustomerServiceCenter");
    public static void ShowForum() => CallAdjust("ShowForumPage");
    /// <summary>Takes a product with its price, or an event with -1.</summary>
    public static void CallAdjustEvent(string value, double revenue) => CallAdjust("CallAdjustEventTracer", value, revenue);

    static void CallAdjust(string method, params Args args)
    {
        if (!HasAdjust)
            return;
        LogHelper.Debug($"{method} {string.Join(' ', args)}");
        try
        {
            HostBridge.Call(Adjust, method, args);
        }
        catch (Exception e) // the game goes on without it
        {
            LogHelper.Debug(e.Message);
        }
    }

    /// <summary>Has the store tell purchases that were paid and not delivered.</summary>
    public static void QueryConsumeable()
    {
        if (HasAdjust)
            HostBridge.Call(Adjust, "QueryConsumable");
    }

    public static bool GetPushFlagNight()
    {
        LogHelper.Debug("GetPushFlagNight");
        return HasAdjust && (bool)HostBridge.Call(Adjust, "GetPushFlagNight")!;
    }

    public static void UpdatePushFlags(bool day, bool night)
    {
        LogHelper.Debug($"UpdatePushFlags {day} {night}");
        if (HasAdjust)
            HostBridge.Call(Adjust, "UpdatePushFlags", day, night);
    }

    public static bool HasCamera => CheckPluginEnable("SPhotoer") && (bool)HostBridge.Call(HostBridge.Photos, "hasCamera")!;

    /// <summary>Calls back with 0 and the path of the picture, or another number.</summary>
    public static void TakeAndCropPhoto(Action<int, string> callback, int width, int height) => CropPhoto(1, callback, width, height);
    /// <inheritdoc cref="TakeAndCropPhoto"/>
    public static void SelectAndCropPhoto(Action<int, string> callback, int width, int height) => CropPhoto(2, callback, width, height);

    static void CropPhoto(int source, Action<int, string> callback, int width, int height)
    {
        if (!CheckPluginEnable("SPhotoer"))
        {
            callback(-1, "");
            return;
        }
        sphotoer_callback = callback;
        HostBridge.Call(HostBridge.Photos, "cropPhoto", source, width, height);
    }

    [Operation]
    void OnPortraitCallback(string result)
    {
        if (result.Split(';', 2) is [var code, var path] && int.TryParse(code, out var number))
            sphotoer_callback?.Invoke(number, path);
    }

    /// <summary>The device can tell of the game while it is closed.</summary>
    public static bool HasNotifications => CheckPluginEnable("LocalNotification");

    static void Notify(string method, params Args args)
    {
        if (HasNotifications)
            HostBridge.Call(Notifications, method, args);
    }

    /// <summary>First at a moment of local time, and then again after each cycle.</summary>
    public static void setLocalNotificationAt(int id, long localStampSeconds, string title, string content, int cycleSeconds)
    {
        LogHelper.Info($"Add LocalNotification id:{id}");
        Notify("setLocalNotificationAt", id, localStampSeconds, title, content, cycleSeconds);
    }

    public static string currentNotifications() => HasNotifications ? (string)HostBridge.Call(Notifications, "currentNotifications")! : "";
    public static void cancelLocalNotificationAt(int id) => Notify("cancelLocalNotificationAt", id);
    public static void cancelAllNotifications() => Notify("cancelAllNotifications");
    public static void showAutoStartupSetting() => Notify("showAutoStartupSetting");
    public static void removeAllNoDisturbEveryday() => Notify("removeAllNoDisturbEveryday");

    /// <summary>No notices between two moments of each day, in seconds after midnight.</summary>
    public static void addNoDisturbEveryday(int secsOff0From, int secsOff0To)
    {
        const int day = 24 * 60 * 60;
        removeAllNoDisturbEveryday();
        Notify("addNoDisturbEveryday", secsOff0To < secsOff0From ? secsOff0From - day : secsOff0From, secsOff0To);
    }

    /// <summary>Empty but on the publisher's own channel.</summary>
    public static Config.PublisherSdkParams QueryPublisherSdkParams()
    {
        var device = new Config.PublisherSdkParams();
        if (sdkChannelInfo != "pub")
            return device;
        try
        {
            device = new()
            {
                uuid = Ask("dev_uuid"),
                device_os = GetDeviceOS(),
                device_imei = Ask("imei"),
                from_ch = Ask("pub_channelId"),
                ad_channel = int.TryParse(Ask("pub_mainchannel"), out var number) ? number : 0,
                ad_subchannel = Ask("pub_secochannel"),
                nation = "CN",
                device_brand = (string)HostBridge.Call(PublisherDevice, "GetBrand")!,
                device_model = (string)HostBridge.Call(PublisherDevice, "GetPhoneModelName")!,
            };
            LogHelper.DebugFormat("PublisherSdk uuid:{0} device_os:{1} device_imei:{2} from_ch:{3} ad_channel:{4} ad_subchannel:{5}, device_brand:{6}, device_model:{7}",
                device.uuid, device.device_os, device.device_imei, device.from_ch, device.ad_channel, device.ad_subchannel, device.device_brand, device.device_model);
        }
        catch (Exception e) // the login goes on without it
        {
            LogHelper.Exception(e);
        }
        return device;

        static string Ask(string key) => (string)HostBridge.Call(Publisher, "query", key)!;
    }

    /// <summary>Steps of the login for an analysis that this channel has not: nothing is sent.</summary>
    public static void TrackSensorsAnalytics(string id, Dictionary<string, string> pointData) =>
        TrackSensorsAnalytics(id, JsonSerializer.Serialize(pointData));
    public static void TrackSensorsAnalytics(string id, string json) { }
}
