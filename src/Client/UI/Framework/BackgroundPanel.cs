namespace Vela.Client;

/// <summary>
/// Shows a picture of the world behind panels that cover it, while the world itself is not drawn. The manager opens it for the
/// first such panel and hides it after the last.
/// </summary>
public class BackgroundPanel : PanelLogic
{
    RawImage rawImage = null!;

    public override void OnInit()
    {
        rawImage = Child<RawImage>("RawImage");
        rawImage.material = new("Standard/Copy"); // it fills the screen, and hides all behind it
    }

    public override void OnOpen(Args? showParams) => OnRefresh(showParams);

    public override void OnRefresh(Args? showParams)
    {
        if (PPManager.main.Alive() is not { } pictures)
            return;
        // A camera that draws nothing any more has no new picture: the last one stays.
        if (Camera.Main is { cullingMask: not GameLayer.Mask_Nothing } eye)
        {
            if (SceneDrawing.Paused)
                eye.Render(); // the frames before went by undrawn
            rawImage.texture = pictures.rtColor;
        }
        rawImage.sceneObject.SetActive(true);
    }

    public override void OnClose(bool forceClose) => rawImage.texture = null;

    public override void MineHide()
    {
        rawImage.sceneObject.SetActive(false);
        rawImage.texture = null;
        UIManager.HidePanelIns(sceneObject, panelName);
    }
}
