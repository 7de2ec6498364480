using static Vela.RedPoint.RedPointNode;

namespace Vela.RedPoint;

public sealed partial class RedPointControl // badges that the player doesn't want to see again, until the world is left
{
    static readonly List<string> rpBlockBox = [];

    public static void ClearBlockBox() => rpBlockBox.Clear();
    public static bool InRPBlockBox(string uniqueFlag) => rpBlockBox.Contains(uniqueFlag);

    /// <summary>Dismisses a badge, if it shows anything.</summary>
    public void HideRPNode(string uniqueFlag)
    {
        if (GetRPNode(uniqueFlag) is { ShowRed: true })
            AddRPBlockBox(uniqueFlag);
    }

    public void ShowRPNode(string uniqueFlag)
    {
        if (GetRPNode(uniqueFlag) is not null)
            DelRPBlockBox(uniqueFlag);
    }

    public bool AddRPBlockBox(string uniqueFlag)
    {
        SetRPNodeState(uniqueFlag, RPState.Pause);
        if (!rpBlockBox.Contains(uniqueFlag))
            rpBlockBox.Add(uniqueFlag);
        return true;
    }

    public bool DelRPBlockBox(string uniqueFlag)
    {
        if (!rpBlockBox.Remove(uniqueFlag))
            return false;
        SetRPNodeState(uniqueFlag, RPState.Play);
        return true;
    }

    /// <summary>A new node takes up what was said of its flag before.</summary>
    public void RefreshRPBlockBox(string uniqueFlag)
    {
        if (InRPBlockBox(uniqueFlag))
            SetRPNodeState(uniqueFlag, RPState.Pause);
    }
}
