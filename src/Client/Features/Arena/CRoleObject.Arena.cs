/*
 * Reads the arena's messages into plain objects, keeps the latest in the role and tells the panels
 * through UserDelegate callbacks. The On methods that read values get the list and the index at
 * which their own begin; the order of the reads is part of the format. What is kept is stored
 * before the callbacks run, so a listener can use either its arguments or the properties. Some
 * messages, such as the number of chances, are only passed on.
 */
namespace Vela.Client;

public partial class CRoleObject // the ladder of the arena
{
    /// <summary>How the role itself stands.</summary>
    public sealed class ArenaInfo
    {
        /// <summary>The second one is what is left, whatever it is called.</summary>
        public int challengeNumUsed, challengeNumTotel;
        public int ranking, fightPower;
        public long fightSoul;
        public string rankingListName = "";
    }

    /// <summary>Somebody whom it may challenge.</summary>
    public sealed class ArenaChallengeObjInfo
    {
        public string ID = "", name = "", guildName = "";
        public int career, sex, nation, fightPower, level, ranking, arenaState;
        public RoleModel modelInfo = new();
    }

    /// <summary>How a fight ended.</summary>
    public sealed class ArenaEndInfo
    {
        public bool fightValue;
        /// <summary>A row of the table of rewards.</summary>
        public int moneyRewards;
        public int exp, oriRanking, newRanking, bestRanking;
        public string capital = "";
        /// <summary>What a place that it never had before brings.</summary>
        public int rewardID;
    }

    /// <summary>A line of the report.</summary>
    public sealed class FightResultData
    {
        public bool fightValue;
        public string enemyName = "", headIcon = "";
        public int oldRanking, newRanking, job, sex;
        /// <summary>Seconds since 1970.</summary>
        public long fightTime;
    }

    /// <summary>What was earned today, and which rewards for it have been taken, by the ids of their rows.</summary>
    public sealed class ArenaScoreInfo
    {
        public int CurScore;
        public List<int> GetRewards = [];
    }

    public ArenaInfo? arenaInfo { get; private set; }
    /// <summary>
    /// One object, made at the first message and refilled by TellArenaScore, so whoever keeps it
    /// sees it change.
    /// </summary>
    public ArenaScoreInfo? arenaScoreInfo { get; private set; }
    /// <summary>
    /// 3 until the first list arrives, then the length of that list.
    /// </summary>
    public int canChallengeObjNum { get; private set; } = 3;
    public ArenaChallengeObjInfo[] challengeObjs { get; private set; } = [];
    public FightResultData[] fightResultDatas { get; private set; } = [];

    public UserDelegate getArenaInfoCallback { get; } = new();
    public UserDelegate getChallengeObjInfoCallback { get; } = new();
    public UserDelegate refreshChallengeNumLeftCallback { get; } = new();
    public UserDelegate arenaFightReadyCallback { get; } = new();
    public UserDelegate arenaFightStartCallback { get; } = new();
    public UserDelegate arenaFightEndCallback { get; } = new();
    public UserDelegate getFightResultDataCallback { get; } = new();
    /// <summary>Somebody has challenged the role meanwhile.</summary>
    public UserDelegate arenaFightResultDataChangeCallback { get; } = new();
    public UserDelegate arenaScoreCallback { get; } = new();
    public UserDelegate arenaBuyTimeCallback { get; } = new();

    public int GetLeftArenaChance() => arenaInfo?.challengeNumTotel ?? 0;

    public void OnGetArenaInfo(ValueList args, int start)
    {
        var info = new ValueReader(args, start);
        // Initializers run in the order written, so sorting these members would put values in the
        // wrong fields.
        arenaInfo = new()
        {
            challengeNumUsed = info.Int(), challengeNumTotel = info.Int(), ranking = info.Int(), fightPower = info.Int(), fightSoul = info.Long(), rankingListName = info.Text(),
        };
        getArenaInfoCallback.ExecuteCalls([arenaInfo]);
    }

    public void OnGetArenaChallengeObjInfo(ValueList args, int start)
    {
        const int firstRow = 2;
        // The count stands at start and the rows begin two further on: with start 4 the count is
        // at 4 and the first row at 6.
        challengeObjs = [.. new ValueReader(args, start + firstRow).Rows(args.GetInt32(start, 0), ReadOpponent)];
        canChallengeObjNum = challengeObjs.Length;
        // Spread out, one argument for each opponent, which is why ArenaPanel gathers them with
        // OfType.
        getChallengeObjInfoCallback.ExecuteCalls([.. challengeObjs]);
    }

