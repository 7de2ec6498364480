namespace Vela.Engine;

/// <summary>Cuts all below it to the shape of the graphic on its object. Masks may lie in masks.</summary>
public class Mask : Script
{
    /// <summary>Whether the graphic itself is seen.</summary>
    [Authored] public bool showGraphic { get; set; } = true;
    /// <summary>Leaves its shape standing for effects that are drawn later, until a <see cref="MaskEnd"/> clears it.</summary>
    [Authored] public bool keepForEffects { get; set; }

    /// <summary>How many masks lie between an object and a boundary above it.</summary>
    public static int Depth(Transform from, Transform? boundary) => 0;
}

/// <summary>Clears, where its graphic lies, the shape that a mask left standing.</summary>
public class MaskEnd : Script;

/// <summary>Cuts all below it to its rectangle, without a draw of its own.</summary>
public class RectMask : Script
{
    /// <summary>Left, bottom, right, top; more than 0 cuts further in.</summary>
    [Authored] public Vector4 padding { get; set; }
}
