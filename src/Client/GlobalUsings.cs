global using Vela.Engine;
global using Args = object?[];
global using HttpClient = Vela.Client.Core.Net.HttpClient; // not the library's
