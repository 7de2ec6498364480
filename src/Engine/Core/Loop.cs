using System.Diagnostics;

namespace Vela.Engine;

/// <summary>The moments of a frame at which the engine's own systems run, in this order.</summary>
public enum FramePhase
{
    /// <summary>Events of the window reach the interface.</summary>
    Input,
    /// <summary>After the scripts' frame and routines: animations, tweens and particles move on.</summary>
    Animate,
    /// <summary>After the scripts' late frame: rectangles and meshes of the interface are made anew where they changed.</summary>
    Layout,
    Draw,
}

/// <summary>Runs the frames: who is called, and in which order.</summary>
public static class Loop
{
    static readonly Action[][] Phases = [[], [], [], []];
    static readonly string[] PhaseNames = ["input", "animations", "layout of the interface", "drawing"];
    static readonly HookList FrameHooks = new(0, static s => s.Frame());
    static readonly HookList LateHooks = new(1, static s => s.LateFrame());
    static readonly HookList FixedHooks = new(2, static s => s.FixedStep());
    static readonly List<Script> NewScripts = [];
    static readonly List<Routine> Routines = [];
    static readonly List<(EngineObject Object, float Due)> Doomed = [];
    static readonly Dictionary<Script, int> Alive = [];
    static float _fixedRest;
    static long _frameStart;

    /// <summary>Has a system run at a moment of every frame.</summary>
    public static void On(FramePhase phase, Action run)
    {
        // Systems start with the first object that needs them, which may come from a template that a worker reads.
        lock (Phases)
            Phases[(int)phase] = [.. Phases[(int)phase], run];
    }

    /// <summary>How long this frame has worked so far.</summary>
    public static TimeSpan FrameAge => Stopwatch.GetElapsedTime(_frameStart);

    /// <summary>Does what takes long without being work, as to wait for the screen.</summary>
    internal static void Idle(Action wait)
    {
        var start = Stopwatch.GetTimestamp();
        wait();
        _frameStart += Stopwatch.GetTimestamp() - start;
    }

    /// <summary>One frame that covers so many seconds of real time.</summary>
    public static void Frame(float seconds)
    {
        _frameStart = Stopwatch.GetTimestamp();
        Clock.Step(seconds);
        Run(FramePhase.Input);
        RunFirstFrames();
        _fixedRest += Clock.Delta;
        for (; _fixedRest >= Clock.FixedDelta; _fixedRest -= Clock.FixedDelta)
        {
            FixedHooks.Run();
            Resume(Wait.Kind.FixedStep);
        }
        Clock.FixedShare = _fixedRest / Clock.FixedDelta;
        FrameHooks.Run();
        Resume(null);
        Run(FramePhase.Animate);
        LateHooks.Run();
        Run(FramePhase.Layout);
        Run(FramePhase.Draw);
        Resume(Wait.Kind.FrameEnd);
        Routines.RemoveAll(static r => r.Done);
        DestroyDoomed();
        if (!Clock.Stepped)
            Sweeper.EndFrame(FrameAge);
    }

    static void Run(FramePhase phase)
    {
        ProfilerSampler.BeginSample(PhaseNames[(int)phase]);
        foreach (var run in Phases[(int)phase])
            Guard.Run(run, static r => r());
        ProfilerSampler.EndSample();
    }

    static void RunFirstFrames()
    {
        // A first frame may bring further scripts: they have theirs in this same pass.
        for (var i = 0; i < NewScripts.Count; i++)
        {
            var script = NewScripts[i];
            if (!script.IsActive || script.HadFirstFrame)
                continue;
            script.HadFirstFrame = true;
            ProfilerSampler.BeginSample(script);
            Guard.Run(script, static s => s.FirstFrame());
            ProfilerSampler.EndSample();
        }
        NewScripts.Clear();
    }

    static void Resume(Wait.Kind? moment)
    {
        var count = Routines.Count; // those that start now wait for the next round
        for (var i = 0; i < count; i++)
            Routines[i].Resume(moment);
    }

    internal static void Start(Routine routine)
    {
        Routines.Add(routine);
        routine.Resume(null);
    }

