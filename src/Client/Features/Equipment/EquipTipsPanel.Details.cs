namespace Vela.Client;

public partial class EquipTipsPanel // what was done to a piece, and what a guild gives for it
{
    const string EmptyPlace = "74";

    SceneObject baseJewelItem = null!;

    /// <summary>The refined properties of a worn piece.</summary>
    partial void ReadRefined(PackDataViewEquipmentItem worn);
    /// <summary>What its elves give together with those of other pieces.</summary>
    partial void ShowMindPart(UICommonBind block, PackDataViewEquipmentItem piece);

    void ShowInFull(EquipItemInfo info, PackDataViewEquipmentItem piece)
    {
        var rows = ShowCommonPart(comRoot, info, piece.bTrade, worn: null);
        ShowModifyPart(comRoot, info, worn: null);
        ShowStrengthening(info, piece.strenLv, rows);
        foreach (var part in (ReadOnlySpan<string>)["Tex_BaptizeTitle", "RefinePropSR"])
            comRoot.Show(part, piece.refineDic.Count > 0);
        foreach (var (name, code) in piece.refineDic)
            AddRow(comRoot, "RefinePropSR", UtilsItem.GetRefineColorStr(name, code % 10), UtilsProp.GetPorpValueStr(name, code / 10), name, difference: 0);
        foreach (var gem in piece.gemList)
            if (!UtilsItem.IsGemPlaceLocked(gem))
                AddGem(gem);
    }

    /// <summary>The level beside the name, and what it adds beside each property.</summary>
    void ShowStrengthening(EquipItemInfo info, int steps, Dictionary<string, UICommonBind?> rows)
    {
        const string level = "49";
        var shown = steps / StrengthenRules.StepsPerShownLevel;
        comRoot.Show("StrenLV", shown > 0);
        comRoot.Write("StrenLV", "+" + Local(level, shown));
        foreach (var (name, value) in UtilsItem.GetStrenAddPackByLv(info, steps))
            if (rows.GetValueOrDefault(name).Alive() is { } row)
            {
                row.Show("Tex_PropertyBaseValue2", true);
                row.Write("Tex_PropertyBaseValue2", LabelTool.GreenString("+" + UtilsProp.GetPorpValueStr(name, value)));
            }
    }

    void AddGem(string id)
    {
        if (NewRow(comRoot, "JewelPropSR", PoolManagerUtils.PoolKey.Prefab_JewelBaseItem, baseJewelItem) is not { } row)
            return;
        comRoot.Show("JewelPropSR", true);
        var gem = UtilsItem.HasGem(id) ? UtilsItem.GetItemInfo(id, 0) : null;
        row.Write("Tex_JewelInfo1", gem is null ? Local(EmptyPlace) : UtilsItem.GetColorName(gem));
        if (gem is not null)
            AddCell(row, "Img_JewelTrench1", gem, trade: true);
    }

    /// <summary>The player has taken the offer for the piece that shows.</summary>
    internal bool IsAccepted { get; private set; }

    /// <summary>A guild takes the piece into its warehouse, or gives it out.</summary>
    void ShowOffer(EquipItemInfo info, string button, string label, int points, Action accept)
    {
        ShowWorn(UtilsItem.GetDressEquipPosition(info.strEquipType));
        ShowCommonPart(comRoot, info, trade: true, worn: null);
        ShowModifyPart(comRoot, info, worn: null);
        comRoot.Show("GuildCost", true);
        comRoot.Write("GuildCost", Local(label));
        comRoot.Write("Value1", points.ToString());
        var offer = comRoot.Get<Button>(button)!;
        offer.sceneObject.SetActive(true);
        BindButton(offer, () =>
        {
            IsAccepted = true;
            accept();
        }, rest: 1); // a second click would ask for what has just gone
    }
}
