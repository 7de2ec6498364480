/*
 * Shows the list of artifacts and, for the chosen one, its progress, properties, skills and model.
 * OnOpen notes which are unlocked, subscribes to the role and fills the list; a choice comes in
 * through OnSelectItem, which redraws everything. Record changes reach OnRecordChanged, which
 * refreshes the list entry and, for the chosen artifact, has ShowGrowth redraw the details. The
 * drawing methods read Chosen, Row and IsUnlocked, which are worked out from curSelectItem at each
 * call, so that field must be set before they run. OnLeave stops feeding and counting and drops
 * the choice.
 */
using Vela.RedPoint;

namespace Vela.Client;

/// <summary>Where artifacts are fed: until they open, and then from level to level. A piece at a time, or without a pause until the player stops it.</summary>
public sealed partial class ArtifactPanel : PanelLogic
{
    const string Badge = "PlayerMainPanel_235_RedPoint";
    const string Fine = "573";
    const float CountSeconds = .2f;

    /// <summary>
    /// The list entries by artifact ID. They are built once and kept when the panel closes, so
    /// later openings only refresh them.
    /// </summary>
    readonly Dictionary<int, ArtifactItem> dicItems = [];
    /// <summary>Those that have opened: others are new. Their rows may come again.</summary>
    HashSet<int> _known = [];
    ArtifactItem? curSelectItem;
    /// <summary>What opens a locked one.</summary>
    long unLockProgress;
    /// <summary>The last percentage that was shown.</summary>
    float curExp;
    LevelBar _bar = null!;
    Tween? _tweener;
    PropertyCompareView _properties = null!;

    static GodWeaponRPNode? BadgeNode => Instance.Get<RedPointControl>()?.GetRPNode(Badge) as GodWeaponRPNode;

    GodWeaponConfigTpl? Chosen => curSelectItem.Alive() is { } item ? GodWeaponConfigData.GetTpl(item.ID) : null;
    GodWeaponRecordItem? Row => Chosen is { } weapon ? Role?.godWeaponRecordData.GetItem(weapon.ID) : null;
    /// <summary>
    /// False when nothing is chosen or the role has no row for it. When true, Row cannot be null,
    /// and the uses of Row! rely on that.
    /// </summary>
    bool IsUnlocked => Row is { IsUnlocked: true };

