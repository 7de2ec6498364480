using Vela.Engine;

namespace Vela.Content.Kinds;

/// <summary>
/// Panels and their parts in XML: "layouts/BagPanel.xml" becomes the template "UI/Panel/BagPanel", and one in a folder
/// below goes to the same folder there; <c>path</c> on the first element says otherwise.
/// </summary>
public sealed class LayoutRecipe : Recipe
{
    public override string Folder => "layouts";

    public override void Make(Batch batch)
    {
        var file = batch.Files[0];
        var root = new Unfolding(batch.Look, "object").Read(file);
        root.Attributes.TryAdd("name", (Path.GetFileNameWithoutExtension(file.Path), root.Place));
        var product = batch.Add((root.Take("path") ?? "UI/Panel/" + Path.ChangeExtension(file.Inner, null)) + ".prefab");
        product.Add("", nameof(SceneObject), new TemplateWriter(product, root, isInterface: true).Write());
    }
}
