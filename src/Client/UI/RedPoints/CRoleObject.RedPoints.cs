/*
 * Starts the badge tree a little after the role's coming, stops it at its going, and passes on the
 * frame driver's calls.
 */
using Vela.RedPoint;

namespace Vela.Client;

public partial class CRoleObject // badges show what there is for it
{
    const int FramesUntilBadges = 2;

    partial void OnInitRedPoint() => AsyncTrigger.CreateFrameTrigger(FramesUntilBadges, _ =>
    {
        // Init reads the current role itself, so a role replaced during the wait must not start
        // it.
        if (ObjectManager.mRole == this && IsRoleReady)
            Instance.Get<RedPointControl>()!.Init();
    });

    partial void RemoveRedPoints() => Instance.Get<RedPointControl>()!.UnInit();
}

public sealed partial class FrameDriver
{
    partial void UpdateRedPoints() => Instance.Get<RedPointControl>()!.Action();
    partial void ClearRedPoints() => RedPointControl.ClearBlockBox();
}
