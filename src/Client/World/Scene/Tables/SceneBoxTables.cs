namespace Vela.Client;

/// <summary>The stages on which panels show models.</summary>
public sealed class SceneBoxTypeData : TemplateDict<string, SceneBoxTypeTpl>;

public sealed class SceneBoxTypeTpl : ITemplate<string>
{
    public string ID = "";
    /// <summary>A template with a camera and a "Point" for the model.</summary>
    [TemplateStrPool] public string sPath = "";

    public string GetKey() => ID;
}

/// <summary>How models stand on those stages.</summary>
public sealed class SceneBoxTransformData : TemplateDict<string, SceneBoxTransformTpl>;

public sealed class SceneBoxTransformTpl : ITemplate<string>
{
    public string ID = "";
    /// <summary>"x,y,z"; the rotation in degrees.</summary>
    [TemplateStrPool] public string sPosition = "", sRotation = "";
    public int Scale = 1;

    public string GetKey() => ID;
}
