using Vela.Engine;

namespace Vela.Content.Kinds;

/// <summary>Files that go into the game as they are, by the path they have here.</summary>
public sealed class FileRecipe : Recipe
{
    public override string Folder => "files";

    public override void Make(Batch batch)
    {
        foreach (var file in batch.Files)
            batch.Add(file.Inner, KindOf(file), file.Bytes);
    }

    static string KindOf(SourceFile file) => Path.GetExtension(file.Path) switch
    {
        ".png" or ".jpg" or ".bmp" => nameof(Texture),
        ".txt" or ".xml" or ".ini" or ".bytes" or ".json" => nameof(TextAsset),
        var other => throw new ContentException(file.Path, $"there is no asset of the kind \"{other}\""),
    };
}
