namespace Vela.Client;

/// <summary>Clouds of a weather: they dim the sun and cover the sky. Scenes bring theirs when they are loaded, which may be later.</summary>
sealed class Overcast(WeatherTpl weather)
{
    Light? _sun;
    Material? _sky, _clouded;
    float _strength;

    /// <summary>Each frame; it costs nothing once all is covered.</summary>
    public void Cover()
    {
        if (Light.Sun is { } sun && sun != _sun)
        {
            ShineAgain();
            (_sun, _strength) = (sun, sun.intensity);
            sun.intensity *= weather.Sun;
        }
        if (weather.Clouds <= 0 || Atmosphere.sky.Alive() is not { } sky || sky == _clouded)
            return;
        EngineObject.DestroyNow(_clouded.Alive());
        (_sky, _clouded) = (sky, EngineObject.Copy(sky));
        foreach (var color in (ReadOnlySpan<string>)["_SkyColor", "_HorizonColor", "_CloudColor"])
            _clouded.SetVector(color, Grey(sky.GetVector(color)));
        _clouded.SetFloat("_Clouds", Math.Max(sky.GetFloat("_Clouds"), weather.Clouds));
        _clouded.SetFloat("_SunSize", 0);
        Atmosphere.sky = _clouded;
    }

    Vector4 Grey(Vector4 color)
    {
        const float dim = .62f;
        var light = (color.X + color.Y + color.Z) / 3 * dim;
        return Vector4.Lerp(color, new(light * .94f, light, light * 1.08f, color.W), weather.Clouds);
    }

    void ShineAgain() => _sun.Alive()?.intensity = _strength;

    public void Clear()
    {
        ShineAgain();
        if (Atmosphere.sky == _clouded)
            Atmosphere.sky = _sky.Alive();
        EngineObject.DestroyNow(_clouded.Alive());
        (_sun, _sky, _clouded) = (null, null, null);
    }
}
