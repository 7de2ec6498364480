using System.Globalization;

namespace Vela.Client;

public enum PetBlood { Normal = 1, Mythical = 2 }
public enum PetBreed { Normal = 1, Variation = 2 }
public enum PetCategory { Damage = 1, Assist = 2, Tank = 3 }
/// <summary>How good an aptitude is among those of its kind.</summary>
public enum PetGiftType { Stupid = 1, Mediocre, Exceptional, Outstanding, Perfect }
public enum PetCharacter { Hostile = 1, Forbear = 2, Friendly = 3 }

/// <summary>A pet of the role as the server tells of it.</summary>
public sealed class PetData
{
    /// <summary>The same wherever it lies.</summary>
    public string uid = "";
    /// <summary>Its place among the role's pets, by which requests name it.</summary>
    public int index;
    /// <summary>Its row in <see cref="PetConfigData"/>.</summary>
    public string petID = "";
    public int petLevel, petGift, petCharacter, petBattleAbility, petTravelTimes;
    /// <summary>1 while it is out with the role.</summary>
    public int petState;
    /// <summary>When it fell last, in the server's milliseconds.</summary>
    public long deadTime;
    /// <summary>1 when the player has called it back.</summary>
    public int isHandRest;
    public int curLife;
    public long curExp, curHP, maxHP;
    public int Str, Int, Dex, Sta, Spi, PAtk, MAtk, PDef, MDef, HitR, Miss, Crit, Toug, PhysPenet, MagicPenet, PhysParry, MagicParry;

    /// <summary>By the rows of the server's records.</summary>
    public SortedDictionary<int, PetSkillRecordItem> PetSkillRecord { get; } = [];
    /// <inheritdoc cref="PetSkillRecord"/>
    public SortedDictionary<int, PetPillRecordItem> PetPillRecord { get; } = [];
    /// <summary>The same by the kind of their places.</summary>
    public Dictionary<int, SortedDictionary<int, PetPillRecordItem>> PetPills { get; } = [];

    string _givenName = "";

    /// <summary>As the player calls it, or else as its kind is called.</summary>
    public string petName => _givenName.Length > 0 ? _givenName : GetString(petID, StringType.PetName);

    // Of its kind and level

    public PetConfigTpl? Kind => PetConfigData.GetTpl(UtilTools.IntParse(petID));
    public int ModelID => Kind?.Only ?? 0;
    public string petIcon => Kind?.sIcon ?? "";
    public int petCarryLv => Kind?.CarryLevel ?? 0;
    public int maxLife => Kind?.Life ?? 0;
    public PetBlood petBlood => (PetBlood)(Kind?.Blood ?? 0);
    public PetBreed petBreed => (PetBreed)(Kind?.Category ?? 0);
    public PetCategory Category => (PetCategory)(Kind?.Lean ?? 0);
    public string petBaptiseCost => Kind?.sBaptiseConsume ?? "";
    public PetGiftType GiftType => (PetGiftType)GetGiftType(petGift, Kind);
    public long maxExp => PetUpgradeData.GetTpl((byte)petLevel)?.UpgradeExp ?? 0;
    public long allExp => PetUpgradeData.GetTpl((byte)petLevel)?.TotalExp ?? 0;

    /// <summary>The grade of an aptitude, from 1; 1 also for one that is in none.</summary>
    public static int GetGiftType(int gift, PetConfigTpl? kind)
    {
        var grade = 0;
        foreach (var (least, most) in kind?.Grades ?? [])
        {
            grade++;
            if (gift >= least && gift <= most)
                return grade;
        }
        return 1;
    }

    /// <summary>The aptitudes of each grade as the player reads them.</summary>
    public List<string> GetGiftRage() => [.. (Kind?.Grades ?? []).Select(static grade => string.Create(CultureInfo.InvariantCulture, $"{grade.Least}-{grade.Most}"))];

    /// <summary>It can get another aptitude.</summary>
    public bool CheckBaptise() => Kind?.Grades.Skip(1).Any() == true;

    public bool HasSkill(string id) => PetSkillRecord.Values.Any(skill => skill.PetSkillID == id);

