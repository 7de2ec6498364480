/*
 * Keeps the role's mail and applies the server's answers to it. OnGetMailList replaces all mails
 * with their heads, OnReadMail later fills in the body of one, and the other handlers mark mails
 * as received or remove them. Mails live in mMailsData by index, and ListMails copies them in
 * order to mMailsListData, so it has to run after mails are added or removed. Handlers change the
 * data first and call the delegates afterwards, because listeners read it straight away.
 */
namespace Vela.Client;

public partial class CRoleObject // its mail, as the server last told it
{
    const int MailDeleted = 101000, MailsDeleted = 101001, NoMailDeleted = 101002, MailHoldsThings = 101003;

    public DictionaryEx<string, MailData> mMailsData { get; } = new();
    /// <summary>The same ones in their order.</summary>
    public List<MailData> mMailsListData { get; private set; } = [];

    /// <summary>The list is new.</summary>
    public UserDelegate updateMail { get; } = new();
    /// <summary>Gets the mail.</summary>
    public UserDelegate readMailCallBack { get; } = new();
    /// <inheritdoc cref="readMailCallBack"/>
    public UserDelegate acceptMailAttachCallBack { get; } = new();
    /// <summary>
    /// Called without a mail, so listeners have to refresh whatever they show.
    /// </summary>
    public UserDelegate acceptAllMailAttachCallBack { get; } = new();
    /// <summary>One of them has gone.</summary>
    public UserDelegate delectMailCallBack { get; } = new();

    /// <summary>
    /// Makes a new list each time, so a loop over the earlier one isn't disturbed by a removal.
    /// </summary>
    void ListMails() => mMailsListData = [.. mMailsData.mList.Select(index => mMailsData[index])];

    internal void OnGetMailList(int startIndex, ValueList args, int type)
    {
        const int firstMail = 3, perMail = 7;
        mMailsData.Clear();
        var (count, size) = (args.GetInt32(startIndex, 0), args.GetInt32(startIndex + 1, 0));
        // The answer itself says how many values a mail takes, and those past the seventh are
        // skipped: with a size of 9, mails begin at 3, 12 and 21. A size below 7 reads none, and a
        // mail that is cut off at the end is dropped.
        for (var at = firstMail; size >= perMail && count-- > 0 && at + perMail <= args.GetCount(); at += size)
        {
            // These are new objects holding just the head; text, lifetime, capital and items stay
            // unset until OnReadMail. Anyone who kept a mail from before must look it up again by
            // index.
            var mail = new MailData
            {
                index = args.GetString(at, "") is { Length: > 0 } index ? index : "ErrorFlag", sender = args.GetString(at + 1, ""), sendTime = args.GetInt64(at + 2, 0),
                title = args.GetString(at + 3, ""), isRead = args.GetInt32(at + 4, 0), hasAttachment = args.GetInt32(at + 5, 0), isReceived = args.GetInt32(at + 6, 0),
            };
            mMailsData[mail.index] = mail;
        }
        ListMails();
        updateMail.ExecuteCalls([]);
    }

    internal void OnDeleteMail(int startIndex, ValueList args, int type)
    {
        // The mail's index comes first and the result second. Other results change nothing and
        // show no message.
        switch ((DelectMailErrorCode)args.GetInt32(startIndex + 1, 0))
        {
            case DelectMailErrorCode.DelectSucceed:
                SystemText.ShowNoneSystemText(MailDeleted, null);
                RemoveMail(args.GetString(startIndex, ""));
                break;
            case DelectMailErrorCode.HasAttachments:
                SystemText.ShowNoneSystemText(MailHoldsThings, null);
                break;
        }
    }

    public void RemoveMail(string mainIndex)
    {
        // An unknown index ends here, so listeners aren't called for nothing.
        if (!mMailsData.Remove(mainIndex))
            return;
        ListMails();
        delectMailCallBack.ExecuteCalls([]);
    }

    internal void OnDeleteAllMails(int startIndex, ValueList args, int type)
    {
        var count = args.GetInt32(startIndex, 0);
        SystemText.ShowNoneSystemText(count == 0 ? NoMailDeleted : MailsDeleted, null);
        if (count == 0)
            return;
        // The indexes follow the count. RemoveMail lists the mails anew and calls
        // delectMailCallBack for each one it finds; updateMail follows once at the end.
        for (var at = startIndex + 1; count-- > 0 && at < args.GetCount(); at++)
            RemoveMail(args.GetString(at, ""));
        updateMail.ExecuteCalls([]);
    }

