namespace Vela.Engine;

/// <summary>
/// A scrolled list of any length that keeps only the cells in sight. It asks for a cell, has it filled, and gives it
/// back once out of sight. A layout group on the content says how cells lie: one after another, of any sizes, or in a grid.
/// </summary>
public class LoopList : ScrollView
{
    readonly List<SceneObject> _cells = [];
    int _first, _across;

    // Lengths of the lines that were seen; those never seen count as long as the first one was.
    readonly List<float> _lengths = [];
    float _usual;
    /// <summary>Length of all lines before the first cell, and of all lines, each with the gap after it.</summary>
    double _before, _whole;

    float _rollSpeed, _rollTarget;
    int _rollLine = -1;
    Action? _rollEnd;

    [Authored] public int totalCount { get; set; }

    /// <summary>Brings the cell for an entry; it may come from one template or another.</summary>
    public Func<int, SceneObject?>? spawn { get; set; }
    /// <summary>Fills a cell for an entry; the last value is what <see cref="RefreshCells"/> was told.</summary>
    public Action<SceneObject, int, bool>? fill { get; set; }
    /// <summary>Takes back a cell; without it, cells out of sight are destroyed.</summary>
    public Action<Transform, int>? despawn { get; set; }
    /// <summary>Hears, when the list moved, how many pages lie before the view: 1.5 is half way from the second to the third.</summary>
    public Action<float>? moved { get; set; }

    /// <summary>The first entry that has a cell, and how many have one.</summary>
    public int firstCell => _first;
    public int cellCount => _cells.Count;

    /// <summary>The cell of an entry, if it has one.</summary>
    public SceneObject? CellAt(int index) => index >= _first && index < _first + _cells.Count ? _cells[index - _first].Alive() : null;

    LayoutGroup Group => content!.Group ?? content.sceneObject.Get<LayoutGroup>() ?? (vertical ? content.sceneObject.GetOrAdd<VerticalGroup>() : content.sceneObject.GetOrAdd<HorizontalGroup>());

    int Axis => vertical ? 1 : 0;
    float ViewLength => View.size[Axis];
    float Gap => Group switch { GridGroup g => g.spacing[Axis], LineGroup l => l.spacing, _ => 0 };
    float PaddingBefore => Axis == 0 ? Group.padding.X : Group.padding.Y;
    float PaddingAfter => Axis == 0 ? Group.padding.Z : Group.padding.W;

    /// <summary>Cells side by side.</summary>
    int Across => Group is GridGroup g ? g.Across(Axis) : 1;
    int LineCount => (totalCount + Across - 1) / Across;

    /// <summary>How far the view has gone into the content.</summary>
    float Offset
    {
        get => Axis == 1 ? ContentTop - View.rect.Top : View.rect.Left - content!.localPosition.X - content.rect.Left;
        set => MoveContent(Axis == 1 ? new(0, value - Offset) : new(Offset - value, 0));
    }

    float ContentTop => content!.localPosition.Y + content.rect.Top;

    public void ClearCells()
    {
        for (var i = 0; i < _cells.Count; i++) // a pool gives them out in this order: the same rows get the same cells again
            Despawn(_cells[i], _first + i);
        _cells.Clear();
        _first = 0;
        EndRoll();
    }

    /// <summary>Shows the list from an entry on.</summary>
    public void RefillCells(int from = 0) => Refill(() => StartOf(Math.Clamp(from, 0, Math.Max(totalCount - 1, 0)) / Across));

    /// <summary>Shows the last entries.</summary>
    public void RefillCellsFromEnd() => Refill(() => float.MaxValue);

    void Refill(Func<float> offset)
    {
        ClearCells();
        StopMovement();
        if (content.Alive() is null)
            return;
        HoldAtStart();
        _across = Across;
        _lengths.Clear();
        (_before, _whole, _usual) = (0, 0, 0);
        if (totalCount <= 0)
        {
            ResizeContent();
            Offset = 0;
            return;
        }
        LearnUsualLength();
        // Lines seen for the first time may be longer or shorter than thought, which moves the end.
        for (var round = 0; round < 4; round++)
        {
            var wanted = Math.Clamp(offset(), 0, Math.Max(ContentLength - ViewLength, 0));
            if (round > 0 && MathF.Abs(wanted - Offset) < .5f)
                break;
            Offset = wanted;
            FillView();
        }
    }

    /// <summary>The content is held by its upper left corner, so that a new length leaves what is seen where it is.</summary>
    void HoldAtStart()
    {
        var (min, max, pivot) = (content!.anchorMin, content.anchorMax, content.pivot);
        min[Axis] = max[Axis] = pivot[Axis] = Axis;
        (content.anchorMin, content.anchorMax, content.pivot) = (min, max, pivot);
    }

    void LearnUsualLength()
    {
        if (Group is GridGroup g)
            _usual = g.cellSize[Axis] + Gap;
        else if (Spawn(0) is { } cell)
        {
            _cells.Add(cell);
            _usual = LengthOf(cell) + Gap;
        }
        _whole = (double)_usual * LineCount;
        ResizeContent();
    }

