/*
 * Tests the statue of the highest player, which takes flowers, bombs and words, and the voice
 * messages that players send each other. Both tests wrap a request and its answer in a local
 * function that clears old messages, sends, runs the server and reads what came. A refusal is seen
 * by the answer that stays away. The statue is made anew only from time to time, so a change of
 * level or name needs a long Run before it shows.
 */
using static Vela.Client.MessageDefine;

namespace Vela.Server.Tests;

public partial class GameTests // statues of the best, and recordings
{
    [Test]
    public void AStatueTakesSomeGiftsADayFromThoseWhoStandThere()
    {
        const float untilItIsMadeAnew = 31, rest = 30;
        var ann = Play("Ann");
        Run(untilItIsMadeAnew);
        void Console(string line) => _server.World.Console.Run(line, Find("Ann"));
        IGameSceneObject Statue() => ann.Others.Single(static o => o.Text("Script") == "WorshipNpc");
        Assert.That(Statue().Text("Name"), Is.Not.EqualTo("Ann"), "she has just come");
        Console("level 60");
        Run(untilItIsMadeAnew);
        var statue = Statue();
        // Level 60 puts Ann on top, but only a statue made after that bears her name, so it is
        // looked up again after the wait.
        Assert.That((statue.Text("Name"), statue.Int("RankValue")), Is.EqualTo(("Ann", 1)));

        bool Brings(C2S_WORSHIP_KING_SUB_MSG what, params Args more)
        {
            ann.TakeCustoms();
            ann.Send(CustomHeader.CLIENT_CUSTOMMSG_WORSHIP_THE_KING, [(int)what, statue.GetObjId(), .. more]);
            Run();
            // The server answers a request that it grants with the same kind. Other messages may
            // come as well, so the kind is compared and not just whether something came.
            return ann.TakeCustoms().Any(answer => answer is [(int)CallbackDefine.SERVER_CUSTOMMSG_WORSHIP_THE_KING, int kind, ..] && kind == (int)what);
        }
        bool Writes(string words) => Brings(C2S_WORSHIP_KING_SUB_MSG.C2S_WORSHIP_KING_WORSHIP, new WideStr(words));
        Assert.That(Brings(C2S_WORSHIP_KING_SUB_MSG.C2S_WORSHIP_KING_FLOWER), Is.False, "too far away");
        Console("goto -16 -34");
        Run();
        Assert.That(Writes(new string('a', 31)), Is.False, "too long");
        Assert.That((Writes("Me!"), Writes("Me again!")), Is.EqualTo((true, false)), "words rest, too");
        for (var i = 0; i < 5; i++)
        {
            // The left request runs first and is granted, the right one follows at once and is
            // refused. Refused ones do not count: ten are sent in this loop, and FlowerTimes ends
            // at 5.
            Assert.That((Brings(C2S_WORSHIP_KING_SUB_MSG.C2S_WORSHIP_KING_FLOWER), Brings(C2S_WORSHIP_KING_SUB_MSG.C2S_WORSHIP_KING_FLOWER)), Is.EqualTo((true, false)), $"flower {i + 1} and one at once");
            Run(rest);
        }
        // The last flower has rested long enough, so it is the daily number that refuses this one.
        // Bombs are counted apart and still go through.
        Assert.That((Brings(C2S_WORSHIP_KING_SUB_MSG.C2S_WORSHIP_KING_FLOWER), Brings(C2S_WORSHIP_KING_SUB_MSG.C2S_WORSHIP_KING_BOMB)), Is.EqualTo((false, true)), "five flowers a day");
        Assert.That((ann.Me.Int("FlowerTimes"), ann.Me.Int("BombTimes")), Is.EqualTo((5, 1)));

        StopServer();
        StartServer();
        ann = Play("Ann");
        string[] Words()
        {
            Run();
            ann.TakeCustoms();
            // The statue is looked up anew here, as the one found earlier belongs to the server
            // before the restart. The local functions share the variable ann, so they use the
            // client that has just joined.
            ann.Send(CustomHeader.CLIENT_CUSTOMMSG_WORSHIP_THE_KING, (int)C2S_WORSHIP_KING_SUB_MSG.C2S_WORSHIP_KING_GET_WORSHIP_WORD, Statue().GetObjId());
            Run();
            return [.. ann.TakeCustoms().Select(static answer => string.Join(' ', answer))];
        }
        Assert.That(Words(), Has.Some.Contains("Ann 0 Me!"), "the words are still there");
        Console("level 90"); // others have grown, too
        Rename(ann, "Ann", "Wilma");
        Run(untilItIsMadeAnew);
        Assert.That(Statue().Text("Name"), Is.EqualTo("Wilma"));
        Assert.That(Words(), Has.Some.Contains("Wilma 0 Me!"), "and under another name");
    }

    [Test]
    public void RecordingsReachOthersFromTheGamesOwnPlaceOnly()
    {
        var (ann, bob) = (Play("Ann"), Play("Bob"));
        _server.World.Uploads.Host = "http://127.0.0.1:1";
        var address = _server.World.Uploads.Keep([1, 2, 3], "ann");
        // Within this test the name hides the warehouse helper Heard. The result is empty when Bob
        // got no speech at all.
        string Heard(string place, int seconds)
        {
            bob.TakeCustoms();
            ann.Send(CustomHeader.CLIENT_CUSTOMMSG_CHAT, (int)ChatType.Private, (int)ChatContentType.Voice, place, seconds, new WideStr("(aloud)"), new WideStr("Bob"));
            Run();
            return string.Join(' ', bob.TakeCustoms().Where(static line => line is [(int)CallbackDefine.SERVER_CUSTOMMSG_SPEECH, ..]).Select(static line => string.Join(' ', line.Skip(2).Take(5))));
        }
        Assert.That(Heard("http://elsewhere.test/files/1", 4), Is.Empty);
        // Each refused message differs from the granted one below in a single argument, first the
        // place and here the length, so it is clear which of them was the reason.
        Assert.That(Heard(address, 400), Is.Empty);
        Assert.That(Heard(address, 4), Is.EqualTo($"1 {address} 4 (aloud) Ann"));
    }
}
