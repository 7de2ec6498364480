/*
 * Answers visibility tests from camera frustums that Refresh collects and both IsSeen methods
 * read. Refresh must run before the tests of a frame, or they answer for the cameras of its last
 * call.
 */
namespace Vela.Engine;

/// <summary>Whether any active camera looks at a place. The cameras are read once for each frame.</summary>
static class Sight
{
    /// <summary>
    /// Only the first _count entries count; later ones are left from calls with more cameras, and
    /// their frustums are used again.
    /// </summary>
    static readonly List<(int Mask, Frustum View)> Views = [];
    static int _count;

    public static void Refresh()
    {
        _count = 0;
        var cameras = Camera.All;
        for (var c = 0; c < cameras.Count; c++)
        {
            var camera = cameras[c];
            if (camera.cullingMask == 0)
                continue;
            if (_count == Views.Count)
                Views.Add((0, new()));
            var view = Views[_count].View;
            view.Set(camera.View * camera.Projection);
            Views[_count++] = (camera.cullingMask, view);
        }
    }

    public static bool IsSeen(in Bounds bounds, int layer)
    {
        // The shift binds before the &: layer 3 tests the mask for 8.
        for (var i = 0; i < _count; i++)
            if ((Views[i].Mask & 1 << layer) != 0 && Views[i].View.Sees(bounds))
                return true;
        return false;
    }

    public static bool IsSeen(Transform place, int layer, float reach)
    {
        var at = place.position;
        for (var i = 0; i < _count; i++)
            if ((Views[i].Mask & 1 << layer) != 0 && Views[i].View.Sees(at, reach))
                return true;
        return false;
    }
}
