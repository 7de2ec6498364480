/*
 * Keeps the jades of a role in a container of their own, one per id, each with its level. A
 * request of the client comes in at OnJade, which leads to TakeInJade or RaiseJade; both check,
 * take the price, teach the skill of the new level, store it and end in JadesGrew. PacksOfJades
 * reads the stored levels again to yield the attribute packs, so a level has to be stored before
 * the attributes are updated.
 */
using static Vela.Client.CRoleObject;

namespace Vela.Server;

/// <summary>A jade was taken in or raised. All levels together are so many.</summary>
public readonly record struct JadeGrowth(int Levels);

public partial class Player // its jades
{
    const int JadesId = 12, MostJades = 60, TooFewForJade = 631101, JadeIsGrown = 631102, JadeIsThere = 7018;
    const string ActiveJade = "ActiveJadeId";

    Container Jades => GetContainer(JadesId, MostJades);

    [Entering]
    void PrepareJades() => _ = Jades;

    GameViewObject? FindJade(int id) => Jades.Items.FirstOrDefault(jade => jade.Text("Config") == id.ToString());

    [Request(CustomHeader.CLIENT_CUSTOMMSG_JADE)]
    void OnJade(ValueList args)
    {
        // The id comes as text in the second argument; one that is no number is dropped without a
        // notice.
        if (!IsOpen(AFMFunction.AFM_JADE_FUNCTION) || !int.TryParse(args.GetString(1, ""), out var id))
            return;
        var refusal = (JadeC2SMsg)args.GetInt32(0, -1) switch
        {
            JadeC2SMsg.JADE_C2S_COMPOSE => TakeInJade(id),
            JadeC2SMsg.JADE_C2S_LEVEL_UP => RaiseJade(id),
            _ => 0,
        };
        if (refusal != 0)
            Notify(refusal);
    }

    // Each answers the notice that says why it can't be; 0 when it was done.

    int TakeInJade(int id)
    {
        // An unknown id and a full container end silently, as 0 brings no notice.
        if (World.Tables.Get<JadeMainData>().GetTemplate(id, allowNull: true) is not { } row || Jades.FreeSlot is not (> 0 and var slot))
            return 0;
        if (FindJade(id) is not null)
            return JadeIsThere;
        // Paying is the last check: a refusal before it costs nothing, and after it nothing
        // refuses any more.
        if (!Pay(row.ConsumeItem))
            return TooFewForJade;
        LearnFromJade(id, level: 1);
        Jades.Add(slot, jade =>
        {
            jade.Set("Config", id.ToString());
            jade.Set("Level", 1);
        });
        if (row.Type != JadeMainTpl.Levelled)
            Object.Set(ActiveJade, id.ToString()); // the last one is the one that speaks
        JadesGrew();
        return 0;
    }

    int RaiseJade(int id)
    {
        if (FindJade(id) is not { } jade)
            return 0;
        // A jade at level 3 needs a row for level 4; without one it is fully grown.
        var level = jade.Int("Level") + 1;
        if (World.Tables.Get<JadeLevelData>().Find(id, level) is not { } next)
            return JadeIsGrown;
        if (!Pay(next.sConsumeItem))
            return TooFewForJade;
        LearnFromJade(id, level);
        jade.Set("Level", level);
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_JADE, (int)JadeS2CMsg.JADE_S2C_LEVEL_UP_SUC);
        JadesGrew();
        return 0;
    }

    void LearnFromJade(int id, int level)
    {
        // Ends both when the level has no row and when its row names no skill.
        if (World.Tables.Get<JadeLevelData>().Find(id, level) is not { SkillId: not 0 and var skill })
            return;
        SetPassiveLevel(skill, 1);
        // Only a skill with a row of its own that the role lacks is added, so learning the same
        // level again adds nothing twice.
        if (World.Tables.Get<SkillMainData>().GetTemplate(skill.ToString(), allowNull: true) is not null && FindSkill(skill.ToString()) is null)
            AddSkill(skill.ToString());
    }

    void JadesGrew()
    {
        UpdateAttributes();
        Did(new Trying("jade"));
        // Jades at levels 3 and 5 are told as 8.
        Did(new JadeGrowth(Jades.Items.Sum(static jade => jade.Int("Level"))));
    }

    [Packs]
    IEnumerable<BasePropTpl?> PacksOfJades()
    {
        var (levels, packs) = (World.Tables.Get<JadeLevelData>(), World.Tables.Get<JadeAttributePackData>());
        foreach (var jade in Jades.Items)
            if (levels.Find(int.Parse(jade.Text("Config")), jade.Int("Level")) is { PackageId: not 0 } level)
                yield return packs.GetTemplate(level.PackageId, allowNull: true);
    }

    /// <summary>A find that the role has already is of no use, nor food before there is anybody to feed.</summary>
    bool IsJadeOfUse(ItemInfo item) => IsOpen(AFMFunction.AFM_JADE_FUNCTION) && (item.iItemType == (int)ItemInfoType.ChargeJade
        ? Jades.Items.Any()
        : CountInBag(item.strID) == 0 && !_drops.Exists(drop => drop.Item == item.strID) && !World.Tables.Get<JadeMainData>().QueryAll(row => row.ConsumeItem.StartsWith(item.strID + ":", StringComparison.Ordinal)).Any(row => FindJade(row.ID) is not null));

    [Command("jade ID LEVEL")]
    void SetJade(int id, int level)
    {
        if (World.Tables.Get<JadeLevelData>().Find(id, level) is null)
            return;
        if (FindJade(id) is null)
        {
            Give(World.Tables.Get<JadeMainData>().GetTemplate(id)!.ConsumeItem.Split(':')[0], 1, isTold: false);
            TakeInJade(id);
        }
        // TakeInJade has taught level 1 already. For level 4 this goes through 2, 3 and 4, so that
        // skills of levels in between aren't left out.
        for (var reached = 2; reached <= level; reached++)
            LearnFromJade(id, reached);
        // There is still no jade here if TakeInJade refused.
        FindJade(id)?.Set("Level", level);
        UpdateAttributes();
    }
}
