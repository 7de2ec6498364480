/*
 * Keeps collectable cards as a table keyed by text: each row is a CardTpl, found by its ID.
 */
namespace Vela.Client;

/// <summary>The cards that a player can collect.</summary>
public sealed class CardClientData : TemplateDict<string, CardTpl>;

public sealed class CardTpl : ITemplate<string>
{
    public string ID = "", Name = "", CardDesc = "", GetDesc = "";
    public string CardSprite = "";
    public int IsRecommend, HasLimitTime, CardType;

    public string GetKey() => ID;
}
