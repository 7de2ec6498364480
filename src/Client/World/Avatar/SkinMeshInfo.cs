namespace Vela.Client;

/// <summary>The meshes of a part as plain data, for those who merge parts into one mesh.</summary>
public class SkinMeshInfoSet : DataAsset
{
    public string setName = "";
    public List<SkinMeshInfo> infos = [];

    /// <summary>Where the set of something to wear lies; none for what can't be merged.</summary>
    public static string? PathOf(ushort resId) =>
        TemplateManager.GetTemplateData<ResourceConfigData>()?.GetTemplate(resId) is { } row && Avatar.GetResourceAssetPath(row, lodLevel: 0) + Suffix is var path &&
        AssetManager.Has(path, AssetManager.TYPERES.ETE_ACTION) ? path : null;

    /// <summary>Stands behind the path of the thing itself.</summary>
    public const string Suffix = "_Set";
}

public class SkinMeshInfo
{
    /// <summary>Tells what it is: it has "head", "body" or "wuqi" for a weapon in it.</summary>
    public string meshRendererName = "";
    public string matName = "";
    /// <summary>The names of the mesh's bones.</summary>
    public string[] bones = [];
    /// <summary>Has all that follows, where it isn't given by itself.</summary>
    public Mesh? mesh;

    public MineBoneWeightData[] weights { get => field ??= Array.ConvertAll(Of(static m => m.BoneWeights), static w => new MineBoneWeightData(w)); set; }
    public Matrix4x4[] bindPoses { get => field ??= mesh.Alive()?.BindPoses ?? []; set; }
    /// <summary>Three vertices for each triangle.</summary>
    public int[] tris { get => field ??= mesh.Alive() is { SubMeshCount: > 0 } m ? Array.ConvertAll(m.Triangles().ToArray(), static corner => (int)corner) : []; set; }
    public Vector3[] verts { get => field ??= Of(static m => m.Positions); set; }
    public Vector3[] norms { get => field ??= Of(static m => m.Normals); set; }
    public Vector2[] uvs { get => field ??= Of(static m => m.Uv); set; }

    T[] Of<T>(Func<Mesh, MeshColumn<T>> column) where T : unmanaged => mesh.Alive() is { } m ? column(m).Items.ToArray() : [];
}

/// <summary>Which bones move a vertex, and how much each.</summary>
public struct MineBoneWeightData
{
    const float Whole = 255;

    public int boneIndex0, boneIndex1, boneIndex2, boneIndex3;
    public float weight0, weight1, weight2, weight3;

    public MineBoneWeightData(BoneWeight w)
    {
        (boneIndex0, boneIndex1, boneIndex2, boneIndex3) = (w.Bone0, w.Bone1, w.Bone2, w.Bone3);
        (weight0, weight1, weight2, weight3) = (w.Share0 / Whole, w.Share1 / Whole, w.Share2 / Whole, w.Share3 / Whole);
    }

    /// <summary>As meshes have it. What rounding leaves goes to the first bone.</summary>
    public readonly BoneWeight ToMesh()
    {
        var (b, c, d) = (Share(weight1), Share(weight2), Share(weight3));
        return new((ushort)boneIndex0, (ushort)boneIndex1, (ushort)boneIndex2, (ushort)boneIndex3, (byte)(Whole - b - c - d), b, c, d);
    }

    static byte Share(float weight) => (byte)MathF.Round(weight * Whole);
}

/// <summary>A mesh that is to be merged, with the bones that a model has for it.</summary>
public sealed class SkinnedMeshRendererData
{
    public SkinnedMeshRendererData(CharacterCombineCustom? ccc, SkinMeshInfo oriInfo)
    {
        if (ccc != null)
            (baseInfo, matName, bones) = (oriInfo, oriInfo.matName, ccc.GetBones(oriInfo.bones));
    }

    public Transform?[]? bones { get; }
    public string matName { get; } = "";
    public Material? mat { get; set; }
    public SkinMeshInfo? baseInfo { get; }

    public string? meshRendererName => baseInfo?.meshRendererName;
    public MineBoneWeightData[]? weights => baseInfo?.weights;
    public Matrix4x4[]? bindPoses => baseInfo?.bindPoses;
    public int[]? tris => baseInfo?.tris;
    public Vector3[]? verts => baseInfo?.verts;
    public Vector3[]? norms => baseInfo?.norms;
    public Vector2[]? uvs => baseInfo?.uvs;
}

/// <summary>What a worker merges in, again and again.</summary>
public sealed class SkinMeshCombineData
{
    public const int Bone = 0, BindPose = 1, Weight = 2, Tri = 3, Vert = 4, Norm = 5, Tan = 6, Uv = 7, Length = 8;
    const int Bones = 60, Vertices = 2000;

    public Transform?[] bones = new Transform?[Bones];
    public Matrix4x4[] bindPoses = new Matrix4x4[Bones];
    public int[] tris = new int[Vertices];
    public Vector3[] verts = new Vector3[Vertices], norms = new Vector3[Vertices];
    public Vector2[] uvs = new Vector2[Vertices];
    public MineBoneWeightData[] weights = new MineBoneWeightData[Vertices];
    /// <summary>How much of each is in use, by the numbers above.</summary>
    public int[] count = new int[Length];

    /// <summary>Adds a mesh behind those that are there: its bones and vertices get new numbers.</summary>
    public void Add(SkinnedMeshRendererData part)
    {
        if (part.baseInfo is not { } info)
            return;
        var (firstBone, firstVertex) = (count[Bone], count[Vert]);
        var added = Append(ref weights, Weight, info.weights);
        foreach (ref var weight in added)
        {
            weight.boneIndex0 += firstBone;
            weight.boneIndex1 += firstBone;
            weight.boneIndex2 += firstBone;
            weight.boneIndex3 += firstBone;
        }
        Append(ref bones, Bone, part.bones ?? new Transform?[info.bones.Length]);
        Append(ref bindPoses, BindPose, info.bindPoses);
        foreach (ref var corner in Append(ref tris, Tri, info.tris))
            corner += firstVertex;
        Append(ref verts, Vert, info.verts);
        Append(ref norms, Norm, info.norms);
        Append(ref uvs, Uv, info.uvs);
    }

    Span<T> Append<T>(ref T[] all, int kind, T[] items)
    {
        var first = count[kind];
        count[kind] += items.Length;
        if (all.Length < count[kind])
            Array.Resize(ref all, count[kind]);
        items.CopyTo(all, first);
        return all.AsSpan(first, items.Length);
    }

    public void Write(Mesh mesh)
    {
        mesh.Clear();
        mesh.Positions.Set(verts.AsSpan(0, count[Vert]));
        mesh.Normals.Set(norms.AsSpan(0, count[Norm]));
        mesh.Uv.Set(uvs.AsSpan(0, count[Uv]));
        var ofMesh = mesh.BoneWeights.Write(count[Weight]);
        for (var i = 0; i < ofMesh.Length; i++)
            ofMesh[i] = weights[i].ToMesh();
        var corners = mesh.WriteTriangles(count[Tri]);
        for (var i = 0; i < corners.Length; i++)
            corners[i] = (uint)tris[i];
        mesh.BindPoses = bindPoses[..count[BindPose]];
    }

    /// <summary>Nothing is in use. The room stays.</summary>
    public void Clear()
    {
        foreach (var all in (Array[])[bones, bindPoses, tris, verts, norms, uvs, weights, count])
            Array.Clear(all);
    }
}
