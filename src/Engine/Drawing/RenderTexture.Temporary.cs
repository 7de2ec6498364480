namespace Vela.Engine;

public partial class RenderTexture // for a moment
{
    /// <summary>One that nobody wants for so many frames gives its memory back.</summary>
    const int FramesToKeep = 30;

    static readonly List<(RenderTexture Target, int Frame)> Free = [];
    static int _framesPassed;

    /// <summary>One for passing use, with whatever was drawn in it last. <see cref="Release"/> gives it back.</summary>
    public static RenderTexture Temporary(int width, int height, TargetKind kind = TargetKind.Color)
    {
        (width, height) = (Math.Max(width, 1), Math.Max(height, 1));
        for (var i = Free.Count - 1; i >= 0; i--)
            if (Free[i].Target is { IsDestroyed: false } target && (target.width, target.height, target.Kind) == (width, height, kind))
            {
                Free.RemoveAt(i);
                return target;
            }
        return new(width, height, kind) { name = "Temporary" };
    }

    public static void Release(RenderTexture? temporary)
    {
        if (temporary.Alive() is not { } target)
            return;
        target.depth = null;
        Free.Add((target, _framesPassed));
    }

    /// <summary>A frame has passed.</summary>
    internal static void ForgetUnused()
    {
        _framesPassed++;
        for (var i = Free.Count - 1; i >= 0; i--)
            if (_framesPassed - Free[i].Frame > FramesToKeep)
            {
                DestroyNow(Free[i].Target);
                Free.RemoveAt(i);
            }
    }
}
