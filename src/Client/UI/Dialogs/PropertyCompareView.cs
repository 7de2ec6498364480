namespace Vela.Client;

/// <summary>A row of the <see cref="PropertyCompareView"/>.</summary>
public class PropertyInfoItem : SubPanelLogic
{
    const string AttackPower = "AttackPower";
    const int Whole = 10_000; // parts of ten thousand
    const float Edge = 16, RoomForNext = 124;

    UIText txt_key = null!, txt_curValue = null!, txt_compareValue = null!;
    SceneObject item_Compare = null!;

    public override void OnInit()
    {
        (txt_key, txt_curValue, txt_compareValue) = (Child<UIText>("txt_key"), Child<UIText>("txt_curValue"), Child<UIText>("txt_compareValue"));
        item_Compare = Child("item_Compare");
    }

    public override void OnOpen(Args? args)
    {
        if (args is not [PropertyInfoParam param, ..])
            return;
        var changes = param.compareNum != param.curNum;
        txt_compareValue.sceneObject.SetActive(changes);
        item_Compare.SetActive(changes);
        if (changes)
            txt_compareValue.text = $"<color={(param.compareNum < param.curNum ? TextColors.Less : TextColors.More)}>{GetValue(param.Key, param.compareNum)}</color>";
        txt_key.text = Local(param.Key);
        txt_curValue.text = GetValue(param.Key, param.curNum);
    }

    /// <summary>For what becomes of any of the list's values; without it they stand at the edge.</summary>
    internal void LeaveRoom(bool grows) => ((UIRect)txt_curValue.transform).offsetMax = new(grows ? -RoomForNext : -Edge, 0);

    /// <summary>The power of attacks counts from 100%.</summary>
    public static string GetValue(string key, float value) => UtilsProp.GetPorpValueStr(key, (int)value + (key == AttackPower ? Whole : 0));
}

/// <summary>
/// Lists properties, and what becomes of them. Opened with a pack and the one to compare it with, if there is one, or with
/// a pack and two ratios.
/// </summary>
public class PropertyCompareView : SubPanelLogic
{
    const string Pool = "prefab_PopInfoItme";

    SceneObject prefab_PopInfoItme = null!;
    readonly List<PropertyInfoItem> popItems = [];

    public override void OnInit() => prefab_PopInfoItme = Child("prefab_PopInfoItme");

    public override void OnOpen(Args? args)
    {
        if (args is [BasePropTpl scaled, int ratio1, int ratio2])
            SetPack(scaled, ratio1, ratio2);
        else if (args is [BasePropTpl current, ..] and { Length: <= 2 })
            SetPack(current, args.ElementAtOrDefault(1) as BasePropTpl);
    }

    public override void OnRefresh(Args? args) => OnOpen(args);

    public override void OnHide()
    {
        base.OnHide();
        DestroyPopItems(0);
    }

    public override void OnClose()
    {
        base.OnClose();
        DestroyPopItems(0);
    }

    public void SetPack(BasePropTpl current, BasePropTpl? compared) => Show(UtilsProp.CompareBasePack(current, compared ?? current, 1));
    public void SetPack(BasePropTpl? pack, int ratio1, int ratio2) => Show(UtilsProp.CompareBasePack(pack, ratio1, ratio2));

    /// <summary>What something gives now and what it will: all of both. One of them may be missing, at the beginning or at the end.</summary>
    public void ShowGrowth(BasePropTpl? now, BasePropTpl? next) => Show(UtilsProp.NowAndNext(now, next));

    void Show(List<(string Name, int First, int Second)>? properties)
    {
        if (properties is null)
            return;
        DestroyPopItems(properties.Count);
        for (var i = 0; i < properties.Count; i++)
            CreatePropInfo(i, properties[i].Name, properties[i].First, properties[i].Second);
        var grows = properties.Exists(static property => property.First != property.Second);
        foreach (var row in popItems)
            row.LeaveRoom(grows);
    }

    /// <summary>Fills a row, a new one if need be.</summary>
    public void CreatePropInfo(int index, string key, int current, int compared)
    {
        if (index >= popItems.Count)
        {
            if (UIManager.LoadCommonUIs<PropertyInfoItem>(Pool, prefab_PopInfoItme) is not { } row)
                return;
            row.transform.AttachTo(transform);
            row.sceneObject.SetActive(true);
            popItems.Add(row);
        }
        popItems[index].Open([new PropertyInfoParam { Key = key, curNum = current, compareNum = compared }]);
    }

    /// <summary>Gives back the rows from one on.</summary>
    public void DestroyPopItems(int first)
    {
        for (var i = popItems.Count - 1; i >= first; i--)
        {
            UIManager.RecycleCommonUI<PropertyInfoItem>(Pool, popItems[i].Alive()?.sceneObject);
            popItems.RemoveAt(i);
        }
    }
}
