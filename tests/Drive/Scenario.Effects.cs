namespace Vela.Drive;

public sealed partial class Scenario // lights and the like on the role
{
    /// <summary>Plays a short effect on the role's model, or on the camera; with "off" it ends.</summary>
    [Step("light NAME [camera|off]")]
    void ShowLight(string name, string how = "")
    {
        var owner = how == "camera" ? Engine.Camera.Main?.sceneObject : ObjectManager.mRole?.mFBX;
        if (how == "off")
            EffectNode.RemoveEffect(owner, name);
        else if (EffectNode.ShowEffect(owner, name).Length == 0)
            throw new StepFailed($"there is no effect {name}, or it may not be shown now");
    }
}
