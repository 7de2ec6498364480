namespace Vela.Server;

/// <summary>Work that is done bit by bit while there is time, or at once when somebody needs all of it. What it asks for on its way finds as much as is there.</summary>
sealed class Parts(IEnumerable<object> work)
{
    IEnumerator<object>? _left = work.GetEnumerator();

    public bool IsDone => _left is null;

    /// <summary>False when nothing is left.</summary>
    public bool DoNext()
    {
        if (_left is not { } left)
            return false;
        _left = null;
        if (left.MoveNext())
            _left = left;
        return _left is not null;
    }

    public void DoAll()
    {
        while (DoNext()) { }
    }
}
