/*
 * Keeps the role's face and figures up to date by listening to the role. InitLeftTop builds a
 * table of property names and handlers, which RegistPlayerProp binds and UnRegistPlayerProp
 * unbinds, so it must run before both. The photo and newly opened functions come through delegates
 * of the role, in a pair of methods of their own. Without a role, registering and unregistering do
 * nothing.
 */
namespace Vela.Client;

public partial class PlayerMainPanel // the role at a glance: face, health, level, power, experience
{
    /// <summary>Of the role's properties, what follows each.</summary>
    (string Name, BindPropManager.BindCallBackDelelage Show)[] _statusHandlers = [];

    void InitLeftTop()
    {
        // The table keeps the delegates themselves, so that unbinding hands over the same ones
        // that were bound. Current and greatest health share a handler, since either changes the
        // bar.
        _statusHandlers =
        [
            ("HP", _ => OnPlayerHPChanged()), ("MaxHP", _ => OnPlayerHPChanged()), ("Level", _ => OnPlayerLevelChanged()),
            ("PlayerExp", OnExpChanged), ("PlayerUpgradeExp", OnExpChanged), ("BattleAbility", _ => OnRolePowerChanged()),
            ("PKModel", OnPKModeChanged), ("CriminalValue", OnCrimeValueChange), ("VipLevel", OnVipLevelChanged), ("InJailTime", OnJailTimeChanged),
        ];
        BindRoleButton();
        InitPkMode();
        InitPet();
    }

    void BindRoleButton() => BindButton(uiLeftTop.Get<Button>("BtnRole"), static () => UIManager.CreatePanel<RoleInfoPanel>(true, [RoleInfoPage.Info]), ButtonAniType.none);

    partial void InitPkMode();
    partial void InitPet();

    void RegistCallback()
    {
        if (Role is not { } role)
            return;
        role.photoUserDelegate.AppendCalls(OnPlayerIconChanged);
        // Draws the face at once; the delegate reports only later changes.
        OnPlayerIconChanged([]);
        role.activityFuncRecordData.ActivityFuncDelegate.AppendCalls(OnFunctionOpened);
    }

    void UnRegistCallback()
    {
        Role?.photoUserDelegate.RemoveCalls(OnPlayerIconChanged);
        Role?.activityFuncRecordData.ActivityFuncDelegate.RemoveCalls(OnFunctionOpened);
    }

    void RegistPlayerProp()
    {
        if (Role is { } role)
            foreach (var (name, show) in _statusHandlers)
                BindPropManager.BindProp(role, name, show, FirstCall: true);
    }

    void UnRegistPlayerProp()
    {
        // The role must still be there at this point, otherwise nothing is unbound.
        if (Role is { } role)
            foreach (var (name, show) in _statusHandlers)
                BindPropManager.UnBindProp(role, name, show);
    }

    void OnPlayerIconChanged(Args? args)
    {
        if (Role is { } role)
            BindPhoto(uiLeftTop.Get<UIImage>("HeadIcon"), role.Name, role.photo, role.job, role.sex);
    }

    void OnPlayerHPChanged()
    {
        if (Role is not { } role)
            return;
        // The cast avoids whole-number division, which would give 0 for anything below full
        // health: 250 of 1000 fills 0.25. A maximum of 0 shows an empty bar.
        uiLeftTop.Get<UIImage>("HpFill")!.fillAmount = role.mMaxHP > 0 ? role.mHp / (float)role.mMaxHP : 0;
        uiLeftTop.Write("HP", $"{role.mHp}/{role.mMaxHP}");
    }

    void OnPlayerLevelChanged()
    {
        if (Role is not { } role)
            return;
        uiLeftTop.Write("Lv", role.mLevel.ToString());
        ShowFirstCharge(role.mLevel);
        OnLevelChangedStronger(role.mLevel);
        ShowRevenge();
    }

    partial void ShowFirstCharge(int id);
    partial void OnLevelChangedStronger(int level);

    void OnRolePowerChanged() => uiLeftTop.Write("Tex_RolePower", Role?.power.ToString() ?? "");

    void OnExpChanged(IGameSceneObject? role)
    {
        // Both stay 0 without a role, and a need of 0 gives an empty bar instead of a division by
        // zero. 50 of 200 fills 0.25, while 300 of 200 is held at 1.
        var (exp, need) = (0L, 0L);
        role?.QueryPropInt64("PlayerExp", ref exp);
        role?.QueryPropInt64("PlayerUpgradeExp", ref need);
        uiMiddleBottom.Get<UISlider>("SliderExp")!.InitValue(need > 0 ? Math.Min(exp / (float)need, 1) : 0);
    }
}
