namespace Vela.Client;

/// <summary>The sprites of one atlas by their names, and the material that shows them.</summary>
public class SpriteAtlas : Script
{
    [Authored] public Material? alphaChanelMaterial { get; set; }
    [Authored] public Dictionary<string, Sprite?> spriteMap { get; set; } = [];

    public Texture? texture => spriteMap.Values.FirstOrDefault()?.texture;
    public Sprite? GetSprite(string name) => spriteMap.GetValueOrDefault(name);
}
