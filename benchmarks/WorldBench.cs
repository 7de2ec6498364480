/*
 * Plays one long session on a game host with a temporary folder and reports the heaviest frame of
 * each stretch: start, login, first opening of pages, a full guild, and travel between two scenes.
 * All stretches go through Play, which clears the peak, runs the steps as a Scenario and compares
 * the new peak with a target. The stretches build on each other: the pages need the player who
 * logged in, the guild pages need the guild made before them, and each journey begins where the
 * last one ended.
 */
using Vela.Client;
using Vela.Drive;
using Vela.Engine;

namespace Vela.Bench;

[Bench("world", "the frame with the most work at each moment that a player could feel, from the start into the next scene")]
sealed class WorldBench : IBench
{
    /// <summary>Each opens for the first time, with new pictures and letters.</summary>
    static readonly (string Name, string Panel)[] Pages =
    [
        ("bag", "RoleInfoPanel"), ("character", "CharacterMainPanel"), ("map", "MapPanel"), ("shop", "ShopPanel"), ("mail", "FriendPanel 1"), ("friends", "FriendPanel"),
        ("guilds", "UnionListPanel"), ("camps", "CampPanel"), ("elements", "ElementSkillPanel"), ("jades", "JadeBranchiatePanel"), ("weddings", "MarriedPropagandaPanel"),
        ("beasts", "BeastPanel"), ("spirits", "MuhonPatternPanel"), ("events", "EventEntrancePanel"), ("strength", "StrongerPanel"),
    ];

    /// <summary>In the order of their tabs.</summary>
    static readonly string[] GuildPages = ["guild", "members", "activities", "welfare", "leading"];

    public void Run(Report report)
    {
        var folder = Directory.CreateTempSubdirectory("vela-bench-").FullName;
        using (var game = new GameHost(new() { Live = true, Drawn = true, Folder = folder }))
        {
            game.NameSteps();

            // A target of 0 marks mere preparation: the steps are played and a failure still
            // throws, but nothing is reported.
            void Play(string what, double target, params string[] steps)
            {
                // Cleared here so that the peak belongs to this stretch and not to an earlier one.
                game.MostWork = 0;
                // Gathers what the scenario says, which becomes the message of the exception if a
                // step fails.
                var told = new StringWriter();
                if (!new Scenario(game, told, shots: null).Play(steps))
                    throw new InvalidOperationException(told.ToString());
                if (target > 0)
                    report.Time(what, game.MostWork, target);
                // Details appear just when the target is missed: a peak of 60 against a target of
                // 50 also prints the heaviest steps.
                if (target > 0 && game.MostWork > target)
                    Console.WriteLine($"    {string.Join(", ", game.HeaviestSteps.Select(static step => $"{step.Name} {step.Time:0.0}"))}; {game.Compiled.Time:0.0} of it to compile, {game.Cleared:0.0} to clear memory");
            }

            Play("start, before the first picture", 300, "wait idle 0.1");
            Play("start, until a player can log in", 50, "wait idle 8");
            Play("into the world, behind the loading screen", 50, "login Ann pw");
            Play("into the world, afterwards", 16, "wait panel PlayerMainPanel", "wait idle 3");
            Play("", 0, "server level 60", "server task 0", "server introduced 99", "server camp 1", "wait idle 12", "call UIManager.HideAllTop");
            foreach (var (name, panel) in Pages)
            {
                // Stands before Play, which clears the peak, so this work itself is not counted in
                // the page's figure.
                Texture.PackUnseen(all: true); // as after some minutes without windows
                Play($"first opening: {name}", 30, $"open {panel}", "wait idle 1.5", "call UIManager.HideAllTop");
            }
            Play("", 0, "server guild Slow Lanterns", "wait idle 1");
            var guild = game.Server.World.Guilds.Find("Slow Lanterns")!;
            // The count grows with each guest, so names and levels differ: a guest who joins 7
            // members is Guest 7 at level 7.
            while (!guild.IsFull)
                guild.Members.Add(new() { Name = $"Guest {guild.Members.Count}", Level = guild.Members.Count, Job = 1, Sex = 1 });
            guild.Find("Ann")!.Position = GuildPosition.VICE_MASTER;
            // Index gives each page its place in the array, which is used as the tab number:
            // "leading" opens with "open UnionPanel 4".
            foreach (var (tab, page) in GuildPages.Index())
                Play($"a guild with {guild.Members.Count} members: {page}", 16, $"open UnionPanel {tab}", "wait idle 1.5", "call UIManager.HideAllTop");
            Travel("village to tarn", 12, GameQuality.MIDDLE);
            Travel("tarn to village", 11, GameQuality.SUPER_LOW);
            // The same way as the first journey at another quality, so those two can be compared.
            // The journey back in between is needed to start from the village again.
            Travel("at the lowest quality, village to tarn", 12, GameQuality.SUPER_LOW);

            // The quality is set before the change of scene and stays for what follows. Missing
            // things are counted as soon as the loading panel has gone, before the idle seconds
            // could let them arrive.
            void Travel(string way, int scene, GameQuality quality)
            {
                SystemSetting.ImageQuality = quality;
                Play($"{way}, behind the loading screen", 30, $"server scene {scene}", $"scene {scene} 60", "wait gone LoadingPanel");
                report.Count($"{way}, things near by that are missing then", GameSceneManager.scene!.MissingNearby, 0);
                Play($"{way}, afterwards", 16, "wait idle 3");
            }
        }
        // Waits until the host is disposed, as it works in this folder.
        Directory.Delete(folder, recursive: true);
    }
}
