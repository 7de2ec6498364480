using System.Text.RegularExpressions;

namespace Vela.Client;

public static partial class UtilTools // which files a package takes
{
    static readonly char[] Wildcards = ['*', '#'];

    /// <summary>The pattern of a path in which # stands for one folder and * for anything. After an @ it is one already.</summary>
    public static string ProcessWildcard(string wildcardStr) =>
        wildcardStr.StartsWith('@') ? wildcardStr[1..] : $".*/{wildcardStr.Replace("#", "[^/]+").Replace("*", ".*")}$";

    /// <summary>The same for each, in place.</summary>
    public static string[] ProcessWildcard(string[] wildcardList)
    {
        for (var i = 0; i < wildcardList.Length; i++)
            wildcardList[i] = ProcessWildcard(wildcardList[i]);
        return wildcardList;
    }

    public static string[] ProcessBuildArray(string[] fileArray) => [.. ProcessBuildList(fileArray, false)];

    /// <summary>The paths below the content folder that entries stand for: plain ones, with # and *, or "@folder@pattern".</summary>
    /// <param name="isFullPath">Looks for files, else for folders.</param>
    public static List<string> ProcessBuildList(string[] fileArray, bool isFullPath)
    {
        var found = new List<string>();
        foreach (var entry in fileArray)
        {
            var wildcard = entry.IndexOfAny(Wildcards);
            if (wildcard < 0 && !entry.Contains('@'))
            {
                found.Add(InContent(entry));
                continue;
            }
            // The name in which the wildcard stands may begin before it.
            var (folder, pattern) = entry.Split('@') is ["", var named, var own] ? (named, own) : (entry[..(entry.LastIndexOf('/', Math.Max(wildcard, 0)) + 1)], ProcessWildcard(entry));
            var all = isFullPath
                ? Directory.EnumerateFiles(InContent(folder), "*", SearchOption.AllDirectories)
                : Directory.EnumerateDirectories(InContent(folder), "*", SearchOption.AllDirectories);
            found.AddRange(all.Select(static path => path.Replace('\\', '/')).Where(path => Regex.IsMatch(path, pattern)));
        }
        return found;
    }

    static string InContent(string path) => Path.Combine(AppPaths.Content, path).Replace('\\', '/');
}
