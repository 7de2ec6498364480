namespace Vela.Client;

public sealed partial class RoleControl // where the ground ends
{
    /// <summary>So near the end of the ground a flyer turns round, and flies so far back.</summary>
    const float Edge = 15, WayBack = 28;
    const double SecondsBetweenCalls = 40, SecondsBetweenTurns = 1;
    /// <summary>With the number of the scene it is the row of <see cref="DialogueData"/> in which somebody calls the flyer back.</summary>
    const int Calls = 622700;

    bool _turnsBack;
    double _nextCall, _nextTurn;

    /// <summary>Behind the last mountains lie only clouds. Whoever flies there turns round by itself, if there is somebody who calls the flyer back.</summary>
    bool TurnsBack(CRoleObject role, DynamicUnit body)
    {
        if (IsAutoMove)
            return _turnsBack;
        _turnsBack = false;
        if (!role.IsInFly || Clock.RealTime < _nextTurn || GameSceneManager.scene is not { terrainConfig: var ground } ||
            TemplateManager.GetTemplateData<DialogueData>()?.HasTemplate(Calls + GameSceneManager.sceneID) != true)
            return false;
        var (x, z) = (ground.regionSize * ground.reginColumns / 2f - Edge, ground.regionSize * ground.reginRows / 2f - Edge);
        var place = body.position;
        if (Math.Abs(place.X) <= x && Math.Abs(place.Z) <= z)
            return false;
        _nextTurn = Clock.RealTime + SecondsBetweenTurns;
        role.AIStop();
        var back = CRoleObject.OnGround(new(Math.Clamp(place.X, WayBack - x, x - WayBack), 0, Math.Clamp(place.Z, WayBack - z, z - WayBack)));
        if (!role.FindPath(GameSceneManager.sceneID.ToString(), back.X, back.Y, back.Z, 0, null, CRoleObject.AutoMoveType.Fly))
            return false;
        _turnsBack = true;
        if (Clock.RealTime >= _nextCall)
        {
            _nextCall = Clock.RealTime + SecondsBetweenCalls;
            TaskTipPanel.ShowTaskTip(Calls + GameSceneManager.sceneID);
        }
        return true;
    }
}
