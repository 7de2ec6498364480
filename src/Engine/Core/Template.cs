/*
 * Builds trees of scene objects in two ways: from JSON text, and by copying a tree that exists.
 * Both take two passes, since a reference may point to something further on in the tree: the first
 * makes the objects with their components and links them, the second fills in authored values
 * through the TypeModel of the class. While reading, a TemplateContext turns reference names into
 * objects; while copying, CopyTarget leads from a source to its counterpart until Forget clears
 * it. Read returns its tree as a template, whereas Copy brings the new one to life with ComeAlive.
 */
using System.Text.Json;

namespace Vela.Engine;

/// <summary>
/// Reads object trees. A template is JSON: <c>objects</c> in order, parents first, each with <c>name</c>, <c>parent</c>
/// (its number), <c>ui</c>, <c>layer</c>, <c>tag</c>, <c>active</c>, <c>static</c>, its <c>place</c> and its <c>parts</c>,
/// which name their <c>class</c> and hold authored values by name.
/// </summary>
public static class Template
{
    /// <summary>Makes a template from its text. May run on any thread; <paramref name="assets"/> answers references to other assets.</summary>
    public static SceneObject Read(ReadOnlyMemory<byte> json, Func<string, Type, EngineObject?> assets)
    {
        using var document = JsonDocument.Parse(json);
        var list = document.RootElement.GetProperty("objects");
        var objects = new SceneObject[list.GetArrayLength()];
        var context = new TemplateContext(objects, assets);
        var i = 0;
        // The index on the left is taken before i++ runs: entry 2 lands in objects[2] and gets a
        // span of objects 0 and 1 to find its parent in.
        foreach (var entry in list.EnumerateArray())
            objects[i] = ReadObject(entry, objects.AsSpan(0, i++));
        i = 0;
        foreach (var entry in list.EnumerateArray())
            ReadParts(entry, objects[i++], context);
        // The first entry is the root, as it alone gets no parent in ReadObject. An empty list
        // throws here.
        return objects[0];
    }

    /// <summary>Fills an asset's authored members from a JSON object.</summary>
    public static void ReadInto(EngineObject asset, JsonElement json, Func<string, Type, EngineObject?> assets) =>
        new TemplateContext([], assets).ReadMembers(TypeModel.For(asset.GetType()), asset, json);

    static SceneObject ReadObject(JsonElement entry, ReadOnlySpan<SceneObject> before)
    {
        var o = new SceneObject(Text(entry, "name") ?? "", entry.TryGetProperty("ui", out var ui) && ui.GetBoolean(), template: true);
        // A layer is given by number or by name; a negative answer to a name becomes layer 0.
        if (entry.TryGetProperty("layer", out var layer))
            o.layer = layer.ValueKind == JsonValueKind.Number ? layer.GetInt32() : Math.Max(Layers.Number(layer.GetString()!), 0);
        if (Text(entry, "tag") is { } tag)
            o.tag = tag;
        o.isStatic = entry.TryGetProperty("static", out var fix) && fix.GetBoolean();
        o.SetActiveSilently(!entry.TryGetProperty("active", out var active) || active.GetBoolean());
        // Without a parent number an object goes below the first one. The span ends before this
        // entry, so a number that points to itself or further on throws.
        if (before.Length > 0)
            before[entry.TryGetProperty("parent", out var parent) ? parent.GetInt32() : 0].transform.AdoptSilently(o.transform);
        if (entry.TryGetProperty("parts", out var parts))
            foreach (var part in parts.EnumerateArray())
            {
                var name = part.GetProperty("class").GetString()!;
                var type = Classes.Find(name, typeof(Component)) ?? throw new FormatException($"{o.name}: there is no component {name}.");
                o.Attach((Component)TypeModel.For(type).Create());
            }
        return o;
    }

    static string? Text(JsonElement e, string name) => e.TryGetProperty(name, out var value) ? value.GetString() : null;

    static void ReadParts(JsonElement entry, SceneObject o, TemplateContext context)
    {
        if (entry.TryGetProperty("place", out var place))
            context.ReadMembers(TypeModel.For(o.transform.GetType()), o.transform, place);
        if (!entry.TryGetProperty("parts", out var parts))
            return;
        // Components[0] is the transform, whose values come from "place", so parts count from 1.
        // This relies on ReadObject having attached them in the same order.
        var i = 1;
        foreach (var part in parts.EnumerateArray())
        {
            var component = o.Components[i++];
            context.ReadMembers(TypeModel.For(component.GetType()), component, part);
        }
    }
}

/// <summary>What references of a template mean while it is read.</summary>
sealed class TemplateContext(SceneObject[] objects, Func<string, Type, EngineObject?> assets)
{
    public void ReadMembers(TypeModel model, object target, JsonElement values)
    {
        foreach (var value in values.EnumerateObject())
        {
            if (value.NameEquals("class"))
                continue;
            var member = model.Find(value.Name) ?? throw new FormatException($"{model.Type.Name} has no authored value \"{value.Name}\".");
            try
            {
                member.Read(target, value.Value, this);
            }
            catch (Exception e) when (e is InvalidOperationException or FormatException or ArgumentException or IndexOutOfRangeException or OverflowException)
            {
                // Puts class and member before the message, so that an error deep in a template
                // can be found. Exceptions of other kinds pass through as they are.
                throw new FormatException($"{model.Type.Name}.{value.Name}: {e.Message}", e);
            }
        }
    }

