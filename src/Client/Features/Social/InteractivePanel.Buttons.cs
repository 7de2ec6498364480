/*
 * Makes the buttons for the menu about a player. ButtonsFor gathers those that suit the role's
 * state at that moment, and other menus can take single ones from the methods below it. Ordinary
 * buttons come from Button, which acts and then hides the menu. Those for supervision come from
 * Supervise, which asks first; OnOpen adds them by itself through SupervisionOf, whatever list the
 * caller brought.
 */
namespace Vela.Client;

public sealed partial class InteractivePanel // buttons that several menus offer
{
    /// <summary>All that can be done with somebody whom the role meets, in the order of the menu. The dead can only look.</summary>
    /// <param name="guild">Of the other one; empty for none.</param>
    public static List<SystemBtnItem> ButtonsFor(string name, string guild)
    {
        List<SystemBtnItem> buttons = [GetLookRoleBtn(name)];
        // Also true when there is no role at all, so below this line a living role is certain.
        if (Role is not { IsDead: false } role)
            return buttons;
        if (role.IsInBlackList(name))
            return [.. buttons, GetRemoveBlackListBtn(name)]; // all else begins with listening
        buttons.Add(GetFriendBtn(name));
        // Somebody whom QueryMemByName finds gets no button for the team.
        if (role.QueryMemByName(name) is null)
            buttons.Add(GetInviteTeamBtn(name));
        AddDuelButton(buttons, name);
        AddGuildButtons(buttons, name, guild);
        buttons.Add(GetBlackListBtn(name));
        buttons.Add(GetGiftBtn(name));
        return buttons;
    }

    /// <summary>To invite somebody into the role's guild, or to apply to the other one's.</summary>
    internal static void AddGuildButtons(List<SystemBtnItem> buttons, string name, string guild)
    {
        // Asked without a tip, since this runs while the menu is put together and not when a
        // button is pressed.
        if (Role is not { } role || !role.CheckFuncActivity(CRoleObject.AFMFunction.AFM_GUILD_FUNCTION, showTip: false))
            return;
        // A member without the right to ratify gets neither button. The invitation is added
        // without a look at the other one's guild, because GenerateButtons drops it once the
        // server's answer names one.
        if (role.IsJionGuild() && CRoleObject.GetGuildRight(GuildPriv.GUILD_PRIV_RATIFY))
            buttons.Add(GetInviteGuildBtn(name));
        else if (!role.IsJionGuild() && guild.Length > 0)
            buttons.Add(GetApplyGuildBtn(guild));
    }

    public static SystemBtnItem GetLookRoleBtn(string roleName) => Button("LookRole", _ => ThirdRolePanel.Show(roleName));

    /// <summary>To make friends or, for friends, to end it.</summary>
    internal static SystemBtnItem GetFriendBtn(string name) => Role?.IsInFriendList(name) == true ? GetRemoveFriendBtn(name) : GetAddFriendBtn();

    /// <summary>
    /// Needs no name, unlike its neighbours: the id for the chat note and the name both come from
    /// the player who is passed in at the press.
    /// </summary>
    public static SystemBtnItem GetAddFriendBtn() => Button("AddFriend", static player =>
    {
        ChatModule.AddPrivateToLocal(new() { uid = player.id, text = Local("FriendTip1", player.name), specialType = MessageDefine.PrivateChatType.Note }, bSend: true);
        MessageHandler.OnLogicAddFriend(player.name);
    });

    public static SystemBtnItem GetRemoveFriendBtn(string roleName) => Button("RemoveFriend", _ => MessageHandler.OnLogicDeleteFriend(roleName));
    /// <summary>Whoever has a team is asked to take the role along.</summary>
    public static SystemBtnItem GetInviteTeamBtn(string roleName) => Role is { teamID: 0 } && ObjectManager.playerObjects.GetValueOrDefault(roleName) is { teamID: not 0 }
        ? Button("AskIntoTeam", _ => MessageHandler.OnLogicTeamApply(roleName))
        : Button("InviteTeam", _ => MessageHandler.OnLogicTeamInvite(roleName));
    /// <summary>
    /// GenerateButtons recognises this button by its label, the text of "InviteGuild", so the key
    /// has to be the same in both places.
    /// </summary>
    public static SystemBtnItem GetInviteGuildBtn(string roleName) => Button("InviteGuild", _ => MessageHandler.OnLogicInviteGuild(roleName));
    public static SystemBtnItem GetApplyGuildBtn(string guildName) => Button("ApplyGuild", _ => MessageHandler.OnLogicApplyGuildByName(guildName));
    public static SystemBtnItem GetBlackListBtn(string roleName) => Button("BlackList", _ => MessageHandler.OnLogicAddBlackList(roleName));
    public static SystemBtnItem GetRemoveBlackListBtn(string roleName) => Button("RemoveBlackList", _ => MessageHandler.OnLogicRemoveBlackList(roleName));
    public static SystemBtnItem GetRemoveSwornBtn(string roleName) => Button("RemoveSworn", _ => MessageHandler.OnLogicRemoveSworn(roleName));

