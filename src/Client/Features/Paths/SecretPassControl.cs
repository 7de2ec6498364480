/*
 * Runs a scene that is laid out as a chain of rooms. SetInfo reads the path's row, makes one door
 * for each room and binds the role's Action and FightState. From then on SetRoleState answers
 * Action by switching the current room, closing the door to the next and opening the door into the
 * one reached, while Frame tests the role's place against that room's circles for the door, the
 * films and the arrow. AddGo watches arriving bosses for their films, and StopCG goes on after a
 * film. End calls DestoryInfo to undo bindings and doors before the control is destroyed.
 */
namespace Vela.Client;

/// <summary>
/// On an old path: closes the door behind the room that the role has reached, and opens it when the server says that the next one is reached. It leads through an open door,
/// prepares films where the path names places for them, and lets the boss fall slowly. Each scene has a new one.
/// </summary>
public sealed partial class SecretPassControl : Script
{
    const string HANGUPMANAGERPASSCONTROL = "HangUpManager_PassControl", BossMusic = "Secret_Boss", Fall = "TimeScaleDelay", Block = "Prefabs/Other/RoleRoot";
    const int FramesBetweenLooks = 3, SecondsUntilFight = 1, Milliseconds = 1000;
    const float maxDis = 99999, PaceOfFall = .2f, SecondsOfFall = 1.2f, BlockRadius = .5f, SecondsBetweenSamples = 1;

    sealed class Door
    {
        /// <summary>
        /// The state that is wanted now. Effect may still be loading, so the callback in Close
        /// checks this before it keeps what arrives.
        /// </summary>
        public bool IsClosed;
        public SceneObject? Effect;
        public DynamicUnit? Block;
    }

    readonly List<TplCG> cgList = [];
    CRoleObject? mRole;
    /// <summary>
    /// The first holds the scene's own row, the second the places of the current room. The second
    /// is null until Action names a room, and Frame does nothing until then.
    /// </summary>
    SecretPassJITData? mSecretData, mSecretPassData;
    SecretPassTpl? _path, _room;
    /// <summary>
    /// Has the same indexes as _path.Pass. Entry 0 stays unused, because RoomBehind turns 0 down:
    /// no door leads into the first room.
    /// </summary>
    Door[] _doors = [];
    /// <summary>
    /// miRoleState is the current room counted from 0; it starts at -1 so that room 0 counts as a
    /// change.
    /// </summary>
    int miRoleState = -1, miDegreeCount, curCGTriggerStep, curArrowriggerStep;
    Vector3 curArrowPos, convoyLocation;
    double sampleTime;
    bool mbStart, mbHitTest, bHitCGTest, bHitArrowTest, bFristSetRoleState, needGuard;
    /// <summary>Which film was prepared, and whether the boss's last one shows.</summary>
    bool playCG, bBossCGPlay, playBossDeadCG;

    /// <summary>Read anew; none for a row that there isn't.</summary>
    public static SecretPassJITData? GetSecretPassInfo(string id) => TemplateManager.GetTemplateData<SecretPassData>()?.GetTemplate(id) is { } row ? new(row) : null;

    static Vector2 OnGround(Vector3 place) => new(place.X, place.Z);

    // Beginning

    public void SetInfo(string scene)
    {
        mRole = ObjectManager.mRole;
        mSecretData = GetSecretPassInfo(scene);
        _path = mSecretData?.GetTemplateTpl();
        if (_path is null || mRole is not { } role)
            return;
        if (GameConfigManager.GetStrVal("NeedGuardSecretScene").Split(',').Contains(scene))
        {
            role.RegistOnSecretLocation(OnGuradSecetLocation);
            needGuard = true;
        }
        // Doors and flags must be ready before the bindings below, because SetRoleState uses both
        // and may be called as soon as it is bound.
        _doors = [.. _path.Pass.Select(static _ => new Door())];
        (bHitArrowTest, playBossDeadCG, mbHitTest, bHitCGTest, mbStart, bFristSetRoleState) = (false, false, false, false, true, true);
        BindPropManager.BindProp(role, "Action", SetRoleState, FirstCall: true);
        BindPropManager.BindProp(role, "FightState", SetFightState, FirstCall: true);
        ObjectManager.ObjAddOrRemoveChange.AppendCalls(AddGo);
        // Goes through a copy, so that a change of mObjects during AddGo can't disturb the loop.
        foreach (var there in ObjectManager.mObjects.Values.Where(static there => !there.IsDead).ToArray())
            AddGo([there, true]); // a boss who was there first, as after a lost line
        if (_path.Pass.Length == 0 || SecretPassData.GetTpl(_path.Pass[0]) is not { } first)
            return;
        var seconds = SecondsUntilFight;
        if (first.CGDelay >= 1)
        {
            MessageHandler.OnLogicRequestDelayMonster(first.CGDelay);
            // Whole-number division drops the rest: 2500 milliseconds give 2 seconds here, while
            // StartCGPrepare rounds up.
            seconds = first.CGDelay / Milliseconds;
        }
        TimerManager.AddTimer(HANGUPMANAGERPASSCONTROL, seconds, static _ => AutoHangUp());
    }

