/*
 * Lets the player browse the looks for wings, and wear one or go and unlock it. OpenFormPage
 * starts listening for unlocks and for changes of the worn look, then picks a first look;
 * HideFormPage undoes that and must run before the panel drops its role. A click in the list, an
 * unlock and a change of "Wing" end in Choose, which redraws list, button and one of two detail
 * pages. The look under view is kept in selectWingSkinID, which the button's actions read when it
 * is pressed.
 */
namespace Vela.Client;

public sealed partial class WingPanel // choosing a pair
{
    const string Wear = "481", Unlock = "472", ComesAfterStep = "478", WouldCount = "559", Counts = "560";
    const int WornAlready = 150001;

    List<WingSkinItemData> skins = [];
    /// <summary>
    /// -1 while nothing is chosen, so that the first Choose after opening counts as a new look and
    /// loads its figure.
    /// </summary>
    int selectWingSkinID = -1;
    CostList _unlockCosts = null!;
    PropertyCompareView _skinProperties = null!;
    /// <summary>
    /// Set only once the role is known to have wings. Until then the cost list may still be null
    /// and nothing is registered, so HideFormPage has nothing to undo.
    /// </summary>
    bool _isFormOpen;

    LoopList SkinList => _form.Get<LoopList>("skinScroll")!;
    UISceneBox SelectBox => _form.Get<UISceneBox>("box_selectWing")!;

    void OpenFormPage()
    {
        selectWingSkinID = -1;
        if (!HasWings())
            return;
        _isFormOpen = true;
        _unlockCosts = UIManager.ViewOn<CostList>(_form.Get<SceneObject>("root_Cost")!);
        _unlockCosts.Changed.Clear();
        // Added after the clearing, which leaves this as the one handler however often the page
        // opens.
        _unlockCosts.Changed.Add(OnCostNumChanged);
        _skinProperties = UIManager.ViewOn<PropertyCompareView>(_form.Get<SceneObject>("prop_Skin")!);
        role!.fashionUnLockRecordData.RegistCallback(OnSkinUnlocked);
        BindPropManager.BindProp(role, "Wing", OnWornChanged);
        skins = wing.GetSkins();
        // FindIndex gives -1 when the worn look is not in the list; Max turns that into 0, the
        // first look. An empty list chooses nothing.
        var worn = Math.Max(0, skins.FindIndex(static skin => skin.skinID == wing.curSkin));
        ShowSkins();
        if (skins.Count > 0)
            Choose(skins[worn].skinID);
    }

    void ShowSkins() => SkinList.Show<SkinItem, WingSkinItemData>(skins, FreshItemsCallBack, from: skins.FindIndex(static skin => skin.skinID == wing.curSkin));

    void HideFormPage()
    {
        // Leaving the panel and switching to the other page both come here, even if this page was
        // never opened.
        if (!_isFormOpen)
            return;
        _isFormOpen = false;
        role?.fashionUnLockRecordData.UnRegistCallback(OnSkinUnlocked);
        BindPropManager.UnBindProp(role, "Wing", OnWornChanged);
        _unlockCosts.Changed.Remove(OnCostNumChanged);
        _unlockCosts.Clear();
        LoopScrollManager.Clear(SkinList);
        selectWingSkinID = -1;
        SelectBox.ClearModels(destroyRoot: true);
    }

    void FreshItemsCallBack(SkinItem item, WingSkinItemData skin)
    {
        if (FashionData.GetTpl(skin.skinID) is not { } look)
            return;
        item.Open([new SkinParam
        {
            skinID = look.ID,
            modelID = look.ID,
            state = look.ID == wing.curSkin ? 1 : 0,
            isActive = role?.IsFashionUnlock(look.ID) == true,
            UnlockCondition = wing.isStepSkin(look.ID) ? 2 : SkinParam.ByItems,
            name = GetString(look.ID, StringType.FashionName),
            icon = look.sFashionIcon,
            colorLevel = look.Color,
            refreshKey = "Wing",
            onClick = chosen => Choose(chosen.skinId),
        }]);
        // Choose sets selectWingSkinID before it calls ShowSkins, or the mark would stay on the
        // look chosen before.
        item.IsSelect = look.ID == selectWingSkinID;
    }

