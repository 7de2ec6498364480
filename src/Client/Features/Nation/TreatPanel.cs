/*
 * Stages a visit to a prisoner and keeps the panel in step with the server. OnOpen finds the
 * prisoner, Begin decides by nation between pleading and jeering, and SetCamera puts a camera
 * before him. Requests go out under the prisoner header; CRoleObject.OnProsonerMsgReceive hands
 * the answers to the panel while it is showing. A timer of one second renews the countdown and
 * drops those who are free. The visit changes things outside the panel, such as faces, weapons,
 * names and the camera's parent, and OnLeave has to put them back.
 */
using static Vela.Client.AssemblerControl;

namespace Vela.Client;

/// <summary>
/// A visit in jail, opened with the <see cref="CheckPos"/> of a prisoner: one pleads for those of the own camp, whose list comes with it, and
/// jeers at one of the other.
/// </summary>
public sealed class TreatPanel : PanelLogic
{
    public sealed class PrisonerData
    {
        /// <summary>
        /// Serves as the identity of a prisoner: requests, answers and the choice are matched by
        /// it.
        /// </summary>
        public string Name = "";
        public int job, sex, level, officialPosition, killCount;
        /// <summary>When it is free, in seconds since 1970.</summary>
        public long leftTime;
    }

    /// <summary>
    /// Two names of timers, then three animator triggers: for getting wet, for the beginning of a
    /// plea and for its end.
    /// </summary>
    const string Clock = "TreatPanelCountDown", CoinTimer = "TreatPanelShowCoin", Splash = "Splashing", Plea = "Pleading", PleaOver = "Pleaded";
    const float CoolTime = 5;

    /// <summary>
    /// The tilts of camera and lens add up: 330 and 33.6 make 363.6, so the lens looks just 3.6
    /// degrees off the level. Changing one without the other tips the picture.
    /// </summary>
    static readonly Vector3 cameraPos = new(0, 3.5f, 2.5f), cameraRot = new(330, 180, 0);
    /// <summary>Down again from there, so that whoever stands on the ground is in the picture.</summary>
    static readonly Vector3 LensPos = new(0, -1.88f, -.74f), LensRot = new(33.6f, 0, 0);
    /// <summary>The lamp of the cell shines from the left.</summary>
    static readonly Vector3 LightRot = new(40, 48, 0);
    /// <summary>The middle of what the list of the own camp leaves free, from that of the screen.</summary>
    const float FreeMiddle = 215;
    /// <summary>So many metres are seen from top to bottom where he stands.</summary>
    const float MetresHigh = 1.37f;
    /// <summary>The bars stand so far apart on a screen of this height. On a higher one the prisoner is larger, and they leave him more room.</summary>
    const float GratingHeight = 720;
    /// <summary>The list is as high as its rows, up to so many.</summary>
    const int MostRows = 5;
    /// <summary>
    /// With ListHead, three prisoners make a list 80 + 3 * 72 = 296 high. InBar and AboveBar are
    /// its heights on the screen with at most one prisoner and with more.
    /// </summary>
    const float RowHeight = 72, ListHead = 80, InBar = -11, AboveBar = 108;
    /// <summary>The effect on the head of whoever got wet.</summary>
    const int Drenched = 28490;
    /// <summary>From a hero's face to the one that it makes under cold water.</summary>
    const int ToWetFace = 28491 - FirstFace, ToSorryFace = 28481 - FirstFace;
    const int FirstFace = 3201, LastFace = 3206;
    const string Drying = "TreatPanelDry";
    const float WetTime = 5;
    static readonly Color WetHair = Color.Lerp(Color.White, Color.Grey, .66f);

