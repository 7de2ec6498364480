using static Vela.Client.CRoleObject;
using static Vela.Client.TextManager;

namespace Vela.Client;

public partial class PlayerMainPanel // functions that open as the role grows, and their buttons
{
    const string MenuTimer = "NewFunctionMenu", Events = "BtnEventEntrance";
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

    /// <summary>Open, but not shown yet: the player sees one after the other.</summary>
    readonly List<ActivateFunctionTpl> _newFunctions = [];
    /// <summary>The next one waits for its turn, or that has come.</summary>
    bool _isInTurn, _mayAnnounce;
    ActivateFunctionTpl? _arriving;
    /// <summary>Whose they are.</summary>
    string _newFunctionsOf = "";
    /// <summary>The menu came up only for a new button.</summary>
    bool _showsMenuBriefly;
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
        {
            HudButtons.Hold((AFMFunction)opened.type);
            TimerManager.AddDelayTimer(MenuTimer + opened.type, UntilNotice, _ => ShowUnannounced(row));
        }
        RefreshHudButtons();
        UpdateFuncActivityPre(Role?.nextFa);
    }

    /// <summary>Its announcement waits, or won't come: the button is there all the same.</summary>
    void ShowUnannounced(ActivateFunctionTpl row)
    {
        if (!this.IsAlive() || _arriving == row)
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
            uiRightTop.Get<UIText>("TxtFAName")!.text = GetString(way.ID, StringType.FuncName);
            uiRightTop.Get<UIText>("TxtFAIntro")!.text = GetString(row.FuncType, StringType.FuncPreviewLocal);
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
        uiRightTop.Get<Button>("PreFunc")!.sceneObject.SetActive(hasRoom && !hasReward && !allFuncOpen);
        ShowNextFunction();
    }

    partial void ShowLevelReward(bool hasRoom, ref bool hasReward);

    // What is new

    /// <summary>Lets the player see where a function is from now on.</summary>
    public void ShowFuncActivitySuccessUIs(ActivateFunctionTpl row)
    {
        if (row.Way is null)
            return;
        HudButtons.Hold((AFMFunction)row.FuncType);
        _newFunctions.Add(row);
        const int most = 5; // of many at once the last ones are told
        if (_newFunctions.Count > most)
        {
            HudButtons.Release((AFMFunction)_newFunctions[0].FuncType);
            _newFunctions.RemoveAt(0);
            RefreshHudButtons();
        }
        AnnounceFunctions();
    }

    void AnnounceFunctions()
    {
        if (_isInTurn || _newFunctions.Count == 0)
            return;
        _isInTurn = true;
        Notices.ShowPart(NoticeKind.Got, () => this.IsAlive() && _isInTurn, seen => _mayAnnounce = seen, ScreenUse.Hunt | ScreenUse.Words);
    }

    void EndTurn()
    {
        const float seenSeconds = 1;
        if (_newFunctions.Count > 0)
        {
            AnnounceFunctions();
            return;
        }
        (_isInTurn, _mayAnnounce) = (false, false);
        if (_showsMenuBriefly)
            TimerManager.AddDelayTimer(MenuTimer, seenSeconds, _ => HideMenuAgain());
    }

    /// <summary>The button that comes with a function.</summary>
    SceneObject? ButtonOf(ActivateFunctionTpl row) =>
        (row.Target.Length > 0 ? sceneObject.FindChild(row.Target) : null).Alive() ?? HudButtons.Find(row.Way?.BtnName ?? "").Alive();

    /// <summary>Where the player finds it from now on: at its own button, or among the events of the day.</summary>
    internal SceneObject? PlaceOf(ActivateFunctionTpl row) =>
        ButtonOf(row) ?? (DailyActivityData.GetTplByFunRec(TemplateUtilTools.IntParse(row.FuncRes)) is null ? null : HudButtons.Find(Events).Alive());

    void ShowNextFunction()
    {
        if (_arriving is not null || !_mayAnnounce || SystemText.HasLargeWords || _newFunctions is not [var row, ..])
            return;
        _newFunctions.RemoveAt(0);
        var isThere = ButtonOf(row) is { activeInHierarchy: true }; // the player may want it just now
        HudButtons.Release((AFMFunction)row.FuncType);
        RefreshHudButtons();
        if (PlaceOf(row) is not { } button)
        {
            EndTurn();
            return;
        }
        _arriving = row;
        UncoverPlaceOf(button);
        button.SetActive(true);
        if (!isThere && ButtonOf(row) is not null)
            button.transform.localScale = Vector3.Zero; // it has its place already, but can't be seen
        UIManager.CreatePanel<FunctionPreviewOpenPanel>(true, [row, button.transform, (Action<bool>)(isSeen => Arrive(button, row, isSeen))]);
    }

    /// <param name="isSeen">No page came between. After a celebration, a talk, a fight or a task's button it begins anew; the player's own pages mean that he has seen enough.</param>
    void Arrive(SceneObject? button, ActivateFunctionTpl row, bool isSeen)
    {
        const float growSeconds = .25f;
        if (!this.IsAlive())
            return; // the world was left meanwhile
        _arriving = null;
        button.Alive()?.transform.ScaleTo(1, growSeconds);
        if (Role is not { IsRoleReady: true })
        {
            if (!isSeen)
                _newFunctions.Insert(0, row); // a change of scene took it away, and brings it back
            return;
        }
        if (!isSeen && (UIManager.HasPanel<CommonShowPanel>() || IsTalking || (UIManager.ScreenUse & (ScreenUse.Story | ScreenUse.Guide | ScreenUse.Fight)) != 0))
        {
            HudButtons.Hold((AFMFunction)row.FuncType);
            _newFunctions.Insert(0, row); // before those that wait already
            RefreshHudButtons();
        }
        EndTurn();
    }

    /// <summary>A fight may go on, and its skills are below the menu.</summary>
    void HideMenuAgain()
    {
        if (_arriving is not null || _newFunctions.Count > 0)
            return; // the last one ends it
        if (_showsMenuBriefly)
            ForceRefreshMenuBtn();
        _showsMenuBriefly = false;
    }

    /// <summary>Turns to the side of a corner where the button is.</summary>
    void UncoverPlaceOf(SceneObject button)
    {
        if (IsBelow(button, menuPartForRightbottom))
            ShowMenuBriefly();
        else if (IsBelow(button, skillPartForRightBottom))
            ForceRefreshMenuBtn();
        else if (IsBelow(button, uiRightTop.Get<SceneObject>("ActivityBtns")!))
        {
            if (lastRightTopShowType == RightTopShowType.TwoPart)
                ShowMenuBriefly(); // the activities come with it
            ShowRightTopForOnePart(open: true);
            MoreActivities.SetActive(IsBelow(button, MoreActivities));
        }
    }

    void ShowMenuBriefly()
    {
        _showsMenuBriefly |= bMenuSwitch;
        ForceMenuBtn(RightBottomShowType.MenuPart);
    }

    static bool IsBelow(SceneObject child, SceneObject part)
    {
        for (var at = child.transform; at is not null; at = at.parent)
            if (at.sceneObject == part)
                return true;
        return false;
    }

    /// <summary>Another scene: what the last one had no time for is shown in this one, unless it is a place where other things count.</summary>
    void ResetFunctions()
    {
        if (_arriving is { } cutOff)
            _newFunctions.Insert(0, cutOff);
        foreach (var row in _newFunctions)
            if (ButtonOf(row) is { } button)
                button.transform.localScale = Vector3.One;
        if (_newFunctionsOf != Role?.Name || GameSceneManager.GetSceneMode() != SceneMode.Normal)
            _newFunctions.Clear();
        (_arriving, _showsMenuBriefly, _newFunctionsOf) = (null, false, Role?.Name ?? "");
        TimerManager.Destroy(MenuTimer);
        UpdateFunctionPanel();
        UpdateFuncActivityPre(Role?.nextFa);
        EndTurn();
    }
}
