using static Vela.Client.AssetManager;
using static Vela.Client.USeqDynamicUnits;
using Look = Vela.Client.AssemblerControl.AssembleRoleForCustom;

namespace Vela.Client;

/// <summary>Brings those into a film's sequence who depend on the player. Whoever can't be had is missing, and the film goes on.</summary>
static class FilmCast
{
    const int UsualDetail = 2;

    static CRoleObject? Role => ObjectManager.mRole;

    /// <summary>Calls everybody. The film counts those who are on their way.</summary>
    public static void AssembleModels(FilmRequest film, SceneObject sequence)
    {
        if (sequence.Get<USeqDynamicUnits>() is not { } cast)
            return;
        var next = 0;
        foreach (var unit in cast.mDynamicUnitList)
            switch (unit.unitType)
            {
                case CGUnitType.MainRole:
                    AddRole(film, unit, sequence);
                    break;
                case CGUnitType.StaticNpc:
                    AddNpc(film, unit, sequence);
                    break;
                case CGUnitType.MarriedRole:
                    Call(film, unit, sequence, Partner(film, unit.sex), null);
                    break;
                case CGUnitType.DynamicNpc when next < film.Actors.Count:
                    var look = film.Actors[next++].Clone(); // each part of a film has its own
                    look.job %= 10;
                    Call(film, unit, sequence, look, model => DressUp(model, unit, look));
                    break;
            }
        foreach (var thing in cast.childMObjs)
            AddThing(film, thing, sequence);
    }

    // The own role

    static void AddRole(FilmRequest film, USeqDynamicUnit unit, SceneObject sequence)
    {
        if (Role is not { } role || role.mFBX.Alive() is not { } figure)
            return;
        var copy = EngineObject.Copy(figure);
        copy.SetActive(false);
        copy.Add<OwnClothes>().Take();
        copy.GetOrAdd<FbxEventListner>();
        if (unit.withoutWings)
            copy.FindChild(AttachmentPoint.WingPoint)?.SetActive(false);
        var colored = new List<JobColors>(); // a copy has none of what was set for one figure alone
        copy.GetAll(colored, children: true, inactive: true);
        foreach (var worn in colored)
            JobColors.Show(worn.sceneObject, role.job);
        UseController(film, unit, copy, role.sex, role.job % 10);
        Place(copy, unit, sequence);
    }

    // People of the scene

    static void AddNpc(FilmRequest film, USeqDynamicUnit unit, SceneObject sequence)
    {
        var there = ObjectManager.mObjects.Values.FirstOrDefault(o => o.mstrModel == unit.modelPath);
        if (there?.mFBX.Alive() is { } figure)
        {
            Add(EngineObject.Copy(figure), unit, sequence);
            return;
        }
        // Too far away to have a figure now, or somebody from another scene
        const string figures = "Prefabs/";
        Load(film, unit.modelPath.StartsWith(figures) ? unit.modelPath : ResourceDefine.MovieModelsPath + unit.modelPath, sequence, copy => Add(copy, unit, sequence));
    }

    static void Add(SceneObject copy, USeqDynamicUnit unit, SceneObject sequence)
    {
        copy.transform.AttachTo(sequence.transform);
        Pose(copy, unit);
        copy.SetActive(true);
    }

    /// <summary>Gets a copy of a template, unless the film is over by then.</summary>
    static void Load(FilmRequest film, string path, SceneObject sequence, Action<SceneObject> done)
    {
        film.ActorsComing++;
        LoadAsync(path, TYPERES.ETE_PREFAB, args =>
        {
            film.ActorsComing--;
            if (args is not [SceneObject template])
            {
                LogHelper.Warning($"[CG] {film.Rows[0].ID} goes on without {path}");
                return;
            }
            if (sequence != null)
                done(EngineObject.Copy(template));
            Unload(template);
        });
    }

    // Figures that are put together

    /// <summary>Of two of one sex the first has the place of the man.</summary>
    internal static Look? Partner(FilmRequest film, int place)
    {
        var (job1, sex1, job2, sex2) = film.Couple.Sex1 == 0 ? Rehearse(film) : film.Couple;
        var (sex, isFirst) = sex1 == sex2 ? (sex1, place == 1) : (place, sex1 == place);
        return WeddingClothes.Of(sex, isFirst ? job1 : job2);
    }

    /// <summary>Shown without a couple, as to have a look at it, the film has the player in it and somebody of another job.</summary>
    static (int Job1, int Sex1, int Job2, int Sex2) Rehearse(FilmRequest film)
    {
        const int ofOneSex = 3, archer = 4, mage = 5;
        var (job, sex) = (Role is { job: > 0 } role ? role.job % 10 : 1, Role is { sex: 2 } ? 2 : 1);
        return (job, sex, job == mage ? archer : mage, film.Rows[0].ID == ofOneSex ? sex : 3 - sex);
    }

