/*
 * Brings together a gift, a friend and an amount, and sends them to the server. OnOpen starts
 * listening to the friend list and the pack, then OnRefresh resets the choices and, if given a
 * friend's name, goes straight on to the amount. The chosen gift lives in curItemInfo, and the
 * friend rows depend on it because the daily limit belongs to the gift. ShowIconPart checks limit
 * and stock before it offers an amount; Give asks what needs asking, and Send does the rest.
 */
namespace Vela.Client;

/// <summary>Flowers for a friend: which, for whom and how many. Opened with nothing, with the gift's <see cref="ItemInfo"/>, or with that and a friend's name.</summary>
public sealed class GiftPanel : PanelLogic
{
    const int HadEnough = 160008, NobodyFound = 160017, OnlyForFriends = 616203;
    const int FewFlowers = 34081, ManyFlowers = 34082;

    UIInputField _search = null!;
    SceneObject _nobody = null!;
    UICommonBind _amountPart = null!;
    HowMany _amount = null!;

    ItemInfo? curItemInfo;
    FriendRecordItem? curFriendRec;
    List<FriendRecordItem> curFriendList = [];
    /// <summary>The text for which the list was searched last.</summary>
    string _searched = "";

    static FriendGift[] Gifts => TemplateManager.GetTemplateData<FriendGiftData>()?.GetAll() ?? [];
    /// <summary>
    /// Looked up from curItemInfo at each use, so it follows the choice at once; null when nothing
    /// is chosen or the item is no friend gift.
    /// </summary>
    FriendGift? Gift => Array.Find(Gifts, gift => gift.id.ToString() == curItemInfo?.strID);

    static int Owned(FriendGift? gift) => gift is null ? 0 : Role?.GetItemCountByItemId(gift.id.ToString()) ?? 0;

    /// <summary>
    /// A given ItemInfo wins and whatever follows it is dropped; otherwise a single item number
    /// from the usual arguments becomes its ItemInfo, and anything else opens the panel with
    /// nothing.
    /// </summary>
    [WayIn]
    static Args Arguments(Args usual, Args given) => given is [ItemInfo gift, ..] ? [gift] : usual is [int item] ? [UtilsItem.GetItemInfo(item.ToString(), 0)] : [];

    public override void OnInit()
    {
        base.OnInit();
        (_search, _nobody) = (Child<UIInputField>("UIInputField"), Child("Img_NoRune"));
        BindButton(Child<Button>("ButtonClose"), HideSelf);
        BindButton(Child<Button>("ButtonSearch"), Search);
        _search.onSubmit.Add(_ => Search());
        InitAmountPart(Child<UICommonBind>("IconPart"));
    }

    void InitAmountPart(UICommonBind part)
    {
        (_amountPart, _amount) = (part, part.Get<HowMany>("Count")!);
        BindButton(part.Get<Button>("BG"), HideIconPart, ButtonAniType.none);
        BindButton(part.Get<Button>("sure"), Give);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        Follow(OnFriendRecordChange, Role?.friendRecord);
        // Has to be paired with the removal in OnLeave, or the callback would outlast the panel's
        // showing.
        Role?.AddPackDataUpdataCallBack(OnPackDataChange);
        OnRefresh(showParams);
    }

    public override void OnRefresh(Args? showParams)
    {
        // An amount part still showing would belong to the earlier gift and friend.
        HideIconPart();
        _search.text = _searched = "";
        // The given item comes first, then the first gift that the role owns, then the first of
        // all: with gifts 1, 2, 3 and only 2 in the pack, 2 is chosen.
        curItemInfo = showParams is [ItemInfo given, ..] ? given : (Gifts.FirstOrDefault(static gift => Owned(gift) > 0) ?? Gifts.FirstOrDefault()) is { } gift ? UtilsItem.GetItemInfo(gift.id.ToString(), 0) : null;
        // Every name contains the empty text, so this is the whole friend list.
        curFriendList = FriendsWith("");
        ShowFriends();
        ShowGifts();
        if (showParams is not [_, string name, ..])
            return;
        if (Role?.friendRecord.TryGetMyFriend(name) is { } friend)
            ShowIconPart(friend);
        else
            SystemText.ShowNoneSystemText(OnlyForFriends, null);
    }

    protected override void OnLeave() => Role?.RemovePackDataUpdataCallBack(OnPackDataChange);

    void OnFriendRecordChange()
    {
        // Filters by the last search that was carried out, not by what is being typed, so a change
        // in the record keeps the list the player is looking at.
        curFriendList = FriendsWith(_searched);
        ShowFriends();
    }

    void OnPackDataChange(UpdataType type, string? index, string? name) => DrawSoon(ShowGifts);

    // Which

    void ShowGifts() => Child<LoopList>("UIVScroll_Gift").Show(Gifts, FillGift);

