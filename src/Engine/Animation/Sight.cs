namespace Vela.Engine;

/// <summary>Whether any active camera looks at a place. The cameras are read once for each frame.</summary>
static class Sight
{
    static readonly List<(int Mask, Vector4[] Planes)> Views = [];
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
                Views.Add((0, new Vector4[5]));
            var m = camera.View * camera.Projection;
            var planes = Views[_count].Planes;
            var (x, y, w) = (new Vector4(m.M11, m.M21, m.M31, m.M41), new Vector4(m.M12, m.M22, m.M32, m.M42), new Vector4(m.M14, m.M24, m.M34, m.M44));
            (planes[0], planes[1], planes[2], planes[3]) = (w + x, w - x, w + y, w - y);
            planes[4] = w - new Vector4(m.M13, m.M23, m.M33, m.M43); // the far end
            for (var i = 0; i < planes.Length; i++)
                planes[i] /= Math.Max(new Vector3(planes[i].X, planes[i].Y, planes[i].Z).Length(), 1e-9f);
            Views[_count++] = (camera.cullingMask, planes);
        }
    }

    public static bool IsSeen(Transform place, int layer, float reach)
    {
        var at = new Vector4(place.position, 1);
        for (var i = 0; i < _count; i++)
        {
            var (mask, planes) = Views[i];
            if ((mask & 1 << layer) != 0 && IsInside(planes, at, reach))
                return true;
        }
        return false;
    }

    static bool IsInside(Vector4[] planes, Vector4 at, float reach)
    {
        foreach (var plane in planes)
            if (Vector4.Dot(plane, at) < -reach)
                return false;
        return true;
    }
}
