namespace Vela.Client;

/// <summary>
/// What the role's team passes together just now, as the server tells it. The special tab that shows it reads the state when it
/// opens, and hears of changes.
/// </summary>
public sealed class TeamAdventure
{
    /// <summary>A <see cref="TeamInstanceType"/>, and which of the kind.</summary>
    public int Type { get; private set; } = -1;
    public int Id { get; private set; }

    /// <summary>From 0. None before the server has named one.</summary>
    public int Stage { get; private set; } = -1;
    public int Kills { get; private set; }

    /// <summary>How well it went so far, and until when that holds, in the seconds of <see cref="UtilTools.GetTotleSeconds"/>.</summary>
    public int Grade { get; private set; } = -1;
    public long GradeEnd { get; private set; }

    /// <summary>Gets the stage, and how many were beaten there.</summary>
    public Signal<(int Stage, int Kills)> Progressed { get; } = new();
    /// <summary>Gets the grade and its seconds.</summary>
    public Signal<(int Grade, int Seconds)> Graded { get; } = new();

    public void Begin(int type, int id) => (Type, Id, Stage, Kills, Grade, GradeEnd) = (type, id, -1, 0, -1, 0);

    public void Progress(int stage, int kills)
    {
        (Stage, Kills) = (stage, kills);
        Progressed.Raise((stage, kills));
    }

    public void Rate(int grade, int seconds)
    {
        (Grade, GradeEnd) = (grade, UtilTools.GetTotleSeconds() + seconds);
        Graded.Raise((grade, seconds));
    }
}
