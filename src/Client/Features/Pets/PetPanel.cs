/*
 * Shows the role's pets as a row of slots next to the details of the chosen one, and sends the
 * player's orders to fight, rest, rename or free it. The choice is kept as an index in _chosen and
 * looked up again through Chosen whenever it is needed, so a changed list can't leave an old pet
 * on screen. Taps, toggles and data changes only set _chosen or curPage and then ask for Draw
 * through DrawSoon; Draw settles both before it fills the slots, the details and the current page.
 * OnLeave gives back what OnOpen and Draw took: the list callback, the rest timer, the slots and
 * the model.
 */
namespace Vela.Client;

/// <summary>
/// The pets of the role: who they are, and what each can become. It opens with a pet's index, or with nothing for the first one.
/// Each page has a part of its own.
/// </summary>
public partial class PetPanel : PanelLogic
{
    enum PetPage { Prop, Skill, Pill, Baptise }

    /// <summary>
    /// CountRest starts the countdown under the RestTimer key and OnLeave destroys it by the same
    /// key. SlotPool likewise has to be the same for loading and recycling slots.
    /// </summary>
    const string SlotPool = PoolManagerUtils.PoolKey.prefab_PetItem, RestTimer = "petPanelCutDownTimer";
    /// <summary>
    /// Text shown when a fallen pet is sent out too early; OnClickFight passes the seconds left as
    /// its argument.
    /// </summary>
    const int StillRests = 19520;

    /// <summary>
    /// Slots on loan from the pool. ShowPetItems only adds to them and ClearSlots returns them all,
    /// so the list may be longer than the number of pets.
    /// </summary>
    readonly List<PetItem> PetList = [];
    UICommonBind bind_PetInfo = null!, bind_Prop = null!, bind_Skill = null!, bind_Pill = null!, bind_Baptise = null!;
    SceneObject page_Pet = null!, page_Empty = null!;
    (PetPage Page, UIToggle Toggle)[] _toggles = [];
    /// <summary>The chosen pet. Its row may go or change at any time.</summary>
    int _chosen;
    /// <summary>
    /// Changed by SwitchTo and by the toggles' own callbacks. Draw may still turn it back to Prop
    /// when the chosen pet can't be baptised.
    /// </summary>
    PetPage curPage;
    /// <summary>What stands on the stage.</summary>
    int _model;
    /// <summary>All pets that the role has had since it opened: others are new.</summary>
    HashSet<string> _known = [];

    static PetDataView petView => Instance.Get<PetDataView>()!;
    static int maxCount => GameConfigManager.GetIntVal("PetMaxBag");
    static int RankDifference => GameConfigManager.GetIntVal("RankDifference");
    /// <summary>
    /// Counts as 0 while there is no role, so IsTooStrong then compares the pet's level with
    /// RankDifference alone.
    /// </summary>
    static int RoleLevel => Role?.mLevel ?? 0;

    /// <summary>
    /// Looked up anew on each read, so it becomes null once no pet lies at that index; callers
    /// check for that or, like Draw, choose another first.
    /// </summary>
    PetData? Chosen => petView.GetPetByIndex(_chosen);

