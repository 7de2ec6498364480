/*
 * Runs a small game in which an upside-down umbrella is set upright by circling the pointer.
 * Show(true) plays a start effect, then tips the umbrella to 180 degrees; only when that turn ends
 * does canControl let Turn act. Turn adds pointer movement frame by frame until the angle comes
 * round, and End then reports the win after a short wait. Stop cancels the turn and both timers by
 * name.
 */
namespace Vela.Client;

/// <summary>An umbrella that stands on its head. It turns as the pointer circles around the middle of the screen, but never back.</summary>
sealed class UmbrellaGame
{
    const string StartTimer = "StartUmbrellaGame", EndTimer = "EndUmbrellaGame1", Pictures = "Textures/Interface/SmallGame/";
    const float StartSeconds = 1.8f, TurnSeconds = .5f, EndSeconds = .5f, OnItsHead = 180, Upright = 45;
    /// <summary>Degrees for each unit of way in a second, which each frame counts as a sixtieth of; and units for each pixel.</summary>
    const float speed = 50, FrameSeconds = 1 / 60f, UnitsPerPixel = .1f;

    readonly TaskGamePanel _panel;
    readonly SceneObject _root, umbrellaStartEff, umbrellaTips;
    readonly Image umbrellaFront, umbrellaBG;
    Vector2 _pointer;
    bool canControl;

    public UmbrellaGame(TaskGamePanel panel, SceneObject root)
    {
        (_panel, _root, umbrellaStartEff, umbrellaTips) = (panel, root, root.FindChild("Start")!, root.FindChild("Tip")!);
        (umbrellaFront, umbrellaBG) = (root.FindChild<Image>("UmbrellaFront")!, root.FindChild<Image>("UmbrellaBG")!);
        panel.SetOrder(umbrellaStartEff);
        panel.SetOrder(umbrellaTips);
        panel.BindImage(umbrellaFront, Pictures + "Umbrella_02");
        panel.BindImage(umbrellaBG, Pictures + "Umbrella_01");
    }

    public void Show(bool on)
    {
        canControl = false;
        _root.SetActive(on);
        if (!on)
            return;
        ShowUmbrella(false);
        umbrellaTips.SetActive(false);
        umbrellaStartEff.SetActive(true);
        _panel.After(StartTimer, StartSeconds, () =>
        {
            umbrellaStartEff.SetActive(false);
            ShowUmbrella(true);
            umbrellaFront.transform.TurnTo(new(0, 0, OnItsHead), TurnSeconds).OnEnd(() =>
            {
                // The pointer's place is taken as control is given, so movement during the start
                // counts for nothing.
                umbrellaTips.SetActive(true);
                (canControl, _pointer) = (true, Input.mousePosition);
            });
        });
    }

    void ShowUmbrella(bool on)
    {
        // A turn still running would change the angle again after the reset, so it is killed
        // first.
        Tween.KillAll(umbrellaFront.transform);
        umbrellaFront.transform.localRotation = Quaternion.Identity;
        umbrellaFront.sceneObject.SetActive(on);
        umbrellaBG.sceneObject.SetActive(on);
    }

    /// <summary>Each frame while it is played.</summary>
    public void Turn()
    {
        if (!canControl)
            return;
        // Twelve pixels make one degree (12 * .1 * 50 / 60). The frame of the press counts as no
        // way, since a finger may land far from the last place.
        var moved = Input.GetMouse(PointerButton.Left) && !Input.GetMouseDown(PointerButton.Left) ? (Input.mousePosition - _pointer) * UnitsPerPixel * speed * FrameSeconds : default;
        _pointer = Input.mousePosition;
        var turn = Around(_pointer - new Vector2(Screen.width / 2, Screen.height / 2), moved);
        if (turn < 0)
            return;
        // The angle climbs from 180 and wraps at 360: from 355 a step of 8 gives 3, and the next
        // call that isn't a backward move ends the game.
        if (umbrellaFront.transform.eulerAngles.Z is >= 0 and < Upright)
            End();
        else
            umbrellaFront.transform.localRotation *= Rotation.FromEuler(0, 0, turn);
    }

    /// <summary>How far a way at a place leads around the middle, counter-clockwise.</summary>
    static float Around(Vector2 place, Vector2 way) => (place.Y >= 0 ? -way.X : way.X) + (place.X < 0 ? -way.Y : way.Y);

    void End()
    {
        // Without this, the next frame's Turn would find the angle reset to 0 and call End again.
        canControl = false;
        ShowUmbrella(false);
        umbrellaTips.SetActive(false);
        _panel.After(EndTimer, EndSeconds, () =>
        {
            _root.SetActive(false);
            _panel.Win();
        });
    }

    public void Stop()
    {
        canControl = false;
        Tween.KillAll(umbrellaFront.transform);
        TimerManager.Destroy(StartTimer);
        TimerManager.Destroy(EndTimer);
    }
}
