/*
 * Moves equipment between the bag and the worn container, whose slots are the positions on the
 * body. Each move works on copies: the old thing leaves its container before the copy is added to
 * the other.
 */
using Vela.Client;
using Vela.Client.Core;

namespace Vela.Server;

public partial class Player // what it wears
{
    const int WornId = 1;

    /// <summary>By position.</summary>
    public Container Worn => GetContainer(WornId, ItemDefine.EQUIPNUM);

    [Entering]
    void PrepareEquipment() => _ = Worn;

    /// <summary>Moves a thing between containers: equipment is put on, also in exchange, and taken off.</summary>
    void Move(int fromId, int fromSlot, int toId, int toSlot)
    {
        if (fromId == BagId && toId == WornId && Bag[fromSlot] is { } item && CanWear(item, toSlot))
        {
            // Both copies are made before either slot is emptied, so the old piece can go into the
            // very bag slot that the new one leaves.
            var (put, taken) = (Container.CopyOf(item), Worn[toSlot] is { } old ? Container.CopyOf(old) : null);
            Bag.Remove(item);
            if (taken is not null)
            {
                Worn.Remove(Worn[toSlot]!);
                Bag.Add(fromSlot, taken);
            }
            Worn.Add(toSlot, put);
        }
        else if (fromId == WornId && toId == BagId && Worn[fromSlot] is { } worn && Bag.FreeSlot is > 0 and var free)
        {
            var copy = Container.CopyOf(worn);
            Worn.Remove(worn);
            Bag.Add(free, copy);
        }
        UpdateAttributes();
    }

    /// <summary>
    /// The last digit of the job is its class: jobs 3 and 13 both fit a class limit of 3.
    /// </summary>
    bool CanWear(IGameObject item, int position) =>
        Describe(item.Text("Config")) is EquipItemInfo info
        && Level >= info.iLimitLevel
        && (info.iClasslimit == ItemInfo.AnyClass || info.iClasslimit == Object.Int("Job") % 10)
        && World.Tables.Get<EquipmentConfigData>().GetTemplate(info.strEquipType, allowNull: true) is { } type
        && type.sPosition.Split(',').Contains(position.ToString());
}
