global using Vela.Client;
global using Vela.Engine;
global using Args = object?[];
