/*
 * Checks which portraits the server lets a player wear: each case sends one photo request, then
 * compares both the answer and the HeadPhoto the player ends up with, which stays empty after a
 * refusal.
 */
namespace Vela.Server.Tests;

public partial class GameTests // how players want to be seen
{
    const int GamesOwn = 0, PlayersOwn = 1, Taken = 1, Refused = 2;

    [TestCase(GamesOwn, "portrait_12", Taken)]
    [TestCase(GamesOwn, "portrait_22", Refused, Description = "that is a woman")]
    [TestCase(GamesOwn, "common_close", Refused)]
    [TestCase(PlayersOwn, "HERE", Taken)]
    [TestCase(PlayersOwn, "HERE/../x", Refused)]
    [TestCase(PlayersOwn, "https://elsewhere.test/files/1.png", Refused)]
    public void OnlyPicturesThatAreHereCanBeWorn(int type, string photo, int answer)
    {
        const int changePhoto = 1;
        _server.World.Uploads.Host = "http://127.0.0.1:1";
        // What Keep returns for three stored bytes takes the place of HERE, so that case names a
        // picture the server holds, while "HERE/../x" merely begins like one.
        photo = photo.Replace("HERE", _server.World.Uploads.Keep([1, 2, 3], "ann"));
        var ann = Play("Ann");
        Run();
        // Drops what entering the game has sent, so that Single below looks at the messages since
        // the request.
        ann.TakeCustoms();
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_PHOTO_SIGH, changePhoto, type, photo);
        Run();
        Assert.That(ann.TakeCustoms().Single(static line => line[0] is (int)CallbackDefine.SERVER_CUSTOMMSG_PHOTO_SIGN), Is.EqualTo(new object[] { (int)CallbackDefine.SERVER_CUSTOMMSG_PHOTO_SIGN, 0, answer }));
        Assert.That(Find("Ann").Object.Text("HeadPhoto"), Is.EqualTo(answer == Taken ? photo : ""));
    }
}
