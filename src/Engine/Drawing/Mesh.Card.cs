/*
 * Keeps a copy of a mesh on the graphics card and draws it. Mesh.OnCard makes that copy for a
 * device and runs Update before handing it out, so that Draw finds the current sub-meshes. Update
 * compares versions with those last sent; if a column's length has changed it lays the vertex
 * buffer out anew, then it sends what differs. MakePlaces and Send walk the columns with the same
 * offsets and must stay in step.
 */
using Silk.NET.OpenGL;

namespace Vela.Engine;

/// <summary>Where shaders find the columns of a mesh.</summary>
static class VertexColumns
{
    /// <summary>
    /// Position to Bones have the same numbers here as their columns in MeshOnCard's arrays; Bones
    /// and Shares are two halves of the one BoneWeight column.
    /// </summary>
    public const uint Position = 0, Normal = 1, Tangent = 2, Color = 3, Uv = 4, Uv2 = 5, Uv3 = 6, Bones = 7, Shares = 8;

    /// <summary>Of shaders that fill pictures: see Screen.glsl.</summary>
    public const uint Part = 9;
}

public partial class Mesh
{
    MeshOnCard? _onCard;

    internal MeshOnCard OnCard(GraphicsDevice device)
    {
        // Buffers belong to the device that made them, so another device needs a new copy.
        if (_onCard is null || _onCard.Device != device)
            _onCard = new(device);
        _onCard.Update(this);
        return _onCard;
    }

    protected override void Unloaded()
    {
        _onCard?.Dispose();
        _onCard = null;
        DestroyNow(Far);
    }
}

/// <summary>A mesh on the graphics card: its columns one after the other, then its triangles. Only changed columns are sent again.</summary>
sealed unsafe class MeshOnCard : IDisposable
{
    public readonly GraphicsDevice Device;
    readonly GL _gl;
    readonly uint _id, _vertices, _corners;
    readonly int[] _versions = new int[8];
    readonly int[] _counts = new int[8];
    /// <summary>
    /// Sums of versions begin at 0, so -1 lets the first Update through even for a mesh that was
    /// never written.
    /// </summary>
    int _cornerVersions = -1;
    bool _sentBefore;

    public MeshOnCard(GraphicsDevice device)
    {
        (Device, _gl) = (device, device.Gl);
        (_id, _vertices, _corners) = (_gl.GenVertexArray(), _gl.GenBuffer(), _gl.GenBuffer());
    }

    /// <summary>First corner and number of corners of each sub-mesh.</summary>
    public (int First, int Count)[] SubMeshes { get; private set; } = [];

    public void Update(Mesh mesh)
    {
        var version = mesh.CornerVersion;
        if (_versions[0] == mesh.Positions.Version && _versions[1] == mesh.Normals.Version && _versions[2] == mesh.Tangents.Version &&
            _versions[3] == mesh.Colors.Version && _versions[4] == mesh.Uv.Version && _versions[5] == mesh.Uv2.Version &&
            _versions[6] == mesh.Uv3.Version && _versions[7] == mesh.BoneWeights.Version && _cornerVersions == version)
            return;
        // The vertex array is bound first, since it records the attribute pointers and the
        // triangle buffer that are set below.
        Device.BindGeometry(_id);
        _gl.BindBuffer(BufferTargetARB.ArrayBuffer, _vertices);
        var usage = _sentBefore ? BufferUsageARB.StreamDraw : BufferUsageARB.StaticDraw;
        if (!HasPlaces(mesh))
            MakePlaces(mesh, usage);
        nint at = 0;
        Send(0, mesh.Positions, ref at);
        Send(1, mesh.Normals, ref at);
        Send(2, mesh.Tangents, ref at);
        Send(3, mesh.Colors, ref at);
        Send(4, mesh.Uv, ref at);
        Send(5, mesh.Uv2, ref at);
        Send(6, mesh.Uv3, ref at);
        Send(7, mesh.BoneWeights, ref at);
        if (_cornerVersions != version)
            SendCorners(mesh, usage);
        _cornerVersions = version;
        _sentBefore = true;
    }

    bool HasPlaces(Mesh mesh) =>
        _counts[0] == mesh.Positions.Count && _counts[1] == mesh.Normals.Count && _counts[2] == mesh.Tangents.Count && _counts[3] == mesh.Colors.Count &&
        _counts[4] == mesh.Uv.Count && _counts[5] == mesh.Uv2.Count && _counts[6] == mesh.Uv3.Count && _counts[7] == mesh.BoneWeights.Count;

