/*
 * Each update blends between a from end and a to end, and the value setter writes the result to a
 * MaterialObject that Cache puts beside the object's Renderer. The property type decides which of
 * three stored pairs (colour, vector, float) counts: Choose picks from such a triple and Take
 * writes into one. The property's name and type must be set before value is first read or written,
 * because Cache resolves them a single time. A second script restarts a list of tweens whenever
 * its object is enabled.
 */
namespace Vela.Client;

/// <summary>Moves one value of its object's material.</summary>
public class TweenMaterial : UITweener
{
    public enum PropertyTypes { None, Color, Vector, Float, TexParam }
    public enum ColorLerpTypes { Curve, Gradient }

    MaterialObject? mMatObj;
    string propID = "";
    bool mCached;

    [Authored] public string propertyName { get; set; } = "";
    /// <summary><see cref="PropertyTypes.TexParam"/> is the scale and offset of a texture.</summary>
    [Authored] public PropertyTypes propertyType { get; set; }
    [Authored] public ColorLerpTypes colorLerpType { get; set; }
    /// <summary>Evenly spaced, in place of the two colours.</summary>
    [Authored] public Color[] colorGradient { get; set; } = [Color.White];
    [Authored] public Color fromColor { get; set; } = Color.White;
    [Authored] public Color toColor { get; set; } = Color.White;
    [Authored] public Vector4 fromVector { get; set; }
    [Authored] public Vector4 toVector { get; set; }
    [Authored] public float fromFloat { get; set; }
    [Authored] public float toFloat { get; set; }

    /// <summary>A colour, a number or a vector, as the property is.</summary>
    public object? from
    {
        get => Choose(fromColor, fromVector, fromFloat);
        // A value whose runtime type doesn't fit propertyType changes nothing: for Float, a boxed
        // int 1 is ignored and 1f is taken.
        set => (fromColor, fromVector, fromFloat) = Take(value, fromColor, fromVector, fromFloat);
    }

    /// <inheritdoc cref="from"/>
    public object? to
    {
        get => Choose(toColor, toVector, toFloat);
        set => (toColor, toVector, toFloat) = Take(value, toColor, toVector, toFloat);
    }

    /// <summary>
    /// Vector and TexParam share the last case; None gives null, for which the value setter sets no
    /// property.
    /// </summary>
    object? Choose(Color color, Vector4 vector, float number) => propertyType switch
    {
        PropertyTypes.Color => color,
        PropertyTypes.Float => number,
        PropertyTypes.None => null,
        _ => vector,
    };

    (Color, Vector4, float) Take(object? value, Color color, Vector4 vector, float number) => (propertyType, value) switch
    {
        (PropertyTypes.Color, Color c) => (c, vector, number),
        (PropertyTypes.Float, float f) => (color, vector, f),
        (PropertyTypes.Vector or PropertyTypes.TexParam, Vector4 v) => (color, v, number),
        _ => (color, vector, number),
    };

    /// <summary>What the material has now.</summary>
    public object? value
    {
        get
        {
            Cache();
            if (mMatObj.Alive() is not { } material)
                return null;
            // Arguments are evaluated before Choose picks, so the vector and the float are read
            // for every type, but the colour only for a Color property.
            return Choose(propertyType == PropertyTypes.Color ? material.GetColor(propID) : default, material.GetVector(propID), material.GetFloat(propID));
        }
        set
        {
            Cache();
            if (mMatObj.Alive() is not { } material)
                return;
            // The runtime type of what is assigned picks the call here, not propertyType.
            if (value is Color color)
                material.SetColor(propID, color);
            else if (value is Vector4 vector)
                material.SetVector(propID, vector);
            else if (value is float number)
                material.SetFloat(propID, number);
            material.Flush();
        }
    }

    /// <summary>Finds the property, once.</summary>
    public void Cache()
    {
        if (mCached)
            return;
        // Marked even when no Renderer is found: value then reads null and ignores writes, and a
        // Renderer added later goes unnoticed.
        mCached = true;
        if (Get<Renderer>() is not null)
            mMatObj = sceneObject.GetOrAdd<MaterialObject>();
        // For TexParam, "_MainTex" becomes "_MainTex_ST".
        propID = propertyType == PropertyTypes.TexParam ? propertyName + "_ST" : propertyName;
    }

    protected override void OnUpdate(float factor, bool isFinished)
    {
        // A factor beyond the ends is held there: 1.2 counts as 1.
        factor = Math.Clamp(factor, 0, 1);
        // All three blends are computed and one is kept; a float from 2 to 6 at factor .25 gives
        // 3.
        value = Choose(colorLerpType == ColorLerpTypes.Gradient ? Color.Along(colorGradient, factor) : Color.Lerp(fromColor, toColor, factor),
            Vector4.Lerp(fromVector, toVector, factor), fromFloat + (toFloat - fromFloat) * factor);
    }

    /// <summary>
    /// Without a material value is null, and Take then leaves the start as it was.
    /// </summary>
    public override void SetStartToCurrentValue() => from = value;
    public override void SetEndToCurrentValue() => to = value;
    public void SetCurrentValueToStart() => value = from;
    public void SetCurrentValueToEnd() => value = to;
}

/// <summary>Plays movements from their beginning each time its object shows.</summary>
public class ReplayTweenOnEnable : Script
{
    [Authored] public UITweener?[] tweens { get; set; } = [];

    protected override void Enabled()
    {
        foreach (var tween in tweens)
        {
            tween.Alive()?.ResetToBeginning();
            tween.Alive()?.PlayForward();
        }
    }
}
