/*
 * Shows rings on the water and keeps finished ones in a static list for reuse.
 * CreateRippleGameObject takes the one that has waited longest or makes a new one, places it and
 * starts it afresh. Frame then ages it in fixed steps until it hides itself and joins the list.
 * The mesh is shared, but each ring has its own material, since its size and fade are values of
 * that material.
 */
namespace Vela.Client;

/// <summary>A ring that grows on the water and fades. Those that are gone wait for the next one.</summary>
public sealed class Ripple : Script
{
    const float Side = 1.5f, StepsPerSecond = 30, AgePerStep = 2, GrowthPerStep = .08f, life = 70;
    const string Picture = "Textures/Shader/ripple";

    static Mesh? mesh;
    static readonly List<Ripple> destroyRipples = [];

    Material? matrial;
    Texture? _picture;
    float _steps;

    /// <summary>Its age, of 70.</summary>
    public float tick { get; private set; }
    public float scale { get; private set; } = 1;

    public static Ripple CreateRippleGameObject(Vector3 worldPosition)
    {
        destroyRipples.RemoveAll(static ripple => ripple == null); // they may go with what they lay under
        Ripple ripple;
        if (destroyRipples.Count == 0)
        {
            ripple = new SceneObject(nameof(Ripple)) { layer = GameLayer.Layer_Water }.Add<Ripple>();
            ripple.Make();
        }
        else
        {
            ripple = destroyRipples[0];
            destroyRipples.RemoveAt(0);
            ripple.sceneObject.SetActive(true);
        }
        ripple.transform.position = worldPosition;
        ripple.Reset();
        // Written at once, or a reused ring would keep the size and faded colour of its last run
        // until Show is next called.
        ripple.Show();
        return ripple;
    }

    void Make()
    {
        if (mesh == null)
            BuildShareWaterMesh();
        var renderer = sceneObject.Add<MeshRenderer>();
        (renderer.mesh, renderer.castsShadows, renderer.receivesShadows) = (mesh, false, false);
        BuildMaterial(renderer);
    }

    static void BuildShareWaterMesh()
    {
        mesh = new() { name = nameof(Ripple) };
        WaterMesh.BuildGeometry(mesh, 1, 1, Side);
        WaterMesh.BuildUVs(mesh, 1, 1);
    }

    void BuildMaterial(MeshRenderer renderer)
    {
        // Set before the picture is asked for, because the callback takes a null material as the
        // sign that the ring was destroyed.
        renderer.sharedMaterial = matrial = new() { shader = "Vela/Ripple" };
        AssetManager.LoadAsync(Picture, AssetManager.TYPERES.ETE_TEXTURE2D_PNG, args =>
        {
            if (args is not [Texture picture])
                return;
            if (matrial == null) // it went meanwhile
            {
                AssetManager.Unload(picture);
                return;
            }
            _picture = picture;
            matrial.SetTexture("_MainTex", picture);
        });
    }

    protected override void Destroyed()
    {
        AssetManager.Unload(_picture);
        EngineObject.DestroyNow(matrial);
        (_picture, matrial) = (null, null);
    }

    /// <summary>It begins anew.</summary>
    public void Reset() => (tick, _steps, scale) = (0, 0, 1 + .2f * Chance.Range(0f, 1));

    protected override void Frame()
    {
        // It is reckoned in steps, however many frames there are.
        for (_steps += Clock.Delta * StepsPerSecond; _steps >= 1; _steps--)
        {
            // Age grows by 2, so 72 is the first value past 70: the 37th step ends the ring, about
            // 1.2 seconds after its start.
            if (tick > life)
            {
                Reset();
                sceneObject.SetActive(false);
                destroyRipples.Add(this);
                return;
            }
            scale += GrowthPerStep;
            tick += AgePerStep;
        }
        Show();
    }

    void Show()
    {
        matrial.Alive()?.SetFloat("_Scale", scale);
        // Alpha falls evenly from 1 to 0. Age can reach 72, where the difference is -2, hence the
        // lower bound.
        matrial.Alive()?.SetVector("_Color", new(.5f, .5f, .5f, Math.Max(life - tick, 0) / life));
    }
}
