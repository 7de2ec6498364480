/*
 * Takes the messages that the dispatcher delivers, applies them to the GameCore and tells the rest
 * of the client through SharedEvent. RegisterHandler has to run before the first message is
 * dispatched, since it ties the handlers to the message numbers. Additions and changes reach the
 * core before their event, so that listeners find the new state, while the events for deleting a
 * view or its item come first, so that listeners can still read what is about to go. Where the
 * core answers with a bool, a false mostly holds back the event. Messages with several objects
 * share one LoadArchive, which handler and core read in turn, so the order of reads is part of the
 * protocol.
 */
using Vela.Client.Core.Protocol;

namespace Vela.Client.Core;

/// <summary>
/// Applies each message of the main connection to the hub and fires the events that the rest of the client listens to.
/// </summary>
public sealed partial class ServerHandle(GameCore core, TIntCallback<IMessage> dispatcher, TIntCallback<ValueList> customDispatcher)
{
    const int MostUnheard = 1000; // more than there are commands: the rest is noise

    /// <summary>
    /// Commands already logged as unheard, so that one sent many times gives one line. It only
    /// grows, and at MostUnheard entries the logging of further numbers stops.
    /// </summary>
    readonly HashSet<int> _unheard = [];

    /// <summary>The app may refuse to enter, as when it lacks the scene's content.</summary>
    partial void OnEnteringScene(ref bool refused);

