using Vela.Skill;

namespace Vela.Server;

public partial class Player // skills: learning, casting, hitting
{
    const int SkillsId = 7, MostSkills = 40;

    /// <summary>How far from the role a skill may hit, and how many hits one cast may have.</summary>
    const float HitReach = 14;
    const int MostHits = 40;
    const double LongestCast = 8;

    /// <param name="Began">When its client can have cast it, at the earliest, in seconds of <see cref="Clock.RealTime"/>.</param>
    /// <param name="Struck">How often it has struck each.</param>
    readonly record struct Cast(string Skill, long Number, double Time, double Began, Dictionary<Actor, int> Struck);

    /// <param name="CoolDown">Its kind.</param>
    /// <param name="Strikes">How often one cast can strike the same foe.</param>
    /// <param name="Speed">How fast it moves whoever casts it.</param>
    /// <param name="Seconds">So long its caster does nothing else.</param>
    /// <param name="SecondsToAttack">So long it doesn't strike without a skill.</param>
    readonly record struct Way(int CoolDown, int Strikes, float Speed, float Seconds, float SecondsToAttack)
    {
        /// <summary>Before the next cast.</summary>
        public float Pause(bool isAttack) => isAttack ? Math.Max(Seconds, SecondsToAttack) : Seconds;
    }

    static readonly Dictionary<string, Way> Ways = [];

    readonly List<Cast> _casts = [];
    int _hits; // of the last cast

    public Container Skills => GetContainer(SkillsId, MostSkills);

    /// <summary>Teaches the role what its job can do at its level, and those whom somebody plays the gestures that all have.</summary>
    [Entering]
    void LearnSkills()
    {
        const int everyJob = 0;
        LearnSkills(Object.Int("Job") % 10);
        if (HasClient)
            LearnSkills(everyJob);
    }

    void LearnSkills(int job)
    {
        foreach (var row in World.Tables.Get<SkillUpgradeConfigData>().GetTplsByCareerID(job) ?? [])
        {
            if (Level < row.LevelToUnlock || FindSkill(row.ID) is not null)
                continue;
            AddSkill(row.ID);
            SendCustom(CallbackDefine.SERVER_CUSTOMMSG_SKILL_UPGRADE, (int)CustomSkillSetupMsg.ESKILL_SETUP_SKILL_UNLOCKED, row.ID);
        }
    }

    void AddSkill(string id) => Skills.Add(Skills.FreeSlot, skill =>
    {
        skill.Set("Config", id);
        skill.Set("Level", 1);
        skill.Set("StorageNum", 3);
        skill.Set("PropAddHitCount", 0);
    });

    [Deed]
    void LearnSkills(Growth growth) => LearnSkills();

    GameViewObject? FindSkill(string id) => Skills.Items.FirstOrDefault(skill => skill.Text("Config") == id);

    /// <summary>Casts a skill towards a place; false when the role can't.</summary>
    public bool UseSkill(string id, Vector2 aim)
    {
        var tables = World.Tables;
        if (IsDead || Object.Int("CantUseSkill") == 1 || FindSkill(id) is null || tables.Get<SkillMainData>().GetTemplate(id) is not { } skill
            || RestOf(id) is var rest && !IsRested(rest)
            || FreeFor(skill) is var began && began > Clock.RealTime)
            return false;
        CoolDown(rest, (int)skill.CoolDownTime);
        Stand(except: this);
        _casts.RemoveAll(cast => World.Time - cast.Time > LongestCast);
        _casts.Add(new(id, BeginSkill(id, aim == Place ? Object.GetOrient() : Direction(Place, aim)), World.Time, began, []));
        _hits = 0;
        if (tables.Get<BuffData>().FindOfCaster(id) is { } buff)
            AddBuff(buff);
        return true;
    }

    /// <summary>The kind of cool-down that a skill has, which others may share.</summary>
    private protected static int RestOf(string skill) => WayOf(skill).CoolDown;

