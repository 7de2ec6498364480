using static Vela.Client.AssetManager;
using static Vela.Client.MessageDefine;

namespace Vela.Client;

/// <summary>
/// Numbers and words that rise from whoever is hit. Only so many start in a frame, so that a great fight stays fluent;
/// those of the own role have a queue of their own and never wait behind the others.
/// </summary>
public partial class HurtTextPanel : PanelLogic
{
    const float AboveAnchor = 20;
    /// <summary>The word stands over a critical number, and both want room.</summary>
    const float RoomOfGreat = 32, BelowMiddle = 18;
    /// <summary>A boss may be taller than the picture: his numbers leave the bar of his health free as they rise.</summary>
    const float BelowBars = 236;
    /// <summary>As high as they rise: above is the band for warnings.</summary>
    const float BelowWarnings = 176;
    /// <summary>How large the numbers of those are whom the role hits along with its target.</summary>
    const float BesideTarget = .8f;
    /// <summary>All of them together: a wide blow has one number for its target, and one for the rest.</summary>
    const string Rest = "beside the target";
    /// <summary>So much of its room a number fills, once it has come.</summary>
    const float Letters = .8f;
    /// <summary>Seconds in which hits belong to one blow.</summary>
    const double Blow = .5;

    /// <summary>Whose next number is a critical one, and where it belongs.</summary>
    (string Ident, Vector2 Place, double Until) _word = ("", default, 0);

    /// <summary>The template of a kind, for others and for the own role.</summary>
    sealed record Look(string Name, bool HasOwn = true, string? Word = null)
    {
        readonly (string Template, string Pool) _others = NamesOf(Name), _own = NamesOf(Name + "_Self");

        static (string, string) NamesOf(string name) => ("HurtText_" + name, "Prefab_HeadInfoHurt_" + name);

        public (string Template, string Pool) For(bool isRole) => isRole ? _own : _others;
    }

    readonly record struct HurtInfo(string Text, EHIT_TYPE Kind, Transform? Anchor, bool IsRole, string Ident);

    static readonly Dictionary<EHIT_TYPE, Look> Looks = new()
    {
        [EHIT_TYPE.HIT_TYPE_DECHP] = new("DecHP"),
        [EHIT_TYPE.BUFF_TYPE_DECHP] = new("DecHP"),
        [EHIT_TYPE.HIT_TYPE_MISS] = new("Miss", Word: "HurtMiss"),
        [EHIT_TYPE.HIT_TYPE_ADDHP] = new("AddHP"),
        [EHIT_TYPE.BUFF_TYPE_ADDHP] = new("AddHP"),
        [EHIT_TYPE.HIT_TYPE_CRIT] = new("Crit"),
        [EHIT_TYPE.HIT_TYPE_PENETRATE] = new("Penetrate"),
        [EHIT_TYPE.HIT_TYPE_BLOCK] = new("Block"),
        [EHIT_TYPE.HIT_TYPE_FATAL] = new("Fatal"),
        [EHIT_TYPE.PARTNER_TYPE_DECHP] = new("Partner_DecHP"),
        [EHIT_TYPE.HIT_TYPE_CRIT_FLAG] = new("Crit_Flag", HasOwn: false, Word: "HurtCrit"),
    };

    /// <summary>On their way now, the newest last.</summary>
    readonly List<HurtInfoItem> _risen = [];

    readonly WorkerMachine<HurtInfo> roleHurtMachine = new(), hurtMachine = new();
    readonly WorkerMachine<HurtInfo>.WorkCallback _show;
    Canvas? _canvas;
    Transform? _higher, _lower, _looks;

    public HurtTextPanel() => _show = ShowHurtInfo;

    public override void OnInit()
    {
        base.OnInit();
        _canvas = Get<Canvas>();
        (_higher, _lower, _looks) = (Child("HigherContent"), Child("LowerContent"), Child("TextContent"));
        SystemSetting.imageQualityCallback.AppendCalls(UpdateEffectQuality);
        UpdateEffectQuality(null);
    }

    new Transform? Child(string child) => sceneObject.FindRecursively(child)?.transform;

    /// <summary>Better pictures have more numbers at once.</summary>
    void UpdateEffectQuality(Args? args)
    {
        roleHurtMachine.Init(SystemSetting.maxHurtNumPerFrame);
        hurtMachine.Init(SystemSetting.maxHurtNumPerFrame);
    }

    public override void OnClose(bool forceClose)
    {
        base.OnClose(forceClose);
        SystemSetting.imageQualityCallback.RemoveCalls(UpdateEffectQuality);
        roleHurtMachine.Release();
        hurtMachine.Release();
    }

