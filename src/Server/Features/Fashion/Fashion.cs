/*
 * Keeps the looks that a player owns in a record of rows, and what is worn in the properties that
 * Shown names. On entering, PrepareLooks adds the usual looks, lets gear show and counts the
 * level; from then on EndLooks removes looks whose time is up. Requests are checked first and then
 * reach AddLook, PutOnLook, TakeOffLook or ChooseMount. Whoever changes the record must run
 * CountLooks and after it UpdateAttributes, because PacksOfLooks finds its bonus by the level that
 * CountLooks stores.
 */
using static Vela.Client.Core.OuterDataType;
using static Vela.Client.FashionType;

namespace Vela.Server;

public partial class Player // the looks that it has and wears
{
    const string LooksRecord = DataViewRecordNameDefine.FashionUnLockRecord;
    const int UnlockedAt = 2, ValidFor = 3; // columns, in milliseconds; 0 is for ever
    const int ChangeMount = 3;
    /// <summary>
    /// A long, so that days * Day is reckoned in 64 bits: as an int it would overflow from 25 days
    /// on.
    /// </summary>
    const long Day = 24 * 60 * 60 * 1000;
    const int NoSuchLook = 611501, ForSomebodyElse = 611502, TooFewForLook = 611503, HasLookAlready = 611504, GearShows = 611505, NotWhileWingless = 611506, NotDisguised = 613101;

    /// <summary>The properties that say what others see.</summary>
    static readonly Dictionary<FashionType, string> Shown = new()
    {
        [FASHION_TYPE_WEAPON] = "Weapon", [FASHION_TYPE_CLOTH] = "Cloth", [FASHION_TYPE_HAIR] = "Hair", [FASHION_TYPE_WING] = "Wing", [FASHION_TYPE_MOUNT] = "SelectRide",
    };

    // The look, its kind, when it was unlocked and for how long.
    [Schema]
    static void DeclareLooks(ServerSchema schema) => schema.AddRecord(LooksRecord, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_QWORD, OUTER_TYPE_QWORD);

    /// <summary>After mount and gear, before the attributes.</summary>
    [Entering(5)]
    void PrepareLooks()
    {
        TakeOwnLooks();
        ShowGear();
        // RecordLook doesn't count, so this has to follow TakeOwnLooks.
        CountLooks();
    }

    [Ready, EachSecond]
    void EndLooks()
    {
        // One reading of the clock serves both loops, so a look that was just given back is
        // measured against the same moment.
        var (now, runOut) = (World.Milliseconds, Own<RunOut>());
        foreach (var (look, end) in runOut.TakeBack(runOut.Looks, World))
            if (!HasLook(look) && Look(look) is { } known)
            {
                // The row starts now and gets what is left, so it ends when it did before: with
                // now 10,000 and end 25 it is valid for 15,000 and ends at 25,000.
                Record(LooksRecord).AddRow(look, (int)known.Type, now, end * 1000 - now);
                CountLooks();
                UpdateAttributes();
            }
        // The copy is needed because LoseLook deletes rows, while Looks reads them lazily by their
        // index. Rows valid for 0 are left out, as they don't end.
        foreach (var (look, end) in Looks.Where(static look => look.GetInt64(ValidFor, 0) > 0).Select(static look => (look.GetInt32(0, 0), End: look.GetInt64(UnlockedAt, 0) + look.GetInt64(ValidFor, 0))).Where(look => look.End <= now).ToArray())
        {
            // Kept in whole seconds, rounded down: an end at 25,400 ms becomes 25. The loop above
            // multiplies it by 1000 again.
            runOut.Add(runOut.Looks, look, end / 1000);
            LoseLook(look);
        }
    }

    /// <summary>
    /// Reads the record anew each time it is enumerated. Copy it before adding or deleting rows on
    /// the way.
    /// </summary>
    IEnumerable<ValueList> Looks => Enumerable.Range(0, Record(LooksRecord).GetRowCount()).Select(row => Record(LooksRecord).GetRow(row)!);

