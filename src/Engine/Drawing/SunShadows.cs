using Silk.NET.OpenGL;

namespace Vela.Engine;

/// <summary>The scene as the sun sees it, around what a camera looks at: what it doesn't see lies in shadow.</summary>
sealed class SunShadows(GraphicsDevice device, DrawQueue queue)
{
    CardTexture? _picture;
    uint _frame;
    int _size;

    /// <summary>Draws the sun's view and tells the camera's shaders how to read it.</summary>
    public void Draw(Camera camera, Light sun, DrawContext context, ref FrameValues values)
    {
        if (_size != Atmosphere.shadowSize)
            Make(Atmosphere.shadowSize);

        // A ball around what the camera sees nearby; it moves in whole pixels, so that edges don't crawl.
        var reach = Atmosphere.shadowDistance / 2;
        var center = camera.transform.position + camera.transform.forward * reach;
        var turned = Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(sun.transform.rotation));
        var pixel = reach * 2 / _size;
        var seen = Vector3.Transform(center, turned);
        seen = new(MathF.Round(seen.X / pixel) * pixel, MathF.Round(seen.Y / pixel) * pixel, seen.Z);
        const float before = 60; // what stands between the sun and the ball casts shadows into it
        var view = turned * Matrix4x4.CreateTranslation(-seen + new Vector3(0, 0, reach + before)) *
                   Matrix4x4.CreateOrthographicLeftHanded(reach * 2, reach * 2, 0, reach * 2 + before);

        queue.Collect(view, center, sun.transform.forward, camera.cullingMask, shadows: true);
        device.BindFrame(_frame);
        device.Gl.Viewport(0, 0, (uint)_size, (uint)_size);
        device.Scissor(null);
        device.Apply(RenderState.Solid);
        device.Gl.Clear(ClearBufferMask.DepthBufferBit);
        var own = values;
        own.ToClip = view * Camera.ToCard;
        own.SunDirection.W = 0;
        device.Send(own);
        device.Gl.Enable(EnableCap.PolygonOffsetFill);
        device.Gl.PolygonOffset(3, 4);
        queue.DrawAll(context, shadows: true);
        device.Gl.Disable(EnableCap.PolygonOffsetFill);

        var bias = sun.shadowBias / (reach * 2 + before);
        values.ToShadow = view * Matrix4x4.CreateScale(.5f, .5f, 1) * Matrix4x4.CreateTranslation(.5f, .5f, -bias);
        values.SunDirection.W = sun.shadowStrength;
        values.LightmapScale.Z = (sun.shadows == ShadowKind.Soft ? 1f : .3f) / _size;
        device.Bind(TextureUnits.Shadow, _picture!);
    }

    void Make(int size)
    {
        _picture?.Dispose();
        var gl = device.Gl;
        _picture = new(device, PixelKind.Depth, size, size);
        if (_frame == 0)
            _frame = gl.GenFramebuffer();
        device.BindFrame(_frame);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthAttachment, TextureTarget.Texture2D, _picture.Id, 0);
        gl.DrawBuffer(DrawBufferMode.None);
        gl.ReadBuffer(ReadBufferMode.None);
        _size = size;
    }
}
