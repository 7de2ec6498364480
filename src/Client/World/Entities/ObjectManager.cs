/*
 * Turns the server's add, move and remove events into entities and keeps the maps by which they
 * are found: by ident, body number, transform and player name. Initialize must run first to
 * subscribe. CallAddObject then builds an entity of the fitting class, lets it set itself up,
 * enters it in the maps and tells the listeners. Removal takes two events, the first while the
 * entity can still be found by ident, the second to drop it. The player's own role is exempt from
 * both and leaves through RemovePlayerAll when the scene is left.
 */
namespace Vela.Client;

/// <summary>All entities of the scene. They come and go with the server's objects.</summary>
public static partial class ObjectManager
{
    /// <summary>
    /// This type itself still counts as attackable: 3 and 201 may enter CanBeAttackObjects, 204 may
    /// not.
    /// </summary>
    const int LastAttackableNpcType = 201;

    static readonly EventListeners Listeners = new();
    /// <summary>
    /// Working list of FindObjectsByPos, kept to save an allocation per call. It must be empty
    /// again whenever that method returns.
    /// </summary>
    static readonly List<CGameObject> findObjList = [];

    /// <summary>Told with an entity and true once it is here, and false when it goes.</summary>
    public static UserDelegate ObjAddOrRemoveChange { get; } = new();
    /// <summary>The role has another pet, or none.</summary>
    public static UserDelegate PetAddOrRemoveChange { get; } = new();

    /// <summary>Every entity by its ident, in the order they came.</summary>
    public static DictionaryEx<string, CGameObject> mObjects { get; } = new();
    /// <summary>Those with a body, by its number.</summary>
    public static DictionaryEx<int, CGameObject> mObjects2 { get; } = new();
    /// <summary>
    /// Filled by the AddObject that takes a transform, apart from the other maps, and emptied entry
    /// by entry in OnRemoveObjectBefore.
    /// </summary>
    static readonly Dictionary<Transform, CGameObject> mObjTrans = [];
    /// <summary>Other players by name.</summary>
    public static Dictionary<string, CPlayerObject> playerObjects { get; } = [];
    /// <summary>Whom skills may hit.</summary>
    public static List<CGameObject> CanBeAttackObjects { get; } = [];

    public static bool openRealtimeShadowForMain { get; private set; } = true;
    public static bool openRealtimeShadowForNPC { get; private set; }

    /// <summary>The player's own role; none outside the world.</summary>
    public static CRoleObject? mRole
    {
        get;
        set
        {
            field = value;
            if (value is null)
                ForgetRole();
        }
    }

    /// <summary>The role is gone; who follows it lets go.</summary>
    static partial void ForgetRole();

    public static CNpcObject? mPet
    {
        get;
        set
        {
            // Told after the field is set, so listeners can read the new pet from mPet. Setting
            // the same pet again tells them again.
            field = value;
            PetAddOrRemoveChange.ExecuteCalls(null);
        }
    }

    public static IGameSceneObject? GetRoleDataObj() => mRole?.mDataObject;

    /// <summary>From now on it follows the server's objects.</summary>
    public static void Initialize()
    {
        // Cleared first, so that a second call doesn't leave the handlers below subscribed twice.
        Listeners.Clear();
        Listeners.Add<SysEventServerAddObject>(OnAddObject);
        Listeners.Add<SysEventServerRemoveObjectBefore>(OnRemoveObjectBefore);
        Listeners.Add<SysEventServerRemoveObject>(OnRemoveObject);
        Listeners.Add<SysEventServerMoving>(OnMoving);
        Listeners.Add<SysEventServerLocation>(OnLocation);
        Listeners.Add<SysEventServerLocationGrid>(OnLocationGrid);
        SystemSetting.imageQualityCallback.AppendCalls(UpdateShadowQuality);
        // Called once directly, so that both flags start from the current settings and don't wait
        // for a change.
        UpdateShadowQuality(null);
    }

    public static void Release()
    {
        (mRole, mPet) = (null, null);
        ObjAddOrRemoveChange.ClearCalls();
        ClearObjects();
        Listeners.Clear();
        SystemSetting.imageQualityCallback.RemoveCalls(UpdateShadowQuality);
    }

