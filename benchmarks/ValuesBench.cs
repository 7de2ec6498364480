/*
 * Compares the speed and allocations of ValueList and VarList when they are made, read and
 * written. Run hands the three tests of each list to Tell, which keeps the best of 30 timings and
 * then counts bytes. The two test classes mirror each other cell by cell, so their figures can be
 * compared; a change to one belongs in the other as well. ValueList is given back with Release,
 * VarList with Collect.
 */
using System.Diagnostics;
using Vela.Client.Core;

namespace Vela.Bench;

[Bench("values", "the two lists of values, nine cells of all kinds in each: made, read and written 10000 times")]
sealed class ValuesBench : IBench
{
    const int N_COUNT = 10000;

    public void Run(Report report)
    {
        // Comes before the first ValueList is fetched.
        ValueHelper.InitilizePools();
        var (values, vars) = (new ValueListTest(), new VarListTest());
        Tell(report, nameof(ValueList), values.TestCreate, values.TestRead, values.TestWrite, hasPools: true);
        Tell(report, nameof(VarList), vars.TestCreate, vars.TestRead, vars.TestWrite, hasPools: false);
    }

    static void Tell(Report report, string list, Func<int, long> create, Func<int, long> read, Func<int, long> write, bool hasPools)
    {
        // On 64-bit .NET a byte[10] takes 24 bytes for header and length and 10 for data, rounded
        // up to a multiple of 8: 40.
        const int copyOfBytes = 40; // of the cell with user data
        // The limit in the third place counts just for the list with pools; for the other one the
        // bytes are merely noted.
        foreach (var (what, test, most) in new[] { ("made", create, copyOfBytes), ("read", read, 0), ("written", write, copyOfBytes) })
        {
            // The shortest run is the one least disturbed by other work and by code not yet
            // compiled at its best. MaxValue makes the first run win over the start value.
            var best = long.MaxValue;
            for (var i = 0; i < 30; i++)
            {
                best = Math.Min(best, test(N_COUNT));
                Thread.Sleep(10); // the compiler makes its best code meanwhile
            }
            // Ticks become milliseconds for all 10,000 rounds together: at 10,000,000 ticks a
            // second, 25,000 ticks are 2.5 ms.
            report.Time($"{list} {what}", best * 1e3 / Stopwatch.Frequency, target: 5);
            var bytes = Measure.Bytes(() => test(N_COUNT), frames: 5) / N_COUNT;
            // Rounding down drops what a test allocates once and not in each round: 600 bytes over
            // 10,000 rounds are 0.06 and count as 0.
            if (hasPools)
                report.Count($"{list} {what}: bytes for each", Math.Floor(bytes), most);
            else
                report.Note($"{list} {what}: bytes for each", bytes);
        }
    }
}

/// <summary>Each test gives the ticks of the stopwatch that so many rounds took.</summary>
sealed class ValueListTest
{
    const string Text = "lanterns";

    /// <summary>
    /// Shared by all rounds; the tests themselves don't change it.
    /// </summary>
    readonly byte[] _data = new byte[10];

    public long TestCreate(int nCount)
    {
        var start = Stopwatch.GetTimestamp();
        // Each list goes back before the next is fetched, so this loop holds one at a time.
        for (var i = 0; i < nCount; i++)
            Make().Release();
        return Stopwatch.GetTimestamp() - start;
    }

    /// <summary>
    /// The list is made before the clock starts and released after it stops, so just the reading is
    /// timed. The index and type of each call must fit the cell that Make put there.
    /// </summary>
    public long TestRead(int nCount)
    {
        var list = Make();
        var start = Stopwatch.GetTimestamp();
        for (var i = 0; i < nCount; i++)
        {
            list.GetBool(0, true);
            list.GetInt32(1, 10);
            list.GetInt64(2, 20);
            list.GetFloat(3, 20);
            list.GetDouble(4, 30);
            list.GetString(5, Text);
            list.GetWideStr(6, Text);
            list.GetObject(7, ObjectID.zero);
            list.GetUserData(8, _data);
        }
        var ticks = Stopwatch.GetTimestamp() - start;
        list.Release();
        return ticks;
    }

