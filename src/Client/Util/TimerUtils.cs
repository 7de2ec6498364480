namespace Vela.Client;

/// <summary>Calls that end with the object that they are for.</summary>
public static class TimerUtils
{
    /// <summary>After so many game seconds; never, when the object is inactive now.</summary>
    public static void DelayedCall(float delay, Action action, Script actionTarget)
    {
        if (actionTarget.sceneObject.activeInHierarchy)
            actionTarget.StartRoutine(Call());

        IEnumerator Call()
        {
            yield return Wait.Seconds(delay);
            action();
        }
    }

    public static void AtEndOfFrame(Action action, Script actionTarget) => DelayedCall(0, action, actionTarget);
}
