namespace Vela.Client;

public partial class CRoleObject // what its feet stir up, and the ring around them
{
    const int Dust = 13001, Leaves = 13002, OwnRing = 13003;

    /// <summary>It stands out from the ground and from what flashes around it.</summary>
    internal const string FightLight = "FightLight";

    readonly LastingEffect _dust = new(Dust), _leaves = new(Leaves), _ownRing = new(OwnRing);
    readonly List<RunBehaviour> _runs = [];
    readonly List<CollectionBehaviour> _gathers = [];

    void FollowSteps(SceneObject? model)
    {
        _dust.Stop();
        _leaves.Stop();
        _ownRing.Stop();
        foreach (var run in _runs) // the model goes to a pool, and then walks as somebody else
            (run.bMyRole, run.animatorEnter, run.animatorExit) = (false, null, null);
        foreach (var gather in _gathers)
            (gather.CollectionEnter, gather.CollectionExit) = (null, null);
        _runs.Clear();
        _gathers.Clear();
        if (model.Alive()?.Get<Animator>() is not { } animator)
            return;
        animator.GetBehaviours(_runs);
        foreach (var run in _runs)
            (run.bMyRole, run.animatorEnter, run.animatorExit) = (true, StirDust, _dust.Stop);
        animator.GetBehaviours(_gathers);
        foreach (var gather in _gathers)
            (gather.CollectionEnter, gather.CollectionExit) = (StirLeaves, _leaves.Stop);
    }

    void StirDust()
    {
        if (IsInFly || IsOnMount)
            _dust.Stop();
        else
            _dust.Start(this);
    }

    /// <summary>Among others who fight, and may wear the same, one sees which of them is one's own.</summary>
    void ShowOwnRing()
    {
        if (IsInFight)
            EffectNode.ShowEffect(mFBX, FightLight);
        else
            EffectNode.DisableEffect(mFBX, FightLight);
        if (IsInFight && ObjectManager.playerObjects.Count > 0)
            _ownRing.Start(this);
        else
            _ownRing.Stop();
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
