/*
 * Keeps the client's copy of the server's world: the current scene and its objects, the views and
 * their items, the roles, the menus, and the record tables. Objects are stored under the text of
 * their ids, so the On... methods turn an id into text, find the target and let ServerDataHelper
 * read properties or rows from the message. Clearing a filled table is put off: OnRecordClear
 * starts a second table in _cleared, OnRecordAddRow fills it, and EndClearing writes it into the
 * real one. GameCore.Update and GameCore.OnMessage decide when that happens. ResetGame drops all
 * of this state.
 */
using Vela.Client.Core.Protocol;

namespace Vela.Client.Core;

public sealed partial class GameCore // the world as the server tells it
{
    readonly GameObjectManager m_views = new();
    GameScene? m_Scene;
    string m_strMyIdent = "";
    List<RoleData> m_Roles = [];
    List<MenuData> m_Menus = [];

    public string GetPlayerIdent() => m_strMyIdent;
    public void SetPlayerIdent(string value) => m_strMyIdent = value;
    public IGameScene? GetCurrentScene() => m_Scene;
    public IGameSceneObject? GetCurrentPlayer() => GetSceneObject(m_strMyIdent);
    /// <summary>
    /// Without a scene nobody is the player, even if SetPlayerIdent has already given an ident.
    /// </summary>
    public bool IsPlayer(string ident) => m_Scene != null && ident == m_strMyIdent;
    public IGameSceneObject? GetSceneObject(string ident) => SceneObject(ident);
    public IGameView? GetView(string view_ident) => View(view_ident);
    public IGameViewObject? GetViewObject(string view_ident, string item_ident) => View(view_ident)?.GetObject(item_ident) as IGameViewObject;
    public int GetViewCount() => m_views.ObjectCount();
    public void GetViewList(ValueList retList) => m_views.GetObjectKeys(retList);

    public int GetRoleCount() => m_Roles.Count;
    /// <summary>
    /// As a uint a negative index becomes huge, -1 turning into 4294967295, so one comparison
    /// rejects both ends.
    /// </summary>
    public RoleData? GetRole(int index) => (uint)index < (uint)m_Roles.Count ? m_Roles[index] : null;
    public int GetMenuCount() => m_Menus.Count;
    public MenuData? GetMenu(int index) => (uint)index < (uint)m_Menus.Count ? m_Menus[index] : null;

    /// <summary>
    /// The hard cast relies on OnAddObject, which puts only GameSceneObjects into the scene.
    /// Another kind of object there would make every lookup of it throw.
    /// </summary>
    GameSceneObject? SceneObject(string ident) => (GameSceneObject?)m_Scene?.GetObject(ident);
    GameSceneObject? SceneObject(ObjectID id) => SceneObject(id.ToString());
    GameView? View(string ident) => (GameView?)m_views.GetObject(ident);
    GameView? View(uint id) => View(id.ToString());

    public bool ResetGame()
    {
        m_views.ClearObjects();
        m_Scene?.ClearObjects();
        m_Scene = null;
        // The waiting tables belong to objects that have just been cleared; left here, a later
        // EndClearing would still rewrite them.
        _cleared.Clear();
        m_strMyIdent = "";
        // The parameters of a role are released together with the list, so a RoleData taken from
        // GetRole must not be used after a reset.
        foreach (var role in m_Roles)
            role.paraList.Release();
        m_Roles = [];
        m_Menus = [];
        return true;
    }

    internal void OnServerRoleList(List<RoleData> roles)
    {
        // The reset has to come before the assignment, or it would release and drop the roles that
        // have just arrived. The list is then kept as it is, not copied, so the caller must not go
        // on using it.
        ResetGame();
        m_Roles = roles;
    }

    internal void OnServerMenuist(List<MenuData> menuList) => m_Menus = menuList;

    // The scene and its objects

