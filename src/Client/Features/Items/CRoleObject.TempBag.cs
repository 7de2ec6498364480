/*
 * Passes changes of the temporary bag on to whoever subscribed at the role. InitPackage hooks the
 * role's relay into the data view and ReleasePackage unhooks it; panels add and remove their own
 * handlers while they are open.
 */
namespace Vela.Client;

public partial class CRoleObject // what came while the bag was full
{
    /// <summary>A piece in the temporary bag came, changed or went.</summary>
    public delegate void TempPackDataUpdataCallBack(UpdataType updataType, string? obj_index, string? name);

    readonly CallList<TempPackDataUpdataCallBack> tempPackDataUpdataCallBack = new();

    public TempPackageDataView GetTempPackageItemData() => Instance.Get<TempPackageDataView>()!;
    public PackDataViewBaseItem? GetTempBagItemByIndex(int index) => GetTempPackageItemData().GetPackItemByIndex(index);

    public void InitTempPackage() => GetTempPackageItemData().RegistPackageDataViewCallBack(OnTempPackDataUpdataCallBack);
    public void ReleaseTempPackage() => GetTempPackageItemData().UnRegistPackageDataViewCallBack();

    public void AddTempPackDataUpdataCallBack(TempPackDataUpdataCallBack callBack) => tempPackDataUpdataCallBack.Add(callBack);
    public void RemovetempPackDataUpdataCallBack(TempPackDataUpdataCallBack callBack) => tempPackDataUpdataCallBack.Remove(callBack);

    /// <summary>
    /// Handlers get the view's arguments unchanged, even while the main bag is being tidied,
    /// because isClearUp isn't consulted here.
    /// </summary>
    public void OnTempPackDataUpdataCallBack(UpdataType updataType, string? obj_index, string? name)
    {
        foreach (var callBack in tempPackDataUpdataCallBack)
            callBack(updataType, obj_index, name);
    }
}
