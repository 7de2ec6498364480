namespace Vela.Client;

/// <summary>What beasts and their gear give.</summary>
public sealed class BeastAttributePackData : TemplateDict<int, BasePropTpl>;
