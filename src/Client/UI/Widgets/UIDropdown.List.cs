/*
 * Builds the open list from copies of the template and takes it down again. Show checks the
 * template until that has succeeded once, copies it, fills the copy with an item for each option,
 * turns it where it would leave the canvas and puts a blocker beneath it. A click on an item goes
 * through OnSelectItem to the value and on to Hide, and a click on the blocker goes to Hide
 * directly. Hide drops the blocker at once but lets the list fade, so m_Dropdown stays set until
 * EndList, and until then Show does nothing.
 */
namespace Vela.Client;

public partial class UIDropdown // the list while it is open
{
    const int ListOrder = 30000;
    const float FadeSeconds = .15f;

    readonly List<UIDropdownItem> m_Items = [];
    SceneObject? m_Dropdown, m_Blocker;
    Routine? _closing;
    bool validTemplate;

    /// <summary>Opens the list.</summary>
    public void Show()
    {
        if (!IsInteractable || m_Dropdown != null || !validTemplate && !SetupTemplate())
            return;
        if (Canvas.Of(transform) is not { } canvas)
        {
            onEmptyClick?.Invoke();
            return;
        }
        m_Dropdown = CreateDropdownList(template!.sceneObject);
        m_Dropdown.name = "UIDropdown List";
        m_Dropdown.transform.SetParent(template!.parent, keepWorld: false);
        m_Dropdown.SetActive(true);

        // This is the item inside the copied list, not the one in the template. It stays as the
        // pattern for the copies and for the measurements, so it is hidden only after both are
        // done.
        var item = m_Dropdown.GetInChildren<UIDropdownItem>()!;
        AddItems(item);
        PlaceItems(item);
        KeepInside(m_Dropdown.rect!, (UIRect)item.transform.parent!, canvas.rect);
        item.sceneObject.SetActive(false);
        m_Blocker = CreateBlocker(canvas);
    }

    void AddItems(UIDropdownItem source)
    {
        UIToggle? before = null;
        for (var i = 0; i < options.Count; i++)
        {
            var toggle = AddItem(options[i], source, m_Items).toggle!;
            // Set before the listener is added, otherwise marking the current option would count
            // as a choice and close the list.
            toggle.isOn = m_Value == i;
            toggle.onValueChanged.Add(_ => OnSelectItem(toggle));
            if (toggle.isOn)
                toggle.Focus();
            if (before is not null)
            {
                // Links neighbours both ways for keys or a gamepad; the first and last item get no
                // link outwards.
                before.selectOnDown = before.selectOnRight = toggle;
                toggle.selectOnUp = toggle.selectOnLeft = before;
            }
            before = toggle;
        }
    }

    UIDropdownItem AddItem(OptionData option, UIDropdownItem source, List<UIDropdownItem> into)
    {
        var item = CreateItem(source);
        item.transform.SetParent(source.transform.parent, keepWorld: false);
        item.sceneObject.SetActive(true);
        item.toggle!.isOn = false;
        if (item.text.Alive() is { } text)
        {
            text.bTransferred = m_bTransferred;
            text.text = option.text;
        }
        Show(item.image, option.image);
        into.Add(item);
        return item;
    }

    /// <summary>The first option on top; the content keeps the margins that it had around the item of the template.</summary>
    void PlaceItems(UIDropdownItem source)
    {
        var (item, content) = (source.rectTransform!, (UIRect)source.transform.parent!);
        var height = item.size.Y;
        // Margins around the pattern item: below is positive and above negative. With an item 20
        // high centred in content 28 high they are 4 and -4, so three options make the content 60
        // + 4 + 4 = 68 high.
        var below = item.rect.Bottom - content.rect.Bottom + item.localPosition.Y;
        var above = item.rect.Top - content.rect.Top + item.localPosition.Y;
        content.SetSize(1, height * m_Items.Count + below - above);
        for (var i = 0; i < m_Items.Count; i++)
        {
            var place = m_Items[i].rectTransform!;
            (place.anchorMin, place.anchorMax) = (place.anchorMin with { Y = 0 }, place.anchorMax with { Y = 0 });
            // With both anchors at the bottom, Y counts from the content's lower edge. In the same
            // example, with the pivot at .5, the first item lies at 4 + 20 * 2.5 = 54 and the last
            // at 14.
            place.anchoredPosition = place.anchoredPosition with { Y = below + height * (m_Items.Count - 1 - i + place.pivot.Y) };
            place.sizeDelta = place.sizeDelta with { Y = height };
        }
    }

