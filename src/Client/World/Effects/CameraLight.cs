/*
 * Hands its authored colours, strength and direction to the shaders in each frame, and switches a
 * keyword on in the materials of one target. Assigning TargetObject releases the former target
 * before it marks the new one, and disabling the script assigns null, so the last target is
 * released too.
 */
namespace Vela.Client;

/// <summary>A light that goes with the camera, for those who are marked for it.</summary>
public sealed class CameraLight : Script
{
    const string Keyword = "CAMERA_LIGHT";

    [Authored] public Color _CameraAmbientColor { get; set; } = Color.White;
    [Authored] public Color _CameraDiffuseColor { get; set; } = Color.White;
    [Authored] public Color _CameraSpecularColor { get; set; } = Color.White;
    [Authored] public Color _CameraLightColor { get; set; } = Color.White;
    [Authored] public float _CameraLightIntensity { get; set; } = 1;
    [Authored] public Vector3 _CameraLightDir { get; set; }
    [Authored] public SceneObject? PointChild { get; set; }

    /// <summary>Who stands in it.</summary>
    [Authored] public SceneObject? TargetObject { get; set => SetTarget(field, field = value); }

    protected override void Frame() => Refresh();
    protected override void Disabled() => TargetObject = null;

    public void Refresh()
    {
        ShaderValues.SetColor(nameof(_CameraAmbientColor), _CameraAmbientColor);
        ShaderValues.SetColor(nameof(_CameraDiffuseColor), _CameraDiffuseColor);
        ShaderValues.SetColor(nameof(_CameraSpecularColor), _CameraSpecularColor);
        ShaderValues.SetColor(nameof(_CameraLightColor), _CameraLightColor);
        ShaderValues.SetFloat(nameof(_CameraLightIntensity), _CameraLightIntensity);
        ShaderValues.SetVector(nameof(_CameraLightDir), new(_CameraLightDir, 0));
    }

    public void SetTarget(SceneObject? target) => TargetObject = target;

    /// <summary>
    /// The setter passes the old value first and stores the new one before this runs. Assigning the
    /// same object again changes nothing.
    /// </summary>
    void SetTarget(SceneObject? before, SceneObject? now)
    {
        if (before == now)
            return;
        // The old target goes first: if both share a material, the other order would switch the
        // keyword off for the new one.
        RemoveTarget(before);
        SetTargetMaterial(now, true);
    }

    /// <summary>
    /// Moves the object and its children to the default layer, whatever layer they had.
    /// </summary>
    public void RemoveTarget(SceneObject? go)
    {
        go.Alive()?.SetLayerRecursively(GameLayer.Layer_Default);
        SetTargetMaterial(go, false);
    }

    public void SetTargetMaterial(SceneObject? go, bool lit)
    {
        if (go == null)
            return;
        var renderers = new List<Renderer>();
        // Hidden children count too, so they are right when they show later.
        go!.GetAll(renderers, children: true, inactive: true);
        // Works on the shared materials, so other renderers with the same material change as well.
        foreach (var renderer in renderers)
            foreach (var material in renderer.sharedMaterials)
                material.Alive()?.SetKeyword(Keyword, lit);
    }
}
