namespace Vela.Client;

/// <summary>Messages that wait to be shown.</summary>
sealed class MessageQueue
{
    const int MostNotices = 100, TicksToForget = 6;

    readonly List<SystemInfoTpl> _notices = [];
    readonly Queue<SystemInfoTpl> _texts = [];
    /// <summary>Numbers that were told a short while ago and are not told again yet.</summary>
    readonly Queue<int> _fresh = [];
    int _ticks;

    public bool HasNotices => _notices.Count > 0;

    public void Add(SystemInfoTpl message)
    {
        if (message.DisplayModel == MessageKind.Important)
            AddNotice(message);
        else
            AddText(message);
    }

    /// <summary>Lower ones go first. When too many wait, the next one goes unread.</summary>
    void AddNotice(SystemInfoTpl notice)
    {
        if (_notices.Count >= MostNotices)
            _notices.RemoveAt(0);
        var at = _notices.FindIndex(other => other.SortIdx > notice.SortIdx);
        _notices.Insert(at < 0 ? _notices.Count : at, notice);
    }

    public string TakeNotice()
    {
        var text = _notices[0].fContent;
        _notices.RemoveAt(0);
        return text;
    }

    void AddText(SystemInfoTpl message)
    {
        if (message.Merge == 1)
        {
            if (_fresh.Contains(message.ID))
                return;
            _fresh.Enqueue(message.ID);
        }
        _texts.Enqueue(message);
    }

    /// <summary>The next text if there is one. False when nothing is left to wait for.</summary>
    public bool Tick(out string? text)
    {
        if (_fresh.Count > 0 && ++_ticks >= TicksToForget)
        {
            _ticks = 0;
            _fresh.Dequeue();
        }
        text = _texts.TryDequeue(out var message) ? message.fContent : null;
        return _texts.Count + _fresh.Count > 0;
    }

    public void Clear()
    {
        _notices.Clear();
        ClearTexts();
    }

    public void ClearTexts()
    {
        _texts.Clear();
        _fresh.Clear();
        _ticks = 0;
    }
}
