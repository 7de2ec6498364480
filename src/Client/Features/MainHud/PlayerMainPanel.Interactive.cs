/*
 * Keeps the buttons for things near the role, such as boxes, and the effects that play while a bar
 * fills. ShowInteractiveBtn chooses the picture with GetNpcBtnName and takes a button from the
 * pool or reuses the one of that name; ChangeBtnState gives it the caller's action or the one
 * registered for the name. HideBtn hides a button or returns it to the pool, and CloseInteractive
 * returns them all. ShareRoomWithMore settles whether the buttons or the unfolded entries at the
 * top right have the room. PlayAction and StopAction begin and end the effects.
 */
namespace Vela.Client;

public partial class PlayerMainPanel // buttons of what stands near the role
{
    /// <summary>Names of the buttons; most are also their pictures.</summary>
    public const string NpcBtnKey_PickUpKey_1 = "Box1", NpcBtnKey_PickUpKey_2 = "Box2", NpcBtnKey_Dancer = "Icon_Btn_dashang_01", NpcBtnKey_Chick = "Icon_Btn_kaoji_01",
        NpcBtnKey_EatChick = "Icon_Btn_chiji_01", NpcBtnKey_Marry = "Icon_Marry", NpcBtnKey_Feast = "Icon_Btn_hunyan_01", NpcBtnKey_Candy = "Icon_Btn_hunyan_02",
        NpcBtnKey_Treasure = "Treasure", NpcBtnKey_GuildBattleKey = "common_btn_baqi_01", NpcBtnKey_GuildBattlePlantKey = "common_btn_chaqi_01",
        NpcBtnKey_HerdCattle = "Icon_Btn_Bull_01", NpcBtnKey_Collect = "Collect", DialogIcon = "Icon_sign_npcduihua_01";

    const string InteractivePool = PoolManagerUtils.PoolKey.Prefab_InteractiveBtn;

    readonly Dictionary<string, Action> dicNpcBtnFunc = [];
    /// <summary>
    /// Holds hidden buttons too; one leaves only when HideBtn is told to destroy it.
    /// </summary>
    readonly Dictionary<string, SceneObject> dicInteractiveBtns = [];

    SceneObject? interactParent => uiMiddleBottom.Get<SceneObject>("InteractiveParent");

    partial void RegistNpcBtnFuncs()
    {
        // A partial method that has no body can't be made a delegate, but a call of it is simply
        // left out, so such methods go through a lambda here.
        RegistNpcBtnFunc(NpcBtnKey_Chick, () => OnClickChickBtn());
        RegistNpcBtnFunc(NpcBtnKey_EatChick, () => OnClickChickBtn());
        RegistNpcBtnFunc(NpcBtnKey_PickUpKey_1, OnClickBoxNorBtn);
        RegistNpcBtnFunc(NpcBtnKey_PickUpKey_2, OnClickBoxHighBtn);
        RegistNpcBtnFunc(NpcBtnKey_Dancer, () => OnClickDancerBtn());
        RegistNpcBtnFunc(NpcBtnKey_Marry, () => OnClickMarryBtn());
        RegistNpcBtnFunc(NpcBtnKey_Feast, () => OnClickFeastBtn());
        RegistNpcBtnFunc(NpcBtnKey_Visit, OnClickVisitBtn);
        BindEntry(uiMiddleBottom.Get<Button>("Btn_haoyou"), "FriendPanel");
    }

    partial void OnClickChickBtn();
    partial void OnClickDancerBtn();
    partial void OnClickMarryBtn();
    partial void OnClickFeastBtn();

    /// <summary>What a button does when whoever shows it says nothing else. The first one stays.</summary>
    public void RegistNpcBtnFunc(string name, Action action) => dicNpcBtnFunc.TryAdd(name, action);
    public void UnRegistNpcBtnFunc(string name) => dicNpcBtnFunc.Remove(name);

    /// <summary>The picture of a button; empty for one that isn't shown now.</summary>
    public string GetNpcBtnName(string name, Args? args)
    {
        // FindChickSprite can replace the name, and an empty one makes ShowInteractiveBtn hide the
        // button.
        if (name == NpcBtnKey_Chick)
            FindChickSprite(ref name);
        return name switch
        {
            NpcBtnKey_Collect or NpcBtnKey_PickUpKey_1 or NpcBtnKey_PickUpKey_2 or NpcBtnKey_Treasure => NpcBtnKey_SceneBosKey,
            _ => name,
        };
    }

