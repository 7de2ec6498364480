namespace Vela.Client;

/// <summary>A skill that the role has learned.</summary>
public sealed class SkillDataViewObjectItem
{
    public string skillID = "";
    public int level;
    /// <summary>Charges that are left.</summary>
    public int storageNum = 3;
    /// <summary>So many more are hit at once.</summary>
    public int addHitCount;
    /// <summary>Its place among the skills: a raised one may come before the old one goes.</summary>
    internal string place = "";

    public bool Upgrade(int lv) => lv != 0 && level != 0 && level < lv;
}

/// <summary>The active skills that the role has learned. The server may show it those of other jobs: they don't count.</summary>
public sealed class SkillDataView() : RoleDataView(DataViewRecordNameDefine.SKILLVIEWID)
{
    const int SkillRose = 140001;

    readonly DictionaryEx<string, SkillDataViewObjectItem> _skills = new();

    readonly UserDelegate skillUnLockCallBack = new(), skillModifyCallBack = new(), skillRemoveCallBack = new(), skillAddCallBack = new();
    /// <summary>Gets the id of a skill whose level may have changed.</summary>
    public UserDelegate skillUpgradeCallBack { get; } = new();

    /// <summary>Gets each skill that is learned, as a <see cref="SkillDataViewObjectItem"/>.</summary>
    public void RegistSkillUnLockCallBack(UserDelegate.OnCallBack? callback) => skillUnLockCallBack.AppendCalls(callback);
    public void UnRegistSkillUnLockCallBack(UserDelegate.OnCallBack? callback) => skillUnLockCallBack.RemoveCalls(callback);
    /// <summary>Gets the id of each skill that came or changed.</summary>
    public void RegistSkillModifyCallBack(UserDelegate.OnCallBack? callback) => skillModifyCallBack.AppendCalls(callback);
    public void UnRegistSkillModifyCallBack(UserDelegate.OnCallBack? callback) => skillModifyCallBack.RemoveCalls(callback);
    /// <summary>Gets each skill that goes, as a <see cref="SkillDataViewObjectItem"/>.</summary>
    public void RegistSkillRemoveCallBack(UserDelegate.OnCallBack? callback) => skillRemoveCallBack.AppendCalls(callback);
    public void UnRegistSkillRemoveCallBack(UserDelegate.OnCallBack? callback) => skillRemoveCallBack.RemoveCalls(callback);
    public void RegistSkillAddCallBack(UserDelegate.OnCallBack? callback) => skillAddCallBack.AppendCalls(callback);
    public void UnRegistSkillAddCallBack(UserDelegate.OnCallBack? callback) => skillAddCallBack.RemoveCalls(callback);

    /// <summary>One came, or changed.</summary>
    public IChanging Changes => skillModifyCallBack;

    /// <summary>All of them, by their ids.</summary>
    public IReadOnlyDictionary<string, SkillDataViewObjectItem> skillInfoDic => _skills;

    public SkillDataViewObjectItem? GetSkillById(string skillId) => _skills.TryGetValue(skillId, out var skill) ? skill : null;
    public bool IsUnLock(string skillId) => _skills.ContainsKey(skillId);
    /// <summary>The levels that all skills have gained.</summary>
    public int GetSkillLevel() => _skills.Values.Sum(static skill => skill.level) - 1;

    /// <summary>A new player's skills are taken in anew in each scene.</summary>
    public void OnChangedScene()
    {
        if (ObjectManager.mRole is not { mLevel: <= 1 })
            return;
        foreach (var id in _skills.mList)
            skillRemoveCallBack.ExecuteCalls([_skills[id]]);
        _skills.Clear();
        if (GetView(DataViewRecordNameDefine.SKILLVIEWID) is not { } view)
            return;
        var items = ValueList.Get();
        view.GetObjectKeys(items);
        for (var i = 0; i < items.GetCount(); i++)
            on_view_addObject(DataViewRecordNameDefine.SKILLVIEWID, items.GetString(i, ""));
        items.Release();
    }

    public override void on_create_view(string view_id, int capacity)
    {
        _skills.Clear();
        base.on_create_view(view_id, capacity);
    }

    public override void on_delete_view(string view_id)
    {
        base.on_delete_view(view_id);
        _skills.Clear();
    }

    public override void on_view_addObject(string view_id, string obj_index)
    {
        base.on_view_addObject(view_id, obj_index);
        if (GetView(view_id)?.GetObject(obj_index) is not { } o)
            return;
        var id = ConfigOf(o);
        var isNew = !_skills.TryGetValue(id, out var skill) && ObjectManager.mRole?.IsMainRoleSkill(id) == true;
        if (isNew)
            _skills[id] = skill = new() { skillID = id };
        if (skill is not null)
        {
            (skill.level, skill.addHitCount, skill.place) = (0, 0, obj_index);
            o.QueryPropInt("Level", ref skill.level);
            o.QueryPropInt("PropAddHitCount", ref skill.addHitCount);
        }
        if (isNew)
            skillUnLockCallBack.ExecuteCalls([skill]);
        skillModifyCallBack.ExecuteCalls([id]);
    }

    static string ConfigOf(IGameObject o)
    {
        var id = "";
        o.QueryPropString("Config", ref id);
        return id;
    }

    public override void on_view_object_prop_changed(IGameObject obj, string strName, Value value)
    {
        var id = ConfigOf(obj);
        if (GetSkillById(id) is not { } skill)
            return;
        if (obj.QueryPropInt("Level", ref skill.level))
        {
            if (ObjectManager.mRole?.IsSpecialSkill(id) == false)
                SystemText.ShowNoneSystemText(SkillRose, null);
            skillUpgradeCallBack.ExecuteCalls([id]);
        }
        obj.QueryPropInt("StorageNum", ref skill.storageNum);
        obj.QueryPropInt("PropAddHitCount", ref skill.addHitCount);
        skillModifyCallBack.ExecuteCalls([id]);
    }

    public override void on_view_removeObject(string view_id, string obj_index)
    {
        if (_skills.Values.FirstOrDefault(skill => skill.place == obj_index) is not { } skill)
            return;
        skillRemoveCallBack.ExecuteCalls([skill]);
        _skills.Remove(skill.skillID);
    }
}
