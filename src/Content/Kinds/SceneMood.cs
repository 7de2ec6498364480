using System.Globalization;
using System.Text;
using Vela.Client;
using Vela.Engine;

namespace Vela.Content.Kinds;

/// <summary>
/// How a scene changes the picture: each <c>effect</c> names the <c>class</c> of one, and values that differ from what the class begins with.
/// All that the class reads goes to the file, as the game takes what is missing there for 0. So do effects that the scene doesn't name, as off: the game might leave them on.
/// </summary>
static class SceneMood
{
    /// <summary>Changes with what the effects of the game read, and with what they begin with.</summary>
    public static string Format => string.Concat(PEBase.All.Select(static type => Convert.ToHexString(Write(new("effect", ""), (PEBase)Activator.CreateInstance(type)!))));

    public static void Read(Element scene, Dictionary<string, byte[]> into)
    {
        foreach (var element in scene.Children)
            if (element.Kind == "effect")
            {
                var name = element.Take("class") ?? throw element.Error("which \"class\" of effects is it?");
                var type = PEBase.ClassOf(name) ?? throw element.Error($"there is no effect {name}");
                into[name] = Write(element, (PEBase)Activator.CreateInstance(type)!);
            }
        foreach (var type in PEBase.All)
            if (!into.ContainsKey(type.Name))
                into[type.Name] = Write(new("effect", "") { Attributes = { ["on"] = ("false", "") } }, (PEBase)Activator.CreateInstance(type)!);
    }

    static byte[] Write(Element element, PEBase effect)
    {
        var file = new MemoryStream();
        var to = new BinaryWriter(file, Encoding.UTF8);
        to.Write(element.Take("on") != "false");
        var asked = new Dictionary<string, ParamKind>();
        var values = effect.varData;
        effect.SetVarData();
        values.Asked = (name, kind) => asked[name] = kind;
        effect.LoadParams();
        values.Asked = null;
        to.Write(asked.Count);
        foreach (var (name, kind) in asked)
        {
            to.Write((int)kind);
            to.Write(name);
            var text = element.Take(name);
            switch (kind)
            {
                case ParamKind.Int: to.Write(text is null ? values.GetInt(name) : int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : throw Wrong()); break;
                case ParamKind.Float: to.Write(text is null ? values.GetFloat(name) : float.TryParse(text, CultureInfo.InvariantCulture, out var part) ? part : throw Wrong()); break;
                case ParamKind.Color: Write(text is null ? values.GetColor(name) : Color.TryParse(text, out var color) ? color : throw Wrong()); break;
                default: Write(text is null ? values.GetVector(name) : Element.Numbers(text, 4) is [var x, var y, var z, var w] ? new(x, y, z, w) : throw Wrong()); break;
            }

            ContentException Wrong() => element.Error($"\"{text}\" is no {kind} for {name}");
        }
        return file.ToArray();

        void Write(Vector4 v)
        {
            foreach (var number in (ReadOnlySpan<float>)[v.X, v.Y, v.Z, v.W])
                to.Write(number);
        }
    }
}
