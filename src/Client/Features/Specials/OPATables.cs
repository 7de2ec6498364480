namespace Vela.Client;

/// <summary>The button on the main screen that leads to a panel with special activities.</summary>
public sealed class OPAUITpl : ITemplate<int>
{
    /// <summary>An <see cref="OPAPanelType"/>.</summary>
    public int Type;
    [TemplateStrPool] public string BtnName = "";
    /// <summary>The text that counts down; empty for none.</summary>
    [TemplateStrPool] public string TimeTxtName = "";

    public int GetKey() => Type;
}

public sealed class OPAUIData : TemplateDict<int, OPAUITpl>;

/// <summary>How a kind of special activity looks.</summary>
public sealed class OPAClientTpl : ITemplate<int>
{
    /// <summary>An <see cref="OPActivityType"/>.</summary>
    public int Type;
    public int EffectID;
    /// <summary>Of races: the ranking that is asked while they run, and the name of its column of values, which is the key of its head, too.</summary>
    [TemplateStrPool] public string RankName = "";
    [TemplateStrPool] public string Title = "";
    /// <summary>Pictures below UI/Textures.</summary>
    [TemplateStrPool] public string ImgTitle = "";
    [TemplateStrPool] public string ImgInfo = "";
    [TemplateStrPool] public string ImgInfo1 = "";
    /// <summary>The picture of its button on the main screen.</summary>
    [TemplateStrPool] public string ImgIcon = "";
    /// <summary>The class of the view that shows it.</summary>
    [TemplateStrPool] public string PanelName = "";
    /// <summary>Ways to do better: "FuncRec=101 OpenParams=0 Desc=841; …".</summary>
    [TemplateStrPool] public string sUnits = "";

    public IReadOnlyList<OPAFunRec> Units => field ??= TemplateRows.Inner<OPAFunRec>(sUnits);

    public int GetKey() => Type;
}

public sealed class OPAClientData : TemplateDict<int, OPAClientTpl>
{
    public static OPAClientTpl? GetTpl(int type) => TemplateManager.GetTemplateData<OPAClientData>()?.GetTemplate(type, allowNull: true);
}

/// <summary>A way to a function of the game.</summary>
public sealed class OPAFunRec
{
    /// <summary>A row of <see cref="FuncRecData"/>, and what it opens with.</summary>
    public int FuncRec, OpenParams;
    public string Desc = "";
}
