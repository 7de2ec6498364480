/*
 * Tells a client about another player and dresses the scripted ones. OnQueryLook flattens somebody
 * into one run of cells with Look and sends it in pages, while OnQueryProperties has Tell answer
 * name by name; both read values through Boxed, and Known lists what may be told in either. GearUp
 * picks gear by level and job, and ScriptedPlayer calls it once per player, before anything is
 * worn that others could ask about.
 */
using static Vela.Client.Core.OuterDataType;

namespace Vela.Server;

public partial class Player // how others see it
{
    /// <summary>What anybody may know of a player, with its gear.</summary>
    static readonly string[] Known =
    [
        .. """
        Name GuildName HeadPhoto Sex Job Level VipLevel CurTitle BattleAbility TrainStateLevel GuildPosition HP MaxHP MoveSpeed Hair Cloth Weapon Wing
        Attack Defend Hit Miss FinalAttack FinalDefend
        """.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries),
        .. Attributes.Plain, .. Attributes.Elements.Select(static element => element + "Attack"), .. Attributes.Elements.Select(static element => element + "Defend"),
    ];

    /// <summary>Somebody in full, in pages. Before each block but the first stands a cell that nobody reads.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_SNS_DATA)]
    void OnQueryLook(ValueList args)
    {
        // Pages are cut by cells alone, so a row or a block may run on into the next page, and a
        // reader has to join them first. 200 cells make pages 0, 1 and 2 with 80, 80 and 40 cells.
        const int look = (int)MessageDefine.SNS_DATA_Em.SNS_DATA_REQUEST_FORM_RANK_LIST_PLAYER, cellsPerPage = 80;
        if (args.GetInt32(0, 0) != look)
            return;
        if (World.Person(args.GetString(1, "")) is not { } other)
        {
            Notify(FriendNotice.Unknown, args.GetString(1, ""));
            return;
        }
        var pages = other.Look().Chunk(cellsPerPage).ToArray();
        for (var page = 0; page < pages.Length; page++)
            SendCustom(CallbackDefine.SERVER_CUSTOMMSG_SNS_DATA, [look, pages.Length, page, .. pages[page]]);
    }

    IEnumerable<object?> Look()
    {
        Args head = [0, 0, 0], pause = [0];
        // The second block has a row for each position, also for an empty one, because its rows
        // don't name their position. The last two hold only some of the worn pieces, so their rows
        // begin with it.
        var positions = Enumerable.Range(1, ItemDefine.EQUIPNUM).ToArray();
        var worn = positions.Where(position => Worn[position] is not null).ToArray();
        return
        [
            .. head, .. Block(2, Known.Select(name => Cells(name, Boxed(name)))),
            .. pause, .. Block(6, positions.Select(WornPiece)),
            .. pause, .. Block(2, worn.Where(position => Record(RefineRecord).FindRow(position) >= 0)
                .Select(position => Cells(position, Record(RefineRecord).GetRow(Record(RefineRecord).FindRow(position))!.GetString(1, "")))),
            .. pause, .. Block(7, worn.Where(position => position <= Record(ElfRecord).GetRowCount())
                .Select(position => Cells([position, .. Enumerable.Range(FirstSuitColumn, 6).Select(column => (object?)Record(ElfRecord).GetRow(position - 1)!.GetInt32(column, 0))]))),
        ];
    }

    static Args Cells(params Args cells) => cells;

    /// <summary>
    /// A block is its number of rows, its width and then the bare cells: three rows of width 2 give
    /// 3, 2 and six cells. The width isn't checked, so a row of another length would shift all that
    /// follows.
    /// </summary>
    static IEnumerable<object?> Block(int width, IEnumerable<Args> rows)
    {
        var all = rows.ToArray();
        return [all.Length, width, .. all.SelectMany(static row => row)];
    }

    /// <summary>
    /// Both branches must have six cells, as Look announces that width. The last is one text with
    /// GEMNUM entries, where LockedPlace stands for a place without a gem.
    /// </summary>
    Args WornPiece(int position) => Worn[position] is { } piece
        ? [
            piece.Text("Config"), piece.Int("ColorLevel"), piece.Text("ModifyAddPackage"), piece.Int("Star"), StepsAt(position),
            string.Join(',', Enumerable.Range(1, ItemDefine.GEMNUM).Select(place => GemAt(position, place) is { Length: > 0 } gem ? gem : LockedPlace)),
        ]
        : ["", 0, "", 0, 0, ""];

    /// <summary>
    /// The arms share no type, so each value is boxed as what it is. Tell depends on this, since it
    /// finds the type to send from the boxed value.
    /// </summary>
    object Boxed(string property) => World.Schema.TypeOf(property) switch
    {
        OUTER_TYPE_QWORD => Object.Long(property),
        OUTER_TYPE_FLOAT => Object.Float(property),
        OUTER_TYPE_STRING => Object.Text(property),
        OUTER_TYPE_WIDESTR => new WideStr(Object.Text(property)),
        _ => Object.Int(property),
    };

    /// <summary>Single properties of somebody. What isn't for everybody has no value in the answer.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_GET_PLAYER_PROP_DATA)]
    void OnQueryProperties(ValueList args)
    {
        // Names begin at argument 2: five arguments ask for three properties, fewer than three ask
        // for none, and of 58 names the first 50 are answered.
        const int first = 2, most = 50;
        if (World.Person(args.GetString(1, "")) is not { } other)
            return; // it is asked for players whom one just met, and who may have gone
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_GET_PLAYER_PROP_RSP,
        [
            0, 0, new WideStr(other.Name),
            .. Enumerable.Range(first, Math.Clamp(args.GetCount() - first, 0, most)).Select(i => args.GetString(i, "")).SelectMany(other.Tell),
        ]);
    }

    /// <summary>
    /// A value goes out as name, type and value, a refusal as name and 0 only, so the second cell
    /// decides whether a third follows. Object properties are refused even if they are in Known.
    /// </summary>
    Args Tell(string property)
    {
        if (!Known.Contains(property) && !(World.Schema.HasProperty(property) && !ObjectProperties.IsOwn(property)) || World.Schema.TypeOf(property) == OUTER_TYPE_OBJECT)
            return [property, 0];
        var value = Boxed(property);
        var type = value switch { long => VarType.VT_INT64, float => VarType.VT_F32, string => VarType.VT_STRING, WideStr => VarType.VT_WIDESTR, _ => VarType.VT_INT32 };
        return [property, (int)type, value];
    }

    /// <summary>Has got together the best that its level allows, with a gem here and there.</summary>
    protected void GearUp()
    {
        string[] gems = ["300101", "300201"];
        const int levelsPerStep = 2;
        for (var position = 1; position < ItemDefine.EQUIPNUM; position++)
        {
            var best = World.Tables.Get<EquipData>().QueryAll(row => row.iLimitLevel <= Level && IsForJob(row) && IsWornAt(row, position)).MaxBy(static row => row.iLimitLevel);
            // A piece that is already the best stays as it is, instead of being made anew.
            if (best is null || Worn[position]?.Text("Config") == best.strID)
                continue;
            if (Worn[position] is { } before)
                Worn.Remove(before);
            Worn.Add(position, item => Fill(item, best.strID, count: 1, color: 0, star: 0));
        }
        Record(GrowthRecord).SetInt(WeaponPosition - 1, StrengthColumn, Level / levelsPerStep);
        // No chance is involved, so the same name and level give the same gems. With a name of
        // five letters the odd positions get one; at level 20, position 3 takes entry 23 % 2 = 1.
        // As the chosen positions are all odd or all even, one player's gems are of one kind.
        foreach (var position in Worn.Items.Select(Container.SlotOf))
            if ((position + Name.Length) % 2 == 0)
                SetGem(position, 1, gems[(position + Level) % gems.Length]);
    }

    /// <summary>
    /// Positions are compared as whole texts: "1,12" holds 1 and 12, but not 2. A type without a
    /// template is worn nowhere.
    /// </summary>
    bool IsWornAt(EquipItemInfo info, int position) =>
        World.Tables.Get<EquipmentConfigData>().GetTemplate(info.strEquipType, allowNull: true)?.sPosition.Split(',').Contains(position.ToString()) == true;
}

public sealed partial class ScriptedPlayer // wears what players of its level do
{
    bool _hasGear;

    /// <summary>Before looks and strength are reckoned. The two whom players may fight go lightly dressed: beginners stand a chance.</summary>
    [Entering(4)]
    static void GearUp(Player player)
    {
        if (player is not ScriptedPlayer { _hasGear: false, Name: not (Robber or Rival) } scripted)
            return;
        scripted._hasGear = true;
        scripted.GearUp();
    }
}
