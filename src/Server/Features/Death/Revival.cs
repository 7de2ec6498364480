using static Vela.Client.DeadPromptPanel;

namespace Vela.Server;

/// <summary>How a role has fallen: it stays so when its line breaks.</summary>
public sealed class Deaths : Kept
{
    /// <summary>The last players who have won against it, the latest at the end.</summary>
    public List<DeadDetailInfo> Killers { get; set; } = [];

    /// <summary>Who has won last: the name of a player, or the kind of a beast.</summary>
    public string By { get; set; } = "";
    public bool IsByPlayer { get; set; }
    /// <summary>The message that explains the blow, or what a great foe has shown last; 0 for an ordinary one.</summary>
    public int Lesson { get; set; }

    /// <summary>Until when there is an offer after it, in seconds; 0 without one.</summary>
    public long GiftEnds { get; set; }
}

public partial class Player // death and coming back
{
    const int MostKillers = 10;

    /// <summary>Where nobody is asked, the dead rise after so many seconds.</summary>
    const double SecondsAsDead = 5;

    // What a player is told who can't come back as he wishes.
    const int NotDead = 612051, NotHere = 612052, NobodyCalls = 612053, NothingToPay = 612054;

    const int WaitingLamp = 612011;

    /// <summary>Somebody's skill would bring the role back.</summary>
    bool _isCalledBack;

    [Schema]
    static void DeclareRevival(ServerSchema schema) => schema.AddProperty("ReviveTime", OuterDataType.OUTER_TYPE_QWORD);

    /// <summary>How one comes back in the scene.</summary>
    SceneReviveType RuleHere => (SceneReviveType)Room!.Scene.Int("ReviveType");

    protected override void OnDied(Actor killer)
    {
        FallDown();
        var lesson = (StruckBy ?? (killer as Npc)?.Teaches(this))?.Lesson ?? 0;
        foreach (var npc in Room!.Actors.OfType<Npc>())
            npc.Forgive(this);
        _isCalledBack = false;
        var (isPlayer, deaths) = (killer is Player, Own<Deaths>());
        if (isPlayer && killer != this)
        {
            var o = killer.Object;
            deaths.Killers.Add(new(killer.Name, o.Int("Sex"), o.Int("Job"), o.Text("GuildName"), killer.Level, o.Int("VipLevel"), World.Milliseconds / 1000, Room!.Kind.ID, Place.X, 0, Place.Y));
            if (deaths.Killers.Count > MostKillers)
                deaths.Killers.RemoveAt(0);
            if (Outing is not { IsContest: true })
                ((Player)killer).Did(new Victory(this));
        }
        Outing?.HearOfFall(this, killer);
        (deaths.By, deaths.IsByPlayer) = (isPlayer ? killer.Name : killer.Object.Text("Config"), isPlayer);
        deaths.Lesson = lesson;
        deaths.Changed();
        if (IsReady)
            TellOfDeath();
        if (Outing is not { IsContest: true })
            OfferDeathGift();
        RiseWhereNobodyIsAsked();
    }

    void RiseWhereNobodyIsAsked()
    {
        if (IsDead && RuleHere == SceneReviveType.NO_REVIVE)
            World.After(SecondsAsDead, () =>
            {
                if (Outing is not { KeepsFallen: true })
                    Revive();
            });
    }

