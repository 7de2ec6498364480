/*
 * Shows the role's state of training beside the next one, and lets the player break through when
 * power and cost allow it. RefreshInfo draws both states, then RefreshPower and RefreshCastItem
 * handle the two conditions, which they also do alone when power or bag change. The button sends a
 * request, and the new state arrives as a change of TrainStateLevel, which leads to OnRankChange.
 * Signs, the cost cell, the effect and the model are held by the panel and released in OnLeave.
 */
using Look = Vela.Client.AssemblerControl.AssembleRoleForCustom;

namespace Vela.Client;

/// <summary>The state of training that the role has, and the next one with what it takes to break through.</summary>
public sealed class TrainStatePanel : PanelLogic
{
    /// <summary>
    /// The first two are effects, the last two are system texts.
    /// </summary>
    const int AroundRole = 34035, BreaksThrough = 34018, TooWeak = 20152, BrokeThrough = 20153;

    UISceneBox _stage = null!;
    SceneObject? effectIns;
    /// <summary>
    /// Stands for the effect that was asked for last. Closing it makes ShowEffect's callback throw
    /// away an effect that comes too late.
    /// </summary>
    Ticket? _effect;
    NormalItem? _cost;
    /// <summary>
    /// Set by RefreshPower and read by ShowWhetherReady and OnClickBreakBtn, so RefreshPower has to
    /// run before them.
    /// </summary>
    bool hasEnoughPower;
    /// <summary>The signs: that of the present state twice, and that of the next one.</summary>
    SceneObject?[] iconsArr = new SceneObject?[3];

    /// <summary>
    /// Looked up afresh at each use, so it follows the role's level. Null if that level has no row.
    /// </summary>
    static TrainStateTpl? State => TrainStateData.GetTpl(Role?.trainStateLevel ?? 0);

    public override void OnInit()
    {
        _stage = Child<UISceneBox>("SceneBox");
        BindButton(Child<Button>("Btn_Close"), HideSelf);
        BindEntry(Child<Button>("Btn_Up"), nameof(StrongerPanel));
        BindEntry(Child<Button>("Btn_Breath"), nameof(MeridianPropPanel));
        BindButton(Child<Button>("Btn_Preview"), ShowPreview);
    }

    public override void OnOpen(Args? showParams)
    {
        if (Role is not { } role)
            return;
        Listeners.Add(role.NewsOf("TrainStateLevel"), OnRankChange);
        Follow(RefreshPower, role.ChangesOf("BattleAbility"));
        Follow(RefreshCastItem, role.BagChanges);
        // The effect is placed on the model, so it has to wait until the model is there.
        RoleModel.Show(_stage, _ => ShowEffect(AroundRole));
        RefreshInfo();
    }

    protected override void OnLeave()
    {
        foreach (var icon in iconsArr)
            AssetManager.Despawn(icon);
        // ShowTrainStateIcon gives back what it finds in a slot, so the slots must not keep signs
        // that were already returned.
        iconsArr = new SceneObject?[3];
        // Ended while the model that it was created on still exists.
        EndEffect();
        _stage.ClearModels(Instance.Get<AssemblerControl>()!.UnloadModel, destroyRoot: true);
        GiveCostBack();
        OnHidePreview();
    }

    // What is, and what comes

    void RefreshInfo()
    {
        if (State is not { } state)
            return;
        ShowState(state, 0, "StateName", "Tex_fightValue", "Tex_StateName");
        if (TrainStatePackData.GetTpl(state.Package) is { } pack)
        {
            AssetManager.ShowTrainStateIcon(ref iconsArr[1], Child("StateName(1)").transform, state.LevelID);
            ShowPack(pack, "", "(1)");
        }
        var next = TrainStateData.GetTpl(state.NextlevelID);
        if (next is not null && TrainStatePackData.GetTpl(next.Package) is { } more)
        {
            ShowState(next, 2, "StateName(2)", "Tex_nextFightValue", "Tex_NextName");
            Show("Img_up", next.FightAbility > state.FightAbility);
            ShowPack(more, "(2)", "(3)");
        }
        // The last state names no next one. The comparison and the cost then give way to Tex_Last.
        Show("Next", next is not null);
        Show("BottomView", next is not null);
        Show("Tex_Last", next is null);
        // Goes before RefreshCastItem, which judges the button by the power found here.
        RefreshPower();
        RefreshCastItem();
    }

    /// <summary>
    /// The slot is the index in iconsArr, and the sign that it held is given back when the new one
    /// is shown.
    /// </summary>
    void ShowState(TrainStateTpl state, int slot, string place, string power, string name)
    {
        AssetManager.ShowTrainStateIcon(ref iconsArr[slot], Child(place).transform, state.LevelID);
        Write(power, state.FightAbility.ToString());
        Write(name, state.Name);
    }

    /// <summary>The first two properties of a pack.</summary>
    void ShowPack(BasePropTpl pack, params ReadOnlySpan<string> rows)
    {
        var properties = (UtilsProp.TranlateBasePack(pack, 1) ?? []).ToArray();
        // The rows are endings of field names: "(2)" writes Tex_Title2(2) and Tex_Value(2). Where
        // the pack has too few properties the fields are blanked, so nothing of an earlier state
        // stays.
        for (var i = 0; i < rows.Length; i++)
        {
            var isThere = i < properties.Length;
            Write("Tex_Title2" + rows[i], isThere ? $"{Local(properties[i].Key)}:" : "");
            Write("Tex_Value" + rows[i], isThere ? properties[i].Value.ToString() : "");
        }
    }

