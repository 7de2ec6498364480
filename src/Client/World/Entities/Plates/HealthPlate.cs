using static Vela.Client.MessageDefine;

namespace Vela.Client;

/// <summary>A plate with a health bar: red for enemies, green for all others.</summary>
public abstract class HealthPlate : HeadInfoItem
{
    Slider? _red, _green, _used;

    /// <summary>It fights, or is struck: the bar shows as soon as it has something to tell.</summary>
    internal bool IsBarWanted { get; private set; }

    public override void OnInit()
    {
        base.OnInit();
        _red = content.Alive()?.Get<Slider>("RSlider");
        _green = content.Alive()?.Get<Slider>("GSlider");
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
        _red.Alive()?.sceneObject.SetActive(false);
        _green.Alive()?.sceneObject.SetActive(false);
        IsBarWanted = false;
        _used = _obj is { } o && IsFoe(o) ? _red : _green;
        if (CNpcObject.bConvoyNpc(_obj) || CNpcObject.bSecretNpc(_obj) || _obj is { IsInFight: true } and not CRoleObject)
            SetHPActive(true);
        if (_obj is CPlayerObject player)
            UIManager.GetPanelScript<PlayerMainPanel>()?.ShowSideOf(player);
    }

    public override void SetHPActive(bool active)
    {
        IsBarWanted = active;
        ShowBar();
    }

    void ShowBar()
    {
        if (_used != null && (IsBarWanted && !IsFullFriend) is var shown && _used.sceneObject.activeSelf != shown)
            _used.sceneObject.SetActive(shown);
    }

    /// <summary>A comrade who lacks next to nothing needs no bar: where many fight, each one less is a help.</summary>
    bool IsFullFriend => _used == _green && _obj is CPlayerObject { mMaxHP: > 0 } friend && friend.mHp >= friend.mMaxHP * Full;

    const float Full = .95f;

    /// <summary>What others fight out among themselves isn't told in a village or on a meadow.</summary>
    protected bool IsOfOwnFight => !GameSceneManager.bInNormalScene() || ObjectManager.mRole is { IsInFight: true } role && _obj is { } o && Vector3.Distance(o.Position, role.Position) < OwnFight;

    const float OwnFight = 12;

    internal override bool IsSeenFromAfar => HasHP && IsOfOwnFight || _used != null && _used == _red || base.IsSeenFromAfar;

    public override bool HasHP => _used.Alive()?.sceneObject.activeSelf == true;

    public override void UpdateUI(Camera mainCamera, Canvas canvas)
    {
        base.UpdateUI(mainCamera, canvas);
        ShowBar();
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
        _name = content.Alive()?.Get<SceneObject>("Name");
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        SetNameActive(Instance.Get<LockTargetControl>()!.LockTarget == _obj);
    }

    internal override bool IsSeenFromAfar => true;

    /// <summary>A bar without a name, in the fights of others, would be a riddle.</summary>
    internal override bool ConcernsRole => _name.Alive() is { activeSelf: true } || CNpcObject.bConvoyNpc(_obj) || IsOfOwnFight;

    protected override bool IsFoe(CGameObject o) => !CNpcObject.bConvoyNpc(o) && !CNpcObject.bIsPetAndOfRole(o);

    public void SetNameActive(bool active)
    {
        if (_name != null && !CNpcObject.bBullNpc(_obj) && !CNpcObject.bChickNpc(_obj) && !CNpcObject.bBossNpc(_obj))
            _name.SetActive(active);
    }
}
