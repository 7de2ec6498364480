using System.Collections.Concurrent;
using System.Globalization;

namespace Vela.Client.Core;

/// <summary>Identity of an object of the game server. Zero means no object.</summary>
public struct ObjectID(uint ident, uint serial) : IEquatable<ObjectID>
{
    // Every object message looks its object up by this text, so the texts of ids in play are kept.
    const int KeptTexts = 1 << 12;
    static readonly ConcurrentDictionary<ulong, string> Texts = new();

    public static readonly ObjectID zero;
    public const uint BIT = uint.MaxValue;

    public uint m_nIdent { get; private set; } = ident;
    public uint m_nSerial { get; private set; } = serial;

    public readonly uint M_nIdent => m_nIdent;
    public readonly uint M_nSerial => m_nSerial;
    public readonly bool IsNull => m_nIdent == 0 && m_nSerial == 0;

    public void Set(uint ident, uint serial)
    {
        m_nIdent = ident;
        m_nSerial = serial;
    }

    /// <summary>Reads what <see cref="ToString"/> writes; an empty text is the zero id.</summary>
    public static ObjectID FromString(string? text)
    {
        if (string.IsNullOrEmpty(text))
            return zero;
        var number = ulong.Parse(text, CultureInfo.InvariantCulture);
        return new ObjectID((uint)(number >> 32), (uint)number);
    }

    /// <summary>Both halves as one decimal number, the key of scene objects; empty for the zero id.</summary>
    public override readonly string ToString()
    {
        if (IsNull)
            return "";
        var number = (ulong)m_nIdent << 32 | m_nSerial;
        if (Texts.TryGetValue(number, out var text))
            return text;
        if (Texts.Count >= KeptTexts)
            Texts.Clear();
        return Texts.GetOrAdd(number, number.ToString(CultureInfo.InvariantCulture));
    }

    public readonly bool EqualTo(ObjectID other) => Equals(other);
    public readonly bool Equals(ObjectID other) => m_nIdent == other.m_nIdent && m_nSerial == other.m_nSerial;
    public override readonly bool Equals(object? other) => other is ObjectID id && Equals(id);
    public override readonly int GetHashCode() => (int)(m_nIdent + m_nSerial);
    public static bool operator ==(ObjectID a, ObjectID b) => a.Equals(b);
    public static bool operator !=(ObjectID a, ObjectID b) => !a.Equals(b);
}
