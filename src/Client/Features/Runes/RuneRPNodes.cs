using static Vela.Client.MoneyRecordData;

namespace Vela.RedPoint;

/// <summary>A rune can be raised, or an open place can take one of the bag.</summary>
public sealed class RuneMountRPNode : RoleRPNode
{
    static PatternDataView Worn => Client.Instance.Get<PatternDataView>()!;
    static PatternBagDataView Bag => Client.Instance.Get<PatternBagDataView>()!;

    /// <summary>By place.</summary>
    public Dictionary<int, bool> pointDic { get; } = [];
    /// <summary>The places were looked at anew.</summary>
    public UserDelegate runeUserDelegate { get; } = new();

    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [role.moneyData.ChangesOf(CapitalType.CAPITAL_RUNE), Worn.packDataDelegate, Bag.packDataDelegate, Worn.Resized];

    protected override bool IsRed(CRoleObject role)
    {
        var open = role.CheckFuncActivity(CRoleObject.AFMFunction.AFM_RUNE, showTip: false) ? Worn.enableNum : 0;
        bool? hasNext = null; // the same for all empty places
        for (var place = 1; place <= MessageDefine.PatternNum; place++)
            pointDic[place] = place <= open && (Worn.mPackItems.TryGetValue(place, out var rune) ? CanRise(role, rune) : hasNext ??= HasNext());
        return pointDic.ContainsValue(true);
    }

    public override void OnEvaluate()
    {
        base.OnEvaluate();
        runeUserDelegate.ExecuteCalls([]);
    }

    static bool CanRise(CRoleObject role, PackDataViewPatternItem rune) =>
        rune.Info is { } info && RuneUpLevelData.GetTpl(info.upType, rune.level + 1) is { } next && role.moneyData.MRune >= next.UpExp;

    static bool HasNext()
    {
        foreach (var (_, rune) in Bag.mPackItems)
            if (!rune.IsElite && !Worn.Excludes(rune))
                return true;
        return false;
    }
}

/// <summary>The bag of runes has what is only good for taking apart.</summary>
public sealed class RuneDecomposeRPNode : RoleRPNode
{
    static PatternBagDataView Bag => Client.Instance.Get<PatternBagDataView>()!;

    /// <summary>The bag was looked at anew.</summary>
    public UserDelegate runeUserDelegate { get; } = new();

    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [Bag.packDataDelegate];

    protected override bool IsRed(CRoleObject role)
    {
        foreach (var (_, thing) in Bag.mPackItems)
            if (thing.IsElite)
                return true;
        return false;
    }

    public override void OnEvaluate()
    {
        base.OnEvaluate();
        runeUserDelegate.ExecuteCalls([]);
    }
}
