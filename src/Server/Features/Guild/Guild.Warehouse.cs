using System.Text.Json.Nodes;

namespace Vela.Server;

/// <summary>A piece of gear that a member gave to the guild, as it was.</summary>
public sealed class GuildGear
{
    public string Uid { get; set; } = "";
    public string Item { get; set; } = "";
    public int Color { get; set; }
    public int Star { get; set; }
    public string Extras { get; set; } = "";
    public JsonObject Whole { get; set; } = [];

    internal static GuildGear Of(IGameObject piece) => new()
    {
        Uid = piece.Text("UniqueID"), Item = piece.Text("Config"), Color = piece.Int("ColorLevel"), Star = piece.Int("Star"), Extras = piece.Text("ModifyAddPackage"),
        Whole = SavedRole.SaveThing(piece),
    };

    /// <summary>Its number, its kind, and what is special about it.</summary>
    internal object[] Write() =>
        [Uid, Item, new JsonObject { ["props"] = new JsonObject { ["Star"] = Star, ["ColorLevel"] = Color, ["ModifyAddPackage"] = Extras } }.ToJsonString()];
}

/// <summary>Somebody gave a piece, took one or threw one away.</summary>
public sealed class GuildGearLine
{
    public string Who { get; set; } = "";
    public GuildWareOperate What { get; set; }
    public long Time { get; set; }
    /// <summary>Only what can be told of it.</summary>
    public GuildGear Gear { get; set; } = new();
}

public sealed partial class Guild // its warehouse
{
    const int LongestGearLog = 50;

    public List<GuildGear> Warehouse { get; set; } = [];
    /// <summary>The newest last.</summary>
    public List<GuildGearLine> WarehouseLog { get; set; } = [];

    internal void NoteGear(string who, GuildWareOperate what, GuildGear gear)
    {
        if (WarehouseLog.Count >= LongestGearLog)
            WarehouseLog.RemoveAt(0);
        WarehouseLog.Add(new()
        {
            Who = who, What = what, Time = World.Milliseconds / 1000,
            Gear = new() { Uid = gear.Uid, Item = gear.Item, Color = gear.Color, Star = gear.Star, Extras = gear.Extras },
        });
        Changed();
    }

    /// <summary>All who look at the warehouse read on.</summary>
    /// <param name="lines">So many are new.</param>
    internal void TellWarehouseLog(int lines)
    {
        foreach (var player in Present.Where(static player => player.HasClient).ToArray())
            player.TellWarehouseLog(lines);
    }
}

public sealed partial class GuildMember
{
    /// <summary>For gear that it gave to the warehouse.</summary>
    public int WarehousePoints { get; set; }
}
