/*
 * Lets the leader choose the team's target and level range in a panel of its own. OpenCondition
 * copies the present values into _plan, and the two wheels and the target menu write there, so
 * GetTeamInfoCallBack can change the fields without disturbing a choice. Confirming copies _plan
 * back through Decide and sends it with SendCondition; cancelling drops it and asks the server
 * anew. InitCondition has to run first, as it sets maxLevel and makes _targets.
 */
namespace Vela.Client;

public partial class MyTeamPanel // what the team is for and whom it takes, for its leader to change
{
    const int LevelStep = 10;

    readonly List<SceneObject> limitLvList = [];
    TeamTargetMenu _targets = null!;
    int maxLevel;
    /// <summary>What the leader is choosing, whatever the server tells meanwhile.</summary>
    (int Target, int Lowest, int Highest) _plan;

    void InitCondition()
    {
        maxLevel = GameConfigManager.GetIntVal("TeamMaxLevel");
        _targets = new(this, "TargetSelect", new("teamTypeName", "SubTeamBtnContainer", "subTeamTypeName"));
        BindChild("ModifyInfo", OpenCondition);
        BindChild("BG/TeamConditionPanel/Quit/Button", CancelCondition);
        BindChild("BG/TeamConditionPanel/confirm", ConfirmCondition);
    }

    void OpenCondition()
    {
        ChildAt("TeamConditionPanel").SetActive(true);
        _plan = (currentSelectBtnID, lowerLevel, higherLevel);
        ClearWheels();
        BuildWheel("MinLv", lowerLevel, level => _plan.Lowest = level);
        BuildWheel("MaxLv", higherLevel, level => _plan.Highest = level);
        ShowCategories();
    }

    /// <summary>
    /// Runs from OnLeave, too, whether or not the choice was opened. _plan stays as it is, which
    /// Decide relies on.
    /// </summary>
    void CloseCondition()
    {
        _targets.Clear();
        ClearWheels();
        ChildAt("TeamConditionPanel").SetActive(false);
    }

    /// <summary>What the player has tried is forgotten: the server tells how the team really stands.</summary>
    void CancelCondition()
    {
        CloseCondition();
        // Until GetTeamInfoCallBack sets it again, the team counts as having no target and
        // CallTeam only shows a message.
        currentSelectBtnID = 0;
        MessageHandler.OnLogicTeamInfo();
    }

    void ConfirmCondition()
    {
        // Equal bounds are refused as well: 11 to 11 shows the message and leaves the panel open.
        if (_plan.Lowest >= _plan.Highest)
            SystemText.ShowNoneSystemText("29", 2);
        else if (isAutoMatch)
            SystemPrompt.ShowMsgBox("", Local("30"), PromptType.Style.CANCEL_OK, _ =>
            {
                // With matching under way, the new terms wait for this callback; it stops the
                // matching and doesn't start it again.
                Decide();
                MessageHandler.OnLogicTeamAutoMatch(0, currentSelectBtnID);
                SendCondition();
            });
        else
        {
            // Has to come first, because the messages below read the fields it fills.
            Decide();
            SendCondition();
            MessageHandler.OnLogicTeamAutoMatch(1, currentSelectBtnID);
        }
    }

    void Decide()
    {
        CloseCondition();
        (currentSelectBtnID, lowerLevel, higherLevel) = _plan;
    }

    void SendCondition()
    {
        MessageHandler.OnLogicTeamSetObjectID(currentSelectBtnID);
        MessageHandler.OnLogicTeamSetLevelLimit(lowerLevel, higherLevel);
    }

    // Levels: 1, 11, 21 and so on, and the highest

    void ClearWheels()
    {
        // Destroyed at once, because leftovers would be counted with the new entries when
        // BuildWheel adds its CenterOnChild.
        foreach (var entry in limitLvList)
            EngineObject.DestroyNow(entry);
        limitLvList.Clear();
    }

    void BuildWheel(string name, int level, Action<int> choose)
    {
        var scroll = ChildAt<ScrollView>(name);
        // The bound is maxLevel + 1 so that a highest level divisible by ten gets an entry: for
        // 100 the values end with 91 and 101, and the last is written as 100.
        for (var value = 1; value <= maxLevel + 1; value += LevelStep)
        {
            var entry = EngineObject.Copy(ChildAt("LimitLvLower"));
            entry.name = "Level";
            entry.transform.AttachTo(scroll.content!);
            entry.SetActive(true);
            entry.Get<Text>()!.text = Math.Min(value, maxLevel).ToString();
            limitLvList.Add(entry);
        }
        // The wheel of an earlier opening has counted entries that are gone and still has its old
        // handler.
        if (scroll.Get<CenterOnChild>() is { } old)
            EngineObject.DestroyNow(old);
        var wheel = scroll.sceneObject.Add<CenterOnChild>(); // it counts its entries when it is made
        wheel.onCenter += entry => choose(int.Parse(entry.Get<Text>()!.text));
        // Whole division gives the entry's index: 1 gives 0, 11 gives 1, and 100 gives 10, the
        // eleventh entry.
        wheel.SetPos(level / LevelStep);
    }

    // Targets

    void ShowCategories()
    {
        _targets.Clear();
        var own = TeamTypeData.GetTpl(_plan.Target);
        foreach (var type in Role?.GetTotalType() ?? [])
            if (Role!.GetTeamType(type, checkLevel: true) is [var first, ..])
            {
                _targets.AddCategory(type, button => OnClickCategory(type, button));
                own ??= first;
            }
        if (own is null || _targets.Categories.GetValueOrDefault(own.Type) is not { } category)
            return;
        // This already picks the category's only or first row; the second click puts the plan back
        // on own, if its button is found.
        OnClickCategory(own.Type, category);
        if (_targets.FindTarget(own.ID) is { } target)
            OnClickTarget(own, target);
    }

    void OnClickCategory(int type, SceneObject button)
    {
        // A single row is chosen directly. Several are unfolded and the first is picked, but a
        // click on the category already unfolded folds it and keeps the plan, so that case must
        // stand before the general one. Without rows nothing happens.
        switch (Role?.GetTeamType(type, checkLevel: false))
        {
            case [var only]:
                _targets.Fold();
                _plan.Target = only.ID;
                _targets.MarkCategory(button);
                break;
            case { Count: > 1 } when _targets.Unfolded == button:
                _targets.Fold();
                break;
            case { Count: > 1 } rows:
                _targets.Unfold(button, rows, Describe, OnClickTarget);
                foreach (var row in rows)
                    _targets.FindTarget(row.ID)!.Get<Button>()!.interactable = IsOpenToRole(row);
                OnClickTarget(rows[0], _targets.FindTarget(rows[0].ID)!);
                break;
        }
    }

    static bool IsOpenToRole(TplTeamType row) => Role?.mLevel >= row.LimitLevel;

    static string Describe(TplTeamType row)
    {
        var name = GetString(row.ID, StringType.TeamSubName);
        return IsOpenToRole(row) ? name : name + LabelTool.RedString($" ({Local("DailyOpenLevel", row.LimitLevel)})");
    }

    void OnClickTarget(TplTeamType row, SceneObject button)
    {
        // A closed row can get here as the first of its category; it is marked, but the plan's
        // target becomes 0.
        _plan.Target = IsOpenToRole(row) ? row.ID : 0;
        _targets.MarkCategory(null);
        _targets.MarkTarget(button);
    }
}
