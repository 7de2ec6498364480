/*
 * Draws the pins, people and effects on the small map and, while it is open, on the large one, and
 * also runs the flag bar and the ways to the nearest flag or enemy. ShowMapUnits puts up the pins
 * and ShowMapUnitInfo gives them their pictures once the flags' levels are known. ShowFlagPoint
 * moves the people and, through WatchFlag, measures how fast a flag turns. Goto sets _runsTo and
 * ShowWayToFlag shows and ends it. InitMaps has to run before the rest, and CloseMaps gives back
 * pins and effects.
 */
namespace Vela.Client;

public partial class AsuraBattlePanel // its maps, and the ways to flags and fights
{
    const int DangerEffect = 34025, SafeEffect = 34026, DangerTip = 7, SafeTip = 8;
    const int AtFlag = 130013, AtFight = 130014, NoFlag = 130005, NoFight = 130006;
    const float Near = 2, Beside = 1.5f;
    /// <summary>
    /// Added to a flag's position so that the role runs to a spot next to it.
    /// </summary>
    static readonly Vector3 BesideThePole = new(1.5f, 0, 0);

    /// <summary>On the small map, in the order of the scene's places.</summary>
    readonly List<SceneObject> mapUnitList = [];

    /// <summary>
    /// One set of marks for the small map and one for the large, both made from the same template.
    /// </summary>
    MapPeople playerMapDic = null!, playerBigMapDic = null!;
    SceneObject baseMapUnit = null!;
    SceneObject? effectObj, effectBigObj;

    /// <summary>
    /// Empty when the scene has no map data, so the loops over it simply do nothing.
    /// </summary>
    static IReadOnlyList<SpecialPoint> Points => MapConfigManager.GetSceneIDComparisionData(GameSceneManager.sceneID)?.SpecialPoints ?? [];

    void InitMaps()
    {
        baseMapUnit = mapComBind!.Get<SceneObject>("BaseItem")!;
        var player = mapComBind.Get<SceneObject>("MapBaseItem")!;
        (playerMapDic, playerBigMapDic) = (new(PoolManagerUtils.PoolKey.Prefab_BattleMapItem, player), new(PoolManagerUtils.PoolKey.Prefab_BattleMapItem, player));
    }

    void CloseMaps()
    {
        ClearMapItem();
        // Goes back under the same pool key with which ShowMapUnits took it.
        foreach (var unit in mapUnitList)
            PoolManagerUtils.PushPrefab(BattleFlagPool, unit);
        mapUnitList.Clear();
        // The fields are set to null afterwards, so that a later Replace doesn't destroy a
        // finished effect once more.
        UtilTools.DestroyEffect(effectObj, 0);
        UtilTools.DestroyEffect(effectBigObj, 0);
        (effectObj, effectBigObj) = (null, null);
    }

    void ClearMapItem()
    {
        playerMapDic.Clear();
        playerBigMapDic.Clear();
    }

    /// <summary>
    /// Shows the part for one camp and hides the other. EnumCamp.None hides both, which is how the
    /// timer in ShowTimeInfo ends the guide.
    /// </summary>
    void ShowGuide(int camp)
    {
        var (attacks, defends) = (camp == (int)EnumCamp.Attack, camp == (int)EnumCamp.Defend);
        mapAtkPart.Alive()?.SetActive(attacks);
        mapDefPart.Alive()?.SetActive(defends);
        // If the large map opens later, OnCallMapPanel copies the state from the small one.
        if (OpenedMap.Alive() is not { } map)
            return;
        map.atkPart.Alive()?.sceneObject.SetActive(attacks);
        map.defPart.Alive()?.sceneObject.SetActive(defends);
    }

    // Flags

    void ShowMapUnits()
    {
        if (mBigmapController is not { regionImage: { } region } map)
            return;
        foreach (var point in Points)
        {
            if (PoolManagerUtils.PopPrefab(BattleFlagPool, baseMapUnit) is not { } unit)
                continue;
            // Cut at the first space: "East Gate" becomes "East".
            unit.Get<UICommonBind>()!.Write("Text", GetString(point.npcId, StringType.NpcName).Split(' ')[0]); // there is no room for more
            unit.transform.AttachTo(region.transform);
            // The place is in the scene's coordinates and has to be turned into the map's own.
            var at = map.TranslateVecter(UtilTools.ParseVector3(point.pos));
            unit.rect!.anchoredPosition = new(at.X, at.Y);
            unit.SetActive(true);
            // Hidden until ShowMapUnitInfo knows the flag's level; till then a pin from the pool
            // could show a wrong picture.
            if (unit.Get<UIImage>() is { } image)
                image.enabled = false;
            mapUnitList.Add(unit);
        }
    }

