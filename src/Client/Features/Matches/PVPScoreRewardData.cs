namespace Vela.Client;

/// <summary>How far somebody has come in matches against other servers.</summary>
public sealed class PVPScoreRewardTpl : ITemplate<int>
{
    public int ID;
    public short MinScore;
    public int MaxScore;
    [TemplateStrPool] public string RewardID = "";
    [TemplateStrPool] public string Icon = "";

    public int GetKey() => ID;
}

public sealed class PVPScoreRewardData : TemplateDict<int, PVPScoreRewardTpl>
{
    static PVPScoreRewardData? Table => TemplateManager.GetTemplateData<PVPScoreRewardData>();

    /// <summary>The first that has this score between its bounds.</summary>
    public static PVPScoreRewardTpl? GetTpl(int point) => Array.Find(Table.Alive()?.GetAll() ?? [], row => row.MinScore <= point && point <= row.MaxScore);
    public static PVPScoreRewardTpl? After(PVPScoreRewardTpl row) => Table.Alive()?.GetTemplate(row.ID + 1, allowNull: true);
}
