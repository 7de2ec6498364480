/*
 * Brings masters and pupils together, from the search to graduation or parting. A bond is two
 * rows, one in the pupil's MasterRecord and one in the master's PupilRecord, and the code that
 * makes or ends it changes both. AskForLessons leaves a request with the other player,
 * AnswerLessons uses it up, and BecomePupil writes the rows and begins the tasks. Graduate and
 * OnPart undo the bond through LeaveMaster. WhyNoLessons is the common rule for searching, asking
 * and agreeing, while PrepareMasters mends rows that no longer match when a player enters.
 */
using static Vela.Client.Core.OuterDataType;
using static Vela.Client.CustomHeader;

namespace Vela.Server;

/// <summary>What players are told about masters and pupils, most often with the other one's name.</summary>
enum MasterNotice
{
    /// <summary>
    /// The first row of numbers says what has happened, the second why something can't be. They are
    /// sent as they stand, as the id of the message.
    /// </summary>
    Asked = 616301, Began = 616302, Refused = 616303, Parted = 616304, Graduated = 616305,
    TooYoung = 616311, NobodyTeachesEquals = 616312, HasMaster = 616313, HasEnoughPupils = 616314, NotAsked = 616315, TasksLeft = 616316, NobodyFound = 616317, Away = 616318, StillLearns = 616319, LearnedAll = 616320,
}

public partial class Player // its master or its pupils
{
    const string MasterRecord = DataViewRecordNameDefine.MasterRecordId, PupilRecord = DataViewRecordNameDefine.ApprenticeRecordId,
        MastersFound = DataViewRecordNameDefine.MARecommdRecordId, MasterRequests = DataViewRecordNameDefine.MAApplyRecordId;

    /// <summary>Messages to the other side of a request; clients read the records.</summary>
    internal const int MasterAsked = 0;

    [Schema]
    static void DeclareMasters(ServerSchema schema)
    {
        schema.Remember(MasterRecord, PupilRecord, PupilTasks);
        // Id, name, level, job, sex, power, guild; since when it is away, 0 while it is there; experience.
        foreach (var record in (ReadOnlySpan<string>)[MasterRecord, PupilRecord])
            schema.AddRecord(record, OUTER_TYPE_STRING, OUTER_TYPE_WIDESTR, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_STRING, OUTER_TYPE_QWORD, OUTER_TYPE_QWORD);
        schema.AddRecord(MastersFound, OUTER_TYPE_STRING, OUTER_TYPE_WIDESTR, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_STRING);
        // Here the guild is a wide text, and the last is what it would become.
        schema.AddRecord(MasterRequests, OUTER_TYPE_STRING, OUTER_TYPE_WIDESTR, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_WIDESTR, OUTER_TYPE_DWORD);
    }

    /// <summary>Somebody may have parted from it while it was away.</summary>
    [Entering(20)]
    void PrepareMasters()
    {
        Record(MastersFound).Clear();
        var requests = Record(MasterRequests);
        // Goes backwards, so that a deleted row doesn't shift those still to be seen. The names
        // are renewed because AnswerLessons finds a request by name.
        for (var row = requests.GetRowCount() - 1; row >= 0; row--)
            if (World.KnownById(requests.GetRow(row)!.GetString(0, "")) is { } asker)
                Set(requests, row, 1, new WideStr(asker.Name));
            else
                requests.DeleteRow(row);
        // A row holds only if the other side has one for this player, too; a one-sided bond is
        // dropped.
        foreach (var (record, back) in (ReadOnlySpan<(string, string)>)[(MasterRecord, PupilRecord), (PupilRecord, MasterRecord)])
            for (var row = Record(record).GetRowCount() - 1; row >= 0; row--)
                if (World.PersonById(Record(record).GetRow(row)!.GetString(0, "")) is { } other && other.Record(back).FindText(0, Uid) >= 0)
                    ShowMember(record, row, other);
                else
                    Record(record).DeleteRow(row);
        // Comes after the rows were checked, since only then is it certain whether a master is
        // left to learn from.
        if (Master is null)
            ForgetPupilTasks();
        ShowTasksOfPupils();
    }

