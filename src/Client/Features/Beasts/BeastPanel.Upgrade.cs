/*
 * Lets the player pick one worn piece, mark bag entries for it to use up, preview the growth and
 * send the request. InitUpgrade binds the controls and must run before OpenUpgrade, which
 * registers the callbacks and draws both lists; CloseUpgrade undoes this. The choice is kept as
 * ids in _target and selPackageItems, and the entries are looked up when needed, so it outlasts a
 * container update. Changes to it lead to ShowGrowth, which redraws preview and price. Cost checks
 * and asks, Feed sends, and the success message comes back to ShowUpgradeEffect.
 */
using static Vela.Client.BeastStrengthenRules;
using static Vela.Client.MoneyRecordData;

namespace Vela.Client;

public partial class BeastPanel // worn gear becomes stronger by what it uses up
{
    /// <summary>Up to which colour things are offered as food.</summary>
    public enum PackageItemClass { All, Spec, Purple, Orange, Red, Pink }

    const string effectTimer = "BeastUpgradeEffectTimer";
    const int FlyingEffect = 34021, FewestFlights = 10, ListSpeed = 800;
    const float BetweenFlights = .3f, FlyingSeconds = 1;

    UICommonBind root_Upgrade = null!;
    LoopList SelItemLoopScroll = null!, PackageLoopScroll = null!;
    UIToggle Tog_used = null!, Tog_selAll = null!;
    UIDropdown Btn_option = null!;
    Button Btn_cast = null!;
    NormalItem? iconItem;

    PackageItemClass packageItemclass;
    List<PackDataViewBeastEquipBoxItem> selItemList = [];
    List<PackDataViewBeastBoxItem> packageItemList = [];
    /// <summary>The piece that is to become stronger, by its id: its entry is new after each change.</summary>
    string _target = "";
    /// <summary>What it is to use up, in the order in which it was chosen.</summary>
    readonly List<string> selPackageItems = [];
    /// <summary>
    /// Holds 50 only until InitUpgrade reads the configured limit; it caps choosing by hand and by
    /// ChooseAll alike.
    /// </summary>
    int maxSelNum = 50;
    /// <summary>
    /// _isUpgradeShown is true just while the callbacks are registered, so it stays false on a page
    /// without worn pieces.
    /// </summary>
    bool bUseDouble, _isUpgradeShown;

    /// <summary>
    /// Null when no entry in selItemList has the chosen id, so callers have to check.
    /// </summary>
    PackDataViewBeastEquipBoxItem? selItem => selItemList.Find(piece => piece.uniqueId == _target);
    /// <summary>
    /// Runs anew at each enumeration; ids for which the bag gives no entry drop out through OfType.
    /// </summary>
    IEnumerable<PackDataViewBeastBoxItem> ChosenFood => selPackageItems.Select(Box.GetPackItemByUid).OfType<PackDataViewBeastBoxItem>();
    /// <summary>What doubling costs now.</summary>
    int addGold => bUseDouble ? ChosenFood.Sum(static food => Gold(food.totalExp, food.goldNum)) : 0;

    void InitUpgrade()
    {
        var names = root_Upgrade = Child<UICommonBind>("root_Upgrade");
        (SelItemLoopScroll, PackageLoopScroll) = (names.Get<LoopList>("SelItemLoopScroll")!, names.Get<LoopList>("PackageLoopScroll")!);
        (Tog_used, Tog_selAll, Btn_option, Btn_cast) = (names.Get<UIToggle>("Tog_used")!, names.Get<UIToggle>("Tog_selAll")!, names.Get<UIDropdown>("Btn_option")!, names.Get<Button>("Btn_cast")!);
        maxSelNum = GameConfigManager.GetIntVal("MaxResolve");
        Btn_option.AddOptions([Local("ClearAll"), .. Enumerable.Range(1, (int)PackageItemClass.Pink).Reverse().Select(static number => Local($"ColorDrop2{number}"))]);
        Btn_option.onValueChanged.Add(option =>
        {
            packageItemclass = (PackageItemClass)option;
            ShowFood();
            EndChoice();
        });
        BindUIToggle(Tog_used, on =>
        {
            // Doubling changes what an entry gives, so an automatic choice is made again, while a
            // choice by hand stays and only its preview and price change.
            bUseDouble = on;
            if (Tog_selAll.isOn)
                ChooseAll(isOn: true); // it takes less now, or more
            else
                ShowGrowth();
        });
        BindUIToggle(Tog_selAll, ChooseAll);
        BindButton(Btn_cast, Cost);
    }

