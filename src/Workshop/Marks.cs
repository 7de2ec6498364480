/*
 * Keeps one icon object for each static unit near by and finds the one closest to the pointer.
 * `Update` is meant for every frame: it notes which units are near, makes marks that are lacking,
 * and destroys those whose unit is no longer among them. `_marks` holds the icons by `createID`,
 * while `_near` is refilled on each call and serves only to find what has gone.
 */
using Vela.Client;
using Vela.Engine;

namespace Vela.Workshop;

/// <summary>An icon over each thing near by, which shows its kind.</summary>
sealed class Marks
{
    const float Near = 60, AboveBody = .8f, AboveLight = .4f, Pointed = 40;

    readonly Dictionary<int, SceneObject> _marks = [];
    readonly HashSet<int> _near = [];

    /// <summary>Follows what is near. Tells of the thing whose mark is under the pointer.</summary>
    public string Update(GameScene scene)
    {
        _near.Clear();
        var (camera, told, nearest) = (Camera.Main!, "", Pointed);
        foreach (var unit in scene.StaticUnits)
        {
            // The last two tests belong together: only a unit of the general type is skipped for
            // want of a living instance. Others get their mark without one.
            if (unit.viewDistance > Near || unit.combinUnitIDs.Count > 0 || unit.type == UnitType.UnitType_General && !unit.ins.IsAlive())
                continue;
            _near.Add(unit.createID);
            if (!_marks.TryGetValue(unit.createID, out var mark))
                _marks[unit.createID] = mark = Make(unit);
            var screen = camera.WorldToScreen(mark.transform.position);
            var away = Vector2.Distance(new(screen.X, screen.Y), Input.mousePosition);
            // A positive Z keeps out marks behind the camera. `nearest` starts at 40, so a mark
            // farther than that from the pointer is never told of.
            if (screen.Z > 0 && away < nearest)
                (nearest, told) = (away, $"{unit.prePath}   {UnitType.GetTypeName(unit.type)} {unit.createID}");
        }
        // The keys are copied first, because the loop removes from the dictionary they come from.
        foreach (var gone in _marks.Keys.Where(id => !_near.Contains(id)).ToArray())
        {
            EngineObject.Destroy(_marks[gone]);
            _marks.Remove(gone);
        }
        return told;
    }

    static SceneObject Make(StaticUnit unit)
    {
        var renderers = new List<Renderer>();
        unit.ins.Alive()?.GetAll(renderers, children: true);
        // The highest top among the renderers plus .8, or the unit's own height plus .4 if it has
        // none. This is worked out once, when the mark is made.
        var top = renderers.Count == 0 ? unit.position.Y + AboveLight : renderers.Max(static renderer => renderer.bounds.Max.Y) + AboveBody;
        var mark = new SceneObject("Mark");
        mark.transform.position = unit.position with { Y = top };
        mark.Add<UnitGizmos>().iconFileName = UnitGizmos.IconOf(unit.type, unit.ins);
        return mark;
    }

    public void Clear()
    {
        foreach (var mark in _marks.Values)
            EngineObject.Destroy(mark);
        _marks.Clear();
    }
}
