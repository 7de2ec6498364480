namespace Vela.Client;

public partial class CGameObject // flourishes of those who stand or fly for a while
{
    const float FirstFreeAction = 5;

    /// <summary>The timer of one kind of flourish. Each start gives it a new name.</summary>
    sealed class FreeAction(string name, int shortest, int longest)
    {
        public string Name = name;
        public float Interval = FirstFreeAction;

        public float NextInterval() => Interval == 0 ? Interval = Chance.Range(shortest, longest + 1) : Interval;
    }

    readonly FreeAction _idleFree = new("IdleFreeTimer", 8, 14), _mountFree = new("MountIdleFreeTimer", 8, 14), _flyFree = new("FlyFreeTimer", 10, 14);

    public virtual void IdleNorFreeAction(bool real) => Run(_idleFree, real, mFBX, MSType.Idle_Normal_Free);
    public virtual void MountIdleNorFreeAction(bool real) => Run(_mountFree, real, mMount, MSType.Idle_Mount_Free);
    public virtual void MoveFlyFreeAction(bool real) => Run(_flyFree, real, mFBX, MSType.Move_Fly_Free);

    public void StopFreeAction()
    {
        MountIdleNorFreeAction(false);
        IdleNorFreeAction(false);
        MoveFlyFreeAction(false);
    }

    void Run(FreeAction action, bool real, SceneObject? part, MSType kind)
    {
        if (this is CNpcObject)
            return;
        if (!real || part == null || IsDead)
        {
            action.Interval = FirstFreeAction;
            if (TimerManager.IsHaveTimer(action.Name))
                TimerManager.Destroy(action.Name);
            return;
        }
        action.Name = $"{kind}{mstrIdent}@{Clock.RealTime}";
        TimerManager.AddTimer(action.Name, action.NextInterval(), _ =>
        {
            if (part == null || IsDead)
            {
                action.Interval = FirstFreeAction;
                return;
            }
            PlayMoveAnim(kind);
            action.Interval = 0;
            Run(action, true, part, kind);
        });
    }
}
