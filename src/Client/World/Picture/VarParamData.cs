namespace Vela.Client;

/// <summary>Kinds of values, with the numbers that scene files hold.</summary>
public enum ParamKind { Int, Float, Color, Vector }

/// <summary>Values of an effect on the picture, by name.</summary>
public sealed class VarParamData
{
    /// <summary>A whole number stands in <see cref="Number"/>, a broken one in x.</summary>
    readonly record struct Value(ParamKind Kind, Vector4 Vector, int Number = 0);

    readonly Dictionary<string, Value> varMap = [];

    /// <summary>Told of each value that somebody reads, for those who want to know which there are.</summary>
    internal Action<string, ParamKind>? Asked { get; set; }

    public void Clear() => varMap.Clear();

    public void SetColor(string propertyName, Color value) => varMap[propertyName] = new(ParamKind.Color, value);
    public void SetVector(string propertyName, Vector4 value) => varMap[propertyName] = new(ParamKind.Vector, value);
    public void SetFloat(string propertyName, float value) => varMap[propertyName] = new(ParamKind.Float, new(value, 0, 0, 0));
    public void SetInt(string propertyName, int value) => varMap[propertyName] = new(ParamKind.Int, default, value);

    public Color GetColor(string propertyName) => Find(propertyName, ParamKind.Color, out var value) ? Of(value, ParamKind.Color, propertyName) : Color.Black;
    public Vector4 GetVector(string propertyName) => Find(propertyName, ParamKind.Vector, out var value) ? Of(value, ParamKind.Vector, propertyName) : default;

    public float GetFloat(string propertyName) => !Find(propertyName, ParamKind.Float, out var value) ? 0
        : value.Kind == ParamKind.Int ? value.Number : Of(value, ParamKind.Float, propertyName).X;

    /// <summary>The nearest one; halves go to the even neighbour.</summary>
    public int GetInt(string propertyName) => !Find(propertyName, ParamKind.Int, out var value) ? 0
        : value.Kind == ParamKind.Int ? value.Number : (int)MathF.Round(Of(value, ParamKind.Float, propertyName).X);

    bool Find(string name, ParamKind wanted, out Value value)
    {
        Asked?.Invoke(name, wanted);
        return varMap.TryGetValue(name, out value);
    }

    static Vector4 Of(in Value value, ParamKind wanted, string name) =>
        value.Kind == wanted ? value.Vector : throw new InvalidCastException($"\"{name}\" is a {value.Kind}, no {wanted}.");
}
