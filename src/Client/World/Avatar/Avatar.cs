namespace Vela.Client;

/// <summary>
/// What a figure wears, on the object of its skeleton: a part of each kind, which is either a skin for its bones or a model
/// that hangs on it.
/// </summary>
public partial class Avatar : Script
{
    readonly Dictionary<byte, Part> m_parts = [];
    readonly Dictionary<byte, Coming> m_coming = [];
    Dictionary<byte, Transform>? m_boneMap;

    AvatarLODControl m_lodControl = null!;

    public IReadOnlyDictionary<byte, Part> parts => m_parts;
    /// <summary>0 for full detail; more has parts use their simple models, and less of them swing.</summary>
    public int lodLevel { get => m_lodControl.lodLevel; set => m_lodControl.lodLevel = value; }

    protected override void Created()
    {
        m_lodControl = sceneObject.GetOrAdd<AvatarLODControl>();
        m_lodControl.lodLevel = 0;
    }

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
        {
            Forget(partId);
            return null;
        }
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
    internal void Forget(byte partId)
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
                AddPartInternal(new(partId, row.Id, row.sEffectId, asset), row.AttachType, row.sAttachPoint, coming.Arrived);
        });
    }

    /// <summary>Puts something on whose asset the caller has, and keeps.</summary>
    public void AddPart(byte partId, ushort resId, string effectId, byte attachType, string attachPoints, EngineObject asset, Action<Part>? onPostAdd = null)
    {
        Forget(partId);
        if (GetPart(partId)?.resId != resId)
            AddPartInternal(new(partId, resId, effectId, asset) { IsBorrowed = true }, attachType, attachPoints, onPostAdd);
    }

    /// <summary>What was merged of its skins isn't right any more.</summary>
    void OnSkinsChange() => Get<CharacterCombineCustom>()?.DeleteCombine(real: true);

    void AddPartInternal(Part part, byte attachType, string attachPoints, Action<Part>? arrived)
    {
        if (attachType == ResourceConfigTpl.Attached && part.asset.Alive() is SceneObject template)
            part.Attach(this, template, attachPoints);
        else if (part.asset.Alive() is SkinData skins)
        {
            OnSkinsChange();
            part.Bind(this, skins);
        }
        TakeOff(part.partId);
        m_parts[part.partId] = part;
        Get<EffectNode>()?.FindRenderers();
        m_lodControl.UpdateLOD();
        arrived?.Invoke(part);
    }

    public static string GetResourceAssetPath(ResourceConfigTpl row, int lodLevel) =>
        row.Type is ResourceConfigTpl.Bones or > ResourceConfigTpl.Wheel || ResourceConfigTpl.GetFolder(row.Type) is not { Length: > 0 } folder ? row.sResourcePath
        : lodLevel > 0 && row.sLowModel.Length > 0 ? $"{folder}/{row.sLowModel}" : $"{folder}/{row.Resource}";

    public void RemovePart(byte partId)
    {
        Forget(partId);
        TakeOff(partId);
    }

    void TakeOff(byte partId)
    {
        if (!m_parts.Remove(partId, out var part))
            return;
        if (part.isBind)
            OnSkinsChange();
        part.Destroy();
        Get<EffectNode>()?.FindRenderers();
        m_lodControl.Alive()?.UpdateLOD();
    }

    public void ShowPart(byte partId, bool show)
    {
        if (GetPart(partId) is { } part)
        {
            if (part.isBind)
                OnSkinsChange();
            part.Show(show);
        }
        m_lodControl.UpdateLOD();
    }

    public Part? GetPart(byte partId) => m_parts.GetValueOrDefault(partId);

    /// <summary>The spring bones that its parts need.</summary>
    public void GetDynamicBoneIds(List<int> into)
    {
        into.Clear();
        foreach (var part in m_parts.Values)
            into.AddRange(part.dynamicBoneIds);
    }

    protected override void Destroyed()
    {
        foreach (var coming in m_coming.Values)
            coming.Close();
        m_coming.Clear();
        foreach (var part in m_parts.Values)
            part.Destroy(withFigure: true);
        m_parts.Clear();
    }
}
