/*
 * Lets a role without a team choose a target and then join, create or be matched to a team for it.
 * OnOpen lists the categories, then takes the target from its arguments or the first category's
 * first one. Choices end in Select, which stores the target and asks the server for its teams;
 * ShowTeamList draws the answer. TeamTargetMenu holds the buttons, the marks and the unfolded
 * category, which ShowTypeBtn and ShowSelectSubBtn keep in step with the choice. A TeamID other
 * than 0 hides the panel.
 */
namespace Vela.Client;

/// <summary>
/// Teams to join, and the way to an own one, for a role without a team. It can be opened with the target to look for, a row of
/// <see cref="TeamTypeData"/>. Once the role has a team it goes.
/// </summary>
public partial class TeamPanel : PanelLogic
{
    const string TeamID = "TeamID", AutoMatch = "AutoMatch";
    const int AlwaysUnfolds = 1; // a category that shows its target even if that is the only one
    const int UnfoldSound = 120;

    TeamTargetMenu _targets = null!;

    /// <summary>The chosen target.</summary>
    int currentSelectID
    {
        get;
        // The copy in the static PlayerMainPanel.targetID outlives this panel; the getter here
        // reads only the panel's own field.
        set => field = PlayerMainPanel.targetID = value;
    }

    void BindChild(string child, Action action) => BindButton(ChildAt<Button>(child), action);

    public override void OnInit()
    {
        base.OnInit();
        _targets = new(this, "TypeItemParent", new("Text", "SubTypes", "Text"));
        BindChild("CloseBtn", HideSelf);
        // This button and the three below read currentSelectID when pressed, so they act on the
        // target chosen by then.
        BindChild("BG/BGR/TeamInfo/CreateTeam", () => MessageHandler.OnLogicTeamCreate(currentSelectID));
        BindChild("BG/BGR/TeamInfo/Refreash", () => MessageHandler.OnLogicTeamGetList(currentSelectID));
        BindChild("TeamMatchBtn", () => MessageHandler.OnLogicTeamAutoMatch(1, currentSelectID));
        BindChild("TeamCancelMatchBtn", () => MessageHandler.OnLogicTeamAutoMatch(0, currentSelectID));
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        Listeners.Add(Role, TeamID, OnTeamIDChanged);
        Listeners.Add(Role, AutoMatch, OnAutoMatchChanged, now: true);
        // Covers a role that already has a team, as well as no role at all; the lines below rely
        // on Role being there.
        if (Role is not { teamID: 0 })
        {
            HideSelf();
            return;
        }
        MessageHandler.OnLogicQueryGuildMember();
        MessageHandler.OnLogicTeamMatchTeamInfo();
        // Has to come before a target is chosen, since both ways below look into the categories it
        // adds.
        ShowTeamTypeBtn();
        MessageHandler.OnLogicTeamMatchTeamInfo(); // others may have come while the list was made
        if (showParams is [int target, ..])
            ShowTarget(target);
        else if (_targets.Categories.Count > 0)
        {
            var (type, button) = _targets.Categories.First();
            // A first row is expected because only categories with at least one are added. Going
            // straight to Select leaves the category folded and plays no sound.
            Select(Role.GetTeamType(type, checkLevel: true)[0].ID);
            _targets.MarkCategory(button);
        }
    }

    public override void OnRefresh(Args? showParams)
    {
        // Without a target among the arguments the present choice stays.
        if (showParams is [int target, ..])
            ShowTarget(target);
    }

    /// <summary>
    /// The next OnOpen adds the categories anew and needs an empty menu for that.
    /// </summary>
    protected override void OnLeave() => _targets.Clear();

    void OnTeamIDChanged(IGameSceneObject? obj)
    {
        // Stays 0 if there is no object, and the panel then stays open.
        var team = 0;
        obj?.QueryPropInt(TeamID, ref team);
        if (team != 0)
            HideSelf();
    }

    void OnAutoMatchChanged(IGameSceneObject? obj)
    {
        var state = 0;
        obj?.QueryPropInt(AutoMatch, ref state);
        // In PlunderBattle matching cannot be started from here, yet the cancel button still shows
        // while the state is 1.
        ChildAt("TeamMatchBtn").SetActive(state != 1 && GameSceneManager.GetSceneMode() != SceneMode.PlunderBattle);
        ChildAt("TeamCancelMatchBtn").SetActive(state == 1);
    }

    // Targets

    void ShowTeamTypeBtn()
    {
        foreach (var type in Role!.GetTotalType())
            if (Role.GetTeamType(type, checkLevel: true).Count > 0)
                _targets.AddCategory(type, button => ShowTypeBtn(type, button));
    }

    void ShowTarget(int target)
    {
        if (TeamTypeData.GetTpl(target) is not { } row)
        {
            LogHelper.ErrorFormat("ID:{0} in TeamType.xml Error", target);
            return;
        }
        if (!_targets.Categories.TryGetValue(row.Type, out var category))
            return;
        // Asked first because ShowTypeBtn folds a category that is already unfolded. Unfolding
        // selects the first row, and the wanted one follows: for target 12 among 11, 12 and 13,
        // the teams of 11 are asked for and then those of 12.
        if (_targets.Unfolded != category)
            ShowTypeBtn(row.Type, category);
        if (_targets.FindTarget(target) is { } button)
            ShowSelectSubBtn(target, button);
    }

    /// <summary>A category with several targets unfolds, and folds again.</summary>
    void ShowTypeBtn(int type, SceneObject button)
    {
        if (Role?.GetTeamType(type, checkLevel: true) is not { Count: > 0 } rows)
            return; // its time is over
        if (rows.Count == 1 && type != AlwaysUnfolds)
        {
            // Folds whatever other category was open, as this one has no list of its own to
            // unfold.
            _targets.Fold();
            Select(rows[0].ID);
            _targets.MarkCategory(button);
            return;
        }
        SoundControl.PlayUIAudio(UnfoldSound);
        // The second press on an open category: it folds, and the choice falls back to its first
        // target.
        if (_targets.Unfolded == button)
        {
            _targets.Fold();
            _targets.MarkCategory(null);
            Select(rows[0].ID);
            return;
        }
        _targets.Unfold(button, rows, static row => GetString(row.ID, StringType.TeamSubName), (row, target) => ShowSelectSubBtn(row.ID, target));
        // Only after Unfold can FindTarget give the button of this category's target.
        ShowSelectSubBtn(rows[0].ID, _targets.FindTarget(rows[0].ID)!);
        // Comes last because ShowSelectSubBtn has just taken the category's mark away.
        _targets.MarkCategory(button);
    }

    void ShowSelectSubBtn(int target, SceneObject button)
    {
        _targets.MarkCategory(null);
        _targets.MarkTarget(button);
        Select(target);
    }

    void Select(int target)
    {
        // Stored before the request, since ShowTeamList and UpdateTeamInfo read currentSelectID
        // when the answer is drawn.
        currentSelectID = target;
        MessageHandler.OnLogicTeamGetList(target);
    }
}

public partial class PlayerMainPanel
{
    /// <summary>The target for which the player last looked for a team.</summary>
    public static int targetID { get; internal set; }
}
