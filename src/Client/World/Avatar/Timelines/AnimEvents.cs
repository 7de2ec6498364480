namespace Vela.Client;

/// <summary>
/// What happens at its time beside an animation: a sound, sparks, a part that is put on. It goes through its seconds once or
/// for ever, and each event happens once in each pass.
/// </summary>
public sealed class AnimEvents
{
    /// <summary>What can happen. Its kinds stand in <see cref="AnimEvent"/>.</summary>
    public interface Event
    {
        int id { get; set; }

        /// <param name="time">Seconds of this pass.</param>
        void OnFire(float time);
        /// <summary>The pass is over.</summary>
        void OnReset();
        /// <summary>The timeline is gone: whatever it changed goes back.</summary>
        void OnDestroy();
    }

    sealed record EventData(float Time, Event Event)
    {
        public bool IsFired;
    }

    const int AtTheEnd = 0x0ADDBEEF, ForEver = -1;
    /// <summary>Has what stands at the beginning happen at once.</summary>
    const float FirstStep = .0001f;

    readonly List<EventData?> _events = [];
    EventData? _finish;
    float _frames, _seconds;
    int _frame, _passes;

    public float speed { get; set; } = 1;
    /// <summary>Frames in a second.</summary>
    public float frameRate { get; set; } = 30;
    /// <summary>Frames of a pass.</summary>
    public int totalFrame { get; set; } = 1;
    /// <summary>Passes that it plays; -1 for ever.</summary>
    public int loopCount { get; set; } = 1;
    public bool loop { get => loopCount == ForEver; set => loopCount = value ? ForEver : 1; }
    public bool isPlaying { get; private set; }
    public bool isStop => _passes == loopCount;

    /// <summary>Puts in an event, and answers its number.</summary>
    /// <param name="time">Seconds from the beginning of a pass; below 0 once all is over, for one event.</param>
    public int AddAnimEventHandler(float time, Event what)
    {
        var data = new EventData(time, what);
        if (time < 0)
        {
            _finish = data;
            return what.id = AtTheEnd;
        }
        var free = _events.IndexOf(null);
        if (free < 0)
        {
            free = _events.Count;
            _events.Add(data);
        }
        else
            _events[free] = data;
        return what.id = free;
    }

    public void RemoveAnimEventHandler(Event what)
    {
        if (what.id == AtTheEnd)
            _finish = null;
        else if (_events.ElementAtOrDefault(what.id)?.Event == what)
            _events[what.id] = null;
    }

    public void RemoveAnimEventHandlers()
    {
        _finish?.Event.OnDestroy();
        _finish = null;
        foreach (var data in _events)
            data?.Event.OnDestroy();
        _events.Clear();
    }

    public void Destroy() => RemoveAnimEventHandlers();

    /// <summary>Stops it, and whatever it changed goes back. It can play again.</summary>
    public void Rewind()
    {
        Stop();
        _finish?.Event.OnDestroy();
        foreach (var data in _events)
            if (data is not null)
            {
                data.Event.OnDestroy();
                data.IsFired = false;
            }
    }

    public void Play(bool loop)
    {
        this.loop = loop;
        (_frame, _passes, _frames, _seconds, isPlaying) = (0, 0, 0, 0, true);
        OnUpdate(FirstStep);
    }

    public void Stop() => (isPlaying, _passes) = (false, loopCount);
    public void Pause() => isPlaying = false;
    public void Resume() => isPlaying = !isStop;
    public void SetFrame(int frame) => _frame = frame;

    public void OnUpdate(float seconds)
    {
        if (!isPlaying)
            return;
        _seconds += speed * seconds;
        for (var i = 0; i < _events.Count; i++)
            if (_events[i] is { } data && data.Time <= _seconds)
                Fire(data);
        _frames += frameRate * seconds * speed;
        if (_frames < 1)
            return;
        var whole = (int)_frames;
        _frames -= whole;
        UpdateFrame(whole);
    }

    void Fire(EventData data)
    {
        if (data.IsFired)
            return;
        data.IsFired = true;
        data.Event.OnFire(_seconds);
    }

    /// <summary>Goes on by so many frames.</summary>
    public void UpdateFrame(int frames)
    {
        _frame += frames;
        if (_frame >= totalFrame)
            EndPass();
    }

    void EndPass()
    {
        _passes++;
        if (loop || _passes < loopCount)
            _frame = 0;
        else
        {
            Stop();
            _finish?.Event.OnFire(_seconds);
        }
        // What stands behind the end happens at the end.
        for (var i = 0; i < _events.Count; i++)
            if (_events[i] is { } data)
            {
                Fire(data);
                data.IsFired = false;
                data.Event.OnReset();
            }
        _seconds = 0;
    }
}
