/*
 * Runs login side requests as stages in StageParal, next to the login's main path. Enter sends the
 * GET, and the HTTP callbacks bring the body or the error. A good reply lands in
 * PlayerInfoData.shopConfigInfo and the stage removes itself; a bad one goes to LoginCB through
 * OnFailed.
 */
using System.Text.Json;
using Vela.Client.Core.Net;

namespace Vela.Client;

/// <summary>Fetches settings beside the login.</summary>
public abstract class ConfigStage : HttpStage
{
    public override void OnFinish(LogicStage? nextAtage)
    {
        GetLogic().StageParal.RemoveStage(this);
        if (nextAtage != null)
            GetLogic().StageParal.AddStage(nextAtage);
    }

    public override void OnFailed(EmLoginResult result, string errorCode)
    {
        GetLogic().StageParal.RemoveStage(this);
        GetLogic().LoginCB?.Invoke(result, errorCode);
    }
}

/// <summary>Fetches what the shop of the app sells.</summary>
public sealed class GameConfigStage : ConfigStage
{
    public override void Enter()
    {
        if (!HttpRequest(Url, null, "GET"))
            OnFailed(EmLoginResult.EM_LOGIN_RESULT_SHOP_CONFIG_FAILED, "");
    }

    public override void OnHttpFinish(HttpAsyncResult result, string data)
    {
        if (data == "")
            return;
        var reply = WebReply.Read(data);
        // The pattern catches both an unreadable reply (null) and one with another code; the first
        // reports an empty error code.
        if (reply is not { Code: WebReply.Good })
        {
            Trace(EmLogType.EM_LOG_DEBUG, "shop config reply:{0}", data);
            OnFailed(EmLoginResult.EM_LOGIN_RESULT_SHOP_CONFIG_FAILED, reply?.Code ?? "");
            return;
        }
        PlayerInfoData.shopConfigInfo = ReadShop(reply.Value.Object);
        OnFinish(null);
    }

    /// <summary>
    /// Copies the top-level members and lifts two out of normalEnv: {"a":1,"normalEnv":{"id":7}}
    /// gives a, normalEnv and envId 7. Anything but an object gives null, while a missing normalEnv
    /// or id throws.
    /// </summary>
    static Dictionary<string, JsonElement>? ReadShop(JsonElement obj)
    {
        if (obj.ValueKind != JsonValueKind.Object)
            return null;
        var shop = obj.EnumerateObject().ToDictionary(static member => member.Name, static member => member.Value);
        var place = obj.GetProperty("normalEnv");
        shop["envId"] = place.GetProperty("id");
        if (place.TryGetProperty("areaList", out var areas) && areas.ValueKind == JsonValueKind.Array)
            shop["areaList"] = areas;
        return shop;
    }

    public override void OnHttpException(HttpAsyncResult result, string msg)
    {
        Trace(EmLogType.EM_LOG_EXCEPTION, "{0}", msg);
        OnFailed(EmLoginResult.EM_LOGIN_RESULT_SHOP_CONFIG_FAILED, "");
    }
}
