/*
 * Runs the page of the grades: a tilted way with a step for each grade, and the chosen grade's
 * score, reward and tasks beside it. OpenImmortal builds the way anew, listens to the role's
 * records and lets ChooseGrade pick a step; SelectStep marks it and DrawGrades fills everything.
 * The chosen grade isn't stored by itself but read from curSelectedStep, so without a living step
 * the details stay as they are. CloseImmortal takes down way, timer and listeners.
 */
namespace Vela.Client;

public sealed partial class ImmortalGradePanel // the grades
{
    const int NotEarned = 160052;
    const string Refresh = "ImmortalGradePanelRefresh";
    const float RefreshSeconds = 5;

    readonly List<ImmortalGradeStep> item_Steps = [];
    readonly EventListeners _ofImmortal = new();
    ImmortalGradeStep? curSelectedStep;
    GradeWay? _way;

    ImmortalGradeMainTpl? immortalGradeData => curSelectedStep.Alive()?.data?.data;

    /// <summary>The steps stand in the layout of the way, as many as there can be.</summary>
    void BuildWay()
    {
        var picture = _immortal.Get<UIRawImage>("img_Left")!;
        _way = GradeWay.Show(_immortal.Get<SceneObject>("prefab_PerspectiveUI")!, picture, _immortal.Get<UIRect>("area_Way")!, UIFlag + 1);
        if (_way.Alive()?.Get<UICommonBind>() is not { } names)
            return;
        var grades = TemplateManager.GetTemplateData<ImmortalGradeMainData>()?.GetAll().ToArray() ?? [];
        // The layout sets the limit: places are looked up as item_Step1, item_Step2 and so on
        // until a name is missing. With eight places and six grades the last two are switched off;
        // grades beyond the last place get no step.
        for (var i = 0; names.Get<SceneObject>($"item_Step{i + 1}", optional: true).Alive() is { } place; i++)
        {
            place.SetActive(i < grades.Length);
            if (i >= grades.Length)
                continue;
            var step = UIManager.ViewOn<ImmortalGradeStep>(place);
            step.Open([new ImmortalGradeStepParam(i, grades[i], SelectStep)]);
            item_Steps.Add(step);
        }
    }

    void DestroyWay()
    {
        item_Steps.Clear();
        // The steps belong to the way and go with it. With no step chosen, the first choice on a
        // new way counts as another grade and brings the task list back to its top.
        curSelectedStep = null;
        _way.Alive()?.End();
        _way = null;
    }

    void InitImmortal()
    {
        BindButton(_immortal.Get<Button>("btn_GetReward"), () =>
        {
            if (immortalGradeData is not { } grade)
                return;
            if (GradeRules.IsClaimable(Role?.immortalGradeRecordData.GetValue(grade.ID), grade))
                MessageHandler.OnImmortalGetReward(grade.ID);
            else
                SystemText.ShowNoneSystemText(NotEarned, null);
        });
    }

    void OpenImmortal()
    {
        if (Role is not { } role)
            return;
        _ofImmortal.Clear();
        _immortal.sceneObject.SetActive(true);
        UIManager.GetPanelGameObject<DownloadPanel>().Alive()?.SetActive(false);
        // Take down a way that may still stand before building; otherwise its steps would remain
        // in item_Steps beside the new ones.
        DestroyWay();
        BuildWay();
        TimerManager.AddTimerRepeat(Refresh, RefreshSeconds, _ => DrawGrades());
        foreach (var change in (ReadOnlySpan<IChanging>)[role.immortalGradeRecordData, role.taskRecordData, role.taskCompleteRecordData])
            _ofImmortal.Add(change, () => DrawSoon(DrawGrades));
        // Here the grade is chosen again, not just drawn: jumpId has been used up by then, so the
        // view moves to the grade the role has now.
        _ofImmortal.Add(role.NewsOf("ImmortalGrade"), () => DrawSoon(ChooseGrade));
        ChooseGrade();
    }

