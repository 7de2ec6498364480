using System.Diagnostics;

namespace Vela.Client;

public static partial class UtilTools // places in the world
{
    const float AboveGround = .3f;

    /// <summary>A place somewhere around another, at a distance between the two.</summary>
    public static Vector3 GetRandomPos(Vector3 pos, float minDis, float maxDis)
    {
        var distance = Chance.Range(minDis, maxDis);
        var way = Vector3.Transform(new(0, 0, distance), Rotation.FromEuler(0, Chance.Range(0, 359), 0));
        return pos + way + new Vector3(0, .1f, 0);
    }

    /// <summary>The same where one can walk, nearer if need be; right above <paramref name="pos"/> when nothing is found.</summary>
    public static Vector3 GetRandomPosAndCanStand(Vector3 pos, float minDis, float maxDis)
    {
        const int Tries = 10;
        for (var i = 0; i < Tries; i++)
        {
            var place = GetRandomPos(pos, minDis, maxDis);
            if (GameScene.mainScene is { } scene && scene.IsValidForWalk(place, out _, modelHeight: 1, blockHeight: -1, ignoreUseData: true))
                return place;
            if (minDis > 0)
                minDis--;
        }
        return pos + new Vector3(0, .15f, 0);
    }

    /// <summary>A cell of a grid that lies turned around a place.</summary>
    public static Vector3 GetBoxObjectPos(Vector3 pos, Quaternion qua, int z, int x) => InBox(pos, qua, x, z);

    /// <summary>Somewhere in a turned box.</summary>
    public static Vector3 GetBoxObjectRandomPos(Vector3 pos, Quaternion qua, float fminz, float fmaxz, float fminx, float fmaxx)
    {
        var x = Chance.Range(fminx, fmaxx);
        return InBox(pos, qua, x, Chance.Range(fminz, fmaxz));
    }

    static Vector3 InBox(Vector3 pos, Quaternion turn, float x, float z) => pos + Vector3.Transform(new(x, 0, z), turn) + new Vector3(0, AboveGround, 0);

    /// <summary>A new object with this shape: <see cref="Shapes"/> has some.</summary>
    public static SceneObject CreateCube(Vector3 pos, Mesh type)
    {
        var made = new SceneObject(type.name);
        made.transform.position = pos;
        var renderer = made.Add<MeshRenderer>();
        (renderer.mesh, renderer.sharedMaterial) = (type, new Material());
        return made;
    }

    /// <summary>The player that the first finger points at.</summary>
    public static Transform? GetTouchTrans(Camera? camera) =>
        camera != null && Input.touchCount > 0 && Physics.RayCast(camera.ScreenRay(Input.GetTouch(0).position), out var hit, mask: GameLayer.Mask_Player) ? hit.transform : null;

    /// <summary>A little above the ground at a place; 0 without a scene.</summary>
    public static float GetGroundHeightAt(Vector3 target) => GameScene.mainScene is { } scene ? scene.SampleHeight(target, interpolation: true) + .2f : 0;

    /// <summary>Where a place lies in a rectangle: from 0 to 1 across it.</summary>
    /// <param name="centerAlign">Whether <paramref name="center"/> is its middle, not its lower left corner.</param>
    public static Vector2 RateOfRectInWorld(Vector2 positon, Vector2 center, Vector2 size, bool centerAlign) =>
        (positon - center) / size + (centerAlign ? new Vector2(.5f) : default);

    // Lines for those who make the game; players never see them

    /// <summary>A circle that lies flat when <paramref name="up"/> points up.</summary>
    [Conditional("DEBUG")]
    public static void GizmosDrawCircle(Vector3 center, Vector3 up, float redius)
    {
        const int Parts = 21;
        var side = Vector3.Normalize(Vector3.Cross(up, MathF.Abs(up.Y) > .9f ? Vector3.UnitX : Vector3.UnitY));
        for (var i = 0; i < Parts; i++)
            DebugLines.Draw(At(i), At(i + 1), Color.White);

        Vector3 At(int part) => center + Vector3.Transform(side, Quaternion.CreateFromAxisAngle(Vector3.Normalize(up), MathUtils.TwoPI * part / Parts)) * redius;
    }

    /// <summary>An arc between two places, bent upward; by half their distance when no height is given.</summary>
    [Conditional("DEBUG")]
    public static void GizmosDrawArc(Vector3 from, Vector3 to, Vector3 up, float height = 0)
    {
        const int Parts = 24;
        var distance = Vector3.Distance(from, to);
        var way = Vector3.Normalize(to - from);
        // The middle of the circle lies on the other side of the line.
        var middle = (from + to) / 2 - Vector3.Cross(Vector3.Cross(way, up), way) * (height == 0 ? distance / 2 : height);
        var radius = Vector3.Distance(from, middle);
        var last = from;
        for (var i = 0; i < Parts; i++)
        {
            var next = middle + Vector3.Normalize(from + way * (distance / Parts * i) - middle) * radius;
            DebugLines.Draw(last, next, Color.White);
            last = next;
        }
        DebugLines.Draw(last, to, Color.White);
    }
}
