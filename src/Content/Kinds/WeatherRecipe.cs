using System.Reflection;
using Vela.Client;
using Vela.Engine;

namespace Vela.Content.Kinds;

/// <summary>
/// What weather is made of: <c>rain</c>, <c>splashes</c> and a <c>plane</c> of snow become a <c>count</c> of meshes in the <c>folder</c> of the file,
/// under their <c>name</c> and a number from 0 on. Other attributes are values of the class that shows them, which the template must repeat.
/// </summary>
public sealed class WeatherRecipe : Recipe
{
    public override string Folder => "weather";
    public override string Follows => MeshFormat + Convert.ToHexString([
        .. Write(new EffectRainManager { numberOfParticles = 1 }.CreateMesh(new(1))), .. Write(new EffectRainsplashManager { numberOfParticles = 1 }.CreateMesh(new(1))),
    ]);

    public override void Make(Batch batch)
    {
        var root = new Unfolding(batch.Look, "weather", "rain", "splashes", "plane").Read(batch.Files[0]);
        var folder = root.Take("folder") ?? throw root.Error("which folder do they go to?");
        foreach (var kind in root.Children)
        {
            var (name, count) = (kind.Take("name") ?? throw kind.Error("it needs a name"), (int)kind.Take("count", 1f));
            Func<Random, Mesh> make = kind.Kind switch
            {
                "rain" => WithValues(new EffectRainManager(), kind).CreateMesh,
                "splashes" => WithValues(new EffectRainsplashManager(), kind).CreateMesh,
                _ => Snow(kind),
            };
            kind.CheckAllRead();
            for (var i = 0; i < count; i++)
                batch.Add($"{folder.TrimEnd('/')}/{name}{i}.asset", nameof(Mesh), Write(make(new(i + 1))));
        }
    }

    static Func<Random, Mesh> Snow(Element kind)
    {
        var snow = new LoopWeather { weight = new(kind.Take("weight", 2, [1, 1])) };
        return _ => snow.CreatePlane();
    }

    static T WithValues<T>(T manager, Element values) where T : Script
    {
        foreach (var property in typeof(T).GetProperties(BindingFlags.Public | BindingFlags.Instance | BindingFlags.DeclaredOnly))
            if (values.Attributes.ContainsKey(property.Name))
                property.SetValue(manager, Convert.ChangeType(values.Take(property.Name, 0f), property.PropertyType));
        return manager;
    }

    static byte[] Write(Mesh mesh)
    {
        using var file = new MemoryStream();
        mesh.Write(file);
        return file.ToArray();
    }
}
