/*
 * Shows the strengthening tab for the selected piece and animates the result of a request. A click
 * notes the position and the current step, then sends; while the answer is out, SelectStrenPart
 * redraws only the costs, so the old step stays visible. The answer starts TweenStren, whose
 * tweens follow one another through tweenCount and redraw the rows after each step, until
 * EndStrengthening may move on to another piece. RealLevel reads the current data, whereas
 * lastStrenLv is where the animation starts. ClearStrenItem must run before SelectStrenPart, and
 * HideStrenPart gives the pooled rows and cells back.
 */
using static Vela.Client.CRoleObject;
using static Vela.Client.MoneyRecordData;

namespace Vela.Client;

public partial class EquipPanel // strengthening
{
    const int OneStep = 0, ManySteps = 1; // what is asked for
    const int ManyGained = 2, OneGained = 1; // what the server answers
    const int FlyingEffect = 34021;
    const float FlyingSeconds = 1, BetweenFlights = .3f;
    const string Most = "max";

    /// <summary>Seconds in which the ring fills for one step.</summary>
    public static float TweenTime => .2f;

    SceneObject strenNorPart = null!, strenNonePart = null!, maxStrenPart = null!, strenMidPoint = null!, strenCommonItem = null!, strenOneRP = null!, strenTenRP = null!;
    SceneObject effStren = null!, effStren3 = null!, effStrenOneKey = null!;
    Text strenName = null!, strenMaxLv = null!, lblCurStrLv = null!, lblNextStrLv = null!;
    UIScroll strenPropSR = null!, strenCapitalSR = null!, strenCostItemSR = null!;
    Slider strenSlider = null!;
    UISceneBox strenWeapon = null!;

    /// <summary>The position for which a request is out. Until its answer comes, the level that shows waits for the animation.</summary>
    int _strengthening;
    /// <summary>The step that showed before, and how many are still to be animated.</summary>
    int lastStrenLv, tweenCount;
    /// <summary>
    /// Clock.Time at the last flight, by which ShowStrenEff spaces the flights.
    /// </summary>
    float lastTime;
    NormalItem? strenMidNorItem;
    readonly Dictionary<string, NormalItem> strenCostItemDic = [];
    /// <summary>
    /// The very delegates that were registered for the costs on show; ForgetCosts needs them, and
    /// the currency as key, to unregister.
    /// </summary>
    Dictionary<CapitalType, DelegateFunction> strenMoneyCallBackDic = [];
    Dictionary<string, PackDataUpdataCallBack> strenItemCallBackDic = [];

    /// <summary>
    /// Counted in steps, not in shown levels, and read anew at each use, so it can differ between a
    /// click and its answer.
    /// </summary>
    int RealLevel => UtilsItem.GetEquipStrenCurLv(GetSelectEquipPos());
    /// <summary>
    /// 0 when no equipment is selected, so that any step from 0 counts as the highest and
    /// ClickStrenEvent sends nothing.
    /// </summary>
    int HighestLevel => selectEquipItem?.itemInfo is EquipItemInfo info ? UtilsItem.GetEquipStrenMaxLv(info.EquipStep, info.quality) : 0;

    void InitStrenPart(UICommonBind part)
    {
        SceneObject Child(string name) => part.Get<SceneObject>(name)!;
        (strenNorPart, strenNonePart, maxStrenPart) = (Child("NorPart"), Child("NonePart"), Child("MaxPart"));
        (strenMidPoint, strenCommonItem, strenOneRP, strenTenRP) = (Child("MidPoint"), Child("PropBase"), Child("OnePoint"), Child("TenPoint"));
        (effStren, effStren3, effStrenOneKey) = (Child("34046"), Child("34044"), Child("Equip_IntensifyEffectsView"));
        (strenName, strenMaxLv, lblCurStrLv, lblNextStrLv) = (part.Get<Text>("StrenName")!, part.Get<Text>("StrenLv")!, part.Get<Text>("StrenBefore")!, part.Get<Text>("StrenAfter")!);
        (strenPropSR, strenCapitalSR, strenCostItemSR) = (part.Get<UIScroll>("PropSR")!, part.Get<UIScroll>("CapitalSR")!, part.Get<UIScroll>("ItemSR")!);
        (strenSlider, strenWeapon) = (part.Get<Slider>("Slider")!, part.Get<UISceneBox>("StrenWeapon")!);
        // The spark has no tween of its own; it follows the values that the slider reports.
        BindSlider(strenSlider, SyncStrenEffect);
        BindButton(part.Get<Button>("OneStren"), () => ClickStrenEvent(OneStep));
        BindButton(part.Get<Button>("FiveStren"), () => ClickStrenEvent(ManySteps));
    }