    /// <summary>
    /// Handlers marked static capture nothing: they touch only global state, or pass the message on
    /// to the event as an argument. Those that need the core are lambdas or methods bound to this
    /// object.
    /// </summary>
    public void RegisterHandler()
    {
        // Accepted without effect: no state changes and no event is fired. World info and the
        // voice key are treated the same way below.
        On<MessageServerSetVerify>(static _ => { });
        On<MessageServerSetEncode>(static message =>
        {
            // Handed over before the event, so a listener that answers at once already works with
            // the new encode data.
            fxVerify.SetEncode(message);
            SharedEvent.Fire<SysEventServerSetEncode>();
        });
        On<MessageServerErrorCode>(static message => SharedEvent.Fire<SysEventServerErrorCode, int>(message.ErrorCode, static (e, code) => e.ErrorCode = code));
        On<MessageServerLoginSucceed>(OnServreLoginSuccess);
        On<MessageServerWorldInfo>(static _ => { });
        On<MessageServerQueue>(static message => SharedEvent.Fire<SysEventServerQueue, MessageServerQueue>(message,
            static (e, message) => (e.QueueId, e.Position, e.PriorCount) = (message.QueueId, message.Position, message.PriorCount)));
        On<MessageServerTerminate>(static message => SharedEvent.Fire<SysEventServerTerinate, int>(message.Result, static (e, result) => e.Result = result));
        On<MessageServerChargeValidString>(static message =>
            SharedEvent.Fire<SysEventServerChargeValidString, string>(message.ValidString, static (e, text) => e.ValidString = text));
        On<MessageServerMsgVersion>(OnServerMsgVersion);
        On<MessageServerMsgTraceRT>(static message => SharedEvent.Fire<SysEventServerMsgTracert, MessageServerMsgTraceRT>(message, static (e, message) =>
            (e.Timestamp, e.Type, e.Serial, e.CostTime, e.TraceList) = (message.Timestamp, message.Type, message.Serial, message.CostTime, message.TraceList)));
        On<MessageServerVoicKey>(static _ => { });
        // The property schema has to be in place before objects arrive: properties carry only an
        // index, and ServerDataHelper.LoadProperty looks up name and type here. With an unknown
        // index it gives up on the rest of that object's properties.
        On<MessageServerPropTable>(static message => PropertyTables.Instance().Initilize(message.TableMd5, message.PropList));
        On<MessageServerRecordTable>(static message => RecordTables.Instance().Initilize(message.TableMd5, message.RecList));

        On<MessageServerEntryScene>(OnServerEntryScene);
        // Only the event is fired; this handler leaves the core's scene as it is.
        On<MessageServerExitScene>(static _ => SharedEvent.Fire<SysEventServerExitScene>());
        On<MessageServerAddObject>(message => AddObject(message.ObjID, message.Post, message.Dest, message.PropCount, message.LoadAr));
        On<MessageServerMutilObjectAdd>(OnServerAddMoreObject);
        On<MessageServerRemoveObject>(message => RemoveObject(message.ObjID));
        // TrueForAll serves as a loop that stops at the first false. If the core answers false for
        // the first of three ids, the other two are not tried, though both events for the first
        // have gone out.
        On<MessageServerMutilObjectRemove>(message => message.Removes.TrueForAll(RemoveObject));
        On<MessageServerSceneProperty>(message => core.OnSceneProperty(message.LoadAr));
        On<MessageServerObjectProperty>(message => core.OnObjectProperty(message.IsView, message.ObjId, message.LoadAr));
        On<MessageServerMutilObjectProp>(OnServerMutiObjectProp);
        On<MessageServerRecordAddRow>(core.OnRecordAddRow);
        On<MessageServerRecordDelRow>(core.OnRecordDelRow);
        On<MessageServerRecordGrid>(core.OnRecordGrid);
        On<MessageServerRecordClear>(core.OnRecordClear);

        On<MessageServerCreateView>(OnServerCreateView);
        On<MessageServerDelView>(OnServerDeleteView);
        On<MessageServerViewProperty>(message => core.OnViewProperty(message.ViewId, message.PropCount, message.LoadAr));
        On<MessageServerViewAddObject>(OnServerViewAddObject);
        On<MessageServerViewRemoveObject>(OnSeverViewRemoveObject);
        On<MessageServerViewObjectChangePos>(OnServerViewObjectChangePos);

        On<MessageServerLocation>(OnServerLocation);
        On<MessageServerMoving>(message => Move(message.ObjID, message.Dest));
        On<MessageServerMutilMoving>(OnServerMutilMoving);
        On<MessageServerLinTo>(OnServerLinkTo);
        On<MessageServerLinMove>(OnServerLinkMove);
        On<MessageServerUnlink>(OnServerUnLink);
        // This message has a place but no movement, so it is wrapped in a GridInfo to share
        // MoveInGrid. Its speed and mode keep the defaults of GridInfo.
        On<MessageServerLocationGrid>(message => MoveInGrid(new GridInfo { ObjID = message.ObjID, Dest = message.GridInfo }, isMoving: false));
        On<MessageServerGridMoving>(message => MoveInGrid(message.Moving, isMoving: true));
        On<MessageServerMutilGridMoving>(OnServerMutilGridMoving);

        On<MessageServerSpeech>(static message => SharedEvent.Fire<SysEventServerSpeech, MessageServerSpeech>(message,
            static (e, message) => (e.Speecher, e.Content) = (message.Speecher, message.Content)));
        On<MessageServerSysInfo>(static message => SharedEvent.Fire<SysEventServerSysInfo, MessageServerSysInfo>(message,
            static (e, message) => (e.InfoType, e.Content) = (message.InfoType, message.Content)));
        On<MessageServerWarning>(static message => SharedEvent.Fire<SysEventServerWarning, MessageServerWarning>(message,
            static (e, message) => (e.WarningType, e.WarningInfo) = (message.WarningType, message.WarningInfo)));
        On<MessageServerGMCC>(static message => SharedEvent.Fire<SysEventServerGMCC, MessageServerGMCC>(message,
            static (e, message) => (e.Id, e.Name, e.Info) = (message.Id, message.Name, message.Info)));
        On<MessageServerMenu>(OnServerMenu);
        On<MessageServerMenuClear>(static _ => SharedEvent.Fire<SysEventServerMenuClear>());
        On<MessageServerCustom>(OnServerCustom);
    }

    /// <summary>
    /// Makes one empty T just to ask for its number, so MsgId must not depend on the content. The
    /// cast relies on the dispatcher being given messages of that type under that number; another
    /// type would raise an InvalidCastException.
    /// </summary>
    void On<T>(Action<T> handler) where T : ServerMessage, new() =>
        dispatcher.RegistListener(new T().MsgId(), (_, message, _) => handler((T)message), null);

