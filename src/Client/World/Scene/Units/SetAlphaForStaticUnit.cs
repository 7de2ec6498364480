namespace Vela.Client;

/// <summary>Fades a thing out or in within a second. While it does, its renderers have copies of their materials that let others shine through.</summary>
public sealed class SetAlphaForStaticUnit : Script
{
    public const string DiffuseShaderName = "Vela/Diffuse", SpecularLightShaderName = "Vela/Specular Light";
    public const string ReplaceDiffuseShaderName = "Vela/Transparent/Diffuse";
    public const string CutoutShaderName = "Vela/Transparent/Cutout/Diffuse", ReplaceCutoutShaderName = "Vela/Transparent/Cutout/Diffuse";
    const string SeeThroughShaderName = "Scene/SeeThrough", CopyName = "DissolveMat";

    /// <summary>Named after what comes in when the thing goes: with <see cref="FadeIn"/> it vanishes.</summary>
    public enum FadeType { None, FadeIn, FadeOut }

    float m_curAlpha = 1.2f, m_toAlpha = 1.2f, m_alphaTimeMax = 1, m_alhpaTime;
    bool m_bUpdate;
    FadeType m_lastType;
    Action? callback;
    MeshRenderer[] renders = [];
    /// <summary>The materials of each renderer, and the copies that take their place.</summary>
    Material?[][] shareMats = [], dissolveMats = [];

    /// <summary>Copies that wait, by their shader: things come and go all the time while one walks.</summary>
    static readonly Dictionary<string, Stack<Material>> Spare = [];
    const int MostSpare = 32;

    /// <summary>As it was shown last.</summary>
    public float m_alphaValue { get; private set; }
    public bool IsFading => m_bUpdate;

    /// <param name="done">Called once at the end; at once when the thing can't fade.</param>
    public void StartAlphaTween(FadeType type, Action? done)
    {
        if (renders.Length == 0)
        {
            var found = new List<MeshRenderer>();
            sceneObject.GetAll(found, children: true, inactive: true);
            renders = [.. found];
        }
        if (!m_bUpdate && !CanFade)
        {
            done?.Invoke();
            return;
        }
        InitData();
        for (var i = 0; i < renders.Length; i++)
        {
            if (renders[i].Alive() is not { } renderer)
                continue;
            if (!m_bUpdate)
                shareMats[i] = renderer.sharedMaterials; // its level of detail may have changed them since the last time
            renderer.sharedMaterials = dissolveMats[i];
        }
        (m_alphaTimeMax, m_curAlpha, m_toAlpha) = type switch { FadeType.FadeIn => (1, 1, 0), FadeType.FadeOut => (1, 0, 1), _ => (m_alphaTimeMax, m_curAlpha, m_toAlpha) };
        (m_alhpaTime, m_lastType, callback) = (0, type, done);
        SetAlphaInternal(m_curAlpha);
        m_bUpdate = true;
    }

    bool CanFade => renders is [var first, ..] && first.Alive()?.sharedMaterial is { } material && ReplacementOf(material.shader) is not null;

    static string? ReplacementOf(string shader) => shader switch
    {
        DiffuseShaderName or SpecularLightShaderName or ReplaceDiffuseShaderName or SeeThroughShaderName => ReplaceDiffuseShaderName,
        CutoutShaderName => ReplaceCutoutShaderName,
        _ => null,
    };

    /// <summary>Makes the copies. The materials themselves belong to all things of their kind, and stay as they are.</summary>
    public void InitData()
    {
        if (dissolveMats.Length > 0)
            return;
        (shareMats, dissolveMats) = (new Material?[renders.Length][], new Material?[renders.Length][]);
        for (var i = 0; i < renders.Length; i++)
        {
            string? shader = null; // what no copy is known for goes with the one before
            dissolveMats[i] = Array.ConvertAll(renders[i].Alive()?.sharedMaterials ?? [], material =>
            {
                if (material.Alive() is not { } source)
                    return null;
                shader = ReplacementOf(source.shader) ?? shader;
                if (shader is null)
                {
                    var same = EngineObject.Copy(source);
                    same.name = CopyName;
                    return same;
                }
                var copy = Spare.GetValueOrDefault(shader)?.TryPop(out var spare) == true ? spare : new Material(shader) { name = CopyName };
                (copy.mainTexture, copy.color) = (source.mainTexture, source.color);
                copy.SetFloat("_ZWrite", 1); // or the far side would show through the near one
                return copy;
            });
        }
    }

    protected override void Frame()
    {
        if (m_bUpdate)
            UpdateShineEff(Clock.Delta);
    }

    public void UpdateShineEff(float delta)
    {
        m_alhpaTime += delta;
        var part = m_alhpaTime / m_alphaTimeMax;
        m_alphaValue = m_curAlpha <= m_toAlpha ? part : 1 - part;
        SetAlphaInternal(m_alphaValue);
        if (m_alhpaTime < m_alphaTimeMax)
            return;
        var done = callback;
        EndAlphaTween(); // first: the callback may begin another
        done?.Invoke();
    }

    public void SetAlphaInternal(float alpha)
    {
        if (m_lastType == FadeType.None)
            return;
        foreach (var copies in dissolveMats)
            foreach (var copy in copies)
                copy.Alive()?.color = copy!.color.WithAlpha(Math.Clamp(alpha, 0, 1));
    }

    /// <summary>The thing has its own materials again.</summary>
    public void EndAlphaTween()
    {
        if (dissolveMats.Length == 0)
            return;
        (m_bUpdate, m_alhpaTime, m_alphaValue, callback) = (false, 0, 0, null);
        for (var i = 0; i < renders.Length; i++)
            if (shareMats[i] is { } own)
                renders[i].Alive()?.sharedMaterials = own;
    }

    public void DestroyDissolveMats()
    {
        foreach (var copies in dissolveMats)
            foreach (var copy in copies)
                Drop(copy);
        dissolveMats = [];
    }

    static void Drop(Material? copy)
    {
        if (copy == null)
            return;
        if (copy.shader is not (ReplaceDiffuseShaderName or ReplaceCutoutShaderName) || Spare.GetValueOrDefault(copy.shader)?.Count >= MostSpare)
        {
            EngineObject.DestroyNow(copy);
            return;
        }
        copy.mainTexture = null; // that of a scene which may be left
        if (!Spare.TryGetValue(copy.shader, out var waiting))
            Spare[copy.shader] = waiting = [];
        waiting.Push(copy);
    }

    protected override void Destroyed()
    {
        DestroyDissolveMats();
        (renders, shareMats) = ([], []);
    }
}
