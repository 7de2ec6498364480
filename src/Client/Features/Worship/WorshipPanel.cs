/*
 * Shows a statue's model, title and poem on the left, and on the right the lines written there
 * with a field for the player's own. OnOpen binds the controls and hides both views, and OnRefresh
 * shows them once the statue is found. WorshipAction sends the text and keeps it in newChat until
 * OnWorshipAction receives the server's answer, adds it to the list and starts the rest. Target
 * ties these steps together: it is null while no statue is shown, and then nothing is sent and no
 * answer is taken.
 */
namespace Vela.Client;

/// <summary>One of the best, as the statue shows them, and what others have written there. Opened by the server's answer.</summary>
public sealed class WorshipPanel : PanelLogic
{
    const string CoolDownTimeKey = "WorshipPanelCoolDown";
    const int MostLetters = 30;

    UICommonBind leftViewBind = null!, rightViewBind = null!;
    UIInputField inputFlied = null!;
    Button _write = null!;

    CGameObject? target;
    List<WorshipChat>? chatList;
    /// <summary>What the player has just sent; none once it stands among the others.</summary>
    WorshipChat? newChat;
    /// <summary>
    /// Seconds of rest as the server last gave them; the countdown does not write its progress back
    /// here.
    /// </summary>
    int coolDown;
    bool canWorship = true, showQuickChatView;
    WorshipQuickChatView? quickChatView;
    /// <summary>
    /// Begun when words are sent and ended when the answer for the shown statue arrives.
    /// </summary>
    OneRequest _request;

    static void Hint(string key) => SystemText.ShowNoneSystemText(key, 2);

    public override void OnInit()
    {
        base.OnInit();
        (leftViewBind, rightViewBind) = (Child<UICommonBind>("LeftView"), Child<UICommonBind>("RightView"));
        inputFlied = rightViewBind.Get<UIInputField>("UIInputField")!;
        _write = rightViewBind.Get<Button>("WorshipBtn")!;
        BindButton(Child<Button>("CloseBtn"), HideSelf);
    }

