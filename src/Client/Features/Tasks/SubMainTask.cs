/*
 * Shows the main task, the row of chapters and the reward of the chosen chapter. ShowStory reads
 * where the role is and picks a chapter, and SelectChapterItem then draws all that depends on it:
 * position, progress, texts and reward. The arrow buttons enter at SelectChapterItem, so they
 * change the chapter but not the task shown. Chapter records lead to OnChapterChange, which tells
 * a newly taken reward from a repeated row with the help of _known.
 */
using static Vela.Client.TaskType;

namespace Vela.Client;

/// <summary>The story: its chapters in a row, and what the chosen one tells and brings.</summary>
public sealed class SubMainTask : TaskPage
{
    const float MoveSeconds = .2f, ChosenScale = 1.3f;
    const int Whole = 100, Ready = 1, Taken = 2;

    readonly RewardCells listNormalItems = new();
    /// <summary>A picture for each chapter, from the first.</summary>
    readonly List<SceneObject> chapterGos = [];
    float spaceWidth;
    /// <summary>
    /// With mainTaskID 0 there is no main task left. curChapterIndex counts from 1, and 0 means
    /// that none was chosen yet.
    /// </summary>
    int mainTaskID, curChapterIndex;
    MainTaskTpl? curMainTpl;
    /// <summary>The chosen chapter is over.</summary>
    bool _isTold;
    /// <summary>Chapters whose reward was taken: others are new. Their rows may come again.</summary>
    HashSet<int> _known = [];

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("LeftBtn"), () => SelectChapterItem(curChapterIndex - 1));
        BindButton(Child<Button>("RightBtn"), () => SelectChapterItem(curChapterIndex + 1));
        BindButton(Child<Button>("Button1"), () => MessageHandler.OnLogicTaskGetChapterReward(curChapterIndex));
        var (row, template) = (Child<UIRect>("Content"), Child<UIImage>("ChapterIcon"));
        // The way from one picture to the next: its width and the gap.
        spaceWidth = row.sceneObject.Get<HorizontalGroup>()!.spacing + template.rect.rect.Size.X;
        // Sorted because a chapter's picture is looked up at its number minus one, which needs ids
        // that run from 1 without gaps.
        foreach (var chapter in (TemplateManager.GetTemplateData<TaskChapterData>()?.GetAll() ?? []).OrderBy(static chapter => chapter.ID)) // each place of the game adds its own
        {
            var icon = Copy(template.sceneObject, row);
            icon.SetActive(true);
            if (chapter.Icon.Length > 0)
                BindIcon(icon.Get<UIImage>(), chapter.Icon);
            chapterGos.Add(icon);
        }
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        // Filled before the page listens, so rewards taken earlier aren't announced as new.
        if (!IsOpened && Role is { } role)
            _known = [.. role.taskChapterRecordData.GetData().Where(static row => row.Value.State == Taken).Select(static row => row.Key)];
        Listeners.Add(Role?.taskChapterRecordData, OnChapterChange);
        Listeners.Add(Role?.OnTaskAddCallback, OnTaskEvent);
        Listeners.Add(Role?.OnTaskChangeCallback, OnTaskEvent);
        Listeners.Add(Role?.OnTaskCompleteCallback, OnTaskEvent);
        Follow(ShowStory, Role?.OnTasksCleared);
        ShowStory();
    }

    /// <summary>Where the story is; a chapter whose reward waits comes first.</summary>
    void ShowStory()
    {
        if (Role is not { } role)
            return;
        mainTaskID = role.CurMainTask;
        _TaskPanel.RefreshTaskInfo(mainTaskID, TaskTypes.TASK_TYPE_MAIN);
        // After the last task the configured last one stands in, so that there is still a chapter
        // to show.
        curMainTpl = CRoleObject.GetTaskTpl<MainTaskTpl>(mainTaskID != 0 ? mainTaskID : GameConfigManager.GetIntVal("LastTaskID"));
        if (curMainTpl is null)
            return;
        var waiting = role.taskChapterRecordData.GetNotGetChapter();
        SelectChapterItem(waiting > 0 ? waiting : curMainTpl.ChapterID);
    }

    void SelectChapterItem(int chapter)
    {
        if (curMainTpl is null || chapterGos.Count == 0)
            return;
        // Stops the arrows at both ends: 0 becomes 1, and one past the last becomes the last.
        chapter = Math.Clamp(chapter, 1, chapterGos.Count);
        // The second chapter is at offset 0, the first one step to the right of that and the third
        // one step to the left.
        Child<UIRect>("Content").AnchorXTo(spaceWidth * (2 - chapter), MoveSeconds);
        if (curChapterIndex > 0)
            chapterGos[curChapterIndex - 1].transform.ScaleTo(1, MoveSeconds);
        curChapterIndex = chapter;
        chapterGos[chapter - 1].transform.ScaleTo(ChosenScale, MoveSeconds);

        // With the story in chapter 3 at a rate of 40, chapter 2 gives 100, chapter 3 gives 40 and
        // chapter 4 gives 0. Without a main task each chapter gives 100.
        var percent = chapter < curMainTpl.ChapterID || mainTaskID == 0 ? Whole : chapter == curMainTpl.ChapterID ? curMainTpl.ChapterRate : 0;
        _isTold = percent == Whole;
        Child<UISlider>("Slider").InitValue(percent / (float)Whole);
        Write("Progress", percent + "%");
        Write("ChapterContent", GetString(chapter, StringType.ChapterDes));
        Write("Tex_ChapterTitle", GetString(chapter, StringType.ChapterName));
        RefreshReward();
        ShowRewards();
    }

    void RefreshReward()
    {
        var state = Role?.taskChapterRecordData.GetChapterById(curChapterIndex).State;
        // This sign follows the progress and the state together, while the button below goes by
        // the state alone.
        Show("ChapterRP", _isTold && state != Taken);
        Show("GettedIcon", state == Taken);
        var take = Child<Button>("Button1");
        take.sceneObject.SetActive(state != Taken);
        take.interactable = state == Ready;
        take.ShowReady(state == Ready ? null : Local("NotYet"));
    }

    void ShowRewards()
    {
        if (TaskChapterData.GetTpl(curChapterIndex) is not { } row)
        {
            LogHelper.ErrorFormat("The {0} is not exist[TaskChapter.xml]", curChapterIndex);
            return;
        }
        listNormalItems.Clear();
        foreach (var reward in UtilsItem.ConvertToList(row.RewardID, 1, 1, 1, 1))
            listNormalItems.Add(reward, Child<UIRect>("RewardShow"), named: false);
    }

    void OnChapterChange(RecordMode mode, int chapter, TaskChapterRecordItem row)
    {
        // The set is asked only for taken rewards, and Add is false for a chapter it holds. So
        // just the first taken row of a chapter gets past here, and the others merely redraw the
        // reward.
        if (row.State != Taken || !_known.Add(chapter))
        {
            RefreshReward();
            return;
        }
        if (chapter == curChapterIndex && chapter < chapterGos.Count) // the player may look at another one by now
            SelectChapterItem(chapter + 1);
        else
            RefreshReward();
        if (TaskChapterData.GetTpl(chapter) is { } told)
            RewardPanel.ShowAward(bTask: false, "", told.RewardID, radio: 1);
    }

    void OnTaskEvent(Args? args)
    {
        // A new main task moves the whole page to its chapter. If it is the same one, only the
        // task panel is refreshed, and the chapter the player is looking at stays.
        if (Role?.CurMainTask != mainTaskID)
            ShowStory();
        else if (args is [TaskRecordItem row] && row.TaskID == mainTaskID)
            _TaskPanel.RefreshTaskInfo(mainTaskID, TaskTypes.TASK_TYPE_MAIN);
    }

    public override void OnHide()
    {
        base.OnHide();
        listNormalItems.Clear();
    }
}
