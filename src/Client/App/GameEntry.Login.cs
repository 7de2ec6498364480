/*
 * Puts a FrameDriver on a new DontDestroy object and calls StartGame.
 */
namespace Vela.Client;

public sealed partial class GameEntry
{
    partial void StartLogin()
    {
        var driver = new SceneObject(nameof(FrameDriver));
        driver.Add<DontDestroy>();
        driver.Add<FrameDriver>().StartGame();
    }
}
