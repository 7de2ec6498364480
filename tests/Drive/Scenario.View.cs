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

    /// <summary>A picture of the world as the player sees it, without all that lies before it.</summary>
    [Step("picture FILE")]
    void TakePicture(string file)
    {
        if (!GameWindow.IsOpen)
            return;
        var (eye, picture) = (Camera.Main!, new RenderTexture(Screen.width, Screen.height));
        var path = Path.GetFullPath(Path.Combine(shots ?? ".run/shots", file));
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        game.Draw(() =>
        {
            game.Frame();
            var target = eye.target;
            eye.target = picture;
            eye.Render();
            eye.Render(); // some draw with what the frame before left them
            eye.target = target;
            File.WriteAllBytes(path, picture.Read().ToPng());
        });
        EngineObject.DestroyNow(picture);
    }

    [Step("quality SUPER_LOW|LOW|MIDDLE|HIGH")]
    void Quality(string name)
    {
        SystemSetting.ImageQuality = Enum.TryParse<GameQuality>(name, out var quality) ? quality : throw new StepFailed($"there is no quality {name}");
        game.Run(1);
    }
}
