/*
 * Lets the player pick a recipe, fill its cells from the bag and ask the server for the result. A
 * tab that goes on leads to OnSelectedType and on to RefreshSelectedType, which redraws the recipe
 * from curSelectedCompose and _chosen, and runs again when the bag or the level changes. A click
 * on a material cell opens the bag for that cell, and a choice there is written to _chosen before
 * the next refresh. Compose sends the request, and OnMuhonComposeSuccess takes the answer.
 */
namespace Vela.Client;

/// <summary>Makes a muhon by a recipe, with others that the player chooses.</summary>
public sealed class MuhonPatternPanel : PanelLogic
{
    const int NotAllThere = 160040, SuccessEffect = 34088;

    /// <summary>
    /// Tabs and Recipes run in step: the tab at an index selects the recipe at the same index.
    /// BeginWith relies on this.
    /// </summary>
    readonly List<(ElasticMenu Menu, UIToggle[] Tabs, MuhonComposeTpl[] Recipes)> elasticMenus = [];
    MuhonComposeItem item_Capital = null!, item_Out = null!;
    MuhonComposeItem[] _materials = [];

    MuhonComposeTpl? curSelectedCompose;
    /// <summary>By their own ids: their places may change.</summary>
    readonly string[] _chosen = ["", ""];
    /// <summary>Which of both the bag is asked for; -1 while it is closed.</summary>
    int _asked = -1;
    /// <summary>
    /// Begun by Compose and ended by an answer, a refresh or leaving; in between, Compose sends
    /// nothing more.
    /// </summary>
    OneRequest _request;

    /// <summary>The muhon whose tip leads here.</summary>
    [WayIn]
    static Args Arguments(Args usual, Args given) => given is [PackDataViewMuhonItem] ? given : usual;

    static MuhonBagDataView Bag => Instance.Get<MuhonBagDataView>()!;

    public override void OnInit()
    {
        base.OnInit();
        MuhonComposeItem Cell(string name) => UIManager.ViewOn<MuhonComposeItem>(Child(name));
        (item_Capital, item_Out, _materials) = (Cell("item_Capital"), Cell("item_Out"), [Cell("item_Compose1"), Cell("item_Compose2")]);
        BindButton(Child<Button>("btn_Close"), HideSelf);
        BindButton(Child<Button>("btn_Compose"), Compose);
        BindButton(Child<Button>("btn_CloseBag"), HideBag);
        CreatElasticMenus();
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        HideBag();
        Follow(RefreshSelectedType, Bag.muhonBagDelegate, Role?.BagChanges, Role?.ChangesOf("Level"));
        Listeners.Add(Bag.onMuhonComposeSuccess, OnMuhonComposeSuccess);
        if (elasticMenus is [var (menu, tabs, _), ..])
            SetDefaut(menu, tabs);
        // Comes after the default tab, so that the recipe of the given muhon wins over it. If no
        // recipe takes the muhon, the default stays.
        if (showParams is [PackDataViewMuhonItem muhon])
            BeginWith(muhon);
    }

    void BeginWith(PackDataViewMuhonItem muhon)
    {
        if (TemplateManager.GetTemplateData<MuhonComposeData>()?.For(muhon) is not { } recipe)
            return;
        var (menu, tabs, recipes) = elasticMenus.Find(group => group.Recipes.Contains(recipe));
        // Opening the menu can switch its default tab on through onValueChanged, so the tab of the
        // recipe has to follow.
        menu.isElastic = true;
        tabs[Array.IndexOf(recipes, recipe)].SwitchToggleOn();
        // Has to come after the switch, because OnSelectedType empties both choices when the
        // recipe changes. If the materials are [a, b] and the muhon is a b, its id goes to
        // _chosen[1], and the refresh below shows it.
        _chosen[Array.IndexOf(recipe.Materials, muhon.itemInfo!.strID)] = muhon.uniqueId;
        RefreshSelectedType();
    }

    protected override void OnLeave()
    {
        HideBag();
        _chosen.AsSpan().Fill("");
        // A request still without an answer must not block the next opening.
        _request.End();
        foreach (var cell in (ReadOnlySpan<MuhonComposeItem>)[item_Capital, item_Out, .. _materials])
            cell.Hide();
    }

