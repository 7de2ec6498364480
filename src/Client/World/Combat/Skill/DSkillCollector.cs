/*
 * Picks the possible targets of a skill by relation, shape and height. GetObjList takes a list
 * from the pool and fills it by relation; Keep then removes whoever is outside the shape or too
 * far above or below the owner. The GetObjListIn... methods go on through Near, which applies the
 * configured height limit around the center and sorts by distance, while the GetObjsIn... methods
 * return the list unsorted. Every step works in place on that one list, so it must be given back
 * once, and not used afterwards.
 */
namespace Vela.Skill;

/// <summary>Finds those whom a skill may hit, the nearest first. Who gets a list gives it back to its pool.</summary>
public sealed class DSkillCollector
{
    /// <summary>From the owner, up or down.</summary>
    const float MostHeightFromOwner = 3.5f;

    /// <summary>
    /// Read from the configuration at the first use and kept from then on.
    /// </summary>
    float? _maxHeight;

    /// <summary>All who stand to the owner as asked.</summary>
    public List<CGameObject> GetObjList(CGameObject owner, SkillTargetType relation)
    {
        // The caller gets a list even when nobody fits, and owes it to the pool all the same.
        var found = ListPool<CGameObject>.Get();
        // The owner is never among those found, nor is anyone whose model is gone or inactive.
        foreach (var o in ObjectManager.CanBeAttackObjects)
            if (o != owner && o.mFBX.Alive() is { activeInHierarchy: true } && IsOf(owner, o, relation))
                found.Add(o);
        return found;
    }

    static bool IsOf(CGameObject owner, CGameObject o, SkillTargetType relation)
    {
        // Oneself finds nobody. The dead are passed over, except for DeadFriend, which in turn
        // passes over the living.
        if (relation == SkillTargetType.Oneself || o.IsDead != (relation == SkillTargetType.DeadFriend))
            return false;
        // Friend asks for a battle friend; the last case, which DeadFriend falls into, is content
        // with anybody who isn't a foe.
        return relation switch
        {
            SkillTargetType.Friend => CampManager.GetNationRelaByScene(owner, o) == MessageDefine.CampRela.NATION_BATTLE_FRIEND,
            SkillTargetType.Enemy => CampManager.IsFoe(owner, o),
            _ => !CampManager.IsFoe(owner, o),
        };
    }

    public List<CGameObject> GetObjListInCircle(Vector3 center, float radius, CGameObject owner, SkillTargetType relation) =>
        Near(center, GetObjsInCircle(center, radius, owner, relation));

    public List<CGameObject> GetObjListInSector(Vector3 center, Vector3 direction, float radius, float angle, CGameObject owner, SkillTargetType relation) =>
        Near(center, GetObjsInSector(center, direction, radius, angle, owner, relation));

    public List<CGameObject> GetObjListInRectangle(Vector3 center, Vector3 direction, float width, float length, CGameObject owner, SkillTargetType relation) =>
        Near(center, GetObjsInRectangle(center, direction, width, length, owner, relation));

    public List<CGameObject> GetObjsInCircle(Vector3 center, float radius, CGameObject owner, SkillTargetType relation) =>
        Keep(owner, relation, new Cricle2D(Ground(center), radius), ShapeCollision.CheckPointInCricle);

    public List<CGameObject> GetObjsInSector(Vector3 center, Vector3 direction, float radius, float angle, CGameObject owner, SkillTargetType relation) =>
        Keep(owner, relation, new Sector2D { pos = Ground(center), orient = Ground(direction), radius = radius, angle = angle }, ShapeCollision.CheckPointInSector);

    public List<CGameObject> GetObjsInRectangle(Vector3 center, Vector3 direction, float width, float length, CGameObject owner, SkillTargetType relation) =>
        Keep(owner, relation, new Rectangle2D(Ground(center), Ground(direction), width, length), ShapeCollision.CheckPointInRectangle);

    /// <summary>
    /// Shapes are tested on the ground plane: the world's z becomes the y of the Vector2.
    /// </summary>
    static Vector2 Ground(Vector3 v) => new(v.X, v.Z);

    List<CGameObject> Keep<T>(CGameObject owner, SkillTargetType relation, T area, Func<Vector2, T, bool> holds)
    {
        var found = GetObjList(owner, relation);
        // Runs backwards, so that RemoveAt only moves entries already looked at. Exactly 3.5 from
        // the owner is already too far.
        for (var i = found.Count - 1; i >= 0; i--)
            if (found[i] is not { mDynamicUnit: not null, Position: var at } || Math.Abs(at.Y - owner.Position.Y) >= MostHeightFromOwner || !holds(Ground(at), area))
                found.RemoveAt(i);
        return found;
    }

    /// <summary>
    /// The height is filtered first, so that less is left to sort.
    /// </summary>
    List<CGameObject> Near(Vector3 center, List<CGameObject> found) => DistanceSort(HeightFilter(found, center), center);

    /// <summary>Without those that are too far above or below.</summary>
    public List<CGameObject> HeightFilter(List<CGameObject> found, Vector3 center)
    {
        var most = _maxHeight ??= GameConfigManager.GetFloatVal("AttackLimitedHeight");
        // Measured from the center, not from the owner, and here a difference equal to the limit
        // still passes.
        for (var i = found.Count - 1; i >= 0; i--)
            if (Math.Abs(found[i].Position.Y - center.Y) > most)
                found.RemoveAt(i);
        return found;
    }

    /// <summary>
    /// Sorts the given list itself and returns it. Squared distances give the same order without a
    /// root.
    /// </summary>
    public List<CGameObject> DistanceSort(List<CGameObject> found, Vector3 center)
    {
        // A handful: inserting is fast, keeps the order of equals and needs no memory.
        for (var i = 1; i < found.Count; i++)
        {
            var o = found[i];
            var distance = MathUtils.DistanceSqr2D(o.Position, center);
            var at = i;
            // Moves farther ones up by one until the place is found: 9, 4, 1 becomes 4, 9, 1 and
            // then 1, 4, 9. Since only a greater distance moves, equals stay in order.
            for (; at > 0 && MathUtils.DistanceSqr2D(found[at - 1].Position, center) > distance; at--)
                found[at] = found[at - 1];
            found[at] = o;
        }
        return found;
    }
}