    void FillGift(UICommonBind row, FriendGift gift)
    {
        var info = UtilsItem.GetItemInfo(gift.id.ToString(), 0);
        row.Get<ItemPlace>("ItemPic")!.Show(new() { itemInfo = info, showTip = true });
        row.Write("Name", UtilsItem.GetColorName(info));
        row.Write("OwnNum", Local("GiftOwned", Owned(gift)));
        row.Show("Select", info?.strID == curItemInfo?.strID);
        BindButton(row.Get<Button>("Button"), () =>
        {
            curItemInfo = info;
            ShowGifts();
            ShowFriends(); // who has had enough daisies may still get roses
        }, ButtonAniType.none);
    }

    // For whom

    static List<FriendRecordItem> FriendsWith(string text) =>
        Role?.friendRecord.GetAllFriendList().FindAll(friend => friend.name.Contains(text, StringComparison.Ordinal)) ?? [];

    void ShowFriends()
    {
        _nobody.SetActive(curFriendList.Count == 0);
        Child<LoopList>("ScrollView").Show(curFriendList, FillFriend, of: _searched);
    }

    void FillFriend(UICommonBind row, FriendRecordItem friend)
    {
        BindPhoto(row.Get<UIImage>("Img_head"), friend.name, friend.headIcon, friend.job, friend.sex);
        row.Write("Txt_lv", friend.level.ToString());
        BindIcon(row.Get<UIImage>("Sex"), $"common_sex_icon_0{friend.sex}");
        row.Write("Txt_name", friend.name);
        row.Write("Txt_haogandu", friend.intimacyExp.ToString());
        row.Write("Txt_MeilizhiValue", friend.sumCharm.ToString());
        // Passing 1 as owned keeps the role's real stock out of this test: the button tells only
        // of the daily limit, and ShowIconPart deals with an empty pack.
        row.Get<Button>("Button")!.ShowReady(GiftRules.Most(Gift?.ReceiveTime ?? 0, friend.dailyReceveFlower, owned: 1) > 0 ? null : Local("NotToday"));
        BindButton(row.Get<Button>("Button"), () => ShowIconPart(friend));
    }

    void Search()
    {
        var found = FriendsWith(_search.text);
        // A search that finds nobody leaves the former list and _searched as they were. Empty text
        // passes on and brings all friends back.
        if (_search.text.Length > 0 && found.Count == 0)
        {
            SystemText.ShowNoneSystemText(NobodyFound, null);
            return;
        }
        (curFriendList, _searched) = (found, _search.text);
        ShowFriends();
    }

    // How many

    void ShowIconPart(FriendRecordItem friend)
    {
        curFriendRec = friend;
        var (perDay, owned) = (Gift?.ReceiveTime ?? 0, Owned(Gift));
        // A limit of 0 means any number and skips this check; with a limit of 3, a friend who has
        // had 3 today is turned down.
        if (perDay != 0 && friend.dailyReceveFlower >= perDay)
        {
            SystemText.ShowNoneSystemText(HadEnough, null);
            return;
        }
        if (owned == 0)
        {
            // With none owned there is no amount to choose, so the item check for one piece takes
            // the place of the amount part.
            Role?.HaveEnoughItem(curItemInfo?.strID ?? "", 1, jumpTo: true);
            return;
        }
        _amountPart.sceneObject.SetActive(true);
        _amountPart.Write("Title", UtilsItem.GetColorName(curItemInfo));
        _amountPart.Write("Friend", Local("GiftFor", friend.name));
        var limit = _amountPart.Get<Text>("Tex_Tishi")!;
        limit.text = Local("MarriedGiftTip", friend.dailyReceveFlower, perDay);
        limit.sceneObject.SetActive(perDay != 0);
        // Here at least one is owned and any daily limit isn't reached yet; the upper end comes
        // from the limit, what the friend has had today and the stock.
        _amount.Begin(1, GiftRules.Most(perDay, friend.dailyReceveFlower, owned), 1);
    }

    void HideIconPart() => _amountPart.sceneObject.SetActive(false);

    void Give()
    {
        if (curFriendRec is not { } friend)
            return;
        // The second question is asked only from the first one's go-on. An ordinary friend at the
        // highest intimacy brings up both, one after the other; a closer one below it brings up
        // neither, and the gift goes out at once.
        Ask(friend.relation == (int)FriendRelation.FRIEND_RELATION_NOMAL, "FriendGiftTip",
            () => Ask(friend.intimacyExp >= GameConfigManager.GetIntVal("MaxFriendValue"), "FriendGiftTip2", () => Send(friend)));
    }

    static void Ask(bool isNeeded, string question, Action goOn)
    {
        if (isNeeded)
            SystemPrompt.ShowMsgBox("", Local(question), PromptType.Style.CANCEL_OK, _ => goOn());
        else
            goOn();
    }

    void Send(FriendRecordItem friend)
    {
        // A prompt may be answered after the panel is gone, so both the gift and the panel are
        // checked again here.
        if (Gift is not { } gift || !this.IsAlive())
            return;
        MessageHandler.OnLogicSendGift(friend.name, gift.id, _amount.Value);
        // The effect goes by whether the gift has a daily limit, not by the amount sent: a gift
        // without one gets ManyFlowers even for a single piece.
        UtilTools.InstantiateUIEffect(sceneObject, gift.ReceiveTime != 0 ? FewFlowers : ManyFlowers, 1, default, UIFlag + 1, null);
        HideIconPart();
    }
}
