namespace Vela.Client;

/// <summary>What pages say of a guard.</summary>
static class GuardShow
{
    const int HundredPercent = 100; // rates count in parts of ten thousand
    /// <summary>They float, and are small: it has no stand, and looks at them from near.</summary>
    const string Stage = "GuardSceneBox";

    public static BasePropTpl? PackOf(string? id) => id is not null && GuardData.GetTpl(id) is { } row ? TemplateManager.GetTemplateData<GuardPackData>()?.GetTemplate(row.BasePackage, allowNull: true) : null;

    /// <summary>How much more experience it brings; 0 for none.</summary>
    public static int Bonus(string? id) => UtilsProp.TranlateBasePack(PackOf(id), 1)?.GetValueOrDefault("ExpAdd") ?? 0;
    public static int BonusPercent(string? id) => Bonus(id) / HundredPercent;

    /// <summary>What time it has left, in its largest unit.</summary>
    /// <param name="seconds">More than 0.</param>
    public static (string Key, int Count) TimeLeft(long seconds)
    {
        var (days, hours) = (GuardTipsPanel.GetRemainningDay(seconds), GuardTipsPanel.GetRemainningHour(seconds));
        return days >= 1 ? ("LimitTime", days) : hours >= 1 ? ("LimitTime1", hours) : ("LimitTime2", Math.Max((int)(seconds / 60), 1));
    }

    public static string TimeLeftText(long endTime)
    {
        if (UtilTools.GetRemainingTime(endTime) is not (> 0 and var seconds))
            return GetString("OutOfDate", StringType.GuardTips);
        var (key, count) = TimeLeft(seconds);
        return GetString(key, StringType.GuardTips, [count]);
    }

    /// <summary>It follows the role from now on.</summary>
    public static void Present(string id)
    {
        if (GuardData.GetTpl(id) is not { } row)
            return;
        var pack = PackOf(id);
        CommonShowPanel.Show(new()
        {
            modelID = row.AvatarID,
            resourcePath = UtilTools.GetResourceAssetPath((ushort)row.AvatarID),
            modelStage = Stage,
            strName = GetString(id, StringType.ItemName),
            strDesc = GetString(id, StringType.ItemDec2),
            strBtnName = Local("Sure"),
            time = 10,
            dicPorps = pack?.GetPropsListWithoutZero(),
        });
    }

    public static void ShowModel(UISceneBox stage, string? id)
    {
        if (id is not null && GuardData.GetTpl(id) is { } row)
            Instance.Get<AssemblerControl>()!.LoadUIModelByResPath(AssemblerControl.LoadModelEnum.Default, Stage, 1, stage, UtilTools.GetResourceAssetPath((ushort)row.AvatarID), null, isChangeRot: true);
    }
}
