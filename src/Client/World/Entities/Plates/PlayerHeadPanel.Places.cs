/*
 * Chooses in each frame which plates give way, after LateFrame has updated them all. ArrangePlates
 * measures those with a name or a bar, sorts them by falling weight and then rising depth, and
 * tests each against the ones before it.
 */
namespace Vela.Client;

public partial class PlayerHeadPanel // where two plates would lie on each other, the nearer shows
{
    readonly List<HeadInfoItem> _near = [];

    static readonly Comparison<HeadInfoItem> ByWeight = static (a, b) => a.Weight != b.Weight ? b.Weight.CompareTo(a.Weight) : a.Depth.CompareTo(b.Depth);

    void ArrangePlates()
    {
        _near.Clear();
        var locked = Instance.Get<LockTargetControl>()?.LockTarget;
        foreach (var plate in allNames.Values)
            if (plate != null && (plate.HasName || plate.HasHP)) // a beast may have neither
            {
                plate.Measure(locked);
                _near.Add(plate);
            }
        _near.Sort(ByWeight);
        // The sorted order matters, since LiesOnNearer relies on earlier plates being settled. A
        // weight of Always or more skips that test, but not a talk.
        for (var i = 0; i < _near.Count; i++)
            _near[i].Arrange(isAway: PlayerMainPanel.IsTalking || _near[i].Weight < HeadInfoItem.Always && LiesOnNearer(i));
    }

    bool LiesOnNearer(int index)
    {
        var plate = _near[index];
        // Plates 100 and 60 wide collide sideways when their places are less than 80 apart. One
        // that is away covers nothing.
        for (var i = 0; i < index; i++)
            if (_near[i] is { IsAway: false } other && Math.Abs(plate.Place.X - other.Place.X) < (plate.Width + other.Width) / 2
                && plate.Place.Y < other.Place.Y + other.Height && other.Place.Y < plate.Place.Y + plate.Height)
                return true;
        return false;
    }
}
