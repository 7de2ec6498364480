/*
 * Fills the first page of the guild window from the role's guild data and the server's answers.
 * OnInit binds the buttons and the dropdown of log kinds; each OnOpen subscribes first, then sends
 * its requests and draws at once what is already known. Answers arrive later as positional
 * argument lists, and each handler redraws its own part. The log passes through two lists: the
 * full one as received, and the filtered one that the loop list shows. Without guild data the page
 * hides the whole window.
 */
using static Vela.Client.GuildBuildingType;
using static Vela.Client.GuildPriv;

namespace Vela.Client;

/// <summary>How the guild stands, what has happened in it, and the ways to all else.</summary>
public sealed class UnionMainPanel : SubPanelLogic
{
    const string Position = "GuildPosition";

    static readonly (string Button, GuildPriv Right)[] Rights =
    [
        ("Btn_UnionHiring", GUILD_PRIV_RECRUIT), ("Btn_AmendNotice", GUILD_PRIV_ANNOUNCEMENT),
    ];

    static readonly (string Label, GuildBuildingType Building)[] Buildings =
    [
        ("Tex_LobbyValue", BUILD_BUILDING_TYPE_MAIN_HOUSE), ("Tex_LandhausValue", BUILD_BUILDING_TYPE_OFFICE), ("Tex_VaultValue", BUILD_BUILDING_TYPE_BANK), ("Tex_AcademyValue", BUILD_BUILDING_TYPE_COLLEGE),
    ];

    /// <summary>Texts of <see cref="GuildLogType"/>, from the one for all on.</summary>
    static readonly string[] LogKinds = ["GuildLogKindAll", "GuildLogKindPositions", "GuildLogKindActivities", "GuildLogKindGuild", "GuildLogKindMembers"];

    /// <summary>
    /// The whole log as last received. Choosing another kind filters this list again and asks the
    /// server for nothing.
    /// </summary>
    List<GuildLogUnit> logArr = [];
    readonly List<GuildLogUnit> curListLog = [];
    /// <summary>Other pages ask for the members, too: each counts once.</summary>
    readonly HashSet<string> _present = [];
    /// <summary>
    /// None means that no kind has been drawn yet. OnClickLogType skips the kind that stands here,
    /// so None must be put here first when the same kind has to be drawn again.
    /// </summary>
    GuildLogType curLogType = GuildLogType.None;

    public UnionPanel? unionPanel { get; set; }

    public override void OnInit()
    {
        base.OnInit();
        foreach (var (button, action) in ((string, Action)[])
        [
            ("Btn_AmendNotice", () => unionPanel.Alive()?.OpenSubUI(UnionPanel.SubUIType.ModiNotice, [true])),
            ("Btn_UnionHiring", () => unionPanel.Alive()?.OpenSubUI(UnionPanel.SubUIType.Hiring, [false])),
            ("Btn_EnterUnion", EnterOrLeaveHall),
            ("Btn_OtherUnion", static () => UIManager.CreatePanel<UnionListPanel>()),
            ("Btn_Tips2", static () => MessageHandler.OnLogicAddFriend(Role?.guildInfo?.captainName ?? "")),
            ("Btn_Give", UnionActivityPanel.OnClickDonateBtn),
        ])
            BindButton(Child<Button>(button), action);
        BindEntry(Child<Button>("Btn_Warehouse"), "WarehousePanel");
        Show("Btn_EnterUnion", CRoleObject.HasGuildHall);
        Child<UIDropdown>("UIDropdown").AddOptions([.. LogKinds.Select(static key => new UIDropdown.OptionData { text = Local(key) })]);
        // Entry 0 is the text for all and becomes the value -1, entry 1 becomes 0, and so on.
        // LogKinds must therefore keep the order of the enum, without gaps.
        Child<UIDropdown>("UIDropdown").onValueChanged.Add(choice => OnClickLogType((GuildLogType)(choice - 1)));
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (Role is { } role)
        {
            Follow(RefreshGuildInfoPart, role.guildInfoCallBack, role.guildNumInfoCallBack);
            Listeners.Add(role.guildMemberInfoCallBack, OnGuildMemberList);
            Listeners.Add(role.guildBuildInfoCallBack, OnGuildBuildInfoChange);
            Listeners.Add(role.guildBuildLevelUpCallback, OnGuildBuildInfoChange);
            Listeners.Add(role.guildNoticeModifyCallBack, OnGuildNoticeModify);
            Listeners.Add(role.guildLogCallBack, OnGuildLog);
            Listeners.Add(role.guildSysmbolCallback, OnGuildFlagChanged);
            // The buttons in Rights get their visibility from this handler alone, so it has to run
            // at opening as well as on a change.
            Listeners.Add(role, Position, OnPositionChange, now: true);
        }
        // Names from an earlier opening must go, or members who have left the guild since would
        // still be counted.
        _present.Clear();
        curLogType = GuildLogType.None;
        Child<UIDropdown>("UIDropdown").value = 0;
        Role?.RequestGuildLog();
        MessageHandler.OnLogicQueryGuildInfo();
        MessageHandler.OnLogicQueryGuildMember();
        RefreshGuildInfoPart();
        RefreshBuildsPart();
        RefreshGuildIcon(Role?.curGuildFlag ?? 0);
        Write("Tex_EnterUnion", Local(GameSceneManager.IsStationScene() ? "438" : "437"));
    }

