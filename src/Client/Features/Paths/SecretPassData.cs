namespace Vela.Client;

/// <summary>
/// An old path, by its scene, or one of its rooms. A path names its rooms, the effect of its doors and its films; a room tells where its door stands and who waits in it.
/// Places are "x,z" with a radius beside them, several between semicolons.
/// </summary>
public sealed class SecretPassTpl : ITemplate<string>
{
    public string ID = "";
    /// <summary>Rooms in their order, "5081;5082;5083".</summary>
    public string oriPass = "";
    public string EffectPath = "";
    /// <summary>Where a film is prepared.</summary>
    public string CGRectPos = "", CGRectSize = "";
    /// <summary>Where the door leads to, "x,z", and where it stands, "x,y,z".</summary>
    public string oriMoveToPos = "", oriEffectPos = "";
    /// <summary>Whoever steps in there goes through the door.</summary>
    public string DoorRectPos = "", DoorRectSize = "";
    public float EffectYRot, EffectXScale = 1;
    /// <summary>The way through the room; it ends where its people are.</summary>
    public string ArrowRectSize = "", ArrowGuide = "";
    /// <summary>What the closed door blocks.</summary>
    [TemplateReference(typeof(MapCollisionData))] public int MapCollisionId;
    public int CGQue;
    /// <summary>Who waits, "npc:count,npc:count".</summary>
    public string NpcID = "";
    /// <summary>Milliseconds of the film.</summary>
    public int CGDelay;
    public string SecretGuideID = "";
    public int BossCG, BossDeadCG;

    public string[] Pass => field ??= oriPass.Split(';', StringSplitOptions.RemoveEmptyEntries);
    public Vector3 moveToPos => oriMoveToPos.Length == 0 ? default : UtilTools.ParseVector2(oriMoveToPos) is var place ? new(place.X, 0, place.Y) : default;

    public string GetKey() => ID;
}

public sealed class SecretPassData : TemplateDict<string, SecretPassTpl>
{
    public static SecretPassTpl? GetTpl(string id) => TemplateManager.GetTemplateData<SecretPassData>()?.GetTemplate(id, allowNull: true);

    /// <summary>A room of a scene's path.</summary>
    /// <param name="action">From 1; the last one also when all are won.</param>
    public SecretPassTpl? FindRoom(int scene, int action) =>
        GetTemplate(scene.ToString(), allowNull: true)?.Pass is { Length: > 0 } rooms ? GetTemplate(rooms[Math.Clamp(action, 1, rooms.Length) - 1], allowNull: true) : null;
}

/// <summary>Places of a path or room, read anew for each question.</summary>
public sealed class SecretPassJITData
{
    public SecretPassJITData(SecretPassTpl row)
    {
        id = row.ID;
        cgCricle = ReadCircles(row.CGRectPos, row.CGRectSize);
        arrowCricle = ReadCircles(row.ArrowGuide, row.ArrowRectSize);
        effectPos = row.oriEffectPos.Length > 0 ? UtilTools.ParseVector3(row.oriEffectPos) : default;
        doorCricle = row.DoorRectPos.Length > 0 ? UtilTools.ParseCricle(row.DoorRectPos, row.DoorRectSize) : default;
    }

    public string id { get; }
    public Cricle2D[] cgCricle { get; }
    public Cricle2D[] arrowCricle { get; }
    public Vector3 effectPos { get; }
    public Cricle2D doorCricle { get; }

    public SecretPassTpl? GetTemplateTpl() => SecretPassData.GetTpl(id);

    /// <summary>A centre without a radius is no place.</summary>
    static Cricle2D[] ReadCircles(string centres, string radii)
    {
        if (centres.Length == 0 || radii.Length == 0)
            return [];
        var sizes = radii.Split(';');
        return [.. centres.Split(';').Select((centre, i) => UtilTools.ParseCricle(centre, sizes.ElementAtOrDefault(i)))];
    }
}
