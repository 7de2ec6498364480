namespace Vela.Engine;

/// <summary>A clip at even steps of time, so that a pose is the mean of two neighbouring rows.</summary>
sealed class PoseSamples
{
    const float Rate = 30;

    public readonly string[] PositionPaths, RotationPaths, ScalePaths;
    public readonly float Length;
    public readonly bool Loop;
    public readonly ClipEvent[] Events;
    readonly int _steps;
    // One row after another, each with one value for each path.
    readonly Vector3[] _positions, _scales;
    readonly Vector4[] _rotations;

    public PoseSamples(AnimationClip clip)
    {
        Length = Math.Max(clip.length, 1e-3f);
        Loop = clip.loop;
        Events = [.. clip.events.OrderBy(static e => e.time)];
        _steps = Math.Max((int)MathF.Ceiling(Length * Rate), 1);
        (PositionPaths, _positions) = Sample(clip, static t => t.position);
        (ScalePaths, _scales) = Sample(clip, static t => t.scale);
        (RotationPaths, var angles) = Sample(clip, static t => t.rotation);
        _rotations = new Vector4[angles.Length];
        for (var i = 0; i < angles.Length; i++)
        {
            var q = Rotation.FromEuler(angles[i]).AsVector4();
            var before = i - RotationPaths.Length;
            // A rotation has two signs; neighbours share one, so that their mean lies between them.
            _rotations[i] = before >= 0 && Vector4.Dot(_rotations[before], q) < 0 ? -q : q;
        }
    }

    (string[] Paths, Vector3[] Rows) Sample(AnimationClip clip, Func<ClipTrack, Vector4[]> keysOf)
    {
        var tracks = clip.tracks.FindAll(t => keysOf(t).Length > 0);
        var rows = new Vector3[tracks.Count * (_steps + 1)];
        for (var k = 0; k < tracks.Count; k++)
        {
            var keys = keysOf(tracks[k]).OrderBy(static key => key.W).ToList();
            // A loop that closes goes smoothly over its seam: the keys beside it are repeated on its other side.
            if (Loop && keys.Count > 2 && keys[0].AsVector3() == keys[^1].AsVector3())
            {
                var (second, nextToLast) = (keys[1], keys[^2]);
                var span = keys[^1].W - keys[0].W;
                keys.Insert(0, nextToLast with { W = nextToLast.W - span });
                keys.Add(second with { W = second.W + span });
            }
            var (x, y, z) = (Line(keys, static v => v.X), Line(keys, static v => v.Y), Line(keys, static v => v.Z));
            for (var step = 0; step <= _steps; step++)
            {
                var time = step * Length / _steps;
                rows[step * tracks.Count + k] = new(x.Evaluate(time), y.Evaluate(time), z.Evaluate(time));
            }
        }
        return ([.. tracks.Select(static t => t.path)], rows);
    }

    static Curve Line(List<Vector4> keys, Func<Vector4, float> axis) => new([.. keys.Select(k => new CurveKey(k.W, axis(k)))]);

    /// <summary>Calls the operations of the events between two times, both in rounds.</summary>
    public void Fire(SceneObject target, double from, double to)
    {
        from = Math.Max(from, to - 1); // after a long stop each is called once
        for (var round = Math.Floor(from); round < to && (Loop || round == 0); round++)
            foreach (var e in Events)
            {
                var at = round + Math.Clamp(e.time / Length, 0, .9999);
                if (at >= from && at < to)
                    target.Call(e.operation, e);
            }
    }

    /// <summary>Sets the parts that the clip moves; the others keep what the pose holds.</summary>
    public void Write(in Pose pose, ClipBinding binding, double rounds)
    {
        var at = (float)(Loop ? rounds - Math.Floor(rounds) : Math.Clamp(rounds, 0, 1)) * _steps;
        var step = Math.Min((int)at, _steps - 1);
        var part = at - step;

        var slots = binding.Rotations;
        var row = _rotations.AsSpan(step * slots.Length, slots.Length * 2);
        for (var i = 0; i < slots.Length; i++)
        {
            var q = Vector4.Lerp(row[i], row[i + slots.Length], part);
            pose.Rotations[slots[i]] = q / q.Length();
        }
        slots = binding.Positions;
        var places = _positions.AsSpan(step * slots.Length, slots.Length * 2);
        for (var i = 0; i < slots.Length; i++)
            pose.Positions[slots[i]] = Vector3.Lerp(places[i], places[i + slots.Length], part);
        slots = binding.Scales;
        places = _scales.AsSpan(step * slots.Length, slots.Length * 2);
        for (var i = 0; i < slots.Length; i++)
            pose.Scales[slots[i]] = Vector3.Lerp(places[i], places[i + slots.Length], part);
    }
}

/// <summary>The local places of a rig's parts.</summary>
readonly struct Pose(int size)
{
    public readonly Vector3[] Positions = new Vector3[size], Scales = new Vector3[size];
    public readonly Vector4[] Rotations = new Vector4[size]; // quaternions

    public int Size => Positions?.Length ?? 0;

    public void CopyFrom(in Pose other, int count)
    {
        Array.Copy(other.Positions, Positions, count);
        Array.Copy(other.Rotations, Rotations, count);
        Array.Copy(other.Scales, Scales, count);
    }

    /// <summary>Goes towards another pose by a share.</summary>
    public void MixWith(in Pose other, float share, int count)
    {
        for (var i = 0; i < count; i++)
        {
            Positions[i] = Vector3.Lerp(Positions[i], other.Positions[i], share);
            Scales[i] = Vector3.Lerp(Scales[i], other.Scales[i], share);
            Rotations[i] = Mix(Rotations[i], other.Rotations[i], share);
        }
    }

    public static Vector4 Mix(Vector4 a, Vector4 b, float share)
    {
        var q = Vector4.Lerp(a, Vector4.Dot(a, b) < 0 ? -b : b, share);
        var length = q.Length();
        return length > 1e-6f ? q / length : b;
    }
}

/// <summary>Which part of a rig each value of a clip's row belongs to.</summary>
sealed record ClipBinding(int[] Positions, int[] Rotations, int[] Scales);
