namespace Vela.Server;

public partial class Player // its bag and what it does with the things in it
{
    public const int BagId = 17, BagSize = 60;
    const int StorageId = 26;
    /// <summary>The last rows of a new bag: whoever needs them buys them.</summary>
    const int LockedAtFirst = 11;
    const int BagIsFull = 7036, NothingSpare = 625001;

    public Container Bag => GetContainer(BagId, BagSize);

    /// <summary>What came while the bag was full.</summary>
    public Container Storage => GetContainer(StorageId, World.Tables.Get<TempBagData>().GetAll()[0].numMax);

    [Entering]
    void PrepareBag() => _ = (Bag, Storage);

    /// <summary>Gives things: into the bag or wherever they belong, on stacks that are there first, into the storage when it is full, and by mail when that is full, too.</summary>
    /// <inheritdoc cref="GiveWhatFits"/>
    public void Give(string id, int count, int color = 0, int star = 0, bool isBound = false, bool isTold = true)
    {
        const string letter = "16004";
        if (GiveWhatFits(id, count, color, star, isBound, isTold) is not (> 0 and var left))
            return;
        for (var i = Describe(id) is EquipItemInfo { IsEquip: true } ? left : 1; i > 0; i--)
            Post(new Mail { Sender = "Tib", Title = letter, Text = $"{letter},{Name}", Items = InLetter(id, left, color), Star = star, IsBound = isBound });
    }

    /// <summary>As letters name it: gear comes one by one, and its number is the colour.</summary>
    internal string InLetter(string id, int count, int color = 0) => $"{id}:{(Describe(id) is not EquipItemInfo { IsEquip: true } gear ? count : color == 0 ? gear.iColorLevel : color)}";

    /// <summary>The same for those who deal with the rest themselves: answers how many found no room.</summary>
    /// <param name="color">The colour level of equipment, 0 for the usual one.</param>
    /// <param name="isBound">They stay with the role.</param>
    /// <param name="isTold">False where somebody else tells of them, unless they go into the storage; what can be used at once is offered all the same.</param>
    public int GiveWhatFits(string id, int count, int color = 0, int star = 0, bool isBound = false, bool isTold = true)
    {
        var info = Describe(id) ?? throw new ArgumentException($"there is no item {id}");
        if (color == 0)
            color = info.iColorLevel;
        var most = Math.Max(1, info.iMaxAmount);
        foreach (var container in (ReadOnlySpan<Container>)[HomeOf(id), Storage])
        {
            var before = count;
            var last = PutOnStacks(container, id, most, isBound, ref count);
            while (count > 0 && container.FreeSlot is > 0 and var slot)
            {
                var amount = Math.Min(count, most);
                count -= amount;
                last = container.Add(slot, item =>
                {
                    Fill(item, id, amount, color, star);
                    item.Set("BindStatus", isBound ? 1 : 0);
                });
            }
            if (last is not null && (isTold || container == Storage))
                TellNew(last, info, before - count, container);
            else if (last is not null && (info.IsEquip || info.IsPopup == 1))
                SendCustom(CallbackDefine.SERVER_CUSTOMMSG_TOOL_BOX, (int)PackageUpdateType.TOOL_BOX_SUBMSG_USE_ITEM, last.Text("UniqueID"));
        }
        return count;
    }

    /// <summary>Takes from the count what found room on stacks that are there. Answers the last of them.</summary>
    static GameViewObject? PutOnStacks(Container container, string id, int most, bool isBound, ref int count)
    {
        GameViewObject? last = null;
        foreach (var stack in container.Items.Where(item => item.Text("Config") == id && item.Int("Amount") < most && IsBound(item) == isBound).ToArray())
        {
            var more = Math.Min(count, most - stack.Int("Amount"));
            if (more == 0)
                break;
            stack.Add("Amount", more);
            count -= more;
            last = stack;
        }
        return last;
    }

    /// <summary>How many more of a thing find room where it lies.</summary>
    /// <param name="isAlone">It lies on no stack.</param>
    internal long RoomFor(string id, bool isAlone = false, bool isBound = false) =>
        isAlone ? RoomRules.FreePlaces(HomeOf(id).View) : RoomRules.RoomIn(HomeOf(id).View, Describe(id)!, isBound);

