using static Vela.Client.AssetManager;

namespace Vela.Client;

/// <summary>The plates above the entities: names, health bars and what they say. Each follows its entity from frame to frame.</summary>
public partial class PlayerHeadPanel : PanelLogic
{
    /// <summary>Those who came before the panel.</summary>
    static readonly List<CGameObject> preInfoQue = [];

    PlayerHeadInfoItem? roleHeadInfo;
    readonly Dictionary<string, PlayerHeadInfoItem> heroNames = [];
    readonly Dictionary<string, NpcHeadInfoItem> monsterNames = [];
    readonly Dictionary<string, HeadInfoItem> npcNames = [], allNames = [];

    SceneObject? _playerName, _monsterName, _npcName, _npcBroadCast;
    Transform? _shown, _hidden;
    Canvas? _canvas;

    /// <summary>Shows an entity as soon as the panel is there.</summary>
    public static void PreAddInfo(CGameObject o)
    {
        if (!preInfoQue.Contains(o))
            preInfoQue.Add(o);
    }

    public override void OnInit()
    {
        base.OnInit();
        _canvas = Get<Canvas>();
        (_playerName, _monsterName, _npcName, _npcBroadCast) = (Template("PlayerName"), Template("MonsterName"), Template("NpcName"), Template("NpcBroadCast"));
        (_shown, _hidden) = (Template("HeadContent")?.transform, Template("HeadOutContent")?.transform);
    }