    internal void OnEntryScene(ObjectID playerId, int nPropCount, LoadArchive loadAr)
    {
        m_Scene?.ClearObjects();
        m_Scene = new GameScene();
        // Set before the properties are loaded, so that whoever reacts to them can already ask
        // IsPlayer. The player's object is not made here: GetCurrentPlayer finds it once
        // OnAddObject brings one with this ident.
        m_strMyIdent = playerId.ToString();
        ServerDataHelper.LoadProperty(m_Scene, loadAr, nPropCount);
    }

    /// <summary>While a lost connection is taken up, the scene is still to come, or was refused: that is no error.</summary>
    static void MissScene(string error)
    {
        if (Config.isNorLogin)
            LogHelper.Error(error);
    }

    /// <summary>The object joins the scene with all its properties, so that nobody sees it half-done.</summary>
    internal bool OnAddObject(ObjectID objid, OuterPost post, OuterDest dest, int nPropCount, LoadArchive loadAr)
    {
        if (m_Scene == null)
        {
            MissScene("not found current scene when add new object.");
            return false;
        }
        var ident = objid.ToString();
        var added = new GameSceneObject();
        added.Expect(nPropCount);
        added.SetObjId(objid);
        added.SetIdent(ident);
        added.SetLocation(post.x, post.y, post.z, post.orient);
        SetDestination(added, dest);
        // While the properties load, the object is in no scene and GetSceneObject cannot find it.
        // If loading fails it is not added at all.
        return ServerDataHelper.LoadProperty(added, loadAr, nPropCount) && m_Scene.AddObject(ident, added);
    }

    /// <summary>False without a scene.</summary>
    internal bool OnRemoveObject(ObjectID objid)
    {
        if (m_Scene == null)
        {
            MissScene("not found current scene when remove object.");
            return false;
        }
        // The var pattern always matches and only gives the text a name for both uses.
        if (objid.ToString() is var ident && ident != m_strMyIdent) // the player's own object stays as long as the scene
            m_Scene.RemoveObject(ident);
        return true;
    }

    internal void OnSceneProperty(LoadArchive loadAr)
    {
        if (m_Scene == null)
            MissScene("not found current scene when set scene property.");
        else
            LoadCountedProperties(m_Scene, loadAr);
    }

    /// <summary>Those of an object that has left are read all the same: others may follow in the message.</summary>
    internal bool OnObjectProperty(ObjectFlag flag, ObjectID objid, LoadArchive loadAr) =>
        LoadCountedProperties(GetGameObject(objid, flag) ?? new GameSceneObject(), loadAr);

    /// <summary>
    /// Reads a 16-bit count and then that many properties; false if either cannot be read.
    /// </summary>
    static bool LoadCountedProperties(IGameObject target, LoadArchive loadAr)
    {
        var count = 0;
        return loadAr.ReadInt16(ref count) && ServerDataHelper.LoadProperty(target, loadAr, count);
    }

    /// <summary>
    /// An item of a view has both numbers in its id: m_nIdent is the view and m_nSerial the place,
    /// so 7 and 3 mean item "3" of view "7". Null means that the target is unknown, or the flag is.
    /// </summary>
    IGameObject? GetGameObject(ObjectID objid, ObjectFlag flag) => flag switch
    {
        ObjectFlag.Object => SceneObject(objid),
        ObjectFlag.ViewItem => View(objid.m_nIdent)?.GetObject(objid.m_nSerial.ToString()),
        ObjectFlag.Scene => m_Scene,
        ObjectFlag.View => View(objid.ToString()),
        _ => null,
    };

    // Moves: false for an object that is not in the scene.

    internal bool OnLocation(ObjectID objid, OuterPost pos)
    {
        if (SceneObject(objid) is not { } moved)
            return false;
        moved.SetLocation(pos.x, pos.y, pos.z, pos.orient);
        // The destination becomes the very same point with all speeds zero, so no earlier move
        // goes on from the new place.
        return moved.SetDestination(pos.x, pos.y, pos.z, pos.orient, 0, 0, 0, 0);
    }

