/*
 * Gathers in main memory what shaders read, ready for the card. SetCamera fills the view part of
 * FrameValues and SetScene light and fog, in either order since they write different fields;
 * GraphicsDevice.Send then copies the struct into a uniform buffer. CardList holds lists of
 * varying length: Clear, Add and writes into the returned span touch memory only, until Send
 * uploads the items and Bind lets a shader read them.
 */
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Vela.Engine;

/// <summary>What all shaders of one camera share, in the order of Frame.glsl.</summary>
[StructLayout(LayoutKind.Sequential)]
struct FrameValues
{
    /// <summary>The binding point of the block.</summary>
    public const int Slot = 0;

    /// <summary>
    /// GraphicsDevice.Send copies the bytes as they lie, so a change here needs the same change in
    /// the shaders' block. Matrices and Vector4 leave no gaps: 2 * 64 + 19 * 16 = 432 bytes.
    /// SetCamera and SetScene leave ToShadow untouched.
    /// </summary>
    public Matrix4x4 ToClip, ToShadow;
    public Vector4 Eye, EyeRight, EyeUp, EyeForward, Lens, SunDirection, SunColor, SkyLight, SideLight, GroundLight;
    public Vector4 FogColor, FogRange, HeightFogColor, HeightFog, LightmapScale, LampLight, AroundPlace, Followed, Reach;

    public void SetCamera(Camera camera)
    {
        var place = camera.transform;
        ToClip = camera.CardProjection;
        Eye = new(place.position, Clock.Time);
        EyeRight = new(place.right, 0);
        EyeUp = new(place.up, 0);
        EyeForward = new(place.forward, 0);
        var projection = camera.Projection;
        // With perspective these are the slopes of the rays at the picture's edges: a vertical
        // view of 90 degrees has M22 = 1 and gives 1, M22 = 2 gives 0.5.
        Lens = new(1 / projection.M11, 1 / projection.M22, camera.orthographic ? 1 : 0, 0);
        Reach = new(camera.near, camera.far, 0, 0);
    }

    /// <summary>Light and fog; all light is squared, as shaders add it up.</summary>
    public void SetScene(Light? sun)
    {
        var (sky, side, ground) = Atmosphere.Ambient;
        var (tint, sunTint) = (TintOf("_GlobalAmbientColor"), TintOf("_GlobalDiffuseColor"));
        (SkyLight, SideLight, GroundLight) = (ToLight(sky) * tint, ToLight(side) * tint, ToLight(ground) * tint);
        // ToLight sets W to 1, so W ends up as the sun's intensity.
        SunColor = sun is null ? default : ToLight(sun.color) * sun.intensity * sunTint;
        SunDirection = sun is null ? Vector4.UnitY : new(-sun.transform.forward, 0);

        // The game's fog tells the shaders itself; without it the scene's own counts.
        var even = ShaderValues.HasKeyword("ENABLE_FOG_LINEAR");
        var thick = ShaderValues.HasKeyword("ENABLE_FOG_EXP");
        var color = even ? ShaderValues.GetVector("linearFogColor") : thick ? ShaderValues.GetVector("expFogColor") : Atmosphere.fogColor;
        if (Atmosphere.fog && !even && !thick)
            (even, thick) = (Atmosphere.fogMode == FogMode.Linear, Atmosphere.fogMode != FogMode.Linear);
        FogColor = color with { W = Atmosphere.fogDensity };
        // Start 10 and end 60 give 1 / 50 = 0.02; an end at or before the start gives 1 / 0.001 =
        // 1000, never a division by zero.
        FogRange = new(Atmosphere.fogStart, 1 / Math.Max(Atmosphere.fogEnd - Atmosphere.fogStart, .001f), even ? 1 : 0, thick ? 1 : 0);
        HeightFogColor = ShaderValues.GetVector("heightFogColor");
        HeightFog = ShaderValues.GetVector("custom_HeightFogParams");
        LampLight = ToLight(Atmosphere.lampLight) with { W = Atmosphere.lightmapsHoldShares ? 1 : 0 };
        AroundPlace = Atmosphere.lightmapsHoldShares && Atmosphere.lightmaps is [Texture, ..] ? Atmosphere.groundInLightmap : default;
        Followed = ShaderValues.GetVector("followed");
        LightmapScale = new(ShaderValues.TryGet("_LMMul", out var factor) ? factor.X : 1, ShaderValues.GetFloat("_LMAdd"), 0, 0);
    }

    /// <summary>What the scene's picture makes of a light. It may say nothing.</summary>
    static Vector4 TintOf(string name) => ShaderValues.TryGet(name, out var color) ? ToLight(color) : Vector4.One;

    static Vector4 ToLight(Color c) => new(c.R * c.R, c.G * c.G, c.B * c.B, 1);
}

/// <summary>A list that shaders read by number, sent anew as a whole.</summary>
sealed unsafe class CardList<T> where T : unmanaged
{
    readonly GraphicsDevice _device;
    readonly uint _buffer, _texture;
    T[] _items = new T[256];

    public int Count { get; private set; }

    public CardList(GraphicsDevice device)
    {
        _device = device;
        _buffer = device.Gl.GenBuffer();
        _texture = device.Gl.GenTexture();
        device.Gl.BindBuffer(BufferTargetARB.TextureBuffer, _buffer);
        device.Gl.BufferData(BufferTargetARB.TextureBuffer, 16, null, BufferUsageARB.StreamDraw);
        device.BindForChange(TextureTarget.TextureBuffer, _texture);
        // The texture refers to the buffer itself, so Send can replace the contents without
        // attaching it again.
        device.Gl.TexBuffer(TextureTarget.TextureBuffer, SizedInternalFormat.Rgba32f, _buffer);
    }

    public ReadOnlySpan<T> Items => _items.AsSpan(0, Count);

    public void Clear() => Count = 0;

    /// <summary>Room for further items at the end.</summary>
    public Span<T> Add(int count)
    {
        // With 250 of 256 places taken, 10 more grow the array to 512 and 300 more to 550. Growing
        // moves the items, so spans handed out earlier no longer reach the list.
        if (Count + count > _items.Length)
            Array.Resize(ref _items, Math.Max(_items.Length * 2, Count + count));
        Count += count;
        // After Clear these places can still hold old items, so the caller must write them all.
        return _items.AsSpan(Count - count, count);
    }

    public void Send()
    {
        _device.Gl.BindBuffer(BufferTargetARB.TextureBuffer, _buffer);
        // An empty list still sends one item, which keeps the buffer from having no size.
        fixed (T* p = _items)
            _device.Gl.BufferData(BufferTargetARB.TextureBuffer, (nuint)(Math.Max(Count, 1) * sizeof(T)), p, BufferUsageARB.StreamDraw);
    }

    public void Bind(int unit) => _device.Bind(unit, TextureTarget.TextureBuffer, _texture);
}
