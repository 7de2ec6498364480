namespace Vela.Client;

public sealed partial class TerrainData // the picture that blends the layers of the ground
{
    const int Inner = TerrainConfig.TILE_PIXEL;

    /// <summary>How much of each layer lies where, in red, green, blue and alpha. Each tile has a cell there, with a rim that repeats its edges.</summary>
    public Texture? splatsControlTex { get; set; }

    /// <summary>All ground of the scene as it looks from afar.</summary>
    public Texture? farPicture { get; private set; }
    /// <summary>What that lacks close by, in shades of grey.</summary>
    public Texture? detailPicture { get; private set; }

    int _picturesToCome;
    /// <summary>One of these was asked for, and nobody has said yet whether there is one.</summary>
    internal bool IsPictureToCome => _picturesToCome > 0;

    int Rim => _config.splatsmapControlTexturePadding;
    int Cell => Inner + 2 * Rim;

    partial void LoadSplats(int scene)
    {
        var path = $"Scenes/{scene}/Splatsmap";
        splatsControlTex = AssetManager.Load(path, AssetManager.TYPERES.ETE_TEXTURE2D_PNG) as Texture;
        if (splatsControlTex == null)
            LogHelper.Error("Missing Splatsmap: " + path);
        if (!GameScene.isPlaying)
            return;
        _picturesToCome = 2;
        AssetManager.LoadAsync($"Scenes/{scene}/Textures/CombinTerrain", AssetManager.TYPERES.ETE_TEXTURE2D_JPG, args => farPicture = Keep(args, repeats: false), AssetManager.LoadingPriority.High);
        AssetManager.LoadAsync($"Scenes/{scene}/Textures/GroundDetail", AssetManager.TYPERES.ETE_TEXTURE2D_PNG, args => detailPicture = Keep(args, repeats: true), AssetManager.LoadingPriority.High);
    }

    Texture? Keep(Args? args, bool repeats)
    {
        _picturesToCome--;
        if (args is not [Texture picture])
            return null;
        if (heightmap is null) // the scene is gone
        {
            AssetManager.Unload(picture);
            return null;
        }
        (picture.Repeat, picture.Filter) = (repeats, TextureFilter.Smooth);
        picture.SendAhead();
        return picture;
    }

    partial void ReleaseSplats()
    {
        AssetManager.Unload(splatsControlTex);
        AssetManager.Unload(farPicture);
        AssetManager.Unload(detailPicture);
        (splatsControlTex, farPicture, detailPicture) = (null, null, null);
    }

    /// <summary>The cell that holds a place of the world, by its column and row.</summary>
    (int Column, int Row) CellAt(Vector3 place) => ((int)MathF.Floor((place.X + _config.sceneWidth / 2f) / _config.tileSize), (int)MathF.Floor((place.Z + _config.sceneHeight / 2f) / _config.tileSize));

    /// <summary>Where the inner part of a tile's cell lies, from 0 to 1.</summary>
    public void SplatsmapSTOfTile(Tile tile, out Vector2 offset, out Vector2 scale)
    {
        var (column, row) = CellAt(tile.position);
        var size = (float)_config.splatsmapControlTextureSize;
        offset = new((column * Cell + Rim) / size, (row * Cell + Rim) / size);
        scale = new(Inner / size);
    }

    /// <summary>The pixel under a place of the world; false beyond the scene.</summary>
    public bool GetSplatsmapTexurePixelIndex(Vector3 place, out int x, out int y, out Color color)
    {
        (x, y, color) = (-1, -1, Color.Clear);
        var (dx, dz) = (place.X + _config.sceneWidth / 2f, place.Z + _config.sceneHeight / 2f);
        if (dx < 0 || dz < 0 || dx > _config.sceneWidth || dz > _config.sceneHeight)
            return false;
        (x, y) = (PixelAt(dx, _config.sceneWidth), PixelAt(dz, _config.sceneHeight));
        color = GetPixel(x, y);
        return true;
    }

