/*
 * Sets up the panel, switches its tabs and holds the helpers for icons, pooled rows and red points
 * that the tabs share. OnInit binds the controls; OnOpen resets the state and adds the listeners,
 * and switches the tab last, because that draws from what was reset. SwitchTab runs an entry of
 * tabActions, which hides the bag, and the tab's own action then sets patternTab and draws.
 * Listeners check patternTab to leave a hidden tab undrawn. OnLeave gives the borrowed icons and
 * effects back.
 */
using Vela.RedPoint;

namespace Vela.Client;

/// <summary>The runes of the role: worn and raised, taken apart, merged. It opens with a <see cref="BattlePatternTab"/> as a number, or with nothing.</summary>
public partial class BattlePatternPanel : PanelLogic
{
    /// <summary>
    /// The numbers are positions in tabActions, so the order must match the list given to BindTab:
    /// Decompose is 1.
    /// </summary>
    public enum BattlePatternTab { Mount, Decompose, Compose }

    const int RuneIsGone = 615101;

    BattlePatternTab patternTab;
    List<Action> tabActions = [];
    PatternBagDataView packView = null!;

    static PatternDataView Worn => Instance.Get<PatternDataView>()!;
    static string Plain(string key) => GetString(key, StringType.Null);

    public override void OnInit()
    {
        base.OnInit();
        packView = Instance.Get<PatternBagDataView>()!;
        InitMountPart();
        InitBagPart();
        InitPreviewPart();
        InitDecompose();
        InitCommonPart();
        tabActions = BindTab([
            Tab("Mount", "MountPart", ShowMount),
            Tab("Decompose", "ResolveModel", () =>
            {
                patternTab = BattlePatternTab.Decompose;
                OnDecomposeSucc(null);
            }),
            Tab("Compose", "CompoundModel", () =>
            {
                patternTab = BattlePatternTab.Compose;
                // Opens on the first entry of RuneComposeData; a missing or empty table selects
                // nothing.
                if (TemplateManager.GetTemplateData<RuneComposeData>()?.GetAll() is [var first, ..])
                    SelectSndCallBack(first);
            }),
        ]);
        BindButton(Child<Button>("Btn_Close"), HideSelf);
        BindButton(Child<Button>("Btn_BattlePatternExplain"), static () => UIManager.CreatePanel<CommonExplanation>(true, ["BattlePattern"]));

        // The name gives the button and its active mark, as "Mount" gives "MountBtn" and
        // "MountActive". The part is passed separately because its name follows no such pattern.
        ToggleTab Tab(string name, string part, Action shown) => new()
        {
            btnTab = Child<Button>(name + "Btn"), m_ActiveObj = Child(name + "Active"), m_TabPanel = Child(part),
            m_ToggleAction = () =>
            {
                HideBag(); // it belongs to the tab that was left
                shown();
            },
        };
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        packView = Instance.Get<PatternBagDataView>()!;
        OpenMountPart();
        OpenPreviewPart();
        OpenDecompse();
        OpenCommonPart();
        InitRedPoints();
        // A first parameter that is not a number, or none at all, opens Mount.
        SwitchTab(showParams is [int tab, ..] ? tab : (int)BattlePatternTab.Mount);
    }

    /// <summary>
    /// An open panel changes its tab only when a number is given; otherwise it stays where it is.
    /// </summary>
    public override void OnRefresh(Args? showParams)
    {
        if (showParams is [int tab, ..])
            SwitchTab(tab);
    }

    /// <summary>
    /// A number outside the list, such as -1 or 3, does nothing.
    /// </summary>
    public void SwitchTab(int tab) => tabActions.ElementAtOrDefault(tab)?.Invoke();

    protected override void OnLeave()
    {
        HideBag();
        CloseMountPart();
        ClearDecomposeEffs();
        CloseCommonPart();
        ClosePreviewPart();
    }

    public static string GetNameWithLv(PackDataViewPatternItem? rune) => rune?.itemInfo is { } info ? GetNameWithLv(info, rune.level) : "";
    public static string GetNameWithLv(ItemInfo itemInfo, int level) => $"<color={itemInfo.nameColor}>{UtilsItem.GetName(itemInfo)} LV.{level}</color>";

