using Vela.Client;

namespace Vela.Drive;

public sealed partial class Scenario // how the player looks at the world
{
    /// <summary>The camera stands there at once: degrees around the role and down on it, and metres away.</summary>
    [Step("view TURN TILT METRES")]
    void View(float turn, float tilt, float metres)
    {
        if (!Instance.Contains<FirstPersonCameraControl>())
            throw new StepFailed("there is no camera in the world");
        var camera = Instance.Get<FirstPersonCameraControl>()!;
        (camera.Rotation, camera.Tilt, camera.Distance) = (turn, tilt, metres);
        game.Run(3); // it follows smoothly
    }

    [Step("quality SUPER_LOW|LOW|MIDDLE|HIGH")]
    void Quality(string name)
    {
        SystemSetting.ImageQuality = Enum.TryParse<GameQuality>(name, out var quality) ? quality : throw new StepFailed($"there is no quality {name}");
        game.Run(1);
    }
}
