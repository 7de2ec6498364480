/*
 * Asks for another player by name and shows the answer once it is complete. OnRefresh sets
 * queryRoleName and a new baseInfo, clears the panel and sends the request; OnPage feeds the pages
 * to baseInfo, which calls OnAnswer after the last. OnAnswer checks the name, then fills in gear,
 * texts, values and figure. Cells, icon and figure have to be given back, which Clear does before
 * a new filling and on leaving.
 */
using System.Globalization;

namespace Vela.Client;

/// <summary>Another player: the figure with what it wears, and what it is good at.</summary>
public sealed class ThirdRolePanel : PanelLogic
{
    string queryRoleName = "";
    ThirdRoleBaseInfo baseInfo = new();

    UICommonBind _left = null!, _right = null!;
    UISceneBox _stage = null!;
    readonly Transform[] equipPoints = new Transform[ItemDefine.EQUIPNUM];
    /// <summary>
    /// Flat, by piece and then by place: the gem at place p of piece i is at i * GEMNUM + p, both
    /// counted from 0.
    /// </summary>
    readonly SceneObject[] equipGemPoints = new SceneObject[ItemDefine.EQUIPNUM * ItemDefine.GEMNUM];
    /// <summary>The cells of the pieces by their positions.</summary>
    readonly Dictionary<int, NormalItem> equipNorDic = [];
    SceneObject? iconGo;

    public static void Show(string roleName) => UIManager.CreatePanel<ThirdRolePanel>(true, [roleName]);

    public override void OnInit()
    {
        base.OnInit();
        (_left, _right) = (Child<UICommonBind>("LeftPart"), Child<UICommonBind>("RightPart"));
        _stage = _left.Get<UISceneBox>("MidView")!;
        // The names of the equip points count from 1, those of the gem points from 0.
        for (var i = 0; i < equipPoints.Length; i++)
            equipPoints[i] = _left.Get<SceneObject>($"Equip{i + 1}")!.transform;
        for (var i = 0; i < equipGemPoints.Length; i++)
            equipGemPoints[i] = _left.Get<SceneObject>($"Gem{i}")!.FindChild("Image")!;
        BindButton(Child<Button>("Btn_CloseUi"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // Comes before OnRefresh, which sends the request: if the first page came unheard,
        // baseInfo would refuse the later ones as out of turn.
        Listeners.Add(MessageHandler.queryRoleInfoDelegate, OnPage);
        OnRefresh(showParams);
    }

    /// <summary>Also when somebody else is to be shown in the open panel.</summary>
    public override void OnRefresh(Args? showParams)
    {
        if (showParams is not [string name, ..])
            return;
        (queryRoleName, baseInfo) = (name, new());
        Clear();
        ShowParts(false);
        MessageHandler.OnLogicQueryPlayer(name);
    }

    /// <summary>Somebody in sight has another name now.</summary>
    internal void FollowName(string before, string now)
    {
        // Answers are checked against queryRoleName, so one that carries the new name would be
        // thrown away unless it is asked for anew.
        if (isShowing && queryRoleName == before)
            OnRefresh([now]);
    }

    protected override void OnLeave() => Clear();

    void ShowParts(bool known)
    {
        _left.sceneObject.SetActive(known);
        _right.sceneObject.SetActive(known);
        Write("Tex_Unknown", known ? "" : Local("ThirdRole_Unknown", queryRoleName));
    }

    void OnPage(Args? args)
    {
        if (args is [ValueList page])
            baseInfo.UpdataInfo(page, OnAnswer);
    }

    /// <summary>Others hear the same answers, and ask, too: this one may be about somebody else.</summary>
    void OnAnswer()
    {
        if (baseInfo.mRoleInfo.PropName != queryRoleName)
        {
            // Begins again with page 0, so that the answer for the wanted name can still be taken;
            // the finished one refuses further pages.
            baseInfo = new();
            return;
        }
        Clear();
        ShowParts(true);
        ShowGear();
        ShowWho(baseInfo.mRoleInfo);
        ShowValues(baseInfo.mRoleInfo);
        // Sex and job are handed over because the answer puts them into mRoleInfo, not into the
        // model.
        baseInfo.mRoleModel.Show(_stage, baseInfo.mRoleInfo.PropSex, baseInfo.mRoleInfo.PropJob);
    }

    void ShowGear()
    {
        foreach (var (i, piece) in baseInfo.mRoleEquipments.Index())
        {
            // Runs for empty places too, which turns off gems left from the player before. An
            // empty text, "-1" and "0" count as no gem.
            for (var place = 0; place < ItemDefine.GEMNUM; place++)
                equipGemPoints[i * ItemDefine.GEMNUM + place].SetActive(piece.gemList.ElementAtOrDefault(place) is { Length: > 0 } gem && gem is not ("-1" or "0"));
            if (piece.itemInfo is null || UIManager.LoadNormalItem() is not { } cell)
                continue;
            cell.Open([new NormalItem.NormalItemParam { itemInfo = piece.itemInfo, sex = baseInfo.mRoleInfo.PropSex, btnAction = () => UIManager.CreatePanel<EquipTipsPanel>(true, [ShowTip.OpenType.Third, piece]) }]);
            cell.transform.AttachTo(equipPoints[i]);
            cell.sceneObject.SetActive(true);
            cell.uiCommonBind.Show("Mask", false); // it needn't fit the player
            equipNorDic[i + 1] = cell;
        }
    }

    void ShowWho(RoleInfo who)
    {
        _left.Write("Tex_RoleNameValue", who.PropName);
        _left.Write("Fight", who.PropPower.ToString());
        _right.Write("Tex_RoleLevelValue", $"Lv.{who.PropLvl}");
        // Both come from one number of the server: 23 was split into rebirth level 2 and job 3.
        _right.Write("Tex_JobName", UtilsProp.GetJobName(who.PropJob, who.PropRebirthLevel));
        _right.Write("Tex_UnionNameValue", who.PropGuild.Length > 0 ? who.PropGuild : Local("307"));
        AssetManager.ShowTrainStateIcon(ref iconGo, _right.Get<SceneObject>("Image")!.transform, who.PropTrainStateLevel);
    }

    void ShowValues(RoleInfo who)
    {
        const int shownPerMetre = 10;
        // Health and speed are written apart from the table, because they aren't kept as int and a
        // RoleValue refers to an int.
        _right.Write("txt_Hp", who.PropMaxHP.ToString());
        _right.Write("txt_MoveSpeed", (who.PropMoveSpeed * shownPerMetre).ToString("G7", CultureInfo.InvariantCulture));
        foreach (var value in RoleValue.All)
            _right.Write("txt_" + value.Name, value.Write(value.Of(who)));
        _right.Get<AttributeColumns>("Columns")!.Draw();
    }

    void Clear()
    {
        foreach (var cell in equipNorDic.Values)
            UIManager.RecycleNormalItem(cell);
        equipNorDic.Clear();
        Instance.Get<AssemblerControl>()!.DestoryUIModel(_stage, AssemblerControl.LoadModelEnum.ThirdRole, destroyRoot: true);
        // Clear also runs when nothing is shown, so iconGo may be null here. It is reset
        // afterwards so that a released icon isn't passed on again.
        AssetManager.Despawn(iconGo);
        iconGo = null;
    }
}
