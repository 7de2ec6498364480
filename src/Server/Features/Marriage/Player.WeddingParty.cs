namespace Vela.Server;

public partial class Player // at a wedding
{
    internal WeddingParty? WeddingParty => Room?.Run is { } run ? World.Weddings.Parties.FirstOrDefault(party => party.Run == run) : null;

    internal bool HasTask(int task) => Record(Tasks).FindRow(task) >= 0;

    /// <returns>What it has learned: a share of its level.</returns>
    internal long LearnShare(float share) => AddExp((long)(ExpFor(Level) * share));

    internal void PostAnniversary(int reward, int days, string partner)
    {
        const string letter = "29002";
        if (World.Tables.Get<RewardData>().GetTemplate(reward, allowNull: true) is { } things)
            Post("Clove", letter, $"{letter},{Name},{partner},{days}", things.Capitals, things.Items);
    }

    [Ready]
    void LookAroundParty() => WeddingParty?.Welcome(this);

    /// <summary>The next wedding begins at once: the player's own, if there is an hour for it, or else that of two others. At a wedding: it ends in so many seconds.</summary>
    [Command("wedding [SECONDS]")]
    void MoveWeddingByLine(int seconds = 0)
    {
        if (WeddingParty is { Marriage: var here })
            here.Begins = World.Weddings.Now - MarriageRules.PartySeconds + seconds;
        else if (World.Weddings.Of(Uid) is { Step: MessageDefine.MARRY_STEP.MARRY_STEP_INVT } own)
        {
            own.Begins = World.Weddings.Now;
            own.Changed();
        }
        else if (!World.Weddings.BeginOfOthers())
            throw new ArgumentException("there is nobody to marry");
    }
}
