/*
 * Reads the JSON that describes single pieces: their grade and extra properties, pets, and refined
 * slots. Most readers parse the text with ReadJson and pick it apart with Member, Elements, Rows
 * and Number. These accept an undefined element and pass on nothing, so calls can be chained
 * without checks between them. ReadGrade walks the raw bytes instead and has to look for colour
 * and stars in the same place as HandlePropJson. Broken text is logged through WarnOfBroken and
 * then treated as absent.
 */
using System.Buffers;
using System.Text;
using System.Text.Json;

namespace Vela.Client;

// What the server tells of one piece as JSON. It comes with goods of other players: whatever is missing or broken there
// counts as 0 or is left out.
public static partial class UtilsItem
{
    /// <summary>A pet of another player.</summary>
    public class ThirdPetData
    {
        public string strId = "";
        public int level, gift, character, curLift, curExp, battleAbility, maxHP, maxMP, maxExp;
        public int Str, Int, Dex, Sta, Spi;
        public int PAtk, MAtk, PDef, MDef, HitR, Miss, Crit, Toug, PhysPenet, MagicPenet, PhysParry, MagicParry;
        public List<PetSkillRecordItem> petSkillRecord = [];
        /// <summary>By their quality.</summary>
        public Dictionary<int, List<PetPillRecordItem>> PetPillRecord = [];
    }

    /// <summary>An item with the colour, star and extra properties of the piece.</summary>
    public static ItemInfo? HandlePropJson(string? packageStr, string itemId)
    {
        // Without an object of props the item stays as its id alone describes it.
        if (Member(ReadJson(packageStr), "props") is not { ValueKind: JsonValueKind.Object } props)
            return GetItemInfo(itemId, 0);
        // Packs both numbers into one quality: ColorLevel 5 and Star 3 give 53, which GetItemInfo
        // takes apart again. This relies on stars being a single digit.
        var info = GetItemInfo(itemId, Number(Member(props, "Star")) + Number(Member(props, "ColorLevel")) * 10);
        // Writing to the item is allowed because GetItemInfo hands out a description that the
        // caller may change. ToString keeps an object or array as its JSON text.
        if (info is EquipItemInfo equipment && Member(props, "ModifyAddPackage") is { ValueKind: not JsonValueKind.Undefined } extras)
            equipment.strModifyPackage = extras.ToString();
        return info;
    }

    /// <summary>The colour level and the stars of a piece. Thousands may come at once, so nothing is made of the rest.</summary>
    public static (int Color, int Star) ReadGrade(string packageStr)
    {
        // The maximum is computed from the length alone, so the text surely fits: 100 characters
        // ask for 303 bytes. The rented array may be longer and hold old bytes, hence only the
        // part just written is read.
        var text = ArrayPool<byte>.Shared.Rent(Encoding.UTF8.GetMaxByteCount(packageStr.Length));
        try
        {
            return ReadGrade(text.AsSpan(0, Encoding.UTF8.GetBytes(packageStr, text)));
        }
        catch (JsonException e)
        {
            WarnOfBroken(e);
            // A grade found before the break is dropped too, so the result is never half read.
            return default;
        }
        finally
        {
            // Runs after broken JSON as well. The result is two plain numbers, so nothing points
            // into the buffer any more.
            ArrayPool<byte>.Shared.Return(text);
        }
    }

    static (int Color, int Star) ReadGrade(ReadOnlySpan<byte> json)
    {
        // In {"props":{"Star":3}} the reader reports depth 1 at the name props and depth 2 at
        // Star.
        const int members = 1, membersOfProps = 2; // so deep
        var (color, star, isInProps) = (0, 0, false);
        for (var reader = new Utf8JsonReader(json); reader.Read();)
        {
            if (reader.TokenType != JsonTokenType.PropertyName)
                continue;
            // Each outer name sets the flag anew, so a Star inside another member, such as
            // records, is not taken for the piece's own.
            if (reader.CurrentDepth == members)
                isInProps = reader.ValueTextEquals("props"u8);
            else if (isInProps && reader.CurrentDepth == membersOfProps && reader.ValueTextEquals("ColorLevel"u8))
                color = NextNumber(ref reader);
            else if (isInProps && reader.CurrentDepth == membersOfProps && reader.ValueTextEquals("Star"u8))
                star = NextNumber(ref reader);
        }
        return (color, star);
    }

    /// <summary>
    /// Expects the reader to stand on a member's name and moves it on to the value. The reader is a
    /// struct: without ref only a copy would move.
    /// </summary>
    static int NextNumber(ref Utf8JsonReader reader)
    {
        reader.Read();
        return reader.TokenType switch
        {
            JsonTokenType.Number => reader.TryGetInt32(out var number) ? number : 0,
            JsonTokenType.String => TemplateUtilTools.IntParse(reader.GetString()),
            _ => 0,
        };
    }

