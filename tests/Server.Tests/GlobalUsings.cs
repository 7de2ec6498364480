global using Vela.Client;
global using Vela.Client.Core;
global using Vela.Engine;
global using Args = object?[];
