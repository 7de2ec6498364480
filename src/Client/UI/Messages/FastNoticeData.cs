namespace Vela.Client;

/// <summary>What the game reminds of when a role enters the world.</summary>
public enum FastNoticeKind { Offline = 1, AFK = 2, Vip = 3 }

/// <summary>A reminder and where its button leads. Its texts go by the same number.</summary>
public sealed class FastNoticeTpl : ITemplate<int>
{
    /// <summary>A <see cref="FastNoticeKind"/>.</summary>
    public int ID;
    [TemplateStrPool] public string sIcon = "";
    /// <summary>Where the button leads, and a parameter for that.</summary>
    public int FuncRec;
    [TemplateStrPool] public string sParam = "";

    public int GetKey() => ID;
}

public sealed class FastNoticeData : TemplateDict<int, FastNoticeTpl>
{
    public static FastNoticeTpl? GetTpl(int id) => TemplateManager.GetTemplateData<FastNoticeData>()?.GetTemplate(id, allowNull: true);
}
