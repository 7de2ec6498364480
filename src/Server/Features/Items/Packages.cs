using Vela.Client;

namespace Vela.Server;

public partial class Player // locked chests, and packages of which one thing can be chosen
{
    const int OpensByChoice = 1, NotInThere = 615206;

    const string PackageEffect = "package";

    /// <summary>What the key costs. False when the player can't pay it.</summary>
    bool PayForPackage(string use, int count) =>
        World.Tables.Get<ItemUsePackageData>().GetTemplate(use) is { } package && AddMoney(MoneyRecordData.CapitalType.CAPITAL_GOLD, -long.Parse(package.ExtParam01) * count);

    void OpenPackage(string use)
    {
        var package = int.Parse(World.Tables.Get<ItemUsePackageData>().GetTemplate(use)!.sEffectValue);
        foreach (var thing in World.Tables.Get<DropPackageData>().GetData().Where(thing => thing.PackageName == package))
            Give(thing.ItemID.ToString(), thing.Amount);
    }

    /// <summary>Opens packages for what the player has chosen of them. What comes out stays with the role.</summary>
    void OpenChosen(string uniqueId, int count, string chosen)
    {
        var item = FindInBag(uniqueId);
        var info = item is null ? null : Describe(item.Text("Config"));
        var content = World.Tables.Get<ItemUsePackageData>().Query(row => row.sPackage == chosen);
        var refusal = info?.UseType != OpensByChoice || content is null or { sEffectType: "AddPet" } || !info.strUse.Split(',').Contains(chosen) || count <= 0 || count > item!.Int("Amount") || Level < info.iLimitLevel ? NotInThere
            : Bag.FreeSlot == 0 && Storage.FreeSlot == 0 ? NoRoomForIt : 0;
        if (refusal != 0)
        {
            SendCustom(CallbackDefine.SERVER_CUSTOMMSG_SYSINFO, refusal);
            return;
        }
        Take(item!, count);
        for (var i = 0; i < count; i++)
            Unpack(content!);
    }

    void Unpack(ItemUsePackageTpl content)
    {
        switch (content.sEffectType)
        {
            case "Exp":
                AddExp(long.Parse(content.ExtParam01));
                break;
            case "Capital":
                AddMoney(UtilsItem.GetCapitalTypeById(UtilsItem.GetCapitalStrId(content.sEffectValue)), long.Parse(content.ExtParam01));
                break;
            case "AddItem":
                Give(content.sEffectValue, int.Parse(content.ExtParam01), isBound: true);
                break;
            case "Gift":
                foreach (var thing in World.Tables.Get<DropPackageData>().GetData().Where(thing => thing.PackageName.ToString() == content.sEffectValue))
                    if (Describe(thing.ItemID.ToString()) is { } info && ComposeRules.IsForJob(info, Object.Int("Job") % 10))
                        Give(info.strID, thing.Amount, isBound: true);
                break;
        }
    }
}