    internal static void Register(Script script)
    {
        if (!script.HadFirstFrame)
            NewScripts.Add(script);
        var hooks = TypeModel.For(script.GetType()).Hooks;
        if ((hooks & ScriptHooks.Frame) != 0) FrameHooks.Add(script);
        if ((hooks & ScriptHooks.LateFrame) != 0) LateHooks.Add(script);
        if ((hooks & ScriptHooks.FixedStep) != 0) FixedHooks.Add(script);
        if ((hooks & ScriptHooks.App) != 0) Alive[script] = 0;
    }

    internal static void Unregister(Script script)
    {
        FrameHooks.Remove(script);
        LateHooks.Remove(script);
        FixedHooks.Remove(script);
        Alive.Remove(script);
    }

    internal static void DestroyLater(EngineObject o, float delay) => Doomed.Add((o, Clock.Time + delay));

    static void DestroyDoomed()
    {
        var kept = 0;
        for (var i = 0; i < Doomed.Count; i++)
        {
            if (Doomed[i].Due > Clock.Time)
                Doomed[kept++] = Doomed[i];
            else
                Guard.Run(Doomed[i].Object, static o => EngineObject.DestroyNow(o));
        }
        Doomed.RemoveRange(kept, Doomed.Count - kept);
    }

    /// <summary>The next frame is the first one of another game: what was to be destroyed later goes now.</summary>
    public static void Restart()
    {
        _fixedRest = 0;
        foreach (var (o, _) in Doomed.ToArray())
            Guard.Run(o, static o => EngineObject.DestroyNow(o));
        Doomed.Clear();
    }

    /// <summary>The window was put away or came back.</summary>
    public static void TellPaused(bool paused) => Tell(s => s.Paused(paused));
    public static void TellFocus(bool hasFocus) => Tell(s => s.Focus(hasFocus));
    public static void TellQuit() => Tell(static s => s.Quit());

    static void Tell(Action<Script> hook)
    {
        foreach (var script in Alive.Keys.ToArray())
            if (script.IsActive)
                Guard.Run(script, hook);
    }

    /// <summary>Scripts with one kind of hook, by run order and then by age; they may come and go while it runs.</summary>
    sealed class HookList(int slot, Action<Script> hook)
    {
        /// <summary>Those of one run order. Who goes leaves a gap.</summary>
        sealed class Group(int order)
        {
            public readonly int Order = order;
            public readonly List<Script?> Scripts = [];
            public int Gaps;

            /// <summary>So many gaps that it is worth closing them.</summary>
            public bool IsLoose => Gaps > 16 && Gaps > Scripts.Count / 4;
        }

        readonly List<Group> _groups = [];
        bool _running;

        public void Add(Script script)
        {
            var order = TypeModel.For(script.GetType()).RunOrder;
            var at = 0;
            while (at < _groups.Count && _groups[at].Order < order)
                at++;
            if (at == _groups.Count || _groups[at].Order != order)
                _groups.Insert(at, new(order));
            var group = _groups[at];
            if (group.Scripts.Count == group.Scripts.Capacity && group.IsLoose && !_running)
                Close(group); // many came and went since the last frame
            script.HookSlots[slot] = group.Scripts.Count;
            group.Scripts.Add(script);
        }

        public void Remove(Script script)
        {
            if (script.HookSlots[slot] < 0)
                return;
            var order = TypeModel.For(script.GetType()).RunOrder;
            foreach (var group in _groups)
                if (group.Order == order)
                {
                    group.Scripts[script.HookSlots[slot]] = null;
                    group.Gaps++;
                }
            script.HookSlots[slot] = -1;
        }

        public void Run()
        {
            _running = true;
            for (var g = 0; g < _groups.Count; g++)
            {
                var group = _groups[g];
                var count = group.Scripts.Count;
                for (var i = 0; i < count; i++)
                {
                    if (group.Scripts[i] is not { } script)
                        continue;
                    ProfilerSampler.BeginSample(script);
                    Guard.Run(script, hook);
                    ProfilerSampler.EndSample();
                }
                if (group.IsLoose)
                    Close(group);
            }
            _running = false;
        }

        void Close(Group group)
        {
            var (scripts, kept) = (group.Scripts, 0);
            for (var i = 0; i < scripts.Count; i++)
            {
                if (scripts[i] is not { } script)
                    continue;
                scripts[kept] = script;
                script.HookSlots[slot] = kept++;
            }
            scripts.RemoveRange(kept, scripts.Count - kept);
            group.Gaps = 0;
        }
    }
}
