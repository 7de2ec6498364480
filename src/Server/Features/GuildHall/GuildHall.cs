namespace Vela.Server;

/// <summary>What players are told in the hall: rows of <see cref="SystemInfoData"/>.</summary>
static class HallNotice
{
    public const int NotNow = 618601, Right = 618602, Wrong = 618603, NoFire = 618604, EnoughRoast = 618605, Ate = 618606, Danced = 618607, HensOut = 618608, HensIn = 618609,
        HensTired = 618610, BossUnknown = 618611, BossChosen = 618612, BossTomorrow = 618613, BossTooDear = 618614, BossComes = 618615, BossBeaten = 618616, BossLocked = 618617;
}

/// <summary>The hall of a guild: there from the first member who comes until the guild ends. What goes on in it has parts of this class.</summary>
public sealed partial class GuildHall
{
    const double SecondsBetweenLooks = .5;

    readonly Guild _guild;

    internal GuildHall(Guild guild)
    {
        _guild = guild;
        var scene = World.Tables.Get<SceneData>().QueryAll(static scene => scene.sSceneMode == "GuildStationScene").First();
        Run = World.Open(scene.ID, player => guild.All.Of(player.Object.Text("Uid")) == guild); // also who comes back, before all else of it is there
        (Run.Stays, Run.TakesBack) = (true, true);
        Run.Counts = static foe => foe is Npc { IsBoss: true }; // whoever only chases hens hasn't fought it
        Room.Scene.Set("DropLimitType", HuntLoot);
    }

    /// <summary>Once the guild has it: whoever comes asks which hall this is.</summary>
    internal void Begin()
    {
        BringCompany();
        Look();
    }

    World World => _guild.All.World;
    public Run Run { get; }
    Room Room => Run.Room;

    void Look()
    {
        if (!_guild.All.Ranked.Contains(_guild))
        {
            Run.End();
            return;
        }
        if (Run.Players.Any(static player => player.HasClient && player.IsReady))
        {
            AskOrWait();
            MindHens();
            MindBoss();
        }
        World.After(SecondsBetweenLooks, Look);
    }

    /// <summary>Tells one who has come what goes on.</summary>
    internal void Welcome(Player player)
    {
        player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_GUILD_DINE, (int)SC_GUILD_DINE.SC_GUILD_DANCING_GIRL_OPENING);
        TellQuestion(player);
        TellHunt(player);
    }

    int Constant(string id) => _guild.All.Constant(id);

    void Notify(int notice, params Args arguments)
    {
        foreach (var player in Run.Players.ToArray())
            player.Notify(notice, arguments);
    }
}

public sealed partial class Guild
{
    GuildHall? _hall;

    internal GuildHall Hall
    {
        get
        {
            if (_hall is null)
                (_hall = new(this)).Begin();
            return _hall;
        }
    }
}

public partial class Player // goes to the hall of its guild
{
    const int BesideFire = 2;

    /// <summary>The hall in which it is; none elsewhere.</summary>
    internal GuildHall? Hall => Guild is { } guild && Room?.Run is { } run && Room.Kind.sSceneMode == "GuildStationScene" && guild.Hall.Run == run ? guild.Hall : null;

    [Request(CustomHeader.CLIENT_CUSTOMMSG_GUILD_STATION, CS_GUILD_STATION.CS_GUILD_STATION_ENTRY)]
    void EnterHall(ValueList args)
    {
        if (Guild is null)
            Notify(GuildNotice.NoGuild);
        else if (!CanGo)
            Notify(HallNotice.NotNow);
        else if (args.GetInt32(1, 0) == (int)EnterStationType.GUILD_STATION_ENTRY_DINE)
            Guild.Hall.Run.Enter(this, Arrival(Guild.Hall.Run.Room.Kind.ID, BesideFire));
        else
            Guild.Hall.Run.Enter(this);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_GUILD_STATION, CS_GUILD_STATION.CS_GUILD_STATION_LEAVE)]
    void LeaveHall(ValueList args) => Hall?.Run.Leave(this);

    [Ready]
    void LookAroundHall() => Hall?.Welcome(this);
}
