using static Vela.Client.ItemDefine.ItemQuality;

namespace Vela.Client;

/// <summary>
/// The cell that shows one item, wherever the game lists items. Its owner gets one from <see cref="UIManager.CreateNormalItem"/>
/// or <see cref="UIManager.LoadCommonUIs{T}(string)"/>, and opens it with a <see cref="NormalItemParam"/>; without one it is empty.
/// </summary>
public partial class NormalItem : SubPanelLogic
{
    /// <summary>What the cell shows and does, filled by its owner.</summary>
    public class NormalItemParam
    {
        public string name = "";
        /// <summary>How many there are, or how many are needed where <see cref="ownNum"/> says what there is.</summary>
        public long num;
        /// <summary>Worth of a piece of equipment, which is then compared with what the role wears.</summary>
        public int battleAbility;
        public Action? btnAction;
        /// <summary>-1 for the icon that fits the role.</summary>
        public int sex = -1;
        /// <summary>A click opens the item's tip.</summary>
        public bool showTip;
        /// <summary>A click tells where the item can be found; while there isn't <see cref="bEnough"/>, a plus says so.</summary>
        public bool showLink;
        public bool bEnough, bToggle, bGray;
        public bool bTrade = true, bShowButtonListInTip = true;
        /// <summary>Makes clicks mark the cell, and hears of it.</summary>
        public Action<bool>? toggleAction;
        public ItemInfo? itemInfo;
        public float ratio = 1;
        public int coolDownId;
        /// <summary>In seconds; 0 for items without.</summary>
        public float totalCoolDown;
        /// <summary>For rewards that are no items.</summary>
        public string? icon;
        /// <summary>-1 shows none.</summary>
        public long ownNum = -1;
        public int lv;
    }

    const int StarCount = 5, RareStars = 3;
    const string TipsPanel = "ItemTipsPanel";

    UIImage itemUgui = null!, itemBg = null!;
    Button btnItem = null!, btnLink = null!;
    Button? btnFrame;
    UIText lblItemNum = null!, lblItemName = null!, ratioText = null!, lblLevel = null!;
    UIText? Tex_cd;
    UIImage? cooldownImg;
    SceneObject upObj = null!, downObj = null!, ratioObj = null!, toggle = null!, bindObj = null!, starRoot = null!, levelObj = null!, mark = null!, gray = null!, rare = null!, god = null!;
    SceneObject? numBg;
    readonly SceneObject[] stars = new SceneObject[StarCount];
    /// <summary>Frames that move, for the best colours.</summary>
    (ItemDefine.ItemQuality Color, UIImageAnimation? Frame)[] _frames = [];

    public NormalItemParam param { get; private set; } = new();
    public UICommonBind uiCommonBind => Names;

    public override void OnInit()
    {
        itemUgui = Child<UIImage>("ItemPic");
        btnItem = itemUgui.Get<Button>()!;
        itemBg = Child<UIImage>("BG");
        btnFrame = itemBg.Get<Button>();
        lblItemNum = Child<UIText>("ItemCount");
        numBg = ChildIfAny("CountBg");
        lblItemName = Child<UIText>("ItemName");
        (upObj, downObj) = (Child("Up"), Child("Down"));
        (ratioText, ratioObj) = (Child<UIText>("RatioText"), Child("RatioBG"));
        btnLink = Child<Button>("LinkBG");
        (toggle, bindObj, starRoot) = (Child("Select"), Child("Bind"), Child("StarRoot"));
        for (var i = 0; i < stars.Length; i++)
            stars[i] = Child($"Star{i + 1}");
        (levelObj, lblLevel) = (Child("EquipLevel"), Child<UIText>("Tex_EquipLevel"));
        (cooldownImg, Tex_cd) = (ChildIfAny<UIImage>("Img_cd"), ChildIfAny<UIText>("Tex_cd"));
        _frames =
        [
            (EQUIP_COLOR_FOUR, ChildIfAny<UIImageAnimation>("orange")),
            (EQUIP_COLOR_FIVE, ChildIfAny<UIImageAnimation>("red")),
            (EQUIP_COLOR_SIX, ChildIfAny<UIImageAnimation>("pink")),
        ];
        (mark, gray, rare, god) = (Child("Mask"), Child("Gray"), Child("Rare"), Child("God"));
    }