    readonly List<PrisonerData> prisonerDatas = [];
    readonly RoleModel?[] modelInfos = new RoleModel?[1];
    ThirdRoleBaseInfo baseInfo = new();
    /// <summary>
    /// Set in Begin. Nearly everything else depends on it: the shown button, the list, the place of
    /// the camera and the begging pose.
    /// </summary>
    bool isPlead;
    SceneObject BGCamera = null!;
    ChosenFrame selectedKuang = null!;
    Text countDown = null!, chance = null!;
    Button insultBtn = null!, pleadBtn = null!;
    Image CDImage = null!;
    /// <summary>
    /// Whom a plea is for. It may be somebody else than target, who is the one standing before the
    /// camera.
    /// </summary>
    PrisonerData? selectedData;
    CGameObject? target;
    /// <summary>Who is wet, and the face that he has otherwise.</summary>
    (Avatar Figure, ushort Face)? wet;
    /// <summary>Who hopes for a good word, and the face that he has otherwise.</summary>
    (SceneObject Model, ushort Face)? pleading;
    int pleadNumMax, insultNumMax, pleadNum, insultNum;
    /// <summary>
    /// The last known copper, 0 until the first report after opening.
    /// </summary>
    long coin;

    SceneObject Find(string name) => sceneObject.FindRecursively(name)!;

    public override void OnInit()
    {
        base.OnInit();
        (BGCamera, selectedKuang) = (Find("BGCamera"), new(Find("Selected")));
        (countDown, chance) = (GetText("CountDown")!, GetText("Chance")!);
        (insultBtn, pleadBtn, CDImage) = (GetButton("InsultBtn")!, GetButton("PleadBtn")!, Find("CDImage").Get<Image>()!);
        BindButton(GetButton("QuitActivity"), HideSelf);
        BindButton(insultBtn, Insult, coolTime: CoolTime);
        BindButton(pleadBtn, Plead, coolTime: CoolTime);
    }

    public override void OnOpen(Args? showParams)
    {
        // A change of scene closes the panel, so that OnLeave runs and undoes the visit.
        Listeners.Add(GameSceneManager.mSceneChanged, Leave);
        (coin, selectedData) = (0, null);
        // The panel can be opened again, so the last visit's list, choice and waiting time are
        // cleared here.
        prisonerDatas.Clear();
        CDImage.sceneObject.SetActive(false);
        pleadBtn.ShowReady(true);
        insultBtn.ShowReady(true);
        (pleadNumMax, insultNumMax) = (GameConfigManager.GetIntVal("PleadNumMax"), GameConfigManager.GetIntVal("PleadInsultNumMax"));
        if (showParams is [CheckPos check])
        {
            target = ObjectManager.FindObject(check.NPCstrID);
            // Without a body there is nothing for the camera to stand before. The panel hides
            // before the timer and the later listeners are set up.
            if (target?.mVisualTrans.Alive() is not { } body)
            {
                HideSelf();
                return;
            }
            // Must come before SetCamera, which reads isPlead to place the picture and to start
            // the plea.
            Begin(target);
            SetCamera(body);
        }
        base.OnOpen(showParams);
        TimerManager.AddTimerRepeat(Clock, 1, _ => OnTimerRepeat());
        Listeners.Add(Role?.moneyData, MoneyRecordData.CapitalType.CAPITAL_COPPER, OnUpdateCopper, now: true);
        Listeners.Add(MessageHandler.queryRoleInfoDelegate, UpdatePlayerInfo);
    }

