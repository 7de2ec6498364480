using static Vela.Client.AssetManager;

namespace Vela.Client;

/// <summary>
/// Shows effects by their number, as many as the device can bear. Who makes one gets it by callback, not at all when there
/// is none or no room for it, and may end it early with <see cref="DestroyEffect"/>.
/// </summary>
public partial class DEffectControl
{
    const int maxEffectWeight = 100;
    const float FadeSeconds = 1;

    readonly Dictionary<int, int> _weights = []; // by the effect object
    readonly Dictionary<int, DEffectAgent> _live = [];
    readonly Action<int, SceneObject> _destroy;
    int _weight;

    public DEffectControl() => _destroy = DestroyEffect;

    public bool Init()
    {
        Instance.Set(this);
        return true;
    }

    public bool UnInit()
    {
        Instance.Clean<DEffectControl>();
        _weights.Clear();
        return true;
    }

    /// <summary>The scene is left: what still shows doesn't count any more.</summary>
    public void Clear()
    {
        _weights.Clear();
        _weight = 0;
        foreach (var (id, agent) in _live)
            if (agent == null)
                _live.Remove(id);
    }

    public EffectResourceTpl? GetEffectInfo(int effectID)
    {
        var row = EffectResourceData.GetTpl(effectID);
        if (row is null && IsValidEffectId(effectID) && Missing.Add(effectID))
            LogHelper.Warning($"[Effect] no row: {effectID}");
        return row;
    }

    /// <summary>Told already.</summary>
    static readonly HashSet<int> Missing = [];

    public static bool IsValidEffectId(int effectId) => effectId != 0;
    public bool CheckEffectWeight(int weight) => weight + _weight <= maxEffectWeight;

    /// <summary>At a place in the world.</summary>
    /// <param name="hasWeight">It may be left out when there is too much already.</param>
    public void CreateEffect(int effectID, Vector3 pos, bool hasWeight, Action<SceneObject>? callback) => Load(effectID, pos, hasWeight, (control: this, pos, callback), static (effect, row, to) =>
    {
        to.control.AddEffectWeight(effect.InstanceId, row.Weight);
        effect.transform.SetLocal(to.pos, Rotation.FromEuler(row.YRotation, 0, 0), Vector3.One);
        EffectGroup.EffectReset(effect, restart: true, GameQuality.NONE);
        to.callback?.Invoke(effect);
    });

    /// <summary>On a model: at the place that its row names, or at <paramref name="pos"/> where the model has none.</summary>
    /// <param name="obj">Whose effect it is. Those of the own role always show, in full.</param>
    public void CreateEffect(int effectID, SceneObject? owner, Vector3 pos, bool hasWeight, Action<SceneObject>? callback, CGameObject? obj = null) =>
        CreateEffect(effectID, owner, pos, hasWeight, callback, static (effect, callback) => callback?.Invoke(effect), obj);

    /// <summary>The same for what comes at each blow: a static callback gets what it needs by <paramref name="with"/>.</summary>
    public void CreateEffect<T>(int effectID, SceneObject? owner, Vector3 pos, bool hasWeight, T with, Action<SceneObject, T> callback, CGameObject? obj = null) =>
        Load(effectID, pos, hasWeight, (control: this, owner, pos, obj, with, callback), static (effect, row, to) =>
        {
            if (to.obj is CRoleObject)
                EffectGroup.EffectReset(effect, restart: true, GameQuality.HIGH);
            else if (to.obj is not null)
            {
                to.control.AddEffectWeight(effect.InstanceId, row.Weight);
                EffectGroup.EffectReset(effect, restart: true, GameQuality.LOW);
            }
            var anchor = AttachmentPoint.GetSlotTrans(to.owner, (AttachmentPoint.Slot)row.SlotPoint)?.transform;
            if (anchor is not null)
                to.control._live[effect.InstanceId].SetTarget(anchor);
            var turn = row.YRotation != 0 ? Rotation.FromEuler(row.YRotation, 0, 0) : anchor is null && to.obj is CNpcObject beast ? beast.Rotation // marks lie where the blow will fall
                : to.owner.Alive()?.transform.rotation ?? effect.transform.rotation;
            effect.transform.SetLocal(anchor?.position ?? to.pos, turn, Vector3.One);
            to.callback(effect, to.with);
        });

