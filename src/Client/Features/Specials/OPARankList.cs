using static Vela.Client.OPActivityType;

namespace Vela.Client;

/// <summary>
/// Who is in a race, with the player's own place below. While it runs the rankings tell, and once it is over the activity itself; of couples always the rankings.
/// It opens with the activity and its kind.
/// </summary>
public sealed class OPARankList : OPAComponentBase
{
    /// <param name="Name">Of couples both names, with a dash between them.</param>
    public readonly record struct OPARankInfo(int Rank, string Name, long Value);

    const int CustomId = 2, MostRanked = 100;
    const string Unreached = "607", NoPlace = "608", First = "couple_name_1", Second = "couple_name_2";

    readonly List<OPARankInfo> listRankInfos = [];
    int curActivityID, curActivityType;
    OPAClientTpl? curTpl;

    bool IsOfCouples => curActivityType == (int)OPACTIVITY_TYPE_RANK_WEDDING;

    /// <summary>The places are here: the first one, or nobody.</summary>
    public Signal<string> Shown { get; } = new();

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        (curActivityID, curActivityType) = args is [int id, int type, ..] ? (id, type) : (0, 0);
        curTpl = OPAClientData.GetTpl(curActivityType);
        Write("TextTitle3", HasValues ? Local(curTpl!.Title) : "");
        ShowPlaces([], mine: default);
        if (Role is not { } role || curTpl is null)
            return;
        Listeners.Add(role.OPARankReplies, OnRankCallback);
        if (IsOfCouples || role.CheckOPAOpen1(curActivityID))
            RankManager.QueryRankProp(CustomId, curTpl.RankName, 1, MostRanked, OnRankCallback);
        else
            MessageHandler.OnLogicRequestOPARankList(curTpl.Type, curActivityID);
    }

    bool HasValues => curTpl is { Title.Length: > 0 };

    void OnRankCallback(ValueList args, int row, int col, int index, int start)
    {
        if (!this.IsAlive() || !IsOpened || curTpl is not { } kind || args.GetString(2, "") != kind.RankName)
            return; // another race shows meanwhile
        var (me, mine, places) = (Role?.Name, default(OPARankInfo), new List<OPARankInfo>());
        foreach (var runner in RankManager.OnRankCallBack(args, row, col, index, start))
        {
            string Cell(string column) => runner.GetValueOrDefault(column, "");
            string[] names = IsOfCouples ? [Cell(First), Cell(Second)] : [Cell(RankDefine.RANKNAME)];
            places.Add(new(places.Count + 1, string.Join('-', names), UtilTools.LongParse(Cell(kind.Title))));
            if (mine.Rank == 0 && names.Contains(me))
                mine = places[^1];
        }
        ShowPlaces(places, mine);
        Shown.Raise(places is [var first, ..] ? first.Name : "");
    }

    /// <param name="args">The answer of the activity, and where in it that begins.</param>
    void OnRankCallback(Args? args)
    {
        if (args is not [ValueList list, int start] || new ValueReader(list, start) is var reader && reader.Int() != curActivityID)
            return;
        var places = reader.Rows(static one => new OPARankInfo(one.Int(), one.WideText(), one.Long()));
        ShowPlaces(places, places.Find(static place => place.Name == Role?.Name));
        Shown.Raise(places is [var first, ..] ? first.Name : "");
    }

    void ShowPlaces(List<OPARankInfo> places, OPARankInfo mine)
    {
        listRankInfos.Clear();
        listRankInfos.AddRange(places);
        Child<LoopList>("RankScroll").Show(listRankInfos, RefreshRankItem);
        RefreshMyRankItem(mine);
    }

    void RefreshRankItem(UICommonBind row, OPARankInfo runner)
    {
        var medal = GetRankIconStr(runner.Rank);
        row.Show("Icon", medal.Length > 0);
        if (medal.Length > 0)
            BindIcon(row.Get<UIImage>("Icon"), medal);
        row.Write("Text1", medal.Length > 0 ? "" : runner.Rank.ToString());
        row.Write("Text2", runner.Name);
        row.Write("Text3", HasValues ? Describe(runner.Value) : "");
        BindButton(row.Get<Button>("Button"), () =>
        {
            if (!IsOfCouples)
                ThirdRolePanel.Show(runner.Name);
        }, ButtonAniType.none);
    }

    /// <summary>The medal of a place; none after the third.</summary>
    static string GetRankIconStr(int place) => place switch { 1 => "common_image_1st_01", 2 => "common_image_2nd_01", 3 => "common_image_3rd_01", _ => "" };

    string Describe(long value) => IsOfCouples ? value.ToString() : CRoleObject.GetDesc(curActivityType, value);

    /// <summary>Somebody without a place sees why, or how far it is.</summary>
    void RefreshMyRankItem(OPARankInfo mine)
    {
        Write("TextRank1", mine.Rank > 0 ? mine.Rank.ToString() : Local(Unreached));
        Write("TextRank2", mine.Rank > 0 ? mine.Name : Role?.Name ?? "");
        Write("TextRank3", !HasValues ? "" : mine.Rank > 0 ? Describe(mine.Value) : OPAManager.GetOPAData<OPARankData>(curActivityID) switch
        {
            null => "",
            { MyState: (int)OPARankAS.OPA_RANK_AS_UNREACH } => Local(Unreached),
            { MyState: (int)OPARankAS.OPA_RANK_AS_MISS } => Local(NoPlace),
            _ => OwnValue() is > 0 and var value ? Describe(value) : Local(NoPlace),
        });
    }

    /// <summary>What counts in this race, as the role has it now.</summary>
    long OwnValue() => (OPActivityType)curActivityType switch
    {
        OPACTIVITY_TYPE_RANK_LEVELUP => Role?.mLevel ?? 0,
        OPACTIVITY_TYPE_RANK_RIDE => Property("HorseBattleAbility"),
        OPACTIVITY_TYPE_RANK_SERVANT => Property(ObjPropDefine.PetAttack),
        OPACTIVITY_TYPE_RANK_JEWEL => UtilsItem.GetTotalJewelLv(),
        OPACTIVITY_TYPE_RANK_BA => Property("BattleAbility"),
        _ => 0,
    };

    static int Property(string name)
    {
        var value = 0;
        Role?.mDataObject?.QueryPropInt(name, ref value);
        return value;
    }
}

/// <summary>All who are in a race. It opens with the activity and its kind.</summary>
public sealed class OPARankPanel : PanelLogic
{
    OPARankList RankPart => Child<OPARankList>("RankPart");

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Btn_RankClose"), HideSelf);
        RankPart.Init();
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        RankPart.Open(showParams);
    }

    protected override void OnLeave()
    {
        base.OnLeave();
        RankPart.Close();
    }
}
