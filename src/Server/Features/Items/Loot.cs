namespace Vela.Server;

public partial class Player // what it gets for a victory
{
    const string Copper = "COPPER";

    /// <summary>Clients let things lie for a minute.</summary>
    const double SecondsOnGround = 90;

    readonly record struct Drop(string Item, int Count, double Until);

    readonly List<Drop> _drops = [];

    /// <summary>The victory is that of all who are with the player.</summary>
    internal void Win(Npc loser)
    {
        var bonus = CompanyBonus;
        foreach (var companion in CompanyAgainst(loser))
            companion.TakeReward(loser, bonus);
    }

    /// <summary>Experience, and what the loser leaves on the ground: gear for this job only.</summary>
    void TakeReward(Npc loser, float bonus)
    {
        var (usual, night) = (ExperienceOf(loser.Kind, loser.Level), NightBonus);
        var exp = AddExp((long)(usual * (1 + bonus + DoubleExp.BonusFor(this) + (Outing?.MoreExp ?? 0) + night)));
        if (night > 0)
            CountNightBonus((long)(usual * night));
        Outing?.HearOfExp(this, exp);
        var mayLoot = SpendStrengthOn(loser); // before anybody hears of the victory and looks at what strength is left
        var isOfStory = IsSentTo(loser); // with the victory the task is done
        Did(new Victory(loser));
        if (mayLoot && CountForLoot(loser, isOfStory))
            LeaveLootOf(loser);
    }

    /// <summary>Whoever takes longer teaches more: somebody with a name and a boss are worth the beasts that one could have hunted meanwhile.</summary>
    internal static int ExperienceOf(NpcTpl kind, int level) => (8 + 6 * level) * kind.NpcType switch { 2 => 5, 3 or 8 => 10, _ => 1 };

    void LeaveLootOf(Npc loser) => LeaveLoot(loser, LootOf(loser.Kind.ID));

    /// <summary>What somebody has, by the chances of the data.</summary>
    IEnumerable<(string Item, int Count)> LootOf(int npc) => World.Tables.Get<LootData>()
        .QueryAll(row => row.Npc == npc && IsOfUse(row.Item) && World.Random.NextSingle() < row.Chance)
        .Select(row => (row.Color > 0 ? $"{row.Item}-{row.Color * 10 + row.Stars}" : row.Item, World.Random.Next(row.Least, row.Most + 1)));

    /// <summary>As if the role had beaten so many of a kind, and picked up what there is room for.</summary>
    [Command("victories NPC N")]
    void WinByLine(int npc, int count)
    {
        var kind = World.Tables.Get<NpcData>().GetTemplate(npc)!;
        for (; count > 0; count--)
        {
            AddExp(ExperienceOf(kind, kind.Level));
            foreach (var (item, number) in LootOf(npc))
                if (HasRoomFor(item, number))
                    PickUp(item, number);
        }
    }

    /// <summary>Gear for other jobs isn't, nor what belongs to a function that isn't open yet.</summary>
    bool IsOfUse(string item) => Describe(item) switch
    {
        BeastDebrisItemInfo or BeastStoneItemInfo => IsOpen(CRoleObject.AFMFunction.AFM_BEAST),
        SpiritEquipItemInfo => IsOpen(CRoleObject.AFMFunction.AFM_SPIRIT),
        EquipItemInfo gear => IsForJob(gear),
        RuneItemInfo => IsOpen(CRoleObject.AFMFunction.AFM_RUNE),
        { IsJade: true } jade => IsJadeOfUse(jade),
        MuhonItemInfo => IsOpen(CRoleObject.AFMFunction.AFM_MUHON),
        { } thing => thing.iLimitLevel <= Level && (thing.UseFuncId == 0 || IsOpen((CRoleObject.AFMFunction)thing.UseFuncId)),
        _ => true,
    };

    /// <summary>The player sees things fall from somebody and may pick them up.</summary>
    void LeaveLoot(Actor from, IEnumerable<(string Item, int Count)> things)
    {
        _drops.RemoveAll(drop => drop.Until < World.Time);
        var message = new List<object?> { from.Id, "" };
        foreach (var (item, count) in things)
        {
            message.AddRange(item, count);
            _drops.Add(new(item, count, World.Time + SecondsOnGround));
        }
        CountSpiritHunt(_drops.Skip(_drops.Count - (message.Count - 2) / 2).Select(static drop => drop.Item));
        if (message.Count > 2)
            SendCustom(CallbackDefine.SERVER_CUSTOMMSG_ITEM_DROP, [.. message]);
        if (from is Npc { IsBoss: true } boss)
            Bosses.Note(this, boss, _drops.Skip(_drops.Count - (message.Count - 2) / 2).Select(static drop => (drop.Item, drop.Count)));
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_PICK_UP_DROP_ITEM)]
    void OnPickUp(ValueList args)
    {
        var (item, count) = (args.GetString(0, ""), args.GetInt32(1, 0));
        var drop = _drops.Find(drop => drop.Item == item && drop.Count == count && drop.Until >= World.Time);
        if (drop != default)
            PickUp(drop);
    }

    /// <summary>Its client goes on gathering what it sees, but with the next connection that is another role's. What has no room in the bag is kept elsewhere.</summary>
    [Leaving]
    void PickUpAll()
    {
        foreach (var drop in _drops.Where(drop => drop.Until >= World.Time).ToArray())
            PickUp(drop);
    }

    void PickUp(Drop drop)
    {
        _drops.Remove(drop);
        PickUp(drop.Item, drop.Count);
    }

    /// <summary>What has no room stays on the ground.</summary>
    bool HasRoomFor(string drop, int count) => drop == Copper || RoomFor(drop.Split('-')[0]) >= count;

    void PickUp(string item, int count)
    {
        if (item == Copper)
            AddMoney(MoneyRecordData.CapitalType.CAPITAL_COPPER, count);
        else
        {
            var (id, grade) = item.Split('-') is [var gear, var quality] && int.TryParse(quality, out var number) ? (gear, number) : (item, 0);
            if (!DealAtOnce(id, grade / 10))
                Give(id, count, grade / 10, grade % 10);
        }
    }

    /// <summary>Things fall to the ground beside the player.</summary>
    [Command("drop ITEM [N]")]
    void DropByLine(string item, int count = 1) => LeaveLoot(this, [(item, count)]);
}
