/*
 * Fills one scrolling list with faces or with equipment and writes what the player taps into an
 * input field that belongs to whoever opened the panel. OnInit binds the fixed controls; OnOpen
 * takes the field and callbacks, listens for the channel's rest and switches the first face tab
 * on. The tabs lead through ShowFaceInfo or ShowItems to ShowPage, which lays out the grid, sets
 * the page dots and starts the list. OnLeave undoes what OnOpen took: the two subscriptions, the
 * list's cells and the pooled tabs and dots.
 */
namespace Vela.Client;

/// <summary>
/// Faces and the role's equipment, to put into a line. It opens with the field that they go into, what to do when it closes, and what
/// sends the line. With the line's rectangle it opens below that, whose own button sends it.
/// </summary>
public class FaceBagPanel : PanelLogic
{
    const string TabPool = "Prefab_ExpressionTab", FacePool = "Prefab_ExpressionItem", DotPool = "Prefab_ExpressionSilderItem";
    const float ItemScale = .8f, OtherPage = .35f;

    static readonly FriendDefine.ExpressionInfo ItemPage = new() { width = 64, height = 64, spaceX = 24, spaceY = 8, row = 2 };

    LoopList _list = null!;
    GridGroup gridLayout = null!;
    Text lblPage = null!, countDownText = null!;
    SceneObject baseToggleItem = null!, baseItem = null!, baseSliderBgItem = null!, countDownImage = null!;
    UIToggleGroup toggleRoot = null!;
    Transform slider = null!;
    Button btnSend = null!;

    readonly List<SceneObject> expressionTabList = [], pageSliderList = [];
    List<PackDataViewBaseItem> curPackageList = [];
    /// <summary>
    /// The measures that GetAllPageNum counts with, so ShowPage has to set them before it asks for
    /// the number of pages.
    /// </summary>
    FriendDefine.ExpressionInfo _page = ItemPage;
    InputField? outInputField;
    Action? _close, _send;

    public override void OnInit()
    {
        base.OnInit();
        (_list, lblPage, countDownText) = (Child<LoopList>("UIHScroll_FaceBag"), Child<Text>("PageLabel"), Child<Text>("CountDownText"));
        gridLayout = _list.content!.sceneObject.Get<GridGroup>()!;
        (baseToggleItem, baseItem, baseSliderBgItem) = (Child("FaceBaseItem"), Child("baseItem"), Child("BaseBG"));
        (toggleRoot, slider) = (Child<UIToggleGroup>("FaceBagList"), Child("UITGFacePage").transform);
        (btnSend, countDownImage) = (Child<Button>("ButtonSend"), Child("CountDownImage"));
        BindUIToggle(Child<UIToggle>("FaceBagShare"), on => { if (on) ShowItems(); });
        // The recent faces are read anew each time the tab goes on, so those used since then are
        // among them.
        BindUIToggle(Child<UIToggle>("FaceBagRecent"), on => { if (on) ShowFaceInfo(RecentFaces()); });
        BindButton(Child<Button>("ButtonSpace"), () => Write(" "));
        BindButton(Child<Button>("ButtonDelete"), Erase);
        BindButton(Child<Button>("Button"), () => Leave(write: false), ButtonAniType.none);
        BindButton(Child<Button>("ButtonClose"), () => Leave(write: false));
        BindButton(Child<Button>("ButtonChange"), () => Leave(write: true));
        // The callback is looked up at the tap, so this one binding serves whatever the last
        // OnOpen was given.
        BindButton(btnSend, () => _send?.Invoke());
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // The arguments go by position: field, close, send, line. One that is missing or of
        // another type becomes null, and without a field the taps write nothing.
        outInputField = showParams?.ElementAtOrDefault(0) as InputField;
        (_close, _send) = (showParams?.ElementAtOrDefault(1) as Action, showParams?.ElementAtOrDefault(2) as Action);
        var bag = (UIRect)ChildAt("Bag").transform;
        var line = showParams?.ElementAtOrDefault(3) as UIRect;
        bag.anchoredPosition = bag.anchoredPosition with { X = line.Alive() is { } above ? LeftOf(above) : 0 };
        btnSend.sceneObject.SetActive(line == null);
        Show("Button", line == null); // it would lie over the other one
        ChatModule.StartChatCDCallback += StartSenBtnTimeDown;
        ChatModule.DelChatCDCallback += EndSenBtnTimeDown;
        // A rest may already be running when the panel opens, and its start is then not announced
        // again, so the state is read once here.
        ShowRest();
        ShowExpressionTab();
    }

    float LeftOf(UIRect line)
    {
        // Corner 0 is the lower left one. Brought into this panel's space and measured from its
        // left edge, a corner at X -400 in a panel that begins at -640 gives 240.
        Span<Vector3> corners = stackalloc Vector3[4];
        line.GetWorldCorners(corners);
        return transform.InverseTransformPoint(corners[0]).X - ((UIRect)transform).rect.Left;
    }