    partial void FindChickSprite(ref string sprite);

    /// <summary>Shows a button for something near the role.</summary>
    /// <param name="bClickClose">It goes once it is pressed.</param>
    public void ShowInteractiveBtn(string name, bool bClickClose, UserDelegate.OnCallBack? action, Args? args)
    {
        var sprite = GetNpcBtnName(name, args);
        if (sprite.Length == 0)
        {
            HideBtn(name, false);
            return;
        }
        if (!dicInteractiveBtns.TryGetValue(name, out var button))
        {
            // CreateBtn binds the action itself, so only a button that exists already goes through
            // ChangeBtnState below.
            if (CreateBtn(name, bClickClose, action, args) is not { } made)
                return;
            dicInteractiveBtns[name] = button = made;
        }
        else
            ChangeBtnState(name, button, bClickClose, action, args);
        // A button kept from before may have been hidden by its own click or by HideBtn.
        button.SetActive(true);
        var parts = button.Get<UICommonBind>()!;
        BindIcon(parts.Get<UIImage>("Icon"), sprite);
        parts.Write("Caption", CaptionOf(name));
    }

    /// <summary>Pictures that need no word have none.</summary>
    internal static string CaptionOf(string button) => GetStringIfAny("Nearby_" + button, StringType.CommonLocal) ?? "";

    /// <summary>Gives a button that shows a picture of its own, and the word that goes with it, if there is one.</summary>
    public void SetInteractivePicture(string name, string sprite)
    {
        // Changes only a button that exists, and the next ShowInteractiveBtn for that name writes
        // its own picture and caption over it.
        if (sprite.Length == 0 || !dicInteractiveBtns.TryGetValue(name, out var button))
            return;
        var parts = button.Get<UICommonBind>()!;
        BindIcon(parts.Get<UIImage>("Icon"), sprite);
        if (CaptionOf(sprite) is { Length: > 0 } caption)
            parts.Write("Caption", caption);
    }

    internal void SetInteractiveCaption(string name, string caption)
    {
        if (dicInteractiveBtns.TryGetValue(name, out var button))
            button.Get<UICommonBind>()!.Write("Caption", caption);
    }

    /// <summary>
    /// Without destroy the button stays under its name, and ShowInteractiveBtn can show it again
    /// without asking the pool.
    /// </summary>
    public void HideBtn(string name, bool destroy)
    {
        if (!dicInteractiveBtns.TryGetValue(name, out var button))
            return;
        button.SetActive(false);
        if (!destroy)
            return;
        dicInteractiveBtns.Remove(name);
        PoolManagerUtils.PushPrefab(InteractivePool, button);
    }

    /// <summary>
    /// Says nothing of the parent: it stays true while ShareRoomWithMore hides all the buttons
    /// together.
    /// </summary>
    public bool IsBtnShown(string name) => dicInteractiveBtns.GetValueOrDefault(name).Alive()?.activeSelf == true;

    /// <summary>
    /// Doesn't enter the button in dicInteractiveBtns; the caller has to, or HideBtn and
    /// CloseInteractive won't find it.
    /// </summary>
    public SceneObject? CreateBtn(string name, bool bClickClose, UserDelegate.OnCallBack? action, Args? args)
    {
        if (PoolManagerUtils.PopPrefab(InteractivePool, uiMiddleBottom.Get<SceneObject>("InteractiveBtn")) is not { } button)
            return null;
        button.transform.AttachTo(interactParent.Alive()?.transform);
        button.name = name; // hints look for it
        if (name is NpcBtnKey_Collect or NpcBtnKey_IslandKey)
            button.transform.siblingIndex = 0;
        button.SetActive(true);
        ChangeBtnState(name, button, bClickClose, action, args);
        return button;
    }

    public void ChangeBtnState(string name, SceneObject go, bool bClickClose, UserDelegate.OnCallBack? action, Args? args)
    {
        if (go.Get<UICommonBind>()?.Get<Button>("Btn") is not { } button)
            return;
        // A button from the pool may still carry the actions of its last use, and one shown again
        // those of the last call; without this a press would run old and new together.
        button.onClick.Clear();
        // The action is looked up again at the press, so one taken out by UnRegistNpcBtnFunc in
        // the meantime no longer runs.
        if (action is null && dicNpcBtnFunc.ContainsKey(name))
            action = _ => dicNpcBtnFunc.GetValueOrDefault(name)?.Invoke();
        // A press then does nothing and doesn't hide the button either, whatever bClickClose says.
        if (action is null)
            return;
        button.onClick.Add(() => action(args));
        if (bClickClose)
            button.onClick.Add(() => go.SetActive(false));
    }

