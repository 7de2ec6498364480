namespace Vela.Client;

public partial class CGameObject // the grass gives way to its model
{
    void InitMoveOnGrass() => mFBX.Alive()?.transform.FindDeep(AttachmentPoint.SelfBodyPoint)?.sceneObject.GetOrAdd<MoveOnGrass>();
}