    void OpenUpgrade()
    {
        CloseUpgrade(); // it may show another piece already
        root_Upgrade.sceneObject.SetActive(true);
        selItemList = Worn.GetAllBesatEquipItem() ?? [];
        root_Upgrade.Show("Yes", selItemList.Count > 0);
        root_Upgrade.Show("No", selItemList.Count == 0);
        if (selItemList.Count == 0)
            return;
        // Set before the first drawing, because ShowGrowth and ShowFood return at once while it is
        // false. An empty page never gets here, so CloseUpgrade then has nothing to unregister.
        _isUpgradeShown = true;
        Box.RegistBeastBoxUpdateCallback(OnBeastBoxListUpdate);
        Worn.RegistBeastEquipUpdateCallback(OnBeastEquipBoxListListUpdate);
        MessageHandler.beastUpgradeSuccessAction.AppendCalls(ShowUpgradeEffect);
        ShowTargets();
        Btn_option.value = 0;
        ShowFood();
    }

    void CloseUpgrade()
    {
        root_Upgrade.sceneObject.SetActive(false);
        if (!_isUpgradeShown)
            return;
        // Cleared before EndChoice, so that toggle callbacks reaching ShowGrowth from there draw
        // nothing and create no new icon.
        _isUpgradeShown = false;
        Box.UnRegistBeastBoxUpdateCallback(OnBeastBoxListUpdate);
        Worn.UnRegistBeastEquipUpdateCallback(OnBeastEquipBoxListListUpdate);
        MessageHandler.beastUpgradeSuccessAction.RemoveCalls(ShowUpgradeEffect);
        TimerManager.Destroy(effectTimer);
        EndChoice();
        // The lists are emptied after EndChoice, since ChooseAll, which a toggle can set off,
        // fills the food cells without looking at _isUpgradeShown.
        LoopScrollManager.Clear(SelItemLoopScroll);
        LoopScrollManager.Clear(PackageLoopScroll);
        UIManager.RecycleNormalItem(iconItem);
        iconItem = null;
        selItemList = [];
    }

    // What is to become stronger

    void ShowTargets()
    {
        // Compared by id, as the entry handed over may have been replaced since. Without a match
        // FindIndex gives -1, which becomes 0, the first piece; the list must not be empty here,
        // which OpenUpgrade ensures.
        var asked = selItemList.FindIndex(piece => piece.uniqueId == targetUpgradeItem?.uniqueId);
        var first = Math.Max(asked, 0);
        _target = selItemList[first].uniqueId;
        var group = root_Upgrade.Get<UIToggleGroup>("TogGroup_SelItems")!;
        SelItemLoopScroll.Show(selItemList, (UpgradeItem row, PackDataViewBeastEquipBoxItem piece) =>
        {
            row.tog.group = group;
            row.Open([piece, () => OnSelectEquipItem(piece.uniqueId)]);
            // Set silently, because a mark made by drawing would otherwise count as a click and
            // run OnSelectEquipItem, which drops the chosen food.
            row.tog.SetIsOnSilently(piece.uniqueId == _target);
        });
        if (first > 0)
            LoopScrollManager.GotoIndexWithSpeed(SelItemLoopScroll, first, ListSpeed);
        ShowGrowth();
    }

    void OnSelectEquipItem(string piece)
    {
        _target = piece;
        Btn_option.value = 0;
        // The food was chosen for what the former piece was missing, so it is dropped before
        // ShowGrowth adds up the sum for the new one.
        EndChoice();
        ShowGrowth();
    }

    /// <summary>Nothing is chosen any more, and nothing doubled.</summary>
    void EndChoice()
    {
        selPackageItems.Clear();
        Tog_used.SwitchToggleOff();
        // Has to come after Tog_used: switching that off while this one is still on can run
        // ChooseAll(true) and fill the list again, and switching this one off then empties it
        // through ChooseAll(false).
        Tog_selAll.SwitchToggleOff();
    }

