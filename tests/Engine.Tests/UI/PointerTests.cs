/*
 * Plays mouse, finger, wheel and key events into the engine and checks what the controls make of
 * them. PointerTests covers hits, clicks and drags, ControlTests toggles, sliders and fields,
 * CompositionTests text entry and undo, and LoopListTests a list that reuses its cells. Events
 * wait in InputEvents until a Frame takes them in, so whatever is added between two frames arrives
 * together. On the usual canvas a unit is a pixel and the middle is (640, 360), from which the
 * expected numbers follow.
 */
namespace Vela.Engine.Tests;

using static Screenplay;

public class PointerTests
{
    /// <summary>
    /// Names of the clicked buttons in order. NUnit by default runs all tests of a class on one
    /// object, so Forget must empty the list before each.
    /// </summary>
    readonly List<string> _log = [];

    Button AddButton(Component parent, string name, float x = 0, float y = 0)
    {
        // The button sits on the same object as its image, and the image is what a pointer hits.
        // It is 100 by 100 with x and y counted from the middle of the parent.
        var button = parent.Add<Image>(name, x, y).sceneObject.Add<Button>();
        button.onClick.Add(() => _log.Add(name));
        return button;
    }

    [SetUp]
    public void Forget() => _log.Clear();

    /// <summary>
    /// Some tests switch the clock to steps. Without this the tests after them would run on stepped
    /// time as well.
    /// </summary>
    [TearDown]
    public void GoOn() => Clock.UseRealTime();

    /// <summary>
    /// Names of all that lies under a point, topmost first.
    /// </summary>
    static string[] Under(float x, float y)
    {
        var hits = new List<PointerHit>();
        UIEvents.Raycast(new(x, y), hits);
        return [.. hits.Select(h => h.SceneObject.name)];
    }

    [Test]
    public void TheTopmostButtonIsClickedAndOthersAreNot()
    {
        var canvas = NewCanvas();
        AddButton(canvas, "below");
        var above = AddButton(canvas, "above");
        // A child is drawn over its parent, so the pointer meets the label first and the click has
        // to find its way up to the button.
        above.Add<Text>("label").text = "clicks on a label are its button's";
        Click(640, 360);
        // A button that takes no clicks still covers what lies below it: the second click reaches
        // nobody. The third one hits empty canvas.
        above.interactable = false;
        Click(640, 360);
        Click(100, 100);
        Assert.That(_log, Is.EqualTo(new[] { "above" }));
        Assert.That(Under(640, 360), Is.EqualTo(new[] { "label", "above", "below" }));
    }

    [Test]
    public void ATapWithinOneFrameCountsAndAReleaseElsewhereDoesNot()
    {
        AddButton(NewCanvas(), "button");
        // Down and up arrive in the same frame. The touch must still show Began in one frame and
        // Ended in the next, or code that looks once a frame would miss the tap.
        InputEvents.Add(new(InputKind.FingerDown, new(640, 360), Code: 77));
        InputEvents.Add(new(InputKind.FingerUp, new(640, 360), Code: 77));
        Frame();
        Assert.That((Input.touchCount, Input.GetTouch(0).phase), Is.EqualTo((1, TouchPhase.Began)));
        Frame();
        Assert.That(Input.GetTouch(0).phase, Is.EqualTo(TouchPhase.Ended));
        Frame();
        // The touch is gone a frame after it ended, and the button was clicked once.
        Assert.That((Input.touchCount, _log.Count), Is.EqualTo((0, 1)));
        Mouse(InputKind.MouseDown, 640, 360);
        Assert.That(Input.GetTouch(0).fingerId, Is.Zero, "the mouse is a finger too");
        // The button reaches from 590 to 690, so this release lies outside and the count stays at
        // one.
        Mouse(InputKind.MouseUp, 900, 360);
        Assert.That(_log, Has.Count.EqualTo(1));
    }

