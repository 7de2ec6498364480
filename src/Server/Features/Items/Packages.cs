using Vela.Client;

namespace Vela.Server;

public partial class Player // locked chests
{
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
}
