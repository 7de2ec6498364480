/*
 * Plays the role's part in a single instance: the server's messages open the fight view, end it,
 * or pay out a sweep. OnMsgStartInstanceZone stores the seconds and hands them with the type to
 * ShowVault, which picks tab, clock and way out by the scene mode. For a boss, ShowBossTime draws
 * the clock again when the fight record changes, until oriShowTab no longer names the boss tab.
 * OnMsgEndInstanceZone resets that tab and stops the automatic fighting that the start set off.
 */
using static Vela.Client.SoundControl;

namespace Vela.Client;

public partial class CRoleObject // in a vault of its own
{
    /// <summary>Seconds that it has there.</summary>
    public int timeCooldown_Instance { get; private set; }

    public void OnMsgStartInstanceZone(ValueList args, int index)
    {
        (timeCooldown_Instance, var type) = (args.GetInt32(index, 0), args.GetInt32(index + 1, 0));
        if (mPlayerMainPanel.Alive() is { } main)
        {
            main.OnEnterTeamSecret();
            main.ShowVault(type, timeCooldown_Instance);
        }
        DelayToHangUp();
    }

    /// <summary>Seconds until then.</summary>
    public static float GetLastTime(float end) => end - UtilTools.GetTotleSeconds();

    public void OnMsgEndInstanceZone(ValueList args, int index)
    {
        var (result, time, type) = (args.GetInt32(index, 0), (int)args.GetInt64(index + 1, 0), args.GetInt32(index + 2, 0));
        // A daily task gets no reward panel and no sound, just the quit flag with its 5 seconds.
        if (type == (int)SingleCoppyType.DailyTaskCoppy)
            mPlayerMainPanel.Alive()?.ShowQuitFlag(SecondsToSeeTheEnd);
        else
        {
            UIManager.CreatePanel<InstanceZoneRewardPanel>(true, [new InstanceZoneRewardPanelParam { isWin = result, time = time, insType = type }]);
            PlaySpecAudio(SoundKind.InstanceZone, [job % 10, sex, result]);
            mPlayerMainPanel.Alive()?.CloseSpecialTab(PlayerMainPanel.SpecialTab.InstanceUIPanel);
            SystemText.DestroyNoneInfos();
        }
        // ShowBossTime still follows the fight record; NULL here makes it return instead of
        // starting the clock again after the end.
        if (mPlayerMainPanel.Alive() is { } main)
            main.oriShowTab = PlayerMainPanel.SpecialTab.NULL;
        UseHangUp(HangUpType.Stop);
    }

    public void OnMsgSweepInstanceZone(ValueList args, int index)
    {
        // The message gives the number of values, not of things: 6 values make 3 rows, each an
        // item and then its count.
        const int valuesOfThing = 2;
        var reader = new ValueReader(args, index + 1);
        RewardPanel.ShowAward(false, "", reader.Rows(reader.Int() / valuesOfThing, static row =>
        {
            var (item, count) = (row.Text(), row.Int());
            return new PackDataViewBaseItem { itemInfo = UtilsItem.GetItemInfo(item, count), stackNumber = count };
        }));
    }
}

public partial class PlayerMainPanel // in a vault
{
    /// <param name="type">A <see cref="SingleCoppyType"/>.</param>
    /// <param name="seconds">How long a fight against an own boss or an old path may take; the others show only the way out.</param>
    internal void ShowVault(int type, int seconds)
    {
        switch (GameSceneManager.GetSceneMode())
        {
            case SceneMode.SingleGold or SceneMode.SingleServant or SceneMode.SingleStarsPalace:
                OpenSpecialTab(oriShowTab = SpecialTab.InstanceUIPanel, [type]);
                ShowTimeDownPart(0, static () => CRoleObject.AskToLeave(static () =>
                {
                    SystemText.DestroyNoneInfos();
                    MessageHandler.OnRequestLeaveInstanceZone();
                }));
                break;
            case SceneMode.SingleBoss:
                OpenSpecialTab(oriShowTab = SpecialTab.SingleBossSubPanel, [type]);
                ShowBossTime(type, seconds);
                Role?.singleCoppyFightRecordData.Follow(() => ShowBossTime(type, seconds)); // when it began may be told later
                break;
            // Tried after the modes above, so a scene with one of those never counts as an old
            // path; if nothing fits, no tab opens.
            case var _ when Role?.GetDataBySceneID(GameSceneManager.sceneID) is not null: // an old path
                OpenSpecialTab(oriShowTab = SpecialTab.InstanceUIPanel, [type]);
                ShowTimeDownPart(seconds, static () => CRoleObject.AskToLeave(static () => MessageHandler.OnLogicRequestSecretQuit()));
                break;
        }
    }

    void ShowBossTime(int type, int seconds)
    {
        if (oriShowTab != SpecialTab.SingleBossSubPanel) // it is over
            return;
        // Without a record the clock starts from now with the full time. With begin 1000, 300
        // seconds and the time 1100, 200 remain.
        var begin = Role?.singleCoppyFightRecordData.GetItem(type)?.beginTime ?? UtilTools.GetTotleSeconds();
        // As a float the second of the day is exact; that since 1970 isn't.
        ShowTimeDownPart(seconds, static () => CRoleObject.AskToLeave(MessageHandler.OnRequestLeaveInstanceZone), whole => begin + (long)whole - UtilTools.GetTotleSeconds());
    }
}
