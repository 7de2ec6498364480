using static Vela.Client.Tests.UI.GamePanels;

namespace Vela.Client.Tests.UI;

/// <summary>Boxes as players see them, on screens of several shapes. The pictures are for people to look at.</summary>
public class DialogGallery
{
    const string LongText = "The ferry to the northern isles leaves in a moment. Whoever stays behind can't follow before tomorrow, and the harvest feast ends tonight.\n渡船即将启程前往北方群岛，留下的人要等到明天才能跟上，而丰收节今晚就要结束了。";

    static readonly (string Name, Action Open)[] Boxes =
    [
        ("question", static () => SystemPrompt.ShowMsgBox("", "Leave the team?", PromptType.Style.CANCEL_OK)),
        ("note", static () => SystemPrompt.ShowMsgBox("The ferry", LongText, limitTimeToSure: 30)),
        ("daily", static () => SystemPrompt.ShowMsgBox("", "Spend <color=#F2A145>20 gold</color> on another try?", PromptType.Style.CANCEL_OK, key: "Try", limitTimeToClose: 10)),
        ("connection", static () => UIManager.OpenUILoadingPanel("The server can't be reached.", PromptType.Style.CANCEL_OK, null, null, "", "", 0)),
    ];

    [TestCase(1280, 720)]
    [TestCase(1600, 720)]
    [TestCase(1024, 768)]
    public void EveryTextHasRoom(int width, int height)
    {
        using var panels = new GamePanels(drawn: true);
        Screen.Resize(width, height);
        foreach (var (name, open) in Boxes)
        {
            open();
            Run(1.2f);
            Shoot($"{name}-{width}x{height}");
            var cut = new List<string>();
            var texts = new List<Text>();
            SceneObject.FindAll(texts);
            foreach (var text in texts)
                if (text.sceneObject is { activeInHierarchy: true, layer: GameLayer.Layer_UI } && text.text.Length > 0 && text.preferredHeight > text.rect.size.Y + 2)
                    cut.Add($"{text.name}: {text.text}");
            Assert.That(cut, Is.Empty, name);
            UIManager.HideAllPanel(all: true);
            Run(.1f);
        }
    }
}
