/*
 * Lets the player choose a friend and a tier and sends the proposal, or shows the pending one
 * without letting anything change. OnOpen sets bLock and the list of friends, then ShowTiers
 * spawns a card per tier into marriedItemDic; ShowChoice redraws marks, prices and the button when
 * the tier or the money changes. Propose checks name, money and request in this order before it
 * sends. OnLeave gives the cards back, so the next opening starts with an empty dictionary.
 */
namespace Vela.Client;

/// <summary>The proposal: whom the player asks, and with what. While the friend thinks about it, it only shows that.</summary>
public sealed class MarriedComfirmPanel : PanelLogic
{
    const int NobodyClose = 160007;

    /// <summary>
    /// Cards by tier ID, spawned in ShowTiers and kept by the panel until OnLeave despawns them.
    /// </summary>
    readonly Dictionary<int, UICommonBind> marriedItemDic = [];
    List<FriendRecordItem> marriedPreList = [];
    MarryBrideTpl? curTpl;
    /// <summary>Only to look at.</summary>
    bool bLock;
    OneRequest _request;

    UIDropdown Friends => Child<UIDropdown>("UIDropdown");

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Btn_Close"), HideSelf);
        BindButton(Child<Button>("SureBtn"), Propose);
        var tips = Child<Button>("Tips");
        BindButton(Child<Button>("HelpBtn"), () => tips.sceneObject.SetActive(true));
        BindButton(tips, () => tips.sceneObject.SetActive(false), ButtonAniType.none);
        Friends.onValueChanged.Add(ShowPartner);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (Role is not { } role)
            return;
        // MarriedProcessPanel passes true while the proposal waits for its answer.
        bLock = showParams is [true, ..];
        // A locked panel lists only the friend already asked, or nobody when that friend is not
        // found.
        marriedPreList = !bLock ? role.friendRecord.GetEnableMarriedList() : role.friendRecord.TryGetMyFriend(role.marryWhishs) is { } asked ? [asked] : [];
        Show("Tips", false);
        Show("SureBtn", !bLock);
        Show("Waits", bLock);
        Show("Nobody", marriedPreList.Count == 0);
        BindPhoto(Child<UIImage>("SelfHead"), role.Name, role.photo, role.job, role.sex);
        Write("SelfName", role.Name);
        Friends.ClearOptions();
        Friends.AddOptions(marriedPreList.ConvertAll(static friend => friend.name));
        (Friends.value, Friends.interactable) = (0, !bLock);
        Show("MarriedHead", marriedPreList.Count > 0);
        // Called directly, so the first head does not depend on the dropdown reporting a change.
        ShowPartner(0);
        ShowTiers();
        Follow(ShowChoice, role.moneyData);
        if (bLock)
            Follow(HideAnswered, role.ChangesOf(ObjPropDefine.PropMarryStep));
    }

    /// <summary>There is nothing to wait for any more.</summary>
    void HideAnswered()
    {
        // Without a Role the value is null, which differs from the waiting step too, so the panel
        // closes.
        if (Role?.ReadInt(ObjPropDefine.PropMarryStep) != (int)MessageDefine.MARRY_STEP.MARRY_STEP_WAIT)
            HideSelf();
    }

    void ShowPartner(int index)
    {
        // With nobody in the list even index 0 is out of range, and the head is left as it is.
        if (index >= 0 && index < marriedPreList.Count && marriedPreList[index] is var friend)
            BindPhoto(Child<UIImage>("MarriedHead"), friend.name, friend.headIcon, friend.job, friend.sex);
    }

    // What it takes, and brings

    void ShowTiers()
    {
        var tiers = TemplateManager.GetTemplateData<MarryBrideData>()?.GetData().ToArray() ?? [];
        // The last tier of the table is chosen at first; without a table it is null.
        curTpl = tiers.LastOrDefault();
        foreach (var tier in tiers)
        {
            // A tier whose card cannot be spawned is left out, and the others still appear.
            if (AssetManager.Spawn(PoolManagerUtils.PoolKey.Prefab_MarriedComfirmItem, Child("BaseItem")) is not { } card)
                continue;
            card.SetActive(true);
            card.transform.AttachTo(Child("Content").transform);
            marriedItemDic[tier.ID] = card.Get<UICommonBind>()!;
            FillTier(marriedItemDic[tier.ID], tier);
        }
    }

    void FillTier(UICommonBind card, MarryBrideTpl tier)
    {
        for (var picture = 1; picture <= 3; picture++)
            card.Show($"BG{picture}", tier.ID == picture);
        card.Write("Text", GetString(tier.Title, StringType.Null));
        card.Show("Marriage1", tier.WeddingTimes == 0);
        card.Show("Marriage2", tier.WeddingTimes > 0);
        BindIcon(card.Get<UIImage>("Icon"), UtilsItem.GetCapitalIcon(tier.Price.Money));
        card.Get<ItemRow>("RewardRoot")!.Show(tier.RewardId);
        BindButton(card.Get<Button>("Button"), () =>
        {
            if (bLock)
                return;
            curTpl = tier;
            ShowChoice();
        }, ButtonAniType.none);
        ShowChoice();
    }

    /// <summary>What is too dear stands out.</summary>
    void ShowChoice()
    {
        foreach (var (id, card) in marriedItemDic)
        {
            var price = TemplateManager.GetTemplateData<MarryBrideData>()!.GetTemplate(id)!.CapitalCost;
            card.Show("SelectPart", !bLock && id == curTpl?.ID);
            // "0:3000" is cut at the colon and 3000 is shown, in red if the player cannot pay; a
            // locked panel skips that test.
            card.Write("Num", bLock || UtilTools.CanPay(price) ? price.Split(':')[^1] : LabelTool.RedString(price.Split(':')[^1]));
        }
        // Having nobody to ask comes before the price as the reason.
        Child<Button>("SureBtn").ShowReady(marriedPreList.Count == 0 ? Local("NobodyToAsk") : UtilTools.WhyNotPay(curTpl?.CapitalCost ?? ""));
    }

    void Propose()
    {
        // The friend is taken by the name shown in the dropdown; an empty one only gives a
        // message.
        if (Friends.captionText.Alive()?.text is not { Length: > 0 } name)
            SystemText.ShowNoneSystemText(NobodyClose, null);
        else if (curTpl is { Price: var price } && Role?.HaveEnoughMoney(price.Money, price.Amount, jumpTo: true, completeCallBack: null, showTip: true) == true && _request.Begin())
        {
            MessageHandler.OnLogicApplyMarry(name, curTpl.ID);
            HideSelf();
        }
    }

    protected override void OnLeave()
    {
        // Each opening spawns new cards, so those left here would pile up under Content.
        foreach (var card in marriedItemDic.Values)
            AssetManager.Despawn(card.sceneObject);
        marriedItemDic.Clear();
        Friends.ClearOptions();
    }
}
