using System.Globalization;
using Vela.Server;
using static Vela.Drive.Newcomer;
using static Vela.Drive.Reader;

namespace Vela.Drive;

/// <summary>How a <see cref="Newcomer"/> fights: by hand, and out of the marks on the ground.</summary>
sealed class Fighter(Newcomer who, GameHost game, Scenario play, TextWriter output)
{
    const float Reaction = .5f, OutOfSight = 40, InTheWay = .3f, Leap = 8;
    const int Warrior = 1;
    const double MostSecondsOfFight = 240;

    /// <summary>Where those fight who live elsewhere: nothing stands there in the Silver Tarn.</summary>
    static readonly Vector2 OpenGround = new(-30, -29);

    float _lowest = 1, _away;
    int _looks;
    /// <summary>It uses the skill that throws it back where that takes it out of a mark, and how often it has.</summary>
    bool _leapsOut;
    /// <summary>It steps back from whoever has come close.</summary>
    bool _keepsAway;
    int _leaps;

    Player? Self => who.Self;

    /// <summary>
    /// One fight, from full health to the end: answering each blow that shows, or hands off, after one press on attack or with Auto on.
    /// Fails when it ends otherwise than it should.
    /// </summary>
    public void Bout(int kind, string way, string end)
    {
        const string answer = "answer", skill = "skill", afar = "afar", attack = "attack", auto = "auto";
        const float secondsToSee = 5;
        GetReady(kind);
        game.RunUntil(() => Nearest(kind)?.mFBX.Alive() is { activeInHierarchy: true }, secondsToSee); // else the next fox is nearer
        if (Nearest(kind) is not { } beast)
            throw new StepFailed($"there is no {kind}");
        who.NoteProgress();
        (_away, _looks) = (0, 0);
        var began = Clock.RealTime;
        (_leapsOut, _keepsAway) = (way == skill, way == afar);
        if (way is answer or skill or afar)
            while (!Role.IsDead && !beast.IsDead && Clock.RealTime - began < MostSecondsOfFight)
                Hunt(kind);
        else
        {
            Instance.Get<LockTargetControl>()!.SetLockTarget(beast, tell: true);
            Role.ClearAITarget();
            if (way == auto)
                CRoleObject.ForceHangUp();
            else
                play.Step(way == attack ? "key D1" : throw new StepFailed($"{way} is none of {answer}, {skill}, {afar}, {attack}, {auto}"));
            game.RunUntil(() =>
            {
                NoteHealth(beast);
                return Role.IsDead || beast.IsDead;
            }, (float)MostSecondsOfFight);
        }
        var (won, left, foe) = (beast.IsDead && !Role.IsDead, 100f * Role.mHp / Role.mMaxHP, 100f * beast.mHp / beast.mMaxHP);
        output.WriteLine($"           {TextManager.GetString(kind, TextManager.StringType.NpcName)}, {way}: {(won ? "won" : Role.IsDead ? "lost" : "no end")} after {Clock.RealTime - began:0} s with {left:0} % of the health, {100 * _lowest:0} % at the lowest; the foe had {foe:0} % left; {Draughts()} draughts left; {_away / Math.Max(1, _looks):0.0} m away{(_leapsOut ? $"; out of {_leaps} marks by a skill" : "")}");
        if (!won && !Role.IsDead)
            output.WriteLine($"           {play.TellHunt()}");
        if (end == "wins" && !won || end == "loses" && won)
            throw new StepFailed($"{way} {end}, it should be");
    }

