namespace Vela.Server;

/// <summary>
/// Somebody leads somebody of the other camp to Latch's door, on foot and politely, and both are paid there. Whoever strikes down the one who leads frees
/// the other: now and then somebody of the hostage's camp tries. Nobody is led off who is played by somebody else.
/// </summary>
sealed class Abduction
{
    internal const string Level = "HostageLevel";
    const int Led = 1, Leads = -1;
    const double SecondsBetweenLooks = .4, SecondsOfWalk = 240;
    const float Beside = 2.5f, FarBehind = 9, Lost = 40, AtDoor = 6;
    const int Copper = 900, Honour = 10, SecondsBetweenHurries = 40;

    static readonly Vector2 Door = new(53.6f, -12.2f);

    readonly Player _leader, _hostage;
    readonly double _ends;
    double _nextHurry;
    ScriptedPlayer? _rescuer;

    internal Abduction(Player leader, Player hostage)
    {
        (_leader, _hostage, _ends) = (leader, hostage, leader.World.Time + SecondsOfWalk);
        foreach (var one in Both)
        {
            one.Abduction = this;
            one.Dismount();
            one.Object.Set("CantRide", 1);
            one.Object.Set(Level, one == leader ? Leads : Led);
        }
        leader.LookGuilty(true);
        leader.Notify(HostageNotice.Leads, new WideStr(hostage.Name));
        hostage.Notify(HostageNotice.IsLed, new WideStr(leader.Name));
        leader.World.After(SecondsBetweenLooks, Look);
    }

    Player[] Both => [_leader, _hostage];

    void Look()
    {
        if (_leader.Abduction != this)
            return;
        if (_leader.Room is null || _leader.Room != _hostage.Room)
        {
            Break();
            return;
        }
        if (_leader.IsDead || _hostage.IsDead || _leader.World.Time > _ends)
        {
            End(HostageNotice.IsFree);
            return;
        }
        if (_leader.DistanceTo(Door) < AtDoor && _hostage.DistanceTo(_leader) < FarBehind)
        {
            foreach (var one in Both)
            {
                one.AddMoney(MoneyRecordData.CapitalType.CAPITAL_COPPER, Copper);
                Camps.AddHonour(one, Honour);
            }
            End(HostageNotice.Paid);
            return;
        }
        var apart = _hostage.DistanceTo(_leader);
        if (!_leader.HasClient)
        {
            if (apart > FarBehind)
                _leader.Stand();
            else
                _leader.Approach(Door);
        }
        else if (apart > Lost)
            _hostage.Put(_leader.Room.Beside(_leader, Beside));
        else if (apart > Beside)
            _hostage.Approach(_leader.Place + Vector2.Normalize(_hostage.Place - _leader.Place) * (Beside * .8f));
        _leader.World.After(SecondsBetweenLooks, Look);
    }

    /// <summary>Somebody of the hostage's camp won't have it.</summary>
    internal void CallRescuer()
    {
        if (_leader.Abduction != this || _rescuer is not null || (_rescuer = ScriptedPlayer.SendRescuer(_hostage, _leader)) is null)
            return;
        _leader.Notify(HostageNotice.Rescue, new WideStr(_rescuer.Name), new WideStr(_hostage.Name));
    }

    internal void Hurry(Player by)
    {
        const string quick = "refreshed";
        if (by.World.Time < _nextHurry)
        {
            by.Notify(HostageNotice.NotYet);
            return;
        }
        _nextHurry = by.World.Time + SecondsBetweenHurries;
        foreach (var one in Both)
        {
            one.AddBuff(quick);
            one.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_KIDNAP, (int)S2C_Kidnap_SubMsg.S2C_KIDNAP_SUBMSG_SPEEDUP_CD, SecondsBetweenHurries);
        }
    }

    internal void End(int notice)
    {
        foreach (var one in Both)
            one.Object.Add(Player.WalksOfDay, 1);
        Part(notice);
    }

    /// <summary>A lost line, or another scene: this walk doesn't count.</summary>
    internal void Break() => Part(HostageNotice.IsFree);

    void Part(int notice)
    {
        foreach (var one in Both)
        {
            one.Abduction = null;
            one.Object.Set("CantRide", 0);
            one.Object.Set(Level, 0);
            one.Notify(notice, Copper);
        }
        _leader.LookGuilty(false);
        _rescuer?.EndRescue();
    }
}

/// <summary>Rows of <see cref="SystemInfoData"/>.</summary>
static class HostageNotice
{
    internal const int Leads = 628301, IsLed = 628302, Paid = 628303, IsFree = 628304, NotYet = 628305, NotNow = 628306, Nobody = 628307, Rescue = 628308;
}

public partial class Player // goes with somebody of the other camp
{
    internal const string WalksOfDay = "UsedKidnapNum";
    const int FirstLevelOfWalks = 23, MostWalksOfDay = 4;
    const double SecondsToRescue = 5;

    [Schema]
    static void DeclareWalks(ServerSchema schema) => schema.KeepProperty(WalksOfDay);

    internal Abduction? Abduction { get; set; }

