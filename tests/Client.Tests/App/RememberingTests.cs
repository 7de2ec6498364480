/*
 * Checks what the client keeps between two starts: login, expressions, icons, and also how the
 * terms are read. SetUp gives each test a fresh StartStage, so preferences land in a temporary
 * folder, and remembers the usual SecretStore.Default. A test may then put in a Safe of its own,
 * and TearDown puts the usual one back before the stage goes.
 */
namespace Vela.Client.Tests.App;

public class RememberingTests
{
    /// <summary>
    /// A secret store in memory. With isThere false it refuses to keep anything, like a device
    /// without a safe place.
    /// </summary>
    sealed class Safe(bool isThere) : ISecretStore
    {
        readonly Dictionary<string, string> _secrets = [];

        public string? Get(string name) => _secrets.GetValueOrDefault(name);
        /// <summary>
        /// Without a safe the assignment is skipped and the answer is false; otherwise the stored
        /// secret is compared with itself, which gives true.
        /// </summary>
        public bool Set(string name, string secret) => isThere && (_secrets[name] = secret) == secret;
        public void Delete(string name) => _secrets.Remove(name);
    }

    StartStage _stage = null!;
    ISecretStore _usual = null!;

    [SetUp]
    public void Start() => (_stage, _usual) = (new(), SecretStore.Default);

    [TearDown]
    public void End()
    {
        SecretStore.Default = _usual;
        _stage.Dispose();
    }

    /// <summary>
    /// The three words stay as they are when nothing is remembered, so a result of "nothing" means
    /// that no password was found.
    /// </summary>
    static (string, string, string) Login()
    {
        string name = "nobody", password = "nothing", server = "none";
        Config.GetLocalLoginInfo(ref name, ref password, ref server);
        return (name, password, server);
    }

    [TestCase(true, "open sesame")]
    [TestCase(false, "nothing")]
    public void ThePasswordIsKeptInASafePlaceOrNotAtAll(bool hasSafe, string remembered)
    {
        SecretStore.Default = new Safe(hasSafe);
        Assert.That(Login(), Is.EqualTo(("nobody", "nothing", "none")), "a first start leaves the fields alone");
        Config.SaveLocalLoginInfo("Ann", "open sesame", "3");
        Preferences.Save();
        Assert.That(Login(), Is.EqualTo(("Ann", remembered, "3")));
        // The password must be missing from the file in both cases, also when no safe took it.
        Assert.That(File.ReadAllText(Path.Combine(AppPaths.Data, "preferences.json")), Does.Contain("Ann").And.Not.Contain("sesame"));
    }

    [Test]
    public void APasswordThatAnEarlierVersionLeftInTheOpenMovesThere()
    {
        SecretStore.Default = new Safe(isThere: true);
        Preferences.SetText("Password", "left behind");
        // Evaluated from left to right: the first login finds the password in the preferences and
        // moves it, then it is gone there, and the second login gets it from the safe.
        Assert.That((Login().Item2, Preferences.Has("Password"), Login().Item2), Is.EqualTo(("left behind", false, "left behind")));
    }

    [Test]
    public void TheNewestExpressionsAreRemembered()
    {
        for (var i = 1; i <= 11; i++)
            Config.SetExpression("uid", i.ToString());
        // Ten are kept, so the eleventh pushed out "1". "5" is still among them and keeps its
        // place instead of moving to the front.
        Config.SetExpression("uid", "5");
        Assert.That(string.Join(' ', Config.GetExpression("uid")), Is.EqualTo("11 10 9 8 7 6 5 4 3 2"));
    }

    [Test]
    public void OfThousandsOfFacesTheLatestAreRemembered()
    {
        // Of 5000 the last 100 stay, 4901 to 5000, in their order.
        Config.SaveIcon(Enumerable.Range(1, 5000).ToDictionary(static n => $"{n}", static _ => "face"));
        Assert.That(Config.GetIcon().Keys, Is.EqualTo(Enumerable.Range(4901, 100).Select(static n => $"{n}")));
    }

    [Test]
    public void TermsHaveTitlesTextsAndBadges()
    {
        // The text is read although a mark stands before the XML, and the numbers in Icon become
        // badges in the order given.
        NoticeDataManager.SetProtocol("""!<?xml version="1.0"?><Object><Protocol><Property Index="2" Name="Terms" Text="Play fair" Icon="1,5" /></Protocol></Object>""");
        var part = NoticeDataManager.Protocol.Single();
        Assert.That((part.index, part.strName, part.strText), Is.EqualTo((2, "Terms", "Play fair")));
        Assert.That(part.sIcon, Is.EqualTo(new[] { EnumNoticeIcon.Notice, EnumNoticeIcon.Hot }));
    }
}
