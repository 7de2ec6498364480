/*
 * Offers carts in a record and leads an escort from the offer to its reward. OnSetOff marks a row,
 * counts the trip, accepts the task and creates a Convoy, which enters itself in World.Convoys
 * under the player's name, where OwnConvoy finds it. When it ends, the Convoy calls EndConvoy,
 * which writes the outcome to the same row and pays. The Convoy remembers only the row's number,
 * so offers aren't renewed while one is on its way.
 */
using static Vela.Client.Core.OuterDataType;
using static Vela.Client.TaskType;

namespace Vela.Server;

public partial class Player // carts that it brings to their buyer
{
    const string Carts = DataViewRecordNameDefine.ConvoyRecord;
    const int CartColor = 0, CartStage = 1, CartReward = 2, CartsOnOffer = 3, Escorts = (int)TaskTypes.TASK_TYPE_CONVOY;
    const int TooFar = 614001, NoChances = 614002, OneAtATime = 614003, NoSuchCart = 614004, SetsOff = 614005, CartLost = 614006, NoMoneyForCarts = 614007, EscortsClosed = 614008;

    Convoy? OwnConvoy => World.Convoys.GetValueOrDefault(Name);

    [Schema]
    static void DeclareEscorts(ServerSchema schema) => schema.AddRecord(Carts, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);

    [Entering(1)]
    void PrepareEscorts()
    {
        if (!HasClient)
            return;
        if (Record(Carts).GetRowCount() == 0)
            OfferCarts();
        // The convoy lives in the world and outlasts a lost connection, so its row and task are
        // still right.
        if (OwnConvoy is not null)
            return;
        // The game was closed while one was on its way: it is on offer again, and the trip doesn't count.
        RemoveTasks(static kind => kind == TaskTypes.TASK_TYPE_CONVOY);
        for (var row = 0; row < Record(Carts).GetRowCount(); row++)
            if (StageOf(row) == ConvoyStage.CONVOY_STAGE_DOING)
            {
                Record(Carts).SetInt(row, CartStage, (int)ConvoyStage.CONVOY_STAGE_NONE);
                // The count may already be back at 0 after a new day, and must not fall below it.
                if (CountOf(Escorts) is > 0 and var trips)
                    Record(TaskCounts).SetInt(Record(TaskCounts).FindRow(Escorts), CountColumn, trips - 1);
            }
    }

    /// <summary>Elsewhere the way of its task leads back to the road.</summary>
    [Ready]
    void FindConvoy()
    {
        if (OwnConvoy is { } convoy && convoy.Cart.Room == Room)
            convoy.Tell(this, comes: false);
    }

    /// <summary>
    /// Convoys are keyed by name: without the move to the new key, OwnConvoy would no longer find
    /// the cart.
    /// </summary>
    [Deed]
    void KeepCart(Renaming renaming) => World.Convoys.GetValueOrDefault(renaming.Before)?.Rename(Name);

    [NewDay]
    void RenewCarts()
    {
        // With a cart on its way the renewal waits, and EndConvoy makes up for it.
        if (HasClient && OwnConvoy is null)
            OfferCarts();
    }

    ConvoyStage StageOf(int row) => (ConvoyStage)Record(Carts).GetRow(row)!.GetInt32(CartStage, 0);

    void OfferCarts()
    {
        // Each colour is repeated by its weight, so weights 3 and 1 give four entries and chances
        // of 75% and 25%.
        var kinds = World.Tables.Get<CartData>().GetData().SelectMany(static kind => Enumerable.Repeat(kind.ID, kind.Weight)).ToArray();
        // Each cart is drawn by itself, so a colour can come up more than once. Without kinds the
        // old offer stays.
        if (kinds.Length > 0)
            OfferCarts([.. Enumerable.Range(0, CartsOnOffer).Select(_ => kinds[World.Random.Next(kinds.Length)])]);
    }

    void OfferCarts(int[] colors)
    {
        var carts = Record(Carts);
        for (var row = 0; row < colors.Length; row++)
        {
            // Rows are reused and only added when there are too few, so their numbers stay as they
            // are.
            if (row == carts.GetRowCount())
                carts.AddRow(0, 0, 0);
            carts.SetInt(row, CartColor, colors[row]);
            carts.SetInt(row, CartStage, (int)ConvoyStage.CONVOY_STAGE_NONE);
            carts.SetInt(row, CartReward, World.Tables.Get<CartData>().GetTemplate(colors[row])!.RewardAt(Level));
        }
    }

    /// <summary>The notice that says why there are no carts for it now; 0 when there are.</summary>
    int WhyNoEscort(bool hasOne) => !IsOpen(CRoleObject.AFMFunction.AFM_CONVOY) ? EscortsClosed : hasOne ? OneAtATime : CountOf(Escorts) >= Constant("MaxEscortCount") ? NoChances : 0;

    [Request(CustomHeader.CLIENT_CUSTOMMSG_CONVOY, C2S_Convoy_SubMsg.C2S_CONVOY_SUBMSG_REQUEST_REFRESH)]
    void OnOtherCarts(ValueList args)
    {
        var reason = WhyNoEscort(hasOne: OwnConvoy is not null);
        // Tried only when nothing else stands in the way, so a refused request costs nothing.
        if (reason == 0 && !PayForCarts())
            reason = NoMoneyForCarts;
        if (reason == 0)
            OfferCarts();
        else
            Notify(reason);
    }

