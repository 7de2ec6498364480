/*
 * Runs the page of the Keeper's chair: his figure on a stage, the conditions for following him,
 * and the present or last ranking. Opening it adds listeners and then requests data; answers come
 * back through the role's delegates to ShowKeeper and OnRanking. A ranking toggle sets rankType
 * and asks the server, and OnRanking accepts an answer of that kind alone. CloseEmperor undoes
 * listeners, timer and stage, so the page can be opened again from nothing.
 */
using static Vela.Client.AssemblerControl;

namespace Vela.Client;

public sealed partial class ImmortalGradePanel // the Keeper's chair
{
    public enum RankType { CUR, LAST }

    const string Stage = "AvatarSceneBoxFairyWorship", NoAnswer = "ImmortalGradePanelRank";
    const int PlaceOnStage = 20;
    const float Patience = .5f;

    readonly EventListeners _ofEmperor = new();
    RankType rankType;
    List<EmperorRankParam> emperorRankParams = [];
    EmperorRankItem myRank = null!;
    /// <summary>Whose figure stands there.</summary>
    string _shown = "";

    UISceneBox KeeperStage => _emperor.Get<UISceneBox>("box_Emperor")!;

    void InitEmperor()
    {
        myRank = UIManager.ViewOn<EmperorRankItem>(_emperor.Get<SceneObject>("obj_MyRank")!);
        var prop = _emperor.Get<SceneObject>("root_TitleProp")!;
        BindButton(_emperor.Get<Button>("btn_Help"), static () => UIManager.CreatePanel<CommonExplanation>(true, ["ImmortalGrade"]));
        BindButton(_emperor.Get<Button>("btn_TitleProp"), () => prop.SetActive(!prop.activeSelf));
        BindButton(_emperor.Get<Button>("btn_CloseTitleProp"), () => prop.SetActive(false));
        // Opens this same panel with a grade's number, which OnOpen puts into jumpId: the last
        // grade of the table, or 1 if there is no table.
        BindButton(_emperor.Get<Button>("btn_GetEmperorReward"), static () =>
            UIManager.CreatePanel<ImmortalGradePanel>(true, [ImmortalGradeShowType.Immortal, TemplateManager.GetTemplateData<ImmortalGradeMainData>()?.GetAll().Last().ID ?? 1]));
        BindUIToggle(_emperor.Get<UIToggle>("tog_curRank"), isOn => Ask(isOn, RankType.CUR));
        BindUIToggle(_emperor.Get<UIToggle>("tog_lastRank"), isOn => Ask(isOn, RankType.LAST));
    }

    void OpenEmperor()
    {
        if (Role is not { } role)
            return;
        _ofEmperor.Clear();
        _emperor.sceneObject.SetActive(true);
        _emperor.Get<ItemRow>("root_Rewards")!.Show(GameConfigManager.GetIntVal("GodReward"));
        _emperor.Show("root_TitleProp", false);
        if (TitleItemData.GetPack(GameConfigManager.GetIntVal("GodTitle")) is { } title)
            _emperor.Write("txt_TitleProp", string.Join(", ", title.GetPropsListWithoutZero().Select(static property => $"{Local(property.Key)}+{UtilsProp.GetPorpValueStr(property.Key, property.Value)}")));
        // The listeners must stand before OnKeeperChanged runs, because that one requests the
        // Keeper's data and turns on the toggle that asks for a ranking.
        _ofEmperor.Add(role.searchInfoDelegate, _ => ShowKeeper());
        _ofEmperor.Add(role.onRankInfoCallBack, OnRanking);
        _ofEmperor.Add(role, "GodRoleUid", OnKeeperChanged, now: true);
        ShowConditions();
    }

    void CloseEmperor()
    {
        _ofEmperor.Clear();
        TimerManager.Destroy(NoAnswer);
        // Has to be forgotten along with the models. If it still held the Keeper's id, ShowKeeper
        // would take him for already shown at the next opening and leave the stage empty.
        _shown = "";
        KeeperStage.ClearModels(Release, destroyRoot: true);
        _emperor.sceneObject.SetActive(false);
    }

    static void Release(SceneObject model)
    {
        // Undoes what ShowKeeper did to the model after loading, before the model is handed back.
        if (model.GetInChildren<DynamicBoneGroup>(inactive: true) is { } cloth)
            cloth.enabled = true;
        Instance.Get<AssemblerControl>()!.UnloadModel(model);
    }

    void OnKeeperChanged(IGameSceneObject? role)
    {
        // With a Keeper, the figure waits for the answer, which reaches ShowKeeper through
        // searchInfoDelegate. Without one there is nothing to wait for, and the empty chair is
        // drawn at once.
        if (Role is { godRoleUid.Length: > 0 } own)
            MessageHandler.OnLogicSearchPlayerByUID(own.godRoleUid, QUERY_DATA_TYPE.QUERY_DATA_TYPE_ALL, bRefresh: true);
        else
            ShowKeeper();
        _emperor.Get<UIToggle>("tog_curRank")!.SwitchToggleOn();
    }

