using Silk.NET.OpenGL;

namespace Vela.Engine;

/// <summary>
/// The graphics card, reached through OpenGL 3.3. It keeps what is set and sends only what changes, so whoever draws
/// says all that he needs and restores nothing. Main thread only.
/// </summary>
public sealed unsafe class GraphicsDevice
{
    const int TextureUnits = 16;

    readonly uint[] _bound = new uint[TextureUnits];
    readonly Texture _white = new(1, 1, [255, 255, 255, 255]) { Filter = TextureFilter.Point };
    int _activeUnit = -1;
    uint _program, _geometry, _frame, _frameValues, _noGeometry;
    RenderState _state;
    bool _stateKnown;
    (int X, int Y, int Width, int Height)? _scissor;

    /// <summary>The open device; none while the game runs headless.</summary>
    public static GraphicsDevice? Current { get; private set; }

    /// <summary>For calls that the device has no words for. Leave bindings and state to the device.</summary>
    public GL Gl { get; internal set; }

    /// <summary>Name of the driver, for logs.</summary>
    public string Name { get; }
    /// <summary>There is no graphics card: processors draw.</summary>
    public bool IsSoftware { get; internal set; }
    static readonly string[] SoftwareRenderers = ["llvmpipe", "softpipe", "SwiftShader", "Basic Render"];

    public static bool IsSoftwareName(string name) => Array.Exists(SoftwareRenderers, renderer => name.Contains(renderer, StringComparison.OrdinalIgnoreCase));

    /// <summary>Draw calls since the start of the frame.</summary>
    public int DrawCalls { get; internal set; }
    public long Triangles { get; internal set; }

    internal GraphicsDevice(Func<string, nint> findFunction)
    {
        Gl = GL.GetApi(findFunction);
        Name = $"{Gl.GetStringS(StringName.Renderer)}, OpenGL {Gl.GetStringS(StringName.Version)}";
        IsSoftware = IsSoftwareName(Name);
        Gl.FrontFace(FrontFaceDirection.CW);
        Gl.PixelStore(PixelStoreParameter.UnpackAlignment, 1);
        Gl.PixelStore(PixelStoreParameter.PackAlignment, 1);
        Gl.VertexAttrib4(VertexColumns.Color, 1f, 1f, 1f, 1f); // meshes without colours are white
        Gl.VertexAttrib4(VertexColumns.Part, 0f, 0f, 1f, 1f);
        Current = this;
    }

    internal void Close()
    {
        if (Current == this)
            Current = null;
    }

    readonly System.Collections.Concurrent.ConcurrentQueue<IDisposable> _leftBehind = [];

    /// <summary>For what was forgotten without being unloaded: the card gives its memory back at the next frame. Any thread.</summary>
    internal void LeaveBehind(IDisposable thing) => _leftBehind.Enqueue(thing);

    /// <summary>So many shaders may still be drawn with for the first time.</summary>
    internal int NewShadersLeft { get; set; } = int.MaxValue;

    /// <summary>Seconds that are left for first draws.</summary>
    internal double TimeForNew { get; set; } = double.PositiveInfinity;

    internal void StartFrame()
    {
        (DrawCalls, Triangles) = (0, 0);
        while (_leftBehind.TryDequeue(out var thing))
            thing.Dispose();
    }