    // What it uses up

    static int HighestColor(PackageItemClass kind) => kind == PackageItemClass.All ? int.MaxValue : (int)kind + 1;

    void ShowFood()
    {
        if (!_isUpgradeShown)
            return;
        // Spec, with value 1, lets colours up to 2 through, and Pink, with value 5, up to 6. An
        // entry without itemInfo fails the comparison even for All, which is why the cells may use
        // itemInfo without a check.
        packageItemList = [.. Box.GetAll().Where(food => food.itemInfo?.iColorLevel <= HighestColor(packageItemclass))];
        root_Upgrade.Show("txt_NoFood", packageItemList.Count == 0);
        ShowFoodCells();
    }

    /// <summary>
    /// Draws a cell for each place in the bag, or for each entry if there are more: with capacity
    /// 40 and 12 entries, indexes 12 to 39 find no entry and open empty. The marks come from
    /// selPackageItems, so calling this again brings them in line with the choice.
    /// </summary>
    void ShowFoodCells() => PackageLoopScroll.Show([.. Enumerable.Range(0, Math.Max(Box.mCapactity, packageItemList.Count))], (NormalItem cell, int index) =>
    {
        var food = packageItemList.ElementAtOrDefault(index);
        cell.name = food is null ? $"EmptyItem_{index}" : $"{food.itemInfo!.strID}_{index}";
        cell.Open(food is null ? null :
        [
            new NormalItem.NormalItemParam { itemInfo = food.itemInfo, bToggle = selPackageItems.Contains(food.uniqueId), toggleAction = on => SelectPackageItem(food.uniqueId, on) },
        ]);
    }, of: packageItemclass);

    void SelectPackageItem(string food, bool isChosen)
    {
        // A callback that only repeats the present state must neither add an id twice nor switch
        // Tog_selAll off.
        if (isChosen == selPackageItems.Contains(food))
            return;
        Tog_selAll.SetIsOnSilently(false); // from now on the player chooses
        if (!isChosen)
            selPackageItems.Remove(food);
        else if (selPackageItems.Count < maxSelNum)
            selPackageItems.Add(food);
        else
        {
            SystemText.ShowNoneSystemText(TooMany, null);
            // The clicked cell already shows its mark, but its id was not added; drawing again
            // removes the mark.
            ShowFoodCells();
        }
        ShowGrowth();
    }

    /// <summary>What can be spared, as far as the piece can grow by it.</summary>
    void ChooseAll(bool isOn)
    {
        selPackageItems.Clear();
        if (isOn && selItem is { } piece && TemplateManager.GetTemplateData<BeastStrConfigData>() is { } levels)
        {
            // If 250 are missing and each entry gives 100, three are chosen: 150, 50 and then -50
            // are left. The last may thus give more than is needed, and a piece missing nothing
            // gets no food.
            var missing = Missing(levels, piece.itemInfo!.iColorLevel, piece.level, piece.curExp);
            foreach (var food in Spare.Choose(packageItemList).Take(maxSelNum))
            {
                if (missing <= 0)
                    break;
                selPackageItems.Add(food.uniqueId);
                missing -= Gives(food.totalExp, food.smeltExp, bUseDouble);
            }
        }
        ShowFoodCells();
        ShowGrowth();
    }

    void Cost()
    {
        // Copied once, so that the check, the question and the request deal with the same entries
        // even if the bag or the choice changes meanwhile.
        var food = ChosenFood.ToArray(); // some may have gone
        if (food.Length == 0 || selItem is not { } piece)
        {
            SystemText.ShowNoneSystemText(NothingChosen, null);
            return;
        }
        // Comparing with true also stops here when there is no Role. Without doubling, addGold is
        // 0.
        if (Role?.HaveEnoughMoney(CapitalType.CAPITAL_GOLD, addGold, jumpTo: true, completeCallBack: null, showTip: true) != true)
            return;
        Spare.Ask(food, () => Feed(piece, food));
    }

