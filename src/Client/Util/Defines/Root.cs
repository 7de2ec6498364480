namespace Vela.Client;

/// <summary>Marks an object of the data as a root.</summary>
public sealed class Root : Script;