    /// <summary>
    /// The table's key is a short, so the range is checked before the cast: 65537 would otherwise
    /// wrap round to 1 and find a strange look. An id without a template gives null, too.
    /// </summary>
    FashionTpl? Look(int id) => id is > 0 and <= short.MaxValue ? World.Tables.Get<FashionData>().GetTemplate((short)id, allowNull: true) : null;

    public bool HasLook(int id) => Record(LooksRecord).FindRow(id) >= 0;

    /// <summary>How its kind looks without anything chosen.</summary>
    int UsualLook(FashionType part)
    {
        if (part == FASHION_TYPE_WING)
            return IsOpen(CRoleObject.AFMFunction.AFM_WING_FUNCTION) ? Wings : NoWings;
        if (part == FASHION_TYPE_MOUNT)
            return Horse;
        // The key is made of sex and the last digit of the job: job 4 or 14 with sex 2 both give
        // 24. Without a row the result is 0, which Look turns into null.
        var kind = World.Tables.Get<RoleConfigData>().GetTemplate((byte)(Object.Int("Job") % 10 + Object.Int("Sex") * 10));
        var avatar = kind is null ? null : World.Tables.Get<AvatarData>().GetTemplate(kind.Avatar);
        return avatar is null ? 0 : part switch { FASHION_TYPE_WEAPON => avatar.Weapon, FASHION_TYPE_CLOTH => avatar.Body, FASHION_TYPE_HAIR => avatar.Hair, _ => 0 };
    }

    /// <summary>What everyone of its kind has belongs to the wardrobe, too: that is the way back from a look.</summary>
    void TakeOwnLooks()
    {
        foreach (var part in Shown.Keys)
            if (Look(UsualLook(part)) is { } own && !HasLook(own.ID))
                RecordLook(own, days: 0);
    }

    /// <summary>
    /// Once wings are open, UsualLook answers with Wings instead of NoWings, so there is one more
    /// look to own. Outside a room nothing is done, as PrepareLooks does the same on entering.
    /// </summary>
    [Deed]
    void TakeNewWings(Opening opening)
    {
        if (Room is null)
            return;
        TakeOwnLooks();
        CountLooks();
        UpdateAttributes();
    }

    // Having

    /// <summary>Gives it a look: for ever, or for so many days more.</summary>
    public void AddLook(int id, int days = 0)
    {
        // An unknown id throws before anything has changed.
        RecordLook(Look(id) ?? throw new ArgumentException($"there is no look {id}"), days);
        CountLooks();
        UpdateAttributes();
    }

    /// <summary>
    /// Adds a row, or lengthens the one that is there; the caller counts afterwards. The start
    /// stays as it is, so time left over isn't lost: 7 days and 7 more make 14 from the first
    /// unlocking. With days 0 a timed look becomes one for ever, and one that is for ever already
    /// stays so.
    /// </summary>
    void RecordLook(FashionTpl look, int days)
    {
        var record = Record(LooksRecord);
        if (record.FindRow(look.ID) is not (>= 0 and var row))
            record.AddRow((int)look.ID, (int)look.Type, World.Milliseconds, days * Day);
        else if (record.GetRow(row)!.GetInt64(ValidFor, 0) is > 0 and var before)
            record.SetInt64(row, ValidFor, days == 0 ? 0 : before + days * Day);
    }

    void LoseLook(int id)
    {
        var record = Record(LooksRecord);
        if (record.FindRow(id) is not (>= 0 and var row))
            return;
        // The kind is read before the row goes, as it tells which property may still show the
        // look.
        var part = (FashionType)record.GetRow(row)!.GetInt32(1, 0);
        record.DeleteRow(row);
        if (Shown.TryGetValue(part, out var prop) && Object.Int(prop) == id)
            TakeOffLook(part);
        CountLooks();
        UpdateAttributes();
        SendCustom(CallbackDefine.SERVER_COSTOMMSG_FACADE, (int)S2C_Fashion_SubMsg.S2C_FASHION_SUBMSG_VALID_TIME_END, id);
    }

