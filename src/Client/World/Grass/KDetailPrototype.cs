namespace Vela.Client;

/// <summary>How grass stands: turned to the eye, or as it grew. What is lit as a mesh is not drawn.</summary>
public enum DetailRenderMode { kDetailBillboard, kDetailQuad, kDetailMeshLit, kDetailRenderModeCount }

/// <summary>A kind of grass: its picture, its sizes and colours.</summary>
public sealed class KDetailPrototype
{
    /// <summary>Whose mesh it has, with <see cref="usePrototypeMesh"/> 1: for those who change the scene.</summary>
    public SceneObject? prototype;
    public Texture? prototypeTexture;
    public int index = -1;
    public string path = "";
    public float minWidth = 1, maxWidth = 2, minHeight = 1, maxHeight = 2;
    /// <summary>How soon the colour changes from place to place.</summary>
    public float noiseSpread = 10;
    public float bendFactor = 1, lightmapFactor = 1;
    public Color healthyColor = Color.White, dryColor = Color.White;
    public DetailRenderMode renderMode = DetailRenderMode.kDetailBillboard;
    public int usePrototypeMesh;

    public Vector3[]? vertices { get; private set; }
    public Vector3[]? normals { get; private set; }
    public Vector2[]? uvs { get; private set; }
    public Color[]? colors { get; private set; }
    public uint[]? triangles { get; private set; }
    /// <summary>Its part of the picture that all kinds share.</summary>
    public Rect rect { get; set; }

    /// <summary>Only these are drawn: a square with four corners.</summary>
    internal bool IsQuad => vertices?.Length == 4 && triangles?.Length == 6;

    /// <summary>Takes the mesh that it is made of. Answers its picture.</summary>
    internal Texture? TakeMesh()
    {
        if (usePrototypeMesh == 0)
        {
            var foot = new Color(.6f, .6f, .6f);
            vertices = [new(-.5f, 0, 0), new(-.5f, 1, 0), new(.5f, 1, 0), new(.5f, 0, 0)];
            uvs = [new(0, 0), new(0, 1), new(1, 1), new(1, 0)];
            colors = [foot, Color.White, Color.White, foot];
            (normals, triangles) = (null, [0, 1, 2, 2, 3, 0]);
            return prototypeTexture;
        }
        if (usePrototypeMesh != 1 || prototype.Alive()?.Get<MeshRenderer>() is not { mesh: { } mesh } renderer)
            return null;
        (vertices, uvs, normals, triangles) = (mesh.Positions.Items.ToArray(), mesh.Uv.Items.ToArray(), mesh.Normals.Items.ToArray(), mesh.Triangles().ToArray());
        colors = [.. vertices.Select((_, i) => i < mesh.Colors.Count ? Unpack(mesh.Colors.Items[i]) : Color.White)];
        return renderer.sharedMaterial?.mainTexture;
    }

    static Color Unpack(uint c) => Color.FromBytes((byte)c, (byte)(c >> 8), (byte)(c >> 16), (byte)(c >> 24));

    /// <summary>Its picture has this place among the others.</summary>
    internal void TakePlace(Rect place)
    {
        const float Rim = .01f; // or the neighbour would shine in
        rect = place;
        for (var i = 0; i < uvs?.Length; i++)
            uvs[i] = new((place.Width - Rim) * uvs[i].X + place.X, (place.Height - Rim) * uvs[i].Y + place.Y);
    }

    internal void Clear() => (vertices, uvs, colors, triangles) = ([], [], [], []);
}
