namespace Vela.Client;

/// <summary>
/// What several lay over the material of one object. Each takes away its own whenever it likes, and then the object looks as
/// if that had never been there. The material itself stays shared.
/// </summary>
public sealed class MaterialLayers : Script
{
    readonly record struct Layer(object Owner, string Name, Vector4 Value, Texture? Texture);

    static readonly PropertyBlock Block = new();
    static readonly List<MaterialLayers> Found = [];

    readonly List<Layer> _layers = [];

    public void Lay(object owner, string name, float value) => Lay(owner, name, new Vector4(value), null);
    public void Lay(object owner, string name, Vector4 value) => Lay(owner, name, value, null);
    public void Lay(object owner, string name, Texture texture) => Lay(owner, name, default, texture);

    void Lay(object owner, string name, Vector4 value, Texture? texture)
    {
        var layer = new Layer(owner, name, value, texture);
        for (var i = 0; i < _layers.Count; i++)
            if (ReferenceEquals(_layers[i].Owner, owner) && _layers[i].Name == name)
            {
                _layers[i] = layer;
                Show(name);
                return;
            }
        _layers.Add(layer);
        Show(name);
    }

    public void TakeOff(object owner)
    {
        for (var i = _layers.Count - 1; i >= 0; i--)
            if (ReferenceEquals(_layers[i].Owner, owner))
            {
                var name = _layers[i].Name;
                _layers.RemoveAt(i);
                Show(name);
            }
    }

    /// <summary>Something goes back to its pool, and nothing of its owner's may stay on it.</summary>
    public static void Clear(SceneObject o)
    {
        o.GetAll(Found, children: true, inactive: true);
        foreach (var layers in Found)
            while (layers._layers.Count > 0)
                layers.TakeOff(layers._layers[^1].Owner);
        Found.Clear();
    }

    void Show(string name)
    {
        if (Get<Renderer>() is not { } renderer)
            return;
        renderer.GetBlock(Block);
        Block.Remove(name);
        var (value, isThere) = (Vector4.Zero, false);
        foreach (var layer in _layers)
        {
            if (layer.Name != name)
                continue;
            if (layer.Texture.Alive() is { } texture)
                Block.SetTexture(name, texture);
            else
                Block.SetVector(name, value = isThere ? Together(name, value, layer.Value) : layer.Value);
            isThere = true;
        }
        renderer.SetBlock(Block);
    }

    /// <summary>What is thin twice is thinner, and two lights are brighter than one. Of most things the last one counts.</summary>
    static Vector4 Together(string name, Vector4 below, Vector4 above) => name switch
    {
        "_Alpha" => below * above,
        "_ShineValue" => below + above,
        "_Amount" => Vector4.Max(below, above),
        _ => above,
    };
}