    public override void OnInit()
    {
        base.OnInit();
        // At least 1, because ShowLock's percentage is divided by it.
        unLockProgress = Math.Max(GameConfigManager.GetIntVal("GodWeaponUnLock"), 1);
        _properties = UIManager.ViewOn<PropertyCompareView>(Child("Props"));
        _bar = new(Child<UISlider>("Slider"), Child<Text>("Txt_slider"));
        InitFeeding();
        BindButton(Child<Button>("Btn_close"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (Role is not { } role)
            return;
        // Filled before the record listener is added: OnRecordChanged announces an unlocked
        // artifact only if its ID is not in here yet, so those opened earlier stay quiet.
        _known = [.. role.godWeaponRecordData.GetData().Where(static row => row.Value.IsUnlocked).Select(static row => row.Key)];
        Listeners.Add(role.BagChanges, () => DrawSoon(ShowFood));
        Listeners.Add(role.godWeaponRecordData, OnRecordChanged);
        role.GodWeaponForgeStateCallback += OnForgeStateChange;
        // Each opening subscribes again; without this, the handler would run twice per change
        // after the second opening.
        Listeners.AtEnd(() => role.GodWeaponForgeStateCallback -= OnForgeStateChange);
        RefreshAllItems();
    }

    protected override void OnLeave()
    {
        StopFeeding();
        ClearNormalItems();
        curSelectItem.Alive()?.SetSelect(false);
        // OnSelectItem ignores the entry that is already chosen. If the choice were kept, choosing
        // the same artifact at the next opening would draw nothing.
        curSelectItem = null;
        _tweener?.Kill();
        Child<UISceneBox>("SceneBox").ClearModels(static model => EngineObject.Destroy(model), destroyRoot: true);
    }

    // The list

    /// <summary>The first one is chosen each time that the panel opens.</summary>
    void RefreshAllItems()
    {
        if (dicItems.Count > 0)
            foreach (var (id, item) in dicItems)
                item.OnRefresh([id == dicItems.First().Key]);
        else
            foreach (var weapon in TemplateManager.GetTemplateData<GodWeaponConfigData>()?.GetAll() ?? [])
            {
                var entry = EngineObject.Copy(Child("Img_banner"));
                entry.transform.AttachTo(Child("Content").transform);
                entry.SetActive(true);
                var item = entry.Add<ArtifactItem>();
                item.artifactPanel = this;
                item.Init();
                // Open runs before the entry goes into dicItems, so Count == 0 holds for the first
                // artifact alone.
                item.Open([weapon.ID, dicItems.Count == 0]);
                dicItems[weapon.ID] = item;
            }
        RefreshRedPointState();
    }

    /// <summary>The badge of the button that feeds the chosen one, and those of the others in the list.</summary>
    public void RefreshRedPointState()
    {
        // Without a node no badge is shown. GodWeaponRPNode also calls this method after each
        // evaluation while the panel is showing.
        var node = BadgeNode;
        foreach (var (id, item) in dicItems)
            item.SetRedPoint(item != curSelectItem && node?.Check(id) == true);
        Show("normalRP", Chosen is { } weapon && node?.Check(weapon.ID) == true);
    }

    public void OnSelectItem(ArtifactItem item)
    {
        if (item == curSelectItem)
            return;
        // Feeding stops while curSelectItem is still the old artifact; the new one is set before
        // the redraws below, which all start from it.
        StopFeeding();
        curSelectItem.Alive()?.SetSelect(false);
        curSelectItem = item;
        item.SetSelect(true);
        curItemID = 0;
        RefreshExpPart(isOther: true);
        RefrshPropsPart();
        RefreshUpgradePart(isListNew: true);
        RefreshSkillItems();
        RefreshModel();
    }

    // What changes meanwhile

    void OnRecordChanged(RecordMode mode, int id, GodWeaponRecordItem? row)
    {
        if (row is null) // all are gone
        {
            foreach (var each in dicItems.Values)
                each.OnRefresh([]);
            DrawSoon(ShowGrowth);
        }
        if (!dicItems.TryGetValue(id, out var item))
            return;
        item.OnRefresh([]);
        if (item == curSelectItem)
            DrawSoon(ShowGrowth);
        // Add returns false for an ID already in the set, so the show comes with the change that
        // unlocks the artifact and not with its later levels.
        if (row is { IsUnlocked: true } && _known.Add(id))
            OpenCommonShow(id);
    }

    void ShowGrowth()
    {
        RefreshExpPart(isOther: false);
        RefrshPropsPart();
        RefreshSkillItems();
        RefreshUpgradePart(isListNew: _listsUnlocked != IsUnlocked); // from now on it eats other things
        RefreshRedPointState();
    }

    // What it shows

    void RefreshExpPart(bool isOther)
    {
        if (Chosen is not { } weapon)
            return;
        // An artifact without levels has a MaxLevel of 0 and so counts as grown as soon as it is
        // unlocked.
        var isGrown = IsUnlocked && Row!.Level >= weapon.MaxLevel;
        Show("Tex_Notice", IsUnlocked && !isGrown);
        Show("Txt_lock", !IsUnlocked);
        Show("Txt_grown", isGrown);
        // Killed first, or a count still running would go on writing its old percentage over what
        // is drawn next.
        _tweener?.Kill();
        if (isOther || !IsUnlocked)
            _bar.BeginAnew();
        // With an unLockProgress of 200, an Exp of 50 shows 25%. The cast to float comes before
        // the division; in whole numbers it would give 0.
        if (!IsUnlocked)
            ShowLock((float)(Row?.Exp ?? 0) / unLockProgress * 100);
        else if (!isGrown && GodWeaponConfigData.GetWeapon(weapon.ID, Row!.Level) is { } step)
            _bar.Show(Row.Level, Row.Exp, step.needExp);
    }

    /// <summary>It counts up, never down.</summary>
    void ShowLock(float percent)
    {
        void Show(float value)
        {
            Write("Txt_progress", $"{value:0}%");
            Child<UISlider>("WakeBar").InitValue(Math.Clamp(value / 100, 0, 1));
        }
        if (percent > curExp)
            _tweener = Tween.Value(curExp, percent, CountSeconds, Show).Ease(Ease.Linear).For(this);
        else
            Show(percent);
        // Holds the target, not the value that the count has reached. If a count from 20 to 30 is
        // cut short by a new 40, the next one starts at 30.
        curExp = percent;
    }

    void RefrshPropsPart()
    {
        if (curSelectItem.Alive() is not { } item)
            return;
        if (Chosen is not { } weapon)
        {
            LogHelper.ErrorFormat("GodWeaponConfigData not ID : {0}", item.ID);
            return;
        }
        // A locked artifact is shown with the properties of level 1, and so is an unlocked one
        // whose level is still 0.
        var level = IsUnlocked ? Math.Max(Row!.Level, 1) : 1;
        if (Pack(weapon, level) is not { } pack)
        {
            LogHelper.ErrorFormat("GodWeaponPackData not ID : {0}", weapon.PackageId + level);
            return;
        }
        Show("NotYet", !IsUnlocked);
        Write("Tex_fightValue", UtilsProp.GetBattleAbility(pack, 1).ToString());
        // Compared with the next level if there is one. A locked artifact, or one at its last
        // level, is compared with itself, so both sides are equal.
        _properties.ShowGrowth(pack, IsUnlocked && GodWeaponConfigData.GetWeapon(weapon.ID, level + 1) is not null ? Pack(weapon, level + 1) : pack);
    }

    /// <summary>
    /// A PackageId of 5000 and level 3 give row 5003; null when the table has no such row.
    /// </summary>
    static BasePropTpl? Pack(GodWeaponConfigTpl weapon, int level) => TemplateManager.GetTemplateData<GodWeaponPackData>()?.GetTemplate(weapon.PackageId + level, allowNull: true);

    void RefreshSkillItems()
    {
        if (Chosen is not { } weapon)
            return;
        var skills = weapon.SkillIds;
        var places = Child("SkillParent").transform;
        // The places are fixed children of SkillParent. With 5 places and 3 skills the last two
        // are hidden; skills beyond the last place are not shown.
        for (var i = 0; i < places.childCount; i++)
        {
            places.GetChild(i).sceneObject.SetActive(i < skills.Length);
            if (i < skills.Length)
                RefreshSkillItem(places.GetChild(i).sceneObject, skills[i], IsUnlocked && Row!.HasSkill(skills[i]), GodWeaponConfigData.GetSkillUnLockLevel(weapon.ID, skills[i]));
        }
    }

    void RefreshSkillItem(SceneObject place, int skill, bool isThere, int level)
    {
        if (PassiveSkillRegData.GetTpl(skill.ToString()) is not { } row)
        {
            LogHelper.ErrorFormat("{0} in PassiveSkillRegData is null", skill);
            return;
        }
        var names = place.Get<UICommonBind>()!;
        BindIcon(names.Get<UIImage>("Img_icon"), row.sIcon);
        names.Write("Txt_name", GetString(skill, StringType.PassiveSkillName));
        names.Show("Img_locak", !isThere);
        names.Write("Txt_skillLevel", isThere ? "" : Local("DailyOpenLevel", level));
        // The description's key is the skill number with 001 behind it: skill 12 has its text
        // under 12001.
        BindButton(names.Get<UIImage>("Img_icon")!.Get<Button>(), () => UIManager.CreatePanel<SkillTipsPanel>(true,
        [
            new SkillTipsPanel.SkillTipParams { icon = row.sIcon, name = GetString(skill, StringType.PassiveSkillName), dec = GetString($"{skill}001", StringType.PassiveSkillDec) },
        ]));
    }

    void RefreshModel()
    {
        if (Chosen is { } weapon && AvatarData.GetTpl(weapon.Model) is { } look)
            Instance.Get<AssemblerControl>()!.LoadUIModelByResPath(AssemblerControl.LoadModelEnum.Default, AssemblerControl.LEVELSTAGE, 1, Child<UISceneBox>("SceneBox"),
                UtilTools.GetResourceAssetPath(look.Bone), null, isChangeRot: true);
    }

    /// <summary>It has opened.</summary>
    static void OpenCommonShow(int id)
    {
        if (GodWeaponConfigData.GetTpl(id) is not { } weapon || AvatarData.GetTpl(weapon.Model) is not { } look)
            return;
        var pack = Pack(weapon, 1);
        CommonShowPanel.Show(new()
        {
            modelID = look.Bone,
            resourcePath = UtilTools.GetResourceAssetPath(look.Bone),
            strName = GetString(id, StringType.GodWeaponName),
            strDesc = GetString(id, StringType.GodWeaponDes),
            strBtnName = Local(Fine),
            time = 10,
            skillIDs = [.. weapon.SkillIds],
            fightValue = UtilsProp.GetBattleAbility(pack, 1),
            dicPorps = pack?.GetPropsListWithoutZero(),
        });
    }
}
