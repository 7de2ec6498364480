/*
 * Shows the camp's gifts in one of two ways, chosen by the first argument: a list of which one can
 * be sent, or the single gift that the role may take. OnOpen and OnRefresh both lead to the same
 * rebuilding, which starts with Clear. Rows and item cells are borrowed, kept in two collections
 * and given back by Clear, also on leaving. The chosen toggle writes curType, which Send reads.
 */
namespace Vela.Client;

/// <summary>A gift for the whole camp: the role chooses one to send, or takes its share. Opened with a <see cref="CampGiftCategory"/>, who gives it, and its kind.</summary>
public sealed class CampRewardPanel : PanelLogic
{
    const string RowPool = "Prefab_CampAwardItem";

    /// <summary>
    /// Cells by the ID of their gift, kept so that Clear can give them back.
    /// </summary>
    readonly Dictionary<int, NormalItem> curNormalItemList = [];
    readonly List<SceneObject> _rows = [];
    int curType = 1;

    static CampGiftTpl[] Gifts => TemplateManager.GetTemplateData<CampGiftData>()?.GetAll() ?? [];

    Transform Content => ChildAt<UIRect>("Root/Scroll View/Viewport/Content");

    public override void OnInit()
    {
        base.OnInit();
        BindButton(ChildAt<Button>("Root/BtnReceive"), () =>
        {
            MessageHandler.OnLogicAcceptCampGift();
            HideSelf();
        });
        BindButton(ChildAt<Button>("Root/BtnSend"), Send);
        BindButton(ChildAt<Button>("Root/BtnWait"), HideSelf);
        BindButton(ChildAt<Button>("CancelBtn"), HideSelf, ButtonAniType.none);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        OnRefresh(showParams);
    }

    public override void OnRefresh(Args? showParams)
    {
        // Runs before the arguments are checked, so arguments that don't fit leave an empty list
        // and not the old one.
        Clear();
        if (showParams is not [int mode, string giver, int type, ..])
            return;
        var (isGiving, isTaking) = (mode == (int)CampGiftCategory.CAMP_GIFT_CATEGORY_GIVE, mode == (int)CampGiftCategory.CAMP_GIFT_CATEGORY_ACCEPT);
        WriteAt("Root/PanelTitle", Local($"CampRewardPanel_Title{mode}"));
        ChildAt("Root/BtnSend").SetActive(isGiving);
        ChildAt("Root/BtnWait").SetActive(isGiving);
        ChildAt("Root/BtnReceive").SetActive(isTaking);
        // With any other mode the three buttons are hidden and no gift is shown.
        if (isGiving)
            ShowChoice();
        else if (isTaking)
            ShowGift(giver, type);
    }

    protected override void OnLeave() => Clear();

    void ShowChoice()
    {
        WriteAt("Root/Desc", Local("CampRewardPanel_Desc0"));
        foreach (var gift in Gifts)
        {
            if (AssetManager.Spawn(RowPool, ChildAt("Root/BaseItem")) is not { } row)
                return;
            _rows.Add(row);
            var item = UtilsItem.GetItemInfo(gift.FirstItem, 0);
            row.FindChild<Text>("Name")!.text = UtilsItem.GetColorName(item);
            row.FindChild<Text>("Has")!.text = Local("CampRewardPanel_Has", Role?.GetItemCountByItemId(gift.FirstItem) ?? 0);
            row.transform.AttachTo(Content);
            row.SetActive(true);
            var toggle = row.FindChild<UIToggle>("Toggle")!;
            // Outside the group and without notice, so resetting a used row neither disturbs the
            // other toggles nor changes curType.
            toggle.group = null;
            toggle.SetIsOnSilently(false); // it may have been the chosen one before
            BindUIToggle(toggle, on =>
            {
                // Only switching on counts, so it doesn't matter in which order the group switches
                // the old toggle off and the new one on.
                if (on)
                    curType = gift.ID;
            });
            toggle.group = Content.Get<UIToggleGroup>();
            // Only the first row starts chosen. The handler is bound by now, so curType can follow
            // it.
            toggle.Set(_rows.Count == 1);
            // The name is left empty because the row has its own text for it.
            Show(gift.ID, item, row.transform, "");
        }
    }

    void ShowGift(string giver, int type)
    {
        WriteAt("Root/Desc", Local("CampRewardPanel_Desc1", giver));
        // With an unknown kind or item, only the line about the giver appears.
        if (Array.Find(Gifts, gift => gift.ID == type) is { } gift && UtilsItem.GetItemInfo(gift.FirstItem, 0) is { } item)
            Show(type, item, Content, UtilsItem.GetColorName(item));
    }

    void Show(int type, ItemInfo? item, Transform place, string name)
    {
        if (UIManager.CreateNormalItem(item, 0, name: name, tip: true) is not { } cell)
            return;
        cell.transform.AttachTo(place);
        curNormalItemList[type] = cell;
    }

    void Send()
    {
        MessageHandler.OnLogicSendCampGift(curType);
        HideSelf();
    }

    void Clear()
    {
        // Cells go back before the rows, because in the list they hang inside them and would
        // otherwise go into the pool along with the row.
        foreach (var cell in curNormalItemList.Values)
            UIManager.RecycleNormalItem(cell);
        curNormalItemList.Clear();
        foreach (var row in _rows)
            AssetManager.Despawn(row);
        _rows.Clear();
    }
}
