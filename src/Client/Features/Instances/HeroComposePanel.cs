/*
 * Runs the tower's page, where the player looks through floors, enters the current one, sweeps up
 * to the highest or starts again. GoToCurrent finds the role's floor and its page, and Choose then
 * draws icons, rewards, figure and power for one floor. Turning pages also ends in Choose, so the
 * chosen floor is always on the page shown. The name of the first winner comes later through a
 * signal, after Choose has asked the server. HeroSweep's phase decides what the sweep button does.
 */
namespace Vela.Client;

/// <summary>The tower: its floors, eight at a time, and what the chosen one brings.</summary>
public sealed class HeroComposePanel : PanelLogic
{
    /// <summary>
    /// Must match the icons in the layout, which are named Img_icon1 to Img_icon8.
    /// </summary>
    const int IconsOfPage = 8, OnFirstFloor = 150003, NothingToSweep = 150002;

    /// <summary>The floor that the role is at, the chosen one, and the first on this page.</summary>
    int curMyIndex, _chosen, startIndex;
    /// <summary>Where the floors stand while nobody turns the page.</summary>
    Vector2? _place;

    static int maxFloor => HeroPedigreeData.MaxFloor;

    static void Tell(string key) => SystemText.ShowNoneSystemText(key, 2);
    static string Title(int floor) => GetString(floor, StringType.HeroComposeTitle);

    public override void OnInit()
    {
        base.OnInit();
        for (var i = 0; i < IconsOfPage; i++)
        {
            // The loop has one variable for all its turns, so each button needs a copy; otherwise
            // they would all use 8. startIndex, however, is meant to be read at the click, when
            // the page may have changed.
            var icon = i;
            BindButton(Child<UICommonBind>($"Img_icon{i + 1}").Get<Button>("Button"), () => Choose(startIndex + icon));
        }
        BindButton(Child<Button>("Btn_Close"), HideSelf);
        BindButton(Child<Button>("Btn_Sweep"), OnSweep);
        BindButton(Child<Button>("Btn_Join"), OnJoin, coolTime: 2);
        BindButton(Child<Button>("Rank_Btn"), static () => UIManager.CreatePanel<RankPanel>(true, ["tower_rank_list"]));
        BindButton(Child<Button>("Btn_left"), () => Turn(-IconsOfPage), ButtonAniType.none);
        BindButton(Child<Button>("Btn_right"), () => Turn(IconsOfPage), ButtonAniType.none);
        BindButton(Child<Button>("Reset_Btn"), OnReset, ButtonAniType.none);
        Child<DragUI>("Icons").DragAction = next => Turn(next ? IconsOfPage : -IconsOfPage);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (Role is not { } role)
            return;
        // A change in these records brings the view back to the current floor, even if the player
        // was looking at another.
        Follow(GoToCurrent, role.heroComposeRecordData, role.ChangesOf("HighestFloor"));
        Follow(ShowLines, role.ChangesOf("HeroPedigreeSweepNum"), role.ChangesOf("HeroPedigreeResetNum"), role.ChangesOf("HighestFloor"));
        // An empty name means that nobody is named for the floor, and gets the same text as the
        // one shown while waiting.
        Listeners.Add(role.onHeroFPNameCallback, name => Write("Txt_FPName", name.Length > 0 ? name : Local("118")));
        GoToCurrent();
    }

    /// <summary>The first floor of the page that shows a floor; the last page is full, too.</summary>
    internal static int PageOf(int floor, int count) => Math.Clamp((floor - 1) / IconsOfPage * IconsOfPage + 1, 1, Math.Max(1, count - IconsOfPage + 1));

