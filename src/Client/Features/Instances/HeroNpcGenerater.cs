/*
 * Places the figures named by the current floor's template in a circle and takes them away again.
 * Init listens to the floor records and builds the ring; each added record builds it anew. Figures
 * load asynchronously, so Generate hands each request the ticket of its ring, and OnCome keeps
 * only those whose ticket still holds. When one of them appears as a fighter, CNpcObject removes
 * its figure through DestroyNpc and takes over the place.
 */
using static Vela.Client.DAnimatorControl;

namespace Vela.Client;

/// <summary>Those of the next floors stand in a ring round the fight, and look on.</summary>
public static class HeroNpcGenerater
{
    const int Places = 10;
    /// <summary>
    /// Ten places of 36 degrees close the full circle of 360.
    /// </summary>
    const float DegreesApart = 36;

    static readonly Dictionary<int, SceneObject> dicNpcs = [];
    static int curFloor, _ticket;
    static HeroComposeRecordData? _floors;

    public static void Init()
    {
        // Drops the earlier subscription first, so that a second Init doesn't leave two.
        Clear();
        _floors = ObjectManager.mRole?.heroComposeRecordData;
        _floors?.RegistCallback(OnFloorsChanged);
        Generate();
    }

    static void OnFloorsChanged(RecordMode mode, int floor, HeroComposeRecordItem row)
    {
        // Changes to rows that already exist leave the ring standing.
        if (mode == RecordMode.ADD)
            Generate();
    }

    static void Generate()
    {
        RemoveAll();
        curFloor = _floors?.GetCurFloor() ?? 0;
        if (HeroPedigreeData.GetTpl(curFloor) is not { NpcList.Length: > 0 } row)
            return;
        var npcs = TemplateUtilTools.FormatIntDot(row.NpcList);
        var ticket = _ticket;
        for (var i = 0; i < npcs.Length; i++)
        {
            // Fills the ring from its end: three figures take places 7, 8 and 9. With twelve, the
            // first two would get -2 and -1 and are left out.
            var (npc, place) = (npcs[i], Places - npcs.Length + i);
            if (place >= 0 && AvatarData.GetTpl(NpcData.GetTpl(npc)?.AvatarId ?? 0) is { } look)
                AssetManager.SpawnAsync(UtilTools.GetResourceAssetPath(look.Bone), $"HeroRing{look.Bone}", args => OnCome(args, ticket, npc, place));
        }
    }

    /// <summary>Whoever comes for a ring that has changed meanwhile isn't wanted.</summary>
    static void OnCome(Args? args, int ticket, int npc, int place)
    {
        if (args is not [SceneObject figure])
            return;
        // Also turns away a second figure of the same npc, since the dictionary holds one for
        // each.
        if (ticket != _ticket || !dicNpcs.TryAdd(npc, figure))
        {
            AssetManager.Despawn(figure);
            return;
        }
        var (radius, height) = (GameConfigManager.GetIntVal("HeroNpcRadius"), UtilTools.FloatParse(GameConfigManager.GetStrVal("HeroNpcHeight")));
        // Place 0 lies straight along z and place 9 at 324 degrees.
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(DegreesApart * place));
        figure.SetActive(true);
        Instance.Get<DAnimatorControl>()?.PlayAgent(figure, CustomState.Idle, AnimDefine.AC_IDLE_NOR);
        figure.transform.position = new(radius * sin, height, radius * cos);
        // The half turn makes the figure face the middle.
        figure.transform.rotation = Rotation.FromEuler(0, DegreesApart * place + 180, 0);
    }

    /// <summary>Somebody steps out of the ring to fight.</summary>
    /// <returns>Where he stood; nowhere if he didn't.</returns>
    public static Vector3 DestroyNpc(int npc)
    {
        if (!dicNpcs.Remove(npc, out var figure) || figure == null)
            return default;
        var place = figure.transform.position;
        AssetManager.Despawn(figure);
        return place;
    }

    static void RemoveAll()
    {
        // Makes requests still on their way outdated, so their figures are despawned on arrival.
        _ticket++;
        foreach (var figure in dicNpcs.Values)
            if (figure != null)
                AssetManager.Despawn(figure);
        dicNpcs.Clear();
    }

    public static void Clear()
    {
        // Uses the table remembered by Init, because the role may be gone or another by now.
        _floors?.UnRegistCallback(OnFloorsChanged);
        _floors = null;
        RemoveAll();
    }
}

public partial class CNpcObject
{
    /// <summary>Somebody of the tower comes down to fight. Answers where he stood.</summary>
    partial void StepOutOfRing(NpcTpl info, ref Vector3 place)
    {
        // The default vector stands for nobody in the ring, and then the place given stays
        // unchanged.
        if (HeroNpcGenerater.DestroyNpc(info.ID) is var stood && stood != default)
            place = stood;
    }
}
