using Vela.Client;

namespace Vela.Server;

/// <summary>A special activity: one that comes for some days, and comes again.</summary>
public sealed class SpecialTpl : ITemplate<int>
{
    public int ID;
    public OPActivityType Type;
    public OPAPanelType Panel;
    /// <summary>On which day it comes first, counted from 0 on the day on which this world began.</summary>
    public int FirstDay;
    /// <summary>How many days it lasts, how many its results stay, and after how many it comes again.</summary>
    public int Days, ResultDays, Every = 14;
    /// <summary>"10:00:00-12:00:00,20:00:00-22:00:00"; empty for all day.</summary>
    public string Hours = "";
    public string Name = "", Desc = "";
    /// <summary>What the kind needs to know.</summary>
    public string Param = "";

    public int GetKey() => ID;
}

public sealed class SpecialData : TemplateDict<int, SpecialTpl>;
