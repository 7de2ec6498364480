namespace Vela.BehaviorTree;

/// <summary>What trees are made of: actions, and the conditions for them.</summary>
public abstract class BTTreeNode
{
    /// <summary>As many as one likes.</summary>
    protected const int defaultChildCount = -1;

    readonly List<BTTreeNode> _children;
    readonly int _maxChildCount;

    protected BTTreeNode(int maxChildCount = defaultChildCount)
    {
        _maxChildCount = maxChildCount;
        _children = maxChildCount >= 0 ? new(maxChildCount) : [];
    }

    /// <summary>Answers the node itself, so that calls chain. A child too many is left out.</summary>
    public BTTreeNode AddChild(BTTreeNode node)
    {
        if (_maxChildCount >= 0 && _children.Count >= _maxChildCount)
            LogHelper.Warning("**BT** exceeding child count");
        else
            _children.Add(node);
        return this;
    }

    public int GetChildCount() => _children.Count;
    public bool IsIndexValid(int index) => index >= 0 && index < _children.Count;
    public T? GetChild<T>(int index) where T : BTTreeNode => IsIndexValid(index) ? (T)_children[index] : null;
}
