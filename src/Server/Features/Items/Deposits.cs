namespace Vela.Server;

/// <summary>
/// What a player has paid for something that may still come to nothing. It is noted down with the payment, so that it comes back also when the game ends first, however that happens.
/// </summary>
public sealed class Deposit : Kept
{
    public string Uid { get; set; } = "";
    /// <summary>What comes back, as <see cref="Player.GiveThings"/> takes it.</summary>
    public string Things { get; set; } = "";
    /// <summary>What has been won for it meanwhile, and comes in its place.</summary>
    public MissedEnds.End? Won { get; set; }

    /// <summary>What it was paid for may still come. That isn't kept, as nothing of the kind goes on over a restart.</summary>
    internal bool IsOpen { get; init; }
}

public sealed partial class World
{
    /// <summary>What was put down comes back, or what was won for it: once, also to somebody who is away.</summary>
    internal void Return(Deposit deposit)
    {
        if (!Rows<Deposit>().Remove(deposit) || KnownById(deposit.Uid)?.Player is not { } player)
            return;
        if (deposit.Won is { } end)
            player.Miss(end);
        else
            player.GiveThings(deposit.Things, isShown: false);
    }
}

public partial class Player
{
    /// <summary>Has paid that. Whoever takes it for good removes it from the rows.</summary>
    internal Deposit PutDown(string things)
    {
        var deposit = new Deposit { Uid = Uid, Things = things, IsOpen = true };
        World.Rows<Deposit>().Add(deposit);
        return deposit;
    }

    /// <summary>The server ended before it was clear what would come of them.</summary>
    [Entering(100)]
    void TakeOldDeposits()
    {
        foreach (var deposit in World.Rows<Deposit>().Where(deposit => deposit.Uid == Uid && !deposit.IsOpen).ToArray())
            World.Return(deposit);
    }
}
