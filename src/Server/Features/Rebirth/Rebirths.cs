/*
 * Leads a role through the tasks of its next rebirth and changes its job, looks, skills and
 * attributes once they are done. OfferRebirth hands out one task at a time, called when something
 * opens, the role grows or a task ends; GoOnWithRebirth sees whether the last one is done, and
 * OnPayForRebirth skips what is left for gold. Both end in BeReborn, which offers the first task
 * of the following rebirth. How far a role is can be read from the tens of its "Job".
 */
using static Vela.Client.CRoleObject;

namespace Vela.Server;

public partial class Player // being reborn: its job keeps its last digit, the others count
{
    /// <summary>
    /// A "Job" of 23 means two rebirths of job 3.
    /// </summary>
    private protected const int PerRebirth = 10;
    const int NoWayYet = 631601, RebirthIsTooDear = 631602;

    internal int Rebirths => Object.Int("Job") / PerRebirth;
    int TrueJob => Object.Int("Job") % PerRebirth;

    RebirthMainTpl? RebirthRow(int level) => level < 1 ? null : World.Tables.Get<RebirthMainData>().GetTemplate(level, allowNull: true);
    bool HoldsTask(int task) => Record(Tasks).FindRow(task) >= 0;

    [Deed] void OfferRebirth(Opening opening) => OfferRebirth();
    [Deed] void OfferRebirth(Growth growth) => OfferRebirth();
    [Deed] void OfferRebirth(TaskDone done) => OfferRebirth();

    /// <summary>The first task of the way to the next rebirth comes with its level; the others follow each other.</summary>
    void OfferRebirth()
    {
        // Nothing is offered while one of the tasks is held. FirstOrDefault gives 0 when all are
        // done, and a task without a template fails the comparison with the level. A task that
        // follows another in the story waits for that one.
        if (IsOpen(AFMFunction.AFM_REBIRTH) && RebirthRow(Rebirths + 1) is { } next && !next.Tasks.Any(HoldsTask)
            && next.Tasks.FirstOrDefault(task => !HasDone(task)) is not 0 and var first && GetTaskTpl<CTaskTpl>(first)?.AcceptMinLevel <= Level
            && (Goal(first)?.After ?? 0) is var story && (story == 0 || HasDone(story)))
            Accept(first);
    }

    [Deed]
    void GoOnWithRebirth(TaskDone done)
    {
        if (RebirthRow(Rebirths + 1) is not { } next || !next.Tasks.Contains(done.Task))
            return;
        // HasDone must count the task that has just ended by now, or the last step would only
        // update the attributes.
        if (next.Tasks.All(HasDone))
            BeReborn(next);
        else
            UpdateAttributes(); // each step gives something
    }

    /// <summary>Others do the rest for gold.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_REBIRTH)]
    void OnPayForRebirth(ValueList args)
    {
        // Only a role that holds one of the tasks can pay; the steps left are counted from that
        // one.
        if (RebirthRow(Rebirths + 1) is not { } next || RebirthMainData.StepOf(next, HoldsTask) is not { Step: >= 0 } step)
        {
            Notify(NoWayYet);
            return;
        }
        // The cast comes before the multiplication, so that a large price doesn't overflow an int.
        // Three steps at 100 cost 300. Tasks are touched only after the payment.
        if (!AddMoney(MoneyRecordData.CapitalType.CAPITAL_GOLD, -(long)step.Left * next.ConsumCapital))
        {
            Notify(RebirthIsTooDear);
            return;
        }
        Record(Tasks).DeleteRow(Record(Tasks).FindRow(step.Task));
        // The skipped tasks are entered as done, so that nothing which asks HasDone sees a gap.
        foreach (var task in next.Tasks.Where(task => !HasDone(task)))
            Record(TasksDone).AddRow(task);
        BeReborn(next);
    }

    void BeReborn(RebirthMainTpl row)
    {
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_REBIRTH, 0); // first: clients present what comes after the rebirths that the role has
        Object.Set("Job", Object.Int("Job") + PerRebirth);
        Object.Set("RebirthShowId", row.ShowID);
        var (hair, cloth, weapon) = row.LooksFor(TrueJob);
        foreach (var look in ((int[])[hair, cloth, weapon]).Where(static look => look != 0))
        {
            AddLook(look);
            PutOn(look);
        }
        // Only skills that the role lacks are set, so one that is already higher isn't thrown back
        // to 1.
        foreach (var skill in row.SkillsFor(TrueJob).Where(skill => PassiveLevel(skill) == 0))
            SetPassiveLevel(skill, 1);
        if (row.RewardID != 0)
            GiveReward(row.RewardID, isShown: false);
        UpdateAttributes();
        Did(new Trying("rebirth"));
        // "Job" has changed by now, so this looks at the row of the rebirth after this one.
        OfferRebirth();
    }

    /// <summary>What each rebirth has brought, and what the steps to the next one have.</summary>
    [Packs]
    IEnumerable<BasePropTpl?> PacksOfRebirth()
    {
        // With two rebirths and one task of the third done, this gives the full packs of rows 1
        // and 2 and then the pack at index 1 of row 3. Finished steps are thus replaced by the
        // full pack at rebirth, not added to it.
        var packs = World.Tables.Get<RebirthPackData>();
        for (var level = 1; level <= Rebirths; level++)
            yield return packs.GetTemplate(RebirthRow(level)?.FullPack ?? 0, allowNull: true);
        if (RebirthRow(Rebirths + 1) is { } next)
            yield return packs.GetTemplate(next.Packs.ElementAtOrDefault(next.Tasks.Count(HasDone)), allowNull: true);
    }

    [Command("reborn")]
    void BeRebornByLine() => BeReborn(RebirthRow(Rebirths + 1) ?? throw new ArgumentException("there is no further rebirth"));
}
