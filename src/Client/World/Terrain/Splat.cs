namespace Vela.Client;

/// <summary>One layer of the ground: a picture, and how it lies there.</summary>
public sealed class Splat
{
    /// <summary>Files keep the move in hundredths.</summary>
    public const float StepsPerOffset = 100;

    Texture? _normalMap;
    bool _isAsked, _isGone, _hasPictureAnswer, _hasReliefAnswer;

    /// <summary>Once it is loaded.</summary>
    public Texture? texture { get; set; }
    /// <summary>The path of the picture; that of its relief ends in "_nmp".</summary>
    public string key { get; set; } = "";
    /// <summary>How often it repeats on a tile along both sides, and how far it is moved.</summary>
    public Vector4 tilingOffset { get; set; } = new(2, 2, 0, 0);
    /// <summary>In degrees.</summary>
    public float rotation { get; set; }

    /// <summary>Its relief; none while that loads.</summary>
    public Texture? normalMap
    {
        get
        {
            if (_normalMap == null && !_isAsked && key.Length > 0)
            {
                (_isAsked, _isGone) = (true, false);
                AssetManager.LoadAsync(key + "_nmp", AssetManager.TYPERES.ETE_TEXTURE2D_PNG, args =>
                {
                    _hasReliefAnswer = true;
                    _normalMap = Taken(args) ?? _normalMap;
                }, AssetManager.LoadingPriority.High);
            }
            return _normalMap.Alive();
        }
    }

    public Splat Clone() => new() { texture = texture, key = key, tilingOffset = tilingOffset, rotation = rotation, _normalMap = _normalMap };

    public static string KeyOfTexturePath(string path) => "Textures/Terrain/" + Path.GetFileNameWithoutExtension(path);

    /// <summary>Nothing more will come: its pictures are there, or there are none to be had.</summary>
    internal bool IsSettled => key.Length == 0 || (_hasPictureAnswer || texture.IsAlive()) && (normalMap.IsAlive() || _hasReliefAnswer);

    /// <summary>Asks for its picture.</summary>
    internal void Load()
    {
        _isGone = false;
        if (key.Length > 0)
            AssetManager.LoadAsync(key, AssetManager.TYPERES.ETE_TEXTURE2D_TGA, args =>
            {
                _hasPictureAnswer = true;
                texture = Taken(args) ?? texture;
            }, AssetManager.LoadingPriority.High);
    }

    /// <summary>What comes after its ground went is given back.</summary>
    Texture? Taken(Args? args)
    {
        if (args is not [Texture loaded])
            return null;
        if (!_isGone)
            return loaded;
        AssetManager.Unload(loaded);
        return null;
    }

    internal void Unload()
    {
        AssetManager.Unload(texture);
        AssetManager.Unload(_normalMap);
        (texture, _normalMap, _isAsked, _isGone, _hasPictureAnswer, _hasReliefAnswer) = (null, null, false, true, false, false);
    }
}