    /// <summary>One button may serve whatever is chosen beside it.</summary>
    [Test]
    public void ASecondClickIsNoSlipOnceSomethingElseWasPressed()
    {
        // Stepped time keeps the result from depending on how fast the test runs.
        Clock.UseSteps(DateTime.UnixEpoch);
        var canvas = NewCanvas();
        AddButton(canvas, "choose", -200);
        var take = AddButton(canvas, "take");
        take.onClick.Add(() => take.Rest(30));
        // The first click counts and sends the button to rest, the second is swallowed. Pressing
        // "choose" at 440 ends the rest, so the fourth counts, and the fifth is swallowed again.
        foreach (var x in new[] { 640, 640, 440, 640, 640 })
            Click(x, 360);
        Assert.That(_log, Is.EqualTo(new[] { "take", "choose", "take" }));
    }

    [Test]
    public void ATapWhereAButtonHasJustGoneIsStillMeantForIt()
    {
        Clock.UseSteps(DateTime.UnixEpoch);
        var button = AddButton(NewCanvas(), "button");
        button.onClick.Add(() => button.sceneObject.SetActive(false));
        Click(640, 360);
        // The tuple is worked out from left to right, so the place of the vanished button is tried
        // first. The tap at 900 is no less soon but was never over the button.
        Assert.That((BeginsLate(640), BeginsLate(900)), Is.EqualTo((true, false)));
        // Sixty frames are one second.
        for (var i = 0; i < 60; i++)
            Frame();
        Assert.That(BeginsLate(640), Is.False, "by now whoever taps there has seen what lies there");

        static bool BeginsLate(float x)
        {
            Mouse(InputKind.MouseDown, x, 360);
            // Has to be read while the finger is down. The release and one more frame then clear
            // the touch away, so that the next call finds its own touch at index 0.
            var late = Input.GetTouch(0).isLate;
            Mouse(InputKind.MouseUp, x, 360);
            Frame();
            return late;
        }
    }

    [Test]
    public void HitsFollowSortingMasksAndGroups()
    {
        var canvas = NewCanvas();
        // Made before the window and thus drawn below it by order alone. Only its sorting order
        // brings it to the front.
        var front = canvas.Add<Canvas>("front");
        (front.overrideSorting, front.sortingOrder) = (true, 5);
        // A canvas nested in another needs a raycaster of its own for its images to be hit, as
        // switching it off further down shows.
        front.sceneObject.Add<CanvasRaycaster>();
        front.Add<Image>("in front");
        var window = canvas.Add<RectMask>("window");
        // The image spans 630 to 730, but the window ends at 690: 680 hits it and 700 does not.
        window.Add<Image>("cut", 40, 0);
        // The mask spans 790 to 890 and its child 850 to 950. At 880 both are hit, at 910 the
        // child is cut off.
        var round = canvas.Add<Image>("mask", 200);
        round.sceneObject.Add<Mask>();
        round.Add<Image>("masked", 60);
        Assert.Multiple(() =>
        {
            Assert.That(Under(680, 360), Is.EqualTo(new[] { "in front", "cut" }));
            Assert.That(Under(700, 360), Is.Empty, "outside the window");
            Assert.That(Under(880, 360), Is.EqualTo(new[] { "masked", "mask" }));
            Assert.That(Under(910, 360), Is.Empty, "outside the mask");
        });
        front.Get<CanvasRaycaster>()!.enabled = false;
        Assert.That(Under(680, 360), Is.EqualTo(new[] { "cut" }));
        // A group that blocks no hits lets the pointer through to all within it, here the last
        // image left.
        window.sceneObject.Add<CanvasGroup>().blocksHits = false;
        Assert.That(Under(680, 360), Is.Empty);
    }

    class OutlineFilter : Script, IHitFilter
    {
        /// <summary>
        /// False when the point cannot be brought into the rectangle, otherwise whether it lies
        /// within an arrowhead with a notch. At y = -40, for example, the left wing reaches from x
        /// = -45 to -25, so (-40, -40) is a hit.
        /// </summary>
        public bool IsHit(Vector2 screen, Camera? camera) =>
            sceneObject.rect!.ScreenToLocal(screen, camera, out var at) && Outline.Contains([new(-50, -50), new(0, 50), new(50, -50), new(0, -30)], at);
    }

