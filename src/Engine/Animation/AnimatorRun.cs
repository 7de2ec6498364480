/*
 * Runs one layer of an animator with two slots: _now for the state that leads and _before for the
 * one that fades out. Step moves the time of both, calls their behaviours and fires clip events,
 * and may then follow a transition into Enter, which swaps the slots or reuses _now. Write turns
 * the slots into a pose, mixed by _fade / _fadeLength. Bind has to run between Step and Write,
 * since a newly taken clip has no binding and moves nothing without one.
 */
namespace Vela.Engine;

/// <summary>What one layer of an animator plays: a state, and the one that it fades out of.</summary>
sealed class AnimatorRun(Animator animator, ControllerPlan.Layer plan, int index)
{
    sealed class Playing
    {
        public int State = -1;
        public AnimationClip? Clip;
        public PoseSamples? Samples;
        public ClipBinding? Binding;
        public double Rounds;
        /// <summary>
        /// Cleared by Set and set by the first Advance. Leave calls Exit only while it is set, so a
        /// state that is left before its first step gets neither call.
        /// </summary>
        public bool HasEntered;
        /// <summary>The same state has begun anew, and its behaviours with it: they follow that one now.</summary>
        public bool IsReplaced;
    }

    readonly StateBehaviour[]?[] _behaviours = new StateBehaviour[]?[plan.States.Length];
    Playing _now = new(), _before = new();
    float _fade, _fadeLength;
    Pose _shown, _broken; // what a fade last showed, and where it was when the next one broke in
    /// <summary>
    /// How many parts each kept pose holds; 0 means there is none. Only fades of the lowest layer
    /// fill them, as Write returns earlier for the others.
    /// </summary>
    int _shownCount, _brokenCount;

    public readonly int Index = index;
    public float Weight = plan.Own.weight;

    bool IsFading => _fadeLength > 0;

    /// <summary>The place of a state, or -1. Figures ask each time they change what they do.</summary>
    public int Find(int hash)
    {
        for (var i = 0; i < plan.States.Length; i++)
            if (plan.States[i].Hash == hash)
                return i;
        return -1;
    }

    public AnimatorStateInfo Info => InfoOf(Started());

    /// <summary>A layer starts in its first state.</summary>
    Playing Started()
    {
        if (_now.State < 0 && plan.States.Length > 0)
            Set(_now, 0, 0);
        return _now;
    }

    AnimatorStateInfo InfoOf(Playing p)
    {
        if (p.State < 0)
            return default;
        var state = plan.States[p.State];
        // Without a clip the length is 1, as in Advance, so rounds then count seconds at speed 1.
        return new(state.Hash, state.Own.name, state.Own.tag, p.Clip?.length ?? 1, state.Own.speed, p.Clip?.loop ?? false, (float)p.Rounds, p.Clip?.name ?? "");
    }

    void Set(Playing p, int state, float rounds)
    {
        (p.State, p.Rounds, p.HasEntered, p.IsReplaced) = (state, rounds, false, false);
        UseClip(p);
    }

    void UseClip(Playing p)
    {
        var clip = animator.controller?.ClipFor(plan.States[p.State].Own.clip);
        // The same clip keeps its binding when its state begins anew. Another clip drops it,
        // because a binding belongs to the samples it was made for.
        if (ReferenceEquals(clip, p.Clip) && p.Samples is not null)
            return;
        (p.Clip, p.Samples, p.Binding) = (clip, clip?.Samples, null);
    }

    /// <summary>Clips were swapped: the state goes on with its new one. What it fades out of keeps its own.</summary>
    public void RefreshClip()
    {
        // Rounds stay as they are: halfway through the old clip goes on halfway through the new
        // one, whatever their lengths.
        if (_now.State >= 0)
            UseClip(_now);
    }

    /// <summary>
    /// If C is asked for while A fades into B, A gets its Exit, B moves to _before and C takes A's
    /// slot. The lowest layer then fades from the mix of A and B that it last showed.
    /// </summary>
    public void Enter(int state, float fade, float rounds)
    {
        Started();
        if (IsFading)
            Leave(_before);
        // Out of the middle of a fade, the figure goes on from where it is.
        (_shown, _broken) = (_broken, _shown);
        (_brokenCount, _shownCount) = (IsFading ? _shownCount : 0, 0);
        if (fade <= 0)
            Leave(_now);
        else
        {
            (_now, _before) = (_before, _now);
            if (_before.State == state)
            {
                // Exit has to come before the flag, which makes BehavioursOf return nothing. Both
                // slots share one set of copies per state, so without the flag these would be
                // updated twice a step.
                Leave(_before);
                _before.IsReplaced = true;
            }
        }
        (_fade, _fadeLength) = (0, fade);
        Set(_now, state, rounds);
    }

    void Leave(Playing p)
    {
        if (!p.HasEntered)
            return;
        // Cleared before the calls, so that an Exit that leads back here finds the slot already
        // left.
        p.HasEntered = false;
        foreach (var behaviour in BehavioursOf(p))
            behaviour.Exit(animator, InfoOf(p), Index);
    }

    StateBehaviour[] BehavioursOf(Playing p) => p.IsReplaced ? [] : Behaviours(p.State);

    StateBehaviour[] Behaviours(int state) => _behaviours[state] ??=
        [.. animator.controller?.BehavioursOf(plan.States[state].Own).Select(static b => Codec<StateBehaviour>.Of.Copy(b)!) ?? []];

