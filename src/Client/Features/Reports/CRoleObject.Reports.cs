using System.Globalization;
using System.Text.Json;

namespace Vela.Client;

public partial class CRoleObject // who plays, and on what, for publisher and server
{
    const string storeKey = "SCOREKEY";

    /// <summary>When the role was made, in seconds since 1970.</summary>
    public long mRoleCTime;
    /// <summary>The levels at which players are asked to rate the game.</summary>
    int[]? checkLvs;

    partial void SubmitRoleInfo()
    {
        if (Config.isCreateLogin)
        {
            Config.isCreateLogin = false;
            SubmitSDKRoleInfo(SDKRoleInfoSubmitEvent.CREAT_ROLE);
        }
        InitSdk();
    }

    public void InitSdk() => SubmitSDKRoleInfo(SDKRoleInfoSubmitEvent.LOGIN);

    partial void SubmitLevel() => SubmitSDKRoleInfo(SDKRoleInfoSubmitEvent.LEVELUP);

    /// <summary>Tells the publisher what became of the role. Accounts of the game's own are no concern of theirs.</summary>
    public void SubmitSDKRoleInfo(SDKRoleInfoSubmitEvent e)
    {
        if (PluginManager.IsEnableUser())
        {
            ReadWide("Name", ref Name);
            Read("RoleCreateTime", ref mRoleCTime);
            PlatformUtils.EmitSDKEvnet(JsonSerializer.Serialize(new SDKRoleSubmitInfo(
                method: Write((int)e),
                roleId: mstrUid,
                roleName: Name,
                roleCTime: Write(mRoleCTime),
                roleLevel: Write(ReadInt("Level")), // mLevel follows once the new level has been celebrated
                serverId: Config.mCurServerInfo?.ID ?? "",
                serverName: Config.mCurServerInfo?.Name ?? "",
                roleBalance: Write(moneyData.MGold),
                userGuild: mstrGuildName)));
        }
        Config.SetCrashReportUserInfo(Name);

        static string Write(long number) => number.ToString(CultureInfo.InvariantCulture);
    }

    partial void SendToken() => OnLogicSendToken();

    /// <summary>Tells the server of the device and of where the game comes from.</summary>
    public void OnLogicSendToken()
    {
        var device = PlatformUtils.QueryPublisherSdkParams();
        if (Config.GetMacAddress() is { Length: > 0 } address)
            GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_TOKEN,
            [
                "android", address, new WideStr(Config.mCurServerInfo?.Name ?? ""), Config.GetPackageName(), PlatformUtils.sdkChannelInfo,
                PlatformUtils.networkReachability == (int)Reachability.Network ? 1 : 0, "", PlatformUtils.GetDeviceID(), Device.Model, "Android OS", Device.SystemName,
                Config.remotedAppVersionCode, device.uuid, device.device_os, device.device_imei, device.from_ch, device.ad_channel, device.nation, device.ad_subchannel,
                device.device_brand, device.device_model,
            ]);
    }

    /// <summary>Asks once for each role, at some levels, whether the player would rate the game in the store that it comes from.</summary>
    partial void CheckStoreLv(int level)
    {
        if (checkLvs is null)
        {
            var levels = GameConfigManager.GetStrVal("StoreLvs");
            if (levels == "")
            {
                LogHelper.Error("store params error");
                return;
            }
            checkLvs = [.. levels.Split(',').Select(static text => int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : 0)];
        }
        var asked = storeKey + mstrUid;
        if (!checkLvs.Contains(level) || Preferences.GetInt(asked) == 1 || StoreAddress() is not { Length: > 0 } store)
            return;
        Notices.Ask(NoticeKind.ForSale, () => SystemPrompt.ShowMsgBox("UI_Tips", Local("HW005"), PromptType.Style.CANCEL_OK,
            _ => Device.OpenAddress(store)));
        Preferences.SetInt(asked, 1);
    }

    static string StoreAddress()
    {
        var app = Config.GetPackageName();
        return app.Contains("google") ? GameConfigManager.GetStrVal("GoogleStoreUrl") : app.Contains("onestore") ? GameConfigManager.GetStrVal("OneStoreUrl") : "";
    }

    partial void SetLocalPush()
    {
        if (Nation != 0)
            TemplateManager.GetTemplateData<PushTimeData>()?.Visit(static notice => SDKPush.AddLocalNotification(notice, loop: false));
    }
}