    /// <summary>
    /// The cost is written "kind:amount"; text of any other form counts as not paid.
    /// </summary>
    bool PayForCarts() => ConstantText("EscortRefreshCost").Split(':') is [var kind, var amount] &&
        AddMoney((MoneyRecordData.CapitalType)int.Parse(kind), -long.Parse(amount));

    [Request(CustomHeader.CLIENT_CUSTOMMSG_CONVOY, C2S_Convoy_SubMsg.C2S_CONVOY_SUBMSG_REQUEST_CONVOY)]
    void OnSetOff(ValueList args)
    {
        var keeper = args.GetString(1, "");
        var colors = World.Tables.Get<ConvoyAcceptData>().QueryAll(row => row.AcceptNpc.ToString() == keeper).Select(static row => row.Color).ToArray();
        // Takes the first cart still free whose colour this keeper hands out, or -1.
        var row = Enumerable.Range(0, Record(Carts).GetRowCount())
            .FirstOrDefault(row => StageOf(row) == ConvoyStage.CONVOY_STAGE_NONE && colors.Contains(Record(Carts).GetRow(row)!.GetInt32(CartColor, 0)), -1);
        // Only a cart still at its first place blocks here. One that has got further passes, and
        // is given up below.
        var reason = WhyNoEscort(hasOne: OwnConvoy is { IsOnItsWay: false }); // that is the same request once more
        if (reason == 0)
            reason = row < 0 ? NoSuchCart : !IsWith(keeper) ? TooFar : 0;
        if (reason != 0)
        {
            Notify(reason);
            return;
        }
        if (OwnConvoy is { } first) // clients have asked whether that one may go
        {
            // Leaving runs EndConvoy, which may offer new carts and make the row chosen above
            // stale, so everything is checked again. The second run finds no convoy and can't come
            // back here.
            first.Leave(this);
            OnSetOff(args); // maybe a new day has brought others
            return;
        }
        var kind = World.Tables.Get<CartData>().GetTemplate(Record(Carts).GetRow(row)!.GetInt32(CartColor, 0))!;
        Record(Carts).SetInt(row, CartStage, (int)ConvoyStage.CONVOY_STAGE_DOING);
        Record(Carts).SetInt(row, CartReward, kind.RewardAt(Level)); // it may have grown since
        // Counted when it sets off, not on arrival: EndConvoy takes a count of 0 as the sign that
        // a new day has begun.
        CountTask(Escorts);
        Accept(kind.Task);
        new Convoy(this, kind, row).Tell(this, comes: true);
        Notify(SetsOff);
    }

    /// <summary>
    /// Called by the Convoy once it has left World.Convoys, also for an owner who is away.
    /// </summary>
    internal void EndConvoy(Convoy convoy, ConvoyStage stage)
    {
        const int withdrawn = 1;
        // Read first, as OfferCarts below may overwrite the row with another cart's reward.
        var reward = Record(Carts).GetRow(convoy.Row)!.GetInt32(CartReward, 0);
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_LOCATION_CONVOY, withdrawn, convoy.Kind.Task);
        RemoveTasks(static kind => kind == TaskTypes.TASK_TYPE_CONVOY);
        // Must come before OfferCarts, which sets the rows back to free; the other way round a new
        // cart would be marked as finished.
        Record(Carts).SetInt(convoy.Row, CartStage, (int)stage);
        if (CountOf(Escorts) == 0)
            OfferCarts(); // another day has begun on the way
        // A lost cart pays nothing, and its trip stays counted.
        if (stage != ConvoyStage.CONVOY_STAGE_SUCCESS)
        {
            Notify(CartLost);
            return;
        }
        GiveReward(reward, isShown: false);
        Did(new TaskDone(convoy.Kind.Task));
        // This trip is already in the count, so the day's first cart passes 1; with three
        // questions, the third takes 3 % 3 = 0.
        CartBuyer.Meet(this, reward, CountOf(Escorts));
    }

    /// <summary>Offers carts of these colours, with all chances left.</summary>
    [Command("carts A B C")]
    void OfferCartsByLine(int first, int second, int third)
    {
        // All colours are checked before anything changes, since OfferCarts relies on each having
        // a template.
        if (new[] { first, second, third }.Any(color => !World.Tables.Get<CartData>().HasTemplate(color)))
            throw new ArgumentException("there are no carts of such a colour");
        if (OwnConvoy is not null)
            throw new ArgumentException("one is on its way");
        // There may be no row for escorts yet, and then all chances are left anyway.
        if (Record(TaskCounts).FindRow(Escorts) is >= 0 and var count)
            Record(TaskCounts).SetInt(count, CountColumn, 0);
        OfferCarts([first, second, third]);
    }

    /// <summary>The robbers get the player's cart.</summary>
    [Command("losecart")]
    void LoseCartByLine() => (OwnConvoy ?? throw new ArgumentException("there is no cart on its way")).Lose();
}
