using static Vela.Client.Core.OuterDataType;

namespace Vela.Server;

public partial class Player // what its player has set
{
    const string AutoRecord = DataViewRecordNameDefine.AutoSetRec;
    /// <summary>Gear up to this colour is sold by itself.</summary>
    const int PlainColor = 1;

    // What is done with things that come in, and whether it is.
    [Schema]
    static void DeclareAutoSettings(ServerSchema schema) => schema.AddRecord(AutoRecord, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);

    [Entering]
    void PrepareSettings() => _ = Record(AutoRecord);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_TOOL_BOX, MessageDefine.PackageUpdateType.TOOL_BOX_SUBMSG_SET_AUTO_INFO)]
    void OnSetAuto(ValueList args)
    {
        var (kind, on, record) = (args.GetInt32(1, -1), args.GetInt32(2, 0) == 1 ? 1 : 0, Record(AutoRecord));
        if (kind is not (AutoSetRecordData.Sell or AutoSetRecordData.Devour))
            return;
        if (record.FindRow(kind) is >= 0 and var row)
            record.SetInt(row, 1, on);
        else
            record.AddRow(kind, on);
    }

    bool HasSet(int kind) => Record(AutoRecord) is var record && record.FindRow(kind) is >= 0 and var row && record.GetRow(row)!.GetInt32(1, 0) == 1;

    /// <summary>Plain gear is smelted down or goes to the traders at once, if the player wants that and already wears something as good.</summary>
    bool DealAtOnce(string id, int color)
    {
        if (color > PlainColor || Describe(id) is not EquipItemInfo gear || !IsOutdone(gear, color))
            return false;
        if (HasSet(AutoSetRecordData.Devour) && IsOpen(CRoleObject.AFMFunction.AFM_SMELT) && Smeltable(id, PlainColor) is { } metal)
        {
            Notify(SmeltedFor, GiveEmbers(SmeltRules.Worth(metal, 1, ConstantText("EquipForgeValue"))));
            return true;
        }
        if (!HasSet(AutoSetRecordData.Sell))
            return false;
        AddMoney(MoneyRecordData.CapitalType.CAPITAL_COPPER, gear.iSellPrice);
        Notify(SoldFor, gear.iSellPrice);
        return true;
    }

    const int SoldFor = 180212, SmeltedFor = 180213;

    bool IsOutdone(EquipItemInfo gear, int color) => Worn.Items.Any(worn =>
        Describe(worn.Text("Config")) is EquipItemInfo own && own.strEquipType == gear.strEquipType && own.iLimitLevel >= gear.iLimitLevel && worn.Int("ColorLevel") >= color);

    /// <summary>The role is stuck: it goes to where it arrived.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_ESCAPE_LOCK)]
    void OnEscape(ValueList args)
    {
        if (!IsDead)
            Arrive(Arrival(Room!.Kind.ID));
    }
}
