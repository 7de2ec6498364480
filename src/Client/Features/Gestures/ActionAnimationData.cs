namespace Vela.Client;

/// <summary>A gesture. It is performed as a skill, which the role has once it has learned it.</summary>
public sealed class ActionAnimationTpl : ITemplate<string>
{
    public string id = "";
    /// <summary>The skill.</summary>
    [TemplateReference(typeof(SkillMainData))] public string actionName = "";
    [TemplateStrPool] public string icon = "";
    /// <summary>The key of its name.</summary>
    [TemplateStrPool] public string uiname = "";

    public string GetKey() => id;
}

public sealed class ActionAnimationData : TemplateDict<string, ActionAnimationTpl>;
