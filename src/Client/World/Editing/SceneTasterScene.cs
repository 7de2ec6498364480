/*
 * Keeps a walking figure's animation in step with its input, sets it on the ground and switches
 * flying on and off. FirstFrame finds the SceneInputControl on the same object and subscribes
 * OnMotionAStep, which Destroyed takes off again. That handler keeps motionFlag, and Frame plays
 * an idle variation now and then while the flag is down. OnSceneLoaded and OnClickFly are called
 * from outside.
 */
using SurfaceType = Vela.Client.NavGridCellData.SurfaceType;

namespace Vela.Client;

/// <summary>Has the figure that walks through a scene move as one does, and puts it onto the ground when the scene is there.</summary>
public sealed class SceneTasterScene : Script
{
    const int MostTries = 5000, Chances = 400, Likely = 3;
    const float Height = 1.8f;

    static readonly SurfaceType[] Stands = [SurfaceType.Ground, SurfaceType.Roof];

    bool motionFlag;

    public SceneObject? tasterAvater { get; set; }
    /// <summary>Plays "Idle", "IdleFree" or "Run".</summary>
    public Action<string>? tasterAnim { get; set; }
    public SceneInputControl? inputControl { get; private set; }
    /// <summary>Only fingers need it.</summary>
    public SceneObject? joystick { get; set; }
    public SceneTaster? taster { get; set; }
    public Text? textFlyState { get; set; }

    protected override void FirstFrame()
    {
        joystick.Alive()?.SetActive(OperatingSystem.IsAndroid() || OperatingSystem.IsIOS());
        inputControl = sceneObject.Get<SceneInputControl>();
        if (inputControl.Alive() is { } input)
            input.onMotionAStep += OnMotionAStep;
    }

    protected override void Destroyed()
    {
        if (inputControl.Alive() is { } input)
            input.onMotionAStep -= OnMotionAStep;
    }

    protected override void Frame()
    {
        // Drawn anew in each frame, roughly 3 times in 400, so a higher frame rate brings the
        // variation more often.
        if (!motionFlag && Chance.Range(0, Chances) < Likely)
            tasterAnim?.Invoke("IdleFree");
    }

    public void OnMotionAStep(Camera camera, Vector3 deltaAxis, bool ended)
    {
        // Steps keep coming while the figure walks. Only a change between walking and standing
        // goes on, or "Run" would be started again at each step.
        if (motionFlag == !ended)
            return;
        motionFlag = !ended;
        tasterAnim?.Invoke(ended ? "Idle" : "Run");
    }

    /// <summary>Looks for ground in a widening square around the figure.</summary>
    public void OnSceneLoaded()
    {
        if (tasterAvater.Alive()?.transform is not { } figure)
            return;
        var (start, probe, surface) = (figure.position, figure.position, NavGridCellData.None);
        for (var i = 0; i < MostTries; i++)
        {
            // The probe keeps the height at which the figure started; only X and Z wander. If no
            // try succeeds, the figure stays where it was.
            if (NavGrid.FindNearestValidSurface(probe, Height, 0, ref surface, Stands))
            {
                figure.position = probe with { Y = surface.y };
                return;
            }
            // The integer divisions give four tries to each distance: 0 for i = 0 to 3, then -1
            // for X, -1 for Z, +1 for X, +1 for Z, and from i = 8 on 2 units. One axis changes at
            // a time, so the probe goes from corner to corner, up to 1249 units away.
            var aside = (i / 2 % 2 - .5f) * (i / 4) * 2;
            if (i % 2 == 1)
                probe.Z = start.Z + aside;
            else
                probe.X = start.X + aside;
        }
    }

    public void OnClickFly()
    {
        if (taster.Alive() is not { } walker)
            return;
        walker.fly = !walker.fly;
        // The label names what the next click does: come down while flying, take off while
        // walking.
        if (textFlyState.Alive() is { } label)
            label.text = walker.fly ? "落下" : "起飞";
    }
}