    void OnServerCustom(MessageServerCustom message)
    {
        // The order of the conditions matters: Dispatch runs for every command, and only an
        // unheard one gets to the set. Add answers false for a number already there, so a command
        // that comes three times unheard is logged once.
        if (!customDispatcher.Dispatch(message.Cmd, message.Args) && _unheard.Count < MostUnheard && _unheard.Add(message.Cmd))
            LogHelper.Debug($"nobody handles the server's command {message.Cmd} {(CallbackDefine)message.Cmd}");
    }

    void OnServreLoginSuccess(MessageServerLoginSucceed message)
    {
        // Stored first, so that listeners of the login event can already read the new roles from
        // the core.
        core.OnServerRoleList(message.Roles);
        SharedEvent.Fire<SysEventServerLoginSucceed, MessageServerLoginSucceed>(message, static (e, message) =>
        {
            (e.IsFree, e.Points, e.DynamicKey, e.RoleNum) = (message.IsFree, message.Points, message.DynamicKey, message.RoleNum);
            (e.Year, e.Month, e.Day, e.Hour, e.Minute, e.Second) = (message.Year, message.Month, message.Day, message.Hour, message.Minute, message.Second);
        });
    }

    void OnServerMsgVersion(MessageServerMsgVersion message)
    {
        // A check interval that is missing or equal to the beat becomes the beat plus 5: with a
        // beat of 20, both 0 and 20 turn into 25, while 30 stays. The message itself is changed,
        // so the event below reports the corrected value.
        if (message.CheckInterval == 0 || message.CheckInterval == message.BeatInterval)
            message.CheckInterval = message.BeatInterval + 5;
        // Without a main connection all of these settings are skipped, the switch of fxVerify
        // included, but the event is still fired.
        if (core.GetMainNet() is { } network)
        {
            network.SetBeatIntval(message.BeatInterval);
            network.SetBeatType(message.BeatType);
            // The connection gets two thirds of the interval, while listeners are told the whole:
            // for 30 it is set to 20.
            network.SetCheckIntval(2 * message.CheckInterval / 3);
            network.GetProcesser()?.SetSimpleProtocol(message.UseSimpleProtocal != 0);
            fxVerify.SetVerifyUse(message.MsgEncoder != 0);
        }
        SharedEvent.Fire<SysEventServerMsgVersion, MessageServerMsgVersion>(message, static (e, message) =>
        {
            (e.UseSimpleProtocal, e.BeatInterval, e.CheckInterval) = (message.UseSimpleProtocal, message.BeatInterval, message.CheckInterval);
            (e.MsgEncoder, e.BeatType, e.VoiceAddr) = (message.MsgEncoder, message.BeatType, message.VoiceAddr);
        });
    }

    void OnServerEntryScene(MessageServerEntryScene message)
    {
        // Must start as false: when the app does not implement the partial method, the call
        // vanishes and the scene is entered. A refusal leaves the core untouched, the properties
        // unread and the event unfired.
        var refused = false;
        OnEnteringScene(ref refused);
        if (refused)
            return;
        core.OnEntryScene(message.PlayerId, message.PropCount, message.LoadAr);
        SharedEvent.Fire<SysEventServerEntryScene, ObjectID>(message.PlayerId, static (e, id) => e.PlayerID = id);
    }

    /// <summary>
    /// Serves single and batched additions. The result matters only to the batch, which uses it to
    /// decide whether to read on.
    /// </summary>
    bool AddObject(ObjectID id, OuterPost post, OuterDest dest, int propCount, LoadArchive loadAr)
    {
        if (!core.OnAddObject(id, post, dest, propCount, loadAr))
            return false;
        SharedEvent.Fire<SysEventServerAddObject, ObjectID>(id, static (e, id) => e.ObjID = id);
        return true;
    }

