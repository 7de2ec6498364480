namespace Vela.Client;

/// <summary>An element: attributes under "@name", child elements as a list under their name, its own name under "_name".</summary>
public sealed class XMLNode : Dictionary<string, object>
{
    /// <summary>
    /// What lies at a path such as "Object>0>Protocol>0>@Name", where numbers choose from a list.
    /// A missing name gives an empty text; a number that is none or too high throws.
    /// </summary>
    public object GetObject(string path)
    {
        object found = this;
        foreach (var part in path.Split('>'))
        {
            if (found is XMLNodeList list)
                found = list[int.Parse(part)];
            else if (!((XMLNode)found).TryGetValue(part, out var value))
                return "";
            else if (value is XMLNodeList)
                found = value;
            else
                return value;
        }
        return found;
    }

    public XMLNodeList? GetNodeList(string path) => GetObject(path) as XMLNodeList;
    public XMLNode? GetNode(string path) => GetObject(path) as XMLNode;
    public string? GetValue(string path) => GetObject(path) as string;
}

public sealed class XMLNodeList : List<XMLNode>
{
    /// <summary>Appends and gives the new count.</summary>
    public int Push(XMLNode node)
    {
        Add(node);
        return Count;
    }

    public XMLNode? Pop()
    {
        var last = this.LastOrDefault();
        if (last != null)
            RemoveAt(Count - 1);
        return last;
    }
}

/// <summary>
/// Reads lists of elements whose data sit in attributes, such as the notices of the launch configuration. It takes any text
/// and never fails, but knows little: no texts, no entities, only blanks between attributes, and a blank before "/>".
/// </summary>
public static class XMLParser
{
    public static XMLNode Parse(string text)
    {
        var reader = new Reader(text);
        reader.Read();
        return reader.Root;
    }

    ref struct Reader(string text)
    {
        public readonly XMLNode Root = [];
        readonly XMLNodeList _parents = [];
        XMLNode _current = null!;
        int _at;

        readonly char Next => text[_at];
        readonly bool InTag => _at < text.Length && Next != '>' && !Sees("/>");
        readonly bool Sees(string what) => string.CompareOrdinal(text, _at, what, 0, what.Length) == 0;

        public void Read()
        {
            _current = Root;
            while (SkipPast("<"))
            {
                if (Sees("?"))
                    SkipPast("?>");
                else if (Sees("![CDATA["))
                    SkipPast("]]>");
                else if (Sees("!"))
                    SkipPast("-->");
                else
                    ReadTag();
            }
        }

        bool SkipPast(string what)
        {
            var found = text.IndexOf(what, _at, StringComparison.Ordinal);
            _at = found < 0 ? text.Length : found + what.Length;
            return found >= 0;
        }

        string Until(ReadOnlySpan<char> ends)
        {
            var start = _at;
            var length = text.AsSpan(start).IndexOfAny(ends);
            _at = length < 0 ? text.Length : start + length;
            return text[start.._at];
        }

        void ReadTag()
        {
            var name = Until(" >");
            if (name.StartsWith('/'))
                Close();
            else if (name != "")
                Open(name);
            while (InTag)
            {
                if (Next == ' ')
                    _at++;
                else
                    ReadAttribute();
            }
            if (Sees("/>"))
                Close();
        }

        void Open(string name)
        {
            var node = new XMLNode { ["_name"] = name };
            if (!_current.TryGetValue(name, out var list))
                _current[name] = list = new XMLNodeList();
            (list as XMLNodeList)?.Add(node);
            _parents.Push(_current);
            _current = node;
        }

        // Whatever the name says, the innermost element ends. One end too many changes nothing.
        void Close() => _current = _parents.Pop() ?? Root;

        void ReadAttribute()
        {
            var start = _at++;
            while (InTag && Next is not (' ' or '='))
                _at++;
            var name = "@" + text[start.._at];
            if (InTag)
                _at++;
            for (; InTag && Next != ' '; _at++)
            {
                if (Next is not ('"' or '\''))
                    continue; // only quoted values are read
                _at++;
                _current[name] = Until("\"'"); // either kind ends it
                _at = Math.Min(_at + 1, text.Length);
                return;
            }
            _current[name] = Sees("/>") ? true : "";
        }
    }
}