    /// <summary>The one who leads is grey meanwhile: to strike that one down is no crime.</summary>
    internal void LookGuilty(bool isGuilty)
    {
        SetCrimes(Object.Int(Crimes));
        if (isGuilty && !IsCriminal)
            Object.Set(CrimeState, Grey);
    }

    bool MayWalk => Level >= FirstLevelOfWalks && Camps.IsCamp(Camps.CampOf(this)) && CanGo && Abduction is null && Object.Int(WalksOfDay) < MostWalksOfDay;

    [NewDay]
    void RenewWalks() => Object.Set(WalksOfDay, 0);

    /// <summary>Nothing of a walk outlasts the line, or the scene.</summary>
    [Entering]
    void ForgetWalk()
    {
        Abduction?.Break();
        Object.Set(Abduction.Level, 0);
        Object.Set("CantRide", 0);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_KIDNAP, C2S_Kidnap_SubMsg.C2S_KIDNAP_SUBMSG_REQUEST_PANEL)]
    void OnAskedForWalk(ValueList args)
    {
        Did(new Trying("hostage"));
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_KIDNAP, (int)S2C_Kidnap_SubMsg.S2C_KIDNAP_SUBMSG_SHOW_PANEL, Level, MayWalk ? 1 : 0);
    }

    /// <summary>By turns the player leads, and is led.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_KIDNAP, C2S_Kidnap_SubMsg.C2S_KIDNAP_SUBMSG_REQUEST_ACCEPT)]
    void OnWalk(ValueList args)
    {
        if (!MayWalk)
            Notify(HostageNotice.NotNow);
        else
            BeginWalk(leads: Object.Int(WalksOfDay) % 2 == 0);
    }

    void BeginWalk(bool leads)
    {
        if (ScriptedPlayer.FindCompany(this) is not { } other)
        {
            Notify(HostageNotice.Nobody);
            return;
        }
        var isFirst = Object.Int(WalksOfDay) == 0; // which goes as Anselm has said
        var walk = leads ? new Abduction(this, other) : new Abduction(other, this);
        if (leads && !isFirst)
            World.After(SecondsToRescue, walk.CallRescuer);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_KIDNAP, C2S_Kidnap_SubMsg.C2S_KIDNAP_SUBMSG_REQUEST_SPEEDUP)]
    void OnHurry(ValueList args) => Abduction?.Hurry(this);

    /// <summary>Somebody of the other camp goes with the player to Latch's door; with "led" the player is the hostage, "rescue" brings somebody who minds, and "free" ends it.</summary>
    [Command("hostage [led|rescue|free]")]
    void WalkByLine(string what = "")
    {
        if (what == "free")
            Abduction?.End(HostageNotice.IsFree);
        else if (what == "rescue")
            Abduction?.CallRescuer();
        else if (Abduction is null)
            BeginWalk(leads: what != "led");
    }
}

public sealed partial class ScriptedPlayer // is good company
{
    const float NearEnough = 16;

    /// <summary>The nearest one of the other camp who has time. If all are far away or busy, one has just come by.</summary>
    internal static ScriptedPlayer? FindCompany(Player player)
    {
        var others = player.Room!.Players.OfType<ScriptedPlayer>().Where(one => !one.IsDead && !one.IsHeld && one.Team is null && one.Abduction is null && one._haunt is null &&
            Camps.CampOf(one) is not 0 and var camp && camp != Camps.CampOf(player)).OrderBy(player.DistanceTo).ToArray();
        var other = Array.Find(others, static one => one.IsFree) ?? others.FirstOrDefault();
        if (other is null || other.IsFree && other.DistanceTo(player) <= NearEnough)
            return other;
        (other._skit, other._prey) = (null, null);
        var place = player.Room.Beside(player, 4);
        other.Put(place);
        if (other.IsFlying && other.Land())
            other.Put(place);
        return other;
    }

    /// <summary>Somebody of the hostage's camp who is away comes by, and draws on whoever leads it. Both may strike, and it is no crime.</summary>
    internal static ScriptedPlayer? SendRescuer(Player hostage, Player leader)
    {
        const float ahead = 11, share = .5f; // of the level: a fight that can be won, or outrun
        const double secondsOfWarning = 3;
        var begins = leader.World.Time + secondsOfWarning;
        var rescuer = leader.World.Residents.OfType<ScriptedPlayer>().FirstOrDefault(one => one.MayCome && !one.IsInBattle && Camps.CampOf(one) == Camps.CampOf(hostage));
        if (rescuer is null || leader.Room is not { } room)
            return null;
        var tactics = new Tactics { Skill = 0, Gear = .3f, Sight = 60, Errand = one => one.World.Time < begins, Choose = (_, enemies) => enemies.FirstOrDefault(enemy => enemy == leader) };
        rescuer.GoToBattle(room, (int)(leader.Level * share), tactics, room.Beside(leader, ahead), side: 0);
        rescuer.Object.Set(Mode, (int)PkT.PT_ATT_CRIME);
        rescuer.LookGuilty(true);
        return rescuer;
    }

    internal void EndRescue()
    {
        const double secondsToGo = 4;
        LookGuilty(false);
        Object.Set(Mode, (int)PkT.PT_PEACE);
        LeaveBattle();
        _leavesAt = World.Time + secondsToGo;
    }
}
