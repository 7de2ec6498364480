/*
 * Holds the two kinds of rows on the refine tab: a position in the list, and a property slot of
 * the chosen position. Both are filled through Open, whose arguments are read by index, and draw
 * themselves from the record they find or are given. A click on a position goes to the panel's
 * OnSelectItem, which opens the slot rows for it. The slot rows send requests for locks and new
 * slots but change nothing themselves; they show the outcome when the panel opens them again.
 */
using Vela.RedPoint;

namespace Vela.Client;

public partial class EquipPanel
{
    /// <summary>A position in the list of those that can be refined.</summary>
    public class EquipRefineItem : SubPanelLogic
    {
        EquipPanel _equipPanel = null!;
        NormalItem? _normalItem;

        public BaptisePosTpl slot { get; private set; } = null!;

        PackDataViewEquipmentItem? WornHere => UtilsItem.GetEquipInfoByIdx(slot.ID);

        public override void OnInit()
        {
            BindButton(Child<Button>("BG"), OnClickSelf);
        }

        public override void OnOpen(Args? args)
        {
            (slot, _equipPanel) = ((BaptisePosTpl)args![0]!, (EquipPanel)args[1]!);
            BindIcon(Child<UIImage>("EquipBG"), UtilsItem.GetEquipBg(slot.ID));
            SetSelect(false);
            RefreshUI();
        }

        public override void OnRefresh(Args? args) => RefreshUI();

        protected override void OnLeave()
        {
            UIManager.RecycleNormalItem(_normalItem);
            // Forgotten after it is given back, so that ShowPiece loads another cell instead of
            // using one that may serve elsewhere.
            _normalItem = null;
        }

        public void SetSelect(bool b) => Show("Selected", b);

        void RefreshUI()
        {
            var (isOpen, worn) = (Refined?.HasKey(slot.ID) == true, WornHere);
            Show("LockPart", !isOpen);
            Show("TextName", isOpen);
            // A closed position tells here when it opens, and an open one with gear how many slots
            // it has. Open without gear there is nothing to tell, and TextName alone is shown.
            Show("TextState", !isOpen || worn is not null);
            Show("RedPoint", isOpen && (Instance.Get<RedPointControl>()?.GetRPNode("EquipPanel_4_RedPoint") as BaptiseRPNode)?.GetValue(slot.ID) == true);
            Write("TextName", worn is null ? Local("707") : UtilsItem.GetColorName(worn.itemInfo));
            Write("TextState", isOpen ? Local("708", Refined!.GetUnLockCount(slot.ID)) : WhenItOpens());
            ShowPiece(isOpen ? worn : null);
        }

        void ShowPiece(PackDataViewEquipmentItem? worn)
        {
            if (worn is not null && (_normalItem = _normalItem.Alive() ?? UIManager.LoadNormalItem()).Alive() is { } cell)
            {
                cell.transform.AttachTo(Child("ItemPoint").transform);
                cell.Open([new NormalItem.NormalItemParam { itemInfo = worn.itemInfo, btnAction = () => UIManager.CreatePanel<EquipTipsPanel>(true, [ShowTip.OpenType.Equip, worn]) }]);
            }
            _normalItem.Alive()?.sceneObject.SetActive(worn is not null);
        }

        string WhenItOpens() => Local("709", slot.OpenLevel);

        public void OnClickSelf()
        {
            // RefreshEquipItems comes here too, without a click. With no role the comparison is
            // false and the check lets it through.
            if (Role?.mLevel < slot.OpenLevel)
            {
                if (_equipPanel.curEquipTab == ItemDefine.EquipPanelTab.Refine)
                    SystemText.ShowNoneSystemText(WhenItOpens(), 2);
                return;
            }
            if (WornHere is null)
            {
                SystemText.ShowNoneSystemText("714", 2);
                return;
            }
            // Takes the mark off the former row and ignores a row that is already chosen, so this
            // one can be marked afterwards in both cases.
            _equipPanel.OnSelectItem(this);
            SetSelect(true);
        }
    }
}

/// <summary>A slot of the chosen position, with the property that was rolled for it.</summary>
public class RefinePropItem : SubPanelLogic
{
    Text propName = null!, propAddValue = null!;
    SceneObject lockGo = null!, lockPart = null!, unlockPart = null!;
    Button unlockLockBtn = null!;

    public int slotPos { get; private set; }
    public BaptiseRecItemInfo info { get; private set; } = new();

    public override void OnInit()
    {
        (lockPart, unlockPart, lockGo) = (ChildAt("LockPart"), ChildAt("UnLockPart"), ChildAt("Choose/Checkmark"));
        (propName, propAddValue) = (ChildAt<Text>("Txt_pro"), ChildAt<Text>("Txt_Scope"));
        unlockLockBtn = ChildAt<Button>("UnLockPart/Choose");
        BindButton(unlockLockBtn, ChangeLock);
        BindButton(ChildAt<Button>("LockPart/BtnUnlock"), AskToOpen);
    }

    public override void OnOpen(Args? args)
    {
        (info, slotPos) = ((BaptiseRecItemInfo)args![0]!, (int)args[1]!);
        RefreshUI();
    }

    /// <summary>
    /// Three states: closed offers the button to open the slot, open but empty shows a fixed text,
    /// and filled adds the value range and the lock toggle.
    /// </summary>
    void RefreshUI()
    {
        lockPart.SetActive(!info.IsOpen);
        unlockPart.SetActive(info.IsOpen);
        propAddValue.sceneObject.SetActive(info.IsFilled);
        unlockLockBtn.sceneObject.SetActive(info.IsFilled);
        lockGo.SetActive(info.IsLocked);
        propName.text = info.IsFilled ? UtilsItem.GetRefineColorStr(info.Name, info.Value, info.Color).Replace(":", ": ") : Local("715");
        if (info.IsFilled && TemplateManager.GetTemplateData<BaptisePropData>()?.GetTemplate(info.Name) is { } range)
            propAddValue.text = $"({UtilsProp.GetPorpValueStr(info.Name, range.MinValue)}-{UtilsProp.GetPorpValueStr(info.Name, range.MaxValue)})";
    }

    void ChangeLock()
    {
        if (UIManager.GetPanelScript<EquipPanel>() is not { } panel)
            return;
        // The limit is for locking; taking a lock off goes through without it. info stays as it is
        // here, and the checkmark follows when the row is drawn again.
        if (!info.IsLocked && panel.CheckPropLock() is { } reason)
            SystemText.ShowNoneSystemText(reason, 2);
        else
            MessageHandler.OnLogicRefineSetLock(slotPos, info.Index, info.IsLocked ? 0 : 1);
    }

    void AskToOpen()
    {
        // Kept in locals because the row can be opened for another position while the prompt is
        // up. The answer must go to the slot that was asked about, at the price that was shown.
        var (pos, index, price) = (slotPos, info.Index, RefineRules.SlotPrice(GameConfigManager.GetIntVal("BaptiseUnLockCost")));
        SystemPrompt.ShowMsgBox("", Local("713", price), PromptType.Style.CANCEL_OK, _ =>
        {
            if (Role?.HaveEnoughGold(price) == true)
                MessageHandler.OnLogicRefineUnLockSlot(pos, index);
        }, sureText: "573");
    }
}
