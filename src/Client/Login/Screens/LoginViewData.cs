namespace Vela.Client;

/// <summary>How a channel shows the game on its first screen.</summary>
public sealed class LoginViewTpl : ITemplate<string>
{
    /// <summary>Pictures for roles of some levels.</summary>
    /// <param name="MaxLevel">The first level that they are not for.</param>
    public sealed record LoginBG(int MinLevel, int MaxLevel, string sBGList);

    /// <summary>The channel.</summary>
    public string ID = "";
    /// <summary>One of the classes of <see cref="LoginSubView"/>.</summary>
    [TemplateStrPool] public string sPanelPath = "";
    [TemplateStrPool] public string sLogoPath = "";
    /// <summary>"1-60:Coast,Harbour;60-999:Summit".</summary>
    [TemplateStrPool] public string sLoginBGs = "";

    public IReadOnlyList<LoginBG> LoginBGs => field ??= [.. sLoginBGs.Split(';', StringSplitOptions.RemoveEmptyEntries).Select(static band =>
        band.Split('-', ':') is [var from, var to, var pictures] ? new LoginBG(TemplateUtilTools.IntParse(from), TemplateUtilTools.IntParse(to), pictures) : new LoginBG(0, 0, ""))];

    /// <summary>The pictures for a role of this level; otherwise the first ones.</summary>
    public LoginBG? GetInfoByLevel(int level) =>
        LoginBGs.LastOrDefault(band => band.MinLevel <= level && level < band.MaxLevel) ?? LoginBGs.FirstOrDefault();

    public string GetKey() => ID;
}

public sealed class LoginViewData : TemplateDict<string, LoginViewTpl>
{
    public static LoginViewTpl? GetTpl(string id) => TemplateManager.GetTemplateData<LoginViewData>()?.GetTemplate(id, allowNull: true);
    internal static LoginViewTpl? First => TemplateManager.GetTemplateData<LoginViewData>()?.GetAll().FirstOrDefault();
}
