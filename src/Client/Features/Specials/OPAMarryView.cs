/*
 * Shows the wedding race and lets the player take the couple's reward. Opening it draws what is
 * known, then asks the server for the names of the ranked couple, which the data lacks. Each later
 * change of this activity comes through OnOPADataChange, which asks again if the data object is a
 * new one and then redraws. The button and its badge go by the first reward in the data, while the
 * list is sorted by place.
 */
using static Vela.Client.OPARewardState;

namespace Vela.Client;

/// <summary>A race of couples: who is in it, what the places bring, and how the player's own couple stands.</summary>
public sealed class OPAMarryView : OPAViewBase
{
    /// <summary>
    /// Beyond and Unmarried are values of the data's State; MarriagePage goes to the FriendPanel
    /// entry.
    /// </summary>
    const int Beyond = 2, Unmarried = 1, MarriagePage = 3;

    OPAMarryData? Data => OPAManager.GetOPAData<OPAMarryData>(activityID);
    OpActivityDoingRecordItem? Row => Role?.opActivityDoingRecordData.GetItemByID(activityID);

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Btn_Get"), () =>
        {
            // The state is tested first, so that Request.Begin isn't called when there is nothing
            // to take.
            if (First?.RewardState == OPA_REWARD_STATE_EXIST && Request.Begin())
                MessageHandler.OnLogicGetOPAMarryReward((int)OPActivityType.OPACTIVITY_TYPE_RANK_WEDDING, activityID);
        });
        BindButton(Child<Button>("Btn_Explain"), static () => UIManager.CreatePanel<CommonExplanation>(true, ["OPAMarry"]));
    }

    /// <summary>What the player's couple gets, or else the first one.</summary>
    OPAMarryData.ItemInfo? First => Data?.dicItemInfos.Values.FirstOrDefault();

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        BindEntry(Child<Button>("Btn_GO"), "FriendPanel", MarriagePage);
        Child<OPARankList>("RankPart").Open([activityID, Row?.ActivityType ?? 0]);
        Draw();
        AskForNames();
        // Reads as (State is Unmarried) == (there is a partner's name), so it holds when the two
        // contradict each other. State 1 with a name asks anew, and so does any other state
        // without one; state 1 without a name doesn't.
        if (Data is { } data && data.State == Unmarried == Role?.marryName.Length > 0)
            MessageHandler.SendCheckOPAData(activityID, (int)OPActivityType.OPACTIVITY_TYPE_RANK_WEDDING); // it was told before the wedding
    }

    OPAMarryData? _named;

    /// <summary>The data comes without them, also when it comes anew as the race ends.</summary>
    void AskForNames()
    {
        // Remembered before asking, so that a change to the same object doesn't ask once more.
        _named = Data;
        MessageHandler.OnLogicRequestMyRank((int)OPActivityType.OPACTIVITY_TYPE_RANK_WEDDING, activityID);
    }

    protected override void OnOPADataChange(Args? args)
    {
        if (args is not [int id, ..] || id != activityID)
            return;
        // Only a change that carries a text as its second value ends the request; others just
        // redraw.
        if (args is [_, string])
            Request.End();
        if (Data != _named)
            AskForNames();
        DrawSoon(Draw);
    }

    void Draw()
    {
        if (Data is not { } data)
            return;
        Write("Tex_Introduce", data.ActivityDesc);
        SetActivityTimeDown(data);
        Write("Text_RewardTip", Local("824", data.GetLastIndex()));
        // An unknown wedding type is allowed: the text stays empty and the reward number becomes
        // 0.
        var wedding = TemplateManager.GetTemplateData<MarryBrideData>()?.GetTemplate(data.WeddingType, allowNull: true);
        Write("Text_Wedding", wedding is null ? "" : Local(data.State == Unmarried ? "SpecialWedding" : "SpecialWeddings", GetString(wedding.Title, StringType.Null)));
        OPARewardList.Show(Names, "Content1", wedding?.RewardId ?? 0);
        Write("Tex_GO", Local(data.State == Unmarried ? "SpecialMarry" : "SpecialMarried"));
        Child<LoopList>("Content").Show([.. data.dicItemInfos.Values.OrderBy(static reward => reward.StartIndex)], static (row, reward) =>
        {
            // A row for a single place shows just its number, one for several places its KeyStr.
            row.Write("RankNum", Local("739", reward.StartIndex == reward.EndIndex ? reward.StartIndex.ToString() : reward.KeyStr));
            OPARewardList.Show(row, "TogReward", $"{reward.CaptialReward};{reward.ItemReward}");
            row.Show("Taken", reward.RewardState == OPA_REWARD_STATE_RECEIVED);
            row.Show("RedPoint", reward.RewardState == OPA_REWARD_STATE_EXIST);
        });
        // A place counts only for a couple that is neither Beyond nor Unmarried, and from 1
        // upwards; otherwise the text says why there is none.
        var hasPlace = data is { State: not (Beyond or Unmarried), MyRank: > 0 };
        Write("TextMyRank1", data.State switch { Beyond => Local("608"), Unmarried => Local("441"), _ => hasPlace ? data.MyRank.ToString() : Local("607") });
        Write("TextMyRankName", hasPlace && data is { RankName1.Length: > 0, RankName2.Length: > 0 } ? $"{data.RankName1}-{data.RankName2}" : "");
        var get = Child<Button>("Btn_Get");
        get.ShowReady(First?.RewardState == OPA_REWARD_STATE_EXIST ? null : Local("NotYet"));
        get.ShowOver(First?.RewardState == OPA_REWARD_STATE_RECEIVED ? Local("614") : null);
        Show("RedPoint", First?.RewardState == OPA_REWARD_STATE_EXIST);
    }
}
