namespace Vela.Client;

public enum WingDataChangeType { All, Wing, Skin }
public enum WingSkinState { None = -1, NoUsing, Using }

/// <summary>One of the looks that wings can have.</summary>
public sealed class WingSkinItemData
{
    public int skinID, state, modelID, addPkg;
}

/// <summary>The wings of the player's role, as the server told them last.</summary>
[OfRole]
public sealed class WingDataViewObjectItem
{
    static WingDataViewObjectItem? _instance;

    /// <summary>The same for all roles: each fills it anew when it comes into the world.</summary>
    public static WingDataViewObjectItem curWing => _instance ??= new();

    /// <summary>The look that is worn; 0 for a role without wings.</summary>
    public int WingID;
    public int WingLevel, WingStep, WingStepBless;
    /// <summary>All levels of the step are there: a step comes next.</summary>
    public bool needUpStep;

    public int curSkin => ObjectManager.mRole?.WornLook(FashionType.FASHION_TYPE_WING) ?? 0;
    public int MaxStep => WingStepConfigData.MaxStep;

    /// <summary>0 for an unknown step.</summary>
    public int GetCurStepSkin(int step) => WingStepConfigData.GetTpl(step)?.Fashion ?? 0;
    public bool isStepSkin(int skin) => WingStepConfigData.GetStepBySkinID(skin) != 0;

    public List<WingSkinItemData> GetSkins() =>
        FashionData.GetSkinsByType((int)FashionType.FASHION_TYPE_WING).ConvertAll(static look => new WingSkinItemData { skinID = look.ID, modelID = look.ID });

    /// <summary>What comes next, and what it costs.</summary>
    public WingNext Next => TemplateManager.GetTemplateData<WingStepConfigData>() is { } steps && TemplateManager.GetTemplateData<WingLevelConfigData>() is { } levels
        ? WingRules.Next(WingStep, WingLevel, steps, levels, GameConfigManager.GetIntVal("WingStep_MAX"), GameConfigManager.GetIntVal("WingLevel_MAX")) : new(false, IsLast: true, "");

    /// <summary>What the wings give now.</summary>
    public BasePropTpl? GetCurPack() => Sum(WingLevel, WingStep);

    /// <summary>What they give at the beginning of a step.</summary>
    public BasePropTpl? GetStepPack(int step)
    {
        step = Math.Clamp(step, 1, Math.Max(MaxStep, 1));
        return Sum(WingStepConfigData.GetTpl(step - 1)?.MaxWingLevel ?? 1, step);
    }

    /// <summary>What comes next, a level or a step; none at the end.</summary>
    public BasePropTpl? GetNextPack() => Next switch
    {
        { IsLast: true } => null,
        { IsStep: true } => Sum(WingLevel, WingStep + 1),
        _ => Sum(WingLevel + 1, WingStep),
    };

    static BasePropTpl? Sum(int level, int step) => Pack(WingLevelConfigData.GetTpl(level)?.Pack)?.CombinePack(Pack(WingStepConfigData.GetTpl(step)?.PackageID));
    static BasePropTpl? Pack(int? id) => TemplateManager.GetTemplateData<WingAttributePackData>()?.GetTemplate(id ?? 0, allowNull: true);
}
