namespace Vela.Client;

public partial class PlayerHeadPanel // plates of people who stand close don't lie on each other, nor on the main screen
{
    /// <summary>Metres from the camera at which one sees what happens to somebody.</summary>
    internal const float Farthest = 36;
    /// <summary>Below a name may lie a bar.</summary>
    const float Gap = 5;
    const float HighestLift = 34, GapAside = 14, AboveSought = 30;
    /// <summary>In a crowd names don't pile up: the farther give way. Who is named already stays so a little longer.</summary>
    const float LiftInCrowd = 8, StillInCrowd = 14;

    /// <summary>Metres from the role within which people are named, and one more before the name goes again.</summary>
    internal const float Named = 9;
    const float StillNamed = 10;
    const int MostWithTitles = 1, Crowd = 6;
    /// <summary>Metres from the role within which titles are read, and one more before they go again.</summary>
    const float Titled = 2.5f;

    /// <summary>Bubbles keep clear of what lies at the top.</summary>
    const float TopOfTalk = 80;
    /// <summary>Lower than that they would hide who speaks.</summary>
    const float LowestTalk = -30;
    const float TopOfNames = 6;

    readonly HudCover _hud = new();
    readonly List<HeadInfoItem> _near = [];
    /// <summary>People and empty boards in the picture, and how far off they are: nobody's name is written across them.</summary>
    readonly List<(Figure Body, float Depth)> _inPicture = [];

    static readonly Comparison<HeadInfoItem> ByDistance = static (a, b) => (a.IsChosen, b.IsChosen) switch
    {
        (true, false) => -1,
        (false, true) => 1,
        _ when a.IsFlag != b.IsFlag => a.IsFlag ? -1 : 1,
        _ => a.Depth.CompareTo(b.Depth),
    };

