namespace Vela.Client;

/// <summary>An effect that is shown by its number.</summary>
public sealed class EffectResourceTpl : ITemplate<int>
{
    public const int Endless = 2;

    public int ID;
    /// <summary>Its share of what the device can bear, which is 100.</summary>
    public byte Weight;
    /// <summary>Where it hangs on a model, an <see cref="AttachmentPoint.Slot"/>.</summary>
    public byte SlotPoint;
    /// <summary>Its template below "Prefabs/Effects/".</summary>
    [TemplateStrPool] public string sEffectPath = "";
    /// <summary>2: it goes on until somebody ends it.</summary>
    public byte PlayType;
    /// <summary>Degrees by which it leans.</summary>
    public short YRotation;
    /// <summary>Seconds.</summary>
    public float LifeTime;
    /// <summary>1: it goes where its model goes. 2: it also turns with it.</summary>
    public byte FollowType;

    /// <summary>The whole path of its template.</summary>
    public string Path => field ??= ResourceDefine.EffectsPath + sEffectPath;

    public int GetKey() => ID;
}

public sealed class EffectResourceData : TemplateDict<int, EffectResourceTpl>
{
    public static EffectResourceTpl? GetTpl(int id) => TemplateManager.GetTemplateData<EffectResourceData>()?.GetTemplate(id, allowNull: true);
}
