namespace Vela.Client;

/// <summary>What a figure is made of. Numbers of resources, 0 for none.</summary>
public sealed class AvatarTpl : ITemplate<short>
{
    public short Id;
    public ushort Bone, Body, Face, Hair, Weapon, Wing;
    [TemplateStrPool] public string sDec = "";
    public float Scale = 1;
    /// <summary>Heights of the name plate: on foot and on wings.</summary>
    public float Hud, Hud2, Hud3;

    public short GetKey() => Id;
}

public sealed class AvatarData : TemplateDict<short, AvatarTpl>
{
    public static AvatarTpl? GetTpl(int id) => TemplateManager.GetTemplateData<AvatarData>()?.GetTemplate((short)id, allowNull: true);
}
