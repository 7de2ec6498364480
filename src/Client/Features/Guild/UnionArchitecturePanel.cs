/*
 * Shows a guild's four buildings, lets the player page through their levels and asks for a raise.
 * A tab leads through Choose and DrawBuilding to Look, which sets curLevel and _wanted together;
 * DrawPrice then compares _wanted with the guild's funds and main house. Raise sends the request,
 * and the role's callbacks bring the new state back through OnGuildBuildChange and OnFunds, which
 * redraw and end the request.
 */
using Vela.RedPoint;
using static Vela.Client.GuildBuildingType;

namespace Vela.Client;

/// <summary>The buildings of the guild: what each level looks like and brings, and what it takes to get there.</summary>
public sealed class UnionArchitecturePanel : PanelLogic
{
    static readonly (GuildBuildingType Building, string Button)[] Tabs =
    [
        (BUILD_BUILDING_TYPE_MAIN_HOUSE, "UITog_FashionCloset"), (BUILD_BUILDING_TYPE_OFFICE, "UITog_FashionShop"),
        (BUILD_BUILDING_TYPE_BANK, "UITog_UnionActivity"), (BUILD_BUILDING_TYPE_COLLEGE, "UITog_UnionWelfare"),
    ];

    /// <summary>None yet with <see cref="BUILD_BUILDING_TYPE_MAX"/>.</summary>
    GuildBuildingType curType = BUILD_BUILDING_TYPE_MAX;
    /// <summary>The one that the player looks at.</summary>
    int curLevel;
    /// <summary>What that level takes; none where there is no further one.</summary>
    GuildBuildingLevelUpConfigTpl? _wanted;

