/*
 * Steps an image through a list of sprites and calls handlers at set times on the way. Created
 * loads the sprites through Prepare, FirstFrame may start them with Play, and Frame feeds the
 * clock to OnUpdate, which fires due events, moves m_curFrame and hands over to ReachEnd once that
 * index leaves the list. ReachEnd either begins another run or ends playback. Names changed in
 * anims take effect through Reload, which also stops playback, so Play has to follow.
 */
namespace Vela.Client;

/// <summary>Plays sprites one after another on its object's image.</summary>
public class UIImageAnimation : Script
{
    public delegate void AnimationEventHandler(float time, object? args);

    /// <summary>Something to do at a time of each run.</summary>
    sealed class AnimEvent(float time, AnimationEventHandler? handler, object? args)
    {
        public readonly float time = time;
        bool m_isFired;

        public void Fire(float t)
        {
            if (m_isFired)
                return;
            // Marked before the call, so that a handler which itself drives OnUpdate does not fire
            // a second time.
            m_isFired = true;
            handler?.Invoke(t, args);
        }

        public void Reset() => m_isFired = false;
    }

    const int FinishId = 0xADDBEEF;

    Image? m_image;
    readonly List<Sprite?> m_animSprites = [];
    /// <summary>
    /// The index is the number given to callers. Removal therefore leaves a null, which keeps the
    /// other numbers valid, and a later add fills the first null.
    /// </summary>
    readonly List<AnimEvent?> m_animEvents = [];
    AnimEvent? m_finishAnimEvent;
    bool m_prepared;
    int m_curFrame = -1, m_playCount;
    float m_frameTimer, m_accumTime;

    /// <summary>Names of the sprites.</summary>
    [Authored] public List<string> anims { get; set; } = [];
    /// <summary>Sprites a second.</summary>
    [Authored] public float frameRate { get; set; } = 30;
    [Authored] public float speed { get; set; } = 1;
    /// <summary>Backwards; then each step shows the next sprite, however long it took.</summary>
    [Authored] public bool isReverse { get; set; }
    /// <summary>Turns at its ends.</summary>
    [Authored] public bool isPingPong { get; set; }
    /// <summary>Runs until it ends; -1 for no end.</summary>
    [Authored] public int loopCount { get; set; } = -1;
    [Authored] public bool playOnAwake { get; set; } = true;

    public bool loop { get => loopCount == -1; set => loopCount = value ? -1 : 1; }
    public bool isPlaying { get; private set; }
    /// <summary>
    /// Without an end, a count that rises from 0 does not meet -1; Stop sets it there, which keeps
    /// Resume from starting playback.
    /// </summary>
    public bool isStop => m_playCount == loopCount;

    public void Prepare()
    {
        if (m_prepared)
            return;
        m_prepared = true;
        Reload();
    }

    /// <summary>Takes the names anew.</summary>
    public void Reload()
    {
        m_image = Get<Image>();
        isPlaying = false;
        Rewind();
        m_animSprites.Clear();
        foreach (var sprite in anims)
            m_animSprites.Add(UISpriteManager.GetSprite(sprite));
    }

    void Rewind()
    {
        (m_curFrame, m_playCount) = (0, 0);
        (m_frameTimer, m_accumTime) = (0, 0);
    }

    public void Play()
    {
        Prepare();
        if (m_animSprites.Count == 0)
            return;
        Rewind();
        isPlaying = true;
    }

    /// <summary>From a sprite chosen by chance.</summary>
    public void PlayRandom()
    {
        Play();
        // Chosen after Play, whose Rewind puts the index at 0.
        m_curFrame = Chance.Range(0, m_animSprites.Count);
    }

    public void Pause() => isPlaying = false;
    public void Resume() => isPlaying = !isStop;

    /// <summary>Ends it: only playing starts it again.</summary>
    public void Stop()
    {
        isPlaying = false;
        m_playCount = loopCount;
    }