    /// <summary>Over an entity. While the own role is dead, nothing rises.</summary>
    public void AddHurtInfo(string hurt, int damageType, CGameObject? go)
    {
        if (ObjectManager.mRole is { IsDead: false } role && go?.headpoint.IsAlive() == true && !IsOthersAffair((EHIT_TYPE)damageType, go, role))
            AddHurtInfo(hurt, (EHIT_TYPE)damageType, go.HurtTextPoint.Alive()?.transform, go is CRoleObject, go.mstrIdent);
    }

    /// <summary>Poison and cures are told of everybody in the scene. Those of strangers are seen from near only.</summary>
    static bool IsOthersAffair(EHIT_TYPE kind, CGameObject who, CRoleObject role) =>
        kind is EHIT_TYPE.BUFF_TYPE_DECHP or EHIT_TYPE.BUFF_TYPE_ADDHP && who != role && who != Instance.Get<LockTargetControl>()?.LockTarget
        && Vector3.Distance(who.Position, role.Position) > PlayerHeadPanel.Named;

    public void AddHurtInfo(string hurt, EHIT_TYPE damageType, Transform? transform, bool isRoleObject, string ident = "")
    {
        if (damageType != EHIT_TYPE.SKILL_TYPE_FlAG && !SequenceControl.IsShowing)
            (isRoleObject ? roleHurtMachine : hurtMachine).AddTask(new(hurt, damageType, transform, isRoleObject, ident), _show);
    }

    protected override void LateFrame()
    {
        hurtMachine.UpdateWork();
        roleHurtMachine.UpdateWork();
        _risen.RemoveAll(static item => item is not { IsOpened: true });
        if (_canvas.Alive() is not { } canvas || Camera.Main is not { } eye)
            return;
        var (names, target) = (UIManager.GetPanelScript<PlayerHeadPanel>(), Instance.Get<LockTargetControl>()?.LockTarget?.mstrIdent);
        foreach (var item in _risen)
        {
            item.Follow(eye, canvas);
            if (names != null)
                item.KeepOffHud(names, isOfFight: item.Of.Ident == target || item.Of.Ident == ObjectManager.mRole?.mstrIdent);
            if (!item.IsOpened)
                continue;
            if (item.Falls && names?.IsOnFoe(item.Middle, item.Half) == true && !names.IsOnFoe(item.OnOtherSide, item.Half))
                item.ChangeSide();
            else if (!item.Falls && item.Of.Ident != target && names?.IsOnName(item.Middle, item.Half * Letters) == true)
                item.End();
        }
        for (var i = _risen.Count - 1; i >= 0; i--) // they run along with whom they belong to: the older gives way
            for (var j = 0; j < i && _risen[i].IsOpened; j++)
                if (_risen[j].IsOpened && !AreOne(_risen[i], _risen[j]) && LiesOn(_risen[j], _risen[i].Middle, _risen[i].Half))
                    _risen[j].End();
    }

    /// <summary>A critical number and its word.</summary>
    static bool AreOne(HurtInfoItem a, HurtInfoItem b) => a.Of.Ident == b.Of.Ident && a.Of.Kind == EHIT_TYPE.HIT_TYPE_CRIT_FLAG != (b.Of.Kind == EHIT_TYPE.HIT_TYPE_CRIT_FLAG);

    static bool LiesOn(HurtInfoItem item, Vector2 middle, Vector2 half) =>
        Vector2.Abs(item.Middle - middle) is var apart && item.Half + half is var room && apart.X < room.X && apart.Y < room.Y;

    /// <summary>Hits of one blow are one number, which counts up.</summary>
    bool IsOfShownBlow((string Ident, EHIT_TYPE Kind) of, string text)
    {
        foreach (var item in _risen)
            if (item.IsOpened && of.Ident.Length > 0 && item.Of == of && Clock.Time - item.Since < Blow && item.Add(text))
                return true;
        return false;
    }

    /// <summary>Numbers over somebody who is gone, far away or behind a house would seem to belong to what is seen there.</summary>
    static bool IsSeen(Transform? anchor, Camera eye) =>
        anchor.Alive()?.position is { } place && eye.transform.position is var from && Vector3.Distance(place, from) < PlayerHeadPanel.Farthest && !ClearView.IsBehindHouse(from, place);

    /// <summary>Several who are hit at once stand close: the numbers that come later begin further on.</summary>
    float BesideOthers(Vector2 at, Vector2 half, int way)
    {
        const float gap = 3;
        for (var i = 0; i < _risen.Count; i++)
            if (_risen[i] is { IsOpened: true } other && LiesOn(other, at, half))
            {
                at.Y = other.Middle.Y + way * (other.Half.Y + half.Y + gap);
                i = -1; // another one may be there
            }
        return at.Y;
    }

