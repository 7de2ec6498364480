namespace Vela;

/// <summary>Only what lies within the outline on its object is hit.</summary>
public class UICollider2DRaycastFilter : Script, IHitFilter
{
    public bool IsRaycastLocationValid(Vector2 screenPoint, Camera? eventCamera) =>
        Get<Collider2D>() is { } area && sceneObject.rect!.ScreenToWorld(screenPoint, eventCamera, out var world) && area.Contains(world);

    bool IHitFilter.IsHit(Vector2 screen, Camera? camera) => IsRaycastLocationValid(screen, camera);
}
