namespace Vela.Client;

/// <summary>Something that can be shown, by the number that tables and server name it with.</summary>
public sealed class ResourceConfigTpl : ITemplate<ushort>
{
    /// <summary>A model of its own that hangs on the wearer; anything else is a skin for the wearer's bones.</summary>
    public const byte Attached = 1;

    internal const byte FreePath = 0;
    internal const byte Bones = 4, Wheel = 9;

    public ushort Id;
    /// <summary>What it is: it decides on the folder.</summary>
    public byte Type;
    public int Resource;
    [TemplateStrPool] public string sEffectId = "", sHighModel = "", sLowModel = "", sDec = "", sAttachPoint = "", sResourcePath = "";
    [TemplateStrPool] public string sCameraPos1 = "", sCameraPos2 = "", sCameraRot1 = "", sCameraRot2 = "";
    public byte AttachType;

    /// <summary>The folder of a kind; none for those with a path of their own.</summary>
    public static string GetFolder(byte type) => type switch
    {
        1 => "Prefabs/Avatar/Role/Body",
        2 => "Prefabs/Avatar/Role/Face",
        3 => "Prefabs/Avatar/Role/Hair",
        Bones => "Prefabs/Avatar/Role/Bone",
        6 => "Prefabs/Equip/weapon",
        7 => "Prefabs/Equip/Wing",
        8 => "Prefabs/Avatar/Mount",
        Wheel => "Prefabs/Equip/falun",
        21 => "Prefabs/Avatar/Npc",
        22 => "Prefabs/Avatar/Monster",
        23 => "Prefabs/Avatar/Pet",
        24 => "Prefabs/Avatar/Jade",
        _ => "",
    };

    /// <summary>Its asset, without suffix. Bones and wheels are only found by those who build figures: they have none here.</summary>
    public string GetResourceAssetPath() =>
        Type == FreePath ? sResourcePath : Type is not (Bones or Wheel) && GetFolder(Type) is { Length: > 0 } folder ? $"{folder}/{Resource}" : "";

    public ushort GetKey() => Id;
}

public sealed class ResourceConfigData : TemplateDict<ushort, ResourceConfigTpl>
{
    public static ResourceConfigTpl? GetTpl(ushort id) => TemplateManager.GetTemplateData<ResourceConfigData>()?.GetTemplate(id, allowNull: true);
}

public static partial class UtilTools // where the assets of resources lie
{
    /// <summary>Empty for an unknown one, and the bare number for a kind without a folder.</summary>
    public static string GetResourceAssetPath(ushort id) => TemplateManager.GetTemplateData<ResourceConfigData>()?.GetTemplate(id) switch
    {
        null => "",
        { Type: ResourceConfigTpl.FreePath } row => row.sResourcePath,
        var row => Path.Combine(ResourceConfigTpl.GetFolder(row.Type), row.Resource.ToString()),
    };
}
