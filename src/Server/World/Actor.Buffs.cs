namespace Vela.Server;

/// <summary>What a buff does; clients have its looks in their table BuffClient.</summary>
public sealed class BuffTpl : ITemplate<string>
{
    [TemplateReference(typeof(BuffClientData))] public string ID = "";
    public float Seconds;
    /// <summary>Health won each second or, below 0, lost, as a share of the most.</summary>
    public float Health;
    /// <summary>What it makes of these, 1 for the usual.</summary>
    public float Speed = 1, Attack = 1, Defend = 1;
    /// <summary>What blows against whoever has it are worth.</summary>
    public float Hurt = 1;
    /// <summary>Who is hit by this skill gets it.</summary>
    public string Skill = "";
    /// <summary>Who casts this skill gets it.</summary>
    public string Cast = "";
    /// <summary>Whoever has it looks like this avatar; 0 for himself.</summary>
    [TemplateReference(typeof(AvatarData))] public int Disguise;

    /// <summary>1 when only friends see whoever has it. A fight ends it.</summary>
    public int Sneaks;

    public string GetKey() => ID;
}

public sealed class BuffData : TemplateDict<string, BuffTpl>
{
    readonly Dictionary<string, string> _bySkill = [], _byCast = [];

    public string? FindOf(string skill) => _bySkill.GetValueOrDefault(skill);
    public string? FindOfCaster(string skill) => _byCast.GetValueOrDefault(skill);

    protected override void OnRowFinished(BuffTpl template)
    {
        if (template.Skill != "")
            _bySkill[template.Skill] = template.ID;
        if (template.Cast != "")
            _byCast[template.Cast] = template.ID;
    }
}

public abstract partial class Actor // buffs: what works on it for a while
{
    sealed class Buff(BuffTpl kind)
    {
        public readonly BuffTpl Kind = kind;
        public double Ends;
        /// <summary>Who has brought it upon somebody else.</summary>
        public Actor? By;
    }

    readonly List<Buff> _buffs = []; // the newest last
    double _nextPulse;
    float _usualSpeed;

    /// <summary>Without what buffs make of it.</summary>
    private protected float UsualSpeed
    {
        set
        {
            _usualSpeed = value;
            Object.Set("MoveSpeed", value * Product(static buff => buff.Speed));
        }
    }

    float Product(Func<BuffTpl, float> share) => _buffs.Aggregate(1f, (product, buff) => product * share(buff.Kind));

    public bool HasBuff(string id) => _buffs.Exists(buff => buff.Kind.ID == id);

    /// <summary>Begins a buff, or begins it again.</summary>
    public void AddBuff(string id, Actor? by = null)
    {
        var kind = World.Tables.Get<BuffData>().GetTemplate(id, allowNull: true) ?? throw new ArgumentException($"there is no buff {id}");
        if (IsDead)
            return;
        if (kind.Disguise != 0)
            EndBuffs(buff => buff.Kind.Disguise != 0 && buff.Kind != kind);
        var buff = _buffs.Find(buff => buff.Kind == kind) ?? new(kind);
        _buffs.Remove(buff);
        _buffs.Add(buff);
        (buff.Ends, buff.By) = (World.Time + kind.Seconds, by);
        ShowBuffs();
        OnBuffBegan(kind);
    }

    /// <summary>A buff from before it left the world goes on for what is left of its time.</summary>
    private protected void ResumeBuff(BuffTpl kind, double left)
    {
        _buffs.Add(new(kind) { Ends = World.Time + left });
        if (_usualSpeed > 0)
            ShowBuffs();
    }

    public void EndBuff(string id) => EndBuffs(buff => buff.Kind.ID == id);

    public bool IsSneaking => Object.Int("SneakState") == 1;

    /// <summary>Whoever strikes or is struck is seen again.</summary>
    void EndSneaking() => EndBuffs(static buff => buff.Kind.Sneaks == 1);

    void EndBuffs(Predicate<Buff> match)
    {
        foreach (var buff in _buffs.FindAll(match))
        {
            _buffs.Remove(buff);
            OnBuffEnded(buff.Kind);
            ShowBuffs();
        }
    }

    void ShowBuffs()
    {
        ShowBuffLooks();
        UsualSpeed = _usualSpeed;
    }

    /// <summary>What others see of them.</summary>
    private protected void ShowBuffLooks()
    {
        Object.Set("BuffDisplayID", _buffs.Count > 0 ? _buffs[^1].Kind.ID : "");
        Object.Set("TaskResource", _buffs.FindLast(static buff => buff.Kind.Disguise != 0)?.Kind.Disguise.ToString() ?? "");
        Object.Set("SneakState", _buffs.Exists(static buff => buff.Kind.Sneaks == 1) ? 1 : 0);
    }

    void PulseBuffs()
    {
        if (_buffs.Count == 0 || World.Time < _nextPulse)
            return;
        _nextPulse = World.Time + 1;
        var health = _buffs.Sum(buff => (long)(MostForBuffs * buff.Kind.Health));
        var lit = health < 0 ? _buffs.Find(static buff => buff.Kind.Health < 0)?.By : null;
        var after = Math.Clamp(HP + health, lit is not null && lit.Room == Room && MayDieOfBuffs ? 0 : 1, MaxHP);
        ShowHealth(after - HP, lit);
        if (after < HP && lit is not null)
            CountDamage(lit, HP - after);
        Object.Set("HP", after);
        if (after == 0)
        {
            Die(lit!.Winner);
            return;
        }
        EndBuffs(buff => buff.Ends <= World.Time);
    }

    /// <summary>A number says what came or went without a blow, to whom it belongs and to whoever has done it: others see no numbers in the sky.</summary>
    internal void ShowHealth(long change, Actor? by = null)
    {
        if (change == 0)
            return;
        var what = change > 0 ? CustomDisplayType.CUSTOM_ADD_HP : CustomDisplayType.CUSTOM_DEC_HP_WITH_EFFECT;
        foreach (var actor in new HashSet<Actor?> { Winner, by?.Winner })
            if (actor is Player { IsReady: true } player)
                player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_DISPLAY, (int)what, Id, (int)Math.Abs(change));
    }

    /// <summary>The health of which buffs take their share: one whom many fight doesn't burn down by himself.</summary>
    private protected virtual long MostForBuffs => MaxHP;

    /// <summary>Players keep the last bit of their health.</summary>
    private protected virtual bool MayDieOfBuffs => false;

    protected virtual void OnBuffBegan(BuffTpl buff) { }
    protected virtual void OnBuffEnded(BuffTpl buff) { }
}
