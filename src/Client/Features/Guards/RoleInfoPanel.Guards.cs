/*
 * Fills the two guard places of the role panel with item cells. InitGuards has to run first, since
 * it looks up the scene objects that ShowGuardPanel hangs the cells on. Each redraw recycles the
 * cells of the last one and loads new ones; selfGuardNorDic keeps them by place in between.
 */
namespace Vela.Client;

public partial class RoleInfoPanel // the guards at the shoulders of the figure
{
    readonly SceneObject[] guardPoints = new SceneObject[GuardPlaces];
    readonly Dictionary<int, NormalItem> selfGuardNorDic = [];

    const int GuardPlaces = 2;

    static GuardBoxDataView Guards => Instance.Get<GuardBoxDataView>()!;

    void InitGuards()
    {
        for (var i = 0; i < GuardPlaces; i++)
        {
            guardPoints[i] = Child($"Guard{i + 1}");
            BindButton(guardPoints[i].Get<Button>(), static () => UIManager.CreatePanel<ShopPanel>(true, [ShopEnum.TreasureShop]));
        }
    }

    void UpdateGuardData(UpdataType type, string place) => ShowGuardPanel();

    /// <summary>Their places come with the level of the first one.</summary>
    void ShowGuardPanel()
    {
        ClearGuards();
        // Without a guard of his own the player still sees this part once some guard's level limit
        // is within his level; without a role that comparison is false.
        Show("Guards", Guards.selfGuardDatas.Count > 0 || TemplateManager.GetTemplateData<GuardData>()?.GetAll().Any(static guard => guard.IsGuard && guard.iLimitLevel <= Role?.mLevel) == true);
        for (var place = 1; place <= GuardPlaces; place++)
        {
            if (UtilsItem.GetGuardInfoByIdx(place) is not { } guard || UIManager.LoadNormalItem() is not { } cell)
                continue;
            cell.Open([new NormalItem.NormalItemParam { itemInfo = guard.itemInfo, btnAction = () => Instance.Get<ShowTip>()!.ShowItemTip(guard, ShowTip.OpenType.Package) }]);
            // Places count from 1, the array from 0: place 1 hangs on guardPoints[0].
            cell.transform.AttachTo(guardPoints[place - 1].transform);
            selfGuardNorDic[place] = cell;
        }
    }

    void ClearGuards()
    {
        foreach (var cell in selfGuardNorDic.Values)
            UIManager.RecycleNormalItem(cell);
        selfGuardNorDic.Clear();
    }
}