    static void AutoHangUp() => CRoleObject.ForceHangUp();

    // Where the role is

    protected override void Frame()
    {
        if (!mbStart || ++miDegreeCount % FramesBetweenLooks != 0 || mRole is not { } role || mSecretPassData is not { } room)
            return;
        var place = OnGround(role.Position);
        if (mbHitTest)
            LookForDoor(role, room, place);
        if (bHitCGTest && curCGTriggerStep < room.cgCricle.Length && ShapeCollision.CheckPointInCricle(place, room.cgCricle[curCGTriggerStep]))
        {
            // PlayCG picks the film by curCGTriggerStep, so it has to run before the step moves
            // on. After the last place the test stays off until the next room.
            PlayCG();
            bHitCGTest = ++curCGTriggerStep < room.cgCricle.Length;
        }
        // The last place is left out: with three places the step goes 0, 1, 2 and stays there, so
        // the arrow keeps pointing to the end of the way.
        if (bHitArrowTest && curArrowriggerStep < room.arrowCricle.Length - 1 && ShapeCollision.CheckPointInCricle(place, room.arrowCricle[curArrowriggerStep]))
        {
            curArrowPos = ArrowPosition(room, ++curArrowriggerStep);
            DisplayDirArrow();
        }
        if (mShowDrawRect)
            DrawRect();
    }

    /// <summary>It leads on, once in each room. Whoever walks by itself goes through anyway, and would only be held up.</summary>
    void LookForDoor(CRoleObject role, SecretPassJITData room, Vector2 place)
    {
        // Each return here leaves mbHitTest set, so a role that stops walking by itself inside the
        // circle is still led through at a later look.
        if (_room is not { } row || row.moveToPos == default || !ShapeCollision.CheckPointInCricle(place, room.doorCricle) || Instance.Get<RoleControl>() is { IsAutoMove: true })
            return;
        mbHitTest = false;
        role.mDynamicUnit?.MoveToPosByPos(row.moveToPos);
    }

    /// <summary>
    /// A step past the end gives the last place. A room without places gives default, which
    /// DisplayDirArrow takes as nothing to show.
    /// </summary>
    static Vector3 ArrowPosition(SecretPassJITData room, int step) =>
        room.arrowCricle.Length == 0 ? default : room.arrowCricle[Math.Min(step, room.arrowCricle.Length - 1)].pos is var at ? OnFloor(new(at.X, 0, at.Y)) : default;

    /// <summary>
    /// Without a scene the given height is kept.
    /// </summary>
    static Vector3 OnFloor(Vector3 place) => place with { Y = GameSceneManager.scene?.SampleHeight(place, interpolation: true) ?? place.Y };

    /// <summary>The server says how far it has come, counted from 1.</summary>
    void SetRoleState(IGameSceneObject? changed)
    {
        var action = 0;
        if (_path is not { } path || changed?.QueryPropInt("Action", ref action) != true)
            return;
        var index = action - 1;
        // One past the last room means that all are won. With three rooms, Action 4 gives index 3,
        // and doors 1 and 2 open.
        if (index == path.Pass.Length)
        {
            for (var door = 1; door < path.Pass.Length; door++)
                Open(door);
            HideDirArrow();
            return;
        }
        // The same room again is ignored; otherwise the steps would fall back to 0 and the door
        // would lead on a second time.
        if (index < 0 || index > path.Pass.Length || index == miRoleState)
            return;
        miRoleState = index;
        mSecretPassData = GetSecretPassInfo(path.Pass[index]);
        _room = mSecretPassData?.GetTemplateTpl();
        if (mSecretPassData is not { } room)
            return;
        (mbHitTest, bHitCGTest, bHitArrowTest) = (true, true, true);
        (curArrowriggerStep, curCGTriggerStep) = (0, 0);
        if (bFristSetRoleState)
            ChooseNearest(room);
        bFristSetRoleState = false;
        curArrowPos = ArrowPosition(room, curArrowriggerStep);
        DisplayDirArrow();
        // With three rooms, Action 1 closes door 1, Action 2 closes door 2 and opens door 1, and
        // Action 3 opens door 2. For doors 0 and 3 the calls do nothing.
        Close(index + 1);
        Open(index);
    }

