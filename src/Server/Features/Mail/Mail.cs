namespace Vela.Server;

/// <summary>A letter that many roles get. Its title and text have its number.</summary>
public sealed class LetterTpl : ITemplate<int>
{
    public int ID;
    /// <summary>It comes when a role reaches this level; 0 for one that is only sent by hand.</summary>
    public int Level;
    /// <summary>It is kept for so long.</summary>
    public int Days = 30;
    public string Sender = "";
    /// <summary>What comes with it, as in rewards. Of things for one job others get none.</summary>
    public string Capitals = "", Items = "";

    public int GetKey() => ID;
}

public sealed class LetterData : TemplateDict<int, LetterTpl>;

/// <summary>A mail that lies in a role's box. Times are in seconds.</summary>
public sealed record Mail
{
    public string Id { get; init; } = "";
    public string Sender { get; init; } = "";
    public long Sent { get; init; }
    public long Lasts { get; init; } = 30 * 24 * 3600;
    /// <summary>The keys of its texts; behind the second one follow the words that it takes, after commas.</summary>
    public string Title { get; init; } = "";
    public string Text { get; init; } = "";
    public string Capitals { get; set; } = "";
    public string Items { get; set; } = "";
    /// <summary>Of its gear.</summary>
    public int Star { get; init; }
    /// <summary>What is in it stays with the role.</summary>
    public bool IsBound { get; init; }
    /// <summary>The day on which its time was first seen to be over: the clock may have been wrong.</summary>
    public int OverOn { get; set; }
    public bool IsRead { get; set; }
    public bool IsTaken { get; set; }

    public bool HasThings() => Capitals.Length + Items.Length > 0;
    public bool HoldsThings() => HasThings() && !IsTaken;
}

/// <summary>All that lie there, the newest first.</summary>
public sealed class MailBox : Kept
{
    public List<Mail> Mails { get; set; } = [];
}

public partial class Player // its mail
{
    const string MailLevel = "MailLevel";
    const int SecondsPerDay = 24 * 3600, NothingInMails = 616210, MailIsGone = 616211;

    [Schema]
    static void DeclareMail(ServerSchema schema) => schema.KeepProperty(MailLevel);

    internal List<Mail> Mails => Own<MailBox>().Mails;

    /// <summary>When the player looks at them, and not under his hands, those go whose time was over on another day already.</summary>
    void EndMails()
    {
        foreach (var mail in Mails)
            if (mail.Sent + mail.Lasts > World.Milliseconds / 1000)
                mail.OverOn = 0;
            else if (mail.OverOn == 0)
                mail.OverOn = World.Today;
        Mails.RemoveAll(mail => mail.OverOn != 0 && mail.OverOn != World.Today);
    }

    void KeepMails() => Own<MailBox>().Changed();

    /// <summary>Sends the role a mail.</summary>
    /// <param name="text">Its key, and after commas what it takes.</param>
    public void Post(string sender, string title, string text, string capitals = "", string items = "", int days = 30) =>
        Post(new Mail { Sender = sender, Title = title, Text = text, Capitals = capitals, Items = items, Lasts = (long)days * SecondsPerDay });

    internal void Post(Mail mail)
    {
        Mails.Insert(0, mail with { Id = $"{World.Milliseconds:x}-{World.NewCast():x}", Sent = World.Milliseconds / 1000 });
        KeepMails();
        if (!_hasToAsk)
            SendMail(MailMsg.MAIL_SUB_MSG_NEW_MAIL);
        _hasToAsk = true;
    }

    /// <summary>The client knows of new letters and will ask for the list, with all that have come by then.</summary>
    bool _hasToAsk;

    /// <summary>Sends the things and the money of a reward. Letters bring no experience.</summary>
    void PostReward(int reward, string letter) => PostRewards([reward], letter);

    /// <summary>All in one letter; none for nothing.</summary>
    /// <param name="growth">What becomes of the money at the role's level.</param>
    internal void PostRewards(IEnumerable<int> rewards, string letter, float growth = 1)
    {
        var all = rewards.Select(reward => World.Tables.Get<RewardData>().GetTemplate(reward)!).ToArray();
        if (all.Length > 0)
            Post("Tib", letter, $"{letter},{Name}", Sum(all.Select(static reward => reward.Capitals), growth), Sum(all.Select(static reward => reward.Items)));
    }

    void Post(LetterTpl letter) => Post(letter.Sender, letter.ID.ToString(), $"{letter.ID},{Name}", letter.Capitals, letter.Items, letter.Days);

    void SendMail(MailMsg message, params Args arguments) => SendCustom(CallbackDefine.SERVER_CUSTOMMSG_SYSTEM_MAIL, [(int)message, .. arguments]);

    /// <summary>Letters of all levels that it has reached since the last one.</summary>
    [Deed]
    void BringLetters(Growth growth)
    {
        if (!HasClient)
            return;
        foreach (var letter in World.Tables.Get<LetterData>().QueryAll(letter => letter.Level > Object.Int(MailLevel) && letter.Level <= growth.Level).OrderBy(static letter => letter.Level))
            Post(letter);
        Object.Set(MailLevel, Math.Max(Object.Int(MailLevel), growth.Level));
    }

    [Command("mail [ID]")]
    void PostByLine(int id = 0) =>
        Post(World.Tables.Get<LetterData>().Query(letter => id == 0 || letter.ID == id) ?? throw new ArgumentException($"there is no letter {id}"));

    // What is asked of it

