namespace Vela.Client;

/// <summary>Marks a column that holds keys of another table: the content builder refuses a key that isn't there.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class TemplateReferenceAttribute(Type table) : Attribute
{
    public Type Table => table;

    /// <summary>What stands for no row at all.</summary>
    public string None { get; init; } = "0";

    /// <summary>The one table whose rows must keep to it, of those that have the column.</summary>
    public Type? OnlyFor { get; init; }
}
