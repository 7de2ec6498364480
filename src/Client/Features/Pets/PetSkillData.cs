namespace Vela.Client;

public sealed class PetSkillTpl : ITemplate<string>
{
    /// <summary>The skill.</summary>
    public string ID = "";
    public byte Type, Grade;

    public string GetKey() => ID;
}

public sealed class PetSkillData : TemplateDict<string, PetSkillTpl>
{
    public static PetSkillTpl? GetTpl(string id) => TemplateManager.GetTemplateData<PetSkillData>()?.GetTemplate(id, allowNull: true);
}

/// <summary>A skill that a pet has learned.</summary>
public sealed class PetSkillRecordItem
{
    public string PetSkillID = "";
    public PetSkillTpl? skillTpl;
}

/// <summary>A pill that a pet has taken.</summary>
public sealed class PetPillRecordItem
{
    /// <summary>Its place.</summary>
    public int PetPillIndex;
    public string PetPillID = "";
    public int PetPillLevel, PetPillQuality;
}