    // Recipes: always the same, so their menus are made once

    void CreatElasticMenus()
    {
        var group = Child<ElasticMenuGroup>("group_ComposeList");
        foreach (var (title, recipes) in TemplateManager.GetTemplateData<MuhonComposeData>()?.GetComposeList() ?? [])
        {
            var made = EngineObject.Copy(Child("prefab_CommerceElasticMenu"), group.transform);
            made.SetActive(true);
            var menu = made.Get<ElasticMenu>()!;
            // Each menu has a toggle group of its own, so switching a tab on leaves the tabs of
            // other menus as they were, and SetDefaut can find the one last used.
            var ofOne = menu.content!.sceneObject.Add<UIToggleGroup>();
            var tabs = recipes.Select(tab =>
            {
                var copy = EngineObject.Copy(Child("prefab_CommerceTab"), menu.content);
                copy.SetActive(true);
                copy.name = tab.Key;
                copy.Get<UICommonBind>()!.Write("txt_Title", GetString(tab.Key, StringType.Null));
                BindUIToggle(copy.Get<UIToggle>(), isOn =>
                {
                    // The toggle reports going off as well; only the tab that goes on selects a
                    // recipe.
                    if (isOn)
                        OnSelectedType(tab.Value[0]);
                });
                copy.Get<UIToggle>()!.group = ofOne;
                return copy.Get<UIToggle>()!;
            }).ToArray();
            // Only the first recipe under a key is kept, the same one that its tab selects.
            elasticMenus.Add((menu, tabs, [.. recipes.Select(static tab => tab.Value[0])]));
            menu.Init(group, GetString(title, StringType.Null));
            menu.onValueChanged.Add(isOpen =>
            {
                if (isOpen && isShowing)
                    SetDefaut(menu, tabs);
            });
        }
    }

    /// <summary>The tab that is on, or the first.</summary>
    static void SetDefaut(ElasticMenu menu, UIToggle[] tabs)
    {
        // Opening can lead back here through onValueChanged; the check stops that second call from
        // opening the menu again.
        if (!menu.isElastic)
            menu.isElastic = true;
        (tabs.FirstOrDefault(static tab => tab.isOn) ?? tabs[0]).SwitchToggleOn();
    }

    void OnSelectedType(MuhonComposeTpl recipe)
    {
        // Choosing the same recipe again keeps the muhon already put in. Another recipe drops
        // them, as they were picked for other materials.
        if (recipe != curSelectedCompose)
            _chosen.AsSpan().Fill("");
        curSelectedCompose = recipe;
        HideBag();
        RefreshSelectedType();
    }

    /// <summary>What was chosen stays chosen while it is there.</summary>
    void RefreshSelectedType()
    {
        _request.End();
        if (curSelectedCompose is not { } recipe)
            return;
        // The level itself is enough: a recipe for 30 is locked at 29 and open at 30. Without a
        // role the level counts as 0.
        var (isLock, made) = (recipe.OpenLv > (Role?.mLevel ?? 0), recipe.ID.ToString());
        item_Out.Open([new MuhonComposeParam { composeType = MuhonComposeType.Out, isLock = isLock, itemID = made }]);
        // The cost is written as id:count, so "x:20" gives x and 20. A text that doesn't split
        // into exactly two parts gives no id, and the cell is then opened as locked, which counts
        // as affordable.
        var (thing, count) = recipe.CostSoulBall.Split(':') is [var id, var number] ? (id, TemplateUtilTools.IntParse(number)) : ("", 0);
        item_Capital.Open([new MuhonComposeParam { composeType = MuhonComposeType.Capital, isLock = isLock || thing.Length == 0, itemID = thing, num = count }]);
        for (var i = 0; i < _materials.Length; i++)
        {
            // A recipe with one material gives an empty id for the second cell, which is opened as
            // locked and so doesn't hold up IsAllThere.
            var material = recipe.Materials.ElementAtOrDefault(i) ?? "";
            var muhon = Bag.Find(_chosen[i]);
            // The muhon has left the bag, so its id is dropped and the cell waits for a new
            // choice.
            if (muhon is null)
                _chosen[i] = "";
            _materials[i].Open([new MuhonComposeParam { composeType = MuhonComposeType.ComposeItem, isLock = isLock || material.Length == 0, itemID = material, num = 1, packItem = muhon, onClick = ShowBag }]);
        }
        Write("txt_SuccessRate", $"{recipe.Ratio}%");
        Write("txt_OpenLv", isLock ? LabelTool.RedString(recipe.OpenLv.ToString()) : recipe.OpenLv.ToString());
        Write("txt_btn", GetString(recipe.Desc, StringType.Null));
        // Has to come after the cells are opened, since IsAllThere reads what their OnOpen worked
        // out. A level that is too low is named before missing things; null means that nothing
        // stands in the way.
        Child<Button>("btn_Compose").ShowReady(isLock ? Local("FuncOpenLv", recipe.OpenLv) : IsAllThere ? null : Local("TooFewThings"));
        ShowPropsInfo(made);
        // An open bag is listed again, so that it doesn't offer muhon that are gone.
        if (_asked >= 0)
            ShowChoice();
    }

