namespace Vela.Server;

public partial class Player // takes another name
{
    const int ChangeName = 2, NameAnswer = 1, Renamed = 1;
    const int TooFewThings = 120001, KnownByName = 612009;

    /// <summary>Costs a card. The client is told 1, or why not.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_PHOTO_SIGH, ChangeName)]
    void OnChangeName(ValueList args) => SendCustom(CallbackDefine.SERVER_CUSTOMMSG_PHOTO_SIGN, NameAnswer, Rename(args.GetWideStr(1, "")));

    int Rename(string name)
    {
        var cost = ConstantText("ChangeNameItem").Split(',');
        if (name.Any(char.IsWhiteSpace))
            return (int)LoginError.NameHasBlanks;
        if (!Names.IsAllowed(name))
            return (int)LoginError.RoleRefused;
        if (name == Name || !name.Equals(Name, StringComparison.OrdinalIgnoreCase) && World.Roles.IsTaken(name) || World.Players.Any(player => player != this && player.Name.Equals(name, StringComparison.OrdinalIgnoreCase)))
            return (int)LoginError.NameTaken;
        if (Outing is not null || Duel is not null)
            return KnownByName; // until that is over
        if (Bag.Items.Where(item => item.Text("Config") == cost[0]).Sum(static item => item.Int("Amount")) < int.Parse(cost[1]))
            return TooFewThings;
        Take(cost[0], int.Parse(cost[1]));
        World.Roles.Rename(Profile, name);
        TakeName(name);
        return Renamed;
    }

    /// <summary>All that goes by names follows.</summary>
    void TakeName(string name)
    {
        var before = Name;
        Object.SetWide("Name", name);
        foreach (var player in World.Players)
            player.Relearn(before, name);
        Did(new Renaming(before));
    }

    /// <summary>The role is no more. What it has won, or begun, goes on under a name that nobody can have: it isn't for whoever is called so next.</summary>
    internal void GiveUpName() => TakeName($"{Name} ");

    /// <summary>Somebody whom it knows is called otherwise now.</summary>
    void Relearn(string before, string name)
    {
        foreach (var record in (string[])[FriendsRecord, BlackListRecord, EnemyRecord, NearbyRecord, RecommendedRecord, MasterRecord, PupilRecord, MastersFound])
            if (FindName(Record(record), before) is >= 0 and var row)
                Record(record).SetWideStr(row, 1, name);
        foreach (var record in (string[])[ToBlessRecord, BlessedRecord]) // with each milestone once
            for (var row = 0; row < Record(record).GetRowCount(); row++)
                if (Record(record).GetRow(row)!.GetWideStr(0, "") == before)
                    Record(record).SetWideStr(row, 0, name);
    }

    /// <summary>Some may have been deleted while it was away.</summary>
    [Entering]
    void ForgetThoseWhoAreNoMore() => Forget(World.Roles.IsNoMore);

    /// <summary>Whoever is no more is nobody's friend or enemy, and stands in nobody's way.</summary>
    internal void Forget(Predicate<string> isNoMore)
    {
        foreach (var record in (string[])[FriendsRecord, BlackListRecord, EnemyRecord, NearbyRecord, RecommendedRecord])
            for (var row = Record(record).GetRowCount() - 1; row >= 0; row--)
                if (isNoMore(Record(record).GetRow(row)!.GetString(0, "")))
                    Record(record).DeleteRow(row);
        if (((string[])[MasterRecord, PupilRecord, MasterRequests]).Any(record => Ids(record).Any(uid => isNoMore(uid))))
            PrepareMasters();
        if (Team?.Members.FirstOrDefault(member => isNoMore(member.Uid)) is { } mate)
            Team.Remove(mate);
    }
}
