namespace Vela.Engine;

/// <summary>What a colour is multiplied by before both are added. Materials of the data hold these numbers.</summary>
public enum BlendFactor
{
    Zero, One, TargetColor, SourceColor, OneMinusTargetColor, SourceAlpha,
    OneMinusSourceColor, TargetAlpha, OneMinusTargetAlpha, SourceAlphaSaturate, OneMinusSourceAlpha,
}

/// <summary>Materials of the data hold these numbers.</summary>
public enum Compare { Never = 1, Less, Equal, LessOrEqual, Greater, NotEqual, GreaterOrEqual, Always }
public enum CullFaces { None, Front, Back }
/// <summary>Materials of the data hold these numbers.</summary>
public enum StencilAction { Keep, Zero, Replace, Increase, Decrease, Invert }

/// <summary>Where the stencil lets pixels through, and what drawing leaves in it. The default does neither.</summary>
public readonly record struct Stencil(Compare Test, byte Reference, byte ReadMask = 255, byte WriteMask = 255, StencilAction OnPass = StencilAction.Keep)
{
    public Stencil() : this(Compare.Always, 0) { }

    // Compared at each draw. What the compiler would write puts each enum into an object, until its best code is ready.
    public bool Equals(Stencil other) => Number == other.Number;
    public override int GetHashCode() => Number.GetHashCode();
    long Number => (long)Test << 32 | (long)OnPass << 24 | (long)Reference << 16 | (long)ReadMask << 8 | WriteMask;
}

/// <summary>How pixels meet what is there already.</summary>
public readonly record struct RenderState()
{
    public BlendFactor Source { get; init; } = BlendFactor.One;
    public BlendFactor Target { get; init; } = BlendFactor.Zero;
    public Compare Depth { get; init; } = Compare.LessOrEqual;
    public bool DepthWrite { get; init; } = true;
    public CullFaces Cull { get; init; } = CullFaces.Back;
    public bool ColorWrite { get; init; } = true;
    public Stencil Stencil { get; init; } = new();

    public bool Equals(RenderState other) => Number == other.Number && Stencil.Equals(other.Stencil);
    public override int GetHashCode() => HashCode.Combine(Number, Stencil);
    int Number => (int)Source << 24 | (int)Target << 16 | (int)Depth << 8 | (int)Cull << 2 | (DepthWrite ? 2 : 0) | (ColorWrite ? 1 : 0);

    /// <summary>Solid things in the world.</summary>
    public static readonly RenderState Solid = new();

    /// <summary>Flat pictures laid over each other by their alpha.</summary>
    public static readonly RenderState Overlay = new()
    {
        Source = BlendFactor.SourceAlpha, Target = BlendFactor.OneMinusSourceAlpha,
        Depth = Compare.Always, DepthWrite = false, Cull = CullFaces.None,
    };
}
