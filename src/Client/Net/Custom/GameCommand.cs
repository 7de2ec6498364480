namespace Vela.Client;

/// <summary>How all of the game asks the server for something. Each answers whether the request was sent.</summary>
public static partial class GameCommand
{
    public enum MOTION_MODE_ENUM
    {
        MMODE_STOP = 0,
        MMODE_MOTION = 1,
        MMODE_JUMP = 2,
        MMODE_JUMPTO = 3,
        MMODE_FLY = 4,
        MMODE_SWIM = 5,
        MMODE_DRIFT = 6,
        MMODE_CLIMB = 7,
        MMODE_SLIDE = 8,
        MMODE_SINK = 9,
        MMODE_LOCATE = 10,
        MMODE_FLY_UD = 11,
    }

    static Requester Requester => Instance.Get<Game>()!.GetCore().GetMainRequester();

    /// <summary>The server hears what is asked.</summary>
    public static bool HasLine => Instance.Get<Game>()!.GetCore().GetMainNet()?.IsConnected() == true;

    /// <summary>Sends a command of a feature; for the arguments see <see cref="Requester.OnCustom"/>.</summary>
    public static bool SendCustom(CustomHeader iMsg, Args objects) => SendCustom((int)iMsg, objects);

    public static bool SendCustom(int iMsg, Args objects)
    {
        Asked++;
        return Requester.OnCustom(iMsg, objects);
    }

    /// <summary>The same for what goes out at each blow: the cells of a list, which stays the caller's.</summary>
    public static bool SendCustom(CustomHeader iMsg, ValueList cells)
    {
        Asked++;
        return Requester.OnCustom((int)iMsg, cells);
    }

    /// <summary>How many commands of features have gone out: whoever compares it knows whether something was asked.</summary>
    public static int Asked { get; private set; }

    const float SlowestLine = 3;

    /// <summary>How long the line takes to the server and back, as last measured. One that has hung for long says nothing about the next answer.</summary>
    public static float LineSeconds => Math.Min((Instance.Get<Game>()?.PingValue ?? 0) / 1000f, SlowestLine);

    /// <summary>
    /// Sends a line for game masters. The client itself heeds "Invisible 1" and "Invisible 0", which hide and show the own
    /// model, and keeps "UICamera -2" and "UICamera 1", which take the interface off the screen and back.
    /// </summary>
    public static bool SendGM(string content)
    {
        if (content.Contains("Invisible 1"))
            ObjectManager.mRole?.mFBX.Alive()?.SetActive(false);
        else if (content.Contains("Invisible 0"))
            ObjectManager.mRole?.mFBX.Alive()?.SetActive(true);

        if (content.Contains("UICamera -2"))
            return SetInterfaceDepth(-2);
        if (content.Contains("UICamera 1"))
            return SetInterfaceDepth(1);
        return SendCustom(CustomHeader.CLIENT_CUSTOMMSG_GM, [WideStr.Make(content)]);
    }

    static bool SetInterfaceDepth(float depth)
    {
        if (UIManager.GetCurrentCamera() is { } camera)
            camera.depth = depth;
        return true;
    }

    /// <param name="model">A <see cref="MOTION_MODE_ENUM"/>.</param>
    public static bool RequstMove(int model, float fsrcX, float fsrcZ, float fReqX, float fReqZ, float fHeight, float fYMoveSpeed, float fSpeed) =>
        Requester.OnRequestMove(model, fsrcX, fsrcZ, fReqX, fReqZ, fHeight, fYMoveSpeed, fSpeed);

    public static bool RequstStop(float fReqX, float fReqY, float fReqZ, float fOri) => Requester.OnStopMove(fReqX, fReqY, fReqZ, fOri);
    public static bool Select(string strIdent, int iFuncId) => Requester.OnSelectTarget(strIdent, iFuncId);
    public static bool Speech(string strInfo) => Requester.OnSpeech(strInfo);

    /// <summary>The role is ready in the scene; only then the features' messages come.</summary>
    public static bool ClientReady() => Requester.OnReady();

    /// <summary>For arguments that come one by one: <see cref="ValueList.AddBoxed"/>.</summary>
    public static void AddObjectArgs(ref ValueList args, object? o) => args.AddBoxed(o);
}
