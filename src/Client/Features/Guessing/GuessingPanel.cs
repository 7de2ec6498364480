/*
 * Lets the player pick one of two names and a stake, then sends the guess. OnRefresh takes the
 * opening arguments into the fields, and Draw paints the stakes from them. The toggles and the
 * stake buttons change curSelectName and curSelectType, which Stake sends in the end. _hasGuessed
 * locks all of that, so a guess already made is shown but can't be changed.
 */
namespace Vela.Client;

/// <summary>
/// Two meet, and the player says who will win, with money on it. Opened with what <see cref="CRoleObject.OnMsgGuess"/> tells: the
/// <see cref="GuessingFunc"/>, the place, both names, and whether the player has guessed; if so, whom, and the stake.
/// </summary>
public sealed class GuessingPanel : PanelLogic
{
    const int OnceOnly = 100005;

    GuessTpl? curGuessTpl;
    int areaId, curSelectType;
    string _first = "", _second = "", curSelectName = "";
    bool _hasGuessed;

    public override void OnInit()
    {
        BindButton(Child<Button>("Btn_Close"), HideSelf);
        BindButton(Child<Button>("Btn_Guess"), Stake);
        // Bound once, before the names are known: the handlers read _first and _second when a
        // toggle changes.
        BindToggle(Child<UIToggle>("FirstToggle"), isOn => Choose(isOn, _first));
        BindToggle(Child<UIToggle>("SecondToggle"), isOn => Choose(isOn, _second));
    }

    void Choose(bool isOn, string name)
    {
        if (isOn && !_hasGuessed)
            curSelectName = name;
    }

    public override void OnOpen(Args? showParams)
    {
        Follow(Draw, Role?.moneyData);
        OnRefresh(showParams);
    }

    public override void OnRefresh(Args? showParams)
    {
        // Arguments of another shape, or a guess without a template row, hide the panel before any
        // field is changed. Unless exactly a name and a stake follow the first five, the first
        // name and stake 0 are preselected.
        if (showParams is not [GuessingFunc function, int area, string first, string second, bool hasGuessed, .. var guess] || GuessData.GetTpl((int)function) is not { } row)
        {
            HideSelf();
            return;
        }
        (curGuessTpl, areaId, _first, _second, _hasGuessed) = (row, area, first, second, hasGuessed);
        (curSelectName, curSelectType) = guess is [string name, int stake] ? (name, stake) : (first, 0);
        var (one, other) = (Child<UIToggle>("FirstToggle"), Child<UIToggle>("SecondToggle"));
        // Set without callbacks, as curSelectName already holds the choice.
        one.Set(curSelectName == first, sendCallback: false);
        other.Set(curSelectName != first, sendCallback: false);
        one.interactable = other.interactable = !hasGuessed;
        Write("FirstName", first);
        Write("SecondName", second);
        Child<Button>("Btn_Guess").sceneObject.FindChild<Text>("Text")!.text = Local(hasGuessed ? "NoGuess" : "Guess");
        Child<Button>("Btn_Guess").ShowReady(!hasGuessed);
        Draw();
    }

    void Draw()
    {
        // curSelectType is a position among the stakes: with "CapitalCopper:500;CapitalGold:5", 0
        // and 1 are drawn, while 2 leaves the panel as it was.
        if (curGuessTpl?.GetStakes() is not { } stakes || curSelectType < 0 || curSelectType >= stakes.Length)
            return;
        Child<LoopList>("GuessItemRoot").Show([.. stakes.Index()], (row, option) =>
        {
            var (money, amount) = option.Item;
            row.Show("Select", option.Index == curSelectType);
            row.Write("Name", UtilsProp.GetBigNum(amount));
            BindIcon(row.Get<UIImage>("ItemPoint"), UtilsItem.GetCapitalIcon(TypeOf(money)));
            BindButton(row.Get<Button>("Button"), () =>
            {
                if (_hasGuessed)
                    return;
                curSelectType = option.Index;
                DrawSoon(Draw);
            });
        });
        var (kind, need) = (TypeOf(stakes[curSelectType].Money), stakes[curSelectType].Amount);
        BindIcon(Child<UIImage>("Img_ConstIcon"), UtilsItem.GetCapitalIcon(kind));
        BindIcon(Child<UIImage>("Img_OwnIcon"), UtilsItem.GetCapitalIcon(kind));
        Write("Tex_ConstValue", UtilsProp.GetBigNum(need));
        // The cast drops the fraction: a stake of 5 at 1.5 shows 7.
        Write("Tex_Win", Local("GuessWin", UtilsProp.GetBigNum((long)(need * curGuessTpl.Succeed))));
        Write("Tex_OwnValue", UtilsProp.GetBigNum(Role?.moneyData.GetMoneyValueByType((int)kind) ?? 0));
    }

    static MoneyRecordData.CapitalType TypeOf(string money) => UtilsItem.GetCapitalTypeById(UtilsItem.GetCapitalStrId(money));

    void Stake()
    {
        if (_hasGuessed)
        {
            SystemText.ShowNoneSystemText(OnceOnly, null);
            return;
        }
        // Out of range, ElementAtOrDefault gives a null money name, which fails the pattern, so
        // nothing is sent.
        if (curGuessTpl is not { } row || row.GetStakes().ElementAtOrDefault(curSelectType) is not ({ } money, var amount) ||
            Role?.HaveEnoughMoney(TypeOf(money), amount, jumpTo: true, completeCallBack: null, showTip: true) != true)
            return;
        // Sends the position of the stake, not its amount.
        MessageHandler.OnLogicGuessing(row.ID, areaId, curSelectName, curSelectType);
        HideSelf();
    }
}