    void OpenStrenPart()
    {
        // A request left over from an earlier opening must not hold back the level in
        // SelectStrenPart.
        _strengthening = 0;
        Listeners.Add(MessageHandler.equipStrenDelegate, OnEquipStrenCallBack);
    }

    void HideStrenPart()
    {
        // Comes first, since the end of a running tween would draw rows and register costs again
        // after they were given back.
        Tween.KillAll(strenSlider);
        ClearStrenItem();
        ClearStrenItems();
        lastTime = 0;
        GiveBackAll(PoolManagerUtils.PoolKey.Prefab_EquipCapitalItem, strenCapitalSR);
        foreach (var cell in strenCostItemDic.Values)
            UIManager.RecycleNormalItem(cell);
        strenCostItemDic.Clear();
    }

    static void GiveBackAll(string pool, UIScroll list)
    {
        // Runs from the last child to the first, so that a child leaving the list doesn't shift
        // the ones still to be visited.
        for (var i = list.content!.childCount - 1; i >= 0; i--)
            PoolManagerUtils.PushPrefab(pool, list.content.GetChild(i).sceneObject);
    }

    void ClearStrenItem()
    {
        HeldWeapon.Hide(strenWeapon);
        UIManager.RecycleNormalItem(strenMidNorItem);
        strenMidNorItem = null;
        ForgetCosts();
    }

    /// <summary>
    /// Must run before the dictionaries are replaced, or the old callbacks could no longer be
    /// unregistered. Without a role only the dictionaries are emptied.
    /// </summary>
    void ForgetCosts()
    {
        foreach (var (type, call) in strenMoneyCallBackDic)
            ObjectManager.mRole?.moneyData.UnRegistMoneyCallback(type, call);
        foreach (var call in strenItemCallBackDic.Values)
            ObjectManager.mRole?.RemovePackDataUpdataCallBack(call);
        strenMoneyCallBackDic.Clear();
        strenItemCallBackDic.Clear();
    }

    /// <summary>
    /// Expects ClearStrenItem to have run, as ShowTab sees to: a cell still held in strenMidNorItem
    /// would be overwritten here and never recycled.
    /// </summary>
    void SelectStrenPart()
    {
        effStren.SetActive(false);
        strenNorPart.SetActive(selectEquipItem is not null);
        strenNonePart.SetActive(selectEquipItem is null);
        if (selectEquipItem?.itemInfo is not { } info)
            return;
        // The middle shows the weapon's model if HeldWeapon can show one, and otherwise an
        // ordinary item cell.
        if (info is not EquipItemInfo piece || !HeldWeapon.Show(strenWeapon, piece))
        {
            strenMidNorItem = UIManager.CreateNormalItem(info, 0);
            strenMidNorItem.Alive()?.transform.AttachTo(strenMidPoint.transform);
            strenMidNorItem.Alive()?.HideLevel();
        }
        strenName.text = UtilsItem.GetColorName(info);
        // While a request for this position is out, the new row may already be here. Drawing it
        // now would give away the result before the animation, so only the costs are renewed,
        // whose callbacks ClearStrenItem has dropped.
        if (_strengthening != GetSelectEquipPos())
            ShowEquipProp();
        else
            ShowStrenCost();
    }

    /// <summary>The state as it is, without any animation.</summary>
    void ShowEquipProp()
    {
        var level = RealLevel;
        // A tween still running would overwrite the value set next, and its end would go on with
        // the old steps.
        Tween.KillAll(strenSlider);
        strenSlider.value = GetStrenExp(level);
        lastStrenLv = level;
        effStrenOneKey.SetActive(false);
        ShowEquipProp(level, bShowEff: false);
    }