    /// <summary>A vault or a hunt, until its result shows.</summary>
    public void Outing(bool hasHands, string found)
    {
        const string result = "InstanceZoneRewardPanel";
        const int longest = 700, runsAway = 1;
        var (began, learned, falls, wasDead) = (Clock.RealTime, 0L, 0, false);
        (long Has, long Of) before = default;
        before = Experience();
        game.RunUntil(() => Beasts().Any(), 20);
        var all = Beasts().Count();
        who.NoteProgress();
        while (!IsOpen(result) && Clock.RealTime - began < longest)
        {
            _lowest = Math.Min(_lowest, (float)Role.mHp / Math.Max(1, Role.mMaxHP));
            Learn();
            if (Role.IsDead && !wasDead)
                falls++;
            wasDead = Role.IsDead;
            if (!hasHands || Self is not { } player)
                game.Run(.25f);
            else if (Role.IsDead)
            {
                game.Run(2);
                who.Try("tap DeadPromptPanel/Special/Btn_return");
                game.Run(1);
            }
            else if (Dodge())
                continue;
            else if (Beasts().MinBy(npc => npc.DistanceTo(player)) is not { } beast)
                game.Run(.25f);
            else if (beast.Kind.AITemplate == runsAway || beast.DistanceTo(player) > HuntingGround) // it is had by a touch, or has to be found behind walls
                who.StepTowards(beast.Place);
            else
                Hunt(beast.Kind.ID);
        }
        game.Run(.5f); // what lay there comes with the result
        Learn();
        var fallen = Role.singleCoppyKillRecordData.GetData().Values.Sum(static row => row.killNum) + Role.teamAdventure.Kills;
        output.WriteLine($"           {(hasHands ? "by hand" : "by itself")}: {fallen} of {all} after {Clock.RealTime - began:0} s, {learned} experience, fallen {falls} times, {100 * _lowest:0} % of the health at the lowest, {Draughts()} draughts left");
        if (found == "all" && fallen < all || found == "part" && fallen >= all)
            throw new StepFailed($"it should have found {found}");

        void Learn()
        {
            var now = Experience();
            learned += now.Has - before.Has + (now.Of > before.Of ? before.Of : 0); // with a new level it begins anew
            before = now;
        }

        (long Has, long Of) Experience() => Self is { } player ? (player.Object.Long("PlayerExp"), player.Object.Long("PlayerUpgradeExp")) : before;
        IEnumerable<Npc> Beasts() => Self?.Room?.Actors.OfType<Npc>().Where(static npc => npc is { CanFight: true, IsDead: false }) ?? [];
    }

    /// <summary>Each fight begins alike: the last one is over, the role has draughts and full health, and a beast that nobody has hurt is at home.</summary>
    void GetReady(int kind)
    {
        const float secondsToCalm = 8, away = 5;
        const int draughts = 5, strongFrom = 12;
        var (player, room) = (Self!, Self!.Room!);
        SendAway();
        play.Step("server revive");
        Role.UseHangUp(CRoleObject.HangUpType.Stop);
        Role.AIIdle();
        game.Run(secondsToCalm);
        play.Step("server revive"); // others were there, too
        var lair = player.World.Tables.Get<SpawnData>().GetData().FirstOrDefault(spawn => spawn.Npc == kind && spawn.Scene == room.Kind.ID) is { } spawn ? new Vector2(spawn.X, spawn.Z) : OpenGround;
        var place = room.Ground.Reach(lair, lair - Vector2.UnitY * away);
        play.Step(string.Create(CultureInfo.InvariantCulture, $"server goto {place.X} {place.Y}"));
        if (Draughts() < draughts)
            play.Step($"server give {(Role.mLevel < strongFrom ? 200001 : 200002)} {draughts - Draughts()}");
        player.Object.Set("HP", player.MaxHP);
        _lowest = 1;
        SendAway(); // the next one may have come meanwhile
        Npc.Add(room, kind, lair);

        void SendAway()
        {
            foreach (var other in room.Actors.OfType<Npc>().Where(npc => npc.Kind.ID == kind).ToArray())
                room.Leave(other);
        }
    }

    /// <summary>Where its own skill takes it out of a mark: a warrior leaps to where he aims, others are thrown back.</summary>
    Vector2? LeapOut(Player player, Vector2 safe)
    {
        const float back = 4;
        if (!_leapsOut || Role.GetSkillPublicCD() > 0 || Instance.Get<Vela.Skill.DSkillControl>()!.GetSkillCD($"{Role.job}2002") > 0 || player.Room!.Actors.OfType<Npc>().FirstOrDefault(npc => npc.Threatens(player.Place)) is not { } npc)
            return null;
        var end = player.Place + (Role.job == Warrior ? Vector2.Normalize(safe - player.Place) * Leap : Vector2.Normalize(player.Place - npc.Place) * back);
        return npc.Threatens(end) || !IsFree(player, end) ? null : end;
    }

