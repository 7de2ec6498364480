namespace Vela.Client;

/// <summary>A picture that takes its sprite by name.</summary>
public class UIImage : Image
{
    /// <summary>An empty name changes nothing.</summary>
    [Authored]
    public string spriteName
    {
        get;
        set
        {
            if (!string.IsNullOrEmpty(value))
                field = value;
        }
    } = "";

    /// <summary>Whether the picture carries its own alpha, as a photo does.</summary>
    [Authored] public bool noAlphaTex { get; set { field = value; SetVerticesDirty(); } }
    [Authored] public bool enableMask { get; set { field = value; SetVerticesDirty(); } }
}
