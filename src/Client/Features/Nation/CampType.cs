namespace Vela.Client;

/// <summary>The camp of a player, as in the property "Nation".</summary>
public enum CampType { None = 0, JIANG = 1, CHAO = 2 }