    /// <summary>One step more, and it is in another land.</summary>
    static bool IsAtDoor(Player player, Vector2 place, float doorstep = 4) => player.Room!.Doors.Any(door => Vector2.Distance(place, new(door.PosX, door.PosZ)) <= doorstep);

    /// <summary>Nothing stands in the way.</summary>
    static bool IsFree(Player player, Vector2 end) => Vector2.Distance(player.Room!.Ground.Reach(player.Place, end), end) < InTheWay;

    void NoteHealth(CNpcObject foe)
    {
        _lowest = Math.Min(_lowest, (float)Role.mHp / Math.Max(1, Role.mMaxHP));
        (_away, _looks) = (_away + Flat(foe.Position - Role.Position), _looks + 1);
    }

    /// <summary>Lets it fight until a boss comes, and then does so itself.</summary>
    public void FightOnTheWay()
    {
        if (ObjectManager.CanBeAttackObjects.OfType<CNpcObject>().FirstOrDefault(static npc => !npc.IsDead && LockTargetControl.IsGreat(npc) && Flat(npc.Position - Role.Position) < HuntingGround) is { mNpcInfo: { } boss })
        {
            who.Try("tap PlayerMainPanel/Btn_Guaji");
            Hunt(boss.ID);
        }
        else
            game.Run(1);
    }

    public static int Draughts() => ((string[])["200001", "200002"]).Sum(Role.GetItemCountByItemId);

    /// <summary>Who fights the role.</summary>
    public string Foes() => Self is not { Room: { } room } player ? "nobody"
        : string.Join(", ", room.Actors.Where(other => other.Foe == player && other.DistanceTo(player) < 20).Select(static other => other is Npc npc ? TextManager.GetString(npc.Kind.ID, TextManager.StringType.NpcName) : other.Name));