    [Request(CustomHeader.CLIENT_CUSTOMMSG_SYSTEM_MAIL)]
    void OnMailRequest(ValueList args)
    {
        var (message, id) = ((MailMsg)args.GetInt32(0, 0), args.GetType(1) == VarType.VT_STRING ? args.GetString(1, "") : "");
        var mail = Mails.Find(mail => mail.Id == id);
        if (mail is null && id.Length > 0)
        {
            Notify(MailIsGone); // its time has run out while the client had it in its list
            SendMail(MailMsg.MAIL_SUB_MSG_NEW_MAIL);
            return;
        }
        switch (message)
        {
            case MailMsg.MAIL_SUB_MSG_UNREAD_MAIL:
                _hasToAsk = false;
                SendMail(message, Mails.Count(static mail => !mail.IsRead), 0);
                return;
            case MailMsg.MAIL_SUB_MSG_RETRIEVE:
                EndMails();
                ListMails();
                break;
            case MailMsg.MAIL_SUB_MSG_READ:
                Read(mail, id);
                break;
            case MailMsg.MAIL_SUB_MSG_DELETE:
                SendMail(message, id, (int)(mail is not null && Mails.Remove(mail) ? DelectMailErrorCode.DelectSucceed : DelectMailErrorCode.ErrorMail));
                break;
            case MailMsg.MAIL_SUB_MSG_DELETE_ALL:
                var done = Mails.Where(static mail => mail.IsRead && !mail.HoldsThings()).ToArray();
                Mails.RemoveAll(done.Contains);
                SendMail(message, [done.Length, .. done.Select(static mail => mail.Id)]);
                break;
            case MailMsg.MAIL_SUB_MSG_PICK:
                SendMail(message, id, (int)(mail is null ? GetAttachmentErrorCode.ErrorMail : TakeThings([mail]).Length > 0 ? GetAttachmentErrorCode.GetSucceed : GetAttachmentErrorCode.GetFailed));
                if (mail?.HoldsThings() == true)
                    Read(mail, id); // it holds less now
                break;
            case MailMsg.MAIL_SUB_MSG_PICK_ALL:
                if (!Mails.Exists(static mail => mail.HoldsThings()))
                    Notify(NothingInMails);
                var taken = TakeThings([.. Mails]);
                foreach (var one in Mails)
                    one.IsRead = true;
                SendMail(message, [taken.Length, .. taken.SelectMany(static mail => new[] { mail.Id, mail.Capitals, mail.Items + ";0" })]); // here 0 leaves out what others use
                break;
        }
        KeepMails();
    }

    void ListMails()
    {
        const int perMail = 7;
        SendMail(MailMsg.MAIL_SUB_MSG_RETRIEVE,
        [
            Mails.Count, perMail,
            .. Mails.SelectMany(static mail => new object[] { mail.Id, mail.Sender, mail.Sent, mail.Title, mail.IsRead ? 1 : 0, mail.HasThings() ? 1 : 0, mail.IsTaken ? 1 : 0 }),
        ]);
    }

    void Read(Mail? mail, string id)
    {
        if (mail is null)
        {
            SendMail(MailMsg.MAIL_SUB_MSG_READ, (int)ReadMailErrorCode.ErrorMail, id);
            return;
        }
        mail.IsRead = true;
        SendMail(MailMsg.MAIL_SUB_MSG_READ, (int)ReadMailErrorCode.ReadSucceed, id, mail.Sender, mail.Lasts, mail.Sent, 0, mail.Title, mail.Text, mail.Capitals,
            mail.Items + ";1", 1, mail.IsTaken ? 1 : 0); // and here 1 does
    }

    /// <summary>Money always, and of the things what finds room: the rest stays in the letter. Those are the letters that hold nothing more.</summary>
    Mail[] TakeThings(Mail[] mails)
    {
        var (taken, some) = (new List<Mail>(), new List<(string Thing, int Number)>());
        foreach (var mail in mails.Where(static mail => mail.HoldsThings()))
        {
            var (left, had) = (new List<string>(), new List<(string Thing, int Number)>());
            foreach (var (name, amount) in Amounts(mail.Capitals))
            {
                AddMoney(UtilsItem.GetCapitalTypeById(UtilsItem.GetCapitalStrId(name)), amount);
                had.Add((name, amount));
            }
            foreach (var (item, number) in Amounts(mail.Items).Where(piece => Describe(piece.Key) is { } info && ComposeRules.IsForJob(info, Object.Int("Job") % 10)))
            {
                var isGear = Describe(item) is EquipItemInfo { IsEquip: true }; // of gear the number is the colour
                var rest = isGear ? GiveWhatFits(item, 1, color: number, mail.Star, mail.IsBound, isTold: false) : GiveWhatFits(item, number, isBound: mail.IsBound, isTold: false);
                if (rest > 0)
                    left.Add($"{item}:{(isGear ? number : rest)}");
                if (isGear ? rest == 0 : rest < number)
                    had.Add((item, isGear ? number : number - rest));
            }
            if (left.Count == 0)
            {
                mail.IsTaken = true;
                taken.Add(mail);
                continue;
            }
            (mail.Capitals, mail.Items) = ("", string.Join(',', left));
            some.AddRange(had);
        }
        if (some.Count > 0) // clients tell what was in the others
            SendCustom(CallbackDefine.SERVER_CUSTOMMSG_ITEM_REMIND, [ListOfRewards, some.Count, .. some.SelectMany(static piece => new object[] { piece.Thing, 0, piece.Number })]);
        if (mails.Any(static mail => mail.HoldsThings()))
            Notify(NoRoomForIt);
        if (taken.Count + some.Count > 0)
            Did(new Trying("mail"));
        return [.. taken];
    }
}
