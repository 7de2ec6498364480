/*
 * Lets the player pick a map, choose a pet for it and start or end the journey there. Selecting a
 * map sets _map, clears _pet and calls ShowMapInfo, which shows either a preview or the running
 * journey with its countdown. Choosing a pet changes only _pet and the display; a request goes out
 * from OnClickStartTravel alone. When the role's travel record changes, RefreshMap redraws only if
 * the journey on the shown map differs from _shown. OnLeave stops the timer, clears the stage and
 * returns the rows to their pools.
 */
namespace Vela.Client;

public enum TravelState { Traving, Free }

/// <summary>
/// Journeys on which pets go by themselves: where they lead, what they bring, and who is on the way. The state is the server's
/// record; whom the player thinks of sending is only known here.
/// </summary>
public sealed class PetTravelPanel : PanelLogic
{
    const string Countdown = "PetTravel", MapPool = "prefab_TravelMapItem", PetPool = "prefab_TravelPetItem", Stage = "PetTravelSceneBox";
    /// <summary>How it stands on the stage when it waits, and when it walks.</summary>
    const int Waiting = 36, Walking = 37;
    const int NobodyChosen = 19553;
    /// <summary>
    /// From -555 to 555 are 1110 units, so the pet moves at about 139 units a second.
    /// </summary>
    const float SecondsToCross = 8;

    static readonly Vector2 POS_PET_DEFAUT = new(0, 38), POS_PET_START = new(-555, 38), POS_PET_END = new(555, 38);

    readonly List<TravelMapItem> maps = [];
    readonly List<TravelPetItem> pets = [];
    readonly RewardCells _rewards = new();
    Button btn_ChoosePet = null!, btn_ChangePet = null!;
    UIScroll scroll_Maps = null!, scroll_Pets = null!, scroll_Rewards = null!;
    SceneObject prefab_TravelMapItem = null!, prefab_TravelPetItem = null!, page_PetList = null!, _noPets = null!;
    UIRawImage _landscape = null!;
    UISceneBox box_Pet = null!;
    Text txt_Reward = null!, txt_TimeTitle = null!, txt_Time = null!, txt_btnState = null!, _about = null!;

    CRoleObject? _role; // whose changes it follows
    /// <summary>
    /// Both are 0 for no choice, which is what OnClickStartTravel and ShowReady test.
    /// </summary>
    int _map, _pet;
    /// <summary>The journey that is shown: who is on it and until when; nobody for none.</summary>
    (int Pet, long End) _shown;

    static PetDataView Pets => Instance.Get<PetDataView>()!;

    /// <summary>
    /// Null without a role as well as without a journey on the chosen map; travelState treats both
    /// as Free.
    /// </summary>
    PetTravelRecordItem? Journey => _role?.petTravelRecordData.GetValue(_map);
    TravelState travelState => Journey is null ? TravelState.Free : TravelState.Traving;

    public override void OnInit()
    {
        base.OnInit();
        (btn_ChoosePet, btn_ChangePet) = (Child<Button>("btn_ChoosePet"), Child<Button>("btn_ChangePet"));
        (scroll_Maps, scroll_Pets, scroll_Rewards) = (Child<UIScroll>("scroll_Maps"), Child<UIScroll>("scroll_Pets"), Child<UIScroll>("scroll_Rewards"));
        (prefab_TravelMapItem, prefab_TravelPetItem) = (Child("prefab_TravelMapItem"), Child("prefab_TravelPetItem"));
        (page_PetList, _noPets, _landscape, box_Pet) = (Child("page_PetList"), Child("NoPets"), Child<UIRawImage>("Landscape"), Child<UISceneBox>("box_Pet"));
        (txt_Reward, txt_TimeTitle, txt_Time) = (Child<Text>("txt_Reward"), Child<Text>("txt_TimeTitle"), Child<Text>("txt_Time"));
        (txt_btnState, _about) = (Child<Text>("txt_btnState"), Child<Text>("About"));
        BindButton(Child<Button>("btn_Close"), HideSelf);
        BindButton(btn_ChoosePet, OnClickAdd);
        BindButton(btn_ChangePet, OnClickAdd);
        BindButton(Child<Button>("btn_CloseChoose"), OnCloseChoose);
        BindButton(Child<Button>("btn_StartTravel"), OnClickStartTravel);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // Held for the whole opening, so that the listener and every look at a journey use the
        // same role's record.
        _role = Role;
        Listeners.Add(_role?.petTravelRecordData.PetTravelChangedCallBack, RefreshMap);
        ShowMaps();
    }

    protected override void OnLeave()
    {
        TimerManager.Destroy(Countdown);
        ClearStage(destroyRoot: true);
        _rewards.Clear();
        GiveBack(maps, MapPool);
        GiveBack(pets, PetPool);
        (_role, _map, _pet, _shown) = (null, 0, 0, default);
    }

    /// <summary>
    /// Rows that are no longer alive pass null to the pool. The list is emptied in any case, so no
    /// returned row is used again.
    /// </summary>
    static void GiveBack<T>(List<T> rows, string pool) where T : SubPanelLogic
    {
        foreach (var row in rows)
            UIManager.RecycleCommonUI<T>(pool, row.Alive()?.sceneObject);
        rows.Clear();
    }

