/*
 * Lets the player chat while dead and call the guild. Opening the chat slides the death part aside
 * and shows a close button; closing undoes both. The chat belongs to this panel by its panelName,
 * so OnLeave closes it too.
 */
namespace Vela.Client;

public partial class DeadPromptPanel // talking meanwhile, and calling for help
{
    const float SlideSeconds = .5f, Aside = 250;
    const string JoinAGuild = "641", HelpColor = TextColors.CallForHelp;

    SceneObject _chatRoot = null!, _closeChat = null!;
    UIRect _deadPart = null!;

    /// <summary>
    /// Needs _parts to be filled already, since each part has a chat button of its own to bind.
    /// </summary>
    void InitChat()
    {
        (_chatRoot, _closeChat, _deadPart) = (Child("ChatRoot"), Child("CloseBtn"), Child("DeadPart").rect!);
        foreach (var part in _parts)
            BindButton(part.Get<Button>("ChatBtn"), OnClickChatBtn);
        BindButton(_closeChat.Get<Button>(), () => CloseChat(slides: true));
        _closeChat.SetActive(false);
    }

    bool IsChatting => SubUIManager.GetSubUI<SubChatPanel>(panelName) is { IsOpened: true };

    void OnClickChatBtn()
    {
        if (IsChatting)
        {
            CloseChat(slides: true);
            return;
        }
        SubUIManager.OpenSubUI<SubChatPanel>(panelName, _chatRoot.transform);
        _closeChat.SetActive(true);
        _deadPart.AnchorXTo(Aside, SlideSeconds);
    }

    /// <summary>
    /// On leaving nothing slides: the part is back at 0 at once, ready for the next opening.
    /// </summary>
    void CloseChat(bool slides)
    {
        SubUIManager.CloseSubUI<SubChatPanel>(panelName);
        _closeChat.SetActive(false);
        _deadPart.AnchorXTo(0, slides ? SlideSeconds : 0);
    }

    /// <summary>The guild hears who did it and where, with a link that leads there.</summary>
    void CallGuild()
    {
        if (Role is not { } role)
            return;
        if (role.mstrGuildName.Length == 0)
        {
            SystemText.ShowNoneSystemText(JoinAGuild, 2);
            return;
        }
        var scene = GameSceneManager.sceneID;
        // The placeholder is added after Local has done its formatting, so it is still in the text
        // that AddUrl gets.
        var text = Local("318", ChatModule.Plain(role.Name), ChatModule.Plain(killerName), GetString(scene, StringType.SceneName)) + "{0}";
        // Only a call that went out blocks the button; after a failed one the player can try
        // again.
        btnPublicHelp.interactable = !ChatModule.AddUrl(UrlAddWay.SendToServer, ChatUrl.UrlType.FindRoad, text,
            ChatModule.GenerateUrl([(int)ChatUrl.UrlType.FindRoad, scene, role.Position.X, role.Position.Z]), Local("319"), HelpColor, ChatType.Guild);
    }
}