    protected override void OnLeave()
    {
        ChatModule.StartChatCDCallback -= StartSenBtnTimeDown;
        ChatModule.DelChatCDCallback -= EndSenBtnTimeDown;
        // The cells go back through the despawn callback of the page that is showing, the tabs and
        // dots through their own pools.
        LoopScrollManager.Clear(_list);
        GiveBack(TabPool, expressionTabList);
        GiveBack(DotPool, pageSliderList);
    }

    static void GiveBack(string pool, List<SceneObject> objects)
    {
        foreach (var o in objects)
            PoolManagerUtils.PushPrefab(pool, o);
        // An emptied list keeps an object from being given back twice, and lets the next tabs
        // count their places from 0 again.
        objects.Clear();
    }

    /// <param name="write">The player goes on with the keyboard.</param>
    void Leave(bool write)
    {
        // Both are held in locals, so whatever hiding sets off can't change which field gets the
        // keyboard and which callback runs last.
        var (field, close) = (outInputField, _close);
        HideSelf();
        if (write)
            field.Alive()?.Activate();
        close?.Invoke();
    }

    // Writing

    void Write(string text)
    {
        if (outInputField.Alive() is not { } field)
            return;
        // A limit of 0 means none, and then there is nothing to count.
        if (field.characterLimit > 0)
        {
            // A face counts as one letter, however long its code is.
            var room = field.characterLimit - field.text.Length;
            if (ChatModule.GetSeenLength(text) > room)
                return;
            // The limit grows by the letters that aren't seen. With limit 40, 38 letters written
            // and a face code of 5, the room is 2, the limit becomes 44 and the text 43, which
            // leaves room for 1.
            field.characterLimit += text.Length - ChatModule.GetSeenLength(text);
        }
        field.text += text;
    }

    /// <summary>The last character; a face is one.</summary>
    void Erase()
    {
        // A closing brace takes everything from the last opening one with it: "hi{abc}" becomes
        // "hi". Without an opening brace only the one character goes.
        if (outInputField.Alive() is { text.Length: > 0 } field)
            field.text = field.text[..(field.text.EndsWith('}') && field.text.LastIndexOf('{') is >= 0 and var face ? face : field.text.Length - 1)];
    }

    void OnClickFace(string name)
    {
        if (outInputField.Alive() is null)
            return;
        Write($"{{{name}}}");
        Config.SetExpression(Role?.mstrUid ?? "", name);
    }

    void OnClickItem(ItemInfo item)
    {
        if (outInputField.Alive() is not { } field)
            return;
        field.text = ""; // a line has one link
        Write(ChatModule.AddItemUrl(ChatUrl.UrlType.Equip, item, 0));
    }

    // Pages

    void ShowExpressionTab()
    {
        foreach (var page in ChatModule.HandleExpression())
        {
            if (PoolManagerUtils.PopPrefab(TabPool, baseToggleItem) is not { } tab)
                continue;
            tab.transform.AttachTo(toggleRoot.transform);
            // The count before adding is the tab's own index, which keeps the tabs in the order of
            // the pages.
            tab.transform.siblingIndex = expressionTabList.Count;
            tab.SetActive(true);
            tab.FindChild<Text>("Text")!.text = GetString(page.id, StringType.Null);
            var toggle = tab.Get<UIToggle>()!;
            toggle.SetToggleGroup(toggleRoot, setMemberValue: true);
            // A tab from the pool may still be on from its last use. It is switched off silently,
            // so that only the switch after the loop shows a page.
            toggle.Set(false, sendCallback: false);
            BindUIToggle(toggle, on => { if (on) ShowFaceInfo(page); });
            expressionTabList.Add(tab);
        }
        expressionTabList.FirstOrDefault()?.Get<UIToggle>()!.SwitchToggleOn();
    }

    /// <summary>
    /// Remembered names that IsExpression doesn't accept are left out, so the list shows no cell
    /// for them.
    /// </summary>
    static FriendDefine.ExpressionInfo RecentFaces() => new()
    {
        id = "Current", width = 48, height = 48, spaceX = 10, spaceY = 10, row = 2, expressionList = [.. Config.GetExpression(Role?.mstrUid ?? "").Where(ChatModule.IsExpression)],
    };

    void ShowFaceInfo(FriendDefine.ExpressionInfo page)
    {
        var faces = page.expressionList;
        // Cells are reused for other faces while scrolling, so icon and tap are bound again for
        // the index at each fill.
        ShowPage(page, faces.Count, (cell, index, _) =>
        {
            BindIcon(cell.Get<UIImage>(), faces[index]);
            BindButton(cell.Get<Button>(), () => OnClickFace(faces[index]));
        }, static (cell, _) => PoolManagerUtils.PushPrefab(FacePool, cell.sceneObject), _ => PoolManagerUtils.PopPrefab(FacePool, baseItem));
    }

