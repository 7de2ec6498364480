/*
 * Draws one cell of a recipe and works out whether it has what it needs. OnOpen clears what the
 * last opening left, stores the new parameter, sets the waiting, locked and affordable states, and
 * calls Show only where there is an item to show. Whoever owns the cell must open it before
 * reading affordable, and hears of clicks through onClick.
 */
namespace Vela.Client;

/// <summary>What a <see cref="MuhonComposeItem"/> stands for: the thing that a recipe takes, what it makes, or a muhon that goes into it.</summary>
public enum MuhonComposeType { Capital, Out, ComposeItem }

public sealed class MuhonComposeParam
{
    public delegate void ClickCallBack(MuhonComposeItem cell, string itemID);

    public MuhonComposeType composeType;
    /// <summary>Empty where the recipe needs nothing.</summary>
    public string itemID = "";
    public int num;
    public bool isLock;
    /// <summary>The muhon of the bag that was chosen.</summary>
    public PackDataViewMuhonItem? packItem;
    public ClickCallBack? onClick;
}

/// <summary>A cell of a recipe. It opens with a <see cref="MuhonComposeParam"/>.</summary>
public sealed class MuhonComposeItem : SubPanelLogic
{
    const string Few = "FF0000FF", Enough = "00FF00FF";

    Text ItemName = null!;
    Button LinkBG = null!;
    SceneObject Bind = null!, ItemPoint = null!;
    NormalItem? item;
    MuhonComposeParam data = new();

    /// <summary>It has what it needs, or needs nothing.</summary>
    public bool affordable { get; private set; }

    public override void OnInit()
    {
        (ItemName, LinkBG, Bind, ItemPoint) = (Child<Text>("ItemName"), Child<Button>("LinkBG"), Child("Bind"), Child("ItemPoint"));
        BindButton(LinkBG, Choose);
    }

    void Choose() => data.onClick?.Invoke(this, data.itemID);

    public override void OnOpen(Args? args)
    {
        if (args is not [MuhonComposeParam given, ..])
            return;
        // A cell is opened again at each refresh, so the item of the last opening goes back first;
        // Show would otherwise overwrite the only reference to it.
        GiveBack();
        data = given;
        ItemName.text = "";
        // An unlocked material that names an item but has no muhon chosen yet; the button is shown
        // in this state alone.
        var waits = !data.isLock && data.composeType == MuhonComposeType.ComposeItem && data.itemID.Length > 0 && data.packItem is null;
        LinkBG.sceneObject.SetActive(waits);
        Bind.SetActive(data.isLock);
        // An unlocked Capital cell is false here until Show has counted the bag. A locked cell
        // passes, so the unused second cell of a recipe with one material doesn't hold it up.
        affordable = data.isLock || data.composeType == MuhonComposeType.ComposeItem && !waits;
        var isInSight = !data.isLock || data.composeType == MuhonComposeType.Out; // a later recipe tells what it will make
        if (isInSight && data.itemID.Length > 0 && UtilsItem.GetItemInfo(data.itemID, 0) is { } info)
            Show(info);
    }

    void Show(ItemInfo info)
    {
        item = UIManager.LoadNormalItem();
        item.Alive()?.transform.AttachTo(ItemPoint.transform);
        // A chosen muhon shows its own level, the result shows 1, and whatever else shows 0.
        var shown = new NormalItem.NormalItemParam { itemInfo = info, lv = data.packItem?.level ?? (data.composeType == MuhonComposeType.Out ? 1 : 0) };
        switch (data.composeType)
        {
            case MuhonComposeType.ComposeItem:
                shown.bGray = data.packItem is null;
                shown.btnAction = Choose;
                ItemName.text = data.packItem is null ? Count(0, 1) : UtilsItem.GetColorName(info);
                break;
            case MuhonComposeType.Out:
                shown.showTip = true;
                ItemName.text = UtilsItem.GetColorName(info);
                break;
            case MuhonComposeType.Capital:
                var has = Role?.GetItemCountByItemId(data.itemID) ?? 0;
                // Exactly enough will do: with 5 needed, 5 passes and 4 doesn't. Without a role
                // the count is 0.
                affordable = has >= data.num;
                shown.btnAction = () => Instance.Get<ShowTip>()!.ShowItemTip(info, ShowTip.OpenType.None);
                ItemName.text = Count(has, data.num);
                break;
        }
        item.Alive()?.Open([shown]);
    }

    /// <summary>
    /// Colours only the number owned: 3 of 5 gives a red 3 and then "/5", while 5 of 5 gives a
    /// green 5.
    /// </summary>
    static string Count(int has, int needs) => $"<color=#{(has < needs ? Few : Enough)}>{has}</color>/{needs}";

    void GiveBack()
    {
        UIManager.RecycleNormalItem(item);
        // Forgotten at once, so that leaving after an opening that showed nothing doesn't hand the
        // same item back twice.
        item = null;
    }

    protected override void OnLeave() => GiveBack();
}
