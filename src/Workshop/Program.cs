/*
 * Checks the arguments and the recipe before a window is opened, then builds the workbench and
 * either runs the window or lets `Tour` drive it. It ends with 2 for a wrong number or a missing
 * recipe, 1 if the window can't open, and otherwise 0.
 */
using Vela.Content.Kinds;
using Vela.Engine;
using Vela.Workshop;

// scene ID [--shots FOLDER]: a window in which the scene of this number is shaped by hand.
if (args.Length == 0 || !int.TryParse(args[0], out var id))
{
    Console.Error.WriteLine("./scene ID        shapes a scene by hand: ./scene 11 is the village");
    return 2;
}
if (SceneHandWork.FindRecipe("content", id) is not { } recipe)
{
    Console.Error.WriteLine($"No recipe in content/*/scenes makes a scene {id}.");
    return 2;
}
Log.Received += static (text, _, kind) =>
{
    if (kind is LogMessageKind.Error or LogMessageKind.Assert or LogMessageKind.Exception)
        Console.Error.WriteLine(text);
};
AppPaths.Data = Path.GetFullPath(".run/scene");
// Matches exactly three arguments. With any other count `shots` is null and the window is shown.
var shots = args is [_, "--shots", var folder] ? folder : null;
if (!GameWindow.Open($"Vela: {Path.GetFileNameWithoutExtension(recipe)}", 1280, 720, hidden: shots is not null, out var problem))
{
    Console.Error.WriteLine(problem);
    return 1;
}
var bench = Workbench.Open(id);
if (shots is null)
    GameWindow.Run();
else
    Tour.Take(bench, shots);
return 0;
