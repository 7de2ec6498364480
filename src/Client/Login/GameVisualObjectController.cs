/*
 * Changes scene objects for a limited time and then restores them. Objects are registered under a
 * number or a name; a request looks the object up, builds a behavior for it and applies the change
 * at once. A change with a duration is kept in a list per object, and Step feeds it milliseconds
 * until it restores the object and drops out. Removing a registration restores the object early. A
 * later state change takes over the remembered usual state from the first one still listed, so
 * that it doesn't take a changed look for the usual one.
 */
namespace Vela.Client;

public interface IGameBehaviorArgs;

/// <summary>Changes an object for a while.</summary>
public interface IGameBehavior
{
    bool Initilize(IGameBehaviorArgs args);
    /// <param name="nTick">Milliseconds.</param>
    void Step(int nTick);
    bool IsFinish();
    /// <summary>Puts the object back.</summary>
    void Finish();
}

public interface IGameVisualController
{
    void OnSetUIState(int nControlId, int nFlag, int nDuration, bool bAppendText);
    void OnSetUIState(string strName, int nFlag, int nDuration, bool bAppendText);
    void OnVisualObjectBehavior(int nVisualId, int nBehaviorId, IGameBehaviorArgs args);
    void OnVisualObjectBehavior(string strName, int nBehaviorId, IGameBehaviorArgs args);
}

/// <param name="Flag">1 shows the object, 2 hides it and switches its control off, 4 switches that on. With 1 or 4 only the other half of 2 counts.</param>
/// <param name="Duration">In milliseconds; below 1 the change stays.</param>
/// <param name="ShowTime">The object's text tells the seconds.</param>
public sealed record VisualBehaviorStateChange(int Flag, int Duration, bool ShowTime) : IGameBehaviorArgs;

/// <summary>
/// Defaults for a behavior that does all its work in Initilize: it counts as finished at once, so
/// the controller doesn't keep or step it. One that lasts must override IsFinish as well as Step.
/// </summary>
public abstract class GameBehavior : IGameBehavior
{
    public SceneObject? Go { get; set; }

    public virtual bool Initilize(IGameBehaviorArgs args) => true;
    public virtual void Step(int nTick) { }
    public virtual bool IsFinish() => true;
    public virtual void Finish() { }
}

/// <summary>Shows or hides an object and switches its control on or off.</summary>
public sealed class GameBehaviorState : GameBehavior
{
    const int Show = 1, HideAndDisable = 2, Enable = 4;

    VisualBehaviorStateChange m_args = new(0, 0, false);
    int m_nElapsed;
    Selectable? m_ui;
    Text? m_uiText;
    bool m_bOrigActived, m_bOrigEnabled, m_bFinished;
    string m_strOrigText = "";

    public override bool Initilize(IGameBehaviorArgs args)
    {
        if (Go.Alive() is not { } go || args is not VisualBehaviorStateChange change)
            return false;
        m_args = change;
        m_bOrigActived = go.activeSelf;
        if (go.Get<Selectable>() is { } control)
        {
            m_ui = control;
            m_bOrigEnabled = control.interactable;
            // Seconds are shown only on objects that have a control, since the text is looked for
            // in this branch.
            if (change.ShowTime && go.GetInChildren<Text>() is { } text)
                (m_uiText, m_strOrigText) = (text, text.text);
        }
        // Show wins over hide: flag 3 shows the object and switches its control off, while 6 hides
        // it and switches the control on.
        if ((change.Flag & (Show | HideAndDisable)) != 0)
            go.SetActive((change.Flag & Show) != 0);
        if (m_ui.Alive() is { } changed && (change.Flag & (Enable | HideAndDisable)) != 0)
            changed.interactable = (change.Flag & Enable) != 0;
        // Without a duration it is finished already, so Finish returns early and the change stays.
        m_bFinished = change.Duration < 1;
        return true;
    }

    /// <summary>Another change goes on: how the object usually is, that one knows.</summary>
    internal void TakeUsual(GameBehaviorState earlier)
    {
        (m_bOrigActived, m_bOrigEnabled) = (earlier.m_bOrigActived, earlier.m_bOrigEnabled);
        // The text that this one read may already carry seconds, such as "Start(2s)"; the earlier
        // one holds it without them.
        if (earlier.m_uiText.Alive() is not null)
            m_strOrigText = earlier.m_strOrigText;
    }

    public override void Step(int nTick)
    {
        m_nElapsed += nTick;
        // With a duration of 3000 and the text "Start", 1500 ms elapsed give "Start(1s)", and at
        // 3000 the object is restored.
        if (m_nElapsed >= m_args.Duration)
            Finish();
        else if (m_uiText.Alive() is { } text)
            text.text = $"{m_strOrigText}({m_nElapsed / 1000}s)";
    }

