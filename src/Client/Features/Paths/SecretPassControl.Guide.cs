namespace Vela.Client;

public sealed partial class SecretPassControl // the arrow that leads through a room, and a look at its places
{
    const float MarkHeight = .1f;

    SceneObject? showRect;

    /// <summary>For whoever lays out a path: where the next film is prepared shows on the ground.</summary>
    public bool mShowDrawRect { get; set; }

    void SetFightState(IGameSceneObject? changed)
    {
        var fights = 0;
        if (changed?.QueryPropInt("FightState", ref fights) != true)
            return;
        if (fights == 1)
            HideDirArrow();
        else
            DisplayDirArrow();
    }

    /// <summary>It points along the way, for whoever isn't in a fight.</summary>
    void DisplayDirArrow()
    {
        if (mRole is not { } role || curArrowPos == default || role.ReadInt("FightState") == 1)
            return;
        role.SetRoleArrowTarget(curArrowPos, (int)DirectionArrowForWorld.ArrowDirType.WithDirY);
        role.DisplayRoleArrow();
    }

    void HideDirArrow() => mRole?.HideRoleArrow();

    public void DrawRect()
    {
        if (mSecretPassData?.cgCricle is not { } places || !IsLegality(places, curCGTriggerStep) || places[curCGTriggerStep] is not { radius: > 0 } place)
            return;
        if (showRect == null)
        {
            showRect = new SceneObject(nameof(showRect));
            var renderer = showRect.Add<MeshRenderer>();
            (renderer.mesh, renderer.sharedMaterial) = (Shapes.Sphere, new Material("Standard/Diffuse") { color = Color.Red });
        }
        showRect.transform.position = OnFloor(new(place.pos.X, 0, place.pos.Y));
        showRect.transform.localScale = new(place.radius, MarkHeight, place.radius);
    }

    public static bool IsLegality(Array? array, int index) => array is not null && index >= 0 && index < array.Length;

    /// <summary>Degrees between the X axis and a vector.</summary>
    public static float Angle(Vector2 vector) => float.RadiansToDegrees(MathF.Atan2(vector.Y, vector.X));

    /// <summary>A place as far from the centre as the vector is long, in the direction of the angle, a little above the role's feet.</summary>
    public static Vector3 RotationVec(Vector2 centre, Vector2 vector, float angle)
    {
        if (ObjectManager.mRole is not { } role)
            return default;
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(angle));
        var place = centre + new Vector2(cos, sin) * vector.Length();
        return new(place.X, role.Position.Y + 1, place.Y);
    }
}
