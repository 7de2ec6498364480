namespace Vela.Drive;

/// <summary>Tells whoever plays by itself what can be tapped now.</summary>
static class UICollectorBridge
{
    /// <summary>Every control that is free, fields to write in left out.</summary>
    public static List<Selectable> Collect()
    {
        var all = new List<Selectable>();
        SceneObject.FindAll(all);
        all.RemoveAll(static control => control is InputField || !control.IsInteractable || !IsFree(control.sceneObject));
        return all;
    }

    /// <summary>It lies on the screen, and nothing lies over its middle.</summary>
    public static bool IsFree(SceneObject control)
    {
        if (control.rect is null)
            return false;
        var place = Finder.PlaceOf(control);
        if (place.X < 0 || place.Y < 0 || place.X >= Screen.width || place.Y >= Screen.height)
            return false;
        var hits = new List<PointerHit>();
        UIEvents.Raycast(place, hits);
        return hits is [{ SceneObject: { } top }, ..] && top.transform.IsBelow(control.transform);
    }
}
