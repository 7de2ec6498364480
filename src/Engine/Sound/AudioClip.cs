namespace Vela.Engine;

/// <summary>A sound, from an ogg file or from samples.</summary>
public class AudioClip : Asset, IDecodedAsset
{
    /// <summary>Seconds.</summary>
    public float length { get; private set; }

    public AudioClip() { }

    /// <summary>From samples between -1 and 1, the channels in turn.</summary>
    public AudioClip(float[] samples, int channels, int rate) => length = (float)samples.Length / channels / rate;

    public void Decode(ReadOnlyMemory<byte> data, Func<string, Type, EngineObject?> assets) { }
}
