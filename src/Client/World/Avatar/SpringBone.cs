namespace Vela.Client;

/// <summary>
/// Lets a chain of bones swing: each follows the one above like something soft that hangs from it. It lies on the topmost,
/// and each bone has at most one below it.
/// </summary>
public sealed class SpringBone : Script
{
    const float TipLength = .25f, Furthest = 3;

    struct Link
    {
        public Transform Bone;
        public Quaternion Rest;
        /// <summary>The place of the next joint in its bone, and in the world now and a step ago.</summary>
        public Vector3 Tip, At, Before;
    }

    Link[] _links = [];

    /// <summary>By which clothes ask for it.</summary>
    [Authored] public int id { get; set; }
    /// <summary>How much of its way home a bone makes in a step of a fiftieth of a second.</summary>
    [Authored] public float stiffness { get; set; } = .12f;
    /// <summary>How much of its swing it loses in a step.</summary>
    [Authored] public float damping { get; set; } = .12f;
    /// <summary>Metres for each second squared.</summary>
    [Authored] public Vector3 pull { get; set; } = new(0, -6, 0);
    /// <summary>Degrees from its rest that a bone may turn.</summary>
    [Authored] public float most { get; set; } = 50;

    protected override void Created()
    {
        var links = new List<Link>();
        for (var bone = transform; bone is not null; bone = bone.childCount > 0 ? bone.GetChild(0) : null)
            links.Add(new() { Bone = bone, Rest = bone.localRotation, Tip = bone.childCount > 0 ? bone.GetChild(0).localPosition : new(0, -TipLength, 0) });
        _links = [.. links];
    }

    protected override void Enabled()
    {
        for (var i = 0; i < _links.Length; i++)
            _links[i].At = _links[i].Before = _links[i].Bone.TransformPoint(_links[i].Tip);
    }

    /// <summary>It hangs as it was made.</summary>
    protected override void Disabled()
    {
        foreach (var link in _links)
            if (link.Bone != null)
                link.Bone.localRotation = link.Rest;
    }

    protected override void LateFrame()
    {
        var steps = Math.Min(Clock.Delta * 50, 2);
        foreach (ref var link in _links.AsSpan())
        {
            link.Bone.localRotation = link.Rest;
            var (joint, home) = (link.Bone.position, link.Bone.TransformPoint(link.Tip));
            if (Vector3.DistanceSquared(link.At, home) > Furthest * Furthest)
                link.At = link.Before = home; // it was put elsewhere
            var at = link.At + (link.At - link.Before) * (1 - damping) + pull * (Clock.Delta * Clock.Delta);
            at += (home - at) * (1 - MathF.Pow(1 - stiffness, steps));
            var (rest, way) = (Vector3.Normalize(home - joint), Vector3.Normalize(at - joint));
            var turn = MathF.Acos(Math.Clamp(Vector3.Dot(rest, way), -1, 1));
            if (turn > 1e-4f)
            {
                var axis = Vector3.Normalize(Vector3.Cross(rest, way));
                link.Bone.rotation = Quaternion.CreateFromAxisAngle(axis, Math.Min(turn, float.DegreesToRadians(most))) * link.Bone.rotation;
            }
            (link.Before, link.At) = (link.At, link.Bone.TransformPoint(link.Tip));
        }
    }
}
