/*
 * Shows the health of the locked target in one of three bars, for players, monsters and bosses.
 * The lock callback runs ShowTargetHP, which picks the bar, fills in face and name, and has
 * SetTargetHp bind the target's properties; from then on UpdateTargetHP follows them until the
 * target dies, changes or is let go. InitTargetHp must have made the bars before that. Great
 * targets and fights also fold the activities away through MakeRoom, which remembers whether to
 * unfold them.
 */
namespace Vela.Client;

public partial class PlayerMainPanel // the health of whom the role has locked
{
    const int Named = 2, Boss = 3;

    /// <summary>The bar of one kind of target.</summary>
    sealed class TargetBar(UICommonBind names, string nameLabel, string levelLabel)
    {
        readonly UIImage _icon = names.Get<UIImage>("HeadIcon")!;
        readonly UIText _name = names.Get<UIText>(nameLabel)!, _level = names.Get<UIText>(levelLabel)!;

        public UIBloodSlider Health { get; } = names.Get<UIBloodSlider>("Slider_HP")!;
        public UIImage Icon => _icon;

        public void Show(bool show)
        {
            if (names.sceneObject.activeSelf != show)
                names.sceneObject.SetActive(show);
        }

        public bool IsShown => names.sceneObject.activeSelf;

        public void Describe(string name, int level)
        {
            const string levelText = "11";
            (_name.text, _level.text) = (name, Local(levelText, level));
        }
    }

    TargetBar playerHP = null!, monsterHP = null!, bossHP = null!;
    /// <summary>
    /// The player bar's own look, kept because ColorBySide replaces it with the monsters' for a
    /// foe.
    /// </summary>
    UIBloodSlider.Bars[] _peaceful = [];
    /// <summary>Whose health is followed, and where it shows.</summary>
    CGameObject? targetHP;
    /// <summary>
    /// Stays set after the bars are hidden; whether anybody is followed is told by targetHP alone.
    /// </summary>
    TargetBar? _targetBar;
    /// <summary>All the health that its bar was made for.</summary>
    long _mostHealth;

    void InitTargetHp()
    {
        TargetBar Bar(string name, string nameLabel, string levelLabel) => new(uiLeftTop.Get<UICommonBind>(name)!, nameLabel, levelLabel);
        playerHP = Bar("PlayerHP", "PlayerName", "PlayerLv");
        (monsterHP, bossHP) = (Bar("MonsterHP", "MonsterName", "MonsterLv"), Bar("BossHP", "MonsterName", "MonsterLv"));
        // Taken only the first time: later the bar may be wearing the look for foes, which would
        // then pass for the peaceful one.
        if (_peaceful.Length == 0)
            _peaceful = playerHP.Health.healthBarArray;
        HideTargetHP();
        Instance.Get<LockTargetControl>()!.SetLockTargetCallback.AppendCalls(ShowTargetHP);
    }

    void UnInitTargetHp()
    {
        SetTargetHp(null);
        Instance.Get<LockTargetControl>()!.SetLockTargetCallback.RemoveCalls(ShowTargetHP);
    }

    void ShowTargetHP(Args? args)
    {
        // No target, one without a maximum of health, or one that BarOf has no bar for clears the
        // display.
        if (args is not [CGameObject { mMaxHP: > 0 } target, ..] || BarOf(target) is not { } bar)
        {
            HideTargetHP();
            return;
        }
        foreach (var other in (ReadOnlySpan<TargetBar>)[playerHP, monsterHP, bossHP])
            other.Show(other == bar);
        MakeRoom(IsGreat(target) && !IsMoreOpen);
        // The look is chosen before InitHealth sets up the bar with it.
        if (bar == playerHP)
            ColorBySide(target);
        InitHealth(bar, target);
        if (bar == bossHP)
            ShowTiredness(target);
        if (target is CNpcObject { mNpcInfo: { } info })
        {
            BindIcon(bar.Icon, info.sPicture);
            bar.Describe(GetString(info.ID, StringType.NpcName), LevelOf(target));
        }
        else
        {
            BindPhoto(bar.Icon, "", "", target.job, target.sex); // the face of his figure, which stands beside it
            bar.Describe(target.Name, target.mLevel);
        }
        // Must be set before SetTargetHp, whose binding asks for a first call of UpdateTargetHP,
        // and that one relies on the bar.
        _targetBar = bar;
        SetTargetHp(target);
    }

    void InitHealth(TargetBar bar, CGameObject target)
    {
        // Remembered so that UpdateTargetHP notices a changed maximum. World bosses are measured
        // in percent, others in points; only the boss bar is divided by the configured count,
        // which is raised to 1 if it is 0 or less.
        _mostHealth = target.mMaxHP;
        if (CNpcObject.bWorldBossNpc(target))
            bar.Health.InitByPercent(Percent(target), 1);
        else
            bar.Health.InitByCount(target.mMaxHP, bar == bossHP ? Math.Max(GameConfigManager.GetIntVal("HpMaxItem"), 1) : 1);
    }

    /// <summary>A foe's health looks like that of beasts.</summary>
    void ColorBySide(CGameObject player) =>
        playerHP.Health.healthBarArray = CampManager.IsFoe(Role, player) ? monsterHP.Health.healthBarArray : _peaceful;

    /// <summary>Somebody may have changed sides since the role locked him.</summary>
    internal void ShowSideOf(CGameObject player)
    {
        if (player != targetHP || _targetBar != playerHP)
            return;
        ColorBySide(player);
        // Sets the same total again, so that the bar takes on the new look although the health
        // hasn't changed.
        playerHP.Health.ReSetHp(playerHP.Health.totalHP);
    }