    void CloseImmortal()
    {
        _ofImmortal.Clear();
        TimerManager.ClearTimerWithPrefix(Refresh);
        DestroyWay();
        // This also runs when the grades weren't on view, as when the panel closes from the
        // Keeper's page. The check keeps it from showing the DownloadPanel then, and must come
        // before the page is switched off.
        if (_immortal.sceneObject.activeSelf)
            UIManager.GetPanelGameObject<DownloadPanel>().Alive()?.SetActive(true);
        _immortal.sceneObject.SetActive(false);
    }

    /// <summary>The one that was asked for, or where the role is.</summary>
    void ChooseGrade()
    {
        // A wanted grade counts once: jumpId 7 leads to grade 7 and is then reset, so later calls
        // follow the role. A role at grade 0 is shown grade 1.
        var wanted = jumpId != Nowhere ? jumpId : Math.Max(Role?.immortalGrade ?? 0, 1);
        jumpId = Nowhere;
        if (item_Steps.Find(step => step.data!.data.ID == wanted).Alive() is not { } found)
        {
            DrawGrades();
            return;
        }
        SelectStep(found);
        var (view, content) = (_way!.Get<UICommonBind>()!.Get<ScrollView>("scroll_Way")!, _way.Get<UICommonBind>()!.Get<ScrollView>("scroll_Way")!.content!);
        var (room, height) = (((UIRect)view.transform).rect.Height, content.rect.Height);
        // Brings the step to the middle of the view. A step 900 above the content's edge, in a
        // view of 600 and a content of 2000, gives (900 - 300) / 1400, about 0.43; steps near the
        // ends are clamped. A content that fits isn't scrolled, which also avoids dividing by
        // zero.
        if (height > room)
            view.verticalNormalizedPosition = Math.Clamp((found.transform.localPosition.Y - content.rect.Y - room / 2) / (height - room), 0, 1);
    }

    void SelectStep(ImmortalGradeStep step)
    {
        // Compare before curSelectedStep is replaced. Choosing the same step again keeps the
        // player's place in the task list.
        var isOther = curSelectedStep != step;
        if (curSelectedStep.Alive() is { } last)
            last.IsSelect = false;
        curSelectedStep = step;
        step.IsSelect = true;
        DrawGrades();
        if (isOther)
            LoopScrollManager.GotoIndex(_immortal.Get<LoopList>("scroll_Tasks")!, 0);
    }

    /// <summary>All steps, and the chosen one in full. What is there is filled anew.</summary>
    void DrawGrades()
    {
        if (Role is not { } role)
            return;
        foreach (var step in item_Steps)
            step.Draw(role);
        if (immortalGradeData is not { } grade)
            return;
        var row = role.immortalGradeRecordData.GetValue(grade.ID);
        // A grade without a record counts as score 0, not taken and not claimable.
        var (score, isTaken, isEarned) = (row?.Score ?? 0, row?.IsTake == 1, GradeRules.IsClaimable(row, grade));
        _immortal.Write("txt_Name", GradeRules.NameOf(grade));
        _immortal.Write("txt_Progress", $"{score}/{grade.RewardScore}");
        // 30 of 120 fills a quarter. A grade that needs no score shows a full bar instead of
        // dividing by zero.
        _immortal.Get<UISlider>("slider_Progress")!.value = grade.RewardScore > 0 ? Math.Clamp((float)score / grade.RewardScore, 0, 1) : 1;
        _immortal.Show("tip_GetReward", isTaken);
        _immortal.Show("redpoint_Reward", isEarned);
        var take = _immortal.Get<Button>("btn_GetReward")!;
        take.sceneObject.SetActive(!isTaken);
        take.ShowReady(isEarned ? null : Local("MoreToGo", grade.RewardScore - score));
        _immortal.Get<ItemRow>("scroll_Reward")!.Show(grade.RewardId);

        var tasks = GradeRules.InOrder(grade.TaskLists.Select(task => ImmortalGradeTaskParam.Of(role, task)), static task => (task.taskStatus, task.taskInfo.TaskId)).ToArray();
        _immortal.Get<LoopList>("scroll_Tasks")!.Show(tasks, (ImmortalGradeTaskItem item, ImmortalGradeTaskParam task) =>
        {
            item.Leave = HideSelf;
            item.Open([task]);
        });
    }
}
