using System.Globalization;

namespace Vela.Engine;

/// <summary>Red, green, blue and alpha from 0 to 1.</summary>
public record struct Color(float R, float G, float B, float A = 1)
{
    public static readonly Color White = new(1, 1, 1), Black = new(0, 0, 0), Clear = new(0, 0, 0, 0), Grey = new(.5f, .5f, .5f);
    public static readonly Color Red = new(1, 0, 0), Green = new(0, 1, 0), Blue = new(0, 0, 1);

    public static Color operator *(Color a, Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);
    public static Color operator *(Color a, float f) => new(a.R * f, a.G * f, a.B * f, a.A * f);
    public static Color operator +(Color a, Color b) => new(a.R + b.R, a.G + b.G, a.B + b.B, a.A + b.A);
    public static implicit operator Vector4(Color c) => new(c.R, c.G, c.B, c.A);
    public static implicit operator Color(Vector4 v) => new(v.X, v.Y, v.Z, v.W);

    public readonly Color WithAlpha(float a) => new(R, G, B, a);
    public static Color Lerp(Color a, Color b, float t) => Vector4.Lerp(a, b, Math.Clamp(t, 0, 1));

    /// <summary>The colour at a place from 0 to 1 along a row of evenly spaced ones.</summary>
    public static Color Along(ReadOnlySpan<Color> colors, float place)
    {
        var at = Math.Clamp(place, 0, 1) * (colors.Length - 1);
        return Lerp(colors[(int)at], colors[Math.Min((int)at + 1, colors.Length - 1)], at - (int)at);
    }

    public static Color FromBytes(float r, float g, float b, float a = 255) => new(r / 255, g / 255, b / 255, a / 255);

    /// <summary>The four channels as bytes, red lowest, as a vertex holds them.</summary>
    public readonly uint Packed => Byte(R) | Byte(G) << 8 | Byte(B) << 16 | Byte(A) << 24;
    static uint Byte(float channel) => (uint)(Math.Clamp(channel, 0, 1) * 255 + .5f);

    /// <summary>Reads "#RGB", "#RRGGBB" and "#RRGGBBAA", with or without "#".</summary>
    public static bool TryParse(ReadOnlySpan<char> text, out Color color)
    {
        color = White;
        text = text.TrimStart('#');
        if (!uint.TryParse(text, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var v))
            return false;
        switch (text.Length)
        {
            case 3: color = FromBytes((v >> 8 & 15) * 17, (v >> 4 & 15) * 17, (v & 15) * 17); return true;
            case 6: color = FromBytes(v >> 16 & 255, v >> 8 & 255, v & 255); return true;
            case 8: color = FromBytes(v >> 24, v >> 16 & 255, v >> 8 & 255, v & 255); return true;
            default: return false;
        }
    }

    public override readonly string ToString()
    {
        var p = Packed;
        return $"#{(byte)p:x2}{(byte)(p >> 8):x2}{(byte)(p >> 16):x2}{(byte)(p >> 24):x2}";
    }
}

/// <summary>A rectangle from its lower left corner; y grows upward.</summary>
public record struct Rect(float X, float Y, float Width, float Height)
{
    public readonly float Left => X;
    public readonly float Bottom => Y;
    public readonly float Right => X + Width;
    public readonly float Top => Y + Height;
    public readonly Vector2 Size => new(Width, Height);
    public readonly Vector2 Min => new(X, Y);
    public readonly Vector2 Max => new(X + Width, Y + Height);
    public readonly Vector2 Center => new(X + Width / 2, Y + Height / 2);

    public static Rect FromCorners(Vector2 min, Vector2 max) => new(min.X, min.Y, max.X - min.X, max.Y - min.Y);
    public readonly bool Contains(Vector2 p) => p.X >= X && p.Y >= Y && p.X < X + Width && p.Y < Y + Height;
    public readonly Rect Intersect(Rect o)
    {
        var min = Vector2.Max(Min, o.Min);
        return FromCorners(min, Vector2.Max(min, Vector2.Min(Max, o.Max)));
    }
}

/// <summary>A box along the axes.</summary>
public record struct Bounds(Vector3 Min, Vector3 Max)
{
    public readonly Vector3 Center => (Min + Max) / 2;
    public readonly Vector3 Size => Max - Min;
    public readonly Bounds With(Vector3 point) => new(Vector3.Min(Min, point), Vector3.Max(Max, point));
    public readonly Bounds With(Bounds other) => new(Vector3.Min(Min, other.Min), Vector3.Max(Max, other.Max));

    /// <summary>The box along the axes around this one after a transformation.</summary>
    public readonly Bounds Transformed(in Matrix4x4 m)
    {
        var center = Vector3.Transform(Center, m);
        var half = Size / 2;
        var reach = Vector3.Abs(new Vector3(m.M11, m.M12, m.M13) * half.X) +
                    Vector3.Abs(new Vector3(m.M21, m.M22, m.M23) * half.Y) +
                    Vector3.Abs(new Vector3(m.M31, m.M32, m.M33) * half.Z);
        return new(center - reach, center + reach);
    }
}

/// <summary>Rotations of a left-handed space with y up and z forward; angles in degrees, turned about z, then x, then y.</summary>
public static class Rotation
{
    const float Degree = MathF.PI / 180;

    public static Quaternion FromEuler(Vector3 degrees) =>
        Quaternion.CreateFromYawPitchRoll(degrees.Y * Degree, degrees.X * Degree, degrees.Z * Degree);

    public static Quaternion FromEuler(float x, float y, float z) => FromEuler(new(x, y, z));

    /// <summary>The angles of a rotation, each from 0 up to 360.</summary>
    public static Vector3 ToEuler(Quaternion q)
    {
        var forward = Vector3.Transform(Vector3.UnitZ, q);
        var x = MathF.Asin(Math.Clamp(-forward.Y, -1, 1));
        float y, z;
        if (MathF.Abs(forward.Y) < .99999f)
        {
            y = MathF.Atan2(forward.X, forward.Z);
            z = MathF.Atan2(Vector3.Transform(Vector3.UnitX, q).Y, Vector3.Transform(Vector3.UnitY, q).Y);
        }
        else
        {
            // Straight up or down, y and z turn about the same axis: all of it counts as y.
            var right = Vector3.Transform(Vector3.UnitX, q);
            y = MathF.Atan2(-right.Z, right.X);
            z = 0;
        }
        return new(Positive(x / Degree), Positive(y / Degree), Positive(z / Degree));
    }

    static float Positive(float degrees)
    {
        degrees %= 360;
        if (degrees < 0)
            degrees += 360;
        return degrees >= 359.99999f ? 0 : degrees;
    }

    /// <summary>The rotation that looks along a direction; without one, none.</summary>
    public static Quaternion Look(Vector3 forward, Vector3? up = null)
    {
        if (forward.LengthSquared() < 1e-12f)
            return Quaternion.Identity;
        var z = Vector3.Normalize(forward);
        var x = Vector3.Cross(up ?? Vector3.UnitY, z);
        if (x.LengthSquared() < 1e-10f)
            x = Vector3.Cross(MathF.Abs(z.Y) > .9f ? -Vector3.UnitZ * MathF.Sign(z.Y) : Vector3.UnitY, z);
        x = Vector3.Normalize(x);
        var y = Vector3.Cross(z, x);
        return Quaternion.CreateFromRotationMatrix(new(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1));
    }

    /// <summary>The angle between two rotations in degrees.</summary>
    public static float Angle(Quaternion a, Quaternion b) =>
        MathF.Acos(Math.Min(MathF.Abs(Quaternion.Dot(a, b)), 1)) * 2 / Degree;
}
