/*
 * Shows the public and inner details of one guild, named by the single opening argument. OnOpen
 * keeps the name, subscribes to the role's callbacks and only then sends two requests, so that no
 * answer can come before its listener. The answers arrive separately: OnGetGuildSysmbol draws flag
 * and short name, OnThirdGuildInfo stores the data and fills the texts. Apply and OnLeave both go
 * by whether that data has arrived.
 */
using static Vela.Client.GuildBuildingType;

namespace Vela.Client;

/// <summary>What anybody can know of a guild. Opened with its name.</summary>
public sealed class GuildInfoPanel : PanelLogic
{
    const string preFix = "Lv.", GuildName = "GuildName";

    /// <summary>What members look after; who looks for a guild needs none of it.</summary>
    static readonly string[] Inner =
        ["GuildBase/Details/TextCapital", "GuildBase/Details/TextProsperity", "GuildBase/Details/TextHealth", "GuildBase/Details/TextAction", "MasterName/MasterName2", "Builds", "FlagInfo", "WarInfo"];

    /// <summary>
    /// Null until the guild's data has arrived, and again after leaving.
    /// </summary>
    ThirdGuildInfo? info;
    /// <summary>Whose it is to be.</summary>
    string _name = "";

    UIImage Icon => ChildAt<UIImage>("GuildBase/GuildIcon");
    Text ShortName => ChildAt<Text>("GuildBase/GuildIcon/ShortName");

    public override void OnInit()
    {
        base.OnInit();
        // Flag and short name stay hidden until OnGetGuildSysmbol has something to draw.
        Icon.sceneObject.SetActive(false);
        ShortName.sceneObject.SetActive(false);
        BindButton(ChildAt<Button>("CloseBtn"), HideSelf);
        BindButton(ChildAt<Button>("BG"), HideSelf, ButtonAniType.none);
        BindButton(ChildAt<Button>("ApplyBtn"), Apply);
        BindUIToggle(ChildAt<UIToggle>("More"), ShowInner);
        ShowInner(false);
    }

    void ShowInner(bool on)
    {
        // The announcement and the inner details take turns: one is shown exactly when the other
        // is hidden.
        ChildAt("GuildBase/Details/InputField").SetActive(!on);
        foreach (var part in Inner)
            ChildAt(part).SetActive(on);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // Matches exactly one argument that isn't null; null, an empty list or two arguments close
        // the panel before anything is requested.
        if (showParams is not [{ } name])
        {
            LogHelper.Info("GuildInfoPanel OpenParam Error");
            HideSelf();
            return;
        }
        _name = name.ToString()!;
        if (Role is { } role)
        {
            Listeners.Add(role.guildSysmbolCallback, OnGetGuildSysmbol);
            Listeners.Add(role.guildThirdInfoCallback, OnThirdGuildInfo);
            Listeners.Add(role, GuildName, OnGuildNameChange, now: true);
        }
        MessageHandler.OnLogicRequestGuildShortName(_name);
        MessageHandler.OnLogicThirdGuildInfo(_name);
    }

    protected override void OnLeave()
    {
        // Has to come before info is cleared, since info tells whether the data arrived.
        if (info is not null && Role is { } role)
            role.FlagAskedFor = ""; // its flag was asked for before: the next one that comes is the own one
        info = null;
    }

    /// <summary>
    /// Without a role the comparison is null == false, which is false, so the button is hidden then
    /// too.
    /// </summary>
    void OnGuildNameChange(IGameSceneObject? obj) => ChildAt("ApplyBtn").SetActive(Role?.IsJionGuild() == false);

