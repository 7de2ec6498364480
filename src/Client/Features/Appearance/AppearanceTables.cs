namespace Vela.Client;

/// <summary>A level of the appearance.</summary>
public sealed class ActvtyApprncMainTpl : ITemplate<int>
{
    public int ID;
    /// <summary>The experience that leads on to the next level.</summary>
    public int UpExp;
    /// <summary>What it adds to the role, a row of <see cref="ActvtyApprncPackData"/>.</summary>
    public int PropID;
    /// <summary>The effect that comes with this level, 0 for none.</summary>
    public int UnlockConfig;
    /// <summary>1: the player unlocks it, instead of just going on to it.</summary>
    public int IsNeedUnlock;

    public int GetKey() => ID;
}

public sealed class ActvtyApprncMainData : TemplateDict<int, ActvtyApprncMainTpl>
{
    static ActvtyApprncMainTpl[]? _effects;

    protected override void OnFinished() => _effects = QueryAll(static row => row.UnlockConfig != 0);

    /// <summary>The levels that bring an effect.</summary>
    public static IReadOnlyList<ActvtyApprncMainTpl> GetAddEffectList() => _effects ?? [];

    public static ActvtyApprncMainTpl? GetTpl(int level) => TemplateManager.GetTemplateData<ActvtyApprncMainData>()?.GetTemplate(level, allowNull: true);

    public static BasePropTpl? GetPack(int level) =>
        GetTpl(level) is { } row ? TemplateManager.GetTemplateData<ActvtyApprncPackData>()?.GetTemplate(row.PropID, allowNull: true) : null;

    /// <summary>The level that comes next, once there is enough experience for it; none at the end.</summary>
    public ActvtyApprncMainTpl? Next(int level, int exp) => GetTemplate(level, allowNull: true) is { } now && exp >= now.UpExp ? GetTemplate(level + 1, allowNull: true) : null;
}