    void ShowHurtInfo(HurtInfo info)
    {
        if (_canvas.Alive() is not { } canvas)
            return;
        if (!Looks.TryGetValue(info.Kind, out var look) || Camera.Main is not { } eye)
        {
            LogHelper.ErrorFormat("HurtText Prefab is null, poolKey : {0}", info.Kind);
            return;
        }
        if (info.IsRole && !look.HasOwn || !IsSeen(info.Anchor, eye))
            return;
        var isBeside = !info.IsRole && info.Ident.Length > 0 && Instance.Get<LockTargetControl>()?.LockTarget is { } target && target.mstrIdent != info.Ident;
        if (isBeside && info.Kind == EHIT_TYPE.HIT_TYPE_CRIT_FLAG)
            return;
        if (isBeside && info.Kind == EHIT_TYPE.HIT_TYPE_CRIT)
            (info, look) = (info with { Kind = EHIT_TYPE.HIT_TYPE_DECHP }, Looks[EHIT_TYPE.HIT_TYPE_DECHP]);
        var of = (Ident: isBeside ? Rest : info.Ident, info.Kind);
        var text = look.Word is { } word ? TextManager.GetString(word, TextManager.StringType.CommonLocal) : info.Text;
        if (IsOfShownBlow(of, text))
            return;
        var (name, poolKey) = look.For(info.IsRole);
        if (_looks.Alive()?.Find(name)?.sceneObject is not { } template || Spawn(poolKey, template) is not { } made)
        {
            LogHelper.ErrorFormat("HurtText Prefab is null, poolKey : {0}", poolKey);
            return;
        }
        made.SetActive(true);
        made.transform.AttachTo((info.Kind == EHIT_TYPE.HIT_TYPE_CRIT ? _higher : _lower).Alive());
        var item = made.Get<HurtInfoItem>();
        if (item is null)
        {
            item = made.Add<HurtInfoItem>();
            item.Init();
        }
        item.Open();
        item.Say(text, of, isBeside ? BesideTarget : 1);
        var anchor = HeadInfoItem.GetCGameObjPosOnCanvas(info.Anchor, eye, canvas, Vector3.Zero);
        var at = info is { Kind: EHIT_TYPE.HIT_TYPE_CRIT, IsRole: false } && _word.Ident == info.Ident && _word.Until > Clock.Time
            ? _word.Place : FindRoom(info, item, new(anchor.X, anchor.Y + AboveAnchor), ((UIRect)canvas.transform).size.Y / 2 - BelowBars);
        if (info.Kind == EHIT_TYPE.HIT_TYPE_CRIT_FLAG) // the word stands over the number that follows it
            _word = (info.Ident, at, Clock.Time + Blow);
        _risen.Remove(item);
        MakeWay(of.Ident);
        _risen.Add(item);
        item.Highest = ((UIRect)canvas.transform).size.Y / 2 - BelowWarnings - (info.Kind == EHIT_TYPE.HIT_TYPE_CRIT ? RoomOfGreat : 0);
        item.Rise(at, info.Anchor, new(anchor.X, anchor.Y));
    }

    /// <summary>Few can be read at once: the oldest go, at first of the same one.</summary>
    void MakeWay(string ident)
    {
        const int mostOfOne = 2, most = 6;
        var (all, own) = (0, 0);
        for (var i = _risen.Count - 1; i >= 0; i--)
            if (_risen[i] is { IsOpened: true, Of.Kind: not EHIT_TYPE.HIT_TYPE_CRIT_FLAG } item && (++all >= most | item.Of.Ident == ident && ++own >= mostOfOne))
                item.End();
    }

    /// <summary>Off the figures and names one fights by, and off other numbers.</summary>
    Vector2 FindRoom(in HurtInfo info, HurtInfoItem item, Vector2 at, float highest)
    {
        var (half, names, isGreat) = (item.Half, UIManager.GetPanelScript<PlayerHeadPanel>(), !item.Falls && info.Kind is EHIT_TYPE.HIT_TYPE_CRIT or EHIT_TYPE.HIT_TYPE_CRIT_FLAG);
        if (item.Falls)
        {
            var x = names?.BesideTarget(at, item.Aside) ?? at.X + item.Aside;
            if (names?.IsOnSomebody(new(x, at.Y + item.Start.Y), half) == true && !names.IsOnSomebody(new(2 * at.X - x, at.Y + item.Start.Y), half))
                x = 2 * at.X - x;
            at.X = x - item.Aside;
        }
        else
        {
            if (isGreat)
                half = Vector2.Max(half, new(RoomOfGreat));
            at = names?.AboveNames(at, half, info.Ident) ?? at;
        }
        var isTall = !item.Falls && at.Y > highest;
        if (isTall)
            at = names?.BesideFoe(at with { Y = highest }, half) ?? at with { Y = highest };
        var start = item.Falls ? item.Start : default;
        at.Y = BesideOthers(at + start, half, item.Falls || isTall ? -1 : 1) - start.Y - (isGreat ? BelowMiddle : 0);
        return at;
    }
}
