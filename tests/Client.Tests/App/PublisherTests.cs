/*
 * Plays the publisher's side of HostBridge by sending its messages to PlatformUtils as raw text.
 * PlatformUtils.Init must run first, and the account tests also set a handler and load an old
 * user, so that a change can be told from no change. They then compare the user, the number of
 * GameEventTerminate events and the log.
 */
namespace Vela.Client.Tests.App;

public class PublisherTests
{
    /// <summary>
    /// Uid, token and ext with blanks between, as the check below joins them; an ext that is
    /// missing leaves the blank at the end.
    /// </summary>
    const string Before = "old token1 ", Ann = "ann secret more", Bob = "bob hidden ";

    /// <summary>
    /// A result of "0" or 0 is a success. A failed login ends the game but keeps the old user,
    /// while a failed change or logout does neither.
    /// </summary>
    [TestCase("OnLoginResult", """{"result":"0","uid":"ann","token":"secret","ext":"more"}""", Ann, false)]
    [TestCase("OnLoginResult", """{"result":0,"uid":"bob","token":"hidden"}""", Bob, false)]
    [TestCase("OnLoginResult", """{"result":"1","uid":"bob","token":"hidden"}""", Before, true)]
    [TestCase("OnChangeAccountResult", """{"result":"0","uid":"ann","token":"secret","ext":"more"}""", Ann, true)]
    [TestCase("OnChangeAccountResult", """{"result":"2","uid":"ann","token":"secret"}""", Before, false)]
    [TestCase("OnLogoutResult", """{"result":"0"}""", "  ", true)]
    [TestCase("OnLogoutResult", """{"result":"1","token":"hidden"}""", Before, false)]
    [TestCase("OnChangeAccountResult", "hidden, and no JSON", Before, false)]
    public void ItsAnswersLeaveTheRightAccountAndNoTokenInTheLog(string message, string answer, string account, bool endsGame)
    {
        using var stage = new StartStage();
        LogHelper.logLevel = LogLevel.Debug;
        PlatformUtils.Init(null);
        PlatformUtils.instance!.handler = new PlatformHandler();
        PlatformUtils.currentSDKUser.Load(new() { ["uid"] = "old", ["token"] = "token1" });
        var ends = 0;
        Action<GameEventTerminate> count = _ => ends++;
        Events<GameEventTerminate>.AddListener(count);
        HostBridge.Send(message, answer);
        Events<GameEventTerminate>.RemoveListener(count);
        var user = PlatformUtils.currentSDKUser;
        Assert.Multiple(() =>
        {
            Assert.That($"{user.uid} {user.token} {user.ext}", Is.EqualTo(account));
            Assert.That(ends, Is.EqualTo(endsGame ? 1 : 0));
            Assert.That(stage.Log.Take(), Has.None.Contains("secret").And.None.Contains("hidden"));
        });
    }

    [Test]
    public void TheStartGoesOnAfterAnAnswerWithoutSense()
    {
        using var stage = new StartStage();
        // Null at first, so that False proves the callback was called.
        bool? isGood = null;
        PlatformUtils.Init(good => isGood = good);
        HostBridge.Send("OnInitSDKResult", "no JSON");
        Assert.That(isGood, Is.False);
    }
}
