/*
 * Plays the quiz in the hall of a guild, and a few other things that belong to the hall. GoToHall
 * brings the role into a guild, into its hall and up to the quiz master before each test, so every
 * test starts within reach of the quiz. Questions are then called up with the "question" command,
 * answered through the toggles in Options, and judged by the guild contribution once their time is
 * over. Said reads the lines in the player's head panel that can be seen.
 */
namespace Vela.Client.Tests.Features;

/// <summary>In the hall of a guild, beside the quiz master.</summary>
public class GuildHallTests : InWorldTests
{
    const string QuizMaster = "-11 3";

    [SetUp]
    public void GoToHall()
    {
        Do("level 12", 0);
        Do("guild Slow Lanterns", 0);
        _game.RunUntil(static () => Role.IsJionGuild());
        Assert.That(Role.OnClickEnterStationBtn(GuildActivityMode.NULL), Is.True);
        // The scene and the role are both awaited, since the role isn't ready as soon as the scene
        // is the hall.
        _game.RunUntil(static () => GameSceneManager.IsStationScene() && Role is { IsRoleReady: true });
        _game.Run(2);
        Do("goto " + QuizMaster, 0);
        _game.RunUntil(static () => Role.BInGuildQuiz);
    }

    /// <summary>
    /// Looks the toggles up anew at each use, because the panel can close and come back between two
    /// uses. There are five of them whatever the question; those without an answer are inactive.
    /// </summary>
    static UIToggle[] Options => [.. Enumerable.Range(1, 5).Select(static i => Main.GetInChildren<QuizPanel>()!.transform.Find($"Question{i}")!.Get<UIToggle>()!)];

    [TestCase(true)]
    [TestCase(false)]
    public void TheLastAnswerChosenCounts(bool endsRight)
    {
        Do("question", 0);
        _game.RunUntil(static () => UIManager.GetPanelScript<PlayerMainPanel>()?.GetInChildren<QuizPanel>() is { IsOpened: true });
        var question = AnswerData.GetTpl(Role.curGuildQuiz)!;
        var keys = question.Option.Split(',');
        Assert.That(Options.Count(static option => option.sceneObject.activeSelf), Is.EqualTo(keys.Length));
        var (right, merit) = (Array.IndexOf(keys, question.AnswerID), Role.GetGuildContribution());
        // The neighbour of the right answer, wrapping at the end: with four answers and the right
        // one at 3 this gives 0.
        var other = (right + 1) % keys.Length;
        Options[endsRight ? other : right].isOn = true;
        _game.Run(1);
        Options[endsRight ? right : other].isOn = true;
        // Long enough for the question to end, which the check for zero below confirms. The
        // contribution is compared only then, when the second choice must have replaced the first.
        _game.Run(22);
        Assert.That(Role.GetGuildContribution() > merit, Is.EqualTo(endsRight));
        Assert.That(Role.curGuildQuiz, Is.Zero);
    }

    [Test]
    public void AnAnswerCountsAFewStepsAway()
    {
        Do("question", 0);
        _game.RunUntil(static () => UIManager.GetPanelScript<PlayerMainPanel>()?.GetInChildren<QuizPanel>() is { IsOpened: true });
        var question = AnswerData.GetTpl(Role.curGuildQuiz)!;
        var (right, merit) = (Array.IndexOf(question.Option.Split(','), question.AnswerID), Role.GetGuildContribution());
        Options[right].isOn = true;
        _game.Run(1);
        // Waits for the client's own mark of being near and not merely for the walk, as the panel
        // depends on that mark.
        void Go(string place, bool isNear)
        {
            Do("goto " + place, 0);
            _game.RunUntil(() => Role.BInGuildQuiz == isNear);
        }

        Go("20 4", isNear: false);
        Assert.That(Main.GetInChildren<QuizPanel>(), Is.Null.Or.Property("IsOpened").False);
        Go(QuizMaster, isNear: true);
        _game.Run(1);
        Assert.That(Options[right].isOn, "it shows again");
        // Away again when the question ends, so the answer given earlier must count without the
        // panel being open.
        Go("20 4", isNear: false);
        _game.Run(22);
        Assert.That(Role.GetGuildContribution(), Is.GreaterThan(merit));
    }

    static IEnumerable<string> Said()
    {
        return UIManager.GetPanelScript<PlayerHeadPanel>()!.sceneObject.All<UIText>().Where(static line => line.sceneObject.activeInHierarchy).Select(static line => line.text);
    }