    void Feed(PackDataViewBeastEquipBoxItem piece, PackDataViewBeastBoxItem[] food)
    {
        var list = ValueList.Get();
        foreach (var thing in food)
            list.AddString(thing.uniqueId);
        // Only the ids go now; Tog_used and Tog_selAll keep their state until the success message
        // leads to EndChoice.
        selPackageItems.Clear();
        MessageHandler.OnLogicRequestBeastStrengthen(bUseDouble ? 1 : 0, piece.uniqueId, list);
        list.Release();
        ShowFoodCells(); // the server may refuse: then nothing else takes the marks away
        ShowGrowth();
    }

    // What becomes of it

    void ShowGrowth()
    {
        // Toggle callbacks and postponed drawing can still arrive when the page is closed.
        if (!_isUpgradeShown)
            return;
        var piece = selItem;
        var isFull = BeastEquipBoxDataView.IsFull(piece);
        root_Upgrade.Show("Img_intro", piece is not null && !isFull);
        root_Upgrade.Show("Txt_full", isFull);
        root_Upgrade.Show("PricePart", addGold > 0);
        root_Upgrade.Write("Text_price", addGold.ToString());
        if (piece is not { itemInfo: { } info })
            return;
        // Made again only when the item differs. Two pieces of the same item share the icon, and
        // its tip still fits because it reads selItem at the click.
        if (iconItem.Alive()?.param.itemInfo != info)
        {
            UIManager.RecycleNormalItem(iconItem);
            iconItem = UIManager.CreateNormalItem(info, 0, btnAction: () => Instance.Get<ShowTip>()!.ShowItemTip(selItem, ShowTip.OpenType.None));
            iconItem.Alive()?.transform.AttachTo(root_Upgrade.Get<SceneObject>("Img_icon")!.transform);
        }
        root_Upgrade.Write("Txt_itemname", UtilsItem.GetColorName(info));
        if (isFull || TemplateManager.GetTemplateData<BeastStrConfigData>() is not { } levels)
            return;
        var (sum, need) = (ChosenFood.Sum(food => Gives(food.totalExp, food.smeltExp, bUseDouble)), levels.NeedOf(info.iColorLevel, piece.level));
        var next = Towards(levels, info.iColorLevel, piece.level, sum);
        root_Upgrade.Write("Txt_lvnow", $"Lv{piece.level}");
        root_Upgrade.Write("Txt_lvnext", $"Lv{next}");
        root_Upgrade.Write("Txt_slider", $"{piece.curExp}{(sum > 0 ? LabelTool.GreenString($"+{sum}") : "")}/{need}");
        // With curExp 40, need 100 and sum 80 the text reads 40+80/100, this slider stands at 0.4
        // and the next one at 1, as 120 is past the need. A need of 0 gives 0 here and 1 there,
        // without a division.
        root_Upgrade.Get<UISlider>("Slider_exp")!.value = need > 0 ? piece.curExp / (float)need : 0;
        root_Upgrade.Show("Slider_nextexp", sum > 0);
        root_Upgrade.Get<UISlider>("Slider_nextexp")!.value = piece.curExp + sum < need ? (piece.curExp + sum) / (float)need : 1;
        // The level is added to the row id: strPackage 5000 at level 3 reads row 5003.
        ShowProperty(BeastPacks.Row(piece.strPackage + piece.level), BeastPacks.Row(piece.strPackage + next));
    }

    /// <summary>What strengthening gives now, and what it will give.</summary>
    void ShowProperty(BasePropTpl? now, BasePropTpl? next)
    {
        var (before, after) = (now?.GetPropsListWithoutZero() ?? [], next?.GetPropsListWithoutZero() ?? []);
        // Only one property is shown, the first that is not zero now, or else the first of the
        // next level. A piece that gains nothing yet therefore shows "0" beside what is to come.
        var name = before.Keys.Concat(after.Keys).FirstOrDefault();
        root_Upgrade.Write("Txt_propname", name is null ? "" : Local(name));
        root_Upgrade.Write("Txt_propnow", name is null ? "" : before.TryGetValue(name, out var value) ? UtilsProp.GetPorpValueStr(name, value) : "0");
        root_Upgrade.Write("Txt_propnext", name is not null && after.TryGetValue(name, out var more) ? $"+{UtilsProp.GetPorpValueStr(name, more)}" : "");
    }