    /// <summary>All looks together make the level of looks.</summary>
    void CountLooks()
    {
        // Reckoned from nothing each time, so a lost look can lower the level. If levels 1 and 2
        // ask for 100 and 200, a sum of 250 gives level 2 with 150 left over. At the last level
        // the rest just piles up.
        var (level, exp) = (1, Looks.Sum(look => Look(look.GetInt32(0, 0))?.FashionExp ?? 0));
        var levels = World.Tables.Get<FashionLevelData>();
        while (levels.GetTemplate(level, allowNull: true) is { } row && exp >= row.Exp && levels.HasTemplate(level + 1))
        {
            exp -= row.Exp;
            level++;
        }
        Object.Set("FashionLevel", level);
        Object.Set("FashionExp", exp);
    }

    [Packs]
    IEnumerable<BasePropTpl?> PacksOfLooks() =>
        [World.Tables.Get<ApperancePackData>().GetTemplate(World.Tables.Get<FashionLevelData>().GetTemplate(Object.Int("FashionLevel"), allowNull: true)?.PropertyPak ?? 0, allowNull: true)];

    /// <summary>Pays for a look with its items. An item that says "days:7" gives it for so long, and again for as long.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_FASHION, C2S_Fashion_SubMsg.C2S_FASHION_SUBMSG_UNLOCK)]
    void OnUnlockLook(ValueList args) => UnlockLook(Look(args.GetInt32(1, 0)));

    /// <summary>Such a thing was used: it is for the first look that it unlocks.</summary>
    void UnlockLookWith(ItemInfo item) =>
        UnlockLook(World.Tables.Get<FashionData>().GetAll().FirstOrDefault(look => look.Unlocks?.Item == item.strID));

    /// <summary>
    /// A look with a row in the exchange table is left to TakeForm, whose answer other than 0 is
    /// the refusal. For the others Take comes last, so that no items are spent on a look that is
    /// refused. A look with time left may be bought again; one that is for ever may not.
    /// </summary>
    void UnlockLook(FashionTpl? look)
    {
        if (World.Tables.Get<ElementExchangeData>().GetAll().FirstOrDefault(row => row.FashionId == look?.ID) is { } exchange)
        {
            if (TakeForm(exchange.ID) is not 0 and var refusal) // there is more to it than the look
                Notify(refusal);
        }
        else if (look is not { Unlocks: var (item, count) })
            Notify(NoSuchLook);
        else if (!Suits(look))
            Notify(ForSomebodyElse);
        else if (Record(LooksRecord).FindRow(look.ID) is >= 0 and var row && Record(LooksRecord).GetRow(row)!.GetInt64(ValidFor, 0) == 0)
            Notify(HasLookAlready);
        else if (!Take(item, count))
            Notify(TooFewForLook);
        else
            AddLook(look.ID, Describe(item)!.strUse.Split(':') is ["days", var days] ? int.Parse(days) : 0);
    }

    bool Suits(FashionTpl look) => CRoleObject.FashionIsSuit(look.SexLimit, Object.Int("Sex")) && CRoleObject.FashionIsSuit(look.ClassLimit, Object.Int("Job") % 10);

    // Wearing

    /// <summary>Puts on a look that it has. To put on the mount means to ride.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_FASHION, C2S_Fashion_SubMsg.C2S_FASHION_SUBMSG_PUTON)]
    void OnPutOnLook(ValueList args)
    {
        // The mount already chosen is handled first, since putting it on means to ride. Another
        // mount goes on to PutOnLook, which merely chooses it.
        var id = args.GetInt32(1, 0);
        if (id == Object.Int("SelectRide") && !IsOpen(CRoleObject.AFMFunction.AFM_RIDE))
            Notify(NoMountYet);
        else if (id == Object.Int("SelectRide"))
        {
            if (IsDisguised)
                Notify(NotDisguised);
            else if (Mount())
                Did(new Trying("ride"));
        }
        else if (!HasLook(id) || Look(id) is not { } look || !Suits(look))
            Notify(NoSuchLook);
        else if (look.Type == (int)FASHION_TYPE_WING && !IsOpen(CRoleObject.AFMFunction.AFM_WING_FUNCTION))
            Notify(NotWhileWingless);
        else
        {
            PutOnLook(look);
            Did(new Trying("look"));
        }
    }

