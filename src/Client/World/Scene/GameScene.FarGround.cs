namespace Vela.Client;

public sealed partial class GameScene // where its ground is fine, and where it is coarse
{
    const float CutOut = 1.4f, FarAhead = 128, Aside = .1f;

    static SceneObject? terrainCombineRoot;

    Vector4 _TileCenterPos;

    /// <summary>Those around the eye.</summary>
    public IReadOnlyList<Tile> Tiles => tiles;

    public static Transform TerrainCombineRoot => Root(ref terrainCombineRoot, "TerrainCombineRoot", SceneRoot);

    /// <summary>The tile under the eye and those around it have all their detail; there the coarse ground is cut out.</summary>
    void UpdateOwnTiles()
    {
        if (!terrainConfig.useTerrainCombine || GetTileAt(eyePos) is not { } middle)
            return;
        SetWhole(middle, middle.left, middle.right, middle.top, middle.bot, middle.top_left, middle.top_right, middle.bot_left, middle.bot_right);
        if (terrainConfig.tileLoadingFactor >= FarAhead)
            UpdateOwnTilesAdditional(middle);
        _TileCenterPos = new(middle.position.X, _TileCenterPos.Y, middle.position.Z, terrainConfig.tileSize * CutOut);
        ShaderValues.SetVector("_TileCenterPos", _TileCenterPos);
    }

    static void SetWhole(params ReadOnlySpan<Tile?> tiles)
    {
        foreach (var tile in tiles)
            tile?.terrain.Alive()?.lodLevel = 0;
    }

    /// <summary>Further ones where the eye looks.</summary>
    void UpdateOwnTilesAdditional(Tile middle)
    {
        var (x, z) = (eyeForward.X, eyeForward.Z);
        var (isAside, isAhead) = (MathF.Abs(x) > Aside, MathF.Abs(z) > Aside);
        if (isAside && (x > 0 ? middle.right : middle.left) is { } side)
            SetWhole(x > 0 ? [side.right, side.top_right, side.bot_right] : [side.left, side.top_left, side.bot_left]);
        if (!isAhead)
            return;
        if ((z > 0 ? middle.top : middle.bot) is { } ahead)
            SetWhole(z > 0 ? [ahead.top, ahead.top_left, ahead.top_right] : [ahead.bot, ahead.bot_left, ahead.bot_right]);
        if (isAside)
            SetWhole(z > 0 ? x > 0 ? middle.top_right?.top_right : middle.top_left?.top_left : x > 0 ? middle.bot_right?.bot_right : middle.bot_left?.bot_left);
    }
}
