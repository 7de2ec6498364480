using System.Text.Json;
using System.Text.Json.Nodes;
using Vela.Engine;

namespace Vela.Content.Kinds;

/// <summary>
/// Models from simple bodies: see <see cref="ModelMesh"/> for those. Each <c>model</c> becomes a template at its
/// <c>path</c>; it holds <c>object</c>s with parts and authored values, as in layouts, and the bodies lie in those, of the
/// <c>material</c> that model or object names. Bodies that lie in a <c>bone</c> make one skin together, which the bones move.
/// Each <c>clip</c> of its <c>clips</c> moves the bones, and goes to the <c>folder</c> named there, with a set that tells what
/// the game's actions play. A model may be made <c>as</c> a skeleton without bodies, or as a skin that skeletons wear, <c>without</c> what lies
/// on one of the bones. Through bodies that are <c>soft</c> people walk in scenes, as through leaves. With <c>baked="true"</c> each spot of it has light of its own in scenes, as large things need it. A skin may name its <c>rootBone</c>, the <c>springs</c> that let it swing, and what it <c>brings</c> along: POINT:PATH.
/// </summary>
public sealed class ModelRecipe : Recipe
{
    const string UsualMaterial = "Materials/Model.mat";

    public override string Folder => "models";
    public override string Follows { get; } = Sources.Short(string.Join(' ', Client.Avatar.BoneNames)) + MeshFormat;

    public override void Make(Batch batch)
    {
        var root = new Unfolding(batch.Look, [.. ModelMesh.Shapes, "models", "model", "object", "bone", "clips", "clip", "action", "turn", "move", "grow", "call"]).Read(batch.Files[0]);
        foreach (var model in root.Children)
            MakeModel(batch, model);
    }

    static void MakeModel(Batch batch, Element model)
    {
        var path = model.Take("path") ?? throw model.Error("which path does it go to?");
        var material = model.Take("material", UsualMaterial);
        model.Attributes.TryAdd("name", (Path.GetFileName(path), model.Place));
        var skeleton = new Skeleton(model);
        foreach (var clips in TakeClips(model))
        {
            var folder = clips.Take("folder") ?? throw clips.Error("which folder do they go to?");
            foreach (var clip in clips.Children.Where(static c => c.Kind == "clip"))
                batch.Add($"{folder.TrimEnd('/')}/{clip.Take("name") ?? throw clip.Error("it needs a name")}.anim", nameof(AnimationClip), ClipWriter.Write(clip, skeleton));
            var plays = clips.Children.Where(static c => c.Kind == "action").Select(static a => (JsonNode)new JsonObject
            {
                ["AniName"] = a.Take("name", ""), ["ClipName"] = a.Take("plays", ""),
            });
            batch.Add($"{folder.TrimEnd('/')}/{Path.GetFileName(folder.TrimEnd('/'))}.asset", nameof(Client.AniSetData),
                JsonSerializer.SerializeToUtf8Bytes(new JsonObject { ["AniSets"] = new JsonArray([.. plays]) }));
        }
        var use = model.Take("as", "model");
        var product = batch.Add(path + (use == "skin" ? ".asset" : ".prefab"));
        var skin = new ModelMesh();
        var bones = new List<string>();
        var bareBone = model.Take("without");
        var unwraps = model.Take("baked") == "true";
        TakeShapes(model, Matrix4x4.Identity, null, null);
        if (use == "skin")
        {
            var isMerged = Merging.TryGetValue(Path.GetDirectoryName(path)!, out var place);
            WriteSkin(product, model, skin, bones, material, isMerged ? place.Picture : null);
            if (isMerged)
                WriteSet(batch, path, product, skin, bones, place.Name);
            return;
        }
        if (skin.Count > 0 && use != "skeleton")
        {
            var body = new Element("object", model.Place);
            var bounds = skin.Bounds;
            // Limbs reach further than they do at rest.
            var reach = bounds.Size * .3f;
            body.Attributes["name"] = ("Body", model.Place);
            body.Attributes["parts"] = (nameof(SkinnedMeshRenderer), model.Place);
            body.Attributes["bones"] = (string.Join(',', bones.Select(static b => "#" + b)), model.Place);
            body.Attributes["localBounds"] = (JsonSerializer.Serialize(new[]
            {
                bounds.Min.X - reach.X, bounds.Min.Y - reach.Y, bounds.Min.Z - reach.Z, bounds.Max.X + reach.X, bounds.Max.Y + reach.Y, bounds.Max.Z + reach.Z,
            }), model.Place);
            Draw(body, "skin", skin);
            model.Children.Add(body);
        }
        product.Add("", nameof(SceneObject), new TemplateWriter(product, model, isInterface: false).Write());

        // Takes the bodies out of the tree, which then holds only objects. Those in bones go to the skin, where they lie at rest.
        void TakeShapes(Element element, Matrix4x4 place, string? bone, (string Bone, Matrix4x4 Place)? above)
        {
            if (element.Kind == "bone")
                bone = element.Attributes.GetValueOrDefault("name").Value ?? throw element.Error("it needs a name");
            var mesh = bone is null ? new ModelMesh() : skin;
            foreach (var child in element.Children.ToArray())
            {
                if (child.Kind is "object" or "bone")
                {
                    TakeShapes(child, ModelMesh.PlaceOf(child, take: false) * place, bone, bone is null ? null : (bone, place));
                    continue;
                }
                element.Children.Remove(child);
                if (bone is not null && bone == bareBone)
                    continue;
                var bend = child.Take("bend", 0f);
                mesh.Add(child, bone is null ? Matrix4x4.Identity : place, bone is null ? -1 : NumberOf(bone, place), "#FFFFFF",
                    bend > 0 && above is { } joined ? new(NumberOf(joined.Bone, joined.Place), skin.BindPoses[bones.IndexOf(bone!)], bend) : null);
            }
            if (bone is not null || mesh.Count == 0)
                return;
            var parts = element.Attributes.GetValueOrDefault("parts").Value;
            element.Attributes["parts"] = ($"{nameof(MeshRenderer)} {parts}", element.PlaceOf("parts"));
            Draw(element, element == model ? "mesh" : element.Attributes.GetValueOrDefault("name").Value ?? throw element.Error("it needs a name"), mesh);
        }

        int NumberOf(string bone, Matrix4x4 place)
        {
            if (bones.IndexOf(bone) is >= 0 and var number)
                return number;
            bones.Add(bone);
            Matrix4x4.Invert(place, out var toBone);
            skin.BindPoses.Add(toBone);
            return bones.Count - 1;
        }

        void Draw(Element element, string part, ModelMesh mesh)
        {
            if (mesh.WriteSolid() is { } solid)
                product.Add(part + ModelMesh.Solid, nameof(Mesh), solid);
            if (unwraps && mesh != skin)
                mesh.Unwrap();
            product.Add(part, nameof(Mesh), mesh.Write());
            element.Attributes["mesh"] = ($"{product.Name}#{part}", element.Place);
            element.Attributes["sharedMaterials"] = (element.Take("material", material), element.Place);
        }
    }