    /// <summary>
    /// Empties the maps without a word to the entities; their own clean-up is done by Remove.
    /// </summary>
    static void ClearObjects()
    {
        CanBeAttackObjects.Clear();
        mObjects.Clear();
        mObjects2.Clear();
        mObjTrans.Clear();
        playerObjects.Clear();
    }

    static void UpdateShadowQuality(Args? args)
    {
        // Both flags are written before the scene updates its units, so that whatever reads them
        // there sees the new values.
        openRealtimeShadowForMain = SystemSetting.realtimeShadowForMain;
        openRealtimeShadowForNPC = SystemSetting.realtimeShadowForNPC;
        GameSceneManager.scene?.UpdateStaticUnitLOD();
    }

    // Coming

    static void OnAddObject(SysEventServerAddObject e)
    {
        if (Instance.Get<Game>()?.GetCore() is not { } core)
            return;
        var ident = e.ObjID.ToString();
        if (!core.IsPlayer(ident))
        {
            CallAddObject(ident);
            return;
        }
        // The role is built before the login panel is hidden.
        CallAddRoleObject([ident]);
        UIManager.HidePanel(nameof(LoginPanel));
    }

    public static void CallAddRoleObject(Args? args)
    {
        if (args is [string ident, ..])
            CallAddObject(ident);
    }

    public static void CallAddObject(string ident)
    {
        if (Instance.Get<Game>()?.GetCore() is not { } core || core.GetSceneObject(ident) is not { } data)
            return;
        var type = 0;
        // The type decides the class below. An object without one, or of a type not listed, gets
        // no entity.
        if (!data.QueryPropInt("Type", ref type))
        {
            LogHelper.InfoFormat("could not find type: {0}", ident);
            return;
        }
        CGameObject o;
        switch ((CGameObject.OBJECT_TYPES_ENUM)type)
        {
            case CGameObject.OBJECT_TYPES_ENUM.TYPE_NPC:
                o = new CNpcObject();
                break;
            // Must stand before the plain player case, which would otherwise take the player's own
            // role too. mRole is set here already, so it can be read while on_add_object runs.
            case CGameObject.OBJECT_TYPES_ENUM.TYPE_PLAYER when core.IsPlayer(ident):
                o = mRole = new CRoleObject();
                break;
            case CGameObject.OBJECT_TYPES_ENUM.TYPE_PLAYER:
                o = new CPlayerObject();
                break;
            default:
                return;
        }
        // The order matters: data, ident and resource are in place before on_add_object runs,
        // AddObject then reads the entity's body and number, and the tables come last, when the
        // entity can be found by its ident.
        o.miType = (CGameObject.OBJECT_TYPES_ENUM)type;
        o.mDataObject = data;
        data.SetDataListener(o);
        o.mstrIdent = ident;
        o.mstrRes = "Prefabs/Other/RoleRoot";
        o.on_add_object();
        AddObject(ident, o);
        TellOfTables(data, o);
    }

    /// <summary>An object that has been there holds tables already, of which only its last entity has heard.</summary>
    static void TellOfTables(IGameObject data, CGameObject o)
    {
        var names = new ValueList();
        data.GetTableList(names);
        for (var i = 0; i < names.GetCount(); i++)
        {
            var table = data.GetTable(names.GetString(i, ""))!;
            // The table is announced before its rows: one with 3 rows gives one OnTableAdd, then
            // OnTableNewRow for rows 0, 1 and 2.
            o.OnTableAdd(data, table);
            for (var row = 0; row < table.GetRowCount(); row++)
                o.OnTableNewRow(data, table, row);
        }
    }

    public static void AddObject(string ident, CGameObject? o)
    {
        if (o is null)
            return;
        if (mObjects.ContainsKey(ident))
            LogHelper.Info("Add Object Already Exist");
        // A later entity with the same ident takes the entry over. By name it is the other way
        // round: TryAdd below keeps the first player.
        mObjects[ident] = o;
        // Without a body there is no entry by number, so FindObjectByName(int) and
        // FindObjectsByPos pass such an entity over.
        if (o.mDynamicUnit is not null)
            mObjects2[o.miCreateID] = o;
        else
            LogHelper.Info("..............");
        if (o is CPlayerObject player)
            playerObjects.TryAdd(player.Name, player);
        ObjAddOrRemoveChange.ExecuteCalls([o, true]);
    }

