namespace Vela.Server;

/// <summary>What others have answered to a role while it was away or on its way.</summary>
public sealed class UnheardAnswers : Kept
{
    /// <param name="Notice">A row of <see cref="SystemInfoData"/>.</param>
    public sealed record Answer(int Notice, string Name);

    public List<Answer> Answers { get; set; } = [];
}

public partial class Player // asks others, and is asked
{
    /// <summary>Whoever has asked something hears what has come of it, also when he has lost the line meanwhile.</summary>
    /// <param name="notice">With the name of somebody.</param>
    internal void Hear(int notice, string name)
    {
        if (Now is not { IsReady: false } away || away is ScriptedPlayer)
        {
            Now.Notify(notice, new WideStr(name));
            return;
        }
        away.Own<UnheardAnswers>().Answers.Add(new(notice, name));
        away.Own<UnheardAnswers>().Changed();
    }

    [Ready]
    void HearAnswers()
    {
        if (!HasClient || Own<UnheardAnswers>() is not { Answers: { Count: > 0 } answers } unheard)
            return;
        foreach (var (notice, name) in answers)
            Notify(notice, new WideStr(name));
        answers.Clear();
        unheard.Changed();
    }

    /// <summary>It hasn't blocked the other one, who is told that he has asked either way.</summary>
    internal bool Hears(Player other) => Record(BlackListRecord).FindText(0, other.Uid) < 0;
}