    /// <summary>The role itself, from behind, without anything else to hold.</summary>
    void ShowOnFigure(int skin)
    {
        const int place = 15;
        if (role?.GetAssemblerInfo() is not { } look)
            return;
        (look.wingId, look.weaponId, look.falunId) = ((ushort)skin, 0, 0);
        Instance.Get<AssemblerControl>()!.LoadThirdRoleModel(AssemblerControl.LoadModelEnum.Default, AssemblerControl.LEVELSTAGE, place, SelectBox, look,
            _ => SelectBox.SetPoint("Wings_15", dotween: false), isChangeRot: true);
    }

    /// <summary>
    /// Choosing the same look again keeps figure and texts, but brings button, costs and the list's
    /// marks up to date.
    /// </summary>
    void OnWornChanged(Core.IGameSceneObject? changed) => Choose(selectWingSkinID);

    void OnSkinUnlocked(RecordMode mode, int key, FashionUnLockRecordItem? item) => Choose(selectWingSkinID);

    void Choose(int skin)
    {
        if (FashionData.GetTpl(skin) is not { } look)
            return;
        // Only a different look loads the model anew. What follows runs each time, since the same
        // look may have been unlocked or put on meanwhile.
        if (selectWingSkinID != skin)
        {
            selectWingSkinID = skin;
            ShowOnFigure(skin);
            SetName(_form.Get<Text>("txt_selectName")!, skin);
            _form.Write("txt_selectInfo", GetString(skin, StringType.FashionDec));
        }
        ShowSkins();
        // These two decide the page. A locked look of a step has no button and shows page_Cost2;
        // any other locked look shows page_Cost and a button to the wardrobe; an unlocked one of
        // either kind can be put on.
        var (isStep, isUnlocked) = (wing.isStepSkin(skin), role?.IsFashionUnlock(skin) == true);
        _form.Show("page_Fashion", !isStep);
        _form.Show("page_Step", isStep);
        _form.Show("btn_ChangeForm", isUnlocked || !isStep);
        _form.Show("page_Cost2", isStep && !isUnlocked);
        _form.Show("page_Cost", !isStep && !isUnlocked);
        _unlockCosts.Clear(); // those of another pair would go on lighting the dot
        // Put out before ShowFashionInfo fills the cost list, which may light it again through
        // OnCostNumChanged.
        _form.Show("redpoint", false);
        var button = _form.Get<Button>("btn_ChangeForm")!;
        button.ShowReady(true);
        _form.Write("txt_BtnContent", Local(isUnlocked ? Wear : Unlock));
        button.ShowOver(skin == wing.curSkin ? Local("LookInUse") : null);
        BindButton(button, isUnlocked ? PutOn : OpenWardrobe);
        if (isStep)
            ShowSkinInfo(skin, isUnlocked);
        else
            ShowFashionInfo(look, isUnlocked);
    }


    /// <summary>A pair that comes with a step: what the wings give when it does.</summary>
    void ShowSkinInfo(int skin, bool isUnlocked)
    {
        var step = WingStepConfigData.GetStepBySkinID(skin);
        // Names the step before: for the look of step 3 the text gets 2, the step to be completed
        // first.
        _form.Write("txt_UnLockInfo", isUnlocked ? "" : Local(ComesAfterStep, step - 1));
        // Counted at the level where the step begins, not at the role's own: for step 3 that is
        // the highest level of step 2.
        var pack = wing.GetStepPack(step);
        _form.Write("txt_FightPower", UtilsProp.GetBattleAbility(pack, 1).ToString());
        if (pack is not null)
            _skinProperties.SetPack(pack, null);
    }

    /// <summary>A pair that things unlock: it counts for the level of looks.</summary>
    void ShowFashionInfo(FashionTpl look, bool isUnlocked)
    {
        _form.Write("txt_FashionInfo", Local(isUnlocked ? Counts : WouldCount, look.FashionExp));
        if (!isUnlocked)
            _unlockCosts.Show(look.sUnlockItems);
    }

    /// <summary>All of it is there.</summary>
    void OnCostNumChanged(bool canUpgrade) => _form.Show("redpoint", canUpgrade);

    void PutOn()
    {
        if (wing.curSkin == selectWingSkinID)
            SystemText.ShowNoneSystemText(WornAlready, null);
        else
            MessageHandler.OnLogicEquipFashion(selectWingSkinID);
    }

    void OpenWardrobe() => UIManager.CreatePanel<FashionPanel>(true, [FashionType.FASHION_TYPE_WING, (short)selectWingSkinID]);
}
