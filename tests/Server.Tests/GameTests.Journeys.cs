/*
 * Sends a pet on a journey, restarts the server and checks that the time in between has counted.
 */
namespace Vela.Server.Tests;

public partial class GameTests // journeys of pets
{
    /// <summary>
    /// After 100 seconds the pet is still away and has brought nothing; after a day it is back with
    /// 3 sand.
    /// </summary>
    [TestCase(100, 1, 0)]
    [TestCase(24 * 60 * 60, 0, 3)]
    public void AJourneyGoesOnWhileNobodyPlays(int secondsAway, int stillAway, int found)
    {
        const string sand = "215011";
        var ann = Play("Ann");
        foreach (var line in new[] { "level 11", "pet 19151" })
            _server.World.Console.Run(line);
        _server.World.Players.Single(static player => player.HasClient).Pets[1]!.Set("Character", (int)PetCharacter.Hostile);
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_PET_TRAVEL, 1, 1, 1);
        Run();
        int Away() => ann.Me.GetTable("pet_travel_record")!.GetRowCount();
        Assert.That(Away(), Is.EqualTo(1));
        StopServer();
        StartServer();
        // Set before Ann logs in, so that she finds the later time.
        _server.World.SecondsAhead = secondsAway;
        ann = Play("Ann");
        Run();
        Assert.That((Away(), ann.View(17).GetObjectList().Where(static item => item.Text("Config") == sand).Sum(static item => item.Int("Amount"))), Is.EqualTo((stillAway, found)));
    }
}
