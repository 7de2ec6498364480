using static Vela.Client.MessageDefine.MARRY_STEP;

namespace Vela.Server;

public partial class Player // whom it marries
{
    const string MarryStep = "MarryStep", MarryName = "MarryName", MarryWishes = "MarryWhishs";

    bool _hasHeardProposal;

    /// <summary>By name; empty for none.</summary>
    internal string Spouse => Object.Text(MarryName);

    internal bool IsOldEnoughToMarry => World.Tables.Get<ActivateFunctionData>().GetTemplate((int)CRoleObject.AFMFunction.AFM_MARRY, allowNull: true) is { } row && Level >= row.Value;

    /// <summary>A friend who says the same.</summary>
    internal bool IsCloseFriend(Player other, out int closeness)
    {
        var friend = FriendRow(other.Uid) is >= 0 and var row ? Record(FriendsRecord).GetRow(row)! : null;
        closeness = friend?.GetInt32(CloseColumn, 0) ?? 0;
        return friend is not null && RelationTo(other) == FriendRelation.FRIEND_RELATION_DOUBLE;
    }

    [Entering(15)]
    void ShowMarriage() => ShowMarriage(isOver: HasClient);

    /// <summary>Its properties, and what it has its spouse for. Villagers without a wedding here are married as their table says.</summary>
    /// <param name="isOver">There may have been one.</param>
    internal void ShowMarriage(bool isOver)
    {
        var marriage = World.Weddings.Of(Uid);
        if (marriage is null && !isOver)
            return;
        var isAsked = marriage is { Step: MARRY_STEP_WAIT } && marriage.Other == Uid;
        var partner = marriage is null || isAsked ? null : World.KnownById(marriage.PartnerOf(Uid));
        var isMarried = marriage is { Step: MARRY_STEP_MARK };
        Object.Set(MarryStep, (int)(partner is null ? MARRY_STEP_NONE : marriage!.Step));
        Object.SetWide(MarryWishes, partner?.Name ?? "");
        Object.SetWide(MarryName, isMarried ? partner?.Name ?? "" : "");
        var friends = Record(FriendsRecord);
        for (var row = 0; row < friends.GetRowCount(); row++)
        {
            var friend = friends.GetRow(row)!;
            var isSpouse = isMarried && friend.GetString(0, "") == partner?.Uid;
            if (isSpouse != (friend.GetInt32(RelationColumn, 0) == (int)FriendRelation.FRIEND_RELATION_SWORN))
                Set(friends, row, RelationColumn, (int)(isSpouse ? FriendRelation.FRIEND_RELATION_SWORN : World.PersonById(friend.GetString(0, "")) is { } other ? RelationTo(other) : FriendRelation.FRIEND_RELATION_NOMAL));
        }
    }

    /// <summary>A friend who is here, whom nobody plays and who is close enough to marry.</summary>
    internal ScriptedPlayer? FindAdmirer() => Ids(FriendsRecord).Select(World.PersonById).OfType<ScriptedPlayer>()
        .FirstOrDefault(friend => friend.IsOnline && IsCloseFriend(friend, out var closeness) && closeness >= Constant("MarriedNeed"));

    /// <summary>Nobody strikes off whom it is promised to.</summary>
    bool KeepsFriend(string uid)
    {
        if (World.Weddings.Of(uid)?.IsOf(Uid) != true)
            return false;
        Notify(MarriageNotice.KeepSpouse, new WideStr(World.KnownById(uid)?.Name ?? ""));
        return true;
    }

    /// <summary>Friends whom nobody plays grow with it, so that they are old enough for weddings.</summary>
    [Ready]
    internal void RaiseFriends()
    {
        if (!HasClient || !IsOpen(CRoleObject.AFMFunction.AFM_MARRY))
            return;
        foreach (var uid in Ids(FriendsRecord).ToArray())
            if (World.PersonById(uid) is ScriptedPlayer { IsOldEnoughToMarry: false } friend)
                friend.GrowUp();
    }

    [Deed]
    void RaiseFriends(Opening opening)
    {
        if (opening.Function != CRoleObject.AFMFunction.AFM_MARRY)
            return;
        RaiseFriends();
        World.After(1, () => World.Weddings.TellOfParties(this)); // once the client knows how old it is
    }

    [Ready]
    void HearProposal()
    {
        if (_hasHeardProposal || !HasClient)
            return;
        _hasHeardProposal = true;
        if (World.Weddings.Of(Uid) is { } marriage)
            World.Weddings.TellQuestion(marriage, this);
        World.Weddings.TellOfParties(this);
    }

    [Deed]
    void TellSpouse(Renaming renaming)
    {
        if (World.Weddings.Of(Uid) is { } marriage)
            World.Weddings.Partner(marriage, Uid)?.ShowMarriage(isOver: false);
    }

    // For the console

    [Command("closeness NAME N")]
    void BeCloseByLine(string name, int closeness)
    {
        var other = World.Person(name) ?? throw new ArgumentException($"there is no {name}");
        if (!IsFriend(other))
            Befriend(other);
        foreach (var (one, friend) in new[] { (this, other), (other, this) })
            Set(one.Record(FriendsRecord), one.FriendRow(friend.Uid), CloseColumn, closeness);
        RaiseFriends();
    }

    /// <summary>A friend asks the player.</summary>
    [Command("propose NAME")]
    void BeAskedByLine(string name)
    {
        World.Weddings.Propose(World.Person(name) ?? throw new ArgumentException($"there is no {name}"), this);
    }
}

public sealed partial class ScriptedPlayer // marries whoever asks
{
    const double SecondsToAnswer = 2;

    /// <summary>It is as old as one has to be for weddings.</summary>
    internal void GrowUp() => SetLevel(World.Tables.Get<ActivateFunctionData>().GetTemplate((int)CRoleObject.AFMFunction.AFM_MARRY)!.Value);

    [ScriptedAnswer(CallbackDefine.SERVER_CUSTOMMSG_MARRY, S2C_MARRY_SUBMSG.S2C_MARRY_SUBMSG_RECEVE_APPLY)]
    void SayYes(Args arguments)
    {
        if (arguments is [_, WideStr asker, ..])
            World.After(SecondsToAnswer * (1 + World.Random.NextDouble()), () => World.Weddings.Answer(this, asker.Content, agrees: true));
    }

    [ScriptedAnswer(CallbackDefine.SERVER_CUSTOMMSG_MARRY, S2C_MARRY_SUBMSG.S2C_MARRY_SUBMSG_ANOTHER_BREAK)]
    void AgreeToPart(Args arguments) => World.After(SecondsToAnswer * (1 + World.Random.NextDouble()), () => World.Weddings.AnswerParting(this, agrees: true));
}