    public override void OnOpen(Args? args) => OnRefresh(args);

    public override void OnRefresh(Args? args)
    {
        param = args is [NormalItemParam given, ..] ? given : new();
        ShowInfo();
    }

    public override void OnClose()
    {
        base.OnClose();
        ClearItemInfo();
    }

    /// <summary>Draws the cell from its <see cref="param"/>.</summary>
    public void ShowInfo()
    {
        ClearItemInfo();
        lblItemName.text = param.name;
        SetItemNumOrLv(param.num, param.ownNum, bForce: false);
        var sprite = param.itemInfo is { } info ? ShowItem(info) : param.icon ?? "";
        if (sprite.Length > 0)
        {
            BindIcon(itemUgui, sprite);
            itemUgui.sceneObject.SetActive(true);
            SetBattleCompare();
        }
        btnFrame.Alive()?.onClick.Clear();
        if (param.showTip && sprite.Length > 0)
            BindButton(btnItem, ShowTipOfItem, ButtonAniType.none);
        RefreshLinkBg(param.bEnough);
        bindObj.SetActive(!param.bTrade);
        gray.SetActive(param.bGray);
        if (sprite.Length > 0)
            RefreshLinkBtn(param.bEnough);
        else if (param.btnAction is { } action)
            BindButton(btnFrame, action, ButtonAniType.none);
        ShowRatio();
        if (param.toggleAction is { } toggled)
            BindToggle(toggled);
        RefreshCoolDown(param.coolDownId, param.totalCoolDown);
    }

    /// <summary>What only items have; gives the icon.</summary>
    string ShowItem(ItemInfo info)
    {
        BindIcon(itemBg, UtilsItem.GetItemFrame(info.iColorLevel));
        foreach (var (color, frame) in _frames)
            if (color == info.quality && frame.Alive() is { } playing)
            {
                playing.sceneObject.SetActive(true);
                playing.Play();
            }
        if (info is EquipItemInfo equipment)
        {
            starRoot.SetActive(equipment.star > 0);
            for (var i = 0; i < stars.Length; i++)
                stars[i].SetActive(i < equipment.star);
            var level = info is BeastDebrisItemInfo debris ? debris.level : equipment.EquipStep;
            levelObj.SetActive(level != 0);
            lblLevel.text = level.ToString();
            rare.SetActive(equipment.star >= RareStars && info.quality == EQUIP_COLOR_FIVE);
            god.SetActive(info.quality == EQUIP_COLOR_SIX);
        }
        return param.sex == -1 ? UtilsProp.GetItemIconPath(info) : UtilsProp.GetItemIconPath(info, param.sex);
    }

    void ShowTipOfItem() => Instance.Get<ShowTip>()!.ShowItemTip(param.itemInfo, ShowTip.OpenType.RangTip);

    void ShowWaysToGet() => UIManager.CreatePanel(TipsPanel, true, false, [param.itemInfo, true]);

    void BindToggle(Action<bool> toggled)
    {
        BindButton(btnItem, () =>
        {
            toggle.SetActive(!toggle.activeSelf);
            toggled(toggle.activeSelf);
        });
        toggle.SetActive(param.bToggle);
        toggled(param.bToggle);
    }

    /// <summary>Back to an empty cell.</summary>
    public void ClearItemInfo()
    {
        foreach (var part in (ReadOnlySpan<SceneObject>)[toggle, itemUgui.sceneObject, upObj, downObj, starRoot, rare, god, levelObj, mark, gray])
            part.SetActive(false);
        BindIcon(itemBg, UtilsItem.GetItemFrame(0));
        itemBg.sceneObject.SetActive(true);
        btnItem.onClick.Clear();
        foreach (var (_, frame) in _frames)
            if (frame.Alive() is { } playing)
            {
                playing.Stop();
                playing.sceneObject.SetActive(false);
            }
    }

    /// <summary>Its level isn't told: what is said beside an enlarged cell is read more easily.</summary>
    public void HideLevel() => levelObj.SetActive(false);

    // How many

