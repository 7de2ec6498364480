namespace Vela.Client;

/// <summary>
/// Lets a scene look as at other hours: sky, haze and light change to those below other skies of the game. The scene has its own again
/// when this ends.
/// </summary>
sealed class Hours
{
    static readonly string[] Colors = ["_SkyColor", "_HorizonColor", "_GroundColor", "_CloudColor", "_Moon", "_MoonColor"], Numbers = ["_Clouds", "_SunSize", "_Stars"];

    /// <summary>All that an hour looks like.</summary>
    sealed record Hour(Vector4[] Sky, float[] Numbers, Vector4 Haze, Vector4 High, Vector4 Sun, float Strength, Vector4 Above, Vector4 Around, Vector4 Below);

    readonly List<Hour> _hours = [];
    readonly Material _sky, _skyBefore;

    Hours(Material sky, Light sun, Fog haze)
    {
        (_skyBefore, _sky) = (sky, EngineObject.Copy(sky));
        _hours.Add(new(Read(sky), ReadNumbers(sky), haze.linearFogColor, haze.heightFogColor, sun.color, sun.intensity, Atmosphere.ambientSky, Atmosphere.ambientEquator, Atmosphere.ambientGround));
        Atmosphere.sky = _sky;
    }

    static Light? Sun => GameSceneManager.scene?.Sun;
    static Fog? Haze => Camera.Main.Alive()?.Get<Fog>();

    /// <summary>How many there are after the scene's own.</summary>
    public int Count => _hours.Count - 1;
    /// <summary>Nobody else has changed the sky meanwhile.</summary>
    public bool IsOn => ReferenceEquals(Atmosphere.sky, _sky);

    /// <summary>None while the scene isn't there.</summary>
    /// <param name="strength">Of daylight.</param>
    public static Hours? Begin(string[] skies, float strength)
    {
        if (Atmosphere.sky is not { } sky || Sun.Alive() is not { } sun || Haze.Alive() is not { } haze)
            return null;
        var hours = new Hours(sky, sun, haze);
        foreach (var path in skies)
            if (AssetManager.Load(path, AssetManager.TYPERES.ETE_MAT) is Material other)
            {
                hours._hours.Add(hours.Below(Read(other), ReadNumbers(other), strength));
                AssetManager.Unload(other);
            }
        return hours;
    }

    static Vector4[] Read(Material sky) => Array.ConvertAll(Colors, sky.GetVector);
    static float[] ReadNumbers(Material sky) => Array.ConvertAll(Numbers, name => sky.floats.GetValueOrDefault(name, name == "_Clouds" ? .5f : name == "_SunSize" ? 1 : 0));

    /// <summary>The light that falls out of a sky. Where the night had a moon, the day has its sun.</summary>
    Hour Below(Vector4[] sky, float[] numbers, float strength)
    {
        const int moon = 4, moonColor = 5;
        var (above, horizon, ground, cloud) = (sky[0], sky[1], sky[2], sky[3]);
        var isNight = numbers[2] > 0;
        if (!isNight && _hours[0].Sky[moon].W > 0)
            (sky[moon], sky[moonColor]) = (_hours[0].Sky[moon] with { W = .06f }, new(2.2f, 2, 1.5f, 1));
        var haze = Vector4.Lerp(horizon, ground, .35f);
        return new(sky, numbers, haze, haze, Vector4.Lerp(cloud, Vector4.One, .15f), isNight ? .7f : strength, above * .7f + new Vector4(isNight ? .2f : .3f), horizon * .6f + new Vector4(.06f), ground * .8f);
    }

    /// <param name="at">0 for the scene's own, 1.5 for halfway between the first and the second of the others. Behind the last one the own comes again.</param>
    public void Show(float at)
    {
        if (!_sky.IsAlive() || Sun.Alive() is not { } sun || Haze.Alive() is not { } haze)
            return;
        var i = (int)at;
        var (from, to, share) = (_hours[i % _hours.Count], _hours[(i + 1) % _hours.Count], Ease.InOutSine.At(at - i));
        Vector4 Mix(Vector4 a, Vector4 b) => Vector4.Lerp(a, b, share);
        for (var color = 0; color < Colors.Length; color++)
            _sky.SetVector(Colors[color], Mix(from.Sky[color], to.Sky[color]));
        for (var number = 0; number < Numbers.Length; number++)
            _sky.SetFloat(Numbers[number], float.Lerp(from.Numbers[number], to.Numbers[number], share));
        (haze.linearFogColor, haze.heightFogColor) = (Mix(from.Haze, to.Haze), Mix(from.High, to.High));
        (sun.color, sun.intensity) = (Mix(from.Sun, to.Sun), float.Lerp(from.Strength, to.Strength, share));
        (Atmosphere.ambientSky, Atmosphere.ambientEquator, Atmosphere.ambientGround) = (Mix(from.Above, to.Above), Mix(from.Around, to.Around), Mix(from.Below, to.Below));
    }

    public void End()
    {
        if (IsOn) // another scene has a sky of its own
        {
            Show(0);
            Atmosphere.sky = _skyBefore;
        }
        EngineObject.DestroyNow(_sky);
    }
}

/// <summary>In a film: the hours go round, from the scene's own to the last of these skies.</summary>
public sealed class HoursEvent : TimelineEvent
{
    Hours? _hours;

    [Authored] public string[] skies { get; set; } = [];
    [Authored] public float strength { get; set; } = 1.3f;

    protected override void Fire() => _hours ??= Hours.Begin(skies, strength);
    protected override void Step(float since) => _hours?.Show(Math.Clamp(since / duration, 0, .9999f) * _hours.Count);
    protected override void Destroyed() => _hours?.End();
}

/// <summary>In a scene: while its object shows the hours go round, slowly. Films have hours of their own.</summary>
public sealed class HoursGoRound : Script
{
    const float SecondsBetweenLooks = .25f;

    Hours? _hours;
    float _began, _nextLook;

    [Authored] public string[] skies { get; set; } = [];
    [Authored] public float strength { get; set; } = 1.3f;
    /// <summary>How long one lasts.</summary>
    [Authored] public float secondsAnHour { get; set; } = 240;

    protected override void Frame()
    {
        if (SequenceControl.IsShowing)
        {
            Disabled();
            return;
        }
        if (Clock.Time < _nextLook)
            return;
        _nextLook = Clock.Time + SecondsBetweenLooks;
        if (_hours is null && (_hours = Hours.Begin(skies, strength)) is not null && _began == 0)
            _began = Clock.Time;
        if (_hours is { IsOn: true, Count: > 0 } hours)
            hours.Show((Clock.Time - _began) / secondsAnHour % (hours.Count + 1));
    }

    protected override void Disabled()
    {
        _hours?.End();
        _hours = null;
    }
}
