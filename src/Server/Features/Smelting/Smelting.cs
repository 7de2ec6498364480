namespace Vela.Server;

public partial class Player // things that are smelted down
{
    const int Smelt = 1;

    /// <summary>Embers are what is left, and the servant learns of it. The answer says how many things went.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_SMELT, Smelt)]
    void OnSmelt(ValueList args)
    {
        var (worth, gone) = (0d, 0);
        foreach (var id in Enumerable.Range(1, Math.Max(args.GetCount() - 1, 0)).Select(at => args.GetString(at, "")).Distinct().Take(Constant("MaxResolve")))
        {
            if (FindInBag(id) is not { } item || Smeltable(item) is not { } info)
                continue;
            worth += SmeltRules.Worth(info, item.Int("Amount"), ConstantText("EquipForgeValue"));
            Take(item, item.Int("Amount"));
            gone++;
        }
        GiveEmbers(worth);
        TrainServant((long)worth);
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_SMELT, gone);
    }

    /// <returns>How many there are, with what VIPs get on top.</returns>
    long GiveEmbers(double worth)
    {
        var embers = SmeltRules.Total(worth, VipRight(VipRightType.vip_smelt_point_rate));
        AddMoney(MoneyRecordData.CapitalType.CAPITAL_SMELT, embers);
        return embers;
    }

    /// <summary>A thing with the colour that it has itself; none for one that can't be smelted.</summary>
    ItemInfo? Smeltable(GameViewObject item) => Smeltable(item.Text("Config"), item.Int("ColorLevel"));

    ItemInfo? Smeltable(string id, int color)
    {
        if (Describe(id)?.Clone() is not { } info)
            return null;
        var position = 0;
        if (info is EquipItemInfo gear)
        {
            gear.iColorLevel = color;
            position = TemplateUtilTools.FormatIntDot(World.Tables.Get<EquipmentConfigData>().GetTemplate(gear.strEquipType, allowNull: true)?.sPosition ?? "0")[0];
        }
        return SmeltRules.CanSmelt(info, Constant("EquipLimitColor"), position, ConstantText("EquipDevourLimitPos")) ? info : null;
    }
}
