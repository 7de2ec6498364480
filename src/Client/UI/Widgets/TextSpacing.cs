namespace Vela.Client;

/// <summary>Widens the room between the letters of a text. Lines stay where its alignment holds them.</summary>
public class TextSpacing : MeshEffect
{
    [Authored] public float _textSpacing { get; set { field = value; if (IsActive) Enabled(); } } = 1;

    public override void Change(GraphicMesh mesh)
    {
        if (Get<Text>() is not { } text)
            return;
        // A letter that begins no further right than the one before it begins a line.
        const float near = .1f;
        var corners = mesh.Vertices;
        var share = (int)text.alignment % 3 * .5f;
        var letters = Math.Min(text.text.Length, corners.Length / 4);
        var (lineStart, shown, last) = (0, 0, float.NegativeInfinity);
        for (var i = 0; i < letters; i++)
        {
            var letter = corners.Slice(i * 4, 4);
            var (left, isShown) = (letter[0].position.X, letter[1].position.X - letter[0].position.X > near);
            if (isShown && left <= last + near)
            {
                Move(corners[(lineStart * 4)..(i * 4)], -(shown - 1) * _textSpacing * share);
                (lineStart, shown) = (i, 0);
            }
            Move(letter, shown * _textSpacing);
            if (!isShown)
                continue;
            shown++;
            last = left;
        }
        Move(corners[(lineStart * 4)..(letters * 4)], -Math.Max(shown - 1, 0) * _textSpacing * share);
    }

    static void Move(Span<GraphicVertex> corners, float way)
    {
        foreach (ref var corner in corners)
            corner.position.X += way;
    }
}