    public override void OnInit()
    {
        base.OnInit();
        (bind_PetInfo, bind_Prop, bind_Skill) = (Child<UICommonBind>("bind_PetInfo"), Child<UICommonBind>("bind_Prop"), Child<UICommonBind>("bind_Skill"));
        (bind_Pill, bind_Baptise) = (Child<UICommonBind>("bind_Pill"), Child<UICommonBind>("bind_Baptise"));
        (page_Pet, page_Empty) = (Child("page_Pet"), Child("page_Empty"));
        // Must stand in the order of PetPage, because Draw finds the baptise toggle by casting the
        // enum value to a position in this array.
        _toggles = [Page(PetPage.Prop, "tog_Prop"), Page(PetPage.Skill, "tog_Skill"), Page(PetPage.Pill, "tog_Pill"), Page(PetPage.Baptise, "tog_Baptise")];
        BindButton(Child<Button>("btn_Close"), HideSelf);
        BindButton(Child<Button>("btn_Buy"), static () => UIManager.CreatePanel<ShopPanel>(true, [ShopEnum.TSilverShop, GameConfigManager.GetIntVal("IslandItemId")]));
        BindButton(bind_PetInfo.Get<Button>("btn_DelPet"), OnClickDelPet);
        BindButton(bind_PetInfo.Get<Button>("btn_ChangePetName"), OnClickChangePetName);
        BindButton(bind_PetInfo.Get<Button>("btn_Fight"), OnClickFight);
        BindEntry(bind_PetInfo.Get<Button>("btn_Travel"), "PetTravelPanel");
        InitProps();
        InitSkills();
        InitPills();
        InitBaptise();

        (PetPage, UIToggle) Page(PetPage page, string toggle)
        {
            var found = Child<UIToggle>(toggle);
            found.onValueChanged.Add(on =>
            {
                // A toggle that goes off reports too. Only the one that goes on may set the page,
                // or the result would depend on which of them reports last.
                if (!on)
                    return;
                curPage = page;
                DrawSoon(Draw);
            });
            return (page, found);
        }
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // Without an index the choice is 0; if no pet lies there, Draw takes the first in the
        // list.
        _chosen = showParams is [int index, ..] ? index : 0;
        // Taken before the callback is registered, so that a PetAdd for a pet the role already has
        // doesn't pull the choice away from the player.
        _known = [.. petView.pets.Select(static pet => pet.uid)];
        petView.RegistPetListViewCallBack(RefreshData);
        // Sets page and toggles without callbacks, so the Draw below is the only drawing that
        // opening causes.
        SwitchTo(PetPage.Prop);
        Draw();
    }

    public override void OnRefresh(Args? showParams)
    {
        // Unlike OnOpen, a refresh without an index keeps the pet that is chosen now.
        if (showParams is [int index, ..])
            _chosen = index;
        DrawSoon(Draw);
    }

    protected override void OnLeave()
    {
        petView.UnRegistPetListViewCallBack();
        TimerManager.Destroy(RestTimer);
        ClearSlots();
        ClearCosts();
        bind_PetInfo.Get<UISceneBox>("box_Pet")!.ClearModels(null, destroyRoot: true);
        // Has to go with the clearing of the stage: with the old value kept, ShowModel would take
        // the model for present at the next opening and leave the stage empty.
        _model = 0;
    }

    /// <summary>Something has happened to a pet. In a fight that is often.</summary>
    public void RefreshData(object? arg, DataChangeType type)
    {
        // Add returns false for a uid that is already in the set, so a pet is chosen by itself
        // only at its first PetAdd. Later changes to it merely redraw.
        if (type == DataChangeType.PetAdd && arg is PetData added && _known.Add(added.uid))
            _chosen = added.index;
        DrawSoon(Draw);
    }

    /// <summary>
    /// Sets every toggle to match the page. The callbacks are held back because they would ask for
    /// another drawing, and Draw itself calls this method.
    /// </summary>
    void SwitchTo(PetPage page)
    {
        curPage = page;
        foreach (var (other, toggle) in _toggles)
            toggle.Set(other == page, sendCallback: false);
    }

    void Draw()
    {
        var pets = petView.pets;
        page_Pet.SetActive(pets.Count > 0);
        page_Empty.SetActive(pets.Count == 0);
        // With no pets the details are left as they are on their hidden page. Only the slots go
        // back to the pool, and the next Draw with a pet loads them again.
        if (pets.Count == 0)
        {
            ClearSlots();
            return;
        }
        // The chosen pet may have been freed, or the panel opened with an index that nobody has.
        // Falling back to the first pet is what lets the next line count on Chosen not being null.
        if (Chosen is null)
            _chosen = pets[0].index;
        var pet = Chosen!;
        ShowPetItems(pets);
        ShowPetInfo(pet);
        // Comes before the pages are switched on and off. Otherwise a change to a pet that can't
        // be baptised would hide the tab but still show its page.
        if (curPage == PetPage.Baptise && !pet.CheckBaptise())
            SwitchTo(PetPage.Prop);
        _toggles[(int)PetPage.Baptise].Toggle.sceneObject.SetActive(pet.CheckBaptise());
        bind_Prop.sceneObject.SetActive(curPage == PetPage.Prop);
        bind_Skill.sceneObject.SetActive(curPage == PetPage.Skill);
        bind_Pill.sceneObject.SetActive(curPage == PetPage.Pill);
        bind_Baptise.sceneObject.SetActive(curPage == PetPage.Baptise);
        switch (curPage)
        {
            case PetPage.Prop:
                ShowProps(pet);
                break;
            case PetPage.Skill:
                ShowSkills(pet);
                break;
            case PetPage.Pill:
                ShowPills(pet);
                break;
            case PetPage.Baptise:
                ShowAptitude(pet);
                break;
        }
    }

