namespace Vela.Client;

public partial class PlayerHeadPanel // plates of people who stand close don't lie on each other, nor on the main screen
{
    const float Farthest = 36, HighestLift = 60, Gap = 1;

    /// <summary>Corners of the screen where portrait and tasks, and the map, have their places.</summary>
    static readonly Vector2 LeftCorner = new(310, 300), RightCorner = new(200, 230);

    readonly List<HeadInfoItem> _near = [];

    static readonly Comparison<HeadInfoItem> ByDistance = static (a, b) => a.Depth.CompareTo(b.Depth);

    /// <summary>The nearer one keeps its place, and the other rises above it; one that would rise too far is left out, like those far away.</summary>
    void ArrangePlates(Canvas canvas)
    {
        var size = ((UIRect)canvas.transform).rect.Size / 2;
        var isInTalk = PlayerMainPanel.IsTalking; // somebody is large and in front: who else is there doesn't matter now
        var isCovered = UIManager.GetPanelScript<PlayerMainPanel>() is { isShowing: true } && !UIManager.IsMainPanelCovered;
        _near.Clear();
        foreach (var plate in allNames.Values)
        {
            if (plate == null || !plate.sceneObject.activeInHierarchy)
                continue;
            var (at, matters, half) = (plate.Place, plate == roleHeadInfo || plate.IsSought, plate.Width / 2);
            if (Math.Abs(at.X) > size.X + 100 || Math.Abs(at.Y) > size.Y + 100)
                continue;
            if (isInTalk || isCovered && plate != roleHeadInfo && !plate.IsSought && at.Y > 0 && (IsIn(LeftCorner, at.X - half + size.X) || IsIn(RightCorner, size.X - at.X - half)) || plate.Depth > Farthest && !matters)
                plate.Arrange(0, isAway: true);
            else
                _near.Add(plate);

            bool IsIn(Vector2 corner, float fromSide) => fromSide < corner.X && size.Y - at.Y < corner.Y;
        }
        _near.Sort(ByDistance);
        for (var i = 0; i < _near.Count; i++)
        {
            var plate = _near[i];
            var lift = 0f;
            for (var j = 0; j < i && lift <= HighestLift; j++)
                if (_near[j] is { IsAway: false } other && Math.Abs(plate.Place.X - other.Place.X) < (plate.Width + other.Width) / 2
                    && plate.Place.Y + lift < other.Place.Y + other.Lift + other.Height && other.Place.Y + other.Lift < plate.Place.Y + lift + plate.Height)
                {
                    lift = other.Place.Y + other.Lift + other.Height + Gap - plate.Place.Y;
                    j = -1; // it may lie on another one now
                }
            plate.Arrange(plate == roleHeadInfo ? 0 : lift, isAway: lift > HighestLift && !plate.Matters && plate != roleHeadInfo);
        }
    }
}
