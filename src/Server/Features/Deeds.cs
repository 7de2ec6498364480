namespace Vela.Server;

/// <summary>Somebody has lost a fight against the player, or against those with whom it goes.</summary>
public readonly record struct Victory(Actor Loser);

/// <summary>A thing from the bag was used.</summary>
public readonly record struct Use(string Item, int Count);

/// <summary>The player has come into a scene.</summary>
public readonly record struct Visit(Room Room);

/// <summary>The player has reached a level.</summary>
public readonly record struct Growth(int Level);

/// <summary>A function of the game is open to the player from now on.</summary>
public readonly record struct Opening(CRoleObject.AFMFunction Function);

/// <summary>Money goes for something.</summary>
public readonly record struct Spending(MoneyRecordData.CapitalType Money, long Amount);

/// <summary>A task is handed in.</summary>
public readonly record struct TaskDone(int Task);

public partial class Player // what it does, for all who count it
{
    /// <summary>Tells all methods with the mark <see cref="DeedAttribute"/> that take this kind. A feature may add kinds of its own.</summary>
    public void Did<T>(T deed) where T : struct
    {
        foreach (var hear in Hearers<T>.All)
            World.Safely(() => hear(this, deed));
    }

    static class Hearers<T>
    {
        public static readonly Action<Player, T>[] All =
        [
            .. from marked in Marks.Find<DeedAttribute>()
               where marked.Method.GetParameters()[^1].ParameterType == typeof(T)
               select marked.Method.CreateDelegate<Action<Player, T>>(),
        ];
    }

    [Ready]
    void Arrive() => Did(new Visit(Room!));
}
