/*
 * Works out whether a red point is due because an entry can be activated. IsRed goes through the
 * chapters open at the role's level and notes the result by entry and by chapter; OnEvaluate then
 * tells userDelegate.
 */
namespace Vela.RedPoint;

/// <summary>The role has all cards of an entry that isn't active yet.</summary>
public sealed class CatalogTotalRPNode : RoleRPNode
{
    /// <summary>By entry and by chapter.</summary>
    public Dictionary<int, bool> pointDic { get; } = [];
    /// <inheritdoc cref="pointDic"/>
    public Dictionary<int, bool> chapterPointDic { get; } = [];
    /// <summary>They were looked at anew.</summary>
    public UserDelegate userDelegate { get; } = new();

    /// <summary>
    /// The level counts as well, since it decides which chapters are open.
    /// </summary>
    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [Client.Instance.Get<CatalogDataView>()!.packDataDelegate, role.CatalogActiveRecordData, role.ChangesOf("Level")];

    protected override bool IsRed(CRoleObject role)
    {
        var isRed = false;
        // Active entries are skipped below, so old marks would otherwise stay.
        pointDic.Clear();
        foreach (var chapter in TemplateManager.GetTemplateData<CatalogActiveData>()?.GetAll() ?? [])
        {
            if (chapter.LimitLv > role.mLevel)
                continue;
            var isReady = false;
            foreach (var entry in chapter.ChapterItems)
                if (!role.CatalogActiveRecordData.HasKey(entry.id))
                    isReady |= pointDic[entry.id] = BiographyPanel.IsMatchActive(entry);
            // The assignment runs even if isRed is already true, so every open chapter gets its
            // own value.
            isRed |= chapterPointDic[chapter.ID] = isReady;
        }
        return isRed;
    }

    public override void OnEvaluate()
    {
        base.OnEvaluate();
        userDelegate.ExecuteCalls([]);
    }
}
