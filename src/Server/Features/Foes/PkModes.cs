using static Vela.Client.CampManager;

namespace Vela.Server;

public partial class Player // whom it may attack, and what becomes of those who attack the wrong ones
{
    private protected const string Mode = "PKModel", Crimes = "CriminalValue", CrimeState = "CrimeState";
    private protected const int Grey = 1, Red = 2;

    bool IsCriminal => Object.Int(CrimeState) != 0;

    /// <summary>Clients judge in the same way: see <see cref="CampManager.GetNationRelaByScene"/>.</summary>
    public override bool IsEnemy(Actor other) => other switch
    {
        Npc npc => npc.CanFight && !npc.HasToBeCaught && (!npc.IsFlag || MayStrikeFlag(npc)),
        Player player => player != this && !player.IsArriving && (FightsDuelWith(player) || IsEnemyHere(player)),
        _ => false,
    };

    bool IsEnemyHere(Player other)
    {
        var isFriend = Team is not null && Team == other.Team;
        var isOtherCamp = Object.Int("Camp") != other.Object.Int("Camp");
        return (SceneAttackType)(Room?.Scene.Int("AttackType") ?? (int)SceneAttackType.SCENE_ATTACK_PEACE) switch
        {
            SceneAttackType.SCENE_ATTACK_PUBLIC_SCENE => !isFriend && (isOtherCamp || IsEnemyByMode(other)),
            SceneAttackType.SCENE_ATTACK_CAMP => isOtherCamp,
            SceneAttackType.SCENE_ATTACK_GUILD => !IsOfSameGuild(other),
            SceneAttackType.SCENE_ATTACK_ALL => !isFriend,
            _ => false,
        };
    }

    bool IsEnemyByMode(Player other) => (PkT)Object.Int(Mode) switch
    {
        PkT.PT_GUILD => !IsOfSameGuild(other),
        PkT.PT_KILL_ALL => other.Level >= Constant("PKModeLevel"),
        PkT.PT_ATT_CRIME => other.IsCriminal,
        _ => false,
    };

    bool IsOfSameGuild(Player other) => Object.Text("GuildName") is { Length: > 0 } guild && guild == other.Object.Text("GuildName");

    [Request(CustomHeader.CLIENT_CUSTOMMSG_PK_MODEL, MessageDefine.PKC2SMsg.PK_C2S_CHANGE_PK_MODEL)]
    void OnChangeMode(ValueList args)
    {
        if (SetMode(args.GetInt32(1, -1)) is { } notice)
            Notify(notice, Constant("PKModeLevel"));
    }

    /// <summary>Changes the way it treats others; otherwise the notice that says why not.</summary>
    int? SetMode(int mode)
    {
        const int notHere = 612013, levelTooLow = 612014;
        var (usual, isFree) = (Room!.Kind.PKMode, Room.Kind.AttackType == 1);
        if (mode is < 0 or >= (int)PkT.PT_MAX_NUM || !isFree && mode != usual)
            return notHere;
        if (mode != usual && Level < Constant("PKModeLevel"))
            return levelTooLow;
        Object.Set(Mode, mode);
        Did(new Trying("mode"));
        return null;
    }

    const double SecondsOfGuilt = 30;

    double _guiltyUntil;

    /// <summary>It harms nobody but criminals, and is none.</summary>
    bool IsPeaceful => !IsCriminal && (PkT)Object.Int(Mode) is (PkT.PT_PEACE or PkT.PT_ATT_CRIME);

    /// <summary>Whoever strikes the peaceful looks guilty for a while: they may strike back.</summary>
    void AnswerForBlow(Player struck)
    {
        const int mayStrikeBack = 612017;
        if (!struck.IsPeaceful || Outing is { IsContest: true } || FightsDuelWith(struck))
            return;
        var isKnown = World.Time < _guiltyUntil;
        _guiltyUntil = World.Time + SecondsOfGuilt;
        if (IsCriminal || isKnown)
            return;
        LookGuilty(true);
        Notify(mayStrikeBack, (int)SecondsOfGuilt);
        World.After(SecondsOfGuilt, LoseGuilt);
    }

    void LoseGuilt()
    {
        if (World.Time < _guiltyUntil)
            World.After(_guiltyUntil - World.Time, LoseGuilt);
        else if (Abduction is null)
            LookGuilty(false);
    }

    /// <summary>What a role looks like is by its crimes again, whatever it did where it was before.</summary>
    [Entering]
    void LeaveGuiltBehind()
    {
        _guiltyUntil = 0;
        LookGuilty(false);
    }

    /// <summary>To strike down the peaceful is a crime.</summary>
    [Deed]
    void Judge(Victory victory)
    {
        const int remembered = 612012, worth = 10;
        if (victory.Loser is not Player { IsPeaceful: true })
            return;
        SetCrimes(Object.Int(Crimes) + worth);
        Notify(remembered);
        JudgeCrimes();
    }

    [NewDay]
    void Forgive()
    {
        if (HasClient && !IsHeld) // the others are what they are
            SetCrimes(0);
    }
}
