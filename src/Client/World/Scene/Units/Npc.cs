namespace Vela.Client.SceneCore;

/// <summary>Marks the place of an npc in a scene that somebody edits.</summary>
public sealed class Npc : Component
{
    [Authored] public string npcName { get; set; } = "";
    [Authored] public float radius { get; set; }
}
