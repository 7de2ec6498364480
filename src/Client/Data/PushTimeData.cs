namespace Vela.Client;

/// <summary>Notifications that the device shows while the game is closed.</summary>
public sealed class PushTimeData : TemplateDict<string, PushTimeTpl>;

public sealed class PushTimeTpl : ITemplate<string>
{
    public string ID = "";
    /// <summary>Text keys of the headline and of what stands below.</summary>
    public string Title = "", Content = "";
    /// <summary>How the device shows it.</summary>
    public int Style;
    /// <summary>"hour:minute:second" for each day, with the day of the week in front for each week.</summary>
    public string Time = "";

    public string GetKey() => ID;
}
