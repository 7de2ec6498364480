using Vela.Skill;

namespace Vela.Client;

/// <summary>The keys of the main screen that cast something.</summary>
public enum CustomKeyCode { None, Attack, Skill1, Skill2, Skill3, Skill4, Skill5, Skill6, Sprint, Jade }

public enum VirtualKeyLock { None, Lock, UnLock }

/// <summary>The skill of a key. The key is locked until the role has learned it.</summary>
public sealed class VirtualKeyInfo(string skillId)
{
    public string mSkillID = skillId;
    public VirtualKeyLock mLock = VirtualKeyLock.Lock;
}

/// <summary>Knows the skills on the keys, and casts them when the player presses one.</summary>
public sealed class VirtualKeyControl
{
    const int HangsUp = 101016;
    /// <summary>Tells why nobody fights in the air.</summary>
    public const int Flies = 100008;

    readonly DictionaryEx<CustomKeyCode, FreezeUI> _uiMap = new();
    readonly DictionaryEx<SceneObject, CustomKeyCode> _goMap = new();
    readonly DictionaryEx<CustomKeyCode, VirtualKeyInfo> _KeyCodeMap = new();
    bool initTime;

    /// <summary>Whom the last <see cref="AutoFindTarget"/> found.</summary>
    public CGameObject? skillTarget { get; private set; }

    // Which key is which

    /// <summary>A button is a key. Bind it before its skill.</summary>
    public void OnKeyBinding(CustomKeyCode key, SceneObject? go)
    {
        if (go == null)
            return;
        if (go.Get<FreezeUI>() is { } view)
            _uiMap[key] = view;
        _goMap[go] = key;
    }

    public void OnKeyCodeBinding(CustomKeyCode key, VirtualKeyInfo? info)
    {
        if (info is null)
            return;
        _KeyCodeMap[key] = info;
        if (Instance.Get<SkillDataView>()!.IsUnLock(info.mSkillID))
            info.mLock = VirtualKeyLock.UnLock;
        if (FreezeUI.AddFreezeUI(GetGoByKeyCode(key), info.mSkillID) is { } view)
            _uiMap[key] = view;
        else if (key != CustomKeyCode.Attack) // it strikes as it did before
            _uiMap.Remove(key); // nobody wants the skill that lay there
    }

    public SceneObject? GetGoByKeyCode(CustomKeyCode key) => _goMap.mList.Find(go => _goMap[go] == key);
    public CustomKeyCode GetKeyCodeByGo(SceneObject? go) => go is not null && _goMap.TryGetValue(go, out var key) ? key : CustomKeyCode.None;
    public string GetSkillNameByKeyCode(CustomKeyCode key) => InfoOf(key)?.mSkillID ?? "";

    public CustomKeyCode GetKeyCodeBySkillName(string skillId) =>
        skillId.Length == 0 ? CustomKeyCode.None : _KeyCodeMap.mList.Find(key => _KeyCodeMap[key].mSkillID == skillId);

    public SceneObject? GetGoBySkillName(string skillId) => GetGoByKeyCode(GetKeyCodeBySkillName(skillId));

    VirtualKeyInfo? InfoOf(CustomKeyCode key) => _KeyCodeMap.TryGetValue(key, out var info) ? info : null;

    public void LockSkillCode(CustomKeyCode key) => SetLock(key, VirtualKeyLock.Lock);
    public void UnLockSkillCode(CustomKeyCode key) => SetLock(key, VirtualKeyLock.UnLock);
    public void UnLockSkillCodeByID(string skillId) => UnLockSkillCode(GetKeyCodeBySkillName(skillId));

    void SetLock(CustomKeyCode key, VirtualKeyLock state)
    {
        if (InfoOf(key) is { } info)
            info.mLock = state;
    }

    public VirtualKeyLock GetLockState(CustomKeyCode key) => InfoOf(key)?.mLock ?? VirtualKeyLock.None;
    public VirtualKeyLock GetSkillLockStateByKeyCode(CustomKeyCode key) => GetLockState(key);

    /// <summary>The main screen takes its keys down.</summary>
    public void ClearDic()
    {
        _uiMap.Clear();
        _goMap.Clear();
        _KeyCodeMap.Clear();
    }

