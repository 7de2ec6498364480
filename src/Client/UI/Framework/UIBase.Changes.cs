namespace Vela.Client;

public abstract partial class UIBase // what changes while it shows
{
    static List<(UIBase Owner, Action Draw)> _changed = [], _drawing = [];
    static int _drawn; // of those that are being drawn

    EventListeners? _listeners;

    /// <summary>What <c>OnOpen</c> adds here ends by itself when the panel or part is hidden, closed or opened anew.</summary>
    protected internal EventListeners Listeners => _listeners ??= new();

    internal virtual bool IsInSight => true;

    /// <summary>Has it drawn after each change of these, once in a frame, until it goes. For <c>OnOpen</c>, like <see cref="Listeners"/>.</summary>
    protected void Follow(Action draw, params ReadOnlySpan<IChanging?> changes)
    {
        foreach (var change in changes)
            Listeners.Add(change, () => DrawSoon(draw));
    }

    /// <summary>Something that it shows has changed: it is drawn at the end of this frame, once, however often this is called.</summary>
    protected internal void DrawSoon(Action draw)
    {
        if (!_changed.Contains((this, draw)) && _drawing.IndexOf((this, draw), _drawn) < 0)
            _changed.Add((this, draw));
    }

    private protected void EndListening() => _listeners?.Clear();

    /// <summary>The end of a frame. What changes meanwhile waits for the next one.</summary>
    internal static void DrawChanged()
    {
        (_changed, _drawing) = (_drawing, _changed);
        while (_drawn < _drawing.Count)
        {
            var (owner, draw) = _drawing[_drawn++];
            if (owner.Alive() is PanelLogic { IsAside: true })
                owner.DrawSoon(draw); // it comes back as things are then
            if (!owner.IsAlive() || !owner.IsInSight)
                continue;
            try
            {
                draw();
            }
            catch (Exception e)
            {
                LogHelper.Exception(e);
            }
        }
        _drawing.Clear();
        _drawn = 0;
    }
}
