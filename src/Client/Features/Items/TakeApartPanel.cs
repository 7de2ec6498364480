namespace Vela.Client;

/// <summary>Takes many things of a kind apart at once: the player chooses them one by one, or all up to a colour.</summary>
/// <typeparam name="T">How their container has them.</typeparam>
/// <param name="colors">The family of texts for the colours.</param>
public abstract class TakeApartPanel<T>(string colors) : PanelLogic where T : PackDataViewBaseItem
{
    const int TooMany = 130012, FirstColor = 2, LastColor = 5;

    UIDropdown dropdown_Color = null!;
    int maxSelNum;
    List<T> _things = [];
    /// <summary>By their own ids: their places may go to others.</summary>
    readonly List<string> _chosen = [];

    /// <summary>In the order in which they are shown.</summary>
    protected abstract List<T> Things { get; }
    protected abstract IChanging Changes { get; }
    /// <summary>What one brings.</summary>
    protected abstract int Gain(T thing);
    protected abstract NormalItem.NormalItemParam Cell(T thing);
    protected abstract void Send(IEnumerable<T> things);

    IEnumerable<T> Chosen => _chosen.Select(id => _things.Find(thing => thing.uniqueId == id)).OfType<T>();

    public override void OnInit()
    {
        base.OnInit();
        dropdown_Color = Child<UIDropdown>("dropdown_Color");
        maxSelNum = GameConfigManager.GetIntVal("MaxResolve");
        dropdown_Color.AddOptions([Local("ClearAll"), .. Enumerable.Range(FirstColor, LastColor - FirstColor + 1).Select(color => Local($"{colors}{color}"))]);
        dropdown_Color.onValueChanged.Add(_ => SelectList());
        BindButton(Child<Button>("btn_Close"), HideSelf);
        BindButton(Child<Button>("btn_Decompose"), TakeApart);
        BindButton(Child<Button>("btn_Help"), () => Show("tip_Help", !Child("tip_Help").activeSelf));
        BindButton(Child<Button>("tip_Help"), () => Show("tip_Help", false));
    }

    /// <param name="showParams">The thing whose tip leads here: it alone is chosen then.</param>
    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        Show("tip_Help", false);
        Follow(ShowBag, Changes);
        _things = Things;
        dropdown_Color.value = showParams is [T] ? 0 : 1;
        SelectList();
        if (showParams is [T one])
            Select(isOn: true, one.uniqueId);
    }

    protected override void OnLeave() => _chosen.Clear();

    /// <summary>What was chosen stays chosen while it is there.</summary>
    void ShowBag()
    {
        _things = Things;
        _chosen.RemoveAll(id => !_things.Exists(thing => thing.uniqueId == id));
        Show("tip_Empty", _things.Count == 0);
        Write("txt_Patches", Chosen.Sum(Gain).ToString());
        Child<Button>("btn_Decompose").ShowReady(_chosen.Count > 0 ? null : Local("ChooseThings"));
        Child<LoopList>("scroll_Bag").Show(_things, (NormalItem cell, T thing) =>
        {
            var shown = Cell(thing);
            shown.bToggle = _chosen.Contains(thing.uniqueId);
            shown.toggleAction = isOn => Select(isOn, thing.uniqueId);
            cell.Open([shown]);
        });
    }

    /// <summary>What can be spared up to the colour of the list; nothing for its first entry.</summary>
    void SelectList()
    {
        _chosen.Clear();
        if (dropdown_Color.value > 0)
            _chosen.AddRange(Spare.Choose(_things).Where(thing => thing.itemInfo!.iColorLevel <= dropdown_Color.value + 1).Take(maxSelNum).Select(static thing => thing.uniqueId));
        ShowBag();
    }

    void Select(bool isOn, string thing)
    {
        if (isOn == _chosen.Contains(thing))
            return;
        if (!isOn)
            _chosen.Remove(thing);
        else if (_chosen.Count < maxSelNum)
            _chosen.Add(thing);
        else
            SystemText.ShowNoneSystemText(TooMany, null);
        ShowBag();
    }

    void TakeApart() => Spare.Ask(Chosen, () =>
    {
        var things = Chosen.ToArray(); // where they lie now
        HideSelf();
        Send(things);
    });
}
