namespace Vela.Client;

/// <summary>Where a message shows.</summary>
public enum MessageKind
{
    None = 0,
    /// <summary>Runs through the strip at the top, one after the other.</summary>
    Important = 1,
    /// <summary>A line that rises in the middle.</summary>
    Floating = 2,
    /// <summary>Large, for a moment.</summary>
    Upgrade = 3, Event = 4,
    /// <summary>Large, with the face of the one it tells of.</summary>
    ChaosBattle = 5,
}

/// <summary>A message that the game or the server tells by its number.</summary>
public sealed class SystemInfoTpl : ITemplate<int>
{
    public int ID;
    public MessageKind DisplayModel;
    /// <summary>Ten times the chat channel where it is told too, and 1 more when the main screen shows that; 0 for none.</summary>
    public int MsgPush;
    /// <summary>Key of its text.</summary>
    [TemplateStrPool] public string sContent = "";
    /// <summary>What it says, once it is told.</summary>
    public string fContent = "";
    /// <summary>Of important ones the lowest comes first.</summary>
    public int SortIdx;
    /// <summary>1: it isn't told again while the last time is fresh.</summary>
    public byte Merge;

    public int GetKey() => ID;
}

public sealed class SystemInfoData : TemplateDict<int, SystemInfoTpl>
{
    public static SystemInfoTpl? GetTpl(int id) => TemplateManager.GetTemplateData<SystemInfoData>()?.GetTemplate(id, allowNull: true);
}
