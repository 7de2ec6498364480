namespace Vela.Client;

/// <summary>On the ground, in flight, falling to land, rising to fly.</summary>
public enum YMoveStage { Normal, Fly, Dwon, Jump }

/// <summary>The height of a unit, step by step: on the ground, or up and down above it within the bounds of the scene.</summary>
public sealed class YMoveControl
{
    public const string FlyDownSpeedStr = "FlyDownSpeed", FlyJumpSpeedStr = "FlyJumpSpeed";

    DynamicUnit? mUnit;
    YMoveStage moveStage;
    bool isFixedUpdate;
    Vector3 mNormalStep = -Vector3.UnitY;
    float mCurHeight, mCurRate, maxHeight = float.MaxValue, minHeight = float.MinValue, jumpDiffHeight;
    float diffHeight, diffMaxHeight, diffMinHeight;

    /// <summary>Of the steps that fall or are thrown.</summary>
    public float GravityAcce { get; set; } = 9.8f;

    public void Init(DynamicUnit unit, float maxHeight, float minHeight, float jumpDiffHeight)
    {
        (mUnit, this.maxHeight, this.minHeight, this.jumpDiffHeight, moveStage) = (unit, maxHeight, minHeight, jumpDiffHeight, YMoveStage.Normal);
        Measure(unit.position.Y, unit.SampleFloor(unit.position));
    }

    public void Release() => (mUnit, maxHeight, minHeight, moveStage) = (null, float.MaxValue, float.MinValue, YMoveStage.Normal);

    public YMoveStage GetYMoveStage() => moveStage;
    /// <summary>Above the ground.</summary>
    public float GetDiffHeight() => diffHeight;
    public float GetDiffMaxHeight() => diffMaxHeight;
    public float GetDiffMinHeight() => diffMinHeight;
    public void SetMoveRate(float rate) => mCurRate = rate;
    public void StopMineFixedUpdate(bool stop) => isFixedUpdate = !stop;

    /// <summary>False when it is in that stage already.</summary>
    public bool SetYMoveStage(YMoveStage stage)
    {
        if (mUnit is null)
            return false;
        isFixedUpdate = true;
        if (stage == moveStage)
            return false;
        moveStage = stage;
        mCurHeight = mUnit.position.Y;
        (mNormalStep, mCurRate) = stage switch
        {
            YMoveStage.Fly => (Vector3.UnitY, 0),
            YMoveStage.Dwon => (-Vector3.UnitY, GameConfigManager.GetFloatVal(FlyDownSpeedStr)),
            YMoveStage.Jump => (Vector3.UnitY, GameConfigManager.GetFloatVal(FlyJumpSpeedStr)),
            _ => (Vector3.Zero, mCurRate),
        };
        return true;
    }

    /// <summary>Where the unit is after a step of physics.</summary>
    public Vector3 MineFixedUpdate(Vector3 position)
    {
        if (mUnit is null || !isFixedUpdate)
            return position;
        var ground = moveStage == YMoveStage.Normal ? mUnit.SampleHeight(position, interpolation: true, ignoreBlockHeight: true) : mUnit.SampleFloor(position);
        if (moveStage == YMoveStage.Normal)
            mCurHeight = ground;
        else
            GetJumpStep(position, ground, moveStage == YMoveStage.Jump ? ground + jumpDiffHeight : float.MaxValue);
        mCurHeight = Math.Min(Math.Max(mCurHeight, minHeight), maxHeight); // whatever a scene's row says
        Measure(mCurHeight, ground);
        return position with { Y = mCurHeight };
    }

    void Measure(float height, float ground) => (diffHeight, diffMaxHeight, diffMinHeight) = (height - ground, maxHeight - height, height - minHeight);

    // Steps of their own, for who moves it otherwise

    /// <summary>Goes on evenly, between two heights.</summary>
    public Vector3 GetJumpStep(Vector3 position, float low, float high) => Go(position, mCurRate * Clock.FixedDelta, low, high);

    /// <summary>Was thrown, and slows down.</summary>
    public Vector3 GetJumpUpStepAcc(Vector3 position) => Accelerate(position, -GravityAcce);

    /// <summary>Falls faster and faster.</summary>
    public Vector3 GetJumpDownStepAcc(Vector3 position) => Accelerate(position, GravityAcce);

    Vector3 Accelerate(Vector3 position, float by)
    {
        var way = (mCurRate + by * Clock.FixedDelta / 2) * Clock.FixedDelta;
        mCurRate += by * Clock.FixedDelta;
        return Go(position, way, float.MinValue, float.MaxValue);
    }

    Vector3 Go(Vector3 position, float way, float low, float high)
    {
        mCurHeight = Math.Min(Math.Max(mCurHeight + way * mNormalStep.Y, low), high);
        return position with { Y = mCurHeight };
    }

    /// <summary>Stays as high as it is.</summary>
    public Vector3 GetFlow(Vector3 position)
    {
        mCurHeight = position.Y;
        return position;
    }
}
