/*
 * Keeps the figures placed by a table row or by a given look, and chooses by the eye's distance
 * which of them show. Both CreateSpecStaticUnit methods go through Add, which puts the unit on the
 * list specStaticUnits; UpdateUnitForSpecStatic walks that list to show, hide or drop units. A
 * dropped unit stays on the list and can show again, until RemoveSpecStaticUnit is called with
 * bForever.
 */
namespace Vela.Client;

public sealed partial class GameScene // figures that stand in it without being objects of the server
{
    readonly List<SpecStaticUnit> specStaticUnits = [];

    public SpecStaticUnit CreateSpecStaticUnit(TplSceneFuncNpc row)
    {
        // The row's own height only helps to find the nearest surface, and remains where there is
        // none.
        var place = new Vector3(row.x, row.y, row.z);
        return Add(new(++unitIdCount, this, place with { Y = SampleHeight(place, interpolation: true) }) { specStaticUnitData = row, rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, row.ay) });
    }

    public SpecStaticUnit CreateSpecStaticUnit(Vector3 position, AssemblerControl.AssembleRoleForCustom look) => Add(new(++unitIdCount, this, position) { preData = look });

    SpecStaticUnit Add(SpecStaticUnit unit)
    {
        AddSpecStaticUnit(unit);
        return unit;
    }

    public bool AddSpecStaticUnit(SpecStaticUnit unit)
    {
        unit.active = true;
        specStaticUnits.Add(unit);
        return true;
    }

    /// <param name="bForever">Else it comes back when the eye is near again.</param>
    public void RemoveSpecStaticUnit(SpecStaticUnit unit, bool bForever)
    {
        unit.Invisible();
        unit.willRemoved = bForever;
        unit.DestroySpecStaticIns();
        if (bForever)
            specStaticUnits.Remove(unit);
    }

    internal SpecStaticUnit? FindFigure(TplSceneFuncNpc row) => specStaticUnits.Find(unit => unit.specStaticUnitData == row);

    /// <summary>The main screen is ready for whatever the role stands near.</summary>
    public void ResetStaticInitsCheckPos()
    {
        if (!loadSceneComplate)
            return;
        foreach (var unit in specStaticUnits)
            if (unit.visible)
                unit.CheckAddToPosManager();
    }

    /// <summary>
    /// One call shows at most one figure and hides at most one; others wait for a later call.
    /// Between near and far nothing changes: with near 30 and far 40, a figure at 35 stays as it
    /// is, so small steps of the eye don't make it flicker.
    /// </summary>
    void UpdateUnitForSpecStatic()
    {
        var (shown, hidden) = (false, false);
        SpecStaticUnit? farthest = null;
        foreach (var unit in specStaticUnits)
        {
            unit.viewDistance = MathUtils.Distance2D(eyePos, unit.center);
            if (!hidden && hideStaticUnitPerFrame == 0 && unit.visible && unit.viewDistance > unit.far)
            {
                unit.Invisible();
                hidden = true;
            }
            else if (!shown && !unit.visible && unit.viewDistance < unit.near)
            {
                unit.Visible();
                shown = true;
            }
            else if (!unit.visible && unit.ins != null && (farthest is null || unit.viewDistance > farthest.viewDistance))
                farthest = unit;
        }
        // Of the hidden ones that still have an instance only the farthest is dropped, after the
        // walk over the list.
        if (farthest is not null && farthest.viewDistance > farthest.far + DropsBeyond)
            RemoveSpecStaticUnit(farthest, bForever: false);
    }

    void DestroyFigures()
    {
        SpecialCullingManager.RecycleNpcObj();
        // Only bForever takes the unit off the list; without it this loop would not end.
        while (specStaticUnits.Count > 0)
            RemoveSpecStaticUnit(specStaticUnits[^1], bForever: true);
    }
}