    float Length(int line) => line < _lengths.Count && _lengths[line] > 0 ? _lengths[line] : _usual;

    /// <summary>Where a line begins, counted from the start of the content.</summary>
    float StartOf(int line)
    {
        var start = _before;
        for (var i = _first / Across; i < line; i++)
            start += Length(i);
        for (var i = _first / Across - 1; i >= line; i--)
            start -= Length(i);
        return (float)start + (line > 0 ? PaddingBefore : 0);
    }

    float ContentLength => PaddingBefore + PaddingAfter + (float)Math.Max(_whole - Gap, 0);

    void ResizeContent()
    {
        var group = Group;
        (group.ListAxis, group.ListBefore, group.ListLength) = (Axis, (float)_before, ContentLength);
        content!.SetSize(Axis, ContentLength);
    }

    SceneObject? Spawn(int index)
    {
        if (spawn?.Invoke(index).Alive() is not { } cell)
            return null;
        cell.transform.SetParent(content!, keepWorld: false);
        cell.SetActive(true);
        fill?.Invoke(cell, index, false);
        return cell;
    }

    void Despawn(SceneObject? cell, int index)
    {
        if (cell.Alive() is not { } living)
            return;
        if (despawn is null) DestroyNow(living);
        else despawn(living.transform, index);
    }

    /// <summary>A cell's length along the list, after its own layout. None is so short that thousands would be in sight.</summary>
    float LengthOf(SceneObject cell) => Math.Max(cell.rect is { } r ? LengthOf(r) : 0, 4);

    float LengthOf(UIRect r)
    {
        var group = (LineGroup)Group;
        if (group.controlWidth && Axis == 1)
            r.SetSize(0, content!.size.X - group.padding.X - group.padding.Z);
        if (r.Group is not null || r.Fitter is not null)
            Layout.RebuildNow(r);
        return (Axis == 0 ? group.controlWidth : group.controlHeight) ? Layout.PreferredSize(r, Axis) : r.size[Axis];
    }

    /// <summary>Notes how long a line really is; true when that differs from what was thought.</summary>
    bool Learn(int line, float length, out float longer)
    {
        longer = length - Length(line);
        while (_lengths.Count <= line)
            _lengths.Add(0);
        _lengths[line] = length;
        _whole += longer;
        return MathF.Abs(longer) > .01f;
    }

    /// <summary>Takes back cells out of sight and brings those that came into it.</summary>
    void FillView()
    {
        var across = Across;
        if (across != _across)
        {
            RefillCells(_first);
            return;
        }
        float From() => Offset - PaddingBefore; // a line that comes in above moves it
        var (from, to) = (From(), From() + ViewLength);
        var changed = false;
        // A jump leaves all cells behind.
        if (_cells.Count > 0 && (EndOfCells < from - ViewLength || _before > to + ViewLength))
        {
            ClearFarCells(from);
            changed = true;
        }
        while (_cells.Count > across && _before + Length(_first / across) <= from)
        {
            _before += Length(_first / across);
            RemoveLine(atStart: true);
            changed = true;
        }
        while (_cells.Count > across && EndOfCells - Length((_first + _cells.Count - 1) / across) >= to)
        {
            RemoveLine(atStart: false);
            changed = true;
        }
        while (_first > 0 && _before > From())
        {
            if (!AddLineBefore())
                break;
            changed = true;
        }
        while (_first + _cells.Count < totalCount && (EndOfCells < From() + ViewLength || (_first + _cells.Count) % across != 0)) // the last row may have room
        {
            if (!AddLineAfter())
                break;
            changed = true;
        }
        if (!changed)
            return;
        ResizeContent();
        Group.PlaceChildren();
    }

    /// <summary>Where the line after the last cell begins.</summary>
    double EndOfCells
    {
        get
        {
            var (end, across) = (_before, Across);
            for (var i = 0; i < _cells.Count; i += across)
                end += Length((_first + i) / across);
            return end;
        }
    }

    void ClearFarCells(float from)
    {
        for (var i = _cells.Count - 1; i >= 0; i--)
            Despawn(_cells[i], _first + i);
        _cells.Clear();
        var (line, start) = (0, 0d);
        var last = Math.Max(LineCount - 1, 0);
        while (line < last && start + Length(line) <= from)
            start += Length(line++);
        (_first, _before) = (line * Across, start);
    }

    void RemoveLine(bool atStart)
    {
        var across = Across;
        var count = atStart ? across : (_first + _cells.Count - 1) % across + 1;
        var at = atStart ? 0 : _cells.Count - count;
        for (var i = 0; i < count; i++)
            Despawn(_cells[at + i], _first + at + i);
        _cells.RemoveRange(at, count);
        if (atStart)
            _first += count;
    }

