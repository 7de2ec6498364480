using System.Globalization;
using Vela.Drive;

const string usage = """
    ./drive FILE…            plays written scenarios, each with a new game; ends with 0 only when all of them held
      --headless             without drawing: faster, and no pictures
      --window               in a window, at the game's own speed
      --live                 on the computer's clock, out of sight: loads and frames take their real time
      --packages             from the base package: the rest is downloaded, on the computer's clock
      --size 1600x720
      --shots FOLDER         where "shot" puts its pictures
      --data FOLDER          goes on with the roles and preferences that an earlier run left there; with --fresh without them
      --seed NUMBER          chances fall otherwise
      --from 2026-12-31T23:50    begins on that day, at that time; for --soak, too
    ./drive --soak MINUTES SEED            plays at random for so many minutes of the game, until something goes wrong; with --all it lists what does and goes on,
                                           with --drawn it looks at the world, too, and with --level 30 its roles begin there
    ./drive --layout NAME FILE             draws a layout of the content into a picture
    ./drive --robots NUMBER [HOST:PORT]    so many logins, one each half a second, at a list server or a sample server of their own: how long they took, who failed
    ./drive --watch [HOST:PORT] [ACCOUNT]    logs in, asks for the password and prints what the server shows
    """;

if (args is ["--watch", .. var server])
    return Watch.Run(server);
if (args is [Beside.Option, var settings, var pictures])
    return Beside.Run(settings, pictures);
if (args is ["--robots", var number, .. var listServer] && listServer.Length < 2)
    return Robots.Run(int.Parse(number), listServer.FirstOrDefault(), Console.Out) ? 0 : 1;
var start = args.SkipWhile(static arg => arg != "--from").ElementAtOrDefault(1) is { } time ? DateTime.Parse(time, CultureInfo.InvariantCulture) : HostSettings.UsualStart;
if (args is ["--soak", var minutes, var seed, ..])
{
    using var played = new GameHost(new() { Start = start, Seed = int.Parse(seed), Fresh = true, Drawn = args.Contains("--drawn"), Folder = args is [.., "--data", var own] ? own : Path.Combine(".run", "drive", $"soak-{seed}") });
    var level = args.SkipWhile(static arg => arg != "--level").ElementAtOrDefault(1) is { } grown ? int.Parse(grown) : 0;
    return new Soak(played, Console.Out, int.Parse(seed), args.Contains("--all"), level).Run(float.Parse(minutes)) ? 0 : 1;
}
var options = new Queue<string>(args);
string? shots = null, folder = null;
string[]? steps = null;
var files = new List<string>();
var (headless, window, live, packages, fresh, size, chances) = (false, false, false, false, false, "1280x720", 1);
while (options.TryDequeue(out var option))
    switch (option)
    {
        case "--headless": headless = true; break;
        case "--window": window = true; break;
        case "--live": live = true; break;
        case "--packages": packages = live = true; break;
        case "--fresh": fresh = true; break;
        case "--size": size = options.Dequeue(); break;
        case "--shots": shots = options.Dequeue(); break;
        case "--layout" when options.Count > 1:
            files.Add(options.Dequeue());
            steps = [$"layout {files[0]}", "wait idle 1", $"shot \"{Path.GetFullPath(options.Dequeue())}\""];
            break;
        case "--seed": chances = int.Parse(options.Dequeue()); break;
        case "--from": options.Dequeue(); break;
        case "--data": folder = options.Dequeue(); break;
        case [not '-', ..]: files.Add(option); break;
        default: files.Clear(); options.Clear(); break;
    }
if (files.Count == 0 || size.Split('x') is not [var width, var height])
{
    Console.Error.WriteLine(usage);
    return 2;
}
if (steps is null && files.Find(static file => !File.Exists(file)) is { } missing)
{
    Console.Error.WriteLine($"There is no scenario {missing}");
    return 2;
}
if (files.Count > 1)
    FirstState.Keep();
return files.TrueForAll(Play) ? 0 : 1;

bool Play(string file)
{
    using var game = new GameHost(new()
    {
        Start = start, Drawn = !headless, Window = window, Live = live, Packages = packages, Fresh = fresh || folder is null, Width = int.Parse(width), Height = int.Parse(height), Seed = chances,
        Folder = folder ?? Path.Combine(".run", "drive", Path.GetFileNameWithoutExtension(file)),
    });
    return new Scenario(game, Console.Out, shots).Play(steps ?? File.ReadLines(file));
}
