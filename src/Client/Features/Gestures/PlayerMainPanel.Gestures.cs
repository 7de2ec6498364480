/*
 * Opens and closes the gestures from the main panel: the button toggles them, while the link calls
 * the same toggle only when they aren't showing, so that it never hides them.
 */
namespace Vela.Client;

public partial class PlayerMainPanel // gestures
{
    partial void InitGestures() => BindButton(uiRightTop.Get<Button>("BtnGestures"), OnClickGestures);

    /// <summary>Some tasks ask for one.</summary>
    [Link("Gestures")]
    static void ShowGestures(int number)
    {
        if (ObjectManager.mRole?.mPlayerMainPanel.Alive() is { } main && !SubUIManager.IsShowing<InteractiveActionPanel>(main.panelName))
            main.OnClickGestures();
    }

    void OnClickGestures()
    {
        // Comes before the branch, so MoreActivities folds away on hiding as well as on opening.
        MoreActivities.SetActive(false);
        if (SubUIManager.IsShowing<InteractiveActionPanel>(panelName))
            SubUIManager.HideSubUI<InteractiveActionPanel>(panelName);
        else
            SubUIManager.OpenSubUI<InteractiveActionPanel>(panelName, uiMiddleBottom.Get<SceneObject>("GesturesRoot")!.transform);
    }
}
