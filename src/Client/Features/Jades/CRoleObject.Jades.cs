using static Vela.Client.StrongerPanel;

namespace Vela.Client;

public partial class CRoleObject // its jades
{
    /// <summary>Get a property's name and the jade, or only the jade. They are there while the role is in the world.</summary>
    public UserDelegate? onJadeDataViewChanged { get; private set; }
    /// <inheritdoc cref="onJadeDataViewChanged"/>
    public UserDelegate? onJadeDataViewAdd { get; private set; }
    /// <inheritdoc cref="onJadeDataViewChanged"/>
    public UserDelegate? onJadeDataViewDel { get; private set; }

    static JadeDataView Jades => Instance.Get<JadeDataView>()!;

    partial void OnRoleReadyJade() => (onJadeDataViewChanged, onJadeDataViewAdd, onJadeDataViewDel) = (new(), new(), new());

    partial void OnRoleRemoveJade() => (onJadeDataViewChanged, onJadeDataViewAdd, onJadeDataViewDel) = (null, null, null);

    public void RegistJadeDVChanged(UserDelegate.OnCallBack callback) => onJadeDataViewChanged?.AppendCalls(callback);
    public void UnRegistJadeDVChanged(UserDelegate.OnCallBack callback) => onJadeDataViewChanged?.RemoveCalls(callback);
    public void RegistJadeDVAdd(UserDelegate.OnCallBack callback) => onJadeDataViewAdd?.AppendCalls(callback);
    public void UnRegistJadeDVAdd(UserDelegate.OnCallBack callback) => onJadeDataViewAdd?.RemoveCalls(callback);
    public void RegistJadeDVDel(UserDelegate.OnCallBack callback) => onJadeDataViewDel?.AppendCalls(callback);
    public void UnRegistJadeDVDel(UserDelegate.OnCallBack callback) => onJadeDataViewDel?.RemoveCalls(callback);

    public void OnJadeDateViewChanged(string property, int jadeID) => onJadeDataViewChanged?.ExecuteCalls([property, jadeID]);
    public void OnJadeDataViewAdd(int jadeID) => onJadeDataViewAdd?.ExecuteCalls([jadeID]);
    public void OnJadeDataViewDel(int jadeID) => onJadeDataViewDel?.ExecuteCalls([jadeID]);

    /// <summary>The jade whose skill the role can cast is another one.</summary>
    protected override void OnPropJadeChange(string name)
    {
        base.OnPropJadeChange(name);
        mPlayerMainPanel.Alive()?.InitJadeSkill();
    }

    /// <summary>What it takes to have a jade: how many there are, how many are needed, and of what.</summary>
    public int[] CheckJadeActiveItem(int jadeID) => JadeMainData.GetTpl(jadeID) is { } jade ? CheckJadeActiveItem(jade) : [0, 0, 0];

    /// <inheritdoc cref="CheckJadeActiveItem(int)"/>
    public int[] CheckJadeActiveItem(JadeMainTpl jade) => jade.ConsumeItem.Split(':') is [var item, var count]
        ? [GetItemCountByItemId(item), UtilTools.IntParse(count), UtilTools.IntParse(item)]
        : [0, 0, 0];

    /// <summary>The level that a jade has, or with 1 the one that comes; of a jade that the role hasn't got always the first.</summary>
    public JadeLevelTpl? GetJadeLevelTpl(int jadeID, int bNext) => JadeLevelData.GetTplByLevel(jadeID, Jades.GetDataViewItem(jadeID) is { } jade ? jade.level + bNext : 1);

    /// <summary>What such a level gives.</summary>
    public Dictionary<string, int>? GetJadeAddProp(int jadeID, int bNext) =>
        GetJadeLevelTpl(jadeID, bNext) is { } level ? UtilsProp.TranlateBasePack(JadeAttributePackData.GetTpl(level.PackageId), 1) : null;

    public int GetJadeFightValue(int jadeID) => GetJadeLevelTpl(jadeID, 0) is { } level ? UtilsProp.GetBattleAbility(JadeAttributePackData.GetTpl(level.PackageId), 1) : 0;

    /// <summary>The levels of all jades together.</summary>
    public int GetMaxJadeLevel() => Jades.dicJadeDataViewObject?.Values.Sum(static jade => jade.level) ?? 0;

    [Growth(ActivityType.JadeLevel)] static int JadeGrowth(CRoleObject role) => role.GetMaxJadeLevel();
}

public partial class FastUseItemPanel
{
    partial void ShowJade(PackDataViewBaseItem item)
    {
        const int hasIt = 7018, atOnce = 1;
        if (JadeMainData.GetJadeByItemID(item.itemInfo!.strID) is not (not 0 and var jade))
            return;
        if (Instance.Get<JadeDataView>()!.GetDataViewItem(jade) is not null)
            SystemText.ShowNoneSystemText(hasIt, null);
        else if (!UIManager.HasPanel<JadeBranchiatePanel>())
            UIManager.CreatePanel<JadeBranchiatePanel>(true, [jade, atOnce]);
    }
}
