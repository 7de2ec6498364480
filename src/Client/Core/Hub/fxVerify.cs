using Vela.Client.Core.Protocol;

namespace Vela.Client.Core;

/// <summary>What the server and the connection give the verify library to reckon with.</summary>
public sealed class VerifyKeys
{
    public byte[]? Info;
    public int DynamicKey = -1, Address = -1;
    public string Server = "", DeviceUid = "";
    public int Port;
}

/// <summary>
/// Signs requests with blocks that the server checks, and encodes account and password.
/// It is no part of the client, which runs without one, too.
/// </summary>
public interface IVerifyLibrary
{
    /// <summary>Called once the device is known, before anything else.</summary>
    void GetInterface() { }
    void Release() { }
    int GetVersion();
    void SetClientCond(byte[] cond);
    void SetClientCode(byte[] code);
    void GetRetEncodeVerify(VerifyKeys keys, Span<byte> block);
    void GetLoginVerify(VerifyKeys keys, Span<byte> block);
    /// <param name="roleName">The name as the request carries it.</param>
    void GetChooseRoleVerify(VerifyKeys keys, ReadOnlySpan<byte> roleName, Span<byte> block);
    void GetSelectVerify(VerifyKeys keys, int functionId, ObjectID target, int index, Span<byte> block);
    /// <param name="arguments">All arguments as the request carries them, the command first.</param>
    void GetCustomVerify(VerifyKeys keys, int index, int count, ReadOnlySpan<byte> arguments, Span<byte> block);
    /// <summary>None to send the plain text.</summary>
    byte[]? EncodeAccount(string account);
    byte[]? EncodePassword(string password);
}

/// <summary>
/// The way to the verify library. Without one, or while the server does not want it, requests carry blocks of zeros,
/// account and password go as plain text.
/// </summary>
public static class fxVerify
{
    public const int BlockSize = 16;
    /// <summary>What a login names as its version when no library signs it.</summary>
    public const int VersionWithout = 768;

    static bool mbUseVerify;

    public static IVerifyLibrary? Library { get; set; }
    public static VerifyKeys Keys { get; } = new();

    static IVerifyLibrary? InUse => mbUseVerify ? Library : null;
    // Before the server sent its settings only the login can be signed.
    static IVerifyLibrary? WithInfo => Keys.Info != null ? InUse : null;

    /// <summary>Makes the library ready to sign for this device.</summary>
    public static void Initalize(string strDeviceUid)
    {
        Keys.DeviceUid = strDeviceUid;
        try
        {
            Library?.GetInterface();
        }
        catch (Exception e) // the game starts without it
        {
            LogHelper.Exception(e);
        }
    }

    public static void UnInitalize() => Library?.Release();

    /// <summary>The game server that requests are signed for.</summary>
    public static void SetLoginInfo(string strServer, int iPort) => (Keys.Server, Keys.Port) = (strServer, iPort);

    /// <summary>Whether the server wants signed requests, from its version message.</summary>
    public static void SetVerifyUse(bool bUse) => mbUseVerify = bUse;

    public static void SetEncode(MessageServerSetEncode settings)
    {
        (Keys.Info, Keys.DynamicKey, Keys.Address) = (settings.Info, settings.DynamicKey, settings.Address);
        Library?.SetClientCond(settings.Cond);
        try
        {
            Library?.SetClientCode(settings.Data);
        }
        catch (Exception e) // the login goes on, and the server decides
        {
            LogHelper.Exception(e);
        }
    }

    public static int GetVersion() => InUse?.GetVersion() ?? VersionWithout;

    // Each fills the block if it can; a new one holds zeros.

    public static void GetRetEncodeVerify(Span<byte> block) => WithInfo?.GetRetEncodeVerify(Keys, block);
    public static void GetLoginVerify(Span<byte> block) => InUse?.GetLoginVerify(Keys, block);

    public static void GetChooseRoleVerify(string roleName, Span<byte> block)
    {
        if (WithInfo is not { } library)
            return;
        var name = new StoreArchive(0);
        new MessageBody(name).Name(ref roleName);
        library.GetChooseRoleVerify(Keys, name.GetData().AsSpan(0, name.GetOffset()), block);
    }

    public static void GetSelectVerify(int functionId, ObjectID target, int index, Span<byte> block) =>
        WithInfo?.GetSelectVerify(Keys, functionId, target, index, block);

    public static void GetCustomVerify(MessageClientCustom request, Span<byte> block)
    {
        if (WithInfo is not { } library)
            return;
        var arguments = new StoreArchive(256);
        request.StoreArguments(arguments);
        library.GetCustomVerify(Keys, request.Index, request.Args.GetCount() + 1, arguments.GetData().AsSpan(0, arguments.GetOffset()), block);
    }

    public static byte[]? EncodeAccount(string account) => InUse?.EncodeAccount(account);
    public static byte[]? EncodePassword(string password) => InUse?.EncodePassword(password);
}
