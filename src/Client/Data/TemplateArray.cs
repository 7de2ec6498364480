namespace Vela.Client;

/// <summary>A table whose keys follow one another, so that a row is found by its place.</summary>
public abstract class TemplateArray<T> : TemplateTable<T> where T : class, ITemplate<int>, new()
{
    int _offset = -1; // key of the first row

    public override void Init()
    {
        var rows = data ?? [];
        for (var i = 0; i < rows.Length; i++)
        {
            var key = rows[i].GetKey();
            if (i == 0)
                _offset = key;
            if (key != _offset + i)
            {
                LogHelper.Error($" Discontinued ID(key) {key} at {typeof(T).Name} template, row {i}");
                break;
            }
            OnRowFinished(rows[i]);
        }
        OnFinished();
    }

    public bool HasTemplate(int entry) => Find(entry) is not null;

    public T? GetTemplate(int entry, bool allowNull = false) => Find(entry) ?? Missing(entry, allowNull);

    T? Find(int entry)
    {
        var place = (long)entry - _offset;
        // Behind a gap in the keys another row stands at the place: better none than that one.
        return place >= 0 && place < data?.Length && data[place] is var row && row.GetKey() == entry ? row : null;
    }
}
