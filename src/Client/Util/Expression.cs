using System.Globalization;

namespace Vela.Client;

/// <summary>
/// Formulas of the data tables such as "@Level*10+1". '*', '/' and '^' come first, then '+' and '-', each from left to right.
/// A name stands for a property of the server's object that its first character means.
/// </summary>
public static class Expression
{
    const char Number = '\0';

    /// <summary>A sign, or a number. In a calculation a sign that stands where a number should counts as 0.</summary>
    readonly record struct Token(char Sign, float Value = 0);

    /// <summary>Whose property a name means: '#' the scene's, '$' that of whom the player picked, '@' that of the player's role.</summary>
    static IGameObject? Owner(char sign) => sign switch
    {
        '#' => GameSceneManager.mScene,
        '$' => CustomSelection.mSelectObj?.mDataObject,
        '@' => ObjectManager.GetRoleDataObj(),
        _ => null,
    };

    /// <summary>Throws a <see cref="FormatException"/> for broken numbers and brackets.</summary>
    public static float Express(string? formula)
    {
        if (float.TryParse(formula, NumberStyles.Float, null, out var number))
            return number;
        var tokens = Parse(formula ?? "");
        while (tokens.FindIndex(token => token.Sign == ')') is var end && end >= 0)
        {
            var start = tokens.FindLastIndex(end, token => token.Sign == '(');
            if (start < 0)
                throw new FormatException($"no '(' for a ')' in \"{formula}\"");
            var inner = tokens.GetRange(start + 1, end - start - 1);
            tokens.RemoveRange(start, inner.Count + 2);
            if (inner.Count > 0)
                tokens.Insert(start, new(Number, Calculate(inner)));
        }
        if (tokens.Exists(token => token.Sign == '('))
            throw new FormatException($"no ')' for a '(' in \"{formula}\"");
        return Calculate(tokens);
    }

    static List<Token> Parse(string formula)
    {
        var tokens = new List<Token>();
        var operand = "";
        foreach (var c in formula.Replace(" ", ""))
        {
            var isMinusOfNumber = c == '-' && operand == "" && (tokens.Count == 0 || tokens[^1].Sign is not (Number or ')'));
            if (isMinusOfNumber || !"+-*/^()".Contains(c))
            {
                operand += c;
                continue;
            }
            AddOperand();
            tokens.Add(new(c));
        }
        AddOperand();
        return tokens;

        void AddOperand()
        {
            if (operand != "")
                tokens.Add(new(Number, Operand(operand)));
            operand = "";
        }
    }

    static float Operand(string text)
    {
        if (!text.AsSpan().ContainsAnyExcept("0123456789.-"))
            return float.Parse(text);
        return text[0] == '-' ? -Property(text[1], text[2..]) : Property(text[0], text[1..]);
    }

    /// <summary>A missing object or property counts as 0.</summary>
    static float Property(char owner, string name)
    {
        var value = Owner(owner)?.QueryProp(name);
        return value?.ValueType switch
        {
            VarType.VT_BOOL => value.GetBool() ? 1 : 0,
            VarType.VT_INT32 => value.GetInt32(),
            VarType.VT_INT64 => value.GetInt64(),
            VarType.VT_F32 => value.GetFloat(),
            VarType.VT_F64 => (float)value.GetDouble(),
            _ => 0,
        };
    }

    /// <summary>Works off the signs one by one until a single number is left.</summary>
    static float Calculate(List<Token> tokens)
    {
        while (tokens.Count > 1)
        {
            var at = tokens.FindIndex(token => token.Sign is '*' or '/' or '^');
            if (at < 0)
                at = tokens.FindIndex(token => token.Sign is '+' or '-');
            if (at < 0)
                return 0;
            int first = Math.Max(at - 1, 0), last = Math.Min(at + 1, tokens.Count - 1);
            var value = last - first < 2 ? 0 : Apply(tokens[first].Value, tokens[at].Sign, tokens[last].Value);
            tokens.RemoveRange(first, last - first + 1);
            tokens.Insert(first, new(Number, value));
        }
        return tokens.Count == 0 ? 0 : tokens[0].Value;
    }

    static float Apply(float left, char sign, float right) => sign switch
    {
        '+' => left + right,
        '-' => left - right,
        '*' => left * right,
        '/' => left / right,
        _ => (float)Math.Pow(left, right),
    };
}
