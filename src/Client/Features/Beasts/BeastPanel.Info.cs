/*
 * Lists the beasts, shows what the chosen one wears and gives, and sends the player's requests
 * about it. OpenInfo registers the callbacks and draws when this part was closed, and otherwise
 * only switches between properties and bag; CloseInfo takes the callbacks back and returns the
 * pooled rows. A click on a row sets selectBeastIndex and redraws through ShowChosen. Requests go
 * out through MessageHandler without changing the shown state, which is redrawn when worn gear,
 * the fighting table or ExpendNum changes.
 */
using static Vela.Client.PoolManagerUtils;

namespace Vela.Client;

public partial class BeastPanel // the beasts, what the chosen one wears and gives, and whether it fights
{
    /// <summary>What stands beside the chosen beast.</summary>
    enum BeastInfoPage { None, Prop, Bag }

    // What the player is told.
    const int TakenOff = 150010, NothingWorn = 150011, SentOut = 150012, PlaceAsked = 150014, CalledBack = 150018;

    UICommonBind root_Info = null!, root_Prop = null!;
    UIImage img_Icon = null!;
    Button _takeAllOff = null!;
    Button btn_Fight = null!, btn_UnFight = null!, btn_AddBeast = null!;
    readonly List<BeastEquipItem> beastEquipItems = [];
    readonly List<BeastPropItem> propItems = [];
    readonly List<BeastSkillItem> skillItems = [];

    /// <summary>
    /// None means that this part is closed. Chosen is null then, and OpenInfo takes it as the sign
    /// to register and draw everything.
    /// </summary>
    BeastInfoPage lastPage;
    BeastConfigTpl[] beasts = [];
    /// <summary>The place of the chosen beast in the list. It is remembered while the panel is hidden.</summary>
    int selectBeastIndex;

    /// <summary>
    /// Null also when the remembered index lies outside the list.
    /// </summary>
    BeastConfigTpl? Chosen => lastPage == BeastInfoPage.None ? null : beasts.ElementAtOrDefault(selectBeastIndex);

    void InitInfo()
    {
        root_Info = Child<UICommonBind>("root_Info");
        root_Prop = Child<UICommonBind>("root_Prop");
        (img_Icon, _takeAllOff) = (root_Info.Get<UIImage>("img_Icon")!, root_Info.Get<Button>("btn_UnEquip")!);
        (btn_Fight, btn_UnFight, btn_AddBeast) = (root_Info.Get<Button>("btn_Fight")!, root_Info.Get<Button>("btn_UnFight")!, root_Info.Get<Button>("btn_AddBeast")!);
        for (var slot = 1; slot <= BeastRules.Slots; slot++)
        {
            // The slot's number names its object, item_Equip1 onwards, and is also its
            // BeastSlotType. It is set here because the place needs it when it is opened.
            var place = UIManager.ViewOn<BeastEquipItem>(root_Info.Get<SceneObject>($"item_Equip{slot}")!);
            place.slotType = (BeastSlotType)slot;
            beastEquipItems.Add(place);
        }
        BindButton(_takeAllOff, () => AskIfFighting(TakeAllOff));
        BindButton(btn_Fight, SendOut);
        BindButton(btn_UnFight, CallBack);
        BindButton(btn_AddBeast, BuyPlace);
    }

    void OpenInfo(BeastInfoPage page)
    {
        // Asked before lastPage is overwritten. The new page in turn has to be set before
        // ShowInfo, since ShowChosen draws nothing while Chosen is null.
        var isNew = lastPage == BeastInfoPage.None;
        lastPage = page;
        if (isNew)
            ShowInfo();
        root_Prop.sceneObject.SetActive(page == BeastInfoPage.Prop);
        if (page == BeastInfoPage.Prop)
            HideBag();
        else
            ShowBag();
        ShowProps();
    }

    void CloseInfo()
    {
        // Closing what is already closed does nothing, so the callbacks are taken back once for
        // each opening.
        if (lastPage == BeastInfoPage.None)
            return;
        // From here on Chosen is null, so a ShowChosen or ShowProps that still comes returns at
        // once.
        lastPage = BeastInfoPage.None;
        HideBag();
        root_Prop.sceneObject.SetActive(false);
        // Asking for no rows gives them all back to their pool.
        FitProps(0);
        FitSkills(0);
        foreach (var place in beastEquipItems)
            place.Close();
        Worn.UnRegistBeastEquipUpdateCallback(OnBeastEquipBoxUpdate);
        BindPropManager.UnBindProp(Role, "ExpendNum", OnBeastNumChanged);
        Role?.beastFightRecordData.UnRegistCallback(OnBeastUpdate);
        LoopScrollManager.Clear(root_Info.Get<LoopList>("scroll_Beast"));
        root_Info.sceneObject.SetActive(false);
    }

