/*
 * Keeps the pins and names on the map from covering each other. FindCrowds measures where pins
 * stand and fills _crowded, which SpreadPins reads for the room a pin needs and PlaceNames for the
 * names to hold back, so it has to come first. PlaceNames works from the pins' positions at that
 * moment and has to follow any move. All of them find pins through mapUnitIconList and share the
 * picture's coordinates, with zero in the middle.
 */
namespace Vela.Client;

public partial class MapPanel // the pins and the names beside them, which leave each other room
{
    const float NameAside = 15, PinWidth = 26, PinHeight = 34;

    /// <summary>
    /// What is occupied already, built anew by each PlaceNames. Each name that finds a place is
    /// added, so earlier names win over later ones.
    /// </summary>
    readonly List<Rect> _taken = [];
    /// <summary>Those who live close together: their pins are small, and a name shows when its place is chosen.</summary>
    readonly HashSet<SceneObject> _crowded = [];

    void FindCrowds()
    {
        const float near = 44, small = .5f, middle = 20;
        const int many = 3;
        _crowded.Clear();
        foreach (var point in Points)
        {
            if (!mapUnitIconList.TryGetValue(KeyOf(point), out var pin))
                continue;
            var at = ((UIRect)pin.transform).anchoredPosition;
            // The count includes the pin itself, at distance 0, so more than 3 means at least
            // three others nearer than 44. A place with a recommended level is not counted as
            // crowded, however close its neighbours.
            var isCrowded = point.RecomLv == 0 && mapUnitIconList.Values.Count(other => (((UIRect)other.transform).anchoredPosition - at).Length() < near) > many;
            if (isCrowded)
                _crowded.Add(pin);
            // The offset shrinks with the picture, from 20 to 10. Both cases are written, so a pin
            // that is no longer crowded gets its full size back.
            var image = (UIRect)pin.Get<UICommonBind>()!.Get<UIImage>("Image")!.transform;
            (image.localScale, image.anchoredPosition) = (new(isCrowded ? small : 1), new(0, isCrowded ? middle * small : middle));
        }
    }

    /// <summary>Where people live close together, their pins step aside: each as far as its neighbour, and all from the star and the role's arrow.</summary>
    void SpreadPins()
    {
        const int rounds = 24;
        const float small = 12, large = 17;
        // Marks come first in the array, so an index below marks.Length means something that stays
        // put. Hidden marks take no room.
        UIRect[] marks = [.. new[] { "Errand", "playerPos" }.Select(name => regionMap.Get<UIRect>(name)!).Where(static mark => mark.sceneObject.activeSelf)];
        UIRect[] all = [.. marks, .. mapUnitIconList.Values.Select(static pin => (UIRect)pin.transform)];
        // Parting one pair can press another together, so the pass is repeated, up to a fixed
        // number of rounds that also ends it where there is no room for all.
        for (var round = 0; round < rounds; round++)
            for (var i = marks.Length; i < all.Length; i++)
                for (var other = 0; other < i; other++)
                {
                    var (way, apart) = (Middle(i) - Middle(other), Room(i) + Room(other));
                    if (way.Length() is var near && near >= apart)
                        continue;
                    // Two crowded pins 10 apart need 12 + 12 = 24, so they part by 14, 7 each.
                    // Beside a mark the pin goes the whole way alone. Two on the same spot have no
                    // direction between them and part sideways.
                    var step = (near > 0 ? way / near : Vector2.UnitX) * (apart - near);
                    if (other >= marks.Length)
                        all[other].anchoredPosition -= step /= 2;
                    all[i].anchoredPosition += step;
                }

        float Room(int i) => _crowded.Contains(all[i].sceneObject) ? small : large;
        // A pin is anchored at its foot, so its middle lies higher by its room; a mark is anchored
        // in its middle.
        Vector2 Middle(int i) => all[i].anchoredPosition + new Vector2(0, i < marks.Length ? 0 : Room(i));
    }

    /// <summary>Each name stands on that side of its pin where nothing else is; one without room waits until its place is chosen.</summary>
    void PlaceNames()
    {
        if (mBigmapController?.regionImage is not { } picture)
            return;
        _taken.Clear();
        if (tipObj.sceneObject.activeSelf)
            _taken.Add(new(tipObj.anchoredPosition.X - tipObj.pivot.X * tipObj.size.X, tipObj.anchoredPosition.Y - tipObj.pivot.Y * tipObj.size.Y, tipObj.size.X, tipObj.size.Y));
        foreach (var pin in mapUnitIconList.Values)
            _taken.Add(PinAt(((UIRect)pin.transform).anchoredPosition));
        if (selectIcon.sceneObject.activeSelf)
            _taken.Add(Rect.FromCorners(selectIcon.anchoredPosition - selectIcon.size / 2, selectIcon.anchoredPosition + selectIcon.size / 2));
        // The chosen place goes first, while only the tip, the pins and the ring are in the way.
        if (selectUnitInfo is { } chosen)
            PlaceName(chosen, picture.rect.size.X / 2, always: true);
        foreach (var point in Points)
            if (point != selectUnitInfo)
                PlaceName(point, picture.rect.size.X / 2, always: false);
    }

    static Rect PinAt(Vector2 foot) => new(foot.X - PinWidth / 2, foot.Y, PinWidth, PinHeight);

    void PlaceName(SpecialPoint point, float rim, bool always)
    {
        if (!mapUnitIconList.TryGetValue(KeyOf(point), out var pin) || pin.Get<UICommonBind>()?.Get<UIText>("Text") is not { } name)
            return;
        var foot = ((UIRect)pin.transform).anchoredPosition;
        var aside = always && selectIcon.sceneObject.activeSelf ? selectIcon.size.X / 2 + 2 : NameAside;
        // Away from the middle, where people live close together, if there is room.
        var isRight = foot.X >= 0;
        // The second try flips isRight within its argument, so afterwards it names the side that
        // was found free.
        var hasRoom = (always || !_crowded.Contains(pin)) && (IsFree(isRight) || IsFree(isRight = !isRight));
        // Only a chosen name is still shown from here: on the right if it ends within the rim,
        // else on the left, even over something else.
        if (!hasRoom)
            isRight = foot.X + aside + name.preferredWidth <= rim;
        name.sceneObject.SetActive(hasRoom || always);
        if (!hasRoom && !always)
            return;
        _taken.Add(Place(isRight));
        name.alignment = isRight ? Alignment.MiddleLeft : Alignment.MiddleRight;
        // The pivot sits on the edge next to the pin, so a longer name grows away from it.
        name.rect.pivot = new(isRight ? 0 : 1, .5f);
        name.rect.anchoredPosition = name.rect.anchoredPosition with { X = isRight ? aside : -aside };

        Rect Place(bool right) => new(right ? foot.X + aside : foot.X - aside - name.preferredWidth, foot.Y + name.rect.anchoredPosition.Y - name.fontSize / 2f,
            name.preferredWidth, name.fontSize);

        bool IsFree(bool right)
        {
            var place = Place(right);
            return place.X >= -rim && place.X + place.Width <= rim && !_taken.Exists(place.Overlaps);
        }
    }
}