    [TestCase(0, 20, true)]
    [TestCase(-40, -40, true)]
    [TestCase(-40, 20, false)]
    [TestCase(0, -45, false)] // the notch at the bottom
    public void AFilterDecidesWhatIsHit(float x, float y, bool hit)
    {
        var arrow = NewCanvas().Add<Image>("arrow");
        arrow.sceneObject.Add<OutlineFilter>();
        Assert.That(Under(640 + x, 360 + y), Has.Length.EqualTo(hit ? 1 : 0));
    }

    [Test]
    public void DraggingAListDoesNotClickWhatLiesInIt()
    {
        var view = NewCanvas().Add<ScrollView>("view", width: 200, height: 200);
        view.sceneObject.Add<Image>();
        var content = view.Add<UIRect>("content", 0, -100, 200, 600);
        view.content = content;
        AddButton(content, "row");
        Frame();
        // The content can travel 600 - 200 = 400 units, from -200 at the top to 200 at the bottom.
        // At -100 there are 300 left below, and 300 / 400 = .75.
        Assert.That(view.verticalNormalizedPosition, Is.EqualTo(.75f).Within(.01));
        // The row spans 210 to 310 on the screen, so the press does land on the button.
        Mouse(InputKind.MouseDown, 640, 300);
        Mouse(InputKind.MouseMove, 640, 320);
        Mouse(InputKind.MouseMove, 640, 350);
        Mouse(InputKind.MouseUp, 640, 350);
        Assert.That(_log, Is.Empty);
        // The first move of 20 starts the drag and the next 30 carry the content along, from -100
        // to at least -70.
        Assert.That(content.anchoredPosition.Y, Is.GreaterThanOrEqualTo(-70), "as far as the finger since it began to drag");
        Assert.That(view.velocity.Y, Is.GreaterThan(100));
        // Five seconds, in which the speed must die down to exactly zero and the content must not
        // come to rest beyond its end at 200.
        for (var i = 0; i < 300; i++)
            Frame();
        Assert.That(content.anchoredPosition.Y, Is.InRange(0, 200), "it glides on");
        Assert.That(view.velocity.Y, Is.Zero, "and comes to rest");
    }

    [Test]
    public void AHastyPressCountsInAListThatHasNothingToScroll()
    {
        var view = NewCanvas().Add<ScrollView>("view", width: 200, height: 200);
        view.sceneObject.Add<Image>();
        view.content = view.Add<UIRect>("content", 0, 0, 200, 150);
        AddButton(view.content, "row");
        Frame();
        Mouse(InputKind.MouseDown, 640, 360);
        // With 150 units of content in a view of 200 there is nothing to drag, so a slip of 15
        // pixels within the button remains a click.
        Mouse(InputKind.MouseMove, 640, 375);
        Mouse(InputKind.MouseUp, 640, 375);
        Assert.That(_log, Is.EqualTo(new[] { "row" }));
    }

    /// <summary>A list that goes across, or down, in a page that goes down: which of them moves.</summary>
    [TestCase(true, 0, 0, 60, "page")]
    [TestCase(true, 0, -60, 5, "list")]
    [TestCase(false, 0, 0, 60, "list")]
    [TestCase(false, 0, 0, -60, "page")] // the list is at its start: what lies above it comes
    [TestCase(false, 300, 0, 60, "page")]
    public void AListInAPageLeavesItWhatItCannotFollow(bool across, float scrolled, float right, float up, string moves)
    {
        // Makes a view that moves along one axis only and stands at its start. Inertia is off so
        // that nothing glides on after the release and blurs the comparison for the wheel.
        ScrollView NewView(Component parent, string name, float length, bool goesAcross)
        {
            var view = parent.Add<ScrollView>(name, width: 200, height: 200);
            view.sceneObject.Add<Image>();
            (view.horizontal, view.vertical, view.inertia) = (goesAcross, !goesAcross, false);
            view.content = view.Add<UIRect>("content", width: goesAcross ? length : 200, height: goesAcross ? 200 : length);
            view.normalizedPosition = new(0, 1);
            return view;
        }
        var page = NewView(NewCanvas(), "page", 800, goesAcross: false);
        // Halfway down, the page can move both ways, and the list in the middle of its content
        // lies under the pointer.
        page.normalizedPosition = new(0, .5f);
        var list = NewView(page.content!, "list", 500, across);
        list.content!.anchoredPosition += new Vector2(0, scrolled);
        Frame();
        var (before, pageBefore) = (list.content.anchoredPosition, page.content!.anchoredPosition);
        Mouse(InputKind.MouseDown, 640, 360);
        Mouse(InputKind.MouseMove, 640 + right, 360 + up);
        // The first move decides who drags and the second, a fifth longer, is what moves the
        // content.
        Mouse(InputKind.MouseMove, 640 + right * 1.2f, 360 + up * 1.2f);
        Mouse(InputKind.MouseUp, 640 + right * 1.2f, 360 + up * 1.2f);
        Assert.That((list.content.anchoredPosition != before, page.content.anchoredPosition != pageBefore), Is.EqualTo((moves == "list", moves == "page")));

        (before, pageBefore) = (list.content.anchoredPosition, page.content.anchoredPosition);
        // A finger going up and a wheel turned down both lead further down the content, hence the
        // minus. The wheel only goes up and down here, so a list that goes across leaves it to the
        // page.
        InputEvents.Add(new(InputKind.Wheel, new(640, 360), Delta: new(0, -MathF.Sign(up))));
        Frame();
        Assert.That((list.content.anchoredPosition != before, page.content.anchoredPosition != pageBefore), Is.EqualTo((moves == "list" && !across, moves == "page" || across)), "by the wheel");
    }

