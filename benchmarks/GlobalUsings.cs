global using Args = object?[];
