/*
 * Draws the places for worn runes and the details of the chosen one, and asks to raise it.
 * ShowPatternInfo draws the places and keeps their icons in patternNorDic; SelectPattern must
 * follow it, because it shows details only for a rune whose place has an icon. Clicks on an icon
 * and notices from Worn change selectPatternItem and its place, then draw again. The icons are
 * borrowed and go back in CloseMountPart. Places count from 1, while patternRoots counts from 0.
 */
using static Vela.Client.MoneyRecordData;
using static Vela.Client.PoolManagerUtils;

namespace Vela.Client;

public partial class BattlePatternPanel // the places for runes, and the chosen one
{
    UICommonBind mountPart = null!, _effects = null!;
    readonly UICommonBind[] patternRoots = new UICommonBind[MessageDefine.PatternNum];
    /// <summary>
    /// Icons by place. An entry exists only while the place shows a rune, and SelectPattern relies
    /// on that.
    /// </summary>
    readonly Dictionary<int, NormalItem> patternNorDic = [];
    NormalItem? curPatternNor;
    /// <summary>The worn rune whose details are shown, and its place.</summary>
    PackDataViewPatternItem? selectPatternItem;
    /// <summary>
    /// The raise button sends this place. The add button of an empty place changes only
    /// selectPatternIdx, so the rune in the details stays the one to be raised.
    /// </summary>
    int selectRealPatternIdx = 1;
    /// <summary>The place for the next rune of the bag.</summary>
    int selectPatternIdx = 1;
    /// <summary>The place that is being filled; 0 once another one was chosen.</summary>
    int _filled;

    void InitMountPart()
    {
        mountPart = Child<UICommonBind>("MountPart");
        _effects = mountPart.Get<UICommonBind>("Effects")!;
        for (var i = 0; i < patternRoots.Length; i++)
        {
            // A copy for each turn of the loop: the click runs later, when the shared i has
            // already reached the end.
            var place = i + 1;
            patternRoots[i] = mountPart.Get<UICommonBind>($"UIToggle{i}")!;
            BindButton(patternRoots[i].Get<Button>("Img_Add"), () =>
            {
                selectPatternIdx = place;
                ShowBagInfo(GetPackItem(0));
            });
        }
        BindButton(mountPart.Get<Button>("Btn_Style3"), () =>
        {
            // Changing a rune aims the bag at the place of the one in the details and asks for its
            // subType, or 0 with nothing chosen.
            selectPatternIdx = selectRealPatternIdx;
            ShowBagInfo(GetPackItem(selectPatternItem?.Info?.subType ?? 0));
        });
        BindButton(mountPart.Get<Button>("Btn_Style1"), () => MessageHandler.OnLogicUpPattern(selectRealPatternIdx));
        BindButton(mountPart.Get<Button>("PreviewBtn"), () => _preview.sceneObject.SetActive(true));
        BindButton(mountPart.Get<Button>("Button"), GoToTower);
    }

    /// <summary>It has many runes, but opens long after their function: then the player reads when.</summary>
    static void GoToTower()
    {
        if (ObjectManager.mRole?.CheckFuncActivity(CRoleObject.AFMFunction.AFM_HEROPEDIGREE, showTip: true) == true)
            UIManager.CreatePanel<HeroComposePanel>();
    }

    /// <summary>
    /// Nothing is chosen at first, so the first rune that is added while the panel is open becomes
    /// the chosen one.
    /// </summary>
    void OpenMountPart()
    {
        (selectPatternItem, selectPatternIdx) = (null, 1);
        Listeners.Add(ObjectManager.mRole?.moneyData, CapitalType.CAPITAL_RUNE, RefreshPatternCapital, now: true);
        Listeners.Add(Worn.packDataDelegate, OnPatternEquipCallBack);
        Listeners.Add(Worn.Resized, ShowPatternInfo);
    }

    void CloseMountPart()
    {
        foreach (var (_, icon) in patternNorDic)
            UIManager.RecycleNormalItem(icon);
        // Emptied together with giving back, so the next opening doesn't draw into icons that were
        // already recycled.
        patternNorDic.Clear();
        GiveBack(ref curPatternNor);
        ClearPatternProps();
    }

    void ClearPatternProps()
    {
        GiveBackRows(PoolKey.Prefab_PatternCurProp, mountPart.Get<SceneObject>("PropRoot")!);
        GiveBackRows(PoolKey.Prefab_PatternProp, mountPart.Get<SceneObject>("UpPropRoot")!);
    }

    void ShowMount()
    {
        patternTab = BattlePatternTab.Mount;
        ShowPatternInfo();
        SelectPattern();
    }

    void ShowPatternInfo()
    {
        // The notice comes from the template after the last open place: with 3 open it is that of
        // number 4. Without such a template the notice is hidden.
        var open = Worn.enableNum;
        var next = RuneUnLockData.GetTpl(open + 1);
        mountPart.Show("Tex_Notice", next is not null);
        if (next is not null)
            mountPart.Write("Tex_Notice", Plain(next.Desc));
        for (var place = 1; place <= patternRoots.Length; place++)
            ShowPlace(place, isOpen: place <= open);
        // Shown only when the number of worn runes equals the number of places.
        _effects.Show("34049", Worn.mPackItems.Count == patternRoots.Length);
    }