    internal bool OnMoving(ObjectID objid, OuterDest pos)
    {
        if (SceneObject(objid) is not { } moving)
            return false;
        // Only the destination and the mode change; the location stays where it was.
        SetDestination(moving, pos);
        return true;
    }

    static void SetDestination(GameSceneObject moving, OuterDest dest)
    {
        moving.SetDestination(dest.x, dest.y, dest.z, dest.orient, dest.MoveSpeed, dest.RotateSpeed, dest.JumpSpeed, dest.Gravity);
        moving.SetMode(dest.Mode);
    }

    internal bool OnLocationGrid(ObjectID objid, GridWord place, float speed, int? mode)
    {
        if (SceneObject(objid) is not { } moved)
            return false;
        moved.SetLocation((int)place.Index, place.Orient);
        moved.SetDestination((int)place.Index, place.Orient, speed);
        // Without a mode in the message the object keeps the one it has.
        if (mode is { } given)
            moved.SetMode(given);
        return true;
    }

    internal bool OnLinkTo(ObjectID self, ObjectID target, OuterPost pos)
    {
        if (SceneObject(self) is not { } linked)
            return false;
        // Only the ident is stored, so the target need not be in the scene yet.
        linked.SetLinkIdent(target.ToString());
        return linked.SetLinkPos(pos.x, pos.y, pos.z, pos.orient);
    }

    internal bool OnUnLink(ObjectID self)
    {
        if (SceneObject(self) is not { } linked)
            return false;
        linked.SetLinkIdent("");
        return true;
    }

    // Record tables

    /// <summary>Tables that were cleared, and what was written since. Some servers write all rows anew, and the line may tear that apart: until a message may build on them the rows are as before, but no longer than <see cref="SecondsTorn"/>.</summary>
    readonly OrderedDictionary<GameTable, GameTable> _cleared = [];
    const double SecondsTorn = .2;
    /// <summary>
    /// When the first of the waiting tables was cleared. Later clears do not move it: with clears
    /// at 10.0 and 10.1 seconds, both tables are due after 10.2.
    /// </summary>
    double _clearedAt;

    /// <param name="onlyWhole">Those with fewer rows than before wait for more.</param>
    void EndClearing(bool onlyWhole)
    {
        // Goes through a copy, because the loop removes entries from _cleared.
        foreach (var (table, written) in _cleared.ToArray())
        {
            // A table that had 5 rows waits while only 3 are written and is taken from 5 on. One
            // that the server really emptied has 0 and waits until a call with onlyWhole false.
            if (onlyWhole && written.GetRowCount() < table.GetRowCount())
                continue;
            try
            {
                // Removed before the rewrite, so that a table whose rewrite throws is not tried
                // again.
                _cleared.Remove(table);
                table.Rewrite(written);
            }
            catch (Exception e) // whatever is said next has nothing to do with it
            {
                LogHelper.Exception(e);
            }
        }
    }

    internal void OnRecordAddRow(MessageServerRecordAddRow rows)
    {
        if (GetGameObject(rows.ObjId, rows.ObjectFlag) is not { } target || !FindRecord(rows, out var record))
            return;
        // Rows for a cleared table go into its waiting copy, and the real one still shows the old
        // rows. Otherwise the target is passed on instead of the table, because it may not have
        // that table yet.
        if (target.GetTable(record.strName) is { } table && _cleared.TryGetValue(table, out var written))
            ServerDataHelper.LoadRecordRow(written, rows.LoadAr, rows.RowId, rows.Rows, record);
        else
            ServerDataHelper.AddObjectTableRow(target, record, rows.RowId, rows.Rows, rows.LoadAr);
    }

    internal void OnRecordDelRow(MessageServerRecordDelRow row)
    {
        // RowId counts in the table as the server sees it. OnMessage has therefore ended all
        // clearing before this message is dispatched; otherwise the number would hit one of the
        // old rows.
        if (GetGameObject(row.ObjId, row.ObjectFlag) is { } target && FindRecord(row, out var record))
            target.GetTable(record.strName)?.DeleteRow(row.RowId);
    }

