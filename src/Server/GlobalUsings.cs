global using Vela.Engine;
global using Args = object?[];
global using GameScene = Vela.Client.Core.GameScene; // not the one that the client draws