    bool _isBarFilling;

    /// <summary>The buttons make room for the bar that fills.</summary>
    void ShowInteractive(bool shown)
    {
        _isBarFilling = !shown;
        ShareRoomWithMore();
    }

    /// <summary>Below the unfolded entries nobody could press them: they wait while the player looks for one of those, which then fold away.</summary>
    void ShareRoomWithMore()
    {
        if (uiRightTop == null || uiMiddleBottom == null)
            return;
        interactParent.Alive()?.SetActive(!_isBarFilling && !IsMoreOpen && !IsMenuOpen); // the menu grows to there
        uiRightTop.Show("MorePressed", MoreActivities.activeSelf);
        // Past this line the entries are unfolded but no longer count as looked at, so a single
        // shown button is enough to fold them. With SecondsToChoose at 30, entries unfolded for 20
        // seconds still keep the buttons hidden, and after 31 they give way.
        if (!MoreActivities.activeSelf || IsMoreOpen)
            return;
        foreach (var button in dicInteractiveBtns.Values)
            if (button.Alive() is { activeSelf: true })
                MoreActivities.SetActive(false);
    }

    // Boxes that lie in the scene

    public void OnClickBoxNorBtn() => OpenBox(NpcBtnKey_PickUpKey_1);
    public void OnClickBoxHighBtn() => OpenBox(NpcBtnKey_PickUpKey_2);

    /// <param name="kind">Also the constant that says how many seconds it takes.</param>
    internal void OpenBox(string kind) => StartSlider(NpcBtnKey_SceneBosKey, GameConfigManager.GetIntVal(kind), static _ =>
    {
        const int open = 1;
        // Asked when the lambda runs and not at the click: if there is no such place around the
        // role by then, nothing is sent.
        if (CheckPosManager.NowEnterCheckPos("PickUpBoxNpc") is { } check)
            GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_SCENES_BOX, [open, ObjectID.FromString(check.NPCstrID)]);
    }, null);

    partial void CloseInteractive()
    {
        // Walks a copy of the keys, since HideBtn takes each one out of the dictionary while the
        // loop runs.
        foreach (var name in dicInteractiveBtns.Keys.ToArray())
            HideBtn(name, true);
        foreach (var name in dicTipBtns.Keys.ToArray())
            HideFuncBtn(name, true);
    }

    // What the role and its target show while the bar fills

    const int GatherEffect = 32420, CaughtEffect = 32411;

    SceneObject? effectObj, targetEffectObj;

    /// <summary>
    /// Only these two names have effects, and the one on the target also needs NpcBtnKey_IslandKey
    /// and an object that can be found.
    /// </summary>
    void PlayAction(string name)
    {
        if (name is not (NpcBtnKey_AsuraBattleKey or NpcBtnKey_IslandKey) || Role is not { } role)
            return;
        var effects = Instance.Get<DEffectControl>()!;
        effects.CreateEffect(GatherEffect, role.mFBX, role.Position, hasWeight: true, made => KeepWhileBusy(made, GatherEffect, ref effectObj));
        if (name == NpcBtnKey_IslandKey && CheckPosManager.NowEnterCheckPos()?.objects is [{ } target, ..] && ObjectManager.FindObject(target.ToString()!) is { } other)
            effects.CreateEffect(CaughtEffect, other.mFBX, other.Position, hasWeight: false, made => KeepWhileBusy(made, CaughtEffect, ref targetEffectObj));
    }

    /// <summary>
    /// The effect is handed over in a callback, and the bar may have ended by then: with bInCatch
    /// false it is destroyed at once, as a StopAction that has already run can't end it.
    /// </summary>
    void KeepWhileBusy(SceneObject made, int effect, ref SceneObject? place)
    {
        if (bInCatch)
            place = made;
        else
            Instance.Get<DEffectControl>()!.DestroyEffect(effect, made);
    }

    /// <summary>
    /// Both fields are emptied at the end, so a second call doesn't destroy the same effect twice.
    /// </summary>
    void StopAction()
    {
        if (effectObj != null)
            Instance.Get<DEffectControl>()!.DestroyEffect(GatherEffect, effectObj);
        if (targetEffectObj != null)
            Instance.Get<DEffectControl>()!.DestroyEffect(CaughtEffect, targetEffectObj);
        (effectObj, targetEffectObj) = (null, null);
    }
}
