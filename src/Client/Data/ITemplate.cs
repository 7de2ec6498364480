namespace Vela.Client;

/// <summary>
/// A row of a data table. Its public fields are the table's columns, by the same names; mark texts that live in the
/// string pool with <see cref="TemplateStrPoolAttribute"/>.
/// </summary>
public interface ITemplate
{
    /// <summary>Derives what the row keeps in another form than its columns, once after it was read. Not on the main thread.</summary>
    void Init() { }
}

/// <summary>A row that is found by its key.</summary>
public interface ITemplate<out K> : ITemplate
{
    K GetKey();
}
