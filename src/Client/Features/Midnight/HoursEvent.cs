/*
 * Blends the scene's look through a row of skies while a timeline event runs. Fire records the
 * present look, puts a copy of the sky material in place and derives one Hour from each sky that
 * loads. Step turns the elapsed time into two neighbouring hours and a share, which Show writes to
 * sky, sun, fog and ambient light. Destroyed puts the recorded look back and removes the copy.
 */
namespace Vela.Client;

/// <summary>
/// In a film: the hours go round. Sky, haze and light change to those of other places, one after the other; when the film is over the
/// scene has its own again.
/// </summary>
public sealed class HoursEvent : TimelineEvent
{
    static readonly string[] Colors = ["_SkyColor", "_HorizonColor", "_GroundColor", "_CloudColor", "_Moon", "_MoonColor"], Numbers = ["_Clouds", "_SunSize", "_Stars"];

    /// <summary>All that an hour looks like, from a sky and what lies below it.</summary>
    sealed record Hour(Vector4[] Sky, float[] Numbers, Vector4 Haze, Vector4 Sun, float Strength, Vector4 Above, Vector4 Around, Vector4 Below);

    /// <summary>
    /// The scene's own look is at index 0, the loaded skies follow in order. With fewer than two
    /// there is nothing to blend and Step returns.
    /// </summary>
    readonly List<Hour> _hours = [];
    /// <summary>
    /// Also the sign that Fire has got through: it keeps a second call from recording an already
    /// changed look, and Below reads its moon.
    /// </summary>
    Hour? _before;
    Material? _sky, _skyBefore;
    /// <summary>
    /// Kept apart because an Hour has one haze colour, which Show writes to both fog colours.
    /// </summary>
    Color _high;

    /// <summary>Skies of the game.</summary>
    [Authored] public string[] skies { get; set; } = [];
    /// <summary>The strength of daylight.</summary>
    [Authored] public float strength { get; set; } = 1.3f;

    static Light? Sun => GameSceneManager.scene?.Sun;
    static Fog? Haze => Camera.Main.Alive()?.Get<Fog>();

    protected override void Fire()
    {
        if (_before is not null || Atmosphere.sky is not { } sky || Sun.Alive() is not { } sun || Haze.Alive() is not { } haze)
            return;
        _before = new(Read(sky), ReadNumbers(sky), haze.linearFogColor, sun.color, sun.intensity, Atmosphere.ambientSky, Atmosphere.ambientEquator, Atmosphere.ambientGround);
        (_skyBefore, _high) = (sky, haze.heightFogColor);
        // Show writes into this copy, so the scene's own material keeps its values and can simply
        // be put back.
        Atmosphere.sky = _sky = Copy(sky);
        _hours.Add(_before);
        foreach (var path in skies)
            if (AssetManager.Load(path, AssetManager.TYPERES.ETE_MAT) is Material other)
            {
                // The values are read into arrays before the material is unloaded.
                _hours.Add(Below(Read(other), ReadNumbers(other)));
                AssetManager.Unload(other);
            }
    }

    protected override void Step(float since)
    {
        if (_hours.Count < 2)
            return;
        // With three hours and a duration of 10, second 7.5 gives 1.5: halfway from hour 1 to hour
        // 2. At the end it gives 2, and the limit on i keeps it at 1 with a share of 1, so i + 1
        // stays in the list.
        var at = Math.Clamp(since / duration, 0, 1) * (_hours.Count - 1);
        var i = Math.Min((int)at, _hours.Count - 2);
        Show(_hours[i], _hours[i + 1], Ease.InOutSine.At(at - i));
    }

    static Vector4[] Read(Material sky) => Array.ConvertAll(Colors, sky.GetVector);
    static float[] ReadNumbers(Material sky) => Array.ConvertAll(Numbers, name => sky.floats.GetValueOrDefault(name, name == "_Clouds" ? .5f : name == "_SunSize" ? 1 : 0));

    /// <summary>The light that falls out of a sky. Where the night had a moon, the day has its sun.</summary>
    Hour Below(Vector4[] sky, float[] numbers)
    {
        // These and the indices below follow the order of Colors and Numbers; reordering those
        // arrays breaks them.
        const int moon = 4, moonColor = 5;
        var (above, horizon, ground, cloud) = (sky[0], sky[1], sky[2], sky[3]);
        // A sky with any stars counts as night.
        var isNight = numbers[2] > 0;
        if (!isNight && _before!.Sky[moon].W > 0)
        {
            sky[moon] = _before.Sky[moon] with { W = .06f };
            sky[moonColor] = new(2.2f, 2, 1.5f, 1);
        }
        // A sky component of .5 gives .65 above by day and .55 by night, as the constant is added
        // to all four components.
        return new(sky, numbers, Vector4.Lerp(horizon, ground, .35f), Vector4.Lerp(cloud, Vector4.One, .15f), isNight ? .7f : strength, above * .7f + new Vector4(isNight ? .2f : .3f), horizon * .6f + new Vector4(.06f), ground * .8f);
    }

    void Show(Hour from, Hour to, float share)
    {
        if (_sky.Alive() is not { } sky || Sun.Alive() is not { } sun || Haze.Alive() is not { } haze)
            return;
        Vector4 Mix(Vector4 a, Vector4 b) => Vector4.Lerp(a, b, share);
        for (var i = 0; i < Colors.Length; i++)
            sky.SetVector(Colors[i], Mix(from.Sky[i], to.Sky[i]));
        for (var i = 0; i < Numbers.Length; i++)
            sky.SetFloat(Numbers[i], float.Lerp(from.Numbers[i], to.Numbers[i], share));
        haze.linearFogColor = haze.heightFogColor = Mix(from.Haze, to.Haze);
        (sun.color, sun.intensity) = (Mix(from.Sun, to.Sun), float.Lerp(from.Strength, to.Strength, share));
        (Atmosphere.ambientSky, Atmosphere.ambientEquator, Atmosphere.ambientGround) = (Mix(from.Above, to.Above), Mix(from.Around, to.Around), Mix(from.Below, to.Below));
    }

    protected override void Destroyed()
    {
        // If the sky is no longer the copy, the present light and fog are left alone; the copy is
        // destroyed either way.
        if (_before is { } before && Atmosphere.sky == _sky) // another scene has a sky of its own
        {
            Atmosphere.sky = _skyBefore;
            (Atmosphere.ambientSky, Atmosphere.ambientEquator, Atmosphere.ambientGround) = (before.Above, before.Around, before.Below);
            if (Sun.Alive() is { } sun)
                (sun.color, sun.intensity) = (before.Sun, before.Strength);
            if (Haze.Alive() is { } haze)
                (haze.linearFogColor, haze.heightFogColor) = (before.Haze, _high);
        }
        DestroyNow(_sky);
    }
}
