using static Vela.Client.TextManager;

namespace Vela.Client;

/// <summary>What a piece of equipment is, and how it compares with what the role wears.</summary>
public partial class EquipTipsPanel : PanelLogic
{
    const string RowPool = "Prefab_BaseProp";

    UICommonBind comRoot = null!;
    SceneObject basePropItem = null!, baseTipItem = null!;
    readonly List<NormalItem> norItemList = [];
    readonly List<SceneObject> propObjList = [];

    public override void OnInit()
    {
        base.OnInit();
        comRoot = uiComBind!.Get<UICommonBind>("ComRoot")!;
        (basePropItem, baseTipItem) = (uiComBind.Get<SceneObject>("BaseProp")!, uiComBind.Get<SceneObject>("Btn_Apparel")!);
        BindButton(uiComBind.Get<Button>("Button"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        OnClear();
        switch (showParams)
        {
            case [ShowTip.OpenType.Package, PackDataViewBaseItem { itemInfo: EquipItemInfo info } entry, ..]:
                Show(info, entry.bTrade, compare: true);
                ShowButtonRoot(info, bFirst: false, UtilsItem.GetDressEquipPosition(info.strEquipType));
                break;
            case [ShowTip.OpenType.Equip, PackDataViewBaseItem { itemInfo: EquipItemInfo info } entry, ..]:
                Show(info, entry.bTrade, compare: false);
                comRoot.Get<SceneObject>("equiped")!.SetActive(true);
                ShowButtonRoot(info, bFirst: true, lockPos: -1);
                break;
            case [ShowTip.OpenType, EquipItemInfo info, ..]:
                Show(info, trade: true, compare: true);
                break;
        }
    }

    public override void OnRefresh(Args? showParams) => OnOpen(showParams);

    void Write(string label, string text) => comRoot.Get<Text>(label)!.text = text;

    void Show(EquipItemInfo info, bool trade, bool compare)
    {
        comRoot.Get<SceneObject>("equiped")!.SetActive(false);
        comRoot.Get<SceneObject>("ButtonRoot")!.SetActive(false);
        if (UIManager.CreateNormalItem(info, 0, bTrade: trade) is { } cell)
        {
            cell.transform.AttachTo(comRoot.Get<SceneObject>("ItemPoint")!.transform);
            norItemList.Add(cell);
        }
        var fits = UtilsItem.IsMatchEquipJob(info);
        Write("Tex_EquipName", UtilsItem.GetColorName(info));
        Write("Tex_EquipDesc", GetString(UtilsItem.WithColor(info.strID, 0), StringType.ItemDec));
        Write("Tex_ApparelLevelValue", ItemTipsPanel.LevelText(info.iLimitLevel));
        Write("Position", UtilsItem.GetEquipPositionName(info));
        var job = info.iClasslimit == ItemInfo.AnyClass ? GetString("AnyJob", StringType.CommonLocal) : UtilsProp.GetJobName(info.iClasslimit, info.RebirthLevel);
        Write("Tex_OccupationDemandValue", fits && ObjectManager.mRole?.RebirthLevel >= info.RebirthLevel ? LabelTool.GreenString(job) : LabelTool.RedString(job));
        BindRawImage(comRoot.Get<UIRawImage>("RawImage"), $"tipscolorbg{info.iColorLevel}", bSetNativeSize: false);

        var worn = compare && fits ? UtilsItem.GetEquipInfoByIdx(UtilsItem.GetDressEquipPosition(info.strEquipType))?.itemInfo as EquipItemInfo : null;
        var score = UtilsProp.GetEquipBattleAbility(info);
        Write("Tex_EquipGradeValue", score.ToString());
        ShowDifference(comRoot, "Tex_EquipGradeValue2", compare && fits ? score - UtilsProp.GetEquipBattleAbility(worn) : 0, static d => d.ToString());
        ShowProps("BasePropSR", UtilsItem.GetEquipBaseProperty(info), compare && fits ? UtilsItem.GetEquipBaseProperty(worn) : null);
        ShowProps("AddPropSR", UtilsItem.GetEquipModifyProperty(info), compare && fits ? UtilsItem.GetEquipModifyProperty(worn) : null);
    }

    void ShowProps(string list, Dictionary<string, int> props, Dictionary<string, int>? worn)
    {
        var parent = comRoot.Get<SceneObject>(list)!;
        parent.SetActive(props.Count > 0);
        foreach (var (name, value) in props)
        {
            if (AssetManager.Spawn(RowPool, basePropItem) is not { } row)
                continue;
            propObjList.Add(row);
            row.transform.AttachTo(parent.transform);
            row.SetActive(true);
            var names = row.Get<UICommonBind>()!;
            names.Get<Text>("Tex_PropertyBase")!.text = GetString(name, StringType.CommonLocal);
            names.Get<Text>("Tex_PropertyBaseValue")!.text = UtilsProp.GetPorpValueStr(name, value);
            ShowDifference(names, "Tex_PropertyBaseValue2", worn is null ? 0 : value - worn.GetValueOrDefault(name), d => UtilsProp.GetPorpValueStr(name, d));
        }
    }

    /// <summary>Green with an arrow up for more, red with one down for less.</summary>
    static void ShowDifference(UICommonBind names, string label, int difference, Func<int, string> write)
    {
        var text = names.Get<Text>(label)!;
        text.sceneObject.SetActive(difference != 0);
        text.text = difference > 0 ? LabelTool.GreenString(write(difference)) : LabelTool.RedString(write(-difference));
        names.Get<SceneObject>("Up")!.SetActive(difference > 0);
        names.Get<SceneObject>("Down")!.SetActive(difference < 0);
    }

    void ShowButtonRoot(EquipItemInfo info, bool bFirst, int lockPos)
    {
        var root = comRoot.Get<SceneObject>("ButtonRoot")!;
        root.SetActive(true);
        Instance.Get<ShowTip>()!.SetItemBtns(info, baseTipItem, root.transform, bFirst, lockPos);
    }

    void OnClear()
    {
        var buttons = comRoot.Get<SceneObject>("ButtonRoot")!.transform;
        for (var i = buttons.childCount - 1; i >= 0; i--)
            EngineObject.Destroy(buttons.GetChild(i).sceneObject);
        foreach (var cell in norItemList)
            UIManager.RecycleCommonUI<NormalItem>("Prefab_NormalItem", cell.Alive()?.sceneObject);
        foreach (var row in propObjList)
            AssetManager.Despawn(row);
        norItemList.Clear();
        propObjList.Clear();
    }

    public override void OnClose(bool forceClose)
    {
        base.OnClose(forceClose);
        OnClear();
    }
}
