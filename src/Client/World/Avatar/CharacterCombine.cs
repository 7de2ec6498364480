namespace Vela.Client;

// The parts of many figures are drawn together, so no figure needs to be merged into one mesh. What others set for those who
// merge has its place here.

public static partial class CharacterCombineControl
{
    /// <summary>Gives back an asset that was kept for the next figure.</summary>
    public static Action<EngineObject?>? DestroyCache { get; set; }
}

public static partial class CharacterCombineCustom
{
    /// <summary>Gives back an asset of one figure.</summary>
    public static Action<EngineObject?>? DestroyCache { get; set; }
}
