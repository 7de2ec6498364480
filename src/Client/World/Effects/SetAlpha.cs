namespace Vela.Client;

/// <summary>Dissolves a figure or has it come together, with materials made for that, and shows it through walls where asked to.</summary>
public sealed class SetAlpha : Script
{
    public enum FadeType { None, FadeIn, FadeOut }

    const string overlayShaderName = "Custom/CharacterOverlay", dissolveShaderName = "Custom/CharacterDissolve", Noise = "Textures/Shader/Noise01";
    const float m_alphaTimeMax = 1.2f;

    readonly Dictionary<Renderer, Material?[]> shareMats = [], dissolveMats = [];
    readonly Color overLayColor = new(38 / 255f, 109 / 255f, 248 / 255f);

    Renderer[]? renders;
    Texture? m_noiseTex;
    Material? overlayMat;
    Action? callback;
    FadeType m_lastType;
    float m_alhpaTime;
    bool m_bUpdate, needOverlay, _asksForNoise;

    /// <summary>How much of it is gone, from 0 to 1.</summary>
    public float m_alphaValue { get; private set; }

    /// <summary>Without renderers of its own choice, all skins are meant.</summary>
    void InitData()
    {
        if (renders is null)
        {
            var skins = new List<SkinnedMeshRenderer>();
            sceneObject.GetAll(skins, children: true, inactive: true);
            renders = [.. skins];
        }
        foreach (var renderer in renders)
            if (renderer != null && !dissolveMats.ContainsKey(renderer)) // by itself: many are called alike
            {
                shareMats[renderer] = renderer.sharedMaterials;
                dissolveMats[renderer] = Array.ConvertAll(renderer.sharedMaterials, MakeDissolving);
            }
    }

    Material? MakeDissolving(Material? usual)
    {
        if (usual == null)
            return null;
        var made = new Material(dissolveShaderName) { color = usual.color, mainTexture = usual.mainTexture };
        CharacterCombineCustom.SetColorProperty(usual, "_SpecColor", made, "_SpecColor");
        CharacterCombineCustom.SetFloatProperty(usual, "_Shininess", made, "_Shininess");
        made.SetTexture("_NoiseTex", m_noiseTex);
        return made;
    }

    void LoadNoise()
    {
        if (_asksForNoise)
            return;
        _asksForNoise = true;
        AssetManager.LoadAsync(Noise, AssetManager.TYPERES.ETE_TEXTURE2D_PNG, args =>
        {
            var noise = args?[0] as Texture;
            if (!this.IsAlive())
            {
                AssetManager.Unload(noise);
                return;
            }
            m_noiseTex = noise;
            foreach (var made in dissolveMats.Values)
                foreach (var material in made)
                    material.Alive()?.SetTexture("_NoiseTex", noise);
        });
    }

    /// <param name="Callback">Called once when it is done, or can't be done.</param>
    public void StartAlphaTween(FadeType type, Renderer[]? renders, bool needOverlay, Action? Callback)
    {
        if (renders is null)
            return;
        (callback, this.renders, this.needOverlay) = (Callback, renders, needOverlay);
        if (Array.Exists(renders, static renderer => renderer == null))
        {
            Finish();
            return;
        }
        InitData();
        LoadNoise();
        foreach (var renderer in renders)
            renderer.sharedMaterials = dissolveMats[renderer];
        (m_alhpaTime, m_lastType, m_bUpdate) = (0, type, true);
        SetAlphaInternal(type == FadeType.FadeIn ? 1 : 0);
    }

    void Finish()
    {
        var done = callback;
        callback = null;
        done?.Invoke();
    }

    protected override void Frame()
    {
        if (m_bUpdate)
            UpdateShineEff(Clock.Delta);
    }

    void UpdateShineEff(float delta)
    {
        m_alhpaTime += delta;
        var share = Math.Min(m_alhpaTime / m_alphaTimeMax, 1);
        SetAlphaInternal(m_lastType == FadeType.FadeIn ? 1 - share : share);
        if (share < 1)
            return;
        m_bUpdate = false;
        EndAlphaTween(needOverlay);
        Finish();
    }

    void SetAlphaInternal(float a)
    {
        m_alphaValue = a;
        if (m_lastType == FadeType.None)
            return;
        foreach (var made in dissolveMats.Values)
            foreach (var material in made)
                material.Alive()?.SetFloat("_Amount", a);
    }

    /// <summary>It has its own materials again; one that dissolved is off.</summary>
    public void EndAlphaTween(bool needOverlay)
    {
        InitData();
        var goes = m_lastType == FadeType.FadeOut;
        (m_bUpdate, m_alhpaTime, m_alphaValue, m_lastType) = (false, 0, goes ? 1 : 0, FadeType.None);
        foreach (var renderer in renders!)
            if (renderer != null && shareMats.TryGetValue(renderer, out var usual))
                renderer.sharedMaterials = needOverlay ? [.. usual, Overlay()] : usual;
        if (goes)
            sceneObject.SetActive(false);
    }

    Material Overlay()
    {
        if (overlayMat == null)
        {
            overlayMat = new(overlayShaderName);
            overlayMat.SetColor("_TransparentColor", overLayColor);
        }
        return overlayMat!;
    }

    /// <summary>It shows through walls, or no more.</summary>
    public void AddOverlayEffect(bool needOverlay)
    {
        m_lastType = FadeType.None;
        EndAlphaTween(needOverlay);
    }

    protected override void Disabled()
    {
        if (!m_bUpdate)
            return;
        callback = null;
        m_lastType = FadeType.None;
        EndAlphaTween(needOverlay);
    }

    protected override void Destroyed()
    {
        foreach (var made in dissolveMats.Values)
            foreach (var material in made)
                DestroyNow(material);
        DestroyNow(overlayMat);
        AssetManager.Unload(m_noiseTex);
        dissolveMats.Clear();
        shareMats.Clear();
        renders = null;
    }
}
