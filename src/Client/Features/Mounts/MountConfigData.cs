namespace Vela.Client;

/// <summary>The clip of one rider on one mount.</summary>
public sealed class SpecAni
{
    /// <summary>The rider: the resource of its skeleton or, for a second rider, of its model.</summary>
    public int Id;
    public string sAni = "";
}

/// <summary>How a mount is ridden. Its number is the resource of its model.</summary>
public sealed class MountConfigTpl : ITemplate<int>
{
    [TemplateReference(typeof(ResourceConfigData))] public int ID;
    /// <summary>Raises the rider's name plate.</summary>
    public float RideConfig;
    /// <summary>1 carries a second rider, 2 can fly, 3 both, 0 neither.</summary>
    public int RideType;
    /// <summary>What the camera looks at, as "x,y,z" below the mount's place.</summary>
    [TemplateStrPool] public string sOffsetVec = "";
    /// <summary>As <see cref="TemplateRows.Inner{T}"/> reads them.</summary>
    public string sSpecAniList = "";

    public IReadOnlyList<SpecAni> SpecAniList => field ??= TemplateRows.Inner<SpecAni>(sSpecAniList);
    public bool CarriesTwo => RideType is 1 or 3;
    public bool CanFly => RideType is 2 or 3;

    public int GetKey() => ID;
}

public sealed class MountConfigData : TemplateDict<int, MountConfigTpl>
{
    public static MountConfigTpl? GetTpl(int id) => TemplateManager.GetTemplateData<MountConfigData>()?.GetTemplate(id, allowNull: true);

    /// <summary>The clip that a rider has on this mount alone; none for the usual one.</summary>
    public static string? GetSpecAni(int id, int resId) => GetTpl(id)?.SpecAniList.FirstOrDefault(ani => ani.Id == resId)?.sAni;
}