    /// <summary>
    /// A name without "#" is left to the asset lookup. "#12" is object 12, or its component of the
    /// wanted type; "#12:2" has its colon at 3, so the two characters after "#" give object 12 and
    /// the rest gives Components[2], its second part.
    /// </summary>
    public EngineObject? Resolve(string name, Type type)
    {
        if (name[0] != '#')
            return assets(name, type);
        var colon = name.IndexOf(':');
        var o = objects[int.Parse(colon < 0 ? name.AsSpan(1) : name.AsSpan(1, colon - 1))];
        if (colon >= 0)
            return o.Components[int.Parse(name.AsSpan(colon + 1))];
        return type.IsInstanceOfType(o) ? o : o.Get(type) ?? throw new FormatException($"{o.name} has no {type.Name}.");
    }
}

/// <summary>Copies objects deeply and points references inside the tree into the copy.</summary>
static class Copier
{
    /// <summary>
    /// Empty lists kept for reuse. It is a stack because a copy may set off another one before it
    /// ends, which then needs a list of its own. Neither this nor CopyTarget is locked, so copies
    /// must not run on several threads at once.
    /// </summary>
    static readonly Stack<List<EngineObject>> Lists = new();

    public static EngineObject Copy(EngineObject original, Transform? parent)
    {
        if (original.IsDestroyed)
            throw new InvalidOperationException("A destroyed object can't be copied.");
        var sources = Lists.Count > 0 ? Lists.Pop() : [];
        try
        {
            // Copying a component copies its whole object with all below it; the caller still gets
            // the counterpart of what was passed in.
            var root = (original as Component)?.sceneObject ?? original as SceneObject;
            if (root is null)
                return CopyAsset(original, sources);
            var copy = CloneTree(root, sources);
            // Waits until the whole tree is cloned, so that every source in it has its CopyTarget
            // when members are copied. Scene objects are left out, as CloneTree has already set
            // their values.
            foreach (var source in sources)
                if (source is Component)
                    foreach (var member in TypeModel.For(source.GetType()).Members)
                        member.Copy(source, source.CopyTarget!);
            var result = original.CopyTarget!;
            // Must come after the result is read and before ComeAlive: a copy of the same
            // originals set off from there would otherwise meet the old targets.
            Forget(sources);
            copy.ComeAlive();
            if (parent is not null)
                copy.transform.SetParent(parent, keepWorld: false);
            copy.RefreshActive();
            return result;
        }
        finally
        {
            // After a success the list is already empty; after an exception this takes the targets
            // off the originals.
            Forget(sources);
            Lists.Push(sources);
        }
    }

    /// <summary>
    /// The target is noted before members are copied, so it is already there if one of them refers
    /// to the asset itself. A parent passed to Copy has no effect here.
    /// </summary>
    static EngineObject CopyAsset(EngineObject original, List<EngineObject> sources)
    {
        var model = TypeModel.For(original.GetType());
        var copy = (EngineObject)model.Create();
        original.CopyTarget = copy;
        sources.Add(original);
        foreach (var member in model.Members)
            member.Copy(original, copy);
        (copy as ICopied)?.CopiedFrom(original);
        return copy;
    }

    static void Forget(List<EngineObject> sources)
    {
        foreach (var source in sources)
            source.CopyTarget = null;
        sources.Clear();
    }

    static SceneObject CloneTree(SceneObject source, List<EngineObject> sources)
    {
        var copy = new SceneObject(source.name, source.rect is not null, template: true) { layer = source.layer, tag = source.tag, isStatic = source.isStatic };
        copy.SetActiveSilently(source.activeSelf);
        Pair(source, copy, sources);
        Pair(source.transform, copy.transform, sources);
        // Starts at 1 because the new object already has its transform, which was paired above.
        for (var i = 1; i < source.Components.Count; i++)
        {
            var component = (Component)TypeModel.For(source.Components[i].GetType()).Create();
            copy.Attach(component);
            Pair(source.Components[i], component, sources);
            (component as ICopied)?.CopiedFrom(source.Components[i]);
        }
        foreach (var child in source.transform.Children)
            copy.transform.AdoptSilently(CloneTree(child.sceneObject, sources).transform);
        return copy;
    }

    static void Pair(EngineObject source, EngineObject copy, List<EngineObject> sources)
    {
        source.CopyTarget = copy;
        sources.Add(source);
    }
}

/// <summary>For what is more than its authored values, such as pixels and vertices. A component is told before it gets those values.</summary>
public interface ICopied
{
    /// <summary>
    /// In a tree this runs before the object's children are cloned, so they can't be reached from
    /// here yet. An asset, in contrast, is told after its members were copied.
    /// </summary>
    void CopiedFrom(EngineObject original);
}