    /// <summary>
    /// A pupil has one master at a time, so the first row is enough. Null means no row, or a master
    /// who can't be found.
    /// </summary>
    Player? Master => Record(MasterRecord).GetRow(0) is { } row ? World.PersonById(row.GetString(0, "")) : null;

    /// <summary>
    /// Read anew from the record at each pass, so copy it before changing rows. A pupil who can't
    /// be found is left out, and there may be fewer here than rows.
    /// </summary>
    IEnumerable<Player> Pupils => Enumerable.Range(0, Record(PupilRecord).GetRowCount()).Select(row => World.PersonById(Record(PupilRecord).GetRow(row)!.GetString(0, ""))).OfType<Player>();

    /// <summary>
    /// A matter of level alone: it is true without any pupil, and decides which side of a bond a
    /// player can take.
    /// </summary>
    bool IsMaster => Level >= Constant("MasterLv");

    /// <summary>
    /// The order is that of the columns in DeclareMasters. Column 0, the uid, is what rows are
    /// found by.
    /// </summary>
    Args PlainIntroduction => [Uid, new WideStr(Name), Level, Object.Int("Job"), Object.Int("Sex"), Object.Int("BattleAbility"), Object.Text("GuildName")];
    Args LessonRow => [.. PlainIntroduction, IsOnline ? 0L : LastSeen, Object.Long("PlayerExp")];

    void ShowMember(string record, int row, Player other)
    {
        // Column 0 is skipped, since the uid that the row was found by stays the same.
        foreach (var (column, value) in other.LessonRow.Index().Skip(1))
            Set(Record(record), row, column, value);
    }

    /// <summary>Master and pupils hear that it comes, goes or grows.</summary>
    [Ready, Leaving]
    void TellMasters()
    {
        // Pairs people with the record in which they list this player: a master has it among the
        // pupils, a pupil has it as the master.
        foreach (var (others, record) in (ReadOnlySpan<(Player[], string)>)[(Master is { } master ? [master] : [], PupilRecord), ([.. Pupils], MasterRecord)])
            foreach (var other in others)
                if (other.Record(record).FindText(0, Uid) is >= 0 and var row)
                    other.ShowMember(record, row, this);
    }

    [Deed]
    void TellMasters(Growth growth) => TellMasters();

    // Finding one

    /// <summary>Who is old enough to teach looks for pupils, others for a master. A level is the highest of its range.</summary>
    [Request(CLIENT_CUSTOMMSG_MASTER_APPRENTICE, CSMasterAprtMsg.CS_MASTERARPTC_REQUEST_REFRESH_RMD)]
    void OnFindMasters(ValueList args)
    {
        // A 0 leaves that filter out.
        var (sex, job, level, rank) = (args.GetInt32(1, 0), args.GetInt32(2, 0), args.GetInt32(3, 0), args.GetInt32(4, 0));
        var ranges = TemplateUtilTools.FormatIntDot(ConstantText(IsMaster ? "SearchApprenticeLv" : "SearchMasterLv"));
        // One above the next lower end. With ends 30, 50 and 70, level 50 finds levels 31 to 50,
        // and level 30, with no end below it, finds 0 to 30.
        var lowest = ranges.Where(end => end < level).Select(static end => end + 1).DefaultIfEmpty(0).Max();
        // The strongest are taken from everybody before the other filters apply, so a rank of 100
        // with a sex chosen may leave far fewer than 100.
        var people = rank > 0 ? World.People.OrderByDescending(static player => player.Object.Int("BattleAbility")).Take(rank) : World.People;
        // Job 1 finds those whose job ends in 1, such as 21; another job but 0 finds all the rest,
        // such as 22 and 23.
        ShowFound(people.Where(other => (sex == 0 || other.Object.Int("Sex") == sex) && (job == 0 || job == 1 == (other.Object.Int("Job") % 10 == 1))
            && (level == 0 || other.Level >= lowest && other.Level <= level)));
    }

