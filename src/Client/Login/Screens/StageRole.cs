/*
 * Loads the figure for one sex and job when its object is first enabled, and plays the greeting
 * each time it comes into sight. Enabled greets at once if the figure is there, otherwise it asks
 * the assembler, which answers through Take.
 */
namespace Vela.Client;

/// <summary>A figure of a new role on its stage. Whenever it comes into sight, it shows what it can.</summary>
public class StageRole : Script
{
    SceneObject? _figure;
    bool _isComing;

    [Authored] public int sex { get; set; } = 1;
    [Authored] public int job { get; set; } = 1;
    /// <summary>The clip that shows best what the job is about.</summary>
    [Authored] public string greeting { get; set; } = "";

    static AssemblerControl Assembler => Instance.Get<AssemblerControl>()!;

    protected override void Enabled()
    {
        FaceThePlayer();
        if (_figure != null)
        {
            ShowOff();
            return;
        }
        // Leaving and coming back during the load must not ask for a second figure. If the model
        // is missing the flag is cleared, so the next Enabled tries again.
        if (_isComing)
            return;
        _isComing = true;
        var look = new AssemblerControl.AssembleRoleForCustom { callback = Take, missing = () => _isComing = false };
        look.SetData(AvatarData.GetTpl(RoleConfigData.GetTemplate(sex, job)?.Avatar ?? 0));
        Assembler.LoadModel(look);
    }

    /// <summary>Dragging from the figure moves the camera around it, dragging beside it turns the figure.</summary>
    void FaceThePlayer()
    {
        if (transform.root.sceneObject.GetInChildren<CharacterLogic>(inactive: true) is not { } camera)
            return;
        if (transform.parent.Alive()?.sceneObject.Get<MoveWithMouse>() is { } turning)
        {
            // Takes back what the player turned the last time.
            turning.transform.rotation = Quaternion.Identity;
            turning.handleAction = () => !camera.isCircling;
        }
        camera.SetCharacter(transform);
    }

    void Take(SceneObject figure)
    {
        _isComing = false;
        // The stage may be destroyed during the load. Destroyed had no figure to unload then, so
        // it is given back here.
        if (!this.IsAlive())
        {
            Assembler.UnloadModel(figure);
            return;
        }
        _figure = figure;
        figure.transform.AttachTo(transform);
        figure.SetLayerRecursively(sceneObject.layer);
        if (figure.Get<LookAtController>() is { } head)
            (head.lookAt, head.enabled) = (transform.root.sceneObject.GetInChildren<Camera>(inactive: true)?.transform, true);
        // A figure that arrives out of sight waits: the next Enabled finds it and greets.
        if (sceneObject.activeInHierarchy)
            ShowOff();
    }

    void ShowOff() => Instance.Get<DAnimatorControl>()!.PlayAgent(_figure, DAnimatorControl.CustomState.Action, greeting, AnimDefine.AC_IDLE_SHOW);

    protected override void Destroyed()
    {
        if (_figure == null)
            return;
        // The agent is released through the figure, so this comes before the unloading.
        Instance.Get<DAnimatorControl>()!.DisposeAgent(_figure);
        Assembler.UnloadModel(_figure);
    }
}
