/*
 * Shifts the scene's picture under a fixed window and puts the role's arrow on it. The constructor
 * finds the controls, loads the picture and measures it; after that the owner calls Update again
 * and again, and Release at the end. Changes of the role's tasks make the marks look for their
 * errands anew.
 */
namespace Vela.Client;

/// <summary>A small map that moves below a window so that the role stays in sight.</summary>
public sealed class MinimapController : MapPicture
{
    UIText? lblName;
    UIRect? player;
    MapMarks? _marks;
    TaskRecordData? _tasks;
    Rect maskRect, mapRect;
    (int X, int Z)? rolePreviousPos;

    public MinimapController(UICommonBind? mapObj)
    {
        // Without a frame or a role the fields stay null, and Update finds nothing to move.
        if (mapObj == null || ObjectManager.mRole is null)
            return;
        InitComponent(mapObj);
        InitSecondStage();
    }

    void InitComponent(UICommonBind frame)
    {
        (regionImage, lblName, player, _marks) = (frame.Get<UIRawImage>("Map"), frame.Get<UIText>("Name", optional: true), frame.Get<UIRect>("Image"), frame.Get<MapMarks>("Marks", optional: true));
        maskRect = frame.Get<UIRect>("BG")?.rect ?? default;
    }

    void InitSecondStage()
    {
        if (lblName.Alive() is { } name)
            name.text = GetString(GameSceneManager.sceneID, StringType.SceneName);
        LoadRegion();
        // With the size that the scene's picture has, or the window would show past its rim.
        mapRect = regionImage.Alive()?.rect.rect ?? default;
        if (_marks.Alive() is not { } marks)
            return;
        marks.Map = this;
        marks.FindErrands();
        (_tasks = ObjectManager.mRole?.taskRecordData)?.RegistCallback(OnTaskChanged);
    }

    void OnTaskChanged(RecordMode mode, int id, TaskRecordItem task) => _marks.Alive()?.FindErrands();

    public override void Release()
    {
        base.Release();
        // Uses the record kept at registration, so the callback is taken from that very one even
        // if the role has changed since.
        _tasks?.UnRegistCallback(OnTaskChanged);
    }

    public void Update()
    {
        _marks.Alive()?.Refresh();
        if (ObjectManager.mRole?.mVisualTrans.Alive() is not { } body || player.Alive() is not { } marker || regionImage.Alive() is not { } image)
            return;
        // Cut to whole numbers, so that small steps cost nothing: 7.2 and 7.9 both give 7.
        var here = ((int)body.position.X, (int)body.position.Z);
        if (here == rolePreviousPos)
            return;
        rolePreviousPos = here;
        PlaceMarker(marker, body);
        // Half of what the picture exceeds the window by. With 400 against 100 it is 150: a marker
        // at 60 shifts the picture by -60 and is centred, one at 180 only by -150, so no rim
        // shows. A picture smaller than the window gets 0 and stays in the middle.
        var room = Vector2.Max((mapRect.Size - maskRect.Size) / 2, Vector2.Zero);
        image.rect.anchoredPosition = -Vector2.Clamp(marker.anchoredPosition, -room, room);
    }
}
