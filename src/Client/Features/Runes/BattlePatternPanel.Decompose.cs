/*
 * Lists the bag of runes, lets the player choose some by colour toggle or by clicking cells, and
 * sends the places of the chosen ones to be taken apart. RefreshDecomposeSR rebuilds and sorts the
 * list, then SelectDecompose derives the choice from it. ShowRunes comes last, because a cell
 * reads its mark from selectDecomposeDic. That dictionary goes by place in the bag, while _kept
 * goes by unique id, so what was taken out is known again after a new listing. InitDecompose must
 * have bound the controls before OpenDecompse adds the listeners.
 */
using static Vela.Client.MoneyRecordData;
using static Vela.Client.PoolManagerUtils;

namespace Vela.Client;

public partial class BattlePatternPanel // taking runes apart: by colour, or one by one
{
    /// <summary>
    /// Toggle i stands for colour level i + 1, so UIToggle0 to UIToggle3 cover the levels 1 to 4.
    /// InitDecompose looks up that many toggles by name.
    /// </summary>
    const int Colors = 4;
    const float FlySeconds = 1;

    UICommonBind decomposePart = null!;
    LoopList _decomposeList = null!;
    List<PackDataViewPatternItem> decomposeBagList = [];
    /// <summary>The chosen ones by their places in the bag.</summary>
    readonly Dictionary<int, PackDataViewPatternItem> selectDecomposeDic = [];
    /// <summary>What the player has taken out, by id: it isn't chosen by itself again.</summary>
    readonly HashSet<string> _kept = [];
    /// <summary>The first one chooses all of the first colour, and so on.</summary>
    readonly List<UIToggle> decomposeTogList = [];
    /// <summary>
    /// The effects still in flight. One leaves the list when its tween ends or in
    /// ClearDecomposeEffs, and goes back to the pool at that moment.
    /// </summary>
    readonly List<SceneObject> decomposeEffList = [];

    void InitDecompose()
    {
        decomposePart = Child<UICommonBind>("ResolveModel");
        _decomposeList = decomposePart.Get<LoopList>("UIScroll")!;
        for (var i = 0; i < Colors; i++)
        {
            var toggle = decomposePart.Get<UIToggle>($"UIToggle{i}")!;
            decomposeTogList.Add(toggle);
            BindUIToggle(toggle, _ =>
            {
                // A toggle starts the choice afresh: a rune that was taken out by hand is chosen
                // again if its colour is on or it is elite.
                _kept.Clear();
                SelectDecompose();
                ShowRunes();
            });
        }
        BindButton(decomposePart.Get<Button>("DecomposeBtn"), Decompose);
    }

    void OpenDecompse()
    {
        selectDecomposeDic.Clear();
        _kept.Clear();
        var role = ObjectManager.mRole;
        Listeners.Add(role?.moneyData, CapitalType.CAPITAL_RUNE, OnCapitalCallback, now: true);
        Listeners.Add(role?.moneyData, CapitalType.CAPITAL_RUNE_CREAM, OnCapitalCallback2, now: true);
        Listeners.Add(role?.battlePatternCallback, OnDecomposeSucc);
        Listeners.Add(packView.packDataDelegate, OnDecomposeDelegate);
    }

    void OnCapitalCallback(long amount) => decomposePart.Write("CurCapital", amount.ToString());
    void OnCapitalCallback2(long amount) => decomposePart.Write("CurCapital2", amount.ToString());

    /// <summary>Lists the bag anew.</summary>
    void OnDecomposeSucc(Args? args)
    {
        if (patternTab != BattlePatternTab.Decompose)
            return; // the tab lists it when it is shown
        // The list must be filled first: the line for an empty bag and the cells both read it.
        RefreshDecomposeSR();
        decomposePart.Show("Img_NoRune", decomposeBagList.Count == 0);
        ShowRunes();
    }

    void ShowRunes() => _decomposeList.Show(decomposeBagList, RefreshDescompose);

