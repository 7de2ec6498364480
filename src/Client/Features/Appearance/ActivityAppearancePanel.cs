/*
 * Lets the player raise the appearance level and choose which effect to wear, with a preview on
 * the figure. OnOpen picks a level, fills the list and listens to the role; from then on changes
 * of the role lead to Draw, and a click or a new unlock leads to Choose, which updates figure and
 * text. The choice is kept as a level, while the role wears an effect id, and EffectOf translates
 * between them. Buttons only send requests; the role's changed properties and records bring the
 * result back to the screen.
 */
namespace Vela.Client;

/// <summary>The role's appearance: its level, what that adds, and the effects that it has brought. The chosen one shows on the figure.</summary>
public sealed class ActivityAppearancePanel : PanelLogic
{
    const string RowPool = "Prefab_ActivityAprnc";
    const int Grown = 140022;

    static readonly string[] Properties = ["ActyApprncExp", "ActyApprncLevel", "ActyApprncName"];

    /// <summary>
    /// Filled in OnOpen and given back to the pool in OnLeave, so it holds rows only while the
    /// panel is open.
    /// </summary>
    readonly List<ActivityAppearanceItem> _rows = [];
    UISceneBox _stage = null!;
    PropertyCompareView _properties = null!;
    /// <summary>
    /// Null until the figure has arrived and again after leaving; ShowEffect takes null to mean
    /// that no effect is wanted.
    /// </summary>
    SceneObject? _model;
    (int Id, SceneObject? Shown) _effect;
    /// <summary>The level whose effect is chosen.</summary>
    int _chosen;

    /// <summary>
    /// A level without a row gives 0, which stands for no effect.
    /// </summary>
    static int EffectOf(int level) => ActvtyApprncMainData.GetTpl(level)?.UnlockConfig ?? 0;

    T Part<T>(string name) where T : class => Child<T>(name);

    public override void OnInit()
    {
        base.OnInit();
        _stage = Part<UISceneBox>("SceneBox");
        _properties = Part<SceneObject>("Props").Add<PropertyCompareView>();
        _properties.Init();
        BindButton(Part<Button>("BtnBagClose"), HideSelf);
        BindButton(Part<Button>("Btn_Unlock"), static () => MessageHandler.OnLogicAAOperate());
        BindButton(Part<Button>("Btn_LvUp"), Grow);
        BindButton(Part<Button>("Btn_State"), WearOrHide);
    }

