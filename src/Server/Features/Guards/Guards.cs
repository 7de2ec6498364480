/*
 * Keeps a player's guards, items that can be worn for a limited time, each holding in its Overdue
 * property the second at which that time ends. A guard moves between the bag and WornGuards as a
 * copy: OnGuard routes a client's requests to the method that moves, renews or discards it, and
 * EndGuards takes off those that have run out. Whatever changes the worn set must end in
 * GuardsChanged, which rebuilds the properties derived from it.
 */
namespace Vela.Server;

public partial class Player // guards, who follow it for a while
{
    const int WornGuardsId = DataViewRecordNameDefine.VIEWPORT_GUARD, GuardPlaces = 2;
    const int NoPlaceForGuard = 5553, GuardIsOver = 631531, GuardIsGone = 631532, NoRoomForGuard = 631533, GuardIsTooDear = 631534;

    Container WornGuards => GetContainer(WornGuardsId, GuardPlaces);
    long Seconds => World.Milliseconds / 1000;

    /// <summary>Their time begins when the player gets them.</summary>
    [Things]
    static Things Guards() => new()
    {
        Find = Things.Rows<GuardData, GuardItemInfo>(),
        Begin = static (player, guard) => guard.Set("Overdue", player.Seconds + (player.RenewalOf(guard)?.RenewTime ?? 0)),
    };

    /// <summary>
    /// Null when the config has no renewal row: such a guard begins with no time at all, and
    /// RenewGuard refuses it.
    /// </summary>
    GuardRenewTpl? RenewalOf(IGameObject guard) => World.Tables.Get<GuardRenewData>().GetTemplate(guard.Text("Config"), allowNull: true);
    bool IsOver(IGameObject guard) => guard.Long("Overdue") <= Seconds;

    [Packs]
    IEnumerable<BasePropTpl?> PacksOfGuards() => WornGuards.Items.Where(guard => !IsOver(guard)).Select(PackOfGuard);

    BasePropTpl? PackOfGuard(IGameObject guard) =>
        Describe(guard.Text("Config")) is GuardItemInfo info ? World.Tables.Get<GuardPackData>().GetTemplate(info.BasePackage, allowNull: true) : null;

    /// <summary>Back to the bag with those whose time is over: there they wait for more. Where there is no room, they follow on, but help no more. A client's clock may be a little behind, and it has to see that they are late.</summary>
    [Entering, EachSecond]
    void EndGuards()
    {
        const int behind = 2;
        // With Overdue at 100, IsOver holds from second 100, but the guard is taken off only from
        // 102. The array is needed because TakeOffGuard removes from the container being walked.
        foreach (var guard in WornGuards.Items.Where(guard => guard.Long("Overdue") + behind <= Seconds).ToArray())
            if (!TakeOffGuard(guard))
                GuardsChanged();
    }

    /// <summary>False when there is no room for it anywhere.</summary>
    bool TakeOffGuard(GameViewObject guard)
    {
        // A guard with time left goes only to the bag; one that is over may fall back to the
        // storage when the bag is full.
        var home = Bag.FreeSlot > 0 || !IsOver(guard) ? Bag : Storage;
        // Checked before anything moves, so a refusal leaves the guard where it was.
        if (home.FreeSlot is not (> 0 and var slot))
            return false;
        var copy = Container.CopyOf(guard);
        WornGuards.Remove(guard);
        home.Add(slot, copy);
        GuardsChanged();
        return true;
    }

