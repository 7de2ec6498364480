namespace Vela.Client;

/// <summary>A still image of a skin in one colour.</summary>
static class BlurImage
{
    public const string UsualShader = "Legacy Shaders/Transparent/Diffuse";
    const int MostSpare = 24;

    /// <summary>Those that have faded: somebody who takes off leaves a dozen in a second.</summary>
    static readonly Stack<MeshRenderer> Spare = [];

    /// <param name="beside">It goes along with this, at one side and the other by turns, ever farther.</param>
    public static (SceneObject Object, Mesh Mesh, Material Material)? Take(SkinnedMeshRenderer? skin, string shader, Color color, float scale, Transform? beside, float distance, ref int count)
    {
        if (skin == null || !skin.IsActive || FrozenPose.Bake(skin) is not { } mesh)
            return null;
        var renderer = TakeSpare() ?? Make();
        var (o, material) = (renderer.sceneObject, renderer.sharedMaterial!);
        (material.shader, material.color, renderer.mesh, renderer.enabled) = (shader, color, mesh, true);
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

    static MeshRenderer Make()
    {
        var renderer = new SceneObject("ModelBlurEffect") { layer = GameLayer.Layer_Player }.Add<MeshRenderer>();
        (renderer.sharedMaterial, renderer.castsShadows, renderer.receivesShadows) = (new(), false, false);
        return renderer;
    }

    /// <summary>None that went with its scene.</summary>
    static MeshRenderer? TakeSpare()
    {
        while (Spare.TryPop(out var renderer))
            if (renderer != null)
                return renderer;
        return null;
    }

    /// <summary>It has faded, and may be another's.</summary>
    public static void GiveBack(SceneObject? image)
    {
        if (image == null || image.Get<MeshRenderer>() is not { } renderer)
            return;
        if (Spare.Count >= MostSpare)
        {
            EngineObject.DestroyNow(renderer.sharedMaterial);
            EngineObject.DestroyNow(image);
            return;
        }
        image.transform.SetParent(null);
        (renderer.enabled, renderer.mesh) = (false, null);
        Spare.Push(renderer);
    }
}
