/*
 * Shows one milestone with a choice of phrases, and sends the blessing for it. OnOpen keeps the
 * item, builds a toggle for each configured phrase and writes the text with the award. The send
 * button hands the kept item to the record's Ask, which finds its current row.
 */
namespace Vela.Client;

/// <summary>Congratulates somebody on a milestone. Opened with the <see cref="BlessingRecordItem"/>.</summary>
public sealed class BlessPanel : PanelLogic
{
    BlessingRecordItem? blessInfo;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(ChildAt<Button>("Root/BtnSend"), OnClickSendBtn);
        BindButton(ChildAt<Button>("Root/BtnCancel"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        var phrases = GameConfigManager.GetStrVal("BlessItems");
        // Closes at once unless it gets exactly one argument, a blessing row, and there are
        // phrases to show.
        if (showParams is not [BlessingRecordItem item] || phrases.Length == 0)
        {
            HideSelf();
            return;
        }
        // Kept before the award is looked up, so sending works even when no award matches.
        blessInfo = item;
        GenerateBlessItem(phrases.Split(','));
        if (BlessingAwardData.GetTpl(item.Type, item.BlessValue) is not { } award)
        {
            LogHelper.Info("BlessPanel RefreshUI Get-BlessingAwardData is Null");
            return;
        }
        var sent = 0;
        Role?.mDataObject?.QueryPropInt("SendBlessingTimes", ref sent);
        WriteAt("Root/Content", Local("SendBlessStrFormat", Local(item.Type == (int)BlessingType.BLESSING_TYPE_LEVEL ? "FriendPanel_Title" : "StrMaster"),
            item.Name, BlessListPanel.KindOf(item), item.BlessValue, award.sendAwardCount, sent));
    }

    public override void OnRefresh(Args? showParams) => OnOpen(showParams);

    void GenerateBlessItem(string[] phrases)
    {
        var (template, parent) = (ChildAt("BlessItem"), ChildAt("Root/BlessItems").transform);
        // Runs from the last child to the first, so that removing one doesn't shift those still to
        // go. OnRefresh comes through here again, and toggles would otherwise pile up.
        for (var i = parent.childCount - 1; i >= 0; i--)
            EngineObject.DestroyNow(parent.GetChild(i).sceneObject);
        foreach (var (i, phrase) in phrases.Index())
        {
            var made = EngineObject.Copy(template);
            made.transform.AttachTo(parent);
            made.FindChild<Text>("Label")!.text = Local(phrase);
            made.SetActive(true);
            made.Get<UIToggle>()!.isOn = i == 0;
        }
    }

    void OnClickSendBtn()
    {
        if (blessInfo is { } item)
            Role?.sendBlessingRecordData.Ask(item, MessageHandler.OnLogicSendBless);
        // Closes whether or not Ask has sent anything.
        HideSelf();
    }
}