    /// <summary>The skill that a pill works on; none when the pet has none of them.</summary>
    public string? GetSkillIDMatchPill(string pillid) => pillid.Length == 0 ? null : PetAlchemicData.GetTpl(UtilTools.IntParse(pillid))?.FindSkill(HasSkill);

    /// <summary>So many seconds the player's clock may be behind the server's: a pet that falls "later" has just fallen.</summary>
    const int MostBehind = 5;

    /// <summary>Whole seconds since it fell, as everybody counts them.</summary>
    public long SecondsSinceDeath => PetRules.SecondsBetween(deadTime, UtilTools.ServerNowTicks()) is var seconds and (< -MostBehind or >= 0) ? seconds : 0;

    // What the server tells

    internal void Read(IGameObject o)
    {
        Text("UniqueID", ref uid);
        Text("Config", ref petID);
        Text("PetName", ref _givenName);
        o.QueryPropInt("Level", ref petLevel);
        o.QueryPropInt("Gift", ref petGift);
        o.QueryPropInt("Character", ref petCharacter);
        o.QueryPropInt("State", ref petState);
        o.QueryPropInt("BattleAbility", ref petBattleAbility);
        o.QueryPropInt("TravelTimes", ref petTravelTimes);
        o.QueryPropInt("CurLife", ref curLife);
        o.QueryPropInt("HandRest", ref isHandRest);
        o.QueryPropInt64("DeadTime", ref deadTime);
        o.QueryPropInt64("CurExp", ref curExp);
        o.QueryPropInt64("HP", ref curHP);
        o.QueryPropInt64("MaxHP", ref maxHP);
        o.QueryPropInt("Str", ref Str);
        o.QueryPropInt("Ing", ref Int);
        o.QueryPropInt("Dex", ref Dex);
        o.QueryPropInt("Sta", ref Sta);
        o.QueryPropInt("Spi", ref Spi);
        o.QueryPropInt("PhysAttack", ref PAtk);
        o.QueryPropInt("MagicAttack", ref MAtk);
        o.QueryPropInt("PhysDefend", ref PDef);
        o.QueryPropInt("MagicDefend", ref MDef);
        o.QueryPropInt("Hit", ref HitR);
        o.QueryPropInt("Miss", ref Miss);
        o.QueryPropInt("Crit", ref Crit);
        o.QueryPropInt("Toug", ref Toug);
        o.QueryPropInt("PhysPenetrate", ref PhysPenet);
        o.QueryPropInt("MagicPenetrate", ref MagicPenet);
        o.QueryPropInt("PhysParry", ref PhysParry);
        o.QueryPropInt("MagicParry", ref MagicParry);

        void Text(string name, ref string value) => o.QueryPropString(name, ref value);
    }

    /// <param name="without">A row that is about to go; those behind it move up.</param>
    internal void ReadSkills(GameTable record, int without = -1)
    {
        PetSkillRecord.Clear();
        foreach (var (place, row) in Rows(record, without))
            PetSkillRecord[place] = new() { PetSkillID = row.GetString(0, ""), skillTpl = PetSkillData.GetTpl(row.GetString(0, "")) };
    }

    /// <inheritdoc cref="ReadSkills"/>
    internal void ReadPills(GameTable record, int without = -1)
    {
        PetPillRecord.Clear();
        PetPills.Clear();
        foreach (var (place, row) in Rows(record, without))
        {
            var pill = new PetPillRecordItem { PetPillIndex = row.GetInt32(0, 0), PetPillID = row.GetString(1, ""), PetPillLevel = row.GetInt32(2, 0), PetPillQuality = row.GetInt32(3, 0) };
            PetPillRecord[place] = pill;
            if (!PetPills.TryGetValue(pill.PetPillQuality, out var ofKind))
                PetPills[pill.PetPillQuality] = ofKind = [];
            ofKind[place] = pill;
        }
    }

    static IEnumerable<(int Place, ValueList Row)> Rows(GameTable record, int without)
    {
        var place = 0;
        for (var row = 0; row < record.GetRowCount(); row++)
            if (row != without)
                yield return (place++, record.GetRow(row)!);
    }
}
