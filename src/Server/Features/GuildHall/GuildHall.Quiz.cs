namespace Vela.Server;

public sealed partial class World
{
    /// <summary>A text of the game, by its whole key.</summary>
    internal string TextOf(string key) => Tables.Get<LocalStringData>().GetTemplate(key, allowNull: true)?.Name ?? "";
}

public sealed partial class GuildHall // the quiz: in its hours there is a question after the other, for whoever stands beside the quiz master
{
    const int Question = 1, End = 2, Reward = 18043, QuizOfDay = 20011;
    const float NearQuizMaster = 10;

    readonly Dictionary<string, string> _answers = [], _leanings = [];
    AnswerTpl? _question;
    double _questionEnds, _nextQuestion;
    int _lastQuestion;

    /// <summary>Seconds until it begins: 0 in its hours, less when there is none for now.</summary>
    int ToQuiz()
    {
        var today = World.Tables.Get<GuildLocalActivityData>().GetTemplate((int)GuildActivityMode.Quiz)?.Units.FirstOrDefault(day => day.Week == World.Weekday);
        var (second, age) = (World.SecondOfDay, World.Milliseconds / 1000 - _guild.Founded);
        var wait = GuildHours.StateAt(today, second, age) == GuildActivityState.Prepare ? today!.Start + today.Prepare - second : 0;
        return GuildHours.StateAt(today, second + wait, age + wait) == GuildActivityState.Open ? wait : -1;
    }

    void AskOrWait()
    {
        if (_question is not null && World.Time >= _questionEnds)
            Close(_question);
        else if (_question is null && _nextQuestion > 0 && World.Time >= _nextQuestion)
        {
            _nextQuestion = 0;
            if (ToQuiz() == 0) // nobody may have been here for hours
                Ask();
        }
        else if (_question is null && _nextQuestion == 0 && Await())
            TellEnd();
    }

    /// <summary>The quiz master says how long it takes until the next question, if there is one.</summary>
    bool Await()
    {
        if (ToQuiz() is not (>= 0 and var wait))
            return false;
        var pause = Math.Max(wait, Constant("GuildQuizPause"));
        _nextQuestion = World.Time + pause;
        Room.Scene.Set("SendQuestionTime", World.Milliseconds / 1000 + pause);
        return true;
    }

    /// <summary>No question is open: clients look when the next one comes.</summary>
    void TellEnd() => Room.TellCustom(CallbackDefine.SERVER_CUSTOMMSG_ANSWER, End, (int)AnswerFunctionTypes.ANSWER_FUCTION_TYPE_GUILD);

    internal void Ask()
    {
        var questions = World.Tables.Get<AnswerData>().QueryAll(question => question.ID != _lastQuestion).ToArray();
        _question = questions[World.Random.Next(questions.Length)];
        (_lastQuestion, _questionEnds, _nextQuestion) = (_question.ID, World.Time + Constant("GuildQuizSeconds"), 0);
        _answers.Clear();
        _leanings.Clear();
        foreach (var player in Run.Players.ToArray())
            TellQuestion(player);
    }

    void TellQuestion(Player player)
    {
        if (_question is { } question && _questionEnds - World.Time is > 3 and var seconds)
            player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_ANSWER, Question, (int)AnswerFunctionTypes.ANSWER_FUCTION_TYPE_GUILD, question.ID, (int)seconds);
    }

    void Close(AnswerTpl question)
    {
        _question = null;
        Room.Scene.Set("SendQuestionTime", 0L);
        Await();
        TellEnd();
        foreach (var player in Run.Those(_answers.Keys))
        {
            player.EndQuestion(_answers[player.Uid] == question.AnswerID, World.TextOf("Question" + question.AnswerID), Reward);
            player.Did(new Join(QuizOfDay));
        }
    }

    bool MayAnswer(Player player, string option) => _question?.Option.Split(',').Contains(option) == true &&
        World.Tables.Get<TargetPositionData>().GetTemplate(Constant("GuildQuizNpc")) is { } place && player.DistanceTo(new Vector2(place.PosX, place.PosZ)) < NearQuizMaster + 6;

    /// <summary>The first answer counts: clients send it when their time is up. Whoever has chosen it here may have walked on.</summary>
    internal void Answer(Player player, int question, string option)
    {
        if (_question?.ID == question && (_leanings.GetValueOrDefault(player.Uid) == option || MayAnswer(player, option)))
            _answers.TryAdd(player.Uid, option);
    }

    /// <summary>All see to which answer somebody leans.</summary>
    internal void Lean(Player player, string option)
    {
        if (!MayAnswer(player, option) || _leanings.GetValueOrDefault(player.Uid) == option)
            return;
        _leanings[player.Uid] = option;
        Room.TellCustom(CallbackDefine.SERVER_CUSTOMMSG_GUILD_ANSWER, (int)SC_GUILD_QUIZ.SC_GUILD_ANSWER_SHOW_SELECT, option, new WideStr(player.Name));
    }
}

public partial class Player // answers the quiz master
{
    [Request(CustomHeader.CLIENT_CUSTOMMSG_GUILD_ANSWER, CS_GUILD_QUIZ.CS_GUILD_ANSWER_SELECT)]
    void OnLeaning(ValueList args) => Hall?.Lean(this, args.GetString(1, ""));

    [Request(CustomHeader.CLIENT_CUSTOMMSG_ANSWER, 1)]
    void AnswerQuestion(ValueList args)
    {
        var (kind, question, answer) = ((AnswerFunctionTypes)args.GetInt32(1, 0), args.GetInt32(2, 0), args.GetString(3, ""));
        if (kind == AnswerFunctionTypes.ANSWER_FUCTION_TYPE_GUILD)
            Hall?.Answer(this, question, answer);
        else if ((int)kind != (int)Answer_FunctionTypes.ANSWER_FUNCTION_TPYE_ESCORT || Buyer?.Hear(question, answer) != true) // the first exam has the same number, but other questions
            Exams.Answer(this, kind, question, answer);
    }

    /// <param name="answer">The right one.</param>
    internal void EndQuestion(bool isRight, string answer, int reward)
    {
        Notify(isRight ? HallNotice.Right : HallNotice.Wrong, new WideStr(answer));
        if (isRight)
            GiveReward(reward, isShown: false);
    }

    /// <summary>The quiz master asks at once, whatever the hour.</summary>
    [Command("question")]
    static void AskByLine(Player player) => (player.Hall ?? throw new ArgumentException("you are in no hall")).Ask();
}