    /// <summary>What goes leaves the others as they were chosen: the answer chooses anew, once for all of it.</summary>
    void OnDecomposeDelegate(Args? notice)
    {
        if (notice is not [UpdataType type, ..] || patternTab != BattlePatternTab.Decompose)
            return;
        if (type == UpdataType.REMOVE)
        {
            // DropGone compares with the bag as it is when it runs, not with this notice, so one
            // run covers all runes that are gone by then.
            DrawSoon(DropGone);
            return;
        }
        RefreshDecomposeSR();
        decomposePart.Show("Img_NoRune", decomposeBagList.Count == 0);
        ShowRunes();
    }

    void DropGone()
    {
        decomposeBagList.RemoveAll(rune => !packView.mPackItems.ContainsValue(rune));
        // The gone ones are gathered into an array first, so the dictionary isn't changed while
        // its values are walked. A rune's index must still be the key it was chosen under.
        foreach (var gone in selectDecomposeDic.Values.Except(decomposeBagList).ToArray())
            selectDecomposeDic.Remove(gone.index);
        RefreshDecomposeValue();
        decomposePart.Show("Img_NoRune", decomposeBagList.Count == 0);
        ShowRunes();
    }

    void RefreshDecomposeSR()
    {
        // This is a new list, so sorting it and dropping runes from it leave the bag itself
        // untouched.
        decomposeBagList = [.. packView.mPackItems.Values];
        // False sorts before true, so elite runes come last; colour and level are negated to put
        // the high ones first, and the place settles ties. Colour 4 level 2 gives (false, -4, -2)
        // and stands before colour 4 level 1 with (false, -4, -1). A rune without itemInfo would
        // make the sort throw.
        decomposeBagList.Sort(SortDescompose);
        SelectDecompose();
    }

    /// <summary>The best first; at the end what is good for nothing else.</summary>
    static int SortDescompose(PackDataViewPatternItem a, PackDataViewPatternItem b) =>
        (a.IsElite, -a.itemInfo!.iColorLevel, -a.level, a.index).CompareTo((b.IsElite, -b.itemInfo!.iColorLevel, -b.level, b.index));

    void SelectDecompose()
    {
        selectDecomposeDic.Clear();
        // Elite runes are chosen whatever the toggles say. Others must not be dear and need a
        // colour from 1 to 4 whose toggle is on: colour 3 reads decomposeTogList[2]. Colour 5 gets
        // in only by a click.
        foreach (var rune in decomposeBagList)
            if (!_kept.Contains(rune.uniqueId) && (rune.IsElite || !rune.IsDear && rune.itemInfo!.iColorLevel is >= 1 and <= Colors and var color && decomposeTogList[color - 1].isOn))
                selectDecomposeDic[rune.index] = rune;
        RefreshDecomposeValue();
    }

    void RefreshDecomposeValue()
    {
        // A stack number of 0 counts as one rune. A stack of 3 worth 50 each and a rune worth 20
        // with stack number 0 give 150 + 20, shown as "+170".
        var sum = selectDecomposeDic.Values.Sum(static rune => RuneUpLevelData.TotalExp(rune) * Math.Max(rune.StackNumber, 1));
        decomposePart.Write("NextCapital", $"+{sum}");
        decomposePart.Show("NextCapital", sum > 0);
    }

    void RefreshDescompose(UICommonBind names, PackDataViewPatternItem rune)
    {
        // The list draws a cell again for another rune, and ShowIcon gets no old icon here, so
        // without clearing first the icons and rows would pile up.
        ClearDecomposeItem(names);
        var mark = names.Get<SceneObject>("Select")!;
        ShowIcon(null, names.Get<SceneObject>("Point")!, rune.itemInfo, () =>
        {
            // Remove tells whether the rune was chosen, so one click handler does both. Only
            // taking out is remembered: a rune added by hand stays chosen until the next
            // SelectDecompose, unless that picks it too.
            if (selectDecomposeDic.Remove(rune.index))
                _kept.Add(rune.uniqueId);
            else
            {
                selectDecomposeDic[rune.index] = rune;
                _kept.Remove(rune.uniqueId);
            }
            mark.SetActive(selectDecomposeDic.ContainsKey(rune.index));
            RefreshDecomposeValue();
        }, count: rune.StackNumber);
        foreach (var (name, value) in UtilsItem.GetPatternProperty(rune.Info, rune.level))
            if (AddRow(PoolKey.Prefab_PatternDecomposeProp, decomposePart.Get<SceneObject>("BaseProp")!, names.Get<SceneObject>("PropRoot")!) is { } row)
            {
                row.Write("Tex_Title", Local(name));
                row.Write("Tex_Value", $"+{UtilsProp.GetPorpValueStr(name, value)}");
            }
        names.Write("ItemName", GetNameWithLv(rune));
        mark.SetActive(selectDecomposeDic.ContainsKey(rune.index));
    }

