/*
 * Gives the canvas its drawing hooks.
 */
namespace Vela.Engine;

public partial class Canvas
{
    public void Draw(DrawContext context) { }
    /// <summary>
    /// Disabled calls this last, after leaving DrawOrder.
    /// </summary>
    void FreeDrawing() { }
}
