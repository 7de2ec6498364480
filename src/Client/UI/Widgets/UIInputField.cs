using System.Text.RegularExpressions;

namespace Vela.Client;

/// <summary>A field that takes no emoji, nor whatever else its patterns refuse.</summary>
public class UIInputField : InputField
{
    readonly List<string> patterns = [];

    protected override void Created()
    {
        base.Created();
        AddPatterns(@"\p{Cs}"); // beyond the usual characters: most emoji
        AddPatterns("[\u2702-\u27B0]");
        onValidateInput = MyOnValidateInput;
    }

    /// <summary>A regular expression for characters that are refused.</summary>
    public void AddPatterns(string s) => patterns.Add(s);

    /// <summary>From now on it takes everything.</summary>
    public void ClearPatterns(string s = "") => patterns.Clear();

    public char MyOnValidateInput(string text, int charIndex, char addedChar) => BEmoji(addedChar.ToString()) ? '\0' : addedChar;

    public bool BEmoji(string s) => patterns.Exists(pattern => Regex.IsMatch(s, pattern));
}
