using static Vela.Client.AnswerFunctionTypes;
using static Vela.Client.Core.OuterDataType;
using static Vela.Client.CRoleObject;

namespace Vela.Server;

/// <summary>
/// Exams and the quiz of the day, each once a day. Answers count at once, so that a lost line costs nothing. What one knows brings
/// experience, and quick answers bring copper.
/// </summary>
static class Exams
{
    /// <param name="Activity">A row of <see cref="DailyActivityData"/>.</param>
    sealed record Kind(int Activity, AFMFunction Function);

    const string Name = DataViewRecordNameDefine.ExamAnswerRec;
    const int BeginColumn = 1, AnsweredColumn = 2, RightColumn = 3, QuestionColumn = 4, MostOptions = 4;
    const int NotOpen = 140003, Done = 620012, TooFar = 620013;
    /// <summary>What was right stays in sight for a moment.</summary>
    const double SecondsToRead = 1.6;
    const float BesideExaminer = 8;
    /// <summary>Who takes less time than this for a question gets copper for each second.</summary>
    const int SecondsForQuestion = 25, CopperForSecond = 3;

    static readonly Dictionary<AnswerFunctionTypes, Kind> Kinds = new()
    {
        [ANSWER_FUCTION_TYPE_EXAM_FIRST_ROUND] = new(20005, AFMFunction.AFM_EXAM_ANSWER_FIRST),
        [ANSWER_FUCTION_TYPE_EXAM_SECOND_ROUND] = new(20006, AFMFunction.AFM_EXAM_ANSWER_SECOND),
        [ANSWER_FUCTION_TYPE_DAILY] = new(21, AFMFunction.AFM_DAILY_ANSWER),
    };

    [Schema]
    static void Declare(ServerSchema schema) => schema.AddRecord(Name, OUTER_TYPE_DWORD, OUTER_TYPE_QWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);

    [NewDay]
    static void Renew(Player player) => player.Record(Name).Clear();

