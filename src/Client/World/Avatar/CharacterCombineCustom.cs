namespace Vela.Client;

/// <summary>
/// Merges the skins of a figure into one, on the figure's own object, so that all of it is drawn at once. Until that is
/// done, and if it can't be, the single skins show.
/// </summary>
public sealed partial class CharacterCombineCustom : Script
{
    /// <summary>The own role shows through what stands before it.</summary>
    public enum RoleTypeForCombine { MainRole, Other }
    public enum CombineShaderType { Fade, RimLight, RimLightWithMetallic, RimLightWithSpecular, RimLightWithNormalMap }

    /// <summary>What <see cref="doneState"/> can be.</summary>
    public const int Idle = -1, Queued = 0, Combining = 1, Done = 2;

    const int Head = 0, Body = 1, Weapon = 2, SecondWeapon = 3;
    const double LongestWait = 10;

    readonly List<SkinMeshInfoSet> sets = [];
    Dictionary<string, Transform>? boneTransMap;
    SkinnedMeshRendererData?[] datas = [];
    SkinnedMeshRenderer[] oriSkinnedMeshRenderers = [];
    SkinnedMeshRenderer? combineSkinnedMeshRenderer;
    Mesh? mesh;
    RoleTypeForCombine roleType;
    Action? callbackFunc;
    bool finishCombineMesh, finishResetMat;
    double _since;

    /// <summary>Gives back an asset of one figure.</summary>
    public static Action<EngineObject?>? DestroyCache { get; set; }
    /// <summary>Loads a material by its path.</summary>
    public static Action<string, AssetCallBack>? LoadMat { get; set; }

    [Authored] public string[] boneNames { get; set; } = [];
    [Authored] public Transform[] bones { get; set; } = [];
    // Which sets the figure begins with, for those who make models.
    [Authored] public string headSetName { get; set; } = "";
    [Authored] public string bodySetName { get; set; } = "";
    [Authored] public string weaponSetName { get; set; } = "";

    public int doneState { get; private set; } = Idle;
    /// <summary>The single skins.</summary>
    public IReadOnlyList<SkinnedMeshRenderer> OriSmrs => oriSkinnedMeshRenderers;
    /// <summary>The merged one.</summary>
    public SkinnedMeshRenderer? CombineSmr => combineSkinnedMeshRenderer.Alive();

    protected override void Created()
    {
        FindSkins();
        InitBoneTransMap();
    }

    /// <summary>Takes the skins that the figure wears now, and has no data of them yet. What hangs on it, such as wings, keeps its own.</summary>
    public void FindSkins()
    {
        var skins = new List<SkinnedMeshRenderer>();
        sceneObject.GetAll(skins, children: true, inactive: true);
        skins.RemoveAll(skin => skin.transform.parent != transform);
        oriSkinnedMeshRenderers = [.. skins];
        datas = new SkinnedMeshRendererData?[skins.Count];
    }

    // The bones

    public void InitBoneTransMap()
    {
        if (boneNames.Length == 0 || boneNames.Length != bones.Length)
            return;
        boneTransMap ??= new(boneNames.Length);
        for (var i = 0; i < bones.Length; i++)
            boneTransMap.TryAdd(boneNames[i], bones[i]);
    }

    /// <summary>Learns the names of everything below, for a model that came without them.</summary>
    public void SaveBoneNames(Transform root)
    {
        var all = new List<Transform>();
        Walk(root);
        (boneNames, bones) = ([.. all.Select(static bone => bone.sceneObject.name)], [.. all]);

        void Walk(Transform bone)
        {
            all.Add(bone);
            for (var i = 0; i < bone.childCount; i++)
                Walk(bone.GetChild(i));
        }
    }

    /// <summary>One for each name, where the model has it; none for a model without bones.</summary>
    public Transform?[]? GetBones(string[] names)
    {
        if (boneTransMap is null)
            InitBoneTransMap();
        return boneTransMap is { } map ? Array.ConvertAll(names, map.GetValueOrDefault) : null;
    }

    // What is merged

    /// <param name="part">"Head", "Body" or "Weapon".</param>
    public void ChangeSkinMesh(SkinMeshInfoSet? set, string part)
    {
        if (set != null)
            sets.Add(set);
        AddData(set.Alive()?.infos.ConvertAll(info => new SkinnedMeshRendererData(this, info)).ToArray(), part);
    }

    public void AddData(SkinnedMeshRendererData[]? dataArray, string part)
    {
        var (first, second) = (dataArray?.ElementAtOrDefault(0), dataArray?.ElementAtOrDefault(1));
        switch (part)
        {
            case "Head" when first is not null: Put(Head, first); break;
            case "Body" when first is not null: Put(Body, first); break;
            case "Weapon":
                Put(Weapon, first);
                if (first is null || second is not null)
                    Put(SecondWeapon, second);
                break;
        }
    }