    /// <summary>A player who is here may have taken another name.</summary>
    internal static void FollowName(CPlayerObject player, string before)
    {
        // Moves the entry only if it belongs to this very player; somebody else listed under the
        // old name stays.
        if (playerObjects.GetValueOrDefault(before) == player && playerObjects.Remove(before))
            playerObjects[player.Name] = player;
        UIManager.GetPanelScript<ThirdRolePanel>()?.FollowName(before, player.Name);
    }

    /// <summary>The entity has a place in the scene.</summary>
    public static void AddObject(Transform? root, CGameObject? o)
    {
        if (root != null && o is not null)
            mObjTrans[root] = o;
    }

    // Going

    static void OnRemoveObjectBefore(SysEventServerRemoveObjectBefore e)
    {
        var ident = e.ObjID.ToString();
        if (FindObject(ident) is not { } o || o is CRoleObject)
            return;
        // First step of leaving: bindings and the transform entry go, but the ident stays in
        // mObjects, because OnRemoveObject looks the entity up there once more.
        BindPropManager.UnBindAllProp(ident);
        if (o.mVisualTrans.Alive() is { } root)
            mObjTrans.Remove(root);
        o.OnRemoveObjectBefore(bImmediatelyDelete: false);
    }

    static void OnRemoveObject(SysEventServerRemoveObject e)
    {
        var ident = e.ObjID.ToString();
        if (FindObject(ident) is not { } o || o is CRoleObject)
            return;
        mObjects.Remove(ident);
        mObjects2.Remove(o.miCreateID);
        // Listeners hear of it when the entity is out of the maps by ident and number, but before
        // its own OnRemoveObject, so they can still read it.
        ObjAddOrRemoveChange.ExecuteCalls([o, false]);
        // Another player of the same name may hold this entry, so it is removed only if it is this
        // one's.
        if (o is CPlayerObject && playerObjects.GetValueOrDefault(o.Name) == o)
            playerObjects.Remove(o.Name);
        AddOrRemoveObjForAttack(o, false);
        o.OnRemoveObject();
    }

    /// <summary>The scene is left: all entities go, the role last.</summary>
    public static bool RemovePlayerAll()
    {
        // Walks a copy, since entities may come off the list while others are removed; TryGetValue
        // skips those already gone.
        foreach (var ident in mObjects.mList.ToArray())
            if (mObjects.TryGetValue(ident, out var o) && o != mRole)
                Remove(o);
        if (mRole is { } role)
            Remove(role);
        // The maps are emptied after all have left, so that an entity can still look up others
        // while it goes.
        ClearObjects();
        return true;
    }

    static void Remove(CGameObject o)
    {
        try
        {
            o.OnRemoveObjectBefore(bImmediatelyDelete: true);
        }
        catch (Exception e) // the others must go all the same
        {
            LogHelper.Error(e);
        }
        // Has its own try, so that this step runs even if the one before it threw.
        try
        {
            o.OnRemoveObject();
        }
        catch (Exception e)
        {
            LogHelper.Error(e);
        }
    }

    // Moving

    static void OnMoving(SysEventServerMoving e)
    {
        var ident = e.ObjID.ToString();
        if (FindObject(ident) is { } o)
            o.OnMoving();
        else
            LogHelper.WarningFormat("Recive on_moving , but {0} you can't find in mObjects", ident);
    }

    /// <summary>
    /// Unlike OnMoving, these two pass over an unknown ident in silence.
    /// </summary>
    static void OnLocation(SysEventServerLocation e) => FindObject(e.ObjID.ToString())?.OnLocation();
    static void OnLocationGrid(SysEventServerLocationGrid e) => FindObject(e.ObjID.ToString())?.on_location_grid();

    // Finding