    /// <summary>Somebody who comes back goes on from the nearest place.</summary>
    void ChooseNearest(SecretPassJITData room)
    {
        if (room.arrowCricle.Length == 0 || mRole is not { } role)
            return;
        // Both calls of Look share nearest, so a film place sets its step only when it is nearer
        // than the nearest arrow place. With arrows at 5 and 3, films at 4 and 2 give step 1, but
        // films at 4 and 6 leave it as it was.
        var (place, nearest) = (OnGround(role.Position), maxDis);
        void Look(Cricle2D[] circles, ref int step)
        {
            for (var i = 0; i < circles.Length; i++)
                if (Vector2.Distance(place, circles[i].pos) is var distance && distance < nearest)
                    (nearest, step) = (distance, i);
        }
        Look(room.arrowCricle, ref curArrowriggerStep);
        Look(room.cgCricle, ref curCGTriggerStep);
    }

    // Doors: each belongs to the room that it leads into

    SecretPassTpl? RoomBehind(int door) => door > 0 && door < _doors.Length ? SecretPassData.GetTpl(_path!.Pass[door]) : null;

    void Close(int index)
    {
        if (RoomBehind(index) is not { } room || GameSceneManager.scene is not { } scene)
            return;
        var (door, place) = (_doors[index], OnFloor(new SecretPassJITData(room).effectPos));
        // Set before the effect is requested, because the callback throws the effect away if the
        // door isn't closed.
        door.IsClosed = true;
        if (door.Effect == null)
            AssetManager.SpawnAsync(_path!.EffectPath, _path.EffectPath, args =>
            {
                if (args is not [SceneObject effect])
                    return;
                // Two loads can be under way after closing, opening and closing again; the second
                // to arrive finds Effect taken and is destroyed.
                if (!this.IsAlive() || !door.IsClosed || door.Effect != null) // it was opened meanwhile
                {
                    AssetManager.Despawn(effect, AssetManager.DespawnType.Destroy);
                    return;
                }
                door.Effect = effect;
                effect.SetActive(true);
                effect.transform.localScale = new(room.EffectXScale, 1, 1);
                effect.transform.rotation = Rotation.FromEuler(0, room.EffectYRot, 0);
                effect.transform.position = place;
            });
        // The block is made once for each door and kept. Later calls of Close and Open only switch
        // its collision on and off.
        if (door.Block is null)
        {
            door.Block = scene.CreateDynamicUnit(place, Block, BlockRadius, uType: 0, dynamiCullingDistance: -1);
            door.Block.noNeedShadowNPC = true;
            door.Block.grids = [.. MapCollisionData.GetMapCollistion(room.MapCollisionId) ?? []];
        }
        scene.UpdateCollisionForStatic(door.Block, true);
    }

    /// <summary>
    /// Does no harm to a door that was never closed, since Effect and Block are still null then.
    /// </summary>
    void Open(int index)
    {
        if (RoomBehind(index) is null)
            return;
        var door = _doors[index];
        door.IsClosed = false;
        if (door.Effect != null)
            AssetManager.Despawn(door.Effect, AssetManager.DespawnType.Destroy);
        door.Effect = null;
        if (door.Block is { } block)
            GameSceneManager.scene?.UpdateCollisionForStatic(block, false);
    }

    // Films

    void PlayCG()
    {
        if (_room is not { } room)
            return;
        TemplateManager.GetTemplateData<CGData>()?.GetCGList(room.CGQue, cgList);
        // The number of the place picks the film: the third place of a room with two films
        // prepares nothing.
        if (curCGTriggerStep >= cgList.Count)
            return;
        StartCGPrepare(room.CGDelay);
        playCG = true;
    }

    /// <summary>Nobody fights or comes during the film.</summary>
    void StartCGPrepare(int milliseconds)
    {
        mRole?.UseHangUp(CRoleObject.HangUpType.Stop);
        // Rounded up, so 2500 milliseconds give 3 seconds and the role doesn't start again before
        // the requested delay is over.
        TimerManager.AddTimer(HANGUPMANAGERPASSCONTROL, MathF.Ceiling(milliseconds / (float)Milliseconds), static _ => AutoHangUp());
        MessageHandler.OnLogicRequestDelayMonster(milliseconds);
    }

    /// <summary>A film is over, or the player has had enough of it.</summary>
    public void StopCG()
    {
        if (playCG)
            GoOn(ref playCG);
        if (bBossCGPlay)
            GoOn(ref bBossCGPlay);
        if (playBossDeadCG)
            MessageHandler.OnLogicRequestSecretEndNow();
    }

    /// <summary>
    /// Clears the caller's own flag through the ref. Since hang-up is forced at once, the waiting
    /// timer is removed so that it doesn't do so again.
    /// </summary>
    static void GoOn(ref bool plays)
    {
        MessageHandler.OnLogicRequestSkipCG();
        plays = false;
        AutoHangUp();
        TimerManager.Destroy(HANGUPMANAGERPASSCONTROL);
    }

