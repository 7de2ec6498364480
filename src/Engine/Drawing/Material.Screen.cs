namespace Vela.Engine;

public partial class Material // drawing pictures into pictures
{
    static Material? _copy;

    /// <summary>Fills a picture, or without one the window, by a pass of the shader, or by all in turn. They read the source as "_MainTex".</summary>
    public void Fill(Texture? source, RenderTexture? target, int pass = -1)
    {
        if (GraphicsDevice.Current is not { } device)
            return;
        if (!ReferenceEquals(mainTexture, source))
            mainTexture = source;
        device.DrawInto(target.Alive() ?? GameWindow.Picture, new(0, 0, 1, 1), hasDepth: false);
        device.Scissor(null);
        for (var i = Math.Max(pass, 0); i < (pass < 0 ? Shader.Passes.Length : pass + 1); i++)
            DrawOverScreen(device, i);
    }

    /// <summary>Copies a picture into another one of any size; without a target into the window.</summary>
    public static void Copy(Texture? source, RenderTexture? target) => (_copy = _copy.Alive() ?? new("Standard/Copy")).Fill(source, target);
}
