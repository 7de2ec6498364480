using Vela.Skill;

namespace Vela.Client;

/// <summary>Whom the role's skills go at when the player doesn't aim.</summary>
public sealed class LockTargetControl
{
    const int LockFlag = 32413, LockFlagPlus = 32442;
    const float maxDistance = 10, SearchRadius = 20, SecondsInMind = 8, SecondsToBreathe = 5;
    /// <summary>Whoever is nearer is upon the role.</summary>
    public const float UponIt = 4;

    readonly Queue<CGameObject> _candidates = new();
    CGameObject? _specTarget;
    float _lastOfUse, _won = float.NegativeInfinity;

    /// <summary>Gets the new target, or none.</summary>
    public UserDelegate SetLockTargetCallback { get; } = new();
    public CGameObject? LockTarget { get; private set; }

    /// <summary>The figure that stands out as the chosen foe.</summary>
    SceneObject? _lit;

    readonly LockMark[] _marks = [new(LockFlag, 1.4f), new(LockFlagPlus, 2)];
    bool _showsMarks = true;

    public bool Init() => true;

    public bool UnInit()
    {
        SetLockTargetCallback.ClearCalls();
        ClearLockTarget();
        Instance.Clean<LockTargetControl>();
        return true;
    }

    /// <summary>Comes first when the next search finds it.</summary>
    public void SetSpecTarget(CGameObject? target) => _specTarget = target;

    /// <summary>The target that is locked, if it is near and alive; else another one. Only the role has one.</summary>
    public CGameObject? FindLockTarget(CGameObject? owner, SkillTargetType relation)
    {
        if (owner is not CRoleObject)
            return null;
        if (LockTarget is { IsDead: false } target && target.mFBX.Alive() is { activeInHierarchy: true } && Vector3.Distance(target.Position, owner.Position) <= (IsGreat(target) ? SearchRadius : maxDistance)
            && (relation != SkillTargetType.Enemy || CampManager.IsFoe(owner, target))) // a friend who was tapped
            return target;
        UpdateTargetQue(owner, relation, SearchRadius);
        if (owner is CRoleObject { InAIAttack: true })
            Leave(IsCalmBoss); // blows that go on from one beast to the next end before a boss: the player chooses it, or strikes anew
        if (HasJustWon)
            Leave(o => MathUtils.Distance2D(o.Position, owner.Position) > UponIt || !o.IsInFight);
        if (_candidates.Count > 0)
            SwitchLockTarget(owner, SkillTargetType.Enemy);
        return LockTarget;
    }

    public void UpdateTargetQue(CGameObject? owner, SkillTargetType relation, float radius)
    {
        if (owner is not CRoleObject role)
            return;
        _candidates.Clear();
        var found = Instance.Get<DSkillCollector>()!.GetObjListInCircle(owner.Position, radius, owner, relation);
        if (_specTarget is { } first && found.Contains(first))
            _candidates.Enqueue(first);
        foreach (var isSeen in (ReadOnlySpan<bool>)[true, false])
            foreach (var o in found.OrderBy(o => FarnessOf(role, o)))
                if (IsSeen(role, o) == isSeen && !IsLeftAlone(role, o))
                    _candidates.Enqueue(o);
        ListPool<CGameObject>.Recycle(found);
    }

    /// <summary>Whoever strikes by hand means the foe in the middle of the picture rather than a nearer one at its edge.</summary>
    static float FarnessOf(CRoleObject role, CGameObject o)
    {
        const float atEdge = 1.5f;
        var distance = MathUtils.Distance2D(o.Position, role.Position);
        return distance < UponIt || role.InAIFight || Camera.Main is not { } eye ? distance : distance * (1 + atEdge * Math.Min(Math.Abs(eye.WorldToViewport(o.Position + Vector3.UnitY).X * 2 - 1), 1));
    }

