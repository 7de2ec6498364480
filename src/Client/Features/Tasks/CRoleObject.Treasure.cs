/*
 * Keeps the id of the treasure the role is looking for and lets the task list of the main panel
 * follow it. A change of the property reaches OnPropTreasureTaskIDChange, which stores the id that
 * GoToTreasure later uses to find the way. MessageHandler tells the server that the digging is
 * over and shows the reward it answers with.
 */
namespace Vela.Client;

public partial class CRoleObject // the treasure that it looks for
{
    int curTreasureID;

    /// <summary>A row of <see cref="TreasureTaskData"/>; 0 for none.</summary>
    public int CurTreasureID => curTreasureID;

    /// <summary>A link to where the cross on its map is.</summary>
    [Link("HuntTreasure")]
    static void GoToTreasure(int param)
    {
        const float near = 4, beside = 1;
        if (TreasureTaskData.GetTpl(ObjectManager.mRole!.curTreasureID) is { } treasure)
            ObjectManager.mRole.AutoMove(treasure.TargetPosition, near, null, beside, AutoMoveMode.PLANE);
        else
            SystemText.ShowNoneSystemText("EventNoMap", 2);
    }

    partial void OnPropTreasureTaskIDChange(string name)
    {
        var before = curTreasureID;
        // Cleared first, so that a missing data object or a query that writes nothing counts as no
        // treasure.
        curTreasureID = 0;
        mDataObject?.QueryPropInt(name, ref curTreasureID);
        // The new id is already stored here, even when there is no panel to tell.
        if (curTreasureID == before || mPlayerMainPanel.Alive() is not { } main)
            return;
        // The old entry goes before the new one comes: from 5 to 7, 5 is completed and then 7
        // added.
        if (before != 0)
            main.OnTaskComplete(SpecialTaskType.Treasure, before);
        if (curTreasureID != 0)
            main.OnTaskAdd(SpecialTaskType.Treasure, curTreasureID, bFrist: false);
    }
}

public static partial class MessageHandler // treasures
{
    /// <summary>The role has dug it out.</summary>
    public static bool OnLogicTreasureCollect(int id) =>
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_HUNT_TREASURE, [(int)CS_TreasureSubMsgID.CS_HUNT_TREASURE_COLLECT_FINISH, id]);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_HUNT_TREASURE)]
    static void OnMsgTreasureCallback(int id, ValueList args, object? context)
    {
        // The second value is the reward; at 0 no panel opens.
        if (args.GetInt32(0, 0) == (int)SC_TreasureSubMsgID.SC_HUNT_TREASURE_COLLECT_FINISH && args.GetInt32(1, 0) is not 0 and var reward)
            RewardPanel.ShowAward(bTask: false, "", reward, radio: 1);
    }
}