    /// <summary>Of the own guild only the flag comes.</summary>
    void OnGetGuildSysmbol(Args? args)
    {
        // && binds before ||: a lone flag such as [7] counts only if the panel shows the player's
        // own guild, while [7, "ABC"] is taken whatever the name.
        if (args is not [int flag, ..] || args.Length == 1 && _name != Role?.mstrGuildName)
            return;
        Icon.sceneObject.SetActive(true);
        BindIcon(Icon, CRoleObject.GetGuildIcon(flag));
        ShortName.sceneObject.SetActive(true);
        // A lone flag has no second element, so the short name becomes empty.
        ShortName.text = args.ElementAtOrDefault(1)?.ToString() ?? "";
    }

    void OnThirdGuildInfo(Args? args)
    {
        // Comes before the check, so that an answer of another shape also ends the waiting.
        UIManager.HideUILoadingPanel(false);
        if (args is not [ThirdGuildInfo guild])
            return;
        info = guild;
        RefreshUI(guild);
    }

    void Apply()
    {
        // Until the data is there, a click does nothing.
        if (info is null)
            return;
        SystemText.ShowNoneSystemText("GuildInfoPanle_ApplyTip", 2);
        MessageHandler.OnLogicApplyGuildByName(info.guildName);
    }

    void RefreshUI(ThirdGuildInfo guild)
    {
        var none = Local("NightCityOccGuild");
        string Level(GuildBuildingType building) => preFix + guild.GetBuildLevel(building);
        WriteAt("GuildBase/GuildName", guild.guildName);
        WriteAt("GuildBase/Nation", Role?.GetNationNameByIndex(guild.nation) ?? "");
        // The main house's level stands for the guild's; ThirdGuildInfo.Read leaves its level
        // field unset.
        WriteAt("GuildBase/Level", Level(BUILD_BUILDING_TYPE_MAIN_HOUSE));
        WriteAt("GuildBase/Details/InputField/Text", guild.anounce);
        WriteAt("GuildBase/Details/TextProsperity/Value", guild.porperity.ToString());
        WriteAt("GuildBase/Details/TextCapital/Value", guild.captial.ToString());
        WriteAt("GuildBase/Details/TextMember/Value", $"{guild.memberCount}/{guild.maxCount}");
        WriteAt("GuildBase/Details/TextHealth/Value", Local("GuildFightTimesFormat", guild.health, GameConfigManager.GetIntVal("GuildMaxHealthDegree")));
        WriteAt("GuildBase/Details/TextAction/Value", Local("GuildFightTimesFormat", guild.action, GameConfigManager.GetIntVal("GuildMaxActionPoint")));
        WriteAt("GuildBase/Rank/Value", guild.rank.ToString());
        WriteAt("GuildBase/Power/Value", guild.power.ToString());
        WriteAt("Builds/Build1/Value", Level(BUILD_BUILDING_TYPE_MAIN_HOUSE));
        WriteAt("Builds/Build4/Value", Level(BUILD_BUILDING_TYPE_BANK));
        WriteAt("Builds/Build6/Value", Level(BUILD_BUILDING_TYPE_COLLEGE));
        WriteAt("MasterName/MasterName1/Value", guild.masterName);
        WriteAt("MasterName/MasterName2/Value", guild.subMasterName.Length > 0 ? guild.subMasterName : none);
        // Flags count from 0 in the data and from 1 in the panel: flag 0 goes to Icon1.
        for (var flag = 0; flag < 2; flag++)
        {
            ChildAt($"FlagInfo/Icon{flag + 1}").SetActive(guild.GetFlagID(flag) != 0);
            WriteAt($"FlagInfo/Icon{flag + 1}/Position", TemplateManager.GetTemplateData<NightCityPointData>()?.GetTemplate(guild.GetFlagID(flag), allowNull: true) is { } point
                ? Local("GuildNightCityDesc", GetString(point.SceneID, StringType.SceneName), point.Index) : none);
        }
        // Town 0 means no area; town 3 appends the text of "CityName3".
        WriteAt("WarInfo/Text", Local("GuildArea") + Local(guild.townID == 0 ? "GuildNoArea" : $"CityName{guild.townID}"));
    }
}
