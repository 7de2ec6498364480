/*
 * Draws the pet beside the role's face: icon, level, health bar, and a text that holds either a
 * hint or a countdown. Events only raise _petChanged; ShowPet lowers it and picks one of four
 * states from the living pet in ObjectManager and the records in PetDataView. A living pet is
 * bound once, and its property handlers then keep icon, level and bar current. A fallen one is
 * handed to OnPetDead, whose timer asks for it to fight again. InitPet has to run first, since it
 * fetches the widgets, and CloseLeftTop undoes its subscriptions.
 */
namespace Vela.Client;

public partial class PlayerMainPanel // the pet beside the role's face
{
    const string PetTimer = "petCutDownTimer";
    const string NobodyOut = "370";
    const int HintSize = 14, CountSize = 25;

    UIImage img_PetIcon = null!, img_HP = null!;
    UIText txt_PetCutDown = null!, txt_Lv = null!;
    SceneObject btn_Pet = null!, gameObject_PetLv = null!;
    /// <summary>
    /// The living pet whose properties were last bound; null makes ShowPet bind again, even for the
    /// same object.
    /// </summary>
    CNpcObject? curPet;
    bool _petChanged;

    static PetDataView Pets => Instance.Get<PetDataView>()!;

    partial void InitPet()
    {
        var names = uiLeftTop;
        (img_PetIcon, img_HP) = (names.Get<UIImage>("ImgPetIcon")!, names.Get<UIImage>("ImgHP")!);
        (txt_PetCutDown, txt_Lv, gameObject_PetLv) = (names.Get<UIText>("TxtPetCutDown")!, names.Get<UIText>("txt_Lv")!, names.Get<SceneObject>("gameObject_PetLv")!);
        var button = names.Get<UIButton>("BtnPet")!;
        btn_Pet = button.sceneObject;
        BindButton(button, OnClickPetBtn);
        HudButtons.Add("BtnPet", btn_Pet, CRoleObject.AFMFunction.AFM_PET);
        ObjectManager.PetAddOrRemoveChange.AppendCalls(OnFightPetChanged);
        Pets.petFightChangeCallBack.AppendCalls(OnFightPetChanged);
        // Raised by hand so that the first ShowPet draws without waiting for an event.
        _petChanged = true;
    }

    partial void CloseLeftTop()
    {
        // The timer's callback writes to this panel's text and sends requests, so it has to end
        // with the panel.
        TimerManager.Destroy(PetTimer);
        Pets.UnRegistPetFightCallBack();
        Pets.UnRegistPetCountDataViewCallBack();
        ObjectManager.PetAddOrRemoveChange.RemoveCalls(OnFightPetChanged);
        Pets.petFightChangeCallBack.RemoveCalls(OnFightPetChanged);
        curPet = null;
    }

    public void OnClickPetBtn() => UIManager.CreatePanel<PetPanel>(true);

    /// <summary>In a fight this is told with each blow: it is drawn with the next frame, once.</summary>
    public void OnFightPetChanged(Args? args) => _petChanged = true;

    partial void ShowPet()
    {
        if (!_petChanged)
            return;
        _petChanged = false;
        // A living pet outranks the records, and its values come from the bound properties
        // instead.
        if (ObjectManager.mPet is { IsDead: false } pet)
        {
            TimerManager.Destroy(PetTimer);
            ShowPetFace(isThere: true, isAwake: true);
            txt_PetCutDown.text = "";
            if (pet != curPet)
                BindPetProperty(curPet = pet);
            return;
        }
        curPet = null;
        // True when there is no last pet or its isHandRest is 1; past this test, last is set and
        // may be called back.
        if (Pets.lastFightPet is not { isHandRest: not 1 } last)
        {
            TimerManager.Destroy(PetTimer);
            ShowPetFace(isThere: false, isAwake: false);
            (txt_PetCutDown.fontSize, txt_PetCutDown.text) = (HintSize, Local(NobodyOut));
        }
        else if (Pets.curFightPet is { petState: 1 } next)
        {
            TimerManager.Destroy(PetTimer);
            ShowPetFace(isThere: true, isAwake: true, next);
        }
        else
        {
            ShowPetFace(isThere: true, isAwake: false, last);
            OnPetDead(last);
        }
    }