    [Test]
    public void AStickTellsItsFingerAndWay()
    {
        var stick = NewCanvas().Add<Image>("stick", -400, -200, 300, 300).sceneObject.Add<Joystick>();
        // The middle of the stick: 640 - 400 and 360 - 200. The second finger lies outside and
        // must not disturb it.
        InputEvents.Add(new(InputKind.FingerDown, new(240, 160), Code: 5));
        InputEvents.Add(new(InputKind.FingerDown, new(900, 400), Code: 6));
        InputEvents.Add(new(InputKind.FingerMove, new(240, 195), Code: 5));
        Frame();
        // Angles are in degrees, with 90 pointing up. The stick reports the fingerId of the touch,
        // which need not be the code of the event.
        Assert.That((stick.axis, stick.angle, stick.finger), Is.EqualTo((new Vector2(0, .5f), 90f, Input.GetTouch(0).fingerId)));
        Assert.That(Joystick.Find("stick"), Is.SameAs(stick));
        stick.EndTouch();
        // No finger is -1, because 0 is a valid id.
        Assert.That((stick.axis, stick.finger), Is.EqualTo((Vector2.Zero, -1)));
    }
}

public class ControlTests
{
    [Test]
    public void OfAGroupOneToggleStaysOn()
    {
        var canvas = NewCanvas();
        var group = canvas.Add<ToggleGroup>("group");
        var toggles = Enumerable.Range(0, 3).Select(i => canvas.Add<Image>($"{i}", i * 100 - 100).sceneObject.Add<Toggle>()).ToArray();
        var told = new List<string>();
        foreach (var toggle in toggles)
        {
            toggle.group = group;
            toggle.onValueChanged.Add(on => told.Add($"{toggle.name}{on}"));
        }
        Click(540, 360);
        Click(740, 360);
        // A click on the toggle that is on cannot switch it off, yet listeners are told once more.
        Click(740, 360);
        Assert.That(toggles.Select(t => t.isOn), Is.EqualTo(new[] { false, false, true }));
        // The toggle that goes off speaks before the one that comes on.
        Assert.That(told, Is.EqualTo(new[] { "0True", "0False", "2True", "2True" }));
    }

    [Test]
    public void TheMarkOfAToggleStaysHiddenWhateverBecomesOfTheToggle()
    {
        var box = NewCanvas().Add<Image>("box");
        var mark = box.Add<Image>("mark");
        var toggle = box.sceneObject.Add<Toggle>();
        toggle.graphic = [mark];
        // Whether a toggle takes clicks changes its look. Twenty frames of .02 seconds leave time
        // for a fade, which must not bring the mark of a switched-off toggle into sight.
        foreach (var takesClicks in (bool[])[false, true])
        {
            toggle.interactable = takesClicks;
            for (var frame = 0; frame < 20; frame++)
                Loop.Frame(.02f);
            Assert.That(mark.tint.A, Is.Zero);
        }
    }

