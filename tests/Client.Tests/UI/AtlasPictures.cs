/*
 * Lays out an atlas's sprites in a grid with their names, shoots a picture of it and asserts that
 * everything is drawn in a single call.
 */
namespace Vela.Client.Tests.UI;

/// <summary>The interface's pictures side by side, for people to look at.</summary>
public class AtlasPictures
{
    [Test]
    public void AnAtlasIsDrawnInOneGo([Values("common", "HUD", "b")] string atlas)
    {
        using var drawn = new DrawnCanvas();
        var sprites = UISpriteManager.GetAtlas($"UI/Atlas/{atlas}Atlas")!;
        var grid = DrawnCanvas.New<GridGroup>("grid", drawn.Canvas, 0, 0, 1240, 690);
        (grid.cellSize, grid.spacing) = (new(118, 96), new(6, 6));
        foreach (var (name, sprite) in sprites.spriteMap)
        {
            var cell = DrawnCanvas.New<UIRect>("cell", grid);
            // Sprites with a border are sliced, so the size limit below doesn't squash their
            // edges.
            var image = DrawnCanvas.New<UIImage>(name, cell, 0, 10);
            (image.sprite, image.type) = (sprite, sprite!.border == default ? ImageType.Simple : ImageType.Sliced);
            image.SetNativeSize();
            image.rect.sizeDelta = Vector2.Min(image.rect.sizeDelta, new(110, 72));
            // The name is cut after its first underscore: "common_copper_01" becomes "copper_01".
            // Without one, IndexOf gives -1 and the whole name stays.
            var text = DrawnCanvas.New<UIText>("name", cell, 0, -40, 118, 16);
            (text.text, text.fontSize, text.alignment) = (name[(name.IndexOf('_') + 1)..], 12, Alignment.MiddleCenter);
        }
        DrawnCanvas.Shoot("atlas-" + atlas);
        Assert.That(drawn.CountDraws(), Is.EqualTo(1), "with the texts");
    }
}
