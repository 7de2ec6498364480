/*
 * Fills the page with level, experience, title, guild, job, training state, first attributes and
 * currencies, and lays it out by the room that is left. InitInfoPanel builds the handlers,
 * ShowInfoPanel binds them to the role and HideInfoPanel unbinds the same instances. Changes of
 * money, title or guild lead to ShowPurse, which decides what is visible and then calls ShowStats
 * to fit the attributes into the rest. Opening the page also widens the figure, and closing it
 * takes that back.
 */
using static Vela.Client.MoneyRecordData;

namespace Vela.Client;

public partial class RoleInfoPanel // who the role is, and its money
{
    /// <summary>Their labels are "txt_" and these words, their buttons "btn_Add".</summary>
    static readonly (string Name, CapitalType Type)[] Currencies =
    [
        ("Copper", CapitalType.CAPITAL_COPPER), ("Gold", CapitalType.CAPITAL_GOLD), ("BindGold", CapitalType.CAPITAL_BIND_GOLD), ("TSilver", CapitalType.CAPITAL_TSILVER),
        ("Smelt", CapitalType.CAPITAL_SMELT), ("Arean", CapitalType.CAPITAL_AREAN), ("GuildDonate", CapitalType.CAPITAL_GUILD_DONATE), ("Genie", CapitalType.CAPITAL_GENIE),
        ("Token", CapitalType.CAPITAL_Token), ("LuckyDraw", CapitalType.CAPITAL_LUCKY_DRAW), ("Catalog", CapitalType.CAPTIAL_CATALOG), ("Wedding", CapitalType.CAPTIAL_WEDDING),
    ];

    /// <summary>What counts first in a fight; the rest stands on the page of attributes.</summary>
    static readonly (string Name, string Label)[] Firsts = [("MaxHP", "Health"), ("Attack", "Attack"), ("Defend", "Defence"), ("Hit", "Accuracy"), ("Crit", "Critical"), ("Miss", "Evasion")];

    /// <summary>So many stand above the page anyway.</summary>
    const int InBar = 3;
    /// <summary>What the figure gets beside the few facts of this page.</summary>
    const float MoreRoom = 190;
    /// <summary>The figure grows with its room, by this share of it, and a little more than half of that upwards, where the guards have theirs in the bag.</summary>
    const float Higher = 1.1f, Up = Higher / 2 + .1f;

    UICommonBind bind_Info = null!;
    UIText txt_RoleLvl = null!, txt_RoleExp = null!, txt_Occupation = null!, txt_RoleFact = null!, txt_Title = null!, txt_RoleId = null!;
    UISlider slider_Exp = null!;
    SceneObject img_TrainState = null!;
    SceneObject? trainGo;
    /// <summary>What the role doesn't have, such as a guild: it isn't shown.</summary>
    readonly HashSet<UIText> _lacking = [];
    UIToggle _allMoney = null!;
    /// <summary>
    /// Entry i belongs to Currencies[i]; registering and unregistering both rely on that pairing.
    /// </summary>
    DelegateFunction[] _moneyHandlers = [];
    (string Name, BindPropManager.BindCallBackDelelage Show)[] _infoHandlers = [];

    void InitInfoPanel()
    {
        var names = bind_Info = Child<UICommonBind>("bind_Info");
        (txt_RoleLvl, txt_RoleExp, txt_Occupation) = (names.Get<UIText>("txt_RoleLvl")!, names.Get<UIText>("txt_RoleExp")!, names.Get<UIText>("txt_Occupation")!);
        (txt_RoleFact, txt_Title, txt_RoleId) = (names.Get<UIText>("txt_RoleFact")!, names.Get<UIText>("txt_Title")!, names.Get<UIText>("Text_ID")!);
        slider_Exp = names.Get<UISlider>("slider_Exp")!;
        img_TrainState = names.Get<SceneObject>("img_TrainState")!;
        // Each entry is a property and what to do when it changes. The names in Firsts must occur
        // in Attributes, because First throws if it finds none.
        _infoHandlers =
        [
            ("Level", role => txt_RoleLvl.text = ReadInt(role, "Level").ToString()), ("PlayerExp", OnExpChanged), ("PlayerUpgradeExp", OnExpChanged),
            ("CurTitle", OnTitleChange), ("GuildName", OnGuildChange), ("Job", OnJobChange), ("TrainStateLevel", OnTrainStateChange),
            .. Firsts.Select(first => (first.Name, (BindPropManager.BindCallBackDelelage)(role => names.Write(first.Label, Attributes.First(attribute => attribute.Name == first.Name).Write(role))))),
        ];
        _allMoney = names.Get<UIToggle>("AllMoney")!;
        BindUIToggle(_allMoney, _ => ShowPurse());
        _moneyHandlers = [.. Currencies.Select(currency => Money(names, currency))];
        BindEntry(names.Get<Button>("BtnAchieve"), "AchievementPanel");
        BindEntry(names.Get<Button>("BtnSetting"), "PlayerSettingPanel");
        BindExit(names.Get<Button>("btn_Title"), "TitlePanel");
        BindEntry(bind_Equp.Get<Button>("Btn_ChangeName"), "ChangeNamePanel");
        BindButton(names.Get<Button>("Btn_Copy"), CopyBtnOnclick);
        InitWorldLevel();
    }