    // What it takes

    void RefreshPower()
    {
        if (Role is not { } role || State is not { } state)
            return;
        // Reaching the number is enough: 500 of 500 is shown green, 499 red.
        hasEnoughPower = role.power >= state.NeedPower;
        var power = role.power.ToString();
        Write("Tex_Need", $"{(hasEnoughPower ? LabelTool.GreenString(power) : LabelTool.RedString(power))} / {state.NeedPower}");
        ShowWhetherReady(state);
    }

    /// <summary>
    /// Lack of power is named first; the cost is looked at once the power suffices.
    /// </summary>
    void ShowWhetherReady(TrainStateTpl state) => Child<Button>("Btn_Break").ShowReady(hasEnoughPower ? UtilTools.WhyNotPay(state.sNeedItem) : Local("TooLittlePower"));

    void RefreshCastItem()
    {
        if (Role is not { } role || State is not { } state)
            return;
        // This runs at each change of the bag, so the former cell goes back before another is
        // loaded.
        GiveCostBack();
        // "200011:3" becomes item 200011 and count 3. An empty text or another form gives count 0,
        // which means no cost.
        var cost = state.sNeedItem.Split(':') is [var item, var count] ? (Item: item, Count: UtilTools.IntParse(count)) : default;
        Show("BreakItem", cost.Count > 0);
        ShowWhetherReady(state);
        // Bound anew each time, because the action holds the cost of the state that was current
        // when it was made.
        BindButton(Child<Button>("Btn_Break"), () =>
        {
            if (cost.Count > 0)
                OnClickBreakBtn(cost.Item, cost.Count);
            else
                MessageHandler.RequestTrainState();
        });
        // Comes after the binding, so the button works even if there is no cost or no cell to show
        // it in.
        if (cost.Count == 0 || UIManager.LoadNormalItem() is not { } cell)
            return;
        _cost = cell;
        cell.transform.AttachTo(Child("CastItem").transform);
        cell.Open([new NormalItem.NormalItemParam { itemInfo = UtilsItem.GetItemInfo(cost.Item, 0), showTip = true, num = cost.Count, ownNum = role.GetItemCountByItemId(cost.Item) }]);
    }

    void GiveCostBack()
    {
        UIManager.RecycleNormalItem(_cost);
        _cost = null;
    }

    public void OnClickBreakBtn(string item, int count)
    {
        // The item is checked before the power. Without a role the comparison with true fails as
        // well, and nothing is sent.
        if (Role?.HaveEnoughItem(item, count, jumpTo: true) != true)
            return;
        if (hasEnoughPower)
            MessageHandler.RequestTrainState();
        else
            SystemText.ShowNoneSystemText(TooWeak, null);
    }

    // The great moment

    void OnRankChange()
    {
        if (Role is not { } role)
            return;
        // State reads the role's level afresh, so this already draws the state that was reached.
        RefreshInfo();
        if (_stage.selfModel.Alive() is { } model)
            Instance.Get<DEffectControl>()!.CreateEffect(BreaksThrough, model, model.transform.position, hasWeight: false, static effect => effect.SetLayerDeep(GameLayer.Layer_UIModel));
        // 0 means that there is no film. The figure in it gets the role's own looks, sex and job,
        // copied into a new Look.
        if (GameConfigManager.GetIntVal("GODOFFICIAL_CG_ID") is not 0 and var film && role.GetAssemblerInfo() is { } own)
            Instance.Get<SequenceControl>()?.StartCG(SequenceControl.CGMode.LocalCG,
                [film, new Look { boneId = own.boneId, hairId = own.hairId, faceId = own.faceId, clothId = own.clothId, hudOffset = own.hudOffset, sex = role.sex, job = role.job }]);
        SystemText.ShowNoneSystemText(BrokeThrough, null);
    }

    void ShowEffect(int id)
    {
        // Ends the former effect and closes its ticket, so at most one is kept.
        EndEffect();
        if (_stage.selfModel.Alive() is not { } model)
            return;
        var ticket = Ticket.Renew(ref _effect);
        Instance.Get<DEffectControl>()!.CreateEffect(id, model, model.transform.position, hasWeight: false, effect =>
        {
            // Creation answers through a callback, and by then the panel may have been left or
            // another effect asked for. Such an effect is destroyed at once instead of being kept.
            if (!ticket.Take())
            {
                Instance.Get<DEffectControl>()!.DestroyEffect(id, effect);
                return;
            }
            effect.SetLayerDeep(GameLayer.Layer_UIModel);
            effectIns = effect;
        });
    }

    void EndEffect()
    {
        _effect?.Close();
        // Destroys under AroundRole, the one id that ShowEffect is called with. Another id would
        // have to be remembered beside effectIns.
        if (effectIns.Alive() is { } effect)
            Instance.Get<DEffectControl>()?.DestroyEffect(AroundRole, effect);
        effectIns = null;
    }

    // All states

    void ShowPreview()
    {
        if (UiPanelData.GetTpl(nameof(TrainStatePreView)) is null)
            return;
        // The place is shown before the preview is opened in it. The preview gets this panel as
        // its argument.
        Show("SubView", true);
        SubUIManager.OpenSubUI<TrainStatePreView>(panelName, Child("SubView").transform, args: [this]);
    }

    /// <summary>
    /// Also runs from OnLeave, whether or not a preview was opened.
    /// </summary>
    public void OnHidePreview()
    {
        SubUIManager.CloseSubUI<TrainStatePreView>(panelName);
        Show("SubView", false);
    }
}
