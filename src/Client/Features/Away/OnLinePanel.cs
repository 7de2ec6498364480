/*
 * Reports the last hunt and hands over the morning's letter with its gift. OnMsgActivityOffline
 * reads the server's message into offlineInfo and offlineHunt and then raises the notice for this
 * panel. Draw rebuilds the window at opening, at a refresh and when mail changes; it calls
 * DrawLetter first, because the window's height and the report's visibility depend on whether
 * there is a letter. Both closing buttons go through TakeAndClose, which also asks for the gift.
 */
namespace Vela.Client;

/// <summary>What the role has earned while nobody played it: <see cref="CRoleObject.offlineInfo"/>. The first time on a day Tib's letter lies on top.</summary>
public sealed class OnLinePanel : PanelLogic
{
    const float Width = 720, FrameHeight = 172, LetterHeight = 196, ReportHeight = 310, BesideOther = 125;

    readonly RewardCells mAwardItems = new(), _gift = new();
    /// <summary>
    /// Kept once it is found: MorningLetter looks for unread mail, and showing the letter has it
    /// read, so a second search could miss it.
    /// </summary>
    MailData? _letter;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Btn_sure"), TakeAndClose);
        BindButton(Child<Button>("Btn_x"), TakeAndClose);
        // The hunt is read at the press and not at init, so it is the latest one.
        BindButton(Child<Button>("Btn_hunt"), static () => UIManager.CreatePanel<OfflineHangUpPanel>(true, [Role?.offlineHunt]));
        BindButton(Child<Button>("Btn_set"), () =>
        {
            HideSelf();
            UIManager.CreatePanel<OfflinePanel>();
        });
    }

    public override Button? EnterButton => Child<Button>("Btn_sure");

    void TakeAndClose()
    {
        // Does nothing without a letter or without things in it, so both buttons may call it.
        Role?.TakeMorningGift(_letter);
        HideSelf();
    }

    public override void OnOpen(Args? showParams)
    {
        // A new opening searches again, while OnRefresh keeps the letter that is shown.
        _letter = null;
        // The letter's text arrives after the window is open, and this is what brings it in.
        Follow(Draw, Role?.updateMail, Role?.readMailCallBack);
        Draw();
    }

    public override void OnRefresh(Args? showParams) => Draw();

    void Draw()
    {
        if (Role?.offlineInfo is not { } report)
            return;
        DrawLetter();
        // The report gives way if there is a letter and no time was spent away. Without a letter
        // even an empty report is shown, so the window isn't blank.
        var hasReport = _letter is null || report.time > 0;
        Show("Report", hasReport);
        Show("Btn_set", hasReport);
        var button = Child<Button>("Btn_sure").sceneObject.rect!;
        // Stands in the middle alone, and to the right when Btn_set is shown too.
        button.anchoredPosition = button.anchoredPosition with { X = hasReport ? BesideOther : 0 };
        // Letter and report together need 172 + 196 + 310 = 678, the report alone 482, the letter
        // alone 368.
        Child<UIRect>("Window").SetSize(new(Width, FrameHeight + (_letter is null ? 0 : LetterHeight) + (hasReport ? ReportHeight : 0)));
        Write("Time", OfflinePanel.HoursAndMinutes(report.time));
        Write("Exp", UtilTools.ConvertNumber(report.exp));
        Write("Txt_now", report.lv.ToString());
        Write("Txt_next", report.curlv.ToString());
        // From 40 to 42 both parts show; at an unchanged level they are hidden and the old level
        // stands alone.
        foreach (var part in (ReadOnlySpan<string>)["Rise", "Txt_next"])
            Show(part, report.curlv != report.lv);
        Write("Txt_auto", Local(report.sellNum > 0 ? "OnLine" : "OnLineFound", report.totalNum, report.sellNum));
        // Draw can run several times in one opening, and without this the cells would pile up.
        mAwardItems.Clear();
        // Things whose name gave no item have no info and get no cell.
        foreach (var reward in report.rewardList)
            if (reward.itemInfo is not null)
                mAwardItems.Add(reward, Child<UIRect>("UIScroll"), named: false);
    }

    void DrawLetter()
    {
        // The search and the request happen only while no letter is held. The answer leads back to
        // Draw, so asking at each drawing would ask again and again.
        if (_letter is null && (_letter = Role!.MorningLetter) is not null)
            MessageHandler.OnLogicReadMailData(_letter.index); // its text comes with the answer
        Show("Letter", _letter is not null);
        _gift.Clear();
        // Until the text has come the letter's frame shows without words or gift.
        if (_letter is not { text.Length: > 0 } letter)
            return;
        // The first piece is the key and the rest fill its gaps: "Key,5,7" looks up "Key" with "5"
        // and "7". Doubled line breaks then become single ones.
        var words = letter.text.Split(',');
        Write("LetterText", GetString(words[0], StringType.MailDec, [.. words[1..]]).Replace("\n\n", "\n"));
        foreach (var thing in UtilsItem.ConvertToList(letter.capital, letter.items, 1, limitJob: true))
            _gift.Add(thing, Child<UIRect>("Gift"), named: false);
    }

    protected override void OnLeave()
    {
        mAwardItems.Clear();
        _gift.Clear();
    }
}

