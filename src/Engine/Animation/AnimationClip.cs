using System.Text.Json;

namespace Vela.Engine;

/// <summary>A movement: where the parts of a figure are over time, and what happens on the way. It is fixed once it plays.</summary>
public class AnimationClip : Asset, IDecodedAsset
{
    PoseSamples? _samples;

    [Authored] public float length { get; set; } = 1;
    [Authored] public bool loop { get; set; }
    [Authored] public List<ClipTrack> tracks { get; set; } = [];
    [Authored] public List<ClipEvent> events { get; set; } = [];

    internal PoseSamples Samples => _samples ??= new(this);

    public void Decode(ReadOnlyMemory<byte> data, Func<string, Type, EngineObject?> assets)
    {
        using var json = JsonDocument.Parse(data);
        Template.ReadInto(this, json.RootElement, assets);
        _samples = new(this); // here on the worker, so that its first figure needn't wait for it
    }
}

/// <summary>
/// The keys of one part: x, y, z and the time in seconds. What has no keys stays as the figure has it.
/// </summary>
public class ClipTrack
{
    /// <summary>
    /// The place of the part below the animated object, as "Hips/Spine", or only its name when it lies deeper; empty is
    /// the object itself.
    /// </summary>
    public string path = "";
    public Vector4[] position = [];
    /// <summary>Angles in degrees.</summary>
    public Vector4[] rotation = [];
    public Vector4[] scale = [];
}

/// <summary>
/// A moment of a clip that calls an operation of the animated object by name; see <see cref="OperationAttribute"/>.
/// The operation gets this event.
/// </summary>
public class ClipEvent
{
    public float time;
    public string operation = "";
    public string text = "";
    public float number;
}