    /// <summary>Who is chosen or nearer keeps its place, and the other rises above it; one that would rise too far is left out, like those far away. The own name is known, and gives way to the target's.</summary>
    void ArrangePlates(Canvas canvas)
    {
        var size = ((UIRect)canvas.transform).rect.Size / 2;
        var isInTalk = PlayerMainPanel.IsTalking || ChapterOpenPanel.IsSeen; // somebody, or a title, is large and in front: who else is there doesn't matter now
        _hud.Look(UIManager.GetPanelScript<PlayerMainPanel>(), canvas);
        var chosen = Instance.Get<LockTargetControl>()?.LockTarget;
        ChooseSpeaker(size);
        var (people, isInFight) = (0, ObjectManager.mRole is { IsInFight: true });
        _own = FindFigure(roleHeadInfo, canvas, isInFight ? Figure.Striding : Figure.Slim);
        _foe = default;
        _near.Clear();
        FindBoards(canvas);
        foreach (var plate in allNames.Values)
        {
            if (plate == null || !plate.sceneObject.activeInHierarchy)
                continue;
            var wasChosen = plate.IsChosen;
            plate.IsChosen = plate == roleHeadInfo || chosen is not null && plate.obj == chosen;
            var at = plate.Place;
            if (Math.Abs(at.X) > size.X + 100 || Math.Abs(at.Y) > size.Y + 100)
                continue;
            if (plate is not NpcHeadInfoItem && plate != roleHeadInfo && plate.Depth < Farthest)
                _inPicture.Add((FindFigure(plate, canvas, Figure.Slim), plate.Depth));
            if (isInTalk || !plate.IsChosen && !plate.IsSought && IsFar(plate))
            {
                plate.Arrange(0, isAway: true);
                continue;
            }
            var isFoe = plate.IsChosen && plate != roleHeadInfo;
            if (isFoe)
                _foe = FindFigure(plate, canvas, plate is NpcHeadInfoItem ? Figure.Long : Figure.Slim);
            var (half, beside) = (plate.Width / 2, 0f);
            if (isFoe)
                beside = Math.Clamp(_own.StepAside(plate.Place.X, half, plate.Place.Y, plate.Place.Y + plate.Height, plate.Beside), -half, half); // farther off it would be nobody's
            plate.KeepInside(size.X, beside, isAtOnce: !wasChosen);
            _near.Add(plate);
            if (plate is PlayerHeadInfoItem)
                people++;
        }
        var isNameEnough = people > Crowd || isInFight
            || CampManager.GetSceneType() is CampManager.SceneAttackType.SCENE_ATTACK_CAMP or CampManager.SceneAttackType.SCENE_ATTACK_GUILD or CampManager.SceneAttackType.SCENE_ATTACK_ALL;
        _near.Sort(ByDistance);
        if (roleHeadInfo.Alive() is { } own && _near.Remove(own))
            _near.Insert(_near is [{ IsChosen: true }, ..] ? 1 : 0, own); // right after the target's
        _bodies.Clear();
        foreach (var plate in _near)
            _bodies.Add(isNameEnough && plate is PlayerHeadInfoItem ? FindFigure(plate, canvas, Figure.Slim) : default);
        for (var (i, titled) = (0, 0); i < _near.Count; i++)
        {
            var plate = _near[i];
            if (plate is PlayerHeadInfoItem person)
                person.ShowsRows = !isNameEnough && (plate == roleHeadInfo || !plate.IsTalking && IsWithin(plate, person.ShowsRows ? Titled + 1 : Titled) && titled++ < MostWithTitles);
            if (plate == roleHeadInfo && !plate.Matters && (isInFight || i > 0 && LiesOn(plate, 0, _near[0])))
            {
                plate.Arrange(0, isAway: true);
                continue;
            }
            var (lift, highest) = (0f, people <= Crowd && !isInFight ? HighestLift : plate.IsAway ? LiftInCrowd : StillInCrowd);
            for (var j = 0; j < i && (lift <= highest || plate.Matters); j++)
                if (_near[j] is { IsAway: false } other && LiesOn(plate, lift, other))
                {
                    lift = other.Place.Y + other.Lift + other.Height + Gap - plate.Place.Y;
                    j = -1; // it may lie on another one now
                }
            for (var j = 0; j < i && !plate.Matters && !plate.IsChosen && lift <= highest; j++)
                if (_near[j] is { IsAway: false, IsSought: true } sought && LiesOn(plate, lift - AboveSought, sought))
                    lift = float.MaxValue; // whom one looks for stands alone
            var isAway = !plate.Matters && !plate.IsChosen
                && (lift > highest || plate.obj is { IsInTheWay: true } || (isInFight || plate is PlayerHeadInfoItem) && LiesOnFigure(plate, lift, _own, isInFight) || LiesOnOthers(i, lift) || IsAcrossSomebody(plate, lift) || plate.IsHidden);
            if (plate != roleHeadInfo)
                lift = Math.Min(lift, size.Y - plate.Height - plate.Place.Y - (plate.IsTalking ? TopOfTalk : TopOfNames));
            var (foot, half) = (new Vector2(plate.X, plate.Place.Y + lift), plate.Width / 2);
            isAway |= isInFight && plate.IsChosen && !plate.Matters && CNpcObject.bCheckBoss(plate.obj); // his name and life stand at the top already, and here they would lie on his face
            isAway |= plate != roleHeadInfo && !plate.IsSought && (lift < LowestTalk || Math.Abs(foot.X) + half > size.X)
                || plate != roleHeadInfo && _hud.Covers(new(foot.X - half, foot.Y), new(foot.X + half, foot.Y + plate.Height)); // nobody reads one text through another
            plate.Arrange(plate == roleHeadInfo && !plate.IsTalking ? 0 : lift, isAway);
            for (var j = 0; j < i && plate is { IsTalking: true, IsAway: false }; j++) // what is said is read, and who stands behind it gives way
                if (_near[j] is { IsAway: false, Matters: false, IsChosen: false } other && LiesOn(plate, lift, other))
                    other.Arrange(0, isAway: true);
        }
    }

    HeadInfoItem? _speaker;

    /// <summary>Somebody's words are read just now: others wait with theirs.</summary>
    public bool IsSomebodyHeard => _speaker.Alive() is { IsTalking: true, IsAway: false };

