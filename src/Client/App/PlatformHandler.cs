namespace Vela.Client;

/// <summary>What the game does when the publisher's part answers. Tokens stay out of the log.</summary>
public sealed partial class PlatformHandler : IPlatformHandler
{
    public void OnLoginResult(string json)
    {
        if (json == "")
            return;
        var answer = Read(json);
        if (!IsGood(answer))
        {
            PlatformInfo.curPlatform = PlatformUtils.sdkChannelInfo;
            LogHelper.Error("login third party error: " + ResultOf(answer));
            Instance.Get<Game>()!.TerminateGame();
            return;
        }
        PlatformUtils.currentSDKUser.Load(answer);
        LogIn(PlatformUtils.currentSDKUser);
    }

    public void OnLogoutResult(string json)
    {
        if (json == "")
            return;
        var answer = Read(json);
        if (!IsGood(answer))
        {
            LogHelper.Error("OnLogoutResult: " + ResultOf(answer));
            return;
        }
        LogHelper.Info("login out");
        PlatformUtils.currentSDKUser.Clean();
        PlatformInfo.curPlatform = PlatformUtils.sdkChannelInfo;
        Instance.Get<Game>()!.TerminateGame();
    }

    /// <summary>The player goes on with another account: back to the login, and in again.</summary>
    public void OnChangeAccountResult(string json)
    {
        var answer = Read(json);
        if (!IsGood(answer))
            return;
        PlatformUtils.currentSDKUser.Load(answer);
        LogHelper.Info("the account is now " + PlatformUtils.currentSDKUser.uid);
        PlatformInfo.curPlatform = PlatformUtils.sdkChannelInfo;
        Instance.Get<Game>()!.TerminateGame();
        LogIn(PlatformUtils.currentSDKUser);
    }

    /// <summary>Nobody waits any longer. Whether it was paid is up to the server, which then brings what was bought.</summary>
    public void OnPayResult(string json)
    {
        MessageHandler.EndWait(MessageHandler.BuyingTimer);
        LogHelper.DebugFormat("OnPayResult:{0}", ResultOf(Read(json)));
    }

    public void OnExitSDKResult(string json) { }
    public void OnRealNameResult(string json) { }

    static Dictionary<string, string> Read(string json) => JsonUtil.ReadParams(json) ?? [];
    static string? ResultOf(Dictionary<string, string> answer) => answer.GetValueOrDefault("result");
    static bool IsGood(Dictionary<string, string> answer) => ResultOf(answer) == "0";

    /// <summary>The login screen, if it shows, logs in with the account.</summary>
    partial void LogIn(SDKThirdUserInfo account);
}

public sealed partial class FrameDriver
{
    partial void InitPlatform()
    {
        if (PlatformUtils.instance.Alive() is not { } bridge)
            return;
        bridge.handler = new PlatformHandler();
        SDKPush.Setup();
    }
}
