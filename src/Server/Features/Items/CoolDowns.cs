using static Vela.Client.Core.OuterDataType;

namespace Vela.Server;

public partial class Player // what must rest before it is used again: skills, items, talk
{
    const string CoolDownRecord = "cooldown_rec";
    const int CoolDownStart = 1, CoolDownEnd = 2;

    /// <summary>The client's clock may run ahead by so many milliseconds.</summary>
    const int Early = 300;

    // The kind, and when it began and ends in milliseconds.
    [Schema]
    static void DeclareCoolDowns(ServerSchema schema) => schema.AddRecord(CoolDownRecord, OUTER_TYPE_DWORD, OUTER_TYPE_QWORD, OUTER_TYPE_QWORD);

    [Entering]
    void PrepareCoolDowns()
    {
        var rests = Record(CoolDownRecord);
        for (var row = rests.GetRowCount() - 1; row >= 0; row--)
            if (rests.GetRow(row)!.GetInt64(CoolDownStart, 0) > World.Milliseconds)
                rests.DeleteRow(row); // somebody has set the clock back: it would be counted down for hours
    }

    int FindCoolDown(int kind) => Record(CoolDownRecord).FindRow(kind);

    /// <summary>Whether it may be used now.</summary>
    public bool IsRested(int kind)
    {
        if (FindCoolDown(kind) is not (>= 0 and var row))
            return true;
        var (rest, now) = (Record(CoolDownRecord).GetRow(row)!, World.Milliseconds);
        return rest.GetInt64(CoolDownEnd, 0) - Early <= now || rest.GetInt64(CoolDownStart, 0) > now; // somebody has set the clock back
    }

    public void CoolDown(int kind, int milliseconds)
    {
        if (milliseconds <= 0)
            return;
        var record = Record(CoolDownRecord);
        var now = World.Milliseconds;
        if (FindCoolDown(kind) is >= 0 and var row)
        {
            record.SetInt64(row, CoolDownStart, now);
            record.SetInt64(row, CoolDownEnd, now + milliseconds);
        }
        else
            record.AddRow(kind, now, now + milliseconds);
    }

    /// <summary>It may be used again at once.</summary>
    internal void EndCoolDown(int kind)
    {
        if (FindCoolDown(kind) is >= 0 and var row)
            Record(CoolDownRecord).SetInt64(row, CoolDownEnd, World.Milliseconds);
    }
}
