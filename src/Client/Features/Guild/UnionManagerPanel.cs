/*
 * Shows a card for each thing the role's position lets it change, and edits the titles of the
 * guild's positions. The cards follow the position property while the page is open. The buttons
 * open other panels or work the title editor, whose texts go through WhyNot before they are sent.
 * MayLead is static because UnionPanel needs the answer before this page exists.
 */
using static Vela.Client.GuildPriv;

namespace Vela.Client;

/// <summary>What those do who lead: buildings, titles, and what a guild changes once a year.</summary>
public sealed class UnionManagerPanel : SubPanelLogic
{
    /// <summary>Titles by <see cref="GuildPosition"/>.</summary>
    static readonly string[] TitleInputs = ["UIInputField", "UIInputField1", "UIInputField2", "UIInputField3", "UIInputField4"];

    /// <summary>What a guild changes once a year.</summary>
    static readonly (string Card, GuildPriv Right)[] Seldom = [("Name", GUILD_PRIV_CHANGE_NAME), ("Flag", GUILD_PRIV_CHANGE_DECLARATION), ("Declaration", GUILD_PRIV_CHANGE_DECLARATION)];

    public UnionPanel? unionPanel { get; set; }

    /// <summary>Whether there is anything here for the role.</summary>
    internal static bool MayLead =>
        CRoleObject.GetGuildRight(GUILD_PRIV_BUILDING_LEVEL_UP) || CRoleObject.GetGuildRight(GUILD_PRIV_EDIT_POSITION) || Array.Exists(Seldom, static card => CRoleObject.GetGuildRight(card.Right));

    public override void OnInit()
    {
        base.OnInit();
        BindEntry(Child<Button>("Btn_UpBuildLevel"), "UnionArchitecturePanel");
        BindButton(Child<Button>("Btn__ChangeTitle"), ShowEditPosition);
        BindButton(Child<Button>("Btn_Save"), OnClickSaveEditPositionBtn);
        BindButton(Child<Button>("CloseBtn"), HideEditPostion);
        BindButton(Child<Button>("BtnReName"), static () => UIManager.CreatePanel<ChangeNamePanel>(true, [1]));
        BindButton(Child<Button>("Btn_Flag"), static () => UIManager.CreatePanel<UnionChangeFlagPanel>());
        // False makes the shared editor open on the declaration; true would open it on the notice.
        BindButton(Child<Button>("Btn_AmendManifesto"), () => unionPanel.Alive()?.OpenSubUI(UnionPanel.SubUIType.ModiNotice, [false]));
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (Role is { } role)
            Listeners.Add(role, "GuildPosition", OnPositionChange, now: true);
    }

    void OnPositionChange(Core.IGameSceneObject? obj)
    {
        // The right alone is not enough here: the button leads to that panel, so its entry in
        // UiPanelData must exist, too.
        Show("Ima_UpBuildLevelBg", CRoleObject.GetGuildRight(GUILD_PRIV_BUILDING_LEVEL_UP) && UiPanelData.GetTpl("UnionArchitecturePanel") is not null);
        Show("Img_ChangeTitle", CRoleObject.GetGuildRight(GUILD_PRIV_EDIT_POSITION));
        foreach (var (card, right) in Seldom)
            Show(card, CRoleObject.GetGuildRight(right));
    }

    /// <summary>
    /// Titles typed but not saved are dropped, as ShowEditPosition fills the fields from guildInfo
    /// each time.
    /// </summary>
    protected override void OnLeave() => HideEditPostion();

    // Titles

    void ShowEditPosition()
    {
        if (Role?.guildInfo?.positionNickName is not { } titles)
            return;
        Show("ChangeTitle", true);
        // An input's index is the number of its position, so the titles need an entry for every
        // input. Where a title is empty, the placeholder shows through with the position's text
        // from GetString.
        foreach (var (position, input) in TitleInputs.Index())
        {
            Child<UIInputField>(input).text = titles[position];
            Child<UIInputField>(input).sceneObject.FindChild<Text>("Placeholder")!.text = GetString(position, StringType.GuildPosition);
        }
    }

    void OnClickSaveEditPositionBtn()
    {
        var titles = TitleInputs.Select(input => Child<UIInputField>(input).text).ToArray();
        // Filtered words are looked for first, then equal titles, where empty ones may repeat:
        // "A", "", "", "B", "A" gives 272, while "A", "", "", "B", "C" passes. A fault leaves the
        // editor open with the typed texts.
        if (WhyNot(titles) is { } fault)
        {
            SystemText.ShowNoneSystemText(fault, 2);
            return;
        }
        MessageHandler.OnLogicEditPosition(titles);
        // Kept locally without waiting for an answer, so the editor shows the new titles when it
        // is opened again.
        if (Role?.guildInfo is { } info)
            info.positionNickName = titles;
        HideEditPostion();
    }

    /// <summary>The text that says why titles can't be so; none when they can.</summary>
    static string? WhyNot(string[] titles) =>
        Array.Exists(titles, FilterManager.IsContainFilterWords) ? "430"
        : titles.Where(static title => title.Length > 0).GroupBy(static title => title).Any(static same => same.Count() > 1) ? "272" : null;

    void HideEditPostion() => Show("ChangeTitle", false);
}