    /// <summary>
    /// A place is locked, open and empty with the add button, or filled with an icon. The effects
    /// are named from 0, so place 1 shows "0".
    /// </summary>
    void ShowPlace(int place, bool isOpen)
    {
        var (root, rune) = (patternRoots[place - 1], Worn.mPackItems.GetValueOrDefault(place));
        root.Show("Img_Lock", !isOpen);
        root.Show("Img_Add", isOpen && rune is null);
        _effects.Show($"{place - 1}", rune is not null);
        root.Write("Tex_SkillLevel4", rune?.itemInfo is { } info ? $"<color={info.nameColor}>LV.{rune.level}</color>" : "");
        var icon = patternNorDic.GetValueOrDefault(place);
        if (rune is null)
        {
            // Given back and taken out of the dictionary together, so no recycled icon is used
            // again.
            GiveBack(ref icon);
            patternNorDic.Remove(place);
            return;
        }
        // An existing icon is opened again too, so its click holds the rune that is here now and
        // not the one before it.
        icon = ShowIcon(icon, root.Get<SceneObject>("Point")!, rune.itemInfo, () =>
        {
            selectPatternIdx = selectRealPatternIdx = place;
            (selectPatternItem, _filled) = (rune, 0);
            // Comes after the place is set, since the red point of the details is read by
            // selectRealPatternIdx.
            RefreshRedPoint(null);
            SelectPattern();
        });
        if (icon is not null)
            patternNorDic[place] = icon;
    }

    void SelectPattern()
    {
        for (var place = 1; place <= patternRoots.Length; place++)
            patternRoots[place - 1].Show("Checkmark", selectPatternItem?.index == place);
        // A chosen rune that was taken off is still held in selectPatternItem, but its place has
        // lost the icon, so the part for no choice is shown.
        var isShown = selectPatternItem is { } chosen && patternNorDic.ContainsKey(chosen.index);
        mountPart.Show("NoSelectPart", !isShown);
        mountPart.Show("SelectPart", isShown);
        if (!isShown)
        {
            GiveBack(ref curPatternNor);
            return;
        }
        var rune = selectPatternItem!;
        curPatternNor = ShowIcon(curPatternNor, mountPart.Get<SceneObject>("Point")!, rune.itemInfo);
        mountPart.Write("Tex_Title2", GetNameWithLv(rune));
        ClearPatternProps();
        var next = UtilsItem.GetPatternProperty(rune.Info, rune.level + 1);
        // The curve may end before the properties do.
        var canRise = next.Count > 0 && rune.Info is { } info && RuneUpLevelData.GetTpl(info.upType, rune.level + 1) is not null;
        mountPart.Show("NorPart", canRise);
        mountPart.Show("Text_MaxLV", !canRise);
        // Walks the properties of the present level and adds a row to both lists. At level 10 the
        // added value comes from level 11, and a property that is missing there shows "Max".
        foreach (var (name, value) in UtilsItem.GetPatternProperty(rune.Info, rune.level))
        {
            var (title, shown) = (Local(name), UtilsProp.GetPorpValueStr(name, value));
            if (AddRow(PoolKey.Prefab_PatternCurProp, mountPart.Get<SceneObject>("BaseProp")!, mountPart.Get<SceneObject>("PropRoot")!) is { } now)
            {
                now.Write("Tex_Title", title);
                now.Write("Tex_Value", shown);
            }
            if (AddRow(PoolKey.Prefab_PatternProp, mountPart.Get<SceneObject>("BaseUpProp")!, mountPart.Get<SceneObject>("UpPropRoot")!) is not { } up)
                continue;
            up.Write("Tex_Title", title);
            up.Write("Tex_Value", shown);
            up.Write("Tex_AddValue", next.TryGetValue(name, out var then) ? UtilsProp.GetPorpValueStr(name, then) : Local("Max"));
        }
        // The cost depends on the level as well as on the money, so it is written on each choice
        // too. Without a role the amount is 0.
        RefreshPatternCapital(ObjectManager.mRole?.moneyData.MRune ?? 0);
    }

    void RefreshPatternCapital(long amount)
    {
        if (selectPatternItem is { Info: { } info } rune && RuneUpLevelData.GetTpl(info.upType, rune.level + 1) is { } next)
            mountPart.Write("Cost", UtilTools.BuildConsumeString(amount, next.UpExp));
    }

    /// <summary>A worn rune came, changed or went. The one that came is the chosen one, unless the player has chosen another meanwhile.</summary>
    void OnPatternEquipCallBack(Args? notice)
    {
        // Takes a type followed by the place as text: ADD with "3" means place 3. Other notices
        // are ignored.
        if (notice is not [UpdataType type, string index, ..] || !int.TryParse(index, out var place))
            return;
        var rune = Worn.mPackItems.GetValueOrDefault(place);
        // The same place may now hold another object, for instance with a new level, and the
        // details must read that one.
        if (selectPatternItem?.index == place && rune is not null)
            selectPatternItem = rune;
        if (type == UpdataType.ADD && rune is not null && (selectPatternItem is null || _filled == place))
        {
            selectPatternIdx = selectRealPatternIdx = place;
            selectPatternItem = rune;
        }
        if (patternTab != BattlePatternTab.Mount)
            return; // the tab draws all when it is shown again
        ShowPatternInfo();
        SelectPattern();
    }
}
