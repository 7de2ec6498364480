/*
 * Shows the mail tab and keeps it in step with the role's mail. Choosing a mail only sends a
 * request: Read notes it in _chosenMail, and when the answer reaches the role, readMailCallBack
 * leads to OnUpdateSingleMail, which makes it curMailData and fills the right side. A changed list
 * goes through DrawMails to UpdateMailData, which draws the rows and asks for the chosen mail
 * again. Rows and mails are tied through mailComBind, so that a single row can be redrawn without
 * the whole list. OnInitMailPart has to run first, since it finds the controls that the rest uses.
 */
namespace Vela.Client;

public partial class FriendPanel // mail: all letters on the left, the chosen one beside them
{
    readonly RewardCells mailItemList = new();
    SceneObject mailRightRoot = null!, noMailLeft = null!, noMailRight = null!;
    Text lblMailTitle = null!, lblMailContent = null!, lblMailTime = null!, lblMailAccept = null!;
    UIScroll mailAttachScroll = null!;
    Button btnGetMail = null!, btnDelectMail = null!, btnGetAllMail = null!, btnDelectAllMail = null!;
    /// <summary>The one that shows.</summary>
    MailData? curMailData;
    /// <summary>The chosen one: it shows once the server has answered.</summary>
    string _chosenMail = "";

    /// <summary>
    /// Empty without a role, so callers needn't check for one.
    /// </summary>
    static List<MailData> MailList => Role?.mMailsListData ?? [];

    partial void OnInitMailPart()
    {
        var part = emailPart;
        mailRightRoot = part.Get<SceneObject>("Img_MailRight")!;
        (noMailLeft, noMailRight, mailAttachScroll) = (part.Get<SceneObject>("NoMailLeft")!, part.Get<SceneObject>("NoMailRight")!, part.Get<UIScroll>("UILoopHorizontalScroll")!);
        (lblMailTitle, lblMailContent) = (part.Get<Text>("Tex_MailTitle")!, part.Get<Text>("Tex_MailMatter")!);
        (lblMailTime, lblMailAccept) = (part.Get<Text>("Tex_DeleteTime")!, part.Get<Text>("Tex_DeleteAllReadedMail")!);
        (btnGetMail, btnDelectMail) = (part.Get<Button>("Btn_GetMail")!, part.Get<Button>("Btn_DelectMail")!);
        (btnGetAllMail, btnDelectAllMail) = (part.Get<Button>("Btn_GetAllAccessory")!, part.Get<Button>("Btn_DeleteAllReadedMail")!);
        BindButton(btnGetMail, () => WithMail(static mail => MessageHandler.OnLogicPickMail(mail.index)));
        // The mail is fixed when the button is pressed, so the answer to the question concerns
        // that mail even if another one shows by then.
        BindButton(btnDelectMail, () => WithMail(static mail => AskToDelete(mail.HoldsThings, "MailDelectTip", () => MessageHandler.OnLogicDelectMail(mail.index))));
        BindButton(btnGetAllMail, MessageHandler.OnLogicPickAllMail);
        // One mail that still holds something is enough for the question to be asked.
        BindButton(btnDelectAllMail, static () => AskToDelete(MailList.Exists(static mail => mail.HoldsThings), "MailDelectTip2", MessageHandler.OnLogicDelectAllMail));
    }

    /// <summary>
    /// Looks up the shown mail at the time of the click, and does nothing while none shows.
    /// </summary>
    void WithMail(Action<MailData> action)
    {
        if (curMailData is { } mail)
            action(mail);
    }

    /// <summary>Asks first while something would be lost.</summary>
    static void AskToDelete(bool holdsThings, string question, Action delete)
    {
        if (holdsThings)
            SystemPrompt.ShowMsgBox("", Local(question), PromptType.Style.CANCEL_OK, _ => delete());
        else
            delete();
    }

    partial void OnOpenMailPart()
    {
        if (Role is not { } role)
            return;
        Listeners.Add(role.updateMail, OnMailsChange);
        Listeners.Add(role.readMailCallBack, OnUpdateSingleMail);
        Listeners.Add(role.acceptMailAttachCallBack, OnUpdateMailAttach);
        Listeners.Add(role.delectMailCallBack, OnMailsChange);
        Listeners.Add(role.acceptAllMailAttachCallBack, OnUpdateAllMailAttach);
    }

    partial void OnCloseMailPart() => ClearMainItems();

    partial void SelectMailPart() => UpdateMailData([]);

    /// <summary>
    /// Serves new lists and removals alike. Deleting all mails comes here once for each removed
    /// mail and once more at the end, so the drawing is left to DrawSoon.
    /// </summary>
    void OnMailsChange(Args? args) => DrawSoon(DrawMails);

    void DrawMails()
    {
        // The tab may have changed since the draw was asked for. Nothing is lost by skipping it,
        // as SelectMailPart draws everything anew.
        if (curRootTab == FriendDefine.FriendTab.Mail)
            UpdateMailData([]);
    }

    /// <summary>Shows all mails, and reads the chosen one or else the first.</summary>
    public void UpdateMailData(Args? args)
    {
        var mails = MailList;
        // Found again by index, because a new list brings new objects. It becomes null if the mail
        // has gone, and the buttons for a single mail then do nothing until the next one is read.
        curMailData = mails.Find(mail => mail.index == curMailData?.index);
        ReadChosen();
        mailRightRoot.SetActive(mails.Count > 0);
        noMailLeft.SetActive(mails.Count == 0);
        noMailRight.SetActive(mails.Count == 0);
        btnGetAllMail.sceneObject.SetActive(mails.Count > 0);
        btnDelectAllMail.sceneObject.SetActive(mails.Count > 0);
        InitLoopScroll();
    }

