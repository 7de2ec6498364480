namespace Vela.Client;

/// <summary>A weather: a template, and how it lies in the scene.</summary>
public sealed class WeatherTpl : ITemplate<int>
{
    public int ID;
    public string Name = "", Path = "";
    // Three numbers each.
    public string position = "", rotation = "", scale = "";

    /// <summary>The part of the sun that comes through, and how much of the sky lies behind clouds, from 0 to 1.</summary>
    public float Sun = 1, Clouds;

    Vector3 _position, _rotation, _scale;

    public Vector3 Position => _position;
    /// <summary>Degrees.</summary>
    public Vector3 Rotation => _rotation;
    public Vector3 Scale => _scale;

    public void Init()
    {
        (_position, _rotation, _scale) = (TemplateUtilTools.ParseVector3(position), TemplateUtilTools.ParseVector3(rotation), TemplateUtilTools.ParseVector3(scale));
        position = rotation = scale = "";
    }

    public int GetKey() => ID;
}

public sealed class WeatherData : TemplateDict<int, WeatherTpl>;
