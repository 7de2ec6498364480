/*
 * Shows the scene's places as pins on its picture and as entries in a list, and sends the role to
 * the chosen one. InitMapPart finds the controls; OpenMapPart then makes the controller that turns
 * world positions into map positions, and fills both from Points. A choice is made by switching on
 * an entry's toggle, whose handler sets selectUnitInfo and shows the tip; GoToSelected reads that
 * field later. CloseMapPart gives entries and pins back to their pools and drops the controller.
 */
using static Vela.Client.PoolManagerUtils.PoolKey;

namespace Vela.Client;

public partial class MapPanel // the scene: its picture, the places worth knowing, and which of them fits the role
{
    const string UpdateTimer = "MapPanelUpdate";
    const float ArriveWithin = 2, BesidePlace = 1.5f, TipAside = 20;
    /// <summary>Nobody reaches it: such places are for everybody who has outgrown the others.</summary>
    const int AboveAllLevels = 9999;

    UICommonBind regionMap = null!;
    UIRawImage mapName = null!;
    SceneObject mapBaseUnit = null!, mapBaseUnitIcon = null!;
    UIScroll mapUnitSR = null!;
    Button btnGoto = null!;
    UIRect tipObj = null!, selectIcon = null!;
    UIText lblLv = null!, lblDef = null!, lblTipDesc = null!, _position = null!;
    SpecialPoint? selectUnitInfo;
    /// <summary>
    /// The position last written as text; MapPanelUpdate writes again only when the role's differs
    /// from it.
    /// </summary>
    Vector3 rolePrePos = NullVector.NULL_VECTOR3;

    /// <summary>Entries of the list, in the order of the places.</summary>
    readonly List<SceneObject> mapUnitList = [];

    /// <summary>Marks for battles, which show and hide them.</summary>
    public Transform? atkPart { get; private set; }
    /// <inheritdoc cref="atkPart"/>
    public Transform? defPart { get; private set; }
    /// <summary>Tells where places lie on the picture.</summary>
    public BigmapController? mBigmapController { get; private set; }
    /// <summary>Called once, when the map closes.</summary>
    public Action? mapClosedCallBack { get; set; }
    /// <summary>The pins by the key of their place: its flag, or else who is there.</summary>
    public Dictionary<int, SceneObject> mapUnitIconList { get; } = [];
    /// <summary>The pictures in the list, by the same keys.</summary>
    public Dictionary<int, UIImage> mapUnitIcon2List { get; } = [];

    /// <summary>
    /// Flag 7 with npc 31 gives 7; flag 0 with npc 31 gives 31. Pins are stored and looked up by
    /// this key, so both sides have to use it.
    /// </summary>
    static int KeyOf(SpecialPoint point) => point.FlagId != 0 ? point.FlagId : point.npcId;

    void InitMapPart()
    {
        regionMap = mapPart.Get<UICommonBind>("Map")!;
        mapName = mapPart.Get<UIRawImage>("MapName")!;
        (mapBaseUnit, mapBaseUnitIcon) = (mapPart.Get<SceneObject>("BaseMapUnit")!, mapPart.Get<SceneObject>("BaseUnit")!);
        (mapUnitSR, btnGoto) = (mapPart.Get<UIScroll>("UILoopVerticalScroll")!, mapPart.Get<Button>("GotoBtn")!);
        (atkPart, defPart) = (regionMap.Get<UIRect>("AtkPart"), regionMap.Get<UIRect>("DefPart"));
        (tipObj, selectIcon) = (regionMap.Get<UIRect>("Img_tips")!, regionMap.Get<UIRect>("Select")!);
        (lblLv, lblDef, lblTipDesc) = (regionMap.Get<UIText>("Txt_lv")!, regionMap.Get<UIText>("Txt_def")!, regionMap.Get<UIText>("Desc")!);
        _position = regionMap.Get<UIText>("CurrentPos")!;
        BindButton(btnGoto, GoToSelected);
    }