    void ReadChosen()
    {
        // If the chosen mail was deleted, the first one takes its place; with no mails, nothing is
        // asked for.
        if ((MailList.Find(mail => mail.index == _chosenMail) ?? MailList.FirstOrDefault()) is { } mail)
            Read(mail);
    }

    void Read(MailData mail)
    {
        // Noted before the answer comes, so a redraw in between asks for this mail and not for the
        // one still showing.
        _chosenMail = mail.index;
        MessageHandler.OnLogicReadMailData(mail.index);
    }

    /// <summary>A list that is in sight stays where the player has scrolled it.</summary>
    public void InitLoopScroll() => emailPart.Get<LoopList>("MailItemSR")!.Show<MailRow, MailData>(MailList, FreshMailCallBack);

    /// <summary>A mail knows its row as long as it has one.</summary>
    public sealed class MailRow : SubPanelLogic
    {
        MailData? _mail;

        /// <summary>
        /// Lets go of the row's former mail and ties the new one to it; null only lets go.
        /// </summary>
        internal UICommonBind Take(MailData? mail)
        {
            // The former mail may have moved on: if row 1 had mail A, row 2 has since taken A and
            // row 1 now takes B, then A must keep its tie to row 2.
            if (_mail?.mailComBind == Names)
                _mail.mailComBind = null;
            _mail = mail;
            if (mail is not null)
                mail.mailComBind = Names;
            return Names;
        }

        /// <summary>
        /// Unties the mail, so that DrawMailRow doesn't write to a row that has left.
        /// </summary>
        protected override void OnLeave() => Take(null);
    }

    public void FreshMailCallBack(MailRow cell, MailData mail)
    {
        // Has to come before DrawMailRow, which finds the row through the mail.
        var row = cell.Take(mail);
        row.Write("Tex_EmaiTitle", GetString(mail.title, StringType.MailName));
        row.Write("Tex_EmaiSendTIme", UtilTools.ConvertSecsToDay(mail.sendTime));
        DrawMailRow(mail);
        BindButton(row.Get<Button>("Button"), () =>
        {
            // Looks open at once, while the highlight waits for the server's answer.
            ShowAsOpen(row, isOpen: true);
            Read(mail);
        });
    }

    /// <summary>Whether it is chosen, was read and holds something, if it is in sight.</summary>
    void DrawMailRow(MailData? mail)
    {
        // A mail without a row needs no drawing; FreshMailCallBack draws it when it gets one.
        if (mail?.mailComBind.Alive() is not { } row)
            return;
        var isChosen = mail.index == curMailData?.index;
        row.Show("StateIcon", mail.HoldsThings);
        row.Show("SelectBG", isChosen);
        ShowAsOpen(row, isChosen || mail.isRead != 0);
    }

    static void ShowAsOpen(UICommonBind row, bool isOpen)
    {
        row.Show("HasOpen", isOpen);
        row.Show("NoOpen", !isOpen);
    }

    /// <summary>A mail was read: it is the chosen one now.</summary>
    public void OnUpdateSingleMail(Args? args)
    {
        if (args is not [MailData mail])
            return;
        // The things of the mail shown before must go first, as those of this one are added below.
        ClearMainItems();
        var before = curMailData;
        // Set before the former row is drawn, since DrawMailRow compares with it; otherwise that
        // row would keep its highlight.
        curMailData = mail;
        DrawMailRow(before);
        lblMailTitle.text = GetString(mail.title, StringType.MailName);
        // The moment when the mail runs out: sent at 1000 with 500 to last gives 1500.
        lblMailTime.text = UtilTools.ConvertSecsToSecend(mail.sendTime + mail.existTime);
        // The first part names the text and the others are put into it: "a,5,x" takes text a with
        // 5 and x.
        var text = mail.text.Split(',');
        lblMailContent.text = GetString(text[0], StringType.MailDec, [.. text[1..]]);
        if (before?.index != mail.index)
            emailPart.Get<UIScroll>("MailSheet")!.content!.anchoredPosition = default; // a long one begins at its beginning
        // Stays in sight after the things were taken; OnUpdateMailAttach then just disables the
        // button.
        mailAttachScroll.sceneObject.SetActive(mail.hasAttachment == 1);
        btnGetMail.sceneObject.SetActive(mail.hasAttachment == 1);
        foreach (var thing in UtilsItem.ConvertToList(mail.capital, mail.items, 1, limitJob: false))
            mailItemList.Add(thing, mailAttachScroll.content!);
        // Sets the label and button and draws the new row, which needs curMailData to be this mail
        // already.
        OnUpdateMailAttach([mail]);
    }

    /// <summary>What came with a mail may have been taken.</summary>
    public void OnUpdateMailAttach(Args? args)
    {
        // An answer may arrive after another mail was opened, and must not change that one's
        // button.
        if (args is not [MailData mail] || mail.index != curMailData?.index)
            return;
        lblMailAccept.text = Local(mail.isReceived == 1 ? "HasAccept" : "Accept");
        btnGetMail.interactable = mail.isReceived == 0;
        DrawMailRow(mail);
    }

    public void OnUpdateAllMailAttach(Args? args)
    {
        // Redraws the rows from their new flags, then reads the chosen mail again so that the
        // right side follows from the answer.
        InitLoopScroll();
        ReadChosen();
    }

    public void ClearMainItems() => mailItemList.Clear();
}
