/*
 * Asks the server for one or ten draws and handles its answer. AskForDraw puts up the overlay,
 * starts a timer and sends the message; the answer ends that wait by the timer's name and, on
 * success, hands the prizes to the role.
 */
namespace Vela.Client;

public static partial class MessageHandler // draws. An overlay covers the screen until the server has answered
{
    internal const string DrawTimer = "LuckyDrawWait";
    const float LongestDraw = 10;

    public static void LuckyDrawOne(LuckyDrawCategory category) => AskForDraw(C2SLuckyDrawMsg.C2S_LUCKY_DRAW_ONE, category);
    public static void LuckyDrawTen(LuckyDrawCategory category) => AskForDraw(C2SLuckyDrawMsg.C2S_LUCKY_DRAW_TEN, category);

    static void AskForDraw(C2SLuckyDrawMsg what, LuckyDrawCategory category)
    {
        UIManager.OpenUILoadingPanel("", 0);
        // Without an answer the overlay goes after ten seconds.
        TimerManager.AddDelayTimer(DrawTimer, LongestDraw, static _ => UIManager.HideUILoadingPanel(isUI: false));
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_LUCKY_DRAW, [(int)what, (int)category]);
    }

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_LUCKY_DRAW)]
    static void OnResceiveLuckyDrawMsg(int id, ValueList args, object? context)
    {
        // Done before the result is read, so that a refusal ends the wait too.
        EndWait(DrawTimer);
        ObjectManager.mRole?.EndDraw();
        var answer = new ValueReader(args);
        if (answer.Int() != (int)S2CLuckDrawMsg.S2C_LUCK_DRAW_SUCCESS)
            return; // it was refused, and the player told why
        // Each read moves the reader on, so category, type and rows must keep this order. Two rows
        // become a text such as "a:1,b:3".
        var (category, type) = ((LuckyDrawCategory)answer.Int(), answer.Int());
        ObjectManager.mRole?.OnLuckyDrawAward(category, type, string.Join(',', answer.Rows(static won => $"{won.Text()}:{won.Int()}")));
    }
}
