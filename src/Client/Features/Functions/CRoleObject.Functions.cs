namespace Vela.Client;

public partial class CRoleObject // which functions of the game are open to it
{
    /// <summary>Functions that open as the role grows.</summary>
    public enum AFMFunction
    {
        NONE_FUNCTION_TYPE, AFM_WING_FUNCTION, AFM_BAPTISE, AFM_FORGING, AFM_SMELT, AFM_DAILY_TASK, AFM_JADE_FUNCTION, AFM_RIDE, AFM_GUILD_FUNCTION,
        AFM_TEAMOFFER_TASK, AFM_CONVOY, AFM_DAILY_ACTIVITY, AFM_SINGLE_COPPY, AFM_AUCTION, AFM_COMMERCE, AFM_CAN_PK, AFM_PLUNDER, AFM_SKILL,
        AFM_EQUIP_STRENTH, AFM_PET, AFM_PET_ISLAND, AFM_HEROPEDIGREE, AFM_WORLD_CHAT, AFM_FASHION, AFM_FRIEND, AFM_EXP_COPY, AFM_BOSS,
        AFM_JEWEL_INLAY, AFM_JEWEL_COMPOSE, AFM_GENIE, AFM_ARENA, AFM_COPPER_COPY, AFM_WORLD_BOSS, AFM_GUILD_TASK, AFM_TEAM_INSTANCE, AFM_NIGHT_CITY,
        AFM_PET_TRAVEL, AFM_TEAM_RISK, AFM_ACHIEVE, AFM_TITLE, AFM_TREASUER_TASK, AFM_MULTI_ARENA, AFM_BULL, AFM_EXAM_ANSWER_FIRST,
        AFM_EXAM_ANSWER_SECOND, AFM_DAILY_ANSWER, AFM_LUCKY_DRAW, AFM_ITEM_COMPOSE, AFM_GUILD_ANSWER, AFM_GUILD_BONFIRE, AFM_GUILD_HUNTING,
        AFM_GOD_WEAPON, AFM_SERVANT, AFM_IMMORTAL_WEAPON, AFM_TRAIN_STATE, AFM_RUNE, AFM_REBIRTH, AFM_HEART_POWER, AFM_BETOP_BATTLE, AFM_RANK_LIST,
        AFM_TRIAL_BOSS, AFM_BEAUTY_COPPY, AFM_PRAY, AFM_SINGLE_BOSS, AFM_SECRET_BOSS, AFM_OFFLINE_WORK, AFM_MS_BETOP_BATTLE, AFM_GUILD_BOSS,
        AFM_BLESS, AFM_SHOP, AFM_ACTIVITY, AFM_MAIN_TASK, AFM_VIP_INVESTMENT, AFM_MONTH_INVESTMENT, AFM_FUND_INVESTMENT, AFM_JADE_MASTER,
        AFM_WEEKLY_TASK, AFM_RED_PACKET, AFM_CATALOG, AFM_LUCKY_DRAW_RUNE, AFM_SHOP_PAY, AFM_RUSH_ACTIVITY, AFM_TEAM_INS_KNOWLEDGE, AFM_HUNT_TREASURE,
        AFM_CALL_HELP, AFM_WORSHIP_KING, AFM_MARRY, AFM_TEAM_INS_GOD, AFM_WILDNESS_FIGHT, AFM_EQUIP_ELF_LOW, AFM_EQUIP_ELF_HIGH, AFM_MUHON,
        AFM_MARRY_INSTANCE, AFM_ABYSS, AFM_MUHON_INSTANCE, AFM_STARS_PALACE, AFM_BEAST, AFM_CORSS_WASTE, AFM_BEAST_SOUL, AFM_IMMORTALGRADE,
        AFM_CHAOS_BATTLE,
        AFM_SPIRIT = 130,
    }

    [RoleTable(DataViewRecordNameDefine.ActivatyFunctionRecord)]
    public ActivityFuncRecordData activityFuncRecordData { get; } = new();