    /// <summary>Writes how many there are; equipment and single things say nothing. With <paramref name="bForce"/> a 0 is shown too.</summary>
    public void SetItemNumOrLv(long count, long ownCount, bool bForce)
    {
        lblItemNum.text = CountText(count, ownCount, bForce);
        lblItemNum.sceneObject.SetActive(lblItemNum.text.Length > 0);
        numBg.Alive()?.SetActive(lblItemNum.text.Length > 0);
    }

    string CountText(long count, long ownCount, bool force)
    {
        switch (param.itemInfo)
        {
            case { IsMuhon: true } when param.lv != 0:
                return $"LV{param.lv}";
            case { IsSpiritDebris: true } when ownCount != -1:
                return count == 0 ? LabelTool.WhiteString(UtilsProp.GetBigNum(ownCount)) : OwnedOf(count, ownCount);
            case null or EquipItemInfo:
                return "";
        }
        if (!force && (count == 0 || param.itemInfo.iMaxAmount < 2))
            return "";
        return ownCount == -1 ? UtilsProp.GetBigNum(count) : OwnedOf(count, ownCount);
    }

    static string OwnedOf(long needed, long owned)
    {
        var text = UtilsProp.GetBigNum(owned);
        return $"{(owned < needed ? LabelTool.RedString(text) : LabelTool.GreenString(text))}/{needed}";
    }

    // Better or worse

    /// <summary>Compares equipment with what the role wears, and covers what its job can't wear.</summary>
    public void SetBattleCompare()
    {
        foreach (var part in (ReadOnlySpan<SceneObject>)[upObj, downObj, mark])
            part.SetActive(false);
        if (param.itemInfo is not { IsEquip: true } info)
            return;
        if (EquipData.GetEquipItemInfo(info.strID) is not { } row)
        {
            LogHelper.Info("item info error");
            return;
        }
        var fits = UtilsItem.IsMatchEquipJob(row);
        mark.SetActive(!fits);
        if (!fits || param.battleAbility < 1)
            return;
        var isBetter = UtilsItem.BeatsWorn(param.itemInfo as EquipItemInfo ?? row, param.battleAbility);
        upObj.SetActive(isBetter);
        downObj.SetActive(!isBetter);
    }

    /// <summary>For gear that is compared in a way of its own.</summary>
    public void SetSpiritCompare(bool isShowOne, bool isShowTwo)
    {
        upObj.SetActive(isShowOne);
        downObj.SetActive(isShowTwo);
    }

    public void ShowGray(bool isShow) => gray.SetActive(isShow);

    public bool IsGray => gray.activeSelf;

    // Where to get more

    public void RefreshLink(bool bEnough)
    {
        RefreshLinkBg(bEnough);
        RefreshLinkBtn(bEnough);
    }

    public void RefreshLinkBg(bool bEnough)
    {
        btnLink.sceneObject.SetActive(param.showLink && !bEnough);
        if (param.showLink)
            BindButton(bEnough ? btnItem : btnLink, ShowWaysToGet);
        else
            btnLink.onClick.Clear();
    }

    /// <summary>The owner's action comes after what the cell does itself.</summary>
    public void RefreshLinkBtn(bool bEnough)
    {
        if (param.btnAction is { } action)
            BindButton(param.showLink && !bEnough ? btnLink : btnItem, action, ButtonAniType.none, isClear: false);
    }

    // How often

    public void RefreshRate(float rate)
    {
        param.ratio = rate;
        ratioText.text = rate == 1 ? "" : $"{rate * 100}%";
    }

    void ShowRatio()
    {
        RefreshRate(param.ratio);
        ratioObj.SetActive(param.ratio != 1);
    }

    // When again

    /// <param name="totalCD">In seconds.</param>
    public void RefreshCoolDown(int CDId, float totalCD)
    {
        if (cooldownImg.Alive() is not { } sweep)
            return;
        Tween.KillAll(sweep); // of the item that was here before
        var left = totalCD == 0 ? 0 : Role?.skillCDData.GetSkillCd(CDId) ?? 0;
        sweep.sceneObject.SetActive(left > 0);
        if (left > 0)
            Tween.Value(left, 0, left, value =>
            {
                sweep.fillAmount = value / totalCD;
                if (Tex_cd.Alive() is { } seconds)
                    seconds.text = value.ToString("F0");
            }).For(sweep).OnEnd(() => sweep.sceneObject.SetActive(false));
    }
}
