/*
 * Opens the game's dialogs one after another on three screen shapes, takes a picture of each and
 * fails if a text is higher than its place. Boxes pairs a name with an action that opens one
 * dialog; EveryTextHasRoom runs the action, waits, shoots, measures the texts in the scene and
 * hides all panels before the next. Actions whose content passes quickly run some frames
 * themselves. Run and Shoot come from GamePanels through the static using.
 */
using static Vela.Client.Tests.UI.GamePanels;

namespace Vela.Client.Tests.UI;

/// <summary>Boxes as players see them, on screens of several shapes. The pictures are for people to look at.</summary>
public class DialogGallery
{
    /// <summary>
    /// Two scripts and a line break, so that wrapping is tried both at spaces and in text that has
    /// none.
    /// </summary>
    const string LongText = "The ferry to the northern isles leaves in a moment. Whoever stays behind can't follow before tomorrow, and the harvest feast ends tonight.\n渡船即将启程前往北方群岛，留下的人要等到明天才能跟上，而丰收节今晚就要结束了。";

    /// <summary>
    /// Sends many kinds of message into one picture. The first batch gets .7 s before the battle
    /// and corner tips are added, and all of them then share the last .25 s.
    /// </summary>
    static void Tell()
    {
        SystemText.ShowNoneSystemText(100007, ["Ann", "Evening Meadow"]);
        SystemText.ShowSpeakerInfo("<color=#6CC17A>[Ann]</color>: who joins the hunt? {b_2} 一起来吧！");
        SystemText.ShowSingleBroadcast("A red packet has arrived", static () => { });
        SystemText.ShowNoneSystemText("You have learned Whirlwind.", 2);
        SystemText.ShowNoneSystemText(231, ["200001", 3]);
        SystemText.ShowNoneSystemText("背包已满，无法获得更多物品。", 2);
        SystemText.ShowArtTip("Chapter 3 is complete", ArtTipType.Upgrade);
        SystemText.ShowBarrage("What a view! {b_1}", false);
        SystemText.ShowBarrage("夕阳真美，大家一起来看看吧 {b_3}", true);
        Run(.7f);
        SystemText.ShowBattleAbility(1200, 1560);
        SystemText.ShowDownTip("+120 experience", bRight: true);
        SystemText.ShowDownTip("Wolves 3/5", bRight: false);
        Run(.25f);
    }

    /// <summary>
    /// Builds new items on each read, so the boxes that use it don't share stacks.
    /// </summary>
    static List<PackDataViewBaseItem> Things => [.. new[] { "200003", "200002", "200011" }.Select(static id => new PackDataViewBaseItem { itemInfo = UtilsItem.GetItemInfo(id, 0), stackNumber = 3 })];

