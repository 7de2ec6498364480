/*
 * Keeps one mesh on the card as a vertex array, a vertex buffer and, once SetIndices has run, an
 * index buffer. The constructor fixes the layout, and SetVertices and SetIndices replace the
 * contents. GraphicsDevice.Draw asks HasIndices whether to draw by index or straight through the
 * vertices.
 */
using Silk.NET.OpenGL;

namespace Vela.Engine;

public enum VertexKind { Float, Byte, ByteFraction, UShort }

/// <summary>One value of a vertex: its location in the shader, how many numbers of which kind, and where they start.</summary>
public readonly record struct VertexPart(int Location, int Count, VertexKind Kind, int Offset);

/// <summary>Vertices and indices on the graphics card. Writing replaces all; the card may still draw the old ones meanwhile.</summary>
public sealed unsafe class Geometry : IDisposable
{
    readonly GraphicsDevice _device;
    readonly uint _vertices;
    uint _indices;

    public Geometry(GraphicsDevice device, int vertexSize, params ReadOnlySpan<VertexPart> parts)
    {
        _device = device;
        var gl = device.Gl;
        Id = gl.GenVertexArray();
        _vertices = gl.GenBuffer();
        device.BindGeometry(Id);
        // Must come before the loop: each VertexAttribPointer records the buffer bound at that
        // moment. SetVertices therefore need not bind the vertex array.
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, _vertices);
        foreach (var part in parts)
        {
            gl.EnableVertexAttribArray((uint)part.Location);
            // Only ByteFraction is scaled, so a byte of 255 reaches the shader as 1, but as 255
            // with Byte. The vertex type given to SetVertices must be vertexSize bytes long.
            gl.VertexAttribPointer((uint)part.Location, part.Count, part.Kind switch
            {
                VertexKind.Float => VertexAttribPointerType.Float,
                VertexKind.UShort => VertexAttribPointerType.UnsignedShort,
                _ => VertexAttribPointerType.UnsignedByte,
            }, part.Kind == VertexKind.ByteFraction, (uint)vertexSize, (void*)part.Offset);
        }
    }

    internal uint Id { get; }
    internal bool HasIndices => _indices != 0;

    public void SetVertices<T>(ReadOnlySpan<T> vertices, bool changesOften = true) where T : unmanaged
    {
        _device.Gl.BindBuffer(BufferTargetARB.ArrayBuffer, _vertices);
        fixed (T* p = vertices)
            _device.Gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)(vertices.Length * sizeof(T)), p, Usage(changesOften));
    }

    public void SetIndices(ReadOnlySpan<uint> indices, bool changesOften = true)
    {
        _device.BindGeometry(Id); // the index buffer belongs to it
        if (_indices == 0)
            _indices = _device.Gl.GenBuffer();
        _device.Gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, _indices);
        fixed (uint* p = indices)
            _device.Gl.BufferData(BufferTargetARB.ElementArrayBuffer, (nuint)(indices.Length * sizeof(uint)), p, Usage(changesOften));
    }

    static BufferUsageARB Usage(bool changesOften) => changesOften ? BufferUsageARB.StreamDraw : BufferUsageARB.StaticDraw;

    public void Dispose()
    {
        // The names mean something only to the device that made them, so nothing is deleted once
        // it is closed or replaced.
        if (GraphicsDevice.Current != _device)
            return;
        // The card may hand out a deleted name again; if the device still took it for bound,
        // BindGeometry would skip binding the new vertex array.
        _device.ForgetGeometry(Id);
        _device.Gl.DeleteVertexArray(Id);
        _device.Gl.DeleteBuffer(_vertices);
        if (_indices != 0)
            _device.Gl.DeleteBuffer(_indices);
    }
}