    public static CGameObject? FindObject(string ident) => mObjects.TryGetValue(ident, out var o) ? o : null;
    public static CGameObject? FindObject(Transform? root) => root != null ? mObjTrans.GetValueOrDefault(root) : null;
    public static CGameObject? FindObjectByName(int createID) => mObjects2.TryGetValue(createID, out var o) ? o : null;
    public static CGameObject? FindObjectByName(string name) => First(name, static (o, name) => o.Name == name);
    public static CGameObject? FindObjectByConfig(int config) => First(config, static (o, config) => o.mConfig == config);
    public static CNpcObject? FindCNpcObjectByNpcID(int npcId) => First(npcId, static (o, id) => (o as CNpcObject)?.mNpcInfo?.ID == id) as CNpcObject;

    /// <summary>
    /// Goes through the entities in the order they came and gives the first match, or null. The
    /// cost grows with their number, so a lookup by ident or body number is cheaper.
    /// </summary>
    static CGameObject? First<T>(T wanted, Func<CGameObject, T, bool> test)
    {
        foreach (var ident in mObjects.mList)
            if (test(mObjects[ident], wanted))
                return mObjects[ident];
        return null;
    }

    /// <summary>Players around a place, and all fighters that look like players: the farthest first, in a list of a fixed length.</summary>
    public static CGameObject?[]? FindObjectsByPos(Vector3 pos, float range, int objNum)
    {
        // The range holds for players alone; fighters for which bBattleNpc is true are taken at
        // any distance.
        foreach (var id in mObjects2.mList)
            if (mObjects2[id] is var o && (o is CPlayerObject && MathUtils.Distance2DLessEqual(o.Position, pos, range) || CNpcObject.bBattleNpc(o)))
                findObjList.Add(o);
        if (findObjList.Count == 0)
            return null;
        findObjList.Sort((a, b) => MathUtils.DistanceSqr2D(b.Position, pos).CompareTo(MathUtils.DistanceSqr2D(a.Position, pos)));
        // Places left over stay null. With distances 3, 9 and 5, an objNum of 2 gives 9 and 5, and
        // an objNum of 4 gives 9, 5, 3 and null. If nobody was found, the method has already
        // returned null instead of an array.
        var found = new CGameObject?[objNum];
        for (var i = 0; i < objNum && i < findObjList.Count; i++)
            found[i] = findObjList[i];
        findObjList.Clear();
        return found;
    }

    /// <summary>Keeps the list of those whom skills may hit. Dead ones and those that only have a function don't enter it.</summary>
    public static void AddOrRemoveObjForAttack(CGameObject? cObj, bool canBeAttack)
    {
        if (cObj is null)
            return;
        // The role's own pet is taken off the list even when the caller passes true.
        if (!canBeAttack || CNpcObject.bIsPetAndOfRole(cObj))
        {
            CanBeAttackObjects.Remove(cObj);
            return;
        }
        // Death is checked on entering only; one who dies while listed stays until a call with
        // false.
        if (CanBeAttackObjects.Contains(cObj) || cObj.IsDead)
            return;
        // The pattern also fails when mNpcInfo is null, so an NPC without a row is kept out as
        // well.
        if (cObj is CNpcObject npc && npc.mNpcInfo is not { NpcType: <= LastAttackableNpcType })
            return;
        if (cObj.miType is CGameObject.OBJECT_TYPES_ENUM.TYPE_NPC or CGameObject.OBJECT_TYPES_ENUM.TYPE_PLAYER)
            CanBeAttackObjects.Add(cObj);
    }

    /// <summary>Friends and enemies are others than before.</summary>
    public static void RefreshSides()
    {
        RefreshName();
        // Walks the list itself and not a copy, so BarWayToEnemies must not add or remove
        // entities.
        foreach (var ident in mObjects.mList)
            mObjects[ident].BarWayToEnemies();
    }

    /// <summary>All name plates are written anew, with bars for friends and enemies.</summary>
    public static void RefreshName()
    {
        foreach (var ident in mObjects.mList)
            mObjects[ident].RefreshPlateName();
        // The bars are refreshed once for the whole panel, after each entity has written its name.
        UIManager.GetPanelScript<PlayerHeadPanel>()?.RefreshSlider();
    }
}
