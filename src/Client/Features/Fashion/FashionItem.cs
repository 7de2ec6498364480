/*
 * Draws one look as a cell and shows how the role stands to it: worn, owned, locked or ready to
 * unlock, of which exactly one is lit. OnOpen takes the look, OnRefresh compares it with the
 * role's record and items, and a click goes to the callback, whose owner marks the chosen cell
 * through IsChosen.
 */
namespace Vela.Client;

/// <summary>A look in the wardrobe's list.</summary>
public sealed class FashionItem : SubPanelLogic
{
    UIImage _icon = null!, _frame = null!;
    SceneObject _worn = null!, _owned = null!, _locked = null!, _payable = null!;
    Text _name = null!;
    UIToggle _toggle = null!;
    Action<FashionItem, bool>? _clicked;

    public FashionPanel.FashionInfo? Data { get; private set; }

    /// <summary>Shows whether it is the chosen one. The player's own click tells the callback.</summary>
    public bool IsChosen { set => _toggle.Set(value, sendCallback: false); }

    public override void OnInit()
    {
        (_icon, _frame, _toggle) = (Child<UIImage>("ItemPic"), Child<UIImage>("BG"), Child<UIToggle>("Toggle"));
        (_name, _worn, _owned) = (Child<Text>("Name"), Child("InUse"), Child("HaveIt"));
        (_locked, _payable) = (Child("NotHave"), Child("CanHave"));
        BindUIToggle(_toggle, isOn =>
        {
            if (isOn)
                _clicked?.Invoke(this, false);
            else
                IsChosen = true; // a second click changes nothing
        });
    }

    /// <param name="callback">Gets the cell, and whether to choose it anew if it is chosen already.</param>
    public void SetClickCallback(Action<FashionItem, bool>? callback) => _clicked = callback;

    /// <param name="args">A <see cref="FashionPanel.FashionInfo"/>.</param>
    public override void OnOpen(Args? args)
    {
        // Other arguments leave no look, and OnRefresh then only logs an error.
        Data = args is [FashionPanel.FashionInfo info, ..] ? info : null;
        OnRefresh(null);
    }

    public override void OnRefresh(Args? args)
    {
        if (Data?.tpl is not { } look || Role is not { } role)
        {
            LogHelper.Error("data not invalid.");
            return;
        }
        BindIcon(_frame, UtilsItem.GetItemFrame(look.Color));
        // A plain look has the icon of the gear worn in its place, if there is any.
        BindIcon(_icon, look.Gear is { } gear ? UtilsProp.GetItemIconPath(gear) : look.sFashionIcon);
        _name.text = GetString(look.ID, StringType.FashionName);
        var (unlocked, worn) = (role.IsFashionUnlock(look.ID), role.IsFashionEquip(look.ID, (FashionType)look.Type));
        // False when nothing unlocks the look, as the pattern doesn't match null. For "211501:2",
        // one such item leaves it locked and two make it payable.
        var payable = !unlocked && look.Unlocks is var (item, count) && role.GetItemCountByItemId(item) >= count;
        _worn.SetActive(unlocked && worn);
        _owned.SetActive(unlocked && !worn);
        _locked.SetActive(!unlocked && !payable);
        _payable.SetActive(payable);
    }

    protected override void OnLeave() => Forget();

    /// <summary>
    /// Keeps a later refresh from drawing the old look. The toggle must go off silently, because
    /// its callback answers every switching off by turning it on again.
    /// </summary>
    void Forget()
    {
        Data = null;
        IsChosen = false;
    }
}
