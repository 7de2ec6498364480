namespace Vela.Client;

/// <summary>A sound of the game.</summary>
public sealed class SoundsTpl : ITemplate<int>
{
    public int ID;
    /// <summary>Its file below "Sounds/".</summary>
    [TemplateStrPool] public string sPath = "";
    /// <summary>0 for music.</summary>
    public byte Type = 1;
    public float Volume = 1;
    public bool Loop;
    public SoundControl.SoundKind Kind;
    /// <summary>Numbers, or texts for a new role, separated by commas: see <see cref="SoundControl.PlaySpecAudio"/>.</summary>
    [TemplateStrPool] public string sKindParam = "";

    public bool Fits(Args? args) => sKindParam.Split(',').SequenceEqual((args ?? []).Select(static arg => arg is Enum number ? $"{number:d}" : $"{arg}"));

    public int GetKey() => ID;
}

public sealed class SoundsData : TemplateDict<int, SoundsTpl>;
