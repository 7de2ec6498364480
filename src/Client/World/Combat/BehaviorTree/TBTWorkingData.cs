namespace Vela.BehaviorTree;

/// <summary>Data that is handed through a tree. Who takes it out knows its class.</summary>
public class TAny
{
    public T As<T>() where T : TAny => (T)this;
}

/// <summary>
/// What a tree remembers between two ticks: trees themselves have no state, so that one can serve several owners, each with
/// data of its own.
/// </summary>
public class TBTWorkingData : TAny
{
    /// <summary>By the key of the action that it belongs to.</summary>
    public Dictionary<int, BTActionContext> context { get; } = [];
}

/// <summary>What one action remembers.</summary>
public class BTActionContext;
