namespace Vela.Server;

public partial class Player // what begins anew each day
{
    const string LastDay = "LastDay";

    static readonly Action<Player>[] NewDay = [.. Marks.Calls<NewDayAttribute, Action<Player>>().Select(static marked => marked.Call)];

    [Schema]
    static void DeclareDays(ServerSchema schema) => schema.KeepProperty(LastDay);

    /// <summary>After all features have made ready what they may want to empty.</summary>
    [Entering(100)]
    void BeginDay()
    {
        if (Object.Int(LastDay) == World.Today)
            return;
        Object.Set(LastDay, World.Today);
        if (IsReady)
            TellTime(); // its client must not still be in the day before when it draws what has changed
        foreach (var feature in NewDay)
            World.Safely(() => feature(this));
    }
}