    [Test]
    public void ASliderFollowsTheFingerWithinItsLimits()
    {
        var way = NewCanvas().Add<Image>("way", width: 200, height: 20);
        var slider = way.sceneObject.Add<Slider>();
        (slider.maxValue, slider.wholeNumbers) = (10, true);
        slider.handleRect = way.Add<Image>("handle", width: 20, height: 20).rect;
        // The way runs from 540 to 740, so this is 142 / 200 of it: 7.1, rounded to 7.
        Mouse(InputKind.MouseDown, 640 + 42, 360);
        Assert.That(slider.value, Is.EqualTo(7));
        // Far beyond the right end. A finger that pressed the slider keeps hold of it, and the
        // value stops at 10 with the handle on the edge.
        Mouse(InputKind.MouseMove, 1200, 360);
        Assert.That((slider.value, slider.handleRect.localPosition.X), Is.EqualTo((10f, 100f)));
        Mouse(InputKind.MouseUp, 1200, 360);
    }

    [Test]
    public void AFieldTakesTextAsAPlayerWritesIt()
    {
        var box = NewCanvas().Add<Image>("field", width: 300, height: 40);
        var field = box.sceneObject.Add<InputField>();
        field.textComponent = box.Add<Text>("text", width: 280, height: 40);
        field.characterLimit = 8;
        // Returning '\0' drops a character. An emoji arrives as two surrogates and so vanishes
        // whole.
        field.onValidateInput = (_, _, c) => char.IsSurrogate(c) ? '\0' : c;
        var ended = new List<string>();
        field.onEndEdit.Add(ended.Add);
        // Without focus the text goes nowhere.
        Type("nobody writes yet");
        Click(640, 360);
        // The line break becomes a space in this field and does not end the writing, as Key.Enter
        // does below.
        Type("ab 世界😀\n");
        Assert.That(field.text, Is.EqualTo("ab 世界 "));
        Press(Key.Backspace);
        // Selects the last character, which is then copied and pasted at the start, so the caret
        // stands at 1.
        Press(Key.Left, KeyModifiers.Shift);
        Press(Key.C, KeyModifiers.Control);
        Press(Key.Home);
        Press(Key.V, KeyModifiers.Control);
        Assert.That((field.text, field.caretPosition), Is.EqualTo(("界ab 世界", 1)));
        // Six characters are there and eight are allowed, so only 1 and 2 get in.
        Type("123456");
        Assert.That(field.text, Is.EqualTo("界12ab 世界"), "only so many characters");
        Assert.That(Input.GetKeyDown(Key.V), Is.False, "keys belong to the text");
        Press(Key.Enter);
        Assert.That((field.isFocused, ended.Single()), Is.EqualTo((false, "界12ab 世界")));
    }
}

public class CompositionTests
{
    [Test]
    public void TextBeingComposedIsShownInItsPlaceButNotTakenYet()
    {
        var field = NewCanvas().Add<Image>("field", width: 300, height: 40).sceneObject.Add<InputField>();
        field.textComponent = field.Add<Text>("text", width: 280, height: 40);
        field.text = "ab";
        field.Activate();
        field.caretPosition = 1;
        InputEvents.Add(new(InputKind.Composition, Text: "ni"));
        Press(Key.Backspace); // belongs to the composition
        // The composed letters show at the caret, while text keeps what was there before.
        // Backspace takes nothing from it either.
        Assert.That((field.text, field.textComponent.text), Is.EqualTo(("ab", "anib")));
        // An empty composition ends it, and only the text that follows is really entered.
        InputEvents.Add(new(InputKind.Composition, Text: ""));
        Type("你");
        Assert.That((field.text, field.textComponent.text, field.caretPosition), Is.EqualTo(("a你b", "a你b", 2)));
    }

    [Test]
    public void WhatWasTypedCanBeUndoneWordByWord()
    {
        var field = NewCanvas().Add<Image>("field", width: 300, height: 40).sceneObject.Add<InputField>();
        field.Activate();
        foreach (var letter in "two words")
            Type(letter.ToString());
        // The selection makes "!" replace everything, and that replacement is one step to undo.
        Press(Key.A, KeyModifiers.Control);
        Type("!");
        var told = new List<string> { field.text };
        for (var i = 0; i < 3; i++)
        {
            Press(Key.Z, KeyModifiers.Control);
            told.Add(field.text);
        }
        // Letters typed one by one are undone by the word, and a space goes with the word before
        // it.
        Assert.That(told, Is.EqualTo(["!", "two words", "two ", ""]));
    }

