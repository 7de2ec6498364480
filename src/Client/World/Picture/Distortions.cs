/*
 * Holds three effects that shift the image: a twirl around a point, a water-like refraction and a
 * single wave. The first two compute their shader values in each Draw. The wave is started from
 * outside: GetInstance puts the component on the main camera and sets up the shared groupData,
 * StartDistortion loads the material if needed, and StartEffect runs two tweens whose values
 * ChangeImage reads until the end switches the component off.
 */
namespace Vela.Client;

/// <summary>Turns the image around a place in it, most in the middle.</summary>
public class Twirl() : ImageEffect("Vela/Effect/TwirtEffectShader")
{
    public Vector2 radius = new(.3f), center = new(.5f);
    /// <summary>Degrees.</summary>
    public float angle = 50;

    private protected override void Draw(Material drawing, RenderTexture source, RenderTexture destination) => RenderDistortion(drawing, source, destination, angle, center, radius);

    public static void RenderDistortion(Material material, RenderTexture source, RenderTexture destination, float angle, Vector2 center, Vector2 radius)
    {
        // Degrees to radians, by pi / 180: the usual 50 become about .873, with a sine of .766 and
        // a cosine of .643.
        var turn = angle * 0.017453292f;
        var (sin, cos) = MathF.SinCos(turn);
        material.SetVector("_RotationMatrix", new(cos, -sin, sin, cos)); // its two rows
        material.SetVector("_CenterRadius", new(center, radius.X, radius.Y));
        material.SetFloat("_Angle", turn);
        material.Fill(source, destination);
    }
}

/// <summary>The image is seen as through moving water.</summary>
public class Refractor() : ImageEffect("Vela/Effect/Refractor")
{
    public float _DistortionPower = .1f, _DistortionScrollX, _DistortionScrollY, _DistortionScaleX = 1, _DistortionScaleY = 1;
    public float _DistortionScrollX2, _DistortionScrollY2, _DistortionScaleX2 = 1, _DistortionScaleY2 = 1;
    public float speed = 1, scroll;

    private protected override void Draw(Material drawing, RenderTexture source, RenderTexture destination)
    {
        // Moves on per drawn image and not per second, so the water runs faster at a higher frame
        // rate: at speed 1, 60 images add .06.
        scroll += speed * .001f;
        // All four scroll fields are overwritten here from scroll, so setting them from outside
        // has no effect. The second layer runs against the first and more slowly: a scroll of 1
        // gives it -.2 and -.5.
        _DistortionScrollX = _DistortionScrollY = scroll;
        (_DistortionScrollX2, _DistortionScrollY2) = (scroll * -.2f, scroll * -.5f);
        drawing.SetFloat(nameof(_DistortionScrollX), _DistortionScrollX);
        drawing.SetFloat(nameof(_DistortionScrollY), _DistortionScrollY);
        drawing.SetFloat(nameof(_DistortionScaleX), _DistortionScaleX);
        drawing.SetFloat(nameof(_DistortionScaleY), _DistortionScaleY);
        drawing.SetFloat(nameof(_DistortionScrollX2), _DistortionScrollX2);
        drawing.SetFloat(nameof(_DistortionScrollY2), _DistortionScrollY2);
        drawing.SetFloat(nameof(_DistortionScaleX2), _DistortionScaleX2);
        drawing.SetFloat(nameof(_DistortionScaleY2), _DistortionScaleY2);
        // Both layers get a tenth of the field: .1 arrives as .01.
        drawing.SetFloat(nameof(_DistortionPower), _DistortionPower * .1f);
        drawing.SetFloat("_DistortionPower2", _DistortionPower * .1f);
        drawing.SetTexture("_DistortionMap", ShaderPictures.Load("Textures/Shader/HeightMapDistortionMap"));
        drawing.Fill(source, destination);
    }
}

/// <summary>How a wave over the screen runs.</summary>
public record struct SDData(float orgScale, float orgDensity, float endScale, float endDensity, float endTime, string matName, Material? mat);

/// <summary>A wave runs over the screen once, from its middle.</summary>
public class ScreenDistortion : PEBase
{
    /// <summary>
    /// Shared by all instances and set up in GetInstance, so that must run before StartDistortion,
    /// which needs the material's name.
    /// </summary>
    static SDData groupData;
    static ScreenDistortion? instance;

    public float density, scale;
    Material? material;

    /// <summary>That of the main camera.</summary>
    public static ScreenDistortion? GetInstance()
    {
        // Once the old instance is gone, for example with its camera, the next call puts one on
        // the new main camera and starts with fresh data.
        if (instance == null && Camera.Main is { } camera)
        {
            instance = camera.sceneObject.GetOrAdd<ScreenDistortion>();
            groupData = new(orgScale: .7f, orgDensity: .18f, endScale: 3, endDensity: 0, endTime: .6f, "Distorton", mat: null);
        }
        return instance.Alive();
    }

    public void StartDistortion()
    {
        if (groupData.mat.IsAlive())
        {
            StartEffect(groupData);
            return;
        }
        AssetManager.LoadAsync(ResourceDefine.MaterialPath + groupData.matName, AssetManager.TYPERES.ETE_MAT, args =>
        {
            // Loading takes time, so the component may have been destroyed by now; then nothing is
            // kept or started.
            if (args is not [EngineObject loaded, ..] || this == null)
                return;
            // Stored before the start, since SDData is a struct and StartEffect receives a copy.
            // Later waves find the material here and skip the loading.
            groupData.mat = loaded as Material;
            StartEffect(groupData);
        });
    }

    public void StartEffect(SDData data)
    {
        enabled = true;
        material = data.mat;
        // InQuad starts slowly: halfway, at .3 seconds, a quarter of the way is done, so scale is
        // 1.275 and density .135.
        Tween.Value(data.orgScale, data.endScale, data.endTime, value => scale = value).Ease(Ease.InQuad).For(this);
        Tween.Value(data.orgDensity, data.endDensity, data.endTime, value => density = value).Ease(Ease.InQuad).For(this).OnEnd(() =>
        {
            // Both tweens last equally long, and density has reached 0 by now, so the image
            // doesn't jump when the effect goes.
            enabled = false;
            material = null;
        });
    }

    protected override bool ChangesImage => true;

    protected override void ChangeImage(RenderTexture source, RenderTexture destination)
    {
        if (material.Alive() is not { } drawing)
        {
            Material.Copy(source, destination);
            return;
        }
        // The shader gets the reciprocal: .7 becomes about 1.43 and 3 becomes .33. The check keeps
        // a scale of 0 from dividing.
        drawing.SetFloat("_Scale", scale == 0 ? 0 : 1 / scale);
        drawing.SetFloat("_Density", density);
        drawing.Fill(source, destination);
    }

    protected override void Destroyed()
    {
        DestroyUtils.AssetDestroy(groupData.mat.Alive());
        // Cleared along with the asset, so that the next wave loads it again and doesn't use a
        // destroyed one.
        groupData.mat = null;
    }
}