    void OnBeastBoxListUpdate(UpdataType type, string index) => DrawSoon(ShowFood);

    void OnBeastEquipBoxListListUpdate(UpdataType type, string index)
    {
        // The list is replaced at once and only the drawing waits, so selItem already finds the
        // new entry. The rows redraw themselves through their own callback.
        selItemList = Worn.GetAllBesatEquipItem() ?? [];
        DrawSoon(ShowGrowth);
    }

    /// <summary>Sparks fly from the button to the piece.</summary>
    void ShowUpgradeEffect(Args? args)
    {
        if (args is not [string piece, int count, ..] || piece != _target)
            return; // another piece is chosen by now, and food for it
        EndChoice();
        var left = Math.Max(count, FewestFlights);
        TimerManager.AddTimerRepeat(effectTimer, BetweenFlights, _ =>
        {
            // A count of 3 is raised to 10: ten ticks each start a flight, and the eleventh ends
            // the timer.
            if (left-- <= 0)
                TimerManager.Destroy(effectTimer);
            else
                UtilTools.InstantiateUIEffect(Btn_cast.sceneObject, FlyingEffect, 1, default, UIFlag + 1, effect =>
                    Tween.To(effect.transform, static t => t.position, static (t, place) => t.position = place, root_Upgrade.Get<SceneObject>("Img_icon")!.transform.position, FlyingSeconds)
                        .OnEnd(() => Instance.Get<DEffectControl>()?.DestroyEffect(FlyingEffect, effect)));
        });
    }

    /// <summary>A worn piece in the list. It opens with the piece and what a click does.</summary>
    public sealed class UpgradeItem : SubPanelLogic
    {
        NormalItem? nItem;
        /// <summary>
        /// The row keeps the place and reads the entry from Worn when needed, since an update may
        /// have put a new one there.
        /// </summary>
        int _place;

        public UIToggle tog { get; private set; } = null!;

        public override void OnInit() => tog = Get<UIToggle>()!;

        public override void OnOpen(Args? args)
        {
            if (args is not [PackDataViewBeastEquipBoxItem piece, Action onTogCallback, ..])
                return;
            _place = piece.index;
            BindUIToggle(tog, on =>
            {
                // Choosing another row in the group switches this one off, which must not count as
                // a choice.
                if (on)
                    onTogCallback();
            });
            Worn.RegistBeastEquipUpdateCallback(OnGear);
            Box.RegistBeastBoxUpdateCallback(OnBox);
            Draw();
        }

        protected override void OnLeave()
        {
            Worn.UnRegistBeastEquipUpdateCallback(OnGear);
            Box.UnRegistBeastBoxUpdateCallback(OnBox);
            UIManager.RecycleNormalItem(nItem);
            nItem = null;
            // Listeners go before the toggle is switched off, so that this change runs none of
            // them and a row used again doesn't call back for its former piece.
            tog.onValueChanged.Clear();
            tog.isOn = false;
        }

        void OnGear(UpdataType type, string index)
        {
            // The update names the changed place as text, so other rows skip the drawing.
            if (index == _place.ToString())
                DrawSoon(Draw);
        }

        void OnBox(UpdataType type, string index) => DrawSoon(ShowBadge);

        void Draw()
        {
            if (Worn.GetItem(_place) is not { itemInfo: { } info } piece)
                return;
            UIManager.RecycleNormalItem(nItem);
            nItem = UIManager.CreateNormalItem(info, 0, btnAction: () => Instance.Get<ShowTip>()!.ShowItemTip(Worn.GetItem(_place), ShowTip.OpenType.Equip));
            nItem.Alive()?.transform.AttachTo(Child("Img_frame").transform);
            Write("txt_propName", UtilsItem.GetColorName(info));
            Write("txt_propNum", piece.level == 0 ? "" : $"+{piece.level}");
            ShowBadge();
        }

        /// <summary>
        /// Counts the whole bag, whatever colour the dropdown allows; an empty place shows no
        /// badge.
        /// </summary>
        void ShowBadge() => Show("RedPoint", Box.GetCount() > 0 && Worn.GetItem(_place) is { } piece && !BeastEquipBoxDataView.IsFull(piece));
    }
}
