/*
 * Keeps three views of one layer table in step: the names, the numbers and the one-bit masks made
 * from the numbers. Define hands the names to the engine's Layers when the module loads, and their
 * order there has to match the number constants. Callers then pass numbers or masks, or get a mask
 * from GetMask; GetOverPanelMask clears or sets the NPC and monster bits (128 + 256) in a mask and
 * leaves the other bits alone.
 */
using System.Runtime.CompilerServices;

namespace Vela.Client;

/// <summary>The layers that the client sorts its objects into: by name, number and mask.</summary>
public static class GameLayer
{
    /// <summary>
    /// Layer_Str_Nothing isn't passed to Define, so it names no layer there. The text counts, not
    /// the constant's name: Layer_Str_Worship is "WorshipNpc".
    /// </summary>
    public const string Layer_Str_Nothing = "Nothing", Layer_Str_Default = "Default", Layer_Str_Ground = "Ground", Layer_Str_Building = "Building",
        Layer_Str_NoStanding = "NoStanding", Layer_Str_Plant = "Plant", Layer_Str_Water = "Water", Layer_Str_Player = "Player", Layer_Str_NPC = "NPC",
        Layer_Str_Monster = "Monster", Layer_Str_Light = "Light", Layer_Str_Camera = "Camera", Layer_Str_Effect = "Effect",
        Layer_Str_Sequencer = "Sequencer", Layer_Str_Invisible = "Invisible", Layer_Str_UIModel = "UIModel", Layer_Str_UI = "UI",
        Layer_Str_UIEffect = "UIEffect", Layer_Str_Dialogue = "Dialogue", Layer_Str_Worship = "WorshipNpc", Layer_Str_OutUI = "OutUI",
        Layer_Str_NavGrid = "NavGrid", Layer_Str_HUD = "HUD", Layer_Str_SceneBox = "SceneBox", Layer_Str_SkillEffect = "SkillEffect";

    // In the order of the names that Define gives.
    public const int Layer_Nothing = -1, Layer_Default = 0, Layer_Ground = 1, Layer_Building = 2, Layer_NoStanding = 3, Layer_Plant = 4, Layer_Water = 5,
        Layer_Player = 6, Layer_NPC = 7, Layer_Monster = 8, Layer_Light = 9, Layer_Camera = 10, Layer_Effect = 11, Layer_Sequencer = 12,
        Layer_Invisible = 13, Layer_UIModel = 14, Layer_UI = 15, Layer_UIEffect = 16, Layer_Dialogue = 17, Layer_Worship = 18, Layer_OutUI = 19,
        Layer_NavGrid = 20, Layer_HUD = 21, Layer_SceneBox = 22, Layer_SkillEffect = 23;

    /// <summary>
    /// -1 has all 32 bits set, so it also covers numbers that have no layer here.
    /// </summary>
    public const int Mask_Nothing = 0, Mask_Everything = -1, defualtCullintMask = -1;

    /// <summary>
    /// One bit each, so masks join with | and are tested with &amp;: Mask_Ground is 2, Mask_NPC
    /// 128.
    /// </summary>
    public const int Mask_Default = 1 << Layer_Default, Mask_Ground = 1 << Layer_Ground, Mask_Building = 1 << Layer_Building, Mask_Plant = 1 << Layer_Plant,
        Mask_Water = 1 << Layer_Water, Mask_Player = 1 << Layer_Player, Mask_NPC = 1 << Layer_NPC, Mask_Monster = 1 << Layer_Monster,
        Mask_Light = 1 << Layer_Light, Mask_Camera = 1 << Layer_Camera, Mask_Effect = 1 << Layer_Effect, Mask_Sequencer = 1 << Layer_Sequencer,
        Mask_Invisible = 1 << Layer_Invisible, Mask_UIModel = 1 << Layer_UIModel, Mask_UI = 1 << Layer_UI, Mask_UIEffect = 1 << Layer_UIEffect,
        Mask_Dialogue = 1 << Layer_Dialogue, Mask_Worship = 1 << Layer_Worship, Mask_OutUI = 1 << Layer_OutUI, Mask_NavGrid = 1 << Layer_NavGrid,
        Mask_HUD = 1 << Layer_HUD, Mask_SceneBox = 1 << Layer_SceneBox, Mask_SkillEffect = 1 << Layer_SkillEffect;

#pragma warning disable CA2255 // Templates name their layers, so the engine must know them before the first one is read, whoever reads it.
    /// <summary>
    /// The runtime calls this once, before other code of the module runs. A name's place in the
    /// list must equal its Layer_ number, from Default at 0 to SkillEffect at 23; a name put in the
    /// middle would shift those behind it.
    /// </summary>
    [ModuleInitializer]
#pragma warning restore CA2255
    internal static void Define() => Layers.Define(
        Layer_Str_Default, Layer_Str_Ground, Layer_Str_Building, Layer_Str_NoStanding, Layer_Str_Plant, Layer_Str_Water, Layer_Str_Player, Layer_Str_NPC,
        Layer_Str_Monster, Layer_Str_Light, Layer_Str_Camera, Layer_Str_Effect, Layer_Str_Sequencer, Layer_Str_Invisible, Layer_Str_UIModel, Layer_Str_UI,
        Layer_Str_UIEffect, Layer_Str_Dialogue, Layer_Str_Worship, Layer_Str_OutUI, Layer_Str_NavGrid, Layer_Str_HUD, Layer_Str_SceneBox, Layer_Str_SkillEffect);

    /// <summary>
    /// Expects 0 to 31, since C# shifts an int by the low five bits only; Layer_Monster, 8, gives
    /// 256.
    /// </summary>
    public static int GetMask(int lay) => 1 << lay;
    /// <summary>
    /// Goes by name through Layers, so it relies on Define having run.
    /// </summary>
    public static int GetMask(string[] layers) => Layers.Mask(layers);

    /// <summary>A camera's mask without people and monsters, or with them again.</summary>
    public static int GetOverPanelMask(int curMask, bool b) => b ? curMask & ~(Mask_NPC | Mask_Monster) : curMask | Mask_NPC | Mask_Monster;
}
