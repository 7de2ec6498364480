namespace Vela.Client;

/// <summary>A kind of monster, villager, thing to use or trap. Script and type together say what it does.</summary>
public sealed class NpcTpl : ITemplate<int>
{
    public int ID;
    [TemplateStrPool] public string sScript = "";
    /// <summary>1 monster, 2 elite, 3 and 8 bosses; from 200 on, those that only have a function.</summary>
    public int NpcType;
    public int Camp;
    [TemplateStrPool] public string sSkillStr = "";
    public int BornEffect, BornSound;
    [TemplateReference(typeof(AvatarData))] public short AvatarId;
    public int Level, FightAttackFreq, AITemplate;
    /// <summary>1: it attacks whoever comes near.</summary>
    public byte Initiative;
    public int ChaseRange, PatrolRange;
    /// <summary>How near is near; also the radius of a safe area.</summary>
    public int SpringRange;
    public int RunSpeed, Springer, FightMoveRate, FightMoveDis, CollideRadius, Radius, BornTime, BornState, BossbgSound, DieEffect;
    public byte Weapon, ActivatedRide;
    public int Appear;
    /// <summary>Who comes in the middle of its fight, and must be seen at once: that model is loaded with its own.</summary>
    [TemplateReference(typeof(FuncNpcData))] public int Calls;
    public byte ImmediatelyCreate;
    public int NotDecrease;
    public byte AttackDontRotation;
    [TemplateStrPool] public string sPicture = "";
    /// <summary>The button that comes up near it: its name, maybe behind a scene's id and a comma.</summary>
    [TemplateStrPool] public string sButtonName = "";
    [TemplateStrPool] public string sPhoto = "";
    /// <summary>The main tasks during which it is seen, without the last one; 0 for no limit.</summary>
    public int TaskIDMin, TaskIDMax;
    /// <summary>Other than 0: it can be talked to, and the button says the text of this number. Up to 3 it does something, too.</summary>
    public int InteractType;
    /// <summary>Where the button leads otherwise; 0 for nowhere.</summary>
    [TemplateReference(typeof(FuncRecData))] public int Way;
    public int NpcDialog;
    [TemplateReference(typeof(NpcAttributePackData))] public int NpcBasePackage;

    public int GetKey() => ID;

    /// <summary>Whether it is there at this point of the main story: before its first task, or else between the two. 0 for no task.</summary>
    public bool IsThereDuring(int mainTask) => mainTask == 0 || TaskIDMin == 0 || (TaskIDMax == 0 ? mainTask < TaskIDMin : mainTask >= TaskIDMin && mainTask < TaskIDMax);
}

public sealed class NpcData : TemplateDict<int, NpcTpl>
{
    public static NpcTpl? GetTpl(int id) => TemplateManager.GetTemplateData<NpcData>()?.GetTemplate(id, allowNull: true);
}

/// <summary>Those that don't fight.</summary>
public sealed class FuncNpcData : TemplateDict<int, NpcTpl>
{
    public static NpcTpl? GetTpl(int id) => TemplateManager.GetTemplateData<FuncNpcData>()?.GetTemplate(id, allowNull: true);
}

public sealed class TrapNpcData : TemplateDict<int, NpcTpl>;

/// <summary>How strong a kind of monster is.</summary>
public sealed class NpcAttributePackTpl : ITemplate<int>
{
    public int ID;
    public long MaxHP;
    public int Attack, Defend, Hit, Miss;

    public int GetKey() => ID;
}

public sealed class NpcAttributePackData : TemplateDict<int, NpcAttributePackTpl>
{
    public static NpcAttributePackTpl? GetTpl(int id) => TemplateManager.GetTemplateData<NpcAttributePackData>()?.GetTemplate(id, allowNull: true);
}
