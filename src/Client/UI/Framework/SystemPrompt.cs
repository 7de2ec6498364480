namespace Vela.Client;

/// <summary>The game's message box.</summary>
public partial class SystemPrompt : PanelLogic
{
    /// <summary>Shows a box with one button or two, also before the tables are loaded. The choice is 0 for the first and 1 for the other.</summary>
    public static IEnumerator WaitMessageBox(int buttonCount, string content, string confirmBtnString = "", string cancelBtnString = "", Action<int>? onChoose = null)
    {
        var choice = -1;
        if (Instance.Get<GuideUI>() is not { } guide)
        {
            LogHelper.Error("The player can't be asked: " + content);
            yield break;
        }
        guide.ShowMsgBox(buttonCount, content, confirmBtnString, cancelBtnString, () => choice = 0, () => choice = 1);
        while (choice < 0)
            yield return null;
        onChoose?.Invoke(choice);
    }
}
