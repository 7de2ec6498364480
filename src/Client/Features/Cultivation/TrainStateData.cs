namespace Vela.Client;

/// <summary>A state of training. A role breaks through to the next one when it is strong enough.</summary>
public sealed class TrainStateTpl : ITemplate<int>
{
    public int LevelID;
    /// <summary>Its attributes, a row of TrainStatePack.</summary>
    public int Package;
    /// <summary>What the role's fight value must be to leave it.</summary>
    public int NeedPower;
    /// <summary>What leaving it costs, as "item:count".</summary>
    [TemplateStrPool] public string sNeedItem = "";
    /// <summary>What it is shown to be worth.</summary>
    public int FightAbility;
    /// <summary>The last one names none.</summary>
    public int NextlevelID;
    public int NeedItemNum;
    [TemplateStrPool] public string sStateIcon = "";

    public string Name => GetString(LevelID, StringType.TrainStateName);

    public int GetKey() => LevelID;
}

public sealed class TrainStateData : TemplateDict<int, TrainStateTpl>
{
    public static TrainStateTpl? GetTpl(int id) => TemplateManager.GetTemplateData<TrainStateData>()?.GetTemplate(id, allowNull: true);
}

public static partial class AssetManager // signs of the states
{
    /// <summary>The sign of a state; nothing for an unknown one. Give it back with <see cref="Despawn"/>.</summary>
    /// <param name="bHud">For the plate over a head.</param>
    public static SceneObject? LoadTrainStateIcons(int levelID, bool bHud = false)
    {
        if (TrainStateData.GetTpl(levelID) is not { } row)
            return null;
        var pool = bHud ? PoolManagerUtils.PoolKey.Prefab_HTrainStateIcon : PoolManagerUtils.PoolKey.Prefab_TrainStateIcon;
        return Spawn(pool + levelID, ResourceDefine.UITrainStatePath + (bHud ? "HUD_" : "") + row.sStateIcon);
    }

    /// <summary>Shows the sign of a state in the place of the one that was shown.</summary>
    public static void ShowTrainStateIcon(ref SceneObject? icon, Transform? parent, int levelID, bool bHud = false)
    {
        Despawn(icon);
        icon = LoadTrainStateIcons(levelID, bHud);
        icon.Alive()?.SetActive(true);
        icon.Alive()?.transform.AttachTo(parent);
    }
}

/// <summary>What states give.</summary>
public sealed class TrainStatePackData : TemplateDict<int, BasePropTpl>
{
    public static BasePropTpl? GetTpl(int id) => TemplateManager.GetTemplateData<TrainStatePackData>()?.GetTemplate(id, allowNull: true);
}
