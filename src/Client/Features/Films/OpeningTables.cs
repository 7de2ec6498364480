namespace Vela.Client;

// Tables that the game knows but has no rows for.

/// <summary>Something to read about the world.</summary>
public sealed class IntroductionTpl : ITemplate<int>
{
    public int ID;
    public string Title = "", Name = "", Content = "";

    public int GetKey() => ID;
}

public sealed class IntroductionData : TemplateDict<int, IntroductionTpl>
{
    /// <summary>All of them, begun at one by chance.</summary>
    public List<IntroductionTpl> GetRandomList()
    {
        var rows = QueryAll(static _ => true);
        return rows.Length == 0 ? [] : From(Chance.Range(1, rows.Length + 1));
    }

    internal List<IntroductionTpl> From(int first) => [.. QueryAll(row => row.ID >= first), .. QueryAll(row => row.ID < first)];
}

/// <summary>A place that the camera goes to look at.</summary>
public sealed class CameraGotoConfig : ITemplate<string>
{
    public string id = "";
    public int SceneId;
    /// <summary>Each "x,y,z".</summary>
    public string GotoPostion = "", CameraPosOffset = "", CameraRotOffset = "";

    public string GetKey() => id;
}

public sealed class CameraGotoConfigData : TemplateDict<string, CameraGotoConfig>;
