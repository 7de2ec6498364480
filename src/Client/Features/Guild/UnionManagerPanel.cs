using Vela.Client.Core;
using static Vela.Client.GuildPriv;
using static Vela.Client.TextManager;

namespace Vela.Client;

/// <summary>What those do who lead: buildings, titles; and what members can do when their leader is never there.</summary>
public sealed class UnionManagerPanel : SubPanelLogic
{
    const string TIMEKEY = "UnionManagerPanelTimeKey", DonateTimes = "GuildDonateTimes", Position = "GuildPosition";

    /// <summary>Titles by <see cref="GuildPosition"/>.</summary>
    static readonly string[] TitleInputs = ["UIInputField", "UIInputField1", "UIInputField2", "UIInputField3", "UIInputField4"];

    /// <summary>What a guild changes once a year.</summary>
    static readonly (string Card, GuildPriv Right)[] Seldom = [("Name", GUILD_PRIV_CHANGE_NAME), ("Flag", GUILD_PRIV_CHANGE_DECLARATION), ("Declaration", GUILD_PRIV_CHANGE_DECLARATION)];

    UICommonBind uiBind = null!;
    /// <summary>As the list of members tells it: nobody asks for another leader then.</summary>
    bool _isLeaderHere;

    public UnionPanel? unionPanel { get; set; }

    public override void OnInit()
    {
        base.OnInit();
        uiBind = sceneObject.Get<UICommonBind>()!;
        BindEntry(uiBind.Get<Button>("Btn_UpBuildLevel"), "UnionArchitecturePanel");
        BindButton(uiBind.Get<Button>("Btn__ChangeTitle"), ShowEditPosition);
        BindButton(uiBind.Get<Button>("Btn_Save"), OnClickSaveEditPositionBtn);
        BindButton(uiBind.Get<Button>("CloseBtn"), HideEditPostion);
        BindButton(uiBind.Get<Button>("Btn_Donate"), OnClickDonateBtn);
        BindButton(uiBind.Get<Button>("BtnReName"), static () => UIManager.CreatePanel<ChangeNamePanel>(true, [1]));
        BindButton(uiBind.Get<Button>("Btn_Flag"), static () => UIManager.CreatePanel<UnionChangeFlagPanel>());
        BindButton(uiBind.Get<Button>("Btn_AmendManifesto"), () => unionPanel.Alive()?.OpenSubUI(UnionPanel.SubUIType.ModiNotice, [false]));
        BindButton(uiBind.Get<Button>("Button"), OnClickImpeachBtn, coolTime: 1);
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (!IsOpened && Role is { } role)
        {
            role.guildImpeachStateInfoCallBack.AppendCalls(OnImpeachment);
            role.guildImpeachProgressCallBack.AppendCalls(OnImpeachment);
            role.guildMemberInfoCallBack.AppendCalls(OnMembers);
            BindPropManager.BindProp(role, DonateTimes, OnDonated, FirstCall: true);
            BindPropManager.BindProp(role, Position, OnPositionChange, FirstCall: true);
        }
        MessageHandler.OnLogicGuildImpeachSteta();
        MessageHandler.OnLogicQueryGuildMember();
    }

    void OnPositionChange(Core.IGameSceneObject? obj)
    {
        Child("Ima_UpBuildLevelBg").SetActive(CRoleObject.GetGuildRight(GUILD_PRIV_BUILDING_LEVEL_UP) && UiPanelData.GetTpl("UnionArchitecturePanel") is not null);
        Child("Donate").SetActive(UiPanelData.GetTpl("UnionDonatePanel") is not null);
        Child("Img_ChangeTitle").SetActive(CRoleObject.GetGuildRight(GUILD_PRIV_EDIT_POSITION));
        foreach (var (card, right) in Seldom)
            Child(card).SetActive(CRoleObject.GetGuildRight(right));
        Child("Impeach").SetActive(!CRoleObject.IsGuildMaster());
        DrawImpeachment();
    }

    protected override void OnLeave()
    {
        Role?.guildImpeachStateInfoCallBack.RemoveCalls(OnImpeachment);
        Role?.guildImpeachProgressCallBack.RemoveCalls(OnImpeachment);
        Role?.guildMemberInfoCallBack.RemoveCalls(OnMembers);
        BindPropManager.UnBindProp(Role, DonateTimes, OnDonated);
        BindPropManager.UnBindProp(Role, Position, OnPositionChange);
        HideEditPostion();
        TimerManager.Destroy(TIMEKEY);
    }

