namespace Vela.Client;

/// <summary>What a draw has won: the prizes fly in one after the other, and the same draw can be bought again. Opened with <see cref="GetAwardParams"/>.</summary>
public sealed class GetAwardPanel : PanelLogic
{
    public enum GetAwardType { RuneLuckyDrawTenAward, RuneLuckyDrawOneAward, ItemLuckyDrawTenAward, ItemLuckyDrawOneAward, LuckyTurnTableOneAward, LuckyTurnTableTenAward }

    public sealed class GetAwardParams
    {
        public GetAwardType type;
        public List<PackDataViewBaseItem> awards = [];
        public Action? againAction;
        /// <summary>What another draw costs.</summary>
        public string moneySpriteName = "", moneyNum = "", againBtnContent = "";
        /// <summary>The same, icon and number, where it changes with what is left: the server may count this draw later.</summary>
        public Func<(string Icon, string Number)>? priceNow;
        /// <summary>Up to two currencies that came along. A name may be empty.</summary>
        public string[]? specSpriteNames, specNums, specNames;
    }

    const int MostPrizes = 10, Effect = 34059, Sound = 174;
    const float LandingSeconds = .05f, FlightSeconds = .2f, FirstSize = 2.5f;

    readonly RewardCells _cells = new();
    readonly List<UIRect> _flying = [];
    readonly List<SceneObject> _effects = [];
    GetAwardParams? data;

    bool IsForOne => data?.type is GetAwardType.RuneLuckyDrawOneAward or GetAwardType.ItemLuckyDrawOneAward;

    public override Button? EscapeButton => Child<Button>("btn_back");

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("btn_back"), HideSelf);
        BindButton(Child<Button>("btn_buy"), () =>
        {
            var again = data?.againAction;
            if (IsForOne)
                HideSelf();
            again?.Invoke();
        });
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        Follow(RefreshFree, Role?.luckyDrawRecordData, Role?.BagChanges);
        OnRefresh(showParams);
    }

    public override void OnRefresh(Args? showParams)
    {
        Clear();
        data = showParams is [GetAwardParams given, ..] ? given : null;
        if (data is null)
            return;
        Write("text_buy", data.againBtnContent);
        RefreshFree();
        RefreshSpecView();
        var awards = data.awards.Where(static award => award.itemInfo is not null).ToArray(); // the list is the caller's
        Random.Shared.Shuffle(awards);
        Fly(awards, 0);
    }

    /// <summary>What the next draw costs: also called when free draws or tickets come and go.</summary>
    void RefreshFree()
    {
        if (data is null)
            return;
        var (icon, number) = data.priceNow?.Invoke() ?? (data.moneySpriteName, data.moneyNum);
        BindIcon(Child<UIImage>("Img_capital"), icon);
        Write("text_totalcost", number);
    }

    /// <summary>One prize after the other, as long as there are places.</summary>
    void Fly(PackDataViewBaseItem[] awards, int index)
    {
        if (index >= Math.Min(awards.Length, IsForOne ? 1 : MostPrizes) || _cells.Add(awards[index], Child<UIRect>("ItemParent")) is not { } prize)
            return;
        var (cell, place) = ((UIRect)prize.transform, Child<UIRect>(IsForOne ? "Group_one" : $"Position_{index + 1}").anchoredPosition);
        _flying.Add(cell);
        cell.anchorMin = cell.anchorMax = new(.5f);
        cell.anchoredPosition = Vector2.Zero;
        cell.localScale = new(FirstSize);
        cell.ScaleTo(1, LandingSeconds).OnEnd(() =>
        {
            UtilTools.InstantiateUIEffect(prize.sceneObject, Effect, 1, Vector3.Zero, UIFlag + 1, effect =>
            {
                if (_flying.Contains(cell))
                    _effects.Add(effect);
                else
                    UtilTools.DestroyEffect(effect, 0); // it came too late
            });
            SoundControl.PlayUIAudio(Sound);
            cell.AnchorTo(place, FlightSeconds).OnEnd(() => Fly(awards, index + 1));
        });
    }

    /// <summary>Up to two currencies that came along.</summary>
    void RefreshSpecView()
    {
        var names = Child<UICommonBind>("SpecView");
        var count = data is { specSpriteNames: { Length: 1 or 2 } icons, specNums: { } numbers } && icons.Length == numbers.Length ? icons.Length : 0;
        foreach (var (place, number) in (ReadOnlySpan<(string, string)>)[("One", "one"), ("Two", "two")])
        {
            var at = place == "One" ? 0 : 1;
            names.Show(place, at < count);
            if (at >= count)
                continue;
            BindIcon(names.Get<UIImage>($"Img_{number}"), data!.specSpriteNames![at]);
            names.Write($"Text_{number}", data.specNums![at]);
            names.Write($"Text_capital{number}", data.specNames?.ElementAtOrDefault(at) is { Length: > 0 } name ? Local("LuckyDrawGetCapital", name) : "");
        }
    }

    void Clear()
    {
        foreach (var cell in _flying)
        {
            Tween.KillAll(cell);
            cell.localScale = Vector3.One;
        }
        foreach (var effect in _effects)
            UtilTools.DestroyEffect(effect, 0);
        _flying.Clear();
        _effects.Clear();
        _cells.Clear();
    }

    protected override void OnLeave()
    {
        Clear();
        data = null;
    }
}
