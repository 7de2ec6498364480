namespace Vela.Client;

/// <summary>Where the notice of the guild is written, or its declaration. Opened with true for the notice.</summary>
public sealed class UnionModiNoticePanel : SubPanelLogic
{
    bool bNotice;

    UIInputField Input => Child<UIInputField>("UIInput_AmendNotice");
    Text Hint => Input.sceneObject.FindChild<Text>("Placeholder")!;
    static GuildInfo? Info => Role?.guildInfo;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Btn_Save"), Save);
        BindButton(Child<Button>("Btn_Close"), Hide);
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        bNotice = args is [true];
        foreach (var label in (string[])["Tex_AmendNotice", "Tex_AmendNotice1"])
            Write(label, Local(bNotice ? "98" : "99"));
        Input.text = (bNotice ? Info?.Announcement : Info?.declaration) ?? "";
        Hint.text = Local(bNotice ? "102" : "103");
    }

    /// <summary>An empty text is fine: then the hint stands in its place.</summary>
    void Save()
    {
        if (Input.text.Length == 0 && Hint.text.Length == 0)
        {
            SystemText.ShowNoneSystemText("90", 2);
            return;
        }
        if (bNotice)
            MessageHandler.OnLogicModifyGuildNotice(Input.text);
        else
            MessageHandler.OnLogicQueryModifyGuildDeclaration(Input.text);
        Hide();
    }
}