    static ArenaChallengeObjInfo ReadOpponent(ValueReader row)
    {
        // Cells are counted from the start of the row: guild name at 17, next row at 19. For a row
        // that begins at 6 that is 23 and 25. A career of 23 is kept as 3.
        const int jobs = 10, cellsOfRow = 19, guild = 17;
        var first = row.At;
        var opponent = new ArenaChallengeObjInfo { ranking = row.Int(), ID = row.Text() };
        row.Skip(1);
        (opponent.name, opponent.career, opponent.sex, opponent.fightPower, opponent.level, opponent.arenaState) = (row.Text(), row.Int() % jobs, row.Int(), row.Int(), row.Int(), row.Int());
        // Goes on reading from the same row, so it has to stay after the line above and before the
        // skip to the guild name.
        opponent.modelInfo = new() { name = opponent.name, gender = opponent.sex, job = opponent.career, clothModel = row.Int(), weapenModel = row.Int(), wing = row.Int(), hair = row.Int() };
        row.Skip(first + guild - row.At);
        opponent.guildName = row.WideText();
        row.Skip(first + cellsOfRow - row.At);
        return opponent;
    }

    /// <summary>
    /// arenaInfo isn't changed here; ArenaPanel writes the number into it while it listens.
    /// </summary>
    public void OnRefreshChallengeNum(ValueList args, int start) => refreshChallengeNumLeftCallback.ExecuteCalls([args.GetInt32(start, 0)]);
    public void OnArenaFightReady(ValueList args, int start) => arenaFightReadyCallback.ExecuteCalls([args.GetInt32(start, 0)]);
    public void OnArenaFight(ValueList args, int start) => arenaFightStartCallback.ExecuteCalls([args.GetInt32(start, 0)]);

    public void OnArenaFightEnd(ValueList args, int start)
    {
        // 0 means a win, as it does in OnGetFightResultData.
        const int won = 0;
        var end = new ValueReader(args, start);
        var info = new ArenaEndInfo
        {
            fightValue = end.Int() == won, moneyRewards = end.Int(), exp = end.Int(), oriRanking = end.Int(), newRanking = end.Int(), bestRanking = end.Int(), rewardID = end.Int(),
        };
        // The panel gets the result as its argument, so it needs no listener on
        // arenaFightEndCallback.
        UIManager.CreatePanel<ArenaOverPanel>(true, [info]);
        arenaFightEndCallback.ExecuteCalls([info]);
    }

    public void OnGetFightResultData(ValueList args, int start)
    {
        const int won = 0;
        fightResultDatas = [.. new ValueReader(args, start).Rows(static row => new FightResultData
        {
            fightValue = row.Int() == won, enemyName = row.WideText(), oldRanking = row.Int(), newRanking = row.Int(), fightTime = row.Long(), job = row.Int(), sex = row.Int(), headIcon = row.Text(),
        })];
        getFightResultDataCallback.ExecuteCalls([.. fightResultDatas]);
    }

    public void OnFightResultDataChangeTip() => arenaFightResultDataChangeCallback.ExecuteCalls([]);

    public void OnArenaScoreCallback(ValueList args, int start)
    {
        var score = new ValueReader(args, start);
        // Arguments are evaluated from left to right: the score is read first, and the reader
        // handed on then stands at the taken ids.
        TellArenaScore(score.Int(), score);
    }

    /// <summary>A reward was taken. How much was earned isn't said again: it comes when it is asked for.</summary>
    public void OnGetArenaDailyReward(ValueList args, int start) => TellArenaScore(0, new(args, start));

    void TellArenaScore(int score, ValueReader taken)
    {
        arenaScoreInfo ??= new();
        // A claim passes 0 here, which stands until the answer to GetArenaScore arrives.
        arenaScoreInfo.CurScore = score;
        // The ids received replace the old ones; without this they would pile up in the reused
        // object.
        arenaScoreInfo.GetRewards.Clear();
        arenaScoreInfo.GetRewards.AddRange(taken.Rows(static row => row.Int()));
        arenaScoreCallback.ExecuteCalls([arenaScoreInfo]);
    }

    /// <summary>What one more chance costs, and how often that is still possible.</summary>
    public void OnArenaBuyTime(ValueList args, int start) => arenaBuyTimeCallback.ExecuteCalls([args.GetInt32(start, 0), args.GetInt32(start + 1, 0), args.GetInt32(start + 2, 0)]);
}
