namespace Vela.Client;

/// <summary>What a row of the activities that are open for a while is told to show.</summary>
public sealed class TimeLimitParam
{
    public int activityID;
    public DailyActivityTpl? dTpl;
}
