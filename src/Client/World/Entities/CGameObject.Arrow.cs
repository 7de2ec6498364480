/*
 * Gives the object an arrow that points to a place. InitRoleArrow must come first, since
 * SetRoleArrowTarget does nothing without an arrow. Setting a target only marks the arrow as
 * wanted, and CheckRoleArrow then shows it; hiding or destroying it takes the mark away.
 */
namespace Vela.Client;

public partial class CGameObject // the arrow that points the way
{
    DirectionArrowForWorld? mDirArrow;
    bool mbShowArrowModel;

    public void InitRoleArrow()
    {
        if (mVisualTrans.Alive()?.sceneObject is not { } root)
            return;
        mbShowArrowModel = false;
        mDirArrow = root.GetOrAdd<DirectionArrowForWorld>();
        mDirArrow.Init();
    }

    public virtual void CheckRoleArrow()
    {
        if (mbShowArrowModel)
            DisplayRoleArrow();
    }

    public void DisplayRoleArrow() => mDirArrow.Alive()?.SetArrowState(true);

    public void HideRoleArrow()
    {
        mbShowArrowModel = false;
        mDirArrow.Alive()?.SetArrowState(false);
    }

    /// <param name="dirType">A <see cref="DirectionArrowForWorld.ArrowDirType"/>.</param>
    public void SetRoleArrowTarget(Vector3 position, int dirType)
    {
        if (mDirArrow == null)
            return;
        mbShowArrowModel = true;
        // The target is set on the type, not on this object's arrow.
        DirectionArrowForWorld.SetTarget(DirectionArrowForWorld.ArrowTargetType.Vector, (DirectionArrowForWorld.ArrowDirType)dirType, [position]);
    }

    void DestroyRoleArrow()
    {
        mbShowArrowModel = false;
        EngineObject.Destroy(mDirArrow.Alive());
        mDirArrow = null;
    }
}