    /// <summary>A figure may have fewer skins than there are places.</summary>
    void Put(int slot, SkinnedMeshRendererData? data)
    {
        if (slot < datas.Length)
            datas[slot] = data;
    }

    public bool HasWeapon() => datas.Length > Weapon && datas[Weapon] is not null;

    // The work

    /// <summary>Begins, unless it has begun before: that must be undone first.</summary>
    public void Combine(RoleTypeForCombine type, Action? callback)
    {
        if (doneState >= Queued)
            return;
        doneState = Queued;
        (bodyMat, hairMat, weaponMat) = (null, null, null);
        (roleType, callbackFunc, mesh) = (type, callback, new());
        effectType = CombineShaderType.RimLight;
        foreach (var skin in oriSkinnedMeshRenderers)
            if (skin != null && skin.sceneObject.name.Contains("body"))
                effectType = TypeOf(skin.sharedMaterial);
        MakeMaterials();
        SetMats();
        Instance.Get<CharacterCombineControl>()?.AddTask(this, null);
    }

    /// <summary>A worker lends what it merges in.</summary>
    public void OnStartCombine(SkinMeshCombineData smcd)
    {
        (doneState, _since, finishCombineMesh, finishResetMat) = (Combining, Clock.RealTime, false, false);
        foreach (var data in datas)
        {
            if (data is null)
                continue;
            LoadMaterial(data);
            if (doneState != Combining)
                return; // it can't be had
            smcd.Add(data);
        }
        Show(smcd);
        finishCombineMesh = true;
        OnFinishCombine();
    }

    void Show(SkinMeshCombineData merged)
    {
        merged.Write(mesh = mesh.Alive() ?? new());
        var skin = combineSkinnedMeshRenderer = sceneObject.GetOrAdd<SkinnedMeshRenderer>();
        skin.enabled = false;
        (skin.mesh, skin.sharedMaterials, skin.receivesShadows) = (mesh, materials, true);
        skin.bones = merged.bones[..merged.count[SkinMeshCombineData.Bone]];
    }

    void OnFinishCombine()
    {
        if (!finishCombineMesh || !finishResetMat || doneState != Combining)
            return;
        ShowMerged(true);
        foreach (var set in sets)
            Instance.Get<CharacterCombineControl>()?.UpdateCacheQue(set);
        sets.Clear();
        doneState = Done;
        callbackFunc?.Invoke();
    }

    /// <summary>Either the merged skin or the single ones. Whatever effects lie on them go along.</summary>
    void ShowMerged(bool on)
    {
        foreach (var skin in oriSkinnedMeshRenderers)
            if (skin != null)
                skin.enabled = !on;
        if (combineSkinnedMeshRenderer != null)
            combineSkinnedMeshRenderer.enabled = on;
        Get<EffectNode>()?.FindRenderers();
    }

    /// <summary>A material that doesn't come in time won't come any more.</summary>
    internal void GiveUpLate()
    {
        if (Clock.RealTime - _since > LongestWait)
            GiveUp("its materials don't come");
    }

    void GiveUp(string why)
    {
        LogHelper.Warning($"[CharacterCombine] {transform.parent.Alive()?.sceneObject.name} keeps its single skins: {why}");
        DeleteCombine(real: true);
    }

    /// <summary>Undoes it.</summary>
    /// <param name="real">The single skins show again, and are forgotten here.</param>
    public void DeleteCombine(bool real)
    {
        ReleaseMaterials();
        if (real)
            Array.Clear(datas);
        (finishCombineMesh, finishResetMat, doneState) = (false, false, Idle);
        Instance.Get<CharacterCombineControl>()?.DeleteTask(this);
        ReleaseSets();
        var merged = combineSkinnedMeshRenderer.Alive();
        combineSkinnedMeshRenderer = null;
        if (merged is not null)
            DestroyNow(merged);
        ShowMerged(!real);
        DestroyMesh();
        (callbackFunc, bodyMat, hairMat, weaponMat) = (null, null, null, null);
    }

    void ReleaseMaterials()
    {
        foreach (var data in datas)
            if (data is { mat: not null })
            {
                DestroyCache?.Invoke(data.mat);
                data.mat = null;
            }
    }

    /// <summary>Those that nothing was merged of.</summary>
    void ReleaseSets()
    {
        foreach (var set in sets)
            DestroyCache?.Invoke(set);
        sets.Clear();
    }

    void DestroyMesh()
    {
        DestroyNow(mesh);
        mesh = null;
    }

    protected override void Destroyed()
    {
        (finishCombineMesh, finishResetMat, doneState, callbackFunc) = (false, false, Idle, null);
        ReleaseMaterials();
        ReleaseSets();
        DestroyMesh();
        DestroyMaterials();
    }
}
