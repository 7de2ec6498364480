/*
 * Keeps the role's wheel numbers up to date. Each handler first reads its changed property into
 * the field and then runs the matching callbacks, so listeners already find the new value there.
 */
namespace Vela.Client;

public partial class CRoleObject // how it stands with the lucky wheel
{
    public int rouletteFreeNum, rouletteDayTotalNum, rouletteLevel;
    public long rouletteLastTime;

    public UserDelegate rouletteFreeCallback { get; } = new();
    public UserDelegate rouletteCountDownCallback { get; } = new();
    public UserDelegate rouletteTotalNumUpdateCallback { get; } = new();
    public UserDelegate rouletteLevelUpdateCallback { get; } = new();

    partial void OnRouletteNumUpdate(string name)
    {
        Read("RouletteNum", ref rouletteFreeNum);
        rouletteFreeCallback.ExecuteCalls([]);
    }

    partial void OnRouletteLastTimeUpdate(string name)
    {
        Read("RouletteLastTime", ref rouletteLastTime);
        rouletteCountDownCallback.ExecuteCalls([]);
    }

    partial void OnRouletteDayMaxUpdate(string name)
    {
        Read("RouletteDayMax", ref rouletteDayTotalNum);
        rouletteTotalNumUpdateCallback.ExecuteCalls([]);
    }

    /// <summary>The player hears of each new level once on this device.</summary>
    partial void OnRouletteLevelUpdate(string name)
    {
        Read("RouletteLevel", ref rouletteLevel);
        var key = Name + "RouletteLevel";
        // A level counts as new only above the highest one stored for this role name, and 1 is
        // assumed when nothing is stored. With 1 stored, a jump to 3 gives a single message, for
        // 3, and stores 3; a later update to 2 or 3 stays silent.
        if (rouletteLevel > Preferences.GetInt(key, 1))
        {
            SystemText.ShowNoneSystemText(Local("DailyTurntablePanel_AwardsLevelUp", rouletteLevel), 2);
            Preferences.SetInt(key, rouletteLevel);
        }
        rouletteLevelUpdateCallback.ExecuteCalls([]);
    }
}
