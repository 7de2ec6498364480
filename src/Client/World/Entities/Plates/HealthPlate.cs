/*
 * Keeps the health bar and the name of a plate in step with the entity it stands for. Opening a
 * plate picks one of two sliders through IsFoe, which a subclass answers, and keeps it in _used;
 * showing, hiding and filling the bar then go through that field. SetSlider has to run again when
 * friend turns foe, since UpdateUI fills the chosen bar without asking anew.
 */
namespace Vela.Client;

/// <summary>A plate with a health bar: red for enemies, green for all others.</summary>
public abstract class HealthPlate : HeadInfoItem
{
    Slider? _red, _green, _used;

    public override void OnInit()
    {
        base.OnInit();
        _red = Child<Slider>("RSlider");
        _green = Child<Slider>("GSlider");
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        SetSlider();
    }

    public override void OnClose()
    {
        base.OnClose();
        SetHPActive(false);
    }

    protected abstract bool IsFoe(CGameObject o);

    /// <summary>The bar stays hidden until it is needed.</summary>
    public void SetSlider()
    {
        // Both are hidden first: a plate opened again may have shown the other bar, which
        // SetHPActive can't reach once _used has changed.
        _red.Alive()?.sceneObject.SetActive(false);
        _green.Alive()?.sceneObject.SetActive(false);
        _used = _obj is { } o && IsFoe(o) ? _red : _green;
        if (CNpcObject.bConvoyNpc(_obj) || CNpcObject.bSecretNpc(_obj) || _obj is { IsInFight: true } and not CRoleObject)
            SetHPActive(true);
        if (_obj is CPlayerObject player)
            UIManager.GetPanelScript<PlayerMainPanel>()?.ShowSideOf(player);
    }

    public override void SetHPActive(bool active)
    {
        if (_used != null && _used.sceneObject.activeSelf != active)
            _used.sceneObject.SetActive(active);
    }

    public override bool HasHP => _used.Alive()?.sceneObject.activeSelf == true;

    public override void UpdateUI(Camera mainCamera, Canvas canvas)
    {
        base.UpdateUI(mainCamera, canvas);
        // The cast comes before the division: 50 of 200 gives 0.25, where whole numbers would give
        // 0. A maximum of 0 counts as a full bar.
        if (_used != null && _obj is { } o)
            _used.value = o.mMaxHP > 0 ? (float)o.mHp / o.mMaxHP : 1;
    }
}

/// <summary>The plate of a monster. Its name shows while it is the locked target; that of a boss always.</summary>
public sealed class NpcHeadInfoItem : HealthPlate
{
    SceneObject? _name;

    public override void OnInit()
    {
        base.OnInit();
        _name = Child("Name");
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        SetNameActive(Instance.Get<LockTargetControl>()!.LockTarget == _obj);
    }

    protected override bool IsFoe(CGameObject o) => !CNpcObject.bConvoyNpc(o) && !CNpcObject.bIsPetAndOfRole(o);

    public void SetNameActive(bool active)
    {
        // Passing false doesn't hide the name where one of the three kind tests holds.
        if (_name != null)
            _name.SetActive(active || CNpcObject.bBullNpc(_obj) || CNpcObject.bChickNpc(_obj) || CNpcObject.bBossNpc(_obj));
    }
}
