namespace Vela.Server;

public partial class Player // locked chests, and packages of which one thing can be chosen
{
    const int OpensByChoice = 1, NotInThere = 615206, TooYoungForIt = 451;

    const string PackageEffect = "package", PetInside = "AddPet";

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
        var content = World.Tables.Get<ItemUsePackageData>().QueryAll(row => row.sPackage == chosen).LastOrDefault(); // as players see it
        var isIn = info?.UseType == OpensByChoice && content is not null && info.strUse.Split(',').Contains(chosen);
        var refusal = !isIn || count <= 0 || count > item!.Int("Amount") ? NotInThere
            : Level < info!.iLimitLevel ? TooYoungForIt
            : ThingsIn(content!).Any(thing => !Fits(thing.Item, (long)count * thing.Amount, isBound: true)) ? NoRoomForIt
            : content!.sEffectType == PetInside && count > Pets.FreeSlots ? NoRoomForPet : 0;
        if (refusal != 0)
        {
            Notify(refusal);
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
            case PetInside:
                AddPet(int.Parse(content.sEffectValue));
                break;
        }
        foreach (var (item, amount, quality) in ThingsIn(content))
            Give(item, amount, color: quality / 10, star: quality % 10, isBound: true);
    }

    /// <summary>What it has for the role's job, gear with its colour and stars. One thing may have an item for each job, with commas in between.</summary>
    IEnumerable<(string Item, int Amount, int Quality)> ThingsIn(ItemUsePackageTpl content)
    {
        var number = TemplateUtilTools.IntParse(content.ExtParam01);
        return content.sEffectType switch
        {
            "AddItem" => content.sEffectValue.Split(',').Where(IsForJob).Take(1).Select(item => Describe(item) is EquipItemInfo { IsEquip: true } ? (item, 1, number < 10 ? number * 10 : number) : (item, number, 0)),
            "Gift" => World.Tables.Get<DropPackageData>().QueryAll(thing => thing.PackageName.ToString() == content.sEffectValue && IsForJob(thing.ItemID.ToString()))
                .Select(static thing => (thing.ItemID.ToString(), thing.Amount, 0)),
            _ => [],
        };

        bool IsForJob(string item) => Describe(item) is { } info && ComposeRules.IsForJob(info, Object.Int("Job") % 10);
    }
}