    /// <summary>
    /// What is merged into one skin, by its folder: how the game knows it, and its place among the pictures of that skin. Weapons hang on
    /// figures here, so faces have their place.
    /// </summary>
    static readonly Dictionary<string, (string Name, int Picture)> Merging = new()
    {
        ["Prefabs/Avatar/Role/Body"] = ("body", 0), ["Prefabs/Avatar/Role/Hair"] = ("head", 1), ["Prefabs/Avatar/Role/Face"] = ("wuqi", 2),
    };

    /// <summary>What those need who merge the skin with others: its parts by name, and its colours as a picture.</summary>
    static void WriteSet(Batch batch, string path, Product skinProduct, ModelMesh skin, List<string> bones, string kind)
    {
        var name = $"{kind}_{Path.GetFileName(path)}";
        batch.Add($"Textures/Fashion/{name}.png", nameof(Texture), skin.Palette().ToPng());
        var material = batch.Add($"Textures/Fashion/{name}.mat");
        material.Add("", nameof(Material), JsonSerializer.SerializeToUtf8Bytes(new JsonObject
        {
            ["shader"] = "Custom/CharacterWithRimLight", ["textures"] = new JsonObject { ["_MainTex"] = material.Need($"Textures/Fashion/{name}.png", path) },
        }));
        var set = batch.Add(path + Client.SkinMeshInfoSet.Suffix + ".asset");
        set.Add("", nameof(Client.SkinMeshInfoSet), JsonSerializer.SerializeToUtf8Bytes(new JsonObject
        {
            ["setName"] = name, ["infos"] = new JsonArray(new JsonObject
            {
                ["meshRendererName"] = name, ["matName"] = name, ["bones"] = new JsonArray([.. bones.Select(static bone => (JsonNode)bone)]),
                ["mesh"] = set.Need(skinProduct.Name + "#skin", path),
            }),
        }));
    }

    /// <summary>Something to wear, for figures with these bones.</summary>
    static void WriteSkin(Product product, Element model, ModelMesh skin, List<string> bones, string material, int? picture)
    {
        product.Add("skin", nameof(Mesh), skin.Write(picture));
        int KeyOf(string bone) => Array.IndexOf(Client.Avatar.BoneNames, bone) is >= 0 and var key ? key : throw model.Error($"no figure has a bone {bone}");
        var worn = new JsonObject
        {
            ["name"] = model.Attributes["name"].Value, ["boneNames"] = new JsonArray([.. bones.Select(bone => (JsonNode)KeyOf(bone))]),
            ["mesh"] = product.Name + "#skin", ["mat"] = product.Need(material, model.Place),
        };
        if (model.Take("rootBone") is { } root)
            worn["rootBoneName"] = KeyOf(root);
        worn["dynamicBoneIds"] = new JsonArray([.. model.Take("springs", "").Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(static id => (JsonNode)int.Parse(id))]);
        worn["bindings"] = new JsonArray([.. model.Take("brings", "").Split(',', StringSplitOptions.RemoveEmptyEntries).Select(extra => extra.Split(':') is [var point, var path]
            ? (JsonNode)new JsonObject { ["point"] = point, ["template"] = product.Need(path, model.Place) } : throw model.Error("it brings what? POINT:PATH"))]);
        product.Add("", nameof(Client.SkinData), JsonSerializer.SerializeToUtf8Bytes(new JsonObject { ["skins"] = new JsonArray(worn) }));
    }

