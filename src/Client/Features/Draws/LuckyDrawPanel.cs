/*
 * Fills the ring of prizes for a draw category and runs a light round it to the prize won. A tab's
 * toggle leads to OnSwitchTog, which opens one view and closes the other; the opened view calls
 * back RefreshItemPool to fill the ring. StartRunHorse gives LuckyDrawTimer a fast run and then a
 * slowing one, with Step moving the light, and EndRunHorse stops it and runs the stored callback.
 * The ring must be filled before a run, since the target is looked up in itemPool.
 */
using static Vela.Client.CRoleObject;
using static Vela.Client.CRoleObject.LuckyDrawItemInfo;

namespace Vela.Client;

/// <summary>
/// "Luck": sixteen prizes in a ring, once for things and once for runes. A light runs round to the one that a single draw has won.
/// Opened with a <see cref="LuckyDrawCategory"/>, or with nothing for the one that showed last.
/// </summary>
public sealed partial class LuckyDrawPanel : PanelLogic
{
    const int Places = 16, FastSteps = 2 * Places, BestEffect = 34058;
    /// <summary>
    /// All in seconds, but for Slowing, which is a factor. The fast run takes at least 32 * 0.05 =
    /// 1.6 seconds, as the timer makes at most one step in a frame.
    /// </summary>
    const float FastStep = .05f, HurriedStep = .005f, LastStep = 2, QuickStep = .1f, Slowing = .6f, RestSeconds = .5f;
    const string RestTimer = "LuckyDrawRest";

    static LuckyDrawCategory lastOpen = LuckyDrawCategory.ITEM_DRAW;

    readonly RewardCells norItemList = new();
    LuckyDrawTimer timer = null!;
    RuneDrawView? runeView;
    ItemDrawView? itemView;
    LuckyDrawClientConfigTpl? cTpl;
    List<LuckyDrawItemInfo>? itemPool;
    SceneObject? bestEffect;
    int targetIndex;
    /// <summary>What follows the run that goes on.</summary>
    Action? _whenDone;

    UICommonBind Place(int index) => Child<UICommonBind>($"UIToggle{index}");

    /// <summary>The kind of draw.</summary>
    [WayIn]
    static Args Arguments(Args usual, Args given) => usual is [int category] ? [(LuckyDrawCategory)category] : usual;

    public override void OnInit()
    {
        base.OnInit();
        timer = sceneObject.GetOrAdd<LuckyDrawTimer>();
        BindButton(Child<Button>("Btn_CloseUi"), HideSelf);
        BindButton(Child<Button>("Btn_luckydrawshop"), static () => UIManager.CreatePanel<ShopPanel>(true, [ShopEnum.LuckyShop]));
        // The mask is shown while the light runs. Pressing it shortens the waits, and the timer's
        // Add for an array carries that over into the slow run.
        BindButton(Child<Button>("Btn_mask"), () => timer.SetForceTimeCD(HurriedStep), ButtonAniType.none);
        BindCategory("UITog_Name1", LuckyDrawCategory.ITEM_DRAW);
        BindCategory("UITog_Name2", LuckyDrawCategory.RUNE_DRAW);
    }

