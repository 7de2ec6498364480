namespace Vela.Drive;

/// <summary>
/// Finds what a scenario names: a panel, then names bound in it, or children by name at any depth, step by step.
/// "[2]" is the second showing child, a row of a list, and "[wolves]" the first that says so: other rows may come before it.
/// </summary>
static class Finder
{
    public static SceneObject? Find(string path)
    {
        var steps = path.Split('/');
        var (first, _) = Split(steps[0]);
        var panel = UIManager.GetPanelScript(first);
        var at = panel is { isShowing: true } ? panel.sceneObject : panel is null ? SceneObject.Find(first) : null;
        for (var i = 0; i < steps.Length && at is not null; i++)
        {
            var (name, row) = Split(steps[i]);
            if (i > 0)
                at = Below(at, name);
            if (row.Length > 0 && at is not null)
                at = Row(at, row);
        }
        return at;
    }

    static (string Name, string Row) Split(string step)
    {
        var bracket = step.IndexOf('[');
        return bracket < 0 ? (step, "") : (step[..bracket], step[(bracket + 1)..^1]);
    }

    static SceneObject? Below(SceneObject o, string name)
    {
        var binds = new List<UICommonBind>();
        o.GetAll(binds, children: true, inactive: true);
        var found = binds.SelectMany(static b => b.units).Where(u => u.tag == name && u.com != null).Select(static u => u.com!.sceneObject)
            .Concat(Deep(o.transform, name)).ToList();
        return found.Find(static f => f.activeInHierarchy) ?? found.FirstOrDefault();
    }

    static IEnumerable<SceneObject> Deep(Transform t, string name)
    {
        for (var i = 0; i < t.childCount; i++)
        {
            var child = t.GetChild(i);
            if (child.name == name)
                yield return child.sceneObject;
            foreach (var found in Deep(child, name))
                yield return found;
        }
    }

    static SceneObject? Row(SceneObject list, string wanted)
    {
        var isNumber = int.TryParse(wanted, out var row);
        var content = list.Get<LayoutGroup>() is null && list.GetInChildren<ScrollView>()?.content is { } scrolled ? scrolled : list.transform; // a row of cells that scroll is no list that does
        for (var i = 0; i < content.childCount; i++)
            if (content.GetChild(i).sceneObject is { activeSelf: true } child && (isNumber ? --row == 0 : TextOf(child).Contains(wanted)))
                return child;
        return null;
    }

    /// <summary>What a player reads there: the object's own text, else those below it, with blanks between.</summary>
    public static string TextOf(SceneObject o)
    {
        if (o.Get<InputField>() is { } field)
            return field.text;
        var texts = new List<Text>();
        o.GetAll(texts, children: true);
        return string.Join(' ', texts.Select(static t => t.text).Where(static t => t.Length > 0));
    }

    /// <summary>The middle of an interface object on the screen.</summary>
    public static Vector2 PlaceOf(SceneObject o)
    {
        var rect = o.rect ?? throw new StepFailed($"{o.name} is no interface object");
        Span<Vector3> corners = stackalloc Vector3[4];
        rect.GetWorldCorners(corners);
        var middle = (corners[0] + corners[2]) / 2;
        return o.GetInParent<Canvas>()?.camera is { } camera ? camera.WorldToScreen(middle) is var p ? new(p.X, p.Y) : default : new(middle.X, middle.Y);
    }

    public static string PathOf(SceneObject o) => o.transform.parent is { } parent ? $"{PathOf(parent.sceneObject)}/{o.name}" : o.name;
}

sealed class StepFailed(string message) : Exception(message);