    /// <summary>Puts on a look that it has.</summary>
    public void PutOn(int id) => PutOnLook(Look(id)!);

    /// <summary>
    /// Checks neither ownership nor suitability; that is up to the caller. Companions and mounts
    /// leave early, as they have their own ways of being shown. The kinds that remain need an entry
    /// in Shown.
    /// </summary>
    void PutOnLook(FashionTpl look)
    {
        if (CompanionWith(look.ID) is { } companion)
        {
            Object.Set(Companions[companion], look.ID);
            return;
        }
        var part = (FashionType)look.Type;
        if (part == FASHION_TYPE_MOUNT)
        {
            ChooseMount(look.ID);
            return;
        }
        if (look.ID != UsualLook(part))
            Object.Set(Shown[part], look.ID);
        else
        {
            // To choose the usual look is to choose nothing, so gear comes through again. If it
            // hides the look that was asked for, the player is told.
            TakeOffLook(part);
            if (Object.Int(Shown[part]) != look.ID)
                Notify(GearShows);
        }
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_FASHION, C2S_Fashion_SubMsg.C2S_FASHION_SUBMSG_TAKEOFF)]
    void OnTakeOffLook(ValueList args)
    {
        var id = args.GetInt32(1, 0);
        // This ends the ride but keeps the mount chosen.
        if (id == Object.Int("SelectRide"))
            Dismount();
        else if (Look(id) is { } look && Shown.TryGetValue((FashionType)look.Type, out var prop) && Object.Int(prop) == id)
            TakeOffLook((FashionType)look.Type);
    }

    /// <summary>The gear shows again, or what its kind usually looks like.</summary>
    void TakeOffLook(FashionType part)
    {
        if (part == FASHION_TYPE_MOUNT)
            ChooseMount(Horse);
        else
            Object.Set(Shown[part], LookOfGear(part) is not 0 and var gear ? gear : UsualLook(part));
    }

    /// <summary>
    /// For wings it is 0, so TakeOffLook falls back on the usual look.
    /// </summary>
    int LookOfGear(FashionType part) => part switch { FASHION_TYPE_WEAPON => LookOf(WeaponPosition), FASHION_TYPE_CLOTH => LookOf(ArmourPosition), FASHION_TYPE_HAIR => LookOf(HelmetPosition), _ => 0 };

    /// <summary>Gear changed: it shows wherever the player hasn't chosen a look.</summary>
    void ShowGear()
    {
        // A worn look that isn't owned can't have been chosen, so it came from gear and may be
        // replaced. The pattern "is var worn" matches any value and just names it.
        foreach (var part in (ReadOnlySpan<FashionType>)[FASHION_TYPE_WEAPON, FASHION_TYPE_CLOTH, FASHION_TYPE_HAIR])
            if (Object.Int(Shown[part]) is var worn && (worn == UsualLook(part) || !HasLook(worn)))
                TakeOffLook(part);
    }

    /// <summary>Another mount; who rides sits on it at once.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_ELEMENT, ChangeMount)]
    void OnChangeMount(ValueList args)
    {
        if (HasLook(args.GetInt32(1, 0)) && Look(args.GetInt32(1, 0)) is { Type: (int)FASHION_TYPE_MOUNT } look && Suits(look))
            ChooseMount(look.ID);
        else
            Notify(NoSuchLook);
    }

    void ChooseMount(int mount)
    {
        // The choice is stored in any case; RideAvatar follows at once if the player is riding. In
        // the air, a mount that can't fly ends the ride instead.
        Object.Set("SelectRide", mount);
        if (IsFlying && !CarriesThroughAir(mount))
            Dismount();
        else if (IsRiding)
            Object.Set("RideAvatar", mount);
    }

    [Command("look ID [DAYS]")]
    void LookByLine(int id, int days = 0) => AddLook(id, days);
}
