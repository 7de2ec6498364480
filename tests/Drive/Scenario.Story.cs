namespace Vela.Drive;

public sealed partial class Scenario // long play by hand
{
    /// <summary>Plays as somebody who reads, walks and fights by hand, until this task of the story was handed in. Tells when each step and level came. "alone": he does nothing beside it but hunt.</summary>
    [Step("story TASK MINUTES [alone]")]
    void PlayStory(int task, float minutes, string alone = "") => new Newcomer(game, output, this).Play(task, minutes, isAlone: alone.Length > 0);

    /// <summary>The same for one task beside the story and what comes of it: gives up all others, and fails when the screen doesn't lead through it.</summary>
    [Step("aside TASK")]
    void PlayBeside(int task) => new Newcomer(game, output, this).PlayBeside(task);

    /// <summary>Fights a boss to the end: "answer" steps out of each blow that shows, "skill" lets the one that throws it back do so, "afar" steps back from whoever is close as well, "attack" presses it once and "auto" leaves all to Auto.</summary>
    [Step("bout NPC answer|skill|afar|attack|auto [wins|loses]")]
    void Bout(int npc, string way, string end = "") => new Newcomer(game, output, this).Bout(npc, way, end);

    /// <summary>
    /// Plays the vault or hunt in which the role is until it is over, with hands or without. Tells how long that took, what it taught, and of a vault how much was found;
    /// fails when that is more or less than it should be.
    /// </summary>
    [Step("outing hands|auto [all|part]")]
    void Outing(string way, string found = "") => new Newcomer(game, output, this).Fighter.Outing(way == "hands", found);
}
