using static Vela.Client.WarehousePanel;

namespace Vela.Client;

/// <summary>What lies where in the warehouse of a guild: first the things that anybody can exchange points for, then gear that members gave.</summary>
public sealed class WarehouseSlots
{
    public const int Count = 100;

    readonly EquipInfo[] _slots = new EquipInfo[Count];
    readonly int _first;

    /// <param name="toExchange">"item:points,item:points"</param>
    public WarehouseSlots(string toExchange)
    {
        Array.Fill(_slots, new());
        foreach (var thing in toExchange.Split(',', StringSplitOptions.RemoveEmptyEntries).Take(Count))
            _slots[_first++] = thing.Split(':') is [var item, var cost, ..] ? EquipInfo.ToExchange(TemplateUtilTools.IntParse(item), TemplateUtilTools.IntParse(cost)) : new();
    }

    public IReadOnlyList<EquipInfo> All => _slots;

    public EquipInfo? Find(string uid) => Array.Find(_slots, slot => slot.IsGear && slot.uid == uid);

    /// <summary>All gear anew. What finds no room doesn't show.</summary>
    public void Fill(IEnumerable<EquipInfo> gear)
    {
        Array.Fill(_slots, new(), _first, Count - _first);
        var slot = _first;
        foreach (var piece in gear.DistinctBy(static piece => piece.uid).Take(Count - _first))
            _slots[slot++] = piece;
    }

    /// <summary>A piece goes into the first empty slot.</summary>
    public void Add(EquipInfo piece)
    {
        if (Array.FindIndex(_slots, _first, static slot => slot.ItemID == 0) is >= 0 and var free && Find(piece.uid) is null)
            _slots[free] = piece;
    }

    /// <summary>A piece goes; its slot stays empty.</summary>
    public bool Take(string uid)
    {
        if (Array.FindIndex(_slots, slot => slot.IsGear && slot.uid == uid) is not (>= 0 and var at))
            return false;
        _slots[at] = new();
        return true;
    }

    /// <summary>Pieces go, and the others close up.</summary>
    public void Delete(IEnumerable<string> uids)
    {
        var gone = uids.ToHashSet();
        Fill(_slots.Skip(_first).Where(slot => slot.ItemID != 0 && !gone.Contains(slot.uid)).ToArray());
    }

    /// <summary>What somebody of a job can wear, and what is nothing at all.</summary>
    public List<EquipInfo> For(int job)
    {
        const int everybody = 12345;
        return [.. _slots.Where(slot => slot.Info is not { } info || info.iClasslimit == everybody || info.iClasslimit == job)];
    }

    /// <summary>Plain gear up to a colour and a step, by what was chosen from lists: 0 chooses nothing.</summary>
    /// <param name="color">1 for the third colour, 2 for the fourth …</param>
    /// <param name="level">1 for all steps, 2 for the first …</param>
    public List<string> Choose(int color, int level) => color <= 0 || level <= 0 ? [] :
    [
        .. _slots.Where(slot => slot is { IsGear: true, Star: < 2 } && slot.ColorLevel <= color + 2 && (level == 1 || slot.Step <= level - 1)).Select(static slot => slot.uid),
    ];
}