    internal void OnRecordGrid(MessageServerRecordGrid cells)
    {
        if (GetGameObject(cells.ObjId, cells.ObjectFlag) is { } target && FindRecord(cells, out var record)
            && target.GetTable(record.strName) is { } table)
            ServerDataHelper.LoadTableGridData(table, cells.Count, cells.LoadAr, record);
    }

    internal void OnRecordClear(MessageServerRecordClear cleared)
    {
        if (GetGameObject(cleared.ObjId, cleared.ObjectFlag) is not { } target || !FindRecord(cleared, out var record))
            return;
        if (target.GetTable(record.strName) is not { } table)
            ServerDataHelper.AddObjectTable(target, record);
        else if (table.GetRowCount() == 0)
            table.Clear();
        else
        {
            // Has to be asked before the entry is added below, since afterwards the count is never
            // 0 and the time would not be set.
            if (_cleared.Count == 0)
                _clearedAt = Clock.RealTime;
            // A second clear of the same table replaces the copy and so drops the rows written
            // since the first, but does not restart the time.
            _cleared[table] = ServerDataHelper.NewTable(record);
        }
    }

    static bool FindRecord(ServerRecordMessage message, out RecData record)
    {
        if (RecordTables.Instance().GetRecByIndex(message.Index, out var found))
        {
            record = found;
            return true;
        }
        LogHelper.ErrorFormat("record {0} of object {1} is not in the schema", message.Index, message.ObjId);
        // Only fills the out parameter; callers must not use it when the result is false.
        record = new RecData();
        return false;
    }

    // Views

    internal void OnCreateView(uint nViewId, int nCapacity, int nPropCount, LoadArchive loadAr)
    {
        var ident = nViewId.ToString();
        // A view of the same number is replaced, and its listeners hear that the old one is gone
        // before the new one exists.
        if (m_views.RemoveObject(ident))
            SharedEvent.Fire<SysEventServerDelView, uint>(nViewId, static (e, id) => e.ViewId = id);
        var view = new GameView();
        view.SetCapacity(nCapacity);
        // Unlike a scene object, the view is added before its properties are loaded, so GetView
        // finds it while they arrive.
        m_views.AddObject(ident, view);
        ServerDataHelper.LoadProperty(view, loadAr, nPropCount);
    }

    internal void OnDeleteView(uint nViewId) => m_views.RemoveObject(nViewId.ToString());

    internal void OnViewProperty(uint nViewId, int nPropCount, LoadArchive loadAr)
    {
        if (View(nViewId) is { } view)
            ServerDataHelper.LoadProperty(view, loadAr, nPropCount);
    }

    internal bool OnViewObjectAdd(uint nViewId, int nItemIndex, int nPropCount, LoadArchive loadAr)
    {
        // The capacity is a hard limit: a view of 20 takes its 20th item and refuses the 21st.
        if (View(nViewId) is not { } view || view.ObjectCount() >= view.GetCapacity())
        {
            LogHelper.ErrorFormat("create view object failed(view id:{0} obj id:{1})", nViewId, nItemIndex);
            return false;
        }
        var item = new GameViewObject();
        item.SetOwner((int)nViewId);
        if (!view.AddObject(nItemIndex.ToString(), item))
            return false;
        ServerDataHelper.LoadProperty(item, loadAr, nPropCount);
        return true;
    }

    /// <summary>
    /// The items are named by their places, so a move changes names only: for 3 to 5, SwapIdent
    /// gets "3" and "5". False if there is no such view.
    /// </summary>
    internal bool OnViewObjectChangePos(int nViewId, int nIndex, int nNewIndex) =>
        View(nViewId.ToString())?.SwapIdent(nIndex.ToString(), nNewIndex.ToString()) ?? false;

    internal void OnViewObjectRemove(uint nViewId, int nItemIndex) => View(nViewId)?.RemoveObject(nItemIndex.ToString());
}
