/*
 * Lists a guild's activities and its welfare as two sets of cards in one page. OnInit makes a card
 * for each template row whose activity has a way, and files it in one of two dictionaries by
 * whether its type comes before Sign. OnOpen hides one set, shows and refreshes the other, and
 * starts the listeners and a timer. From then on cards are redrawn when the role reports a change,
 * or when OnSecond finds that the clock has reached _nextChange.
 */
namespace Vela.Client;

/// <summary>What members do together, and what the guild does for them. Opened with true for the first.</summary>
public sealed class UnionActivityPanel : SubPanelLogic
{
    const string SignIn = "GuildSignIn", Hours = "UnionActivityPanelHours";

    readonly Dictionary<GuildActivityMode, UnionActivityItem> dicActivityItems = [], dicWelfareItems = [];
    /// <summary>When the next of them begins or ends, in seconds.</summary>
    long _nextChange;

    public override void OnInit()
    {
        base.OnInit();
        foreach (var row in TemplateManager.GetTemplateData<GuildLocalActivityData>()?.GetData() ?? [])
        {
            var type = (GuildActivityMode)row.Type;
            if (!UnionActivityItem.HasWay(type))
                continue;
            var card = EngineObject.Copy(Child("ActivityItem"));
            card.transform.AttachTo(Child("Content").transform);
            var item = UIManager.ViewOn<UnionActivityItem>(card);
            item.Open([row]);
            ItemsOf(type >= GuildActivityMode.Sign)[type] = item;
        }
        Child("Donate").transform.AttachTo(Child("Content").transform); // the last card
        BindButton(Child<Button>("Btn_Donate"), OnClickDonateBtn);
    }

    /// <summary>Where nothing more can be given today, a higher VIP level is what helps.</summary>
    internal static void OnClickDonateBtn()
    {
        // The allowance less what has been given; without a role nothing counts as given. With 5
        // allowed and 5 given, left is 0 and the VIP prompt opens instead of the donation panel.
        var left = (int)VipRightData.GetVipRightTimes(VipRightType.vip_guild_donate_num) - (Role?.GetGuildDonateTime() ?? 0);
        if (left > 0)
            UIManager.CreatePanel<UnionDonatePanel>(true, []);
        else
            UIManager.CreatePanel<VipUpgradePrompt>(true, [VipRightType.vip_guild_donate_num]);
    }

    Dictionary<GuildActivityMode, UnionActivityItem> ItemsOf(bool isWelfare) => isWelfare ? dicWelfareItems : dicActivityItems;

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (Role is { } role)
        {
            Listeners.Add(role.guildActivityStateCallBack, RefreshActivity);
            Listeners.Add(role.guildInfoCallBack, RefreshShown);
            Listeners.Add(role, SignIn, OnGuildSignIn, now: true);
            TimerManager.AddTimerRepeat(Hours, 1, OnSecond);
        }
        // Anything but a single true means welfare, and so do missing arguments.
        var isWelfare = args is not [true];
        Write("Tex_ActivityTitle", Local(isWelfare ? "743" : "742"));
        Show("Img_Empty", ItemsOf(isWelfare).Count == 0);
        // Both sets lie in the same Content, so the other one has to be hidden.
        foreach (var item in ItemsOf(!isWelfare).Values)
            item.Hide();
        foreach (var item in ItemsOf(isWelfare).Values)
        {
            item.Show();
            item.Refresh();
        }
        Show("Donate", isWelfare && UiPanelData.GetTpl("UnionDonatePanel") is not null);
        _nextChange = FindNextChange();
    }

    /// <summary>
    /// Turns the shortest wait among the activities into a point in time: at 1000, with changes 600
    /// and 90 seconds off, it gives 1090. Cards of the hidden set count too, and with no cards the
    /// next look is a day later.
    /// </summary>
    long FindNextChange()
    {
        var (today, second) = (GuildHours.Today, UtilTools.GetLocalTotleSecond());
        return UtilTools.GetTotleSeconds() + dicActivityItems.Keys.Concat(dicWelfareItems.Keys).Select(type => GuildHours.ToNextChange(CRoleObject.GetActivityUnit(type, today), second)).DefaultIfEmpty(GuildHours.SecondsOfDay).Min();
    }

    /// <summary>
    /// Usually ends at the comparison. The next point has to be worked out afresh after a redraw,
    /// or each later second would redraw again.
    /// </summary>
    void OnSecond(Args? args)
    {
        if (UtilTools.GetTotleSeconds() < _nextChange)
            return;
        RefreshShown(null);
        _nextChange = FindNextChange();
    }

    /// <summary>
    /// The timer is found by its name, so this must be the one given in OnOpen.
    /// </summary>
    protected override void OnLeave() => TimerManager.Destroy(Hours);

    public override void OnHide()
    {
        base.OnHide();
        foreach (var item in Items)
            item.Hide();
    }

    public override void OnClose()
    {
        base.OnClose();
        foreach (var item in Items)
            item.Close();
        dicActivityItems.Clear();
        dicWelfareItems.Clear();
    }

    /// <summary>
    /// Cards that are no longer alive are left out, so hiding, closing and refreshing don't touch
    /// them.
    /// </summary>
    IEnumerable<UnionActivityItem> Items => dicActivityItems.Values.Concat(dicWelfareItems.Values).Where(static item => item.IsAlive());

    /// <summary>Its entry has another badge, if the page is there.</summary>
    public static void Refresh(GuildActivityMode type) =>
        (UIManager.GetPanelScript<UnionPanel>()?.GetSubPanel(UnionPanel.SubUIType.ActivityOrWelfare) as UnionActivityPanel).Alive()?.RefreshActivityItem(type);

    /// <param name="type">The <see cref="GuildActivityMode"/> whose badge or state has changed.</param>
    public void RefreshActivityItem(GuildActivityMode type) => ItemsOf(type >= GuildActivityMode.Sign).GetValueOrDefault(type).Alive()?.Refresh();

    /// <summary>
    /// Other activities, and arguments without a type in front, are ignored.
    /// </summary>
    void RefreshActivity(Args? args)
    {
        if (args is [GuildActivityMode type and (GuildActivityMode.Barbecue or GuildActivityMode.Quiz), ..])
            RefreshActivityItem(type);
    }

    /// <summary>The guild may have reached the level of an activity.</summary>
    void RefreshShown(Args? args)
    {
        foreach (var item in Items)
            if (item.IsOpened)
                item.Refresh();
    }

    void OnGuildSignIn(IGameSceneObject? role) => RefreshActivityItem(GuildActivityMode.Sign);
}
