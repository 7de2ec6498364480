/*
 * Shows one place where a muhon can be worn, as locked, free or taken, and lights a red point when
 * there is something to do there. MuhonPage opens it again after each change; OnOpen stores the
 * arguments, and CheckRedPoint judges by them. The NormalItem is loaded for the first muhon,
 * reused by later openings, and given back when the place empties or the view leaves.
 */
namespace Vela.Client;

/// <summary>A place of the ring. It opens with whether it is still locked, its number, and the muhon worn there.</summary>
public sealed class MuhonEquipItem : SubPanelLogic
{
    const int ChooseOne = 160042, NoneThatFits = 160044, HereEffect = 34022;

    SceneObject redPoint = null!, _lock = null!, root_ItemPoint = null!;
    Button btn_Add = null!;
    Text txt_Name = null!;

    bool isLock = true;
    int MuhonEquipID;
    PackDataViewMuhonItem? data;
    NormalItem? normal;

    static MuhonEquipDataView Worn => Instance.Get<MuhonEquipDataView>()!;

    public override void OnInit()
    {
        (redPoint, _lock, root_ItemPoint) = (Child("redPoint"), Child("lock"), Child("root_ItemPoint"));
        (btn_Add, txt_Name) = (Child<Button>("btn_Add"), Child<Text>("txt_Name"));
        redPoint.SetActive(false);
        BindButton(btn_Add, PointToBag);
    }

    public override void OnOpen(Args? args)
    {
        if (args is not [bool locked, int place, ..])
            return;
        (isLock, MuhonEquipID, data) = (locked, place, args.ElementAtOrDefault(2) as PackDataViewMuhonItem);
        _lock.SetActive(isLock);
        txt_Name.text = data is not null ? UtilsItem.GetColorName(data.itemInfo)
            : isLock ? Local("MuhonUnlock", MuhonPosConfigData.GetTpl(place)?.OpenLevel ?? 0) : "";
        // The parent goes with the text, so a free place, which has no name, shows no empty label.
        txt_Name.transform.parent!.sceneObject.SetActive(txt_Name.text.Length > 0);
        if (data is null)
            DestoryNormal();
        else
        {
            if (normal == null)
            {
                normal = UIManager.LoadNormalItem();
                normal.Alive()?.transform.AttachTo(root_ItemPoint.transform);
            }
            normal.Alive()?.Open([MuhonCells.Of(data, () => Instance.Get<ShowTip>()!.ShowItemTip(data, ShowTip.OpenType.Equip))]);
        }
        CheckRedPoint();
    }

    protected override void OnLeave() => DestoryNormal();

    void DestoryNormal()
    {
        UIManager.RecycleNormalItem(normal);
        normal = null;
    }

    bool IsFree => data is null && !isLock;
    /// <summary>
    /// Sub types shut out by what is worn don't count, so a bag holding only those has nothing for
    /// this place. Neither has a place without a config row.
    /// </summary>
    bool HasNext => MuhonPosConfigData.GetTpl(MuhonEquipID) is { } row && Instance.Get<MuhonBagDataView>()!.GetPackItemCountByCategory(row.Category, Worn.GetMutexTypes()) > 0;

    void CheckRedPoint()
    {
        btn_Add.sceneObject.SetActive(IsFree);
        // A free place lights up if the bag has something for it, a taken one if its muhon can
        // rise and the money reaches upCost: level 3 of 10 at a cost of 50 lights up with 50, not
        // with 49. Without a role the comparison with null is false.
        redPoint.SetActive(IsFree ? HasNext : data is { } muhon && muhon.level < muhon.maxLvel && Role?.moneyData.MMuhon >= muhon.upCost);
    }

    /// <summary>They are worn from their tips.</summary>
    void PointToBag()
    {
        if (HasNext)
        {
            SystemText.ShowNoneSystemText(ChooseOne, null);
            UtilTools.InstantiateUIEffect(root_ItemPoint, HereEffect, 1, default, (UIManager.GetPanelScript<RoleInfoPanel>()?.UIFlag ?? 0) + 1, null);
            return;
        }
        SystemText.ShowNoneSystemText(NoneThatFits, null);
        UIManager.CreatePanel<MuhonDoorPanel>(true);
    }
}
