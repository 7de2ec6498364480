using Vela.Content;
using Vela.Engine;

// content [FOLDER [TARGET]]: makes what the game mounts of the content folder. Without changes it does nothing.
var source = Path.GetFullPath(args.Length > 0 ? args[0] : "content");
var target = Path.GetFullPath(args.Length > 1 ? args[1] : ".cache/content");
var cache = Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "vela", "content-cache");
Classes.Register(typeof(Vela.Client.AssetManager).Assembly);

var builder = new Builder(source, target, cache);
var good = builder.Run();
foreach (var error in builder.Errors)
    Console.Error.WriteLine(error);
return good ? 0 : 1;
