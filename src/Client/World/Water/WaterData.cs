namespace Vela.Client;

/// <summary>How one surface of water looks and moves.</summary>
public sealed class WaterData
{
    const int AlphaTag = 10015;

    public int ambienceSamplerID;
    /// <summary>Of its surface in the world.</summary>
    public float height;
    public Vector4 waveSpeed = new(2, 2, -2, -2);
    public float waveScale = .02f;
    public Color horizonColor;
    public string depthMapPath = "", colorControlPath = "", waterBumpMapPath = "";
    /// <summary>So deep that the ground can't be seen.</summary>
    public float waterVisibleDepth;
    /// <summary>How far below the surface one is under water.</summary>
    public float waterDiffValue;
    public float reflDistort = .44f, refrDistort = .2f;
    public Texture? colorControlMap, bumpMap, depthMap;
    public float alpha = 1;

    public WaterData Read(BinaryReader file)
    {
        Vector4 Four() => new(file.ReadSingle(), file.ReadSingle(), file.ReadSingle(), file.ReadSingle());
        (ambienceSamplerID, height, waveSpeed, waveScale, horizonColor) = (file.ReadInt32(), file.ReadSingle(), Four(), file.ReadSingle(), Four());
        (waterVisibleDepth, waterDiffValue) = (file.ReadSingle(), file.ReadSingle());
        var here = file.BaseStream.Position;
        if (file.ReadInt32() == AlphaTag)
            alpha = file.ReadSingle();
        else
            file.BaseStream.Position = here;
        (depthMapPath, colorControlPath, waterBumpMapPath) = (file.ReadString(), file.ReadString(), file.ReadString());
        return this;
    }

    public void Release() => (colorControlMap, bumpMap, depthMap) = (null, null, null);
}
