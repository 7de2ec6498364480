using static Vela.Client.CRoleObject;

namespace Vela.Server;

public partial class Player // the states of training
{
    /// <summary>Young roles come so far by themselves; one recipe asks for it.</summary>
    const int LastEasyState = 4;
    const int TooWeakForState = 20152, NoFurtherState = 631301, TooFewForState = 631302;
    const string TrainState = "TrainStateLevel";

    TrainStateTpl? StateOfTraining => World.Tables.Get<TrainStateData>().GetTemplate(Math.Max(Object.Int(TrainState), 1), allowNull: true);

    /// <summary>Those whom nobody plays always break through as soon as they are strong enough, others until they are old enough to do so themselves.</summary>
    void BreakThroughByItself()
    {
        if (Object.Int(TrainState) == 0)
            Object.Set(TrainState, 1);
        while (StateOfTraining is { } state && Object.Int("BattleAbility") >= state.NeedPower && HasNext(state)
            && (!HasClient || state.NextlevelID <= LastEasyState && !IsOpen(AFMFunction.AFM_TRAIN_STATE)))
            Object.Set(TrainState, state.NextlevelID);
    }

    bool HasNext(TrainStateTpl state) => World.Tables.Get<TrainStateData>().GetTemplate(state.NextlevelID, allowNull: true) is not null;

    [Request(CustomHeader.CLIENT_CUSTOMMSG_TRAIN_STATE, MessageDefine.C2STrainStateMsg.C2S_TRAIN_STATE_LEVEL_UP)]
    void OnBreakThrough(ValueList args)
    {
        if (!IsOpen(AFMFunction.AFM_TRAIN_STATE) || StateOfTraining is not { } state)
            return;
        var refusal = !HasNext(state) ? NoFurtherState : Object.Int("BattleAbility") < state.NeedPower ? TooWeakForState : !Pay(state.sNeedItem) ? TooFewForState : 0;
        if (refusal != 0)
        {
            Notify(refusal);
            return;
        }
        Object.Set(TrainState, state.NextlevelID);
        UpdateAttributes();
        Did(new Trying("training"));
    }

    /// <summary>Until it is open, a state is only a sign.</summary>
    [Packs]
    IEnumerable<BasePropTpl?> PacksOfTraining()
    {
        if (IsOpen(AFMFunction.AFM_TRAIN_STATE) && StateOfTraining is { } state)
            yield return World.Tables.Get<TrainStatePackData>().GetTemplate(state.Package, allowNull: true);
    }

    [Deed]
    void BeginTraining(Opening opening)
    {
        if (opening.Function == AFMFunction.AFM_TRAIN_STATE && Room is not null)
            UpdateAttributes();
    }

    [Command("state N")]
    void SetState(int state)
    {
        Object.Set(TrainState, state);
        UpdateAttributes();
    }
}