    /// <summary>Goes for the nearest beast of a kind and strikes until one of both has fallen.</summary>
    public void Hunt(int kind)
    {
        const float close = 2.5f, stepBack = 6;
        if (kind == 0 && FindBetterGround())
            return;
        if (Role.IsInFly) // nobody fights from up there
        {
            who.Try("key F");
            game.Run(2);
            return;
        }
        if (Nearest(kind) is not { } beast)
        {
            game.Run(1); // they come back
            return;
        }
        if (!Scenario.IsInSight(beast, out var place) || !who.Press(place))
        {
            who.Try("key Tab");
            if (Instance.Get<LockTargetControl>()!.LockTarget is not CNpcObject { mNpcInfo: { } found } other || (kind != 0 ? found.ID != kind : found.NpcType != 1))
            {
                Walk(new(beast.Position.X, beast.Position.Z)); // something stands before it
                return;
            }
            beast = other;
        }
        var (ends, next) = (Clock.RealTime + MostSecondsOfFight, 0);
        while (IsInWorld && !Role.IsDead && !beast.IsDead && ObjectManager.CanBeAttackObjects.Contains(beast) && Clock.RealTime < ends && !IsOpen("CGPanel"))
        {
            NoteHealth(beast);
            if (UIManager.IsMainPanelCovered || IsOpen(nameof(ChatPanel))) // a press met something else: no key reaches the foe
            {
                who.Try("key Escape");
                game.Run(.3f);
                continue;
            }
            if (Self?.Room is { } room && room.Actors.OfType<Npc>().Any(static npc => npc.Listens))
            {
                who.Picture("listens", 9);
                game.Run(.3f);
                continue;
            }
            if (Dodge())
                continue;
            if (Role.IsInFly) // nobody strikes from up there
            {
                who.Try("key F");
                game.Run(2);
                continue;
            }
            var foe = Pest(beast) ?? beast;
            var way = Flat(foe.Position - Role.Position);
            if (way > OutOfSight)
                break;
            if (Instance.Get<LockTargetControl>()!.LockTarget != foe) // another one has come between
                if (Scenario.IsInSight(foe, out place))
                    who.Press(place);
                else if (way > HuntingGround) // others have led it away
                {
                    Walk(new(foe.Position.X, foe.Position.Z));
                    who.NoteProgress();
                    continue;
                }
            if ((_keepsAway || Role.job != Warrior && Role.mHp < Role.mMaxHP / 2) && way < close)
            {
                var back = Vector2.Normalize(Self!.Place - new Vector2(foe.Position.X, foe.Position.Z)) * stepBack;
                var ways = ((float[])[0, .8f, -.8f, 1.6f, -1.6f]).Select(turn => Self.Place + Vector2.Transform(back, Matrix3x2.CreateRotation(turn)));
                Walk(ways.FirstOrDefault(end => IsFree(Self, end) && !IsAtDoor(Self, end), Self.Place + back), Self.Speed);
                continue;
            }
            var key = way < HuntingGround && next++ % 4 == 3 ? 2 + next / 4 % 3 : 1;
            const float leap = 9; // out of the land, with a door behind
            who.Try($"key D{(key == 3 && (_leapsOut || IsAtDoor(Self!, Self!.Place, leap)) ? 1 : key)}"); // the role goes there by itself
            game.Run(.5f);
            who.NoteProgress();
            if (next == 6)
                who.Picture("fight", 6);
        }
        if (Clock.RealTime >= ends && IsInWorld)
            who.Tell($"          gave up on {beast.mNpcInfo?.ID} at {beast.Position}, standing at {Role.Position}, for the server at {Self?.Place}{(Role.CanMove() ? "" : ", unable to move")}{(Role.IsPlaySkill ? ", in a skill" : "")}, {(Role.HangUp ? "fighting by itself" : $"doing {Role.aiBehaviorType}")}, at {Instance.Get<LockTargetControl>()!.LockTarget?.Position}; {who.Refused}");
        if (beast.IsDead && beast.mNpcInfo is { NpcType: 2 or 3 or 8 } named)
            who.Tell($"          {TextManager.GetString(named.ID, TextManager.StringType.NpcName)} gave way after {Clock.RealTime - ends + MostSecondsOfFight:0} s");
        game.Run(.5f);
    }

    /// <summary>Somebody small who helps the beast, and is soon shaken off.</summary>
    static CNpcObject? Pest(CNpcObject beast)
    {
        const int smaller = 20;
        const float near = 5;
        return ObjectManager.CanBeAttackObjects.OfType<CNpcObject>()
            .Where(npc => !npc.IsDead && npc.mMaxHP * smaller < beast.mMaxHP && Flat(npc.Position - Role.Position) < near).MinBy(static npc => Flat(npc.Position - Role.Position));
    }

    /// <summary>Where no beast is near from which it could learn, the map knows a place for that level.</summary>
    bool FindBetterGround()
    {
        const int outgrown = 8;
        const float near = 18;
        if (Role.mLevel < outgrown || Nearest(0) is { mNpcInfo: { } info } beast && info.Level > Role.mLevel - outgrown && Flat(beast.Position - Role.Position) < near
            || SceneIdComparisionData.GetTplByLv(Role.mLevel) is not { } ground)
            return false;
        var place = UtilTools.ParseVector3(ground.pos);
        if (ground.sceneId == GameSceneManager.sceneID && Flat(place - Role.Position) < HuntingGround)
        {
            if (Nearest(0) is { } other && Flat(other.Position - Role.Position) < OutOfSight)
                return false;
            game.Run(1); // they come back
            return true;
        }
        Role.AutoMove(ground.sceneId.ToString(), place.X, place.Y, place.Z, 3, null, 0, CRoleObject.AutoMoveMode.PLANE);
        game.Run(1);
        game.RunUntil(() => IsInWorld && GameSceneManager.sceneID == ground.sceneId && !Role.IsAutoMove, 90);
        return true;
    }