public partial class CRoleObject
{
    /// <summary>What came with it was seen in the morning's window.</summary>
    string _morningGift = "";

    /// <summary>Tib's letter of this day, if nobody has opened it.</summary>
    internal MailData? MorningLetter => mMailsListData.Find(static mail => mail.isRead == 0 && GameConfigManager.GetStrVal("MorningLetters").Split(',', StringSplitOptions.RemoveEmptyEntries).Contains(mail.title));

    internal void TakeMorningGift(MailData? letter)
    {
        if (letter is not { HoldsThings: true })
            return;
        // Noted before the request goes out, so that it is known when the answer comes.
        _morningGift = letter.index;
        MessageHandler.OnLogicPickMail(letter.index);
    }

    /// <summary>
    /// Static, so the reports don't end with one role object, and empty at first rather than null.
    /// </summary>
    static MessageDefine.OfflineInfo _offlineInfo = new();
    static OfflineHangUpPanel.OfflineInfo _offlineHunt = new();

    /// <summary>The last report; an empty one before that. The player may read it in another scene.</summary>
    public MessageDefine.OfflineInfo offlineInfo
    {
        get => _offlineInfo;
        private set => _offlineInfo = value;
    }

    /// <summary>The same hunt as it went: what was sold on the way, and whom it has beaten.</summary>
    public OfflineHangUpPanel.OfflineInfo offlineHunt
    {
        get => _offlineHunt;
        private set => _offlineHunt = value;
    }

    /// <summary>
    /// Reads the message strictly in its order: time, a number passed over, both levels,
    /// experience, total, number sold, the sold things, the kept things, money, foes. A read left
    /// out or moved shifts everything after it.
    /// </summary>
    internal void OnMsgActivityOffline(ValueList args, int index)
    {
        var report = new ValueReader(args, index);
        offlineInfo = new() { time = report.Int() };
        report.Int(); // of no use
        (offlineInfo.lv, offlineInfo.curlv, offlineInfo.exp, offlineInfo.totalNum, offlineInfo.sellNum) = (report.Int(), report.Int(), report.Long(), report.Int(), report.Int());
        // The number of rows comes from sellNum, which therefore has to be read before.
        var sold = report.Rows(offlineInfo.sellNum, Thing);
        var kept = report.Rows(Thing);
        offlineInfo.rewardList = [.. sold, .. kept];
        // Initializers run in the order they are written, so money is read before the foes and has
        // to stay above them. Sold things don't appear in this report, only the money and what was
        // kept.
        offlineHunt = new()
        {
            reward = new() { exp = offlineInfo.exp, money = report.Int(), rewardItems = [.. kept.Where(static thing => thing.itemInfo is not null).Select(Brought)] },
            killedInfos = report.Rows(static foe => new OfflineHangUpPanel.FightUnit { name = GetString(foe.Text(), StringType.NpcName), count = foe.Int() }),
        };
        // Comes last, because the panel draws from the two reports set above.
        Notices.Show<OnLinePanel>(NoticeKind.Got);

        // Other things than gear get colour 0, which puts them behind coloured gear when the list
        // is sorted.
        static OfflineHangUpPanel.offItemInfo Brought(PackDataViewBaseItem thing) =>
            new() { id = thing.itemInfo!.strID, bEquip = thing.itemInfo.IsEquip, count = (int)thing.expNumber, color = thing.itemInfo.IsEquip ? thing.itemInfo.iColorLevel : 0 };

        // For gear the second number isn't an amount: it goes to GetNamed with the id, and the
        // piece counts as 1. An unknown id leaves itemInfo null, and the readers pass over it.
        static PackDataViewBaseItem Thing(ValueReader thing) =>
            (thing.Text(), thing.Int()) is var (id, number) && UtilsItem.GetNamed(id, number) is var info ? new() { itemInfo = info, expNumber = info?.IsEquip == true ? 1 : number } : new();
    }
}

public static partial class MessageHandler
{
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_OFFLINE_INFO)]
    static void OnMsgActivityOffline(int id, ValueList args, object? context) => ObjectManager.mRole?.OnMsgActivityOffline(args, 0);
}
