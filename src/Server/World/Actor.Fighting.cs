namespace Vela.Server;

public abstract partial class Actor
{
    const double FightSeconds = 6;
    const float MissChance = .05f, CritChance = .08f;

    double _fightEnds;

    /// <summary>Whom it has struck last.</summary>
    public Actor? Foe { get; private set; }

    /// <summary>Somebody has left the scene.</summary>
    internal void Lose(Actor other)
    {
        if (Foe == other)
            Foe = null;
    }

    const double StrokeLasts = .9;

    double _struck = double.NegativeInfinity, _struckItself = double.NegativeInfinity;

    /// <summary>It has struck just now, and nobody for it.</summary>
    private protected bool Strikes => World.Time - _struckItself < StrokeLasts;

    /// <summary>It walks, or has struck just now, or somebody for it.</summary>
    public bool Stirs => IsMoving || World.Time - _struck < StrokeLasts;

    /// <summary>Whose victory it is when it wins: its own, or its master's.</summary>
    internal virtual Actor Winner => this;

    public abstract int Attack { get; }
    public abstract int Defend { get; }

    /// <summary>Whether the other may be attacked.</summary>
    public abstract bool IsEnemy(Actor other);

    /// <summary>Shows everyone a skill, and gives the number by which its effects refer to it.</summary>
    public long BeginSkill(string skill, float direction)
    {
        var cast = World.NewCast();
        Room!.TellCustom(CallbackDefine.SERVER_CUSTOMMSG_SKILL, (int)ESkillStageType.SKILL_STAGE_TYPE_BEGIN,
            (int)ESkillStageTargetType.SKILL_STAGE_TARGET_TYPE_NONE, cast, skill, Id, direction);
        return cast;
    }

    /// <summary>Strikes once with a skill.</summary>
    /// <param name="rate">The skill's share of the attack.</param>
    /// <param name="hitType">How the other reacts; the client chose it.</param>
    public void Strike(Actor other, string skill, long cast, float rate, int hitIndex = 1, int hitType = 1)
    {
        if (other.IsDead || other.Room != Room || other is Player { WatchesFilm: true } || other is Player { IsListening: true } && Winner is not Player)
            return;
        Engage(other);
        var chance = World.Random.NextSingle();
        if (chance < MissChance + Rate(other, "Miss") - Rate(this, "Hit"))
        {
            TellEffect(other, cast, ESkillStageEffectType.eSkillStageEffectType_Miss, Id);
            other.OnStruck(this);
            return;
        }
        var isCrit = chance > 1 - CritChance - Rate(this, "Crit");
        Hurt(other, skill, cast, Damage(other, rate * (.9f + .2f * World.Random.NextSingle()), isCrit), isCrit, hitIndex, hitType);
    }

    void Engage(Actor other)
    {
        Foe = other;
        _struckItself = Winner._struck = World.Time;
        other.StayInFight();
        StayInFight();
    }

    /// <summary>Takes health, whatever the other's defence.</summary>
    void Hurt(Actor other, string skill, long cast, int damage, bool isCrit, int hitIndex, int hitType)
    {
        if (damage >= other.HP && other is Player loser && Winner is Player winner && winner.Duel is { IsFighting: true } duel && duel.OtherThan(winner) == loser)
        {
            other.Object.Set("HP", 1L); // friends stop there
            duel.End(loser);
            return;
        }
        TellEffect(other, cast, isCrit ? ESkillStageEffectType.eSkillStageEffectType_Crit : ESkillStageEffectType.eSkillStageEffectType_DecHP, damage, Id, hitIndex, hitType);
        other.CountDamage(this, Math.Min(damage, other.HP));
        other.Object.Set("HP", Math.Max(0, other.HP - damage));
        other.OnStruck(this);
        if (other.HP == 0)
            other.Die(Winner);
        else if (World.Tables.Get<BuffData>().FindOf(skill) is { } buff)
            other.AddBuff(buff, by: this);
    }

    /// <summary>For the ranking of those who fight it, where there is one.</summary>
    void CountDamage(Actor by, long damage)
    {
        if (by.Winner is Player { Profile: var who } && Room!.Run is { } run && run.Counts(this))
            run.Damage[who] = run.Damage.GetValueOrDefault(who) + damage;
    }

    /// <summary>Strikes for a share of the other's health, which nothing wards off.</summary>
    private protected void StrikeForShare(Actor other, string skill, long cast, float share)
    {
        Engage(other);
        Hurt(other, skill, cast, Math.Max(1, (int)(other.MaxHP * share)), isCrit: false, hitIndex: 1, hitType: 1);
    }

    /// <summary>A property that counts in parts of ten thousand, as a share.</summary>
    static float Rate(Actor actor, string name) => actor.Object.Int(name) / 10_000f;

    float Balance(Actor other, string mine, string theirs) => Rate(this, mine) - Rate(other, theirs);

    int Damage(Actor other, float rate, bool isCrit)
    {
        var attack = Attack * Zeal * Product(static buff => buff.Attack) * rate * (1 + Rate(this, "AttackPower"));
        if (isCrit)
            attack *= Math.Max(1, 2 + Balance(other, "AddCritHurt", "DecCritHurt"));
        var defence = other.Defend * other.Product(static buff => buff.Defend) * Math.Clamp(1 - Balance(other, "IgnoreDefense", "IgnoreDefenseRes"), 0, 1);
        var more = Object.Int("FinalAttack") + Object.Int("AddHurt") - other.Object.Int("FinalDefend") - other.Object.Int("DecHurt");
        return Math.Max(1, (int)((attack - defence + more) * Mercy(other) * other.Product(static buff => buff.Hurt) * Math.Max(.1f, 1 + Balance(other, "AddHurtRate", "DecHurtRate") + Balance(other, "FinalAdd", "FinalDec"))));
    }

    /// <summary>Between players a fight lasts long enough to answer a blow.</summary>
    float Mercy(Actor other) => other is Player player && Winner is Player winner && winner.IsInFairFightWith(player) ? .4f : 1;

    void TellEffect(Actor other, long cast, ESkillStageEffectType effect, params Args rest) =>
        Room!.TellCustom(CallbackDefine.SERVER_CUSTOMMSG_SKILL,
            [(int)ESkillStageType.SKILL_STAGE_TYPE_EFFECT, (int)ESkillEventType.SKILL_HIT_DAMAGE << 24 | (int)effect << 16, cast, other.Id, .. rest]);

    public void Die(Actor killer)
    {
        if (IsDead)
            return;
        Stand();
        Object.Set("HP", 0L);
        Object.Set("Dead", 1);
        Object.Set("FightState", 0);
        EndBuffs(static _ => true);
        OnDied(killer);
    }

    void StayInFight()
    {
        _fightEnds = World.Time + FightSeconds;
        Object.Set("FightState", 1);
        EndSneaking();
        OnFighting();
    }

    void EndFight()
    {
        if (World.Time >= _fightEnds)
            Object.Set("FightState", 0);
    }

    protected virtual void OnFighting() { }
    protected virtual void OnStruck(Actor by) { }
    protected abstract void OnDied(Actor killer);
}