    /// <summary>Clips may stand anywhere: the user of a definition can't choose the place.</summary>
    static List<Element> TakeClips(Element element)
    {
        var found = element.Children.Where(static c => c.Kind == "clips").ToList();
        element.Children.RemoveAll(found.Contains);
        foreach (var child in element.Children)
            found.AddRange(TakeClips(child));
        return found;
    }
}

/// <summary>The objects of a model by name, as they are at rest.</summary>
sealed class Skeleton
{
    readonly Dictionary<string, (string Path, Vector3 Position, Vector3 Turn)> _bones = [];

    public Skeleton(Element model) => Collect(model, "");

    void Collect(Element element, string above)
    {
        foreach (var child in element.Children)
            if (child.Kind is "object" or "bone" && child.Attributes.GetValueOrDefault("name").Value is { } name)
            {
                _bones.TryAdd(name, (above + name, Numbers(child, "at"), Numbers(child, "turn")));
                Collect(child, above + name + "/");
            }
    }

    static Vector3 Numbers(Element element, string attribute) =>
        Element.Numbers(element.Attributes.GetValueOrDefault(attribute).Value ?? "0", 3) is [var x, var y, var z] ? new(x, y, z) : default;

    public (string Path, Vector3 Position, Vector3 Turn) Find(Element asker, string name) =>
        _bones.TryGetValue(name, out var found) ? found : throw asker.Error($"the model has no {name}");
}

/// <summary>
/// Writes a clip. <c>turn</c>, <c>move</c> and <c>grow</c> swing a bone <c>by</c> so many degrees, units or parts of its size around its rest, one swing in
/// the clip or more (<c>times</c>), begun at a part of it (<c>from</c>); or they take it through <c>keys</c>:
/// "0: 0 0 0; 0.4: 30 0 0; 1: 0 0 0". <c>call</c> calls an <c>operation</c> <c>at</c> a time.
/// </summary>
static class ClipWriter
{
    const int KeysOfASwing = 8;

    public static byte[] Write(Element clip, Skeleton skeleton)
    {
        var length = clip.Take("length", 1f);
        var tracks = new Dictionary<string, JsonObject>();
        var events = new JsonArray();
        foreach (var step in clip.Children)
        {
            if (step.Kind == "call")
            {
                events.Add(new JsonObject
                {
                    ["time"] = step.Take("at", 0f), ["operation"] = step.Take("operation", ""), ["text"] = step.Take("with", ""), ["number"] = step.Take("number", 0f),
                });
                step.CheckAllRead();
                continue;
            }
            var (path, position, turn) = skeleton.Find(step, step.Take("bone") ?? throw step.Error("which bone?"));
            if (!tracks.TryGetValue(path, out var track))
                tracks[path] = track = new() { ["path"] = path };
            var (member, rest) = step.Kind switch { "turn" => ("rotation", turn), "grow" => ("scale", Vector3.One), _ => ("position", position) };
            if (track.ContainsKey(member))
                throw step.Error($"{path} has its {step.Kind} already");
            track[member] = new JsonArray([.. Keys(step, length).Select(k => new JsonArray(rest.X + k.X, rest.Y + k.Y, rest.Z + k.Z, k.W))]);
            step.CheckAllRead();
        }
        var json = new JsonObject
        {
            ["length"] = length, ["loop"] = clip.Take("loop") is "true" or "1", ["tracks"] = new JsonArray([.. tracks.Values]), ["events"] = events,
        };
        clip.CheckAllRead();
        return JsonSerializer.SerializeToUtf8Bytes(json);
    }

    static IEnumerable<Vector4> Keys(Element step, float length)
    {
        if (step.Take("keys") is { } keys)
        {
            foreach (var key in keys.Split(';', StringSplitOptions.RemoveEmptyEntries))
            {
                if (key.Split(':') is not [var time, var value] || Element.Numbers(time, 1) is not [var t] || Element.Numbers(value, 3) is not [var x, var y, var z])
                    throw step.Error($"\"{key}\" is no key: TIME: X Y Z");
                yield return new(x, y, z, t);
            }
            yield break;
        }
        var by = step.Take("by", 3, [0, 0, 0]);
        var times = step.Take("times", 1f);
        var from = step.Take("from", 0f);
        var count = (int)MathF.Ceiling(KeysOfASwing * times);
        for (var i = 0; i <= count; i++)
        {
            var part = (float)i / count;
            var swing = MathF.Sin((part * times + from) * MathF.Tau);
            yield return new(by[0] * swing, by[1] * swing, by[2] * swing, part * length);
        }
    }
}
