/*
 * Shows one group's titles as a list, with details of the chosen one beside it. OnOpen sorts the
 * group by worth and picks the first choice; a click on a row goes through Choose, which redraws
 * and then tells the owner by WhenChosen. Rows are TitleItem panels that get the click action with
 * their arguments. The countdown runs until OnClose stops it.
 */
namespace Vela.Client;

/// <summary>The titles of a group, and what the chosen one is about. Opened with the <see cref="TitleGroup"/>.</summary>
public sealed class TitleGroupPage : SubPanelLogic
{
    TitleTime _time = null!;
    List<TitleItemTpl> _titles = [];
    /// <summary>
    /// The id of the chosen title; 0 means none, as when the group is empty.
    /// </summary>
    int _chosen;

    internal int Chosen => _chosen;
    /// <summary>
    /// Runs after a click but not after OnOpen, so whoever opens the page must read Chosen itself.
    /// </summary>
    internal Action? WhenChosen { get; set; }

    public override void OnInit()
    {
        base.OnInit();
        _time = new("TitleTimeDown", Child<Text>("Tex_time"));
        BindButton(Child<Button>("Btn_Check"), () => MessageHandler.EquipTitle(_chosen));
    }

    /// <summary>Begins with the title that the role wears, if it is one of these; otherwise with one that it could wear.</summary>
    public override void OnOpen(Args? args)
    {
        _titles = args is [TitleGroup group, ..] ? [.. (TitleItemData.GetTitleItemsByType((int)group) ?? []).OrderBy(TitleProperties.Worth)] : [];
        var first = _titles.FindIndex(static title => title.ID == Role?.selectTitle);
        // FindIndex gives -1 when the role holds none of these, and Max turns that into 0, the
        // title of least worth. With worths 10, 20 and 30 and just the second held, the choice is
        // index 1.
        if (first < 0)
            first = Math.Max(0, _titles.FindIndex(static title => Role?.GetTitleRecordItem(title.ID) is not null));
        _chosen = _titles.ElementAtOrDefault(first)?.ID ?? 0;
        OnRefresh(null);
    }

    void Choose(int title)
    {
        // Set before the redraw and the callback, since both read it.
        _chosen = title;
        OnRefresh(null);
        WhenChosen?.Invoke();
    }

    public override void OnRefresh(Args? args)
    {
        Child<LoopList>("UILoopVerticalScroll").Show(_titles, (TitleItem row, TitleItemTpl title) => row.Open([title.ID, title.ID == _chosen, (Action)(() => Choose(title.ID))]),
            of: _titles, from: _titles.FindIndex(title => title.ID == _chosen));
        ShowChosen();
    }

    public override void OnClose()
    {
        base.OnClose();
        _time.Stop();
    }

    void ShowChosen()
    {
        // Without the test for 0, a role whose selectTitle is 0 would count as wearing the missing
        // choice. The three buttons below exclude one another: not held, held and worn, held but
        // not worn.
        var (isHeld, isWorn) = (Role?.GetTitleRecordItem(_chosen) is not null, _chosen != 0 && Role?.selectTitle == _chosen);
        Show("Chosen", _chosen != 0);
        Show("Btn_Locked", !isHeld);
        Show("Btn_Normal", isHeld && isWorn);
        Show("Btn_Check", isHeld && !isWorn);
        _time.Show(Role?.GetTitleValidTime(_chosen) ?? -1);
        if (_chosen == 0)
            return;
        Write("Tex_name", GetString(_chosen, StringType.TitleName));
        Write("Tex_about", GetString(_chosen, StringType.TitleDec));
        TitleProperties.Show(Names, "Tex_solo_prop_", TitleItemData.GetPack(_chosen));
    }
}

/// <summary>A title in the list. Opened with its id, whether it is the chosen one, and what a click does.</summary>
public sealed class TitleItem : SubPanelLogic
{
    TitlePicture _picture = null!;
    int _title;

    public override void OnInit()
    {
        base.OnInit();
        _picture = new(Child("Picture").transform);
    }

    public override void OnOpen(Args? args)
    {
        if (args is not [int title, bool isChosen, Action choose])
            return;
        // The list is shown again on each choice, so the picture is loaded anew just when the row
        // gets another title.
        if (_title != title)
            _picture.Show(_title = title);
        Show("SelectEffect", isChosen);
        Show("ImgLock", Role?.GetTitleRecordItem(title) is null);
        BindButton(Get<Button>(), choose, ButtonAniType.none);
    }

    public override void OnClose()
    {
        base.OnClose();
        // Forgetting the id makes the next opening load the picture again, even for the same
        // title, as it is cleared here.
        _title = 0;
        _picture.Clear();
    }
}