    /// <summary>The Keeper on the stage, or an empty chair.</summary>
    void ShowKeeper()
    {
        // Null has two causes: nobody has the chair, or his data hasn't come yet. Both show the
        // empty chair.
        var keeper = Role is { godRoleUid.Length: > 0 } role ? role.searchPlayerInfoDicWithUID.GetValueOrDefault(role.godRoleUid) : null;
        _emperor.Show("root_Empty", keeper is null);
        _emperor.Show("txt_Name", keeper is not null);
        _emperor.Get<SceneObject>("txt_Name")!.Get<Text>()!.text = keeper?.name ?? "";
        // The same Keeper keeps his figure, so a repeated answer renews his name without loading
        // the model again. A missing Keeper gives null, which differs from "", so the stage is
        // cleared then even if nobody was shown before.
        if (keeper?.id == _shown)
            return;
        _shown = keeper?.id ?? "";
        KeeperStage.ClearModels(Release);
        if (keeper is null || KeeperLook.Of(keeper.sex, keeper.job) is not { } look)
            return;
        Instance.Get<AssemblerControl>()!.LoadThirdRoleModel(LoadModelEnum.ThirdRole, Stage, PlaceOnStage, KeeperStage, look, static model =>
        {
            if (model.GetInChildren<DynamicBoneGroup>(inactive: true) is { } cloth)
                cloth.enabled = false;
        }, isChangeRot: true);
    }

    void ShowConditions() => _emperor.Get<LoopList>("scroll_Condition")!.Show(TemplateManager.GetTemplateData<GodRoadCoditionData>()?.GetAll().ToArray() ?? [],
        static (EmperorConditionItem item, GodRoadCoditionTpl row) => item.Open([EmperorConditionParam.Of(row)]));

    // Rankings

    void Ask(bool isOn, RankType type)
    {
        if (!isOn)
            return;
        rankType = type;
        // Without an answer within half a second the list is emptied and the hint appears.
        // OnRanking keeps listening, so an answer after 0.8 seconds still fills the list.
        TimerManager.AddDelayTimer(NoAnswer, Patience, _ => InitRank());
        if (type == RankType.CUR)
            MessageHandler.OnGetCurGodRoadRank();
        else
            MessageHandler.OnGetLastGodRoadRank();
    }

    /// <summary>There is no ranking, or not yet.</summary>
    void InitRank()
    {
        emperorRankParams = [];
        ShowRanking();
    }

    /// <summary>The role itself comes first. Only the present ranking says where it stands now.</summary>
    void OnRanking(Args? args)
    {
        if (args is not [List<EmperorRankParam> ranking] || Role is not { } role || role.ToldRanking != rankType)
            return; // the player looks at the other one by now
        TimerManager.Destroy(NoAnswer);
        // The first entry is the role itself, so a ranking of one entry has nobody in it and
        // counts as empty. The role's own place is still taken from it below.
        emperorRankParams = ranking.Count > 1 ? ranking : [];
        if (rankType == RankType.CUR && ranking is [var own, ..])
        {
            // Store the place before running the delegate: the condition rows read SelfEmperorRank
            // when they are called.
            role.SelfEmperorRank = own.rank;
            role.onSelfEmperorRank.ExecuteCalls([]);
        }
        ShowRanking();
    }

    void ShowRanking()
    {
        var ranking = emperorRankParams;
        _emperor.Show("tip_NoRank", ranking.Count == 0);
        if (ranking.Count > 0 && rankType == RankType.CUR)
            myRank.Open([ranking[0], true]);
        else
            myRank.Hide();
        // The role's own entry is left out here for both rankings, so five entries give four rows.
        _emperor.Get<LoopList>("scroll_Rank")!.Show([.. ranking.Skip(1)], static (EmperorRankItem item, EmperorRankParam place) => item.Open([place, false]));
    }
}

/// <summary>What the Keeper wears, whatever he wore before.</summary>
static class KeeperLook
{
    /// <summary>
    /// These names are matched with the words in the GodFashion setting, capitals included;
    /// renaming one makes its entries there go unread.
    /// </summary>
    enum Part { Hair, Face, Cloth }

    const int PerRebirth = 10;

    /// <summary>None for an unknown kind of role.</summary>
    public static AssembleRoleForCustom? Of(int sex, int job)
    {
        if (AssembleRoleForCustom.Of(sex, job, 0, 0, 0, 0, 0) is not { } look)
            return null;
        // Entries have the form id_part_job and are parted by commas. For job 23 the last digit
        // counts, so "501_Hair_3" sets hairId to 501 and "501_Hair_2" is passed over. Entries that
        // don't parse are skipped, and a later match for the same part replaces an earlier one.
        foreach (var entry in GameConfigManager.GetStrVal("GodFashion").Split(',', StringSplitOptions.RemoveEmptyEntries))
            if (entry.Split('_') is [var id, var kind, var forJob] && ushort.TryParse(id, out var part) && forJob == (job % PerRebirth).ToString() && Enum.TryParse<Part>(kind, out var what))
                _ = what switch { Part.Hair => look.hairId = part, Part.Face => look.faceId = part, Part.Cloth => look.clothId = part, _ => 0 };
        return look;
    }
}
