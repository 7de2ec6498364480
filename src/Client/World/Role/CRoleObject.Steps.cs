namespace Vela.Client;

public partial class CRoleObject // what its feet stir up
{
    const int Dust = 13001, Leaves = 13002;

    readonly LastingEffect _dust = new(Dust), _leaves = new(Leaves);

    void FollowSteps(SceneObject? model)
    {
        _dust.Stop();
        _leaves.Stop();
        if (model.Alive()?.Get<Animator>() is not { } animator)
            return;
        var runs = new List<RunBehaviour>();
        animator.GetBehaviours(runs);
        foreach (var run in runs)
            (run.bMyRole, run.animatorEnter, run.animatorExit) = (true, StirDust, _dust.Stop);
        var gathers = new List<CollectionBehaviour>();
        animator.GetBehaviours(gathers);
        foreach (var gather in gathers)
            (gather.CollectionEnter, gather.CollectionExit) = (StirLeaves, _leaves.Stop);
    }

    void StirDust()
    {
        if (IsInFly || IsOnMount)
            _dust.Stop();
        else
            _dust.Start(this);
    }

    void StirLeaves()
    {
        if (curGather.Length > 0) // else it dances, or has been thrown down
            _leaves.Start(this);
    }
}

/// <summary>An effect on an entity that shows until it is stopped, and then runs out.</summary>
public sealed class LastingEffect(int id)
{
    SceneObject? _shown;
    Ticket? _coming;

    public void Start(CGameObject owner)
    {
        if (_shown != null || _coming is { IsOpen: true })
            return;
        var ticket = _coming = new();
        Instance.Get<DEffectControl>()?.CreateEffect(id, owner.mFBX, owner.Position, hasWeight: false, effect =>
        {
            if (ticket.Take())
                _shown = effect;
            else
                Instance.Get<DEffectControl>()?.DestroyEffect(id, effect);
        }, owner);
    }

    public void Stop()
    {
        _coming?.Close();
        if (_shown != null)
            Instance.Get<DEffectControl>()?.DestroyEffect(id, _shown);
        _shown = null;
    }
}
