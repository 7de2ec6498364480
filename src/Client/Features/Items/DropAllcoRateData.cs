namespace Vela.Client;

/// <summary>What fighting together is worth, by how many of the team are in the scene.</summary>
public sealed class DropAllcoRateTpl : ITemplate<int>
{
    public int ID;
    /// <summary>More experience, as a share.</summary>
    public float AddExpRate;

    public int GetKey() => ID;
}

public sealed class DropAllcoRateData : TemplateDict<int, DropAllcoRateTpl>;