    // The boss

    void AddGo(Args? args)
    {
        const int boss = 3, greatBoss = 8;
        // The second argument must be true, so an object that is being removed is passed over.
        if (args is not [CNpcObject npc, true] || npc.mNpcInfo?.NpcType is not (boss or greatBoss))
            return;
        if (_path is { } path && CGData.GetTpl(path.BossCG) is { } film && !bBossCGPlay && !playCG)
        {
            StartCGPrepare(path.CGDelay);
            bBossCGPlay = true;
            Instance.Get<SequenceControl>()?.StartCG(SequenceControl.CGMode.Single, [film]);
        }
        // Asked once directly, for a boss whose Dead is already 1 on arrival.
        BossDeadCallBack(npc.mDataObject);
        npc.NewsOf("Dead").Follow(() => BossDeadCallBack(npc.mDataObject)); // ends with the object
        Instance.Get<SoundControl>()?.PlayMusicBg(BossMusic);
    }

    void BossDeadCallBack(IGameSceneObject? boss)
    {
        var isDead = 0;
        if (boss?.QueryPropInt("Dead", ref isDead) != true || isDead != 1)
            return;
        mRole?.UseHangUp(CRoleObject.HangUpType.Stop);
        // The name carries the boss's ident, which keeps the slow fall and timer of one boss apart
        // from those of another.
        var name = Fall + boss.GetIdent();
        WorldTime.Slow(name, PaceOfFall, SecondsOfFall); // it ends with the scene, too
        TimerManager.AddTimer(name, SecondsOfFall, _ =>
        {
            // DestoryInfo doesn't cancel this timer, so the check keeps it from starting a film
            // for a control that is gone.
            if (!this.IsAlive() || _path is not { } path || CGData.GetTpl(path.BossDeadCG) is not { } film)
                return;
            // StopCG reads this flag to ask the server for the end of the visit.
            playBossDeadCG = true;
            Instance.Get<SequenceControl>()?.StartCG(SequenceControl.CGMode.Single, [film]);
        });
    }

    // Where to go

    void OnGuradSecetLocation(Args? args)
    {
        // Locations that come within a second of the last one taken are dropped.
        if (args is [Vector3 place] && Clock.RealTime - sampleTime > SecondsBetweenSamples)
            (sampleTime, convoyLocation) = (Clock.RealTime, place);
    }

    /// <summary>Whom it guards, or the way through the room.</summary>
    public Vector3 GetSecretCurrentPosition()
    {
        // Stays default until the first location has come in.
        if (needGuard)
            return convoyLocation;
        if (mRole is not { } role)
            return default;
        if (SecretPassData.GetTpl(GameSceneManager.sceneID.ToString()) is not { } path)
            return Config.Vector3NULL;
        var index = role.ReadInt("Action") - 1;
        // Outside the rooms, as when all are won, the answer is the role's own place, so there is
        // nowhere further to go.
        return index >= 0 && index < path.Pass.Length && SecretPassData.GetTpl(path.Pass[index]) is not null ? curArrowPos : role.Position;
    }

    // Ending

    /// <summary>The scene ends.</summary>
    internal static void End()
    {
        if (Instance.Get<FrameDriver>()?.sceneObject.Get<SecretPassControl>() is not { } control)
            return;
        control.DestoryInfo();
        DestroyNow(control);
    }

    public void DestoryInfo()
    {
        mbStart = false;
        BindPropManager.UnBindProp(mRole, "Action", SetRoleState);
        BindPropManager.UnBindProp(mRole, "FightState", SetFightState);
        ObjectManager.ObjAddOrRemoveChange.RemoveCalls(AddGo);
        HideDirArrow();
        DestroyNow(showRect);
        foreach (var door in _doors)
        {
            // An effect that is still loading sees this on arrival and is destroyed.
            door.IsClosed = false;
            if (door.Effect != null)
                AssetManager.Despawn(door.Effect, AssetManager.DespawnType.Destroy);
            // Uses the scene that the block belongs to, as GameSceneManager.scene may be another
            // by now. The collision is lifted while the block is still in that scene.
            if (door.Block is { scene: { } scene } block)
            {
                scene.UpdateCollisionForStatic(block, false); // after a lost line the same scene goes on
                scene.RemoveDynamicUnit(block, cache: true, immediately: true);
            }
            (door.Effect, door.Block) = (null, null);
        }
        mRole?.UnRegistOnSecretLocation(OnGuradSecetLocation);
        needGuard = false;
        TimerManager.Destroy(HANGUPMANAGERPASSCONTROL);
    }
}