    public static ThirdPetData HandlePetPropJson(string? packageStr, string strId)
    {
        var package = ReadJson(packageStr);
        var props = Member(package, "props");
        int Prop(string name) => Number(Member(props, name));
        // The quoted names are those of the package and differ from the fields in places, as Hit
        // does from HitR. A mistyped one raises no error, it only reads as missing.
        var pet = new ThirdPetData
        {
            strId = strId, level = Prop("Level"), gift = Prop("Gift"), character = Prop("Character"), battleAbility = Prop("BattleAbility"),
            curLift = Prop("CurLife"), curExp = Prop("CurExp"), maxHP = Prop("MaxHP"), maxMP = Prop("MaxMP"),
            Str = Prop("Str"), Int = Prop("Ing"), Dex = Prop("Dex"), Sta = Prop("Sta"), Spi = Prop("Spi"),
            PAtk = Prop("PhysAttack"), MAtk = Prop("MagicAttack"), PDef = Prop("PhysDefend"), MDef = Prop("MagicDefend"),
            HitR = Prop("Hit"), Miss = Prop("Miss"), Crit = Prop("Crit"), Toug = Prop("Toug"),
            PhysPenet = Prop("PhysPenetrate"), MagicPenet = Prop("MagicPenetrate"), PhysParry = Prop("PhysParry"), MagicParry = Prop("MagicParry"),
        };
        var records = Member(package, "records");
        foreach (var row in Rows(Member(records, "pet_skill_rec"), columns: 1))
            pet.petSkillRecord.Add(new() { PetSkillID = row[0].ToString(), skillTpl = PetSkillData.GetTpl(row[0].ToString()) });
        // Shorter rows are skipped, which keeps the indexes up to 3 valid. A row [2,"7",5,3] is
        // listed under quality 3.
        foreach (var row in Rows(Member(records, "pet_alchemic_rec"), columns: 4))
        {
            var pill = new PetPillRecordItem { PetPillIndex = Number(row[0]), PetPillID = row[1].ToString(), PetPillLevel = Number(row[2]), PetPillQuality = Number(row[3]) };
            if (!pet.PetPillRecord.TryGetValue(pill.PetPillQuality, out var pills))
                pet.PetPillRecord[pill.PetPillQuality] = pills = [];
            pills.Add(pill);
        }
        return pet;
    }

    /// <summary>Refined properties as the player reads them, in their colours.</summary>
    public static Dictionary<string, string> ParseRefineProps(string? jsonStr)
    {
        var found = new Dictionary<string, string>();
        // If two slots carry the same property, the first one stays; Add would throw here.
        foreach (var slot in ReadRefined(jsonStr).Where(static slot => slot.IsOpen))
            found.TryAdd(slot.Name, GetRefineColorStr(slot.Name, slot.Value, slot.Color));
        return found;
    }

    /// <summary>Refined properties: ten times their value, and their colour.</summary>
    public static Dictionary<string, int> ParseRefineProps1(string? jsonStr)
    {
        var found = new Dictionary<string, int>();
        // A value of 25 in colour 4 is stored as 254: dividing by 10 gives the value and the
        // remainder the colour, as long as the colour is one digit.
        foreach (var slot in ReadRefined(jsonStr).Where(static slot => slot.IsFilled))
            found.TryAdd(slot.Name, slot.Value * 10 + slot.Color);
        return found;
    }

    /// <summary>The slots of a position. The text may have line ends written out as a backslash and an n.</summary>
    public static IEnumerable<BaptiseRecItemInfo> ReadRefined(string? json) =>
        from slot in Elements(ReadJson(json?.Replace("\\n", "")))
        where slot.ValueKind == JsonValueKind.Object
        select new BaptiseRecItemInfo
        {
            // The query is lazy, so each pass over it makes new slot objects, and changes to them
            // are lost on the next pass.
            Close = Number(Member(slot, "close")), Index = Number(Member(slot, "index")), Lock = Number(Member(slot, "lock")),
            Name = Member(slot, "name").ToString(), Value = Number(Member(slot, "value")), Color = Number(Member(slot, "color")),
        };

    /// <summary>The members of an object as texts; none of anything else.</summary>
    public static Dictionary<string, string> ReadMembers(string? json) =>
        ReadJson(json) is { ValueKind: JsonValueKind.Object } found ? JsonUtil.JsonParamsToDictionary(found.GetRawText()) : [];

    static JsonElement ReadJson(string? json)
    {
        if (string.IsNullOrEmpty(json))
            return default;
        try
        {
            // An element made this way owns its data, so there is no document to dispose of.
            return JsonSerializer.Deserialize<JsonElement>(json);
        }
        catch (JsonException e)
        {
            WarnOfBroken(e);
            return default;
        }
    }

    static void WarnOfBroken(JsonException e) => LogHelper.Warning($"[Item] a piece is told in broken JSON: {e.Message}");

    /// <summary>
    /// TryGetProperty throws on anything but an object, so the kind is checked first.
    /// </summary>
    static JsonElement Member(JsonElement json, string name) => json.ValueKind == JsonValueKind.Object && json.TryGetProperty(name, out var member) ? member : default;

    static IEnumerable<JsonElement> Elements(JsonElement json) => json.ValueKind == JsonValueKind.Array ? json.EnumerateArray() : [];

    static IEnumerable<JsonElement> Rows(JsonElement table, int columns) =>
        Elements(table).Where(row => row.ValueKind == JsonValueKind.Array && row.GetArrayLength() >= columns);

    /// <summary>
    /// ToString gives the same text for 5 and "5", so numbers may come quoted or bare.
    /// </summary>
    static int Number(JsonElement json) => TemplateUtilTools.IntParse(json.ToString());
}
