namespace Vela.Client;

// The parts of many figures are drawn together, so no figure needs to be merged into one mesh. What others set for those who
// merge has its place here.

public static partial class CharacterCombineControl
{
    /// <summary>Gives back an asset that was kept for the next figure.</summary>
    public static Action<EngineObject?>? DestroyCache { get; set; }
}

/// <summary>Lies on a model whose parts can be merged, and knows its bones by name.</summary>
public partial class CharacterCombineCustom : Script
{
    Dictionary<string, Transform>? boneTransMap;

    /// <summary>Gives back an asset of one figure.</summary>
    public static Action<EngineObject?>? DestroyCache { get; set; }

    [Authored] public string[] boneNames { get; set; } = [];
    [Authored] public Transform[] bones { get; set; } = [];

    /// <summary>One for each name, where the model has it; none for a model without bones.</summary>
    public Transform?[]? GetBones(string[] names)
    {
        if (boneTransMap is null)
        {
            if (boneNames.Length == 0 || boneNames.Length != bones.Length)
                return null;
            boneTransMap = new(boneNames.Length);
            for (var i = 0; i < bones.Length; i++)
                boneTransMap.TryAdd(boneNames[i], bones[i]);
        }
        return Array.ConvertAll(names, boneTransMap.GetValueOrDefault);
    }
}
