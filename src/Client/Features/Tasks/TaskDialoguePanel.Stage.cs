/*
 * Loads a figure for each speaker of a dialogue and shows the one who talks. SetStage starts the
 * loads, which may end in any order; each hands its figure to Add, which hides it and asks
 * ShowSpeaker to show whoever has the current sentence. rootGO is the sign that the stage still
 * stands: ClearStage sets it to null, and a load that ends later drops its figure. The player's
 * figure belongs to AssemblerControl and is given back there, while the others are copies that are
 * destroyed.
 */
namespace Vela.Client;

public partial class TaskDialoguePanel // the figures of those who talk
{
    const int Player = 0;

    readonly Dictionary<int, SceneObject> dicModel = [];
    /// <summary>The kind of each speaker's figure, which may have a place of its own on the stage.</summary>
    readonly Dictionary<int, int> dicModelRTpl = [];
    UISceneBox _stage = null!;
    SceneObject? rootGO;
    /// <summary>Who was shown last, and how he moves.</summary>
    (int Speaker, string Clip) _moves;
    AssemblerControl.AssembleRoleForCustom? _player;

    /// <summary>All stand on one stage, and only whoever talks is seen.</summary>
    void SetStage(DialogueTpl talks)
    {
        _stage = Child<UISceneBox>("MidView");
        _stage.InitSceneBox(AssemblerControl.TalkStage);
        rootGO = new("DiaRoot");
        _stage.AddModel(rootGO, null);
        TalkView.Speakers = [.. talks.TalkDataList.Select(static talk => talk.Name).Distinct()];
        foreach (var npc in TalkView.Speakers)
            if (npc == Player)
                LoadPlayer();
            else
                LoadNpc(npc);
    }

    void LoadNpc(int npc)
    {
        if (AvatarData.GetTpl(FuncNpcData.GetTpl(npc)?.AvatarId ?? 0) is not { } look)
            return;
        // Noted before the load begins, so any figure in dicModel has its entry here when
        // ShowSpeaker looks for it.
        dicModelRTpl[npc] = look.Bone;
        AssetManager.LoadAsync(UtilTools.GetResourceAssetPath(look.Bone), AssetManager.TYPERES.ETE_PREFAB, args =>
        {
            if (args is not [SceneObject template])
                return;
            var model = rootGO == null ? null : Copy(template);
            // The template is unloaded whether or not a copy was made, so a stage that has gone
            // leaves none loaded.
            AssetManager.Unload(template);
            Add(npc, model);
        });
    }

    void LoadPlayer()
    {
        _player = Role?.GetAssemblerInfo();
        if (_player is null)
            return;
        _player.wingId = 0;
        dicModelRTpl[Player] = _player.boneId;
        // Set before LoadModel is called, so it is there however soon the model is ready.
        _player.callback = model =>
        {
            if (rootGO == null)
                Instance.Get<AssemblerControl>()!.UnloadModel(model);
            else
            {
                Instance.Get<AssemblerControl>()!.EditWeaponState(_player, inFight: false); // nobody talks sword in hand
                Add(Player, model);
            }
        };
        Instance.Get<AssemblerControl>()!.LoadModel(_player);
    }

    void Add(int speaker, SceneObject? model)
    {
        if (model == null || rootGO == null)
            return;
        dicModel[speaker] = model;
        model.transform.AttachTo(rootGO.transform);
        SceneBox.EnterStage(model, GameLayer.Layer_UIModel);
        Instance.Get<DAnimatorControl>()!.AlloceAgent(model);
        model.SetActive(false);
        // The sentence may have begun before its speaker was loaded, so it is shown again now.
        if (currentSentence is { } talk)
            ShowSpeaker(talk);
    }

    void ShowSpeaker(Talk talk)
    {
        // Worked out before the loop, which switches the speaker's figure on and would make this
        // test true for a figure just brought in. _moves can outlast a stage, but a new figure
        // starts hidden and so plays its clip.
        var goesOn = _moves == (talk.Name, talk.AniName) && talk.AniType == (int)DAnimatorControl.CustomState.Idle && dicModel.GetValueOrDefault(talk.Name) is { activeSelf: true };
        foreach (var (speaker, model) in dicModel)
            if (model != null)
                model.SetActive(speaker == talk.Name);
        // A speaker without a figure leaves the stage empty, as the others are hidden by now.
        if (!dicModel.TryGetValue(talk.Name, out var figure) || figure == null)
            return;
        if (goesOn)
            return; // or his hands would jump with each sentence
        _moves = (talk.Name, talk.AniName);
        var animators = Instance.Get<DAnimatorControl>()!;
        animators.PlayAgent(figure, DAnimatorControl.CustomState.Idle, AnimDefine.AC_IDLE_NOR);
        if (talk.AniName.Length > 0)
            animators.PlayAgent(figure, (DAnimatorControl.CustomState)talk.AniType, talk.AniName, AnimDefine.AC_IDLE_NOR);
        // The point is named after the figure's kind: kind 12 gives "12_2".
        _stage.SetPoint($"{dicModelRTpl[talk.Name]}_2", dotween: false);
        _stage.Refresh(instantRender: false);
    }

    void ClearStage()
    {
        TalkView.Speakers = [];
        // Taken out before the rest is cleared, or the player's figure would be destroyed along
        // with the root.
        if (dicModel.Remove(Player, out var player) && player != null)
        {
            SceneBox.LeaveStage(player);
            Instance.Get<AssemblerControl>()!.UnloadModel(player);
        }
        dicModel.Clear();
        if (rootGO != null)
            _stage.ClearModels(static model => Destroy(model), destroyRoot: true);
        rootGO = null;
    }
}
