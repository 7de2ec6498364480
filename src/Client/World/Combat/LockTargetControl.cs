using Vela.Skill;

namespace Vela.Client;

/// <summary>Whom the role's skills go at when the player doesn't aim.</summary>
public sealed class LockTargetControl
{
    const int LockFlag = 32413, LockFlagPlus = 32442;
    const float maxDistance = 10, SearchRadius = 20;

    readonly Queue<CGameObject> _candidates = new();
    CGameObject? _specTarget;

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
        if (IsAtHand(owner, relation))
            return LockTarget;
        UpdateTargetQue(owner, relation, SearchRadius);
        if (_candidates.Count > 0)
            SwitchLockTarget(owner, SkillTargetType.Enemy);
        return LockTarget;
    }

    bool IsAtHand(CGameObject owner, SkillTargetType relation) =>
        LockTarget is { IsDead: false } target && target.mFBX.Alive() is { activeInHierarchy: true } && Vector3.Distance(target.Position, owner.Position) <= maxDistance
        && (relation != SkillTargetType.Enemy || CampManager.IsFoe(owner, target)); // a friend who was tapped

    /// <summary>Whoever strikes the role has a name, a bar and a face, unless a foe is locked already.</summary>
    public void Face(CRoleObject role, CGameObject attacker)
    {
        if (role.IsDead || attacker.IsDead || !CampManager.IsFoe(role, attacker) || IsAtHand(role, SkillTargetType.Enemy))
            return;
        SetLockTarget(attacker, tell: true);
        role.ClearAITarget();
    }

    public void UpdateTargetQue(CGameObject? owner, SkillTargetType relation, float radius)
    {
        if (owner is not CRoleObject role)
            return;
        _candidates.Clear();
        var found = Instance.Get<DSkillCollector>()!.GetObjListInCircle(owner.Position, radius, owner, relation);
        if (_specTarget is { } first && found.Contains(first))
            _candidates.Enqueue(first);
        foreach (var o in found)
            if (!role.InAIFight || !IsCalmBoss(o))
                _candidates.Enqueue(o);
        ListPool<CGameObject>.Recycle(found);
    }

    /// <summary>A boss, or a beast with a name.</summary>
    public static bool IsGreat(CGameObject? o) => CNpcObject.bCheckBoss(o) || CNpcObject.bCheckElite(o);

    /// <summary>Whoever hunts by itself wakes no boss: the player chooses him. One that fights already is a foe like any other.</summary>
    static bool IsCalmBoss(CGameObject o) => GameSceneManager.bInNormalScene() && IsGreat(o) && !o.IsInFight;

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
        if (before is CNpcObject { IsDead: true, mNpcInfo.ID: var kind })
            ObjectManager.mRole?.mPlayerMainPanel.Alive()?.HasBeaten(kind);
        LockTarget = target;
        before?.ShowLine();
        target?.ShowLine();
        if (tell)
            SetLockTargetCallback.ExecuteCalls([target]);
        Mark();
        if (target is not null)
            plates?.ShowName(target);
    }

    /// <summary>In a film or a talk nobody is marked.</summary>
    public void ShowMarks(bool shown)
    {
        _showsMarks = shown;
        Mark();
    }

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

    public void ClearLockTarget()
    {
        _candidates.Clear();
        SetLockTarget(null, tell: true);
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
