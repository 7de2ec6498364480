/*
 * Sends the picture that a role has chosen to the game server, and tells a web service of uploaded
 * ones. The two ways don't wait for each other: the game server's answer comes to OnMsgPhotoSign,
 * while Report posts a form in a coroutine and reads the outcome from the JSON that comes back.
 */
using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Vela.Client;

public static partial class MessageHandler // the role's picture
{
    /// <param name="type">0 for a picture of the game's by its name, 1 for one of the player's by its address.</param>
    public static bool OnLogicChangePhoto(int type, string photo)
    {
        const int changePhoto = 1;
        return GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_PHOTO_SIGH, [changePhoto, type, photo]);
    }

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_PHOTO_SIGN)]
    static void OnMsgPhotoSign(int id, ValueList args, object? context)
    {
        const int photoAnswer = 0, good = 1, changed = 160030, refused = 160036;
        // Without a first value the -1 matches no answer and nothing is shown; without a second
        // the 0 counts as refused.
        if (args.GetInt32(0, -1) == photoAnswer)
            SystemText.ShowNoneSystemText(args.GetInt32(1, 0) == good ? changed : refused, null);
    }

    /// <summary>Tells the web service of a picture that the player has uploaded. Nobody waits for it.</summary>
    public static void OnLogicSendPhoto(string address)
    {
        if (ObjectManager.mRole is not { } role)
            return;
        KeyValuePair<string, string>[] form =
        [
            new("Content-Type", "multipart/form-data"), new("roleId", role.mstrUid), new("roleName", role.Name), new("iconUrl", address),
            new("serverId", Config.mCurServerInfo?.ID ?? ""), new("token", PayManager.mToken), new("gameId", Config.gameId.ToString(CultureInfo.InvariantCulture)),
        ];
        UploadCoroutine.StartCoroutineTask(Report(Config.GetStringHttpVal("PhotoUrl"), form));
    }

    static IEnumerator Report(string service, IEnumerable<KeyValuePair<string, string>> form)
    {
        const int good = 200, taken = 160031, refused = 160032;
        // The form carries the player's token, so it is posted only to an address that passes this
        // check.
        if (!UploadUtils.IsSafe(service))
        {
            LogHelper.Error($"[Photo] nothing is told to \"{service}\": the address must begin with https");
            yield break;
        }
        using var request = WebRequest.Post(service, form);
        yield return request.Send();
        // A failed request or a status other than 200 is only logged. With 200, the code "10000"
        // shows 160031 and another code 160032; an answer without a code shows nothing.
        if (request.IsError || request.Status != good)
            LogHelper.Error($"[Photo] {(request.IsError ? request.Error : request.Text)}");
        else if (CodeOf(request.Text) is { } code)
            SystemText.ShowNoneSystemText(code == "10000" ? taken : refused, null);
    }

    /// <summary>
    /// A number and a string read alike: {"code":10000} and {"code":"10000"} both give "10000".
    /// Broken JSON, or JSON that isn't an object, gives null.
    /// </summary>
    static string? CodeOf(string answer)
    {
        try
        {
            return (JsonNode.Parse(answer) as JsonObject)?["code"]?.ToString();
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
