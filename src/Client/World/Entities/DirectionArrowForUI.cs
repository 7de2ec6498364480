namespace Vela.Client;

/// <summary>Turns an arrow of the interface towards a place of the world, as the camera sees it. Its owner calls <see cref="CaculateDirection"/> each frame.</summary>
public sealed class DirectionArrowForUI
{
    const int Nothing = -1, Object = 1, Point = 2;
    const float maxArrowFarDistance = 200, minArrowNearDistance = 5;

    readonly Transform? arrow;
    Camera? worldCamera;
    Transform? target, player;
    int trackFlag = Object;

    /// <param name="uiCamera">Of the arrow, which turns the same under any.</param>
    /// <param name="player">From whom the way is seen.</param>
    public DirectionArrowForUI(Camera? uiCamera, Camera? worldCamera, Transform? target, Transform? player, Transform? arrow) =>
        (this.worldCamera, this.target, this.player, this.arrow) = (worldCamera, target, player, arrow);

    /// <summary>How far it is, as a part of the distance from which on everything is far.</summary>
    public float ptValue { get; private set; }

    /// <summary>The object that it follows. None, or the same again, changes nothing.</summary>
    public Transform? Target
    {
        get => target;
        set
        {
            if (value != null && value != target)
                (target, trackFlag) = (value, Object);
        }
    }

    public Vector3 TargetPoint { get; set { field = value; trackFlag = Point; } }

    public void FinishTrack(bool destroy)
    {
        (worldCamera, target, player, trackFlag) = (null, null, null, Nothing);
        if (destroy)
            DestroyUtils.GameDestory(arrow.Alive()?.sceneObject);
        else
            arrow.Alive()?.sceneObject.SetActive(false);
    }

    public void CaculateDirection()
    {
        if (player.Alive() is not { } from || worldCamera.Alive() is not { } camera)
        {
            FinishTrack(destroy: false);
            return;
        }
        if (trackFlag == Nothing || arrow.Alive() is not { } shown || trackFlag == Object && target == null)
            return;
        var way = (trackFlag == Object ? target!.position : TargetPoint) - from.position;
        way.Y = 0;
        ptValue = Math.Min(way.Length() / maxArrowFarDistance, 1);
        var isFar = way.Length() >= minArrowNearDistance;
        shown.sceneObject.SetActive(isFar);
        if (!isFar)
            return;
        var seen = camera.transform.InverseTransformDirection(way);
        shown.localEulerAngles = shown.localEulerAngles with { Z = float.RadiansToDegrees(MathF.Atan2(seen.Y, seen.X)) };
    }
}
