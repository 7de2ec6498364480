/*
 * Lays haze over a camera's image, by distance, by height or by both. Init finds the shader, makes
 * the material and has the camera keep its depth, which ChangeImage hands to the shader.
 * ChangeImage also passes on the fog values, the scene's own haze settings and the corner
 * directions from SetCorners, then fills the destination with one shader pass. LoadParams and
 * SetVarData exchange four values with varData under the names in matParams; the switches are not
 * among them.
 */
namespace Vela.Client;

/// <summary>Haze by distance and height, laid over the image of a camera.</summary>
public class GlobalFog : PEBase
{
    public bool distanceFog = true, excludeFarPixels = true, useRadialDistance, heightFog = true;
    public float height = 1, heightDensity = 2, startDistance;
    public Color fogColor = Color.White;
    /// <summary>It has the colour of the scene's own haze.</summary>
    public bool syncSysFogColor;
    public Shader? fogShader;
    public Material? material;

    public override Dictionary<string, int> matParams => Params(("_pFogColor", ParamKind.Color), ("_pHeight", ParamKind.Float), ("_pHeightDensity", ParamKind.Float), ("_pStartDistance", ParamKind.Float));

    public override void LoadParams() => (fogColor, height, heightDensity, startDistance) =
        (varData.GetColor("_pFogColor"), varData.GetFloat("_pHeight"), varData.GetFloat("_pHeightDensity"), varData.GetFloat("_pStartDistance"));

    public override void SetVarData()
    {
        varData.SetColor("_pFogColor", fogColor);
        varData.SetFloat("_pHeight", height);
        varData.SetFloat("_pHeightDensity", heightDensity);
        varData.SetFloat("_pStartDistance", startDistance);
    }

    public override void Init()
    {
        // A shader set beforehand is kept. If none is found or supported, the check answers null
        // and turns the effect off.
        fogShader = fogShader.Alive() ?? CookShaders.Find("Vela/Effect/GlobalFog");
        material = CheckShaderAndCreateMaterial(fogShader, material);
        Get<Camera>()!.keepsDepth = true;
    }

    protected override bool ChangesImage => true;

    protected override void ChangeImage(RenderTexture source, RenderTexture destination)
    {
        if (material.Alive() is not { } drawing)
        {
            Material.Copy(source, destination);
            return;
        }
        if (syncSysFogColor)
            fogColor = Atmosphere.fogColor;
        var camera = Get<Camera>()!;
        SetCorners(drawing, camera);
        var eye = camera.transform.position;
        drawing.SetVector("_CameraWS", new(eye, 0));
        // The second value is the eye's height above the fog's. With height 1, density 2 and the
        // eye at 3 this is (1, 2, 0, 1).
        drawing.SetVector("_HeightParams", new(height, eye.Y - height, eye.Y - height <= 0 ? 1 : 0, heightDensity * .5f));
        drawing.SetVector("_DistanceParams", new(-MathF.Max(startDistance, 0), excludeFarPixels ? 1 : 2, 0, 0));
        drawing.SetColor("_pFogColor", fogColor);
        var even = Atmosphere.fogMode == FogMode.Linear;
        var length = even ? Atmosphere.fogEnd - Atmosphere.fogStart : 0;
        // A range of almost no length gives 0 instead of a division by zero. From 10 to 60 part is
        // .02, so z is -.02 and w is 1.2: z * distance + w falls from 1 at 10 to 0 at 60.
        var part = MathF.Abs(length) > .0001f ? 1 / length : 0;
        drawing.SetVector("_SceneFogParams", new(Atmosphere.fogDensity * 1.2011224f, Atmosphere.fogDensity * 1.442695f, even ? -part : 0, even ? Atmosphere.fogEnd * part : 0));
        drawing.SetVector("_SceneFogMode", new((int)Atmosphere.fogMode, useRadialDistance ? 1 : 0, 0, 0));
        drawing.SetTexture("_CameraDepthTexture", camera.drawnDepth);
        CustomGraphicsBlit(source, destination, drawing, (distanceFog, heightFog) switch { (true, true) => 0, (true, false) => 1, _ => 2 });
    }

    /// <summary>The ways from the eye to the corners of the farthest that it sees.</summary>
    static void SetCorners(Material material, Camera camera)
    {
        var place = camera.transform;
        // Half the height of the near plane; the last factor turns degrees into radians.
        var up = MathF.Tan(camera.fieldOfView * .5f * 0.017453292f) * camera.near;
        var (toRight, toTop, ahead) = (place.right * up * camera.aspect, place.up * up, place.forward * camera.near);
        // From the eye to a far corner, the same for all four by symmetry. At 90 degrees, aspect
        // 1, near 1 and far 100 it is about 173.
        var length = (ahead - toRight + toTop).Length() * camera.far / camera.near;
        Set("_FrustumCornersWS0", ahead - toRight + toTop); // the upper left one, then on clockwise
        Set("_FrustumCornersWS1", ahead + toRight + toTop);
        Set("_FrustumCornersWS2", ahead + toRight - toTop);
        Set("_FrustumCornersWS3", ahead - toRight - toTop);

        void Set(string name, Vector3 corner) => material.SetVector(name, new(Vector3.Normalize(corner) * length, 0));
    }

    /// <summary>Draws an image into another one; the shader knows the way from the eye through each pixel.</summary>
    public static void CustomGraphicsBlit(RenderTexture source, RenderTexture destination, Material material, int pass) => material.Fill(source, destination, pass);
}
