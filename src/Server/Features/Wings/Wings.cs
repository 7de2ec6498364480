/*
 * Lets a role's wings grow by levels and steps once their function is open. RaiseWings asks
 * WingRules what comes next and what it costs, takes the payment, and then adds a level or tries a
 * step, which may fail. A success goes through WingsRose, which renews the attributes and reports
 * a WingGrowth, and that moves the tasks on. PacksOfWings supplies what the current step and level
 * add to the attributes.
 */
using static Vela.Client.CRoleObject;

namespace Vela.Server;

/// <summary>Wings rose by a level or a step.</summary>
public readonly record struct WingGrowth(int Step, int Level);

public partial class Player // how its wings grow
{
    const int NoWingsYet = 619901, WingsAreGrown = 619902, TooFewFeathers = 619903;

    WingStepConfigData WingSteps => World.Tables.Get<WingStepConfigData>();

    /// <summary>A role has the first level long before it has wings, so that these are its only news when they come.</summary>
    [Entering]
    void PrepareWings()
    {
        // A role that has a step keeps its growth; only one still at 0 is given the first.
        if (Object.Int("WingStep") > 0)
            return;
        Object.Set("WingStep", 1);
        Object.Set("WingLevel", 1);
    }

    [Deed]
    void GrowWings(Opening opening)
    {
        if (opening.Function != AFMFunction.AFM_WING_FUNCTION)
            return;
        // Only a role without wings gets the first look, so one that it already wears stays.
        if (Object.Int("Wing") == NoWings)
            Object.Set("Wing", Wings);
        // PacksOfWings gives nothing until the function is open, so the attributes have to be
        // worked out again now.
        if (Room is not null)
            UpdateAttributes();
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_WING, C2S_Wing_Sub_Msg.WING_C2S_LEVEL_UP)]
    void OnRaiseWings(ValueList args) => RaiseWings(isStep: false);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_WING, C2S_Wing_Sub_Msg.WING_C2S_STEP_UP)]
    void OnAdvanceWings(ValueList args) => RaiseWings(isStep: true);

    void RaiseWings(bool isStep)
    {
        if (!IsOpen(AFMFunction.AFM_WING_FUNCTION))
        {
            Notify(NoWingsYet);
            return;
        }
        var next = WingRules.Next(Object.Int("WingStep"), Object.Int("WingLevel"), WingSteps, World.Tables.Get<WingLevelConfigData>(), Constant("WingStep_MAX"), Constant("WingLevel_MAX"));
        // The rules decide whether a level or a step is due. A request for the other kind is
        // refused here, before anything is paid.
        if (next.IsLast || next.IsStep != isStep)
        {
            Notify(WingsAreGrown);
            return;
        }
        // Paid before the chance is drawn, so a step that fails costs as much as one that
        // succeeds.
        if (!Pay(next.Costs))
        {
            Notify(TooFewFeathers);
            return;
        }
        if (isStep)
            TryWingStep();
        else
        {
            Object.Add("WingLevel", 1);
            SendCustom(CallbackDefine.SERVER_CUSTOMMSG_WING, (int)S2C_Wing_Sub_Msg.WING_S2C_LEVEL_UP_SUC);
            WingsRose();
        }
    }

    /// <summary>A try that fails makes the next one likelier.</summary>
    void TryWingStep()
    {
        var step = WingSteps.GetTemplate(Object.Int("WingStep") + 1)!;
        // The blessing from failed tries is added to the step's own chance. If a failure adds 20
        // within limits of 50 and 200, it goes from 0 to 50 and then to 70.
        var succeeds = Succeeds(TemplateUtilTools.IntParse(step.sProbability) + Object.Int("WingStepBless"));
        if (succeeds)
        {
            AddLook(step.Fashion);
            Object.Set("WingStepBless", 0);
            // Must be set before WingsRose, which reads the step for the attributes and the
            // report.
            Object.Set("WingStep", step.ID);
            WingsRose();
        }
        else
            Object.Set("WingStepBless", Math.Clamp(Object.Int("WingStepBless") + step.StepUpBlessVal, step.MinBless, step.MaxBless));
        // Sent for both outcomes, with the blessing as it is afterwards: 0 after a success.
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_WING, (int)S2C_Wing_Sub_Msg.WING_S2C_STEP_UP_RESULT, succeeds ? 1 : 0, Object.Int("WingStepBless"));
    }

    void WingsRose()
    {
        UpdateAttributes();
        Did(new WingGrowth(Object.Int("WingStep"), Object.Int("WingLevel")));
    }

    [Packs]
    IEnumerable<BasePropTpl?> PacksOfWings()
    {
        // PrepareWings sets step and level 1 before the function opens, so without this check they
        // would count too early.
        if (!IsOpen(AFMFunction.AFM_WING_FUNCTION))
            yield break;
        var packs = World.Tables.Get<WingAttributePackData>();
        if (WingSteps.GetTemplate(Object.Int("WingStep"), allowNull: true) is { } step)
            yield return packs.GetTemplate(step.PackageID, allowNull: true);
        if (World.Tables.Get<WingLevelConfigData>().GetTemplate(Object.Int("WingLevel"), allowNull: true) is { } level)
            yield return packs.GetTemplate(level.Pack, allowNull: true);
    }

    [Deed]
    void CountWingGrowth(WingGrowth done) => Progress(static task => task.TaskType == TaskType.SubType.TASK_RULE_UP_WING);

    /// <summary>
    /// Adds the looks of all steps on the way, as if each had been climbed, and passes over numbers
    /// without a row. It reports no WingGrowth, so tasks don't move.
    /// </summary>
    [Command("wings STEP LEVEL")]
    void SetWings(int step, int level)
    {
        for (var reached = 1; reached <= step; reached++)
            if (WingSteps.GetTemplate(reached, allowNull: true) is { } row)
                AddLook(row.Fashion);
        Object.Set("WingLevel", level);
        Object.Set("WingStep", step);
        UpdateAttributes();
    }
}
