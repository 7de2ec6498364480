/*
 * Reckons a skin's corners on the processor and writes them into a plain mesh. Bake poses the
 * source mesh's skeleton from the skin's bones, then moves each corner by its weights. A still
 * that was given back waits in a shared list, so that the next bake of the same source rewrites
 * only positions. The caller must not touch a still after GiveBack, nor give it back twice.
 * Skeletons and list are static and nothing locks them, so calls must not overlap.
 */
using System.Runtime.CompilerServices;

namespace Vela.Client;

/// <summary>Makes a still mesh of a skin as it stands at this moment. The bones are reckoned here, since the card keeps what it draws.</summary>
public static class FrozenPose
{
    const int MostSpare = 24;

    /// <summary>
    /// One for each source mesh, shared by its skins and built at the first bake: bind poses
    /// changed later go unseen.
    /// </summary>
    static readonly ConditionalWeakTable<Mesh, SkeletonAnimator> Animators = [];
    /// <summary>Of which mesh each is a still.</summary>
    static readonly ConditionalWeakTable<Mesh, Mesh> Sources = [];
    /// <summary>Those that nobody shows any more. Used again, only their corners move.</summary>
    static readonly List<Mesh> Spare = [];

    /// <summary>The mesh lies as seen from the skin's object, without its size.</summary>
    public static Mesh? Bake(SkinnedMeshRenderer skin)
    {
        if (skin.mesh.Alive() is not { } source)
            return null;
        var animator = Animators.GetValue(source, static mesh => new(SkeletonOf(mesh)));
        Pose(animator.globalPose, skin, source.BindPoses.Length);
        // Stands between Pose, which overwrites the joints that another skin may have left, and
        // Morph, which reads the resulting matrices.
        animator.UpdateGlobalProperties();
        var frozen = TakeSpare(source) ?? Copy(source);
        Morph(animator.globalMatrices, source, frozen.Positions.Write(source.Positions.Count));
        return frozen;
    }

    /// <summary>A still has gone from the screen: the next one of the same mesh may take its place.</summary>
    public static void GiveBack(Mesh? frozen)
    {
        // Kept only while there is room and its source lives; a mesh that wasn't made here has no
        // source and is destroyed.
        if (frozen != null && Spare.Count < MostSpare && Sources.TryGetValue(frozen, out var source) && source.IsAlive())
            Spare.Add(frozen);
        else
            EngineObject.DestroyNow(frozen);
    }

    public static void Clear()
    {
        foreach (var frozen in Spare)
            EngineObject.DestroyNow(frozen);
        Spare.Clear();
    }

    static Mesh? TakeSpare(Mesh source)
    {
        // Runs backwards, so that RemoveAt shifts only entries already seen. Stills of dead
        // sources are cleared out on the way, until a match ends the search.
        for (var i = Spare.Count - 1; i >= 0; i--)
        {
            var frozen = Spare[i];
            Sources.TryGetValue(frozen, out var own);
            if (own == source || !own.IsAlive())
                Spare.RemoveAt(i);
            if (own == source)
                return frozen;
            if (!own.IsAlive())
                EngineObject.DestroyNow(frozen);
        }
        return null;
    }

    static Mesh Copy(Mesh source)
    {
        var frozen = new Mesh { name = source.name };
        Sources.Add(frozen, source);
        frozen.Colors.Set(source.Colors.Items);
        frozen.Uv.Set(source.Uv.Items);
        for (var i = 0; i < source.SubMeshCount; i++)
            frozen.SetTriangles(source.Triangles(i), i);
        return frozen;
    }

    static Skeleton SkeletonOf(Mesh mesh)
    {
        var skeleton = new Skeleton();
        foreach (var m in mesh.BindPoses)
            skeleton.joints.Add(new() { inverseBindPose = [m.M11, m.M12, m.M13, m.M14, m.M21, m.M22, m.M23, m.M24, m.M31, m.M32, m.M33, m.M34, m.M41, m.M42, m.M43, m.M44] });
        return skeleton;
    }

    static void Pose(SkeletonPose pose, SkinnedMeshRenderer skin, int count)
    {
        var place = skin.transform;
        // Only the X scale counts, so the size is taken as even; the lower bound keeps the
        // division below from zero. With no rotation, size 2 and the object at X 10, a bone at X
        // 14 lands at 2.
        var (back, size) = (Quaternion.Inverse(place.rotation), Math.Max(place.lossyScale.X, 1e-3f));
        while (pose.numJointPoses < count)
            pose.jointPoses.Add(new());
        for (var i = 0; i < count; i++)
        {
            var bone = i < skin.bones.Length ? skin.bones[i].Alive() : null;
            pose.jointPoses[i].rotation = bone is null ? Quaternion.Identity : back * bone.rotation;
            pose.jointPoses[i].translation = bone is null ? default : Vector3.Transform(bone.position - place.position, back) / size;
        }
    }

    /// <summary>Each corner goes with its bones.</summary>
    static void Morph(ReadOnlySpan<float> matrices, Mesh source, Span<Vector3> into)
    {
        const int numbers = 12;
        var weights = source.BoneWeights.Items;
        for (var i = 0; i < into.Length; i++)
        {
            var (at, w) = (source.Positions.Items[i], weights[i]);
            // Shares are parts of 255: with 204 at X 1 and 51 at X 6, the corner lies at 510 / 255
            // = 2.
            into[i] = (Go(matrices, w.Bone0, at) * w.Share0 + Go(matrices, w.Bone1, at) * w.Share1 + Go(matrices, w.Bone2, at) * w.Share2 + Go(matrices, w.Bone3, at) * w.Share3) / 255;
        }

        static Vector3 Go(ReadOnlySpan<float> matrices, int bone, Vector3 at)
        {
            var m = matrices.Slice(bone * numbers, numbers);
            return new(m[0] * at.X + m[1] * at.Y + m[2] * at.Z + m[3], m[4] * at.X + m[5] * at.Y + m[6] * at.Z + m[7], m[8] * at.X + m[9] * at.Y + m[10] * at.Z + m[11]);
        }
    }
}