    void OpenMapPart()
    {
        // Comes before ShowMapInfo, because pins and star get their positions from it; without it
        // ShowMapUnits puts up no pin.
        mBigmapController = new(regionMap);
        TimerManager.AddTimerRepeat(UpdateTimer, 0, MapPanelUpdate);
        InitSharing();
        InitBranches();
        ShowMapInfo();
    }

    partial void InitSharing();

    void ShowMapInfo()
    {
        var scene = SceneData.GetTpl(GameSceneManager.sceneID);
        mapName.sceneObject.SetActive(scene is { sTitleImage.Length: > 0 });
        if (scene is { sTitleImage.Length: > 0 })
            BindRawImage(mapName, scene.sTitleImage);
        foreach (var point in Points)
        {
            ShowInList(point);
            ShowMapUnits(point);
        }
        ShowErrand();
        mBigmapController!.UpdateRoleSpritePos();
        // Last, because it picks an entry by index and its toggle's handler works with the
        // finished map.
        SwitchSpecialPoint();
    }

    /// <summary>A star where the story goes on, if that is here.</summary>
    void ShowErrand()
    {
        var star = regionMap.Get<UIRect>("Errand")!;
        // Hidden first, so that each way out below leaves no star from an earlier showing.
        star.sceneObject.SetActive(false);
        if (ObjectManager.mRole is not { CurMainTask: not 0 and var story } role || TargetPositionData.GetTpl(role.GetTargetPosId(story)) is not { } place || place.SceneID != GameSceneManager.sceneID)
            return;
        var at = mBigmapController!.TranslateVecter(new(place.PosX, place.PosY, place.PosZ));
        star.anchoredPosition = new(at.X, at.Y);
        star.sceneObject.Get<UIImage>()!.color = ColorDefine.MapErrand;
        star.sceneObject.SetActive(true);
        star.SetAsLastSibling();
    }

    /// <summary>
    /// Looked up anew for the current scene at each use. A scene without configuration gives an
    /// empty list, so loops do nothing and SwitchSpecialPoint hides the tip.
    /// </summary>
    static IReadOnlyList<SpecialPoint> Points => MapConfigManager.GetSceneIDComparisionData(GameSceneManager.sceneID)?.SpecialPoints ?? [];

    void ShowInList(SpecialPoint point)
    {
        if (PoolManagerUtils.PopPrefab(Prefab_MapUnit, mapBaseUnit) is not { } entry)
            return;
        entry.SetActive(true);
        entry.transform.AttachTo(mapUnitSR.content.Alive());
        mapUnitList.Add(entry);
        var children = entry.Get<UICommonBind>()!;
        var name = GetString(point.npcId, StringType.NpcName);
        children.Write("NpcName", point.color.Length > 0 ? $"<color=#{point.color}>{name}</color>" : name);
        children.Write("Desc", TextOf(point.lvDesc));
        var image = children.Get<UIImage>("Image")!;
        ShowSprite(image, point);
        // Only places with a picture get in here, so a key that has a pin may be missing.
        if (point.sprite.Length > 0)
            mapUnitIcon2List[KeyOf(point)] = image;
        var toggle = entry.Get<UIToggle>()!;
        // An entry from the pool may bring handlers and a state from its last use. The handlers go
        // before the toggle is switched off, so that no old one answers to it.
        toggle.onValueChanged.Clear();
        toggle.group = null; // in its group, the one that was chosen last would stay on
        toggle.isOn = false;
        toggle.group = mapUnitSR.Get<UIToggleGroup>();
        // Added only after the toggle is set up, so that the setup itself chooses nothing. It also
        // hears when an entry goes off because another was chosen, which must not change the
        // choice.
        toggle.onValueChanged.Add(on =>
        {
            if (!on)
                return;
            selectUnitInfo = point;
            ShowMapTip(point);
            ShowFlagPlace(point);
        });
    }