    /// <summary>One at a time is heard: whom one fights, then who speaks already, then who stands next to the middle.</summary>
    void ChooseSpeaker(Vector2 size)
    {
        var (next, least) = (default(HeadInfoItem), float.MaxValue);
        foreach (var plate in allNames.Values)
            if (plate != null && plate.Speaks && plate.sceneObject.activeInHierarchy && CanBeRead(plate, size)
                && (plate.IsChosen ? -2 : plate == _speaker ? -1 : plate.Place.Length()) is var rank && rank < least)
                (next, least) = (plate, rank);
        _speaker = next;
        foreach (var plate in allNames.Values)
            if (plate != null)
                plate.Hush(plate != next);
    }

    /// <summary>All of the words have room, and nobody whom the player looks for stands beside them.</summary>
    bool CanBeRead(HeadInfoItem plate, Vector2 size)
    {
        const float besides = 50, above = 90;
        var (at, half) = (plate.Place, plate.TalkWidth / 2);
        if (plate.Depth > Farthest || Math.Abs(at.X) + half > size.X || Math.Abs(at.Y) > size.Y || _hud.Covers(new(at.X - half, at.Y), new(at.X + half, at.Y + HeadInfoItem.HeightWithTalk)))
            return false;
        foreach (var other in allNames.Values)
            if (other != null && other != plate && other.IsSought && Math.Abs(other.Place.X - at.X) < half + besides && Math.Abs(other.Place.Y - at.Y) < above)
                return false;
        return true;
    }

    /// <summary>Somebody's body on the canvas.</summary>
    readonly record struct Figure(Vector2 Head, Vector2 Feet, float Half)
    {
        /// <summary>Half the width, as a part of the height, of who stands upright, of who fights with open wings, and of a beast.</summary>
        internal const float Slim = .26f, Striding = .38f, Long = .72f;

        internal float Height => Head.Y - Feet.Y;

        internal bool Covers(Vector2 middle, Vector2 half) => StepAside(middle.X, half.X, middle.Y - half.Y, middle.Y + half.Y) != 0;

        /// <summary>How far something so wide has to step aside so that it isn't written across the body. It stays on the side where it is.</summary>
        internal float StepAside(float x, float half, float low, float high, float before = 0)
        {
            const float gap = 6, undecided = 14;
            var room = half + Half + gap;
            if (Height <= 0 || low >= Head.Y || high <= Feet.Y || Math.Abs(x - Head.X) >= room)
                return 0;
            var isLeft = before != 0 && Math.Abs(x - Head.X) < undecided ? before < 0 : x <= Head.X;
            return Head.X + (isLeft ? -room : room) - x;
        }
    }

    /// <summary>The role, and whom it fights; nothing when they aren't seen.</summary>
    Figure _own, _foe;

    /// <summary>Those whose plates are <see cref="_near"/>, while there is a fight.</summary>
    readonly List<Figure> _bodies = [];

    /// <summary>Where many fight, a name would be taken for that of whom it lies on, and where the numbers of the role's blows rise nobody reads it.</summary>
    bool LiesOnOthers(int index, float lift)
    {
        const float numbers = 70, head = .12f, barely = 4;
        var plate = _near[index];
        if (plate is not PlayerHeadInfoItem || _bodies[index] == default)
            return false;
        var (low, high, half) = (plate.Place.Y + lift, plate.Place.Y + lift + plate.Height, (plate.Width - RoomForMarks) / 2 - (plate.IsAway ? 0 : barely)); // who is named stays so a little longer
        if (_foe != default && _near[0] is { IsChosen: true } foe && foe != roleHeadInfo && Math.Abs(plate.X - foe.X) < half + foe.Width / 2 && low < foe.Place.Y + foe.Height + numbers && high > foe.Place.Y)
            return true;
        for (var i = 0; i < _bodies.Count; i++)
            if (i != index && _bodies[i] is { Height: > 0 } other && low < other.Head.Y - other.Height * head && high > other.Feet.Y && Math.Abs(plate.X - other.Head.X) < half + other.Half)
                return true;
        return false;
    }