    static CNpcObject? Nearest(int kind) => ObjectManager.CanBeAttackObjects.OfType<CNpcObject>()
        .Where(npc => !npc.IsDead && npc.mNpcInfo is { } info && (kind == 0 ? info.NpcType == 1 && info.Level <= Role.mLevel + 1 : info.ID == kind))
        .MinBy(static npc => Flat(npc.Position - Role.Position));

    /// <summary>Steps out of the mark, if it stands in one.</summary>
    public bool Dodge()
    {
        if (Threat() is not { } safe)
            return false;
        who.Picture("mark", 5);
        StepOut(safe);
        return true;
    }

    /// <summary>Where to go, when a blow will fall where the role stands.</summary>
    Vector2? Threat()
    {
        if (Self is not { Room: { } room } player)
            return null;
        var marks = room.Actors.OfType<Npc>().Where(static npc => npc.IsThreatening).ToArray();
        if (!Array.Exists(marks, npc => npc.Threatens(player.Place)))
            return null;
        const float girth = 1.2f; // nobody walks through it, or through trees, or leaves
        Vector2? other = null;
        for (var way = 1f; way < 12; way += .5f)
            for (var turn = 0f; turn < MathF.Tau; turn += MathF.Tau / 16)
                if (player.Place + new Vector2(MathF.Sin(turn), MathF.Cos(turn)) * way is var place && Array.TrueForAll(marks, npc => !npc.Threatens(place) && Vector2.Distance(place, npc.Place) > girth) && !IsAtDoor(player, place))
                {
                    var end = player.Place + (place - player.Place) * ((way + .6f) / way);
                    if (IsFree(player, end)) // nobody stands right before a wall
                        return end;
                    other ??= end;
                }
        return other;
    }

    /// <summary>
    /// Sees the mark, holds the stick until the role is out of it, as the blow that it strikes just then may hold it up, and stays there until the
    /// mark has gone.
    /// </summary>
    void StepOut(Vector2 safe)
    {
        const double longest = 5;
        const float secondsToLand = .5f;
        game.Run(Reaction);
        if (LeapOut(Self!, safe) is { } end)
        {
            _leaps++;
            if (Role.job == Warrior)
                Aim(end);
            else
                who.Try("key D3");
            game.Run(secondsToLand);
        }
        else
            Walk(safe, Self!.Speed);
        for (var ends = Clock.RealTime + longest; Clock.RealTime < ends && IsInWorld && !Role.IsDead && Self is { Room: { } room } player && room.Actors.OfType<Npc>().Any(npc => npc.IsThreatening && npc.DistanceTo(player) < HuntingGround);)
            if (Threat() is { } other)
                Walk(other, player.Speed);
            else
                game.Frame();
    }

    /// <summary>Draws the leap's button there.</summary>
    void Aim(Vector2 place)
    {
        const string button = "PlayerMainPanel/Btn_Skill2";
        var (right, up) = OnScreen(place);
        var reach = Finder.Find(button)!.Get<SkillJoystick>()!.outerCircleRadius / Leap;
        who.Try(string.Create(CultureInfo.InvariantCulture, $"drag {button} {right * reach:0} {up * reach:0}"));
    }

    /// <summary>The way there as the player sees it, in metres.</summary>
    static (float Right, float Up) OnScreen(Vector2 place)
    {
        var way = new Vector3(place.X - Role.Position.X, 0, place.Y - Role.Position.Z);
        var ahead = Vector3.Normalize(Camera.Main!.transform.forward with { Y = 0 });
        return (Vector3.Dot(way, Vector3.Cross(Vector3.UnitY, ahead)), Vector3.Dot(way, ahead));
    }

    /// <summary>Pushes the stick until the role is there.</summary>
    public void Walk(Vector2 place, float speed = 6)
    {
        var (right, up) = OnScreen(place);
        who.Try(string.Create(CultureInfo.InvariantCulture, $"stick {float.RadiansToDegrees(MathF.Atan2(up, right)):0} {MathF.Sqrt(right * right + up * up) / speed + Math.Max(0, Role.GetSkillPublicCD()):0.00}")); // a blow that it strikes just then holds it up
    }
}
