/*
 * Keeps the main panel's activity buttons, their countdowns and the mark for more experience in
 * step with the activities that run. ResetOPAPart clears everything, subscribes to the role's
 * callbacks and refreshes each activity already known; from then on, callbacks and row updates
 * lead to RefreshOPABtn. That method sends races on to RefreshOPARank, which copies a button for
 * each, while other kinds switch the one button their OPAUIData row names. The copies are kept in
 * dicOPARankBtns by activity number, for comparing, removing and setting red points.
 */
using Vela.RedPoint;
using static Vela.Client.OPActivityState;
using static Vela.Client.OPActivityType;

namespace Vela.Client;

public partial class PlayerMainPanel // the ways to special activities, each there while one runs
{
    /// <summary>
    /// Each countdown's key is this prefix and the name of its text, so a reset can clear them
    /// together.
    /// </summary>
    const string OPATimerKey = "PlayerMainPanelOPATimerKey", ExperienceRate = "813";

    /// <summary>Each race has a button of its own.</summary>
    readonly Dictionary<int, SceneObject> dicOPARankBtns = [];

    partial void ResetOPAPart()
    {
        TimerManager.ClearTimerWithPrefix(OPATimerKey);
        DestroyOPARankBtns();
        // All buttons go off first, and the refresh at the end turns on those with something
        // running. This comes before the check of the role, so nothing old stays while the role
        // isn't ready.
        foreach (var row in TemplateManager.GetTemplateData<OPAUIData>()?.GetData() ?? [])
            HudButtons.SetOccasion(row.BtnName, false);
        CheckOPAExpRate(); // it may have ended while nobody heard of it
        if (Role is not { IsRoleReady: true } role)
            return;
        foreach (var changes in (ReadOnlySpan<UserDelegate>)[role.OnOPAAddCallback, role.OnOPADelCallback, role.OnOPAChangeCallback])
            changes.AppendCalls(OnOPARecordChange);
        role.opActivityDoingRecordData.RegistCallback(OnOPARowChange);
        // The keys are copied, so the loop doesn't depend on the dictionary staying unchanged
        // during a refresh.
        foreach (var id in OPAManager.DicOpaDatas.Keys.ToArray()) // that came before the panel
            RefreshOPABtn(id);
    }

    /// <param name="args">An activity, or its row.</param>
    void OnOPARecordChange(Args? args)
    {
        // A change brings the number, while adding and removal bring the row.
        if (args is [int id, ..])
            RefreshOPABtn(id);
        else if (args is [OpActivityDoingRecordItem row, ..])
        {
            RefreshOPABtn(row.ActivityID);
            // The type is taken from the row in hand, since RefreshOPABtn looks the row up by
            // number and may no longer find it after a removal.
            if (row.ActivityType == (int)OPACTIVITY_TYPE_EXP_RATE)
                CheckOPAExpRate(); // it may have gone
        }
    }

    /// <summary>One that is over may keep its row.</summary>
    void OnOPARowChange(RecordMode mode, int id, OpActivityDoingRecordItem? row)
    {
        // Adding and removal come through the role's own callbacks, so only updates are handled
        // here.
        if (mode == RecordMode.UPDATE)
            RefreshOPABtn(id);
    }

    void RefreshOPABtn(int id)
    {
        if (Role is not { } role)
            return;
        // This kind shows a mark and a text, so it is handled before the search for a button,
        // which may return early.
        if (role.opActivityDoingRecordData.GetItemByID(id)?.ActivityType == (int)OPACTIVITY_TYPE_EXP_RATE)
            CheckOPAExpRate();
        // The kind serves three times: as key of the OPAUIData row, as filter for what runs, and
        // by its name as the panel to hide.
        var kind = OPAManager.GetOPAPanelType(id);
        if (kind == OPAPanelType.NormalRankPanel)
        {
            RefreshOPARank();
            return;
        }
        if (TemplateManager.GetTemplateData<OPAUIData>()?.GetTemplate((int)kind, allowNull: true) is not { } row)
            return;
        if (HudButtons.Find(row.BtnName) is null)
        {
            LogHelper.Warning($"can't find opa btn:{row.BtnName}");
            return;
        }
        // Looks at everything of the kind, not just at this id: when one of two ends, one is left
        // and the button stays.
        var running = role.GetOPAItems((int)kind);
        HudButtons.SetOccasion(row.BtnName, running.Count > 0);
        // The panel is hidden once nothing of its kind runs, except VipPanel, which stays open.
        if (running.Count == 0 && kind != OPAPanelType.VipPanel)
            UIManager.HidePanel(kind.ToString());
        if (row.TimeTxtName.Length > 0)
            StartOPATimer(row.TimeTxtName, running);
    }

