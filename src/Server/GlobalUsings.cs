global using Vela.Client;
global using Vela.Client.Core;
global using Vela.Engine;
global using Vela.Server.Protocol;
global using static Vela.Client.MessageDefine;
global using Args = object?[];
global using GameScene = Vela.Client.Core.GameScene; // not the one that the client draws