    internal void OnGetAttachments(int startIndex, ValueList args)
    {
        // Index first, then the result. A mail that is no longer held is ignored, even if the
        // server reports success.
        if (args.GetInt32(startIndex + 1, 0) != (int)GetAttachmentErrorCode.GetSucceed || !mMailsData.TryGetValue(args.GetString(startIndex, ""), out var mail))
            return;
        mail.isReceived = 1;
        // Passes the stored mail itself, already marked, so the listener needn't look it up.
        acceptMailAttachCallBack.ExecuteCalls([mail]);
        if (mail.index != _morningGift)
            ShowMailThings(UtilsItem.ConvertToList(mail.capital, mail.items, 1, limitJob: true));
    }

    internal void OnGetAllAttachments(int startIndex, ValueList args)
    {
        const int perMail = 3;
        var (count, things) = (args.GetInt32(startIndex, 0), new List<PackDataViewBaseItem>());
        // Three values for each mail: index, capital, items. With startIndex 1 the mails begin at
        // 2 and 5. An unknown mail is passed over and adds nothing to the reward.
        for (var at = startIndex + 1; count-- > 0 && at + perMail <= args.GetCount(); at += perMail)
            if (mMailsData.TryGetValue(args.GetString(at, ""), out var mail))
            {
                (mail.isReceived, mail.capital) = (1, args.GetString(at + 1, ""));
                // Here a flag of 0 or less filters by job, whereas in OnReadMail any flag but 0
                // does: "a:1,b:2;0" is filtered here and kept whole there.
                mail.items = ThingsOfMail(args.GetString(at + 2, ""), static flag => flag <= 0);
                // Gathered over all mails, so that one window shows everything together.
                UtilsItem.CombineList(things, UtilsItem.ConvertToList(mail.capital, mail.items, 1, limitJob: true));
            }
        ShowMailThings(things);
        // Marks all mails as read, including those that the answer doesn't name.
        foreach (var mail in mMailsListData)
            mail.isRead = 1;
        acceptAllMailAttachCallBack.ExecuteCalls([]);
    }

    static void ShowMailThings(List<PackDataViewBaseItem> things)
    {
        if (things.Count > 0)
            RewardPanel.ShowAward(bTask: false, "", things);
    }

    internal void OnReadMail(int startIndex, ValueList args)
    {
        // Result first, then the index, the other way round from OnGetAttachments. The body is
        // written into the stored mail, so the list and the dictionary both see it.
        if (args.GetInt32(startIndex, 0) != (int)ReadMailErrorCode.ReadSucceed || !mMailsData.TryGetValue(args.GetString(startIndex + 1, ""), out var mail))
            return;
        (mail.sender, mail.existTime, mail.sendTime) = (args.GetString(startIndex + 2, ""), args.GetInt64(startIndex + 3, 0), args.GetInt64(startIndex + 4, 0));
        (mail.type, mail.title, mail.text) = (args.GetInt32(startIndex + 5, 0), args.GetString(startIndex + 6, ""), args.GetString(startIndex + 7, ""));
        (mail.capital, mail.items) = (args.GetString(startIndex + 8, ""), ThingsOfMail(args.GetString(startIndex + 9, ""), static flag => flag != 0));
        (mail.isRead, mail.isReceived) = (args.GetInt32(startIndex + 10, 0), args.GetInt32(startIndex + 11, 0));
        readMailCallBack.ExecuteCalls([mail]);
    }

    /// <summary>A list of things, and behind a semicolon a flag that says whether those that the role can't use are left out. Its values mean something else in each answer.</summary>
    static string ThingsOfMail(string text, Predicate<int> leavesOut) => text.Split(';') is [var list, var flag, ..] && leavesOut(UtilTools.IntParse(flag))
        ? string.Join(',', list.Split(',', StringSplitOptions.RemoveEmptyEntries).Where(static entry => UtilsItem.SuitsJob(InfoOf(entry.Split(':')))))
        : text.Split(';')[0];

    /// <summary>
    /// An entry is split at its colons; without a second part, 0 is passed for it.
    /// </summary>
    static ItemInfo? InfoOf(string[] entry) => UtilsItem.GetNamed(entry[0], entry.Length > 1 ? UtilTools.IntParse(entry[1]) : 0);
}
