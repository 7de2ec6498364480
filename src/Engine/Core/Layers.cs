namespace Vela.Engine;

/// <summary>The names of the 32 layers. What cameras show, rays hit and clicks reach is chosen by masks of them.</summary>
public static class Layers
{
    static readonly string[] Names = new string[32];

    /// <summary>Names the layers from number 0 on.</summary>
    public static void Define(params ReadOnlySpan<string> names)
    {
        Array.Clear(Names);
        names.CopyTo(Names);
    }

    /// <summary>The number of a layer, or -1.</summary>
    public static int Number(string name) => Array.IndexOf(Names, name);

    public static string Name(int number) => Names[number] ?? "";

    /// <summary>One bit for each layer named; unknown names count nothing.</summary>
    public static int Mask(params ReadOnlySpan<string> names)
    {
        var mask = 0;
        foreach (var name in names)
            if (Number(name) is >= 0 and var number)
                mask |= 1 << number;
        return mask;
    }
}
