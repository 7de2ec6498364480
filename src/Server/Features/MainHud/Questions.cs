namespace Vela.Server;

public partial class Player // what it is asked
{
    const int HuntBegins = 1, HuntIsNear = 2, HuntersWanted = 4;

    /// <summary>The king of its camp calls the player to his side, or whoever is named.</summary>
    [Command("king SECONDS [NAME]")]
    void CallToKing(int seconds, string name = "") =>
        KingsCall.Ask(this, World.Players.FirstOrDefault(player => player.Name == name)?.Uid ?? Offices.Of(World).Of(Camps.CampOf(this)).Officials.GetValueOrDefault(Offices.King, ""), seconds);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_CONFIRM_TRANSLATE)]
    void OnKingAnswered(ValueList args)
    {
        if (args.GetInt32(0, 0) == 1)
            KingsCall.Follow(this);
    }

    /// <summary>A team looks for companions, or with seconds, its hunt is about to begin; 0 begins it.</summary>
    [Command("hunt [SECONDS]")]
    void CallToHunt(int seconds = -1) =>
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_TEAMOFFER, seconds switch { < 0 => HuntersWanted, 0 => HuntBegins, _ => HuntIsNear }, Math.Max(seconds, 0) * 1000);
}