    /// <summary>Has the next draws meet the picture in this way.</summary>
    public void Apply(in RenderState state)
    {
        if (_stateKnown && state == _state)
            return;
        var old = _state;
        var all = !_stateKnown;
        (_state, _stateKnown) = (state, true);
        if (all || (old.Source, old.Target) != (state.Source, state.Target))
        {
            Switch(EnableCap.Blend, (state.Source, state.Target) != (BlendFactor.One, BlendFactor.Zero));
            // Coverage adds up in the target's alpha, so that a picture drawn into a texture can be laid over others.
            Gl.BlendFuncSeparate(Factor(state.Source), Factor(state.Target), BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
        }
        if (all || (old.Depth, old.DepthWrite) != (state.Depth, state.DepthWrite))
        {
            Switch(EnableCap.DepthTest, state.Depth != Compare.Always || state.DepthWrite);
            Gl.DepthFunc((DepthFunction)Test(state.Depth));
            Gl.DepthMask(state.DepthWrite);
        }
        if (all || old.Cull != state.Cull)
        {
            Switch(EnableCap.CullFace, state.Cull != CullFaces.None);
            Gl.CullFace(state.Cull == CullFaces.Front ? TriangleFace.Front : TriangleFace.Back);
        }
        if (all || old.ColorWrite != state.ColorWrite)
            Gl.ColorMask(state.ColorWrite, state.ColorWrite, state.ColorWrite, state.ColorWrite);
        if (all || old.Stencil != state.Stencil)
        {
            var s = state.Stencil;
            Switch(EnableCap.StencilTest, s.Test != Compare.Always || s.OnPass != StencilAction.Keep);
            Gl.StencilFunc((StencilFunction)Test(s.Test), s.Reference, s.ReadMask);
            Gl.StencilMask(s.WriteMask);
            Gl.StencilOp(StencilOp.Keep, StencilOp.Keep, s.OnPass switch
            {
                StencilAction.Zero => StencilOp.Zero,
                StencilAction.Replace => StencilOp.Replace,
                StencilAction.Increase => StencilOp.Incr,
                StencilAction.Decrease => StencilOp.Decr,
                StencilAction.Invert => StencilOp.Invert,
                _ => StencilOp.Keep,
            });
        }
    }

    void Switch(EnableCap what, bool on)
    {
        if (on) Gl.Enable(what);
        else Gl.Disable(what);
    }

    static GLEnum Test(Compare c) => GLEnum.Never + (c - Compare.Never);

    static BlendingFactor Factor(BlendFactor f) => f switch
    {
        BlendFactor.Zero => BlendingFactor.Zero,
        BlendFactor.One => BlendingFactor.One,
        BlendFactor.TargetColor => BlendingFactor.DstColor,
        BlendFactor.SourceColor => BlendingFactor.SrcColor,
        BlendFactor.OneMinusTargetColor => BlendingFactor.OneMinusDstColor,
        BlendFactor.SourceAlpha => BlendingFactor.SrcAlpha,
        BlendFactor.OneMinusSourceColor => BlendingFactor.OneMinusSrcColor,
        BlendFactor.TargetAlpha => BlendingFactor.DstAlpha,
        BlendFactor.OneMinusTargetAlpha => BlendingFactor.OneMinusDstAlpha,
        BlendFactor.SourceAlphaSaturate => BlendingFactor.SrcAlphaSaturate,
        _ => BlendingFactor.OneMinusSrcAlpha,
    };

    /// <summary>Only pixels inside are drawn; counted from the target's lower left corner. Null ends it.</summary>
    public void Scissor(Rect? area)
    {
        (int X, int Y, int Width, int Height)? wanted = area is not { } a ? null
            : ((int)MathF.Round(a.Left), (int)MathF.Round(a.Bottom),
               Math.Max((int)MathF.Round(a.Right) - (int)MathF.Round(a.Left), 0), Math.Max((int)MathF.Round(a.Top) - (int)MathF.Round(a.Bottom), 0));
        if (wanted == _scissor)
            return;
        Switch(EnableCap.ScissorTest, wanted is not null);
        if (wanted is { } w)
            Gl.Scissor(w.X, w.Y, (uint)w.Width, (uint)w.Height);
        _scissor = wanted;
    }

    /// <summary>Binds a picture for the shader, sent to the card first if it changed. None is plain white.</summary>
    public void Bind(int unit, Texture? texture) => Bind(unit, (texture.Alive() ?? _white).OnCard(this));

    public void Bind(int unit, CardTexture texture) => Bind(unit, texture.Target, texture.Id);

    internal void Bind(int unit, TextureTarget target, uint id)
    {
        if (_bound[unit] == id)
            return;
        Activate(unit);
        Gl.BindTexture(target, id);
        _bound[unit] = id;
    }

    void Activate(int unit)
    {
        if (_activeUnit == unit)
            return;
        Gl.ActiveTexture(TextureUnit.Texture0 + unit);
        _activeUnit = unit;
    }

    /// <summary>Binds for changes, on a unit that no shader reads.</summary>
    internal void BindForChange(TextureTarget target, uint id)
    {
        Activate(TextureUnits - 1);
        Gl.BindTexture(target, id);
        _bound[TextureUnits - 1] = id;
    }

    internal void ForgetTexture(uint id)
    {
        for (var i = 0; i < _bound.Length; i++)
            if (_bound[i] == id)
                _bound[i] = 0;
    }

    internal void Use(uint program)
    {
        if (_program == program)
            return;
        Gl.UseProgram(program);
        _program = program;
    }

    internal uint Frame => _frame;

    /// <summary>Draws go into this frame buffer; 0 is the window.</summary>
    internal void BindFrame(uint frame)
    {
        if (_frame == frame)
            return;
        Gl.BindFramebuffer(FramebufferTarget.Framebuffer, frame);
        _frame = frame;
    }

    /// <summary>The next draws go to a part of a picture; tells which pixels.</summary>
    internal Rect DrawInto(RenderTexture target, Rect part, bool hasDepth = true)
    {
        var area = new Rect(part.X * target.width, part.Y * target.height, part.Width * target.width, part.Height * target.height);
        BindFrame(target.FrameOn(this, hasDepth));
        Gl.Viewport((int)area.X, (int)area.Y, (uint)area.Width, (uint)area.Height);
        return area;
    }

    internal void ForgetFrame(uint frame)
    {
        if (_frame == frame)
            BindFrame(0);
    }

    /// <summary>Copies a picture to the window, stretched where the sizes differ.</summary>
    internal void CopyToWindow(RenderTexture picture, int width, int height)
    {
        Scissor(null);
        Gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, picture.FrameOn(this));
        Gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, 0);
        var filter = (picture.width, picture.height) == (width, height) ? BlitFramebufferFilter.Nearest : BlitFramebufferFilter.Linear;
        Gl.BlitFramebuffer(0, 0, picture.width, picture.height, 0, 0, width, height, ClearBufferMask.ColorBufferBit, filter);
        Gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        _frame = 0;
    }

    /// <summary>Copies the colours of a frame buffer to another one of the same size.</summary>
    internal void CopyFrame(uint from, uint to, int width, int height)
    {
        Scissor(null);
        Gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, from);
        Gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, to);
        Gl.BlitFramebuffer(0, 0, width, height, 0, 0, width, height, ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Nearest);
        Gl.BindFramebuffer(FramebufferTarget.Framebuffer, to);
        _frame = to;
    }

    internal void BindGeometry(uint vertexArray)
    {
        if (_geometry == vertexArray)
            return;
        Gl.BindVertexArray(vertexArray);
        _geometry = vertexArray;
    }

    internal void ForgetGeometry(uint vertexArray)
    {
        if (_geometry == vertexArray)
            _geometry = 0;
    }

    /// <summary>Sends what the shaders of a camera share.</summary>
    internal void Send(in FrameValues values)
    {
        if (_frameValues == 0)
            _frameValues = Gl.GenBuffer();
        Gl.BindBuffer(BufferTargetARB.UniformBuffer, _frameValues);
        fixed (FrameValues* p = &values)
            Gl.BufferData(BufferTargetARB.UniformBuffer, (nuint)sizeof(FrameValues), p, BufferUsageARB.StreamDraw);
        Gl.BindBufferBase(BufferTargetARB.UniformBuffer, FrameValues.Slot, _frameValues);
    }

    /// <summary>Draws triangles of the geometry, by its indices where it has some.</summary>
    public void Draw(Geometry geometry, int first, int count, int instances = 1)
    {
        if (geometry.HasIndices)
        {
            Draw(geometry.Id, first, count, instances);
            return;
        }
        BindGeometry(geometry.Id);
        Count(count, instances);
        Gl.DrawArraysInstanced(PrimitiveType.Triangles, first, (uint)count, (uint)instances);
    }

    internal void Draw(uint vertexArray, int first, int count, int instances)
    {
        BindGeometry(vertexArray);
        Count(count, instances);
        Gl.DrawElementsInstanced(PrimitiveType.Triangles, (uint)count, DrawElementsType.UnsignedInt, (void*)(first * sizeof(uint)), (uint)instances);
    }

    /// <summary>Fills the whole target, or some parts of it: a rectangle for each vertex at <see cref="VertexColumns.Part"/>, six times.</summary>
    internal void DrawScreen(Geometry? parts = null, int count = 1)
    {
        if (parts is not null)
        {
            Draw(parts, 0, count * 6);
            return;
        }
        if (_noGeometry == 0)
            _noGeometry = Gl.GenVertexArray();
        BindGeometry(_noGeometry);
        Count(6, 1);
        Gl.DrawArrays(PrimitiveType.Triangles, 0, 6);
    }

    void Count(int corners, int instances)
    {
        DrawCalls++;
        Triangles += (long)corners / 3 * instances;
    }
}
