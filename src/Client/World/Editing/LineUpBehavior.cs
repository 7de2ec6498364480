namespace Vela.Client;

/// <summary>Sets what lies below it in rows, while a scene is edited.</summary>
public sealed class LineUpBehavior : Script
{
    [Authored] public int rowNum { get; set; } = 1;
    /// <summary>From one to the next, and from row to row.</summary>
    [Authored] public Vector2 offset { get; set; } = new(2, 2);
    public int childNum { get; private set; }

    protected override void Frame()
    {
        if (!GameScene.isPlaying)
            LineUp();
    }

    public void LineUp()
    {
        childNum = transform.childCount;
        var each = Math.Max((childNum + rowNum - 1) / Math.Max(rowNum, 1), 1);
        for (var i = 0; i < childNum; i++)
            transform.GetChild(i).localPosition = new(i % each * offset.X, 0, i / each * offset.Y);
    }
}
