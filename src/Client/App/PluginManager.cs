namespace Vela.Client;

/// <summary>Who takes care of accounts and payments.</summary>
public static class PluginManager
{
    /// <summary>The publisher's accounts are used, not the game's own.</summary>
    public static bool IsEnableUser() => PlatformUtils.loginMethod != PlatformLoginMethod.PASSWORD;
    public static bool IsEnablePay() => PlatformUtils.payMethod != PlatformPayMethod.DEVELOP;
}
