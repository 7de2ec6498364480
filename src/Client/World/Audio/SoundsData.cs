namespace Vela.Client;

/// <summary>A sound of the game.</summary>
public sealed class SoundsTpl : ITemplate<int>
{
    // Its kinds. Any other number is a sound with a place that plays on unheard while sounds are off.
    public const byte Music = 0, Flat = 1, WithPlace = 2, OfRole = 4;

    public int ID;
    /// <summary>Its file below "Sounds/".</summary>
    [TemplateStrPool] public string sPath = "";
    public byte Type = Flat;
    public float Volume = 1;
    public bool Loop;
    /// <summary>Metres: up to the first it is heard in full, from the second on not at all.</summary>
    public byte MinDistance = 2, MaxDistance = 20;
    public SoundControl.SoundKind Kind;
    /// <summary>Numbers, or texts for a new role, separated by commas: see <see cref="SoundControl.PlaySpecAudio"/>.</summary>
    [TemplateStrPool] public string sKindParam = "";

    string[]? _kindParams;

    /// <summary>The whole path of its file.</summary>
    public string Path => field ??= ResourceDefine.SoundsPath + sPath;

    public string[]? KindParams => _kindParams;
    /// <summary>It comes from the place of its object.</summary>
    public bool HasPlace => Type is not (Music or Flat or OfRole);

    public void Init() => _kindParams = sKindParam.Length > 0 ? sKindParam.Split(',', StringSplitOptions.RemoveEmptyEntries) : null;

    public bool Fits(Args? args)
    {
        if (args is null || args.Length != (KindParams?.Length ?? 0))
            return false;
        for (var i = 0; i < args.Length; i++)
            if (args[i] is string text ? text != KindParams![i] : TemplateUtilTools.IntParse(KindParams![i]) != Convert.ToInt32(args[i]))
                return false;
        return true;
    }

    public int GetKey() => ID;
}

public sealed class SoundsData : TemplateDict<int, SoundsTpl>
{
    readonly Dictionary<SoundControl.SoundKind, List<SoundsTpl>> soundDicByKind = [];
    readonly Dictionary<string, SoundsTpl> _byName = [];

    protected override void OnRowFinished(SoundsTpl row)
    {
        _byName.TryAdd(row.sPath, row);
        if (!soundDicByKind.TryGetValue(row.Kind, out var rows))
            soundDicByKind[row.Kind] = rows = [];
        rows.Add(row);
    }

    /// <summary>The sounds for a moment, if there are any.</summary>
    public List<SoundsTpl>? GetListByKind(SoundControl.SoundKind kind) => soundDicByKind.GetValueOrDefault(kind);
    /// <summary>The first one with this file.</summary>
    public SoundsTpl? GetTplByName(string name) => _byName.GetValueOrDefault(name);
}
