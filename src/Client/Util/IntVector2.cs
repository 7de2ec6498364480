/*
 * Holds a changeable pair of whole numbers, which == compares by content.
 */
namespace Vela.Client;

#pragma warning disable CS0660, CS0661 // Equals and the hash code tell objects apart, so equal points are two keys.
public sealed class IntVector2(int x, int y)
{
    public int x = x, y = y;

    /// <summary>
    /// Tests with "is null", since == here would call itself without end; two nulls are equal.
    /// </summary>
    public static bool operator ==(IntVector2? a, IntVector2? b) => a is null ? b is null : b is not null && a.x == b.x && a.y == b.y;
    public static bool operator !=(IntVector2? a, IntVector2? b) => !(a == b);
}
