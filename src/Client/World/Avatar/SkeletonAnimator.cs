namespace Vela.Client;

/// <summary>A bone of a skeleton that is posed here and not by the engine.</summary>
public sealed class SkeletonJoint
{
    /// <summary>-1 for none.</summary>
    public int parentIndex = -1;
    /// <summary>From the figure to the bone as it was when the skin was put on: 4 by 4, column by column.</summary>
    public float[] inverseBindPose = [1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1];
}

public sealed class Skeleton
{
    public List<SkeletonJoint> joints { get; } = [];

    public int numJoints() => joints.Count;
    public void Dispose() => joints.Clear();
}

/// <summary>Where a bone is, seen from the figure.</summary>
public sealed class JointPose
{
    public Quaternion rotation = Quaternion.Identity;
    public Vector3 translation;

    public void CopyFrom(JointPose pose) => (rotation, translation) = (pose.rotation, pose.translation);
}

public sealed class SkeletonPose
{
    public List<JointPose> jointPoses { get; } = [];
    public int numJointPoses => jointPoses.Count;
}

/// <summary>Turns a pose into what moves the corners of a skin: for each bone three rows of four numbers.</summary>
public sealed class SkeletonAnimator
{
    const int Numbers = 12;

    readonly Skeleton _skeleton;
    readonly SkeletonPose _globalPose = new();
    readonly float[] _globalMatrices;
    bool _globalPropertiesDirty;

    public SkeletonAnimator(Skeleton skeleton)
    {
        _skeleton = skeleton;
        _globalMatrices = new float[skeleton.numJoints() * Numbers];
        for (var i = 0; i < _globalMatrices.Length; i += Numbers)
            _globalMatrices[i] = _globalMatrices[i + 5] = _globalMatrices[i + 10] = 1;
    }

    /// <summary>The pose. What follows from it is fresh when it is asked for.</summary>
    public SkeletonPose globalPose
    {
        get
        {
            if (_globalPropertiesDirty)
                UpdateGlobalProperties();
            return _globalPose;
        }
    }

    public ReadOnlySpan<float> globalMatrices => _globalMatrices;

    public void Pose(IEnumerable<JointPose> joints)
    {
        _globalPose.jointPoses.Clear();
        _globalPose.jointPoses.AddRange(joints);
        _globalPropertiesDirty = true;
    }

    public void UpdateGlobalProperties()
    {
        _globalPropertiesDirty = false;
        for (var i = 0; i < Math.Min(_skeleton.numJoints(), _globalPose.numJointPoses); i++)
        {
            var (q, t, m) = (_globalPose.jointPoses[i].rotation, _globalPose.jointPoses[i].translation, _skeleton.joints[i].inverseBindPose);
            var (xx, yy, zz, ww) = (q.X * q.X, q.Y * q.Y, q.Z * q.Z, q.W * q.W);
            Write(i, 0, new(xx - yy - zz + ww, 2 * (q.X * q.Y - q.Z * q.W), 2 * (q.X * q.Z + q.Y * q.W)), t.X, m);
            Write(i, 1, new(2 * (q.X * q.Y + q.Z * q.W), -xx + yy - zz + ww, 2 * (q.Y * q.Z - q.X * q.W)), t.Y, m);
            Write(i, 2, new(2 * (q.X * q.Z - q.Y * q.W), 2 * (q.Y * q.Z + q.X * q.W), -xx - yy + zz + ww), t.Z, m);
        }
    }

    void Write(int joint, int row, Vector3 rotation, float move, float[] bind)
    {
        var at = joint * Numbers + row * 4;
        for (var column = 0; column < 4; column++)
            _globalMatrices[at + column] = Vector3.Dot(rotation, new(bind.AsSpan(column * 4, 3))) + (column == 3 ? move : 0);
    }
}