    static void Call(FilmRequest film, USeqDynamicUnit unit, SceneObject sequence, Look? look, Action<SceneObject>? ready)
    {
        if (look is null)
            return;
        film.ActorsComing++;
        look.callback = model =>
        {
            film.ActorsComing--;
            if (sequence == null)
            {
                Instance.Get<AssemblerControl>()!.UnloadModel(model);
                return;
            }
            UseController(film, unit, model, look.sex, look.job);
            Place(model, unit, sequence);
            ready?.Invoke(model);
        };
        Instance.Get<AssemblerControl>()!.LoadModel(look);
    }

    static void DressUp(SceneObject model, USeqDynamicUnit unit, Look look)
    {
        var effects = Of(unit.effMale, unit.effFemale, look.sex, look.job)?.list ?? [];
        foreach (var id in effects.Concat(effects)) // two of each, for a stronger light
            Instance.Get<DEffectControl>()!.CreateEffect(id, model, Vector3.Zero, hasWeight: true, null);
        foreach (var name in Of(unit.effNodeMale, unit.effNodeFemale, look.sex, look.job)?.list ?? [])
            EffectNode.ShowEffect(model, name);
        if (model.Get<AvatarLODControl>() is { } detail)
            detail.lodLevel = UsualDetail;
    }

    // Things

    static void AddThing(FilmRequest film, USeqChildUnit thing, SceneObject sequence)
    {
        if (Role is not { } role || Of(thing.childMale, thing.childFemale, role.sex, role.job % 10) is not { Length: > 0 } name)
            return;
        Load(film, ResourceDefine.MovieModelsPath + name, sequence, copy =>
        {
            copy.name = thing.path.Split('/')[^1];
            copy.transform.AttachTo(Above(sequence, thing.path) ?? sequence.transform);
            copy.transform.localPosition = thing.childPos;
            copy.SetActive(true);
        });
    }

    /// <summary>The object in a path above the one that the path ends with.</summary>
    static Transform? Above(SceneObject sequence, string path) =>
        path.LastIndexOf('/') is > 0 and var end ? sequence.transform.Find(path[..end]) : sequence.transform;

    // Placing

    static void UseController(FilmRequest film, USeqDynamicUnit unit, SceneObject model, int sex, int job)
    {
        if (Of(unit.animationControlMale, unit.animationControlFemale, sex, job) is not { Length: > 0 } name)
            return;
        film.ActorsComing++;
        LoadAsync(ResourceDefine.MovieAnimPath + name, TYPERES.ETE_ANIMCON, args =>
        {
            film.ActorsComing--;
            if (args is not [AnimatorController controller])
                return;
            if (model.Alive()?.Get<Animator>() is { } animator)
                animator.controller = EngineObject.Copy(controller);
            Unload(controller);
        });
    }

    static void Place(SceneObject model, USeqDynamicUnit unit, SceneObject sequence)
    {
        model.transform.SetParent(sequence.transform, keepWorld: false);
        Pose(model, unit);
        if (model.Get<LookAtController>() is { } eyes)
            eyes.enabled = false;
        model.SetActive(true);
    }

    static void Pose(SceneObject model, USeqDynamicUnit unit)
    {
        model.name = unit.unitName;
        model.SetLayerRecursively(unit.layer == UnitLayer.Sequencer ? GameLayer.Layer_Sequencer : GameLayer.Layer_Default);
        var place = model.transform;
        (place.localPosition, place.localEulerAngles, place.localScale) = (unit.unitPos, unit.unitEulerAngles, unit.unitScale);
    }

    // When the sequence begins, and ends

    public static void MoveChildObj(SceneObject sequence)
    {
        foreach (var path in sequence.Get<USeqDynamicUnits>()?.childObjs ?? [])
        {
            var last = path.Split('/')[^1];
            if (sequence.transform.FindDeep(last) is { } moved && Above(sequence, path) is { } place)
                moved.AttachTo(place);
        }
    }

    /// <summary>Clips of figures make no sounds and sparks here; the film has its own.</summary>
    public static void CloseFrameEvent(SceneObject sequence) => FireEvents(sequence, false);

    static void FireEvents(SceneObject sequence, bool on)
    {
        var animators = new List<Animator>();
        sequence.GetAll(animators, children: true, inactive: true);
        foreach (var animator in animators)
            animator.firesEvents = on;
    }

    /// <summary>Figures that were put together go back in their parts, to be somebody else's.</summary>
    public static void Dismiss(SceneObject? sequence)
    {
        if (sequence == null)
            return;
        FireEvents(sequence, true);
        var figures = new List<AssemblerRoleInfo>();
        sequence.GetAll(figures, children: true, inactive: true);
        foreach (var figure in figures)
            Instance.Get<AssemblerControl>()!.UnloadModel(figure.sceneObject);
        EngineObject.Destroy(sequence);
    }
}

public partial class CGameObject
{
    /// <summary>The figure that one of the scene's people has; empty for others.</summary>
    public string mstrModel => this is CNpcObject { mNpcInfo: { } info } && AvatarData.GetTpl(info.AvatarId) is { } row ? UtilTools.GetResourceAssetPath(row.Bone) : "";
}
