/*
 * Shows one entry of the auction list in a row that can be refilled with another. AuctionLook.Of
 * works out the texts and pictures of an entry when they are first asked for and keeps them in the
 * entry's Look. Show copies them into the widgets that OnInit found, along with what the caller
 * decides, such as the choice and whether the role can pay. It ends with ShowTime, which can also
 * be called by itself to move the countdown on. OnInit has to run before either.
 */
using AuctionItem = Vela.Client.MessageDefine.AuctionItem;

namespace Vela.Client;

/// <summary>What a row says of an entry, made when it is first seen: lists are long, and scroll fast.</summary>
public sealed class AuctionLook
{
    public readonly string Name, Icon, Frame, Price, Count, Rarity, Step;
    /// <summary>Of gear: its power, and what the role gains by it.</summary>
    public readonly string Worth;
    public readonly bool IsForRole;

    /// <summary>
    /// A pet has no item info here: its name and icon come from the pet's tables, and the rest gets
    /// the answers for what isn't gear. The texts are fixed now, so a later change to the entry's
    /// price or number doesn't reach them.
    /// </summary>
    AuctionLook(AuctionItem item)
    {
        var info = item.IsPet ? null : UtilsItem.GetItemInfo(item.strId.ToString(), item.Quality);
        Name = item.IsPet ? GetString(item.strId, StringType.PetName) : UtilsItem.GetColorName(info);
        Icon = item.IsPet ? PetConfigData.GetTpl(item.strId)?.sIcon ?? "" : info is null ? "" : UtilsProp.GetItemIconPath(info);
        Frame = UtilsItem.GetItemFrame(item.color);
        (Price, Rarity) = (item.price.ToString(), item.rareNum.ToString());
        // A single piece gets no number: of 5 with 4 sold the text is empty, with 2 sold it is 3.
        Count = item.Left > 1 ? item.Left.ToString() : "";
        // True for whatever isn't gear, pets and unknown items included; gear has to match the
        // job.
        IsForRole = info is not EquipItemInfo { IsEquip: true } gear || UtilsItem.IsMatchEquipJob(gear);
        Step = info is EquipItemInfo { EquipStep: not 0 and var step } ? step.ToString() : "";
        Worth = "";
        if (info is not EquipItemInfo { IsEquip: true } plain)
            return;
        // The entry's text describes this very piece; where it is empty or yields no gear, the
        // plain item of that quality is used.
        var piece = item.packStr.Length > 0 ? UtilsItem.HandlePropJson(item.packStr, item.strId.ToString()) as EquipItemInfo ?? plain : plain;
        Worth = UtilsItem.DescribeWorth(piece, UtilsProp.GetEquipBattleAbility(piece));
    }

    public static AuctionLook Of(AuctionItem item) => item.Look ??= new(item);
}

/// <summary>An entry in the list of what others sell. It allocates nothing when it is filled with one that was seen before.</summary>
public sealed class AuctionRow : SubPanelLogic
{
    const float StarWidth = 14;

    AuctionItem? _item;
    /// <summary>
    /// -1 can't be a time left, so the first ShowTime after Show writes its text even if the entry
    /// before had the same seconds.
    /// </summary>
    long _shownSeconds = -1;
    UIImage _icon = null!, _frame = null!;
    UIRect _stars = null!;
    SceneObject _selected = null!, _collect = null!, _wrongJob = null!, _stepPlate = null!;
    Text _name = null!, _price = null!, _count = null!, _rarity = null!, _time = null!, _worth = null!, _step = null!;
    Color _payable;
    UISlider _gauge = null!;
    float _mostRare;

    internal Action<AuctionItem>? Chosen { get; set; }

    public override void OnInit()
    {
        (_icon, _frame, _stars) = (Child<UIImage>("Icon"), Child<UIImage>("Frame"), Child<UIRect>("Stars"));
        (_selected, _collect, _wrongJob) = (Child("Selected"), Child("Collect"), Child("Mask"));
        (_name, _price, _count) = (Child<Text>("FirstLabel"), Child<Text>("Price"), Child<Text>("Num"));
        (_rarity, _time, _gauge) = (Child<Text>("Text"), Child<Text>("Time"), Child<UISlider>("Slider"));
        (_stepPlate, _step) = (Child("Step"), Child<Text>("StepNum"));
        (_worth, _payable) = (Child<Text>("Worth"), _price.color);
        // At least 1 because Show divides by it, and a float so that 30 of 120 fills a quarter of
        // the gauge.
        _mostRare = Math.Max(GameConfigManager.GetIntVal("AuctionRareMax"), 1);
        // Bound once: both actions read _item at the click, so a refilled row acts for the entry
        // it shows then.
        BindButton(Get<Button>(), () => Chosen?.Invoke(_item!), ButtonAniType.none);
        BindButton(Child<Button>("ItemPoint"), () => TradingPanel.ShowAuctionItemTip(_item!), ButtonAniType.none);
    }

    /// <param name="canPay">For one of them.</param>
    internal void Show(AuctionItem item, AuctionLook look, bool isChosen, bool isFavorite, bool canPay)
    {
        (_item, _shownSeconds) = (item, -1);
        (_name.text, _price.text, _count.text, _rarity.text) = (look.Name, look.Price, look.Count, look.Rarity);
        (_icon.spriteName, _frame.spriteName) = (look.Icon, look.Frame);
        (_price.color, _worth.text) = (canPay ? _payable : ColorDefine.Lacking, look.Worth);
        _worth.sceneObject.SetActive(look.Worth.Length > 0);
        _step.text = look.Step;
        _stepPlate.SetActive(look.Step.Length > 0);
        _gauge.value = Math.Min(item.rareNum / _mostRare, 1);
        _stars.SetSize(0, item.star * StarWidth);
        _wrongJob.SetActive(!look.IsForRole);
        _selected.SetActive(isChosen);
        _collect.SetActive(isFavorite);
        ShowTime();
    }

    /// <summary>How long it only shows itself. Until the server's time is known nobody can say.</summary>
    internal void ShowTime()
    {
        // With canSellTime 1000 at time 940 this gives 60; from 1000 on it stays 0, which clears
        // the text.
        var left = _item is { canSellTime: not 0 } item && UtilTools.SynTimer ? Math.Max(item.canSellTime - UtilTools.GetUTCTime(), 0) : 0;
        if (left == _shownSeconds)
            return;
        _shownSeconds = left;
        _time.text = left == 0 ? "" : Local("AuctionPanelInShow", UtilTools.TimeFormat((int)left));
    }
}
