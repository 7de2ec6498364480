namespace Vela.Client;

/// <summary>A still image of a skin in one colour.</summary>
static class BlurImage
{
    public const string UsualShader = "Legacy Shaders/Transparent/Diffuse";

    /// <param name="beside">It goes along with this, at one side and the other by turns, ever farther.</param>
    public static (SceneObject Object, Mesh Mesh, Material Material)? Take(SkinnedMeshRenderer? skin, string shader, Color color, float scale, Transform? beside, float distance, ref int count)
    {
        if (skin == null || !skin.IsActive || FrozenPose.Bake(skin) is not { } mesh)
            return null;
        var o = new SceneObject("ModelBlurEffect") { layer = GameLayer.Layer_Player };
        var material = new Material(shader) { color = color };
        var renderer = o.Add<MeshRenderer>();
        (renderer.mesh, renderer.sharedMaterial, renderer.castsShadows, renderer.receivesShadows) = (mesh, material, false, false);
        var place = skin.transform.position;
        if (beside != null)
        {
            count++;
            place += beside.right * (distance * (count % 2 == 1 ? count : 1 - count));
            o.transform.SetParent(beside);
        }
        o.transform.localScale = new(scale * skin.transform.lossyScale.X);
        (o.transform.position, o.transform.rotation) = (place, skin.transform.rotation);
        return (o, mesh, material);
    }
}
