namespace Vela.Client;

/// <summary>Sends one robot after the other to a server.</summary>
public sealed class RobotComponent : Script
{
    const float SecondsBetween = .5f;
    const int Surnames = 0, MiddleIn = 99, Of = 101;

    /// <summary>Of the list server.</summary>
    public string ip { get; set; } = "127.0.0.1";
    public int port { get; set; } = 4000;
    public IReadOnlyList<CreateRobot> robotData { get; set; } = [];
    public RandomNameData nameData { get; set; } = null!;
    /// <summary>Those that have started, in this order.</summary>
    public List<Robot> robots { get; } = [];

    protected override void FirstFrame() => StartRoutine(Create());

    IEnumerator Create()
    {
        foreach (var row in robotData)
        {
            var robot = new Robot(row, RandomNameU(row.sex, "shade"), name => RandomNameU(row.sex, name));
            robot.Connect(ip, port);
            robots.Add(robot);
            yield return Wait.Seconds(SecondsBetween);
        }
    }

    protected override void Frame()
    {
        EventAsyncHelper.OnUpdate();
        foreach (var robot in robots)
            robot.Update();
    }

    protected override void Destroyed() => robots.ForEach(static robot => robot.Leave());

    /// <summary>A name for a role that is not <paramref name="strName"/>, mostly with a middle part.</summary>
    public string RandomNameU(int iSex, string strName)
    {
        var (given, middle) = iSex == 1 ? (1, 3) : (2, 4);
        string name;
        do
            name = Part(Surnames) + (Chance.Range(0, Of) < MiddleIn ? Part(middle) : "") + Part(given);
        while (name == strName);
        return name;
    }

    string Part(int row) => nameData.GetTemplate(row)?.strNames is { Count: > 0 } names ? names[Chance.Range(0, names.Count)] : "";
}
