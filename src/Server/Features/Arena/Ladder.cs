namespace Vela.Server;

/// <summary>Who stands where on Dame Hackle's ladder, the best first, by uid. Whoever is new begins at its foot.</summary>
public sealed class Ladder : Kept
{
    const int LowestLevel = 8;

    public List<string> Places { get; set; } = [];

    /// <summary>How much the best gear is worth that anybody on it has worn: 1 for a plain suit of the own level.</summary>
    public float Finery { get; set; } = 1;

    /// <summary>Deleted roles once kept their places.</summary>
    bool _isSwept;

    /// <summary>With those who have been on it since before anybody played.</summary>
    internal static Ladder Of(World world)
    {
        var ladder = world.Own<Ladder>();
        if (!ladder._isSwept && ladder.Places.RemoveAll(world.Roles.IsNoMore) > 0)
            ladder.Changed();
        ladder._isSwept = true;
        if (ladder.Places.Count > 0)
            return ladder;
        ladder.Places = [.. world.Residents.Where(static player => player.Level >= LowestLevel).OrderByDescending(static player => player.Level).ThenBy(static player => player.Name).Select(static player => player.Uid)];
        ladder.Changed();
        return ladder;
    }

    /// <summary>From 1. Whoever had none has one from now on.</summary>
    internal int PlaceOf(Player player)
    {
        if (Places.IndexOf(player.Uid) is >= 0 and var place)
            return place + 1;
        Places.Add(player.Uid);
        Changed();
        return Places.Count;
    }

    /// <summary>A role is no more: those below it move up.</summary>
    internal void Forget(string uid)
    {
        if (Places.Remove(uid))
            Changed();
    }

    /// <summary>0 for somebody who isn't on it.</summary>
    internal int PlaceOf(string uid) => Places.IndexOf(uid) + 1;

    /// <summary>Both change places, if whoever has won stood below the other.</summary>
    internal void Win(string winner, string loser)
    {
        var (above, below) = (Places.IndexOf(loser), Places.IndexOf(winner));
        if (above < 0 || below <= above)
            return;
        (Places[above], Places[below]) = (winner, loser);
        Changed();
    }

    /// <summary>Three whom the player may challenge: somebody just above him, and two who stand higher. Whoever is at the top looks down.</summary>
    internal string[] Rivals(int place, Random random)
    {
        int[] wanted = [place - random.Next(1, 3), place - random.Next(3, 6), place - random.Next(6, 10)];
        var chosen = new List<int>();
        foreach (var one in wanted)
            if (one >= 1)
                chosen.Add(one);
        for (var next = place - 1; chosen.Count < 3 && next >= 1; next--)
            if (!chosen.Contains(next))
                chosen.Add(next);
        for (var next = place + 1; chosen.Count < 3 && next <= Places.Count; next++)
            chosen.Add(next);
        return [.. chosen.Order().Select(one => Places[one - 1])];
    }

    /// <summary>The higher one stands, the better one fights.</summary>
    internal Tactics TacticsOf(string uid) => new() { Skill = SkillAt(PlaceOf(uid)), Gear = GearAt(PlaceOf(uid)), Sight = 40 };
    float SkillAt(int place) => float.Lerp(.85f, .2f, (float)place / Math.Max(1, Places.Count));
    internal float GearAt(int place) => float.Lerp(1.2f * Finery, .75f, (float)place / Math.Max(1, Places.Count));

    /// <summary>Those at the top see to it that they have more than the best of those who play.</summary>
    internal void Meet(Player player)
    {
        var finery = ScriptedPlayer.GearIn(player.Profile);
        if (finery <= Finery)
            return;
        Finery = finery;
        Changed();
    }
}

/// <summary>A fight for a place, as the report has it.</summary>
public sealed record ArenaNote
{
    public bool Won { get; init; }
    public string Name { get; init; } = "";
    /// <summary>The id of the other one: his name can change, and then belong to others. Notes of before have none.</summary>
    public string Uid { get; init; } = "";
    public int Before { get; init; }
    public int After { get; init; }
    /// <summary>In seconds.</summary>
    public long Time { get; init; }
    public int Job { get; init; }
    public int Sex { get; init; }
}

/// <summary>What one has done on the ladder.</summary>
public sealed class ArenaBook : Kept
{
    const int MostNotes = 20;

    /// <summary>The newest first.</summary>
    public List<ArenaNote> Notes { get; set; } = [];
    /// <summary>Of today.</summary>
    public int Score { get; set; }
    public int Used { get; set; }
    public int Bought { get; set; }
    /// <summary>The rewards for the score that are taken.</summary>
    public List<int> Taken { get; set; } = [];
    /// <summary>The best place so far; 0 for none.</summary>
    public int Best { get; set; }
    /// <summary>The last evening on which its place was paid, as a count of days.</summary>
    public int Paid { get; set; }
    /// <summary>Somebody has fought it, and it hasn't looked at the report since.</summary>
    public bool HasNews { get; set; }

    internal void Add(ArenaNote note)
    {
        Notes.Insert(0, note);
        if (Notes.Count > MostNotes)
            Notes.RemoveRange(MostNotes, Notes.Count - MostNotes);
        Changed();
    }
}
