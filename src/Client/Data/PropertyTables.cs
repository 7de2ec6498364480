/*
 * Declares tables of property values and of the texts around them, keyed by number or, for skill
 * descriptions, by text. Most share the row type BasePropTpl and add no members, so the class
 * itself is what tells one table from another when code asks for it by type. PropAnalysisData and
 * SkillDescPackData have row types of their own, declared beside them.
 */
namespace Vela.Client;

/// <summary>What each peerage rank adds.</summary>
public sealed class PeeragePropData : TemplateDict<int, BasePropTpl>;

/// <summary>Which property a packed id means, and how much one step of it is.</summary>
public sealed class PropAnalysisData : TemplateDict<int, PropAnalysisTpl>;

/// <summary>
/// The fields carry the names of the table's columns, so renaming one cuts it off from its data.
/// </summary>
public sealed class PropAnalysisTpl : ITemplate<int>
{
    public int ID;
    public string PropName = "";
    public int Step;

    public int GetKey() => ID;
}

/// <summary>The numbers in the descriptions of skills.</summary>
public sealed class SkillDescPackData : TemplateDict<string, SkillDescPack>;

public sealed class SkillDescPack : ITemplate<string>
{
    /// <summary>
    /// None of these is marked as living in the string pool, so the columns hold the texts
    /// themselves. The two besides the key stay text here, even where they spell numbers.
    /// </summary>
    public string ID = "", strA = "", strB = "";

    public string GetKey() => ID;
}

// What further sources add to a player, companion or mount.
public sealed class ActvtyApprncPackData : TemplateDict<int, BasePropTpl>;
public sealed class ApperancePackData : TemplateDict<int, BasePropTpl>;
public sealed class BeastDebrisModifyMapData : TemplateDict<int, BasePropTpl>;
public sealed class BianstoneAttributePackData : TemplateDict<int, BasePropTpl>;
public sealed class BioBasePackData : TemplateDict<int, BasePropTpl>;
public sealed class ElementPackData : TemplateDict<int, BasePropTpl>;
public sealed class EnchantBasePackData : TemplateDict<int, BasePropTpl>;
public sealed class EquipStarPackData : TemplateDict<int, BasePropTpl>;
public sealed class EquipStrSuitPackData : TemplateDict<int, BasePropTpl>;
public sealed class FashionBasePackData : TemplateDict<int, BasePropTpl>;
public sealed class GodWeaponPackData : TemplateDict<int, BasePropTpl>;
public sealed class GuardPackData : TemplateDict<int, BasePropTpl>;
public sealed class MarkLevelExtraData : TemplateDict<int, BasePropTpl>;
public sealed class MountAttributePackData : TemplateDict<int, BasePropTpl>;
public sealed class MuhonBasePackData : TemplateDict<int, BasePropTpl>;
public sealed class MuhonStrPackData : TemplateDict<int, BasePropTpl>;
public sealed class RebirthPackData : TemplateDict<int, BasePropTpl>;
public sealed class SmeltLevelPropData : TemplateDict<int, BasePropTpl>;
public sealed class TitlePackData : TemplateDict<int, BasePropTpl>;
public sealed class TitlePropData : TemplateDict<int, BasePropTpl>;
public sealed class WingAttributePackData : TemplateDict<int, BasePropTpl>;
