namespace Vela.Client;

public partial class CRoleObject // what it begins with when the player leaves it alone
{
    const float NearPoint = 2, BesidePoint = 1.5f;

    int autoHandUpDelLvMin, autoHandUpDelLvMax, autoHandUpDelTime1, autoHandUpDelTime2, autoHandUpDelTime3, autoHandUPDelTime4;
    Action? nextIdleAction;

    void ReadIdleTimes()
    {
        (autoHandUpDelLvMin, autoHandUpDelLvMax) = (GameConfigManager.GetIntVal("AutoHandUpDelLvMin"), GameConfigManager.GetIntVal("AutoHandUpDelLvMax"));
        (autoHandUpDelTime1, autoHandUpDelTime2) = (GameConfigManager.GetIntVal("AutoHandUpDelTime1"), GameConfigManager.GetIntVal("AutoHandUpDelTime2"));
        (autoHandUpDelTime3, autoHandUPDelTime4) = (GameConfigManager.GetIntVal("AutoHandUpDelTime3"), GameConfigManager.GetIntVal("AutoHandUpDelTime4"));
    }

    /// <summary>What it does instead of fighting when it is left alone in a scene with rules of its own.</summary>
    public void SetNextIdleAction(Action? action) => nextIdleAction = action;

    void BeginIdle(AIBehavior.AutoIdleWorkingData data)
    {
        LeavePath();
        var (seconds, action) = ChooseIdle();
        // Without a time in the table it waits for the player.
        (data.sleepFrame, data.maxSleepFrame) = (0, seconds > 0 ? seconds * FrameDriver.FramesPerSecond : int.MaxValue);
        data.idleAction = action;
    }

    (int Seconds, Action Action) ChooseIdle()
    {
        if (GameSceneManager.bInJailScene())
            return (0, static () => { }); // there is nowhere to go
        if (HangUp)
            return (autoHandUPDelTime4, FightOn);
        if (GameSceneManager.GetSceneMode() != SceneMode.Normal || !GameSceneManager.bInNormalScene())
            return (autoHandUpDelTime1, nextIdleAction ?? ForceHangUp);
        var seconds = mLevel < autoHandUpDelLvMin ? autoHandUpDelTime1 : mLevel > autoHandUpDelLvMax ? autoHandUpDelTime3 : autoHandUpDelTime2;
        Action action = GoToHangUpPos;
        if (mLevel <= autoHandUpDelLvMax)
            FindTask(ref action);
        return (seconds, () =>
        {
            if (!followState && !UIManager.IsMainPanelCovered) // or its leader decides, and nobody is called away from what he reads
                action();
        });
    }

    /// <summary>Somebody reads or presses something, though the role stands: it isn't left alone.</summary>
    internal void FeelPlayer()
    {
        if (InAIIdle && !HangUp && mAIEntity.Alive()?.idleWorkingData is { } data)
            data.sleepFrame = 0;
    }

    /// <summary>Young roles go on with their tasks.</summary>
    partial void FindTask(ref Action action);

    void FightOn()
    {
        if (HangUp)
            UseHangUp(HangUpType.Play);
    }

    void GoToHangUpPos()
    {
        if (FindHangUpPos() is { } point && UtilTools.ParseVector3(point.pos) is var place && place != NullVector.NULL_VECTOR3)
            AutoMove(point.sceneId.ToString(), place.X, place.Y, place.Z, NearPoint, static () => ObjectManager.mRole?.HuntAlone(), BesidePoint, AutoMoveMode.PLANE);
    }

    /// <summary>Whoever is away misses nothing: bosses wait for him.</summary>
    void HuntAlone()
    {
        ForceHangUp();
        HuntsAlone = true;
    }

    /// <summary>Where a role of its level does well to fight: in this scene while it may not go to a better one.</summary>
    public SpecialPoint? FindHangUpPos()
    {
        var point = SceneIdComparisionData.GetTplByLv(mLevel);
        return point is null || SceneData.GetTpl(point.sceneId) is not { } scene || mLevel >= scene.LowLevel ? point
            : SceneIdComparisionData.GetTplByLv(GameSceneManager.sceneID, mLevel);
    }

    /// <summary>Goes to the nearest place for fighting.</summary>
    public void OnHangUpEvent()
    {
        var point = HangUpPointData.GetPointsByScene(GameSceneManager.sceneID).MinBy(point => Vector3.DistanceSquared(point.PositionVec, Position))
            ?? TemplateManager.GetTemplateData<HangUpPointData>()?.GetAll().FirstOrDefault();
        if (point is null)
            return;
        UIManager.HideAllPanel(all: false);
        var place = point.PositionVec;
        AutoMove(point.SceneID.ToString(), place.X, place.Y, place.Z, NearPoint, null, BesidePoint, AutoMoveMode.PLANE);
    }
}
