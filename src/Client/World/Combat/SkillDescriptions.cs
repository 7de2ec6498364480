using System.Globalization;
using System.Text.RegularExpressions;

namespace Vela.Client;

/// <summary>A skill of any kind, as the player reads about it.</summary>
public sealed class SkillInfo
{
    /// <summary>The skill; of a passive one, without the level.</summary>
    public string SkillID = "";
    /// <summary>What was asked for.</summary>
    public string sSkillID = "";
    public string SkillIcon = "";
    public int SkillLevel;
    /// <summary>The role has it, at this level or higher.</summary>
    public bool isActive;
    public string SkillName = "", SkillDec = "", SkillDecs = "", SkillType = "";
}

/// <summary>What a row or cell with a skill is told to show.</summary>
public sealed class SkillParam
{
    /// <summary>Gets the row or cell that was tapped.</summary>
    public delegate void ClickCallBack(object item);

    public string ID = "", sID = "", Name = "", Icon = "";
    public int Level;
    public string SkillType = "";
    public bool isActive, isLock;
    public string LockInfo = "";
    /// <summary>The step of <see cref="element"/> at which it is there; 0 when it has to be learned.</summary>
    public int UnLockcondition;
    public ElementItem? element;
    public bool showTips, showContent;
    public string Dec = "", Other = "";
    public ClickCallBack? onClick;

    /// <summary>What the next level of a passive skill costs; empty for the last one.</summary>
    public string NextCost => PassiveSkillData.GetTpl($"{ID}{Level + 1:000}")?.ConsumeItem ?? "";

    /// <summary>The role may have learned more of it.</summary>
    public void ReadLevel()
    {
        if (ObjectManager.mRole?.AutoGetSkillInfo(sID, 0) is { } info)
            (Level, isActive) = (info.SkillLevel, info.isActive);
    }
}

public sealed partial class SkillUpgradeClientData // descriptions with the numbers of a level
{
    [GeneratedRegex(@"\{([^{}]+)\}")] private static partial Regex Value { get; }
    [GeneratedRegex(@"\[([^\[\]]+)\]")] private static partial Regex Sum { get; }

    /// <summary>
    /// Fills a description in: "{$data1}" with the skill's number of that name, "{@Level}" with the role's property, "{*name}" with a
    /// value of another object, and then "[2*3]" with the result. Without a row for the level it stays as it is.
    /// </summary>
    public string GetSkillDec(string id, int lv, string dec, object? customObject = null)
    {
        if (GetTplByIDAndLv(id, lv) is not { } row)
            return dec;
        var filled = Value.Replace(dec, match => match.Groups[1].Value is [var source, .. var name] ? source switch
        {
            '$' => Read(row, name),
            '@' => OfRole(name),
            '*' => Read(customObject, name),
            _ => "",
        } : "");
        return Sum.Replace(filled, static match => UtilTools.CalcExpress(match.Groups[1].Value).ToString("G15", CultureInfo.InvariantCulture));
    }

    static string OfRole(string property)
    {
        var value = 0;
        ObjectManager.mRole?.mDataObject?.QueryPropInt(property, ref value);
        return value.ToString();
    }

    static string Read(object? source, string name)
    {
        var type = source?.GetType();
        var value = type?.GetField(name)?.GetValue(source) ?? type?.GetProperty(name)?.GetValue(source);
        if (value is null)
            LogHelper.Warning($"[Skill] a description asks for {name}, which {type?.Name ?? "nothing"} has not");
        return Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";
    }
}

public partial class CRoleObject // skills by their numbers alone
{
    /// <summary>What the player reads of an active skill, or of a passive one at the level that its last three digits name.</summary>
    /// <param name="preview">Other than 0: as if the role had it at that level.</param>
    /// <returns>None when there is no such skill.</returns>
    public SkillInfo? AutoGetSkillInfo(string id, int preview) => GetSkillInfo(id) is { } skill ? DescribeActive(skill) : DescribePassive(id, preview != 0);

    static SkillInfo DescribeActive(SkillMainTpl skill)
    {
        var learned = Instance.Get<SkillDataView>()?.GetSkillById(skill.ID);
        return Describe(skill.ID, skill.SkillType, StringType.SkillName, StringType.SkillDecc,
            new() { SkillID = skill.ID, SkillIcon = skill.sIcon, SkillLevel = learned?.level ?? 0, isActive = learned is not null });
    }

    SkillInfo? DescribePassive(string id, bool asOwned)
    {
        const int levels = 1000;
        if (!int.TryParse(id, out var number) || PassiveSkillRegData.GetTpl((number / levels).ToString()) is not { } skill)
            return null;
        var level = number % levels;
        var learned = passiveSkillRecordData.GetPassiveSkillInfoByID(number / levels);
        return Describe(id, skill.SkillForm, StringType.PassiveSkillName, StringType.PassiveSkillDec, new()
        {
            SkillID = skill.ID, SkillIcon = skill.sIcon, SkillLevel = asOwned ? level : learned?.level ?? 0, isActive = asOwned || learned?.level >= level,
        });
    }

    static SkillInfo Describe(string id, int form, StringType name, StringType description, SkillInfo info)
    {
        (info.sSkillID, info.SkillType) = (id, GetString(form, StringType.SkillForm));
        (info.SkillName, info.SkillDec) = (GetString(id, name), GetString(id, description));
        info.SkillDecs = GetStringIfAny(id, StringType.SkillDecs) ?? info.SkillDec;
        return info;
    }
}
