namespace Vela.RedPoint;

/// <summary>The role has all cards of an entry that isn't active yet.</summary>
public sealed class CatalogTotalRPNode : RedPointNode
{
    CRoleObject? _role;

    /// <summary>By entry and by chapter.</summary>
    public Dictionary<int, bool> pointDic { get; private set; } = [];
    /// <inheritdoc cref="pointDic"/>
    public Dictionary<int, bool> chapterPointDic { get; } = [];
    /// <summary>They were looked at anew.</summary>
    public UserDelegate userDelegate { get; private set; } = new();

    static CatalogDataView Cards => Client.Instance.Get<CatalogDataView>()!;

    public override void SetListeners()
    {
        base.SetListeners();
        (pointDic, userDelegate, _role) = ([], new(), ObjectManager.mRole);
        Cards.packDataDelegate.AppendCalls(OnCardsChanged);
        _role?.CatalogActiveRecordData.RegistCallback(OnEntryChanged);
        if (_role is not null)
            BindPropManager.BindProp(_role, "Level", OnLevelChanged, FirstCall: false);
    }

    public override void UnsetListeners()
    {
        base.UnsetListeners();
        Cards.packDataDelegate.RemoveCalls(OnCardsChanged);
        _role?.CatalogActiveRecordData.UnRegistCallback(OnEntryChanged);
        if (_role is not null)
            BindPropManager.UnBindProp(_role, "Level", OnLevelChanged);
        _role = null;
    }

    void OnCardsChanged(Args? args) => Evaluate();
    void OnEntryChanged(RecordMode mode, int key, CatalogActiveRecordItem item) => Evaluate();
    void OnLevelChanged(Client.Core.IGameSceneObject? role) => Evaluate();

    public override void OnEvaluate()
    {
        base.OnEvaluate();
        ShowRed = false;
        pointDic = [];
        foreach (var chapter in TemplateManager.GetTemplateData<CatalogActiveData>()?.GetAll() ?? [])
        {
            if (_role is null || chapter.LimitLv > _role.mLevel)
                continue;
            var isReady = false;
            foreach (var entry in chapter.ChapterItems)
                if (!_role.CatalogActiveRecordData.HasKey(entry.id))
                    isReady |= pointDic[entry.id] = BiographyPanel.IsMatchActive(entry);
            ShowRed |= chapterPointDic[chapter.ID] = isReady;
        }
        userDelegate.ExecuteCalls([]);
    }
}