    [Request(CLIENT_CUSTOMMSG_MASTER_APPRENTICE, CSMasterAprtMsg.CS_MASTERARPTC_REQUEST_FIND_MASTER)]
    void OnFindMasterByName(ValueList args)
    {
        // Without a text everybody matches, as each name contains the empty one.
        var letters = args.GetString(1, "");
        ShowFound(World.People.Where(other => other.Name.Contains(letters, StringComparison.OrdinalIgnoreCase)));
    }

    void ShowFound(IEnumerable<Profile> people)
    {
        const int most = 10;
        // Ten are drawn by lot from those who fit, and only then sorted, so being online moves
        // somebody up the list but doesn't help to get on it.
        var found = people.Where(static other => other.IsOnline || other.IsScripted).Select(static other => other.Player).Where(other => WhyNoLessons(other) is null).OrderBy(_ => World.Random.Next()).Take(most).OrderByDescending(static other => other.IsOnline).ToArray();
        Record(MastersFound).Clear();
        foreach (var other in found)
            Record(MastersFound).AddRow(other.PlainIntroduction);
        // If the player itself can't teach or learn, WhyNoLessons turns down everybody and the
        // list is empty; so its own reason is told before NobodyFound.
        if (found.Length == 0)
            Notify((int)((IsMaster ? WhyNotTeach : WhyNotLearn) ?? MasterNotice.NobodyFound));
    }

    /// <summary>
    /// Counts rows, not the people in Pupils, so a pupil who can't be found still takes a place.
    /// </summary>
    MasterNotice? WhyNotTeach => Master is not null ? MasterNotice.StillLearns : Record(PupilRecord).GetRowCount() >= Constant("MaxApprentice") ? MasterNotice.HasEnoughPupils : null;
    MasterNotice? WhyNotLearn => Level < Constant("GradutionLv") ? MasterNotice.TooYoung : Master is not null ? MasterNotice.HasMaster
        : HasClient && Own<PaidLessons>().Lessons.Contains(PaidLessons.All) ? MasterNotice.LearnedAll : null;

    /// <summary>Those whom nobody plays learn from others, too, but from nobody twice.</summary>
    bool HasTaught(Player pupil) => HasClient && Own<PaidLessons>().Lessons.Contains($"{PaidLessons.All} {pupil.Uid}");

    /// <summary>Why one of the two can't teach the other; nothing if all is well.</summary>
    MasterNotice? WhyNoLessons(Player other)
    {
        // This player's level decides the roles. If MasterLv were 60, then 65 with 40 would fit,
        // but 65 with 70 has a pupil who is a master, and 40 with 45 a master who is none.
        var (master, pupil) = IsMaster ? (this, other) : (other, this);
        // Only the other one can be away, as this one is acting just now; scripted players may be
        // asked even then.
        return other.Uid == Uid || pupil.IsMaster || !master.IsMaster ? MasterNotice.NobodyTeachesEquals
            : pupil.WhyNotLearn ?? master.WhyNotTeach ?? (master.HasTaught(pupil) ? MasterNotice.LearnedAll : other is { IsOnline: false } and not ScriptedPlayer ? MasterNotice.Away : null);
    }

    // Asking, and the answer

    [Request(CLIENT_CUSTOMMSG_MASTER_APPRENTICE, CSMasterAprtMsg.CS_MASTERAPRTC_REQUEST_ADD_MASTER)]
    void OnAskForLessons(ValueList args) => AskForLessons(args.GetString(1, ""));