    [Test]
    public void TheTimeOfTheNextQuestionMayComeAfterTheEndOfTheLast()
    {
        // First a time that is already reached, then one 15 seconds ahead. After 1.5 seconds
        // between 13 and 14 are left, so the line must show a number from 10 to 19 and not stay
        // with the first time.
        foreach (var seconds in (ReadOnlySpan<int>)[0, 15])
        {
            ServerRole.Room!.Scene.Set("SendQuestionTime", ServerRole.World.Milliseconds / 1000 + seconds);
            _game.Run(1.5);
        }
        Assert.That(Said(), Has.Some.Match("The next question comes in 1\\d s"));
    }

    [Test]
    public void QuestionsComeAndGoWhileThePlayerTakesPictures()
    {
        // Hides the screen behind the camera until the condition holds, leaves the camera, and
        // tells whether the quiz panel can be seen afterwards.
        bool ShowsAfterPictures(Func<bool> until)
        {
            Main.OnClickTakePhotoBtn();
            _game.Run(1);
            _game.RunUntil(until, seconds: 30);
            Main.TakePhotoPanel!.HidePanel(bNormalClose: true);
            _game.Run(.5);
            return Main.GetInChildren<QuizPanel>() is { IsOpened: true, sceneObject.activeInHierarchy: true };
        }

        Assert.That(ShowsAfterPictures(() =>
        {
            // This runs again and again until a question is there, so it asks for one only while
            // there is none.
            if (Role.curGuildQuiz == 0)
                Do("question", 0);
            return Role.curGuildQuiz > 0;
        }), Is.True);
        Assert.That(ShowsAfterPictures(static () => Role.curGuildQuiz == 0), Is.False);
    }

    [Test]
    public void TheQuestionStaysInTheHall()
    {
        Do("question", 0);
        _game.RunUntil(static () => Role.curGuildQuiz > 0);
        var question = TextManager.GetString(Role.curGuildQuiz, TextManager.StringType.Question);
        Assert.That(Said(), Has.Member(question));
        MessageHandler.OnLogicLeaveGuildStation();
        _game.RunUntil(static () => !GameSceneManager.IsStationScene() && Role is { IsRoleReady: true });
        _game.Run(1);
        Assert.That(Said(), Has.No.Member(question));
    }

    [Test]
    public void ANameIsNoMarkup()
    {
        // The name carries two kinds of markup. The angle brackets must be gone and the square
        // ones stay as plain text, so that only the colour set by the client takes effect.
        ServerRole.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_GUILD_ANSWER, 0, "18110", new WideStr("[size=90]<b>Eve"));
        _game.Run(1);
        var lines = UIManager.GetPanelScript<SystemText>()!.sceneObject.All<TextPic>();
        Assert.That(lines.Select(static line => line.text), Has.One.Matches("^<color=#[0-9A-F]{6}>\\[size=90\\]bEve</color>: A face$"));
    }

    [Test]
    public void WhoeverIsThereWalksToTheActivity()
    {
        // False because the role is in the hall already and needs no journey; it walks to the
        // place instead. Once there, the activity it was looking for must be forgotten.
        Assert.That(Role.OnClickEnterStationBtn(GuildActivityMode.Barbecue), Is.False);
        _game.RunUntil(static () => Vector2.Distance(new(Role.Position.X, Role.Position.Z), new(0, 5.4f)) < 4, 20);
        Assert.That(CRoleObject.GuildFindRoleType, Is.EqualTo(GuildActivityMode.NULL));
    }

    [Test]
    public void EachBossHasItsRecords()
    {
        // Times are in seconds: 75 reads 00:01:15 and 130 reads 00:02:10. The third boss has no
        // entry and must show "None" for time and guild.
        ServerRole.Guild!.BossTimes = new() { [618011] = 75, [618012] = 130 };
        UIManager.CreatePanel<ConsortiaBossPanel>();
        _game.RunUntil(static () => UIManager.GetPanelScript<ConsortiaBossPanel>() is { bossOpenList.Count: > 0 });
        var cards = UIManager.GetPanelScript<ConsortiaBossPanel>()!.sceneObject.All<ConsortiaBossItem>();
        Assert.That(cards.Select(static card => (Text(card, "Txt_BossName"), Text(card, "GuildMinText"), Text(card, "Txt_name"))), Is.EqualTo(new[]
        {
            ("Mother Brood", "00:01:15", "Slow Lanterns"), ("The Early Rooster", "00:02:10", "Slow Lanterns"), ("Grandfather Gander", "None", "None"),
        }));
    }

    static string Text(ConsortiaBossItem card, string part) => card.Get<UICommonBind>()!.Get<UIText>(part)!.text;
}
