/*
 * Carries a killing through a flat list of values: Write lays out its fields in a fixed order, and
 * ReadAll takes them back by the same offsets.
 */
namespace Vela.Client;

/// <summary>A player has won against the role: who, when in seconds of the server, and where.</summary>
public readonly record struct DeadDetailInfo(string name, int sex, int job, string guildName, int level, int vipLevel, long deadTime, int deadScene, float x, float y, float z)
{
    const int Values = 11;

    public Args Write() => [new WideStr(name), sex, job, new WideStr(guildName), level, vipLevel, deadTime, deadScene, x, y, z];

    public static List<DeadDetailInfo> ReadAll(ValueList args, int first)
    {
        var all = new List<DeadDetailInfo>();
        // An incomplete record at the end is left out: with first 2 and 25 values, records start
        // at 2 and 13, and the value at 24 is ignored.
        for (var at = first; at + Values <= args.GetCount(); at += Values)
            all.Add(new(args.GetWideStr(at, ""), args.GetInt32(at + 1, 0), args.GetInt32(at + 2, 0), args.GetWideStr(at + 3, ""), args.GetInt32(at + 4, 0), args.GetInt32(at + 5, 0),
                args.GetInt64(at + 6, 0), args.GetInt32(at + 7, 0), MathF.Floor(args.GetFloat(at + 8, 0)), MathF.Floor(args.GetFloat(at + 9, 0)), MathF.Floor(args.GetFloat(at + 10, 0))));
        return all;
    }
}
