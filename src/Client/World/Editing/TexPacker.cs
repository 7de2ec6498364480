namespace Vela.Client.SceneCore;

/// <summary>A picture that goes into an atlas.</summary>
public sealed class Image
{
    /// <summary>Its place in the list that was given.</summary>
    public int id, index = -1;
    /// <summary>With the padding.</summary>
    public int width, height;
    public int x, y;
    /// <summary>Of the meshes that use it: all of one atlas fit into one mesh.</summary>
    public int vertexCount;
    public int atlasIndex = -1;
}

/// <summary>A part of an atlas, in pixels.</summary>
public sealed record PixRect(int x, int y, int width, int height);

/// <summary>Free room in an atlas, which each picture that is put in parts further.</summary>
public sealed class Node(PixRect place, int vertices)
{
    const int UsualSide = 1024;

    public Node?[] child { get; } = new Node?[2];
    public PixRect pixRect => place;
    public Image? img { get; private set; }
    public int vertexCount => vertices;

    public bool isLeaf() => child[0] is null || child[1] is null;

    /// <param name="handed">Which of the two parts the picture goes to, counted from the other end.</param>
    public Node? Insert(Image image, int handed)
    {
        var (fit, rest) = (1 - handed, handed);
        for (var at = this; ;)
        {
            if (!at.isLeaf())
            {
                if (at.child[fit]!.Insert(image, handed) is { } found)
                    return found;
                at = at.child[rest]!;
                continue;
            }
            var area = at.pixRect;
            if (at.img is not null || area.width < image.width || area.height < image.height || at.vertexCount < image.vertexCount)
                return null;
            if (area.width == image.width && area.height == image.height)
            {
                at.img = image;
                return at;
            }
            // A strip as wide, or as high, as the picture is cut off on the side where more is left over.
            var upright = area.width - image.width > area.height - image.height;
            var share = Math.Max(image.vertexCount, (int)((long)at.vertexCount * (upright ? image.width : image.height) / UsualSide));
            at.child[fit] = new(upright ? area with { width = image.width } : area with { height = image.height }, share);
            at.child[rest] = new(upright ? area with { x = area.x + image.width, width = area.width - image.width }
                : area with { y = area.y + image.height, height = area.height - image.height }, at.vertexCount - share);
            at = at.child[fit]!;
        }
    }
}

/// <summary>How a trial went.</summary>
public sealed class ProbeResult
{
    public int width, height;
    public Node? root;
    public bool fitsInMaxSize;
    public float efficiency, squareness;

    public void Set(int newWidth, int newHeight, Node newRoot, bool fits, float newEfficiency, float newSquareness) =>
        (width, height, root, fitsInMaxSize, efficiency, squareness) = (newWidth, newHeight, newRoot, fits, newEfficiency, newSquareness);

    public float GetScore() => (fitsInMaxSize ? 1 : 0) + squareness + 2 * efficiency;
}

/// <summary>An order of pictures: the largest first, and of equal ones that with fewer vertices.</summary>
public abstract class ImageSizeComparer(Func<Image, int> size) : IComparer<Image>
{
    public int Compare(Image? a, Image? b) => size(b!).CompareTo(size(a!)) is not 0 and var order ? order : a!.vertexCount.CompareTo(b!.vertexCount);
}

public sealed class ImageAreaComparer() : ImageSizeComparer(static i => i.width * i.height);
public sealed class ImageHeightComparer() : ImageSizeComparer(static i => i.height);
public sealed class ImageWidthComparer() : ImageSizeComparer(static i => i.width);

public sealed class ImageIndexComparer : IComparer<Image>
{
    public int Compare(Image? a, Image? b) => a!.index.CompareTo(b!.index);
}

public sealed class ImgIDComparer : IComparer<Image>
{
    public int Compare(Image? a, Image? b) => a!.id.CompareTo(b!.id);
}

/// <summary>Lays pictures out in as few square atlases as they need.</summary>
public sealed class TexPacker
{
    const int MostVertices = 0xFFFE;
    const float Slim = 2, Flat = .5f;

    /// <summary>Of the last packing.</summary>
    public int atlasCount { get; private set; }

