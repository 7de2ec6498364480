using static Vela.Client.MoneyRecordData;

namespace Vela.RedPoint;

/// <summary>A rune can be raised, or an open place can take one of the bag.</summary>
public sealed class RuneMountRPNode : RedPointNode
{
    CRoleObject? _role;

    static PatternDataView Worn => Client.Instance.Get<PatternDataView>()!;
    static PatternBagDataView Bag => Client.Instance.Get<PatternBagDataView>()!;

    /// <summary>By place.</summary>
    public Dictionary<int, bool> pointDic { get; private set; } = [];
    /// <summary>The places were looked at anew.</summary>
    public UserDelegate runeUserDelegate { get; private set; } = new();

    public override void SetListeners()
    {
        base.SetListeners();
        (pointDic, runeUserDelegate) = ([], new());
        _role = ObjectManager.mRole;
        _role?.moneyData.RegistMoneyCallback(CapitalType.CAPITAL_RUNE, OnMoneyCallback, firstCall: true);
        Worn.packDataDelegate.AppendCalls(OnPatternEquipCallBack);
        Bag.packDataDelegate.AppendCalls(OnPatternEquipCallBack);
        Worn.Resized.Add(Evaluate);
    }

    public override void UnsetListeners()
    {
        base.UnsetListeners();
        _role?.moneyData.UnRegistMoneyCallback(CapitalType.CAPITAL_RUNE, OnMoneyCallback);
        Worn.packDataDelegate.RemoveCalls(OnPatternEquipCallBack);
        Bag.packDataDelegate.RemoveCalls(OnPatternEquipCallBack);
        Worn.Resized.Remove(Evaluate);
        _role = null;
    }

    public void OnPatternEquipCallBack(Args? notice) => Evaluate();
    public void OnMoneyCallback(long amount) => Evaluate();

    public override void OnEvaluate()
    {
        base.OnEvaluate();
        ShowRed = false;
        var open = _role?.CheckFuncActivity(CRoleObject.AFMFunction.AFM_RUNE, showTip: false) == true ? Worn.enableNum : 0;
        bool? hasNext = null; // the same for all empty places
        for (var place = 1; place <= MessageDefine.PatternNum; place++)
        {
            pointDic[place] = place <= open && (Worn.mPackItems.TryGetValue(place, out var rune) ? CanRise(rune) : hasNext ??= HasNext());
            ShowRed |= pointDic[place];
        }
        runeUserDelegate.ExecuteCalls([]);
    }

    bool CanRise(PackDataViewPatternItem rune) =>
        rune.Info is { } info && RuneUpLevelData.GetTpl(info.upType, rune.level + 1) is { } next && _role!.moneyData.MRune >= next.UpExp;

    static bool HasNext()
    {
        foreach (var (_, rune) in Bag.mPackItems)
            if (!rune.IsElite && !Worn.Excludes(rune))
                return true;
        return false;
    }
}

/// <summary>The bag of runes has what is only good for taking apart.</summary>
public sealed class RuneDecomposeRPNode : RedPointNode
{
    static PatternBagDataView Bag => Client.Instance.Get<PatternBagDataView>()!;

    /// <summary>The bag was looked at anew.</summary>
    public UserDelegate runeUserDelegate { get; private set; } = new();

    public override void SetListeners()
    {
        base.SetListeners();
        runeUserDelegate = new();
        Bag.packDataDelegate.AppendCalls(OnPatternEquipCallBack);
    }

    public override void UnsetListeners()
    {
        base.UnsetListeners();
        Bag.packDataDelegate.RemoveCalls(OnPatternEquipCallBack);
    }

    public void OnPatternEquipCallBack(Args? notice) => Evaluate();

    public override void OnEvaluate()
    {
        base.OnEvaluate();
        ShowRed = false;
        foreach (var (_, thing) in Bag.mPackItems)
            ShowRed |= thing.IsElite;
        runeUserDelegate.ExecuteCalls([]);
    }
}
