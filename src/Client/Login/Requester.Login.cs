/*
 * Fills in two partial hooks of the requester, for choosing and for creating a role. Both note the
 * step through LoginSteps, which does nothing unless the login log is switched on, and then post a
 * remote log whatever that setting. The hook for creation also completes the message it is handed,
 * in place.
 */
using Vela.Client.Core.Protocol;

namespace Vela.Client.Core;

public sealed partial class Requester
{
    partial void OnChoosingRole(string role_name)
    {
        LoginSteps.Start(LoginLogicLog.LogType.Login_Select_role_begin, ("RoleName", role_name));
        UploadUtils.PostRemoteLog(RemoteLogUploader.LogCode.CHOOSE_ROLE);
    }

    /// <summary>
    /// Changes the caller's own request object, so these fields only count if the hook runs before
    /// the message is written out.
    /// </summary>
    partial void OnCreatingRole(MessageClientCreateRole request)
    {
        (request.channelId, request.connectId, request.thirdId) = (PayManager.mChannelId, PayManager.mConnectId, Config.thirdId);
        var device = PlatformUtils.QueryPublisherSdkParams();
        (request.uuid, request.device_os, request.device_imei) = (device.uuid, device.device_os, device.device_imei);
        (request.from_ch, request.ad_channel, request.ad_subChannel) = (device.from_ch, device.ad_channel, device.ad_subchannel);
        (request.nation, request.device_brand, request.device_model) = (device.nation, device.device_brand, device.device_model);
        LoginSteps.Start(LoginLogicLog.LogType.Login_create_role_begin, ("RoleName", request.RoleName));
        UploadUtils.PostRemoteLog(RemoteLogUploader.LogCode.CREATE_ROLE);
    }
}