    /// <summary>The cell of a rune, which the caller gives back.</summary>
    static NormalItem? ShowIcon(NormalItem? cell, SceneObject holder, ItemInfo? info, Action? click = null, bool tip = false, int count = 0)
    {
        // Only null loads a new cell, so a caller that keeps the result and passes it in again
        // reuses it. RefreshDescompose keeps none and gives its icons back through their holder.
        cell ??= UIManager.LoadNormalItem();
        cell.Alive()?.transform.AttachTo(holder.transform);
        cell.Alive()?.Open([new NormalItem.NormalItemParam { itemInfo = info, num = count, btnAction = click, showTip = tip }]);
        return cell;
    }

    /// <summary>
    /// Takes the variable by reference and empties it, so a second call finds null and doesn't
    /// recycle the same cell twice.
    /// </summary>
    static void GiveBack(ref NormalItem? cell)
    {
        if (cell is not null)
            UIManager.RecycleNormalItem(cell);
        cell = null;
    }

    /// <summary>The cells of runes below a holder that is itself given back.</summary>
    static void GiveBackIcons(SceneObject holder)
    {
        // Goes from the last child to the first: when a child leaves the holder, the ones still to
        // come keep their index. Going forward, the child after it would be skipped.
        for (var i = holder.transform.childCount - 1; i >= 0; i--)
            UIManager.RecycleNormalItem(holder.transform.GetChild(i));
    }

    /// <summary>
    /// The pool must be the one AddRow took the rows from, as every child of the parent is pushed
    /// into it.
    /// </summary>
    static void GiveBackRows(string pool, SceneObject parent)
    {
        for (var i = parent.transform.childCount - 1; i >= 0; i--)
            PoolManagerUtils.PushPrefab(pool, parent.transform.GetChild(i).sceneObject);
    }

    static UICommonBind? AddRow(string pool, SceneObject template, SceneObject parent)
    {
        // Null means that there is no row to fill, and callers then leave that property out.
        if (PoolManagerUtils.PopPrefab(pool, template) is not { } row)
            return null;
        row.transform.AttachTo(parent.transform);
        // A row from the pool is moved to the end, so the rows stand in the order they were added.
        row.transform.SetAsLastSibling();
        row.SetActive(true);
        return row.Get<UICommonBind>();
    }

    // Red points

    static RuneMountRPNode? MountNode => Instance.Get<RedPointControl>()?.GetRPNode("BattlePatternPanel_0_RedPoint") as RuneMountRPNode;
    /// <summary>
    /// Looked up at each use. A missing control or node, or one of another type, gives null, and
    /// the red point is then off.
    /// </summary>
    static RuneDecomposeRPNode? DecomposeNode => Instance.Get<RedPointControl>()?.GetRPNode("BattlePatternPanel_1_RedPoint") as RuneDecomposeRPNode;

    /// <summary>
    /// Each listener is followed by a direct call, so the points are right before the first notice
    /// comes.
    /// </summary>
    void InitRedPoints()
    {
        Listeners.Add(MountNode?.runeUserDelegate, RefreshRedPoint);
        RefreshRedPoint(null);
        Listeners.Add(DecomposeNode?.runeUserDelegate, RefreshComposeRedPoint);
        RefreshComposeRedPoint(null);
    }

    /// <summary>
    /// A place that is missing in pointDic counts as off. The point in the details copies that of
    /// the chosen place and is left as it was while nothing is chosen.
    /// </summary>
    void RefreshRedPoint(Args? args)
    {
        var points = MountNode?.pointDic;
        for (var place = 1; place <= patternRoots.Length; place++)
        {
            var red = points?.GetValueOrDefault(place) == true;
            patternRoots[place - 1].Show("redPoint", red);
            if (selectPatternItem is not null && place == selectRealPatternIdx)
                mountPart.Show("redPoint", red);
        }
    }

    /// <summary>
    /// It is the mark of taking apart that is drawn here, from DecomposeNode.
    /// </summary>
    void RefreshComposeRedPoint(Args? args) => decomposePart.Show("RedPoint", DecomposeNode?.ShowRed == true);
}
