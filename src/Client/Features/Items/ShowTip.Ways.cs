using static Vela.Client.TextManager;

namespace Vela.Client;

public partial class ShowTip // ways from an item to a function of the game
{
    partial void SetWayButton(Button btn, Text text, ItemInfo itemInfo, string way)
    {
        if (TemplateManager.GetTemplateData<FuncRecData>()?.GetTemplate(way) is not { } row)
            return;
        btn.sceneObject.SetActive(true);
        text.text = GetString(row.ID, StringType.Null);
        BindButton(btn, () =>
        {
            Role!.GoToEvent(row, [itemInfo]);
            if (row.UIPanel.Length == 0)
                UIManager.HideAllPanel(false); // the player wants to see where the role goes
        });
    }
}
