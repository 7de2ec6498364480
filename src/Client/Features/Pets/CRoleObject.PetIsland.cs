namespace Vela.Client;

public partial class CRoleObject // cubs that wait on the shore for this role alone
{
    const int TooYoung = 130018;

    /// <summary>Where the role notices a cub, by the cub's ident.</summary>
    static readonly Dictionary<string, CheckPos> islandPosDic = [];

    /// <summary>From now on the role can catch it when it is near.</summary>
    /// <param name="limitLv">The level that this takes.</param>
    public void AddIslandChecks(Vector3 position, ObjectID objectId, int limitLv)
    {
        if (GameSceneManager.sceneID != GameConfigManager.GetIntVal("IslandSceneId"))
            return;
        var id = objectId.ToString();
        if (islandPosDic.Remove(id, out var before)) // left from another visit
            CheckPosManager.Remove(before);
        islandPosDic[id] = new(OnGround(position), OnIslandGather, GameConfigManager.GetFloatVal("IslandDistance"), [objectId, limitLv]);
        CheckPosManager.Add(islandPosDic[id]);
    }

    public void RemoveIslandCheck(string petId)
    {
        if (!islandPosDic.Remove(petId, out var check))
            return;
        CheckPosManager.Remove(check);
        if (check.isEnter)
            WithdrawCatch();
    }

    /// <summary>The button goes, unless another cub is as near.</summary>
    void WithdrawCatch()
    {
        if (islandPosDic.Values.FirstOrDefault(static check => check.isEnter) is { } other)
            OnIslandGather(other);
        else
            mPlayerMainPanel.Alive()?.HideBtn(PlayerMainPanel.NpcBtnKey_IslandKey, false);
    }

    public void OnIslandGather(CheckPos check)
    {
        if (mPlayerMainPanel.Alive() is not { } main)
            return;
        if (check.isEnter)
            main.ShowInteractiveBtn(PlayerMainPanel.NpcBtnKey_IslandKey, false, StartIslandGather, [GameConfigManager.GetIntVal("IslandGatherTime"), check]);
        else
            WithdrawCatch();
    }

    public void StartIslandGather(Args? args)
    {
        if (mPlayerMainPanel.Alive() is not { } main || args is not [int seconds, CheckPos { objects: [_, int limitLevel] } check])
            return;
        if (mLevel < limitLevel)
            SystemText.ShowNoneSystemText(TooYoung, null);
        else if (HaveEnoughItem(GameConfigManager.GetIntVal("IslandItemId").ToString(), 1, jumpTo: true, () => StartIslandSlider(main, seconds, check)))
            StartIslandSlider(main, seconds, check);
    }

    /// <summary>The role kneels down and holds out its hand, until the cub comes or something comes between.</summary>
    public void StartIslandSlider(PlayerMainPanel panel, int time, CheckPos check)
    {
        StopMove();
        if (!panel.StartSlider(PlayerMainPanel.NpcBtnKey_IslandKey, time, OnIslandGatherFinished, [check]))
            return;
        UseHangUp(HangUpType.Stop);
        mDynamicUnit?.LookAt(check.targetPos);
        FlyOff(Kneel);
        DownMount(Kneel);
        Kneel();
    }

    public void OnIslandGatherFinished(Args? args)
    {
        if (args is [CheckPos { objects: [ObjectID cub, ..] }])
            MessageHandler.OnLogicCatchPet(cub);
    }
}

public partial class CNpcObject // cubs, and pets of the role
{
    [NpcScript("PetBabyNpc")]
    Action? WaitForMaster(NpcTpl info)
    {
        OfferToMaster(info);
        return () => ObjectManager.mRole?.RemoveIslandCheck(mstrIdent);
    }

    /// <summary>Also when it has another master, or that one another name.</summary>
    void OfferToMaster(NpcTpl info)
    {
        if (ObjectManager.mRole is not { } role || !bIslandPet(this))
            return;
        role.RemoveIslandCheck(mstrIdent);
        if (masterName.Length > 0 && masterName == role.Name && mDataObject is { } data)
            role.AddIslandChecks(Position, data.GetObjId(), info.Level);
    }

    [NpcScript("ServantNpc")]
    Action? FollowMaster(NpcTpl info) => () =>
    {
        if (ObjectManager.mPet == this)
            ObjectManager.mPet = null;
    };
}
