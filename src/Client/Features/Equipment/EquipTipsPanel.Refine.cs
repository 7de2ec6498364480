namespace Vela.Client;

public partial class EquipTipsPanel // what was rolled for the position of a worn piece
{
    partial void ReadRefined(PackDataViewEquipmentItem worn) =>
        worn.refineDic = UtilsItem.ParseRefineProps1(ObjectManager.mRole?.baptiseRecData.GetValue(((EquipItemInfo)worn.itemInfo!).equipPos).valueJson);
}
