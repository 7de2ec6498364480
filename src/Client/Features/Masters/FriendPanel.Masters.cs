/*
 * Draws the tab of masters and pupils from the role's records, and sends wishes to the server
 * through MessageHandler without changing a record itself. Record callbacks and a new level lead
 * to DrawMasters, which draws only while this tab is current. SelectMasterPart then redraws in
 * order: texts, member rows in ShowMAList, task rows in ShowMAInfo. curMaUid links the two lists,
 * and the two dictionaries hold the pooled rows in use. OnInitMasterPart has to run before the
 * rest, as it finds the parts they write to.
 */
using static Vela.Client.TaskType;

namespace Vela.Client;

public partial class FriendPanel // masters and pupils: who they are, and the tasks of the one that is chosen
{
    /// <summary>
    /// A row has to go back to the pool it was taken from, so pop and push of one kind share a key.
    /// </summary>
    const string MemberPool = PoolManagerUtils.PoolKey.Prefab_MasterItem, PupilTaskPool = PoolManagerUtils.PoolKey.Prefab_MasterTask;

    SceneObject noInfoPart = null!, infoPart = null!, masterStatue = null!, masterBaseItem = null!, taskBaseItem = null!;
    Text lblMasterTitle = null!, lblGraduation = null!;
    UIScroll masterSR = null!, taskScroll = null!;
    Button btnSearchMA = null!, btnAddApprentice = null!, btnGraduation = null!, btnDrop = null!;

    /// <summary>The id of the member whose tasks show; the row may go.</summary>
    string curMaUid = "";
    /// <summary>
    /// Rows by member uid, kept between redraws. Those in maTaskObjList go by task id and are
    /// replaced at each ShowMAInfo.
    /// </summary>
    Dictionary<string, SceneObject> masterObjList = [];
    Dictionary<int, SceneObject> maTaskObjList = [];

    /// <summary>
    /// Without a role the comparison with null gives false, so no role counts as no master.
    /// </summary>
    static bool HasMaster => Role?.masterRecord.GetData().Count > 0;

    /// <summary>Who can teach doesn't look for a master any more.</summary>
    static bool IsTeacher => Role?.mLevel >= GameConfigManager.GetIntVal("MasterLv");

    /// <summary>
    /// A master goes before pupils: a role that has both sees only the master here. Without a role
    /// the list is empty.
    /// </summary>
    static IEnumerable<MAMemberInfoItem> Members => Role is not { } role ? [] : HasMaster ? role.masterRecord.GetData().Values : role.apprenticRecord.GetData().Values;

    partial void OnInitMasterPart()
    {
        // Some child names, such as Btn_DelectMail for btnGraduation, don't tell what the part
        // does here, so go by the fields.
        var part = masterPart;
        (noInfoPart, infoPart, masterStatue) = (part.Get<SceneObject>("NoInfoPart")!, part.Get<SceneObject>("InfoPart")!, part.Get<SceneObject>("Tex_Title3")!);
        (masterBaseItem, taskBaseItem) = (part.Get<SceneObject>("Img_MasterInfoBg")!, part.Get<SceneObject>("TaskBaseItem")!);
        (lblMasterTitle, lblGraduation) = (part.Get<Text>("Tex_MasterList")!, part.Get<Text>("Tex_GetAllAccessory")!);
        (masterSR, taskScroll) = (part.Get<UIScroll>("Scroll")!, part.Get<UIScroll>("UILoopVerticalScroll")!);
        (btnSearchMA, btnAddApprentice) = (part.Get<Button>("Btn_BMaster")!, part.Get<Button>("SearchItem")!);
        (btnGraduation, btnDrop) = (part.Get<Button>("Btn_DelectMail")!, part.Get<Button>("Btn_GetMail")!);
        InitMasterTabDic();
        InitMasterSearch(part.Get<UICommonBind>("GetMasterView")!);
        // IsTeacher is read at the click and not at the binding, since the level may rise in
        // between.
        BindButton(btnSearchMA, () => ShowMADropDownInfo(forMaster: !IsTeacher));
        BindButton(btnAddApprentice, () => ShowMADropDownInfo(forMaster: false));
        BindButton(btnGraduation, () => MessageHandler.OnLogicInviteMA(curMaUid));
        BindButton(btnDrop, AskToPart);
    }

    void AskToPart()
    {
        var uid = curMaUid; // the row may go before the answer
        // The member is looked up at the click, so the question carries the present name. An empty
        // name brings up no question.
        if (Members.FirstOrDefault(member => member.uid == uid) is { name.Length: > 0 } member)
            SystemPrompt.ShowMsgBox("", Local("PartWays", member.name), PromptType.Style.CANCEL_OK, _ => MessageHandler.OnLogicDelectMA(uid), sureText: Local("PartWaysSure"));
    }