    /// <summary>
    /// Type 3 or the script WorldBossNpc leads to the boss bar, and type 2 to the monster bar like
    /// the rest. An NPC with the script PlayerNpc or without info has no bar.
    /// </summary>
    TargetBar? BarOf(CGameObject target) => target switch
    {
        CPlayerObject => playerHP,
        CNpcObject { mNpcInfo: { sScript: not "PlayerNpc" } info } => info.NpcType == Boss || info.sScript == "WorldBossNpc" ? bossHP : monsterHP,
        _ => null,
    };

    /// <summary>The world's boss grows from day to day, and the server counts from 0.</summary>
    static int LevelOf(CGameObject target) =>
        GameSceneManager.GetSceneMode() == SceneMode.WorldBoss && CNpcObject.bWorldBossNpc(target) && Role?.GetCurBossInfo() is { maxHp: > 0 } boss ? boss.level + 1 : target.mLevel;

    /// <summary>A world's boss has more health than a bar could tell.</summary>
    static float Percent(CGameObject target, long? health = null) => (health ?? target.mHp) * 100f / Math.Max(target.mMaxHP, 1);

    /// <summary>Some bosses tire whoever beats them.</summary>
    void ShowTiredness(CGameObject boss)
    {
        // The cast and the info hold because BarOf gives the boss bar only to an NPC that has
        // info.
        var cost = KillNpcFagData.GetTpl(((CNpcObject)boss).mNpcInfo!.ID);
        var names = uiLeftTop.Get<UICommonBind>("BossHP")!;
        names.Show("AbyssFagIns", cost is not null);
        names.Write("AbyssFag", cost?.ConsumeFag.ToString() ?? "");
    }

    void HideTargetHP()
    {
        SetTargetHp(null);
        foreach (var bar in (ReadOnlySpan<TargetBar>)[playerHP, monsterHP, bossHP])
            bar.Show(false);
        MakeRoom(false);
    }

    /// <summary>The activities were unfolded before a fight took their room.</summary>
    bool _unfoldsAgain;
    /// <summary>The role fights, or goes from one beast to the next by itself.</summary>
    bool _fights;

    /// <summary>
    /// Named monsters count as great although they use the ordinary bar.
    /// </summary>
    bool IsGreat(CGameObject? target) => target is CNpcObject npc && (BarOf(npc) == bossHP || npc.mNpcInfo?.NpcType == Named);

    /// <summary>Nobody goes to market in a fight: the activities come back with a moment's quiet. Who looks for one of them, or is led to it, is not disturbed.</summary>
    void FoldInFight()
    {
        // Automatic fighting only prolongs a fight: between two beasts the role is out of combat,
        // yet this stays true. Switched on before any fight, it gives false.
        var fights = Role is { IsInFight: true } || _fights && Role is { HangUp: true };
        // A start that is put off here leaves _fights false, so the next call tries again. The end
        // of a fight is never put off.
        if (fights == _fights || fights && (IsMoreOpen || UIManager.HasPanel<GuidePanel>()))
            return;
        // Set before the call, because MakeRoom unfolds the activities only while _fights is
        // false.
        _fights = fights;
        MakeRoom(fights || IsGreat(targetHP));
    }

    void MakeRoom(bool isGreat)
    {
        if (isGreat)
        {
            // Added to, not overwritten: locking a boss folds the list, and when the fight then
            // starts it is already closed, which would wipe out the memory that it was open.
            _unfoldsAgain |= activityTag.isOn;
            activityTag.SwitchToggleOff();
        }
        else if (_unfoldsAgain && !_fights)
        {
            _unfoldsAgain = false;
            activityTag.Set(true);
        }
    }

    void SetTargetHp(CGameObject? target)
    {
        // The former target is let go first, otherwise its changes would still be drawn on the bar
        // of the new one.
        if (targetHP is { } before && before != target)
        {
            BindPropManager.UnBindProp(before, "HP", UpdateTargetHP);
            BindPropManager.UnBindProp(before, "MaxHP", UpdateTargetHP);
            BindPropManager.UnBindProp(before, "Name", ShowTargetName);
        }
        targetHP = target;
        if (target is null)
            return;
        // Needs no first call of its own, since the one for HP below checks the maximum as well.
        BindPropManager.BindProp(target, "MaxHP", UpdateTargetHP);
        BindPropManager.BindProp(target, "HP", UpdateTargetHP, FirstCall: true);
        if (target is CPlayerObject)
            BindPropManager.BindProp(target, "Name", ShowTargetName);
    }

    void ShowTargetName(IGameSceneObject? target)
    {
        if (targetHP is { } player)
            playerHP.Describe(player.Name, player.mLevel);
    }

    void UpdateTargetHP(IGameSceneObject? target)
    {
        // Runs with each change of health, so this is where a target's death takes the bar away.
        if (targetHP is not { IsDead: false })
        {
            HideTargetHP();
            return;
        }
        // A maximum that goes from 1000 to 1500 makes the bar anew; otherwise the new health would
        // be measured against the old total.
        if (!_targetBar!.Health.IsReady || _mostHealth != targetHP.mMaxHP)
            InitHealth(_targetBar, targetHP);
        var health = targetHP.mHp;
        // Starts from the target's own field, which stands if no object is passed in; otherwise
        // the property may overwrite it.
        target?.QueryPropInt64("HP", ref health);
        if (CNpcObject.bWorldBossNpc(targetHP))
            _targetBar.Health.RefreshPercent(Percent(targetHP, health));
        else
            _targetBar.Health.RefreshValue(health);
    }
}
