using Vela.Client;
using Vela.Desktop;
using Vela.Engine;
using Vela.GameResource;

// The game in its window. With --packages it begins with a part of its content, and downloads the rest.
Log.Received += static (text, _, kind) =>
{
    if (kind is LogMessageKind.Error or LogMessageKind.Assert or LogMessageKind.Exception)
        Console.Error.WriteLine(text);
};
const int SlowLine = 400_000; // bytes a second: else all would be there before anybody saw it come
var packages = Path.Combine(Path.GetDirectoryName(AppPaths.Content)!, "packages");
var downloads = args.Contains("--packages");
if (downloads)
{
    AppPaths.Data = Path.Combine(Path.GetDirectoryName(AppPaths.Data)!, "packages");
    AppPaths.Content = Path.Combine(packages, "bundle.pkg");
}
var roles = Path.Combine(AppPaths.Data, "server"); // of all games on this machine: only one of them has the server
AppPaths.ClaimData();
if (NativeLibraries.Missing() is { Length: > 0 } missing) // first: drivers may need the same
    return Refuse(missing);
if (Font.Lacks is { } font)
    Console.Error.WriteLine(font);
FirstScene.Prepare();
if (!GameWindow.Open("Vela", 1280, 720, hidden: false, out var problem, asLeft: true))
    return Refuse(problem);
Emblem.Show();
SecretStore.UseSystem();
SampleServer.Start(roles, packages, downloads ? SlowLine : 0);
var launch = FirstScene.Create();
if (downloads)
    launch.platformConfig = "web";
if (args.Contains("--tools"))
    DeveloperTools.Open();
GameWindow.Run();
if (GameWindow.IsRestarting)
    Restart.Begin(args);
return 0;

static int Refuse(string why)
{
    Console.Error.WriteLine(why);
    GameWindow.ShowProblem("Vela can't start", why);
    return 1;
}