    bool AddLineAfter()
    {
        var (next, across) = (_first + _cells.Count, Across);
        var count = Math.Min(across - next % across, totalCount - next);
        for (var i = 0; i < count; i++)
        {
            if (Spawn(next + i) is not { } cell)
                return false;
            cell.transform.SetAsLastSibling();
            _cells.Add(cell);
        }
        if (Group is LineGroup)
            Learn(next, LengthOf(_cells[^1]) + Gap, out _);
        return true;
    }

    bool AddLineBefore()
    {
        var across = Across;
        for (var i = 0; i < across; i++)
        {
            if (Spawn(_first - 1) is not { } cell)
                return false;
            cell.transform.SetAsFirstSibling();
            _cells.Insert(0, cell);
            _first--;
        }
        _before -= Length(_first / across);
        // What is seen stays, however long the line above turns out to be.
        if (Group is LineGroup && Learn(_first, LengthOf(_cells[0]) + Gap, out var longer))
            Shift(longer);
        if (_first == 0)
        {
            Shift((float)-_before);
            _before = 0;
        }
        return true;
    }

    void Shift(float way)
    {
        ResizeContent();
        var offset = Axis == 1 ? new Vector2(0, way) : new(-way, 0);
        MoveContent(offset);
        KeepGrip(offset);
    }

    /// <summary>Fills the cells in sight anew, where they are; after a change of the count it adds and takes back cells as needed.</summary>
    public void RefreshCells(bool countChanged = true, bool refresh = true)
    {
        if (content.Alive() is null)
            return;
        if (countChanged)
        {
            if (_cells.Count == 0 || totalCount == 0)
            {
                RefillCells();
                return;
            }
            while (_cells.Count > 0 && _first + _cells.Count > totalCount)
            {
                Despawn(_cells[^1], _first + _cells.Count - 1);
                _cells.RemoveAt(_cells.Count - 1);
            }
            if (_lengths.Count > LineCount)
                _lengths.RemoveRange(LineCount, _lengths.Count - LineCount);
            _whole = 0;
            for (var i = 0; i < LineCount; i++)
                _whole += Length(i);
            if (_cells.Count == 0)
            {
                RefillCellsFromEnd();
                return;
            }
            ResizeContent();
        }
        for (var i = 0; i < _cells.Count; i++)
            if (_cells[i].Alive() is { } cell)
                fill?.Invoke(cell, _first + i, refresh);
        FollowSizes();
        FillView();
    }

    /// <summary>Cells may have grown or shrunk since they were placed.</summary>
    void FollowSizes()
    {
        if (Group is not LineGroup)
            return;
        var changed = false;
        for (var i = 0; i < _cells.Count; i++)
            if (_cells[i].Alive() is { } cell)
                changed |= Learn(_first + i, LengthOf(cell) + Gap, out _);
        if (!changed)
            return;
        ResizeContent();
        Group.PlaceChildren();
    }

    /// <summary>Rolls to an entry at so many units a second.</summary>
    public void ScrollTo(int index, float speed, Action? end = null)
    {
        StopMovement();
        (_rollLine, _rollSpeed, _rollEnd) = (Math.Clamp(index, 0, Math.Max(totalCount - 1, 0)) / Across, MathF.Abs(speed), end);
    }

    /// <summary>Rolls so many pages on, or back.</summary>
    public void ScrollPages(int pages, float speed, Action? end = null)
    {
        StopMovement();
        _rollTarget = MathF.Max(MathF.Round(Offset / PageLength) + pages, 0) * PageLength;
        (_rollLine, _rollSpeed, _rollEnd) = (-1, MathF.Abs(speed), end);
    }

    /// <summary>As many whole lines as the view holds.</summary>
    float PageLength => _usual <= 0 ? Math.Max(ViewLength, 1) : Math.Max(MathF.Floor((ViewLength + Gap + .5f) / _usual), 1) * _usual;

    public override void StopMovement()
    {
        base.StopMovement();
        EndRoll();
    }

    /// <summary>Whoever waits for the end of a page needs to hear, too, that a swipe or other entries have broken it off.</summary>
    void EndRoll()
    {
        var end = _rollEnd;
        (_rollSpeed, _rollEnd) = (0, null);
        end?.Invoke();
    }

    void Roll()
    {
        var target = Math.Clamp(_rollLine >= 0 ? StartOf(_rollLine) : _rollTarget, 0, Math.Max(ContentLength - ViewLength, 0));
        var way = target - Offset;
        var step = _rollSpeed * Clock.RealDelta;
        if (MathF.Abs(way) > step)
        {
            Offset += MathF.Sign(way) * step;
            return;
        }
        Offset = target;
        EndRoll();
    }

    protected internal override void LateFrame()
    {
        if (content.Alive() is null)
            return;
        if (_rollSpeed > 0)
            Roll();
        base.LateFrame();
    }

    private protected override void Moved()
    {
        if (totalCount > 0)
            FillView();
        base.Moved();
        moved?.Invoke(Offset / PageLength);
    }

    protected internal override void RectChanged()
    {
        if (IsActive && _cells.Count > 0 && content.Alive() is not null)
            FillView();
    }
}
