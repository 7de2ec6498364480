namespace Vela.Client;

/// <summary>Writes the shader values of its object's renderer, without touching others that share the material.</summary>
public class MaterialObject : Script
{
    Material? Own() => Get<Renderer>()?.material;

    public Color GetColor(string propName) => Own()?.GetColor(propName) ?? Color.Black;
    public Vector4 GetVector(string propName) => Own()?.GetVector(propName) ?? default;
    public float GetFloat(string propName) => Own()?.GetFloat(propName) ?? 0;

    public void SetColor(string propName, Color value) => Own()?.SetColor(propName, value);
    public void SetVector(string propName, Vector4 value) => Own()?.SetVector(propName, value);
    public void SetFloat(string propName, float value) => Own()?.SetFloat(propName, value);

    /// <summary>Shows what was set.</summary>
    public void Flush() { }
}