    void GoToCurrent()
    {
        curMyIndex = Role?.heroComposeRecordData.GetCurFloor() ?? 1;
        // With all floors done the current one is one above the top, so it is held to the last
        // that exists. Of 20 floors, number 18 would start a page at 17, but PageOf moves that to
        // 13 so that 13 to 20 fill it.
        startIndex = PageOf(Math.Min(curMyIndex, maxFloor), maxFloor);
        Write("Txt_EnterBtn", Local(curMyIndex > 1 ? "179" : "178"));
        // ShowReady gets a reason when the top has been passed, and null when there is a floor
        // left to enter.
        Child<Button>("Btn_Join").ShowReady(curMyIndex > maxFloor ? Local("TowerRoof") : null);
        Choose(Math.Min(curMyIndex, maxFloor));
        // The sweep and reset buttons depend on curMyIndex, which has just changed.
        ShowLines();
    }

    void Turn(int floors)
    {
        var before = startIndex;
        // Moves by a page but stops at either end: of 20 floors, a step on from 9 lands on 13, and
        // a step back from there on 5.
        startIndex = Math.Clamp(startIndex + floors, 1, Math.Max(1, maxFloor - IconsOfPage + 1));
        if (startIndex != before)
            SlideIn(fromRight: startIndex > before);
        // Keeps the choice if it is on the new page, or takes the nearest floor: 3 becomes 9 on
        // the page from 9 to 16. Choose also redraws the icons for the new start.
        Choose(Math.Clamp(_chosen, startIndex, startIndex + IconsOfPage - 1));
    }

    /// <summary>The page comes from the side to which the player turned.</summary>
    void SlideIn(bool fromRight)
    {
        const float way = 60, seconds = .25f;
        var icons = Child<DragUI>("Icons").sceneObject.rect!;
        // Remembered only once, because during a slide the icons are off their place and a second
        // reading would make that shift permanent.
        _place ??= icons.anchoredPosition;
        // An earlier slide still running would move the same icons against the new one.
        Tween.KillAll(icons);
        Tween.Value(fromRight ? way : -way, 0, seconds, x => icons.anchoredPosition = _place.Value + new Vector2(x, 0)).For(icons).Ease(Ease.OutCubic).InRealTime();
    }

    void ShowIcons()
    {
        Show("Btn_left", startIndex > 1);
        Show("Btn_right", startIndex + IconsOfPage <= maxFloor);
        for (var i = 0; i < IconsOfPage; i++)
        {
            var (icon, floor) = (Child<UICommonBind>($"Img_icon{i + 1}"), startIndex + i);
            var row = HeroPedigreeData.GetTpl(floor);
            icon.sceneObject.SetActive(row is not null);
            if (row is null)
                continue;
            // Floors above the highest ever reached are locked, except the one the role is at now.
            icon.Show("Lock", Role?.HighestFloor < floor && floor != curMyIndex);
            // Marks the floors passed on this climb, which after a reset can be fewer than those
            // ever reached.
            icon.Show("Img_sign", floor < curMyIndex);
            icon.Show("CurFlag", floor == _chosen);
            icon.Write("Floor", floor.ToString());
            BindIcon(icon.Get<UIImage>("headicon"), NpcData.GetTpl(row.NpcID)?.sPicture);
        }
    }

    void Choose(int floor)
    {
        // A floor without a template, such as 0 when the table is empty, leaves the old choice in
        // place.
        if (HeroPedigreeData.GetTpl(floor) is not { } row)
            return;
        // Set before the icons are drawn, since they read it for their flag.
        _chosen = floor;
        ShowIcons();
        ShowRewards(row);
        Write("Txt_title", Title(floor));
        Write("Txt_Name", GetString(row.NpcID, StringType.NpcName));
        var power = row.RecommendPower.ToString();
        Write("Txt_Power", Role?.power < row.RecommendPower ? LabelTool.RedString(power) : LabelTool.GreenString(power));
        Write("MyPower", (Role?.power ?? 0).ToString());
        // Replaces the name of the floor chosen before until the answer to the request below
        // arrives.
        Write("Txt_FPName", Local("118"));
        BossFigure.Show(Child<UISceneBox>("MidView"), row.NpcID);
        MessageHandler.OnLogicHeroComposeServerPass(floor);
    }