    [Test]
    public void APasswordThatNobodySeesIsWrittenAnew()
    {
        var field = NewCanvas().Add<Image>("field", width: 300, height: 40).sceneObject.Add<InputField>();
        (field.contentType, field.text) = (InputContent.Password, "old");
        field.Activate();
        // The first entry after activation replaces the whole password instead of adding to it,
        // and the rest of that entry is kept.
        Type("new");
        Assert.That(field.text, Is.EqualTo("new"));
    }
}

public class LoopListTests
{
    /// <summary>
    /// Cells taken out of use, waiting for spawn to hand them out again.
    /// </summary>
    readonly Stack<SceneObject> _pool = new();
    readonly List<int> _filled = [];
    /// <summary>
    /// Counts only cells newly made, not those from the pool, so it shows whether the list reuses
    /// what it has.
    /// </summary>
    int _made;

    LoopList NewList(int count, Func<int, float> height)
    {
        (_made, _) = (0, _filled.RemoveAll(_ => true));
        // Pooled cells belong to the scene that NewCanvas destroys next and must not turn up in
        // the new list.
        _pool.Clear();
        var list = NewCanvas().Add<LoopList>("list", width: 100, height: 200);
        list.horizontal = false;
        list.content = list.Add<UIRect>("content", width: 100, height: 0);
        list.content.sceneObject.Add<VerticalGroup>().spacing = 10;
        list.totalCount = count;
        list.spawn = _ =>
        {
            if (_pool.TryPop(out var old))
                return old;
            _made++;
            return new SceneObject("cell", ui: true);
        };
        // A cell may have served another entry before, so name and height are both set anew.
        list.fill = (cell, index, _) =>
        {
            cell.name = $"{index}";
            cell.rect!.sizeDelta = new(100, height(index));
            _filled.Add(index);
        };
        // Switched off before it is stored. The spawn above does not switch it on again.
        list.despawn = (cell, _) =>
        {
            cell.sceneObject.SetActive(false);
            _pool.Push(cell.sceneObject);
        };
        return list;
    }

    /// <summary>The entries in sight with their upper edge, counted from the top of the view.</summary>
    static string Seen(LoopList list)
    {
        Frame();
        var seen = "";
        for (var i = list.firstCell; i < list.firstCell + list.cellCount; i++)
        {
            var r = list.CellAt(i)!.rect!;
            // The view is 200 high with its middle at 0, so its upper edge is at 100 and y is
            // turned to count downward.
            var top = 100 - (r.localPosition.Y + r.rect.Top + list.content!.localPosition.Y);
            // An entry that merely touches an edge is not in sight.
            if (top < 200 && top + r.size.Y > 0)
                seen += $"{r.sceneObject.name}@{top:0} ";
        }
        return seen.TrimEnd();
    }

    [Test]
    public void WhatComesIntoTheLastRowOfAGridIsShown()
    {
        var list = NewList(7, _ => 40);
        // The cells would otherwise be laid out by two groups at once.
        EngineObject.DestroyNow(list.content!.sceneObject.Get<VerticalGroup>());
        var grid = list.content.sceneObject.Add<GridGroup>();
        (grid.cellSize, grid.spacing) = (new(45, 45), new(5));
        list.RefillCells();
        Frame();
        // Two cells of 45 fit across, so seven leave half of the fourth row empty. The eighth
        // fills it without making the content longer, and has to appear all the same.
        list.totalCount = 8;
        list.RefreshCells();
        Assert.That(list.CellAt(7), Is.Not.Null);
    }

    [Test]
    public void LinesAboveThatAreShorterThanThoughtLeaveNoGap()
    {
        var list = NewList(30, static index => index == 0 ? 190 : 10);
        list.RefillCellsFromEnd();
        Assert.That(Seen(list), Is.EqualTo("20@10 21@30 22@50 23@70 24@90 25@110 26@130 27@150 28@170 29@190"));
    }