    /// <summary>Offers the first gift that the role has. Without any, the player hears where to get one.</summary>
    public static SystemBtnItem GetGiftBtn(string roleName) => Button("FriendGift", _ =>
    {
        // Covers a missing table as well as an empty one. The press then does nothing but hide the
        // menu.
        if (TemplateManager.GetTemplateData<FriendGiftData>()?.GetAll() is not [var first, ..] gifts)
            return;
        // The order of the table decides which gift comes first. Without a role the count is null,
        // which isn't above 0, so no gift is found.
        var owned = Array.Find(gifts, static gift => Role?.GetItemCountByItemId(gift.id.ToString()) > 0);
        if (owned is null)
            Role?.HaveEnoughItem(first.id.ToString(), 1, jumpTo: true);
        else
            UIManager.CreatePanel<GiftPanel>(true, [UtilsItem.GetItemInfo(owned.id.ToString(), 0), roleName]);
    });

    /// <summary>
    /// The label is looked up when the button is made, the action runs at the press. The menu is
    /// hidden after the action, so an exception in the action would leave it open.
    /// </summary>
    static SystemBtnItem Button(string key, Action<FriendRecordItem> action) => new(GetString(key, StringType.Null), player =>
    {
        action(player);
        HideMenu();
    });

    // For those who keep order

    /// <summary>What somebody with these rights may do: 1 to silence others, 2 to lock them out, 3 for both.</summary>
    static List<SystemBtnItem> SupervisionOf(string name, int rights)
    {
        // Bits that are tested one by one: 1 gives four times and a removal, so five buttons, 3
        // gives ten, and 0 gives an empty list, for which GenerateButtons hides the whole block.
        const int silence = 1, lockOut = 2;
        // Each word becomes part of a text key and of a constant's name: "Day" leads to
        // "NoSpeakDay" and "NoSpeakDayTime", and likewise to "NoLoginDay" and "NoLoginDayTime". A
        // further word needs all four.
        string[] times = ["Day", "Week", "Month", "Year"];
        static int Seconds(string constant) => GameConfigManager.GetIntVal(constant);
        return
        [
            .. (rights & silence) == 0 ? [] : times.Select(time => NoSpeak(name, $"NoSpeak{time}", Seconds($"NoSpeak{time}Time"))).Append(RemoveNoSpeak(name)),
            .. (rights & lockOut) == 0 ? [] : times.Select(time => FrozenLogin(name, $"NoLogin{time}", Seconds($"NoLogin{time}Time"))).Append(RemoveFrozenLogin(name, 0)),
        ];
    }

    /// <summary>
    /// The first argument of OnNoSpeak and OnFrozenPlayer. Begins belongs with AskToBegin and Ends
    /// with AskToEnd; mixed up, the player would agree to one thing and cause the other.
    /// </summary>
    const int Begins = 0, Ends = 1;
    const string AskToBegin = "865", AskToEnd = "866";

    public static SystemBtnItem NoSpeak(string roleName, string key, int time) => Supervise(key, AskToBegin, roleName, () => MessageHandler.OnNoSpeak(Begins, roleName, time));
    public static SystemBtnItem RemoveNoSpeak(string roleName) => Supervise("RemoveBan", AskToEnd, roleName, () => MessageHandler.OnNoSpeak(Ends, roleName, 0));
    public static SystemBtnItem FrozenLogin(string roleName, string key, int time) => Supervise(key, AskToBegin, roleName, () => MessageHandler.OnFrozenPlayer(Begins, roleName, time));
    public static SystemBtnItem RemoveFrozenLogin(string roleName, int time) => Supervise("RemoveSeal", AskToEnd, roleName, () => MessageHandler.OnFrozenPlayer(Ends, roleName, time));

    /// <summary>
    /// Doesn't use Button, which would hide the menu at the press. Here the press only brings up
    /// the question, and the menu stays until the box calls back; then the action runs before the
    /// menu is hidden.
    /// </summary>
    static SystemBtnItem Supervise(string key, string question, string roleName, Action sure)
    {
        // Serves twice, as the button's text and inside the question, so the player reads the same
        // words in both.
        var label = GetString(key, StringType.Null);
        return new(label, _ => SystemPrompt.ShowMsgBox("47", Local(question, label, roleName), PromptType.Style.CANCEL_OK, _ =>
        {
            sure();
            HideMenu();
        }));
    }
}
