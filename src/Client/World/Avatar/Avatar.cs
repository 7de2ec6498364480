namespace Vela.Client;

/// <summary>
/// What a figure wears, on the object of its skeleton: a part of each kind, which is either a skin for its bones or a model
/// that hangs on it.
/// </summary>
public partial class Avatar : Script
{
    /// <summary>A thing that is worn.</summary>
    public sealed class Part(byte partId, ushort resId)
    {
        public byte partId { get; } = partId;
        public ushort resId { get; } = resId;
        /// <summary>The objects that show it.</summary>
        public List<SceneObject> gos { get; } = [];
        internal EngineObject? Asset;

        public void Show(bool show)
        {
            foreach (var o in gos)
                if (o != null)
                    o.SetActive(show);
        }
    }

    readonly Dictionary<byte, Part> m_parts = [];
    Dictionary<byte, Transform>? m_boneMap;

    public IReadOnlyDictionary<byte, Part> parts => m_parts;
    /// <summary>0 for full detail; more has parts use their simple models.</summary>
    public int lodLevel { get; set; }

    Transform? FindBone(byte key)
    {
        m_boneMap ??= [];
        if (!m_boneMap.TryGetValue(key, out var bone) && key < BoneNames.Length && transform.FindDeep(BoneNames[key]) is { } found)
            m_boneMap[key] = bone = found;
        return bone;
    }

    /// <summary>Puts something on, in the place of what was worn there. What is on already stays.</summary>
    /// <param name="onPreAdd">It is on its way.</param>
    /// <param name="onPostAdd">It is on.</param>
    /// <param name="onFailAdd">It can't be had.</param>
    public void AddPart(byte partId, ushort resId, int lodLevel, Action<byte>? onPreAdd, Action<Part>? onPostAdd, Action<byte>? onFailAdd = null)
    {
        if (TemplateManager.GetTemplateData<ResourceConfigData>()?.GetTemplate(resId) is not { } row)
            return;
        this.lodLevel = lodLevel;
        if (GetPart(partId)?.resId == resId)
            return;
        onPreAdd?.Invoke(partId);
        var isAttached = row.AttachType == ResourceConfigTpl.Attached;
        AssetManager.LoadAsync(GetResourceAssetPath(row, lodLevel), isAttached ? AssetManager.TYPERES.ETE_PREFAB : AssetManager.TYPERES.ETE_ACTION, args =>
        {
            if (args is not [EngineObject asset])
            {
                LogHelper.ErrorFormat("Add Part error, Part : {0}, ResId : {1}", partId, resId);
                onFailAdd?.Invoke(partId);
                return;
            }
            if (!this.IsAlive())
            {
                AssetManager.Unload(asset);
                return;
            }
            var part = new Part(partId, resId) { Asset = asset };
            if (asset is SceneObject template)
                Attach(part, template, row.sAttachPoint);
            else if (asset is SkinData skins)
                Bind(part, skins);
            RemovePart(partId);
            m_parts[partId] = part;
            onPostAdd?.Invoke(part);
        });
    }

    public static string GetResourceAssetPath(ResourceConfigTpl row, int lodLevel) =>
        ResourceConfigTpl.GetFolder(row.Type) is not { Length: > 0 } folder ? row.sResourcePath
        : lodLevel > 0 && row.sLowModel.Length > 0 ? $"{folder}/{row.sLowModel}" : $"{folder}/{row.Resource}";

    void Bind(Part part, SkinData asset)
    {
        foreach (var skin in asset.skins)
        {
            var o = new SceneObject(skin.name) { layer = sceneObject.layer };
            o.transform.SetParent(transform, keepWorld: false);
            var renderer = o.Add<SkinnedMeshRenderer>();
            (renderer.mesh, renderer.sharedMaterial) = (skin.mesh, skin.mat);
            renderer.bones = Array.ConvertAll(skin.boneNames, FindBone);
            for (var i = 0; i < renderer.bones.Length; i++)
                if (renderer.bones[i] is null)
                    LogHelper.WarningFormat("cant find boneIndex {0} when bind {1}.", skin.boneNames[i], skin.name);
            part.gos.Add(o);
        }
    }

    /// <summary>Hangs one on each of the points, whose names are followed by a comma each.</summary>
    void Attach(Part part, SceneObject template, string points)
    {
        foreach (var point in points.Split(',')[..^1])
        {
            var o = EngineObject.Copy(template);
            o.transform.AttachTo(transform.FindDeep(point) ?? transform);
            o.SetLayerRecursively(sceneObject.layer);
            o.SetActive(true);
            part.gos.Add(o);
        }
    }

    public void RemovePart(byte partId)
    {
        if (!m_parts.Remove(partId, out var part))
            return;
        foreach (var o in part.gos)
            EngineObject.Destroy(o);
        AssetManager.Unload(part.Asset);
    }

    public void ShowPart(byte partId, bool show) => GetPart(partId)?.Show(show);
    public Part? GetPart(byte partId) => m_parts.GetValueOrDefault(partId);

    protected override void Destroyed()
    {
        foreach (var part in m_parts.Values)
            AssetManager.Unload(part.Asset);
        m_parts.Clear();
    }
}
