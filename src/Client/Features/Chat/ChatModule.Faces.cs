using System.Globalization;
using System.Text.RegularExpressions;

namespace Vela.Client;

public static partial class ChatModule // faces: written {b_1}, shown as pictures
{
    static readonly List<FriendDefine.ExpressionInfo> Pages = [];
    static readonly HashSet<string> Faces = [];
    static string _facesFrom = "";

    /// <summary>Whether there is a face of this name, such as "b_1".</summary>
    public static bool IsExpression(string name)
    {
        ReadFaces();
        return Faces.Contains(name);
    }

    /// <summary>The pages of faces to choose from.</summary>
    public static List<FriendDefine.ExpressionInfo> HandleExpression()
    {
        ReadFaces();
        return [.. Pages];
    }

    /// <summary>The constant has "id,width,height,spaceX,spaceY,rows:prefix,first,last" for each page, with ";" between them.</summary>
    static void ReadFaces()
    {
        var groups = GameConfigManager.GetStrVal("FaceValue");
        if (groups == _facesFrom)
            return;
        _facesFrom = groups;
        Pages.Clear();
        Faces.Clear();
        foreach (var group in groups.Split(';'))
            if (group.Split(':') is [var layout, var names])
                Pages.Add(ReadPage(layout.Split(','), names.Split(',')));
        Faces.UnionWith(Pages.SelectMany(static page => page.expressionList));
    }

    static FriendDefine.ExpressionInfo ReadPage(string[] layout, string[] names)
    {
        var page = new FriendDefine.ExpressionInfo();
        if (layout is [var id, var width, var height, var spaceX, var spaceY, var rows])
            (page.id, page.width, page.height, page.spaceX, page.spaceY, page.row) = (id, Number(width), Number(height), Number(spaceX), Number(spaceY), (int)Number(rows));
        if (names is [var prefix, var first, var last])
            for (int n = (int)Number(first), end = (int)Number(last); n <= end; n++)
                page.expressionList.Add(prefix + n);
        return page;
    }

    static float Number(string text) => float.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : 0;

    /// <summary>Characters of a line; each face counts as one.</summary>
    public static int GetContentLength(string text)
    {
        var length = text.Length;
        foreach (Match code in Code().Matches(text))
            if (IsExpression(code.Groups[1].Value))
                length -= code.Length - 1;
        return length;
    }

    /// <summary>The same without markup.</summary>
    public static int GetSeenLength(string text) => GetContentLength(WithoutColors(text));

    // Links are sent in a blue for bright paper; here they stand on dark.
    const string LinkAsSent = $"<color={TextColors.Link}>", LinkAsShown = $"<color={TextColors.ShownLink}>";

    /// <summary>The text with its faces as <see cref="TextPic"/> takes them. What is no face stays as it was written.</summary>
    public static string GenerateExpressionCode(string text, int expressSize, float expressWidth) =>
        Code().Replace(text.Replace(LinkAsSent, LinkAsShown, StringComparison.OrdinalIgnoreCase), code => code.Groups[1].Value is var name && IsExpression(name)
            ? string.Create(CultureInfo.InvariantCulture, $"<quad name={name} sizex={expressSize} sizey={expressSize} width={expressWidth} />")
            : code.Value);

    [GeneratedRegex(@"\{(b_\S{1,3}?)\}")]
    private static partial Regex Code();
}
