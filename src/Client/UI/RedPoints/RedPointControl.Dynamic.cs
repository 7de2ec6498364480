/*
 * Adds, lights and removes badge nodes while the tree stands, beside those from its configuration.
 * A node is found by its flag, may hang under a parent, and is tied to a function; until it is
 * valid, the tree's frame step skips it. SetDynamicRPNode does nothing for an unknown flag, so
 * adding comes first.
 */
using static Vela.Client.CRoleObject;

namespace Vela.RedPoint;

public sealed partial class RedPointControl // badges that come and go with what they stand for, such as the rows of a list
{
    /// <summary>Whoever adds a badge also lights it, with <see cref="SetDynamicRPNode"/>. Nothing happens before the tree is there.</summary>
    public void AddDynamicRPNode(string uniqueFlag, AFMFunction function, SceneObject? badge, string? parent) =>
        AddDynamicRPNode(uniqueFlag, function, badge, GetRPNode(parent));

    /// <inheritdoc cref="AddDynamicRPNode(string, AFMFunction, SceneObject, string)"/>
    public void AddDynamicRPNode(string uniqueFlag, AFMFunction function, SceneObject? badge, RedPointNode? parent = null)
    {
        if (string.IsNullOrEmpty(uniqueFlag) || rpInsMap is null || rpNodeMap is null)
            return;
        if (GetRPNode(uniqueFlag) is not { } node)
        {
            node = new();
            node.Init(uniqueFlag);
            rpNodeMap.Add(uniqueFlag, node);
        }
        AddRpNodeFuncMap(node, function);
        // ValidForFunc answers a function's opening; one that is open already has to be looked up
        // here.
        node.bValid |= _functions?.CheckFuncOpen((int)function) == true;
        parent?.AddChild(node);
        parent?.Evaluate();
        if (badge == null)
            rpInsMap.Remove(uniqueFlag);
        else
            rpInsMap[uniqueFlag] = [badge];
        RefreshRPBlockBox(uniqueFlag);
    }

    public void DelDynamicRPNode(string uniqueFlag, AFMFunction function, string? parent) => DelDynamicRPNode(uniqueFlag, function, GetRPNode(parent));

    /// <summary>
    /// Give the function used when adding: otherwise the flag stays listed under that one, whose
    /// opening would validate a later node of the same flag.
    /// </summary>
    public void DelDynamicRPNode(string uniqueFlag, AFMFunction function, RedPointNode? parent = null)
    {
        if (string.IsNullOrEmpty(uniqueFlag) || rpInsMap is null || rpNodeMap is null)
            return;
        if (GetRPNode(uniqueFlag) is { } node)
        {
            node.UnInit();
            rpNodeMap.Remove(uniqueFlag);
            DelRpNodeFuncMap(node, function);
            parent?.DelChild(node);
        }
        // Comes after DelChild, so that the removed node no longer counts.
        parent?.Evaluate();
        rpInsMap.Remove(uniqueFlag);
    }

    public void SetDynamicRPNode(string uniqueFlag, bool red)
    {
        if (GetRPNode(uniqueFlag) is { } node)
            node.ShowRed = red;
    }
}
