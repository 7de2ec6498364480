namespace Vela.Client;

/// <summary>Changes the image of its camera by a material of its own. Without one the image stays as it is.</summary>
public abstract class ImageEffect(string shaderName) : PEBase
{
    public Shader? shader { get; set; }
    public Material? material { get; protected set; }

    public override void Init()
    {
        shader = shader.Alive() ?? CookShaders.Find(shaderName);
        material = CheckShaderAndCreateMaterial(shader, material);
    }

    protected override bool ChangesImage => true;

    protected override void ChangeImage(RenderTexture source, RenderTexture destination)
    {
        if (material.Alive() is { } drawing)
            Draw(drawing, source, destination);
        else
            Material.Copy(source, destination);
    }

    private protected abstract void Draw(Material drawing, RenderTexture source, RenderTexture destination);

    protected override void Destroyed() => DestroyNow(material);
}