    public void GetBehaviours<T>(List<T> into) where T : StateBehaviour
    {
        for (var i = 0; i < plan.States.Length; i++)
            foreach (var behaviour in Behaviours(i))
                if (behaviour is T found)
                    into.Add(found);
    }

    public void Drop()
    {
        // Only states whose copies were made have any to tell.
        foreach (var behaviours in _behaviours)
            foreach (var behaviour in behaviours ?? [])
                behaviour.Destroyed();
    }

    public void Step(float delta)
    {
        if (plan.States.Length == 0)
            return;
        Started();
        if (IsFading)
        {
            if (_before.State >= 0)
                Advance(_before, delta);
            _fade += delta;
            if (_fade >= _fadeLength)
            {
                // The fade ends before Exit is called, so a state entered from there doesn't count
                // as breaking into it.
                _fadeLength = 0;
                Leave(_before);
            }
        }
        Advance(_now, delta);
        FollowWays();
    }

    void Advance(Playing p, float delta)
    {
        var behaviours = BehavioursOf(p);
        if (!p.HasEntered)
        {
            // The time of the frame in which it was asked for lies before it.
            p.HasEntered = true;
            foreach (var behaviour in behaviours)
                behaviour.Enter(animator, InfoOf(p), Index);
            return;
        }
        var from = p.Rounds;
        var clip = p.Clip;
        // A step of .1 seconds at speed 2 in a clip of .8 seconds adds .25 rounds. The lower bound
        // keeps a clip of length 0 from dividing by zero.
        p.Rounds += delta * plan.States[p.State].Own.speed / Math.Max(clip?.length ?? 1, 1e-3f);
        if (p.Samples is { Events.Length: > 0 } samples && animator.firesEvents)
            samples.Fire(animator.sceneObject, from, p.Rounds);
        if (behaviours.Length == 0)
            return;
        var info = InfoOf(p);
        foreach (var behaviour in behaviours)
            behaviour.Update(animator, info, Index);
    }

    void FollowWays()
    {
        // Ways out of every state go before the state's own. They leave out the playing state, or
        // a condition that stays true would restart it each step; -1 leaves out nothing, as the
        // plan holds no such target.
        var way = Choose(plan.FromAny, _now.State) ?? Choose(plan.States[_now.State].Transitions, -1);
        if (way is not null)
            Enter(way.To, way.Fade, 0);
    }

    ControllerPlan.Transition? Choose(ControllerPlan.Transition[] ways, int except)
    {
        // The first way that fits wins, so list order is priority. With After at .5 a way opens
        // half a round in; at -1 it is open from round 0.
        foreach (var way in ways)
            if ((way.To != except || way.TakesTrigger) && _now.Rounds >= way.After && animator.Holds(way))
                return way;
        return null;
    }

    public void Bind()
    {
        Bind(_now);
        if (IsFading)
            Bind(_before);
    }

    void Bind(Playing p)
    {
        if (p.Samples is { } samples)
            p.Binding ??= animator.Rig.Bind(samples);
    }

    public void Write(in Pose pose, in Pose other)
    {
        var share = IsFading ? _fade / _fadeLength : 1;
        if (Index > 0)
        {
            // With a weight of .8 and a quarter of the fade done, the old state covers with .6 and
            // then the new one with .2.
            if (share < 1)
                Cover(pose, other, _before, Weight * (1 - share));
            Cover(pose, other, _now, Weight * share);
            return;
        }
        var count = animator.Rig.Count;
        WriteFull(pose, _now);
        if (share >= 1 || count == 0) // or none of its clips has come yet
            return;
        // The kept pose serves only while the rig has as many parts as when it was taken;
        // otherwise the fade starts from the old state itself.
        if (_brokenCount == count)
            other.CopyFrom(_broken, count);
        else
            WriteFull(other, _before);
        pose.MixWith(other, 1 - share, count);
        if (_shown.Size < count)
            _shown = new(count);
        _shown.CopyFrom(pose, count);
        _shownCount = count;
    }

    void WriteFull(in Pose pose, Playing p)
    {
        // Parts that the clip doesn't move would otherwise keep what the buffer held before.
        animator.Rig.WriteRest(pose);
        if (p.Binding is { } binding)
            p.Samples!.Write(pose, binding, p.Rounds);
    }

    /// <summary>Lays a state over what the layers below show, on the parts that its clip moves.</summary>
    void Cover(in Pose pose, in Pose other, Playing p, float weight)
    {
        if (weight <= 0 || p.Binding is not { } binding)
            return;
        p.Samples!.Write(other, binding, p.Rounds);
        // Adding scales the clip's change by the weight, starting from no change: a scale of 1.2
        // at weight .5 multiplies by 1.1.
        var adds = plan.Own.adds;
        foreach (var i in binding.Rotations)
            pose.Rotations[i] = adds
                ? (pose.Rotations[i].AsQuaternion() * Pose.Mix(Quaternion.Identity.AsVector4(), other.Rotations[i], weight).AsQuaternion()).AsVector4()
                : Pose.Mix(pose.Rotations[i], other.Rotations[i], weight);
        foreach (var i in binding.Positions)
            pose.Positions[i] = adds ? pose.Positions[i] + other.Positions[i] * weight : Vector3.Lerp(pose.Positions[i], other.Positions[i], weight);
        foreach (var i in binding.Scales)
            pose.Scales[i] = adds ? pose.Scales[i] * Vector3.Lerp(Vector3.One, other.Scales[i], weight) : Vector3.Lerp(pose.Scales[i], other.Scales[i], weight);
    }
}
