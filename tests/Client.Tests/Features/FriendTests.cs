/*
 * Tests the order of friends, the pictures to choose from, requests for friendship and talks with
 * strangers. The tests marked ChangesNothing call pure rules; the others open FriendPanel and
 * press its buttons or call its methods. Requests are made on the client by Ask, and IsAsked tells
 * whether any trace of one remains. Talks are kept on disk and in ChatModule, so both are cleared
 * after each test.
 */
using static Vela.Client.MessageDefine;

namespace Vela.Client.Tests.Features;

public class FriendTests : InWorldTests
{
    /// <summary>
    /// Deleting the directory alone would leave the talks in memory, so the module is set up anew
    /// afterwards, when there is nothing left on disk to find.
    /// </summary>
    [TearDown]
    public void ForgetTalks()
    {
        if (Directory.Exists(ChatModule.GetChatRootPath()))
            Directory.Delete(ChatModule.GetChatRootPath(), recursive: true);
        ChatModule.InitPrivateChatModule();
    }

    void Open(params Args arguments)
    {
        UIManager.CreatePanel<FriendPanel>(true, arguments);
        _game.RunUntil(static () => UIManager.GetPanelScript<FriendPanel>() is { isShowing: true });
        _game.Run(.5);
    }

    static FriendPanel Panel => UIManager.GetPanelScript<FriendPanel>()!;

    /// <summary>
    /// A player is written as uid, online digit, colon and time. In the first case c and a are
    /// online, with 7 before 5, and b follows despite its 9. Equal players are ordered by uid.
    /// </summary>
    [ChangesNothing]
    [TestCase("a1:5 b0:9 c1:7", "c a b", Description = "whoever is away comes last, however close")]
    [TestCase("b1:5 a1:5", "a b")]
    [TestCase("b0:0 c1:0 a0:1", "c a b")]
    public void ThoseWhoAreThereComeFirst(string players, string order)
    {
        var known = players.Split(' ').ToDictionary(static p => p[..1], static p => (Online: p[1] - '0', Then: long.Parse(p[3..])));
        var uids = known.Keys.ToList();
        FriendOrder.Sort(uids, uid => known[uid].Online, uid => known[uid].Then);
        Assert.That(string.Join(' ', uids), Is.EqualTo(order));
    }

    /// <summary>
    /// The constant holds a beginning, a first and a last number, both included. A range that runs
    /// backwards gives no pictures, nor does an empty constant.
    /// </summary>
    [ChangesNothing]
    [TestCase("face_1,1,3", "face_11 face_12 face_13")]
    [TestCase("face_,3,1", "")]
    [TestCase("", "")]
    public void AConstantNamesThePictures(string constant, string pictures) =>
        Assert.That(string.Join(' ', PersonalSettingPanel.IconsOf(constant)), Is.EqualTo(pictures));

    /// <summary>Players who are away ask to be friends, each of them twice.</summary>
    string[] Ask(int count)
    {
        // Each applicant leaves two lines of talk, kept local by bSend: false, and then an entry
        // in applyFriendList. The outer loop merely counts to two.
        var applicants = _game.Server.World.Residents.Take(count).ToArray();
        foreach (var _ in "12")
            foreach (var applicant in applicants)
                ChatModule.AddPrivateToLocal(new() { uid = applicant.Uid, text = "?", specialType = PrivateChatType.Friend }, bSend: false);
        _game.Run(.5);
        foreach (var applicant in applicants)
            Role.AddApplyFriend(applicant.Uid);
        return [.. applicants.Select(static applicant => applicant.Uid)];
    }

    /// <summary>
    /// Either trace is enough, so an answer has to clear both the talk and the application.
    /// </summary>
    static bool IsAsked(string uid) => ChatModule.recentFriendDic[uid].chatContentList.Count > 0 || Role.applyFriendList.Contains(uid);

    [Test]
    public void YesToAllEndsWhereTheListIsFull()
    {
        var applicants = Ask(3);
        Open();
        // Leaves room for two, so of three applicants the third must still be waiting after the
        // yes to all.
        for (var i = 0; i < GameConfigManager.GetIntVal("FriendListMax") - 2; i++)
            Role.friendRecord.GetData().Add($"old{i}", new());
        Panel.AgreeAllFriend();
        Assert.That(applicants.Where(IsAsked), Is.EqualTo(applicants[2..]));
        Panel.RefuseAllFriend();
        Assert.That(applicants.Where(IsAsked), Is.Empty);
    }

    [Test]
    public void AYesGoesOutAlsoWhereTheListSeemsFull()
    {
        var asker = Ask(1)[0];
        Open();
        // These friends exist in the client's list alone; the server still has room. The single
        // yes must therefore not be held back by the client's count.
        for (var i = 0; i < GameConfigManager.GetIntVal("FriendListMax"); i++)
            Role.friendRecord.GetData().Add($"old{i}", new());
        Panel.sceneObject.FindRecursively("GetBtn")!.Get<Button>()!.onClick.Raise();
        Assert.That(IsAsked(asker), Is.False);
    }

    [Test]
    public void WhoeverIsNoFriendCannotBeWrittenToAndTheWordsStay()
    {
        var stranger = _game.Server.World.Residents.First();
        ChatModule.OpenChatForPrivate(stranger.Name, stranger.Uid);
        _game.RunUntil(static () => UIManager.GetPanelScript<FriendPanel>() is { isShowing: true });
        _game.Run(.5);
        Assert.That(Panel.selectUId, Is.EqualTo(stranger.Uid), "one can begin to write to somebody new");
        var input = Panel.sceneObject.FindRecursively("ChatInput")!.Get<InputField>()!;
        input.text = "Hello?";
        Panel.sceneObject.FindRecursively("ButtonSend")!.Get<Button>()!.onClick.Raise();
        _game.Run(.5);
        // Both halves matter: the words stay in the field for another try, and no line is added to
        // the talk as if it had been sent.
        Assert.That((input.text, ChatModule.recentFriendDic[stranger.Uid].chatContentList.Count), Is.EqualTo(("Hello?", 0)));
    }
}
