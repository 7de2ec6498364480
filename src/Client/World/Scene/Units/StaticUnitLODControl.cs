using System.Runtime.CompilerServices;

namespace Vela.Client;

/// <summary>Draws a thing with simpler meshes, and with simpler light, the farther it is.</summary>
public sealed class StaticUnitLODControl : Component
{
    const string CheapLight = "CHEAP_LIGHTING";
    const float UsualDistance = 50;

    /// <summary>What counts from a distance on.</summary>
    public sealed class LODInfo
    {
        [Authored] public float distance { get; set; }
        /// <summary>One for each of <see cref="meshFilters"/>; a missing one leaves that as it is.</summary>
        [Authored] public Mesh?[] meshes { get; set; } = [];
        [Authored] public bool cheapLight { get; set; }

        public void SetMesh(MeshRenderer?[] holders)
        {
            for (var i = 0; i < holders.Length && i < meshes.Length; i++)
                if (meshes[i].Alive() is { } mesh)
                    holders[i].Alive()?.mesh = mesh;
        }
    }

    readonly List<LODInfo> lodInfoList = [];
    /// <summary>Those with cheap light, by the materials that they stand for, and gone with them. All things share them, or each would be drawn by itself.</summary>
    static readonly ConditionalWeakTable<Material, Material> CheapOnes = [];
    readonly List<(Renderer Renderer, Material?[] Own, Material?[] Cheap)> materials = [];
    bool bInit;
    int m_lodLevel = -1;

    /// <summary>The levels after the first one, which is how the thing was made. Without any there is one with cheap light.</summary>
    [Authored] public LODInfo[]? lodInfos { get; set; }
    [Authored] public MeshRenderer?[] meshFilters { get; set; } = [];

    public int lodLevel
    {
        get => m_lodLevel;
        set
        {
            CheckInit();
            if (m_lodLevel == value)
                return;
            m_lodLevel = value;
            OnLODLevelChanged();
        }
    }

    /// <param name="level">-1 for the one that fits the distance.</param>
    public void UpdateLOD(float viewDistance, int level)
    {
        CheckInit();
        lodLevel = level == -1 ? GetLODLevel(viewDistance) : level;
    }

    public void CheckInit()
    {
        if (bInit)
            return;
        bInit = true;
        Clear();
        lodInfoList.Add(new() { meshes = Array.ConvertAll(meshFilters, static holder => holder.Alive()?.mesh) });
        lodInfoList.AddRange(lodInfos ?? [new() { distance = UsualDistance, cheapLight = true }]);
        if (!GameScene.isPlaying)
            return;
        var renderers = new List<Renderer>();
        sceneObject.GetAll(renderers, children: true, inactive: true);
        foreach (var renderer in renderers)
            if (Array.Exists(renderer.sharedMaterials, TakesCheapLight))
                materials.Add((renderer, renderer.sharedMaterials, Array.ConvertAll(renderer.sharedMaterials, CheapOf)));
    }

    static Material? CheapOf(Material? material)
    {
        if (!TakesCheapLight(material))
            return material;
        if (CheapOnes.TryGetValue(material!, out var known) && known.IsAlive())
            return known;
        var cheap = EngineObject.Copy(material!);
        cheap.SetKeyword(CheapLight, true);
        CheapOnes.AddOrUpdate(material!, cheap);
        return cheap;
    }

    static bool TakesCheapLight(Material? material) =>
        material.Alive() is { } there && Shader.Find(there.shader)?.Properties.ContainsKey(CheapLight) == true && !there.HasKeyword(CheapLight);

    public int GetLODLevel(float viewDistance)
    {
        for (var i = 0; i < lodInfoList.Count; i++) // all things ask in each frame
            if (lodInfoList[i].distance >= viewDistance)
                return Math.Max(i - 1, 0);
        return lodInfoList.Count - 1;
    }

    public LODInfo GetLODInfo(int index) => lodInfoList[Math.Clamp(index, 0, lodInfoList.Count - 1)];

    public void OnLODLevelChanged()
    {
        var info = GetLODInfo(m_lodLevel);
        info.SetMesh(meshFilters);
        if (GameScene.isPlaying)
            foreach (var (renderer, own, cheap) in materials)
                renderer.Alive()?.sharedMaterials = info.cheapLight ? cheap : own;
    }

    public void Clear()
    {
        lodInfoList.Clear();
        materials.Clear();
    }

    protected override void Destroyed() => Clear();
}
