namespace Vela.Client;

/// <summary>
/// Finds sprites by their names, which tell their atlas: "common_arrow" lies in "UI/Atlas/commonAtlas". An atlas is loaded
/// at once when it is first needed, and stays until nobody has shown any of it for a while, or the world is left.
/// </summary>
public static class UISpriteManager
{
    public const string HudAtlas = "HUD";
    const string AtlasPath = "UI/Atlas";

    public sealed record SpriteInfo(string name, string atlasName, Sprite sprite);

    /// <summary>Whoever opens a window again soon doesn't wait for its pictures.</summary>
    const float SecondsKept = 600;

    sealed class Held(SpriteAtlas? atlas)
    {
        public readonly SpriteAtlas? Atlas = atlas;
        public double LastUse = Clock.RealTime;
    }

    // What is not there is remembered too: as nothing.
    static readonly Dictionary<string, Held> s_atlasMap = [];
    static readonly Dictionary<string, SpriteInfo?> s_spriteMap = [], s_HUDSpriteMap = [];

    public static Sprite? GetSprite(string? name, out Material? material) => Get(string.IsNullOrEmpty(name) ? null : GetSpriteInfo(name), out material);
    public static Sprite? GetSprite(string? name) => GetSprite(name, out _);
    /// <summary>From the atlas of all that hangs over heads in the world.</summary>
    public static Sprite? GetHUDSprite(string? name, out Material? material) => Get(string.IsNullOrEmpty(name) ? null : GetHUDSpriteInfo(name), out material);

    /// <summary>For pictures that may be missing.</summary>
    public static bool Has(string name) => GetAtlas($"{AtlasPath}/{name.Split('_')[0]}Atlas").Alive()?.GetSprite(name) is not null;

    static Sprite? Get(SpriteInfo? info, out Material? material)
    {
        material = info is null ? null : GetAtlas(info.atlasName).Alive()?.alphaChanelMaterial;
        return info?.sprite;
    }

    public static SpriteInfo? GetSpriteInfo(string name) => name.StartsWith('_') ? null : Find(s_spriteMap, name, null);
    public static SpriteInfo? GetHUDSpriteInfo(string name) => Find(s_HUDSpriteMap, name, HudAtlas);

    static SpriteInfo? Find(Dictionary<string, SpriteInfo?> known, string name, string? prefix)
    {
        if (known.TryGetValue(name, out var info))
            return info;
        if (name.Contains('/') || name.Contains('\\') || name.Contains(".."))
        {
            LogHelper.Error($"{name} is no name of a sprite"); // texts of other players may ask for it
            return known[name] = null;
        }
        var path = $"{AtlasPath}/{prefix ?? name.Split('_')[0]}Atlas";
        var atlas = GetAtlas(path);
        if (atlas.Alive()?.GetSprite(name) is { } sprite)
            info = new(name, path, sprite);
        else
            LogHelper.Error(atlas == null ? $"can't find sprite {name}, invalid atlas {path}" : $"can't find sprite {name} in atlas {path}");
        return known[name] = info;
    }

    public static SpriteAtlas? GetAtlas(string atlas)
    {
        if (!s_atlasMap.TryGetValue(atlas, out var held))
            s_atlasMap[atlas] = held = new(LoadAtlas(atlas));
        held.LastUse = Clock.RealTime;
        return held.Atlas;
    }

    public static SpriteAtlas? LoadAtlas(string atlas) => (AssetManager.Load(atlas, AssetManager.TYPERES.ETE_PREFAB) as SceneObject).Alive()?.Get<SpriteAtlas>();

    /// <summary>Gives an atlas back, and forgets its sprites.</summary>
    public static void UnLoadAtlas(string atlas)
    {
        if (!s_atlasMap.Remove(atlas, out var held))
            return;
        foreach (var sprites in new[] { s_spriteMap, s_HUDSpriteMap })
            foreach (var (name, info) in sprites)
                if (info is null || info.atlasName == atlas)
                    sprites.Remove(name);
        AssetManager.Unload(held.Atlas.Alive()?.sceneObject);
    }

    /// <summary>Gives those back that belong to windows which have been closed for long.</summary>
    public static void UnLoadUnseen(float secondsKept = SecondsKept)
    {
        var graphics = new List<UIGraphic>();
        SceneObject.FindAll(graphics, inactive: true);
        var shown = new HashSet<Texture?>();
        foreach (var graphic in graphics)
        {
            shown.Add(graphic.mainTexture);
            shown.Add((graphic as Image)?.sprite?.texture);
        }
        foreach (var (path, held) in s_atlasMap.ToArray())
            if (held.Atlas.Alive()?.spriteMap.Values.Any(sprite => sprite?.texture is { } texture && shown.Contains(texture)) == true)
                held.LastUse = Clock.RealTime;
            else if (held.Atlas == null || Clock.RealTime - held.LastUse >= secondsKept) // one that couldn't be had may have come since
                UnLoadAtlas(path);
    }

    /// <summary>The world is left, with all panels: the next role opens others. What still shows goes on showing.</summary>
    public static void UnLoadAll()
    {
        foreach (var atlas in s_atlasMap.Keys.ToArray())
            UnLoadAtlas(atlas);
    }

    /// <summary>Sprites stay as long as their atlas: there is nothing to do for one.</summary>
    public static void FreeSprite(Sprite? sprite) { }
}