    void GuardsChanged()
    {
        // One entry for each place, in order, with 0 for an empty one: a guard in the second place
        // alone gives "0;" and its config.
        Object.Set("Guards", string.Join(';', Enumerable.Range(1, GuardPlaces).Select(place => WornGuards[place]?.Text("Config") ?? "0")));
        // A guard that is over but still worn stays in the list above, yet adds nothing here.
        Object.Set("GuardExpRate", WornGuards.Items.Where(guard => !IsOver(guard)).Sum(guard => PackOfGuard(guard)?.GetPropsListWithoutZero().GetValueOrDefault("ExpAdd") ?? 0));
        if (Room is not null)
            UpdateAttributes();
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_GUARD)]
    void OnGuard(ValueList args)
    {
        var what = (C2SGuardMsg)args.GetInt32(0, 0);
        if (what == C2SGuardMsg.C2S_GUARD_QUERY_OUTDATA)
        {
            SendCustom(CallbackDefine.SERVER_CUSTOMMSG_GUARD, (int)S2CGuardMsg.S2C_GUARD_REPLY_OUTDATA,
                string.Join(';', Bag.Items.Where(item => Describe(item.Text("Config")) is GuardItemInfo && IsOver(item)).Select(static item => item.Text("UniqueID"))));
            return;
        }
        var id = args.GetString(1, "");
        var owned = FindInBag(id) is { } item && Describe(item.Text("Config")) is GuardItemInfo ? item : null;
        var worn = WornGuards.Items.FirstOrDefault(guard => guard.Text("UniqueID") == id);
        // The order of the arms matters: taking off looks at worn guards only, and the next arm
        // turns away an id found in neither container, so the later ones can rely on having a
        // guard.
        var refusal = what switch
        {
            C2SGuardMsg.C2S_GUARD_GET_OFF => worn is null ? GuardIsGone : TakeOffGuard(worn) ? 0 : NoRoomForGuard,
            _ when (owned ?? worn) is null => GuardIsGone,
            C2SGuardMsg.C2S_GUARD_RENEW => RenewGuard((owned ?? worn)!, args.GetInt32(2, 0) == 0 ? MoneyRecordData.CapitalType.CAPITAL_GOLD : MoneyRecordData.CapitalType.CAPITAL_BIND_GOLD),
            C2SGuardMsg.C2S_GUARD_DISCARD => DiscardGuard((owned ?? worn)!),
            C2SGuardMsg.C2S_GUARD_PUT_ON => owned is null ? NoPlaceForGuard : PutOnGuard(owned),
            _ => 0,
        };
        if (refusal != 0)
            Notify(refusal);
    }

    // Each answers the notice that says why it can't be; 0 when it was done.

    int PutOnGuard(GameViewObject guard)
    {
        var info = Describe(guard.Text("Config"))!;
        if (IsOver(guard))
            return GuardIsOver;
        // No two worn guards may share a config or an item type. Level, lack of a place and such a
        // clash all give the same notice.
        if (Level < info.iLimitLevel || WornGuards.FreeSlot is not (> 0 and var place)
            || WornGuards.Items.Any(worn => worn.Text("Config") == info.strID || Describe(worn.Text("Config"))?.iItemType == info.iItemType))
            return NoPlaceForGuard;
        var copy = Container.CopyOf(guard);
        Bag.Remove(guard);
        WornGuards.Add(place, copy);
        GuardsChanged();
        Did(new Trying("guard"));
        return 0;
    }

    int RenewGuard(GameViewObject guard, MoneyRecordData.CapitalType money)
    {
        // Payment comes last in the chain, so no money is taken when the renewal or its price is
        // missing.
        if (RenewalOf(guard) is not { } renewal || renewal.PriceIn(money) is not { } price || !AddMoney(money, -price))
            return GuardIsTooDear;
        // Time left is kept, and time long past isn't charged: at second 1000 with a RenewTime of
        // 600, an Overdue of 1300 becomes 1900, and one of 400 becomes 1600.
        guard.Set("Overdue", Math.Max(guard.Long("Overdue"), Seconds) + renewal.RenewTime);
        if (!WornGuards.Items.Contains(guard))
            return 0;
        var (place, copy) = (Container.SlotOf(guard), Container.CopyOf(guard)); // it found no room in the bag; clients read its time as it comes
        WornGuards.Remove(guard);
        WornGuards.Add(place, copy);
        GuardsChanged();
        return 0;
    }

    int DiscardGuard(GameViewObject guard)
    {
        // Nothing derived depends on a guard in the bag, so only a worn one needs GuardsChanged.
        if (!WornGuards.Items.Contains(guard))
        {
            Bag.Remove(guard);
            return 0;
        }
        WornGuards.Remove(guard);
        GuardsChanged();
        return 0;
    }

    /// <summary>For the guards that follow the role, and those in its bag.</summary>
    [Command("guardtime SECONDS")]
    void SetGuardTime(int left)
    {
        // Replaces the time left instead of adding to it; with 0 a guard is over at once, and
        // EndGuards comes for a worn one two seconds later.
        foreach (var guard in WornGuards.Items.Concat(Bag.Items.Where(item => Describe(item.Text("Config")) is GuardItemInfo)).ToArray())
            guard.Set("Overdue", Seconds + left);
    }
}
