/*
 * Shows one muhon with its name, its properties and what taking it apart brings, and offers
 * buttons that depend on where it lies. OnOpen clears the former content, matches its arguments,
 * and then fills title, properties and, for an own muhon, the buttons. These come from the words
 * of an ItemBtnData row, each of which leads to a message or to a way of FuncRecData. The cell and
 * the copied buttons stay in fields, so that Clear can give them back on leaving and before each
 * new fill.
 */
namespace Vela.Client;

/// <summary>What a muhon is, and what can be done with it where it lies. It opens with a <see cref="ShowTip.OpenType"/> and the muhon.</summary>
public sealed class MuhonTipsPanel : PanelLogic
{
    readonly List<SceneObject> _buttons = [];
    NormalItem? curTipItem;

    bool isShowMore
    {
        get;
        set
        {
            field = value;
            // A scale of -1 turns the arrow upside down while root_More shows.
            Child("img_MoreArrow").transform.localScale = new(1, value ? -1 : 1, 1);
            Show("root_More", value);
        }
    }

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Button"), HideSelf);
        BindButton(Child<Button>("btn_More"), () => isShowMore = !isShowMore);
        // Runs the setter once, so that arrow and root_More start out closed together.
        isShowMore = false;
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // Comes before the match, so that arguments that don't fit leave no cell or buttons of the
        // muhon shown before.
        Clear();
        if (showParams is not [ShowTip.OpenType type, PackDataViewBaseItem { itemInfo: MuhonItemInfo info } entry, ..])
            return;
        // The or belongs to the pattern and binds before the &&: both open types need an entry
        // that is a PackDataViewMuhonItem. Everything else is shown from its item info alone and
        // gets no buttons.
        var isOwn = type is ShowTip.OpenType.Package or ShowTip.OpenType.Equip && entry is PackDataViewMuhonItem;
        var muhon = isOwn ? (PackDataViewMuhonItem)entry : PackDataViewMuhonItem.Of(info);
        ShowTitleInfo(muhon, info);
        ShowPropsInfo(muhon);
        if (isOwn)
            ShowBtns(muhon, isWorn: type == ShowTip.OpenType.Equip);
    }

    public override void OnRefresh(Args? showParams) => OnOpen(showParams);
    protected override void OnLeave() => Clear();

    void Clear()
    {
        UIManager.RecycleNormalItem(curTipItem);
        curTipItem = null;
        foreach (var button in _buttons)
            EngineObject.Destroy(button);
        _buttons.Clear();
    }

    void ShowTitleInfo(PackDataViewMuhonItem muhon, MuhonItemInfo info)
    {
        Write("txt_ItemName", UtilsItem.GetColorName(info));
        Write("txt_ItemType", GetString(muhon.category, StringType.MuhonCategory));
        Write("txt_ItemUseLevel", info.Level.ToString());
        BindRawImage(Child<UIRawImage>("img_TipBG"), $"tipscolorbg{info.iColorLevel}", bSetNativeSize: false);
        curTipItem = UIManager.LoadNormalItem();
        curTipItem.Alive()?.Open([MuhonCells.Of(muhon)]);
        curTipItem.Alive()?.transform.AttachTo(Child("rt_ItemPoint").transform);
    }

    void ShowPropsInfo(PackDataViewMuhonItem muhon)
    {
        Child<LoopList>("root_Props").Show([.. muhon.GetProps()?.GetPropsListWithoutZero() ?? []], static (row, property) =>
        {
            row.Write("txt_Prop", Local(property.Key));
            row.Write("txt_Value", $"+{UtilsProp.GetPorpValueStr(property.Key, property.Value)}");
        });
        Write("txt_AddPropsValue", muhon.decGet.ToString());
    }

    /// <summary>Some of what can be done with muhon is only for those of the bag, some for worn ones.</summary>
    void ShowBtns(PackDataViewMuhonItem muhon, bool isWorn)
    {
        // These words are keys of ways in FuncRecData. They have names here because it depends on
        // the muhon's place whether they are offered.
        const string takeApart = "1127", merge = "1128", raise = "1129";
        Show("btn_More", false);
        foreach (var word in TemplateManager.GetTemplateData<ItemBtnData>()?.GetTemplate(muhon.itemInfo!.iItemType, allowNull: true)?.BtnName.Split(',', StringSplitOptions.RemoveEmptyEntries) ?? [])
            switch (word)
            {
                case "More":
                    Show("btn_More", true);
                    break;
                // The order of cases matters: these three drop what doesn't fit, and only what is
                // left reaches the cases that add buttons. With "dress,undress,1129" a worn muhon
                // gets undress and 1129, one in the bag gets dress alone. A merge is also dropped
                // when no recipe takes the muhon.
                case "dress" or takeApart or merge when isWorn:
                case "undress" or raise when !isWorn:
                case merge when TemplateManager.GetTemplateData<MuhonComposeData>()?.For(muhon) is null:
                    break;
                case "dress":
                    // The empty place is looked up at the tap, not when the tip opens.
                    AddButton(Local("Dress"), () => MessageHandler.OnEquipMuhon(muhon.index, Instance.Get<MuhonEquipDataView>()!.GetEmptyIndex(muhon.category)));
                    break;
                case "undress":
                    AddButton(Local("UnDress"), () => MessageHandler.OnUnEquipMuhon(muhon.index, Instance.Get<MuhonBagDataView>()!.GetEmptyIndex()));
                    break;
                default:
                    if (TemplateManager.GetTemplateData<FuncRecData>()?.GetTemplate(word, allowNull: true) is { } way)
                        AddButton(GetString(way.ID, StringType.Null), () =>
                        {
                            if (Role?.CheckFuncActivity((CRoleObject.AFMFunction)way.ActivateFunction, showTip: true) == true)
                                Role.GoToEvent(way, [muhon]);
                        });
                    break;
            }
    }

    void AddButton(string caption, Action action)
    {
        var button = EngineObject.Copy(Child("btn_Source"));
        // Noted at once, so that Clear destroys the copy; btn_Source itself stays as the pattern
        // for the next one.
        _buttons.Add(button);
        button.SetActive(true);
        button.transform.AttachTo(Child("root_Btn").transform);
        button.FindChild<Text>("Text")!.text = caption;
        BindButton(button.Get<Button>(), () =>
        {
            // The action holds its muhon in the closure, so it still has it after the tip is
            // hidden.
            HideSelf();
            action();
        });
    }
}
