namespace Vela.Drive;

/// <summary>
/// What the client's classes hold for the whole program, as it is before the client first starts. Put back, the next client
/// in this program begins as in a new one, whatever was played before it.
/// </summary>
public static class FirstState
{
    /// <summary>Numbers of states: what was found under an old one would count as new.</summary>
    static readonly string[] Counting = ["TemplateManager._state"];

    static KeptFields? _fields;

    public static void Keep()
    {
        if (_fields is not null)
            return;
        _fields = new();
        foreach (var type in (Type[])[.. typeof(FirstScene).Assembly.GetTypes(), typeof(Atmosphere), typeof(Input)])
            foreach (var field in KeptFields.Of(type))
                if (!Counting.Contains($"{type.Name}.{field.Name}"))
                    _fields.Add(field);
    }

    /// <summary>Does nothing unless it was kept.</summary>
    public static void PutBack() => _fields?.PutBack();
}
