/*
 * Pins a name above a transform: OnOpen takes the anchor and the text, and UpdateUI has to be
 * called again whenever the camera or the anchor moves.
 */
namespace Vela.Client;

/// <summary>The name of something that lies on the ground.</summary>
public sealed class ItemHeadInfoItem : SubItemLogic
{
    static readonly Vector3 AboveItem = new(0, 1.2f, 0);

    UIText? nameText;
    Transform? obj;

    internal (Transform? Over, string Text) Shown => (obj.Alive(), nameText.Alive()?.text ?? "");

    public override void OnInit()
    {
        base.OnInit();
        nameText = sceneObject.FindRecursively("Text")?.Get<UIText>();
    }

    /// <param name="args">What it stands over, the name, and whether it shows.</param>
    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        // Needs exactly these three, none of them null; otherwise the earlier anchor and text
        // stay.
        if (args is not [Transform anchor, string name, bool visible])
            return;
        obj = anchor;
        if (nameText != null)
            nameText.text = name;
        if (!visible)
            Hide();
    }

    public void UpdateUI(Camera mainCamera, Canvas canvas)
    {
        // The second test holds for any position and is there to name it; an anchor that is gone
        // leaves the plate where it was.
        if (obj.Alive() is { } thing && HeadInfoItem.GetCGameObjPosOnCanvas(thing, mainCamera, canvas, AboveItem) is var at)
            ((UIRect)transform).anchoredPosition = new(at.X, at.Y);
    }
}
