/*
 * Draws one jade as a row and remembers which of the states it was in when last drawn. OnOpen
 * takes the jade from its arguments and RefreshUI combines three sources: the table row, the
 * role's jades and the owning panel's red points and selection. The panel must be set before the
 * row is opened, as RefreshUI draws nothing without it. A click is only passed on to the panel.
 */
namespace Vela.Client;

/// <summary>A jade in the list of the <see cref="JadeBranchiatePanel"/>. Opened with its row.</summary>
public sealed class JadeItem : SubPanelLogic
{
    /// <summary>
    /// None lasts until the first full RefreshUI; StateOf gives one of the other three.
    /// </summary>
    public enum CurJadeState { Locked, CanActive, Getted, None }

    const string LevelText = "11", CanHave = "9", NotFound = "461";

    public JadeBranchiatePanel? jadeBranchiatePanel { get; set; }
    public CurJadeState jadeState { get; private set; } = CurJadeState.None;
    public JadeMainTpl? tpl { get; private set; }

    public override void OnInit()
    {
        BindButton(Get<Button>(), () => jadeBranchiatePanel.Alive()?.OnSelectJadeItem(this));
    }

    public override void OnOpen(Args? args)
    {
        if (args is [JadeMainTpl jade])
        {
            tpl = jade;
            RefreshUI();
        }
        else
            sceneObject.SetActive(false);
    }

    protected override void OnLeave() => SetSelect(false);

    public void SetSelect(bool selected) => Show("Img_PitchOn", selected);
    public void SetRedPoint(bool red) => Show("RedPoint", red);

    public void RefreshUI()
    {
        if (tpl is not { } jade || jadeBranchiatePanel.Alive() is not { } panel)
            return;
        var icon = Child<UIImage>("Img_JadeIcon1");
        icon.sceneObject.SetActive(jade.Icon.Length > 0);
        if (jade.Icon.Length > 0)
            BindIcon(icon, jade.Icon);
        SetRedPoint(panel.GetActiveRedPoint(jade.ID, jade.Type) || panel.GetLevelRedPoint(jade.ID, jade.Type));
        BindIcon(Child<UIImage>("ImageQuality"), UtilsItem.GetItemFrame(jade.Quality));
        Write("Tex_JadeName1", LabelTool.Quality(GetString(jade.ID, StringType.JadeName), jade.Quality));
        jadeState = StateOf(jade.ID);
        var level = Child<Text>("Tex_JadeLevel1");
        // Hidden just for an owned jade that isn't Levelled, as it has no level worth showing.
        level.sceneObject.SetActive(jadeState != CurJadeState.Getted || jade.Type == JadeMainTpl.Levelled);
        // Getted means that this same lookup has just found the jade, so the item can't be null
        // here.
        level.text = jadeState == CurJadeState.Getted
            ? Local(LevelText, Instance.Get<JadeDataView>()!.GetDataViewItem(jade.ID)!.level)
            : Local(jadeState == CurJadeState.CanActive ? CanHave : NotFound);
        SetSelect(panel.IsSelected(jade.ID));
    }

    /// <summary>
    /// Owning is checked first and wins over items in the bag. Otherwise 5 found of 5 needed gives
    /// CanActive, while 3 of 5, no role or no answer from the check gives Locked.
    /// </summary>
    internal static CurJadeState StateOf(int jade) =>
        Instance.Get<JadeDataView>()!.GetDataViewItem(jade) is not null ? CurJadeState.Getted
        : Role?.CheckJadeActiveItem(jade) is [var has, var needed, _] && has >= needed ? CurJadeState.CanActive : CurJadeState.Locked;
}
