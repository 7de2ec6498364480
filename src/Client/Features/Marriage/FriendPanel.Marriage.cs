/*
 * Shows the role and its spouse side by side on the marriage page of the friend panel, with
 * buttons to the steps, gifts, shop, reservations and the marriage NPC. OnOpenMarriagePart
 * registers the listeners and fills in name, ring and gifts; SelectMarriedPart draws the couple.
 * The spouse's looks come from the friend record or, failing that, from a search whose answer
 * arrives in OnSetMarriageCallBack. Closing destroys both models.
 */
using static Vela.Client.FriendDefine;

namespace Vela.Client;

public partial class FriendPanel // the two side by side
{
    const int Ring = 11, WeddingPlace = 13, NotFromHere = 100037;

    UISceneBox LeftMidView => marryPart.Get<UISceneBox>("LeftMidView")!;
    UISceneBox RightMidView => marryPart.Get<UISceneBox>("RightMidView")!;
    /// <summary>The views of the steps and of the gifts, which lie over the page.</summary>
    SceneObject ProcessPart => marryPart.Get<SceneObject>("ProcessPart")!;
    UICommonBind MarkPart => marryPart.Get<UICommonBind>("MarkPart")!;

    partial void OnInitMarriagePart()
    {
        BindButton(marryPart.Get<Button>("ButtonProcess"), () => ProcessPart.SetActive(true));
        BindButton(marryPart.Get<Button>("CloseProcess"), () => ProcessPart.SetActive(false));
        BindButton(marryPart.Get<Button>("Btn_Reward"), () => MarkPart.sceneObject.SetActive(true));
        BindButton(MarkPart.Get<Button>("Btn_Close"), () => MarkPart.sceneObject.SetActive(false));
        BindButton(marryPart.Get<Button>("Btn_Shop"), static () => UIManager.CreatePanel<ShopPanel>(true, [ShopEnum.MarryShop]));
        BindButton(marryPart.Get<Button>("Btn_Reservation"), static () => UIManager.CreatePanel<ReservationViewPanel>());
        BindButton(marryPart.Get<Button>("ButtonGoMarry"), GoToMarriageNpc);
        BindButton(marryPart.Get<Button>("Btn_Zone"), static () => UIManager.CreatePanel<MarryZoneEnterPanel>());
    }

    partial void OnOpenMarriagePart()
    {
        if (Role is not { } role)
            return;
        Listeners.Add(role.searchInfoDelegate, OnSetMarriageCallBack);
        Follow(DrawCouple, role.ChangesOf(ObjPropDefine.PropMarryName)); // the other one may have parted
        marryPart.Write("RightName", role.Name);
        ProcessPart.SetActive(false);
        MarkPart.sceneObject.SetActive(false);
        ShowMarriedMark();
        // An empty slot hides the icon; otherwise a press on it opens the tips of the ring that
        // was worn when the page opened.
        var ring = UtilsItem.GetEquipInfoByIdx(Ring);
        marryPart.Show("RingIcon", ring is not null);
        if (ring is not null && marryPart.Get<ItemPlace>("RingIcon") is { } place)
            place.Show(new() { itemInfo = ring.itemInfo, btnAction = () => UIManager.CreatePanel<EquipTipsPanel>(true, [ShowTip.OpenType.Equip, ring]) });
    }

    /// <summary>What the post brings when two have been married for some time.</summary>
    public void ShowMarriedMark() => MarkPart.Get<LoopList>("UIScroll")!.Show(
        [.. GameConfigManager.GetStrVal("MarriedMarkReward").Split(';', StringSplitOptions.RemoveEmptyEntries).Select(static entry => entry.Split(','))], static (row, gift) =>
        {
            // The first part of an entry is the item and the last the text, so an entry of one
            // part uses it for both.
            row.Write("Text", GetString(gift[^1], StringType.Null));
            row.Get<ItemRow>("Point")!.Show([new PackDataViewBaseItem { itemInfo = UtilsItem.GetItemInfo(gift[0], 0) }]);
        });

    partial void ShowAnniversaries() => MarkPart.sceneObject.SetActive(true);

    partial void OnCloseMarriagePart()
    {
        foreach (var view in (ReadOnlySpan<UISceneBox>)[LeftMidView, RightMidView])
            Instance.Get<AssemblerControl>()!.DestoryUIModel(view, AssemblerControl.LoadModelEnum.Default, destroyRoot: true);
    }

    partial void SelectMarriedPart()
    {
        if (Role is not { } role)
            return;
        var isMarried = role.marryName.Length > 0;
        LoadMarriedModel(RightMidView, role.sex, role.job);
        marryPart.Show("Default", !isMarried);
        LeftMidView.sceneObject.SetActive(isMarried);
        marryPart.Show("Btn_Zone", isMarried);
        marryPart.Write("LeftName", isMarried ? role.marryName : Local("NoMarriage"));
        if (!isMarried)
            return;
        // A friend's sex and job are known at once. For anybody else the left view waits for the
        // answer to the search.
        if (role.friendRecord.TryGetMyFriend(role.marryName) is { } spouse)
            LoadMarriedModel(LeftMidView, spouse.sex, spouse.job);
        else
            MessageHandler.OnLogicSearchPlayer(role.marryName, MessageDefine.QUERY_DATA_TYPE.QUERY_DATA_TYPE_BASE, bNow: true);
    }

    void DrawCouple()
    {
        // The name can change while another tab is open, and then nothing is drawn.
        if (curRootTab == FriendTab.Married)
            SelectMarriedPart();
    }

    public void OnSetMarriageCallBack(Args? args)
    {
        // The delegate isn't tied to this question, so the spouse is looked up by name, and a left
        // view that already has a model is left as it is.
        if (curRootTab == FriendTab.Married && Role is { marryName.Length: > 0 } role && LeftMidView.selfModel == null && role.searchPlayerInfoDic.GetValueOrDefault(role.marryName) is { } spouse)
            LoadMarriedModel(LeftMidView, spouse.sex, spouse.job);
    }

    public void LoadMarriedModel(UISceneBox root, int sex, int job)
    {
        // Where WeddingClothes has no look for sex and job, nothing is loaded and the view stays
        // as it is.
        if (WeddingClothes.Of(sex, job) is { } look)
            Instance.Get<AssemblerControl>()!.LoadThirdRoleModel(AssemblerControl.LoadModelEnum.Default, AssemblerControl.LEVELSTAGE, WeddingPlace, root, look, null, isChangeRot: true, "");
    }

    void GoToMarriageNpc()
    {
        // The walk starts only from a scene of mode Normal; elsewhere the player gets a text and
        // the panel stays open.
        if (GameSceneManager.GetSceneMode() != SceneMode.Normal)
        {
            SystemText.ShowNoneSystemText(NotFromHere, null);
            return;
        }
        // The NPC's panel is opened by the callback of the walk, so this one can close at once.
        Role?.AutoMove(GameConfigManager.GetIntVal("MarriedTargetId"), 5, static () => UIManager.CreatePanel<MarriedNpcPanel>(), 1, CRoleObject.AutoMoveMode.PLANE);
        HideSelf();
    }
}