    // The list: a place for each that the role may have

    void ShowPetItems(IReadOnlyList<PetData> pets)
    {
        // Fills up to the role's limit, not to the number of pets: with a limit of 6 and 4 slots
        // at hand, two more are loaded. It also ends when the pool gives nothing, so fewer slots
        // than the limit are possible.
        while (PetList.Count < maxCount && UIManager.LoadCommonUIs<PetItem>(SlotPool, Child("prefab_PetItem")) is { } slot)
        {
            slot.transform.AttachTo(Child<UIScroll>("scroll_Pets").content);
            // Keeps the order on screen equal to the order in PetList, since a slot from the pool
            // may come with any position.
            slot.transform.SetAsLastSibling();
            PetList.Add(slot);
        }
        for (var i = 0; i < PetList.Count; i++)
        {
            // Null past the last pet. The slot is still opened with it, so that a slot whose pet
            // has gone doesn't go on showing it.
            var pet = pets.ElementAtOrDefault(i);
            PetList[i].Open([new PetParam { info = pet, onClick = OnSelectPet }]);
            // For a free slot this compares null with a number, which is false even when _chosen
            // is 0.
            PetList[i].IsSelect = pet?.index == _chosen;
        }
    }

    /// <summary>
    /// A slot that is no longer alive hands null to the pool. The list is emptied afterwards
    /// because ShowPetItems counts it to decide how many to load.
    /// </summary>
    void ClearSlots()
    {
        foreach (var slot in PetList)
            UIManager.RecycleCommonUI<PetItem>(SlotPool, slot.Alive()?.sceneObject);
        PetList.Clear();
    }

    public void OnSelectPet(PetItem item)
    {
        // Free slots hold no pet, and a tap on one leaves the choice alone.
        if (item.data is not { } pet)
            return;
        _chosen = pet.index;
        DrawSoon(Draw);
    }

    // Who it is

    void ShowPetInfo(PetData pet)
    {
        bind_PetInfo.Write("txt_PetName", pet.petName);
        bind_PetInfo.Write("txt_PetLevel", Local("49", pet.petLevel));
        bind_PetInfo.Write("txt_PetCarryLevel", Local("49", pet.petCarryLv));
        bind_PetInfo.Write("txt_PetGiftQuality", $"<color={CRoleObject.GetPetGiftColor((int)pet.GiftType)}>{GetString((int)pet.GiftType, StringType.PetAptitude)} {pet.petGift}</color>");
        bind_PetInfo.Write("txt_PetCharacter", GetString(pet.petCharacter, StringType.PetCharacter));
        // Normal blood says nothing special, so the breed is named in its place; any other blood
        // is named itself.
        bind_PetInfo.Write("txt_PetBlood", pet.petBlood == PetBlood.Normal ? GetString((int)pet.petBreed, StringType.PetCategory) : GetString((int)pet.petBlood, StringType.PetBlood));
        bind_PetInfo.Write("txt_PetScroe", pet.petBattleAbility.ToString());
        ShowModel(pet.ModelID);
        bind_PetInfo.Write("Kind", GetString($"PetGenre{(byte)pet.Category}", StringType.Null));
        BindIcon(bind_PetInfo.Get<UIImage>("img_PetCategory"), PetGenreData.GetTpl((byte)pet.Category)?.sIcon ?? "");
        // A pet in state 1 can be called back whatever its level. Others must not be above the
        // role's level plus the difference: with role level 30 and a difference of 10, level 40
        // may go and 41 may not.
        bind_PetInfo.Get<Button>("btn_Fight")!.interactable = pet.petState == 1 || !PetRules.IsTooStrong(pet.petLevel, RoleLevel, RankDifference);
        bind_PetInfo.Write("txt_BtnFight", Local(pet.petState == 1 ? "291" : "290"));
        CountRest(pet);

    }

