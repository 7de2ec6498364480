namespace Vela.Client;

/// <summary>On the ground, in flight, falling to land, rising to fly.</summary>
public enum YMoveStage { Normal, Fly, Dwon, Jump }

/// <summary>The height of a unit, step by step: on the ground, or up and down above it within the bounds of the scene.</summary>
public sealed class YMoveControl
{
    DynamicUnit? mUnit;
    YMoveStage moveStage;
    bool isFixedUpdate;
    float mCurHeight, mCurRate, maxHeight = float.MaxValue, minHeight = float.MinValue, jumpDiffHeight;
    float diffHeight, diffMaxHeight, diffMinHeight;

    public void Init(DynamicUnit unit, float maxHeight, float minHeight, float jumpDiffHeight)
    {
        (mUnit, this.maxHeight, this.minHeight, this.jumpDiffHeight, moveStage) = (unit, maxHeight, minHeight, jumpDiffHeight, YMoveStage.Normal);
        Measure(unit.position.Y, Ground(unit.position));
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
        mCurRate = stage switch
        {
            YMoveStage.Dwon => GameConfigManager.GetFloatVal("FlyDownSpeed"),
            YMoveStage.Jump => GameConfigManager.GetFloatVal("FlyJumpSpeed"),
            _ => 0,
        };
        return true;
    }

    /// <summary>Where the unit is after a step of physics.</summary>
    public Vector3 MineFixedUpdate(Vector3 position)
    {
        if (mUnit is null || !isFixedUpdate)
            return position;
        var ground = Ground(position);
        if (moveStage == YMoveStage.Normal)
            mCurHeight = ground;
        else
        {
            var way = moveStage == YMoveStage.Dwon ? -mCurRate : mCurRate;
            mCurHeight = Math.Max(mCurHeight + way * Clock.FixedDelta, ground);
            if (moveStage == YMoveStage.Jump)
                mCurHeight = Math.Min(mCurHeight, ground + jumpDiffHeight);
        }
        mCurHeight = Math.Clamp(mCurHeight, minHeight, maxHeight);
        Measure(mCurHeight, ground);
        return position with { Y = mCurHeight };
    }

    float Ground(Vector3 position) => mUnit!.SampleHeight(position, interpolation: true, ignoreBlockHeight: true);

    void Measure(float height, float ground) => (diffHeight, diffMaxHeight, diffMinHeight) = (height - ground, maxHeight - height, height - minHeight);
}