    void AskForLessons(string name)
    {
        if (World.Person(name) is not { } other)
            Notify(FriendNotice.Unknown, name);
        else if (WhyNoLessons(other) is { } reason)
            Notify(reason, other);
        else
        {
            // Said before Hears is asked, so the asker gets the same answer whether or not the
            // request goes through.
            Notify(MasterNotice.Asked, other);
            if (!other.Hears(this))
                return;
            var kind = IsMaster ? MasterAprtcApplyType.MSATERAPRTC_APPLY_TYPE_BEARPTC : MasterAprtcApplyType.MSATERAPRTC_APPLY_TYPE_BEMASTER;
            // Asking again sends the message once more but adds no second row.
            if (other.Record(MasterRequests).FindText(0, Uid) < 0)
                other.Record(MasterRequests).AddRow([.. Introduction, (int)kind]);
            other.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_MASTER_APRTC, MasterAsked, new WideStr(Name), (int)kind);
        }
    }

    void Notify(MasterNotice notice, Player other) => Notify((int)notice, new WideStr(other.Name));

    [Request(CLIENT_CUSTOMMSG_MASTER_APPRENTICE, CSMasterAprtMsg.CS_MASTERARPTC_CONFIRM_MASTER_APPLY)]
    void OnAgreeToLessons(ValueList args) => AnswerLessons(args.GetString(1, ""), agrees: true);

    [Request(CLIENT_CUSTOMMSG_MASTER_APPRENTICE, CSMasterAprtMsg.CS_MASTERARPTC_DELETE_MASTER_APPLY)]
    void OnRefuseLessons(ValueList args) => AnswerLessons(args.GetString(1, ""), agrees: false);

    internal void AnswerLessons(string name, bool agrees)
    {
        var requests = Record(MasterRequests);
        // Found by the name in the row, which is what the player was shown; the asker is then
        // looked up by uid.
        var row = FindName(requests, name);
        var other = row >= 0 ? World.PersonById(requests.GetRow(row)!.GetString(0, "")) : null; // may have another name meanwhile
        // Used up by either answer, and also when the lessons turn out to be impossible.
        if (row >= 0)
            requests.DeleteRow(row);
        // Covers both a request that isn't there and an asker who can't be found any more.
        if (other is null)
        {
            Notify((int)MasterNotice.NotAsked, new WideStr(name));
            return;
        }
        // A yes is checked against WhyNoLessons again, since either may have found another master,
        // filled the last place or gone away after the request.
        if (!agrees)
            other.Notify(MasterNotice.Refused, this);
        else if (WhyNoLessons(other) is { } reason)
            Notify(reason, other);
        else if (IsMaster)
            other.BecomePupil(this);
        else
            BecomePupil(other);
    }

    /// <summary>
    /// Runs on the pupil, whichever of the two had asked.
    /// </summary>
    void BecomePupil(Player master)
    {
        Record(MasterRequests).Clear(); // of others who would teach it
        Record(MasterRecord).AddRow(master.LessonRow);
        master.Record(PupilRecord).AddRow(LessonRow);
        // Needs both rows above: it shows the new tasks to the master, who is read from the one
        // record and finds the pupil through the other.
        BeginPupilTasks();
        Did(new Trying("master"));
        master.Did(new Trying("master"));
        Notify(MasterNotice.Began, master);
        master.Notify(MasterNotice.Began, this);
    }

    // The end

    [Request(CLIENT_CUSTOMMSG_MASTER_APPRENTICE, CSMasterAprtMsg.CS_MASTERARPTC_REQUEST_DELETE_MASTER)]
    void OnPart(ValueList args)
    {
        var uid = args.GetString(1, "");
        var other = World.PersonById(uid);
        if (Record(MasterRecord).FindText(0, uid) >= 0)
            LeaveMaster(other);
        else if (Record(PupilRecord).FindText(0, uid) is >= 0 and var row)
        {
            // The master's own row goes first. LeaveMaster then finds none and stops early, which
            // is why the tasks are shown anew here; the row also goes when the pupil can't be
            // found.
            Record(PupilRecord).DeleteRow(row);
            other?.LeaveMaster(this);
            ShowTasksOfPupils();
        }
        else
            return;
        if (other is null)
            return;
        Notify(MasterNotice.Parted, other);
        other.Notify(MasterNotice.Parted, this);
    }

    void LeaveMaster(Player? master)
    {
        // The pupil's side is cleared even without a master to tell.
        Record(MasterRecord).Clear();
        ForgetPupilTasks();
        if (master is null || master.Record(PupilRecord).FindText(0, Uid) is not (>= 0 and var row))
            return;
        // Deleted before the tasks are shown, because ShowTasksOfPupils gathers them from the
        // pupils still listed.
        master.Record(PupilRecord).DeleteRow(row);
        master.ShowTasksOfPupils();
    }

    /// <summary>Who has done all tasks has nothing more to learn here.</summary>
    [Request(CLIENT_CUSTOMMSG_MASTER_APPRENTICE, CSMasterAprtMsg.CS_MASTERARPTC_INVITED_BECOME_MASTER)]
    void OnGraduate(ValueList args) => Graduate();

    internal void Graduate()
    {
        if (Master is not { } master)
            return;
        // Without a plan in the tables nobody graduates. The tasks must be checked before
        // LeaveMaster, which deletes them.
        if (Level < Constant("GradutionLv") || !HasDonePupilTasks || World.Tables.Get<AprtcFinishPlanData>().Query(static _ => true) is not { } plan)
        {
            Notify(MasterNotice.TasksLeft, master);
            return;
        }
        LeaveMaster(master);
        Notify(MasterNotice.Graduated, master);
        master.Notify(MasterNotice.Graduated, this);
        // Add is true only the first time, so this is paid once in a role's life, and the master
        // below once for each pupil, under a key like "all u7".
        if (Own<PaidLessons>().Add(PaidLessons.All))
            PostReward(plan.aprtcAward, "16011", master);
        if (master.Own<PaidLessons>().Add($"{PaidLessons.All} {Uid}"))
            master.PostReward(plan.masterAward, "16012", this);
    }

    /// <summary>Of what is between the two, whether the player is there or away.</summary>
    void PostReward(string reward, string letter, Player from)
    {
        // The letter's text is its number and both names, such as "16011,Ann,Bob", with the
        // receiver first.
        if (this is not ScriptedPlayer && World.Tables.Get<RewardData>().GetTemplate(int.Parse(reward)) is { } things)
            Post(from.Name, letter, $"{letter},{Name},{from.Name}", things.Capitals, things.Items);
    }

    /// <summary>Somebody asks to be the player's pupil, or its master if it is young.</summary>
    [Command("lessons [NAME]")]
    void AskForLessonsByLine(string name = "")
    {
        // Without a name the first scripted player that could have lessons with this one is taken,
        // those in Players before the residents.
        var other = (name.Length > 0 ? World.Person(name) : World.Players.Concat(World.Residents).FirstOrDefault(other => other is ScriptedPlayer && other.WhyNoLessons(this) is null))
            ?? throw new ArgumentException(name.Length > 0 ? $"there is no {name}" : "nobody fits");
        // The other one asks, so the request lands in this player's record as if it had come from
        // outside.
        other.AskForLessons(Name);
    }

    /// <summary>The guild calls to its hall.</summary>
    [Command("guildcall [KIND]")]
    void CallToHall(int kind = (int)ActivityCall.AC_GUILD_STATION) => SendCustom(CallbackDefine.SERVER_CUSTOMMSG_ACTIVITY_CALL, kind);
}

