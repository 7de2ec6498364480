using System.Text.Json.Nodes;

namespace Vela.Server;

/// <summary>
/// Something that is on sale. Its id is the number by which buyers know it: what is put on sale again gets another one, so that nobody pays a price that he never saw.
/// </summary>
public sealed class Stall : Kept
{
    /// <summary>The id of who sells it, and the place among that role's stalls. Scripted players have none.</summary>
    public string Seller { get; set; } = "";
    public int Slot { get; set; }
    /// <summary>An item, or the kind of a pet.</summary>
    public string Item { get; set; } = "";
    public int Color { get; set; }
    public int Star { get; set; }
    /// <summary>A pet or gear as it was: there is no other one like it.</summary>
    public JsonObject? Whole { get; set; }
    /// <summary>What buyers can know of it.</summary>
    public string Told { get; set; } = "";
    public int Count { get; set; }
    public int Sold { get; set; }
    /// <summary>In silver, for one piece.</summary>
    public int Price { get; set; }
    /// <summary>In seconds, as clients count.</summary>
    public long Began { get; set; }
    /// <summary>The row of the data for what scripted players sell, else 0.</summary>
    public int Row { get; set; }

    protected internal override bool IsSound => long.TryParse(Id.Length == 0 ? "1" : Id, out _) && Sold >= 0 && Count > Sold && Price > 0;

    internal long Number => long.Parse(Id);
    internal int Left => Count - Sold;
    /// <summary>As the house found it.</summary>
    internal AuctionItemTpl? Trade;

    /// <summary>What a client can show of a piece: that of a pet holds all that it can do.</summary>
    internal static string Describe(IGameObject thing, bool isPet)
    {
        var props = new JsonObject();
        foreach (var name in isPet ? Player.PetsTold : ["ColorLevel", "Star"])
            props[name] = thing.Int(name);
        if (!isPet)
            props["ModifyAddPackage"] = thing.Text("ModifyAddPackage");
        else
            (props["MaxHP"], props["CurExp"]) = (thing.Long("MaxHP"), thing.Long("CurExp"));
        var told = new JsonObject { ["props"] = props };
        if (isPet)
            told["records"] = SavedRole.SaveThing(thing)["records"]?.DeepClone();
        return told.ToJsonString();
    }
}

/// <summary>What scripted players sell. Sold out, it comes again after a while.</summary>
public sealed class AuctionSampleTpl : ITemplate<int>
{
    public int ID;
    public string Seller = "";
    /// <summary>An item, or the kind of a pet.</summary>
    public string Item = "";
    public int Color, Star;
    public int Count = 1;
    public int Price;
    /// <summary>Of a pet, with what it can do: books between commas.</summary>
    public int Level;
    public string Skills = "";

    public int GetKey() => ID;
}

public sealed class AuctionSampleData : TemplateDict<int, AuctionSampleTpl>;