    /// <summary>Flies in a bow from a place to an entity, and ends there. Without a model there is nothing to fly to.</summary>
    /// <param name="moveCallBack">It has arrived.</param>
    public bool CreateMoveEffect(int effectID, Vector3 pos, CGameObject? target, Action<SceneObject>? callback, Action? moveCallBack = null)
    {
        const float Above = .8f, Nearest = 8, Farthest = 10, SecondsAMetre = .125f;
        Load(effectID, pos, hasWeight: false, this, (effect, _, _) =>
        {
            if (target?.mFBX.Alive() is not { } model)
            {
                DestroyEffect(effectID, effect);
                return;
            }
            effect.transform.position = pos;
            effect.transform.localScale = Vector3.One;
            var mover = effect.GetOrAdd<BezierMove>();
            mover.enabled = true;
            (mover.id, mover.start, mover.end, mover.callBack) = (effectID, pos, model.transform, moveCallBack);
            mover.middle = UtilTools.GetRandomPos(pos + new Vector3(0, Above, 0), Nearest, Farthest);
            mover.time = MathF.Max((int)Vector3.Distance(pos, target.Position) * SecondsAMetre, 1);
            callback?.Invoke(effect);
        });
        return true;
    }

    /// <summary>In the interface. False without a place for it, or for an unknown effect.</summary>
    /// <param name="layer">The order in which it is drawn.</param>
    public bool CreateUIEffect(int effectID, SceneObject? owner, float scale, Vector3 offset, int layer, Action<SceneObject>? callback)
    {
        if (owner == null || GetEffectInfo(effectID) is null)
            return false;
        Load(effectID, default, hasWeight: false, this, (effect, _, _) =>
        {
            if (owner == null)
            {
                DestroyEffect(effectID, effect);
                return;
            }
            effect.transform.SetParent(owner.transform);
            effect.transform.localPosition = offset;
            effect.transform.localScale = new(scale);
            ShowInInterface(effect, layer, callback);
        });
        return true;
    }

    /// <summary>In the interface, at a place in its world.</summary>
    public bool CreateUIEffect(int effectID, float scale, Vector3 pos, int layer, Action<SceneObject>? callback)
    {
        if (GetEffectInfo(effectID) is null)
            return false;
        Load(effectID, pos, hasWeight: false, this, (effect, _, _) => ShowInInterface(effect, layer, callback));
        return true;
    }

    static void ShowInInterface(SceneObject effect, int layer, Action<SceneObject>? callback)
    {
        if (effect.GetInChildren<UIDepth>(inactive: true) is { } depth)
        {
            depth.order = layer;
            depth.Reset();
        }
        EffectGroup.EffectReset(effect, restart: true, GameQuality.NONE);
        callback?.Invoke(effect);
    }

    /// <param name="place">Puts it where it belongs, with what was given for that.</param>
    void Load<T>(int effectID, Vector3 pos, bool hasWeight, T with, Action<SceneObject, EffectResourceTpl, T> place)
    {
        if (GetEffectInfo(effectID) is not { } row || hasWeight && !CheckEffectWeight(row.Weight))
            return;
        SpawnAsync(row.Path, row.sEffectPath, (control: this, row, with, place), static (effect, to) =>
        {
            if (effect is null)
                return;
            if (!effect.activeInHierarchy)
                effect.SetActive(true);
            var agent = effect.GetOrAdd<DEffectAgent>();
            to.control._live[effect.InstanceId] = agent;
            agent.Init(to.row, to.control._destroy);
            to.place(effect, to.row, to.with);
        }, pos: pos, needMsg: true);
    }

    /// <summary>Ends an effect that was made here; a second time does nothing.</summary>
    public void DestroyEffect(int effectID, SceneObject? effectIns)
    {
        if (effectIns == null || !_live.Remove(effectIns.InstanceId))
            return;
        DelEffectWeight(effectIns.InstanceId);
        if (effectIns.Get<EffectFadeOut>() is not { } fade)
        {
            Despawn(effectIns);
            return;
        }
        fade.BeginFadeOut();
        effectIns.Get<DEffectAgent>()!.EndAfter(FadeSeconds, static effect => Despawn(effect));
    }

    public bool AddEffectWeight(int instanceID, int weight)
    {
        DelEffectWeight(instanceID);
        _weights[instanceID] = weight;
        _weight += weight;
        return true;
    }

    public bool DelEffectWeight(int instanceID)
    {
        if (!_weights.Remove(instanceID, out var weight))
            return false;
        _weight = Math.Max(_weight - weight, 0);
        return true;
    }
}
