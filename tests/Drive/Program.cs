/*
 * Chooses by the command line what to drive: one of three modes that end at once, a soak, or a
 * list of scenarios. The options are taken from a queue one by one, and the first problem found
 * ends the reading, so nothing is played on a faulty line. Then the data folder is claimed, and
 * either the soak or each scenario gets a GameHost of its own. The exit code is 0 for success, 1
 * for a failed run and 2 for a line that was refused.
 */
using System.Globalization;
using Vela.Drive;
using Vela.Server;

if (args is [Beside.Option, var settings, var pictures])
    return Beside.Run(settings, pictures);
if (args is ["--watch", .. var server])
    return Watch.Run(server);
// With two or more words after the number this doesn't match, and the loop below refuses --robots
// as an unknown option.
if (args is ["--robots", var number, .. var listServer] && listServer.Length < 2)
    return int.TryParse(number, out var robots) ? Robots.Run(robots, listServer.FirstOrDefault(), Console.Out) ? 0 : 1 : Refuse($"--robots takes a number, not {number}");
var options = new Queue<string>(args);
string? shots = null, folder = null, problem = null;
string[]? steps = null;
var files = new List<string>();
var (headless, window, live, packages, fresh, all, drawn) = (false, false, false, false, false, false, false);
var ways = ServerWays.Usual;
var (start, size, seed, level) = (HostSettings.UsualStart, (Width: 1280, Height: 720), 1, 0);
float soak = 0;
while (problem is null && options.TryDequeue(out var option))
    switch (option)
    {
        case "--headless": headless = true; break;
        case "--window": window = true; break;
        case "--live": live = true; break;
        case "--packages": packages = live = true; break;
        case "--fresh": fresh = true; break;
        case "--all": all = true; break;
        case "--drawn": drawn = true; break;
        // The name without its two dashes is the enum's member, and the ways add up: --late
        // --twice sets both.
        case "--late" or "--early" or "--twice" or "--anew": ways |= Enum.Parse<ServerWays>(option[2..], ignoreCase: true); break;
        case "--size": Take(option, "WIDTHxHEIGHT", static word => word.Split('x') is [var w, var h] ? (int.Parse(w), int.Parse(h)) : throw new FormatException(), out size); break;
        case "--shots": Take(option, "FOLDER", static word => word, out shots); break;
        case "--data": Take(option, "FOLDER", static word => word, out folder); break;
        case "--seed": Take(option, "NUMBER", static word => int.Parse(word), out seed); break;
        case "--level": Take(option, "NUMBER", static word => int.Parse(word), out level); break;
        case "--from": Take(option, "DAY, as 2026-12-31T23:50", static word => DateTime.Parse(word, CultureInfo.InvariantCulture), out start); break;
        case "--soak":
            Take(option, "MINUTES SEED", static word => float.Parse(word, CultureInfo.InvariantCulture), out soak);
            Take(option, "MINUTES SEED", static word => int.Parse(word), out seed);
            break;
        // The three steps stand in for a scenario file. The name still goes into the files, so
        // that the check for an empty list passes and Play can name a folder after it.
        case "--layout":
            Take(option, "NAME FILE", static word => word, out string name);
            Take(option, "NAME FILE", static word => Path.GetFullPath(word), out string picture);
            files.Add(name);
            steps = [$"layout {name}", "wait idle 1", $"shot \"{picture}\""];
            break;
        case [not '-', ..]: files.Add(option); break;
        default: problem = $"there is no option {option}"; break;
    }
if (problem is null && soak > 0 && (files.Count > 0 || shots is not null || headless || window || live || packages))
    problem = "--soak goes with --all, --drawn, --late, --early, --twice, --anew, --level, --from and --data only";
else if (problem is null && soak == 0)
    problem = files.Count == 0 ? "it needs a scenario" : steps is null && files.Find(static file => !File.Exists(file)) is { } missing ? $"there is no scenario {missing}" : null;
if (problem is not null)
    return Refuse(problem);
AppPaths.Data = Path.Combine(".run", "drive");
AppPaths.ClaimData(); // the same may be played twice at once
// Read back only after the claim, so that the folders below lie in the claimed place.
var runs = AppPaths.Data;
if (soak > 0)
{
    using var played = new GameHost(new() { Start = start, Seed = seed, Fresh = true, Drawn = drawn, Ways = ways, Folder = folder ?? Path.Combine(runs, $"soak-{seed}") });
    return new Soak(played, Console.Out, seed, all, level).Run(soak) ? 0 : 1;
}
if (files.Count > 1)
    FirstState.Keep();
// Stops at the first scenario that fails; those after it are not played.
return files.TrueForAll(Play) ? 0 : 1;

static int Refuse(string why)
{
    Console.Error.WriteLine($"{char.ToUpperInvariant(why[0])}{why[1..]}. See ./drive --help");
    return 2;
}

// Takes the option's next word and reads it. A word that begins with two dashes stays in the
// queue, but -5 is taken as a value. On failure the result is the type's default, and the problem
// that is set ends the loop.
void Take<T>(string option, string form, Func<string, T> read, out T taken)
{
    taken = default!;
    try
    {
        if (options.TryPeek(out var word) && !word.StartsWith("--"))
            taken = read(options.Dequeue());
        else
            problem = $"it is written {option} {form}";
    }
    catch (Exception e) when (e is FormatException or OverflowException)
    {
        problem = $"it is written {option} {form}";
    }
}

bool Play(string file)
{
    using var game = new GameHost(new()
    {
        Start = start, Drawn = !headless, Window = window, Live = live, Packages = packages, Fresh = fresh || folder is null, Width = size.Width, Height = size.Height, Seed = seed, Ways = ways,
        Folder = folder ?? Path.Combine(runs, Path.GetFileNameWithoutExtension(file)),
    });
    return new Scenario(game, Console.Out, shots).Play(steps ?? File.ReadLines(file));
}
