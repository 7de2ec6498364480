namespace Vela.Client;

public sealed partial class DynamicUnit // what is seen of its steps
{
    /// <summary>Farther than this it was put somewhere, and doesn't glide there.</summary>
    const float FarthestStep = 2;

    Vector3 _placeBefore;
    Quaternion _turnBefore;

    /// <summary>A frame: it is seen between its last two steps, so it moves evenly at any frame rate.</summary>
    public void ShowBetweenSteps()
    {
        if (isStatic || !visible || ins.Alive()?.transform is not { } root)
            return;
        var isStep = Vector3.DistanceSquared(_placeBefore, position) < FarthestStep * FarthestStep;
        root.position = isStep ? Vector3.Lerp(_placeBefore, position, Clock.FixedShare) : position;
        root.rotation = isStep ? Quaternion.Slerp(_turnBefore, rotation, Clock.FixedShare) : rotation;
    }
}

public sealed partial class GameScene
{
    public void ShowBetweenSteps()
    {
        foreach (var unit in dynamicUnits)
            unit.ShowBetweenSteps();
    }
}
