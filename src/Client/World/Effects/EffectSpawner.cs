/*
 * Spawns the entries of a timed list as children of its object and starts the list over until its
 * passes are used up. A pass begins in GenEffects, from the first frame or from OnBorn; Frame then
 * moves _next along the list through Step. Each spawn is noted in effectInsList, from which Frame
 * takes those whose time is over and Clear takes all.
 */
namespace Vela.Client;

/// <summary>Plays a row of effects by their times, again and again.</summary>
public sealed class EffectSpawner : Script, ICallback
{
    const int ForEver = -1;

    public sealed class EffectDefine
    {
        /// <summary>Seconds from the beginning of a pass.</summary>
        public float time;
        public SceneObject? effect;
        public Vector3 offset, eularAngle;
        /// <summary>Seconds; without a time it stays until all of it ends.</summary>
        public float lifeTime = -1;
    }

    readonly record struct EffectIns(float spawnTime, float lifeTime, SceneObject? effect);

    readonly List<EffectIns> effectInsList = [];
    float _start;
    int playCount, _next;
    bool isRunning, _isPlaying;

    /// <summary>In the order of their times.</summary>
    [Authored] public EffectDefine[] effects { get; set; } = [];
    /// <summary>Passes; -1 for ever.</summary>
    [Authored] public int loopCount { get; set; } = ForEver;
    /// <summary>The room that all of it takes, for those who place it.</summary>
    [Authored] public Bounds bounds { get; set; }

    protected override void FirstFrame()
    {
        // OnBorn may have begun a pass already; a second start would spawn the first entries twice
        // and count one pass too many.
        if (!isRunning)
            GenEffects();
    }

    /// <summary>Begins a pass.</summary>
    public void GenEffects()
    {
        (isRunning, _isPlaying, _start, _next) = (true, effects.Length > 0, Clock.Time, 0);
        playCount++;
        Step();
    }

    protected override void Frame()
    {
        // Backwards, so that RemoveAt moves only entries already looked at.
        for (var i = effectInsList.Count - 1; i >= 0; i--)
            if (effectInsList[i] is { lifeTime: > 0 } old && Clock.Time - old.spawnTime > old.lifeTime)
            {
                AssetManager.Despawn(old.effect);
                effectInsList.RemoveAt(i);
            }
        if (!_isPlaying)
            return;
        // A pass is over once its last entry has spawned, whatever still lives. With a loopCount
        // of 2, playCount is 1 after the first pass, so one more follows.
        if (_next < effects.Length)
            Step();
        else if (loopCount == ForEver || playCount < loopCount)
            GenEffects();
        else
            _isPlaying = false;
    }

    void Step()
    {
        // Stops at the first entry not yet due: with times 0, 2, 1 the third waits for the second.
        for (; _next < effects.Length && effects[_next].time <= Clock.Time - _start; _next++)
            Spawn(effects[_next]);
    }

    void Spawn(EffectDefine what)
    {
        var made = what.effect.Alive() is { } template ? AssetManager.Spawn(template.name, template, transform.TransformPoint(what.offset), needMsg: true) : null;
        effectInsList.Add(new(Clock.Time, what.lifeTime, made));
        if (made == null)
            return;
        made.SetLayerRecursively(sceneObject.layer);
        made.transform.SetParent(transform, keepWorld: false);
        made.transform.SetLocal(what.offset, Rotation.FromEuler(what.eularAngle), Vector3.One);
        made.SetActive(true);
    }

    public void Clear()
    {
        foreach (var made in effectInsList)
            AssetManager.Despawn(made.effect);
        effectInsList.Clear();
    }

    public void OnBorn()
    {
        Clear();
        // Before GenEffects, which counts up; otherwise a reused spawner would have its passes
        // behind it.
        playCount = 0;
        GenEffects();
    }

    public void OnRecycle()
    {
        Clear();
        // Clear alone doesn't stop the pass, and Frame would go on spawning.
        _isPlaying = false;
    }

    protected override void Destroyed() => Clear();
}