    void OnServerAddMoreObject(MessageServerMutilObjectAdd message)
    {
        var ar = message.LoadAr;
        // One pair is refilled for every object of the batch, so whoever receives it must copy
        // what it wants to keep beyond the call.
        var post = OuterPost.Create();
        var dest = OuterDest.Create();
        for (var i = 0; i < message.Count; i++)
        {
            var id = ObjectID.zero;
            var propCount = 0;
            // Reads in the order of the data: id, post, dest, number of properties. The properties
            // themselves follow and are left to the core. Entries have no length, so after a
            // failed read the start of the next one is unknown and the loop ends.
            if (!ar.ReadObject(ref id) || !post.initOuterPost(ar) || !dest.initOuterDest(ar) || !ar.ReadInt16(ref propCount))
            {
                LogHelper.Error("add mutil object prop failed.");
                break;
            }
            // A false alone does not end the batch: if the scene has an object of that id, the
            // next entry is read. If it has none, the rest is dropped. Say the second of three
            // fails and is absent: the first stays and the third is never read.
            if (!AddObject(id, post, dest, propCount, ar) && core.GetSceneObject(id.ToString()) == null) // not one that was here before
                break;
        }
        // The loop is left by break, not by return, so that the pair is handed back here after a
        // failure too.
        OuterPost.Destory(post);
        OuterDest.Destory(dest);
    }

    /// <summary>
    /// Listeners hear twice: before the core acts, when the object can still be looked up, and
    /// afterwards. Both events are fired whatever the core answers, so they do not prove that the
    /// object existed. The answer steers the batch in RegisterHandler.
    /// </summary>
    bool RemoveObject(ObjectID id)
    {
        SharedEvent.Fire<SysEventServerRemoveObjectBefore, ObjectID>(id, static (e, id) => e.ObjID = id);
        var hasScene = core.OnRemoveObject(id);
        SharedEvent.Fire<SysEventServerRemoveObject, ObjectID>(id, static (e, id) => e.ObjID = id);
        return hasScene;
    }

    void OnServerMutiObjectProp(MessageServerMutilObjectProp message)
    {
        for (var i = 0; i < message.Count; i++)
        {
            var id = ObjectID.zero;
            // The core reads the properties behind the id and so moves the archive to the next
            // entry. When that fails the position cannot be relied on, and the remaining entries
            // are skipped; those already applied stay.
            if (!message.LoadAr.ReadObject(ref id) || !core.OnObjectProperty(ObjectFlag.Object, id, message.LoadAr))
            {
                LogHelper.Warning("load mutil object prop failed.");
                return;
            }
        }
    }

    void OnServerCreateView(MessageServerCreateView message)
    {
        // Made before the event, so that listeners can fetch the view. The event does not depend
        // on the outcome.
        core.OnCreateView(message.ViewId, message.Capacity, message.PropCount, message.LoadAr);
        SharedEvent.Fire<SysEventServerCreateView, MessageServerCreateView>(message,
            static (e, message) => (e.ViewId, e.Capacity) = (message.ViewId, message.Capacity));
    }

    void OnServerDeleteView(MessageServerDelView message)
    {
        // Fired while the core still has the view, so that listeners can read its items one last
        // time.
        SharedEvent.Fire<SysEventServerDelView, uint>(message.ViewId, static (e, id) => e.ViewId = id);
        core.OnDeleteView(message.ViewId);
    }

    void OnServerViewAddObject(MessageServerViewAddObject message)
    {
        // Listeners hear only of items that the core took in. ObjId is the slot within the view
        // and reaches them as ItemIndex.
        if (core.OnViewObjectAdd(message.ViewId, message.ObjId, message.PropCount, message.LoadAr))
            SharedEvent.Fire<SysEventServerViewAddObject, MessageServerViewAddObject>(message,
                static (e, message) => (e.ViewId, e.ItemIndex) = (message.ViewId, message.ObjId));
    }

    void OnSeverViewRemoveObject(MessageServerViewRemoveObject message)
    {
        // Comes before the removal: for slot 3 of view 17, a listener can still ask the core for
        // the item "3" of "17".
        SharedEvent.Fire<SysEventServerViewRemoveObject, MessageServerViewRemoveObject>(message,
            static (e, message) => (e.ViewId, e.ItemIndex) = (message.ViewId, message.ObjId));
        core.OnViewObjectRemove(message.ViewId, message.ObjId);
    }

