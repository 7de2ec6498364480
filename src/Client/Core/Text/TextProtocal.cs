/*
 * Turns a ValueList into one line of text and back. EncodeMessage passes the values one by one to
 * Encode, while DeocdeMessage splits the line at spaces and lets Decode pick a reader by each
 * token's first character. Escape and ReadUnit share IsPlain, so a change there alters both what
 * is written and what is accepted. The kind comes from the token's shape, not from the value once
 * encoded: a float returns as a double, a wide text as VT_STRING.
 */
using System.Globalization;
using System.Text;

namespace Vela.Client.Core;

/// <summary>
/// The list server's protocol: one line of printable ASCII for each message, one token for each value.
/// "$" begins a text of escaped UTF-8 bytes, "#" one of escaped UTF-16 units, "*" bytes in Base64.
/// </summary>
public static class TextProtocal
{
    // A full stop is what tells a double from an integer, so there is always one.
    const string DecimalForm = "0.0###################";

    /// <summary>False at the first value of a kind that the protocol lacks; the line then ends before it.</summary>
    public static bool EncodeMessage(ValueList values, out string line)
    {
        var text = new StringBuilder();
        var complete = true;
        for (var i = 0; i < values.GetCount() && complete; i++)
        {
            var before = text.Length;
            if (i > 0)
                text.Append(' ');
            complete = Encode(values.GetValue(i)!, text);
            // Cutting back to the length before the separator drops the space too: a refused third
            // value leaves "1 2" without a trailing space.
            if (!complete)
                text.Length = before;
        }
        line = text.ToString();
        return complete;
    }

    /// <summary>False at the first token that is wrong; the list then holds the values before it.</summary>
    public static bool DeocdeMessage(string line, ValueList values)
    {
        values.Clear();
        foreach (var range in line.AsSpan().Split(' '))
        {
            var token = line.AsSpan()[range];
            // Two spaces in a row give an empty token; skipping it is what lets Decode read
            // token[0]. An empty text still arrives, as "$".
            if (token.Length > 0 && !Decode(token, values))
                return false;
        }
        return true;
    }

    static bool Encode(Value value, StringBuilder text)
    {
        switch (value.ValueType)
        {
            case VarType.VT_INT32:
                text.Append(value.GetInt32());
                return true;
            case VarType.VT_INT64:
                text.Append(value.GetInt64());
                return true;
            case VarType.VT_F32:
                text.Append(value.GetFloat().ToString(DecimalForm, CultureInfo.InvariantCulture));
                return true;
            case VarType.VT_F64:
                text.Append(value.GetDouble().ToString(DecimalForm, CultureInfo.InvariantCulture));
                return true;
            case VarType.VT_STRING:
                // Without the mark, the text "12" would be read back as a number.
                text.Append('$');
                foreach (var unit in Encoding.UTF8.GetBytes(value.GetString()))
                    Escape((char)unit, text);
                return true;
            case VarType.VT_WIDESTR:
                text.Append('#');
                foreach (var unit in value.GetWideStr())
                    Escape(unit, text);
                return true;
            case VarType.VT_DATA:
                // Null and an empty array both give a bare "*", which decodes to zero bytes.
                text.Append('*').Append(Convert.ToBase64String(value.GetUserData() ?? []));
                return true;
            default:
                return false;
        }
    }

    static bool Decode(ReadOnlySpan<char> token, ValueList values)
    {
        switch (token[0])
        {
            case >= '0' and <= '9' or '-' or '.':
                return DecodeNumber(token, values);
            case '#':
                var units = new char[token.Length];
                if (!Unescape(token[1..], wide: true, units, out var count))
                    return false;
                values.AddString(new string(units, 0, count));
                return true;
            case '*':
                var bytes = new byte[token.Length];
                if (!Convert.TryFromBase64Chars(token[1..], bytes, out var size))
                    return false;
                values.AddUserData(bytes, 0, size);
                return true;
            case '$':
                return DecodeText(token[1..], values);
            default:
                return DecodeText(token, values);
        }
    }

    static bool DecodeNumber(ReadOnlySpan<char> token, ValueList values)
    {
        // The full stop is looked for before the length counts. Without one, nine characters
        // always fit an int (999999999) but ten may not, so 1234567890 becomes a VT_INT64, and a
        // long of 5 comes back as VT_INT32.
        if (token.Contains('.'))
        {
            if (!double.TryParse(token, CultureInfo.InvariantCulture, out var real))
                return false;
            values.AddDouble(real);
        }
        else if (token.Length > 9)
        {
            if (!long.TryParse(token, CultureInfo.InvariantCulture, out var big))
                return false;
            values.AddInt64(big);
        }
        else
        {
            if (!int.TryParse(token, CultureInfo.InvariantCulture, out var number))
                return false;
            values.AddInt32(number);
        }
        return true;
    }

    static bool DecodeText(ReadOnlySpan<char> token, ValueList values)
    {
        var units = new char[token.Length];
        if (!Unescape(token, wide: false, units, out var count))
            return false;
        // With wide false a unit is at most 0xFF, so Latin-1 turns it into the byte of the same
        // number, and the UTF-8 sequence is whole again before it is decoded.
        values.AddString(Encoding.UTF8.GetString(Encoding.Latin1.GetBytes(units, 0, count)));
        return true;
    }

    /// <summary>
    /// IsPlain accepts the backslash, so it needs its own branch: undoubled, ReadUnit would take it
    /// for the start of an escape. A space becomes \x20 and so cannot split the token.
    /// </summary>
    static void Escape(char unit, StringBuilder text)
    {
        if (unit > 0xFF)
            text.Append("\\u").Append(((int)unit).ToString("X4"));
        else if (!IsPlain(unit))
            text.Append("\\x").Append(((int)unit).ToString("X2"));
        else if (unit == '\\')
            text.Append("\\\\");
        else
            text.Append(unit);
    }

    /// <summary>
    /// Each unit uses up at least one character, so units needs no more room than text has. After
    /// false, count includes the wrong unit, and both callers drop the result.
    /// </summary>
    static bool Unescape(ReadOnlySpan<char> text, bool wide, Span<char> units, out int count)
    {
        count = 0;
        while (text.Length > 0)
        {
            var length = ReadUnit(text, wide, out units[count++]);
            if (length == 0)
                return false;
            text = text[length..];
        }
        return true;
    }

    /// <summary>How many characters stand for the next unit; 0 when they are wrong.</summary>
    static int ReadUnit(ReadOnlySpan<char> text, bool wide, out char unit)
    {
        unit = text[0];
        if (!IsPlain(unit))
            return 0;
        if (unit != '\\')
            return 1;
        var kind = text.Length > 1 ? text[1] : ' ';
        if (kind == '\\')
            return 2;
        var end = kind switch { 'x' => 4, 'u' when wide => 6, _ => 0 };
        // The length is checked before the slice, which would throw on a cut-off escape such as
        // "\x4".
        return end > 0 && end <= text.Length && TryHex(text[2..end], out unit) ? end : 0;
    }

    static bool TryHex(ReadOnlySpan<char> digits, out char unit)
    {
        var valid = ushort.TryParse(digits, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var number);
        unit = (char)number;
        return valid;
    }

    static bool IsPlain(char unit) => unit is >= '\x21' and <= '\x7E' and not '%';
}
