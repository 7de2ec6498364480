namespace Vela.Client;

/// <summary>
/// What the client knows of the role's guild. Replies fill it and then call the lists below it; panels and badges read it and
/// listen. It begins empty in each scene, and is asked for again.
/// </summary>
public partial class CRoleObject
{
    const string BuildNumPrefix = "GuildNumName", nationStr = "Nation";

    /// <summary>None once the role has left the world.</summary>
    public GuildInfo? guildInfo { get; private set; }
    /// <summary>None until the server has told of them. <see cref="GetBuildLevel"/> answers in any case.</summary>
    public Dictionary<GuildBuildingType, GuildBuildUnit>? dicGuildBuildingInfo { get; private set; }
    public Dictionary<int, GuildSkillUnit> dicGuildSkills { get; } = [];
    public Dictionary<GuildRareTreasureType, int> dicGuildTreasureInfo { get; } = [];
    public Dictionary<GuildNumType, int> dicGuildNumBuyCount { get; } = [];
    public Dictionary<GuildActivityMode, GuildActivitysState> dicGuildActivityState { get; } = [];
    public GuildImpeachInfo impeachInfo { get; } = new();
    public GuildMutualRecordData guildMutualRecordData { get; } = new();
    /// <summary>Whose flag was asked for last: the answer doesn't say.</summary>
    internal string FlagAskedFor { get; set; } = "";
    /// <summary>The flag of the own guild, see <see cref="GetGuildIcon"/>.</summary>
    public int curGuildFlag { get; private set; }
    /// <summary>Somebody would like to join.</summary>
    public bool BApplyState { get; private set; }
    /// <summary>The guild hunts together.</summary>
    public bool BStartGuildRaid { get; private set; }
    /// <summary>What it has caught so far.</summary>
    public int GuildRaidCount { get; private set; }
    /// <summary>What the member gave to the guild last week.</summary>
    public int LastWeekGD { get; private set; }
    public int curDrinkPlayerCount { get; set; }
    public int curDrinkLevel { get; set; }
    public string curDrinkNpcUid { get; set; } = "";

    // These get a reply and where in it they begin to read: [ValueList, int].
    public UserDelegate createGuildCallBack { get; } = new();
    public UserDelegate searchGuildCallBack { get; } = new();
    public UserDelegate applyJoinGuildCallBack { get; } = new();
    public UserDelegate applyQuitGuildCallBack { get; } = new();
    public UserDelegate guildAcceptApplyerCallBack { get; } = new();
    public UserDelegate guildRefuseApplyerCallBack { get; } = new();
    public UserDelegate guildMemberInfoCallBack { get; } = new();
    public UserDelegate guildApplyerListCallBack { get; } = new();
    public UserDelegate guildNoticeModifyCallBack { get; } = new();
    public UserDelegate guildDeclarationCallBack { get; } = new();
    public UserDelegate quitGuildSuccessCallBack { get; } = new();
    public UserDelegate guildFireMemberCallBack { get; } = new();
    public UserDelegate guildMemberUpAndDownPositionCallBack { get; } = new();
    public UserDelegate guildCaptainTransferCallBack { get; } = new();
    public UserDelegate guildShopListCallBack { get; } = new();
    public UserDelegate guildBuyShopItemCallBack { get; } = new();
    public UserDelegate guildDonateLogCallBack { get; } = new();

    // These get nothing: the state above has what is new.
    public UserDelegate guildInfoCallBack { get; } = new();
    public UserDelegate guildSetInfoCallBack { get; } = new();
    public UserDelegate guildNumInfoCallBack { get; } = new();
    public UserDelegate guildNumBuyInfoCallBack { get; } = new();
    public UserDelegate guildBuildInfoCallBack { get; } = new();
    public UserDelegate guildImpeachStateInfoCallBack { get; } = new();
    public UserDelegate guildImpeachProgressCallBack { get; } = new();
    public UserDelegate guildTreatureCallBack { get; } = new();

    /// <summary>Gets the list of <see cref="GuildLogUnit"/>, the newest first.</summary>
    public UserDelegate guildLogCallBack { get; } = new();
    /// <summary>Gets 1 when somebody would like to join.</summary>
    public UserDelegate guildRedPointApplyCallBack { get; } = new();
    // Both get a list of GuildSkillUnit.
    public UserDelegate guildSkillListCallBack { get; } = new();
    public UserDelegate guildSkillLevelUpCallback { get; } = new();
    /// <summary>Gets the goods of tomorrow, a list of numbers as text.</summary>
    public UserDelegate guildTShopListCallBack { get; } = new();
    /// <summary>Gets the own guild's flag; of another guild its flag and "".</summary>
    public UserDelegate guildSysmbolCallback { get; } = new();
    /// <summary>Gets the <see cref="ThirdGuildInfo"/> that was asked for.</summary>
    public UserDelegate guildThirdInfoCallback { get; } = new();
    /// <summary>Gets the <see cref="GuildBuildingType"/>.</summary>
    public UserDelegate guildBuildLevelUpCallback { get; } = new();
    /// <summary>Gets both numbers that the salary goes by.</summary>
    public UserDelegate guildWeeklyDonateCallback { get; } = new();
    /// <summary>Gets the <see cref="GuildActivityMode"/> and a number.</summary>
    public UserDelegate guildActivityStateCallBack { get; } = new();
    /// <summary>Gets the list of <see cref="GuildListUnit"/> that came.</summary>
    public UserDelegate guildListItemAddCallbBack { get; } = new();
    // The first gets whether the hunt goes on, the second how many were caught.
    public UserDelegate guildRaidStateCallback { get; } = new();
    public UserDelegate guildRaidCountCallback { get; } = new();
    /// <summary>Gets the list of <see cref="GuildBossInfo"/>, the <see cref="GuildBoss"/>, when it ends, and the <see cref="BossState"/>.</summary>
    public UserDelegate guildBossInfoCallback { get; } = new();

