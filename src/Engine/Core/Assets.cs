namespace Vela.Engine;

/// <summary>Base of everything that is loaded by name rather than placed in a scene.</summary>
public abstract class Asset : EngineObject
{
    /// <summary>Whether other assets were loaded with a reference to it.</summary>
    internal bool IsShared { get; set; }

    /// <summary>The bytes of its large contents in memory; 0 for an asset that is all values.</summary>
    public virtual long MemorySize => 0;

    private protected override void Release() => Unloaded();

    /// <summary>Ends it at once, unless other assets may use it: then it goes with the last of them.</summary>
    public void Unload()
    {
        if (!IsShared)
            DestroyNow(this);
    }

    /// <summary>Gives back memory and what the graphics card holds.</summary>
    protected virtual void Unloaded() { }
}

/// <summary>A file as it is.</summary>
public class TextAsset : Asset, IDecodedAsset
{
    string? _text;

    public byte[] bytes { get; set; } = [];
    public override long MemorySize => bytes.Length;
    /// <summary>Without the mark that some editors begin a file with.</summary>
    public string text => _text ??= System.Text.Encoding.UTF8.GetString(bytes).TrimStart('\uFEFF');

    void IDecodedAsset.Decode(ReadOnlyMemory<byte> data, Func<string, Type, EngineObject?> assets) => bytes = data.ToArray();
}

/// <summary>Values of a class of its own: tables, effect parameters, lists.</summary>
public abstract class DataAsset : Asset;
