namespace Vela.Client;

/// <summary>What a model plays for an action.</summary>
public class AniSet
{
    public string AniName = "";
    /// <summary>Empty: the model has nothing of its own for it.</summary>
    public string ClipName = "";
}

/// <summary>The clips of a model by the actions that the game asks for. An action that isn't listed goes by its own name.</summary>
public class AniSetData : DataAsset
{
    /// <summary>All that the game asks of models.</summary>
    public static readonly string[] avatarActionNames =
    [
        "attack1", "attack2", "attack3", "catchloop", "die", "fidle", "frun", "hurt", "hurt1", "idle", "idle1", "idle2", "idle3", "idlefree", "run",
        "run1", "run2", "skill1", "skill2", "skill3", "skill4", "skill5", "skill6", "skill7", "skill8", "skill9", "walk", "walk1", "walk2", "riding",
        "fly", "fly1", "fly1free", "fly2", "fly3", "fly4", "show", "collect", "idle1free", "pickup", "dress", "talk", "danceloop",
    ];

    [Authored] public List<AniSet> AniSets { get; set; } = [];

    Dictionary<string, string>? _clips;

    public string GetValue(string key, string defaultValue)
    {
        if (_clips is null)
        {
            _clips = [];
            foreach (var set in AniSets)
                _clips.TryAdd(set.AniName, set.ClipName);
        }
        if (!_clips.TryGetValue(key, out var clip))
            return key;
        if (clip.Length > 0)
            return clip;
        // Who can't walk runs.
        return key == AnimDefine.AC_MOVE_NOR ? GetValue(AnimDefine.AC_RUN_NOR, AnimDefine.AC_IDLE_NOR) : defaultValue;
    }

    // For those who make sets

    public void Init() => AniSets = [.. avatarActionNames.Select(static name => new AniSet { AniName = name })];

    /// <summary>Has a line for each action that the game knows, and none for others.</summary>
    public void RefreshNames()
    {
        AniSets.RemoveAll(static set => Array.IndexOf(avatarActionNames, set.AniName) < 0);
        foreach (var name in avatarActionNames)
            if (!AniSets.Exists(set => set.AniName == name))
                AniSets.Add(new() { AniName = name });
        _clips = null;
    }

    public void ClearValue()
    {
        AniSets.ForEach(static set => set.ClipName = "");
        _clips = null;
    }

    /// <summary>The model has a clip of this name.</summary>
    public void SetValue(string name)
    {
        if (AniSets.Find(set => set.AniName == name && set.ClipName.Length == 0) is { } free)
            free.ClipName = name;
        _clips = null;
    }
}