    const float RoomForMarks = 30;

    static Figure FindFigure(HeadInfoItem? plate, Canvas canvas, float width) =>
        plate.Alive() is { } seen && Camera.Main is { } eye && seen.FeetOn(canvas, eye) is { } feet ? new(seen.Place, feet, (seen.Place.Y - feet.Y) * width) : default;

    /// <summary>Nobody's name is written across the role, nor where it fights.</summary>
    static bool LiesOnFigure(HeadInfoItem plate, float lift, Figure figure, bool orItsFight = false)
    {
        const float around = .1f; // as a part of its height: whoever stands right there still has his name
        return plate.Place.Y + lift < figure.Head.Y + (orItsFight ? figure.Height * around : 0) && plate.Place.Y + lift + plate.Height > figure.Feet.Y
            && Math.Abs(plate.X - figure.Head.X) < plate.Width / 2 + (orItsFight ? figure.Height * around : figure.Half);
    }

    void FindBoards(Canvas canvas)
    {
        _inPicture.Clear();
        if (Camera.Main is not { } eye)
            return;
        foreach (var board in Board.All)
            if (Vector3.Distance(board.transform.position, eye.transform.position) < Farthest
                && HeadInfoItem.GetCGameObjPosOnCanvas(board.transform, eye, canvas, Vector3.UnitY * board.high) is var top && HeadInfoItem.GetCGameObjPosOnCanvas(board.transform, eye, canvas, Vector3.UnitY * board.low) is var foot)
                _inPicture.Add((new(new(top.X, top.Y), new(foot.X, foot.Y), (top.Y - foot.Y) * board.aside / (board.high - board.low)), 0));
    }

    /// <summary>It would seem to be the name of whoever stands before its owner.</summary>
    bool IsAcrossSomebody(HeadInfoItem plate, float lift)
    {
        const float sameBody = .3f;
        foreach (var (body, depth) in _inPicture)
            if (depth < plate.Depth - sameBody && LiesOnFigure(plate, lift, body))
                return true;
        return false;
    }

    static bool LiesOn(HeadInfoItem plate, float lift, HeadInfoItem other) => Math.Abs(plate.X - other.X) < (plate.Width + other.Width) / 2 + GapAside
        && plate.Place.Y + lift < other.Place.Y + other.Lift + other.Height + Gap && other.Place.Y + other.Lift < plate.Place.Y + lift + plate.Height + Gap;

    /// <summary>
    /// From where a number can rise over whom it belongs to without crossing what one fights by: the role, the target, and the names of both and of whom it belongs to,
    /// though that may show only from now on. Far above its own name it would seem to belong to somebody else: there it rises beside that.
    /// </summary>
    public Vector2 AboveNames(Vector2 at, Vector2 half, string ident)
    {
        const float way = 40, farthest = 60;
        var highest = float.MaxValue;
        if (Plate(ident) is { IsAway: false } named)
            (at.X, highest) = (named.X, named.Place.Y + named.Lift + named.Height + farthest);
        for (var i = 0; i < _near.Count; i++)
            if (_near[i] is var plate && (plate.obj?.mstrIdent == ident || !plate.IsAway)
                && Math.Abs(plate.X - at.X) < plate.Width / 2 + half.X
                && plate.Place.Y + plate.Lift < at.Y + way + half.Y && at.Y < plate.Place.Y + plate.Lift + plate.Height + half.Y)
            {
                at.Y = plate.Place.Y + plate.Lift + plate.Height + half.Y + Gap;
                i = -1; // it may cross another one now
                if (at.Y > highest)
                    return BesideFoe(at with { Y = highest - farthest }, half);
            }
        at.X += _foe.StepAside(at.X, half.X, at.Y - half.Y, at.Y + way + half.Y);
        at.X += _own.StepAside(at.X, half.X, at.Y - half.Y, at.Y + way + half.Y);
        foreach (var (body, _) in _inPicture) // whoever stands behind isn't hit
            if (body.StepAside(at.X, half.X, at.Y - half.Y, at.Y + way + half.Y) is not 0 and var aside)
            {
                at.X += aside;
                break;
            }
        return at;
    }

