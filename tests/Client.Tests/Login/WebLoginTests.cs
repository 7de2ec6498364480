/*
 * Runs web logins through a LoginGame and checks what the account service, the posted form and the
 * log end up holding. The first test uses the account service of a game server in the same
 * process; the form test puts a LocalWeb in its place, which keeps the posted body. LogInOverWeb
 * gives null when the login succeeded, otherwise the result with its error text.
 */
using System.Text;
using System.Web;
using Vela.Engine.Tests;
using static Vela.Client.LoginLauncher.LoginStage;

namespace Vela.Client.Tests.Login;

public class WebLoginTests
{
    LoginGame _game = null!;

    [TearDown]
    public void End() => _game.Dispose();

    [Test]
    public void TheAccountServiceGivesATokenThatTheGameServerTakes()
    {
        _game = new LoginGame(new ServerSettings { ListPort = 0, AccountPort = GameServer.AnyPort });
        var url = _game.Server.LoginAddress;
        // Makes ann and her password known to the service first, so that the wrong password after
        // it has something to differ from.
        _game.Server.Accounts.Login("ann", "right");
        Assert.That(_game.LogInOverWeb(url, "ann", "wrong"), Is.EqualTo((EmLoginResult.EM_LOGIN_RESULT_WEB_FAILED, "101003")));
        Assert.That(_game.LogInOverWeb(url, "ann", "right"), Is.Null);
        Assert.That((_game.Stage, _game.Login.UserName), Is.EqualTo((CreateRole, "ann")));
        // What the login keeps as password is the token from the service, not what was typed.
        Assert.That(_game.Login.Password, Is.Not.EqualTo("right").And.Not.Empty);

        // A direct login afterwards goes its own way again.
        _game.Hub.TerminateGame();
        _game.LogIn("bob", "pw");
        _game.RunUntil(() => _game.Hub.GameState == EmGameState.EM_GAME_STATE_LISTING);
        _game.RunUntil(() => _game.Stage == CreateRole);
    }

    [TestCase(false, "channel device group clientIp serverId token source username password velaToken")]
    [TestCase(true, "channel device group clientIp serverId token source thirdId thirdToken ext accountId")]
    public void TheFormSaysWhoComesAndTheLogKeepsSecrets(bool isPublishers, string fields)
    {
        var form = "";
        using var web = new LocalWeb((_, body, response) =>
        {
            form = Encoding.UTF8.GetString(body);
            // An empty JSON object carries no token, so the login fails with an empty text, but by
            // then the form is caught.
            response.OutputStream.Write("{}"u8);
        });
        _game = new LoginGame();
        Config.deviceTokenKey = "0123456789abcdef0123456789abcdef";
        Config.webToken = "abcdefgh";
        // A leftover from an earlier login: the own form empties it, the publisher's leaves it
        // alone.
        Config.thirdId = "someone before";
        Assert.That(_game.LogInOverWeb(web.Address, "ann", "top secret", isPublishers), Is.EqualTo((EmLoginResult.EM_LOGIN_RESULT_WEB_FAILED, "")));

        Assert.That(string.Join(' ', HttpUtility.ParseQueryString(form).AllKeys), Is.EqualTo(fields));
        Assert.That(form, Does.Contain("top+secret"));
        Assert.That(Config.thirdId, Is.EqualTo(isPublishers ? "someone before" : ""));
        Assert.That(LoginLogicLog.GetInstance().log.extraData["Args"], Does.Contain("serverId=1").And.Not.Contain("secret").And.Not.Contain("abcdefgh"));
    }

    [TestCase("http://example.com/login")]
    [TestCase("file:///etc/passwd")]
    [TestCase("")]
    public void APasswordGoesToNoUnsafeAddress(string url)
    {
        _game = new LoginGame();
        Assert.That(_game.LogInOverWeb(url, "ann", "pw"), Is.EqualTo((EmLoginResult.EM_LOGIN_RESULT_WEB_FAILED, "")));
    }
}
