/*
 * Builds one tip for each piece to show, by copying a prefab and filling in title, buttons and
 * properties. OnOpen reads the arguments, clears earlier tips and may put the worn piece before
 * the chosen one. The open type decides which buttons appear and, for rangTip, that possible
 * properties are shown instead of rolled ones. A button hides the panel and then either sends a
 * message or changes the choice kept in the source god panel's Order.
 */
using static Vela.Client.SourceGodOpenType;

namespace Vela.Client;

/// <summary>
/// What a piece of the source god's gear is, and what can be done with it. Beside one of the bag stands what is worn in its place. It
/// opens with a <see cref="SourceGodOpenType"/>, the piece, and whether that is worn.
/// </summary>
public sealed class SpiritDebrisTipsPanel : PanelLogic
{
    /// <summary>
    /// Everything made for the present tips. Copies are destroyed while cells go back to UIManager,
    /// so the two are kept apart.
    /// </summary>
    readonly List<SceneObject> _tips = [];
    readonly List<NormalItem> _cells = [];
    SourceGodOpenType openType;

    static SpiritEquipBoxDataView Worn => Instance.Get<SpiritEquipBoxDataView>()!;
    static SpiritBoxDataView Bag => Instance.Get<SpiritBoxDataView>()!;

    /// <param name="isWorn">Nothing: no piece stands beside it.</param>
    public static void Show(SourceGodOpenType type, PackDataViewSpiritBoxItem piece, bool? isWorn = null) =>
        UIManager.CreatePanel<SpiritDebrisTipsPanel>(true, isWorn is { } worn ? [type, piece, worn] : [type, piece]);

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("btn_Close"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // OnRefresh comes through here as well, so without this the old tips would stay beside the
        // new ones.
        Clear();
        // Without a type and an entry whose info is spirit equipment the panel stays empty.
        if (showParams is not [SourceGodOpenType type, PackDataViewBaseItem { itemInfo: SpiritEquipItemInfo info } entry, ..])
            return;
        openType = type;
        // Only the item info is used here, so any kind of entry will do. The other types need a
        // real piece of gear.
        if (type == rangTip)
            ShowPiece(PackDataViewSpiritBoxItem.Of(info), isWorn: false);
        else if (entry is PackDataViewSpiritBoxItem piece)
        {
            // Stays null when the third argument is missing, and null is not false. So only an
            // explicit false, from the bag, brings up the worn piece, and only while the YuanGod
            // page is showing and the slot is filled.
            var isWorn = showParams.ElementAtOrDefault(2) as bool?;
            if (isWorn == false && SourceGodPanel.Current.Alive() is { isShowing: true, curType: PageType.YuanGod } && Worn.GetEquipInfoByIdx(piece.slotType) is { } worn)
                ShowPiece(worn, isWorn: true);
            ShowPiece(piece, isWorn: false);
        }
    }

    public override void OnRefresh(Args? showParams) => OnOpen(showParams);
    protected override void OnLeave() => Clear();

    void Clear()
    {
        // Cells hang under the tips, so they must leave before the tips are destroyed, or they
        // would be destroyed with them.
        foreach (var cell in _cells)
            UIManager.RecycleNormalItem(cell);
        _cells.Clear();
        foreach (var tip in _tips)
            EngineObject.Destroy(tip);
        _tips.Clear();
    }

    void ShowPiece(PackDataViewSpiritBoxItem piece, bool isWorn)
    {
        // The prefab itself is only copied. Each copy is switched on and remembered in _tips, so
        // that Clear can remove it.
        var tip = EngineObject.Copy(Child("Prefab_Image"));
        tip.transform.AttachTo(Child("Root").transform);
        tip.SetActive(true);
        _tips.Add(tip);
        var names = tip.Get<UICommonBind>()!;
        ShowTitle(names, piece, isWorn);
        ShowButtons(names, piece, isWorn);
        ShowProps(names, piece);
    }

    void ShowTitle(UICommonBind names, PackDataViewSpiritBoxItem piece, bool isWorn)
    {
        var info = piece.itemInfo!;
        names.Write("txt_Name", UtilsItem.GetColorName(info));
        names.Write("txt_Streng", isWorn ? Local("SpiritWorn") : "");
        names.Write("txt_Dec", GetString(info.strID, StringType.SpiritEquipDec));
        // Things without a base pack, whose worth is 0, show neither slot name nor score.
        var hasWorth = piece.BattleAbility > 0;
        names.Show("JobObj", hasWorth);
        names.Show("Grade", hasWorth);
        if (hasWorth)
        {
            names.Write("partText", GetString(piece.slotType, StringType.SpiritEquiptype));
            names.Write("ScoreText", piece.BattleAbility.ToString());
        }
        BindRawImage(names.Get<UIRawImage>("Img_wind"), $"tipscolorbg{info.iColorLevel}", bSetNativeSize: false);
        // This ends the method when no cell could be made, so anything added to the title must
        // stand above it.
        if (UIManager.CreateNormalItem(info, 1) is not { } cell)
            return;
        cell.transform.AttachTo(names.Get<SceneObject>("rt_ItemPoint")!.transform);
        _cells.Add(cell);
    }

