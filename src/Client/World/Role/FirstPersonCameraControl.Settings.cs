/*
 * Fills the camera's limits, speeds and damping from CameraConfigData, one row for each id, and
 * the point it looks at from the role's mount or job. The initial values of the fields serve as
 * defaults, since a missing row leaves its setting unchanged.
 */
using System.Globalization;

namespace Vela.Client;

public partial class FirstPersonCameraControl // what the table CameraConfig says about it
{
    float scaleSpeed = 50, rotateSpeed = 50, tiltSpeed = 50, minTilt, maxTilt = 80;
    /// <summary>
    /// Degrees a drag may lean from upright or level and still turn one axis only: 1 across and 10
    /// up leans 5.7, so just the tilt changes.
    /// </summary>
    float _tiltJudgeAngle = 15, _rotateJudgeAngle = 15;
    float _disDamp = .3f, _autoRotDamp = .3f, _autoTiltDamp = .15f, _manualRotDamp = .3f, _manualTiltDamp = .15f;
    float _freeTilt = 60, _qingFreeDis = 10;
    const float qingFreeTilt = 60, avoidSpeed = 10;

    public float minDis { get; private set; } = 5;
    public float maxDis { get; private set; } = 26;

    void ReadSettings()
    {
        Read("FreeTilt", ref _freeTilt);
        minDis = Read("MinDistance", minDis);
        // Never below minDis, which must be read first: Math.Clamp throws when its bounds are
        // reversed.
        maxDis = Math.Max(minDis, Read("MaxDistance", maxDis));
        Read("ScaleSpeed", ref scaleSpeed);
        Read("MinTilt", ref minTilt);
        maxTilt = Math.Max(minTilt, Read("MaxTilt", maxTilt));
        Read("TiltSpeed", ref tiltSpeed);
        Read("RotateSpeed", ref rotateSpeed);
        Read("QingFreeDis", ref _qingFreeDis);
        Read("TiltJudgeAngle", ref _tiltJudgeAngle);
        Read("RotateJudgeAngle", ref _rotateJudgeAngle);
        Read("DisDamp", ref _disDamp);
        Read("AutoRotDamp", ref _autoRotDamp);
        Read("AutoTiltDamp", ref _autoTiltDamp);
        Read("ManualRotDamp", ref _manualRotDamp);
        Read("ManualTiltDamp", ref _manualTiltDamp);
    }

    static void Read(string id, ref float setting) => setting = Read(id, setting);
    /// <summary>
    /// Only a missing row keeps the default; one whose text isn't a number gives 0.
    /// </summary>
    static float Read(string id, float missing) => CameraConfigData.GetTpl(id) is { } row ? Number(row.sValue) : missing;
    static float Number(string text) => float.TryParse(text, CultureInfo.InvariantCulture, out var value) ? value : 0;

    /// <summary>Each job and each mount is looked at in a height of its own.</summary>
    void ReadFocus()
    {
        if (ObjectManager.mRole is { IsOnMount: true } rider && MountConfigData.GetTpl(rider.mountId) is { } mount)
            _targetOffset = UtilTools.ParseVector3(mount.sOffsetVec);
        else if (CameraConfigData.GetTpl("TargetOffset") is { } row && ObjectManager.mRole is { } role
            && row.sValue.Split(',') is var heights && role.job > 0 && role.job <= heights.Length)
            _targetOffset = new(0, Number(heights[role.job - 1]), 0);
    }
}
