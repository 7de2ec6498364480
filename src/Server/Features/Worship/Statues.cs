namespace Vela.Server;

/// <summary>Where the statue of one of the best stands. The row has the number of its NPC.</summary>
public sealed class StatueTpl : ITemplate<int>
{
    [TemplateReference(typeof(FuncNpcData))] public int ID;
    [TemplateReference(typeof(SceneData))] public int Scene;
    public float X, Z;
    /// <summary>Degrees.</summary>
    public float Turn;
    /// <summary>The place among the best that it shows, from 1.</summary>
    public int Rank = 1;
    /// <summary>1: it shows the king who was elected last, and its rank is only how it looks.</summary>
    public byte IsOfKing;

    public int GetKey() => ID;
}

public sealed class StatueData : TemplateDict<int, StatueTpl>;

/// <summary>What stands at a new statue.</summary>
public sealed class PraiseTpl : ITemplate<int>
{
    public int ID;
    public string By = "", Says = "";

    public int GetKey() => ID;
}

public sealed class PraiseData : TemplateDict<int, PraiseTpl>;

/// <summary>Shows one of the strongest players, and is made anew when somebody else takes the place.</summary>
sealed class Statue
{
    const double SecondsBetweenLooks = 30;

    readonly Room _room;
    readonly StatueTpl _kind;
    Npc? _shown;

    Statue(Room room, StatueTpl kind) => (_room, _kind) = (room, kind);

    /// <summary>Puts up those of a scene, one after the other, once its players are there.</summary>
    internal static IEnumerable<Statue> Populate(Room room)
    {
        foreach (var kind in room.World.Tables.Get<StatueData>().QueryAll(kind => kind.Scene == room.Kind.ID))
        {
            var statue = new Statue(room, kind);
            statue.Look();
            yield return statue;
        }
    }

    void Look()
    {
        _room.World.After(SecondsBetweenLooks, Look);
        if (Shown is { } name && _room.World.Known(name) is { } best && (_shown?.Shows, _shown?.Name) != (best.Uid, name)) // else the stone is still good
            Carve(best.Player);
    }

    string? Shown => _kind.IsOfKing == 1 ? _room.World.NewestKing?.Name
        : Rankings.At(_room.World, "player_fight_power_rank_list", _kind.Rank) is [WideStr name, ..] ? name.Content : null;

    void Carve(Player best)
    {
        if (_shown is not null)
            _room.Leave(_shown);
        _shown = Npc.Portray(_room, _kind, best);
    }
}

public sealed partial class Npc // a statue
{
    static readonly string[] Looks = ["Sex", "Job", "Hair", "Cloth", "Weapon", "Wing", "RebirthShowId", "Level"], Names = ["Name", "GuildName"];

    /// <summary>What others wrote there, the newest last.</summary>
    internal Queue<(string By, int Vip, string Says)>? Praise { get; private set; }

    internal static Npc Portray(Room room, StatueTpl statue, Player player)
    {
        var npc = new Npc(room.World, room.World.Tables.Get<FuncNpcData>().GetTemplate(statue.ID)!, new(statue.X, statue.Z))
        {
            Praise = new(room.World.Tables.Get<PraiseData>().GetAll().Select(static line => (line.By, 0, line.Says))
                .Concat(room.World.People.Select(other => (other.Name, other.Object.Int("VipLevel"), Says: Player.PraiseBy(other, player))).Where(static line => line.Says.Length > 0))),
            Shows = player.Uid,
        };
        npc.LookLike(player);
        npc.Object.Set("RankValue", statue.Rank);
        npc.SetPlace(npc._home, float.DegreesToRadians(statue.Turn));
        room.Enter(npc);
        return npc;
    }

    /// <summary>The id of the one whom it shows.</summary>
    internal string Shows { get; private init; } = "";

    /// <summary>It has the player's name and clothes.</summary>
    internal void LookLike(Player player)
    {
        foreach (var name in Looks)
            Object.Set(name, player.Object.Int(name));
        foreach (var name in Names)
            Object.SetWide(name, player.Object.Text(name));
    }
}