    /// <summary>
    /// Null when the pool gives no row, and then nothing joins the list. A new row goes last on
    /// screen, as it does in the list.
    /// </summary>
    static T? AddRow<T>(List<T> rows, string pool, SceneObject template, UIScroll list) where T : SubPanelLogic, new()
    {
        if (UIManager.LoadCommonUIs<T>(pool, template) is not { } row)
            return null;
        row.transform.AttachTo(list.content);
        row.transform.SetAsLastSibling();
        rows.Add(row);
        return row;
    }

    // Where to

    void ShowMaps()
    {
        GiveBack(maps, MapPool);
        foreach (var map in PetTravelData.GetMaps())
            AddRow(maps, MapPool, prefab_TravelMapItem, scroll_Maps)?.Open([new TravelMapParam { mapID = map, mapName = GetString(map, StringType.PetTravelMap), onClick = OnSelectedMap }]);
        // Picks the first map at once, so the details are filled from the start; without any maps
        // _map stays 0.
        if (maps.Count > 0)
            OnSelectedMap(maps[0]);
    }

    internal static string Landscape(int map) => $"Journeys/{map}";

    void OnSelectedMap(TravelMapItem chosen)
    {
        foreach (var row in maps)
            row.IsSelect = row == chosen;
        (_map, _pet) = (chosen.data.mapID, 0);
        BindRawImage(_landscape, Landscape(_map), bSetNativeSize: false);
        ShowMapInfo();
    }

    /// <summary>Another journey may have changed: whom the player has chosen for this one stays then.</summary>
    void RefreshMap(Args? args)
    {
        // No journey compares as (0, 0). If pet 3 is chosen for a free map and a journey starts
        // elsewhere, both sides are (0, 0) and the choice stays; once a journey starts here, the
        // sides differ and the map is drawn again.
        if (_shown == (Journey is { } journey ? (journey.petIndex, journey.timeLeft) : default))
            return;
        _pet = 0;
        ShowMapInfo();
    }

    void ShowMapInfo()
    {
        // Comes first, because a countdown left from the former map would go on writing its time
        // over the new one.
        TimerManager.Destroy(Countdown);
        page_PetList.SetActive(false);
        _about.text = GetStringIfAny($"PetTravelAbout{_map}", StringType.CommonLocal) ?? "";
        txt_btnState.text = Local(travelState == TravelState.Free ? "383" : "384");
        txt_Reward.text = Local(travelState == TravelState.Free ? "385" : "386");
        txt_TimeTitle.text = Local(travelState == TravelState.Free ? "387" : "388");
        ShowReady();
        if (Journey is not { } journey)
        {
            _shown = default;
            ClearStage();
            btn_ChoosePet.sceneObject.SetActive(true);
            btn_ChangePet.sceneObject.SetActive(false);
            var preview = PetTravelPreviewData.GetTpl(_map);
            ShowTime(preview?.Time ?? 0);
            ShowRewards(preview?.Preview ?? 0);
            return;
        }
        // Remembered for RefreshMap, which compares it with the record at the next change.
        _shown = (journey.petIndex, journey.timeLeft);
        var pet = Pets.GetPetByIndex(journey.petIndex);
        // The traveller may not be found among the role's pets. ShowPetModel sets these buttons
        // again when it is.
        btn_ChoosePet.sceneObject.SetActive(pet is null);
        btn_ChangePet.sceneObject.SetActive(false);
        if (pet is not null)
        {
            _about.text = Local("PetTravelWho", pet.petName);
            ShowPetModel(pet.ModelID, walks: true);
        }
        // Time and reward depend on map and character. A pet that isn't found counts as character
        // 0, and without a row the reward falls back to the map's preview, then to 0.
        var row = PetTravelData.GetTplByMapIDandCha(_map, pet?.petCharacter ?? 0);
        ShowRewards(row?.Reward ?? PetTravelPreviewData.GetTpl(_map)?.Preview ?? 0);
        // Despite its name timeLeft is a moment, the end in UTC seconds: an end of 1000 at the
        // time 940 leaves 60. One already past is raised to 0 below.
        var left = journey.timeLeft - UtilTools.GetUtcSconds();
        TimerManager.AddTimerCount(Countdown, Math.Max(left, 0), (seconds, _) =>
        {
            txt_Time.text = UtilTools.ConvertSecsToHours(seconds);
            if (seconds > 0)
                return;
            // At zero the timer removes itself and the journey's full length is shown. The journey
            // itself stays until the record changes and RefreshMap runs.
            TimerManager.Destroy(Countdown);
            ShowTime(row?.Time ?? 0); // the server ends it
        });
    }

    /// <summary>
    /// Null stands for no objection: a pet is chosen, or a journey is running and the button ends
    /// it. Otherwise the hint asks for a pet.
    /// </summary>
    void ShowReady() => Child<Button>("btn_StartTravel").ShowReady(_pet != 0 || Journey is not null ? null : Local("PetTravelChoose"));