    // The game calls none of these yet.
    public readonly UserDelegate GuildActivityDiffCallBack = new(), TrapCoolTimeCallBack = new(), GuildActivityOpenPromptCallBack = new(), guildDineStartCallBack = new(), guildAnswerCallBack = new(),
        guildDrinkCallBack = new(), guildCurStepCallBack = new(), guildRedPointBossDonateCallBack = new(), guildCapitalCallBack = new(), guildContributeCallBack = new(), guildDestineCallBack = new(),
        guildBonusCallBack = new(), guildWelfareCallBack = new(), guildPettionCallback = new(), guildBonuListCallback = new(), guildTeachListCallback = new(), guildTeachCountCallback = new();

    partial void InitGuild()
    {
        guildInfo = new() { positionNickName = ["", "", "", "", ""] };
        dicGuildActivityState.Clear();
        dicGuildActivityState[GuildActivityMode.Quiz] = GuildActivitysState.NonOpen;
        dicGuildActivityState[GuildActivityMode.Barbecue] = GuildActivitysState.End;
        MessageHandler.OnLogicQueryGuildInfo();
        MessageHandler.OnLogicRequestGuildSkills();
        MessageHandler.OnLogicUseGuildWeeklyDonate();
        MessageHandler.OnLogicLoaderBattleCityState();
    }

    /// <summary>Whoever has left the guild has nothing to look for there.</summary>
    static readonly string[] ForMembers =
    [
        nameof(UnionShopPanel), nameof(UnionSkillPanel), nameof(UnionArchitecturePanel), nameof(UnionDonatePanel), nameof(UnionGuildSalaryPanel), nameof(WarehousePanel), nameof(UnionBattlePanel),
        nameof(ConsortiaBossPanel), nameof(UnionPanel),
    ];

    protected override void OnPropGuildNameChange(string name)
    {
        base.OnPropGuildNameChange(name);
        RequestGuildLogTime = -SecondsBetweenLogs; // what is known was another one's
        if (mstrGuildName.Length > 0 && IsRoleReady)
            MessageHandler.OnLogicQueryGuildInfo();
        else if (mstrGuildName.Length == 0)
            foreach (var panel in ForMembers)
            {
                UIManager.ForgetCachePanel(panel);
                UIManager.HidePanel(panel);
            }
    }

    partial void ClearGuild()
    {
        foreach (var calls in (ReadOnlySpan<UserDelegate>)
        [
            createGuildCallBack, searchGuildCallBack, applyJoinGuildCallBack, applyQuitGuildCallBack, guildAcceptApplyerCallBack, guildRefuseApplyerCallBack,
            guildMemberInfoCallBack, guildApplyerListCallBack, guildNoticeModifyCallBack, guildDeclarationCallBack, quitGuildSuccessCallBack, guildFireMemberCallBack,
            guildMemberUpAndDownPositionCallBack, guildCaptainTransferCallBack, guildShopListCallBack, guildBuyShopItemCallBack, guildDonateLogCallBack, guildInfoCallBack,
            guildSetInfoCallBack, guildNumInfoCallBack, guildNumBuyInfoCallBack, guildBuildInfoCallBack, guildImpeachStateInfoCallBack, guildImpeachProgressCallBack,
            guildTreatureCallBack, guildLogCallBack, guildRedPointApplyCallBack, guildSkillListCallBack, guildSkillLevelUpCallback, guildTShopListCallBack,
            guildSysmbolCallback, guildThirdInfoCallback, guildBuildLevelUpCallback, guildActivityStateCallBack, guildRaidCountCallback, guildBossInfoCallback,
            GuildActivityDiffCallBack, TrapCoolTimeCallBack, GuildActivityOpenPromptCallBack, guildAnswerCallBack, guildDrinkCallBack, guildCurStepCallBack, guildRedPointBossDonateCallBack,
            guildCapitalCallBack, guildContributeCallBack, guildDestineCallBack, guildBonusCallBack, guildWelfareCallBack, guildPettionCallback, guildBonuListCallback, guildTeachListCallback, guildTeachCountCallback,
        ])
            calls.ClearCalls();
        (curDrinkPlayerCount, curDrinkLevel) = (0, 0);
        TimerManager.Destroy("GUILDQUIZTIMEDOWN");
        guildInfo = null;
    }

