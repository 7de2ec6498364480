namespace Vela.Server;

/// <summary>Won when the line broke.</summary>
public sealed class UnheardWins : Kept
{
    public sealed record Thing(string Item, int Number);

    public List<Thing> Things { get; set; } = [];
}

public partial class Player // rewards of the data
{
    const int FirstReward = 0, ListOfRewards = 1;

    [Command("reward [ID]")]
    void ShowReward(int id = FirstReward) => GiveReward(id);

    /// <summary>Gives all that a reward has for the role's job, and tells of it once.</summary>
    /// <param name="rate">What is left of experience and money at the role's level.</param>
    /// <param name="isShown">Large, over all else; otherwise its pieces tell of themselves.</param>
    /// <param name="isTold">False where a message of the feature tells of it.</param>
    /// <returns>What it was, for <see cref="TellThings"/>.</returns>
    internal IReadOnlyCollection<KeyValuePair<string, int>> GiveReward(int id, int times = 1, DailyTaskRewardRateTpl? rate = null, bool isShown = true, bool isTold = true)
    {
        var tellPieces = isTold && !isShown;
        isShown &= isTold;
        var reward = World.Tables.Get<RewardData>().GetTemplate(id, allowNull: true) ?? throw new ArgumentException("the data has no such reward");
        var money = Amounts(reward.Capitals, times * (rate?.CapitalRate ?? 1));
        var exp = Amounts(reward.Exp, times * (rate?.ExpRate ?? 1));
        // Of gear the number is the colour: it comes one by one.
        var items = new Dictionary<string, int>();
        foreach (var (item, number) in Amounts(reward.Items))
            if (Describe(item) is not EquipItemInfo { IsEquip: true } gear)
                items[item] = number * times;
            else if (IsForJob(gear))
                items[item] = number;
        foreach (var (name, amount) in money)
            AddMoney(UtilsItem.GetCapitalTypeById(UtilsItem.GetCapitalStrId(name)), amount);
        foreach (var (item, number) in items)
            GiveNamed(item, number, times, tellPieces);
        foreach (var (_, amount) in exp)
            AddExp(amount);
        KeyValuePair<string, int>[] things = [.. money, .. items, .. exp];
        if (id == FirstReward && isShown)
            SendCustom(CallbackDefine.SERVER_CUSTOMMSG_GET_ITEM); // clients know what that is
        else if (isShown)
            TellThings(things);
        return things;
    }

    /// <summary>What an entry such as "200001:3" names: of gear the number is the colour, of all else it says how many.</summary>
    /// <param name="pieces">Of gear.</param>
    void GiveNamed(string item, int number, int pieces = 1, bool isTold = false)
    {
        if (Describe(item) is EquipItemInfo { IsEquip: true })
            Give(item, pieces, color: number, isTold: isTold);
        else
            Give(item, number, isTold: isTold);
    }

    /// <summary>Large, over all else. Whoever is away sees it on coming back.</summary>
    internal void TellThings(IReadOnlyCollection<KeyValuePair<string, int>> things)
    {
        if (Room is null && !Profile.IsScripted)
            TellNextTime(things);
        else
            SendCustom(CallbackDefine.SERVER_CUSTOMMSG_ITEM_REMIND, [ListOfRewards, things.Count, .. things.SelectMany(static piece => new object[] { piece.Key, 0, piece.Value })]);
    }

    /// <summary>Gives what a list such as "200001:5,100010001:60" names, money as its item, and tells of it once.</summary>
    internal void GiveThings(string list, bool isShown = true)
    {
        var things = Amounts(list);
        foreach (var (item, number) in things)
            if (int.TryParse(item, out var id) && UtilsItem.GetCapitalTypeById(id) is var money && UtilsItem.GetCapitalStrId(money) == id)
                AddMoney(money, number);
            else
                GiveNamed(item, number);
        if (isShown)
            TellThings(things);
    }

    // What it may not have heard

    /// <summary>The client says something each second: what it was told before that, it has heard.</summary>
    const double SecondsToHear = 1;

    readonly List<(KeyValuePair<string, int> Thing, double Told)> _won = [];

    /// <summary>A page of a feature shows what was won. If the line breaks before that, the player is told on coming back.</summary>
    /// <param name="things">Of gear the number is the colour.</param>
    internal void MindWon(IEnumerable<KeyValuePair<string, int>> things)
    {
        _won.RemoveAll(HasHeard);
        _won.AddRange(things.Select(static piece => (piece, Clock.RealTime)));
    }

    bool HasHeard((KeyValuePair<string, int> Thing, double Told) won) => HasHeard(won.Told);

    /// <summary>What it was told at that moment, in seconds of <see cref="Clock.RealTime"/>. A dead line looks like any other for a while.</summary>
    bool HasHeard(double told) => _client?.LastHeard >= told + SecondsToHear;

    [Leaving]
    void KeepUnheard()
    {
        _won.RemoveAll(HasHeard);
        if (_won.Count > 0)
            TellNextTime(_won.Select(static won => won.Thing));
    }

    /// <summary>When it comes into its next scene, or back into the world.</summary>
    internal void TellNextTime(IEnumerable<KeyValuePair<string, int>> things)
    {
        Own<UnheardWins>().Things.AddRange(things.Select(static thing => new UnheardWins.Thing(thing.Key, thing.Value)));
        Own<UnheardWins>().Changed();
    }

    [Ready]
    void TellUnheard()
    {
        if (Own<UnheardWins>() is not { Things.Count: > 0 } unheard)
            return;
        KeyValuePair<string, int>[] things = [.. unheard.Things.Select(static won => KeyValuePair.Create(won.Item, won.Number))];
        unheard.Things.Clear();
        unheard.Changed();
        TellThings(things);
        MindWon(things);
    }

    /// <summary>One list of several.</summary>
    internal static string Sum(IEnumerable<string> lists, float ratio = 1) =>
        string.Join(',', Amounts(string.Join(',', lists), ratio).Select(static piece => $"{piece.Key}:{piece.Value}"));

    /// <summary>A list as the data writes it, "thing:number,thing:number".</summary>
    internal static Dictionary<string, int> Amounts(string list, float ratio = 1) =>
        TemplateUtilTools.FormatKeyNumber(list, [','], [':']).ToDictionary(static piece => piece.Key, piece => (int)(piece.Value * ratio));
}