    void ShowInfo()
    {
        root_Info.sceneObject.SetActive(true);
        Worn.RegistBeastEquipUpdateCallback(OnBeastEquipBoxUpdate);
        // Filled before ExpendNum is bound, because the first call of that binding already lists
        // the beasts. Empty without the table.
        beasts = TemplateManager.GetTemplateData<BeastConfigData>()?.GetAll() ?? [];
        BindPropManager.BindProp(Role, "ExpendNum", OnBeastNumChanged, FirstCall: true); // it lists them
        Role?.beastFightRecordData.RegistCallback(OnBeastUpdate);
        ShowChosen();
    }

    void ShowBeasts() => root_Info.Get<LoopList>("scroll_Beast")!.Show([.. beasts.Index()], (BeastItem row, (int Index, BeastConfigTpl Beast) entry) =>
    {
        row.tog.group = root_Info.Get<UIToggleGroup>("tog_group")!;
        row.Open([new BeastParam(entry.Beast, () => OnSelectedBeast(entry.Index))]);
        // Set silently and after Open has bound the toggle, so that drawing the list doesn't count
        // as a click and choose a beast again.
        row.tog.SetIsOnSilently(entry.Index == selectBeastIndex);
    });

    void OnSelectedBeast(int index)
    {
        selectBeastIndex = index;
        ShowChosen();
        ShowBeastBag(); // another one is proud of other things
    }

    void ShowChosen()
    {
        if (Chosen is not { } beast)
            return;
        BindIcon(img_Icon, beast.Icon);
        root_Info.Write("txt_BeastName", GetString(beast.ID, StringType.BeastName));
        // The places are opened before the button below is set: bActivity tells of the piece that
        // each has just looked up.
        foreach (var place in beastEquipItems)
            place.Open([beast.ID]);
        _takeAllOff.ShowReady(beastEquipItems.Exists(static place => place.bActivity) ? null : Local("WearsNothing"));
        ShowProps();
        ShowSkills(beast.Skills.Split(','));
        ShowFighting();
    }

    void ShowFighting()
    {
        // 0 means that no beast is chosen; what was drawn before then stays.
        if (GetSelectBeastId() is not (not 0 and var beast))
            return;
        var isFighting = BeastRules.IsFighting(beast);
        img_Icon.isEnabled = isFighting;
        root_Info.Show("effect_Active", isFighting);
        btn_Fight.sceneObject.SetActive(!isFighting);
        // Gives the reason only to a beast that is neither fighting nor ready.
        btn_Fight.ShowReady(isFighting || BeastRules.IsReady(beast) ? null : Local("FillAllPlaces"));
        btn_UnFight.sceneObject.SetActive(isFighting);
        root_Info.Show("redpoint_Fight", BeastRules.IsReady(beast));
    }

    void ShowPlaces()
    {
        if (Role is not { } role)
            return;
        // Beasts out fighting against places, such as 2/3. The button for another place goes once
        // the bought ones reach BeastCostCarry.
        root_Info.Write("txt_BeastNum", $"{role.beastFightRecordData.GetItems().Count}/{role.BeastPlaces}");
        btn_AddBeast.sceneObject.SetActive(role.beastExpendNum < GameConfigManager.GetIntVal("BeastCostCarry"));
    }

    void OnBeastNumChanged(IGameSceneObject? role)
    {
        if (Role is not { } own)
            return;
        role?.QueryPropInt("ExpendNum", ref own.beastExpendNum); // the role itself may hear of it later
        ShowPlaces();
        ShowBeasts(); // with a free place more of them are worth a look
    }

    void OnBeastUpdate(RecordMode mode, int beast, BeastFightRecordItem row)
    {
        // One beast more or less in the fight changes both the buttons of the chosen one and the
        // count of used places.
        DrawSoon(ShowFighting);
        DrawSoon(ShowPlaces);
    }

    void OnBeastEquipBoxUpdate(UpdataType type, string index) => DrawSoon(ShowChosen);

    // What it gives

    void ShowProps()
    {
        if (Chosen is not { } beast)
            return;
        var own = BeastPacks.Row(beast.PackID)?.GetPropsListWithoutZero() ?? [];
        var worn = Worn.GetEquipsPropByBeastID(beast.ID).GetPropsListWithoutZero();
        // Rows follow the beast's own properties, and what gear adds to one stands beside it, "0"
        // if nothing. The rows are fitted first because Zip stops at the shorter side.
        FitProps(own.Count);
        foreach (var (row, (name, value)) in propItems.Zip(own))
            row.Open([new BeastPropParam(Local(name), UtilsProp.GetPorpValueStr(name, value), worn.TryGetValue(name, out var more) ? UtilsProp.GetPorpValueStr(name, more) : "0")]);
    }

    void FitProps(int count) => Fit(propItems, count, PoolKey.Prefab_BeastPropItem, root_Prop.Get<SceneObject>("prefab_Prop")!, root_Prop.Get<SceneObject>("root_Props")!);
    void FitSkills(int count) => Fit(skillItems, count, PoolKey.Prefab_BeastSkillItem, root_Prop.Get<SceneObject>("prefab_Skill")!, root_Prop.Get<SceneObject>("root_Skills")!);

