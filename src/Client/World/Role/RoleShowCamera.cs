/*
 * Stages a close look at the role and undoes it again. StartRoleShow hides the main panel's active
 * children, binds OnEquipChange to the worn parts, switches off the first person control and moves
 * the camera's rig towards the role. EndRoleShow, called directly or by the timer, reverses this
 * and runs the callback. Both work on one shared instance, which holds the hidden parts and the
 * callback between the two calls.
 */
using static Vela.Client.DAnimatorControl;

namespace Vela.Client;

/// <summary>Looks at the role from before it, as when it has something new to wear. The interface and the crowd are away meanwhile.</summary>
public sealed class RoleShowCamera
{
    public const string ROLESHOWCAMERATIMEKEY = "RoleShowCameraTimeKey";

    const float EyeHeight = 1.5f, Far = 5, Near = 2.5f;
    const int Shine = 34034;

    static readonly string[] Worn = ["Weapon", "Cloth", "Wing"];
    static RoleShowCamera? _instance;

    /// <summary>What showed before.</summary>
    readonly List<SceneObject> _hidden = [];
    Action? _callback;

    public static RoleShowCamera GetInstance() => _instance ??= new();

    /// <param name="delay">Seconds until it ends; 0 until <see cref="EndRoleShow"/>.</param>
    /// <param name="tweenTime">Seconds in which the camera comes near.</param>
    public void StartRoleShow(float delay, float tweenTime, Action? callback)
    {
        // A timer left from an earlier start would otherwise end this show too soon.
        TimerManager.Destroy(ROLESHOWCAMERATIMEKEY);
        if (ObjectManager.mRole is not { } role)
            return;
        // A start without a callback keeps the one still waiting.
        _callback = callback ?? _callback;
        role.UseHangUp(CRoleObject.HangUpType.Stop);
        HideInterface();
        foreach (var part in Worn)
            BindPropManager.BindProp(role, part, OnEquipChange);
        if (delay > 0)
            TimerManager.AddTimerRepeat(ROLESHOWCAMERATIMEKEY, delay, _ => EndRoleShow());
        role.mRoleControl.Alive()?.AbleFirstCameraControl(false);
        // Without a rig only the camera's move and mask are skipped; the timer and the hidden
        // interface still need EndRoleShow.
        if (Camera.Main is not { } camera || camera.transform.parent.Alive() is not { } rig)
            return;
        var focus = role.Position + Vector3.UnitY * EyeHeight;
        rig.position = focus + role.Forward * Far;
        rig.LookAt(focus);
        // The rig closes in from 5 to 2.5 along the line it already looks down, so its rotation
        // stays right.
        rig.MoveTo(focus + role.Forward * Near, tweenTime);
        camera.cullingMask = GameLayer.GetOverPanelMask(camera.cullingMask, true);
    }

    public void EndRoleShow()
    {
        TimerManager.Destroy(ROLESHOWCAMERATIMEKEY);
        if (ObjectManager.mRole is { } role)
        {
            role.mRoleControl.Alive()?.AbleFirstCameraControl(true);
            role.OnWeaponState(false);
            foreach (var part in Worn)
                BindPropManager.UnBindProp(role, part, OnEquipChange);
        }
        if (Camera.Main is { } camera)
            camera.cullingMask = GameLayer.GetOverPanelMask(camera.cullingMask, false);
        var callback = _callback;
        // Cleared before the call, so that a callback which starts another show can leave its own
        // here.
        _callback = null;
        callback?.Invoke();
        ShowInterface();
    }

    void HideInterface()
    {
        if (UIManager.GetPanelScript<PlayerMainPanel>()?.transform is not { } main)
            return;
        // Only active children are noted, so those hidden before the show stay hidden after it.
        for (var i = 0; i < main.childCount; i++)
            if (main.GetChild(i).sceneObject is { activeSelf: true } part)
            {
                part.SetActive(false);
                _hidden.Add(part);
            }
    }

    void ShowInterface()
    {
        foreach (var part in _hidden)
            part.Alive()?.SetActive(true);
        _hidden.Clear();
    }

    public void OnEquipChange(Core.IGameSceneObject? changed)
    {
        if (ObjectManager.mRole is not { } role)
            return;
        role.OnWeaponState(true);
        Instance.Get<DAnimatorControl>()?.PlayAgent(role.mFBX, CustomState.Attack1, AnimDefine.AC_IDLE_FIGHT);
        SystemText.ShowEffectByID(Shine, 0, 0);
    }
}