    public override bool IsFinish() => m_bFinished;

    public override void Finish()
    {
        if (m_bFinished)
            return;
        m_bFinished = true;
        Go.Alive()?.SetActive(m_bOrigActived);
        if (m_ui.Alive() is { } control)
            control.interactable = m_bOrigEnabled;
        if (m_uiText.Alive() is { } text)
            text.text = m_strOrigText;
    }
}

/// <summary>Objects by number or name, and what changes them for a while. Its owner steps it.</summary>
public sealed class GameVisualObjectController : IGameVisualController
{
    const int StateChange = 1;

    readonly Dictionary<int, SceneObject> m_dictIdObjects = [];
    readonly Dictionary<string, SceneObject> m_dictNameObjects = [];
    readonly Dictionary<SceneObject, List<IGameBehavior>> m_dictRunningBehaivors = [];
    /// <summary>
    /// Holds the same objects as the keys of the dictionary above, so both must be changed
    /// together.
    /// </summary>
    readonly List<SceneObject> m_indexRunningBehaivors = [];

    /// <summary>
    /// Registering a number again replaces the object; changes running on the old one go on, as
    /// they are kept by object.
    /// </summary>
    public void RegisterVisualObject(int nId, SceneObject go) => m_dictIdObjects[nId] = go;
    public void RegisterVisualObject(string strName, SceneObject go) => m_dictNameObjects[strName] = go;

    /// <summary>An object that is changed at the moment is put back.</summary>
    public void RemoveVisualObject(int nId)
    {
        if (m_dictIdObjects.Remove(nId, out var go))
            PutBack(go);
    }

    /// <inheritdoc cref="RemoveVisualObject(int)"/>
    public void RemoveVisualObject(string strName)
    {
        if (m_dictNameObjects.Remove(strName, out var go))
            PutBack(go);
    }

    /// <summary>
    /// Works by object, so removing a number also ends changes that were begun under a name.
    /// </summary>
    void PutBack(SceneObject go)
    {
        if (!m_dictRunningBehaivors.Remove(go, out var running))
            return;
        m_indexRunningBehaivors.Remove(go);
        running.ForEach(static behavior => behavior.Finish());
    }

    public void OnSetUIState(int nControlId, int nFlag, int nDuration, bool bAppendText) =>
        OnVisualObjectBehavior(nControlId, StateChange, new VisualBehaviorStateChange(nFlag, nDuration, bAppendText));

    public void OnSetUIState(string strName, int nFlag, int nDuration, bool bAppendText) =>
        OnVisualObjectBehavior(strName, StateChange, new VisualBehaviorStateChange(nFlag, nDuration, bAppendText));

    public void OnVisualObjectBehavior(int nVisualId, int nBehaviorId, IGameBehaviorArgs args) => Begin(m_dictIdObjects.GetValueOrDefault(nVisualId), nBehaviorId, args);
    public void OnVisualObjectBehavior(string strName, int nBehaviorId, IGameBehaviorArgs args) => Begin(m_dictNameObjects.GetValueOrDefault(strName), nBehaviorId, args);

    void Begin(SceneObject? go, int nBehaviorId, IGameBehaviorArgs args)
    {
        // Unknown objects, unknown behaviors and refused arguments end here silently, and so do
        // changes that are finished at once and need no steps.
        if (go is null || CreateBehavior(go, nBehaviorId, args) is not { } behavior || behavior.IsFinish())
            return;
        // The list stays when its last behavior has ended, and is used again here.
        if (!m_dictRunningBehaivors.TryGetValue(go, out var running))
        {
            m_dictRunningBehaivors[go] = running = [];
            m_indexRunningBehaivors.Add(go);
        }
        if (running is [GameBehaviorState earlier, ..] && behavior is GameBehaviorState later)
            later.TakeUsual(earlier);
        running.Add(behavior);
    }

    public IGameBehavior? CreateBehavior(SceneObject go, int nBehaviorId, IGameBehaviorArgs args)
    {
        if (nBehaviorId != StateChange)
            return null;
        var behavior = new GameBehaviorState { Go = go };
        return behavior.Initilize(args) ? behavior : null;
    }

    /// <param name="nTick">Milliseconds since the last time.</param>
    public void Step(int nTick)
    {
        foreach (var go in m_indexRunningBehaivors)
        {
            var running = m_dictRunningBehaivors[go];
            // Backwards, since removing at i moves only entries that have been stepped already.
            for (var i = running.Count - 1; i >= 0; i--)
            {
                running[i].Step(nTick);
                if (running[i].IsFinish())
                    running.RemoveAt(i);
            }
        }
    }
}
