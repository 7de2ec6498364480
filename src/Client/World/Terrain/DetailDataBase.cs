namespace Vela.Client;

/// <summary>The grass of a scene: how much of which kind grows where.</summary>
public sealed partial class DetailDataBase
{
    public float WavingGrassStrength = .11f, WavingGrassAmount = .3f, WavingGrassSpeed = 5;

    int m_Resolution, m_ResolutionPerPatch;

    /// <param name="resolution">Samples along a side of the scene.</param>
    /// <param name="resolutionPerPatch">And of a patch, which is shown or hidden as a whole.</param>
    public void SetDetailResolution(int resolution, int resolutionPerPatch) => (m_Resolution, m_ResolutionPerPatch) = (resolution, resolutionPerPatch);

    /// <summary>Takes the picture with all kinds of grass.</summary>
    public void ReadAtlas(byte[] bytes) => ReadPictures(bytes);

    /// <summary>Takes kinds, patches and samples.</summary>
    /// <param name="version">The mark before them in the scene file.</param>
    public void Read(byte[] bytes, int version) => ReadPatches(bytes, version);

    partial void ReadPictures(byte[] bytes);
    partial void ReadPatches(byte[] bytes, int version);
}
