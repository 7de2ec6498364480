/*
 * Shows the running figures of a raid on the main screen: kills, experience learned, and the
 * bonuses from courage, guard, items and team. OnOpen ties Draw to the properties and tables it
 * reads and the kill line to the adventure's progress, then fills in both once. Draw also keeps
 * CurExpNum and sets the tips on two buttons of PlayerMainPanel. Read and ItemRate answer 0
 * without a role, and the courage offer and the prompt that sells it use them too.
 */
using static Vela.Client.PlayerMainPanel;

namespace Vela.Client;

/// <summary>On the main screen during a raid: how many are beaten, what the role has learned, and what makes it more.</summary>
public sealed class ExpRaidPanel : SubPanelLogic
{
    const string Learned = "LevelExp";
    const int WithTeam = 1, RaidOffer = (int)TeamInstanceType.Team_Exp;

    /// <summary>What the role has learned on this raid; the page with the result shows it.</summary>
    public static long CurExpNum { get; private set; }

    internal static int Read(string property) => Role?.ReadInt(property) ?? 0;

    /// <summary>What a drink or a book adds to all experience, as a share.</summary>
    internal static float ItemRate => Role?.itemKNExpRate ?? 0;

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (Role is not { } role)
            return;
        Follow(Draw, role.ChangesOf(ObjPropDefine.WBEncourage), role.ChangesOf(ObjPropDefine.GuardExpRate), role.ChangesOf("ItemKNExpRate"), role.ChangesOf("TeamInsEntryType"), role.teamInsDropRecordData,
            role.teamMemberRecordData, Instance.Get<GuardBoxDataView>());
        Listeners.Add(role.teamAdventure.Progressed, at => RefreshKillMonster(at.Kills));
        RefreshKillMonster(role.teamAdventure.Kills);
        Draw();
    }

    /// <summary>
    /// Starts the next raid from 0, since Draw by itself only lets the number rise.
    /// </summary>
    protected override void OnLeave() => CurExpNum = 0;

    /// <param name="isMore">Green, and not red.</param>
    void Write(string child, string text, bool isMore) => Write(child, isMore ? LabelTool.GreenString(text) : LabelTool.RedString(text));

    public void RefreshKillMonster(int kills) => Write("KillNumValue", kills.ToString(), kills >= 1);

    void Draw()
    {
        if (Role is not { } role)
            return;
        if (SingleCoppyChallengeRecordData.Find(role.teamInsDropRecordData, Learned) is { } learned)
        {
            // The maximum keeps the result from falling if the row later holds less, while the
            // label shows the row as it is.
            CurExpNum = Math.Max(CurExpNum, learned.itemNum);
            Write("GetExpValue", UtilTools.ConvertNumber(learned.itemNum), learned.itemNum >= 1);
        }
        // Guard is divided as a whole number: 250 gives 2%, and 99 gives 0% in red.
        var (courage, guard, item) = (Read(ObjPropDefine.WBEncourage), Read(ObjPropDefine.GuardExpRate) / 100, ItemRate);
        Write("DpsAddValue", $"{courage * 10}%", courage >= 1);
        Write("GuardAddValue", $"{guard}%", guard >= 1);
        Write("WaterAddValue", $"{100 * item:0.##}%", item > 0);
        // The rate depends on how many members share the scene; without a team entry or a row for
        // that number it is 0.
        var team = Read("TeamInsEntryType") == WithTeam
            ? TemplateManager.GetTemplateData<DropAllcoRateData>()?.GetTemplate(role.teamMemberRecordData.GetSameSceneMemberNum(), allowNull: true)?.AddExpRate ?? 0 : 0;
        Write("TeamAddValue", $"{100 * team:0.##}%", team > 0);
        if (UIManager.GetPanelScript<PlayerMainPanel>() is not { } main)
            return;
        var offer = TemplateManager.GetTemplateData<TeamInsBuyEncourageData>()?.GetTemplate(RaidOffer, allowNull: true);
        // Without an offer row the comparison is false, so only a missing item bonus turns the tip
        // on.
        main.ShowInstanceBtnTip(InstanceBtnType.AddBuff, item == 0 || courage < offer?.MaxBuyNum);
        main.ShowInstanceBtnTip(InstanceBtnType.BuyGuard, Instance.Get<GuardBoxDataView>()?.BeEquipped() != true);
    }
}
