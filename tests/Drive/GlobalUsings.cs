global using Vela.Engine;
global using Args = object?[];
