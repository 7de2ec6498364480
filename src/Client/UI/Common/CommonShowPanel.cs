/*
 * Show hands a CommonShowParams to Notices, and OnOpen keeps it in _params, from which the texts,
 * the model, the skill and property rows and the countdown are filled. The button and the end of
 * the countdown both go through OnClickBtn, which tells the caller and hides the panel. OnLeave
 * then stops the timer, releases the model and gives the currency bar back. It reads
 * _params.modelID again to choose the way of release, so that must still be the value ShowModel
 * loaded by.
 */
namespace Vela.Client;

/// <summary>Presents something great that the player has just obtained: its model, what it is, and what it gives.</summary>
public class CommonShowPanel : PanelLogic
{
    /// <summary>
    /// The panel keeps this object itself while it shows, so a caller shouldn't change or reuse it
    /// before the panel has left.
    /// </summary>
    public class CommonShowParams
    {
        /// <summary>0 shows the player's own figure, dressed in the parts below; otherwise the model at <see cref="resourcePath"/>.</summary>
        public int modelID;
        /// <summary>0 keeps what the player wears.</summary>
        public ushort clothID, hairID, weaponID, falunID;
        public string resourcePath = "";
        /// <summary>What that model does, as a clip that goes on; otherwise it stands.</summary>
        public string modelAction = "";
        /// <summary>Where it does so: a row of SceneBoxType.</summary>
        public string modelStage = AssemblerControl.LEVELSTAGE;
        public string strName = "", strDesc = "", strBtnName = "";
        /// <summary>Seconds until it closes by itself; 0 for never.</summary>
        public float time;
        /// <summary>Passive skills that come with it.</summary>
        public List<int>? skillIDs;
        /// <summary>Called when the player has seen it, or the time is over.</summary>
        public Action? clickAction;
        /// <summary>
        /// Amounts by property key. An entry below 1 gets no row: of 50 and 0, the 50 is listed.
        /// </summary>
        public Dictionary<string, int>? dicPorps;
        public int fightValue;
    }

    /// <summary>
    /// The timer's name. Starting, resting and destroying it must use the same one, or a count
    /// would outlive its panel.
    /// </summary>
    const string AutoClose = "CommonShowAutoClose";
    const int OpenSound = 22, ModelPlace = 6, RolePlace = 1;

    readonly MoneyTitleCover _moneyTitle = new();
    /// <summary>
    /// Never null: arguments of another shape give a default one, which has empty texts and shows
    /// the player's own figure.
    /// </summary>
    CommonShowParams _params = new();

    /// <summary>It goes by itself, and nobody has pressed anything.</summary>
    internal static bool IsTimeOver { get; private set; }

    public override Button? EnterButton => Child<Button>("Button");
    public override Button? EscapeButton => EnterButton;

