/*
 * Fills the tip's list of ways to get an item and lets the player follow one. OnInitLink binds the
 * button that folds the list, OnOpenLink spawns a line for each known way, and ShowWay fills it.
 * OnCloseLink has to run before the next OnOpenLink, which only adds lines.
 */
namespace Vela.Client;

public partial class ItemTipsPanel // where the item can be found
{
    const string RowPool = "Prefab_LinkBaseItem";
    const int GuildFunction = 8, SideText = 2;
    const string NoGuild = "589";

    SceneObject sourceItem = null!, linkPart = null!;
    ScrollView scrollRect = null!;
    readonly List<SceneObject> linkObjList = [];

    void OnInitLink()
    {
        (sourceItem, linkPart, scrollRect) = (Child("ItemSource"), Child("Img_ItemSource"), Child<ScrollView>("UILoopVerticalScroll"));
        BindButton(btnLink, () => linkPart.SetActive(!linkPart.activeSelf));
    }

    /// <summary>Lists the ways to an item, with a button for each that leads somewhere.</summary>
    public void OnOpenLink(ItemInfo? itemInfo)
    {
        // Empty entries are dropped, so "a,,b" gives two ways. No item or an empty GetWay gives
        // none, which hides both the list and its button.
        var ways = itemInfo?.GetWay.Split(',', StringSplitOptions.RemoveEmptyEntries) ?? [];
        linkPart.SetActive(ways.Length > 0);
        btnLink.sceneObject.SetActive(ways.Length > 0);
        foreach (var way in ways)
            if (TemplateManager.GetTemplateData<FuncRecData>()?.GetTemplate(way) is { } row && AssetManager.Spawn(RowPool, sourceItem) is { } line)
            {
                linkObjList.Add(line);
                line.transform.AttachTo(scrollRect.content!);
                line.SetActive(true);
                ShowWay(line.Get<UICommonBind>()!, row, itemInfo!);
            }
    }

    void ShowWay(UICommonBind line, FuncRecTpl row, ItemInfo itemInfo)
    {
        // Only a plain false closes a way; without a role the result is null and the way counts as
        // open.
        var (isOpen, function) = (ObjectManager.mRole?.IsWayOpen(row) != false, row.GetActivateFunctionTpl());
        var (go, tip) = (line.Get<Button>("Btn_Go1")!, line.Get<Text>("Tip")!);
        line.Write("Tex_ItemSourceInfo1", GetString(row.ID, StringType.GetWay));
        // An open way with no UIPanel shows neither button nor tip, just its text.
        go.sceneObject.SetActive(isOpen && row.UIPanel.Length > 0);
        tip.sceneObject.SetActive(!isOpen);
        tip.text = function?.GetCondition() ?? "";
        BindIcon(line.Get<UIImage>("Image"), row.SpriteName);
        BindButton(go, () =>
        {
            // Checked at the click, so a guild joined while the tip is open counts. Having no role
            // is treated like having no guild.
            if (function?.FuncType == GuildFunction && ObjectManager.mRole is not { mstrGuildName.Length: > 0 })
            {
                SystemText.ShowNoneSystemText(Local(NoGuild), SideText);
                return;
            }
            ObjectManager.mRole?.GoToEvent(row, [itemInfo.strID]);
            HideSelf();
        });
    }

    public void OnCloseLink()
    {
        foreach (var line in linkObjList)
            AssetManager.Despawn(line);
        linkObjList.Clear();
    }
}
