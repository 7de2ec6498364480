/*
 * Lists the tasks of one rebirth as buttons and shows the text of the chosen one. OnOpen takes the
 * current task and the list, fills the buttons and chooses the current task at once. The one
 * "Select" mark moves to whichever button is chosen, and OnLeave takes it back to the panel.
 */
namespace Vela.Client;

/// <summary>All steps to a rebirth. It opens with the task that the role has, and the list of all.</summary>
public sealed class RebirthPrePanel : PanelLogic
{
    int curTask;
    /// <summary>
    /// Only grows; buttons are kept for the next list.
    /// </summary>
    readonly List<SceneObject> _steps = [];

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Btn_Close"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (showParams is not [int task, string tasks])
            return;
        curTask = task;
        GenerateLeftIitems(tasks.Split(','));
    }

    void GenerateLeftIitems(string[] tasks)
    {
        while (_steps.Count < tasks.Length)
        {
            var made = EngineObject.Copy(Child("Btn"));
            made.transform.AttachTo(Child("Content").transform);
            _steps.Add(made);
        }
        foreach (var (i, step) in _steps.Index())
        {
            // Buttons beyond the list are hidden, not destroyed: after a list of 5, one of 3 hides
            // the last two.
            step.SetActive(i < tasks.Length);
            if (i >= tasks.Length)
                continue;
            var task = TemplateUtilTools.IntParse(tasks[i]);
            step.FindChild<Text>("Text")!.text = GetString(i + 1, StringType.Step);
            step.FindChild("CurFlag")!.SetActive(task == curTask);
            BindButton(step.Get<Button>(), () => Choose(step, task));
            if (task == curTask)
                Choose(step, task);
        }
    }

    void Choose(SceneObject step, int task)
    {
        var mark = Child("Select");
        mark.transform.AttachTo(step.transform);
        // As first sibling it is drawn behind the button's text and flag.
        mark.transform.SetAsFirstSibling();
        mark.SetActive(true);
        RefreshRightInfo(task);
    }

    void RefreshRightInfo(int task)
    {
        var (name, description) = ("", "");
        Role?.GenerateTaskDes(task, ref name, ref description);
        Write("Tex_Name", name);
        Write("Tex_Desc", description);
    }

    protected override void OnLeave()
    {
        var mark = Child("Select");
        mark.transform.AttachTo(transform);
        mark.SetActive(false);
    }
}