    /// <summary>Whether so many find room there or in the storage.</summary>
    bool Fits(string id, long count, bool isBound = false) => RoomFor(id, isBound: isBound) + RoomRules.RoomIn(Storage.View, Describe(id)!, isBound) >= count;

    static bool IsBound(IGameObject item) => item.Int("BindStatus") == 1;

    private protected void Fill(IGameObject item, string id, int count, int color, int star)
    {
        item.Set("UniqueID", $"{Name}-{World.Milliseconds:x}-{World.NewCast():x}");
        item.Set("Config", id);
        item.Set("Amount", count);
        item.Set("ColorLevel", color);
        item.Set("Star", star);
        item.Set("BindStatus", 0);
        item.Set("Overdue", 0L);
        item.Set("CoolDownID", Describe(id)!.CoolDownID);
        item.Set("CoolDownTime", Describe(id)!.CoolDownTime);
        item.Set("ModifyAddPackage", "");
        KindOf(id)!.Begin(this, item);
    }

    void TellNew(IGameObject item, ItemInfo info, int count, Container container)
    {
        var quality = info.IsEquip ? item.Int("ColorLevel") * 10 + item.Int("Star") : 0;
        if (container == Storage)
        {
            Notify(BagIsFull, $"{item.Text("Config")}-{(info.IsEquip ? quality : count)}");
            KindOf(info.strID)?.Full(this);
        }
        else
            SendCustom(CallbackDefine.SERVER_CUSTOMMSG_ITEM_REMIND, 2, item.Text("Config"), item.Text("UniqueID"), count, quality);
    }

    /// <summary>Gear may have its colour and stars after a dash: "11010001-32".</summary>
    [Command("give ITEM [N]")]
    string GiveLine(string item, int count = 1)
    {
        var (id, quality) = item.Split('-') is [var gear, var number] ? (gear, int.Parse(number)) : (item, 0);
        return GiveWhatFits(id, Math.Max(count, 0), quality / 10, quality % 10) is > 0 and var left ? $"no room for {left}" : "";
    }

    /// <summary>The same of things that stay with the role.</summary>
    [Command("bound ITEM [N]")]
    void GiveBoundByLine(string item, int count = 1) => Give(item, count, isBound: true);

    /// <summary>Takes all that the role has, but for what it wears.</summary>
    [Command("empty")]
    void EmptyByLine()
    {
        foreach (var bag in Kinds.Select(static kind => kind.Home.Id).Append(StorageId).Distinct().Select(id => GetContainer(id)))
            foreach (var item in bag.Items.ToArray())
                bag.Remove(item);
    }

    internal int CountOf(string id) => HomeOf(id).Items.Where(item => item.Text("Config") == id).Sum(static item => item.Int("Amount"));

    /// <summary>Takes things from where they lie, bound ones first. False when there aren't enough, and then nothing happens.</summary>
    public bool Take(string id, int count)
    {
        var home = HomeOf(id);
        var stacks = home.Items.Where(item => item.Text("Config") == id).OrderByDescending(IsBound).ToArray();
        if (stacks.Sum(static item => item.Int("Amount")) < count)
            return false;
        foreach (var stack in stacks)
        {
            var some = Math.Min(count, stack.Int("Amount"));
            Take(stack, some, home);
            count -= some;
        }
        return true;
    }

    void Take(GameViewObject stack, int count) => Take(stack, count, Bag);

    static void Take(GameViewObject stack, int count, Container home)
    {
        if (stack.Int("Amount") > count)
            stack.Add("Amount", -count);
        else
            home.Remove(stack);
    }

    internal GameViewObject? FindInBag(string uniqueId) => Bag.Items.FirstOrDefault(item => item.Text("UniqueID") == uniqueId);
    internal int CountInBag(string id) => HomeOf(id).Items.Where(item => item.Text("Config") == id).Sum(static item => item.Int("Amount"));