    void ShowRewards(HeroPedigreeTpl row)
    {
        var packs = TemplateUtilTools.FormatIntDot(row.RewardList);
        var highest = Role?.HighestFloor ?? 0;
        // The three marks go by different measures. With the role at 5 and the highest at 8, the
        // reward for each time is marked on floors 1 to 4 and the one for the first time on 1 to
        // 8. If the highest is 5 as well, floor 5 also counts for the former. The third mark needs
        // a received state in the pass record.
        foreach (var (place, name, isOwned) in (ReadOnlySpan<(int, string, bool)>)
            [(0, "OwnReward", row.ID < curMyIndex || row.ID == curMyIndex && curMyIndex == highest), (1, "OwnOne", highest >= row.ID), (2, "OwnFrist", Role?.heroComposePassRecordData.GetFloorState(row.ID) == HeroComposeSpRewardStates.HERO_PEDIGREE_SP_REWARD_STATE_RECEIVED)])
        {
            Child<ItemRow>($"ItemParent{place + 1}").Show(packs.ElementAtOrDefault(place));
            Show(name, isOwned);
        }
        // Only floors with a third pack have a reward for the first of all players.
        Show("UI_first", packs.Length > 2);
    }

    void ShowLines()
    {
        if (Role is not { } role)
            return;
        Write("Txt_number", $"{role.TowerSweepNum}/{GameConfigManager.GetIntVal("HeroDailySweepTime")}");
        Write("Txt_value", $"{role.TowerResetNum}/{GameConfigManager.GetIntVal("HeroResetTime")}");
        Write("Txt_Max", role.HighestFloor < 1 ? Local("118") : Title(role.HighestFloor));
        Show("Again", role.HighestFloor > 0);
        Show("Text_first", role.HighestFloor < 1);
        // A sweep that runs or has finished gives no reason, because the button then leads to its
        // page. Otherwise the first reason that applies is shown: nothing won yet, no attempts
        // left, or already at the highest floor.
        Child<Button>("Btn_Sweep").ShowReady(HeroSweep.State != HeroSweep.Phase.Ready ? null
            : role.HighestFloor < 1 ? Local("TowerNoneWon") : role.TowerSweepNum < 1 ? Local("NoneLeftToday") : curMyIndex >= role.HighestFloor ? Local("TowerHighest") : null);
        Child<Button>("Reset_Btn").ShowReady(role.TowerResetNum < 1 ? Local("NoneLeftToday") : curMyIndex < 2 ? Local("TowerBottom") : null);
    }

    void OnJoin()
    {
        // Only the current floor can be entered; lower and higher ones each get their own message.
        if (_chosen == curMyIndex)
            MessageHandler.OnLogicEnterHeroCompose(_chosen);
        else
            Tell(_chosen < curMyIndex ? "445" : "446");
    }

    void OnReset()
    {
        if (Role?.TowerResetNum < 1)
            Tell("447");
        else if (curMyIndex == 1)
            SystemText.ShowNoneSystemText(OnFirstFloor, null);
        else
            SystemPrompt.ShowMsgBox("47", Local("203"), PromptType.Style.CANCEL_OK, static _ => MessageHandler.OnLogicHeroComposeReset(), sureText: "573");
    }

    void OnSweep()
    {
        if (HeroSweep.State == HeroSweep.Phase.Ready && Role?.TowerSweepNum < 1)
            Tell("448");
        else if (HeroSweep.State != HeroSweep.Phase.Ready || curMyIndex < Role?.HighestFloor)
            UIManager.CreatePanel<HeroSweepPanel>(true);
        else
            SystemText.ShowNoneSystemText(NothingToSweep, null);
    }

    protected override void OnLeave() => BossFigure.Clear(Child<UISceneBox>("MidView"));
}
