using System.Reflection;
using Vela.Bench;
using Vela.Engine;

// ./bench runs all benches, ./bench NAME … only those.
var report = new Report();
var found = false;
foreach (var type in Assembly.GetExecutingAssembly().GetTypes().OrderBy(static t => t.Name))
{
    if (type.GetCustomAttribute<BenchAttribute>() is not { } bench || args.Length > 0 && !args.Contains(bench.Name))
        continue;
    found = true;
    report.Start(bench);
    ((IBench)Activator.CreateInstance(type)!).Run(report);
    SceneObject.DestroyScene();
    GameWindow.Close();
}
if (!found)
    Console.Error.WriteLine($"There is no bench called {string.Join(" or ", args)}.");
return found && report.AllHeld ? 0 : 1;