    [Request(CustomHeader.CLIENT_CUSTOMMSG_TOOL_BOX)]
    void OnToolBox(ValueList args)
    {
        switch ((PackageUpdateType)args.GetInt32(0, 0))
        {
            case PackageUpdateType.TOOL_BOX_SUBMSG_SELL when FindInBag(args.GetString(1, "")) is { } item:
                Sell(item, args.GetInt32(2, 0));
                break;
            case PackageUpdateType.TOOL_BOX_SUBMSG_AUTO_SALE:
                var spare = SpareRules.Of(Bag.Items.Concat(Storage.Items), Level, item => (Describe(item.Text("Config")), item.Int("Amount")), item => IsGain(item, (EquipItemInfo)Describe(item.Text("Config"))!));
                foreach (var item in spare)
                    Sell(item, item.Int("Amount"));
                if (spare.Count == 0)
                    Notify(NothingSpare);
                break;
            case PackageUpdateType.TOOL_BOX_SUBMSG_ARRANGE when Array.Find(Kinds, kind => kind.Home.Id == args.GetInt32(1, 0)) is { Home: var home }:
                Arrange(GetContainer(home.Id));
                break;
            case PackageUpdateType.TOOL_BOX_SUBMSG_UNLOCK when args.GetInt32(2, 0) == BagId:
                Unlock(args.GetInt32(1, 0));
                break;
            case PackageUpdateType.TOOL_BOX_SUBMSG_PICKUP_TEMPORAR_BOX:
                Fetch(Enumerable.Range(1, args.GetCount() - 1).Select(at => args.GetInt32(at, 0)).Distinct());
                break;
            case PackageUpdateType.TOOL_BOX_SUBMSG_MOVEITEM:
                Move(args.GetInt32(1, 0), args.GetInt32(2, 0), args.GetInt32(3, 0), args.GetInt32(4, 0));
                break;
            case PackageUpdateType.TOOL_BOX_SUBMSG_USE_ITEM when args.GetInt32(4, 0) == 1:
                OpenChosen(args.GetString(1, ""), args.GetInt32(2, 0), args.GetString(5, ""));
                break;
            case PackageUpdateType.TOOL_BOX_SUBMSG_USE_ITEM when FindInBag(args.GetString(1, "")) is { } item:
                Use(item, args.GetInt32(2, 0));
                break;
        }
    }

    long UnlockCost => long.Parse(ConstantText("BagUnlockCost"));

    /// <summary>The player buys all locked slots up to this one.</summary>
    void Unlock(int slot)
    {
        var count = slot - (Bag.Capacity - Bag.Locked);
        if (count > 0 && count <= Bag.Locked && AddMoney(MoneyRecordData.CapitalType.CAPITAL_GOLD, -count * UnlockCost))
            Bag.Locked -= count;
    }

    [Command("lock N")]
    void LockByLine(int count) => Bag.Locked = Math.Clamp(count, 0, Bag.Capacity);

    void Sell(GameViewObject item, int count)
    {
        count = Math.Min(count, item.Int("Amount"));
        if (count <= 0)
            return;
        var price = Describe(item.Text("Config"))!.iSellPrice;
        Take(item, count, item.GetOwner() == StorageId ? Storage : Bag);
        AddMoney(MoneyRecordData.CapitalType.CAPITAL_COPPER, (long)price * count);
    }

