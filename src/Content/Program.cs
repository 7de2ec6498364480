using System.IO.Compression;
using Vela.Content;
using Vela.Engine;

// content [FOLDER [TARGET]] [--package FILE]: makes what the game mounts of the content folder; without changes it does
// nothing. With --package all of it also goes into one package, as games are handed out.
var package = args is [.., "--package", var file] ? file : null;
var folders = package is null ? args : args[..^2];
var source = Path.GetFullPath(folders.ElementAtOrDefault(0) ?? "content");
var target = Path.GetFullPath(folders.ElementAtOrDefault(1) ?? ".cache/content");
var cache = Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "vela", "content-cache");
Classes.Register(typeof(Vela.Client.AssetManager).Assembly);
Classes.Register(typeof(Vela.Server.GameServer).Assembly);

var builder = new Builder(source, target, cache);
var good = builder.Run();
foreach (var error in builder.Errors)
    Console.Error.WriteLine(error);
if (!good)
    return 1;
if (package is not null)
{
    File.Delete(package);
    // Stored as they are, so that the game reads each where it lies.
    ZipFile.CreateFromDirectory(Path.Combine(target, "assets"), package, CompressionLevel.NoCompression, includeBaseDirectory: true);
}
return 0;
