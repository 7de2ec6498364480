namespace Vela.Drive;

public sealed partial class Scenario // long play by hand
{
    /// <summary>Plays as somebody who reads, walks and fights by hand, until this task of the story was handed in. Tells when each step and level came.</summary>
    [Step("story TASK MINUTES")]
    void PlayStory(int task, float minutes) => new Newcomer(game, output, this).Play(task, minutes);
}