    /// <summary>While it may still move the role.</summary>
    float SpeedOfLastSkill => _casts is [.., var cast] && World.Time - cast.Time < 1 ? WayOf(cast.Skill).Speed : 0;

    /// <summary>When its last casts have let it begin this one.</summary>
    double FreeFor(SkillMainTpl skill)
    {
        var isAttack = skill.KeyCode == SkillMainTpl.AttackKey;
        return Steps.Earliest(_casts.Select(cast => cast.Began + WayOf(cast.Skill).Pause(isAttack)).DefaultIfEmpty().Max());
    }

    static Way WayOf(string skill)
    {
        if (Ways.TryGetValue(skill, out var way))
            return way;
        var data = AssetManager.Load("Configs/SkillData/" + skill, AssetManager.TYPERES.ETE_ACTION) as DSkillData;
        Ways[skill] = way = data == null ? new(CoolDown: -1, Strikes: 1, 0, 0, 0) : new(data.coolDownCategory, Math.Max(1, data.entityEvents.Sum(static part => part.MostHitsOnOne)),
            data.moveEvents.Select(static move => Math.Abs(move.moveSpeed)).DefaultIfEmpty().Max(), data.publicCoolDown, data.delTime);
        AssetManager.Unload(data);
        return way;
    }

    /// <summary>Hits others with a skill that was cast; false when that can't be.</summary>
    public bool Hit(string id, long number, Actor other, int hitIndex = 1, int hitType = 1)
    {
        // The first hits may be on their way before the client knows the cast's number.
        var cast = _casts.FindLast(cast => cast.Skill == id && (number < 0 || cast.Number == number));
        if (cast == default || ++_hits > MostHits || IsDead || !IsEnemy(other) || DistanceTo(other) > HitReach || cast.Struck.GetValueOrDefault(other) is var struck && struck >= WayOf(id).Strikes)
            return false;
        cast.Struck[other] = struck + 1;
        var level = World.Tables.Get<SkillUpgradeClientData>().GetTplByIDAndLv(id, FindSkill(id)?.Int("Level") ?? 1);
        Strike(other, id, cast.Number, level?.SkillDamageRate ?? 1, hitIndex, hitType);
        return true;
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_USE_SKILL)]
    void OnUseSkill(ValueList args)
    {
        const int everyJob = 0; // has gestures
        var id = args.GetString(0, "");
        if (UseSkill(id, new(args.GetFloat(4, 0), args.GetFloat(5, 0))) && World.Tables.Get<SkillUpgradeConfigData>().GetTemplate(id, allowNull: true)?.CareerID == everyJob)
        {
            Did(new Trying("gesture"));
            ScriptedPlayer.AnswerGesture(this, id);
        }
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_USE_SKILL_BY_CLIENT)]
    void OnHits(ValueList args)
    {
        const int first = 5;
        for (var i = 0; i < args.GetInt32(4, 0) && first + i < args.GetCount(); i++)
            if (Room!.Find(args.GetObject(first + i, default)) is { } other)
                Hit(args.GetString(0, ""), args.GetInt64(1, -1), other, args.GetInt32(2, 1), args.GetInt32(3, 1));
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_SKILL_UPGRADE)]
    void OnUpgradeSkill(ValueList args)
    {
        var id = args.GetString(1, "");
        if (FindSkill(id) is not { } skill || World.Tables.Get<SkillUpgradeConfigData>().GetTemplate(id, allowNull: true) is not { } row)
            return;
        var costs = World.Tables.Get<SkillLevelCostConfigData>();
        var isToTheTop = args.GetInt32(0, 0) == (int)CustomSkillSetupMsg.C2S_ESKILL_UPGRADE_MULTI;
        do
        {
            if (skill.Int("Level") >= row.MaxLevel || costs.GetTplByIndexAndLv(row.SeqNo, skill.Int("Level") + 1) is not { } cost
                || !AddMoney((MoneyRecordData.CapitalType)cost.CapitalType, -cost.CapitalAmount))
                return;
            skill.Add("Level", 1);
            Did(new Trying("skill"));
        }
        while (isToTheTop);
    }
}
