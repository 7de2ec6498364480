/*
 * Compiles a vertex and a fragment text into one GL program and hands values to its uniforms. The
 * constructor does all the compiling and linking, then notes the place of each active uniform, so
 * that later lookups by name need not ask the driver. Setters that take a name go through Find to
 * those that take a place. Where the driver refuses a text, an InvalidOperationException comes
 * out, which ShaderPass and Shader.isSupported catch.
 */
using Silk.NET.OpenGL;

namespace Vela.Engine;

/// <summary>A compiled shader. Give it GLSL without the "#version" line.</summary>
public sealed unsafe class ShaderProgram : IDisposable
{
    readonly GraphicsDevice _device;
    readonly uint _id;
    readonly Dictionary<string, int> _locations = [];

    public ShaderProgram(GraphicsDevice device, string name, string vertex, string fragment)
    {
        ProfilerSampler.BeginSample("new shaders");
        _device = device;
        var gl = device.Gl;
        _id = gl.CreateProgram();
        var parts = (Compile(name, ShaderType.VertexShader, vertex), Compile(name, ShaderType.FragmentShader, fragment));
        gl.AttachShader(_id, parts.Item1);
        gl.AttachShader(_id, parts.Item2);
        gl.LinkProgram(_id);
        // An attached shader is only marked here; GL frees it along with the program.
        gl.DeleteShader(parts.Item1);
        gl.DeleteShader(parts.Item2);
        if (gl.GetProgram(_id, ProgramPropertyARB.LinkStatus) == 0)
            throw new InvalidOperationException($"Shader {name} does not link: {gl.GetProgramInfoLog(_id)}");
        // Members of uniform blocks are listed too, but have no place of their own: GL gives -1
        // for them, as Find does for unknown names.
        for (var i = 0u; i < gl.GetProgram(_id, ProgramPropertyARB.ActiveUniforms); i++)
        {
            var uniform = gl.GetActiveUniform(_id, i, out _, out _);
            _locations[uniform] = gl.GetUniformLocation(_id, uniform);
        }
        ProfilerSampler.EndSample();
    }

    uint Compile(string name, ShaderType kind, string text)
    {
        var gl = _device.Gl;
        var shader = gl.CreateShader(kind);
        gl.ShaderSource(shader, "#version 330 core\n#line 1\n" + text);
        gl.CompileShader(shader);
        if (gl.GetShader(shader, ShaderParameterName.CompileStatus) == 0)
            throw new InvalidOperationException($"Shader {name} ({kind}) does not compile: {gl.GetShaderInfoLog(shader)}");
        return shader;
    }

    /// <summary>Draws use it from now on.</summary>
    public void Use() => _device.Use(_id);

    /// <summary>The place of a uniform, or -1; what is set there goes nowhere. Arrays are named "values[0]".</summary>
    public int Find(string uniform) => _locations.GetValueOrDefault(uniform, -1);

    /// <summary>The uniforms that the compiler kept, with their places.</summary>
    internal IReadOnlyDictionary<string, int> Uniforms => _locations;

    /// <summary>Reads a block of shared values from a binding point; programs without the block don't mind.</summary>
    internal void BindBlock(string name, int slot)
    {
        if (_device.Gl.GetUniformBlockIndex(_id, name) is var block and not uint.MaxValue)
            _device.Gl.UniformBlockBinding(_id, block, (uint)slot);
    }

    public void Set(string uniform, int value) => Set(Find(uniform), value);
    public void Set(string uniform, float value) => Set(Find(uniform), value);
    public void Set(string uniform, Vector2 value) => Set(Find(uniform), value);
    public void Set(string uniform, Vector4 value) => Set(Find(uniform), value);
    public void Set(string uniform, in Matrix4x4 value) => Set(Find(uniform), value);

    /// <summary>
    /// GL writes uniforms to the program in use, so each of these calls Use first, and the program
    /// stays in use afterwards.
    /// </summary>
    public void Set(int place, int value) { Use(); _device.Gl.Uniform1(place, value); }
    public void Set(int place, float value) { Use(); _device.Gl.Uniform1(place, value); }
    public void Set(int place, Vector2 value) { Use(); _device.Gl.Uniform2(place, value.X, value.Y); }
    public void Set(int place, Vector3 value) { Use(); _device.Gl.Uniform3(place, value.X, value.Y, value.Z); }
    public void Set(int place, Vector4 value) { Use(); _device.Gl.Uniform4(place, value.X, value.Y, value.Z, value.W); }

    /// <summary>The shader multiplies as <c>matrix * vector</c>.</summary>
    public void Set(int place, in Matrix4x4 value)
    {
        Use();
        // Not transposed: rows in memory become GL's columns. A translation in M41 to M43 lands in
        // the fourth column, where matrix * vector needs it.
        fixed (Matrix4x4* p = &value)
            _device.Gl.UniformMatrix4(place, 1, false, (float*)p);
    }

    public void Dispose()
    {
        // The number belongs to the device that made it; under another one it could stand for a
        // different program.
        if (GraphicsDevice.Current == _device)
            _device.Gl.DeleteProgram(_id);
    }
}
