/*
 * Holds the extra values that some kinds of scene things carry, and makes their models from
 * templates. The base class stores nothing and only copies the template; the lamp's parser has a
 * record of its own. There the values come from a file through Read or from a model through
 * Update, and Instantiate puts them on the new copy. Write gives them out again in the order in
 * which Read takes them, so the two must change together.
 */
namespace Vela.Client;

/// <summary>What things of one kind have in the files of scenes beside what all have, and how their models are made.</summary>
public class UnitParser
{
    public GameObjectUnit? unit { get; set; }

    public virtual void Read(BinaryReader file) { }
    public virtual void Write(BinaryWriter file) { }
    /// <summary>Takes its values from a model that somebody changed.</summary>
    public virtual void Update(SceneObject instance) { }
    /// <summary>
    /// Lets go of the unit only; the model is not destroyed here.
    /// </summary>
    public virtual void Destroy() => unit = null;
    /// <summary>It is kept elsewhere than with the things of the scene.</summary>
    public virtual bool SpecialStorage() => false;
    /// <summary>
    /// A kind that doesn't override this turns into a plain parser when cloned, and its values are
    /// lost.
    /// </summary>
    public virtual UnitParser Clone() => new();
    /// <summary>
    /// Null when the copy is no SceneObject, so callers have to check.
    /// </summary>
    public virtual SceneObject? Instantiate(EngineObject template) => EngineObject.Copy(template) as SceneObject;
}

public sealed class EffectParser : UnitParser
{
    public override UnitParser Clone() => new EffectParser();
}

public sealed class NPCParser : UnitParser
{
    public override bool SpecialStorage() => true;
    public override UnitParser Clone() => new NPCParser();
}

/// <summary>A lamp. In play its light lies in the pictures of baked light; whoever edits the scene sees and turns it.</summary>
public sealed class LightParser : UnitParser
{
    const int Spare = 2 * sizeof(int);

    Light? light;
    /// <summary>Nothing is known of it yet.</summary>
    bool firstRun = true;

    public LightKind type { get; set; } = LightKind.Point;
    public Color color { get; set; } = Color.White;
    public float intensity { get; set; }
    public ShadowKind shadows { get; set; }
    public float shadowStrength { get; set; }
    public float shadowBias { get; set; }
    public float range { get; set; }
    public float spotAngle { get; set; }
    public int cullingMask { get; set; }

    /// <summary>
    /// Takes 56 bytes: 16 for type, intensity and shadows with strength, 16 for the colour, 4 for
    /// the bias, 8 spare, 12 for the rest.
    /// </summary>
    public override void Read(BinaryReader file)
    {
        firstRun = false;
        type = (LightKind)file.ReadInt32();
        color = new(file.ReadSingle(), file.ReadSingle(), file.ReadSingle(), file.ReadSingle());
        intensity = file.ReadSingle();
        shadows = (ShadowKind)file.ReadInt32();
        (shadowStrength, shadowBias) = (file.ReadSingle(), file.ReadSingle());
        // Skipped, yet they must be consumed, or range and all after it would be read from the
        // wrong place.
        file.ReadBytes(Spare);
        (range, spotAngle, cullingMask) = (file.ReadSingle(), file.ReadSingle(), file.ReadInt32());
    }

    public override void Write(BinaryWriter file)
    {
        // Inactive lamps count too, since Instantiate may have switched the copy off. With no
        // living instance the stored values are written.
        if (unit?.ins.Alive() is { } instance && instance.GetInChildren<Light>(inactive: true) == null)
            return;
        file.Write((int)type);
        foreach (var channel in (float[])[color.R, color.G, color.B, color.A, intensity])
            file.Write(channel);
        file.Write((int)shadows);
        file.Write(shadowStrength);
        file.Write(shadowBias);
        file.Write(new byte[Spare]);
        file.Write(range);
        file.Write(spotAngle);
        file.Write(cullingMask);
    }

    public override void Update(SceneObject instance)
    {
        // Looks on the object itself; without a lamp there the old values stay.
        if (instance.Get<Light>().Alive() is not { } there)
            return;
        (light, firstRun) = (there, false);
        (type, color, intensity, shadows, shadowStrength) = (there.kind, there.color, there.intensity, there.shadows, there.shadowStrength);
        (shadowBias, range, spotAngle, cullingMask) = (there.shadowBias, there.range, there.spotAngle, there.cullingMask);
    }

    public override SceneObject? Instantiate(EngineObject template)
    {
        var copy = base.Instantiate(template);
        if (copy.Alive()?.Get<Light>().Alive() is not { } there)
            return copy;
        light = there;
        // Before any Read or Update the lamp keeps what its template gave it, as the defaults
        // here, such as intensity 0, would darken it.
        if (!firstRun)
        {
            (there.kind, there.color, there.intensity, there.shadows, there.shadowStrength) = (type, color, intensity, shadows, shadowStrength);
            (there.shadowBias, there.range, there.spotAngle, there.cullingMask) = (shadowBias, range, spotAngle, cullingMask);
        }
        if (!GameScene.isPlaying)
            copy!.GetOrAdd<MeshCollider>();
        // Left on, the lamp would add its light a second time.
        if (Atmosphere.lightmaps.Length > 0) // they have its light
        {
            there.enabled = false;
            copy!.SetActive(false);
        }
        return copy;
    }

    public override UnitParser Clone()
    {
        // The values come along, but not the links to the other's unit and lamp. With firstRun
        // false, Instantiate puts these values on the clone's model.
        var copy = (LightParser)MemberwiseClone();
        (copy.unit, copy.light, copy.firstRun) = (null, null, false);
        return copy;
    }

    public override void Destroy()
    {
        light = null;
        base.Destroy();
    }
}
