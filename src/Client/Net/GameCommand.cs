using Vela.Client.Core;

namespace Vela.Client;

/// <summary>How all of the game asks the server for something. Each answers whether the request was sent.</summary>
public static partial class GameCommand
{
    static Requester Requester => Instance.Get<Game>()!.GetCore().GetMainRequester();

    /// <summary>Sends a command of a feature; for the arguments see <see cref="Requester.OnCustom"/>.</summary>
    public static bool SendCustom(int iMsg, Args objects) => Requester.OnCustom(iMsg, objects);

    /// <param name="model">How the role moves.</param>
    public static bool RequstMove(int model, float fsrcX, float fsrcZ, float fReqX, float fReqZ, float fHeight, float fYMoveSpeed, float fSpeed) =>
        Requester.OnRequestMove(model, fsrcX, fsrcZ, fReqX, fReqZ, fHeight, fYMoveSpeed, fSpeed);

    public static bool RequstStop(float fReqX, float fReqY, float fReqZ, float fOri) => Requester.OnStopMove(fReqX, fReqY, fReqZ, fOri);
    public static bool Select(string strIdent, int iFuncId) => Requester.OnSelectTarget(strIdent, iFuncId);
    public static bool Speech(string strInfo) => Requester.OnSpeech(strInfo);

    /// <summary>The role is ready in the scene; only then the features' messages come.</summary>
    public static bool ClientReady() => Requester.OnReady();
}
