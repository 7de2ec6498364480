/*
 * Shows one tile of a texture at a time by writing its scale and offset into a material property.
 * Created fixes the timing and the property's name, so a later change of frameRate or frameCount
 * has no effect. Enabled starts over at the first picture, and Frame turns the elapsed time into
 * an index, calling RefreshMaterial only when that changes.
 */
namespace Vela.Client;

/// <summary>Plays the pictures of a sheet, row by row from its upper left corner; without a mesh on a card.</summary>
public sealed class TextureSheetAnimation : Script
{
    MaterialObject? material;
    string texturePropID = "";
    Vector4 textureST;
    float elapsed, timePerFrame;
    int frameIndex, playCount, realFrameCount;
    bool isPlaying, needDelay;

    /// <summary>Seconds until the second picture's time begins.</summary>
    [Authored] public float delay { get; set; }
    [Authored] public int xTiles { get; set; } = 1;
    [Authored] public int yTiles { get; set; } = 1;
    /// <summary>Pictures that are played; below 1 all of them.</summary>
    [Authored] public int frameCount { get; set; } = -1;
    [Authored] public int frameRate { get; set; } = 30;
    /// <summary>Below 0 for ever.</summary>
    [Authored] public int cycles { get; set; } = 1;
    [Authored] public string texturePropName { get; set; } = "_MainTex";

    protected override void Created()
    {
        if (Get<MeshRenderer>() is { } card && card.mesh == null)
            card.mesh = Shapes.Quad;
        material = sceneObject.GetOrAdd<MaterialObject>();
        (xTiles, yTiles) = (Math.Max(xTiles, 1), Math.Max(yTiles, 1));
        realFrameCount = frameCount < 1 ? xTiles * yTiles : frameCount;
        timePerFrame = 1f / Math.Max(frameRate, 1);
        texturePropID = texturePropName + "_ST";
    }

    protected override void Enabled()
    {
        if (Get<TweenMaterial>() is { } tween)
        {
            tween.enabled = true;
            tween.ResetToBeginning();
        }
        (isPlaying, frameIndex, playCount, elapsed, needDelay) = (true, 0, 0, 0, delay > 0);
        RefreshMaterial();
    }

    protected override void Frame()
    {
        if (!isPlaying)
            return;
        elapsed += Clock.Delta;
        if (needDelay)
        {
            if (elapsed < delay)
                return;
            needDelay = false;
            // What the frame ran past the delay counts for the pictures, so the start doesn't
            // slip.
            elapsed -= delay;
        }
        // Finished rounds are taken off first. With 4 pictures of .1 seconds, .45 seconds give
        // index 4 in the first round: that ends it, and the index becomes 0 if another round
        // follows, or 3, the last picture, if none does.
        var index = (int)MathF.Floor((elapsed - timePerFrame * realFrameCount * playCount) / timePerFrame);
        if (index >= realFrameCount)
        {
            playCount++;
            if (cycles < 0 || playCount < cycles)
                index %= realFrameCount;
            else
                (isPlaying, index) = (false, realFrameCount - 1);
        }
        if (index == frameIndex)
            return;
        frameIndex = Math.Max(index, 0);
        RefreshMaterial();
    }

    public void RefreshMaterial()
    {
        var (column, row) = (frameIndex % xTiles, frameIndex / xTiles);
        // Scale, then offset. The top row has the largest offset: on a sheet of 4 by 2, index 0
        // gives (.25, .5, 0, .5), and index 5, in column 1 and row 1, gives (.25, .5, .25, 0).
        textureST = new(1f / xTiles, 1f / yTiles, (float)column / xTiles, (yTiles - 1f - row) / yTiles);
        material.Alive()?.SetVector(texturePropID, textureST);
        material.Alive()?.Flush();
    }
}