    OneRequest _raise;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Btn_Close"), HideSelf);
        BindButton(Child<Button>("Btn_UpgradeBuild"), Raise, rest: 1);
        BindButton(Child<Button>("Btn_Pre"), () => Look(Math.Max(curLevel - 1, 0)));
        BindButton(Child<Button>("Btn_Next"), () => Look(curLevel + 1));
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // The listeners are set before the query below, so that its answer finds them.
        Listeners.Add(Role?.guildBuildInfoCallBack, OnGuildBuildChange);
        Listeners.Add(Role?.guildBuildLevelUpCallback, OnGuildBuildChange);
        Listeners.Add(Role?.guildNumInfoCallBack, OnFunds);
        MessageHandler.OnLogicQueryGuildInfo();
        var choices = BindTab([.. Tabs.Select(tab =>
        {
            var button = sceneObject.FindRecursively("TogG_UnionOperationBtn")!.FindChild<Button>(tab.Button)!;
            return new ToggleTab
            {
                btnTab = button, m_ActiveObj = button.sceneObject.FindChild("Image"), m_NoActiveObj = button.sceneObject.FindChild("Image1"), m_ToggleAction = () => Choose(tab.Building),
            };
        })]);
        choices[0]();
        RefreshTabRPState();
        OnFunds(null);
    }

    void Choose(GuildBuildingType type)
    {
        // A second tap on the same tab would throw the player back from the level paged to, since
        // DrawBuilding starts again at the next one.
        if (curType == type)
            return;
        curType = type;
        DrawBuilding();
    }

    /// <summary>Which of them could be raised: their badges have changed.</summary>
    public void RefreshTabRPState()
    {
        if (Instance.Get<RedPointControl>()!.GetRPNode("GuildPanel_8_RedPoint") is not GuildBuildRPNode badge)
            return;
        // The building's number is part of the object's name, so enum values and names have to
        // agree.
        foreach (var (building, _) in Tabs)
            Show($"RedPoint{(int)building}", badge.GetRPState(building));
    }

    void OnGuildBuildChange(Args? args)
    {
        if (curType != BUILD_BUILDING_TYPE_MAX)
            DrawBuilding();
        OnFunds(null);
    }

    void OnFunds(Args? args)
    {
        // News of funds or buildings, like opening the panel, ends the pending request, so that
        // Raise can send again.
        _raise.End();
        Write("Tex_UpgradeConstValue2", (Role?.guildInfo?.guildCapital ?? 0).ToString());
        DrawPrice();
    }

    void DrawBuilding()
    {
        if (Role?.GetGuildBuildInfo(curType) is not { } building)
            return;
        Write("Tex_BuildName", CRoleObject.GetGuildBuildName(curType));
        Write("Tex_BuildName1", CRoleObject.GetGuildBuildName(curType));
        // Starts at the level to be reached next: a building at 3 shows 4.
        Look(building.buildLevel + 1);
    }

    /// <summary>
    /// The level may lie one past the last. With a top level of 10 already built, Look(11) finds no
    /// row: price and button are hidden, curLevel falls back to 10, and the row of the built level
    /// gives text and picture.
    /// </summary>
    void Look(int level)
    {
        if (Role?.GetGuildBuildInfo(curType) is not { buildLevel: var built })
            return;
        curLevel = level;
        var row = GuildBuildingLevelUpConfigData.GetTpl((int)curType, level);
        _wanted = row;
        Child<Text>("Tex_UpgradeConstValue1").transform.parent!.sceneObject.SetActive(row is not null);
        Show("Tex_LimitTitle", row is not null);
        // The player can look further ahead, but a raise leads just to the level after the built
        // one.
        Show("Btn_UpgradeBuild", row is not null && level == built + 1);
        DrawPrice();
        if (row is null)
        {
            curLevel--;
            row = GuildBuildingLevelUpConfigData.GetTpl((int)curType, built);
            Write("Tex_UpgradeLimitValue", Local("150"));
        }
        Write("Tex_CurBuildLevel", Local("640", CRoleObject.GetGuildBuildName(curType), built));
        Write("Tex_BuildLevel", Local("11", curLevel));
        Write("Tex_BuildInfo", row is null ? "" : GetString(row.BuildDec, StringType.BuildDec));
        Show("Btn_Pre", curLevel > 1);
        Show("Btn_Next", GuildBuildingLevelUpConfigData.GetTpl((int)curType, level + 1) is not null);
        if (row?.BuildIcon is { Length: > 0 } picture)
            BindRawImage(Child<UIRawImage>("Img_BuildBg"), picture, bSetNativeSize: false);
    }

    /// <summary>What is still missing stands out.</summary>
    void DrawPrice()
    {
        if (_wanted is not { CheckGuildJuYiTingBuildLv: var needed, CostCapital: var cost } row)
            return;
        var (mainHouse, funds) = (Role?.GetBuildLevel(BUILD_BUILDING_TYPE_MAIN_HOUSE) ?? 0, Role?.guildInfo?.guildCapital ?? 0);
        // A need below 1 means that nothing is asked of the main house.
        Write("Tex_UpgradeLimitValue", needed < 1 ? Local("121") : Mark(Local("119", needed), mainHouse >= needed));
        // With 500 in funds and a cost of 800, the price comes out red.
        Write("Tex_UpgradeConstValue1", Mark(cost.ToString(), funds >= cost));
        // ShowReady gets null where the raise is allowed, otherwise a reason. A refusal for
        // anything but the main house level is put down to the funds.
        Child<Button>("Btn_UpgradeBuild").ShowReady(GuildGrowthRules.WhyNotRaise(row, mainHouse, funds) switch
        {
            GuildBuildingErr.BUILD_LVUP_RET_SUCCESS => null,
            GuildBuildingErr.BUILD_LVUP_RET_NO_ENOUGH_GUILD_BUILD_MAIN_HOUSE_LEVEL => Local("MainHouseFirst"),
            _ => Local("TooLittleFunds"),
        });
    }

    static string Mark(string text, bool isThere) => isThere ? text : LabelTool.RedString(text);

    void Raise()
    {
        // Begin takes the building as its key; where it gives false, nothing is sent.
        if (!_raise.Begin((int)curType))
            return;
        MessageHandler.OnLogicGuildBuildLevelUp((int)curType);
        // For a building still at level 0 the building info is requested as well.
        if (Role?.GetBuildLevel(curType) == 0)
            MessageHandler.OnLogicRequestGuildBuildingInfo();
    }
}
