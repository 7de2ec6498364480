namespace Vela.Client;

/// <summary>A camera that circles the figure on a stage while the player drags from it to the side: the farther, the faster.</summary>
public sealed class CharacterLogic : Script
{
    const float Reach = 100;

    Transform? mCharacter;
    Camera? cam;
    /// <summary>Where the drag began; none while there is none.</summary>
    Vector2? p1;
    Vector3 initPos;
    Quaternion initRotate;

    /// <summary>The player drags from the figure now.</summary>
    public bool isCircling => p1 is not null;

    [Authored] public int clickMask { get; set; } = GameLayer.Mask_Player;

    protected override void Created() => (cam, initPos, initRotate) = (Get<Camera>(), transform.localPosition, transform.rotation);

    /// <summary>Turns a figure to the camera, which goes back to where it was.</summary>
    public void SetCharacter(Transform character)
    {
        mCharacter = character;
        character.eulerAngles = new(0, 180, 0);
        transform.localPosition = initPos;
        transform.rotation = initRotate;
    }

    protected override void Frame()
    {
        if (mCharacter.Alive() is not { } character || cam.Alive() is not { } camera)
            return;
        if (Input.touchCount == 0)
        {
            p1 = null;
            return;
        }
        var touch = Input.GetTouch(0);
        if (touch.phase == TouchPhase.Began)
            p1 = !UIEvents.IsOverInterface(touch.fingerId) && Physics.RayCast(camera.ScreenRay(touch.position), out _, Reach, clickMask) ? touch.position : null;
        if (p1 is { } from)
            Circle(character.position, (touch.position.X - from.X) * Clock.Delta);
    }

    void Circle(Vector3 middle, float degrees)
    {
        var turn = Rotation.FromEuler(0, degrees, 0);
        transform.position = middle + Vector3.Transform(transform.position - middle, turn);
        transform.rotation = turn * transform.rotation;
    }
}
