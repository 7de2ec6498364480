namespace Vela.Client;

public partial class CRoleObject // the mount that it raises
{
    [Growth(StrongerPanel.ActivityType.Ride)] static int MountGrowth(CRoleObject role) => role.GetElementByType(ElementType.RIDE_ELEMENT) is { } mount ? mount.ElementLevel + 12 * (mount.ElementStep - 1) : 0;

    /// <summary>It has learned to ride, and gets its first one.</summary>
    partial void FirstShowMount()
    {
        BindPropManager.BindProp(this, "SelectRide", OnMountAdd, FirstCall: true);
        WearFirst(ElementType.RIDE_ELEMENT, MessageHandler.OnElementChangeForm);
    }

    /// <summary>Its mount is there: once, the player sees it from near.</summary>
    public void OnMountAdd(IGameSceneObject? sceneObj)
    {
        if (ReadInt("SelectRide") is not (> 0 and var mount))
            return;
        BindPropManager.UnBindProp(this, "SelectRide", OnMountAdd);
        OpenServantCommonShow(mount, GetElementByType(ElementType.RIDE_ELEMENT));
    }
}