    void BindCategory(string toggle, LuckyDrawCategory category) => BindToggle(Child<UIToggle>(toggle), on =>
    {
        if (on)
            OnSwitchTog(category);
    });

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        var hasRunes = Role?.CheckFuncActivity(AFMFunction.AFM_HEROPEDIGREE, showTip: false) == true;
        var (things, runes) = (Child<UIToggle>("UITog_Name1"), Child<UIToggle>("UITog_Name2"));
        things.sceneObject.SetActive(true);
        runes.sceneObject.SetActive(hasRunes);
        // A wish for runes falls back to things when the role lacks that function. No view is
        // opened here directly: that is left to the toggle's callback from BindCategory.
        var wanted = showParams is [LuckyDrawCategory asked] ? asked : lastOpen;
        (wanted == LuckyDrawCategory.RUNE_DRAW && hasRunes ? runes : things).SwitchToggleOn();
        things.sceneObject.SetActive(hasRunes); // a single page needs no tab
    }

    public void OnSwitchTog(LuckyDrawCategory category)
    {
        lastOpen = category;
        Open(ref itemView, "TwoView", category == LuckyDrawCategory.ITEM_DRAW);
        Open(ref runeView, "OneView", category == LuckyDrawCategory.RUNE_DRAW);
    }

    void Open<T>(ref T? view, string child, bool shown) where T : DrawView, new()
    {
        // Both views are made at the first switch, also the hidden one, which is then closed
        // without having been opened.
        if (view is null)
        {
            view = Child(child).GetOrAdd<T>();
            view.Init();
        }
        if (shown)
            view.Open([this]);
        else
            view.Close();
    }

    // The prizes

    public void RefreshItemPool(LuckyDrawCategory category)
    {
        ClearPrizes();
        // The rune prizes depend on the highest floor, taken as 0 without a role; things use 1.
        cTpl = LuckyDrawClientConfigData.GetTpl(category == LuckyDrawCategory.RUNE_DRAW ? Role?.HighestFloor ?? 0 : 1, category);
        itemPool = GetLuckyDrawLists(cTpl);
        for (var i = 0; i < Places; i++)
        {
            // A pool shorter than sixteen gives null here, which turns both marks off and leaves
            // the place empty. Entries past the sixteenth aren't shown.
            var (place, prize) = (Place(i), itemPool?.ElementAtOrDefault(i));
            place.Show("Img_highest", prize?.flag == LuckyDrawItemCateroty.Best);
            place.Show("Img_uncommon", prize?.flag == LuckyDrawItemCateroty.Rare);
            if (prize is null || UtilsItem.GetItemInfo(prize.itemId, prize.quality) is not { } info)
                continue;
            norItemList.Add(new() { itemInfo = info, stackNumber = prize.num }, place.Get<UIRect>("Point")!, isColored: false);
            if (prize.flag != LuckyDrawItemCateroty.Best)
                continue;
            BindIcon(Child<UIImage>("BestPicture"), UISpriteManager.Has(info.strPhoto + "_large") ? info.strPhoto + "_large" : info.strPhoto);
            Write("BestName", UtilsItem.GetName(info));
            UtilTools.InstantiateUIEffect(place.Get<SceneObject>("EffectPosition"), BestEffect, 1, Vector3.Zero, UIFlag + 1, effect =>
            {
                // The effect comes through a callback, so whichever one is held by then goes
                // first; bestEffect keeps just one for ClearPrizes to remove.
                UtilTools.DestroyEffect(bestEffect, 0);
                bestEffect = effect;
            });
        }
    }

    void ClearPrizes()
    {
        norItemList.Clear();
        UtilTools.DestroyEffect(bestEffect, 0);
        bestEffect = null;
        Show("HighFlag", false); // it marks what was won among those before
    }

    // The light

    /// <summary>Runs round twice, and then slower and slower to what was won. What has no place there is shown at once.</summary>
    /// <param name="awardStr">"ITEM:NUMBER"</param>
    public void StartRunHorse(string awardStr, Action endCallback)
    {
        // A run that still goes on is ended first, so its callback runs before the new one is
        // stored.
        EndRunHorse();
        // Only a single prize gets a run; an award with several entries gives -1 and goes straight
        // to the callback.
        targetIndex = UtilTools.FormatKeyNumberDot2(awardStr) is { Count: 1 } won && won.First() is var (item, number) ? GetLuckyDrawTargetIndex(itemPool, cTpl, item, number) : -1;
        if (targetIndex < 0)
        {
            endCallback();
            return;
        }
        _whenDone = endCallback;
        Show("Btn_mask", true);
        // The fast run makes steps 0 to 31 and so stops on place 15. The slow one counts from 0
        // again, and targetIndex + 1 steps end on the target: for 4 it lights 0, 1, 2, 3, 4.
        timer.Add(FastStep, FastSteps, Step, () =>
            timer.Add(TimerLerp(targetIndex + 1, LastStep), targetIndex + 1, Step, () => TimerManager.AddDelayTimer(RestTimer, RestSeconds, _ => EndRunHorse())));
    }

    /// <summary>
    /// The timer raises Count after this call, so the first step lights place 0.
    /// </summary>
    void Step(float wait)
    {
        var light = Child<UIRect>("HighFlag");
        light.sceneObject.SetActive(true);
        light.AttachTo(Place(timer.Count % Places).Get<UIRect>("HighFlagPosition")!);
    }

    /// <summary>Waits that grow towards the last one.</summary>
    public static float[] TimerLerp(int count, float maxTime)
    {
        var waits = new float[count];
        // Filled from the back: each wait keeps 0.6 of what the one after it has above 0.1. For a
        // count of 3 and a maxTime of 2 that gives about 0.51, 0.784 and 1.24; maxTime itself
        // isn't among them.
        for (var (i, wait) = (count - 1, maxTime); i >= 0; i--)
            waits[i] = wait = QuickStep + (wait - QuickStep) * Slowing;
        return waits;
    }

    /// <summary>What was won is shown, also to whoever goes before the light stands still.</summary>
    public void EndRunHorse()
    {
        timer.Kill();
        TimerManager.Destroy(RestTimer);
        Show("Btn_mask", false);
        // The field is emptied before the call, so the callback runs once even if it leads back
        // here, and may start a new run without losing that run's callback.
        var done = _whenDone;
        _whenDone = null;
        done?.Invoke();
    }

    protected override void OnLeave()
    {
        itemView.Alive()?.Close();
        runeView.Alive()?.Close();
        // This must come before EndRunHorse, which runs whatever callback is stored by then.
        if (_whenDone is not null && UIManager.PeekCachePanelStackStr() is { Length: > 0 } page && page != panelName)
            _whenDone = Role!.ShowAwardInPassing; // another page has taken its place, and isn't covered
        EndRunHorse();
        ClearPrizes();
    }
}