    /// <summary>Begins with the effect that the role wears, or with the first one.</summary>
    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (Role is not { } role)
            return;
        var effects = ActvtyApprncMainData.GetAddEffectList();
        // Falls back from the worn effect to the first one, and to 0 when there are none; 0 keeps
        // Btn_State hidden.
        _chosen = (effects.FirstOrDefault(row => row.UnlockConfig == role.WornAppearance) ?? effects.FirstOrDefault())?.ID ?? 0;
        foreach (var level in effects)
            if (UIManager.LoadCommonUIs<ActivityAppearanceItem>(RowPool, Part<SceneObject>("MainItem")) is { } row)
            {
                row.transform.AttachTo(Part<UIRect>("ItemContent"));
                row.Open([level.ID, (Action)(() => Choose(level.ID))]);
                _rows.Add(row);
            }
        foreach (var property in Properties)
            Listeners.Add(role, property, OnChange);
        Listeners.Add(role.NewsOf("ActyApprncLevel"), static () => SystemText.ShowNoneSystemText(Grown, null));
        Listeners.Add(role.activityApprncRecordData, OnUnlock);
        // An effect needs the figure to sit on, so it is first shown from this callback. Draw
        // below needs no figure.
        RoleModel.Show(_stage, model =>
        {
            _model = model;
            ShowEffect();
        });
        Draw();
    }

    protected override void OnLeave()
    {
        foreach (var row in _rows)
            UIManager.RecycleCommonUI<ActivityAppearanceItem>(RowPool, row.Alive()?.sceneObject);
        _rows.Clear();
        // Clearing the model first makes ShowEffect want 0, so it only removes the old effect. An
        // effect still loading then no longer matches _effect and is destroyed on arrival.
        _model = null;
        ShowEffect();
        _stage.ClearModels(destroyRoot: true);
    }

    void OnChange(IGameSceneObject? role) => Draw();

    /// <summary>A new effect is worn at once.</summary>
    void OnUnlock(RecordMode mode, int effect, ActivityApprncRecordItem? row)
    {
        Draw();
        // Draw above serves every change of the records, but only an added effect that is in the
        // list is chosen and worn.
        if (mode != RecordMode.ADD || ActvtyApprncMainData.GetAddEffectList().FirstOrDefault(level => level.UnlockConfig == effect) is not { } level)
            return;
        Choose(level.ID);
        MessageHandler.OnLogicAAEquip(effect);
    }

    void Choose(int level)
    {
        _chosen = level;
        ShowEffect();
        Draw();
    }

    /// <summary>Has the figure show what is chosen, and nothing else.</summary>
    void ShowEffect()
    {
        var effects = Instance.Get<DEffectControl>()!;
        var (before, wanted) = (_effect, _model == null ? 0 : EffectOf(_chosen));
        // Set before the creation starts, because the callback compares against it. An id with a
        // null object means that the effect is still awaited.
        _effect = (wanted, null);
        effects.DestroyEffect(before.Id, before.Shown);
        if (wanted != 0)
            effects.CreateEffect(wanted, _model, default, hasWeight: true, effect =>
            {
                // Drops an effect that comes too late. If 7 is chosen and then 8 before 7 has
                // loaded, _effect is (8, null), so the object for 7 is destroyed. Choosing 7, 8
                // and 7 again asks for 7 twice; the first to arrive is kept, and the second finds
                // the place taken.
                if (_effect != (wanted, null) || _model == null)
                {
                    effects.DestroyEffect(wanted, effect);
                    return;
                }
                _effect = (wanted, effect);
                UtilTools.SetLayer(effect, GameLayer.Layer_UIModel);
            });
    }

    // All that is written

    void Draw()
    {
        if (Role is not { } role)
            return;
        var (level, exp) = (role.AppearanceLevel, role.AppearanceExp);
        Part<Text>("Tex_Title2").text = Local("31", level);
        Part<Text>("Tex_fightValue").text = UtilsProp.GetBattleAbility(ActvtyApprncMainData.GetPack(level), 1).ToString();
        _properties.ShowGrowth(ActvtyApprncMainData.GetPack(level), ActvtyApprncMainData.GetPack(level + 1));

        var (now, next) = (ActvtyApprncMainData.GetTpl(level), ActvtyApprncMainData.GetTpl(level + 1));
        Part<SceneObject>("Slider").SetActive(next is not null);
        Part<SceneObject>("Text_FullLevel").SetActive(next is null);
        Part<SceneObject>("Text_Source").SetActive(next is not null);
        // A level that needs no points would divide by zero, so bar and text are left alone then.
        // With 150 points of 120 the bar stops at 1 while the text still reads 150/120.
        if (now is { UpExp: > 0 and var needed })
        {
            Part<Slider>("Slider").value = Math.Min(exp / (float)needed, 1);
            Part<Text>("SliderText").text = $"{exp}/{needed}";
        }
        // Zero or less means that there are enough points: 120 needed and 90 owned leaves 30
        // missing.
        var missing = (now?.UpExp ?? 0) - exp;
        // When the next level has to be unlocked and the points suffice, Btn_Unlock takes the
        // place of both other buttons. It sends the same request as Btn_LvUp.
        var unlocks = next is { IsNeedUnlock: 1 } && missing <= 0;
        Part<SceneObject>("Btn_Unlock").SetActive(unlocks);
        Part<SceneObject>("Btn_LvUp").SetActive(!unlocks && level < GameConfigManager.GetIntVal("AAMaxLevel"));
        Part<SceneObject>("Btn_State").SetActive(!unlocks && _chosen != 0);
        Part<Text>("TextState").text = Local(WearsChosen ? "487" : "488");
        Part<Button>("Btn_LvUp").ShowReady(missing <= 0 ? null : Local("MoreToGo", missing));
        Part<Button>("Btn_State").ShowReady(role.activityApprncRecordData.ContainItem(_chosen) ? null : Local("NotYours"));
        foreach (var row in _rows)
            row.Refresh([_chosen]);
    }

    /// <summary>
    /// Zero is ruled out because EffectOf also gives 0 for a level without a row, and a role that
    /// wears nothing would then seem to wear it.
    /// </summary>
    bool WearsChosen => Role is { WornAppearance: not 0 and var worn } && worn == EffectOf(_chosen);

    void Grow()
    {
        const string tooLittle = "507";
        // Too few points are answered here with a message, without asking the server.
        if (Role is { } role && role.AppearanceExp < ActvtyApprncMainData.GetTpl(role.AppearanceLevel)?.UpExp)
            SystemText.ShowNoneSystemText(tooLittle, 2);
        else
            MessageHandler.OnLogicAAOperate();
    }

    void WearOrHide()
    {
        const string locked = "510";
        // Asked first, so that the same button takes off a worn effect and puts on another.
        if (WearsChosen)
            MessageHandler.OnLogicAAHide();
        else if (Role?.activityApprncRecordData.ContainItem(_chosen) == true)
            MessageHandler.OnLogicAAEquip(EffectOf(_chosen));
        else
            SystemText.ShowNoneSystemText(locked, 2);
    }
}

/// <summary>An effect in the list. Opened with the level that brings it and what a click does; refreshed with the chosen level.</summary>
public sealed class ActivityAppearanceItem : SubPanelLogic
{
    /// <summary>
    /// Set by OnOpen and needed by OnRefresh, so a row has to be opened before its first refresh.
    /// </summary>
    int _level;

    public override void OnOpen(Args? args)
    {
        if (args is not [int level, Action choose])
            return;
        _level = level;
        Write("TextName", GetString(level, StringType.AAName));
        BindButton(Child<Button>("Button"), choose, ButtonAniType.none);
    }

    /// <summary>
    /// Called by the panel's Draw for each row, so that the marks move when the choice or the worn
    /// effect changes.
    /// </summary>
    public override void OnRefresh(Args? args)
    {
        const string unlocked = "14", fromLevel = "SkillLv02";
        if (Role is not { } role)
            return;
        var isWorn = role.WornAppearance != 0 && role.WornAppearance == ActvtyApprncMainData.GetTpl(_level)?.UnlockConfig;
        Show("EquipFlag", isWorn);
        Show("Selected", args is [int chosen] && chosen == _level);
        // A worn effect counts as unlocked even without asking the records; otherwise the text
        // names the level that brings it.
        Write("TextState", isWorn || role.activityApprncRecordData.ContainItem(_level)
            ? Local(unlocked) : Local(fromLevel, _level));
    }
}