    /// <summary>What the role wears, and then what lies in the bag.</summary>
    void ShowItems()
    {
        // The order here is the order of the cells, and TakeItem looks items up by index, so the
        // list must be complete before ShowPage starts.
        curPackageList = Role is not { } role ? [] :
            [.. Instance.Get<RoleEquipDataView>()!.selfEquipDatas.Values, .. role.GetPackageItemData().GetCertainKindOfItems(ItemInfoType.Equip, 0).mList.Select(uid => role.GetItemByUID(uid)!)];
        ShowPage(ItemPage, curPackageList.Count, static (_, _, _) => { }, static (cell, _) =>
        {
            // TakeItem has made the cell smaller; it goes back at full size for its next user.
            cell.localScale = Vector3.One;
            UIManager.RecycleNormalItem(cell);
        }, TakeItem);
    }

    /// <summary>
    /// Makes the cell for one certain item, which is why the fill callback of ShowItems has nothing
    /// to do. Gives null if no cell could be made.
    /// </summary>
    SceneObject? TakeItem(int index)
    {
        var info = curPackageList[index].itemInfo!;
        var cell = UIManager.CreateNormalItem(info, 0, () => OnClickItem(info));
        if (cell.Alive() is { } made)
            made.transform.localScale = new(ItemScale);
        return cell.Alive()?.sceneObject;
    }

    void ShowPage(FriendDefine.ExpressionInfo page, int count, LoopScrollManager.LoopScrollCallBack fill, LoopScrollManager.DespawnCallBack despawn, LoopScrollManager.SpawnCallBack spawn)
    {
        // The old cells go first, before the grid gets the measures of the new page.
        LoopScrollManager.Clear(_list);
        _page = page;
        (gridLayout.cellSize, gridLayout.spacing, gridLayout.constraintCount) = (new(page.width, page.height), new(page.spaceX, page.spaceY), page.row);
        GiveBack(DotPool, pageSliderList);
        for (var i = GetAllPageNum(count); i > 0; i--)
            if (PoolManagerUtils.PopPrefab(DotPool, baseSliderBgItem) is { } dot)
            {
                dot.transform.AttachTo(slider);
                dot.SetActive(true);
                pageSliderList.Add(dot);
            }
        ShowPlace(0);
        // The list reports its place as a fraction of pages; rounding marks the nearer one, so 1.4
        // gives the second dot and 1.6 the third.
        LoopScrollManager.Start(_list, count, fill, despawn, spawn, pages => ShowPlace((int)MathF.Round(pages)));
    }

    /// <summary>How many pages so many cells take.</summary>
    public int GetAllPageNum(int count)
    {
        // The last column needs no gap, hence one gap is added to the width: 520 wide with cells
        // of 64 and gaps of 24 gives 544 / 88, so 6 columns. At least 1 keeps the division below
        // from zero.
        var columns = Math.Max((int)((((UIRect)_list.transform).size.X + _page.spaceX) / (_page.width + _page.spaceX)), 1);
        // Rounds up: with 6 columns and 2 rows, 12 cells take one page, 13 take two and 0 take
        // none.
        return (count + columns * _page.row - 1) / (columns * _page.row);
    }

    /// <summary>
    /// Pages count from 0 here and from 1 in the label. With a single page or none, both dots and
    /// label stay away.
    /// </summary>
    void ShowPlace(int page)
    {
        slider.sceneObject.SetActive(pageSliderList.Count > 1);
        lblPage.text = pageSliderList.Count > 1 ? $"{page + 1}/{pageSliderList.Count}" : "";
        for (var i = 0; i < pageSliderList.Count; i++)
            pageSliderList[i].Get<UIImage>()!.color = Color.White.WithAlpha(i == page ? 1 : OtherPage);
    }

    // The channel rests

    void StartSenBtnTimeDown(ChatType channel, int seconds) => ShowRest();
    /// <summary>
    /// What the callbacks bring is not used; ShowRest asks ChatModule for the present state
    /// instead.
    /// </summary>
    void EndSenBtnTimeDown(ChatType channel) => ShowRest();

    void ShowRest()
    {
        // Below 0 there is no rest; 0 still counts as one and keeps the button locked.
        var seconds = ChatModule.GetTimeDown();
        btnSend.interactable = seconds < 0;
        countDownImage.SetActive(seconds >= 0);
        btnSend.GetInChildren<Text>(inactive: true)!.enabled = seconds < 0; // it would be read behind the seconds
        countDownText.text = $"({seconds}s)";
    }
}