    /// <summary>The pins of the large map are made of another template.</summary>
    const string BattleFlagPool = "Prefab_BattleFlagIcon";

    void ShowMapUnitInfo(Args? args)
    {
        if (Role is not { } role)
            return;
        var big = OpenedMap.Alive();
        foreach (var (index, point) in Points.Index())
        {
            // A point with FlagId 0 has no flag. A flag whose level hasn't been told keeps the
            // look it has.
            if (point.FlagId == 0 || !role.asuraBattleFlagColorDic.TryGetValue(point.FlagId, out var level))
                continue;
            // The pictures stand in one text, one for each level: "a,b,c" at level 1 gives "b". A
            // level beyond the end gives null, and the point is passed over.
            if (point.sprite.Split(',').ElementAtOrDefault((int)level) is not { } sprite)
                continue;
            if (mapUnitList.ElementAtOrDefault(index).Alive()?.Get<UIImage>() is { } icon)
            {
                icon.spriteName = sprite;
                icon.enabled = true;
            }
            if (big is null)
                continue;
            // The large map holds a flag in two lists. In this one the picture is a named part of
            // the pin; in the other the entry is the picture itself, and the words about the owner
            // hang on its parent.
            if (big.mapUnitIconList.GetValueOrDefault(point.FlagId).Alive()?.Get<UICommonBind>()?.Get<UIImage>("Image") is { } pin)
                ShowLarge(pin, sprite);
            if (big.mapUnitIcon2List.GetValueOrDefault(point.FlagId).Alive() is not { } entry)
                continue;
            ShowLarge(entry, sprite);
            if (entry.transform.parent?.Get<UICommonBind>()?.Get<UIText>("Desc") is { } whose)
                whose.text = GetString(OwnerOf(role, point.FlagId), StringType.Null);
        }
    }

    /// <summary>The key of the words for it.</summary>
    static string OwnerOf(CRoleObject role, int flag)
    {
        // Searches by flagID in the values, since the dictionary's key isn't the flag here. A flag
        // without a camp falls through to the neutral words.
        foreach (var known in role.asuraBattleFlagInfoDic.Values)
            if (known.flagID == flag && known.camp != EnumCamp.None)
                return (int)known.camp == role.Camp ? "MapFlagOwn" : "MapFlagTheirs";
        return "MapFlag";
    }

    static void ShowLarge(UIImage image, string sprite)
    {
        image.spriteName = sprite;
        // Has to follow the change of sprite, because it takes the size from it.
        image.SetNativeSize();
    }

    /// <summary>How far the flag has come over at which the role stands.</summary>
    public void ShowFlagBar()
    {
        // Null when the role stands at no flag, and then the bar is hidden.
        var flag = Role?.FlagAt(Role.asuraBattleCheck);
        scoreObj.SetActive(flag is not null);
        // Called before the return, as the hints change both on reaching a flag and on leaving it.
        ShowWayToFlag();
        if (flag is null)
            return;
        specialTip.SetActive(false); // from here on the bar says what to do
        // StateOf rounds the seconds left up: 52 to go at a pace of 5 is (52 + 5 - 1) / 5 = 11. A
        // pace of 0 or below counts as held, and an unknown one falls back to the plain state.
        Write("FlagState", StateOf(flag, Role!.Camp));
        // A negative curProcess leans to the attackers. The sign is turned for the others, so that
        // below 0 means the own side for both camps.
        scoreSlider.value = Role.Camp == (int)EnumCamp.Attack ? flag.curProcess : -flag.curProcess;
        // With a bar of 100 and a curProcess of -40, an attacker gets -0.4 and FlagOurs fills to
        // 0.4; a defender gets 0.4 and FlagTheirs fills instead. The other picture is held at 0 by
        // Math.Max.
        var lean = scoreSlider.value / scoreSlider.maxValue; // below 0 to the own side
        Child<UIImage>("FlagOurs").fillAmount = Math.Max(-lean, 0);
        Child<UIImage>("FlagTheirs").fillAmount = Math.Max(lean, 0);
        if (CRoleObject.FlagName(flag.flagID) is { Length: > 0 } name)
            lblFlagName.text = name;
    }

    (int Flag, int Lean) _seen;
    /// <summary>How much the flag has come over to the own side in the last second; nothing until that is known.</summary>
    int? _pace;

    /// <summary>Comes each second.</summary>
    void WatchFlag()
    {
        var flag = Role?.FlagAt(Role.asuraBattleCheck);
        // The distance from the middle, whichever side the flag leans to.
        var now = flag is null ? default : (flag.flagID, Math.Abs(flag.curProcess));
        // Last distance less the present one: 60 and then 55 give 5. At a flag just reached there
        // is nothing to compare with, so the pace is null and not 0, which would read as held.
        _pace = flag is not null && _seen.Flag == flag.flagID ? _seen.Lean - now.Item2 : null;
        _seen = now;
        // Drawn again here because the words depend on the pace just measured.
        if (flag is not null)
            ShowFlagBar();
    }

