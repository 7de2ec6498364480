namespace Vela.Client;

/// <summary>What runes give at first.</summary>
public sealed class RuneBasePackData : TemplateDict<int, BasePropTpl>;

/// <summary>What each further level of a rune adds.</summary>
public sealed class RuneStrPackData : TemplateDict<int, BasePropTpl>;
