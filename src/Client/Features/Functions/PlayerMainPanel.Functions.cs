using static Vela.Client.CRoleObject;

namespace Vela.Client;

public partial class PlayerMainPanel // functions that open as the role grows, and their buttons
{
    const string Unannounced = "UnannouncedFunction", Events = "BtnEventEntrance";
    const float UntilNotice = 3;

    /// <summary>By <see cref="FuncRecTpl.BelongPart"/>.</summary>
    UICommonBind? RegionOf(int part) => part switch
    {
        0 => uiLeftTop,
        1 => uileftMiddle,
        2 => uiLeftBottom,
        3 => uiRightTop,
        5 => uiRightBottom,
        6 => uiMiddleBottom,
        7 => uiCenter,
        _ => null,
    };

    /// <summary>There is none to announce.</summary>
    bool allFuncOpen = true;

    partial void InitFuncActivity()
    {
        BindButton(uiRightTop.Get<Button>("PreFunc"), OnClickFuncActivity);
        TemplateManager.GetTemplateData<ActivateFunctionData>()?.Visit(row =>
        {
            if (row.Way is not { BtnName.Length: > 0 } way)
                return;
            if (RegionOf(way.BelongPart)?.Get<SceneObject>(way.BtnName, optional: true) is { } button)
                HudButtons.Add(way.BtnName, button, (AFMFunction)row.FuncType);
            else
                LogHelper.Warning($"SpriteName : {way.BtnName} is error, please check FuncActivity.xml");
        });
    }

    static void OnClickFuncActivity() => UIManager.CreatePanel<FunctionPreviewPanel>();

    /// <summary>All that is open shows, also what was on its way.</summary>
    public void UpdateFunctionPanel()
    {
        HudButtons.ReleaseAll();
        RefreshHudButtons();
    }

    void OnFunctionOpened(Args? args)
    {
        if (args is [ActivityFuncRecordItem opened] && ActivateFunctionData.GetTpl(opened.type) is { NeedNotice: 1, IsThere: true } row)
            HoldUntilTold(row);
        RefreshHudButtons();
        UpdateFuncActivityPre(Role?.nextFa);
    }

    void HoldUntilTold(ActivateFunctionTpl row)
    {
        HudButtons.Hold((AFMFunction)row.FuncType);
        TimerManager.AddDelayTimer(Unannounced + row.FuncType, UntilNotice, _ => ShowUnannounced(row));
    }

    /// <summary>Its announcement waits, or won't come: the button is there all the same.</summary>
    void ShowUnannounced(ActivateFunctionTpl row)
    {
        if (!this.IsAlive())
            return;
        HudButtons.Release((AFMFunction)row.FuncType);
        RefreshHudButtons();
    }

    /// <summary>A function has opened that needs no announcement.</summary>
    public void SetFuncBtnState(int function, ActivateFunctionTpl row, bool shown)
    {
        if (function == (int)AFMFunction.AFM_SHOP_PAY && shown)
            RefreshFirstPayBtn(null);
        RefreshHudButtons();
    }

    partial void RefreshFirstPayBtn(Args? args);

    // What comes next

    /// <summary>Announces the next function, or none.</summary>
    public void UpdateFuncActivityPre(ActivateFunctionTpl? row)
    {
        allFuncOpen = row is null;
        if (row?.Way is { } way)
        {
            uiRightTop.Write("TxtFAName", GetString(way.ID, StringType.FuncName));
            uiRightTop.Write("TxtFAIntro", GetString(row.FuncType, StringType.FuncPreviewLocal));
            BindIcon(uiRightTop.Get<UIImage>("ImageFA"), way.SpriteName);
        }
        ShowLevelOrFuncPre();
    }

    /// <summary>Some scenes have room for the next reward of a level or, without one, for the next function.</summary>
    partial void ShowLevelOrFuncPre()
    {
        if (Role is null)
            return;
        var hasRoom = sceneObject.layer == GameLayer.Layer_UI && !TakePhotoPanel.bTakePhoto && GameConfigManager.GetStrVal("FuncActiveScene").Split(',').Contains(GameSceneManager.sceneID.ToString());
        hasRoom &= !uiRightTop.Get<SceneObject>("FightTime")!.activeSelf && !uiRightTop.Get<SceneObject>("QuitActivity")!.activeSelf;
        var hasReward = false;
        ShowLevelReward(hasRoom, ref hasReward);
        uiRightTop.Show("PreFunc", hasRoom && !hasReward && !allFuncOpen);
    }

    partial void ShowLevelReward(bool hasRoom, ref bool hasReward);

    // What is new

    /// <summary>Lets the player see where a function is from now on.</summary>
    public void ShowFuncActivitySuccessUIs(ActivateFunctionTpl row)
    {
        if (row.Way is null)
            return;
        HoldUntilTold(row);
        Notices.Show<FunctionPreviewOpenPanel>(NoticeKind.Happened, () => this.IsAlive() ? [row, SignOf(row), (Action)UpdateFunctionPanel] : null, $"Function {row.FuncType}",
            isNews: () => row.Way.Params.Length > 0 || UIManager.GetPanelScript(row.Way.UIPanel) is not { isShowing: true }); // else the player has found it
    }

    /// <summary>The button that comes with a function.</summary>
    SceneObject? ButtonOf(ActivateFunctionTpl row) =>
        (row.Target.Length > 0 ? sceneObject.FindChild(row.Target) : null).Alive() ?? HudButtons.Find(row.Way?.BtnName ?? "").Alive();

    /// <summary>Where the player finds it from now on: at its own button, or among the events of the day.</summary>
    internal SceneObject? PlaceOf(ActivateFunctionTpl row) =>
        ButtonOf(row) ?? (DailyActivityData.GetTplByFunRec(TemplateUtilTools.IntParse(row.FuncRes)) is null ? null : HudButtons.Find(Events).Alive());

    /// <summary>What one sees of its place: the button itself, or the one behind which it lies; none for what this screen has no place for.</summary>
    Transform? SignOf(ActivateFunctionTpl row)
    {
        if (PlaceOf(row) is not { } button)
            return null;
        var folded = button.transform.IsBelow(MoreActivities.transform) && uiRightTop.Get<Button>("BtnMore") is { sceneObject.activeInHierarchy: true } more ? more.transform
            : button.transform.IsBelow(uiRightTop.transform) ? activityTag.transform
            : btnMenu.transform;
        return button.activeInHierarchy ? button.transform : folded;
    }

    void ResetFunctions()
    {
        UpdateFunctionPanel();
        UpdateFuncActivityPre(Role?.nextFa);
    }
}
