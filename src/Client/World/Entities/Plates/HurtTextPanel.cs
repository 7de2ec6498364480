using static Vela.Client.AssetManager;

namespace Vela.Client;

/// <summary>
/// Numbers and words that rise from whoever is hit. Only so many start in a frame, so that a great fight stays fluent;
/// those of the own role have a queue of their own and never wait behind the others.
/// </summary>
public partial class HurtTextPanel : PanelLogic
{
    const float AboveAnchor = 20;

    /// <summary>The template of a kind, for others and for the own role.</summary>
    sealed record Look(string Name, bool HasOwn = true, string? Word = null)
    {
        readonly (string Template, string Pool) _others = NamesOf(Name), _own = NamesOf(Name + "_Self");

        static (string, string) NamesOf(string name) => ("HurtText_" + name, "Prefab_HeadInfoHurt_" + name);

        public (string Template, string Pool) For(bool isRole) => isRole ? _own : _others;
    }

    readonly record struct HurtInfo(string Text, EHIT_TYPE Kind, Transform? Anchor, bool IsRole);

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

    readonly WorkerMachine<HurtInfo> roleHurtMachine = new(), hurtMachine = new();
    readonly WorkerMachine<HurtInfo>.WorkCallback _show;
    Canvas? _canvas;
    Transform? _higher, _lower, _looks;

    public HurtTextPanel() => _show = ShowHurtInfo;

    public override void OnInit()
    {
        base.OnInit();
        _canvas = Get<Canvas>();
        (_higher, _lower, _looks) = (ChildAt("HigherContent").transform, ChildAt("LowerContent").transform, ChildAt("TextContent").transform);
        SystemSetting.imageQualityCallback.AppendCalls(UpdateEffectQuality);
        UpdateEffectQuality(null);
    }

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
        if (Role is { IsDead: false } && go?.headpoint.IsAlive() == true)
            AddHurtInfo(hurt, (EHIT_TYPE)damageType, go.HurtTextPoint.Alive()?.transform, go is CRoleObject);
    }

    public void AddHurtInfo(string hurt, EHIT_TYPE damageType, Transform? transform, bool isRoleObject)
    {
        if (damageType != EHIT_TYPE.SKILL_TYPE_FlAG)
            (isRoleObject ? roleHurtMachine : hurtMachine).AddTask(new(hurt, damageType, transform, isRoleObject), _show);
    }

    /// <summary>In a film or a talk the eye is elsewhere, and what rises from the last blow would hang in the sky.</summary>
    static bool SeesFight => !SequenceControl.IsShowing && Role is not { IsInTalk: true };

    protected override void LateFrame()
    {
        foreach (var content in (ReadOnlySpan<Transform?>)[_higher, _lower])
            content.Alive()?.sceneObject.SetActive(SeesFight);
        hurtMachine.UpdateWork();
        roleHurtMachine.UpdateWork();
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
        if (info.IsRole && !look.HasOwn)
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
        var at = HeadInfoItem.GetCGameObjPosOnCanvas(info.Anchor, eye, canvas, Vector3.Zero);
        item.Open();
        item.Rise(look.Word is { } word ? Local(word) : info.Text, new(at.X, at.Y + AboveAnchor));
    }
}
