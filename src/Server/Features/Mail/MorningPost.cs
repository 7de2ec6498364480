namespace Vela.Server;

public partial class Player // what each new day begins with
{
    /// <summary>With a level it is the letter for those below it: it tells what opens there.</summary>
    const int MorningPost = 16400, MostLevels = 99;

    /// <summary>Some of those who ask for the role.</summary>
    static readonly int[] Askers = [600101, 600102, 600103, 612001, 618001];

    /// <summary>The letter is new, and its reader has just come: the morning's window shows it.</summary>
    internal bool HasMorning { get; set; }

    /// <summary>A small gift, who has asked for the role, and what comes next. Whoever is new has had no morning yet.</summary>
    [NewDay]
    void BringMorningPost()
    {
        if (!HasClient || Object.Long(LastPlayed) == 0
            || World.Tables.Get<LetterData>().QueryAll(letter => letter.ID > MorningPost + Level && letter.ID <= MorningPost + MostLevels).MinBy(static letter => letter.ID) is not { } letter)
            return;
        HasMorning = !IsReady && World.IsOver(Object.Long(LastPlayed) / 1000, MinutesForFind * 60); // a line that breaks at midnight makes no morning
        Post(letter.Sender, letter.ID.ToString(), $"{letter.ID},{Name},{Askers[World.Random.Next(Askers.Length)]}", letter.Capitals, letter.Items, letter.Days);
    }
}
