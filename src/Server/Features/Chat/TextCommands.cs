namespace Vela.Server;

public partial class Player // lines for the console that come from the game
{
    /// <summary>The server runs on the player's own machine: whoever plays may also try things out.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_GM)]
    [Request(CustomHeader.CLIENT_CUSTOMMSG_GM_MULTIBYTE)]
    void OnTextCommand(ValueList args)
    {
        string answer;
        try
        {
            answer = World.Console.Run(args.GetString(0, ""), this);
        }
        catch (ArgumentException e)
        {
            answer = e.Message;
        }
        if (answer != "")
            SendCustom(CallbackDefine.SERVER_CUSTOMMSG_GMINFO_MESSAGE, 0, 0, answer);
    }
}
