namespace Vela.Client;

/// <summary>Functions that code leads to by name; the number is the one of the row.</summary>
public enum FuncRecType
{
    Wing = 1, EquipRefine, EquipCast, EquipForg, DailyTask, Jade, Ride, Guild, Offer, Escort, DailyActivity, Trade = 13, Shop, PkMode, GuildWar,
    Skill, EquipUpgrade, Pet, PetIsland, HeroCompose, Chat, Fashion, Friend, ExpSecret, WildBoss, EquipGem, GemCompose, Asura, Arena, CopperSecret,
    WorldBoss, GuildTask, InstanceZone, NightCity, PetTravel, TeamZone, Achievement, Title, TreasureTask, MutiArena, Bull, PrimaryExam, SecondExam,
    DailyExam, LunckDraw, Compose, GuildExam, GuildFire, GuildRaid, GodWeapon, Servent, Sacredgear, TrainStage, Rune, Rebirth, SkillExp, BeTop, Rank,
}

/// <summary>How the player gets to a function of the game.</summary>
public sealed class FuncRecTpl : ITemplate<string>
{
    public string ID = "";
    [TemplateStrPool] public string SpriteName = "", BtnName = "";
    /// <summary>The corner of the main screen that has its button.</summary>
    public int BelongPart;
    /// <summary>The panel that opens, or the <see cref="LinkAttribute"/> that stands in for one, and its argument.</summary>
    [TemplateStrPool] public string UIPanel = "", Params = "";
    /// <summary>Where the role walks when there is no panel.</summary>
    [TemplateStrPool] public string sTargetPosition = "";
    /// <summary>A <see cref="CRoleObject.AFMFunction"/> that must be open.</summary>
    [TemplateReference(typeof(ActivateFunctionData))] public short ActivateFunction;

    public string GetKey() => ID;

    /// <summary>What opens it: the function that it names or, without one, the first that leads here. None for what is always open.</summary>
    public ActivateFunctionTpl? GetActivateFunctionTpl() => ActivateFunction == 0 ? ActivateFunctionData.GetTplByFuncID(ID)
        : TemplateManager.GetTemplateData<ActivateFunctionData>()?.GetTemplate(ActivateFunction);

    public int Number => TemplateUtilTools.IntParse(Params.Split(',')[0]);

    /// <summary>The game has what it leads to.</summary>
    public bool IsThere => UIPanel is "" or CRoleObject.NoPanel || UiPanelData.GetTpl(UIPanel) is not null || LinkAttribute.Of(UIPanel) is not null;
}

public sealed class FuncRecData : TemplateDict<string, FuncRecTpl>
{
    readonly Dictionary<string, List<FuncRecTpl>> _byPanel = [];

    /// <summary>All ways that open a panel; none for one that always opens.</summary>
    public static List<FuncRecTpl>? WaysTo(string panel) => TemplateManager.GetTemplateData<FuncRecData>()?._byPanel.GetValueOrDefault(panel);

    public override void Init()
    {
        _byPanel.Clear();
        base.Init();
    }

    protected override void OnRowFinished(FuncRecTpl row)
    {
        if (row.UIPanel.Length == 0)
            return;
        if (!_byPanel.TryGetValue(row.UIPanel, out var ways))
            _byPanel[row.UIPanel] = ways = [];
        ways.Add(row);
    }
}
