/*
 * Loads the scene's baked light as one set: LoadLightmap asks for the pictures,
 * OnLightmapLoadComplete puts each into its slot of lmds and hands the full array to Atmosphere,
 * and DropLightmaps gives them back.
 */
namespace Vela.Client;

public sealed partial class GameScene // its pictures of baked light
{
    Texture?[] lmds = [];

    /// <summary>They show once all are there: ground that has none yet would be dark beside the rest.</summary>
    void LoadLightmap()
    {
        if (lightmapCount == 0 || lmds.Length > 0)
            return;
        lmds = new Texture?[lightmapCount];
        for (var i = 0; i < lightmapCount; i++)
        {
            // The callback needs its own copy: the loop has one i for all rounds, and a late
            // callback would find it at lightmapCount.
            var index = i;
            AssetManager.LoadAsync($"Scenes/{sceneID}/Lightmap/Lightmap-{i}", AssetManager.TYPERES.ETE_TEXTURE2D_EXR, args => OnLightmapLoadComplete(args, index), AssetManager.LoadingPriority.High);
        }
    }

    void OnLightmapLoadComplete(Args? args, int index)
    {
        // A picture that fails leaves its slot null, so the set is not handed over.
        if (args is not [Texture picture])
            return;
        if (destroyed)
        {
            AssetManager.Unload(picture);
            return;
        }
        picture.SendAhead();
        lmds[index] = picture;
        if (Array.TrueForAll(lmds, static loaded => loaded is not null))
            Atmosphere.lightmaps = lmds;
    }

    void DropLightmaps()
    {
        // Compared by reference, so that the pictures of another scene stay in place.
        if (Atmosphere.lightmaps == lmds)
            Atmosphere.lightmaps = [];
        foreach (var picture in lmds)
            AssetManager.Unload(picture);
        lmds = [];
    }
}
