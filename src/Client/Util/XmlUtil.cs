/*
 * Turns objects into XML text and back through an XmlSerializer built for the type the caller
 * passes. PluginXmlUtil only forwards to XmlUtil, so a change there reaches callers of both.
 */
using System.Xml;
using System.Xml.Serialization;

namespace Vela.Client;

/// <summary>Objects of a known type from XML and back.</summary>
public static class XmlUtil
{
    public static object? Deserialize(Type type, string xml)
    {
        using var reader = XmlReader.Create(new StringReader(xml));
        return new XmlSerializer(type).Deserialize(reader);
    }

    public static object? Deserialize(Type type, Stream stream)
    {
        // Disposing this reader leaves the stream open, as CloseInput is false by default; the
        // caller still has to close it.
        using var reader = XmlReader.Create(stream);
        return new XmlSerializer(type).Deserialize(reader);
    }

    public static string Serializer(Type type, object? obj)
    {
        using var stream = new MemoryStream();
        new XmlSerializer(type).Serialize(stream, obj);
        // Writing leaves the position at the end; without going back, ReadToEnd would return an
        // empty string.
        stream.Position = 0;
        return new StreamReader(stream).ReadToEnd();
    }
}

/// <summary>The name under which the tables ask for <see cref="XmlUtil"/>.</summary>
public static class PluginXmlUtil
{
    public static object? Deserialize(Type type, string xml) => XmlUtil.Deserialize(type, xml);
    public static object? Deserialize(Type type, Stream stream) => XmlUtil.Deserialize(type, stream);
    public static string Serializer(Type type, object? obj) => XmlUtil.Serializer(type, obj);
}
