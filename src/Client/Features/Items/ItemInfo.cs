namespace Vela.Client;

/// <summary>What the client knows of a kind of item, whichever table it stands in.</summary>
public partial class ItemInfo;
