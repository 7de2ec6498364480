/*
 * Drives the part of the main screen that guides a role through a vault or a path of rooms. OnOpen
 * builds an InstanceInfo from the zone's template or, where the type has none, from the room that
 * the role has reached. Begin then makes a line for each kind of foe and sends the role walking
 * after a short delay. Changes in the kill records refresh the numbers, and a change of Action may
 * bring the next room, which goes through Begin again. OnLeave undoes the timers, the lines and
 * the vault mode of SystemText.
 */
namespace Vela.Client;

/// <summary>What the main screen tells in a vault, on an old path or in a daily zone: who is left to beat, and the way to them. Opened with a <see cref="SingleCoppyType"/>.</summary>
public sealed class InstanceUIPanel : SubPanelLogic
{
    const string WalkTimer = nameof(InstanceUIPanel), ClockTimer = "VaultClock";
    /// <summary>Fighting by itself begins at once, and would end the walk.</summary>
    const float SecondsToWalk = 2;
    const float Near = 4, BesideOthers = 1.5f;

    readonly Dictionary<string, int> dicNpcCount = [];
    readonly Dictionary<string, Text> dicNpcCountText = [];
    int InsType;
    InstanceInfo? info;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("btn_Target"), WalkToTarget, ButtonAniType.none);
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        // Without a number the former type stays.
        if (args is [int type, ..])
            InsType = type;
        // A zone without a ratio counts as 1, and with neither zone nor room an empty info keeps
        // the rest of the code working: no lines, no tips, no clock.
        info = Zone is not { } zone ? SecretRoom() ?? new() : new() { NpcNum = zone.sNpcCount, TargetPos = zone.NpcPos, Tips1 = zone.Tips1, Tips2 = zone.Tips2, Ratio = zone.Ratio == 0 ? 1 : zone.Ratio, InstanceTime = zone.FightTime };
        Write("TxtTitle", GetString(GameSceneManager.sceneID, StringType.SceneName));
        ShowTip("TxtTips1", info.Tips1);
        ShowTip("TxtTips2", info.Tips2);
        UtilTools.WhenTimeIsKnown(ShowClock);
        Follow(() => UtilTools.WhenTimeIsKnown(ShowClock), Role?.singleCoppyFightRecordData); // when it began may be told later
        SystemText.GetInGoldCopy(true);
        Follow(RefreshLines, Role?.singleCoppyKillRecordData);
        Follow(GoToNextRoom, Role?.ChangesOf("Action"));
        Begin(isNext: false);
    }

    SingleZoneTpl? Zone => (SingleCoppyType)InsType switch
    {
        SingleCoppyType.CopperCoppy => GoldCoppyConfigData.GetTpl(1),
        SingleCoppyType.BeautyCoppy => BeautyCoppyConfigData.GetTpl(1),
        SingleCoppyType.StarsPalace => StarsCoppyConfigData.GetTpl(1),
        _ => null,
    };

    /// <summary>Old paths have theirs beside the way out.</summary>
    void ShowClock(Args? args)
    {
        // Taken off the list first, so that later corrections of the time do not start the clock
        // again.
        UtilTools.CorrectionTime.RemoveCalls(ShowClock);
        var clock = Child<Text>("TxtTime");
        // Begun at 1000 with 300 seconds to fight, at 1120 there are 180 left. Without a limit or
        // a record of the fight it is 0 and the text stays blank.
        var left = info?.InstanceTime > 0 && Role?.singleCoppyFightRecordData.GetItem(InsType) is { } fight ? (int)(fight.beginTime + info.InstanceTime - UtilTools.GetTotleSeconds()) : 0;
        clock.text = left > 0 ? UtilTools.ConvertSecsToMinute(left) : "";
        TimerManager.CountDown(ClockTimer, left, seconds => clock.text = UtilTools.ConvertSecsToMinute(seconds));
    }

    /// <param name="isNext">Whoever fights with his own hands until then finds that room, too.</param>
    void Begin(bool isNext)
    {
        // The lines are fresh copies of a template, so they need RefreshLines at once to get their
        // text.
        MakeLines(info!.NpcNum);
        RefreshLines();
        TimerManager.AddDelayTimer(WalkTimer, SecondsToWalk, _ =>
        {
            // Checked when the delay ends, not when it starts. The first room is always walked to;
            // a later one only if the role fights or moves by itself at that moment.
            if (!isNext || Role is { HangUp: true } or { InAIMove: true })
                WalkToTarget();
        });
    }

    /// <summary>The room that the role has reached on a path, or the only one.</summary>
    static InstanceInfo? SecretRoom()
    {
        if (Role is not { } role || role.GetDataBySceneID(GameSceneManager.sceneID) is not { } path
            || TemplateManager.GetTemplateData<SecretPassData>()?.FindRoom(GameSceneManager.sceneID, role.ReadInt("Action")) is not { } room)
            return null;
        var way = new SecretPassJITData(room).arrowCricle;
        // The last point of the way is where the foes are; without one Place stays null. The time
        // limit belongs to the whole path, so the clock is not started anew for each room.
        return new() { NpcNum = room.NpcID, InstanceTime = path.LimitTime, Tips1 = UtilTools.IntParse(room.SecretGuideID), Place = way is [.., var end] ? end.pos : null };
    }

    void GoToNextRoom()
    {
        // Action can change without a new room being reached. The same foes as before mean the
        // same room, and then neither the lines nor the walk may start over.
        if (Zone is not null || SecretRoom() is not { } room || room.NpcNum == info?.NpcNum)
            return;
        info = room;
        ShowTip("TxtTips1", info.Tips1);
        Begin(isNext: true);
    }

    void ShowTip(string child, int tip)
    {
        var text = Child<Text>(child);
        text.sceneObject.SetActive(tip >= 1);
        if (tip >= 1)
            text.text = GetString(tip, StringType.SingleZoneTip);
    }

    void MakeLines(string npcs)
    {
        ClearLines();
        var template = Child("TxtContent");
        foreach (var part in npcs.Split(',', StringSplitOptions.RemoveEmptyEntries))
        {
            // "12:3,15:1" makes two lines; a part that is not exactly a pair is passed over.
            if (part.Split(':') is not [var npc, var count])
                continue;
            var line = EngineObject.Copy(template);
            line.SetActive(true);
            line.transform.AttachTo(Child("Content").transform);
            dicNpcCount[npc] = UtilTools.IntParse(count);
            dicNpcCountText[npc] = line.Get<Text>()!;
        }
    }

    void RefreshLines()
    {
        // Five wanted and two beaten leaves 3; a foe without a record counts as not beaten yet.
        // MakeLines fills both dictionaries together, so each key has its text.
        foreach (var (npc, count) in dicNpcCount)
            dicNpcCountText[npc].text = Local("733", GetString(npc, StringType.NpcName), count - (Role?.singleCoppyKillRecordData.GetItem(npc)?.killNum ?? 0));
    }

    /// <summary>The role goes there and fights.</summary>
    void WalkToTarget()
    {
        // A room's own place comes before the table of positions. It is flat, so its Y goes in as
        // the third coordinate and the height is 0.
        if (info?.Place is { } room)
            Role?.AutoMove(GameSceneManager.sceneID.ToString(), room.X, 0, room.Y, Near, CRoleObject.ForceHangUp, BesideOthers, CRoleObject.AutoMoveMode.PLANE);
        else if (info is not null && TargetPositionData.GetTpl(info.TargetPos) is { } place)
            Role?.AutoMove(place.SceneID.ToString(), place.PosX, place.PosY, place.PosZ, Near, CRoleObject.ForceHangUp, BesideOthers, CRoleObject.AutoMoveMode.PLANE);
    }

    protected override void OnLeave()
    {
        // Both timers end before the lines and info go, as their callbacks work on them.
        TimerManager.Destroy(WalkTimer);
        TimerManager.Destroy(ClockTimer);
        UtilTools.CorrectionTime.RemoveCalls(ShowClock);
        ClearLines();
        info = null;
        if (Role is null)
            return;
        SystemText.GetInGoldCopy(false);
        UIManager.GetPanelScript<PlayerMainPanel>()?.HideTimeDown();
    }

    void ClearLines()
    {
        // The copies are destroyed while the dictionary still holds them; once cleared, nothing
        // here could reach them.
        foreach (var line in dicNpcCountText.Values)
            EngineObject.Destroy(line.sceneObject);
        dicNpcCount.Clear();
        dicNpcCountText.Clear();
    }
}