    /// <summary>Whose it is, and what is to be done there.</summary>
    string StateOf(AsuraBatleFlagInfo flag, int camp) =>
        flag.camp == (EnumCamp)camp ? LabelTool.BattleBlue(Local("FlagOurs"))
        : !flag.bCarryFlag && _pace > 0 ? Local("FlagSoon", (Math.Abs(flag.curProcess) + _pace.Value - 1) / _pace.Value)
        : !flag.bCarryFlag && _pace is not null ? LabelTool.BattleRed(Local("FlagHeld"))
        : flag.camp != EnumCamp.None ? LabelTool.BattleRed(Local("FlagTheirs"))
        : Local(flag.bCarryFlag ? "FlagFree" : "FlagLeans");

    public void HideFlagBar()
    {
        scoreObj.SetActive(false);
        ShowWayToFlag();
    }

    /// <summary>Once enemies are there, they come first, unless he can take the flag at which he stands.</summary>
    void ShowWayToFlag()
    {
        const float close = 12;
        if (Role is not { } role)
            return;
        // A fight is near when somebody of another camp is within 12 on the ground; height doesn't
        // count.
        var (here, isFight) = (role.FlagAt(role.asuraBattleCheck), role.asuraBatteFlagInfoList.Exists(player => player.camp != (EnumCamp)role.Camp && MathUtils.Distance2D(player.pos, role.Position) < close));
        if (_runsTo is not null && !role.InAIMove && !role.IsAutoMove)
            _runsTo = null; // there, or the player has taken over
        Child("RunTo").Get<UIText>()!.text = _runsTo is null ? Local("RunToNearest") : LabelTool.HeadPickGold(Local(_runsTo));
        // While the role runs, the hint stays on the way it took. Otherwise this one shows with
        // neither a flag nor enemies near, and the next one with enemies near, except at a flag
        // with bCarryFlag set. At such a flag neither shows.
        Show("FlagFirst", _runsTo is null ? here is null && !isFight : _runsTo == ToFlag);
        Show("FightFirst", _runsTo is null ? isFight && here is not { bCarryFlag: true } : _runsTo == ToFight);
    }

    // People

    void ShowFlagPoint()
    {
        // Comes first, so that the pace is measured even while the role has no camp.
        WatchFlag();
        ShowWayToFlag();
        if (Role is not { } role || role.Camp == (int)EnumCamp.None)
        {
            // Without a camp there is no telling friend from enemy, so the marks are taken away.
            ClearMapItem();
            return;
        }
        ShowPeople(role, playerMapDic, mBigmapController, isLarge: false);
        if (OpenedMap.Alive() is { } map)
            ShowPeople(role, playerBigMapDic, map.mBigmapController, isLarge: true);
    }

    static void ShowPeople(CRoleObject role, MapPeople people, BigmapController? map, bool isLarge)
    {
        if (map?.regionImage.Alive() is not { } region)
            return;
        people.Begin();
        // Players without a camp get no mark. The map turns each position into its own
        // coordinates.
        foreach (var player in role.asuraBatteFlagInfoList)
            if (player.camp != EnumCamp.None)
                people.Show(player.name, region.transform, map.TranslateVecter(player.pos), parts => ShowPlayer(parts, player, player.camp == (EnumCamp)role.Camp, isLarge));
        people.End();
    }

    static void ShowPlayer(UICommonBind parts, BaseBattleMapUnitInfo player, bool isFriend, bool isLarge)
    {
        // The four icons cover each pairing of map and side, so exactly one fits: an enemy on the
        // large map shows EnemyBigIcon and hides the other three.
        foreach (var (icon, large, friend) in (ReadOnlySpan<(string, bool, bool)>)[("SelfIcon", false, true), ("EnemyIcon", false, false), ("SelfBigIcon", true, true), ("EnemyBigIcon", true, false)])
            parts.Show(icon, large == isLarge && friend == isFriend);
        // Names appear on the large map alone. Both texts are written in every case, so that a
        // reused mark doesn't keep an old name.
        parts.Write("SelfText", isLarge && isFriend ? LabelTool.GreenString(player.name) : "");
        parts.Write("EnemyText", isLarge && !isFriend ? LabelTool.RedString(player.name) : "");
    }

    public override void OnCallMapPanel(PanelLogic panel, Args? args)
    {
        if (panel is not MapPanel map)
            return;
        // These marks belong to the large map and have to go when it closes.
        map.mapClosedCallBack = playerBigMapDic.Clear;
        // The large map has just opened and missed the earlier news, so its flags are drawn from
        // what the role knows.
        ShowMapUnitInfo(null);
        map.atkPart.Alive()?.sceneObject.SetActive(mapAtkPart.Alive()?.activeSelf == true);
        map.defPart.Alive()?.sceneObject.SetActive(mapDefPart.Alive()?.activeSelf == true);
    }

