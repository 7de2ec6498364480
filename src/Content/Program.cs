using System.IO.Compression;
using Vela.Content;
using Vela.Engine;

// content [FOLDER [TARGET]] [--package FILE | --packages FOLDER]: makes what the game mounts of the content folder; without changes
// it does nothing. With --package all of it also goes into one package, as games are handed out; with --packages into several, for those
// who download the game while they play (see Packages). The patch among them holds what the folder "patch" beside the content changes.
var (package, packages) = (args is [.., "--package", var file] ? file : null, args is [.., "--packages", var folder] ? folder : null);
var folders = package is null && packages is null ? args : args[..^2];
var source = Path.GetFullPath(folders.ElementAtOrDefault(0) ?? "content");
var target = Path.GetFullPath(folders.ElementAtOrDefault(1) ?? ".cache/content");
var cache = Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "vela", "content-cache");
Classes.Register(typeof(Vela.Client.AssetManager).Assembly);
Classes.Register(typeof(Vela.Server.GameServer).Assembly);

if (Run(new(source, target, cache)) is not { } content)
    return 1;
if (package is not null)
{
    File.Delete(package);
    // Stored as they are, so that the game reads each where it lies.
    ZipFile.CreateFromDirectory(Path.Combine(target, "assets"), package, CompressionLevel.NoCompression, includeBaseDirectory: true);
}
if (packages is not null)
{
    var patchedTarget = target + "-patched";
    if (Run(new(source, patchedTarget, cache, Path.Combine(Path.GetDirectoryName(source)!, "patch"))) is not { } patched)
        return 1;
    Packages.Write(packages, (target, content.Products), (patchedTarget, patched.Products));
    Directory.Delete(patchedTarget, recursive: true); // as large as the content, and soon made again out of the cache
}
return 0;

static Builder? Run(Builder builder)
{
    // Tables, which are made anew after each change of the game's code, are done before that.
    using var patience = new Timer(static _ => Console.Error.WriteLine("Making what is new of the pictures, models, sounds and places: all of them take a minute or two"), null, 5000, Timeout.Infinite);
    var good = builder.Run();
    foreach (var error in builder.Errors)
        Console.Error.WriteLine(error);
    return good ? builder : null;
}
