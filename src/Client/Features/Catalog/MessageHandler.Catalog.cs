namespace Vela.Client;

public static partial class MessageHandler // cards. What comes of it is seen in the cards, the entries and the card dust
{
    static bool SendCatalog(C2SCatalogMsg what, params Args args) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_CATALOG, [(int)what, .. args]);

    /// <summary>Takes cards apart.</summary>
    /// <param name="cards">How many kinds, and then each card with its number.</param>
    public static bool OnLogicCatalogDecompose(ValueList cards) => SendCatalog(C2SCatalogMsg.Decompose, cards);
    public static bool OnLogicCatalogCompose(string card, int count) => SendCatalog(C2SCatalogMsg.Compose, card, count);
    public static bool OnLogicCatalogActive(int entry) => SendCatalog(C2SCatalogMsg.Activate, entry);
    /// <summary>Draws the stars of an entry again.</summary>
    public static bool OnLogicCatalogRedraw(int entry) => SendCatalog(C2SCatalogMsg.Redraw, entry);
}

/// <summary>What a request about cards is for.</summary>
public enum C2SCatalogMsg { Decompose, Compose, Activate, Redraw }
