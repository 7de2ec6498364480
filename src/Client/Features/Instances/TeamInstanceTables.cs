namespace Vela.Client;

/// <summary>Kinds of adventures that a team begins together.</summary>
public enum TeamInstanceType { Team_Boss, Team_Exp, Team_Knowledge, Team_God, Team_Couple, Team_Demon_Palace }

/// <summary>An adventure for a team.</summary>
public class TeamInstaceTpl : ITemplate<int>
{
    public int ID;
    public int OpenLevel;
    /// <summary>The target that a team for it has.</summary>
    public int TeamType;

    public int GetKey() => ID;
}

public sealed class TeamInstaceExpData : TemplateDict<int, TeamInstaceTpl>;
public sealed class TeamInstaceGodData : TemplateDict<int, TeamInstaceTpl>;
public sealed class TeamInstaceCoupleData : TemplateDict<int, TeamInstaceTpl>;