    SceneObject? Template(string child) => sceneObject.FindRecursively(child);

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        var waiting = preInfoQue.ToArray();
        preInfoQue.Clear();
        foreach (var o in waiting)
            if (o.mVisualTrans != null)
                AddInfo(o);
    }

    public override void OnClose(bool forceClose)
    {
        base.OnClose(forceClose);
        foreach (var ident in allNames.Keys.ToArray())
            RemoveInfo(ident);
        foreach (var npc in npcBroadCast.Keys.ToArray())
            RemoveNpcBroadCast(npc);
        CloseItemNames();
    }

    /// <summary>Monsters have bars, villagers only names, players all of it.</summary>
    public void AddInfo(CGameObject? o)
    {
        if (o is null || allNames.ContainsKey(o.mstrIdent))
            return;
        var kind = (o as CNpcObject)?.mNpcInfo;
        if (kind?.sScript == "SafeAreaNpc")
            return;
        if (kind?.NpcType is 1 or 2 or 3 or 8 or 122)
            Add(o, monsterNames, _monsterName);
        else if (CNpcObject.IsOnlyShowName(o))
            Add(o, npcNames, _npcName);
        else
            Add(o, heroNames, _playerName);
    }

    void Add<T>(CGameObject o, Dictionary<string, T> plates, SceneObject? template) where T : HeadInfoItem, new()
    {
        if (Make<T>(PoolOf<T>(), template) is not { } plate)
            return;
        plates[o.mstrIdent] = plate;
        allNames[o.mstrIdent] = plate;
        if (o is CRoleObject)
            roleHeadInfo = plate as PlayerHeadInfoItem;
        plate.Open([false, o, _canvas]);
        RefreshItemActive(plate, CheckTakePhoto(o.mstrIdent));
    }

    T? Make<T>(string pool, SceneObject? template) where T : HeadInfoItem, new()
    {
        if (Spawn(pool, template) is not { } made)
            return null;
        made.SetActive(true);
        made.transform.AttachTo(_shown.Alive());
        var plate = made.Get<T>();
        if (plate is null)
        {
            plate = made.Add<T>();
            plate.Init();
        }
        return plate;
    }

    static string PoolOf<T>() => "Prefab_" + typeof(T).Name;

    public void RemoveInfo(string ident)
    {
        if (!allNames.Remove(ident, out var plate))
            return;
        heroNames.Remove(ident);
        monsterNames.Remove(ident);
        npcNames.Remove(ident);
        if (plate == roleHeadInfo)
            roleHeadInfo = null;
        if (plate == null)
            return;
        plate.Close();
        Despawn(plate.sceneObject);
    }

    public void ShowInfo(string ident) => RefreshItemActive(Plate(ident), CheckTakePhoto(ident));
    public void HideInfo(string ident) => RefreshItemActive(Plate(ident), show: false);

    /// <summary>Shows a plate if those of its kind may be seen.</summary>
    void RefreshItemActive(HeadInfoItem? plate, bool show)
    {
        if (plate == null)
            return;
        if (show && GetHIShowActive(KindOf(plate)) && plate.obj?.mDynamicUnit is not { isSneak: true })
        {
            plate.transform.AttachTo(_shown.Alive());
            plate.Show();
        }
        else
        {
            plate.Hide();
            plate.transform.AttachTo(_hidden.Alive());
        }
    }

    HeadInfoItem? Plate(string ident) => allNames.GetValueOrDefault(ident).Alive();

    public void RefreshName(string ident) => Plate(ident)?.SetName();

    public void MarkExaminers()
    {
        foreach (var plate in allNames.Values)
            plate.SetQuizFlag();
    }

    /// <summary>Friends and enemies have other bars.</summary>
    public void RefreshSlider()
    {
        foreach (var plate in heroNames.Values)
            plate.SetSlider();
    }

    public void RefreshSlider(string ident) => heroNames.GetValueOrDefault(ident).Alive()?.SetSlider();

    /// <summary>Titles may be shown again, or no more.</summary>
    public void RefreshTitle()
    {
        foreach (var plate in heroNames.Values)
            plate.ShowRankAndTitle();
    }

    public void UpdateBoardScore()
    {
        foreach (var plate in heroNames.Values)
            plate.SetBorderScore();
    }

    /// <summary>The role hunts somebody for a bounty, or no more.</summary>
    public void UpdateWantedPinkHead(string name)
    {
        foreach (var plate in heroNames.Values)
            if (plate.obj?.Name == name)
            {
                plate.SetName();
                return;
            }
    }

    /// <summary>Marks a player of whom something special is known, such as who gets a boss's award.</summary>
    public void ShowSpecFlag(CGameObject? o, int rank)
    {
        const int first = 1;
        if (o is not null && !_takesPhoto)
            heroNames.GetValueOrDefault(o.mstrIdent).Alive()?.ShowSpecFlag(true, first);
    }

    public void HideSpecFlag(CGameObject? o)
    {
        if (o is not null)
            heroNames.GetValueOrDefault(o.mstrIdent).Alive()?.ShowSpecFlag(false, 0);
    }

    /// <summary>A monster's plate follows this object for a while, so much above it.</summary>
    public void ResetFollowType(string ident, SceneObject target, float offset) => monsterNames.GetValueOrDefault(ident).Alive()?.ResetFollowType(target, offset);

    /// <summary>It follows the monster again.</summary>
    public void ResetFollowType(string ident, CGameObject o) => monsterNames.GetValueOrDefault(ident).Alive()?.ResetFollowType(o);

    public void ShowHP(CGameObject? o)
    {
        if (o is not (null or CRoleObject) && !_takesPhoto)
            Plate(o.mstrIdent)?.SetHPActive(true);
    }

    /// <summary>Those of other players stay.</summary>
    public void HideHP(CGameObject? o)
    {
        if (o is CNpcObject)
            Plate(o.mstrIdent)?.SetHPActive(false);
    }

    /// <summary>A monster's name shows while it is the locked target.</summary>
    public void ShowName(CGameObject? o) => SetNameActive(o, !_takesPhoto);
    public void HideName(CGameObject? o) => SetNameActive(o, false);

    void SetNameActive(CGameObject? o, bool active)
    {
        if (o is not null)
            monsterNames.GetValueOrDefault(o.mstrIdent).Alive()?.SetNameActive(active);
    }

    /// <summary>All plates with nothing but a name, in a list that goes back to its pool; none when there are none.</summary>
    public List<HeadInfoItem>? GetFuncNpcItems()
    {
        if (npcNames.Count == 0)
            return null;
        var plates = ListPool<HeadInfoItem>.Get();
        plates.AddRange(npcNames.Values);
        return plates;
    }

    /// <summary>It says something, for so long or until that is taken away.</summary>
    public void AddTalkInfo(CGameObject? o, string text, float seconds = float.PositiveInfinity)
    {
        if (o is not null && !_takesPhoto)
            Plate(o.mstrIdent)?.ShowTalk(true, text, seconds);
    }

    public void RemoveTalkInfo(string ident) => Plate(ident)?.ShowTalk(false, "");

    protected override void LateFrame()
    {
        if (_canvas.Alive() is not { } canvas || Camera.Main is not { } eye)
            return;
        foreach (var plate in allNames.Values)
            if (plate != null)
                plate.UpdateUI(eye, canvas);
        ArrangePlates();
        foreach (var plate in npcBroadCast.Values)
            if (plate != null && plate.sceneObject.activeInHierarchy)
                plate.UpdateUI(eye, canvas);
        foreach (var plate in itemNames.Values)
            if (plate != null)
                plate.UpdateUI(eye, canvas);
    }
}
