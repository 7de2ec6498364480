/*
 * Hands replies in the form a server sends them straight to the mail handlers of `Role`, then
 * compares the letters it keeps in `mMailsListData` and `mMailsData`. `List` provides the letters
 * that the tests for deleting and taking need beforehand. Only the last test lets real letters
 * arrive, with the panel open.
 */
namespace Vela.Client.Tests.Features;

/// <summary>What servers tell of letters, in its own words.</summary>
public class MailTests : InWorldTests
{
    static ValueList Reply(params Args values)
    {
        var list = new ValueList();
        foreach (var value in values)
            list.AddBoxed(value);
        return list;
    }

    /// <summary>
    /// Three values come first, the second being the number of letters, then nine for each letter.
    /// The handlers go by position, so none may be left out.
    /// </summary>
    static void List(params string[] ids) =>
        Role.OnGetMailList(1, Reply([2, ids.Length, 9, .. ids.SelectMany(static id => new object[] { id, "Tib", 100L, "1", 0, 1, 0, "more", 5 })]), 2);

    [Test]
    public void AListMayTellMoreThanIsReadAndNameMoreThanItHas()
    {
        // Five letters are announced but two follow, and reading has to end with the second. A
        // letter with an empty id is kept as "ErrorFlag".
        Role.OnGetMailList(1, Reply(2, 5, 9, "a", "Tib", 100L, "1", 1, 0, 0, "more", 5, "", "Halla", 200L, "2", 0, 1, 0, "more", 5), 2);
        Assert.That(Role.mMailsListData.Select(static mail => (mail.index, mail.sender, mail.sendTime, mail.isRead, mail.HoldsThings)),
            Is.EqualTo(new[] { ("a", "Tib", 100L, 1, false), ("ErrorFlag", "Halla", 200L, 0, true) }));
    }

    [Test]
    public void ManyLettersGoOneByOneAndTheListIsToldOnce()
    {
        List("a", "b", "c", "d");
        var (gone, lists) = (0, 0);
        Role.delectMailCallBack.AppendCalls(_ => gone++);
        Role.updateMail.AppendCalls(_ => lists++);
        // "x" is not in the list and isn't reported as gone, so three calls remain for four names.
        Role.OnDeleteAllMails(1, Reply(4, 9, "a", "x", "b", "d"), 4);
        Assert.That((gone, lists, string.Join("", Role.mMailsListData.Select(static mail => mail.index))), Is.EqualTo((3, 1, "c")));
    }

    /// <summary>216011 to 216013 are for warriors, archers and mages; the role is a warrior.</summary>
    [TestCase(";1", "200001:2,216011:1", "200001:2,216011:1,216012:1")]
    [TestCase(";0", "200001:2,216011:1,216012:1", "200001:2,216011:1")]
    [TestCase("", "200001:2,216011:1,216012:1", "200001:2,216011:1,216012:1")]
    public void TheFlagForThingsOfOthersMeansTheOppositeWhenAllIsTaken(string flag, string read, string taken)
    {
        // With flag 1, reading "a" drops the archers' 216012 while taking "b" keeps it; with 0 it
        // is the other way round. Without a flag both keep everything.
        const string things = "200001:2,216011:1,216012:1";
        List("a", "b");
        Role.OnReadMail(1, Reply(7, 1, "a", "Tib", 50L, 100L, 0, "1", "1", "", things + flag, 1, 0));
        Role.OnGetAllAttachments(1, Reply(6, 3, "b", "", things + flag, "x", "", things + flag));
        Assert.That((Role.mMailsData["a"].items, Role.mMailsData["b"].items, Role.mMailsData["a"].isRead), Is.EqualTo((read, taken, 1)));
    }

    [Test]
    public void ANewLetterLeavesTheListWhereItWasScrolled()
    {
        for (var i = 0; i < 20; i++)
            Do("mail");
        UIManager.CreatePanel<FriendPanel>(true, [(int)FriendDefine.FriendTab.Mail]);
        _game.RunUntil(static () => UIManager.GetPanelScript<FriendPanel>() is { isShowing: true } && Role.mMailsListData.Count >= 20);
        _game.Run(1);
        var (list, count) = (UIManager.GetPanelScript<FriendPanel>()!.sceneObject.FindRecursively("MailItemSR")!.Get<LoopList>()!, Role.mMailsListData.Count);
        LoopScrollManager.GotoIndex(list, 10);
        _game.Run(.3);
        // Must be above 5, or a list that never scrolled would pass as one that stayed in place.
        var first = list.firstCell;
        Do("mail");
        _game.RunUntil(() => list.totalCount == count + 1);
        _game.Run(.5);
        Assert.That((first > 5, list.firstCell), Is.EqualTo((true, first)));
    }
}