    /// <summary>What strengthening gives at a step, and what the next shown level will.</summary>
    /// <param name="bShowEff">Marks what has just grown.</param>
    void ShowEquipProp(int realStrenLv, bool bShowEff)
    {
        const int steps = StrengthenRules.StepsPerShownLevel;
        var (info, most) = (selectEquipItem?.itemInfo as EquipItemInfo, HighestLevel);
        var isHighest = realStrenLv >= most;
        // Whole division drops the steps within a level: at step 2 * steps + 1 the texts read 2
        // and 3.
        lblCurStrLv.text = (realStrenLv / steps).ToString();
        lblNextStrLv.text = isHighest ? Most : (realStrenLv / steps + 1).ToString();
        strenMaxLv.text = (most / steps).ToString();
        maxStrenPart.SetActive(isHighest);
        strenNorPart.SetActive(!isHighest);
        ClearStrenItems();
        // Compares with the same point one shown level later, not with the next single step.
        var (now, then) = (UtilsItem.GetStrenAddPackByFalseLv(info, realStrenLv), UtilsItem.GetStrenAddPackByFalseLv(info, realStrenLv + steps));
        foreach (var (name, value) in now)
            AddProp(name, value, then.TryGetValue(name, out var next) ? isHighest ? Most : UtilsProp.GetPorpValueStr(name, next) : null, bShowEff);
        // Properties that only the later level brings get a row too, starting from 0.
        foreach (var (name, value) in then)
            if (!now.ContainsKey(name))
                AddProp(name, 0, UtilsProp.GetPorpValueStr(name, value), bShowEff);
        // Runs after each animated step as well, but the costs come from RealLevel, not from the
        // step passed in.
        if (!isHighest)
            ShowStrenCost();
    }

    void AddProp(string name, int value, string? next, bool showsGrowth)
    {
        if (PoolManagerUtils.PopPrefab(PoolManagerUtils.PoolKey.Prefab_EquipStrenItem, strenCommonItem) is not { } row)
            return;
        row.transform.AttachTo(strenPropSR.content!);
        // Rows from the pool are put at the end, so the list keeps the order of the calls.
        row.transform.SetAsLastSibling();
        row.SetActive(true);
        var names = row.Get<UICommonBind>()!;
        names.Write("CurName", $"{Local(name)}:");
        names.Write("CurValue", UtilsProp.GetPorpValueStr(name, value));
        names.Write("NextValue", next ?? "");
        ShowMark(names.Get<SceneObject>("34019")!, showsGrowth);
    }

    void ClearStrenItems() => GiveBackAll(PoolManagerUtils.PoolKey.Prefab_EquipStrenItem, strenPropSR);

    void ShowStrenCost()
    {
        // Drops the former callbacks first; otherwise each redraw would add another set for the
        // same costs.
        ForgetCosts();
        // A row of the table holds the price of reaching its step, hence the + 1.
        if (EquipStrengthenData.GetTpl(RealLevel + 1, GetSelectEquipPos()) is not { } next)
            return;
        strenMoneyCallBackDic = ShowCapitalCost(next.capitalDic, strenCapitalSR);
        strenItemCallBackDic = ShowItemCost(next.itemDic, strenCostItemDic, strenCostItemSR);
    }

    /// <summary>How far the ring is filled at a step.</summary>
    float GetStrenExp(int boxLv) =>
        StrengthenRules.Progress(boxLv, step => EquipStrengthenData.GetTpl(step, GetSelectEquipPos())?.capitalDic.Values.FirstOrDefault() ?? 0);

    // Asking, and the answer

    void ClickStrenEvent(int type)
    {
        // Read once, so that the price, the limit and the start of the animation all rest on the
        // same step.
        var level = RealLevel;
        if (ObjectManager.mRole is not { } role || EquipStrengthenData.GetTpl(level + 1, GetSelectEquipPos()) is not { } next)
            return;
        // The first currency that falls short ends the click, and HaveEnoughMoney is asked to show
        // its tip.
        foreach (var (capital, amount) in next.capitalDic)
            if (!role.HaveEnoughMoney((CapitalType)capital, amount, jumpTo: true, null, showTip: true))
                return;
        // Prices go by step and position, but the limit by the piece's EquipStep and quality, so a
        // price alone doesn't mean that the piece can go further.
        if (level >= HighestLevel)
            return;
        (_strengthening, lastStrenLv) = (GetSelectEquipPos(), level);
        // Sent only after position and step are noted, because SelectStrenPart and the answer both
        // rely on them.
        MessageHandler.OnLogicStrenEquip(type, _strengthening);
    }

