namespace Vela.Client;

/// <summary>An arrow at the feet of the role that points to where it should go, and hides when it is there.</summary>
[OfRole]
public sealed class DirectionArrowForWorld : Script
{
    public enum ArrowTargetType { None, Vector, Transform }
    public enum ArrowDirType { WithDirY, WithY, WithoutY }

    const string ArrowPath = "Prefabs/Effects/32414";
    const float UsualNear = 3, LookSeconds = .3f, Height = .3f;

    // The role is made anew in each scene; where it is sent stays.
    static ArrowTargetType mType;
    static Vector3 mTargetPoint;
    static Transform? mTargetTrans;
    static bool mbArrowPrompShow;

    public static ArrowDirType mDirType { get; private set; } = ArrowDirType.WithoutY;

    SceneObject? mArrowIns, mTargetEff, mTargetEffEnd;
    float mfMinDis = UsualNear, mfCurDaley;

    public void Init()
    {
        mfMinDis = GameConfigManager.GetFloatVal("MinDisArrowPrompt") is > 0 and var near ? near : UsualNear;
        SetArrowState(false);
        AssetManager.LoadAsync(ArrowPath, AssetManager.TYPERES.ETE_PREFAB, args =>
        {
            if (args is not [SceneObject template])
                return;
            if (this.IsAlive() && mArrowIns == null)
            {
                mArrowIns = Copy(template);
                mArrowIns.transform.AttachTo(transform);
                mArrowIns.transform.localPosition = new(0, Height, 0);
                mArrowIns.SetActive(false); // one that is wanted by now shows with the next look
            }
            AssetManager.Unload(template);
        });
    }

    /// <summary>Whether it is wanted.</summary>
    public void SetArrowState(bool show)
    {
        mbArrowPrompShow = show;
        mArrowIns.Alive()?.SetActive(show);
    }

    /// <summary>Points to a place, or follows an object, which is the first argument.</summary>
    public static void SetTarget(ArrowTargetType type, ArrowDirType dirType, Args? args)
    {
        if (args is not [var target, ..])
            return;
        (mDirType, mType) = (dirType, type);
        if (type == ArrowTargetType.Transform)
            mTargetTrans = target as Transform;
        else if (type == ArrowTargetType.Vector && target is Vector3 point)
            mTargetPoint = point;
        if (!GameSceneManager.IsSecretScene())
            mbArrowPrompShow = true;
    }

    /// <summary>Shown at the target on the way there.</summary>
    public void OnMoveTargetEffect(Args? args) => mTargetEff = Hidden(args) ?? mTargetEff;
    /// <summary>Shown at the target once the role is there.</summary>
    public void OnMoveTargetEffectEnd(Args? args) => mTargetEffEnd = Hidden(args) ?? mTargetEffEnd;

    static SceneObject? Hidden(Args? args)
    {
        if (args is not [SceneObject effect, ..])
            return null;
        effect.SetActive(false);
        return effect;
    }

    protected override void Frame()
    {
        if (!mbArrowPrompShow || mArrowIns.Alive() is not { } arrow)
            return;
        if (mType == ArrowTargetType.Transform && mTargetTrans.Alive() is { } followed)
            mTargetPoint = followed.position;
        if (arrow.activeSelf)
        {
            arrow.transform.LookAt(mTargetPoint);
            arrow.transform.localEulerAngles = new(0, arrow.transform.localEulerAngles.Y + 180, 0);
        }
        if (mfCurDaley > 0)
        {
            mfCurDaley -= Clock.Delta;
            return;
        }
        mfCurDaley = LookSeconds;
        var isThere = Vector3.Distance(transform.position, mTargetPoint) < mfMinDis;
        arrow.SetActive(!isThere);
        mTargetEff.Alive()?.SetActive(!isThere);
        mTargetEffEnd.Alive()?.SetActive(isThere);
    }

    protected override void Destroyed()
    {
        Destroy(mArrowIns);
        mTargetTrans = null;
    }
}