    /// <summary>
    /// Writes the same values that Make put in, so the list has the same content after every round.
    /// </summary>
    public long TestWrite(int nCount)
    {
        var list = Make();
        var start = Stopwatch.GetTimestamp();
        for (var i = 0; i < nCount; i++)
        {
            list.SetBool(0, true);
            list.SetInt(1, 10);
            list.SetInt64(2, 20);
            list.SetFloat(3, 20);
            list.SetDouble(4, 30);
            list.SetString(5, Text);
            list.SetWideStr(6, Text);
            list.SetObject(7, ObjectID.zero);
            list.SetUserData(8, _data);
        }
        var ticks = Stopwatch.GetTimestamp() - start;
        list.Release();
        return ticks;
    }

    /// <summary>
    /// The order of these calls gives the cells their indexes, from 0 for the bool to 8 for the
    /// user data. A cell put in between shifts the indexes used in TestRead and TestWrite.
    /// </summary>
    ValueList Make()
    {
        var list = ValueList.Get();
        list.AddBool(true);
        list.AddInt32(10);
        list.AddInt64(20);
        list.AddFloat(20);
        list.AddDouble(30);
        list.AddString(Text);
        list.AddWideStr(Text);
        list.AddObject(ObjectID.zero);
        list.AddUserData(_data);
        return list;
    }
}

/// <summary>The same with the list whose cells convert.</summary>
sealed class VarListTest
{
    /// <summary>
    /// Equal to the text in ValueListTest; with another length the two lists would no longer do the
    /// same work.
    /// </summary>
    const string Text = "lanterns";

    readonly byte[] _data = new byte[10];

    /// <summary>
    /// Making, filling and giving back are timed together, as in the other class.
    /// </summary>
    public long TestCreate(int nCount)
    {
        var start = Stopwatch.GetTimestamp();
        for (var i = 0; i < nCount; i++)
            Make().Collect();
        return Stopwatch.GetTimestamp() - start;
    }

    /// <summary>
    /// Making the list and Collect stay outside the timed part.
    /// </summary>
    public long TestRead(int nCount)
    {
        var list = Make();
        var start = Stopwatch.GetTimestamp();
        for (var i = 0; i < nCount; i++)
        {
            list.GetBool(0, true);
            list.GetInt32(1, 10);
            list.GetInt64(2, 20);
            list.GetFloat(3, 20);
            list.GetDouble(4, 30);
            list.GetString(5, Text);
            list.GetWideStr(6, Text);
            list.GetObject(7, ObjectID.zero);
            list.GetUserData(8, _data);
        }
        var ticks = Stopwatch.GetTimestamp() - start;
        list.Collect();
        return ticks;
    }

    /// <summary>
    /// Setters run on one list that exists already, so bytes counted here come mainly from the
    /// writes, not from making lists.
    /// </summary>
    public long TestWrite(int nCount)
    {
        var list = Make();
        var start = Stopwatch.GetTimestamp();
        for (var i = 0; i < nCount; i++)
        {
            list.SetBool(0, true);
            list.SetInt(1, 10);
            list.SetInt64(2, 20);
            list.SetFloat(3, 20);
            list.SetDouble(4, 30);
            list.SetString(5, Text);
            list.SetWideStr(6, Text);
            list.SetObject(7, ObjectID.zero);
            list.SetUserData(8, _data);
        }
        var ticks = Stopwatch.GetTimestamp() - start;
        list.Collect();
        return ticks;
    }

    /// <summary>
    /// Must keep the same nine cells in the same order as ValueListTest.Make, or the indexes and
    /// the comparison break.
    /// </summary>
    VarList Make()
    {
        var list = VarList.GetVarList();
        list.AddBool(true);
        list.AddInt(10);
        list.AddInt64(20);
        list.AddFloat(20);
        list.AddDouble(30);
        list.AddString(Text);
        list.AddWideStr(Text);
        list.AddObject(ObjectID.zero);
        list.AddUserData(_data);
        return list;
    }
}