    /// <summary>Mirrors the list on each axis on which it would reach beyond the canvas. A short one stays next to the control.</summary>
    static void KeepInside(UIRect list, UIRect content, UIRect canvas)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        for (var axis = 0; axis < 2; axis++)
        {
            // Read anew for each axis, because a flip on the first one moves the corners.
            list.GetWorldCorners(corners);
            foreach (var corner in corners)
            {
                var at = canvas.InverseTransformPoint(corner)[axis];
                if (at >= canvas.rect.Min[axis] - .5f && at <= canvas.rect.Max[axis] + .5f)
                    continue;
                list.Flip(axis);
                if (content.size[axis] < list.size[axis])
                    content.Flip(axis);
                // One corner outside is enough; a second flip on the same axis would undo the
                // first.
                break;
            }
        }
    }

    void OnSelectItem(UIToggle toggle)
    {
        toggle.SetIsOnSilently(true); // the chosen one may have been clicked again
        // The pattern item has to be the first child of its parent, with the copies behind it in
        // the order of the options: sibling 3 is option 2.
        var chosen = toggle.transform.siblingIndex - 1; // after the item of the template
        if (chosen < 0)
            return;
        value = chosen;
        // Also reached when the same option is chosen again: the setter of value then returns
        // early without raising onValueChanged, but the list still closes.
        Hide();
    }

    /// <summary>Closes the list, which fades away.</summary>
    public void Hide()
    {
        // A fade that is already running is not started twice.
        if (m_Dropdown != null && IsActive && _closing is null)
            _closing = StartRoutine(FadeList());
        EndBlocker();
        var own = sceneObject.rect!;
        own.sizeDelta = own.sizeDelta with { Y = m_DefaultHeight };
        if (IsActive)
            Focus();
        if (transform.parent is UIRect above && above.sceneObject.Get<LineGroup>() is not null)
            Layout.RebuildNow(above);
    }

    IEnumerator FadeList()
    {
        var group = m_Dropdown!.GetOrAdd<CanvasGroup>();
        // The fading list no longer takes clicks, so a late one can't choose another option.
        group.blocksHits = false;
        group.AlphaTo(0, FadeSeconds).InRealTime();
        yield return Wait.RealSeconds(FadeSeconds);
        EndList();
    }

    void EndList()
    {
        // Items are handed over before their list is destroyed, so an override of DestroyItem
        // still finds them alive.
        foreach (var item in m_Items)
            if (item.IsAlive())
                DestroyItem(item);
        m_Items.Clear();
        if (m_Dropdown != null)
            DestroyDropdownList(m_Dropdown);
        m_Dropdown = null;
        // Unless this is cleared, the next Hide would take the fade for still running and leave
        // the list open.
        _closing = null;
    }

    void EndBlocker()
    {
        if (m_Blocker != null)
            DestroyBlocker(m_Blocker);
        m_Blocker = null;
    }

    /// <summary>A list that was open when the screen was hidden would keep this from ever opening again.</summary>
    protected override void Disabled()
    {
        base.Disabled();
        EndList();
        EndBlocker();
    }

    protected virtual SceneObject CreateDropdownList(SceneObject template) => Copy(template);
    protected virtual void DestroyDropdownList(SceneObject dropdownList) => DestroyNow(dropdownList);
    /// <summary>
    /// An override must return an item with its toggle and rectTransform set, as AddItem and
    /// PlaceItems use them unchecked.
    /// </summary>
    protected virtual UIDropdownItem CreateItem(UIDropdownItem itemTemplate) => Copy(itemTemplate);
    /// <summary>Items go with their list.</summary>
    protected virtual void DestroyItem(UIDropdownItem item) { }

    /// <summary>Catches clicks beside the list.</summary>
    protected virtual SceneObject CreateBlocker(Canvas rootCanvas)
    {
        var blocker = new SceneObject("Blocker", ui: true) { layer = sceneObject.layer };
        blocker.transform.SetParent(rootCanvas.transform, keepWorld: false);
        blocker.rect!.Stretch();
        Lift(blocker, ListOrder - 1);
        // Invisible, but the image is what gives the button an area to be hit.
        blocker.Add<UIImage>().color = Color.Clear;
        blocker.Add<Button>().onClick.Add(Hide);
        return blocker;
    }

    protected virtual void DestroyBlocker(SceneObject blocker) => DestroyNow(blocker);

    static void Lift(SceneObject o, int order)
    {
        var canvas = o.GetOrAdd<Canvas>();
        (canvas.overrideSorting, canvas.sortingOrder) = (true, order);
        // A canvas of its own needs its own raycaster for its contents to be clicked.
        o.GetOrAdd<CanvasRaycaster>();
    }

    /// <summary>Checks the template and makes its item ready to be copied.</summary>
    bool SetupTemplate()
    {
        validTemplate = false;
        if (template == null)
        {
            LogHelper.Error($"{name} has no template: it needs a list with a UIToggle in it, which serves as the item.");
            return false;
        }
        // Active only while it is searched and set up; both ways out below switch it off again.
        template.sceneObject.SetActive(true);
        var toggle = template.sceneObject.GetInChildren<UIToggle>();
        if (Fault(toggle) is { } fault)
        {
            LogHelper.Error($"{name} can't open its list. {fault}");
            template.sceneObject.SetActive(false);
            return false;
        }
        var item = toggle!.sceneObject.GetOrAdd<UIDropdownItem>();
        (item.text, item.image, item.toggle, item.rectTransform) = (itemText, itemImage, toggle, (UIRect)toggle.transform);
        Lift(template.sceneObject, ListOrder);
        template.sceneObject.GetOrAdd<CanvasGroup>();
        template.sceneObject.SetActive(false);
        return validTemplate = true;
    }

    /// <summary>
    /// Returns what is wrong, or null if the template can be used. The check for a missing item has
    /// to come first, since IsOutside relies on it. A text or image that isn't assigned is no
    /// fault.
    /// </summary>
    string? Fault(UIToggle? item)
    {
        bool IsOutside(Component? part) => part != null && !part.transform.IsBelow(item!.transform);
        if (item is null || item.transform == template)
            return "The template needs a child with a UIToggle, which serves as the item.";
        // PlaceItems and Show cast this parent to UIRect.
        if (item.transform.parent is not UIRect)
            return "The parent of its item must have a rectangle.";
        if (IsOutside(itemText))
            return "The item's text must be on the item or below it.";
        return IsOutside(itemImage) ? "The item's image must be on the item or below it." : null;
    }
}
