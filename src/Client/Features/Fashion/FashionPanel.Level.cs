namespace Vela.Client;

public sealed partial class FashionPanel // what all looks together bring
{
    const string LinePool = "Prefab_Fashion_PropItem";

    UICommonBind _level = null!;
    List<(string Name, int Now, int Next)> _lines = [];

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
        _level.Get<Text>("Text_FashionLevelValue")!.text = role.fashionLv.ToString();
        _level.Get<Slider>("Slider")!.value = row.Exp > 0 ? (float)role.fashionExp / row.Exp : 1;
        _level.Get<Text>("Text_Precess")!.text = $"{role.fashionExp} / {row.Exp}";
        if (PackOf(row) is not { } pack)
            return;
        _lines = UtilsProp.NowAndNext(pack, PackOf(FashionLevelData.GetTpl(role.fashionLv + 1)));
        LoopScrollManager.Start(_level.Get<LoopList>("UIScroll"), _lines.Count, (line, index, _) => line.Get<FashionPropItem>()!.Show(_lines[index].Name, _lines[index].Now, _lines[index].Next),
            static (line, _) => UIManager.RecycleCommonUI<FashionPropItem>(LinePool, line.sceneObject), _ => UIManager.LoadCommonUIs<FashionPropItem>(LinePool, _level.Get<SceneObject>("PropBaseItem")!)?.sceneObject);
    }

    static BasePropTpl? PackOf(FashionLevelTpl? level) =>
        level is null ? null : TemplateManager.GetTemplateData<ApperancePackData>()?.GetTemplate(level.PropertyPak, allowNull: true);

    void HideLevelView()
    {
        LoopScrollManager.Clear(_level.Get<LoopList>("UIScroll"));
        _level.sceneObject.SetActive(false);
    }
}
