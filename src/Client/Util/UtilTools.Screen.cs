namespace Vela.Client;

public static partial class UtilTools // the screen
{
    const float UsualWidth = 1280, UsualHeight = 720;

    /// <summary>How much smaller parts of the main screen are where it is narrower than they were made for.</summary>
    public static float GetModiUIScale() => Math.Min((float)Screen.width / Screen.height * UsualHeight / UsualWidth, 1);

    /// <summary>Where an element lies on the screen, in pixels; without a camera, its own rectangle.</summary>
    public static Rect GetScreenCoordinates(Camera? cam, UIRect uiElement)
    {
        if (cam == null)
            return uiElement.rect;
        Span<Vector3> corners = stackalloc Vector3[4];
        uiElement.GetWorldCorners(corners);
        var (from, to) = (cam.WorldToScreen(corners[0]), cam.WorldToScreen(corners[2]));
        return Rect.FromCorners(new(from.X, from.Y), new(to.X, to.Y));
    }

    // Routines

    public static IEnumerator WaitForEndOfFrame(Action? onWaitFrame)
    {
        yield return Yielders.EndOfFrame;
        onWaitFrame?.Invoke();
    }

    /// <summary>Takes a picture of a part of the screen, in pixels, at the end of the frame.</summary>
    public static IEnumerator CaptureScreenshot(Rect rt, Action<Texture>? onCapture) => WaitForEndOfFrame(() => onCapture?.Invoke(Screen.Capture(rt)));

    /// <summary>As a png file, in place of any there.</summary>
    public static void SaveScreenShot(string strFileName, Texture tex2d) => FileUtils.WriteBytes(strFileName, tex2d.ToPng());
}
