namespace Vela.Client;

/// <summary>
/// Writes the shader values of its object's renderer, without touching others that share the material: into a copy of its own or, for
/// materials that ask for it, into the object's block, which shows them with the next <see cref="Flush"/>.
/// </summary>
public class MaterialObject : Script
{
    const int UsualQueue = 2000;

    Renderer? mRenderer;
    PropertyBlock? mMatPropBlock;
    bool bInit;

    public bool mInstancing { get; private set; }

    protected override void Created() => Init();

    public void Init()
    {
        if (bInit || Get<Renderer>() is not { } renderer)
            return;
        (bInit, mRenderer, mInstancing) = (true, renderer, renderer.sharedMaterial.Alive()?.instancing == true);
        if (mInstancing)
            renderer.GetBlock(mMatPropBlock = new());
    }

    /// <summary>The copy is made when something is first asked of it.</summary>
    Material? Own()
    {
        Init();
        return mInstancing ? null : mRenderer.Alive()?.material;
    }

    public Color GetColor(string propName) => mMatPropBlock?.GetColor(propName) ?? Own()?.GetColor(propName) ?? Color.Black;
    public Vector4 GetVector(string propName) => mMatPropBlock?.GetVector(propName) ?? Own()?.GetVector(propName) ?? default;
    public float GetFloat(string propName) => mMatPropBlock?.GetFloat(propName) ?? Own()?.GetFloat(propName) ?? 0;
    public Texture? GetTexture(string propName) => mMatPropBlock is { } block ? block.GetTexture(propName) : Own()?.GetTexture(propName);

    public void SetColor(string propName, Color value)
    {
        Own()?.SetColor(propName, value);
        mMatPropBlock?.SetColor(propName, value);
    }

    public void SetVector(string propName, Vector4 value)
    {
        Own()?.SetVector(propName, value);
        mMatPropBlock?.SetVector(propName, value);
    }

    public void SetFloat(string propName, float value)
    {
        Own()?.SetFloat(propName, value);
        mMatPropBlock?.SetFloat(propName, value);
    }

    public void SetTexture(string propName, Texture? value)
    {
        Own()?.SetTexture(propName, value);
        mMatPropBlock?.SetTexture(propName, value);
    }

    // A block can't change these.

    public int GetRenderQueue() => Own() is not { } own ? UsualQueue : own.renderQueue >= 0 ? own.renderQueue : Shader.Find(own.shader)?.RenderQueue ?? UsualQueue;

    public void SetRenderQueue(int queue)
    {
        if (Own() is { } own)
            own.renderQueue = queue;
    }

    public void EnableKeyword(string keyword) => Own()?.SetKeyword(keyword, true);
    public void DisableKeyword(string keyword) => Own()?.SetKeyword(keyword, false);

    public bool HasProperty(string propName) => Own() is { } own && Shader.Find(own.shader)?.Properties.ContainsKey(propName) == true;
    public string GetShaderName() => Own()?.shader ?? "";

    /// <summary>Shows what was set.</summary>
    public void Flush()
    {
        if (mMatPropBlock is { } block)
            mRenderer.Alive()?.SetBlock(block);
    }
}
