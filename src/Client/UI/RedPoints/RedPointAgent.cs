namespace Vela.RedPoint;

/// <summary>Makes an object of a panel the badge of the node with its flag, which then switches it on and off.</summary>
public sealed class RedPointAgent : Script
{
    [Authored] public PanelKind panelKind { get; set; }
    [Authored] public RedPointKind rpKind { get; set; }
    [Authored] public int index { get; set; }
    [Authored] public CRoleObject.AFMFunction funcKind { get; set; }
    [Authored] public string uniqueFlag { get; set; } = "";
    [Authored] public string[] children { get; set; } = [];

    public void Force(bool red)
    {
        if (Instance.Get<RedPointControl>()!.GetRPNode(uniqueFlag) is { } node)
            node.ShowRed = red;
    }
}
