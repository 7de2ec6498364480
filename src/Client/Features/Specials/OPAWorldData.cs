namespace Vela.Client;

/// <summary>The activities of a server that has just opened: others, that one page shows.</summary>
public sealed class OPAOpenServerData : OPADataBase
{
    public List<int> ListIDs { get; set; } = [];
    public List<int> ListTypes { get; set; } = [];

    protected override void ReadOwn(ValueReader row)
    {
        var shown = row.Rows(static one => (ID: one.Int(), Type: one.Int()));
        (ListIDs, ListTypes) = ([.. shown.Select(static one => one.ID)], [.. shown.Select(static one => one.Type)]);
    }

    protected override Args WriteOwn() => Rows([.. ListIDs.Zip(ListTypes)], static one => [one.First, one.Second]);
}

/// <summary>Bosses for a while, one for each step of levels.</summary>
public sealed class OPALimitBossData : OPADataBase
{
    public sealed class BossItemInfo
    {
        public int Index;
        public string BossID = "";
        /// <summary>From which level on it is the right one.</summary>
        public int Level;
        public int SceneID;
        public float PosX, PosZ;
        public string Reward = "";
        public int BossState;
    }

    public Dictionary<int, BossItemInfo> dicBossItemInfos { get; set; } = [];

    public void SetBossInfo(int index, int state)
    {
        if (dicBossItemInfos.TryGetValue(index, out var boss))
            boss.BossState = state;
    }

    /// <summary>The last that isn't above the role's level; the first for whoever is below all.</summary>
    public BossItemInfo? GetSuitableBoss()
    {
        var level = ObjectManager.mRole?.mLevel ?? 0;
        if (dicBossItemInfos.Values.TakeWhile(boss => boss.Level <= level).LastOrDefault() is { } suitable)
            return suitable;
        LogHelper.Info("OPALimitBoss:can't find suitable bossinfo");
        return dicBossItemInfos.Values.FirstOrDefault();
    }

    protected override void ReadOwn(ValueReader row) => dicBossItemInfos = row.Rows(static one => new BossItemInfo
    {
        Index = one.Int(), BossID = one.Text(), Level = one.Int(), SceneID = one.Int(), PosX = one.Float(), PosZ = one.Float(), Reward = one.Text(), BossState = one.Int(),
    }).ToDictionary(static boss => boss.Index);

    protected override Args WriteOwn() =>
        Rows(dicBossItemInfos.Values, static boss => [boss.Index, boss.BossID, boss.Level, boss.SceneID, boss.PosX, boss.PosZ, boss.Reward, boss.BossState]);
}

/// <summary>A wheel of prizes, with a pool of gold that grows by each turn.</summary>
public sealed class OPAPrizeWheelData : OPADataBase
{
    public sealed class PoolItemInfo
    {
        public int Index, Type;
        public bool bBest;
        public string GetItemInfo = "";
        /// <summary>The share of the pool, where that is the prize.</summary>
        public float ratio;
    }

    public int poolTotalGold { get; set; }
    public int oneCostGold { get; set; }
    public int tenCostGold { get; set; }
    public List<PoolItemInfo> listPoolItemInfos { get; set; } = [];

    protected override void ReadOwn(ValueReader row) => (poolTotalGold, oneCostGold, tenCostGold, listPoolItemInfos) = (row.Int(), row.Int(), row.Int(),
        row.Rows(static one => new PoolItemInfo { Index = one.Int(), Type = one.Int(), bBest = one.Int() == 1, GetItemInfo = one.Text(), ratio = one.Float() }));

    protected override Args WriteOwn() =>
        [poolTotalGold, oneCostGold, tenCostGold, .. Rows(listPoolItemInfos, static prize => [prize.Index, prize.Type, prize.bBest ? 1 : 0, prize.GetItemInfo, prize.ratio])];
}

/// <summary>More experience in some scenes.</summary>
public sealed class OPADoubleExpData : OPADataBase
{
    public string[] SceneIDs { get; set; } = [];
    public float ExpRaid { get; set; }

    protected override void ReadOwn(ValueReader row) => (SceneIDs, ExpRaid) = (row.Text().Split(','), row.Float());
    protected override Args WriteOwn() => [string.Join(',', SceneIDs), ExpRaid];
}

/// <summary>A call to go somewhere: an address, or a function of the game.</summary>
public sealed class OPANormalParticpateData : OPADataBase
{
    public int Type { get; set; }
    public string ParamStr { get; set; } = "";

    protected override void ReadOwn(ValueReader row) => (Type, ParamStr) = (row.Int(), row.Text());
    protected override Args WriteOwn() => [Type, ParamStr];
}

/// <summary>A picture that leads somewhere. No kind of activity brings one of its own yet.</summary>
public sealed class OPAAdvertisementData : OPADataBase
{
    public OPAAdEnum ADType { get; set; }
    public string LinkStr { get; set; } = "";
}

/// <summary>Pay gold once and get more back, by luck.</summary>
public sealed class MakeMoneyInfo : OPADataBase
{
    /// <summary>What the next try costs, how many there are, and how many were made.</summary>
    public int actCost, actTotalTimes, actJoinTimes;
    /// <summary>How much one must have paid for it, and has.</summary>
    public int actChargeLimit, actCharge;
    public List<MakeMoneyRecordParam> makeMoneyRecords = [];

    protected override void ReadOwn(ValueReader row) =>
        (actCost, actTotalTimes, actJoinTimes, actChargeLimit, actCharge) = (row.Int(), row.Int(), row.Int(), row.Int(), row.Int());

    protected override Args WriteOwn() => [actCost, actTotalTimes, actJoinTimes, actChargeLimit, actCharge];
}

/// <summary>What somebody paid, and got.</summary>
public sealed class MakeMoneyRecordParam
{
    public string playerName = "";
    public int costGold, gotGold;
}
