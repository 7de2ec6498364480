namespace Vela.Server;

public partial class Player // what it wears
{
    const int WornId = 1;
    const int ColorDigit = 4; // of an id
    const int WeaponPosition = 1, ArmourPosition = 2, HelmetPosition = 3;

    /// <summary>By position.</summary>
    public Container Worn => GetContainer(WornId, ItemDefine.EQUIPNUM);

    /// <summary>An id has the colour as one of its digits, its row a 0 there.</summary>
    [Things]
    static Things Gear() => new()
    {
        Find = static (tables, id) => id.Length > ColorDigit ? tables.Get<EquipData>().GetTemplate($"{id[..ColorDigit]}0{id[(ColorDigit + 1)..]}", allowNull: true) : null,
        Place = (WornId, ItemDefine.EQUIPNUM),
        MayWear = static (player, item, slot) => player.CanWear(item, slot),
        Begin = static (player, item) => player.GiveExtras(item),
        Changed = static player => player.ShowGear(),
    };

    /// <summary>What a new role brings along. Whoever fights in the place of one that was reborn is new, too.</summary>
    void Equip(int job)
    {
        const string draught = "200001";
        Worn.Add(WeaponPosition, item => Fill(item, $"110{job % 10}0001", count: 1, color: 0, star: 0));
        Bag.Add(1, item => Fill(item, draught, count: 5, color: 1, star: 0));
    }

    /// <summary>The resource with which others see a worn thing; 0 for what the role's job usually looks like.</summary>
    int LookOf(int position) => Worn[position] is { } item ? World.Tables.Get<WornLookData>().GetTemplate(item.Text("Config"), allowNull: true)?.On(Object.Int("Job"), Object.Int("Sex")) ?? 0 : 0;

    /// <summary>Puts on a thing from the bag.</summary>
    [Command("wear ITEM")]
    void WearByLine(string id)
    {
        var item = Bag.Items.FirstOrDefault(item => item.Text("Config") == id) ?? throw new ArgumentException($"there is no {id} in the bag");
        for (var position = 1; position <= Worn.Capacity; position++)
            if (CanWear(item, position))
            {
                Move(BagId, Container.SlotOf(item), WornId, position);
                return;
            }
        throw new ArgumentException($"the role can't wear {id}");
    }

    /// <summary>Puts on the best gear of its plain colours for a level, as somebody has who has come so far.</summary>
    [Command("dress [LEVEL]")]
    void DressByLine(int level = 0)
    {
        level = level == 0 ? Level : level;
        foreach (var type in World.Tables.Get<EquipData>().GetData().Where(gear => gear.iLimitLevel <= level && IsForJob(gear)).GroupBy(static gear => gear.strEquipType))
        {
            var best = type.MaxBy(static gear => gear.iLimitLevel)!;
            if (Worn.Items.Any(item => item.Text("Config") == best.strID))
                continue;
            GiveWhatFits(best.strID, 1, isTold: false);
            if (Bag.Items.LastOrDefault(item => item.Text("Config") == best.strID) is not { } piece || Enumerable.Range(1, Worn.Capacity).FirstOrDefault(position => CanWear(piece, position)) is not (> 0 and var place))
                continue;
            var slot = Container.SlotOf(piece);
            Move(BagId, slot, WornId, place);
            if (Bag[slot] is { } old)
                Bag.Remove(old); // else the bag is full after some levels
        }
        Object.Set("HP", MaxHP);
    }

    internal bool IsForJob(EquipItemInfo info) => info.iClasslimit == ItemInfo.AnyClass || info.iClasslimit == Object.Int("Job") % 10;

    /// <summary>Better than what it would replace, as clients mark it, whether the role can wear it yet or not.</summary>
    bool IsGain(IGameObject item, EquipItemInfo info)
    {
        if (!IsForJob(info) || World.Tables.Get<EquipmentConfigData>().GetTemplate(info.strEquipType, allowNull: true) is not { } type)
            return false;
        var (power, stars) = (WorthOf(item), StarsWorn);
        return power > 0 && type.sPosition.Split(',').Any(position => Worn[int.Parse(position)] is not { } worn
            || WorthOf(worn) + this.WorthOf(PackOfStars(stars)) < power + this.WorthOf(PackOfStars(stars - worn.Int("Star") + item.Int("Star"))));

        int WorthOf(IGameObject piece) => this.WorthOf(Pack(piece)?.CombinePack(ExtrasOf(piece)));
    }

    /// <summary>Gear of some colour has something that others of its kind lack: one or more of what is possible, and with enough stars all of it.</summary>
    void GiveExtras(IGameObject item)
    {
        var (id, color, star) = (item.Text("Config"), item.Int("ColorLevel"), item.Int("Star"));
        var possible = World.Tables.Get<EquipShowPropData>().Find(id, color, star)?.prop.Split(',') ?? [];
        if (star < Constant("EquipRecomStar") && possible.Length > 0)
        {
            var sure = World.Random.Next(possible.Length);
            possible = [.. possible.Where((_, place) => place == sure || World.Random.Next(2) == 0)];
        }
        item.Set("ModifyAddPackage", string.Join(',', possible));
    }

    static BasePropTpl ExtrasOf(IGameObject item)
    {
        var pack = new BasePropTpl();
        foreach (var (name, value) in UtilsItem.GetEquipModifyProperty(item.Text("ModifyAddPackage")))
            pack.Add(name, value);
        return pack;
    }

    bool CanWear(IGameObject item, int position) =>
        Describe(item.Text("Config")) is EquipItemInfo info
        && Level >= info.iLimitLevel
        && Rebirths >= info.RebirthLevel
        && IsForJob(info)
        && World.Tables.Get<EquipmentConfigData>().GetTemplate(info.strEquipType, allowNull: true) is { } type
        && type.sPosition.Split(',').Contains(position.ToString());
}
