/*
 * Keeps the data of each special activity under its number and answers how long it still runs. New
 * picks the class for a type, AddData stores the filled object, and views and badges fetch it by
 * GetOPAData. The panel type and the mark for having been looked at are kept apart, so both
 * outlive DelData. All of it is static state shared by the whole client, emptied by ClearAllData.
 */
using System.Globalization;
using static Vela.Client.OPActivityType;

namespace Vela.Client;

/// <summary>What the server has told of the special activities, by their numbers, until the scene changes.</summary>
[OfRole]
public static class OPAManager
{
    static readonly Dictionary<int, OPADataBase> dicOPADatas = [];
    /// <summary>Also of those that have gone: their buttons go by it.</summary>
    static readonly Dictionary<int, OPAPanelType> dicOPAUIDatas = [];
    /// <summary>Those that the player has looked at.</summary>
    static readonly HashSet<int> listClickedRP = [];

    public static IReadOnlyDictionary<int, OPADataBase> DicOpaDatas => dicOPADatas;

    public static void AddData(int id, OPADataBase data) => (dicOPADatas[id], dicOPAUIDatas[id]) = (data, data.Panel);

    /// <summary>
    /// Takes out the data alone: GetOPAPanelType must still answer for the number afterwards. An
    /// unknown number does nothing.
    /// </summary>
    public static void DelData(int id)
    {
        if (dicOPADatas.Remove(id, out var data))
            data.Release();
    }

    /// <summary>
    /// Null both for an unknown number and for data of another class than the one asked for.
    /// </summary>
    public static T? GetOPAData<T>(int id) where T : OPADataBase => dicOPADatas.GetValueOrDefault(id) as T;
    public static OPAPanelType GetOPAPanelType(int id) => dicOPAUIDatas.GetValueOrDefault(id);

    /// <summary>
    /// Releases the data before dropping it, and leaves alone what the player has looked at.
    /// </summary>
    public static void ClearOPAData()
    {
        foreach (var data in dicOPADatas.Values)
            data.Release();
        dicOPADatas.Clear();
        dicOPAUIDatas.Clear();
    }

    public static void ClearAllData()
    {
        ClearOPAData();
        listClickedRP.Clear();
    }

    public static void AddORARPState(int key) => listClickedRP.Add(key);
    public static bool CheckClicked(int key) => listClickedRP.Contains(key);
    public static void DelOPARPState(int key) => listClickedRP.Remove(key);

    /// <summary>Seconds until it closes for today, ends or, in <see cref="OPActivityState.OPA_STATE_END"/>, goes. 0 or less when that has passed.</summary>
    public static long GetOPATimeDown(OPADataBase data, int state)
    {
        // Hours of the day go before dates: with them, neither the state nor the end date is
        // looked at. ConvertTime fills both arrays with the same length, which the loop relies on.
        if (data is { ActivityStartAt: { } starts, ActivityEndAt: { Length: > 0 } ends })
        {
            var now = UtilTools.GetLocalTotleSecond();
            for (var i = 0; i < starts.Length; i++)
                if (starts[i] <= now && now < ends[i])
                    return UtilTools.Lasting(ends[i] - now);
            return 0;
        }
        // Both sides are wall clock seconds since the year 1. A date that can't be read counts as
        // 0 and so gives a large negative number.
        var left = GetTime(state == (int)OPActivityState.OPA_STATE_END ? data.ActivityCleanTime : data.ActivityEndTime) - UtilTools.GetLocalDataTime().Ticks / TimeSpan.TicksPerSecond;
        return left > 0 ? UtilTools.Lasting(left) : left;
    }

    /// <summary>Seconds since the year 1. What can't be read has passed long ago.</summary>
    public static long GetTime(string timeStr) => DateTime.TryParse(timeStr, CultureInfo.InvariantCulture, out var time) ? time.Ticks / TimeSpan.TicksPerSecond : 0;

    /// <summary>
    /// Races share one class and are caught by the last arm; the wedding race isn't among those of
    /// IsRace and needs its own. A type without data gives null, which the caller must expect.
    /// </summary>
    internal static OPADataBase? New(OPActivityType type) => type switch
    {
        OPACTIVITY_TYPE_TOTAL_CHARGE or OPACTIVITY_TYPE_TOTAL_CONSUME => new OPATotalData(),
        OPACTIVITY_TYPE_LIMIT_SHOP => new OPALimitShopData(),
        OPACTIVITY_TYPE_TOTAL_LOGIN => new OPAAccLoginData(),
        OPACTIVITY_TYPE_EXCHANGE => new OPAExchangeData(),
        OPACTIVITY_TYPE_OPEN_SERVER => new OPAOpenServerData(),
        OPACTIVITY_TYPE_LIMIT_CHARGE => new OPALimitChargeData(),
        OPACTIVITY_TYPE_MAKE_MONEY => new MakeMoneyInfo(),
        OPACTIVITY_TYPE_LIMIT_BOSS => new OPALimitBossData(),
        OPACTIVITY_TYPE_FESTIVE_EXCHANGE => new OPATreatureData(),
        OPACTIVITY_TYPE_PRIZE_WHEEL => new OPAPrizeWheelData(),
        OPACTIVITY_TYPE_ACCU_DAY_CHARGE => new OPAConChargeData(),
        OPACTIVITY_TYPE_GUILD => new OPAGuildData(),
        OPACTIVITY_TYPE_EXP_RATE => new OPADoubleExpData(),
        OPACTIVITY_TYPE_GOTO => new OPANormalParticpateData(),
        OPACTIVITY_TYPE_RANK_WEDDING => new OPAMarryData(),
        _ => type.IsRace() ? new OPARankData() : null,
    };
}

public sealed partial class FrameDriver
{
    partial void ClearOperations() => OPAManager.ClearAllData();
}