    // Calls

    void ShowMapEffects(Args? args)
    {
        // Arguments of another number or type are passed over.
        if (args is not [GenieShowMapEffectType kind, float x, float z])
            return;
        // Whatever isn't danger gets the safe effect, but a tip is told just for the two kinds
        // named below.
        var effect = kind == GenieShowMapEffectType.GENIE_MAP_EFFECT_TYPE_DENGER ? DangerEffect : SafeEffect;
        // One layer above the panel, so the effect isn't covered by it. The field is set when the
        // effect is there, through Replace.
        ShowMark(mBigmapController, effect, new(x, 0, z), (parentRoot.Alive()?.UIFlag ?? 0) + 1, mark => Replace(ref effectObj, mark));
        if (OpenedMap.Alive() is { } map)
            ShowMark(map.mBigmapController, effect, new(x, 0, z), map.UIFlag + 1, mark => Replace(ref effectBigObj, mark));
        if (kind is GenieShowMapEffectType.GENIE_MAP_EFFECT_TYPE_DENGER or GenieShowMapEffectType.GENIE_MAP_EFFECT_TYPE_SAFE)
            TellTip(kind == GenieShowMapEffectType.GENIE_MAP_EFFECT_TYPE_DENGER ? DangerTip : SafeTip);
    }

    static void Replace(ref SceneObject? place, SceneObject mark)
    {
        // The former effect goes first, so a map holds one such mark at a time.
        UtilTools.DestroyEffect(place, 0);
        place = mark;
    }

    /// <summary>Puts an effect on a map, where something happens in the scene.</summary>
    public static void ShowMark(BigmapController? map, int effect, Vector3 place, int layer, Action<SceneObject> shown)
    {
        if (map?.regionImage.Alive() is { } region)
            UtilTools.InstantiateUIEffect(region.sceneObject, effect, 1, Vector3.Zero, layer, mark =>
            {
                // The effect exists only once this callback runs, so storing and placing it can't
                // be done earlier.
                shown(mark);
                mark.transform.localPosition = map.TranslateVecter(place);
            });
    }

    // Ways

    const string ToFlag = "RunsToFlag", ToFight = "RunsToFight";

    /// <summary>Which of them it runs just now: the key of the words for it.</summary>
    string? _runsTo;

    void GotoFlag()
    {
        // Goes to flags whose level isn't SecOwn. A point whose flag has no known level is taken
        // as SecOwn and so isn't a goal.
        if (Role is { asuraBattleFlagColorDic.Count: > 0 } role)
            Goto(role, Points.Where(point => role.asuraBattleFlagColorDic.GetValueOrDefault(point.FlagId, BattleColorLevel.SecOwn) != BattleColorLevel.SecOwn)
                .Select(static point => UtilTools.ParseVector3(point.pos) + BesideThePole), AtFlag, NoFlag, ToFlag);
    }

    void GotoKill()
    {
        // Each place takes the role's own height, so that the nearest is chosen by the distance on
        // the ground.
        if (Role is { asuraBatteFlagInfoList.Count: > 0 } role)
            Goto(role, role.asuraBatteFlagInfoList.Where(player => player.camp != (EnumCamp)role.Camp).Select(player => player.pos with { Y = role.Position.Y }), AtFight, NoFight, ToFight);
    }

    /// <summary>To the nearest of these places; the player is told when the role is there already, and when there is none.</summary>
    void Goto(CRoleObject role, IEnumerable<Vector3> places, int isThere, int hasNone, string way)
    {
        // The places come as a query, which would otherwise be worked out again at each use.
        var all = places.ToArray();
        // Has to be asked first, since MinBy throws on an empty array of vectors.
        if (all.Length == 0)
            SystemText.ShowNoneSystemText(hasNone, null);
        else if (all.MinBy(place => Vector3.DistanceSquared(place, role.Position)) is var place && MathUtils.Distance2D(place, role.Position) > 1)
        {
            // Within a distance of 1 the role counts as there and isn't sent off. On arrival the
            // callback clears the way.
            role.AutoMove(GameSceneManager.sceneID.ToString(), place.X, place.Y, place.Z, Near, () => _runsTo = null, Beside, CRoleObject.AutoMoveMode.PLANE);
            // Set after the move has begun: ShowWayToFlag drops the way of a role that isn't
            // moving, and a callback during the call would wipe it.
            _runsTo = way;
            ShowWayToFlag();
        }
        else
            SystemText.ShowNoneSystemText(isThere, null);
    }
}
