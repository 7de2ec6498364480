/*
 * Shows the item that unlocks a look beside the number the role owns, and uses that item on
 * confirmation. OnOpen takes the look and makes sure one of the toggles is on; the toggle handlers
 * and changes in the bag all lead to Refresh, which draws the cost anew. The bag callback and the
 * cost item are held from opening until OnLeave, which releases both.
 */
namespace Vela.Client;

/// <summary>Asks what a look costs, for a while or for ever, and pays for it. Opened with its <see cref="FashionTpl"/>.</summary>
public sealed class SubFashionBuy : SubPanelLogic
{
    Transform itemsParent = null!;
    Text textItemCount = null!;
    Toggle toggleTime = null!, toggleForver = null!;
    NormalItem? costItem;
    FashionTpl? curTpl;
    CRoleObject? _role;

    /// <summary>The look is wanted for a while only.</summary>
    public bool bTime { get; private set; }

    public override void OnInit()
    {
        itemsParent = Find("Root/Items");
        textItemCount = Find("Root/ItemCount").sceneObject.Get<Text>()!;
        (toggleTime, toggleForver) = (Find("Root/TimeToggle").sceneObject.Get<Toggle>()!, Find("Root/ForverToggle").sceneObject.Get<Toggle>()!);
        BindToggle(toggleTime, OnToggleTimeValueChange);
        BindToggle(toggleForver, OnToggleForverValueChange);
        BindButton(Find("Root/CanelBtn").sceneObject.Get<Button>(), Hide);
        BindButton(sceneObject.Get<Button>(), Hide);
        BindButton(Find("ConfirmBtn").sceneObject.Get<Button>(), OnClickConfirmBtn);
    }

    /// <summary>
    /// A missing child stops OnInit with its path in the message, instead of a bare null error
    /// later on.
    /// </summary>
    Transform Find(string path) => transform.Find(path) ?? throw new InvalidOperationException($"{name} has no {path}");

    public override void OnOpen(Args? args)
    {
        if (args is not { Length: 1 })
        {
            LogHelper.Info("SubFashionBuy OpenParam Error");
            Hide();
            return;
        }
        // The page may be opened again without being left. The check keeps the bag callback from
        // being added twice; OnLeave clears _role, so the next opening subscribes again.
        if (_role is null)
        {
            _role = Role;
            _role?.AddPackDataUpdataCallBack(OnBagChanged);
        }
        // A value of another type becomes null here, and Refresh then hides the page.
        curTpl = args[0] as FashionTpl;
        // Switching the toggle on calls its handler, which refreshes. If it is already on no
        // change is raised, so Refresh is called directly.
        if (toggleForver.isOn)
            Refresh();
        else
            toggleForver.isOn = true;
    }

    void OnBagChanged(UpdataType type, string? slot, string? prop) => Refresh();

    public void OnToggleTimeValueChange(bool isOn)
    {
        bTime = isOn;
        if (isOn)
            Refresh();
    }

    public void OnToggleForverValueChange(bool isOn)
    {
        // Both handlers set bTime to agreeing values, so their order doesn't matter. Only the
        // toggle that goes on refreshes, which gives one redraw for each switch.
        bTime = !isOn;
        if (isOn)
            Refresh();
    }

    /// <summary>What it costs is what unlocks the look.</summary>
    void Refresh()
    {
        if (curTpl is not { Unlocks: var (item, count) } || UtilsItem.GetItemInfo(item, 0) is not { } info)
        {
            Hide();
            return;
        }
        // The item before goes back first; otherwise each redraw would leave another one under
        // itemsParent.
        GiveBack();
        costItem = UIManager.CreateNormalItem(info, count, tip: true);
        costItem.Alive()?.transform.AttachTo(itemsParent);
        textItemCount.text = UtilTools.BuildConsumeString(_role?.GetItemCountByItemId(item) ?? 0, count);
    }

    public void OnClickConfirmBtn()
    {
        // The request needs the id of a stack in the bag, not just the kind of item. If the cost,
        // the amount or the stack is missing, nothing is sent and the page stays open.
        if (curTpl is not { Unlocks: var (item, count) } || _role?.HaveEnoughItem(item, count, jumpTo: true) != true || _role.GetFirstUIDByItemId(item) is not { } piece)
            return;
        MessageHandler.OnLogicUseItem(piece, count);
        Hide();
    }

    void GiveBack()
    {
        UIManager.RecycleNormalItem(costItem);
        costItem = null;
    }

    protected override void OnLeave()
    {
        _role?.RemovePackDataUpdataCallBack(OnBagChanged);
        _role = null;
        GiveBack();
    }
}