    void OnServerViewObjectChangePos(MessageServerViewObjectChangePos message)
    {
        if (core.OnViewObjectChangePos(message.ViewId, message.Index, message.NewIndex))
            SharedEvent.Fire<SysEventServerViewObjectChangePos, MessageServerViewObjectChangePos>(message,
                static (e, message) => (e.ViewId, e.Index, e.NewIndex) = (message.ViewId, message.Index, message.NewIndex));
    }

    void OnServerLocation(MessageServerLocation message)
    {
        if (core.OnLocation(message.ObjID, message.Pos))
            SharedEvent.Fire<SysEventServerLocation, ObjectID>(message.ObjID, static (e, id) => e.ObjID = id);
    }

    void Move(ObjectID id, OuterDest dest)
    {
        if (core.OnMoving(id, dest))
            SharedEvent.Fire<SysEventServerMoving, ObjectID>(id, static (e, id) => e.ObjID = id);
    }

    void OnServerMutilMoving(MessageServerMutilMoving message)
    {
        // These entries are already parsed, so one that the core turns down costs only its own
        // event and the others still move. Each needs its Dest set.
        foreach (var moving in message.MovingQueue)
            Move(moving.ObjID, moving.Dest!);
    }

    void OnServerMutilGridMoving(MessageServerMutilGridMoving message)
    {
        foreach (var moving in message.GridList)
            MoveInGrid(moving, isMoving: true);
    }

    void MoveInGrid(GridInfo moving, bool isMoving)
    {
        // Mode is passed to the core only for a movement; null marks a mere placing. The event
        // instead carries the mode in both cases, and IsMoving tells listeners whether it counts.
        if (core.OnLocationGrid(moving.ObjID, new GridWord(moving.Dest), moving.MoveSpeed, isMoving ? moving.MoveMode : null))
            SharedEvent.Fire<SysEventServerLocationGrid, (GridInfo, bool)>((moving, isMoving), static (e, it) =>
            {
                // The lambda is static, so both values come in as a tuple, and the place is
                // unpacked from Dest again.
                var (moving, isMoving) = it;
                var place = new GridWord(moving.Dest);
                (e.ObjID, e.GridIndex, e.Orient) = (moving.ObjID, place.Index, place.Orient);
                (e.Speed, e.Mode, e.IsMoving) = (moving.MoveSpeed, moving.MoveMode, isMoving);
            });
    }

    void OnServerLinkTo(MessageServerLinTo message)
    {
        if (core.OnLinkTo(message.Self, message.Target, message.Postion))
            SharedEvent.Fire<SysEventServerLinkTo, MessageServerLinTo>(message,
                static (e, message) => (e.Self, e.Target, e.Postion) = (message.Self, message.Target, message.Postion));
    }

    void OnServerLinkMove(MessageServerLinMove message)
    {
        // The core treats a move of a link just like a new link, with the same call. Only the
        // event differs: it names the two objects but leaves out the position.
        if (core.OnLinkTo(message.Self, message.Target, message.Postion))
            SharedEvent.Fire<SysEventServerLinkMove, MessageServerLinMove>(message,
                static (e, message) => (e.Self, e.Target) = (message.Self, message.Target));
    }

    void OnServerUnLink(MessageServerUnlink message)
    {
        if (core.OnUnLink(message.ObjID))
            SharedEvent.Fire<SysEventServerUnLink, ObjectID>(message.ObjID, static (e, id) => e.ObjID = id);
    }

    void OnServerMenu(MessageServerMenu message)
    {
        // The core keeps only the menus. The object they belong to is known from the event alone,
        // which follows once the core has the new list.
        core.OnServerMenuist(message.Menus);
        SharedEvent.Fire<SysEventServerMenu, MessageServerMenu>(message,
            static (e, message) => (e.ObjId, e.Menus) = (message.ObjId, message.Menus));
    }
}
