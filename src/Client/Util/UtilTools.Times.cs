namespace Vela.Client;

public static partial class UtilTools // how long something takes, in words of the interface
{
    /// <summary>Minutes and seconds, with hours in front when there are any.</summary>
    public static string TimeFormatWithoutHour(int sceond)
    {
        var time = TimeSpan.FromSeconds(sceond);
        return time.ToString(time.Hours > 0 ? @"hh\:mm\:ss" : @"mm\:ss");
    }
}