    void MakePlaces(Mesh mesh, BufferUsageARB usage)
    {
        // BufferData below throws the old contents away, so each column must count as unsent, even
        // one that did not change.
        Array.Fill(_versions, -1);
        nint at = 0;
        Place(0, mesh.Positions, VertexColumns.Position, 3, ref at);
        Place(1, mesh.Normals, VertexColumns.Normal, 3, ref at);
        Place(2, mesh.Tangents, VertexColumns.Tangent, 4, ref at);
        Place(3, mesh.Colors, VertexColumns.Color, 4, ref at, VertexAttribPointerType.UnsignedByte, normalized: true);
        Place(4, mesh.Uv, VertexColumns.Uv, 2, ref at);
        Place(5, mesh.Uv2, VertexColumns.Uv2, 2, ref at);
        Place(6, mesh.Uv3, VertexColumns.Uv3, 2, ref at);
        var bones = at;
        Place(7, mesh.BoneWeights, VertexColumns.Bones, 4, ref at, VertexAttribPointerType.UnsignedShort);
        if (mesh.BoneWeights.Count > 0)
        {
            _gl.EnableVertexAttribArray(VertexColumns.Shares);
            // A BoneWeight is 12 bytes: four bones of two bytes, then four shares of one. The
            // shares begin at byte 8 and, normalized, reach the shader as 0 to 1.
            _gl.VertexAttribPointer(VertexColumns.Shares, 4, VertexAttribPointerType.UnsignedByte, true, (uint)sizeof(BoneWeight), (void*)(bones + 4 * sizeof(ushort)));
        }
        _gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)at, null, usage);
    }

    void Place<T>(int column, MeshColumn<T> values, uint location, int numbers, ref nint at,
        VertexAttribPointerType type = VertexAttribPointerType.Float, bool normalized = false) where T : unmanaged
    {
        _counts[column] = values.Count;
        if (values.Count == 0)
        {
            _gl.DisableVertexAttribArray(location);
            return;
        }
        _gl.EnableVertexAttribArray(location);
        _gl.VertexAttribPointer(location, numbers, type, normalized, (uint)sizeof(T), (void*)at);
        // Ten positions are 120 bytes, yet the next column begins 2048 further on; 200 are 2400
        // bytes and move it by just that.
        at += Room(values.Count * sizeof(T));
    }

    /// <summary>
    /// Drivers join columns that begin close to each other, and those that draw without a card then compile the shader for just this distance:
    /// each small mesh had one of its own, and the game stood still for a moment whenever a new one came into sight.
    /// </summary>
    static int Room(int size) => Math.Max(size, 2048);

    void Send<T>(int column, MeshColumn<T> values, ref nint at) where T : unmanaged
    {
        var size = values.Count * sizeof(T);
        // An unchanged column is not sent, but the offset still has to move past it, or the next
        // one would land in its place.
        if (_versions[column] != values.Version && size > 0)
            fixed (T* p = values.Items)
                _gl.BufferSubData(BufferTargetARB.ArrayBuffer, at, (nuint)size, p);
        _versions[column] = values.Version;
        if (size > 0)
            at += Room(size);
    }

    void SendCorners(Mesh mesh, BufferUsageARB usage)
    {
        // With no sub-mesh left the array stays and its counts become 0, so Draw has nothing to
        // do.
        if (SubMeshes.Length != mesh.SubMeshCount && mesh.SubMeshCount > 0) // ribbons are empty now and then
            SubMeshes = new (int, int)[mesh.SubMeshCount];
        var total = 0;
        for (var i = 0; i < SubMeshes.Length; i++)
        {
            // Sub-meshes of 6 and 9 corners become (0, 6) and (6, 9), 15 in total; the second is
            // then sent to byte 6 * 4 = 24.
            SubMeshes[i] = (total, mesh.SubMeshCount > 0 ? mesh.Triangles(i).Length : 0);
            total += SubMeshes[i].Count;
        }
        _gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, _corners);
        _gl.BufferData(BufferTargetARB.ElementArrayBuffer, (nuint)(total * sizeof(uint)), null, usage);
        for (var i = 0; i < mesh.SubMeshCount; i++)
            fixed (uint* p = mesh.Triangles(i))
                _gl.BufferSubData(BufferTargetARB.ElementArrayBuffer, SubMeshes[i].First * sizeof(uint), (nuint)(SubMeshes[i].Count * sizeof(uint)), p);
    }

    public void Draw(int subMesh, int instances)
    {
        if (subMesh >= SubMeshes.Length)
            return; // there is nothing in it yet, as in a ribbon that begins
        var (first, count) = SubMeshes[subMesh];
        if (count > 0)
            Device.Draw(_id, first, count, instances);
    }

    /// <summary>
    /// Finalizers run on a thread of their own, where the OpenGL context is not current, so nothing
    /// is deleted here. Device is null if the constructor failed before setting it.
    /// </summary>
    ~MeshOnCard() => Device?.LeaveBehind(this);

    public void Dispose()
    {
        GC.SuppressFinalize(this);
        // In another device's context the same numbers could belong to living objects.
        if (GraphicsDevice.Current != Device)
            return;
        // OpenGL may give a deleted number out again, so the device has to forget it.
        Device.ForgetGeometry(_id);
        _gl.DeleteVertexArray(_id);
        _gl.DeleteBuffer(_vertices);
        _gl.DeleteBuffer(_corners);
    }
}