    /// <summary>Across the name of whom the role fights.</summary>
    public bool IsOnTarget(Vector2 middle, Vector2 half) => _near is [{ IsChosen: true, IsAway: false } target, ..] && target != roleHeadInfo
        && Math.Abs(target.X - middle.X) < target.Width / 2 + half.X && Math.Abs(target.Place.Y + target.Height / 2 - middle.Y) < target.Height / 2 + half.Y;

    /// <summary>Across the name of whom the role fights, or of some person.</summary>
    public bool IsOnName(Vector2 middle, Vector2 half)
    {
        foreach (var plate in _near)
            if (plate is PlayerHeadInfoItem { IsAway: false } && plate != roleHeadInfo
                && Math.Abs(plate.X - middle.X) < plate.Width / 2 + half.X && Math.Abs(plate.Place.Y + plate.Lift + plate.Height / 2 - middle.Y) < plate.Height / 2 + half.Y)
                return true;
        return IsOnTarget(middle, half);
    }

    /// <summary>How far a number steps towards the middle of the picture, off what one reads and presses.</summary>
    public float StepOffHud(Vector2 low, Vector2 high) => _hud.StepIn(low, high);

    /// <summary>Across the role, whom it fights, or that one's name.</summary>
    bool IsOnFight(Vector2 middle, Vector2 half) => IsOnFoe(middle, half) || _foe != default && _own.Covers(middle, half);

    /// <summary>Across whom the role fights, or the name.</summary>
    public bool IsOnFoe(Vector2 middle, Vector2 half) => _foe.Covers(middle, half) || IsOnTarget(middle, half);

    /// <summary>Across some person beside the role: a number there would be taken for his.</summary>
    public bool IsOnSomebody(Vector2 middle, Vector2 half)
    {
        foreach (var (body, _) in _inPicture)
            if (body.Covers(middle, half))
                return true;
        return false;
    }

    /// <summary>Where a number has no room above whom the role fights: beside him and his name, and not towards the role.</summary>
    public Vector2 BesideFoe(Vector2 at, Vector2 half)
    {
        if (_foe == default || _near is not [{ IsChosen: true } target, ..] || Math.Abs(at.X - _foe.Head.X) > Math.Max(_foe.Half, target.Width / 2) + half.X)
            return at;
        var side = _own != default && _own.Head.X > _foe.Head.X ? -1 : 1;
        return at with { X = _foe.Head.X + side * (Math.Max(_foe.Half, target.IsAway ? 0 : target.Width / 2) + half.X + Gap) };
    }

    /// <summary>Where a number falls so far beside a body that the target's name stays free: on the other side.</summary>
    public float BesideTarget(Vector2 at, float aside)
    {
        const float halfWidth = 34, way = 90;
        if (_near is not [{ IsChosen: true, IsAway: false } target, ..] || target == roleHeadInfo)
            return at.X + aside;
        var side = target.X < at.X ? 1 : -1;
        var x = at.X + side * Math.Abs(aside);
        return target.Place.Y < at.Y && at.Y - way < target.Place.Y + target.Height
            ? side * Math.Max(side * x, side * target.X + target.Width / 2 + halfWidth) : x;
    }

    /// <summary>What somebody says over the head can be read there.</summary>
    public bool IsInPicture(CGameObject speaker) =>
        _canvas.Alive() is { } canvas && Plate(speaker.mstrIdent) is { } plate && CanBeRead(plate, ((UIRect)canvas.transform).rect.Size / 2);

    /// <summary>Too far for the player to care who it is. Foes, whoever fights and what bears a sign are seen from afar.</summary>
    static bool IsFar(HeadInfoItem plate) =>
        plate.Depth > Farthest || !plate.ConcernsRole || !plate.IsSeenFromAfar && !IsWithin(plate, plate.IsAway ? Named : StillNamed);

    static bool IsWithin(HeadInfoItem plate, float metres) => plate.obj is not { } o || ObjectManager.mRole is not { } role || Vector3.Distance(o.Position, role.Position) <= metres;
}
