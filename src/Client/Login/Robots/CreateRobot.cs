namespace Vela.Client;

/// <summary>Whom a robot plays.</summary>
public sealed class CreateRobot : ITemplate<string>
{
    public string _ID = "", _userName = "", _password = "";
    public int _lv, _sex, _job, _camp;

    public string ID => _ID;
    public string userName => _userName;
    public string password => _password;
    public int lv => _lv;
    /// <summary>1 takes the first of the two sets of names.</summary>
    public int sex => _sex;
    public int job => _job;
    public int camp => _camp;

    public string GetKey() => _ID;
}

public sealed class CreateRobotData : TemplateDict<string, CreateRobot>;