    /// <param name="showParams">The statue's ident, the seconds until the player may write again, and what others wrote, if anybody did.</param>
    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        BindButton(rightViewBind.Get<Button>("WorshipBtn"), WorshipAction);
        BindButton(rightViewBind.Get<Button>("QuickChatBtn"), OnQuickChat);
        BindButton(rightViewBind.Get<Button>("HelpBtn"), static () => UIManager.CreatePanel<CommonExplanation>(true, ["Worship"]));
        inputFlied.onValueChanged.Add(OnInputValueChanged);
        // Adding the listener does not report text that is already in the field, so the count is
        // written once by hand.
        OnInputValueChanged(inputFlied.text);
        ShowViews(false); // the statue may have gone before the answer came
        OnRefresh(showParams);
    }

    void ShowViews(bool shown)
    {
        leftViewBind.sceneObject.SetActive(shown);
        rightViewBind.sceneObject.SetActive(shown);
    }

    public override void OnRefresh(Args? showParams)
    {
        // Needs exactly three arguments, but the third may be null, which leaves chatList null. If
        // the statue is not found, nothing changes, so a newly opened panel keeps both views
        // hidden.
        if (showParams is not [string ident, int seconds, var words] || ObjectManager.FindObject(ident) is not { } statue)
            return;
        (target, coolDown, chatList) = (statue, seconds, words as List<WorshipChat>);
        ShowViews(true);
        RefreshLeftView();
        RefreshRightView();
    }

    protected override void OnLeave()
    {
        leftViewBind.Get<UISceneBox>("ModelShow")!.ClearModels(Instance.Get<AssemblerControl>()!.UnloadModel, destroyRoot: true);
        quickChatView.Alive()?.Close();
        // Lets the first press of the quick chat button after reopening show the view again.
        showQuickChatView = false;
        // Pairs with the Add in OnOpen; without it each reopening would add one more listener.
        inputFlied.onValueChanged.Remove(OnInputValueChanged);
        (target, newChat) = (null, null); // an answer that comes now is for nobody: the next opening brings all lines
    }

    // Whom it shows

    void RefreshLeftView()
    {
        // Rank, guild and looks are read from a CNpcObject; for another kind of object the left
        // view is left as it was.
        if (target is not CNpcObject statue)
            return;
        var rank = statue.worshipRank;
        Write("BT", GetString(rank, StringType.AdmireTitle));
        leftViewBind.Write("NameText", statue.Name);
        leftViewBind.Write("GuildNameText", statue.mstrGuildName);
        leftViewBind.Write("PoemText", GetString(rank, StringType.AdmirePoem));
        // The rank follows a fixed 0, so rank 1 loads common_wangzhemobai_01.
        BindIcon(leftViewBind.Get<UIImage>("RankImg"), $"common_wangzhemobai_0{rank}");
        if (statue.GetAssemblerInfo() is { } look)
            Instance.Get<AssemblerControl>()!.LoadThirdRoleModel(AssemblerControl.LoadModelEnum.Default, AssemblerControl.LEVELSTAGE, 1,
                leftViewBind.Get<UISceneBox>("ModelShow")!, look, null, isChangeRot: true);
    }

    // What others wrote, and the player's own words

    void RefreshRightView()
    {
        ShowWords();
        if (coolDown > 0)
            TimerManager.CountDown(CoolDownTimeKey, coolDown, OnCoolDown);
        // Called directly as well, because with 0 seconds no timer starts and the button must
        // still become ready.
        OnCoolDown(coolDown);
    }

    /// <summary>The last ones come first into sight.</summary>
    void ShowWords() => rightViewBind.Get<LoopList>("UIScroll")!.Show(chatList ?? [], static (WorshipChatItem row, WorshipChat words) => row.Open([words]), of: chatList?.LastOrDefault(), from: chatList?.Count - 1 ?? 0);

    /// <summary>The rest goes on when the panel is closed.</summary>
    void OnCoolDown(int left)
    {
        // The timer can outlive the panel, whose controls must not be touched then.
        if (!this.IsAlive())
            return;
        // With 1 second left writing is still barred; at 0 it is allowed.
        canWorship = left < 1;
        _write.ShowReady(canWorship);
        rightViewBind.Write("CoolDownText", canWorship ? Local("682") : Local("689", left));
    }

    /// <summary>
    /// The checks run from the player's rest to the text to the request. Begin stands last in its
    /// condition, so no request is begun when the statue or the role is missing.
    /// </summary>
    void WorshipAction()
    {
        if (!canWorship)
            Hint("673");
        else if (inputFlied.text.Trim().Length == 0)
            Hint("684");
        else if (target is not null && Role is { } role && _request.Begin())
        {
            var text = inputFlied.text.Trim();
            // Filters in place, so newChat and the message carry the same filtered text.
            FilterManager.FilterWords(ref text);
            newChat = new() { name = role.Name, vip = role.VipLevel, content = text };
            MessageHandler.OnWorship(target.mstrIdent, text);
            inputFlied.text = "";
        }
    }

    /// <summary>The server has taken the player's words, and lets the player rest.</summary>
    public void OnWorshipAction(int seconds, string ident)
    {
        // Target is null after closing, and another ident means that the player has moved on to
        // another statue; both answers are dropped.
        if (target is null || target.mstrIdent != ident)
            return;
        _request.End();
        // After closing and reopening at the same statue newChat is null, so a late answer adds no
        // line but still sets the rest.
        if (newChat is not null)
            (chatList ??= []).Add(newChat);
        (newChat, coolDown) = (null, seconds);
        RefreshRightView();
    }

    /// <summary>
    /// The length is ChatModule's measure, which need not equal the string's Length.
    /// </summary>
    void OnInputValueChanged(string text) => rightViewBind.Write("Text_num", $"{ChatModule.GetContentLength(text)}/{MostLetters}");

    void OnQuickChat()
    {
        showQuickChatView = !showQuickChatView;
        // The view is made at the first press and used again as long as it is alive.
        quickChatView = quickChatView.Alive() ?? UIManager.ViewOn<WorshipQuickChatView>(Child("QuickChatView"));
        if (showQuickChatView)
            quickChatView.Open([inputFlied]);
        else
            quickChatView.Close();
    }

    /// <summary>What somebody wrote.</summary>
    public sealed class WorshipChatItem : SubPanelLogic
    {
        public override void OnOpen(Args? args)
        {
            if (args is not [WorshipChat words])
                return;
            Write("NameText", words.name);
            Write("ContentText", words.content);
            var vip = Child<UIImage>("VipImg");
            // Set for both cases, so a row opened again for somebody without VIP does not keep an
            // earlier icon.
            vip.sceneObject.SetActive(words.vip > 0);
            if (words.vip > 0)
                BindIcon(vip, $"Icon_VIP_{words.vip}");
        }
    }

    /// <summary>Four phrases for those who are short of words.</summary>
    public sealed class WorshipQuickChatView : SubPanelLogic
    {
        const int Phrases = 4;

        UIInputField? input;

        static string Phrase(int number) => GetString(number, StringType.AdmireChat);

        public override void OnOpen(Args? args)
        {
            if (args is not [UIInputField field])
                return;
            input = field;
            for (var i = 1; i <= Phrases; i++)
            {
                // A for loop has one variable for all its rounds. Without this copy every button
                // would see its final value, 5, instead of its own number from 1 to 4.
                var number = i;
                Write($"ChatText{i}", Phrase(i));
                BindButton(Child<Button>($"Chat{i}"), () => OnSelect(number));
            }
        }

        void OnSelect(int number)
        {
            // Replaces whatever the player had typed, and skips a field that is gone.
            if (input.Alive() is { } field)
                field.text = Phrase(number);
            Close();
        }

        public override void OnClose()
        {
            base.OnClose();
            input = null;
        }
    }
}
