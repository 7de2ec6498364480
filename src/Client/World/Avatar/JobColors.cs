namespace Vela.Client;

/// <summary>Something that nearly all wear: what of it is gold has a colour for each job.</summary>
public sealed class JobColors : Script
{
    /// <summary>From the first job on.</summary>
    [Authored] public Color[] colors { get; set; } = [];

    /// <summary>Somebody of this job puts it on. What has no such colours stays as it is.</summary>
    public static void Show(SceneObject? worn, int job)
    {
        if (worn.Alive()?.Get<JobColors>() is not { } own)
            return;
        var block = new PropertyBlock();
        var renderers = new List<Renderer>();
        worn!.GetAll(renderers, children: true, inactive: true);
        foreach (var renderer in renderers)
        {
            renderer.GetBlock(block);
            block.SetColor("_BandColor", own.colors.ElementAtOrDefault(job % 10 - 1));
            renderer.SetBlock(block);
        }
    }
}