    void ShowSkills(string[] skills)
    {
        var shown = new List<BeastSkillParam>();
        foreach (var skill in skills)
        {
            // An entry such as 12:3 gives skill 12 at level 3, and 12003 as the number built from
            // both. An entry of another form becomes 0 and 0, and is shown only if there is a row
            // for skill 0.
            var (id, level) = skill.Split(':') is [var number, var grade] && int.TryParse(number, out var i) && int.TryParse(grade, out var g) ? (i, g) : (0, 0);
            if (PassiveSkillRegData.GetTpl(id.ToString()) is { } row)
                shown.Add(new(id, id * 1000 + level, row.sIcon, level));
        }
        FitSkills(shown.Count);
        foreach (var (cell, skill) in skillItems.Zip(shown))
            cell.Open([skill]);
    }

    /// <summary>Takes as many rows from their pool as are needed, and gives back the others.</summary>
    static void Fit<T>(List<T> rows, int count, string pool, SceneObject template, SceneObject parent) where T : SubPanelLogic, new()
    {
        // Shrinks from the end, so the rows that stay keep their order and needn't be moved.
        while (rows.Count > count)
        {
            UIManager.RecycleCommonUI<T>(pool, rows[^1].sceneObject);
            rows.RemoveAt(rows.Count - 1);
        }
        // Ends early when the pool yields no row. There may then be fewer rows than asked for,
        // which the callers bear because they pair rows and values by Zip.
        while (rows.Count < count && UIManager.LoadCommonUIs<T>(pool, template) is { } row)
        {
            row.transform.AttachTo(parent.transform);
            row.transform.SetAsLastSibling();
            rows.Add(row);
        }
    }

    // What the player asks for. Each asks anew which beast is chosen: a question may stand open for a while.

    /// <summary>A beast that loses a piece comes back: the player should know.</summary>
    internal void AskIfFighting(Action take)
    {
        // For a beast that isn't fighting, take runs at once; otherwise it runs from the callback
        // of the message box. It must therefore not count on the choice being the same as when the
        // question was put.
        if (BeastRules.IsFighting(GetSelectBeastId()))
            SystemPrompt.ShowMsgBox("", GetString("BeastPanelTips", StringType.Null), PromptType.Style.CANCEL_OK, _ => take(), sureText: "573");
        else
            take();
    }

    void TakeAllOff()
    {
        if (GetSelectBeastId() is not (not 0 and var beast))
            return;
        var isWorn = Worn.GetEquipsByBeastID(beast).Count > 0;
        if (isWorn)
            MessageHandler.OnLogicRequestBeastOneKeyTakeOff(beast);
        // Shown right after the request is sent, without waiting for an answer.
        SystemText.ShowNoneSystemText(isWorn ? TakenOff : NothingWorn, null);
    }

    void SendOut()
    {
        if (Role is not { } role || GetSelectBeastId() is not (not 0 and var beast))
            return;
        // Gives 0 when nothing stands in the way, otherwise the number of the text that tells the
        // player why. That number is shown as it is, and nothing is sent.
        var refusal = BeastRules.WhyNotFight(role.beastFightRecordData.GetItems().Count, role.BeastPlaces, Worn.GetEquipsByBeastID(beast).Count);
        if (refusal == 0)
            MessageHandler.OnLogicRequestBeastFight(beast);
        SystemText.ShowNoneSystemText(refusal == 0 ? SentOut : refusal, null);
    }

    void CallBack()
    {
        if (GetSelectBeastId() is not (not 0 and var beast))
            return;
        MessageHandler.OnLogicRequestBeastRecall(beast);
        SystemText.ShowNoneSystemText(CalledBack, null);
    }

    void BuyPlace()
    {
        var item = GameConfigManager.GetStrVal("BeastCostItem");
        if (Role is not { } role || role.beastExpendNum >= GameConfigManager.GetIntVal("BeastCostCarry"))
            return;
        // The price follows from the places bought so far and is fixed when the question opens, so
        // the player pays attention to the same number that is checked later.
        var price = BeastRules.PriceOfPlace(GameConfigManager.GetStrVal("BeastCostCount"), role.beastExpendNum);
        SystemPrompt.ShowMsgBox("", GetString("BeastAddTips", StringType.Null, [UtilsItem.GetColorName(item, 0), price]), PromptType.Style.CANCEL_OK, _ =>
        {
            // Counted at the answer, since the player may have spent some meanwhile. If the role
            // is gone by then, the comparison with null is false and no request is sent.
            var isEnough = Role?.GetItemCountByItemId(item) >= price;
            if (isEnough)
                MessageHandler.OnLogicRequestBeastExpendFightNum();
            SystemText.ShowNoneSystemText(isEnough ? PlaceAsked : BeastRules.TooFewForPlace, null);
        }, sureText: "573");
    }
}