    /// <summary>Nobody chooses whom he doesn't see, or only below a button or behind a house, unless that one is upon him.</summary>
    static bool IsSeen(CRoleObject role, CGameObject o) =>
        MathUtils.Distance2D(o.Position, role.Position) < UponIt || Camera.Main is not { } eye
        || IsInPicture(o) && eye.WorldToScreen(o.Position + Vector3.UnitY) is var at && !FirstPersonCameraControl.TakesTap(new Vector2(at.X, at.Y))
            && !ClearView.IsBehindHouse(eye.transform.position, o.Position + Vector3.UnitY);

    /// <summary>Whoever hunts by itself wakes no boss, nor hunts before his nose: the player chooses him.</summary>
    static bool IsLeftAlone(CRoleObject role, CGameObject o)
    {
        const float sight = 9;
        if (role.InAIFight)
            foreach (var boss in ObjectManager.CanBeAttackObjects)
                if (!boss.IsDead && IsCalmBoss(boss) && MathUtils.Distance2D(o.Position, boss.Position) < sight)
                    return !o.IsInFight || o == boss;
        return false;
    }

    /// <summary>A boss, or a beast with a name: whoever has chosen it fights nobody else meanwhile.</summary>
    public static bool IsGreat(CGameObject? o) => CNpcObject.bCheckBoss(o) || CNpcObject.bCheckElite(o);

    /// <summary>The role has come for a boss: it stands before him, and he is chosen.</summary>
    public void ChooseBoss(CRoleObject role)
    {
        if (ObjectManager.CanBeAttackObjects.Where(o => IsGreat(o) && !o.IsDead && o.mFBX.Alive() is { activeInHierarchy: true } && CampManager.IsFoe(role, o) && MathUtils.Distance2D(o.Position, role.Position) < SearchRadius)
            .MinBy(o => MathUtils.Distance2D(o.Position, role.Position)) is not { } boss)
            return;
        role.mDynamicUnit?.LookAt(boss.Position);
        SetLockTarget(boss, tell: true);
    }

    /// <summary>One that fights already is a foe like any other.</summary>
    static bool IsCalmBoss(CGameObject o) => GameSceneManager.bInNormalScene() && IsGreat(o) && !o.IsInFight;

    /// <summary>A boss has fallen just now: a press too many isn't meant for the nearest ram.</summary>
    public bool HasJustWon => Clock.Time - _won < SecondsToBreathe && GameSceneManager.bInNormalScene() && ObjectManager.mRole is { HangUp: false };

    void Leave(Predicate<CGameObject> isLeft)
    {
        for (var left = _candidates.Count; left > 0; left--)
            if (_candidates.Dequeue() is var o && !isLeft(o))
                _candidates.Enqueue(o);
    }

    /// <summary>Locks the next one, the nearest first. After the last one it searches again.</summary>
    public void SwitchLockTarget(CGameObject? owner, SkillTargetType relation)
    {
        while (_candidates.TryPeek(out var old) && (old.IsDead || ObjectManager.FindObject(old.mstrIdent) != old || owner is not null && Vector3.Distance(old.Position, owner.Position) > SearchRadius))
            _candidates.Dequeue(); // died, left or was left behind since the search
        if (_candidates.Count == 0)
            UpdateTargetQue(owner, relation, SearchRadius);
        if (!_candidates.TryDequeue(out var next) || next == LockTarget)
            return;
        SetLockTarget(next, tell: true);
        (owner as CRoleObject)?.ClearAITarget();
    }

    public void SetLockTarget(CGameObject? target, bool tell)
    {
        var plates = UIManager.GetPanelScript<PlayerHeadPanel>();
        var before = LockTarget;
        if (before is not null)
            plates?.HideName(before);
        if (LockTarget is { IsDead: true } fallen && IsGreat(fallen))
        {
            _won = Clock.Time;
            if (fallen is CNpcObject { mNpcInfo.ID: var kind })
                ObjectManager.mRole?.mPlayerMainPanel.Alive()?.HasBeaten(kind);
        }
        LockTarget = target;
        before?.ShowLine();
        target?.ShowLine();
        if (tell)
            SetLockTargetCallback.ExecuteCalls([target]);
        Mark();
        _lastOfUse = Clock.Time;
        if (target is null)
        {
            TimerManager.Destroy(nameof(Forget));
            return;
        }
        plates?.ShowName(target);
        if (!TimerManager.IsHaveTimer(nameof(Forget)))
            TimerManager.AddTimerRepeat(nameof(Forget), 1, _ => Forget());
    }