    /// <summary>What the new one gives.</summary>
    void ShowPropsInfo(string made)
    {
        // The base properties are the whole of it for a new muhon: at level 1, GetProps would add
        // the others with a ratio of 1 - 1 = 0.
        if (UtilsItem.GetItemInfo(made, 0) is MuhonItemInfo info)
            MuhonCells.ShowProps(Child<LoopList>("root_Props"), PackDataViewMuhonItem.Of(info).baseProp);
    }

    // The bag

    void ShowBag(MuhonComposeItem cell, string itemID)
    {
        // Set before ShowChoice, which needs 0 or 1 here to find the material.
        _asked = Array.IndexOf(_materials, cell);
        Show("root_Bag", true);
        ShowChoice();
    }

    /// <summary>Without the one that goes in already.</summary>
    void ShowChoice()
    {
        var items = Bag.GetPackItemsByItemId(curSelectedCompose!.Materials[_asked]);
        // 1 - _asked is the other cell: when cell 0 asks, the muhon in _chosen[1] is left out, so
        // one muhon can't go in twice.
        items.RemoveAll(muhon => muhon.uniqueId == _chosen[1 - _asked]);
        Write("txt_BagNum", $"{Bag.muhonDataViewObjectItems.Count}/{Bag.mCapactity}");
        Show("tip_Empty", items.Count == 0);
        Child<LoopList>("scroll_Bag").Show<NormalItem, PackDataViewMuhonItem>(items, FreshMuhonCallBack);
    }

    void FreshMuhonCallBack(NormalItem cell, PackDataViewMuhonItem muhon) => cell.Open([MuhonCells.Of(muhon, () =>
    {
        // Written before HideBag, which sets _asked to -1.
        _chosen[_asked] = muhon.uniqueId;
        HideBag();
        RefreshSelectedType();
    })]);

    void HideBag()
    {
        _asked = -1;
        Show("root_Bag", false);
    }

    // Making it

    bool IsAllThere => item_Capital.affordable && _materials.All(static cell => cell.affordable);

    /// <summary>
    /// The chosen ids are turned into places only now, because a muhon may have moved since it was
    /// picked. Empty choices fall out through OfType, so a recipe with one material sends a single
    /// place.
    /// </summary>
    void Compose()
    {
        if (curSelectedCompose is not { } recipe)
            return;
        if (!IsAllThere)
            SystemText.ShowNoneSystemText(NotAllThere, null);
        else if (_request.Begin())
            MessageHandler.OnComposeMuhon(recipe.ID.ToString(), [.. _chosen.Select(Bag.Find).OfType<PackDataViewMuhonItem>().Select(static muhon => muhon.index)]);
    }

    void OnMuhonComposeSuccess(Args? args)
    {
        // Ended for either result, so that the player can try again after a failure; only a
        // success plays the effect.
        _request.End();
        if (args is [MuhonComposeRet.COMPOSE_RET_SUCC, ..])
            UtilTools.InstantiateUIEffect(Child("root_effect"), SuccessEffect, 1, default, UIFlag + 1, null);
    }
}
