namespace Vela.Client;

/// <summary>The texts that code shows, by kind and key.</summary>
public static partial class TextManager
{
    public enum StringType { CommonLocal }

    /// <summary>A text that the table doesn't have is its key: finished texts pass through.</summary>
    public static string GetString(string key, StringType type) =>
        TemplateManager.GetTemplateData<LocalStringData>()?.GetTemplate(type + key, allowNull: true)?.Name ?? key;

    public static bool HasString(string key, StringType type) =>
        TemplateManager.GetTemplateData<LocalStringData>()?.GetTemplate(type + key, allowNull: true) is not null;
}
