namespace Vela.Client;

/// <summary>A ranking that players can look at.</summary>
public sealed class RankInfo : ITemplate<string>
{
    /// <summary>What the server calls it.</summary>
    public string RankName = "";
    /// <summary>The text of its tab.</summary>
    [TemplateStrPool] public string Name = "";
    /// <summary>Columns that are shown, and those that the server sends behind the place, with "," between them. Each name is also the text of its head.</summary>
    [TemplateStrPool] public string Title = "", ColumnsName = "";
    /// <summary>Which rows to ask for.</summary>
    public int Index, Count;
    /// <summary>Other than 0: it has a tab.</summary>
    public int Show;
    /// <summary>1: it can be seen for each job alone.</summary>
    public int IsSub;
    /// <summary>The row of <see cref="FuncRecData"/> that leads to where one can climb, and the text of its button.</summary>
    [TemplateStrPool] public string Link = "", UpBtnName = "";

    public string[] TitleStrs => field ??= Title.Split(',');
    public string GetKey() => RankName;
}

public sealed class RankInfoData : TemplateDict<string, RankInfo>
{
    public static RankInfo? GetTpl(string rankName) => TemplateManager.GetTemplateData<RankInfoData>()?.GetTemplate(rankName, allowNull: true);
}

/// <summary>What some places of a ranking bring.</summary>
public sealed class RankRewardTpl : ITemplate<int>
{
    public int ID;
    /// <summary>From this place to that; -1 for no end.</summary>
    public int LowerRank, UpperRank;
    public int Reward;

    public int GetKey() => ID;
    public bool IsFor(int rank) => LowerRank <= rank && (rank <= UpperRank || UpperRank == -1);
}

public sealed class RankRewardData : TemplateDict<int, RankRewardTpl>;

public static class RankData
{
    /// <summary>A row of a ranking, for features that read an answer by hand.</summary>
    public sealed class RankInfo : IComparable<RankInfo>
    {
        public int totleNum;
        /// <summary>The place.</summary>
        public int localNum;
        public string roleName = "";
        public int job, sex, nation;
        public object? info;
        public int online, vipLevel, power, account, level, arenaState, roleFlag;
        public RoleModel? modelInfo;
        public string arena_sn = "", petId = "";
        public int petScore;
        public string icon = "", shortName = "";

        public int CompareTo(RankInfo? other) => other is null ? 1 : localNum.CompareTo(other.localNum);
    }
}