    /// <summary>Also when it fell while its client still loaded the scene, or before the line broke.</summary>
    [Ready]
    void TellOfDeath()
    {
        if (!IsDead)
            return;
        var (by, isByPlayer) = Own<Deaths>() is { By.Length: > 0 } deaths ? (deaths.By, deaths.IsByPlayer) : (Name, true);
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_REVIVE, (int)ReviveS2CMsg.SC_DEAD_PANEL, (long)Own<Deaths>().Lesson, isByPlayer ? PlayerType : 1, isByPlayer ? new WideStr(by) : by);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_REVIVE, ReviveC2SMsg.CS_REQUEST_DEAD_INFO)]
    void OnAskedForKillers(ValueList args) =>
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_REVIVE, [(int)ReviveS2CMsg.SC_REV_DEAD_INFO, Own<Deaths>().Killers.Count, .. Own<Deaths>().Killers.SelectMany(static killing => killing.Write())]);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_REVIVE, ReviveC2SMsg.CS_REQUEST_REVIVE)]
    void OnRevive(ValueList args)
    {
        var how = (ReviveRule)args.GetInt32(1, -1);
        var refusal = !IsDead ? NotDead
            : how == ReviveRule.SKILL_REVIVE ? _isCalledBack ? 0 : NobodyCalls
            : !ReviveRules.WaysOf(RuleHere).Contains(how) ? NotHere
            : Pay(how) ? 0 : NothingToPay;
        if (refusal == 0)
            Revive(how);
        else
            Notify(refusal);
    }

    /// <summary>False when the role lacks what it takes.</summary>
    bool Pay(ReviveRule how)
    {
        if (how == ReviveRule.ITEM_LOCAL_REVIVE)
            return Take(ConstantText("PublicReviveItem"), 1);
        if (how != ReviveRule.GOLD_LOCAL_REVIVE)
            return true;
        var cost = ReviveRules.Cost(ConstantText("SpecialReviveCost")).Amount;
        return PayGold(cost) is not null;
    }

    /// <summary>In place, outside, where players come into the scene, or at the nearest of these places.</summary>
    public void Revive(ReviveRule how = ReviveRule.NEARBY_REVIVE)
    {
        if (!IsDead || Room is not { } room)
            return;
        _isCalledBack = false;
        StandUp();
        switch (how)
        {
            case ReviveRule.NEARBY_REVIVE:
                Arrive(Arrivals(room.Kind.ID).MinBy(place => DistanceTo(place)));
                break;
            case ReviveRule.MOVE_BORN_REVIVE or ReviveRule.TEAM_NO_REVIVE:
                Arrive(Arrival(room.Kind.ID, Object.Int("Camp")));
                break;
            case ReviveRule.SWITCH_SCENE_REVIVE when room.Run is { } run:
                run.Leave(this);
                break;
            case ReviveRule.SWITCH_SCENE_REVIVE:
                TravelTo(FirstScene);
                break;
        }
    }

    /// <summary>Alive, and in good health where it was dead.</summary>
    internal void StandUp()
    {
        if (!IsDead)
            return;
        if (Foe is { } foe)
            Lose(foe); // that fight is over, and what warns of its blows as well
        Object.Set("HP", MaxHP);
        Object.Set("Dead", 0);
    }

    /// <summary>Another player's skill offers to bring the role back.</summary>
    [Command("callback SKILL…")]
    public void CallBack(string[] skill)
    {
        if (!IsDead)
            return;
        _isCalledBack = true;
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_REVIVE, (int)ReviveS2CMsg.SC_SKILL_REVIVE, new WideStr(string.Join(' ', skill)));
    }

    /// <summary>A lamp is lit beside the dead: when its time has come, they rise there.</summary>
    [Command("lamp SECONDS")]
    void WaitAtLamp(int seconds)
    {
        if (Room is not { } room)
            return;
        var lamp = Npc.Add(room, WaitingLamp, room.Near(Place, 2));
        lamp.Object.Set("ReviveTime", World.Milliseconds / 1000 + seconds);
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_REVIVE, (int)ReviveS2CMsg.SC_MOVE_TO_BORN_POINT, lamp.Id);
        World.After(seconds, () =>
        {
            room.Leave(lamp);
            if (Room != room || !IsDead)
                return;
            StandUp();
            Put(lamp.Place);
        });
    }

    /// <summary>By the hand of a player or, by its number, of a beast.</summary>
    [Command("die [WHO]")]
    void DieByLine(string who = "me") => Die(ObjectProperties.Find(this, who) ?? throw new ArgumentException($"there is no {who} here"));

    [Command("revive")]
    void ReviveByLine() => Revive();

    /// <summary>How one comes back here: a number of <see cref="SceneReviveType"/>.</summary>
    [Command("revival RULE")]
    void SetRevivalByLine(int rule) => Room!.Scene.Set("ReviveType", rule);
}
