namespace Vela.Server;

/// <summary>Where NPCs live.</summary>
public sealed class SpawnTpl : ITemplate<int>
{
    public int ID;
    [TemplateReference(typeof(SceneData))] public int Scene;
    /// <summary>Of the table Npc or FuncNpc.</summary>
    public int Npc;
    /// <summary>So many around a place.</summary>
    public int Count = 1;
    public float X, Z, Radius;
    /// <summary>Degrees.</summary>
    public float Turn;
    /// <summary>Seconds until a dead one is back; 0 for never.</summary>
    public float Return = 12;

    public int GetKey() => ID;
}

public sealed class SpawnData : TemplateDict<int, SpawnTpl>;

/// <summary>What a dead NPC may leave behind.</summary>
public sealed class LootTpl : ITemplate<int>
{
    public int ID;
    public int Npc;
    /// <summary>An item, or COPPER.</summary>
    public string Item = "";
    public int Least = 1, Most = 1;
    /// <summary>From 0 to 1.</summary>
    public float Chance = 1;
    /// <summary>The colour level of equipment, and its stars.</summary>
    public int Color, Stars;

    public int GetKey() => ID;
}

public sealed class LootData : TemplateDict<int, LootTpl>;
