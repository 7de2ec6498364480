/*
 * Takes a picture of the screen, lays it before the player and writes it to disk if wanted.
 * StartTakePhoto makes the panel ready and chooses a file name. OnClickTakePhotoBtn hides the
 * controls and starts CaptureByCamera, which reads the screen once the frame is drawn and puts the
 * texture into Preview. Saving, closing and cancelling all lead back to StartTakePhoto, whose
 * DropPicture destroys that texture. Preview alone holds the picture in between, so code that
 * empties it must destroy it as well.
 */
namespace Vela.Client;

public sealed partial class TakePhotoPanel // taking a picture, looking at it, and keeping it
{
    const string TAKEPHOTOPANELTIMEKEY = "TakePhotoPanelTimeKey";
    const float PreviewScale = .6f, PreviewSeconds = .5f, TipSeconds = .5f, TipFades = 2;
    const int Margin = 8, LeastSide = 128;

    string fileName = "", destination = "";

    UIRawImage Preview => Child<UIRawImage>("RawImage");

    /// <summary>Ready for the next one.</summary>
    public void StartTakePhoto()
    {
        DropPicture();
        Show("OperatePart", true);
        fileName = PhotoFiles.NameFor(Clock.Now);
        Show("Btn_Mount", Role is { HasMount: true } rider && rider.CheckFuncActivity(CRoleObject.AFMFunction.AFM_RIDE, showTip: false));
        Show("BtnFlyOn", Role?.CheckFuncActivity(CRoleObject.AFMFunction.AFM_WING_FUNCTION, showTip: false) == true);
        _stick.SetActive(true);
    }

    void DropPicture()
    {
        var taken = Preview.texture.Alive();
        Preview.texture = null;
        // The shrinking may still be under way; left alone it would go on towards .6 after the
        // scale is set back to 1.
        Tween.KillAll(Preview.transform);
        Preview.transform.localScale = Vector3.One;
        Show("PhotoPart", false);
        Show("BaseInfo", false);
        // HidePanel can come while a capture waits for its frame; that capture then ends early and
        // doesn't bring the sparkles back itself.
        ShowTouches(true);
        DestroyNow(taken);
    }

    public void OnClickTakePhotoBtn()
    {
        Show("OperatePart", false);
        Show("BaseInfo", Choice(7).isOn);
        _stick.SetActive(false);
        ShowTouches(false);
        // A screen of 1920 by 1080 gives a picture of 1912 by 1072; no side goes below 128.
        StartRoutine(CaptureByCamera(new(0, 0, Math.Max(LeastSide, Screen.width - Margin), Math.Max(LeastSide, Screen.height - Margin))));
    }

    /// <summary>The picture as it is drawn without the buttons; then it lies before the player.</summary>
    public IEnumerator CaptureByCamera(Rect rect)
    {
        yield return Yielders.EndOfFrame;
        // The panel may have been put away during the wait, and nobody would drop a picture that
        // arrived after that.
        if (!bTakePhoto)
            yield break;
        LogHelper.InfoFormat("take photo {0}x{1}", rect.Width, rect.Height);
        Preview.texture = Opaque(Screen.Capture(rect));
        ShowTouches(true);
        Preview.transform.ScaleTo(PreviewScale, PreviewSeconds);
        Show("BaseInfo", false);
        Show("PhotoPart", true);
    }

    /// <summary>The finger on the button sparkles.</summary>
    static void ShowTouches(bool show) => UIManager.GetPanelGameObject("HurtTextPanel")?.SetActive(show);

    static Texture Opaque(Texture picture)
    {
        // A pixel has four bytes with alpha last, so the loop touches 3, 7, 11 and so on.
        for (var alpha = 3; alpha < picture.Pixels.Length; alpha += 4)
            picture.Pixels[alpha] = 255;
        picture.Changed();
        return picture;
    }

    public void OnClickSaveBtn()
    {
        if (fileName.Length == 0 || Preview.texture.Alive() is not { } picture)
            return;
        try
        {
            // The name found is kept, so the log, the tip and the album all speak of the file
            // really written to.
            fileName = PhotoFiles.Free(destination, fileName);
            UtilTools.SaveScreenShot(destination + fileName, picture);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            LogHelper.Error($"[Photo] {destination}{fileName} can't be written: {e.Message}");
            ShowTip(Local("TakePhotoFailed"));
            return; // it is still there, for another try
        }
        ShowTip(Local("TakePhotoSuccess", Path.GetFullPath(destination + fileName)));
        PlatformUtils.FlushPhotoAlbum(destination + fileName);
        StartTakePhoto();
    }

    /// <summary>Messages are hidden: the camera has its own.</summary>
    public void ShowTip(string text)
    {
        Write("TextTip", text);
        var tip = Child("Tips").GetOrAdd<CanvasGroup>();
        // A fade left from the tip before would pull the new one's alpha down again.
        Tween.KillAll(tip);
        tip.alpha = 1;
        tip.sceneObject.SetActive(true);
        TimerManager.AddDelayTimer(TAKEPHOTOPANELTIMEKEY, TipSeconds, _ =>
        {
            if (tip.IsAlive())
                Tween.To(tip, static t => t.alpha, static (t, alpha) => t.alpha = alpha, 0, TipFades).OnEnd(() => tip.sceneObject.SetActive(false));
        });
    }
}
