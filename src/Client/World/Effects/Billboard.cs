/*
 * Two scripts that take their pose from the main camera anew in each frame: one turns its object
 * to the camera, the other copies the place and rotation of the camera's parent.
 */
namespace Vela.Client;

/// <summary>Looks at the player.</summary>
public sealed class Billboard : Script
{
    /// <summary>It stays upright.</summary>
    [Authored] public bool lockXZPlane { get; set; }

    Camera? m_camera;

    protected override void Frame()
    {
        // Looks for the main camera again only when the one it kept is gone.
        m_camera = m_camera.Alive() ?? Camera.Main;
        if (m_camera.Alive()?.transform is not { } eye)
            return;
        if (lockXZPlane)
        {
            transform.LookAt(eye.position);
            // Keeps only the turn about the vertical axis, measured against the parent.
            transform.localEulerAngles = new(0, transform.localEulerAngles.Y, 0);
        }
        else
            transform.rotation = Rotation.Look(eye.position - eye.forward - transform.position, eye.up);
    }
}

/// <summary>Goes with the camera and turns with it.</summary>
public sealed class LightFollowCamera : Script
{
    Transform? _rig;

    /// <summary>
    /// Looked up once: with no camera or no parent at that moment, the object never moves.
    /// </summary>
    protected override void Created() => _rig = Camera.Main.Alive()?.transform.parent;

    protected override void Frame()
    {
        if (_rig.Alive() is { } rig)
            (transform.position, transform.rotation) = (rig.position, rig.rotation);
    }
}
