namespace Vela.Client;

/// <summary>A mark over a thing that shows what it is; only those who edit the scene see it.</summary>
public sealed class UnitGizmos : Script
{
    const float SizePerMetre = .045f, Smallest = .5f, Largest = 1.8f; // far away it can still be read

    static readonly Dictionary<string, Material> Icons = [];

    /// <summary>In "Textures/Marks"; without one there is no mark.</summary>
    [Authored] public string iconFileName { get; set; } = "";

    MeshRenderer? _card;

    /// <summary>The icon of a kind; things that only sound have their own.</summary>
    public static string IconOf(int type, SceneObject? thing) => type switch
    {
        UnitType.UnitType_Light => "Light",
        UnitType.UnitType_Camera => "Camera",
        UnitType.UnitType_Effect => "Effect",
        UnitType.UnitType_Sound => "Sound",
        UnitType.UnitType_AmbienceSphere => "Sphere",
        UnitType.UnitType_Npc => "Npc",
        _ => thing.Alive() is { } shown && shown.GetInChildren<AudioSource>(inactive: true).IsAlive() && !shown.GetInChildren<Renderer>(inactive: true).IsAlive() ? "Sound" : "Thing",
    };

    static Material? Load(string icon)
    {
        if (Icons.TryGetValue(icon, out var known) && known.IsAlive())
            return known;
        if (AssetManager.Load("Textures/Marks/" + icon, AssetManager.TYPERES.ETE_TEXTURE2D_PNG) is not Texture picture)
            return null;
        return Icons[icon] = new("Particles/Alpha") { mainTexture = picture };
    }

    protected override void Frame()
    {
        if (iconFileName.Length == 0 || Camera.Main.Alive()?.transform is not { } eye)
            return;
        if (_card.Alive() is not { } card)
        {
            _card = card = sceneObject.GetOrAdd<MeshRenderer>();
            (card.mesh, card.castsShadows, card.receivesShadows, card.sharedMaterial) = (Shapes.Quad, false, false, Load(iconFileName));
        }
        transform.rotation = eye.rotation;
        transform.localScale = new(Math.Clamp(Vector3.Distance(eye.position, transform.position) * SizePerMetre, Smallest, Largest));
    }
}