    /// <summary>The new row can come before or after this answer. If it comes after, it is shown without an animation.</summary>
    void OnEquipStrenCallBack(Args? args)
    {
        var position = _strengthening;
        _strengthening = 0;
        if (position != GetSelectEquipPos() || curEquipTab != ItemDefine.EquipPanelTab.Strengthen)
            return; // the player looks at something else by now
        // If the row hasn't come yet, both steps are equal: tweenCount is 0, and one tween leads
        // to the same place without marking growth.
        TweenStren(lastStrenLv, RealLevel);
        if (args is [ManyGained or OneGained, ..])
            effStrenOneKey.SetActive(args[0] is ManyGained);
    }

    void TweenStren(int boxLv, int nextLv)
    {
        // Ends an earlier chain, which would otherwise count down the same tweenCount.
        Tween.KillAll(strenSlider);
        tweenCount = nextLv - boxLv;
        strenSlider.value = GetStrenExp(boxLv);
        TweenSlider(GetStrenExp(nextLv), boxLv);
    }

    /// <summary>One step after the other, and then to where the ring stays.</summary>
    void TweenSlider(float tweenEndValue, int boxLv)
    {
        if (tweenCount > 0)
            ShowStrenEff();
        var next = GetStrenExp(boxLv + 1);
        // From step 10 to 12 there are three tweens: to the fill of 11, to that of 12, and a last
        // one to tweenEndValue. A fill of 0 means that the step completes a level, so the ring
        // runs to 1 instead of back.
        var target = tweenCount == 0 ? tweenEndValue : next > 0 ? next : 1; // a whole level fills the ring
        Tween.Value(strenSlider.value, target, TweenTime, value => strenSlider.value = value).For(strenSlider).OnEnd(() =>
        {
            // Draws the step this tween started from, so the rows trail the ring by one tween and
            // the last tween draws the final step. The first draws the old step, without marks.
            ShowEquipProp(boxLv, bShowEff: boxLv > lastStrenLv);
            if (tweenCount > 0)
            {
                // A full ring starts again from empty, or the next step would run backwards.
                if (strenSlider.value >= 1)
                    strenSlider.value = 0;
                tweenCount--;
                TweenSlider(tweenEndValue, boxLv + 1);
            }
            else
                EndStrengthening();
        });
    }

    /// <summary>When nothing more can be done to the piece, the next one comes.</summary>
    void EndStrengthening()
    {
        effStrenOneKey.SetActive(false);
        // Stays with the piece while IsCanEquip holds for it, or when there is no other to go to.
        if (selectEquipItem is not { } piece || UtilsItem.IsCanEquip(piece) || UtilsItem.GetCanEquipInfo() is not { } other || other == piece)
            return;
        selectEquipItem = other;
        ScrollToSelected();
        SelectEquip();
    }

    // Effects

    void ShowStrenEff()
    {
        ShowMark(effStren, true);
        // Steps follow each other faster than flights may: with steps starting at about 0, .2 and
        // .4 seconds, the second sends none and the third does. The mark above replays for each
        // step.
        if (Clock.Time - lastTime < BetweenFlights)
            return;
        lastTime = Clock.Time;
        // The effect is destroyed when its flight ends, since nothing else here keeps hold of it.
        UtilTools.InstantiateUIEffect(strenCapitalSR.sceneObject, FlyingEffect, 1, default, UIFlag + 2, effect =>
            Tween.To(effect.transform, static t => t.position, static (t, place) => t.position = place, strenMidPoint.transform.position, FlyingSeconds)
                .OnEnd(() => Instance.Get<DEffectControl>()?.DestroyEffect(FlyingEffect, effect)));
    }

    /// <summary>Shows an effect of the layout from its beginning, or hides it.</summary>
    static void ShowMark(SceneObject effect, bool shows)
    {
        if (shows)
            Replay(effect);
        else
            effect.SetActive(false);
    }

    /// <summary>A spark runs ahead of the ring.</summary>
    void SyncStrenEffect(float sliderValue)
    {
        if (strenSlider.fillRect.Alive() is not { } ring)
            return;
        effStren3.SetActive(sliderValue > 0);
        // Sine goes to x and cosine to y, so 0 lies at the top and .25 at the right; half the
        // ring's width is the radius.
        var (sin, cos) = MathF.SinCos(sliderValue * MathF.Tau);
        effStren3.transform.localPosition = ring.localPosition + new Vector3(sin, cos, 0) * (ring.size.X / 2);
    }
}
