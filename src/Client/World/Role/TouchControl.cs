/*
 * Follows the first finger from frame to frame. Where it lands, the plate under it is looked up
 * and kept with a new Tap; a quick release near that spot hands the villager to the subscribers of
 * touchCallback. Sliding onto a plate later selects nobody, as the lookup runs only at the start.
 */
namespace Vela.Client;

/// <summary>Tells when the player touches the plate above a villager.</summary>
public sealed class TouchControl : Script
{
    /// <summary>
    /// In world units: a touch hits up to .25 to either side of the plate's position and .75 above
    /// or below it.
    /// </summary>
    const float Width = .5f, Height = 1.5f;

    Tap _tap;

    /// <summary>Whom the last touch hit as it began; none when it hit nobody.</summary>
    public CGameObject? TouchObj { get; private set; }
    /// <summary>Gets who was touched.</summary>
    public UserDelegate touchCallback { get; } = new();

    protected override void Enabled() => Instance.Set(this);

    protected override void Disabled()
    {
        Instance.Clean<TouchControl>();
        touchCallback.ClearCalls();
    }

    protected override void Frame()
    {
        if (Input.touchCount == 0 || SequenceControl.IsShowing)
            return;
        var touch = Input.GetTouch(0);
        if (touch.phase == TouchPhase.Began)
        {
            TouchObj = FirstPersonCameraControl.TakesTap(touch) ? null : FindPlate(touch.position);
            _tap = new(touch.position);
        }
        else if (touch.phase == TouchPhase.Ended && TouchObj is { } npc && Input.touchCount == 1 && _tap.EndsAt(touch.position))
            Select(npc);
    }

    internal void Select(CGameObject npc) => touchCallback.ExecuteCalls([npc]);

    static CGameObject? FindPlate(Vector2 screen)
    {
        if (UIManager.hudCamera.Alive() is not { } eye || UIManager.GetPanelScript<PlayerHeadPanel>()?.GetFuncNpcItems() is not { } plates)
            return null;
        var place = eye.ScreenToWorld(new(screen, eye.near));
        var hit = plates.Where(plate => plate != null && Math.Abs(plate.transform.position.Y - place.Y) <= Height / 2 && Math.Abs(plate.transform.position.X - place.X) <= Width / 2)
            .MinBy(plate => Vector3.DistanceSquared(plate.transform.position, place)); // one may lie over the other
        // MinBy has already run through the list, so it can go back to the pool here, but no
        // earlier.
        ListPool<HeadInfoItem>.Recycle(plates);
        return hit.Alive()?.obj;
    }
}