    void ShowProps(UICommonBind names, PackDataViewSpiritBoxItem piece)
    {
        // A base pack of 0 is no pack, and sums an empty list instead of looking up number 0.
        names.Get<LoopList>("root_BaseProp")!.Show(Rows(SpiritPacks.Sum(piece.basePackage == 0 ? [] : [piece.basePackage]), static (_, text) => LabelTool.WhiteString(text)), Fill);
        // A piece made for rangTip has nothing rolled, so at most the first three packs named by
        // its template stand in as a preview. Otherwise purple rows come before blue ones.
        List<(string, string)> added = openType == rangTip
            ? Rows(SpiritPacks.Sum(BeastPacks.Numbers(Preview(piece)).Take(3)), UtilsItem.GetSpiritPropColorName)
            : [.. Rows(SpiritPacks.Sum(piece.purpleAddPackage), UtilsItem.GetSpiritPropColorName), .. Rows(SpiritPacks.Sum(piece.blueAddPackage), static (_, text) => LabelTool.BlueString(text))];
        names.Show("root_StrProps", added.Count > 0);
        names.Get<LoopList>("root_AddProp")!.Show(added, Fill);

        // A missing table or template gives an empty text, and so no added rows.
        static string Preview(PackDataViewSpiritBoxItem piece) =>
            TemplateManager.GetTemplateData<SpiritRandomPropData>()?.GetTpl(TemplateUtilTools.IntParse(piece.itemInfo!.strID))?.RandomWeight2 ?? "";

        static List<(string Name, string Value)> Rows(SpiritAttributePackTp1 pack, Func<string, string, string> paint) => [.. pack.GetSpiritPropsListWithoutZero()
            .Select(property => (paint(property.Key, Local(property.Key)), paint(property.Key, $"+{UtilsProp.GetPorpValueStr(property.Key, property.Value)}")))];

        static void Fill(UICommonBind row, (string Name, string Value) line)
        {
            row.Write("Tex_PropertyBase", line.Name);
            row.Write("Tex_PropertyBaseValue", line.Value);
        }
    }

    void ShowButtons(UICommonBind names, PackDataViewSpiritBoxItem piece, bool isWorn)
    {
        // Slot type 0 marks what can't be worn, such as stones.
        var isPiece = piece.slotType != 0;
        var fromBag = isPiece && !isWorn && openType == yuanGodBag;
        Bind("Btn_Equip", fromBag, Wear);
        Bind("Btn_UnEquip", isPiece && (isWorn || openType is equip or orderMaterial), TakeOff);
        // The && binds tighter than the ||. It shows for a thing without slot opened from the bag,
        // or for a piece, from the bag or the order page, that has a better colour to grow into.
        Bind("Btn_Upgrade", !isPiece && openType == yuanGodBag || (fromBag || isPiece && !isWorn && openType == order) && SpiritOrder.CanGrow(piece), PutIntoOrder);
        // From the bag the colour must reach RedLevel. Opened as recast the piece is offered
        // without that test.
        Bind("Btn_Recast", fromBag && piece.Color >= SpiritBoxDataView.RedLevel || isPiece && !isWorn && openType == recast, ChooseToRecast);

        // Hidden buttons are bound too. The panel hides before the action runs, so an action must
        // work from the piece it is given and not from the tip. The open type can still be read,
        // as Clear leaves it alone.
        void Bind(string name, bool isShown, Action<PackDataViewSpiritBoxItem> action)
        {
            var button = names.Get<Button>(name)!;
            button.sceneObject.SetActive(isShown);
            BindButton(button, () =>
            {
                HideSelf();
                action(piece);
            });
        }
    }

    // What the buttons do

    static void Wear(PackDataViewSpiritBoxItem piece)
    {
        // Only a strictly better colour on the god asks first, and the message is then sent from
        // the box's callback. An equal colour or an empty slot sends at once.
        if (Worn.GetEquipInfoByIdx(piece.slotType) is { } worn && worn.Color > piece.Color)
            SystemPrompt.ShowMsgBox("", GetString("3", StringType.CommonLocalSourceGod), PromptType.Style.CANCEL_OK, _ => MessageHandler.WearYuanGodEquip(piece.uniqueId), sureText: "573");
        else
            MessageHandler.WearYuanGodEquip(piece.uniqueId);
    }

    void TakeOff(PackDataViewSpiritBoxItem piece)
    {
        // A material is only chosen and not worn, so it leaves the order without a message. Real
        // gear needs a free place in the bag: with 50 entries of 50 the player gets a text
        // instead.
        if (openType == orderMaterial)
            SourceGodPanel.Current.Alive()?.Order.Remove(piece);
        else if (Bag.selfSpiritBoxDatas.Count >= Bag.mCapactity)
            SourceGodPanel.Tell("5");
        else
            MessageHandler.UnloadYuanGodEquip(piece.uniqueId);
    }

    static void PutIntoOrder(PackDataViewSpiritBoxItem piece)
    {
        if (SourceGodPanel.Current.Alive() is not { } panel)
            return;
        // A stone goes in one at a time, and AddStones caps the number. A piece that is refused
        // shows the reason and leaves the page as it is, while one already in the order gives no
        // reason and still opens the Order page.
        if (piece.IsStone)
            panel.Order.AddStones(1);
        else if (panel.Order.Add(piece) is { } reason)
        {
            SourceGodPanel.Tell(reason);
            return;
        }
        UIManager.CreatePanel<SourceGodPanel>(true, [PageType.Order]);
    }

    static void ChooseToRecast(PackDataViewSpiritBoxItem piece)
    {
        if (SourceGodPanel.Current.Alive() is not { } panel)
            return;
        UIManager.CreatePanel<SourceGodPanel>(true, [PageType.Recast]); // another tab forgets what was chosen
        // Raises Changed, which makes the recast page draw the piece if it is already open.
        panel.Order.Recast(piece);
    }
}
