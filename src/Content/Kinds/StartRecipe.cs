using Vela.Client;

namespace Vela.Content.Kinds;

/// <summary>Files that the client reads by itself at its start, before any content is mounted.</summary>
public sealed class StartRecipe : Recipe
{
    public override string Folder => "start";

    public override void Make(Batch batch)
    {
        foreach (var file in batch.Files)
            batch.AddPlain($"{HostBridge.StartFolder}/{file.Inner}", file.Bytes);
    }
}
