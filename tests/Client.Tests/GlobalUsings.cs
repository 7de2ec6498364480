global using Vela.Client;
global using Vela.Client.Core;
global using Vela.Client.Tests.Login;
global using Vela.Engine;
global using Vela.Server;
global using Args = object?[];
global using HttpClient = Vela.Client.Core.Net.HttpClient; // not the library's
