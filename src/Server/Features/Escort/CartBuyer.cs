namespace Vela.Server;

/// <summary>Who buys a cart likes to talk while he counts the money: whoever answers his question gets a tip. The player has the reward from the start, but sees it afterwards.</summary>
public sealed class CartBuyer
{
    const int Nods = 614014, ShakesHead = 614015, SecondsToAnswer = 20;
    /// <summary>What the way has taught shows first.</summary>
    const double SecondsToArrive = 2;

    readonly Player _player;
    readonly int _reward;
    readonly AnswerTpl _question;

    CartBuyer(Player player, int reward, AnswerTpl question)
    {
        (_player, _reward, _question) = (player, reward, question);
        player.World.After(SecondsToArrive, Ask);
        player.World.After(SecondsToArrive + SecondsToAnswer + 1, Leave);
    }

    /// <summary>None of the first exam, whose answers have the same number as his.</summary>
    public static AnswerTpl[] Questions(Player player) => Exams.Spare(player, AnswerFunctionTypes.ANSWER_FUCTION_TYPE_EXAM_FIRST_ROUND);

    /// <param name="cart">How many the player has brought today: each time he asks something else.</param>
    public static void Meet(Player player, int reward, int cart)
    {
        var questions = Questions(player);
        player.Buyer = new(player, reward, questions[cart % questions.Length]);
    }

    void Ask()
    {
        if (_player.IsReady)
            _player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_ANSWER, (int)S2C_Answer_SubMsg.S2C_ANSWER_SUBMSG_START, (int)AnswerFunctionTypes.ANSWER_FUCTION_TYPE_TASK,
                _question.ID, SecondsToAnswer, (int)Answer_FunctionTypes.ANSWER_FUNCTION_TPYE_ESCORT);
    }

    /// <summary>False when he hasn't asked this.</summary>
    internal bool Hear(int question, string answer)
    {
        if (_question.ID != question)
            return false;
        var tip = _player.Constant("CartTip");
        if (answer == _question.AnswerID)
        {
            _player.AddMoney(MoneyRecordData.CapitalType.CAPITAL_COPPER, tip);
            _player.Notify(Nods, tip);
        }
        else
            _player.Notify(ShakesHead, new WideStr(_player.World.TextOf("Question" + _question.AnswerID)));
        Leave();
        return true;
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_ANSWER, C2S_Answer_SubMsg.C2S_ANSWER_SUBMSG_STOP)]
    static void OnGiveUp(Player player, ValueList args)
    {
        if (args.GetInt32(1, 0) == (int)Answer_FunctionTypes.ANSWER_FUNCTION_TPYE_ESCORT)
            player.Buyer?.Leave();
    }

    void Leave()
    {
        if (_player.Buyer != this)
            return;
        _player.Buyer = null;
        if (_player.IsReady)
            _player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_CONVOY, (int)S2C_Convoy_Sub_Msg.S2C_CONVOY_SUB_MSG_SHOW_REWARD, _reward);
    }
}

public partial class Player
{
    /// <summary>He waits for an answer.</summary>
    internal CartBuyer? Buyer { get; set; }
}