    static void ClearDecomposeItem(UICommonBind names)
    {
        GiveBackIcons(names.Get<SceneObject>("Point")!);
        ClearDecomposeProps(names.Get<SceneObject>("PropRoot")!);
    }

    static void ClearDecomposeProps(SceneObject parent) => GiveBackRows(PoolKey.Prefab_PatternDecomposeProp, parent);

    /// <summary>
    /// The values are a live view of the dictionary, not a copy. TakeChosenApart runs when
    /// Spare.Ask calls it and reads the choice again then.
    /// </summary>
    void Decompose() => Spare.Ask(selectDecomposeDic.Values, TakeChosenApart);

    void TakeChosenApart()
    {
        const int nothingChosen = 100064;
        if (selectDecomposeDic.Count == 0)
        {
            SystemText.ShowNoneSystemText(nothingChosen, null);
            return;
        }
        // The places are looked up anew by id, since the bag may have changed after the choice. A
        // rune that isn't found gives 0, and a single 0 stops the whole request: 3, 0, 7 sends
        // nothing and lists the bag again.
        var places = selectDecomposeDic.Values.Select(rune => packView.Find(rune.uniqueId)?.index ?? 0).ToArray();
        if (places.Contains(0))
        {
            SystemText.ShowNoneSystemText(RuneIsGone, null);
            OnDecomposeSucc(null);
            return;
        }
        ClearDecomposeEffs();
        TweenDescompose();
        var list = ValueList.Get();
        // The count goes first, then the places: the places 3 and 7 are sent as 2, 3, 7.
        list.AddInt32(places.Length);
        foreach (var place in places)
            list.AddInt32(place);
        MessageHandler.OnLogicUseSelectedItem(list);
        list.Release();
    }

    /// <summary>Something of each chosen one in sight flies to where it is gathered.</summary>
    void TweenDescompose()
    {
        var to = decomposePart.Get<SceneObject>("Point")!.transform.position;
        // The list's index is also the index in decomposeBagList, so both name the same rune.
        // PopPrefab is the last condition, so no effect is taken from the pool for a cell that is
        // skipped.
        for (var i = _decomposeList.firstCell; i < _decomposeList.firstCell + _decomposeList.cellCount; i++)
        {
            if (_decomposeList.CellAt(i) is not { } cell || decomposeBagList.ElementAtOrDefault(i) is not { } rune || !selectDecomposeDic.ContainsKey(rune.index)
                || PopPrefab(PoolKey.Prefab_PatternDecomposeEff, decomposePart.Get<SceneObject>("34021")!) is not { } effect)
                continue;
            effect.transform.AttachTo(decomposePart.transform);
            effect.transform.SetAsLastSibling();
            effect.SetActive(true);
            effect.transform.position = cell.transform.position;
            decomposeEffList.Add(effect);
            // The tween is tied to its effect by For, which is how ClearDecomposeEffs can stop it
            // before its end.
            Tween.To(effect.transform, static t => t.position, static (t, place) => t.position = place, to, FlySeconds).For(effect).OnEnd(() =>
            {
                decomposeEffList.Remove(effect);
                PushPrefab(PoolKey.Prefab_PatternDecomposeEff, effect);
            });
        }
    }

    void ClearDecomposeEffs()
    {
        foreach (var effect in decomposeEffList)
        {
            // Stopped before it is given back, or the tween would go on moving an object that lies
            // in the pool. The list is cleared after the loop, as it can't change while it is
            // walked.
            Tween.KillAll(effect);
            PushPrefab(PoolKey.Prefab_PatternDecomposeEff, effect);
        }
        decomposeEffList.Clear();
    }
}
