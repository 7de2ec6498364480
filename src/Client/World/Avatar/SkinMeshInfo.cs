namespace Vela.Client;

/// <summary>The meshes of a part as plain data, for those who merge parts into one mesh.</summary>
public class SkinMeshInfoSet : DataAsset
{
    public string setName = "";
    public List<SkinMeshInfo> infos = [];
}

public class SkinMeshInfo
{
    /// <summary>Tells what it is: it has "head", "body" or "wuqi" for a weapon in it.</summary>
    public string meshRendererName = "";
    public string matName = "";
    public MineBoneWeightData[] weights = [];
    /// <summary>The names of the mesh's bones.</summary>
    public string[] bones = [];
    public Matrix4x4[] bindPoses = [];
    /// <summary>Three vertices for each triangle.</summary>
    public int[] tris = [];
    public Vector3[] verts = [], norms = [];
    public Vector2[] uvs = [];
}

/// <summary>Which bones move a vertex, and how much each.</summary>
public struct MineBoneWeightData
{
    public int boneIndex0, boneIndex1, boneIndex2, boneIndex3;
    public float weight0, weight1, weight2, weight3;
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
}
