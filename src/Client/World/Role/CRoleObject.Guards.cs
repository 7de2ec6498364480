/*
 * Keeps up to two guard models beside the role, as the Guards property names them. When that text
 * changes, the models in place are unloaded and the Assembler loads new ones, whose callbacks make
 * them follow the role's visual. The ready methods keep each instance, so that UnloadGuards can
 * release it later, and put it where the role stands.
 */
namespace Vela.Client;

public partial class CRoleObject // the spirits that float at its sides
{
    public int leftGuardId { get; private set; }
    public int rightGuardId { get; private set; }
    public SceneObject? leftGuardIns { get; private set; }
    public SceneObject? rightGuardIns { get; private set; }

    partial void OnGuardsChanged(string name)
    {
        // Split yields at least one entry, so ids[0] exists; "5;7" gives left 5 and right 7, while
        // "5" leaves the right at 0.
        var ids = ReadText("Guards").Split(';');
        UnloadGuards();
        (leftGuardId, rightGuardId) = (TemplateUtilTools.IntParse(ids[0]), ids.Length > 1 ? TemplateUtilTools.IntParse(ids[1]) : 0);
        if (leftGuardId != 0)
            Assembler.LoadLeftGuardModel(this, guard => PlaceGuard(guard, leftGuardId));
        if (rightGuardId != 0)
            Assembler.LoadRightGuardModel(this, guard => PlaceGuard(guard, rightGuardId));
    }

    public void OnLeftGuardReady(SceneObject guard) => Show(leftGuardIns = guard);
    public void OnRightGuardReady(SceneObject guard) => Show(rightGuardIns = guard);

    void Show(SceneObject guard)
    {
        guard.SetLayerRecursively(GetLayer(this));
        guard.transform.position = Position;
    }

    void PlaceGuard(SceneObject guard, int id)
    {
        // A guard without a row in GuardData gets no follower.
        if (GuardData.GetTpl(id.ToString()) is not { } row)
            return;
        var follower = guard.GetOrAdd<FollowBehavior>();
        (follower.target, follower.offset) = (mVisualTrans, UtilTools.ParseVector3(row.strOffset));
    }

    void UnloadGuards()
    {
        Assembler.UnloadGuardModel(leftGuardIns);
        Assembler.UnloadGuardModel(rightGuardIns);
        (leftGuardIns, rightGuardIns) = (null, null);
    }

    /// <summary>The role goes, or takes on another shape.</summary>
    protected override void DeleteModel()
    {
        base.DeleteModel();
        UnloadGuards();
        (leftGuardId, rightGuardId) = (0, 0);
    }
}
