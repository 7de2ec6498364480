using static Vela.Client.AssetManager;

namespace Vela.Skill;

/// <summary>Plays skills: those of the role when the player casts them, those of all others when the server tells.</summary>
public sealed partial class DSkillControl
{
    public delegate void UpdaterDelegate();

    const int maxCacheTimeMachineNum = 20;

    readonly List<UpdaterDelegate?> _updaters = [];
    /// <summary>The one that rests for the longest time comes first.</summary>
    readonly List<FrameEventWorker> _idle = [];
    /// <summary>What is played now, the latest last.</summary>
    readonly List<FrameEventWorker> _playing = [];
    readonly Dictionary<string, DSkillData?> _data = [];
    readonly MissingAssets _missing = new("Configs/SkillData/", TYPERES.ETE_ACTION); // whoever hunts by itself asks in each frame

    public bool Init() => true;

    public bool UnInit()
    {
        ClearSkillData();
        Instance.Clean<DSkillControl>();
        return true;
    }

    // Each frame

    public void RegisterUpdater(UpdaterDelegate updater)
    {
        if (!_updaters.Contains(updater))
            _updaters.Add(updater);
    }

    public void UnRegisterUpdater(UpdaterDelegate updater)
    {
        // The place stays until the walk is over, so that nobody is passed over.
        if (_updaters.IndexOf(updater) is >= 0 and var at)
            _updaters[at] = null;
    }

    public void Update()
    {
        for (var i = 0; i < _updaters.Count; i++)
        {
            try
            {
                _updaters[i]?.Invoke();
            }
            catch (Exception e)
            {
                LogHelper.Exception(e);
            }
        }
        _updaters.RemoveAll(static u => u is null);
    }

    // Skill assets

    /// <summary>Nothing for a skill that has no asset.</summary>
    public DSkillData? GetSkillData(string? skillId)
    {
        if (string.IsNullOrEmpty(skillId))
            return null;
        if (_data.TryGetValue(skillId, out var data) && data != null)
            return data;
        return _data[skillId] = _missing.Load(skillId) as DSkillData;
    }

    /// <summary>The scene is left; assets come back with the next use.</summary>
    public void ClearSkillData()
    {
        foreach (var data in _data.Values)
            if (data != null)
                Unload(data);
        _data.Clear();
        _idle.Clear();
    }

    // Playing

    /// <param name="model">The object that shows it.</param>
    /// <param name="cobj">Its entity; none for a mere model.</param>
    public bool PlaySkill(string skillId, SceneObject? model, Vector3 pos, Vector3 dir, CGameObject? cobj) =>
        model != null && PlayFrameEventWorker(GetSkillData(skillId), model, pos, dir, cobj);

    public bool PlaySkill(DSkillData? data, SceneObject? model, Vector3 pos, Vector3 dir) =>
        model != null && PlayFrameEventWorker(data, model, pos, dir, null);

    bool PlayFrameEventWorker(DSkillData? data, SceneObject model, Vector3 pos, Vector3 dir, CGameObject? cobj)
    {
        if (data == null)
            return false;
        cobj?.CastSkill(data.skillID);
        var worker = PopWorker(data);
        _playing.Add(worker);
        worker.Init(data, model, pos, dir, cobj, KeyOf(model, cobj));
        worker.Play();
        return true;
    }

    static string KeyOf(SceneObject model, CGameObject? cobj) => cobj?.mstrIdent ?? model.InstanceId.ToString();

    /// <summary>Whether the object plays any skill.</summary>
    public bool StopSkill(string skillId, SceneObject? model, CGameObject? cobj)
    {
        if (model == null)
            return false;
        DelLocalCD(skillId);
        var key = KeyOf(model, cobj);
        var plays = false;
        foreach (var worker in _playing)
            plays |= worker.ObjectKey == key;
        if (plays)
            StopFrameEventWorker(GetFrameEventWorker(skillId, key));
        return plays;
    }

    /// <summary>Who has fallen strikes no more, and the ground where his next blow showed is safe.</summary>
    public void StopSkills(CGameObject caster)
    {
        foreach (var worker in _playing.Where(worker => worker.Caster == caster).ToArray())
            StopFrameEventWorker(worker);
    }

    /// <summary>Its time is over, or it is cut short.</summary>
    public void StopFrameEventWorker(FrameEventWorker? worker)
    {
        if (worker is not { IsPlay: true, Data: { } data })
            return;
        _playing.Remove(worker);
        DelSkillUID(worker);
        worker.Stop();
        worker.Caster?.FinishSkill(data.skillID);
        PushWorker(worker);
    }

    /// <summary>The latest play of a skill by an object.</summary>
    public FrameEventWorker? GetFrameEventWorker(string skillId, string objectKey)
    {
        for (var i = _playing.Count - 1; i >= 0; i--)
            if (_playing[i].ObjectKey == objectKey && _playing[i].SkillID == skillId)
                return _playing[i];
        return null;
    }

    /// <summary>One that rests after this very skill has all for it already.</summary>
    public FrameEventWorker PopWorker(DSkillData data)
    {
        for (var i = _idle.Count - 1; i >= 0; i--)
            if (_idle[i].Knows(data))
            {
                var worker = _idle[i];
                _idle.RemoveAt(i);
                return worker;
            }
        return new(this, data);
    }

    public void PushWorker(FrameEventWorker worker)
    {
        worker.UnInit();
        if (_idle.Count >= maxCacheTimeMachineNum)
            _idle.RemoveAt(0);
        _idle.Add(worker);
    }

    // Numbers of the server for the role's casts

    public void AddSkillUID(long uid, FrameEventWorker worker) => worker.CastId = uid;

    /// <summary>-1 until the server has answered the cast.</summary>
    public long GetSkillUID(FrameEventWorker worker) => worker.CastId;

    public void DelSkillUID(FrameEventWorker worker)
    {
        MessageHandler.DelCastSkillInfo(worker.CastId);
        worker.CastId = FrameEventWorker.NoCast;
    }
}
