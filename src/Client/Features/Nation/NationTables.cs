namespace Vela.Client;

/// <summary>A region of a nation on a map: its pictures, its place, and its outline.</summary>
public sealed class NationBoundTemplate : ITemplate<int>
{
    public int ID;
    public string Name = "";
    public int type;
    public string spriteNormal = "", spriteGray = "", spritePress = "";
    public float posX, posY, offsetX, offsetY, dimSizeX, dimSizeY;
    [TemplateStrPool] public string sCornerPoints = "";

    public IReadOnlyList<NationCornerPoint> cornerPoints => field ??= TemplateRows.Inner<NationCornerPoint>(sCornerPoints);
    public int GetKey() => ID;
}

public sealed class NationCornerPoint
{
    public float posX, posY;
}

public sealed class NationBoundData : TemplateDict<int, NationBoundTemplate>;

/// <summary>What a region is called. The region is its key, not the id.</summary>
public sealed class NationNameTemplate : ITemplate<string>
{
    public string id = "", regionID = "", name = "";

    public string GetKey() => regionID;
}

public sealed class NationNameData : TemplateDict<string, NationNameTemplate>;

/// <summary>The scenes of a nation, whose number is written as a text.</summary>
public sealed class NationSceneTemplate : ITemplate<string>
{
    /// <summary>What it costs to be taken to a scene.</summary>
    public struct TransferParm
    {
        public int transferPrice, targetSceneId;
    }

    public string nationID = "", nationName = "";
    [TemplateStrPool] public string sDataList = "";

    public IReadOnlyList<SceneTransfer> DataList => field ??= TemplateRows.Inner<SceneTransfer>(sDataList);
    public string GetKey() => nationID;
}

public sealed class SceneTransfer
{
    public int sceneID;
    public string transferInfo = "";
}

public sealed class NationSceneData : TemplateDict<string, NationSceneTemplate>
{
    /// <summary>The first nation that has the scene; 0 for none.</summary>
    public int GetNationIDBySceneID(int sceneId) =>
        GetAll().FirstOrDefault(nation => nation.DataList.Any(scene => scene.sceneID == sceneId)) is { } owner ? TemplateUtilTools.IntParse(owner.nationID) : 0;
}

/// <summary>A gift for all of a camp. Its number is the kind that is sent.</summary>
public sealed class CampGiftTpl : ITemplate<int>
{
    public int ID;
    /// <summary>"200002:1", of which the client shows the first item.</summary>
    public string Items = "";

    public string FirstItem => Items.Split(':')[0];
    public int GetKey() => ID;
}

public sealed class CampGiftData : TemplateDict<int, CampGiftTpl>;

/// <summary>What officials may open for their camp.</summary>
public sealed class NationOfficialActivityTpl : ITemplate<int>
{
    public int ID, Gold;
    /// <summary>"08:00:00-22:00:00"</summary>
    public string OpenRange = "";
    public string Name = "", Desc = "";

    public int GetKey() => ID;
}

public sealed class NationOfficialActivityData : TemplateDict<int, NationOfficialActivityTpl>;

/// <summary>Something that earns honour.</summary>
public sealed class HonerLinkTpl : ITemplate<int>
{
    public int ID;
    /// <summary>The key of a text.</summary>
    public string Name = "";
    /// <summary>How much honour.</summary>
    public int Num;
    [TemplateReference(typeof(DailyActivityData))] public int ActivityId;

    public int GetKey() => ID;
}

public sealed class HonerLinkData : TemplateDict<int, HonerLinkTpl>;

/// <summary>A monster for whose defeat the world pays.</summary>
public sealed class WorldWanted : ITemplate<int>
{
    public int ID, Level;
    public string MonsterId = "", AwardId = "", recommendPower = "", bossDes = "", Resource = "";

    public int GetKey() => ID;
}

public sealed class WorldWantedData : TemplateDict<int, WorldWanted>;

/// <summary>The skill of an office. The post is its key, not the number.</summary>
public sealed class TplOfficialSkill : ITemplate<int>
{
    public int ID, NatioinPostLevel, Skills;
    public string SpriteName = "";

    public int GetKey() => NatioinPostLevel;
}

public sealed class OfficiaSkillData : TemplateDict<int, TplOfficialSkill>;
