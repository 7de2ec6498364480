/*
 * Handles the menu of one member, the server's answers to what is done there, and leaving the
 * guild. A click on a row reaches SetCurIndex, which remembers the member by name; each menu
 * button looks that name up again before it acts. Removal, handing over and leaving ask for
 * confirmation first. The list changes when the server has answered, not when the request is sent,
 * and a refused removal or appointment makes the panel ask for all members again.
 */
using static Vela.Client.GuildPriv;
using static Vela.Client.PromptType;

namespace Vela.Client;

public sealed partial class UnionMemberPanel // what can be done with a member, and how one leaves
{
    static readonly (string Button, GuildPosition Position)[] Appointments =
        [("Btn_ViceChairman", GuildPosition.VICE_MASTER), ("Btn_Elder", GuildPosition.ELDERS), ("Btn_Elite", GuildPosition.ELITE), ("Btn_Member", GuildPosition.GUILDER)];

    /// <summary>Whose menu is open or asked for. Rows move, so it is the name that counts.</summary>
    string _chosen = "";
    /// <summary>To whom the player would write before the server has told who that is.</summary>
    string _writesTo = "";

    /// <summary>
    /// Looked up afresh on each use, because answers replace the member objects and clear the list.
    /// Null when nobody is chosen or the chosen one is no longer listed.
    /// </summary>
    GuildMemberUnit? Chosen => orgMemberList.Find(member => member.name == _chosen);

    void InitMenu()
    {
        BindButton(Child<Button>("Button"), OnClickImpeachBtn, coolTime: 1);
        BindButton(Child<Button>("Img_InteractBack"), HideOperatePanel, ButtonAniType.none);
        BindForChosen("Btn_Equip", static member => ThirdRolePanel.Show(member.name));
        BindForChosen("Btn_Friend", static member => MessageHandler.OnLogicAddFriend(member.name));
        BindForChosen("Btn_Message", member =>
        {
            // The chat needs the player's id, which the search begun in SetCurIndex may not have
            // brought yet. The name then waits in _writesTo until OnFound can open the chat.
            if (!OpenChat(member.name))
                _writesTo = member.name;
        });
        BindForChosen("Btn_Appoint", ShowAppointments);
        BindForChosen("Btn_KickOut", SendAway);
        BindForChosen("Btn_MakeOver", HandOver);
        foreach (var (button, position) in Appointments)
            BindForChosen(button, member => MessageHandler.OnLogicUpJobGuildMember(new(member.name), (int)position));
    }

    /// <summary>
    /// The member is found at the click, not at binding, so one binding in OnInit serves whoever is
    /// chosen later. A click does nothing once that member is gone.
    /// </summary>
    void BindForChosen(string button, Action<GuildMemberUnit> action) => BindButton(Child<Button>(button), () =>
    {
        if (Chosen is { } member)
            action(member);
    });

    public void HideOperatePanel()
    {
        Show("Img_AppointBg", false);
        // Closing the menu also gives up a chat that still waits for its id, so it can't open
        // later by surprise.
        Show("Img_InteractBack", false);
        (_chosen, _writesTo) = ("", "");
    }

    /// <summary>Opens the menu of a member.</summary>
    public void SetCurIndex(int index)
    {
        // The index fits because ShowSorted puts orgMemberList into the same order as the rows.
        // While the list is asked for anew it is empty although the rows still stand; a click then
        // chooses nobody, and ShowOperatePanel returns.
        _chosen = orgMemberList.ElementAtOrDefault(index)?.name ?? "";
        if (_chosen.Length > 0 && Role?.searchPlayerInfoDic.ContainsKey(_chosen) == false)
            MessageHandler.OnLogicSearchPlayer(_chosen, MessageDefine.QUERY_DATA_TYPE.QUERY_DATA_TYPE_BASE, bNow: true); // to write to
        ShowOperatePanel();
    }

    /// <summary>False while nobody has told who that is.</summary>
    static bool OpenChat(string player)
    {
        if (Role?.searchPlayerInfoDic.GetValueOrDefault(player) is not { } known)
            return false;
        ChatModule.OpenChatForPrivate(player, known.id);
        return true;
    }

    /// <summary>Others search, too.</summary>
    void OnFound(Args? args)
    {
        // The answer may belong to another search, so the name waits until its own entry is there.
        if (_writesTo.Length > 0 && OpenChat(_writesTo))
            _writesTo = "";
    }

    void ShowOperatePanel()
    {
        if (Chosen is not { } member || Role is not { } role)
            return;
        Show("Img_InteractBack", true);
        Show("Img_AppointBg", false);
        // A smaller number is a higher rank: a role at 1 stands above a member at 2, but not above
        // another at 1.
        var isAbove = role.miGuildPosition < member.guildPosition;
        Enable("Btn_Appoint", isAbove && CRoleObject.GetGuildRight(GUILD_PRIV_SET_POSITION));
        Enable("Btn_KickOut", isAbove && CRoleObject.GetGuildRight(GUILD_PRIV_FIRE));
        Enable("Btn_MakeOver", CRoleObject.IsGuildMaster());
        BindPhoto(Child<UIImage>("Img_MenuHead"), member.name, member.headIcon, member.jobPosition, member.sex);
        Write("Tex_Level", member.level.ToString());
        Write("Txt_Name", member.name);
        Write("Txt_Job", UtilsProp.GetJobName(member.jobPosition, 0));
        Write("Txt_Power", member.fight.ToString());
    }

