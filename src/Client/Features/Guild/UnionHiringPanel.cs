namespace Vela.Client;

/// <summary>Calls for members in the channel of the world: in ready words or, with a grown main house, in own ones.</summary>
public sealed class UnionHiringPanel : SubPanelLogic
{
    const string TIMEKEY = "UnionHiringPanelTimeDown";
    /// <summary>The rest after a call, among those of skills.</summary>
    const int Rest = 206;

    string[] arrContent = [];
    bool bCustom;

    UIInputField Input => Child<UIInputField>("UIInputHiringText");

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Btn_ChangeOne"), RandomStr);
        BindButton(Child<Button>("Btn_Close"), Hide);
        BindButton(Child<Button>("Btn_Send"), OnClickSendBtn);
        BindButton(Child<Button>("Btn_Custom"), OnClickCustomBtn);
        arrContent = GameConfigManager.GetStrVal("GuildHiringStrs").Split(',');
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        Follow(RefreshTimeDown, Role?.skillCDData);
        Input.interactable = bCustom;
        RandomStr();
        RefreshTimeDown();
    }

    protected override void OnLeave() => TimerManager.Destroy(TIMEKEY);

    void RandomStr()
    {
        var key = arrContent[Chance.Range(0, arrContent.Length)];
        Input.text = key.Length == 0 ? "" : Local(key);
    }

    void OnClickCustomBtn()
    {
        var level = GameConfigManager.GetIntVal("GuildHiringCustomLevel");
        if (Role?.GetBuildLevel(GuildBuildingType.BUILD_BUILDING_TYPE_MAIN_HOUSE) >= level)
            Input.interactable = bCustom = !bCustom;
        else
            SystemText.ShowNoneSystemText(Local("GuildHiringCustomLevel", level), 2);
    }

    void RefreshTimeDown()
    {
        var left = Role?.skillCDData.GetSkillCd(Rest) ?? 0;
        Child<Button>("Btn_Send").interactable = left <= 0;
        var label = Child<Text>("Tex_Send");
        if (left <= 0)
            label.text = Local("97");
        TimerManager.CountDown(TIMEKEY, left, seconds =>
        {
            if (seconds > 0)
                label.text = UtilTools.ConvertSecsToMinute(seconds);
            else
                RefreshTimeDown();
        });
    }

    /// <summary>The rest begins only when the call went out: the channel may have kept it back.</summary>
    void OnClickSendBtn()
    {
        if (Input.text.Length == 0)
        {
            SystemText.ShowNoneSystemText("139", 2);
            return;
        }
        var text = string.Concat(Input.text.Where(static sign => !"<>[]{}\n".Contains(sign))); // these would begin a link, or part a bad word
        FilterManager.FilterWords(ref text);
        if (!ChatModule.AddUrl(UrlAddWay.SendToServer, ChatUrl.UrlType.JoinGuild, text + "{0}",
            ChatModule.GenerateUrl([(int)ChatUrl.UrlType.JoinGuild, Role?.mstrGuildName]), Local("287"), MessageHandler.JoinColor, ChatType.World))
            return;
        MessageHandler.OnLogicRecruitSend();
        Hide();
    }
}