    /// <summary>Several may share a button: it goes with the last of them.</summary>
    void StartOPATimer(string textName, List<int> running)
    {
        // The longest time counts: 120 and 300 seconds give 300. An activity without data counts
        // as 0, and DefaultIfEmpty supplies a 0 when none runs, as Max would throw on an empty
        // list.
        var left = running.Select(static id => OPAManager.GetOPAData<OPADataBase>(id) is { } data ? OPAManager.GetOPATimeDown(data, (int)OPActivityState.Max) : 0).DefaultIfEmpty().Max();
        if (uiRightTop.Get<Text>(textName, optional: true) is not { } text)
        {
            LogHelper.Warning($"can't find opa timetxt:{textName}");
            return;
        }
        text.sceneObject.SetActive(left > 0);
        TimerManager.CountDown(OPATimerKey + textName, left, seconds => text.text = UtilTools.ConvertSecsSemicolon(seconds));
    }

    /// <summary>More experience, in some scenes.</summary>
    void CheckOPAExpRate()
    {
        var (mark, text) = (uiLeftTop.Get<SceneObject>("ActivityExpRate")!, uiLeftTop.Get<Text>("ActivityExpDesc")!);
        // A missing row and one in any other state both clear the mark and the text. If it runs
        // but its data isn't there yet, both stay as they are until a later check.
        if (Role?.opActivityDoingRecordData.GetItemByType((int)OPACTIVITY_TYPE_EXP_RATE) is not { ActivityState: (int)OPA_STATE_BEGIN } row)
        {
            mark.SetActive(false);
            text.text = "";
        }
        else if (OPAManager.GetOPAData<OPADoubleExpData>(row.ActivityID) is { } data)
        {
            // The mark depends on the scene the role is in, while the text shows the rate in every
            // scene. SceneIDs holds text, hence the conversion.
            mark.SetActive(data.SceneIDs.Contains(GameSceneManager.sceneID.ToString()));
            text.text = Local(ExperienceRate, data.ExpRaid);
        }
    }

    void RefreshOPARank()
    {
        if (Role is not { } role || HudButtons.Find("BtnOPARank") is not { } template)
            return;
        var ids = role.GetOPAItems((int)OPAPanelType.NormalRankPanel);
        // The order counts too: 3, 7 against 3, 7 keeps the buttons, while 7, 3 builds them anew.
        if (ids.SequenceEqual(dicOPARankBtns.Keys))
            return; // their data changes often
        DestroyOPARankBtns();
        foreach (var id in ids)
        {
            var button = EngineObject.Copy(template);
            // Without a row the type is 0. When no template is found, the copy keeps the look of
            // its model.
            if (OPAClientData.GetTpl(role.opActivityDoingRecordData.GetItemByID(id)?.ActivityType ?? 0) is { } look)
            {
                if (look.ImgIcon.Length > 0)
                    BindIcon(button.Get<UIImage>(), look.ImgIcon);
                button.GetInChildren<Text>(inactive: true)!.text = GetString(look.Type.ToString(), StringType.OPAName);
            }
            button.SetActive(true);
            button.transform.AttachTo(template.transform.parent!);
            // Each pass of the loop has its own id, so each button opens its own race.
            BindButton(button.Get<Button>(), () => UIManager.CreatePanel<OPANormalRankPanel>(true, [id]), soundIndex: 4);
            dicOPARankBtns[id] = button;
            // The button must be in the dictionary by now, because RefreshOPARankRP finds it
            // there. Without the red point node it starts with no red point.
            RefreshOPARankRP(id, Instance.Get<RedPointControl>()?.GetRPNode("PlayerMainPanel_254_RedPoint") is OPARankRPNode races && races.GetValue(id));
        }
        DrawSoon(LayEntries);
    }

    void DestroyOPARankBtns()
    {
        foreach (var button in dicOPARankBtns.Values)
        {
            button.SetActive(false); // it takes no place any more
            EngineObject.Destroy(button);
        }
        // Emptied so that no destroyed button is found by its number, and so that RefreshOPARank
        // sees a difference and builds again.
        dicOPARankBtns.Clear();
    }

    public void RefreshOPARankRP(int id, bool shown)
    {
        // A number without a button, or a button without a "RedPoint" child, is passed over, so
        // this may be called before the buttons are made.
        if (dicOPARankBtns.TryGetValue(id, out var button))
            button.transform.Find("RedPoint")?.sceneObject.SetActive(shown);
    }
}