    /// <summary>Two looks of which one shows; both lead to the same list.</summary>
    public void InitMasterTabDic() => BindTab([.. new[] { "Disciple", "Master" }.Select(name => new ToggleTab
    {
        btnTab = masterPart.Get<Button>(name + "Tab"), m_ActiveObj = masterPart.Get<SceneObject>(name + "Select"), m_NoActiveObj = masterPart.Get<SceneObject>(name + "NoSelect"),
    })]);

    partial void OnOpenMasterPart()
    {
        (masterObjList, maTaskObjList) = ([], []);
        if (Role is not { } role)
            return;
        Listeners.Add(role.masterRecord, OnMasterRecordChange);
        Listeners.Add(role.apprenticRecord, OnApprenticeRecordChange);
        Listeners.Add(role.maRecommdRecord, OnGetMARecommdRecordChange);
        Follow(DrawMasters, role.ChangesOf("Level")); // it may be old enough to teach now
    }

    partial void OnCloseMasterPart()
    {
        // The task callbacks are registered on the records directly and not through Listeners, so
        // they are taken off by hand.
        ListenToPupilTasks(isOn: false);
        ClearRows(masterObjList, MemberPool);
        ClearRows(maTaskObjList, PupilTaskPool);
        CloseFoundMasters();
    }

    /// <summary>
    /// Forgets the rows once they are pushed, so that a later call can't put the same object into
    /// the pool twice.
    /// </summary>
    static void ClearRows<T>(Dictionary<T, SceneObject> rows, string pool) where T : notnull
    {
        foreach (var row in rows.Values)
            PoolManagerUtils.PushPrefab(pool, row);
        rows.Clear();
    }

    /// <summary>
    /// Redraws the whole tab, also after a click on a member. With nobody to show it stops after
    /// the texts, and old member rows stay in the hidden infoPart until ShowMAList or
    /// OnCloseMasterPart returns them.
    /// </summary>
    partial void SelectMasterPart()
    {
        var hasAnybody = Members.Any();
        noInfoPart.SetActive(!hasAnybody);
        infoPart.SetActive(hasAnybody);
        masterPart.Write("Tex_NoInfo", Local(IsTeacher ? "NoPupils" : "NoMaster"));
        masterPart.Write("Tex_BMaster", Local(IsTeacher ? "SearchPupil" : "SearchMaster"));
        lblGraduation.text = Local(HasMaster ? "ApplyMaster" : "InviteMaster");
        masterStatue.SetActive(HasMaster);
        // Stands before the early return, so that an empty tab follows no tasks.
        ListenToPupilTasks(isOn: false);
        if (!hasAnybody)
            return;
        ShowMAList();
        ListenToPupilTasks(isOn: true);
    }

    /// <summary>A pupil follows its own tasks, a master those of the pupils.</summary>
    void ListenToPupilTasks(bool isOn)
    {
        if (Role is not { } role)
            return;
        // Both come off first, whichever was on. Repeated calls so leave one callback at most, and
        // a role that gains or loses its master doesn't keep the one of the other side.
        role.taskRecordData.UnRegistCallback(OnGetTaskRecordChange);
        role.maTaskRecord.UnRegistCallback(OnGetMATaskRecordChange);
        if (isOn && HasMaster)
            role.taskRecordData.RegistCallback(OnGetTaskRecordChange);
        else if (isOn)
            role.maTaskRecord.RegistCallback(OnGetMATaskRecordChange);
    }

    void OnMasterRecordChange(RecordMode mode, string? uid, MAMemberInfoItem member)
    {
        // Only an added master hides the suggestions; other changes just redraw.
        if (mode == RecordMode.ADD && _showsMasters)
            recommendPart.sceneObject.SetActive(false); // one is enough
        DrawMastersLater();
    }

    void OnApprenticeRecordChange(RecordMode mode, string? uid, MAMemberInfoItem member) => DrawMastersLater();
    void OnGetTaskRecordChange(RecordMode mode, int task, TaskRecordItem row) => DrawMastersLater();
    void OnGetMATaskRecordChange(RecordMode mode, int row, MATaskItem task) => DrawMastersLater();

    void DrawMastersLater() => DrawSoon(DrawMasters);

    void DrawMasters()
    {
        if (curRootTab == FriendDefine.FriendTab.Master)
            SelectMasterPart();
    }

    // Who