    // Questions about it

    public bool IsJionGuild() => IsJionGuild(out _);
    public bool IsJionGuild(out string name) => (name = ReadWide("GuildName")).Length > 0;

    /// <summary>Also true without a guild: ask <see cref="IsJionGuild()"/>, too.</summary>
    public static bool IsGuildMaster() => ObjectManager.mRole?.miGuildPosition < 1;

    public static bool GetGuildRight(GuildPriv priv) => ObjectManager.mRole is { } role && GuildPositionConfigData.GetRight(role.miGuildPosition, priv);

    public int GuildLevel => mGuildLevel;
    public string GetGuildShortName() => ReadWide("GuildShortName");
    public int GetGuildDonateTime() => ReadInt("GuildDonateTimes");
    public bool HasTakenGuildSalary => ReadInt("GuildTakeSalary") == 1;
    public int GetSurplusDrinkTimes() => GameConfigManager.GetIntVal("GuildDineMaxStep") - ReadInt("DailyDrinkTimes");
    public long GetGuildContribution() => moneyData.MGuildContribute;
    public string GetGuildContributionStr() => GetGuildContribution().ToString();

    /// <summary>The guild's own title for a position, or the usual one.</summary>
    public string GetPositionNickName(int position) =>
        guildInfo?.positionNickName?.ElementAtOrDefault(position) is { Length: > 0 } title ? title : GetString(position, StringType.GuildPosition);

    public string GetPositionNickName(GuildPosition position) => GetPositionNickName((int)position);

    static string[]? guildIconNames;

    /// <summary>The sprite of a guild's flag.</summary>
    public static string GetGuildIcon(int index) =>
        index < 0 ? "" : (guildIconNames ??= GameConfigManager.GetStrVal("GuildIcons").Split(',')).ElementAtOrDefault(index) ?? "";

    public GuildBuildUnit? GetGuildBuildInfo(GuildBuildingType type) => dicGuildBuildingInfo?.GetValueOrDefault(type);
    /// <summary>0 while the server hasn't told it.</summary>
    public int GetBuildLevel(GuildBuildingType type) => GetGuildBuildInfo(type)?.buildLevel ?? 0;
    /// <summary>The most funds that the guild has room for: it depends on its bank.</summary>
    public int MostGuildFunds =>
        GameConfigManager.GetIntVal("BaseGuildCaptial") + GuildNumUpperLimitData.GetNumLimitByLevel(GetBuildLevel(GuildBuildingType.BUILD_BUILDING_TYPE_BANK), (int)GuildBuildingType.BUILD_BUILDING_TYPE_BANK);
    public bool CheckGuildPreBuild(int preBuildNum, int preBuildLevel) => dicGuildBuildingInfo?.Values.Count(build => build.buildLevel >= preBuildLevel) >= preBuildNum;

    /// <summary>The office has tasks of the guild paid better.</summary>
    partial void TakeGuildRate(ref float rate) =>
        rate = TemplateManager.GetTemplateData<GuildOfficeConfigData>()?.GetTemplate(GetBuildLevel(GuildBuildingType.BUILD_BUILDING_TYPE_OFFICE), allowNull: true)?.TaskRewardRate ?? 1;

    public GuildSkillUnit? GetGuildSkillInfo(int id) => dicGuildSkills.GetValueOrDefault(id);
    public int GetGuildTreasureInfo(GuildRareTreasureType type) => dicGuildTreasureInfo.GetValueOrDefault(type);
    public int GetGuildNumBuyCount(GuildNumType type) => dicGuildNumBuyCount.GetValueOrDefault(type);

    public static string GetGuildBuildName(int type) => GetString(type, StringType.GuildBuildName);
    public static string GetGuildBuildName(GuildBuildingType type) => GetGuildBuildName((int)type);
    public static string GetGuildNumName(int type) => Local(BuildNumPrefix + type);
    public static string GetGuildNumName(GuildNumType type) => GetGuildNumName((int)type);

    /// <param name="index">-1 for the role's own.</param>
    public string GetNationNameByIndex(int index) => Local(nationStr + (index == -1 ? Nation : index));

    /// <summary>Whether the role may join a guild again. Otherwise the player is told how long to wait.</summary>
    public static bool CheckQuitCD()
    {
        if (ObjectManager.mRole is not { } role)
            return false;
        var leftAt = 0L;
        role.Read("QuitGuildDate", ref leftAt);
        var left = leftAt + GameConfigManager.GetIntVal("QuitGuildCD") * 3600L - UtilTools.GetTotleSeconds();
        if (left < 1)
            return true;
        SystemText.ShowNoneSystemText(Local("GuildListPanel_ApplyTimeDown", UtilTools.ConvertSecsToHours((int)left)), 2);
        return false;
    }
}
