/*
 * Runs the small map and the text of the role's position on two repeating timers, the map ten
 * times as often. InitMiniMap releases an earlier map before it makes a new one; UnInitMiniMap
 * stops both timers and releases the map.
 */
namespace Vela.Client;

public partial class PlayerMainPanel // the small map in the upper right corner
{
    const string MapTimer = "MapUpdate", MinimapTimer = "MinimapUpdate";
    const float PositionSeconds = 1, MinimapSeconds = .1f;

    MinimapController? _minimap;
    Vector3 rolePrePos;

    /// <summary>Shows where the role is, and goes on showing it.</summary>
    public void InitMiniMap()
    {
        _minimap?.Release();
        _minimap = new(uiRightTop.Get<UICommonBind>("MiniMap"));
        uiRightTop.Write("MapName", GetString(GameSceneManager.sceneID, StringType.SceneName));
        // Replaces the last position, so that ShowPosition writes the text again even if the role
        // stands where it stood.
        rolePrePos = NullVector.NULL_VECTOR3;
        ShowPosition(null);
        TimerManager.AddTimerRepeat(MapTimer, PositionSeconds, ShowPosition);
        // Reads the field at each tick, so it moves whichever map is current and does nothing once
        // that is null.
        TimerManager.AddTimerRepeat(MinimapTimer, MinimapSeconds, _ => _minimap?.Update());
    }

    void ShowPosition(Args? args)
    {
        if (Role is not { } role || role.mVisualTrans == null || role.Position == rolePrePos || uiRightTop == null)
            return;
        rolePrePos = role.Position;
        uiRightTop.Write("CurrentPos", role.GetPositionStr());
    }

    public void UnInitMiniMap()
    {
        TimerManager.Destroy(MapTimer);
        TimerManager.Destroy(MinimapTimer);
        _minimap?.Release();
        _minimap = null;
    }
}
