using Look = Vela.Client.AssemblerControl.AssembleRoleForCustom;

namespace Vela.Client;

public partial class CRoleObject // the film that begins a scene
{
    /// <summary>Tells the story of a new role.</summary>
    const int CreateRoleFilm = 11;

    [RoleTable(DataViewRecordNameDefine.PlayCGRecord)]
    public CGRecordData cgRecordData { get; } = new();

    /// <summary>The player sees the world, or first the film of this scene.</summary>
    partial void CheckPlayCG()
    {
        if (Instance.Get<SequenceControl>() is not { } films || SceneCGData.GetTpl(GameSceneManager.sceneID) is not { } scene ||
            scene.IsLoop == 0 && cgRecordData.HasKey(scene.SceneId))
        {
            if (Clock.Stepped)
                UIManager.ShowLoadingPanel(false);
            else
                Instance.Get<FrameDriver>()?.StartRoutine(Uncover());
            return;
        }
        if (scene.CG == CreateRoleFilm)
        {
            PlatformUtils.CallAdjustEvent("CreateRole", -1);
            bCreateRoleCg = true;
            films.StartCG(SequenceControl.CGMode.SceneCG, [scene.CG, ReadHeroes(GameConfigManager.GetStrVal("GodCG"))]);
        }
        else
            films.StartCG(SequenceControl.CGMode.SceneCG, [scene.CG]);
        films.onCGCompleteCallbacks.AppendCalls(PlayCGCallBack);
    }

    /// <summary>The loading screen still covers the first frames of the world: they take longest, and not all is on the card yet.</summary>
    IEnumerator Uncover()
    {
        const int enough = 5, most = 120;
        for (int frame = 0, whole = 0; frame < most && whole < enough; frame++)
        {
            yield return null;
            whole += SceneDrawing.IsWhole ? 1 : 0;
        }
        if (ObjectManager.mRole == this) // else the next scene has a loading screen of its own
            UIManager.ShowLoadingPanel(false);
    }

    /// <param name="text">Job, sex, clothes and hair of each, "1,2,3111,3301;…".</param>
    static Look[] ReadHeroes(string text)
    {
        var heroes = new List<Look>();
        foreach (var entry in text.Split(';', StringSplitOptions.RemoveEmptyEntries))
        {
            var fields = entry.Split(',');
            if (fields.Length < 4 || RoleConfigData.GetTemplate(UtilTools.IntParse(fields[1]), UtilTools.IntParse(fields[0])) is not { } kind || AvatarData.GetTpl(kind.Avatar) is not { } row)
            {
                LogHelper.Warning($"[CG] nobody looks like \"{entry}\" in GodCG");
                continue;
            }
            heroes.Add(new()
            {
                job = UtilTools.IntParse(fields[0]), sex = UtilTools.IntParse(fields[1]), hudOffset = row.Hud, boneId = row.Bone, faceId = row.Face,
                clothId = (ushort)UtilTools.IntParse(fields[2]), hairId = (ushort)UtilTools.IntParse(fields[3]),
            });
        }
        return [.. heroes];
    }

    void PlayCGCallBack(Args? args)
    {
        Instance.Get<SequenceControl>()?.onCGCompleteCallbacks.RemoveCalls(PlayCGCallBack);
        if (Instance.Get<Game>()?.GetCore().GetCurrentPlayer() is not null) // else it has left meanwhile, and the server would take it for the film of the next scene
            GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_RECORD_PLAY_CG_SCENE, []);
        UIManager.ShowLoadingPanel(false);
        if (!bCreateRoleCg || !bFirstEnterScene)
            return;
        PlatformUtils.ShowForum();
        bFirstEnterScene = false;
    }

    /// <summary>When the player last sent it to a task.</summary>
    internal double SentAt { get; set; }
    /// <summary>The trip that a film has broken off.</summary>
    Trip? _afterFilm;

    /// <summary>A film begins. Whoever was sent off in the moment before it goes when it is over.</summary>
    internal void StopForFilm()
    {
        const double moment = 1.5;
        if (Clock.RealTime < SentAt + moment)
            _afterFilm = RestOfTrip ?? _afterFilm;
        AIStop();
    }

    /// <summary>The role is the player's again.</summary>
    internal void GoOnAfterFilm()
    {
        AIIdle();
        if (_afterFilm is { } trip)
            Set(trip, offset: null);
        _afterFilm = null;
    }

    /// <summary>A film has shown a boss who stands here, too: the player has him before his eyes, and chosen. From then on the view is the player's.</summary>
    internal void FaceBoss(int npc)
    {
        if (ObjectManager.FindCNpcObjectByNpcID(npc) is not { IsDead: false } boss || !CampManager.IsFoe(this, boss))
            return;
        if (InAIMove) // whoever was on the way meets him here
            AIIdle();
        mDynamicUnit?.LookAt(boss.Position);
        Instance.Get<FirstPersonCameraControl>()?.ResetCamera();
        Locks.SetLockTarget(boss, tell: true);
    }

    // Who has a figure, for features that want to know

    public Dictionary<string, CGameObject> playerViewObjDic { get; } = [];
    /// <summary>A player's figure came, or goes.</summary>
    public Action? AddCGameObjCallBack { get; set; }
    /// <inheritdoc cref="AddCGameObjCallBack"/>
    public Action? RemoveCGameObjCallBack { get; set; }

    public void AddCGameObj(CGameObject o)
    {
        if (playerViewObjDic.TryAdd(o.mstrIdent, o) && o is CPlayerObject)
            AddCGameObjCallBack?.Invoke();
    }

    public void RemoveCGameObj(CGameObject o)
    {
        if (playerViewObjDic.Remove(o.mstrIdent) && o is CPlayerObject)
            RemoveCGameObjCallBack?.Invoke();
    }
}