    static int Limit(Player player, AnswerFunctionTypes type) => ExamRules.QuestionsOf(type, player.Constant);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_EXAM_ANSWER, C2SExamAnswerMsg.C2S_EXAM_ANSWER_BEGIN)]
    static void OnBegin(Player player, ValueList args)
    {
        var (type, exams) = ((AnswerFunctionTypes)args.GetInt32(1, 0), player.Record(Name));
        if (!Kinds.TryGetValue(type, out var kind))
            return;
        if (!player.IsOpen(kind.Function))
            player.Notify(NotOpen);
        else if (exams.FindRow((int)type) is >= 0 and var row)
            if (exams.GetRow(row)!.GetInt32(AnsweredColumn, 0) < Limit(player, type))
                Ask(player, type);
            else
                player.Notify(Done);
        else
        {
            exams.AddRow((int)type, player.World.Milliseconds / 1000, 0, 0, QuestionAt(player, type, 0));
            if (type != ANSWER_FUCTION_TYPE_EXAM_SECOND_ROUND) // there one first goes to the examiner
                Ask(player, type);
        }
    }

    static void Ask(Player player, AnswerFunctionTypes type) => player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_ANSWER, (int)S2C_Answer_SubMsg.S2C_ANSWER_SUBMSG_START, (int)type);

    /// <summary>After the last one there is none.</summary>
    static int QuestionAt(Player player, AnswerFunctionTypes type, int place) =>
        place < Limit(player, type) && InOrder(player, type) is var questions ? questions[place % questions.Length].ID : 0;

    /// <summary>All questions come in an order of the player's own, another one each day and in each exam.</summary>
    static AnswerTpl[] InOrder(Player player, AnswerFunctionTypes type)
    {
        var questions = player.World.Tables.Get<AnswerData>().QueryAll(static question => question.Option.Split(',').Length <= MostOptions).OrderBy(static question => question.ID).ToArray();
        new Random(HashOf(player.Uid) ^ player.World.Today * 8 ^ (int)type).Shuffle(questions);
        return questions;
    }

    /// <summary>What an exam doesn't ask today, for those whose answers come by the same number.</summary>
    internal static AnswerTpl[] Spare(Player player, AnswerFunctionTypes type) => InOrder(player, type)[Limit(player, type)..];

    /// <summary>The same in each run, as that of texts isn't.</summary>
    static int HashOf(string text) => text.Aggregate(17, static (hash, letter) => unchecked(hash * 31 + letter));

    internal static void Answer(Player player, AnswerFunctionTypes type, int question, string option)
    {
        var exams = player.Record(Name);
        if (!Kinds.TryGetValue(type, out var kind) || exams.FindRow((int)type) is not (>= 0 and var row) || exams.GetRow(row)!.GetInt32(QuestionColumn, 0) is var asked && (asked != question || asked == 0) ||
            player.World.Tables.Get<AnswerData>().GetTemplate(question, allowNull: true) is not { } known || !known.Option.Split(',').Contains(option))
            return;
        var answered = exams.GetRow(row)!.GetInt32(AnsweredColumn, 0);
        if (type == ANSWER_FUCTION_TYPE_EXAM_SECOND_ROUND && !IsBesideExaminer(player, answered))
        {
            player.Notify(TooFar);
            return;
        }
        var right = exams.GetRow(row)!.GetInt32(RightColumn, 0) + (option == known.AnswerID ? 1 : 0);
        exams.SetInt(row, AnsweredColumn, ++answered);
        exams.SetInt(row, RightColumn, right);
        exams.SetInt(row, QuestionColumn, QuestionAt(player, type, answered));
        var isLast = answered >= Limit(player, type);
        var (exp, copper) = isLast ? Reward(player, type, right, player.World.SecondsSince(exams.GetRow(row)!.GetInt64(BeginColumn, 0))) : default;
        if (isLast)
            player.Did(new Join(kind.Activity));
        player.World.After(SecondsToRead, () =>
        {
            if (!player.IsReady)
                return; // whoever comes back begins where it was
            if (isLast || type == ANSWER_FUCTION_TYPE_EXAM_SECOND_ROUND && answered % player.Constant("QuizEachCount") == 0)
                Tell(player, S2CExamAnswerMsg.S2C_EXAM_ANSWER_RESULT, type);
            else
                Ask(player, type);
            if (isLast)
                Tell(player, S2CExamAnswerMsg.S2C_EXAM_ANSWER_CLOSE, type, exp, copper);
        });
    }

    static void Tell(Player player, S2CExamAnswerMsg what, AnswerFunctionTypes type, params Args rewards) => player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_EXAM_ANSWER, [(int)what, (int)type, .. rewards]);

    static bool IsBesideExaminer(Player player, int answered) =>
        player.World.Tables.Get<ExamAnswerSecondRoundData>().GetTemplate(answered / player.Constant("QuizEachCount") + 1, allowNull: true) is { } round &&
        player.World.Tables.Get<TargetPositionData>().GetTemplate(round.NpcID, allowNull: true) is { } place && place.SceneID == player.Room!.Kind.ID &&
        player.DistanceTo(new Vector2(place.PosX, place.PosZ)) < BesideExaminer;

    /// <summary>A tenth of a level for whoever knows all.</summary>
    static (long Exp, long Copper) Reward(Player player, AnswerFunctionTypes type, int right, long seconds)
    {
        const int tenth = 10;
        var questions = Limit(player, type);
        var exp = player.Object.Long("PlayerUpgradeExp") / tenth * right / questions;
        var copper = type == ANSWER_FUCTION_TYPE_DAILY ? 0 : CopperForSecond * Math.Max(0, questions * SecondsForQuestion - seconds - (questions - right) * player.Constant("QuizFailAddCount"));
        player.AddMoney(MoneyRecordData.CapitalType.CAPITAL_COPPER, copper);
        if (type == ANSWER_FUCTION_TYPE_DAILY)
            player.GiveReward(player.Constant("DailyQuizRewardID"));
        return (player.AddExp(exp), copper);
    }

    /// <summary>Answers the question that is open, rightly (1) or not, and others after it.</summary>
    [Command("answer KIND RIGHT [TIMES]")]
    static void AnswerByLine(Player player, int kind, int isRight, int times = 1)
    {
        for (; times > 1; times--)
            AnswerByLine(player, kind, isRight);
        var exams = player.Record(Name);
        if (exams.FindRow(kind) is not (>= 0 and var row) || player.World.Tables.Get<AnswerData>().GetTemplate(exams.GetRow(row)!.GetInt32(QuestionColumn, 0), allowNull: true) is not { } question)
            throw new ArgumentException("there is no question");
        Answer(player, (AnswerFunctionTypes)kind, question.ID, question.Option.Split(',').First(option => option == question.AnswerID == (isRight == 1)));
    }
}