public sealed partial class ScriptedPlayer // learns and teaches
{
    const double SecondsToLearn = 25;

    [ScriptedAnswer(CallbackDefine.SERVER_CUSTOMMSG_MASTER_APRTC, MasterAsked)]
    void AgreeToLessons(Args arguments)
    {
        // The name comes second, after the kind of message, in the order in which AskForLessons
        // sends them. The answer follows after one to two seconds.
        if (arguments is [_, WideStr asker, ..])
            World.After(1 + World.Random.NextDouble(), () =>
            {
                AnswerLessons(asker.Content, agrees: true);
                // Does nothing if this one became the master or the lessons failed, since it then
                // has no tasks of its own.
                Learn();
            });
    }

    /// <summary>A pupil goes on with its tasks, and in the end says goodbye.</summary>
    void Learn()
    {
        // One step takes 0.6 to 1.6 times SecondsToLearn, so 15 to 40 seconds. Without tasks of
        // its own the chain ends.
        if (HasPupilTasks)
            World.After(SecondsToLearn * (.6 + World.Random.NextDouble()), () =>
            {
                if (!IsMeant)
                    return;
                // False means that all tasks are done. Graduating deletes them and so stops the
                // next Learn; if it is turned down, they stay, and it is tried again after the
                // next wait.
                if (!PracticeAnything())
                    Graduate();
                Learn();
            });
    }
}
