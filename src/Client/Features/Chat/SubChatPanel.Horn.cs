/*
 * Opens a writing box for horn calls, checks that the player may send one, and sends it to the
 * Speaker channel. The horn button tests level and then VIP level before the box opens. Sending by
 * button, by Enter or from the face panel runs through OnClickSpeakerSendBtn, which needs a role
 * that holds a horn, and then through SendSpeak, which makes the remaining checks. InitHorn must
 * run first, as it fetches the field that the others read.
 */
namespace Vela.Client;

public partial class SubChatPanel // calls over the horn: all players hear them, and each costs one horn
{
    InputField _hornInput = null!;

    static string HornItem => GameConfigManager.GetStrVal("ChatSpeakerItem");

    void InitHorn()
    {
        _hornInput = Child<InputField>("Input");
        _ = new ChatField(_hornInput, Child<Text>("TxtWordNum"), ChatModule.MAXSPEAKERINPUTLIMIT);
        SendOnEnter(_hornInput, OnClickSpeakerSendBtn);
        BindButton(Child<Button>("BtnHorn"), OnClickSpeakerBtn);
        BindButton(Child<Button>("BtnSpeakerSend"), OnClickSpeakerSendBtn);
        BindButton(Child<Button>("BtnDelete"), () => _hornInput.text = "");
        BindButton(Child<Button>("BtnSpeakerClose"), () => Show("SpeakerPanel", false));
        BindButton(Child<Button>("BtnSpeakerExpression"), () => OpenFaces(_hornInput, OnClickSpeakerSendBtn));
    }

    /// <summary>A link from the horn itself: to the field that one calls with.</summary>
    [Link("ChatHorn")]
    static void OpenHorn(int param) => UIManager.CreatePanel<ChatPanel>(true, [ChatType.Speaker]);

    void OnClickSpeakerBtn()
    {
        if (Role is not { } role)
            return;
        if (role.mLevel < GameConfigManager.GetIntVal("ChatSpeakerLevelLimit"))
            Hint("308");
        else if (role.VipLevel < GameConfigManager.GetIntVal("ChatSpeakerVipLimit"))
            Hint("309");
        else
        {
            UpdataConsumeItem();
            Show("SpeakerPanel", true);
        }
    }

    void UpdataConsumeItem() => Write("speakerItemNum", UtilTools.BuildConsumeString(Role?.GetItemCountByItemId(HornItem) ?? 0, 1));

    void OnPackDataChange()
    {
        // A hidden box needs no update, because opening it writes the count anew.
        if (Child("SpeakerPanel").activeSelf)
            UpdataConsumeItem();
    }

    void OnClickSpeakerSendBtn()
    {
        if (Role is { } role && role.HaveEnoughItem(HornItem, 1, jumpTo: true))
            SendSpeak(role);
    }

    void SendSpeak(CRoleObject role)
    {
        var text = _hornInput.text;
        if (!role.CheckVipLevel(VipRightType.vip_big_bugle, linkTo: false, bShowTip: true) || !ChatModule.HasLine())
            return;
        // The limit applies to the seen length of the raw text. Compose comes after it, and a call
        // that it leaves empty isn't sent. On either refusal the text stays in the field.
        if (ChatModule.GetSeenLength(text) > ChatModule.MAXSPEAKERINPUTLIMIT)
            Hint("311");
        else if (ChatModule.Compose(text, '\u00A0') is not { Length: > 0 } call)
            Hint("433");
        else
        {
            ChatModule.SendToChannel(ChatType.Speaker, call);
            Show("SpeakerPanel", false);
            _hornInput.text = "";
        }
    }
}
