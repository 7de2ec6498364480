namespace Vela.Client;

public static class FilePathUtils
{
    /// <summary>A path in the folder that the client may write; it starts with "/".</summary>
    public static string GetMobileFilePath(string path) => AppPaths.Data + path;
}
