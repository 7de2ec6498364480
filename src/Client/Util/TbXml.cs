using System.Text;

namespace TinyBinaryXml;

public enum TB_XML_ATTRIBUTE_TYPE : byte { DOUBLE, STRING }

/// <summary>
/// A document in a small binary form of XML: kinds of elements first, then the elements, then the pools of texts and
/// numbers that their attributes point into. Search it from <see cref="docNode"/>.
/// </summary>
public sealed class TbXml
{
    public List<TbXmlNodeTemplate> nodeTemplates { get; } = [];
    public List<TbXmlNode> nodes { get; } = [];
    public List<string> stringPool { get; } = [];
    public List<double> valuePool { get; } = [];

    /// <summary>Stands above the root element.</summary>
    public TbXmlNode docNode { get; }

    /// <summary>Nothing without bytes; throws for a file that is cut short.</summary>
    public static TbXml? Load(byte[]? xmlBytes) =>
        xmlBytes is { Length: > 0 } ? new(new BinaryReader(new MemoryStream(xmlBytes), Encoding.UTF8)) : null;

    TbXml(BinaryReader reader)
    {
        docNode = new() { tbXml = this, childrenIds = [0] };
        for (int i = 0, count = reader.ReadUInt16(); i < count; i++)
            nodeTemplates.Add(ReadTemplate(reader));
        for (int i = 0, count = reader.ReadUInt16(); i < count; i++)
            nodes.Add(ReadNode(reader));
        for (int i = 0, count = reader.ReadInt32(); i < count; i++)
            stringPool.Add(reader.ReadString());
        for (int i = 0, count = reader.ReadInt32(); i < count; i++)
            valuePool.Add(reader.ReadDouble());
    }

    static TbXmlNodeTemplate ReadTemplate(BinaryReader reader)
    {
        var template = new TbXmlNodeTemplate { id = reader.ReadUInt16(), name = reader.ReadString() };
        var count = reader.ReadUInt16();
        for (var i = 0; i < count; i++)
            template.attributeNames.Add(reader.ReadString());
        for (var i = 0; i < count; i++)
            template.attributeTypes.Add((TB_XML_ATTRIBUTE_TYPE)reader.ReadByte());
        return template;
    }

    TbXmlNode ReadNode(BinaryReader reader)
    {
        var node = new TbXmlNode { tbXml = this, id = reader.ReadUInt16(), templateId = reader.ReadUInt16() };
        node.childrenIds = new ushort[reader.ReadUInt16()];
        for (var i = 0; i < node.childrenIds.Length; i++)
            node.childrenIds[i] = reader.ReadUInt16();
        node.attributeValues = new int[nodeTemplates[node.templateId].attributeNames.Count];
        for (var i = 0; i < node.attributeValues.Length; i++)
            node.attributeValues[i] = reader.ReadInt32();
        if (reader.ReadByte() == 1)
            node.text = reader.ReadInt32();
        return node;
    }
}

/// <summary>A kind of element: its name and attributes.</summary>
public sealed class TbXmlNodeTemplate
{
    public ushort id { get; init; }
    public string name { get; init; } = "";
    public List<string> attributeNames { get; } = [];
    public List<TB_XML_ATTRIBUTE_TYPE> attributeTypes { get; } = [];
}

/// <summary>An element. An attribute that it doesn't have reads as an empty text, 0 or false.</summary>
public sealed class TbXmlNode
{
    public required TbXml tbXml { get; init; }
    public ushort id { get; init; }
    public ushort templateId { get; init; }
    public ushort[] childrenIds { get; set; } = [];

    /// <summary>Places in the pool of texts or of numbers, as the type of each attribute says.</summary>
    public int[] attributeValues { get; set; } = [];

    /// <summary>Place in the pool of texts; -1 without a text.</summary>
    public int text { get; set; } = -1;

    /// <summary>All elements below this one at a path such as "Object/Property", in their order; nothing when there is none.</summary>
    public List<TbXmlNode>? GetNodes(string? path)
    {
        if (string.IsNullOrEmpty(path))
            return null;
        List<TbXmlNode>? found = null;
        Find(path.Split('/'), ref found);
        return found;
    }

    void Find(ReadOnlySpan<string> names, ref List<TbXmlNode>? found)
    {
        foreach (var childId in childrenIds)
        {
            var child = tbXml.nodes[childId];
            if (tbXml.nodeTemplates[child.templateId].name != names[0])
                continue;
            if (names.Length == 1)
                (found ??= []).Add(child);
            else
                child.Find(names[1..], ref found);
        }
    }

    public string GetText() => text < 0 ? "" : tbXml.stringPool[text];

    /// <summary>A number or a text.</summary>
    public object? GetValue(string name)
    {
        var template = tbXml.nodeTemplates[templateId];
        var index = template.attributeNames.IndexOf(name);
        if (index < 0)
            return null;
        var place = attributeValues[index];
        return template.attributeTypes[index] == TB_XML_ATTRIBUTE_TYPE.DOUBLE ? tbXml.valuePool[place] : tbXml.stringPool[place];
    }

    public string GetStringValue(string name) => GetValue(name) switch
    {
        double number => number.ToString("G15"),
        string text => text,
        _ => "",
    };

    public double GetDoubleValue(string name) => GetValue(name) is double number ? number : 0;
    public float GetFloatValue(string name) => (float)GetDoubleValue(name);
    public int GetIntValue(string name) => (int)GetDoubleValue(name);
    public uint GetUIntValue(string name) => (uint)GetDoubleValue(name);
    public byte GetByteValue(string name) => (byte)GetDoubleValue(name);
    public ushort GetUShortValue(string name) => (ushort)GetDoubleValue(name);
    public short GetShortValue(string name) => (short)GetDoubleValue(name);
    public bool GetBooleanValue(string name) => GetValue(name) is "true" || GetFloatValue(name) != 0;
}