    /// <summary>
    /// To cover another dialog, add an entry here: it is then tried on every screen shape. The name
    /// goes into the picture's name and the failure message, so it should be unique.
    /// </summary>
    static readonly (string Name, Action Open)[] Boxes =
    [
        ("question", static () => SystemPrompt.ShowMsgBox("", "Leave the team?", PromptType.Style.CANCEL_OK)),
        ("note", static () => SystemPrompt.ShowMsgBox("The ferry", LongText, limitTimeToSure: 30)),
        ("daily", static () => SystemPrompt.ShowMsgBox("", "Spend <color=#F2A145>20 gold</color> on another try?", PromptType.Style.CANCEL_OK, key: "Try", limitTimeToClose: 10)),
        ("number", static () => SystemInputPrompt.ShowIntInput("Add to the reward", "How much gold do you add? 您要追加多少金币？", minNum: 10, maxNum: 5000)),
        ("hint", static () => UIManager.CreatePanel<SystemHintPrompt>(true, ["Evening Meadow"])),
        ("countdown", static () => UIManager.CreatePanel<CountDownPanel>(true, [UtilTools.GetTotleSeconds() + 9])),
        ("duel", static () => CountDownPrompt.ShowMsgBox("A duel", "Ann asks you for a duel.", 15, "Ann", PromptType.Style.CANCEL_OK)),
        ("purchase", static () => UIManager.CreatePanel<PurchasePromptPanel>(true, ["Everybody forgets a little for 20 gold each.", 20, 1, 99, null, PurchasePromptPanel.PurchaseT.Criminal])),
        ("pad", static () => NumInputPanel.ShowInputPanel(1, 999, 12, null)),
        ("rename", static () => UIManager.CreatePanel<AlterPanel>(true, [new AlterParam()])),
        ("help", static () => UIManager.CreatePanel<SystemTips>(true, ["The arena", LongText + @"

" + LongText])),
        ("news", static () => UIManager.CreatePanel<SystemTips>(true, [SystemStringData.GetTpl("Announcement")!.sName, SystemAnnouncementData.GetTpl(1)!.Desc])),
        ("choice", static () => ItemSelectPanel.OpenItemSelectPanel(Things, static _ => { }, ItemSelectPanel.ShowType.None, "")),
        ("nothing", static () => ItemSelectPanel.OpenItemSelectPanel([], static _ => { }, ItemSelectPanel.ShowType.Compose, "You have nothing to compose. Gems lie where giants fell.")),
        ("intobag", static () => UIManager.CreatePanel<ItemIntoBagPanel>(true, [Things])),
        ("messages", Tell),
        ("items", static () =>
        {
            // Five separate calls with stacks of 1 to 5, as if items arrived one by one, so that
            // several notices are under way in the picture.
            for (var i = 1; i <= 5; i++)
                MessageHandler.newItemDelegate.ExecuteCalls([new PackDataViewBaseItem { itemInfo = UtilsItem.GetItemInfo("200001", 0), stackNumber = i }]);
            Run(.45f);
        }),
        ("levelup", static () =>
        {
            SystemText.ShowLvUpEffect();
            SystemText.ShowVoiceTip(true);
            Run(.3f);
        }),
        ("connection", static () => UIManager.OpenUILoadingPanel("The server can't be reached.", PromptType.Style.CANCEL_OK, null, null, "", "", 0)),
    ];

    [TestCase(1280, 720)]
    [TestCase(1600, 720)]
    [TestCase(1024, 768)]
    public void EveryTextHasRoom(int width, int height)
    {
        // One set of panels serves all boxes of a screen shape, so whatever a box leaves behind is
        // still there for the next.
        using var panels = new GamePanels(drawn: true);
        Screen.Resize(width, height);
        foreach (var (name, open) in Boxes)
        {
            open();
            // Ordinary dialogs get 1.2 s to open. When the SystemText panel is there this wait is
            // left out: Tell has already run .95 s and the items entry .45 s, and messages are
            // shown for a limited time.
            if (!UIManager.HasPanel<SystemText>())
                Run(1.2f);
            // Shot before the texts are checked, so a box that fails has its picture too.
            Shoot($"{name}-{width}x{height}");
            var cut = new List<string>();
            var texts = new List<Text>();
            SceneObject.FindAll(texts);
            // Looks at visible, non-empty texts on the UI layer, wherever they are in the scene.
            // Two units of excess are allowed: in a place 40 high, a text needing 42 passes and
            // one needing 43 is listed. Only height is compared.
            foreach (var text in texts)
                if (text.sceneObject is { activeInHierarchy: true, layer: GameLayer.Layer_UI } && text.text.Length > 0 && text.preferredHeight > text.rect.size.Y + 2)
                    cut.Add($"{text.name}: {text.text}");
            // Fails at the first box with a cut text, so the boxes after it are neither shot nor
            // checked in that run.
            Assert.That(cut, Is.Empty, name);
            // The search above covers the whole scene; a panel left open would have its texts
            // blamed on the next box.
            UIManager.HideAllPanel(all: true);
            Run(.1f);
        }
    }
}
