namespace Vela.Server;

/// <summary>What supervisors are told, and those whom they silence.</summary>
enum OrderNotice { NoRight = 616111, Silenced, MaySpeak, LockedOut, MayPlay, YouAreSilent, YouMaySpeak }

public partial class Player // keeps order, if it has the right to, or is made to
{
    const string SilentUntil = "SilentUntil";
    const int Silence = 0, Lock = 1; // what can be done to somebody

    [Schema]
    static void DeclareSupervision(ServerSchema schema) => schema.KeepProperty(SilentUntil);

    /// <summary>Nobody hears it for so many seconds; 0 for one who may speak.</summary>
    long SilentSeconds => Math.Max(0, (Object.Long(SilentUntil) - World.Milliseconds) / 1000);

    /// <summary>The first right is to silence others, the second to lock them out of the game.</summary>
    bool MaySupervise(int what) => what is Silence or Lock && (Object.Int("SuperviseLevel") & 1 << what) != 0;

    [Request(CustomHeader.CLIENT_CUSTOMMSG_GM_OPER)]
    void OnSupervise(ValueList args)
    {
        const int ends = 1, aYear = 366 * 24 * 3600;
        var (what, name, seconds) = (args.GetInt32(0, -1), args.GetString(2, ""), args.GetInt32(1, 0) == ends ? 0 : Math.Clamp(args.GetInt32(3, 0), 0, aYear));
        if (!MaySupervise(what))
            Notify((int)OrderNotice.NoRight);
        else if (World.Person(name) is not { } other)
            Notify(FriendNotice.Unknown, name);
        else if (other.Uid == Uid)
            Notify(FriendNotice.Oneself, name);
        else
        {
            if (what == Silence)
                other.BeSilent(seconds);
            else
                World.LockOut(other, seconds);
            LogHelper.Info($"[Server] {Name} {(what == Silence ? "silences" : "locks out")} {name} for {seconds} s");
            Notify((int)(what == Silence ? seconds > 0 ? OrderNotice.Silenced : OrderNotice.MaySpeak : seconds > 0 ? OrderNotice.LockedOut : OrderNotice.MayPlay), new WideStr(name));
        }
    }

    void BeSilent(int seconds)
    {
        Object.Set(SilentUntil, seconds > 0 ? World.Milliseconds + seconds * 1000L : 0L);
        if (seconds > 0)
            TellSilence();
        else
            Notify((int)OrderNotice.YouMaySpeak);
    }

    void TellSilence()
    {
        const int anHour = 3600;
        Notify((int)OrderNotice.YouAreSilent, (int)((SilentSeconds + anHour - 1) / anHour));
    }

    internal void SendAway() => _client?.Refuse(LoginError.SentAway);
}

public sealed partial class World // those who may not play for some time
{
    /// <summary>The player's account can't log in for so many seconds; 0 lets it in again.</summary>
    internal void LockOut(Player player, int seconds)
    {
        Accounts?.LockOut(player.Profile.Account, seconds > 0 ? Milliseconds + seconds * 1000L : 0);
        if (player is ScriptedPlayer scripted)
            scripted.BeLockedOut(seconds);
        else if (seconds > 0)
            player.SendAway();
    }
}
