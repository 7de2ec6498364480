namespace Vela.Client;

/// <summary>
/// A chat line. Its text may hold faces and links: <c>&lt;quad name=b_1 sizex=30 sizey=30 width=1 /&gt;</c> and
/// <c>&lt;url=NAME&gt;words&lt;/url&gt;</c>.
/// </summary>
public partial class TextPic : UIText, IPointerDown, IPointerUp
{
    /// <summary>Words that can be clicked: their corners in the mesh, and the areas that these cover, one for each line.</summary>
    sealed record HrefInfo(string name, int startIndex, int endIndex)
    {
        public readonly List<Rect> boxes = [];
    }

    readonly List<HrefInfo> m_HrefInfos = [];
    readonly List<UIImage> m_ImagesPool = [];
    /// <summary>For each face, the corner that its gap in the text begins with.</summary>
    readonly List<int> m_ImagesVertexIndex = [];
    string _content = "";
    bool _isReady;

    /// <summary>The picture that faces are copies of. Without it the child "Image", or a plain one.</summary>
    [Authored] public SceneObject? orgChatExpress { get; set; }
    /// <summary>How far below its words the line of a link begins.</summary>
    [Authored] public float underLineOffset { get; set; } = 3;

    /// <summary>A link was clicked: its name.</summary>
    public Signal<string> onHrefClick { get; } = new();

    /// <summary>Reads as it is drawn: with the words of its links, without their names.</summary>
    public override string text
    {
        get => base.text;
        set
        {
            value ??= "";
            if (_content == value)
                return;
            _content = value;
            base.text = GetOutputText(value);
            UpdatePictures();
        }
    }

    /// <summary>The same as it was given: a copy needs the names of the links.</summary>
    [Authored] string m_OrgText { get => _content; set => text = value; }

    /// <summary>Empties it, for its next use.</summary>
    public void Close() => text = "";

    protected override void Created()
    {
        base.Created();
        _isReady = true;
        orgChatExpress = orgChatExpress.Alive() ?? transform.Find("Image")?.sceneObject;
        sceneObject.GetAll(m_ImagesPool, children: true, inactive: true);
        UpdatePictures();
    }

    void UpdatePictures()
    {
        m_ImagesVertexIndex.Clear();
        if (!_isReady)
            return;
        foreach (var face in FacesIn(text))
        {
            if (m_ImagesVertexIndex.Count == m_ImagesPool.Count)
                m_ImagesPool.Add(NewPicture());
            var picture = m_ImagesPool[m_ImagesVertexIndex.Count];
            m_ImagesVertexIndex.Add(face.Index * 4 + 3);
            picture.spriteName = face.Name;
            picture.rect.sizeDelta = face.Size;
        }
        for (var i = 0; i < m_ImagesPool.Count; i++)
            m_ImagesPool[i].sceneObject.SetActive(i < m_ImagesVertexIndex.Count);
    }

    UIImage NewPicture()
    {
        if (orgChatExpress.Alive() is { } template)
            return Copy(template, transform).Get<UIImage>()!;
        var o = new SceneObject("Image", ui: true) { layer = sceneObject.layer };
        o.transform.SetParent(transform, keepWorld: false);
        var picture = o.Add<UIImage>();
        picture.isHitTarget = false;
        return picture;
    }

    protected override void BuildMesh(GraphicMesh mesh)
    {
        base.BuildMesh(mesh);
        for (var i = 0; i < m_ImagesVertexIndex.Count; i++)
            if (m_ImagesVertexIndex[i] is var corner && corner < mesh.Count)
                Place(m_ImagesPool[i].rect, mesh.Vertices[corner].position);
        foreach (var link in m_HrefInfos)
            AddLink(mesh, link);
    }

    /// <summary>A face stands in its gap, a little below the line that letters stand on.</summary>
    void Place(UIRect picture, Vector3 gap)
    {
        const float above = .28f;
        picture.anchorMin = picture.anchorMax = picture.pivot = new(.5f);
        picture.anchoredPosition = new Vector2(gap.X + picture.sizeDelta.X / 2, gap.Y + above * picture.sizeDelta.Y) - rect.rect.Center;
    }

    void AddLink(GraphicMesh mesh, HrefInfo link)
    {
        link.boxes.Clear();
        var last = Math.Min(link.endIndex + 1, mesh.Count);
        var paint = color;
        Rect? box = null;
        for (var i = link.startIndex; i < last; i += 4)
        {
            var (upper, lower) = (mesh.Vertices[i + 1].position, mesh.Vertices[i + 3].position);
            if (upper.X <= lower.X)
                continue; // a blank or a tag
            paint = mesh.Vertices[i].color;
            if (box is { } before && lower.X < before.X)
            {
                link.boxes.Add(before);
                box = null;
            }
            var letter = Rect.FromCorners(new(lower.X, lower.Y), new(upper.X, upper.Y));
            box = box is not { } line ? letter : Rect.FromCorners(Vector2.Min(line.Min, letter.Min), Vector2.Max(line.Max, letter.Max));
        }
        if (box is { } end)
            link.boxes.Add(end);
        foreach (var line in link.boxes)
            Underline(mesh.AddQuad(), line, paint);
    }

    void Underline(Span<GraphicVertex> quad, Rect words, Color paint)
    {
        const float thickness = .08f;
        var ink = GlyphArea('_').Center; // as dark as the glyph gets
        var (top, bottom) = (words.Y - underLineOffset, words.Y - underLineOffset - Math.Max(fontSize * thickness, 1));
        for (var i = 0; i < 4; i++)
            quad[i] = new() { position = new(i is 0 or 3 ? words.Left : words.Right, i < 2 ? top : bottom, 0), color = paint, uv0 = ink };
    }

    void IPointerDown.PointerDown(PointerEvent e) { }

    void IPointerUp.PointerUp(PointerEvent e)
    {
        if (e.isDragging || !rect.ScreenToLocal(e.position, e.pressCamera, out var at))
            return;
        foreach (var link in m_HrefInfos)
            foreach (var box in link.boxes)
                if (new Rect(box.X, box.Y - underLineOffset, box.Width, box.Height + 2 * underLineOffset).Contains(at))
                {
                    onHrefClick.Raise(link.name);
                    return;
                }
    }
}
