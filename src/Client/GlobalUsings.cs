global using Vela.Client;
global using Vela.Client.Core;
global using Vela.Engine;
global using static Vela.Client.MessageDefine;
global using static Vela.Client.TextManager;
global using Args = object?[];
global using HttpClient = Vela.Client.Core.Net.HttpClient; // not the library's
