namespace Vela.Client;

/// <summary>Loads assets of a folder that may not be there. One that the game lacks is missed once; one that comes by download is asked for again after a while.</summary>
sealed class MissingAssets(string folder, AssetManager.TYPERES type)
{
    const double Pause = 1;

    readonly Dictionary<string, double> _askAgain = [];

    public EngineObject? Load(string name)
    {
        if (_askAgain.TryGetValue(name, out var time) && (Clock.RealTime < time || !AssetManager.Has(folder + name, type)))
            return null;
        var asset = AssetManager.Load(folder + name, type);
        if (asset == null)
            _askAgain[name] = Clock.RealTime + Pause;
        else
            _askAgain.Remove(name);
        return asset;
    }
}