    void ShowMAList()
    {
        // Needs at least one member, as members[0] is read below; SelectMasterPart has checked
        // that.
        var members = Members.ToArray();
        lblMasterTitle.text = Local(HasMaster ? "MasterTitle" : "ApprenticeTitle");
        // ToArray ends the query before RemoveMAList takes keys out of the dictionary it reads.
        foreach (var gone in masterObjList.Keys.Except(members.Select(static member => member.uid)).ToArray())
            RemoveMAList(gone);
        // The choice outlasts a redraw as long as its member is there; otherwise the first one is
        // chosen, before the rows mark it.
        if (!Array.Exists(members, member => member.uid == curMaUid))
            curMaUid = members[0].uid;
        foreach (var member in members)
        {
            // A member already listed keeps its row and is only written anew; a new uid takes one
            // from the pool.
            if (!masterObjList.TryGetValue(member.uid, out var item) && (item = PoolManagerUtils.PopPrefab(MemberPool, masterBaseItem)!) is not null)
            {
                masterObjList[member.uid] = item;
                item.transform.AttachTo(masterSR.content!);
                item.SetActive(true);
            }
            ShowMember(item!, member);
        }
        // With a MaxApprentice of 3, two pupils leave the button on show and three hide it. A role
        // with a master doesn't get it.
        btnAddApprentice.sceneObject.SetActive(!HasMaster && members.Length < GameConfigManager.GetIntVal("MaxApprentice"));
        btnAddApprentice.transform.AttachTo(masterSR.content!);
        // New rows were attached after the button, so it moves behind them again.
        btnAddApprentice.transform.SetAsLastSibling();
        ShowMAInfo();
    }

    void ShowMember(SceneObject item, MAMemberInfoItem member)
    {
        var (row, uid) = (item.Get<UICommonBind>()!, member.uid);
        row.Write("Tex_MasterName", member.name);
        row.Write("Tex_MasterLevel", member.lv.ToString());
        row.Show("Chosen", member.uid == curMaUid);
        BindPhoto(row.Get<UIImage>("Face"), member.name, "", member.job, member.sex);
        // Bound at each draw, since a pooled row may have served another member before.
        BindButton(item.Get<Button>(), () =>
        {
            curMaUid = uid;
            SelectMasterPart();
        }, ButtonAniType.none);
    }

    void RemoveMAList(string uid)
    {
        if (masterObjList.Remove(uid, out var item))
            PoolManagerUtils.PushPrefab(MemberPool, item);
    }

    // What there is to do

    void ShowMAInfo()
    {
        btnGraduation.sceneObject.SetActive(HasMaster && Role?.mLevel >= GameConfigManager.GetIntVal("GradutionLv"));
        ClearRows(maTaskObjList, PupilTaskPool);
        if (Role is not { } role)
            return;
        var known = role.maTaskRecord.GetData().Values;
        // Only rows under mstrUid count. 3 of 5 in one of them holds the button back with a
        // reason, 5 of 5 lets it through, and so does having no such row.
        btnGraduation.ShowReady(known.All(task => task.uid != role.mstrUid || task.curProcess >= task.MaxProcess) ? null : Local("TasksLeft"));
        // A master reads progress and goal from the pupil's row. A pupil takes progress from its
        // own task records, and only the goal from maTaskRecord.
        if (!HasMaster)
            foreach (var task in known.Where(task => task.uid == curMaUid))
                ShowMATaskInfo(task.Task, task.curProcess, task.MaxProcess, MasterarptcTaskData.GetTpl(task.Task)?.MasterAward);
        else
            foreach (var task in role.taskRecordData.GetTaskList(TaskTypes.TASK_TYPE_PRACTICE).Concat(role.taskRecordData.GetTaskList(TaskTypes.TASK_TYPE_APPRENTIC)))
                ShowMATaskInfo(task.TaskID, role.GetTaskProgress(task), known.FirstOrDefault(own => own.Task == task.TaskID && own.uid == role.mstrUid).MaxProcess,
                    MasterarptcTaskData.GetTpl(task.TaskID)?.ApprenticeAward);
    }

    void ShowMATaskInfo(int task, int done, int count, string? reward)
    {
        // A task that comes up twice gets one row. The key is tested before the pop, so no pooled
        // object is taken in vain.
        if (maTaskObjList.ContainsKey(task) || PoolManagerUtils.PopPrefab(PupilTaskPool, taskBaseItem) is not { } item)
            return;
        maTaskObjList[task] = item;
        item.transform.AttachTo(taskScroll.content!);
        item.SetActive(true);
        var row = item.Get<UICommonBind>()!;
        row.Write("Tex_TaskDec", GetString(task, StringType.TaskDecs));
        // 3 of 5 gives a plain 3/5, 5 of 5 a green one, and a count of 0 the bare number done.
        row.Write("Tex_Statue", count == 0 ? done.ToString() : done >= count ? LabelTool.GreenString($"{done}/{count}") : $"{done}/{count}"); // not all say how many
        var pieces = UtilsItem.ConvertToList(UtilTools.IntParse(reward), 1, 1, 1, 1);
        row.Get<ItemRow>("Items")!.Show(pieces);
        // Each piece reads name*number, with commas between them; ExpNumber is taken unless it is
        // 0, then StackNumber.
        row.Write("Tex_Reward", string.Join(',', pieces
            .Select(static piece => $"{UtilsItem.GetColorName(piece.itemInfo)}*{(piece.ExpNumber != 0 ? piece.ExpNumber : piece.StackNumber)}")));
    }
}