    public static void Show(CommonShowParams showParams)
    {
        UIManager.HidePanel(nameof(CommonShowPanel)); // the newest counts
        Notices.Show<CommonShowPanel>(NoticeKind.Got, [showParams]);
    }

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Button"), OnClickBtn);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        SoundControl.PlayUIAudio(OpenSound);
        _params = showParams is [CommonShowParams given, ..] ? given : new();
        Write("TextBtn", _params.strBtnName);
        Write("Tex_Name", _params.strName);
        Write("Tex_DecValue", _params.strDesc);
        Write("Tex_FigthValue", _params.fightValue.ToString());
        Switch(_params.strDesc.Length > 0, "DecTitleView", "Tex_DecValue");
        Switch(_params.fightValue != 0, "CapacityView");
        StartCount();
        ShowModel();
        ShowSkills();
        ShowProperties();
        _moneyTitle.Hide();
    }

    /// <summary>
    /// Shows or hides parts of the layout together, so that a title doesn't stay behind without its
    /// content.
    /// </summary>
    void Switch(bool shown, params ReadOnlySpan<string> names)
    {
        foreach (var name in names)
            Show(name, shown);
    }

    /// <summary>What nobody sees doesn't end, and doesn't act either.</summary>
    protected override void OnStepAside()
    {
        // The count rests with the panel and goes on when it returns. The bar follows the same
        // change; Restore forgets that it hid the bar, so OnLeave may call it again without
        // effect.
        TimerManager.Rest(AutoClose, IsAside);
        if (IsAside)
            _moneyTitle.Restore();
        else
            _moneyTitle.Hide();
    }

    void StartCount()
    {
        // The flag is static and outlasts the panel, so it's cleared here, or a press in this
        // showing would pass for the end of the last one's time.
        IsTimeOver = false;
        Switch(_params.time > 0, "Tex_time");
        TimerManager.CountDown(AutoClose, _params.time, left =>
        {
            Write("Tex_time", $"({left})");
            if (left > 0)
                return;
            // Set before OnClickBtn, so that clickAction can already tell a timeout from a press.
            IsTimeOver = true;
            OnClickBtn();
        });
    }

    /// <summary>
    /// A model by path takes its stage and action from _params. The player's figure has a fixed
    /// stage and no action, and without a role nothing is loaded.
    /// </summary>
    void ShowModel()
    {
        var (stage, models) = (Child<UISceneBox>("MidView"), Instance.Get<AssemblerControl>()!);
        if (_params.modelID != 0)
            models.LoadUIModelByResPath(AssemblerControl.LoadModelEnum.Default, _params.modelStage, ModelPlace, stage, _params.resourcePath, Act, isChangeRot: true);
        else if (Role?.GetAssemblerInfo() is { } look)
        {
            // Part by part, 0 falls back on what is worn: clothID 0 over an own 12 stays 12, while
            // clothID 30 replaces it.
            static ushort Or(ushort part, ushort own) => part != 0 ? part : own;
            (look.hairId, look.clothId) = (Or(_params.hairID, look.hairId), Or(_params.clothID, look.clothId));
            (look.weaponId, look.falunId) = (Or(_params.weaponID, look.weaponId), Or(_params.falunID, look.falunId));
            models.LoadThirdRoleModel(AssemblerControl.LoadModelEnum.Default, AssemblerControl.LEVELSTAGE, RolePlace, stage, look, null, isChangeRot: true);
        }
    }

    void Act(SceneObject model, AssemblerControl.AssembleRoleForCustom? look) => AssemblerControl.LevelShowAction("", _params.modelAction, model);

    /// <summary>A copy of a template of the layout.</summary>
    UICommonBind AddCopy(string template, string container)
    {
        // The template stays as it is; the copy is switched on explicitly, so the template itself
        // may be inactive. It must carry a UICommonBind, through which the callers fill the row.
        var copy = EngineObject.Copy(Child(template));
        copy.transform.AttachTo(Child(container).transform);
        copy.SetActive(true);
        return copy.Get<UICommonBind>()!;
    }

    void ShowSkills()
    {
        // With a null list the comparison is false, so the views are hidden and the loop below
        // runs over an empty list.
        Switch(_params.skillIDs?.Count > 0, "SkillTitleView", "SkillView");
        foreach (var id in _params.skillIDs ?? [])
        {
            var icon = PassiveSkillRegData.GetTpl(id.ToString())?.sIcon;
            // An unknown skill costs its own row and a warning; the others still show.
            if (icon is null)
            {
                LogHelper.Warning($"[CommonShow] there is no passive skill {id}");
                continue;
            }
            var names = AddCopy("SkillItem", "SkillView");
            BindIcon(names.Get<UIImage>("Img_SkillIcon"), icon);
            // The description's key is the id with "001" appended as text, not added: skill 12
            // reads "12001".
            BindButton(names.Get<UIImage>("Img_SkillIcon")!.Get<Button>(), () => UIManager.CreatePanel<SkillTipsPanel>(true,
            [
                new SkillTipsPanel.SkillTipParams { icon = icon, name = GetString(id, StringType.PassiveSkillName), dec = GetString(id + "001", StringType.PassiveSkillDec) },
            ]));
        }
    }

    void ShowProperties()
    {
        Switch(_params.dicPorps?.Count > 0, "PropTitleView", "PropValueView");
        foreach (var (property, value) in _params.dicPorps ?? [])
        {
            if (value < 1)
                continue;
            var names = AddCopy("PropertyInfoItem", "PropValueView");
            names.Write("PropName", Local(property));
            names.Write("PorpValue", UtilsProp.GetPorpValueStr(property, value));
        }
    }

    public void OnClickBtn()
    {
        // The callback runs while the panel is still open and _params still holds; hiding comes
        // after.
        _params.clickAction?.Invoke();
        HideSelf();
    }

    protected override void OnLeave()
    {
        TimerManager.Destroy(AutoClose);
        // Must mirror ShowModel: a model loaded by path is destroyed, while the player's figure
        // goes back through the AssemblerControl that built it.
        Child<UISceneBox>("MidView").ClearModels(_params.modelID != 0 ? static model => EngineObject.Destroy(model) : Instance.Get<AssemblerControl>()!.UnloadModel, destroyRoot: true);
        _moneyTitle.Restore();
    }
}