    /// <summary>Its arrows wait for that.</summary>
    [TestCase(true)]
    [TestCase(false, Description = "it begins anew")]
    public void WhoeverTurnsAPageHearsOfItsEndAlsoWhenASwipeStopsIt(bool isSwipe)
    {
        var (list, ended) = (NewList(100, _ => 40), 0);
        list.RefillCells();
        Frame();
        list.ScrollPages(1, 50, () => ended++);
        Frame();
        Assert.That(ended, Is.Zero);
        // Either way the callback must come at once, without another frame, and just once.
        if (isSwipe)
            list.StopMovement();
        else
            list.RefillCells();
        Assert.That(ended, Is.EqualTo(1));
    }

    [Test]
    public void OnlyCellsInSightExistHoweverFarItScrolls()
    {
        var list = NewList(10_000, _ => 40);
        list.RefillCells();
        Assert.That(Seen(list), Is.EqualTo("0@0 1@50 2@100 3@150"));
        // A step is 40 + 10 = 50 units, so the way is 450,000 units or nine seconds at this speed:
        // 540 of the 600 frames.
        list.ScrollTo(9000, 50_000);
        for (var i = 0; i < 600; i++)
            Frame();
        Assert.That(Seen(list), Is.EqualTo("9000@0 9001@50 9002@100 9003@150"));
        list.verticalNormalizedPosition = 0;
        Frame();
        Assert.That(Seen(list), Does.EndWith("9999@160"));
        // Four cells are in sight at rest, which leaves two more for the edges.
        Assert.That(_made, Is.LessThanOrEqualTo(6));
    }

    [Test]
    public void RowsOfAnyHeightStayWhereTheyAreSeen()
    {
        var list = NewList(50, i => 30 + i % 7 * 20);
        list.RefillCellsFromEnd();
        Assert.That(Seen(list), Does.EndWith("49@170"));
        // Upward, where no row was measured yet, nothing may jump.
        for (var i = 0; i < 400; i++)
        {
            // Watches the second cell, as cells put in above it must not shift it on the screen.
            var before = list.CellAt(list.firstCell + 1)!;
            var y = before.transform.position.Y;
            // No further than to the start of the content, so that the view is never pulled past
            // it.
            var way = Math.Min(15, list.content!.anchoredPosition.Y);
            list.content.anchoredPosition -= new Vector2(0, way);
            Frame();
            // A cell that has left the view may have been taken back, and then its position says
            // nothing.
            if (before.activeInHierarchy)
                Assert.That(before.transform.position.Y, Is.EqualTo(y - way).Within(.1), $"step {i}");
        }
        list.StopMovement();
        // Rows are 4440 high in all with 490 of gaps, so the way up is 4730 units and needs at
        // least 316 of the 400 steps.
        Assert.That(Seen(list), Does.StartWith("0@0 1@40 2@100"));
    }

    [Test]
    public void AChangedCountAddsAndTakesBackCellsInPlace()
    {
        var list = NewList(2, _ => 40);
        list.RefillCells();
        list.totalCount = 30;
        list.RefreshCells();
        Assert.That(Seen(list), Is.EqualTo("0@0 1@50 2@100 3@150"));
        list.RefillCells(20);
        Assert.That(Seen(list), Does.StartWith("20@0"));
        // The entries in view, from 20 on, no longer exist. The list has to find its way back to
        // those that do.
        list.totalCount = 3;
        list.RefreshCells();
        for (var i = 0; i < 100; i++)
            Frame();
        Assert.That(Seen(list), Is.EqualTo("0@0 1@50 2@100"));
        list.ClearCells();
        Assert.That(list.cellCount, Is.Zero);
    }

    [Test]
    public void PagesTurnByWholeLines()
    {
        var list = NewList(50, _ => 40);
        list.RefillCells();
        var ended = 0;
        // Four whole lines fit a view, so two pages are eight lines or 400 units, done in about
        // five frames at this speed.
        list.ScrollPages(2, 5000, () => ended++);
        for (var i = 0; i < 30; i++)
            Frame();
        Assert.That((Seen(list), ended), Is.EqualTo(("8@0 9@50 10@100 11@150", 1)));
    }
}
