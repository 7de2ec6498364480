namespace Vela.Client;

/// <summary>A text that tables share.</summary>
public sealed class StrPoolDataTpl : ITemplate<int>
{
    public int ID;
    public string Content = "";

    public int GetKey() => ID;
}

/// <summary>
/// The texts of all tables, each held once. It is loaded before every other table, and rows get their texts from it
/// while they are read.
/// </summary>
public sealed class StrPoolData : TemplateArray<StrPoolDataTpl>
{
    /// <summary>The pool that rows read from, on whatever thread that is.</summary>
    internal static volatile StrPoolData? Current;

    public override void Init()
    {
        base.Init();
        Current = this;
    }

    public string? GetTpl(int id) => GetTemplate(id, allowNull: true)?.Content;

    /// <summary>The text of an id above 0, or else <paramref name="str"/>.</summary>
    public string? GetTpl2(int id, string? str) => id > 0 && GetTpl(id) is { } text ? text : str;
}

/// <summary>Marks a text of the client's table rows that is worth holding once for all of them: names, descriptions, icons, paths.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class TemplateStrPoolAttribute : Attribute;