    DelegateFunction Money(UICommonBind names, (string Name, CapitalType Type) currency)
    {
        var label = names.Get<UIText>("txt_" + currency.Name)!;
        // Not every currency needs a button, hence the null check. The item is looked up at the
        // click, not while the panel is set up.
        names.Get<Button>("btn_Add" + currency.Name)?.onClick.Add(() => UIManager.CreatePanel<ItemTipsPanel>(true, [UtilsItem.GetCapitalItemInfo(currency.Type)]));
        // Besides the text the layout is renewed, since an amount that rises from 0 or falls to it
        // can show or hide its entry.
        return value =>
        {
            label.text = value.ToString();
            DrawSoon(ShowPurse);
        };
    }

    /// <summary>Currencies come with their first coin; "Purse" has those, too, that can be had somewhere.</summary>
    void ShowPurse()
    {
        var kinds = 0;
        foreach (var (i, currency) in Currencies.Index())
        {
            // With the toggle on, a currency shows if its item names a way to get it, even at 0.
            // Otherwise it needs an amount above 0 and an index from InBar on, so Copper, Gold and
            // BindGold stay out. A missing item or role compares as false.
            var isShown = _allMoney.isOn && UtilsItem.GetCapitalItemInfo(currency.Type)?.GetWay.Length > 0 || i >= InBar && ObjectManager.mRole?.moneyData.GetMoneyValueByType((int)currency.Type) > 0;
            bind_Info.Get<UIText>("txt_" + currency.Name)!.transform.parent!.sceneObject.SetActive(isShown);
            kinds += isShown ? 1 : 0;
        }
        foreach (var fact in (ReadOnlySpan<UIText>)[txt_RoleFact, txt_Title])
            fact.transform.parent!.sceneObject.SetActive(!_lacking.Contains(fact));
        var purse = bind_Info.Get<SceneObject>("Purse")!;
        purse.SetActive(kinds > 0);
        const int inRow = 3;
        const float row = 40, frame = 8;
        // Rounds up to full rows of three: 4 kinds give (4 + 2) / 3 = 2 rows and a height of 2 *
        // 40 + 8 = 88. This comes before ShowStats, which measures the purse.
        purse.rect!.sizeDelta = purse.rect.sizeDelta with { Y = (kinds + inRow - 1) / inRow * row + frame };
        ShowStats();
    }

    /// <summary>Large ones in two columns where there is room, else three in a row, and only the first three where money needs all of it.</summary>
    void ShowStats()
    {
        const float low = 88, high = 120, gap = 6, largest = 3 * low + 2 * gap;
        var (facts, stats, hint) = (bind_Info.Get<SceneObject>("Facts")!.rect!, bind_Info.Get<GridGroup>("Stats")!, bind_Info.Get<SceneObject>("LittleWorn")!);
        // Switched off before measuring, or the hint would be counted among the children that take
        // up room.
        hint.SetActive(false);
        var room = facts.size.Y;
        // Subtracts each visible child and one gap for it, leaving out the attributes themselves,
        // as their size is what is being worked out.
        for (var i = 0; i < facts.childCount; i++)
            if (facts.GetChild(i) is UIRect { sceneObject.activeSelf: true } other && other != stats.sceneObject.rect)
                room -= other.size.Y + gap;
        // The hint appears when at most half of the positions are filled, and just if three rows
        // of the lowest cells, 3 * 88 + 2 * 6 = 276, still fit beside it.
        if (selfEquipNorDic.Count <= ItemDefine.EQUIPNUM / 2 && room - hint.rect!.size.Y - gap is var rest and >= largest)
        {
            room = rest;
            hint.SetActive(true);
        }
        // From 276 on there are 2 columns of 3, from 182 on 3 columns of 2, below that a single
        // row of 3. A room of 200 gives two rows of (200 + 6) / 2 - 6 = 97 each. The clamp holds
        // the height between 88 and 120, so a very small room still gets cells of 88.
        var (columns, rows) = room >= largest ? (2, 3) : room >= 2 * low + gap ? (3, 2) : (3, 1);
        var height = Math.Clamp((room + gap) / rows - gap, low, high);
        stats.cellSize = new((stats.sceneObject.rect!.size.X - (columns - 1) * stats.spacing.X) / columns, height);
        stats.sceneObject.rect.sizeDelta = stats.sceneObject.rect.sizeDelta with { Y = rows * (height + gap) - gap };
        // Six fit in the first two layouts and three in the last, which hides the rest of Firsts;
        // their order therefore decides which ones remain.
        for (var i = 0; i < Firsts.Length; i++)
            bind_Info.Get<UIText>(Firsts[i].Label)!.transform.parent!.sceneObject.SetActive(i < columns * rows);
    }

