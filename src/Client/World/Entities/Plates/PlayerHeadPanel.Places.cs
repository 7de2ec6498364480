namespace Vela.Client;

public partial class PlayerHeadPanel // plates of people who stand close don't lie on each other, nor on the main screen
{
    /// <summary>Metres from the camera at which one sees what happens to somebody.</summary>
    internal const float Farthest = 36;
    const float HighestLift = 60, Gap = 1;

    /// <summary>Metres from the role within which people are named, and one more before the name goes again.</summary>
    internal const float Named = 12;
    const float StillNamed = 13;
    const int MostWithTitles = 3;

    /// <summary>Corners of the screen where portrait and tasks, and the map with the keys below it, have their places.</summary>
    static readonly Vector2 LeftCorner = new(310, 300), RightCorner = new(200, 345);
    const float UsualHalf = 360;
    /// <summary>Bubbles keep clear of what lies at the top.</summary>
    const float TopOfTalk = 80;
    /// <summary>Lower than that they would hide who speaks.</summary>
    const float LowestTalk = -30;
    /// <summary>What somebody says would lie on the tasks, or below chat and buttons: from the side, from the top and from the bottom.</summary>
    const float TasksSide = 310, TasksEnd = 475, ChatTop = 125;

    readonly List<HeadInfoItem> _near = [];

    static readonly Comparison<HeadInfoItem> ByDistance = static (a, b) => (a.IsChosen, b.IsChosen) switch
    {
        (true, false) => -1,
        (false, true) => 1,
        _ => a.Depth.CompareTo(b.Depth),
    };

    /// <summary>Who is chosen or nearer keeps its place, and the other rises above it; one that would rise too far is left out, like those far away.</summary>
    void ArrangePlates(Canvas canvas)
    {
        var size = ((UIRect)canvas.transform).rect.Size / 2;
        var leftCorner = LeftCorner with { Y = LeftCorner.Y + Math.Max(size.Y - UsualHalf, 0) / 3 }; // the tasks lie lower on a tall screen
        var isInTalk = PlayerMainPanel.IsTalking; // somebody is large and in front: who else is there doesn't matter now
        var main = UIManager.GetPanelScript<PlayerMainPanel>();
        var isCovered = main is { isShowing: true } && !UIManager.IsMainPanelCovered;
        var chosen = Instance.Get<LockTargetControl>()?.LockTarget;
        _near.Clear();
        foreach (var plate in allNames.Values)
        {
            if (plate == null || !plate.sceneObject.activeInHierarchy)
                continue;
            plate.IsChosen = plate == roleHeadInfo || chosen is not null && plate.obj == chosen;
            var (at, matters, half) = (plate.Place, plate.IsChosen || plate.IsSought, plate.Width / 2);
            if (Math.Abs(at.X) > size.X + 100 || Math.Abs(at.Y) > size.Y + 100)
                continue;
            if (isInTalk || isCovered && plate != roleHeadInfo && !plate.IsSought && at.Y > 0 && (IsIn(leftCorner, at.X - half + size.X) || IsIn(RightCorner, size.X - at.X - half)) || !matters && IsFar(plate))
                plate.Arrange(0, isAway: true);
            else
                _near.Add(plate);

            bool IsIn(Vector2 corner, float fromSide) => fromSide < corner.X && size.Y - at.Y < corner.Y;
        }
        _near.Sort(ByDistance);
        for (var (i, titled) = (0, 0); i < _near.Count; i++)
        {
            var plate = _near[i];
            if (plate is PlayerHeadInfoItem person)
                person.ShowsRows = plate == roleHeadInfo || titled++ < MostWithTitles;
            var lift = 0f;
            for (var j = 0; j < i && (lift <= HighestLift || plate.Matters); j++)
                if (_near[j] is { IsAway: false } other && Math.Abs(plate.Place.X - other.Place.X) < (plate.Width + other.Width) / 2
                    && plate.Place.Y + lift < other.Place.Y + other.Lift + other.Height && other.Place.Y + other.Lift < plate.Place.Y + lift + plate.Height)
                {
                    lift = other.Place.Y + other.Lift + other.Height + Gap - plate.Place.Y;
                    j = -1; // it may lie on another one now
                }
            var isAway = lift > HighestLift && !plate.Matters && !plate.IsChosen;
            if (isCovered)
            {
                var (highest, entries) = (size.Y - plate.Height - plate.Place.Y, plate.IsChosen || plate.IsSought && !plate.IsTalking ? 0 : main!.ActivitiesReach(size.X - plate.Place.X - plate.Width / 2));
                if (plate.IsTalking)
                {
                    lift = Math.Min(lift, highest - Math.Max(entries, TopOfTalk));
                    isAway |= !plate.IsSought && !CanBeRead(plate, lift, size);
                }
                isAway |= entries > 0 && (plate.IsTalking ? lift < LowestTalk : lift > highest - entries); // nobody reads one text through another
            }
            plate.Arrange(plate == roleHeadInfo ? 0 : lift, isAway);
        }
    }

    /// <summary>Half a sentence at the screen's side, or behind tasks and chat, only disturbs what one reads there.</summary>
    static bool CanBeRead(HeadInfoItem plate, float lift, Vector2 half)
    {
        var (left, right) = (half.X + plate.Place.X - plate.Width / 2, half.X - plate.Place.X - plate.Width / 2);
        var (fromTop, fromBottom) = (half.Y - plate.Place.Y - lift, half.Y + plate.Place.Y + lift);
        return left >= (fromTop < TasksEnd ? TasksSide : 0) && right >= 0 && fromBottom >= ChatTop;
    }

    /// <summary>Too far for the player to care who it is. Foes, whoever fights and what bears a sign are seen from afar.</summary>
    static bool IsFar(HeadInfoItem plate) =>
        plate.Depth > Farthest || !plate.IsSeenFromAfar && plate.obj is { } o && ObjectManager.mRole is { } role && Vector3.Distance(o.Position, role.Position) > (plate.IsAway ? Named : StillNamed);
}