    /// <summary>The server has told that they are open: their rows may come later.</summary>
    readonly HashSet<int> _announced = [];

    /// <summary>Whether a function is open to the role.</summary>
    /// <param name="showTip">Tells the player otherwise, and what has to happen first.</param>
    public bool CheckFuncActivity(AFMFunction funcType, bool showTip) =>
        !Enum.IsDefined(funcType) || funcType == AFMFunction.NONE_FUNCTION_TYPE || CheckOpen((int)funcType, showTip);

    /// <summary>Whether the server has opened it, whatever its number.</summary>
    internal bool CheckOpen(int function, bool showTip = false)
    {
        if (activityFuncRecordData.CheckFuncOpen(function) || _announced.Contains(function))
            return true;
        if (showTip && ActivateFunctionData.GetTpl(function) is { } row)
        {
            var name = GetString(row.FuncType, StringType.FuncName);
            SystemPrompt.ShowMsgBox(name, Local("FuncTotalTip", row.GetCondition(), name));
        }
        return false;
    }

    /// <inheritdoc cref="CheckFuncActivity(AFMFunction, bool)"/>
    /// <param name="funcID">The row of <see cref="FuncRecData"/> that leads there.</param>
    public bool CheckFuncActivity(string funcID, bool showTip) =>
        ActivateFunctionData.GetTplByFuncID(funcID) is not { } row || CheckOpen(row.FuncType, showTip);

    /// <summary>What opens next: the first of its table that is announced, leads somewhere and is closed.</summary>
    public ActivateFunctionTpl? nextFa => TemplateManager.GetTemplateData<ActivateFunctionData>()?.GetAll()?
        .FirstOrDefault(row => row is { NeedPreview: 1, IsThere: true } && !CheckOpen(row.FuncType));

    /// <summary>It is known what is open, or something has opened.</summary>
    public UserDelegate OnFuncActivityReady { get; } = new();

    partial void InitFunctionOpen()
    {
        activityFuncRecordData.RegistCallback(SyncFuncActivityState);
        OnFuncActivityReady.ExecuteCalls([]);
    }

    partial void UnInitFunctionOpen() => activityFuncRecordData.UnRegistCallback(SyncFuncActivityState);

    void SyncFuncActivityState(RecordMode mode, int function, ActivityFuncRecordItem row)
    {
        if (mode != RecordMode.ADD)
            return;
        SoundControl.PlaySpecAudio(SoundControl.SoundKind.FuncActivity, [function]);
        OnFuncActivityReady.ExecuteCalls([]);
    }

    /// <summary>A function has just opened: the player sees where it is.</summary>
    public void ShowFuncActivity(int function)
    {
        _announced.Add(function);
        switch ((AFMFunction)function)
        {
            case AFMFunction.AFM_WING_FUNCTION:
                FirstShowWing();
                break;
            case AFMFunction.AFM_RIDE:
                FirstShowMount();
                break;
            case AFMFunction.AFM_SERVANT:
                FirstShowServant();
                break;
        }
        if (ActivateFunctionData.GetTpl(function) is { } row && mPlayerMainPanel.Alive() is { } main)
            if (row is { NeedNotice: 1, IsThere: true })
                main.ShowFuncActivitySuccessUIs(row);
            else
                main.SetFuncBtnState(function, row, true);
        OnFuncActivityReady.ExecuteCalls([]);
        activityFuncRecordData.ActivityFuncDelegate.ExecuteCalls([null]);
    }

    // The role puts on the first one that it gets.
    partial void FirstShowWing();
    partial void FirstShowMount();
    partial void FirstShowServant();
}

public static partial class MessageHandler
{
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_ACTIVATE_FUNCTION)]
    static void OnResceiveFuncActivityMsg(int id, ValueList args, object? context)
    {
        if (args.GetInt32(0, -1) == (int)MessageDefine.S2C_FuncActivity_SubMsg.S2C_ACTIVATE_FUNCTION_ACTIVATE)
            ObjectManager.mRole?.ShowFuncActivity(args.GetInt32(1, 0));
    }
}