    void Begin(CGameObject prisoner)
    {
        // The same nation as the role's means pleading, any other jeering.
        isPlead = prisoner.Nation == Role?.Nation;
        Find("EmemyListPopup").SetActive(isPlead);
        countDown.sceneObject.SetActive(isPlead);
        Find("Effect").Get<Text>()!.text = Local(isPlead ? "TreatPanel_PleadEffect" : "TreatPanel_InsultEffect");
        Find("Who").Get<Text>()!.text = prisoner.Name;
        if (isPlead)
        {
            // The answer brings the list, and OnPrisonersDataReceive then chooses the visited
            // prisoner and asks about him. For jeering no list is asked for, so AskAbout is called
            // directly.
            GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_PRISONER, [0]);
            Listeners.Add(Role, "PleadNum", PleadNumChanged, now: true);
        }
        else
        {
            AskAbout(prisoner.Name);
            Listeners.Add(Role, "InsultNum", InsultNumChanged, now: true);
        }
        pleadBtn.sceneObject.SetActive(isPlead);
        insultBtn.sceneObject.SetActive(!isPlead);
        ShowList();
    }

    /// <summary>Before the prisoner, from below: it stays there while the prisoner moves.</summary>
    void SetCamera(Transform body)
    {
        var (eye, lens) = (BGCamera.transform, BGCamera.GetInChildren<Camera>(inactive: true)!);
        // Attached to the body just long enough to take a place relative to it. Then it is let go
        // with its place in the world kept, so his movements don't shake the picture.
        eye.AttachTo(body);
        (eye.localPosition, eye.localEulerAngles) = (cameraPos, cameraRot);
        eye.SetParent(null, keepWorld: true);
        (lens.transform.localPosition, lens.transform.localEulerAngles) = (LensPos + new Vector3(isPlead ? -FreeMiddle / sceneObject.rect!.size.Y * MetresHigh : 0, 0, 0), LensRot);
        BGCamera.GetInChildren<Light>(inactive: true)!.transform.localEulerAngles = LightRot;
        BGCamera.SetActive(true);
        // The things in front of the picture move by the same 215 as the prisoner, and so stay in
        // line with him.
        foreach (var part in (ReadOnlySpan<string>)["Grating", "Plate", "Deeds"])
            Find(part).rect!.anchoredPosition = Find(part).rect!.anchoredPosition with { X = isPlead ? FreeMiddle : 0 };
        // Widened in step with the height: 1080 gives 1080 / 720 = 1.5.
        Find("Grating").transform.localScale = new(sceneObject.rect!.size.Y / GratingHeight, 1, 1);
        ShowNames(false);
        ShowWeapons(false);
        if (isPlead)
            BeginPlea();
    }

    void BeginPlea()
    {
        // Faces outside 3201 to 3206 have no begging counterpart; for these neither the face nor
        // the pose changes.
        if (target?.mFBX.Alive() is not { } model || model.Get<Avatar>()?.GetPart((byte)AssembleElement.Face) is not { resId: >= FirstFace and <= LastFace } face)
            return;
        // The usual face is remembered before it is replaced, since EndPlea has nothing else to
        // restore it from.
        pleading = (model, face.resId);
        ShowFace(model, (ushort)(face.resId + ToSorryFace));
        Play(model, Plea);
    }

    void EndPlea()
    {
        // The model may have gone while the panel was open; then there is nothing to restore.
        // Clearing the field makes a second call harmless.
        if (pleading is var (model, face) && model.IsAlive())
        {
            ShowFace(model, face);
            Play(model, PleaOver);
        }
        pleading = null;
    }

    static void ShowFace(SceneObject model, ushort face)
    {
        if (model.Get<Avatar>() is { } figure)
            figure.AddPart((byte)AssembleElement.Face, face, figure.lodLevel);
    }

    /// <summary>
    /// The proxy is added on first use, for models that have none.
    /// </summary>
    static void Play(SceneObject model, string trigger) => (model.Get<AnimatorProxy>() ?? model.Add<AnimatorProxy>()).PlayAnim(Animator.Hash(trigger), ParameterKind.Trigger, null);

    /// <summary>Nobody has them in jail.</summary>
    void ShowWeapons(bool shown)
    {
        target?.mLeftWeapon.Alive()?.SetActive(shown);
        target?.mRightWeapon.Alive()?.SetActive(shown);
    }

    /// <summary>They hang where the usual camera sees people.</summary>
    static void ShowNames(bool shown) => UIManager.GetPanelScript<PlayerHeadPanel>()?.SetAllHIAvtive(shown, shown, shown);

    void Leave(Args? args) => HideSelf();

    protected override void OnLeave()
    {
        // Dry and EndPlea work from what they remembered, but ShowWeapons needs target, so target
        // is cleared last.
        Dry();
        EndPlea();
        TimerManager.Destroy(Clock);
        TimerManager.Destroy(CoinTimer);
        BGCamera.SetActive(false);
        // SetCamera left the camera without a parent. Taking it back under the panel keeps it from
        // staying behind in the scene.
        BGCamera.transform.AttachTo(transform);
        ShowNames(true);
        ShowWeapons(true);
        selectedKuang.Hide();
        Tween.KillAll(CDImage);
        (target, modelInfos[0]) = (null, null);
    }

    // How often, and what it brings

    void PleadNumChanged(IGameSceneObject? role)
    {
        role?.QueryPropInt("PleadNum", ref pleadNum);
        ShowChances("TreatPanel_PleadNum", pleadNum, pleadNumMax);
        // Once the tries are used up, the button goes together with its surroundings.
        if (isPlead)
            pleadBtn.transform.parent!.sceneObject.SetActive(pleadNum < pleadNumMax);
    }

    void InsultNumChanged(IGameSceneObject? role)
    {
        role?.QueryPropInt("InsultNum", ref insultNum);
        ShowChances("TreatPanel_InsultNum", insultNum, insultNumMax);
        if (!isPlead)
            insultBtn.transform.parent!.sceneObject.SetActive(insultNum < insultNumMax);
    }

    /// <summary>
    /// Counts down: with 2 of 5 used, the text gets 3 and 5.
    /// </summary>
    void ShowChances(string key, int used, int most) => chance.text = Local(key, UtilTools.BuildConsumeStringTwo(most - used, most));

    void OnUpdateCopper(long now)
    {
        var before = coin;
        coin = now;
        // The first report sets the starting amount and isn't a gain, hence the test for 0. With
        // 500 before and 650 now, 150 is shown a second later.
        if (before != 0 && now != before)
            TimerManager.AddDelayTimer(CoinTimer, 1, _ => DelayShowCoin(now - before));
    }

    static void DelayShowCoin(long gain) => SystemText.ShowdItemSystemText(UtilsItem.GetCapitalStrId(MoneyRecordData.CapitalType.CAPITAL_COPPER).ToString(), (int)gain);

    // The prisoners of the own camp

    public void OnPrisonersDataReceive(ValueList args, int index)
    {
        prisonerDatas.Clear();
        prisonerDatas.AddRange(new ValueReader(args, index).Rows(static row => new PrisonerData
        {
            Name = row.WideText(), job = row.Int(), sex = row.Int(), level = row.Int(), officialPosition = row.Int(), killCount = row.Int(), leftTime = row.Long(),
        }));
        // Sorted once on arrival; later changes to the time a prisoner has left don't move the
        // rows.
        prisonerDatas.Sort(Compare_Index);
        // The rows are new objects, and ShowList marks the chosen one by comparing objects. So the
        // choice is looked up again by name; if he is gone, it becomes null.
        selectedData = GetDataByName(selectedData?.Name ?? "");
        ShowList();
        // A new list puts the choice on the visited prisoner, provided he is in it.
        if (isPlead && target is not null)
            SelectPrisoner(GetDataByName(target.Name));
    }

    /// <summary>Those with an office first, then those who have struck down most.</summary>
    static int Compare_Index(PrisonerData a, PrisonerData b) => (b.officialPosition, b.killCount).CompareTo((a.officialPosition, a.killCount));

    PrisonerData? GetDataByName(string name) => prisonerDatas.Find(one => one.Name == name);

    void ShowList()
    {
        var list = Find("EmemyListPopup").rect!;
        var isOne = prisonerDatas.Count <= 1;
        // An empty list is as high as one row, 152, and from five prisoners on it stays at 440.
        list.sizeDelta = list.sizeDelta with { Y = ListHead + RowHeight * Math.Clamp(prisonerDatas.Count, 1, MostRows) };
        list.anchoredPosition = list.anchoredPosition with { Y = isOne ? InBar : AboveBar };
        (list.sceneObject.Get<UIImage>()!.enabled, Find("ListHead").Get<Text>()!.enabled) = (!isOne, !isOne);
        Find("ScrollView").Get<LoopList>()!.Show(prisonerDatas, FreshEnemyItemsCallBack);
    }

    void FreshEnemyItemsCallBack(UICommonBind names, PrisonerData prisoner)
    {
        var row = names.sceneObject;
        void Write(string child, string text) => row.FindRecursively(child)!.Get<Text>()!.text = text;
        Write("EnemyName", prisoner.Name);
        Write("Num", prisoner.killCount.ToString());
        Write("Lv", prisoner.level.ToString());
        Write("Time", GetPrisonerTimer(prisoner) ?? "");
        BindButton(row.Get<Button>(), () => SelectPrisoner(prisoner));
        selectedKuang.Show(row, prisoner == selectedData);
    }

    /// <summary>Hours, minutes and seconds until it is free; nothing when it is.</summary>
    static string? GetPrisonerTimer(PrisonerData prisoner) => prisoner.leftTime - UtilTools.GetSconds() is > 0 and var left ? UtilTools.ConvertSecsToHMS((int)Math.Min(left, int.MaxValue)) : null;

    void SelectPrisoner(PrisonerData? prisoner)
    {
        // Choosing the same one again does nothing, which spares the server a question.
        if (prisoner is null || prisoner.Name == selectedData?.Name)
            return;
        selectedData = prisoner;
        Find("Who").Get<Text>()!.text = prisoner.Name; // the time below is his
        ShowList();
        AskAbout(prisoner.Name);
        ShowCountDown();
    }

    void ShowCountDown()
    {
        if (selectedData is not null)
            countDown.text = Local("TreatPanel_CountDown", GetPrisonerTimer(selectedData) ?? "");
    }

    /// <summary>Whoever is free goes from the list.</summary>
    void OnTimerRepeat()
    {
        // One is removed per second. If several are free at once, the others follow at the next
        // ticks.
        if (prisonerDatas.Find(static one => GetPrisonerTimer(one) is null) is { } free)
            RemoveAt(free);
        else if (prisonerDatas.Count > 0)
            ShowList();
        ShowCountDown();
    }

    void RemoveAt(PrisonerData free)
    {
        prisonerDatas.Remove(free);
        if (prisonerDatas.Count == 0)
        {
            // Nobody is left to plead for, so the visit ends.
            HideSelf();
            return;
        }
        // A plea needs somebody chosen, so the first of those who remain takes his place.
        if (free == selectedData)
            SelectPrisoner(prisonerDatas[0]);
        ShowList();
    }

    // What the visitor does

    void Plead()
    {
        // Until the list has come nobody is chosen, and the button does nothing.
        if (selectedData is not { } prisoner)
            return;
        // Nobody can plead for himself; he gets a text, and neither a request nor the waiting
        // picture follows.
        if (prisoner.Name == Role?.Name)
        {
            SystemText.ShowNoneSystemText("sys_info_plead_failed_1", 2);
            return;
        }
        ShowCDTime();
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_PRISONER, [1, WideStr.Make(prisoner.Name)]);
    }

    void Insult()
    {
        // Jeering goes to the visited one himself, as there is no list to choose from.
        if (target is null)
            return;
        ShowCDTime();
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_PRISONER, [2, WideStr.Make(target.Name)]);
    }

    void ShowCDTime()
    {
        CDImage.sceneObject.SetActive(true);
        CDImage.fillAmount = 1;
        // Kept in a local, so the end of the wait readies the same button that was locked at its
        // beginning.
        var (button, seconds) = (isPlead ? pleadBtn : insultBtn, Find("Wait").Get<Text>()!);
        button.ShowReady(false);
        Tween.To(CDImage, static _ => 0f, (image, passed) =>
        {
            image.fillAmount = passed;
            // Rounded up, so the number reaches 0 just at the end: halfway, .5 * 5 = 2.5 shows 3.
            seconds.text = MathF.Ceiling((1 - passed) * CoolTime).ToString();
        }, 1f, CoolTime).OnEnd(() =>
        {
            CDImage.sceneObject.SetActive(false);
            button.ShowReady(true);
        });
    }

    public void PleadSuccess(string name, int reduction)
    {
        if (GetDataByName(name) is not { } prisoner)
            return;
        // The reduction is in seconds, like leftTime. If this brings him to now or earlier,
        // OnTimerRepeat removes him at a later tick.
        prisoner.leftTime -= reduction;
        ShowList();
        ShowCountDown();
    }

    /// <summary>Somebody gets wet, and doesn't like it.</summary>
    public void InsultSuccess(string name)
    {
        if (target?.mFBX.Alive() is { } model)
        {
            Play(model, Splash);
            // A model without this bone gets no effect on the head, but still the wet face and
            // hair.
            if (model.transform.FindDeep("Bip001 Head") is { } head)
                Instance.Get<DEffectControl>()?.CreateEffect(Drenched, head.sceneObject, head.position, hasWeight: false, effect => effect.SetLayerRecursively(model.layer));
            Wet(model.Get<Avatar>());
        }
    }

    void Wet(Avatar? figure)
    {
        // ToWetFace is 28491 - 3201 = 25290. The remainder leaves a dry 3203 as it is and turns a
        // wet 28493 back into 3203, so the dry face is remembered either way. Being wet already
        // skips this, which keeps the remembered face.
        if (wet is null && figure?.GetPart((byte)AssembleElement.Face) is { } face && (ushort)(face.resId % ToWetFace) is >= FirstFace and <= LastFace and var dry) // the last one may still be there
        {
            wet = (figure, dry);
            figure.AddPart(face.partId, (ushort)(dry + ToWetFace), figure.lodLevel);
            ColorHair(figure, WetHair);
        }
        // Set on every splash, also when the face couldn't be changed.
        TimerManager.AddTimer(Drying, WetTime, _ => Dry());
    }

    void Dry()
    {
        TimerManager.Destroy(Drying);
        // The figure may have gone before he dries. Its face and hair are then left alone, but the
        // memory is still cleared so that the next splash can work.
        if (wet is var (figure, face) && figure.IsAlive())
        {
            figure.AddPart((byte)AssembleElement.Face, face, figure.lodLevel);
            ColorHair(figure, Color.White);
        }
        wet = null;
    }

    static void ColorHair(Avatar figure, Color color)
    {
        // Hair can consist of several objects; those that are gone or have no skinned renderer are
        // passed over.
        foreach (var hair in figure.GetPart((byte)AssembleElement.Hair)?.gos ?? [])
            hair.Alive()?.Get<SkinnedMeshRenderer>()?.material?.SetColor("_Color", color);
    }

    /// <summary>What the server tells of the chosen one.</summary>
    void UpdatePlayerInfo(Args? args)
    {
        if (args is [ValueList page, ..])
            baseInfo.UpdataInfo(page, OnInfoCallBack);
    }

    void OnInfoCallBack() => modelInfos[0] = baseInfo.mRoleModel;

    void AskAbout(string name)
    {
        // Starts empty for each question, so nothing of the one asked about before remains in it.
        baseInfo = new();
        MessageHandler.OnLogicQueryPlayer(name);
    }
}

public partial class CRoleObject // prisoners that it visits
{
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_PRISONER)]
    void OnProsonerMsgReceive(int id, ValueList args, object? context)
    {
        // Answers that come after the panel has closed are dropped, since there is no visit left
        // to change.
        if (UIManager.GetPanelScript<TreatPanel>() is not { isShowing: true } panel)
            return;
        // The numbers match those of the requests: 0 for the list, 1 for a plea, 2 for jeering. A
        // missing one reads as -1 and does nothing.
        switch (args.GetInt32(0, -1))
        {
            case 0: panel.OnPrisonersDataReceive(args, 1); break;
            case 1: panel.PleadSuccess(args.GetWideStr(1, ""), args.GetInt32(2, 0)); break;
            case 2: panel.InsultSuccess(args.GetWideStr(1, "")); break;
        }
    }
}

public partial class PlayerMainPanel // beside a prisoner
{
    public const string NpcBtnKey_Visit = "nation_visit";

    static void OnClickVisitBtn()
    {
        // If the role no longer stands at such a place when the button is tapped, nothing opens.
        if (CheckPosManager.NowEnterCheckPosWith(NpcBtnKey_Visit) is { } check)
            UIManager.CreatePanel<TreatPanel>(true, [check]);
    }
}