    void ShowPetFace(bool isThere, bool isAwake, PetData? pet = null)
    {
        img_PetIcon.sceneObject.SetActive(isThere);
        gameObject_PetLv.SetActive(isThere);
        (img_PetIcon.isEnabled, img_HP.enabled) = (isAwake, isAwake);
        // For a living pet the bar is left alone here, as OnPetHPChanged fills it. From a record
        // it is full when awake, and whoever isn't awake gets an empty one.
        if (!isAwake || pet is not null)
            img_HP.fillAmount = isAwake ? 1 : 0;
        if (pet is null)
            return;
        BindIcon(img_PetIcon, pet.petIcon);
        txt_Lv.text = pet.petLevel.ToString();
    }

    public void BindPetProperty(CNpcObject pet)
    {
        BindPropManager.BindProp(pet, "Config", OnPetIDChanged, FirstCall: true);
        BindPropManager.BindProp(pet, "Level", OnPetLvChanged, FirstCall: true);
        // OnPetHPChanged reads both HP and MaxHP, so one first call is enough for the two
        // bindings.
        BindPropManager.BindProp(pet, "HP", OnPetHPChanged, FirstCall: true);
        BindPropManager.BindProp(pet, "MaxHP", OnPetHPChanged);
    }

    /// <summary>It comes back by itself when it has rested.</summary>
    public void OnPetDead(PetData pet)
    {
        TimerManager.Destroy(PetTimer);
        txt_PetCutDown.text = "";
        // Raising the flag again brings the next ShowPet back here, until the time is known.
        if (!UtilTools.SynTimer)
        {
            _petChanged = true; // how long it has rested is known once the server has told its time
            return;
        }
        const float untilAllIsTold = .3f; // when it fell, or that the player has called it back
        txt_PetCutDown.fontSize = CountSize;
        // A negative time or a rest already over leaves nothing to count, so the request goes out
        // after the short delay. Otherwise the remainder is counted: with a rest of 60 seconds and
        // 45 gone, it would start at 15.
        if (pet.SecondsSinceDeath is < 0 or >= PetRules.RestSeconds)
            TimerManager.AddTimer(PetTimer, untilAllIsTold, _ => MessageHandler.OnRequestFight(pet.index));
        else
            TimerManager.CountDown(PetTimer, PetRules.RestSeconds - pet.SecondsSinceDeath, left =>
            {
                txt_PetCutDown.text = left > 0 ? left.ToString() : "";
                if (left == 0)
                    MessageHandler.OnRequestFight(pet.index);
            });
    }

    public void OnPetIDChanged(IGameSceneObject? pet)
    {
        var npc = "";
        pet?.QueryPropString("Config", ref npc);
        // An id without a row in the table leaves the icon as it is.
        if (PetConfigData.GetTplByNpcID(UtilTools.IntParse(npc)) is { } kind)
            BindIcon(img_PetIcon, kind.sIcon);
    }

    public void OnPetLvChanged(IGameSceneObject? pet)
    {
        var level = 0;
        pet?.QueryPropInt("Level", ref level);
        txt_Lv.text = level.ToString();
    }

    public void OnPetHPChanged(IGameSceneObject? pet)
    {
        var (health, most) = (0L, 0L);
        pet?.QueryPropInt64("HP", ref health);
        pet?.QueryPropInt64("MaxHP", ref most);
        // Without a pet or a maximum the bar is empty, which also avoids dividing by zero. The
        // cast keeps the fraction: 50 of 200 gives 0.25, where whole numbers would give 0.
        img_HP.fillAmount = most > 0 ? health / (float)most : 0;
    }
}
