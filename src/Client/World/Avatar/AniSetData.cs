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
}
