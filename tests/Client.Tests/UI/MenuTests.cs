/*
 * Checks folding menus, alone and in a group that limits how many are open. New builds a menu with
 * one entry 40 high and records each opening and closing in _told as the menu's name with a plus
 * or minus. The tests then compare that record, the open menus and the entry heights.
 */
namespace Vela.Client.Tests.UI;

public class MenuTests
{
    readonly List<string> _told = [];
    ElasticMenuGroup _group = null!;

    [SetUp]
    public void Start()
    {
        SceneObject.DestroyScene();
        // The test framework uses one instance of this class for all its tests by default, so the
        // list would carry over.
        _told.Clear();
        _group = new SceneObject("group", ui: true).Add<ElasticMenuGroup>();
    }

    [TearDown]
    public void End() => SceneObject.DestroyScene();

    ElasticMenu New(string name, ElasticMenuGroup? group)
    {
        var menu = new SceneObject(name, ui: true).Add<ElasticMenu>();
        menu.content = new SceneObject("entries", ui: true).rect;
        var entry = new SceneObject("entry", ui: true).rect!;
        entry.SetParent(menu.content);
        entry.sizeDelta = new(200, 40);
        // Listening starts before Init, because joining a group may already open the menu.
        menu.onValueChanged.Add(open => _told.Add($"{name}{(open ? '+' : '-')}"));
        menu.Init(group, "");
        return menu;
    }

    static float Height(ElasticMenu menu) => ((UIRect)menu.content!.GetChild(0)).size.Y;

    /// <summary>Two menus come, the second is clicked, then the first three times: which are open at last, and what was told.</summary>
    [TestCase(false, false, "a", "a+ a- b+ b- a+")]
    [TestCase(false, true, "b", "a+ b+ a- a+ a-")]
    [TestCase(true, false, "a", "b+ b- a+ a- a+")]
    public void TheGroupDecidesHowManyAreOpen(bool allMayClose, bool severalMayOpen, string open, string told)
    {
        (_group.allowSwitchOff, _group.allowSwitchRepeat) = (allMayClose, severalMayOpen);
        // Where not all may close, the first menu opens on joining. In the first case b's click
        // then gives a- b+, a's first click b- a+, and its other two do nothing, since a is the
        // last one open.
        ElasticMenu[] menus = [New("a", _group), New("b", _group)];
        menus[1].Submit();
        for (var i = 0; i < 3; i++)
            menus[0].Submit();
        Assert.That((string.Join("", menus.Where(static m => m.isElastic).Select(static m => m.name)), string.Join(" ", _told)), Is.EqualTo((open, told)));
        Assert.That(menus.Select(Height), Is.EqualTo(menus.Select(static m => m.isElastic ? 40f : 0f)));
    }

    [Test]
    public void AnEntryAddedWhileClosedUnfoldsAsItWas()
    {
        var menu = New("a", null);
        menu.isElastic = false;
        var late = new SceneObject("late", ui: true).rect!;
        late.SetParent(menu.content);
        late.sizeDelta = new(200, 60);
        // The height of 60 is noted here, so it must be set before. Zeroing it next shows that
        // opening restores the noted height and not the current one.
        menu.AddElasticItems(late);
        late.sizeDelta = default;
        menu.isElastic = true;
        Assert.That((late.size.Y, Height(menu)), Is.EqualTo((60f, 40f)));
    }
}