    /// <summary>In a film or a talk nobody is marked.</summary>
    public void ShowMarks(bool shown)
    {
        _showsMarks = shown;
        Mark();
    }

    static bool IsInPicture(CGameObject target) =>
        Camera.Main is not { } eye || eye.WorldToScreen(target.Position + Vector3.UnitY) is { Z: > 0 } at && at.X > 0 && at.Y > 0 && at.X < Screen.width && at.Y < Screen.height;

    void Mark()
    {
        foreach (var mark in _marks)
            mark.Show(_showsMarks ? LockTarget : null);
        const string light = "ChosenLight";
        EffectNode.DisableEffect(_lit, light);
        EffectNode.DisableEffect(_lit, CRoleObject.FightLight);
        _lit = _showsMarks && LockTarget is { } foe && CampManager.IsFoe(ObjectManager.mRole, foe) ? foe.mFBX : null;
        if (!IsGreat(LockTarget)) // they are seen anyway
            EffectNode.ShowEffect(_lit, light);
        EffectNode.ShowEffect(_lit, CRoleObject.FightLight);
    }

    /// <summary>Nobody keeps in mind whom he has left behind, nor a beast that he doesn't fight.</summary>
    void Forget()
    {
        if (ObjectManager.mRole is not { } role || LockTarget is not { } target)
            return;
        if (role.IsInFight)
            _lastOfUse = Clock.Time;
        if (Vector3.Distance(target.Position, role.Position) > SearchRadius * 1.5f || Clock.Time - _lastOfUse > SecondsInMind && !IsGreat(target) && CampManager.IsFoe(role, target))
            ClearLockTarget();
    }

    public void ClearLockTarget()
    {
        _candidates.Clear();
        SetLockTarget(null, tell: true);
    }

    /// <summary>It fights by itself from now on, or no longer. Only a boss that is near stays chosen.</summary>
    public void ClearSmallTarget(CGameObject owner)
    {
        if (LockTarget is not { IsDead: false } target || !IsGreat(target) || !CampManager.IsFoe(owner, target) || Vector3.Distance(target.Position, owner.Position) > SearchRadius)
            ClearLockTarget();
    }

    public void ClearLockTarget(CGameObject? target)
    {
        if (target is not null && target == LockTarget)
            SetLockTarget(null, tell: true);
    }

    /// <summary>An effect on the target.</summary>
    /// <param name="most">How many times as large it is on a great one.</param>
    internal sealed class LockMark(int effect, float most = 1)
    {
        SceneObject? _shown;
        int _wanted; // a load may come after the next target was chosen

        public void Show(CGameObject? target)
        {
            const float person = 2.1f, aboveName = .32f, swings = .16f;
            var effects = Instance.Get<DEffectControl>()!;
            if (_shown != null)
                effects.DestroyEffect(effect, _shown);
            _shown = null;
            var wanted = ++_wanted;
            if (target?.mDynamicUnit is not { } body || body.ins.Alive() is not { } root)
                return;
            effects.CreateEffect(effect, root, body.position, hasWeight: false, mark =>
            {
                if (wanted != _wanted)
                {
                    effects.DestroyEffect(effect, mark);
                    return;
                }
                _shown = mark;
                mark.SetLayerDeep(GameLayer.Layer_SkillEffect);
                var (height, size) = (target.PlateHeight > 0 ? target.PlateHeight : person, Math.Clamp(target.PlateHeight / person, 1, most));
                mark.transform.localScale = new(size); // around all of a great foe
                if (mark.GetInChildren<TweenPosition>() is { } pointer) // right above the name, also of a small one
                    (pointer.from, pointer.to) = (new(0, height / size + aboveName, 0), new(0, height / size + aboveName + swings, 0));
            });
        }
    }
}
