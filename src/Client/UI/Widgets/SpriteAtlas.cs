namespace Vela.Client;

/// <summary>The sprites of one atlas by their names, and the material that shows them.</summary>
public class SpriteAtlas : Script
{
    /// <summary>None for the way that the whole interface is drawn.</summary>
    [Authored] public Material? alphaChanelMaterial { get; set; }
    [Authored] public Dictionary<string, Sprite?> spriteMap { get; set; } = [];

    public Texture? texture => spriteMap.Values.FirstOrDefault()?.texture;
    public Sprite? GetSprite(string name) => spriteMap.GetValueOrDefault(name);

    /// <summary>The sprite that is called exactly so, in any case; or else all whose names hold every word of the search.</summary>
    public List<string> GetListOfSprites(string match)
    {
        var names = spriteMap.Keys.Where(static name => name.Length > 0).ToArray();
        if (Array.Find(names, name => name.Equals(match, StringComparison.OrdinalIgnoreCase)) is { } exact)
            return [exact];
        var words = match.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        return [.. names.Where(name => words.All(word => name.Contains(word, StringComparison.OrdinalIgnoreCase)))];
    }

    /// <summary>Holds these sprites instead, each under its own name.</summary>
    public void SetData(List<Sprite>? sprites)
    {
        spriteMap = [];
        if (sprites is null)
            LogHelper.Error("Sprites is null");
        foreach (var sprite in sprites ?? [])
            spriteMap.Add(sprite.name, sprite);
    }
}