    // What it is

    void RefreshGuildInfoPart()
    {
        if (Role is not { guildInfo: { } info } role)
        {
            unionPanel.Alive()?.HideSelf();
            return;
        }
        // The button befriends the captain, so it is hidden when the captain is the player or has
        // no name.
        Show("Btn_Tips2", info.captainName != role.Name && info.captainName is { Length: > 0 });
        Write("Tex_UnionNameValue", info.guildName ?? "");
        Write("Tex_UnionLevelValue", info.level.ToString());
        Write("Tex_MemberNumValue", $"{info.num}/{info.maxNum}");
        Write("Tex_CDRNameValue", info.captainName ?? "");
        Write("Tex_FanRongValue", info.guildProsperity.ToString());
        Write("Tex_NoticeValue", info.Announcement.Length > 0 ? info.Announcement : Local("102"));
        RefreshCapital();
    }

    /// <summary>
    /// Takes the role and its guildInfo for granted, so callers check both first:
    /// RefreshGuildInfoPart returns early without them, OnGuildBuildInfoChange tests them itself.
    /// </summary>
    void RefreshCapital() => Write("Tex_CapitalValue", $"{Role!.guildInfo!.guildCapital}/{Role.MostGuildFunds}");

    void OnGuildBuildInfoChange(Args? args)
    {
        RefreshBuildsPart();
        if (Role is { guildInfo: not null })
            RefreshCapital();
    }

    void RefreshBuildsPart()
    {
        foreach (var (label, building) in Buildings)
            Write(label, Local("49", Role?.GetBuildLevel(building) ?? 0));
        // Level 0, also used when there is no role, is raised to 1 to find a template, so levels 0
        // and 1 share a picture while level 3 looks up its own. Without a template or an icon name
        // the former picture stays.
        if (GuildBuildingLevelUpConfigData.GetTpl((int)BUILD_BUILDING_TYPE_MAIN_HOUSE, Math.Max(1, Role?.GetBuildLevel(BUILD_BUILDING_TYPE_MAIN_HOUSE) ?? 0))?.BuildIcon is { Length: > 0 } picture)
            BindRawImage(Child<UIRawImage>("House"), picture, bSetNativeSize: false);
    }

    void OnGuildFlagChanged(Args? args)
    {
        if (args is [int flag])
            RefreshGuildIcon(flag);
    }

    void RefreshGuildIcon(int flag) => BindIcon(Child<UIImage>("Img_UnionIcon"), CRoleObject.GetGuildIcon(flag));

    void OnGuildMemberList(Args? args)
    {
        if (args is not [ValueList reply, int start])
            return;
        // The count of members in this answer is at start + 2, and their data begin at start + 3.
        // Whoever is not online is taken out, so later answers correct earlier ones: A and B
        // online, then B offline, leaves 1.
        foreach (var member in GuildMemberUnit.ReadAll(reply, start + 3, reply.GetInt32(start + 2, 0)))
            _ = member.online == 1 ? _present.Add(member.name) : _present.Remove(member.name);
        Write("Tex_OnlineMember", Local("172", _present.Count));
    }

    void OnGuildNoticeModify(Args? args)
    {
        // A first number of 1 means that the notice was changed; on anything else the page stays
        // as it is.
        if (args is not [ValueList reply, int at] || reply.GetInt32(at, 0) != 1)
            return;
        RefreshGuildInfoPart();
        MessageHandler.OnLogicRequestGuildNum(Role?.mstrGuildName ?? "");
    }

    // What the player may do

    void OnPositionChange(IGameSceneObject? obj)
    {
        foreach (var (button, right) in Rights)
            Show(button, CRoleObject.GetGuildRight(right));
    }

    void EnterOrLeaveHall()
    {
        // OnOpen picks the button's text by the same test, so the two must change together.
        // Leaving keeps the window open, entering hides it.
        if (GameSceneManager.IsStationScene())
            MessageHandler.OnLogicLeaveGuildStation();
        else
        {
            Role?.OnClickEnterStationBtn((int)GuildActivityMode.NULL);
            unionPanel.Alive()?.HideSelf();
        }
    }

    // What has happened

    void OnGuildLog(Args? args)
    {
        if (args is not [List<GuildLogUnit> log])
            return;
        logArr = log;
        // A new log keeps the kind the player is looking at, and falls back on ALL when none was
        // drawn. Setting None next gets past the early return in OnClickLogType, which would
        // otherwise leave the old lines on screen.
        var shown = curLogType == GuildLogType.None ? GuildLogType.ALL : curLogType;
        curLogType = GuildLogType.None;
        OnClickLogType(shown);
    }

    void OnClickLogType(GuildLogType type)
    {
        if (type == curLogType)
            return;
        curLogType = type;
        curListLog.Clear();
        curListLog.AddRange(logArr.Where(line => type == GuildLogType.ALL || line.type == type));
        Show("Img_Empty", curListLog.Count == 0);
        Child<LoopList>("UILoopVerticalScroll").Show(curListLog, ShowLine);
    }

    static void ShowLine(UICommonBind row, GuildLogUnit line)
    {
        CRoleObject.ParseLogUnit(line, out var time, out var text);
        row.Write("Tex_NewsTimes", time);
        row.Write("Tex_NewsContent", text);
    }
}