    /// <summary>Joins stacks and closes gaps.</summary>
    void Arrange(Container home)
    {
        var kinds = home.Items.GroupBy(static item => (Id: item.Text("Config"), Color: item.Int("ColorLevel"), Star: item.Int("Star"), Bound: item.Int("BindStatus")))
            .OrderBy(static kind => kind.Key.Id, StringComparer.Ordinal)
            .Select(kind => (Most: Math.Max(1, Describe(kind.Key.Id)!.iMaxAmount), Amount: kind.Sum(static item => item.Int("Amount")), Stacks: kind.Select(Container.CopyOf).ToArray()))
            .ToArray();
        foreach (var item in home.Items.ToArray())
            home.Remove(item);
        var slot = 1;
        foreach (var (most, amount, stacks) in kinds)
            for (var i = 0; i * most < amount; i++)
                home.Add(slot++, item =>
                {
                    stacks[i](item);
                    item.Set("Amount", Math.Min(most, amount - i * most));
                });
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_TOOL_BOX, (int)PackageUpdateType.TOOL_BOX_SUBMSG_ARRANGE);
    }

    /// <summary>Moves things from the storage to where they belong, as far as there is room.</summary>
    void Fetch(IEnumerable<int> slots)
    {
        var moved = 0;
        foreach (var from in slots)
        {
            if (Storage[from] is not { } item)
                continue;
            var (id, amount) = (item.Text("Config"), item.Int("Amount"));
            var (home, left) = (HomeOf(id), amount);
            var put = PutOnStacks(home, id, Describe(id)!.iMaxAmount, IsBound(item), ref left);
            if (left > 0 && home.FreeSlot is > 0 and var slot)
            {
                var copy = Container.CopyOf(item);
                Storage.Remove(item);
                put = home.Add(slot, copy);
                put.Set("Amount", left);
            }
            else if (left > 0)
                item.Set("Amount", left);
            else
                Storage.Remove(item);
            if (put is null)
                continue;
            SendCustom(CallbackDefine.SERVER_CUSTOMMSG_TOOL_BOX, (int)PackageUpdateType.TOOL_BOX_SUBMSG_USE_ITEM, put.Text("UniqueID"));
            moved++;
        }
        if (moved == 0)
            Notify(NoRoomToPutIt); // runes and the like have bags of their own
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_TOOL_BOX, (int)PackageUpdateType.TOOL_BOX_SUBMSG_PICKUP_TEMPORAR_BOX, moved > 0 ? 0 : 1, moved);
    }

    private protected void Use(GameViewObject item, int count)
    {
        var info = Describe(item.Text("Config"))!;
        if (info.IsFashion)
        {
            UnlockLookWith(info);
            return;
        }
        count = Math.Min(count, item.Int("Amount"));
        if (info.CoolDownID != 0)
            count = Math.Min(count, 1);
        if (info.strUse.Split(':') is [RestEffect, var minutes])
            count = RestsThatFit(count, int.Parse(minutes));
        if (info.strUse.StartsWith(TeaEffect, StringComparison.Ordinal))
            count = Math.Min(count, CupsThatHelp(info.strID));
        var isReady = !IsDead && Level >= info.iLimitLevel && IsRested(info.CoolDownID);
        if (count <= 0 || !isReady || info.strUse.Split(':') is not [var effect, var what] || !MayApply(effect, what, info.strUse, count))
            return;
        if (effect == RoastEffect)
            count = 1;
        CoolDown(info.CoolDownID, info.CoolDownTime * 1000);
        Take(item, count);
        for (var i = 0; i < count; i++)
            Apply(effect, what);
        Did(new Use(info.strID, count));
    }

    /// <summary>What an effect wants beside the item. A package is paid for here.</summary>
    bool MayApply(string effect, string what, string use, int count) => effect switch
    {
        PackageEffect => PayForPackage(use, count),
        RoastEffect => MayRoast(),
        VipEffect => MayUseVipCard(),
        "buff" when World.Tables.Get<BuffData>().GetTemplate(what, allowNull: true) is { Disguise: not 0 } => MayChangeShape(),
        _ => true,
    };

    /// <summary>What using an item does stands in its row, as "hp:300" or "hp:300,25" (at least 25 % of the most), "exp:50", "insight:1" (minutes of hunting), "copper:10", "buff:ID", "study:0.5", "rest:MINUTES", "vip:LEVEL,MINUTES", "roast:1", "tea:ID" (its own) or "package:NAME".</summary>
    void Apply(string effect, string what)
    {
        switch (effect)
        {
            case "hp":
                var healed = what.Split(',');
                var after = Math.Min(MaxHP, HP + Math.Max(int.Parse(healed[0]), healed.Length > 1 ? MaxHP * int.Parse(healed[1]) / 100 : 0));
                ShowHealth(after - HP);
                Object.Set("HP", after);
                break;
            case "exp":
                AddExp(int.Parse(what));
                break;
            case "insight":
                AddExp(int.Parse(what) * Prayers.ExperienceOfMinute(this));
                break;
            case "copper":
                AddMoney(MoneyRecordData.CapitalType.CAPITAL_COPPER, int.Parse(what));
                break;
            case "study":
                Study(float.Parse(what), StudySeconds);
                break;
            case RestEffect:
                AddRest(int.Parse(what));
                break;
            case "buff":
                AddBuff(what);
                break;
            case VipEffect:
                UseVipCard(what);
                break;
            case RoastEffect:
                Roast();
                break;
            case TeaEffect:
                DrinkTea(what);
                break;
            case PackageEffect:
                OpenPackage($"{effect}:{what}");
                break;
            default:
                LogHelper.Error($"[Server] nothing knows what \"{effect}:{what}\" of an item does");
                break;
        }
    }
}