    void Enable(string button, bool isOn) => Child<Button>(button).interactable = isOn;

    void ShowAppointments(GuildMemberUnit member)
    {
        Show("Img_AppointBg", true);
        foreach (var (button, position) in Appointments)
        {
            // A position can be given when it ranks below the player's own and the member doesn't
            // hold it already: a role at 1 can give 2, but not 1.
            Enable(button, CRoleObject.GetGuildRight(GUILD_PRIV_SET_POSITION) && Role!.miGuildPosition < (int)position && member.guildPosition != (int)position);
            Child<Button>(button).sceneObject.FindChild<Text>("Text")!.text = Role!.GetPositionNickName(position);
        }
    }

    void SendAway(GuildMemberUnit member)
    {
        var most = GameConfigManager.GetIntVal("GuildFireMemberLimit");
        // Never below 0: with a limit of 5 and 7 sent away, the question shows 0 left. Without
        // guild data nobody counts as sent away.
        var left = Math.Max(most - (Role?.guildInfo?.fireCount ?? 0), 0);
        Confirm(Local("142"), Local("143", member.name, UtilTools.BuildConsumeStringTwo(left, most)), () => MessageHandler.OnLogicKickedOutGuildMember(new(member.name)));
    }

    void HandOver(GuildMemberUnit member)
    {
        // ELDERS and the ranks above it can take over; a larger number means a lower rank and gets
        // the message.
        if (member.guildPosition > (int)GuildPosition.ELDERS)
            SystemText.ShowNoneSystemText("146", 2);
        else
            Confirm(Local("144"), Local("145", member.name), () => MessageHandler.OnLogicHandOverLeader(new(member.name)));
    }

    void Confirm(string title, string question, Action action) => SystemPrompt.ShowMsgBox(title, question, Style.CANCEL_OK, _ =>
    {
        if (!IsOpened)
            return; // the player has lost the guild meanwhile
        // Runs before the menu closes; the actions carry their member with them, so clearing
        // _chosen afterwards takes nothing from them.
        action();
        HideOperatePanel();
    }, sureText: "573");

    // The server's answers

    void OnFired(Args? args)
    {
        if (args is not [ValueList reply, int at])
            return;
        if (reply.GetInt32(at, 0) != 1)
        {
            // A refusal may mean that the list here is out of date, so it is fetched again.
            AskForMembers();
            return;
        }
        var name = reply.GetWideStr(at + 1, "");
        orgMemberList.RemoveAll(member => member.name == name);
        if (Role?.guildInfo is { } info)
        {
            // Both numbers are kept in step by hand, as SendAway works out what is left from
            // fireCount and RefreshCounts shows num.
            info.num--;
            info.fireCount++;
        }
        ShowSorted();
    }

    void OnAppointed(Args? args)
    {
        if (args is not [ValueList reply, int at])
            return;
        if (reply.GetInt32(at, 0) == 1)
            Move(reply.GetWideStr(at + 1, ""), reply.GetInt32(at + 2, 0));
        else
            AskForMembers();
    }

    void OnHandedOver(Args? args)
    {
        if (args is not [ValueList reply, int at] || reply.GetInt32(at, 0) != 1)
            return;
        // The player's own row takes the position at at + 2, and the member named at at + 1
        // becomes master.
        Move(Role?.Name ?? "", reply.GetInt32(at + 2, 0));
        Move(reply.GetWideStr(at + 1, ""), (int)GuildPosition.MASTER);
    }

    void Move(string name, int position)
    {
        if (orgMemberList.Find(member => member.name == name) is { } member)
            member.guildPosition = position;
        // Draws from _shown without sorting, so the row keeps its place even if the list is sorted
        // by position. An open menu is redrawn as well, since its buttons depend on the rank just
        // changed.
        ShowRows();
        if (_chosen.Length > 0)
            ShowOperatePanel();
    }

    // Leaving

    void OnPositionChange(IGameSceneObject? obj)
    {
        var leads = CRoleObject.IsGuildMaster();
        var letsIn = CRoleObject.GetGuildRight(GUILD_PRIV_RATIFY);
        foreach (var tab in (string[])["UIToggle", "UIToggle2"]) // a tab alone leads nowhere
            Show(tab, letsIn);
        // The tabs have just been hidden, so a player who loses the right while on the applicants'
        // page could not get back alone.
        if (!letsIn && Child("UnionApplyList").activeSelf)
            tabActions[0]();
        Show("Impeach", !leads);
        DrawImpeachment();
        Write("Tex_LeaveUnion", Local(leads ? "270" : "140"));
        // Bound again at each change of position, because the click uses the value of leads
        // captured here: a master dismisses the guild, others leave it.
        BindButton(Child<Button>("Btn_LeaveUnion"), () =>
        {
            if (leads)
                Confirm(Local("270"), Local("269"), static () => MessageHandler.OnLogicRequestGuildDismiss());
            else
                Confirm(Local("140"), Local("141"), static () => MessageHandler.OnLogicLeaveGuild());
        });
    }
}
