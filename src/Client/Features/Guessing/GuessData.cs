namespace Vela.Client;

/// <summary>What can be guessed.</summary>
public sealed class GuessTpl : ITemplate<int>
{
    /// <summary>A <see cref="MessageDefine.GuessingFunc"/>.</summary>
    public int ID;
    /// <summary>What the stake is multiplied with for those who were right, and for the others.</summary>
    public float Succeed, Lose;
    /// <summary>Stakes to choose from: "CapitalCopper:500;CapitalGold:5".</summary>
    [TemplateStrPool] public string sSpend = "";

    public int GetKey() => ID;

    public (string Money, int Amount)[] GetStakes() =>
        [.. from stake in sSpend.Split(';', StringSplitOptions.RemoveEmptyEntries) let parts = stake.Split(':') where parts.Length == 2 select (parts[0], TemplateUtilTools.IntParse(parts[1]))];
}

public sealed class GuessData : TemplateDict<int, GuessTpl>
{
    public static GuessTpl? GetTpl(int id) => TemplateManager.GetTemplateData<GuessData>()?.GetTemplate(id, allowNull: true);
}
