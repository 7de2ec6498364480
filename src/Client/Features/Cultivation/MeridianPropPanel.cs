/*
 * Shows the role's breathing level, its properties now and at the next level, and the teas that
 * bring experience. OpenPropPanel draws everything from the role's present values, at opening and
 * again when level, experience, used teas or bag change. Drinking just sends a message, and the
 * display follows from those changes. The property rows are borrowed from a pool and listed in
 * propItemList until the next drawing or until the panel is left.
 */
namespace Vela.Client;

/// <summary>How deep the role breathes: what that gives, and the teas that help.</summary>
public sealed class MeridianPropPanel : PanelLogic
{
    const string RowPool = "Prefab_PropPrefab";

    Button? closePropPanelBtn;
    SceneObject _template = null!;
    LevelBar _bar = null!;
    readonly List<SceneObject> propItemList = [];

    public override void OnInit()
    {
        base.OnInit();
        _template = Child("PropPrefab");
        _bar = new(Child<UISlider>("slider_Exp"), Child<Text>("txt_Exp"));
        BindButton(closePropPanelBtn = Child<Button>("ExtraBackBtn"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (Role is not { } role)
            return;
        Follow(OpenPropPanel, role.ChangesOf("MeridianLevel"), role.ChangesOf("MeridianExp"), role.useMeridianItem, role.BagChanges);
        OpenPropPanel();
    }

    public void OpenPropPanel()
    {
        if (Role is not { } role)
            return;
        var (level, exp) = (role.meridianLevel, role.ReadInt("MeridianExp"));
        // No row for the level above means that the last level is reached.
        var next = MeridianLevelData.GetTpl(level + 1);
        Write("txt_Level", Local("11", level));
        if (next is null)
            _bar.ShowComplete(Local("BreathLast"));
        else
            _bar.Show(level, exp, next.NeedExp);
        // A level without a pack is shown with the values of an empty one.
        ShowProperties(MeridianLevelData.GetTpl(level)?.Pack ?? new(), next?.Pack);
        Child<LoopList>("list_Teas").Show([.. TemplateManager.GetTemplateData<MeridianExpItemData>()?.GetAll() ?? []], ShowTea);
    }

    void ShowProperties(BasePropTpl now, BasePropTpl? next)
    {
        // Each drawing adds its rows anew, so without this the old ones would remain beside them.
        RecyclePropItem();
        foreach (var (name, present, grown) in UtilsProp.NowAndNext(now, next))
        {
            if (AssetManager.Spawn(RowPool, _template) is not { } row)
                return;
            propItemList.Add(row);
            row.transform.AttachTo(_template.transform.parent);
            // Pooled rows may stand anywhere under the parent; this puts them in the order of the
            // properties.
            row.transform.SetAsLastSibling();
            row.SetActive(true);
            var names = row.Get<UICommonBind>()!;
            names.Write("txt_Name", Local(name));
            names.Write("txt_Now", UtilsProp.GetPorpValueStr(name, present));
            // At the last level the place stays blank rather than showing a value that is not to
            // come.
            names.Write("txt_Next", next is null ? "" : UtilsProp.GetPorpValueStr(name, grown));
            names.Show("mark_Next", next is not null);
        }
    }

    /// <summary>Of each kind only so many cups help.</summary>
    void ShowTea(UICommonBind row, TplMeridianExpItem tea)
    {
        if (Role is not { } role || UtilsItem.GetItemInfo(tea.ID, 0) is not { } info)
            return;
        var (drunk, owned) = (role.useMeridianItem.GetUseNumById(tea.ID), role.GetItemCountByItemId(tea.ID));
        BindIcon(row.Get<UIImage>("img_Frame"), UtilsItem.GetItemFrame(info.iColorLevel));
        BindIcon(row.Get<UIImage>("img_Icon"), info.strPhoto);
        row.Write("txt_Name", $"{UtilsItem.GetColorName(info)}  x{owned}");
        row.Write("txt_Cups", Local("BreathCups", drunk, tea.MaxUseNum));
        var drink = row.Get<Button>("btn_Drink")!;
        // The limit is named before the empty bag: 10 of 10 drunk with 3 owned says EnoughOfIt, 4
        // of 10 with none owned says NoneInBag. Null stands for no hindrance.
        drink.ShowReady(drunk >= tea.MaxUseNum ? Local("EnoughOfIt") : owned > 0 ? null : Local("NoneInBag"));
        BindButton(drink, () =>
        {
            // The bag is asked again at the tap. The message needs the unique id of one entry in
            // the bag, not the kind of tea, so the first entry is taken.
            if (role.HaveEnoughItem(tea.ID, 1, jumpTo: true) && role.GetPackageItemData().GetListByItemId(tea.ID) is [var cup, ..])
                MessageHandler.OnLogicUseItem(cup.uniqueId, 1);
        });
    }

    public void RecyclePropItem()
    {
        foreach (var row in propItemList)
            AssetManager.Despawn(row);
        // Cleared along with the return, so that no row is given back twice.
        propItemList.Clear();
    }

    protected override void OnLeave() => RecyclePropItem();
}
