using static Vela.Client.MessageDefine;

namespace Vela.Client;

/// <summary>A plate that follows an entity and shows its name.</summary>
public partial class HeadInfoItem : SubItemLogic
{
    const float SamePlace = .001f, BehindCamera = 1000, AboveFeet = 2;

    static readonly Color Hostile = Color.FromBytes(255, 47, 30), Own = Color.FromBytes(90, 227, 48), Grey = Color.FromBytes(128, 128, 128),
        OutsideFoe = Color.FromBytes(178, 48, 48), Companion = Color.FromBytes(0, 223, 255);

    protected UICommonBind? content { get; private set; }
    protected CGameObject? _obj { get; private set; }
    public CGameObject? obj => _obj;

    UIText? name_text;
    SceneObject? _talk;
    UIText? _talkText;
    Vector3 _shownFor, _shownFrom, _shownAlong;
    /// <summary>To be placed even if nothing has moved.</summary>
    bool _isForce;

    public override void OnInit()
    {
        base.OnInit();
        content = Get<UICommonBind>();
        name_text = content.Alive()?.Get<UIText>("NameText");
        _talk = content.Alive()?.Get<SceneObject>("Talk", optional: true);
        _talkText = content.Alive()?.Get<UIText>("TalkText", optional: true);
    }

    /// <param name="args">Nothing of meaning, the entity, the canvas.</param>
    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        _obj = args is [_, CGameObject o, ..] ? o : null;
        _isForce = true;
        SetName();
        ShowTalk(false, "");
    }

    public override void OnShow()
    {
        if (sceneObject.layer == GameLayer.Layer_OutUI)
            sceneObject.layer = GameLayer.Layer_HUD;
        _isForce = true;
    }

    public override void OnClose()
    {
        base.OnClose();
        ShowTalk(false, "");
        _obj = null;
    }

    /// <summary>Each frame: to where its entity is on the screen.</summary>
    public virtual void UpdateUI(Camera mainCamera, Canvas canvas)
    {
        if (_obj is not { } o)
            return;
        var head = o.headpoint.Alive()?.transform;
        if ((head ?? o.mVisualTrans.Alive()) is not { } point)
            return;
        var place = point.position + (head is null ? new Vector3(0, AboveFeet, 0) : default);
        var eye = mainCamera.transform;
        if (!_isForce && MathUtils.Equals(place, _shownFor, SamePlace) && MathUtils.Equals(eye.position, _shownFrom, SamePlace) && MathUtils.Equals(eye.forward, _shownAlong, SamePlace))
            return;
        (_isForce, _shownFor, _shownFrom, _shownAlong) = (false, place, eye.position, eye.forward);
        var at = GetPosOnCanvas(place, mainCamera, canvas);
        ((UIRect)transform).anchoredPosition = new(at.X, at.Y);
    }

    public static Vector3 GetCGameObjPosOnCanvas(Transform? point, Camera mainCamera, Canvas canvas, Vector3 offset) =>
        point == null ? Vector3.Zero : GetPosOnCanvas(point.position + offset, mainCamera, canvas);

    /// <summary>Where a place of the world lies on the canvas, in whole units; far outside when it is behind the camera.</summary>
    static Vector3 GetPosOnCanvas(Vector3 world, Camera mainCamera, Canvas canvas)
    {
        var screen = mainCamera.WorldToScreen(world);
        if (screen.Z < 0)
            return new(BehindCamera);
        ((UIRect)canvas.transform).ScreenToLocal(new(screen.X, screen.Y), canvas.worldCamera, out var at);
        return new(MathF.Round(at.X), MathF.Round(at.Y), 0);
    }

    public void SetName()
    {
        if (_obj is not { mDataObject: not null } o || ObjectManager.mRole is null || name_text.Alive() is not { } text)
            return;
        text.richText = o is CNpcObject { mNpcInfo.sScript: not ("PlayerNpc" or "WorshipNpc") }; // players choose their names
        text.text = NameOf(o);
        text.color = GetNameColor(o);
    }

    static string NameOf(CGameObject o)
    {
        if (o is not CNpcObject { mNpcInfo: { } kind } || kind.sScript is "PlayerNpc" or "WorshipNpc")
            return o.Name;
        var name = TextManager.GetString(o.mConfig, TextManager.StringType.NpcName);
        return kind.sScript is not ("FunctionNpc" or "ChickNpc") && o.mLevel > 0 && name.Length > 0 ? $"{name} [Lv{o.mLevel}]" : name;
    }

    /// <summary>Friend and enemy can be told by it.</summary>
    public static Color GetNameColor(CGameObject? o)
    {
        var isFoe = CampManager.GetNationRelaByScene(ObjectManager.mRole, o) == CampRela.NATION_BATTLE_ENEMY;
        return o switch
        {
            CRoleObject => o.IsRedName ? Hostile : o.IsGrayName ? Grey : Own,
            CPlayerObject => isFoe || o.IsRedName || CampManager.bChase(ObjectManager.mRole, o) ? Hostile : o.IsGrayName ? Grey
                : CampManager.bInSameTeam(ObjectManager.mRole, o) ? Companion : Color.White,
            CNpcObject when CNpcObject.bIsPetAndOfRole(o) => Own,
            CNpcObject when isFoe => GameSceneManager.IsSceneInOutside() ? OutsideFoe : Hostile,
            _ => Color.White,
        };
    }

    public void ShowTalk(bool active, string text)
    {
        if (_talk == null)
            return;
        _talk.SetActive(active);
        if (!active)
            return;
        if (_talkText != null)
            _talkText.text = text;
        if (transform.parent is { } plates)
            transform.siblingIndex = plates.childCount - 1; // no other name lies over it
    }

    public virtual void SetHPActive(bool active) { }
}

/// <summary>A plate with a health bar: red for enemies, green for all others.</summary>
public abstract class HealthPlate : HeadInfoItem
{
    Slider? _red, _green, _used;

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

    protected abstract bool IsFoe(CGameObject o);

    /// <summary>The bar stays hidden until it is needed.</summary>
    public void SetSlider()
    {
        _red.Alive()?.sceneObject.SetActive(false);
        _green.Alive()?.sceneObject.SetActive(false);
        _used = _obj is { } o && IsFoe(o) ? _red : _green;
        if (CNpcObject.bConvoyNpc(_obj) || CNpcObject.bSecretNpc(_obj) || _obj is { IsInFight: true } and not CRoleObject)
            SetHPActive(true);
    }

    public override void SetHPActive(bool active)
    {
        if (_used != null && _used.sceneObject.activeSelf != active)
            _used.sceneObject.SetActive(active);
    }

    public override void UpdateUI(Camera mainCamera, Canvas canvas)
    {
        base.UpdateUI(mainCamera, canvas);
        if (_used != null && _obj is { } o)
            _used.value = o.mMaxHP > 0 ? (float)o.mHp / o.mMaxHP : 1;
    }
}

/// <summary>The plate of a player, or of whoever looks like one.</summary>
public sealed partial class PlayerHeadInfoItem : HealthPlate
{
    protected override bool IsFoe(CGameObject o) => CampManager.GetNationRelaByScene(ObjectManager.mRole, o) == CampRela.NATION_BATTLE_ENEMY;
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

    protected override bool IsFoe(CGameObject o) => !CNpcObject.bConvoyNpc(o) && !CNpcObject.bIsPetAndOfRole(o);

    public void SetNameActive(bool active)
    {
        if (_name != null && !CNpcObject.bBullNpc(_obj) && !CNpcObject.bChickNpc(_obj) && !CNpcObject.bBossNpc(_obj))
            _name.SetActive(active);
    }
}