    static string TextOf(string key) => key.Length == 0 ? "" : GetString(key, StringType.Null);

    /// <summary>Of several pictures a battle chooses one; the first is for before.</summary>
    static void ShowSprite(UIImage image, SpecialPoint point)
    {
        image.sceneObject.SetActive(point.sprite.Length > 0);
        if (point.sprite.Length > 0)
            image.spriteName = point.sprite.Split(',')[0];
    }

    /// <summary>Puts a pin with a name where the place is.</summary>
    public void ShowMapUnits(SpecialPoint point)
    {
        // The controller is checked before the pool is asked, so no pin is taken out that could
        // not be placed.
        if (mBigmapController is not { } map || PoolManagerUtils.PopPrefab(Prefab_MapUnitIcon, mapBaseUnitIcon) is not { } pin)
            return;
        pin.transform.AttachTo(map.regionImage.Alive()?.transform);
        pin.SetActive(true);
        var at = OnMap(point);
        ((UIRect)pin.transform).anchoredPosition = at;
        mapUnitIconList[KeyOf(point)] = pin;
        var children = pin.Get<UICommonBind>()!;
        var image = children.Get<UIImage>("Image")!;
        ShowSprite(image, point);
        if (image.spriteName.Length > 0)
            image.SetNativeSize();
        children.Write("Text", GetString(point.npcId, StringType.NpcName));
    }

    /// <summary>
    /// The picture is flat, so the third coordinate is dropped. Without a controller the result is
    /// (0, 0), the middle.
    /// </summary>
    Vector2 OnMap(SpecialPoint point)
    {
        var at = mBigmapController?.TranslateVecter(UtilTools.ParseVector3(point.pos)) ?? default;
        return new(at.X, at.Y);
    }

    /// <summary>Chooses what fits the role.</summary>
    public void SwitchSpecialPoint()
    {
        // BestFor gives 0 even for no places, and there would be no entry with that index.
        if (mapUnitList.Count == 0)
        {
            ShowTip(false);
            return;
        }
        var place = BestFor(Points, ObjectManager.mRole?.mLevel ?? 0, RoleDefence());
        // Goes through the toggle rather than setting selectUnitInfo here, so that the list, the
        // tip and the choice agree.
        mapUnitList[place].Get<UIToggle>()!.isOn = true;
        // The entries were only just attached; the scroll position below needs their laid-out
        // height.
        Layout.RebuildNow((UIRect)mapUnitSR.transform);
        // 1 is the top and 0 the bottom: of five entries, the first gives 1, the third 0.5, the
        // last 0. Math.Max keeps a single entry from dividing by zero.
        mapUnitSR.verticalNormalizedPosition = 1 - place / Math.Max(1f, mapUnitList.Count - 1);
    }

    /// <summary>The last place that a role is strong enough for, of those that ask for something; or else the first.</summary>
    public static int BestFor(IReadOnlyList<SpecialPoint> places, int level, int defence)
    {
        // Goes by order in the list, from the end, not by the highest demand. With places asking
        // for 10/100, 20/300 and 30/600, level 30 and defence 400 fail the last on defence and get
        // index 1. A place that asks for only one of the two is passed over, and index 0 needs no
        // test, being the fallback.
        for (var i = places.Count - 1; i > 0; i--)
            if (places[i] is { RecomLv: not 0, RecomDef: not 0 } place && level >= place.RecomLv && defence >= place.RecomDef)
                return i;
        return 0;
    }

    static int RoleDefence()
    {
        // Stays 0 without role data, which then meets no demand for defence.
        var defence = 0;
        ObjectManager.GetRoleDataObj()?.QueryPropInt("Defend", ref defence);
        return defence;
    }

