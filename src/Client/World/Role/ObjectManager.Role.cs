namespace Vela.Client;

public static partial class ObjectManager
{
    /// <summary>The camera waits for the next one, and nobody is picked any more.</summary>
    static partial void ForgetRole()
    {
        CustomSelection.Clear();
        if (Instance.Get<FirstPersonCameraControl>() is { } view)
            view.target = null;
    }
}
