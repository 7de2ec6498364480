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
    readonly Dictionary<byte, Coming> m_coming = [];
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

    /// <summary>A part on its way.</summary>
    sealed class Coming(ushort resId) : Ticket
    {
        public readonly ushort ResId = resId;
        public Action<Part>? Arrived;
        public Func<byte, ushort, ushort>? Replace;
    }

    /// <summary>
    /// Puts something on, in the place of what was worn there; the last one asked for stays. The ticket is open while the part
    /// is on its way. There is none when it is on already.
    /// </summary>
    /// <param name="onPreAdd">It is on its way.</param>
    /// <param name="onPostAdd">It is on.</param>
    /// <param name="onFailAdd">It can't be had: answers another resource, which is tried once.</param>
    public Ticket? AddPart(byte partId, ushort resId, int lodLevel, Action<byte>? onPreAdd = null, Action<Part>? onPostAdd = null, Func<byte, ushort, ushort>? onFailAdd = null)
    {
        if (FindResource(resId) is not { } row)
            return null;
        this.lodLevel = lodLevel;
        if (GetPart(partId)?.resId == resId)
        {
            Forget(partId);
            return null;
        }
        onPreAdd?.Invoke(partId);
        if (m_coming.TryGetValue(partId, out var coming) && coming.ResId == resId)
        {
            coming.Arrived += onPostAdd;
            return coming;
        }
        Forget(partId);
        m_coming[partId] = coming = new(resId) { Arrived = onPostAdd, Replace = onFailAdd };
        Load(partId, row, coming);
        return coming;
    }

    static ResourceConfigTpl? FindResource(ushort id) => TemplateManager.GetTemplateData<ResourceConfigData>()?.GetTemplate(id);

    /// <summary>What is on its way isn't wanted any more.</summary>
    void Forget(byte partId)
    {
        if (m_coming.Remove(partId, out var coming))
            coming.Close();
    }

    void Load(byte partId, ResourceConfigTpl row, Coming coming)
    {
        var type = row.AttachType == ResourceConfigTpl.Attached ? AssetManager.TYPERES.ETE_PREFAB : AssetManager.TYPERES.ETE_ACTION;
        AssetManager.LoadAsync(GetResourceAssetPath(row, lodLevel), type, args =>
        {
            var asset = args?[0] as EngineObject;
            if (!coming.IsOpen)
            {
                AssetManager.Unload(asset);
                return;
            }
            if (asset == null && coming.Replace is { } replace)
            {
                coming.Replace = null;
                if (FindResource(replace(partId, row.Id)) is { } other)
                {
                    Load(partId, other, coming);
                    return;
                }
            }
            m_coming.Remove(partId);
            coming.Close();
            if (asset == null)
                LogHelper.ErrorFormat("Add Part error, Part : {0}, ResId : {1}", partId, row.Id);
            else
                PutOn(new(partId, row.Id) { Asset = asset }, row.sAttachPoint, coming.Arrived);
        });
    }

    void PutOn(Part part, string points, Action<Part>? arrived)
    {
        if (part.Asset.Alive() is SceneObject template)
            Attach(part, template, points);
        else if (part.Asset.Alive() is SkinData skins)
            Bind(part, skins);
        TakeOff(part.partId);
        m_parts[part.partId] = part;
        arrived?.Invoke(part);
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
        Forget(partId);
        TakeOff(partId);
    }

    void TakeOff(byte partId)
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
        foreach (var coming in m_coming.Values)
            coming.Close();
        m_coming.Clear();
        foreach (var part in m_parts.Values)
            AssetManager.Unload(part.Asset);
        m_parts.Clear();
    }
}