    /// <summary>The far rim of the scene belongs to the last tile.</summary>
    int PixelAt(float way, int extent)
    {
        var size = _config.tileSize;
        var tile = Math.Min((int)(way / size), extent / size - 1);
        return tile * Cell + Rim + Math.Min((int)(MathF.Floor(way - tile * size) / size * Inner), Inner - 1);
    }

    /// <summary>The samples over a tile, with those on its far edges.</summary>
    (int X, int Z, int Width, int Height) SamplesOf(Tile tile)
    {
        var (from, to) = (WorldPostionToIndex(tile.bounds.Min), WorldPostionToIndex(tile.bounds.Max));
        return ((int)from.X, (int)from.Y, Math.Min((int)to.X, heightmapResolution - 1) - (int)from.X + 1, Math.Min((int)to.Y, heightmapResolution - 1) - (int)from.Y + 1);
    }

    public float[,]? GetHeights(Tile tile)
    {
        var (x, z, width, height) = SamplesOf(tile);
        return GetHeights(x, z, width, height);
    }

    public void SetHeights(Tile tile, float[,] heights)
    {
        var (x, z, _, _) = SamplesOf(tile);
        SetHeights(x, z, heights);
    }

    /// <summary>Counted from the lower left, as tiles are; pictures begin above.</summary>
    int IndexOf(int x, int y) => ((splatsControlTex!.height - 1 - y) * splatsControlTex.width + x) * 4;

    bool IsInPicture(int x, int y) => splatsControlTex.Alive() is { } picture && (uint)x < (uint)picture.width && (uint)y < (uint)picture.height;

    Color GetPixel(int x, int y)
    {
        if (!IsInPicture(x, y))
            return Color.Clear;
        var pixel = splatsControlTex!.Pixels.AsSpan(IndexOf(x, y), 4);
        return Color.FromBytes(pixel[0], pixel[1], pixel[2], pixel[3]);
    }

    void Put(int x, int y, Color color)
    {
        if (IsInPicture(x, y))
            BitConverter.TryWriteBytes(splatsControlTex!.Pixels.AsSpan(IndexOf(x, y), 4), color.Packed);
    }

    /// <summary>Changes a pixel, and the rim where it repeats it. <see cref="ApplySplats"/> has it seen.</summary>
    public void SetSplatsmapPixel(int x, int z, Color color)
    {
        var (left, right) = Reach(x);
        var (down, up) = Reach(z);
        for (var dz = down; dz <= up; dz++) // the corner of the rim, too: four tiles meet there
            for (var dx = left; dx <= right; dx++)
                Put(x + dx, z + dz, color);
    }

    /// <summary>How far a pixel is repeated to both sides.</summary>
    (int Back, int Ahead) Reach(int pixel) => (pixel % Cell == Rim ? -Rim : 0, pixel % Cell == Rim + Inner - 1 ? Rim : 0);

    /// <summary>All of a tile's cell with its rim, along z and then x.</summary>
    public Color[,] GetTilePixels(Tile tile)
    {
        var pixels = new Color[Cell, Cell];
        ForCell(tile, (row, column, x, y) => pixels[row, column] = GetPixel(x, y));
        return pixels;
    }

    public void SetTilePixels(Tile tile, Color[,] colors) => ForCell(tile, (row, column, x, y) => Put(x, y, colors[row, column]));
    public void ClearTilePixels(Tile tile, Color color) => ForCell(tile, (_, _, x, y) => Put(x, y, color));

    void ForCell(Tile tile, Action<int, int, int, int> use)
    {
        var (left, bottom) = CellAt(tile.position);
        for (var row = 0; row < Cell; row++)
            for (var column = 0; column < Cell; column++)
                use(row, column, left * Cell + column, bottom * Cell + row);
    }

    /// <summary>Changed pixels are seen from now on.</summary>
    public void ApplySplats() => splatsControlTex.Alive()?.Changed();
}
