/*
 * Shows the level that the role's looks have reached together, as a page within the wardrobe.
 * InitLevelView has to run first, since it keeps the view in _level and binds the buttons that
 * open and close it. ShowLevelView reads the role and its level row afresh at each opening, and
 * PackOf turns a level into its properties for the list of present and next values.
 */
namespace Vela.Client;

public sealed partial class FashionPanel // what all looks together bring
{
    UICommonBind _level = null!;

    /// <summary>A property at this level and at the next one.</summary>
    public sealed class FashionPropItem : SubPanelLogic
    {
        public void Show(string name, int now, int next)
        {
            Write("CurName", Local(name));
            Write("CurValue", UtilsProp.GetPorpValueStr(name, now));
            Write("NextValue", UtilsProp.GetPorpValueStr(name, next));
            Show("UpImg", next != 0);
        }
    }

    void InitLevelView(UICommonBind level)
    {
        _level = level;
        BindButton(_left.Get<Button>("Btn_fashionLevelView"), ShowLevelView);
        BindButton(level.Get<Button>("Btn_Close"), HideLevelView);
        BindButton(level.Get<Button>("Btn_ShopBug"), () =>
        {
            HideSelf();
            UIManager.CreatePanel<ShopPanel>(true, [ShopEnum.FashionShop]);
        });
    }

    void ShowLevelView()
    {
        _level.sceneObject.SetActive(true);
        if (_role is not { } role || FashionLevelData.GetTpl(role.fashionLv) is not { } row)
            return;
        _level.Write("Text_FashionLevelValue", role.fashionLv.ToString());
        // The cast keeps the fraction: 30 of 120 gives 0.25, where whole numbers would give 0. A
        // row that asks for no experience shows a full bar and avoids a division by zero.
        _level.Get<Slider>("Slider")!.value = row.Exp > 0 ? (float)role.fashionExp / row.Exp : 1;
        _level.Write("Text_Precess", $"{role.fashionExp} / {row.Exp}");
        if (PackOf(row) is not { } pack)
            return;
        _level.Get<LoopList>("UIScroll")!.Show(UtilsProp.NowAndNext(pack, PackOf(FashionLevelData.GetTpl(role.fashionLv + 1))),
            static (FashionPropItem line, (string Name, int Now, int Next) property) => line.Show(property.Name, property.Now, property.Next));
    }

    /// <summary>
    /// Null passes through, so a level without a row gives no pack. That ends ShowLevelView early
    /// for the present level, but is handed on to NowAndNext for the next one.
    /// </summary>
    static BasePropTpl? PackOf(FashionLevelTpl? level) =>
        level is null ? null : TemplateManager.GetTemplateData<ApperancePackData>()?.GetTemplate(level.PropertyPak, allowNull: true);

    void HideLevelView() => _level.sceneObject.SetActive(false);
}