    /// <summary>
    /// The tables give minutes and the text needs seconds, so 90 becomes 5400.
    /// </summary>
    void ShowTime(int minutes) => txt_Time.text = UtilTools.ConvertSecsToHours(minutes * 60);

    void ShowRewards(int reward)
    {
        // The cells of the former map or pet go first, or the rewards would pile up.
        _rewards.Clear();
        foreach (var piece in UtilsItem.ConvertToList(reward, 1, 1, 1, 1))
            _rewards.Add(piece, scroll_Rewards.content!, named: false);
    }

    // Who

    void OnClickAdd()
    {
        page_PetList.SetActive(true);
        ShowPets();
    }

    void OnCloseChoose() => page_PetList.SetActive(false);

    void ShowPets()
    {
        // Takes surplus rows from the end: with 5 rows and 3 pets, the fifth and then the fourth
        // go back. The rest are reused below with new data.
        while (pets.Count > Pets.pets.Count)
        {
            UIManager.RecycleCommonUI<TravelPetItem>(PetPool, pets[^1].Alive()?.sceneObject);
            pets.RemoveAt(pets.Count - 1);
        }
        for (var i = 0; i < Pets.pets.Count; i++)
        {
            var pet = Pets.pets[i];
            var row = i < pets.Count ? pets[i] : AddRow(pets, PetPool, prefab_TravelPetItem, scroll_Pets);
            row?.Open(
            [
                new TravelPetParam
                {
                    // The reason a pet can't be sent, or empty for a free one. State 1 is tested
                    // first, so it wins over a journey on any map.
                    petIndex = pet.index, petID = pet.petID, petName = pet.petName, petIcon = pet.petIcon, battleAbility = pet.petBattleAbility, petCharacter = pet.petCharacter,
                    petModelID = pet.ModelID, petTravelTime = pet.petTravelTimes, onClick = OnSelectedPet,
                    busy = pet.petState == 1 ? Local("PetTravelOut") : _role?.petTravelRecordData.Of(pet.index) is not null ? Local("PetTravelAway") : "",
                },
            ]);
            if (row is not null)
                row.IsSelect = pet.index == _pet;
        }
        _noPets.SetActive(Pets.pets.Count == 0);
    }

    void OnSelectedPet(TravelPetItem chosen)
    {
        // Kept here only; nothing is sent until the player starts the journey.
        _pet = chosen.data.petIndex;
        ShowReady();
        ShowPetModel(chosen.data.petModelID, walks: false);
        var row = PetTravelData.GetTplByMapIDandCha(_map, chosen.data.petCharacter);
        // Replaces the map's preview with the values for this pet's character, or 0 when the
        // tables have no such row.
        ShowTime(row?.Time ?? 0);
        ShowRewards(row?.Reward ?? 0);
    }

    // The pet itself

    void ShowPetModel(int model, bool walks)
    {
        // A model on the stage takes the place of the choose button. The change button is offered
        // only for a pet that waits, since one on its way can't be swapped.
        btn_ChoosePet.sceneObject.SetActive(false);
        btn_ChangePet.sceneObject.SetActive(!walks);
        page_PetList.SetActive(false);
        // Removes the former model and its movement before the new one is loaded into the same
        // box.
        ClearStage();
        box_Pet.sceneObject.SetActive(true);
        Instance.Get<AssemblerControl>()!.LoadUIModel(AssemblerControl.LoadModelEnum.Default, Stage, walks ? Walking : Waiting, box_Pet, model.ToString(),
            (shown, _) => Instance.Get<DAnimatorControl>()!.PlayAgent(shown, walks ? DAnimatorControl.CustomState.Move : DAnimatorControl.CustomState.Idle, walks ? AnimDefine.AC_MOVE_NOR : AnimDefine.AC_IDLE_NOR), isChangeRot: true);
        if (!walks)
            return;
        var place = (UIRect)box_Pet.transform;
        // Set before the movement begins, because ClearStage has just put the box back in the
        // middle.
        place.anchoredPosition = POS_PET_START;
        place.AnchorTo(POS_PET_END, SecondsToCross).Ease(Ease.Linear).Loops(-1);
    }

    void ClearStage(bool destroyRoot = false)
    {
        // The movement is ended before the position is reset; a walk still running would carry the
        // box off again.
        Tween.KillAll(box_Pet.transform);
        box_Pet.ClearModels(null, destroyRoot);
        ((UIRect)box_Pet.transform).anchoredPosition = POS_PET_DEFAUT;
        box_Pet.sceneObject.SetActive(false);
    }

    // Going and coming home

    void OnClickStartTravel()
    {
        // Copied so that the answer to the question ends the journey it was asked about, even if
        // another map is selected by then.
        var map = _map;
        if (travelState == TravelState.Traving)
            SystemPrompt.ShowMsgBox("", Local("389"), PromptType.Style.CANCEL_OK, _ => MessageHandler.OnRequestEndTravel(map), sureText: "573");
        else if (map == 0 || _pet == 0)
            SystemText.ShowNoneSystemText(NobodyChosen, null);
        else
            MessageHandler.OnRequestStartTravel(map, _pet);
    }
}
