/*
 * Mirrors running buffs as items in a container, each with its kind, its start and its length in
 * milliseconds. OnBuffBegan and OnBuffEnded keep the items in step with the buffs. On entering,
 * PrepareBuffs resumes from the items what has time left and removes the others.
 */
namespace Vela.Server;

public partial class Player // the buffs that its client shows with their time
{
    const int BuffsId = 8, MostBuffs = 30;

    public Container Buffs => GetContainer(BuffsId, MostBuffs);

    /// <summary>Whoever comes back, as after a broken line, has what is left of them; but not a disguise.</summary>
    [Entering]
    void PrepareBuffs()
    {
        // Works on a copy, since Remove changes the container. An item with more time left than
        // its kind lasts, as when its start lies in the future, is dropped too.
        foreach (var item in Buffs.Items.Where(item => !HasBuff(item.Text("Config"))).ToArray())
            if (World.Tables.Get<BuffData>().GetTemplate(item.Text("Config"), allowNull: true) is { Disguise: 0 } kind && SecondsLeft(item) is > 0 and var left && left <= kind.Seconds)
                ResumeBuff(kind, left);
            else
                Buffs.Remove(item);
        ShowBuffLooks();
    }

    double SecondsLeft(GameViewObject buff) => (buff.Long("AddTime") + buff.Int("LifeTime") - World.Milliseconds) / 1000.0;

    GameViewObject? FindBuff(BuffTpl buff) => Buffs.Items.FirstOrDefault(item => item.Text("Config") == buff.ID);

    protected override void OnBuffBegan(BuffTpl buff)
    {
        if (buff.Disguise != 0)
            GoOnFoot();
        // A buff that begins again only restarts its time. Without a free slot it gets no item, so
        // nothing is left to resume it from.
        if (FindBuff(buff) is { } known)
            known.Set("AddTime", World.Milliseconds);
        else if (Buffs.FreeSlot is > 0 and var slot)
            Buffs.Add(slot, item =>
            {
                item.Set("Config", buff.ID);
                item.Set("LifeTime", (int)(buff.Seconds * 1000));
                item.Set("AddTime", World.Milliseconds);
            });
    }

    protected override void OnBuffEnded(BuffTpl buff)
    {
        if (FindBuff(buff) is { } item)
            Buffs.Remove(item);
    }

    [Command("buff ID")]
    void BuffByLine(string id) => AddBuff(id);
}
