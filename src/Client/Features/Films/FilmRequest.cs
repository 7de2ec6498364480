using static Vela.Client.SequenceControl;

namespace Vela.Client;

/// <summary>A film that somebody asked for: its parts, what it needs to know of them, and who wants to hear of its end.</summary>
sealed class FilmRequest(CGMode mode)
{
    /// <summary>A figure that doesn't come is missed no longer than this.</summary>
    const double LongestWait = 4;

    /// <summary>A part, and its sequence once that is loaded.</summary>
    sealed class Part(TplCG row)
    {
        public readonly TplCG Row = row;
        public SceneObject? Sequence;
        public bool IsHere, IsDropped;
    }

    readonly List<Part> _parts = [];
    int _next;
    double _actorsCalled;
    bool _hasShown;

    public CGMode Mode => mode;
    public UserDelegate Over { get; } = new();
    public List<TplCG> Rows { get; set; } = [];
    /// <summary>How the actors look whom the asker brings along.</summary>
    public List<AssemblerControl.AssembleRoleForCustom> Actors { get; } = [];
    /// <summary>Job and sex of the one, and of the other.</summary>
    public (int Job1, int Sex1, int Job2, int Sex2) Couple { get; set; }
    /// <summary>Figures that are still on their way.</summary>
    public int ActorsComing { get; set; }
    /// <summary>A word screen comes before it.</summary>
    public bool HasWord => Rows[0].Word.Length > 0;
    public bool WordIsOver { get; set; }
    /// <summary>Nothing of it was shown before the part that was taken last.</summary>
    public bool IsFirst { get; private set; } = true;
    public bool IsOver { get; private set; }
    /// <summary>Whose card it shows; 0 for nobody's.</summary>
    public int Boss { get; private set; }

    /// <summary>The player may skip it.</summary>
    public bool CanBeSkipped => Rows is [{ IsSkipCG: 1 }, ..];
    public float LongestTime => Rows.Sum(static row => row.TotalTime);

    public void Load()
    {
        foreach (var row in Rows)
            _parts.Add(new(row));
        foreach (var part in _parts)
            AssetManager.LoadAsync($"{ResourceDefine.MoviesPath}{part.Row.Resource}/Sequence", AssetManager.TYPERES.ETE_PREFAB, args =>
            {
                part.IsHere = true;
                if (args is not [SceneObject template])
                {
                    LogHelper.Warning($"[CG] {part.Row.ID} is left out: there is no sequence {part.Row.Resource}");
                    return;
                }
                if (!IsOver && !part.IsDropped)
                    part.Sequence = Place(template, part.Row);
                AssetManager.Unload(template);
            });
    }

    static SceneObject Place(SceneObject template, TplCG row)
    {
        var sequence = EngineObject.Copy(template);
        sequence.SetActive(false);
        sequence.name = "Sequence";
        sequence.transform.position = TemplateUtilTools.ParseVector3(row.Position);
        sequence.transform.eulerAngles = TemplateUtilTools.ParseVector3(row.Rotation);
        return sequence;
    }

    /// <summary>All that it shows is there, or won't come. The first question after the sequences have arrived calls their actors.</summary>
    public bool IsReady()
    {
        if (_parts.Exists(static part => !part.IsHere))
            return false;
        if (_actorsCalled == 0)
        {
            _actorsCalled = Clock.RealTime;
            foreach (var part in _parts)
                if (part.Sequence.Alive() is { } sequence)
                    FilmCast.AssembleModels(this, sequence);
        }
        if (ActorsComing <= 0)
            return true;
        if (Clock.RealTime - _actorsCalled < LongestWait)
            return false;
        LogHelper.Warning($"[CG] {Rows[0].ID} goes on without {ActorsComing} of its figures");
        ActorsComing = 0;
        return true;
    }

    /// <summary>The next part that can be shown. It belongs to the caller.</summary>
    public (TplCG Row, SceneObject Sequence)? TakeNext()
    {
        while (_next < _parts.Count)
        {
            var part = _parts[_next++];
            var sequence = part.Sequence;
            part.Sequence = null;
            if (sequence == null)
                continue;
            (IsFirst, _hasShown) = (!_hasShown, true);
            var cards = new List<CGBossPanelEvent>();
            sequence.GetAll(cards, children: true, inactive: true);
            if (cards.Find(static card => card.bShow) is { } shown)
                Boss = UtilTools.IntParse(shown.bossId);
            return (part.Row, sequence);
        }
        return null;
    }

    /// <summary>No further part follows.</summary>
    public void DropRest()
    {
        foreach (var part in _parts)
        {
            (part.IsHere, part.IsDropped) = (true, true);
            FilmCast.Dismiss(part.Sequence);
            part.Sequence = null;
        }
        _next = _parts.Count;
    }

    public void End()
    {
        IsOver = true;
        DropRest();
    }
}
