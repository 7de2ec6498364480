using System.Text.RegularExpressions;

namespace Vela.Client;

public static partial class ChatModule // faces: written {b_1}, shown as pictures
{
    static readonly HashSet<string> Faces = [];
    static string _facesFrom = "";

    /// <summary>Whether there is a face of this name, such as "b_1".</summary>
    public static bool IsExpression(string name)
    {
        var groups = GameConfigManager.GetStrVal("FaceValue"); // layout:prefix,first,last;…
        if (groups != _facesFrom)
        {
            _facesFrom = groups;
            Faces.Clear();
            foreach (var group in groups.Split(';'))
                if (group.Split(':') is [_, var names] && names.Split(',') is [var prefix, var first, var last])
                    for (int n = TemplateUtilTools.IntParse(first), end = TemplateUtilTools.IntParse(last); n <= end; n++)
                        Faces.Add(prefix + n);
        }
        return Faces.Contains(name);
    }

    /// <summary>The text with its faces as <see cref="TextPic"/> takes them. What is no face stays as it was written.</summary>
    public static string GenerateExpressionCode(string text, int expressSize, float expressWidth) =>
        Code().Replace(text, code => code.Groups[1].Value is var name && IsExpression(name)
            ? string.Create(System.Globalization.CultureInfo.InvariantCulture, $"<quad name={name} sizex={expressSize} sizey={expressSize} width={expressWidth} />")
            : code.Value);

    [GeneratedRegex(@"\{(b_\S{1,3}?)\}")]
    private static partial Regex Code();
}
