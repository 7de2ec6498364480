/*
 * Checks that a server started on a folder of the old layout, with one JSON file for the account
 * and one for the guilds, takes all of it over. The test writes such a folder, with a broken
 * account file beside its whole copy, and starts the server on it twice. The first start has to
 * convert the old files and put them away; the second has to show the same data without them.
 */
namespace Vela.Server.Tests;

public partial class GameTests // from when each account was a file
{
    /// <summary>
    /// Mails and bounties are JSON within a string of the JSON, hence the second escaping. The
    /// digits 77 occur only as the role's id, so the test can swap it with a plain Replace.
    /// </summary>
    const string OldAccount = """
        {"Name":"ann","Salt":"AAAA","PasswordHash":"AAAA","LockedUntil":0,"Roles":[{"Name":"Ann","Index":2,"State":{
          "VT_WIDESTR":{"Name":"Ann"},"VT_INT32":{"Level":7,"Job":1,"Sex":1},
          "VT_STRING":{"Uid":"77","MailBox":"[{\"Id\":\"m\",\"Sender\":\"Tib\",\"Sent\":1893456000,\"Lasts\":99,\"Title\":\"16001\",\"Text\":\"16001\"}]",
            "BountiesSet":"[{\"Id\":\"b\",\"Issuer\":{\"Uid\":\"77\",\"Name\":\"Ann\",\"Job\":1,\"Sex\":1,\"Level\":7,\"Vip\":0},\"Target\":{\"Uid\":\"78\",\"Name\":\"Cay\",\"Job\":1,\"Sex\":1,\"Level\":7,\"Vip\":0},\"Price\":60,\"Began\":1893456000,\"State\":1,\"Hunters\":[]}]"},
          "records":{},"containers":{"17":{"capacity":20,"locked":0,"items":{"3":{"VT_STRING":{"Config":"200001"},"VT_INT32":{"Amount":4}}}}}}}]}
        """;
    const string OldGuilds = """
        [{"Name":"Old Oars","Members":[{"Uid":"77","Name":"Ann","Position":0}],"Titles":["","","","",""],"Buildings":{},
          "Packets":[{"Uid":"p","IsOfGuild":true,"Sender":"Ann","SenderUid":"77","Total":500,"Shares":5,"End":1893466000,"Takers":[]}]}]
        """;

    /// <param name="uid">The first roles had their names for ids.</param>
    [TestCase("77")]
    [TestCase("Ann")]
    public void AnOldFolderIsTakenOverOnceAndKeptBesideIt(string uid)
    {
        var account = OldAccount.Replace("77", uid);
        var folder = Directory.CreateTempSubdirectory("vela-old-").FullName;
        Directory.CreateDirectory(Path.Combine(folder, "guilds"));
        File.WriteAllText(Path.Combine(folder, "a1.json"), account[..200]); // its last write was cut off
        // The whole text stands only here, so what is checked below must have come from this copy.
        File.WriteAllText(Path.Combine(folder, "a1.json.before"), account);
        File.WriteAllText(Path.Combine(folder, "guilds", "guilds.json"), OldGuilds.Replace("77", uid));
        for (var start = 0; start < 2; start++)
        {
            StopServer();
            _server = new GameServer(new() { Folder = folder });
            var ann = _server.World.Person("Ann")!;
            // Single throws if something is there twice, so a second start that converted
            // everything again would be caught.
            Assert.That((ann.Level, ann.Bag.Items.Single().Int("Amount"), ann.Mails.Single().Title, ann.Guild?.Name, ann.Guild?.IsScripted), Is.EqualTo((7, 4, "16001", "Old Oars", false)));
            Assert.That((_server.World.Bounties.Of(ann).Single().Price, _server.World.PacketsFor(ann).Single().MoneyLeft), Is.EqualTo((60, 500)));
            // GetFiles does not look into subfolders, so what was moved to "old" does not count.
            Assert.That(Directory.GetFiles(folder, "*.json*"), Is.Empty);
        }
        Assert.That(File.ReadAllText(Path.Combine(folder, "old", "a1.json.before")), Is.EqualTo(account));
        // One error for two starts: the cut file is reported once and not met again.
        Assert.That(_errors, Has.Count.EqualTo(1).And.One.Contains("a1.json"));
        _errors.Clear();
        StopServer();
        Directory.Delete(folder, recursive: true);
    }
}
