/*
 * Plays idle, mounted and flying flourishes at intervals while their state lasts. The public
 * methods go through one Run, which makes a FreeAction when it is first needed; that holds an
 * alarm whose Play starts the next wait itself. Any call with false stops the alarm.
 */
namespace Vela.Client;

public partial class CGameObject // flourishes of those who stand or fly for a while
{
    const float FirstFreeAction = 5;

    /// <summary>One kind of flourish, and when it comes.</summary>
    sealed class FreeAction
    {
        readonly CGameObject _owner;
        readonly MSType _kind;
        readonly int _shortest, _longest;
        readonly Alarm _next;
        SceneObject? _part;
        /// <summary>
        /// Seconds to wait; 0 means that Run must draw a new span. The first wait is 5 seconds,
        /// later ones are drawn from the shortest and the longest.
        /// </summary>
        float _interval = FirstFreeAction;

        public FreeAction(CGameObject owner, MSType kind, int shortest, int longest)
        {
            (_owner, _kind, _shortest, _longest) = (owner, kind, shortest, longest);
            _next = new(Play);
        }

        public void Run(bool real, SceneObject? part)
        {
            // A repeated call starts the wait over with the same span, so two alarms never run for
            // one kind.
            _next.Stop();
            if (!real || part == null || _owner.IsDead)
            {
                _interval = FirstFreeAction;
                return;
            }
            _part = part;
            if (_interval == 0)
                _interval = Chance.Range(_shortest, _longest + 1);
            _next.Start(_interval);
        }

        void Play()
        {
            if (_part != null && !_owner.IsDead)
            {
                _owner.PlayMoveAnim(_kind);
                _interval = 0;
            }
            // Also when nothing was played: Run then finds the part gone or the owner dead, and
            // ends the chain.
            Run(true, _part);
        }
    }

    FreeAction? _idleFree, _mountFree, _flyFree;

    public virtual void IdleNorFreeAction(bool real) => Run(ref _idleFree, real, mFBX, MSType.Idle_Normal_Free, 8);
    public virtual void MountIdleNorFreeAction(bool real) => Run(ref _mountFree, real, mMount, MSType.Idle_Mount_Free, 8);
    public virtual void MoveFlyFreeAction(bool real) => Run(ref _flyFree, real, mFBX, MSType.Move_Fly_Free, 10);

    public void StopFreeAction()
    {
        MountIdleNorFreeAction(false);
        IdleNorFreeAction(false);
        MoveFlyFreeAction(false);
    }

    void Run(ref FreeAction? action, bool real, SceneObject? part, MSType kind, int shortest)
    {
        const int longest = 14;
        // Stopping a kind that never ran makes no object for it, and an NPC never gets one.
        if (this is not CNpcObject && (real || action is not null))
            (action ??= new(this, kind, shortest, longest)).Run(real, part);
    }
}