    /// <summary>It stays on its stage for as long as it is the same, whatever happens to it in a fight.</summary>
    void ShowModel(int model)
    {
        // Draw runs at each change of data. Without this check the model would be cleared and
        // loaded again every time.
        if (model == _model)
            return;
        var box = bind_PetInfo.Get<UISceneBox>("box_Pet")!;
        box.ClearModels(null, destroyRoot: false);
        _model = model;
        Instance.Get<AssemblerControl>()!.LoadUIModel(AssemblerControl.LoadModelEnum.LevelShow, AssemblerControl.LEVELSTAGE, PetShowPanel.PlaceOnStage, box, model.ToString(), null, isChangeRot: true);
    }

    /// <summary>One that has fallen rests for a while.</summary>
    void CountRest(PetData pet)
    {
        var label = bind_PetInfo.Get<Text>("txt_FightCutDown")!;
        label.text = "";
        // A negative SecondsSinceDeath means there is no rest to count, and a pet in state 1 isn't
        // resting either.
        var rests = pet.petState != 1 && pet.SecondsSinceDeath >= 0;
        // A pet that fell 45 seconds ago gets 60 - 45 = 15. One that doesn't rest gets 0, and the
        // label stays empty for 0 or less.
        TimerManager.CountDown(RestTimer, rests ? PetRules.RestSeconds - pet.SecondsSinceDeath : 0, left => label.text = left > 0 ? Local("382", left) : "");
    }

    public void OnClickFight()
    {
        if (Chosen is not { } pet)
            return;
        // Every state but 0 leads to a request to rest. Only from state 0 is the time since death
        // looked at, and a negative one goes straight to the request to fight.
        if (pet.petState != 0)
            MessageHandler.OnRequestRest(pet.index);
        else if (pet.SecondsSinceDeath is >= 0 and var elapsed && elapsed < GameConfigManager.GetIntVal("DieTime"))
            SystemText.ShowNoneSystemText(StillRests, [PetRules.RestSeconds - elapsed]);
        else
            MessageHandler.OnRequestFight(pet.index);
    }

    public void OnClickChangePetName()
    {
        if (Chosen is { } pet)
            UIManager.CreatePanel<AlterPanel>(true, [new AlterParam { oldName = pet.petName, onConfirmCallBack = name => MessageHandler.OnRequestChangeName(pet.index, name) }]);
    }

    /// <summary>Some of what it has learned comes back as food.</summary>
    public void OnClickDelPet()
    {
        if (Chosen is not { } pet)
            return;
        // A share of all the pet's experience, cut to a whole number: a factor of 0.5 and 1201
        // points give 600.
        var experience = (long)(GameConfigManager.GetFloatVal("ExpCallBack") * (pet.allExp + pet.curExp));
        // The factor as a percentage for the question, so 0.5 reads as 50.
        var pills = (int)(GameConfigManager.GetFloatVal("PillCallBack") * 100);
        // When the returned experience is under LeastExp, the question names only the pet and
        // leaves out both numbers.
        Ask("85", experience < GameConfigManager.GetIntVal("LeastExp") ? Local("114", pet.petName) : Local("86", experience, pills, pet.petName), pet, MessageHandler.OnRequestFree);
    }

    /// <param name="sure">Gets the pet's index, if it is still the same pet that lies there.</param>
    static void Ask(string title, string question, PetData pet, Func<int, bool> sure) => SystemPrompt.ShowMsgBox(title, question, PromptType.Style.CANCEL_OK, _ =>
    {
        // The list can change while the question is open. Now compares the uid as well as the
        // index, so the answer is dropped when another pet has moved into that place.
        if (Now(pet) is not null)
            sure(pet.index);
    }, sureText: "573", bSpaceCancel: true);

    /// <summary>What has become of a pet that the player meant; nothing once another one lies in its place.</summary>
    static PetData? Now(PetData? meant) => meant is not null && petView.GetPetByIndex(meant.index) is { } pet && pet.uid == meant.uid ? pet : null;

    /// <summary>For the pet that is chosen now, whichever is chosen by then.</summary>
    FastUseParam.FastUseCallBack ForChosen(Action<PetData, string, int> use)
    {
        // Read when the callback is made, not when it runs, so a later choice in the list doesn't
        // redirect the item to another pet.
        var meant = Chosen;
        return (thing, count) =>
        {
            if (Now(meant) is { } pet)
                use(pet, thing.strID, count);
        };
    }
}
