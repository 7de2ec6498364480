/*
 * Steps an image through a list of materials by time. Each engine frame adds to a clock, and once
 * that exceeds fSep, Play shows the material after curFrame and runs the callbacks registered for
 * it. Enabling the script shows curFrame again, so a movie resumes where it stood. Without
 * materials Play does nothing.
 */
namespace Vela.Client;

/// <summary>Plays materials one after another on its object's image.</summary>
public class FrameMovie : Script
{
    public delegate void delegateMovieEvent();

    readonly Dictionary<int, List<delegateMovieEvent>> dMovieEvents = [];
    float fDelta;

    public List<Material>? m_materials { get; set; }
    [Authored] public string path { get; set; } = "";
    [Authored] public string movieName { get; set; } = "movieName";
    /// <summary>Seconds for each of them.</summary>
    [Authored] public float fSep { get; set; } = .05f;
    [Authored] public bool IsLoop { get; set; } = true;
    /// <summary>Its object goes when a movie without a loop ends.</summary>
    [Authored] public bool hide { get; set; } = true;
    /// <summary>A movie without a loop has ended.</summary>
    public Action? action { get; set; }

    public int curFrame { get; private set; }
    public int FrameCount => m_materials?.Count ?? 0;
    public float showerWidth => Get<Image>()?.rect.size.X ?? 0;
    public float showerHeight => Get<Image>()?.rect.size.Y ?? 0;

    /// <summary>
    /// iFrame must not be negative. With 8 materials, Play(8) shows 0 in a loop; otherwise the
    /// movie ends and stays on 7, whose callbacks run then too.
    /// </summary>
    public void Play(int iFrame)
    {
        if (m_materials is not { Count: > 0 } frames)
            return;
        if (iFrame >= frames.Count)
        {
            iFrame = 0;
            if (!IsLoop)
            {
                // Runs before the object and script are switched off, so the lines below override
                // what it sets there. It may call Finish, which leaves m_materials null.
                action?.Invoke();
                iFrame = frames.Count - 1;
                sceneObject.SetActive(!hide);
                enabled = false;
                if (m_materials is null)
                    return; // the call finished it
            }
        }
        curFrame = iFrame;
        if (Get<Image>() is { } image)
        {
            image.material = frames[iFrame];
            image.SetNativeSize();
        }
        // Loops over a copy, because a callback may register or unregister others for this frame.
        if (dMovieEvents.TryGetValue(iFrame, out var calls))
            foreach (var call in calls.ToArray())
                call();
    }

    public void Finish()
    {
        sceneObject.SetActive(false);
        if (Get<Image>() is { } image)
            image.material = null;
        m_materials = null;
    }

    /// <summary>Calls back whenever a frame shows.</summary>
    public void RegistMovieEvent(int frame, delegateMovieEvent delEvent)
    {
        if (!dMovieEvents.TryGetValue(frame, out var calls))
            dMovieEvents[frame] = calls = [];
        calls.Add(delEvent);
    }

    public void UnregistMovieEvent(int frame, delegateMovieEvent delEvent) => dMovieEvents.GetValueOrDefault(frame)?.Remove(delEvent);

    protected override void Enabled() => Play(curFrame);

    protected override void Frame()
    {
        fDelta += Clock.Delta;
        if (fDelta <= fSep)
            return;
        // Drops the surplus time, so a long delay advances one material and skips none.
        fDelta = 0;
        Play(curFrame + 1);
    }
}
