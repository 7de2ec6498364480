/*
 * Turns the configured list of scene numbers into buttons and keeps one of them marked and
 * bobbing. OpenWorldPart fills worldMapBtnDic, on which the click handler and SetWorldMapState
 * depend, and then marks the current scene. A click that passes the checks asks for a transfer
 * and, if that is accepted, moves the mark. lastSelect and _restingHeight belong together: the
 * marked button, and the height to which EndWorldPart returns it.
 */
namespace Vela.Client;

public partial class MapPanel // the world: a button for each scene takes the role there
{
    const int LevelTooLow = 130021, HereAlready = 130022, NotFromHere = 3101;
    const float TransferSeconds = 2, BobHeight = 10, BobSeconds = 1;

    readonly Dictionary<int, UICommonBind> worldMapBtnDic = [];
    UICommonBind? lastSelect;
    float _restingHeight;

    void OpenWorldPart()
    {
        var level = ObjectManager.mRole?.mLevel ?? 0;
        // Buttons are named by their place in the list, from 1: with "12,15", button "1" leads to
        // scene 12 and "2" to 15. An entry without a button or scene row is skipped but still uses
        // up its number.
        foreach (var (i, id) in GameConfigManager.GetStrVal("WorldMapValue").Split(',', StringSplitOptions.RemoveEmptyEntries).Index())
        {
            var scene = UtilTools.IntParse(id);
            if (worldPart.Get<UICommonBind>((i + 1).ToString(), optional: true) is not { } button || SceneData.GetTpl(scene) is not { } row)
                continue;
            var isClosed = level < row.LowLevel;
            button.Show("Lock", isClosed);
            button.Show("Mark", false);
            button.Write("Lv", isClosed ? TextColors.Paint(row.LowLevel.ToString(), TextColors.Less) : row.LowLevel.ToString());
            BindButton(button.Get<Button>(), () => OnMapBtnCallBack(scene));
            worldMapBtnDic[scene] = button;
        }
        SetWorldMapState(GameSceneManager.sceneID);
    }

    void OnMapBtnCallBack(int sceneId)
    {
        if (!worldMapBtnDic.ContainsKey(sceneId))
            return;
        var lowest = SceneData.GetTpl(sceneId)?.LowLevel ?? 0;
        if ((ObjectManager.mRole?.mLevel ?? 0) < lowest)
            SystemText.ShowNoneSystemText(LevelTooLow, [lowest]);
        else if (sceneId == GameSceneManager.sceneID)
            SystemText.ShowNoneSystemText(HereAlready, [lowest]);
        else if (!GameSceneManager.bInNormalScene())
            SystemText.ShowNoneSystemText(NotFromHere, null);
        else if (MessageHandler.TransferCrossScene(sceneId, 0, TransferSeconds))
        {
            FindRoadTool.ForgetTransfers(); // it was on its way to somewhere else
            SetWorldMapState(sceneId);
        }
    }

    /// <summary>Marks where the role is, or goes.</summary>
    public void SetWorldMapState(int sceneId)
    {
        if (!worldMapBtnDic.TryGetValue(sceneId, out var button))
            return;
        // Must come before the height is read. If the same button is marked again while it bobs,
        // say at 46 over a rest of 40, then 46 would be stored as its rest.
        EndWorldPart();
        lastSelect = button;
        button.Show("Mark", true);
        var place = button.transform;
        var here = place.localPosition;
        _restingHeight = here.Y;
        place.LocalMoveTo(here with { Y = here.Y + BobHeight }, BobSeconds).Loops(-1, swing: true);
    }

    /// <summary>The marked button comes to rest where it was.</summary>
    void EndWorldPart()
    {
        if (lastSelect.Alive() is not { } button)
            return;
        lastSelect = null;
        // Killed first, or the endless tween would go on moving the button after its height is set
        // back.
        Tween.KillAll(button.transform);
        button.transform.localPosition = button.transform.localPosition with { Y = _restingHeight };
        button.Show("Mark", false);
    }
}
