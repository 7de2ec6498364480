namespace Vela.Client;

/// <summary>Somebody who stands in a scene for the client alone, for roles of one camp.</summary>
public sealed class OffLineClientTpl : ITemplate<int>
{
    const int Axes = 3;

    float[]? _pos;

    public int ID;
    /// <summary>Those with "Offline" in it belong to a role that hunts without its player.</summary>
    public string NpcClientID = "";
    public int Nation, SceneID;
    /// <summary>"X,Y,Z"</summary>
    public string Position = "";

    /// <summary>Zeros for a place that makes no sense.</summary>
    public float[] Pos => _pos ??= Position.Split(',') is { Length: Axes } axes && Array.TrueForAll(axes, static axis => UtilTools.FloatParse(axis, float.NaN) is not float.NaN)
        ? Array.ConvertAll(axes, static axis => UtilTools.FloatParse(axis)) : new float[Axes];

    public int GetKey() => ID;
}

public sealed class OffLineClientData : TemplateDict<int, OffLineClientTpl>
{
    const string Offline = "Offline";
    const int FirstCamp = 1;

    /// <summary>Those of the first camp, of the other one, and all who have to do with tasks.</summary>
    public List<OffLineClientTpl> ItemsForJH { get; } = [];
    /// <inheritdoc cref="ItemsForJH"/>
    public List<OffLineClientTpl> ItemsForCT { get; } = [];
    /// <inheritdoc cref="ItemsForJH"/>
    public List<OffLineClientTpl> ItemsForTask { get; } = [];

    protected override void OnRowFinished(OffLineClientTpl row) =>
        (!row.NpcClientID.Contains(Offline) ? ItemsForTask : row.Nation == FirstCamp ? ItemsForJH : ItemsForCT).Add(row);
}
