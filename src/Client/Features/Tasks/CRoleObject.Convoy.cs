/*
 * Keeps the convoy's last known place and walks the role to it. A server message either gives the
 * place or withdraws it, and OnLocationReceive then swaps what a tap on the task does: walk to the
 * convoy, or do the task the usual way. haveReceiveconvoyLocation tells OnConvoyPathFinding which
 * of the two applies, and followConvoy is set while the role is on its way.
 */
namespace Vela.Client;

public partial class CRoleObject // the convoy that it goes with: the server says where that is
{
    const float NearConvoy = 4, BesideConvoy = 1.5f;

    public Vector3 convoyLocation { get; private set; }

    /// <summary>Gets the place.</summary>
    public UserDelegate OnLocationReceiveSecret { get; } = new();

    public void RegistOnSecretLocation(UserDelegate.OnCallBack callback) => OnLocationReceiveSecret.AppendCalls(callback);
    public void UnRegistOnSecretLocation(UserDelegate.OnCallBack callback) => OnLocationReceiveSecret.RemoveCalls(callback);

    internal void OnLocationReceive(int nid, ValueList args, object? text)
    {
        const int known = 0, withdrawn = 1;
        // The first value is the kind. A known place is followed by x, z and the task, a withdrawn
        // one by the task alone.
        switch (args.GetInt32(0, 0))
        {
            case known:
                var (x, z) = (args.GetFloat(1, 0), args.GetFloat(2, 0));
                haveReceiveconvoyLocation = true;
                // The message has no height, so the ground's is sampled; without a scene it is 0.
                // The place has to be stored before the walk below reads it.
                convoyLocation = new(x, GameSceneManager.scene?.SampleHeight(new(x, 0, z), interpolation: true) ?? 0, z);
                if (x != 0 && z != 0)
                    OnLocationReceiveSecret.ExecuteCalls([convoyLocation]);
                if (ChangeTaskClick(args.GetInt32(3, 0), OnFindConvoyNPCClick) && mPlayerMainPanel.Alive() is not { bInCatch: true }) // who is about to leave the scene has chosen to
                    OnFindConvoyNPCClick();
                break;
            case withdrawn:
                haveReceiveconvoyLocation = followConvoy = false; // there is nothing left to walk beside: it may ride and fly again
                UseHangUp(HangUpType.Stop);
                var task = args.GetInt32(1, 0);
                ChangeTaskClick(task, () => RevertTaskPathfind(task));
                break;
        }
    }

    /// <summary>
    /// False, with the button left alone, for task 0, without a main screen, or when the role
    /// doesn't have the task.
    /// </summary>
    bool ChangeTaskClick(int task, Action action)
    {
        if (task == 0 || mPlayerMainPanel.Alive() is not { } main || !taskRecordData.HasKey(task))
            return false;
        main.ChasngeTaskBtnAction(task, action);
        return true;
    }

    public void RevertTaskPathfind(int _taskID)
    {
        // The place was marked unknown before this, so a convoy task leads to its own target
        // again.
        if (GetTaskTpl<CTaskTpl>(_taskID) is not null)
            DoTask(_taskID, bAutoDoMain: false);
    }

    public void OnFindConvoyNPCClick()
    {
        followConvoy = true;
        UseHangUp(HangUpType.Stop);
        DownMount(null);
        FlyOff(null);
        // On arrival the role begins to fight and no longer counts as following.
        AutoMove(GameSceneManager.sceneID.ToString(), convoyLocation.X, convoyLocation.Y, convoyLocation.Z, NearConvoy, () =>
        {
            ForceHangUp();
            followConvoy = false;
        }, BesideConvoy, AutoMoveMode.PLANE);
    }

    /// <summary>As a listener: it begins to fight by itself.</summary>
    public void HangUpCallBack(Args? args) => ForceHangUp();
}

public static partial class MessageHandler
{
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_LOCATION_CONVOY)]
    static void OnLocationReceive(int nid, ValueList args, object? text) => ObjectManager.mRole?.OnLocationReceive(nid, args, text);
}
