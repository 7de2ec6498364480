/*
 * Draws one guild activity as a card and takes the player to it. OnOpen stores the template row,
 * and Draw reads it together with the role's data whenever the card opens or refreshes; nothing is
 * drawn until both are there. Draw settles whether the activity is open, and for an open one
 * DrawWay sets the button text and the red point. Enter acts on the same Type: it sends a request,
 * calls the role, or opens the panel that PanelOf names.
 */
using Vela.RedPoint;
using static Vela.Client.GuildActivityMode;

namespace Vela.Client;

/// <summary>A card of <see cref="UnionActivityPanel"/>: what it is, its hours and rewards, and the way there. Opened with a <see cref="GuildLocalActivityTpl"/>.</summary>
public sealed class UnionActivityItem : SubPanelLogic
{
    readonly RewardCells _rewards = new();
    Text textActivityName = null!, textActivityTimes = null!, textEnterActivity = null!, textCurActivityState = null!;
    Button btnEnterActivity = null!;
    UIImage imageIcon = null!;
    SceneObject itemParent = null!, redPointGo = null!, _waits = null!;
    GuildLocalActivityTpl? data;
    OneRequest _signIn;

    /// <summary>The player has signed in today.</summary>
    public bool BFinish { get; private set; }

    /// <summary>
    /// NULL until a row has come, so that Enter does nothing before then.
    /// </summary>
    GuildActivityMode Type => (GuildActivityMode?)data?.Type ?? NULL;

    /// <summary>Whether the game has what an activity leads to.</summary>
    public static bool HasWay(GuildActivityMode type) => type switch
    {
        GuildActivityMode.Task => TemplateManager.GetTemplateData<GuildTaskData>()?.GetAll() is { Length: > 0 },
        Barbecue or Quiz or Raid => CRoleObject.HasGuildHall,
        _ => PanelOf(type) is not { } panel || UiPanelData.GetTpl(panel) is not null,
    };

    const string CityMap = "LoaderBattlePanel";

    /// <summary>
    /// The three city activities share a panel: the map if UiPanelData lists it, otherwise
    /// UnionBattlePanel. Null stands for no panel, which HasWay accepts: Sign has none and still
    /// gets a card.
    /// </summary>
    static string? PanelOf(GuildActivityMode type) => type switch
    {
        BattleApply or BattleAuction or PlunderBattle => UiPanelData.GetTpl(CityMap) is null ? nameof(UnionBattlePanel) : CityMap,
        Boss => "ConsortiaBossPanel",
        Salary => nameof(UnionGuildSalaryPanel),
        Shop => nameof(UnionShopPanel),
        GuildActivityMode.Skill => nameof(UnionSkillPanel),
        Ware => nameof(WarehousePanel),
        _ => null,
    };

    public override void OnInit()
    {
        base.OnInit();
        (textActivityName, textActivityTimes, textCurActivityState) = (ChildAt<Text>("Tex_Title"), ChildAt<Text>("Tex_Time"), ChildAt<Text>("Tex_State"));
        (btnEnterActivity, textEnterActivity, imageIcon) = (ChildAt<Button>("BtnFunc"), ChildAt<Text>("BtnFunc/Text"), ChildAt<UIImage>("Image"));
        (itemParent, redPointGo, _waits) = (ChildAt("Items"), ChildAt("RedPoint"), ChildAt("Waits"));
        BindButton(btnEnterActivity, Enter);
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (args is not [GuildLocalActivityTpl row])
            return;
        data = row;
        Draw();
    }

    public override void OnRefresh(Args? args)
    {
        base.OnRefresh(args);
        Draw();
    }

    public override void OnClose()
    {
        base.OnClose();
        // The cells hang under itemParent, so they go before the card itself is destroyed.
        _rewards.Clear();
        sceneObject.Destroy();
    }

    void Draw()
    {
        if (data is null || Role is not { } role)
            return;
        if (data.Icon.Length > 0)
            BindIcon(imageIcon, data.Icon);
        var isOpen = role.GetActivityState(Type, data.OpenLv) is GuildActivityState.Open or GuildActivityState.Prepare;
        btnEnterActivity.interactable = isOpen;
        // The text for a closed activity; DrawWay replaces it when the activity is open.
        textEnterActivity.text = Local("156");
        if (isOpen)
            DrawWay();
        // Needs the red point as DrawWay has just left it. A closed card skips DrawWay and may
        // still have a red point from before, hence the test of isOpen.
        _waits.SetActive(isOpen && redPointGo.activeSelf);
        _waits.FindChild<Text>("Words")!.text = textEnterActivity.text;
        textActivityName.text = GetString(data.Type, StringType.GuildActivityName);
        textActivityTimes.text = CRoleObject.GetActivityList(Type);
        textCurActivityState.text = GetString(data.Type, StringType.GuildActivityDec);
        // Once there are cells, later refreshes keep them instead of adding the rewards again.
        if (_rewards.Count == 0 && data.AwardID > 0)
            foreach (var reward in UtilsItem.ConvertToList(data.AwardID, 1, 1, 1, 1))
                _rewards.Add(reward, itemParent.transform, named: false);
    }

    void DrawWay()
    {
        textEnterActivity.text = Local(Type switch { Salary => "646", Shop => "431", _ => "158" });
        switch (Type)
        {
            case Sign:
                // Stays 0, which means not signed in, when there is no data object to ask.
                var signedIn = 0;
                Role!.mDataObject?.QueryPropInt("GuildSignIn", ref signedIn);
                BFinish = signedIn != 0;
                textEnterActivity.text = Local(BFinish ? "132" : "160");
                btnEnterActivity.interactable = !BFinish;
                redPointGo.SetActive(!BFinish);
                break;
            // Where the node is missing the case is passed over: the text set above stays and the
            // red point isn't touched.
            case Salary when Badge<GuildSalaryRPNode>("GuildPanel_3_RedPoint") is { } badge:
                redPointGo.SetActive(badge.ShowRed);
                if (badge.ShowRed)
                    textEnterActivity.text = Local("72");
                break;
            // One city with a reward waiting is enough to light the red point.
            case PlunderBattle when Role!.dicLBStates is { Count: > 0 } cities:
                redPointGo.SetActive(cities.Values.Any(static city => city.bHaveReward));
                break;
            case GuildActivityMode.Skill when Badge<GuildSkillRPNode>("GuildSkillPanel_1_RedPoint") is { } badge:
                redPointGo.SetActive(badge.ShowRed);
                break;
        }
    }

    /// <summary>
    /// Null if the node is missing or of another type, which the patterns in DrawWay take as no
    /// badge.
    /// </summary>
    static T? Badge<T>(string flag) where T : RedPointNode => Instance.Get<RedPointControl>()!.GetRPNode(flag) as T;

    void Enter()
    {
        switch (Type)
        {
            case NULL: break;
            case GuildActivityMode.Task: UIManager.CreatePanel<TaskPanel>(true, [3]); break;
            case Barbecue or Quiz or Raid: Role?.OnClickEnterStationBtn((int)Type); break;
            case Sign:
                // A tap for which Begin gives false sends nothing.
                if (_signIn.Begin())
                    MessageHandler.OnLoigcGuildSign();
                break;
            default:
                if (PanelOf(Type) is { } panel)
                    UIManager.CreatePanel(panel, true, false, []);
                break;
        }
    }
}