    public void SetFrame(int frame) => m_curFrame = frame;
    public Sprite? GetCurSprite() => m_curFrame >= 0 && m_curFrame < m_animSprites.Count ? m_animSprites[m_curFrame] : null;

    /// <summary>One step in time; true when another sprite shows.</summary>
    public bool OnUpdate(float deltaTime, bool setSprite)
    {
        if (!isPlaying)
            return false;
        // Speed scales both clocks: at speed 2, an event at time 1 is due after half a second.
        m_accumTime += speed * deltaTime;
        // Goes by index because a handler may add or remove events, and a changed list breaks
        // foreach.
        for (var i = 0; i < m_animEvents.Count; i++)
            if (m_animEvents[i] is { } due && due.time <= m_accumTime)
                due.Fire(m_accumTime);
        m_frameTimer += speed * deltaTime * frameRate;
        if (m_frameTimer < 1)
            return false;
        // Whole steps are taken and the rest is kept, so uneven frames do not shift the rate: at
        // 30 sprites a second, .05 s gives 1.5, one step now and .5 carried over.
        var frames = (int)m_frameTimer;
        m_frameTimer -= frames;
        m_curFrame += isReverse ? -1 : frames;
        if (m_curFrame < 0 || m_curFrame >= m_animSprites.Count)
            ReachEnd();
        // After the last run the index lies outside the list, so the image keeps the sprite it
        // had.
        if (setSprite && m_curFrame >= 0 && m_curFrame < m_animSprites.Count && m_image.Alive() is { } image)
            image.sprite = m_animSprites[m_curFrame];
        return true;
    }

    void ReachEnd()
    {
        m_playCount++;
        // Each pass counts as a run, in ping-pong too. With loopCount 2, the first end makes the
        // count 1 and goes on; the second makes it 2 and stops.
        if (loopCount == -1 || m_playCount < loopCount)
        {
            // A turn begins on the end sprite again: in single steps, four sprites show as 0 1 2 3
            // 3 2 1 0 0.
            isReverse ^= isPingPong;
            m_curFrame = isReverse ? m_animSprites.Count - 1 : 0;
        }
        else
        {
            m_playCount = loopCount;
            isPlaying = false;
            m_finishAnimEvent?.Fire(m_accumTime);
        }
        // Events whose time the run did not reach fire now, while those already fired ignore the
        // call. The marks are cleared afterwards, ready for the next run.
        for (var i = 0; i < m_animEvents.Count; i++)
            m_animEvents[i]?.Fire(m_accumTime);
        foreach (var next in m_animEvents)
            next?.Reset();
        m_accumTime = 0;
    }

    /// <summary>Calls back at a time of each run; below 0, once at the end of the last one. Gives the number to remove it by.</summary>
    public int AddAnimEventHandler(float time, AnimationEventHandler? handler, object? args)
    {
        var added = new AnimEvent(time, handler, args);
        if (time < 0)
        {
            // One finish handler is held, so a new one takes the place of the last.
            m_finishAnimEvent = added;
            return FinishId;
        }
        var free = m_animEvents.IndexOf(null);
        if (free < 0)
            m_animEvents.Add(added);
        else
            m_animEvents[free] = added;
        return free < 0 ? m_animEvents.Count - 1 : free;
    }

    public void RemoveAnimEventHandler(int Id)
    {
        if (Id == FinishId)
            m_finishAnimEvent = null;
        else if (Id >= 0 && Id < m_animEvents.Count)
            m_animEvents[Id] = null;
    }

    protected override void Created() => Prepare();

    protected override void FirstFrame()
    {
        if (playOnAwake)
            Play();
    }

    protected override void Frame() => OnUpdate(Clock.Delta, true);

    protected override void Destroyed()
    {
        foreach (var sprite in m_animSprites)
            UISpriteManager.FreeSprite(sprite);
        m_animSprites.Clear();
    }
}