    void OnDonated(Core.IGameSceneObject? obj) => Child("Tex_DonateState").SetActive(false);

    /// <summary>Where nothing more can be given today, a higher VIP level is what helps.</summary>
    internal static void OnClickDonateBtn()
    {
        var left = (int)VipRightData.GetVipRightTimes(VipRightType.vip_guild_donate_num) - (Role?.GetGuildDonateTime() ?? 0);
        if (left > 0)
            UIManager.CreatePanel("UnionDonatePanel", true, false, []);
        else
            UIManager.CreatePanel<VipUpgradePrompt>(true, [VipRightType.vip_guild_donate_num]);
    }

    // Titles

    void ShowEditPosition()
    {
        if (Role?.guildInfo?.positionNickName is not { } titles)
            return;
        Child("ChangeTitle").SetActive(true);
        foreach (var (position, input) in TitleInputs.Index())
        {
            uiBind.Get<UIInputField>(input)!.text = titles[position];
            uiBind.Get<UIInputField>(input)!.sceneObject.FindChild<Text>("Placeholder")!.text = GetString(position, StringType.GuildPosition);
        }
    }

    void OnClickSaveEditPositionBtn()
    {
        var titles = TitleInputs.Select(input => uiBind.Get<UIInputField>(input)!.text).ToArray();
        if (WhyNot(titles) is { } fault)
        {
            SystemText.ShowNoneSystemText(fault, 2);
            return;
        }
        MessageHandler.OnLogicEditPosition(titles);
        if (Role?.guildInfo is { } info)
            info.positionNickName = titles;
        HideEditPostion();
    }

    /// <summary>The text that says why titles can't be so; none when they can.</summary>
    static string? WhyNot(string[] titles) =>
        Array.Exists(titles, FilterManager.IsContainFilterWords) ? "430"
        : titles.Where(static title => title.Length > 0).GroupBy(static title => title).Any(static same => same.Count() > 1) ? "272" : null;

    void HideEditPostion() => Child("ChangeTitle").SetActive(false);

    // Another leader

    void OnImpeachment(Args? args) => DrawImpeachment();

    /// <summary>They come in several answers, and the leader is in one of them.</summary>
    void OnMembers(Args? args)
    {
        if (args is not [ValueList reply, int start] ||
            GuildMemberUnit.ReadAll(reply, start + 3, reply.GetInt32(start + 2, 0)).FirstOrDefault(static member => member.guildPosition == (int)GuildPosition.MASTER) is not { } leader)
            return;
        _isLeaderHere = leader.online == 1;
        DrawImpeachment();
    }

    void DrawImpeachment()
    {
        if (Role?.impeachInfo is not { } info)
            return;
        var goesOn = info.state != 0;
        var left = uiBind.Get<Text>("Tex_ImpeachTimeDown")!;
        Child("Tex_ImpeachInfo").SetActive(!goesOn);
        Child("Tex_ImpeachProgress").SetActive(goesOn);
        uiBind.Get<Text>("Tex_ImpeachButton")!.text = GetString(goesOn ? "GuildVote" : "GuildImpeach", StringType.CommonLocal);
        uiBind.Get<Button>("Button")!.interactable = goesOn || !_isLeaderHere;
        left.text = goesOn ? "" : GetString("116", StringType.CommonLocal);
        TimerManager.Destroy(TIMEKEY);
        if (!goesOn)
            return;
        uiBind.Get<Text>("Tex_ImpeachProgress")!.text = GetString("117", StringType.CommonLocal, [info.impeachName, info.curNum, info.needNum]);
        if (info.surplusTime >= 1)
            TimerManager.AddTimerCount(TIMEKEY, info.surplusTime, (seconds, _) => left.text = UtilTools.ConvertCountDown(seconds));
    }

    static void OnClickImpeachBtn()
    {
        if (Role?.impeachInfo.state == 0)
            MessageHandler.OnLogicGuildImpeachStart();
        else
            MessageHandler.OnLogicGuildImpeachRespond();
    }
}