    /// <summary>
    /// Adds to the present sizes, so a call with the negative room undoes the one before. For 190
    /// the parts get 190 wider, and the figure also grows 209 in height and moves up by 123.5.
    /// </summary>
    void MoveFigure(float room)
    {
        foreach (var part in new[] { bind_Equp.transform, box_RoleModel.transform, Child("Guards").transform, Child("Rays").transform })
            ((UIRect)part).sizeDelta += new Vector2(room, 0);
        var figure = (UIRect)box_RoleModel.transform;
        figure.sizeDelta += new Vector2(0, room * Higher);
        figure.anchoredPosition += new Vector2(0, room * Up);
    }

    // How far the world has come, and what that gives to those behind
    partial void InitWorldLevel();
    partial void ShowWorldLevel();
    partial void HideWorldLevel();

    void ShowInfoPanel()
    {
        // The state of the panel guards the move: showing it twice must not widen the figure
        // twice. It is therefore checked before SetActive, here and in HideInfoPanel.
        if (!bind_Info.sceneObject.activeSelf)
            MoveFigure(MoreRoom);
        bind_Info.sceneObject.SetActive(true);
        if (ObjectManager.mRole is not { } role)
            return;
        // The first call fills the labels at once, and through title, guild and money it also
        // brings about the layout.
        foreach (var (name, show) in _infoHandlers)
            BindPropManager.BindProp(role, name, show, FirstCall: true);
        for (var i = 0; i < Currencies.Length; i++)
            role.moneyData.RegistMoneyCallback(Currencies[i].Type, _moneyHandlers[i], firstCall: true);
        txt_RoleId.text = Math.Abs(role.roleId).ToString();
        ShowWorldLevel();
    }

    void HideInfoPanel()
    {
        if (bind_Info.sceneObject.activeSelf)
            MoveFigure(-MoreRoom);
        bind_Info.sceneObject.SetActive(false);
        HideWorldLevel();
        // Done before the check for the role, so the icon goes away even without one. The field is
        // cleared so that the next ShowTrainStateIcon doesn't get a despawned object.
        AssetManager.Despawn(trainGo);
        trainGo = null;
        if (ObjectManager.mRole is not { } role)
            return;
        foreach (var (name, show) in _infoHandlers)
            BindPropManager.UnBindProp(role, name, show);
        for (var i = 0; i < Currencies.Length; i++)
            role.moneyData.UnRegistMoneyCallback(Currencies[i].Type, _moneyHandlers[i]);
    }

    void OnExpChanged(IGameSceneObject? role)
    {
        var (exp, need) = (0L, 0L);
        role?.QueryPropInt64("PlayerExp", ref exp);
        role?.QueryPropInt64("PlayerUpgradeExp", ref need);
        // If no amount is needed, the experience counts as its own goal: 500 of 0 becomes 500 of
        // 500 and a full bar. If both are 0, the last line gives 0 instead of dividing by zero.
        if (need == 0)
            need = exp;
        txt_RoleExp.text = $"{UtilTools.ConvertNumber(exp)}/{UtilTools.ConvertNumber(need)}";
        slider_Exp.InitValue(need == 0 ? 0 : exp / (float)need);
    }

    void OnTitleChange(IGameSceneObject? role)
    {
        var title = ReadInt(role, "CurTitle");
        ShowFact(txt_Title, title == 0 ? "" : GetString(title, StringType.TitleName));
    }

    void OnGuildChange(IGameSceneObject? role)
    {
        var guild = "";
        role?.QueryPropWideStr("GuildName", ref guild);
        ShowFact(txt_RoleFact, guild);
    }

    void ShowFact(UIText fact, string text)
    {
        // An empty text puts the label into _lacking, and ShowPurse then hides its parent.
        // Removing it first lets a role that gains a guild or title show it again.
        fact.text = text.Length > 0 ? text : Local("304");
        _lacking.Remove(fact);
        if (text.Length == 0)
            _lacking.Add(fact);
        ShowPurse();
    }

    void OnJobChange(IGameSceneObject? role)
    {
        var job = ReadInt(role, "Job");
        txt_Occupation.text = job == 0 ? "" : GetString(job, StringType.JobName);
    }

    /// <summary>
    /// The field goes by reference, so the icon made here is the one that HideInfoPanel despawns.
    /// </summary>
    void OnTrainStateChange(IGameSceneObject? role) =>
        AssetManager.ShowTrainStateIcon(ref trainGo, img_TrainState.transform, ReadInt(role, "TrainStateLevel"));

    void CopyBtnOnclick()
    {
        const string copied = "856";
        // Copies the number as shown, which ShowInfoPanel wrote without its sign.
        PlatformUtils.CopyToClipboard(txt_RoleId.text);
        SystemText.ShowNoneSystemText(copied, 2);
    }
}