    /// <summary>Rings the place, and tells beside it for whom it is good.</summary>
    public void ShowMapTip(SpecialPoint point)
    {
        // A place that asks for nothing gets neither tip nor ring, and PlaceNames then sets its
        // name at the usual distance.
        if (point is { RecomLv: 0, RecomDef: 0 })
        {
            ShowTip(false);
            return;
        }
        lblLv.text = point.RecomLv >= AboveAllLevels ? LabelTool.GreenString(Local("RecomLvAll")) : Asked("RecomLv", point.RecomLv, ObjectManager.mRole?.mLevel ?? 0);
        lblDef.text = Asked("RecomDef", point.RecomDef, RoleDefence());
        lblTipDesc.text = TextOf(point.desc);
        // Beside the place, towards the middle.
        var place = selectIcon.anchoredPosition = OnMap(point);
        // The pivot is the corner nearest the place, so the box grows towards the middle. A place
        // at (100, 50) gets pivot (1, 1) and its anchor at (80, 50), and the box reaches left and
        // down from there.
        tipObj.pivot = new(place.X >= 0 ? 1 : 0, place.Y >= 0 ? 1 : 0);
        var at = tipObj.anchoredPosition = place + new Vector2(place.X >= 0 ? -TipAside : TipAside, 0);
        var room = ((UIRect)regionMap.transform).size / 2;
        // Tests the anchor, not the whole box: on a map of 600 by 400 it has to lie within 300 and
        // 200 of the middle, or tip and ring both stay hidden.
        ShowTip(MathF.Abs(at.X) <= room.X && MathF.Abs(at.Y) <= room.Y);
    }

    static string Asked(string key, int wanted, int has)
    {
        var text = Local(key, wanted);
        // Having exactly what is asked is enough and shows green.
        return has < wanted ? LabelTool.RedString(text) : LabelTool.GreenString(text);
    }

    void ShowTip(bool shown)
    {
        tipObj.sceneObject.SetActive(shown);
        selectIcon.sceneObject.SetActive(shown);
    }

    void GoToSelected()
    {
        if (selectUnitInfo is not { } point)
            return;
        HideSelf();
        var place = UtilTools.ParseVector3(point.pos);
        // Only a place with a recommended level passes ForceHangUp along; for the others the role
        // is just sent there.
        ObjectManager.mRole?.AutoMove(GameSceneManager.sceneID.ToString(), place.X, place.Y, place.Z, ArriveWithin,
            point.RecomLv != 0 ? CRoleObject.ForceHangUp : null, BesidePlace, CRoleObject.AutoMoveMode.PLANE);
    }

    void MapPanelUpdate(Args? args)
    {
        mBigmapController?.UpdateRoleSpritePos();
        // The marker above is updated at each call, but the text is made again only after the role
        // has moved.
        if (_position == null || ObjectManager.mRole is not { } role || role.mVisualTrans == null || role.Position == rolePrePos)
            return;
        rolePrePos = role.Position;
        _position.text = role.GetPositionStr();
    }

    void CloseMapPart()
    {
        // Called while pins, entries and controller still exist, and then cleared, so that the
        // next closing doesn't call it again.
        mapClosedCallBack?.Invoke();
        mapClosedCallBack = null;
        mBigmapController?.Release();
        mBigmapController = null;
        // Entries and pins go back to the pool they came from before the lists are cleared, since
        // those hold the references needed to return them.
        foreach (var entry in mapUnitList)
            PoolManagerUtils.PushPrefab(Prefab_MapUnit, entry);
        foreach (var pin in mapUnitIconList.Values)
            PoolManagerUtils.PushPrefab(Prefab_MapUnitIcon, pin);
        mapUnitList.Clear();
        mapUnitIconList.Clear();
        mapUnitIcon2List.Clear();
        TimerManager.Destroy(UpdateTimer);
        CloseBranchPanel();
    }
}

public partial class CRoleObject
{
    /// <summary>Where it stands, as the player reads it.</summary>
    public string GetPositionStr() => Local("705", (int)MathF.Round(Position.X), (int)MathF.Round(Position.Z));
}
