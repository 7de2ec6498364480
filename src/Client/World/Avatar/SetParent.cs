namespace Vela.Client;

/// <summary>Takes things to where somebody needs them, and puts them back: a hammer from the anvil into a hand. Clips can call both.</summary>
public sealed class SetParent : Script
{
    readonly Dictionary<SceneObject, Transform?> oldChildParents = [];
    Vector3 oldParentEulerAngle;
    bool bSet;

    [Authored] public SceneObject?[] childObjs { get; set; } = [];
    /// <summary>Where they go; without one to the object itself.</summary>
    [Authored] public Transform? root { get; set; }

    Transform Holder => root.Alive() ?? transform;

    /// <summary>They stay where they are in the world, and from now on go with their holder.</summary>
    [Operation]
    public void Set()
    {
        if (bSet)
            return; // what they had before would be forgotten
        bSet = true;
        oldParentEulerAngle = Holder.localEulerAngles;
        foreach (var moved in childObjs)
            if (moved != null)
            {
                oldChildParents[moved] = moved.transform.parent;
                moved.transform.SetParent(Holder);
            }
    }

    [Operation]
    public void Reset()
    {
        if (!bSet)
            return;
        bSet = false;
        Holder.localEulerAngles = oldParentEulerAngle;
        foreach (var (moved, parent) in oldChildParents)
            if (moved != null)
                moved.transform.SetParent(parent.Alive());
        oldChildParents.Clear();
    }
}