    // What the keys show

    public FreezeUI? GetFreezeByKeyCode(CustomKeyCode key) => _uiMap.TryGetValue(key, out var view) ? view.Alive() : null;

    public FreezeUI? GetFreezeByCoolDownCategory(int category) => ViewsOf(category).FirstOrDefault();

    /// <summary>Several skills may share a cool-down.</summary>
    IEnumerable<FreezeUI> ViewsOf(int category) => _uiMap.mList.Select(GetFreezeByKeyCode).OfType<FreezeUI>().Where(view => view.miCoolDownCategory == category);

    /// <summary>A cool-down of this kind has begun.</summary>
    public void FreezeKey(int category, float seconds)
    {
        foreach (var view in ViewsOf(category))
            view.StartFn(seconds);
    }

    /// <summary>Cool-downs can be told once the server's clock is known. Once for each run.</summary>
    public void SynTimeCallBack()
    {
        if (initTime)
            return;
        initTime = true;
        foreach (var key in _uiMap.mList)
            GetFreezeByKeyCode(key)?.SynTimeCallBack();
    }

    // What the keys do

    /// <summary>Casts the skill of a key; whether it was cast.</summary>
    public bool OnKeySkill(CustomKeyCode key, Vector3 pos, Vector3 dir)
    {
        var isCast = Press(key, key != CustomKeyCode.Attack, (role, skillId) =>
            Instance.Get<DSkillControl>()! is var skills && skills.GetSkillCD(skillId) <= 0 && skills.CastSkill(skillId, pos == Vector3.Zero ? role.Position : pos, dir));
        if (isCast && ObjectManager.mRole?.mPlayerMainPanel.Alive() is { } main)
        {
            main.RemindOfAttack();
            main.EndNewSkill(GetSkillNameByKeyCode(key));
        }
        return isCast;
    }

    /// <summary>Attacks whoever is locked, or near, and goes on with it. Otherwise it strikes once.</summary>
    public bool OnKeyAttack(CustomKeyCode key, Vector3 pos, Vector3 dir) => Press(key, key == CustomKeyCode.Attack, (role, skillId) =>
    {
        role.StrikesBack = false;
        return role.AIAttack() || Instance.Get<DSkillControl>()!.CastAttack(skillId);
    });

    bool Press(CustomKeyCode key, bool isRightKey, Func<CRoleObject, string, bool> cast)
    {
        if (ObjectManager.mRole is not { } role)
            return false;
        if (role.HuntsAlone)
            role.TakeOver();
        if (role.HangUp)
        {
            SystemText.ShowNoneSystemText(HangsUp, null);
            role.UseHangUp(CRoleObject.HangUpType.Play);
            return false;
        }
        if (!isRightKey || GetLockState(key) != VirtualKeyLock.UnLock)
            return false;
        if (role.IsInFly)
        {
            SystemText.ShowNoneSystemText(Flies, null);
            return false;
        }
        try
        {
            if (FindView(key) is not { } view || !cast(role, view.mSkillID))
                return false;
            role.FeelHand();
            role.BreakFollowConvoy();
            if (role.TakeOver())
                role.AIIdle();
            return true;
        }
        catch (Exception e)
        {
            LogHelper.Info("[skill]" + e);
            return false;
        }
    }

    FreezeUI? FindView(CustomKeyCode key)
    {
        var view = GetFreezeByKeyCode(key);
        if (view is null)
            LogHelper.Info("not find skillid by keyCode:" + key);
        return view;
    }

    /// <summary>From the role to whom the key's skill would go at; straight ahead without anyone, zero without a skill.</summary>
    public Vector3 AutoFindTarget(CustomKeyCode key)
    {
        if (ObjectManager.mRole is not { } role || FindView(key) is not { } view || Instance.Get<DSkillControl>()!.GetSkillData(view.mSkillID) is not { } data)
            return Vector3.Zero;
        skillTarget = Instance.Get<LockTargetControl>()!.FindLockTarget(role, data.targetType);
        return skillTarget is { } target && target.Position != role.Position ? Vector3.Normalize(target.Position - role.Position) : role.Forward;
    }
}
