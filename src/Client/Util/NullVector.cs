namespace Vela.Client;

public static class NullVector
{
    /// <summary>Stands for "no position".</summary>
    public static readonly Vector3 NULL_VECTOR3 = new(-99999, -99999, -99999);
}