    /// <summary>One image for each size, in its order, with its atlas and its place there.</summary>
    /// <param name="sizes">Width and height in pixels, and the vertices of what uses it.</param>
    public Image[] Pack(IReadOnlyList<Vector3> sizes, int maxDimension, int padding)
    {
        atlasCount = 1;
        if (sizes.Count == 0)
            throw new ArgumentException("There is nothing to put into an atlas.");
        var images = new Image[sizes.Count];
        for (var i = 0; i < images.Length; i++)
        {
            var image = images[i] = new() { id = i, index = i, width = (int)sizes[i].X + 2 * padding, height = (int)sizes[i].Y + 2 * padding, vertexCount = (int)sizes[i].Z };
            if (Math.Max(image.width, image.height) > maxDimension || image.vertexCount > MostVertices)
                throw new ArgumentException($"Picture {i} with {image.width} x {image.height} pixels and {image.vertexCount} vertices fits no atlas of {maxDimension}.");
        }
        var shape = images.Max(static i => i.height) / (float)images.Max(static i => i.width);
        Array.Sort(images, shape > Slim ? new ImageHeightComparer() : shape < Flat ? new ImageWidthComparer() : new ImageAreaComparer());

        var (packed, group) = (new List<Image>(), new List<Image>());
        var root = Empty(maxDimension);
        foreach (var image in images)
        {
            if (root.Insert(image, 0) is null)
            {
                root = Empty(maxDimension);
                root.Insert(image, 0);
                packed.AddRange(GetRects(group, maxDimension, padding, out _, out _)!);
                group.Clear();
                atlasCount++;
            }
            image.atlasIndex = atlasCount - 1;
            group.Add(image);
        }
        packed.AddRange(GetRects(group, maxDimension, padding, out _, out _)!);
        LogHelper.Info("Lightmap atlas num : " + atlasCount);
        packed.Sort(new ImageIndexComparer());
        return [.. packed];
    }

    static Node Empty(int side) => new(new(0, 0, side, side), MostVertices);

    /// <summary>Lays a group out in one atlas; nothing when it doesn't fit.</summary>
    public Image[]? GetRects(IReadOnlyList<Image> images, int maxDimension, int padding, out int width, out int height)
    {
        (width, height) = (0, 0);
        var result = new ProbeResult();
        if (!Probe(images, maxDimension, maxDimension, images.Sum(static i => (float)i.width * i.height), maxDimension, result))
            return null;
        (width, height) = (result.width, result.height);
        var placed = new List<Image>();
        flattenTree(result.root!, placed);
        placed.Sort(new ImgIDComparer());
        if (placed.Count != images.Count)
            LogHelper.Error("Result images not the same lentgh as source");
        return [.. placed];
    }

    /// <summary>Tries to put all into one atlas.</summary>
    public bool Probe(IReadOnlyList<Image> images, int idealWidth, int idealHeight, float imageArea, int maxDimension, ProbeResult result)
    {
        var root = new Node(new(0, 0, idealWidth, idealHeight), MostVertices);
        foreach (var image in images)
            if (root.Insert(image, 0) is null)
                return false;
        if (images.Count == 0)
            return false;
        var (w, h) = (0, 0);
        GetExtent(root, ref w, ref h);
        var area = (float)w * h;
        result.Set(w, h, root, w <= maxDimension && h <= maxDimension, 1 - (area - imageArea) / area, (float)Math.Min(w, h) / Math.Max(w, h));
        return true;
    }

    public void GetExtent(Node node, ref int x, ref int y)
    {
        if (node.img is { } image)
            (x, y) = (Math.Max(x, node.pixRect.x + image.width), Math.Max(y, node.pixRect.y + image.height));
        foreach (var part in node.child)
            if (part is not null)
                GetExtent(part, ref x, ref y);
    }

    public void flattenTree(Node node, List<Image> list)
    {
        if (node.img is { } image)
        {
            (image.x, image.y) = (node.pixRect.x, node.pixRect.y);
            list.Add(image);
        }
        foreach (var part in node.child)
            if (part is not null)
                flattenTree(part, list);
    }
}
