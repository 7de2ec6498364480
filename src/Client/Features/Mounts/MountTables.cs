namespace Vela.Client;

// Tables of mounts that the game's data may bring and that nothing loads by itself. What costs something names it as "item:count".

public sealed class MountFeedingConfig : ITemplate<string>
{
    public string id = "", itemId = "";
    public int feed, sumWeight;
    public string rateWeight = "";

    public string GetKey() => id;
}

public sealed class MountFeedingConfigData : TemplateDict<string, MountFeedingConfig>;

public sealed class MountLevelConfigTpl : ITemplate<int>
{
    public int level;
    public string consumeItem = "";
    public int needNum;

    public int GetKey() => level;
}

public sealed class MountLevelConfigData : TemplateDict<int, MountLevelConfigTpl>
{
    public MountLevelConfigTpl? GetMountLevelConfig(int level)
    {
        var row = GetTemplate(level, allowNull: true);
        if (row is null)
            LogHelper.Error($" Dont have MountLevelConfig!  Sure this id TopLevel!  Level：{level}");
        return row;
    }
}

public sealed class MountStepConfigTpl : ITemplate<int>
{
    public int ID, Step, NeedStar;
    public string UpgradeFeeding = "";

    public int GetKey() => Step;
}

public sealed class MountStepConfigData : TemplateDict<int, MountStepConfigTpl>
{
    public MountStepConfigTpl? GetMountStepConfig(int step)
    {
        var row = GetTemplate(step, allowNull: true);
        if (row is null)
            LogHelper.Error($" Dont have MountStepConfig!  Sure this id TopLevel!   Step：{step}");
        return row;
    }
}

/// <summary>Where mounts can be shown.</summary>
public sealed class MountShowTimeTpl : ITemplate<string>
{
    public string ID = "", SceneID = "", RideShowTime = "";

    public string GetKey() => ID;
}

public sealed class MountShowTimeData : TemplateDict<string, MountShowTimeTpl>
{
    public List<int> canMountScenes { get; private set; } = [];

    protected override void OnFinished() => canMountScenes = [.. GetAll().Select(static row => TemplateUtilTools.IntParse(row.SceneID))];
}

public sealed class MountSkillConfig : ITemplate<string>
{
    public string skillId = "";
    public int level;
    public string id = "", upgradeItem = "", upgradeCapitals = "";

    public string itemId => MountCosts.Item(upgradeItem);
    public int needNum => MountCosts.Count(upgradeItem);
    /// <summary>Only what costs a thing costs money, too.</summary>
    public int needGoldCoin => upgradeItem.Length > 0 ? MountCosts.Count(upgradeCapitals) : 0;

    public string GetKey() => $"{skillId}{level}";
}

public sealed class MountSkillConfigData : TemplateDict<string, MountSkillConfig>
{
    /// <param name="id">The skill and, right behind it, the level.</param>
    public MountSkillConfig? GetMountSkillConfig(string id) => GetTemplate(id, allowNull: true);
}

public sealed class MountSkillUnlock : ITemplate<string>
{
    public string id = "", skillId = "", unlockItems = "";
    public int unlockStep;

    public string itemId => MountCosts.Item(unlockItems);
    public int needNum => MountCosts.Count(unlockItems);

    public string GetKey() => skillId;
}

public sealed class MountSkillUnlockData : TemplateDict<string, MountSkillUnlock>
{
    public MountSkillUnlock? GetMountSkillUnlockConfig(string id) => GetTemplate(id, allowNull: true);
}

public sealed class MountSkinClientTpl : ITemplate<string>
{
    public string id = "", mountID = "", name = "", skinDesc = "";
    public int addPackge, actAddPackge;
    public string Photo = "";
    public short model;
    public int speedAdd, OnKeyBuy;
    public float posX, posY, posZ, rotate, scale, infoScale;
    public string getLinkDes = "", uiSound = "";
    public float mountHight;
    public int actionID, source, GetPath;
    public string Effects = "", CameraPosition = "", CameraRotate = "", CameraCOffset = "", CameraOffset = "";
    public int ColorLevel;

    public string GetKey() => id;
}

public sealed class MountSkinClientData : TemplateDict<string, MountSkinClientTpl>
{
    public MountSkinClientTpl? GetMountSkinClient(string skinID) => GetTemplate(skinID, allowNull: true);
    public IReadOnlyList<MountSkinClientTpl> GetMountSkinClients() => GetAll();
}

public sealed class MountSkinUnlockTpl : ITemplate<string>
{
    public string id = "", skinId = "", unlockFee = "", unlockItems = "", preSkinId = "", getSkin = "";
    public int unlockT;
    public string ConfigID = "";

    public string GetKey() => skinId;
}

public sealed class MountSkinUnlockData : TemplateDict<string, MountSkinUnlockTpl>
{
    public MountSkinUnlockTpl? GetUnlockSkin(string skinId) => GetTemplate(skinId, allowNull: true);
}

static class MountCosts
{
    public static string Item(string cost) => cost.Split(':')[0];
    public static int Count(string cost) => cost.Split(':') is [_, var count, ..] ? TemplateUtilTools.IntParse(count) : 0;
}

/// <summary>How often mounts of each colour were fed.</summary>
public sealed class RideFeedNumRecordData() : RecordData<int, RideFeedNumItem>(columns: 2, static values => new(values))
{
    public int GetFeedNumByColor(int color) => GetValue(color).num;
}

public readonly record struct RideFeedNumItem(RecordItem Values) : IRecordItem
{
    public int quality => Values.GetInt32(column: 0, missing: 0);
    public int num => Values.GetInt32(column: 1, missing: 0);
}

public partial class CRoleObject
{
    /// <summary>No record of the server fills it so far.</summary>
    public RideFeedNumRecordData rideFeedRecordData { get; } = new();
}
