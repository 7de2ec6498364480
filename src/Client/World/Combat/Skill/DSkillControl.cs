using Vela.Client;
using static Vela.Client.AssetManager;

namespace Vela.Skill;

/// <summary>Plays skills: those of the role when the player casts them, those of all others when the server tells.</summary>
public sealed partial class DSkillControl
{
    public delegate void UpdaterDelegate();

    const int maxCacheTimeMachineNum = 20;

    readonly List<UpdaterDelegate?> _updaters = [];
    readonly Stack<FrameEventWorker> _idle = new();
    /// <summary>What each object plays now, by its key and the skill's id.</summary>
    readonly Dictionary<string, Dictionary<string, FrameEventWorker>> _playing = [];
    readonly Dictionary<string, DSkillData?> _data = [];
    readonly HashSet<string> _missing = [];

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
        if (string.IsNullOrEmpty(skillId) || _missing.Contains(skillId))
            return null;
        if (_data.TryGetValue(skillId, out var data) && data != null)
            return data;
        data = Load("Configs/SkillData/" + skillId, TYPERES.ETE_ACTION) as DSkillData;
        if (data == null)
            _missing.Add(skillId); // whoever hunts by itself asks in each frame
        return _data[skillId] = data;
    }

    /// <summary>The scene is left; assets come back with the next use.</summary>
    public void ClearSkillData()
    {
        foreach (var data in _data.Values)
            if (data != null)
                Unload(data);
        _data.Clear();
        _missing.Clear();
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
        var worker = PopWorker();
        var key = KeyOf(model, cobj);
        if (!_playing.TryGetValue(key, out var skills))
            _playing[key] = skills = [];
        skills[data.skillID] = worker;
        worker.Init(data, model, pos, dir, cobj, key);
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
        if (!_playing.TryGetValue(KeyOf(model, cobj), out var skills))
            return false;
        if (skills.TryGetValue(skillId, out var worker))
            StopFrameEventWorker(worker);
        return true;
    }

    /// <summary>Its time is over, or it is cut short.</summary>
    public void StopFrameEventWorker(FrameEventWorker? worker)
    {
        if (worker is not { IsPlay: true, Data: { } data })
            return;
        if (_playing.TryGetValue(worker.ObjectKey, out var skills))
        {
            if (skills.GetValueOrDefault(data.skillID) == worker) // else the skill was cast again meanwhile
                skills.Remove(data.skillID);
            if (skills.Count == 0)
                _playing.Remove(worker.ObjectKey);
        }
        DelSkillUID(worker);
        worker.Stop();
        worker.Caster?.FinishSkill(data.skillID);
        PushWorker(worker);
    }

    /// <summary>The latest play of a skill by an object.</summary>
    public FrameEventWorker? GetFrameEventWorker(string skillId, string objectKey) => _playing.GetValueOrDefault(objectKey)?.GetValueOrDefault(skillId);

    public FrameEventWorker PopWorker() => _idle.TryPop(out var worker) ? worker : new(this);

    public void PushWorker(FrameEventWorker worker)
    {
        worker.UnInit();
        if (_idle.Count < maxCacheTimeMachineNum)
            _idle.Push(worker);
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
