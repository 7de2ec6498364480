/*
 * Sends the player's acts at a statue to the server and applies the replies. The public methods
 * all go through Worship, which puts a sub-message and the statue's id into one custom message.
 * OnMsgWorshipCallBack takes the reply, picks a case by its own sub-message and updates the main
 * panel or the worship panel. Nothing here changes the screen before that reply.
 */
namespace Vela.Client;

public static partial class MessageHandler // what is brought to the statues of the best
{
    const int FlowerEffect = 32464, BombEffect = 32465;

    /// <param name="ident">The statue's, here and below.</param>
    public static void OnWorshipFlower(string ident) => Worship(C2S_WORSHIP_KING_SUB_MSG.C2S_WORSHIP_KING_FLOWER, ident);
    public static void OnWorshipBomb(string ident) => Worship(C2S_WORSHIP_KING_SUB_MSG.C2S_WORSHIP_KING_BOMB, ident);
    public static void OnWorship(string ident, string content) => Worship(C2S_WORSHIP_KING_SUB_MSG.C2S_WORSHIP_KING_WORSHIP, ident, WideStr.Make(content));
    public static void OnWorshipLook(string ident) => Worship(C2S_WORSHIP_KING_SUB_MSG.C2S_WORSHIP_KING_GET_WORSHIP_WORD, ident);

    static void Worship(C2S_WORSHIP_KING_SUB_MSG what, string ident, params Args more) =>
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_WORSHIP_THE_KING, [(int)what, ObjectID.FromString(ident), .. more]);

    /// <summary>
    /// Argument 0 picks the case, 1 is the statue, and 2 depends on the case: the award for flowers
    /// and bombs, the seconds of rest for the other two.
    /// </summary>
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_WORSHIP_THE_KING)]
    static void OnMsgWorshipCallBack(int id, ValueList args, object? context)
    {
        var (statue, value) = (args.GetObject(1, ObjectID.zero), args.GetInt32(2, 0));
        if (statue.IsNull)
            return;
        // The rest after a flower or a bomb comes from the configuration, not from the reply.
        var rest = GameConfigManager.GetIntVal("CDTime");
        switch ((S2C_WORSHIP_KING_SUB_MSG)args.GetInt32(0, -1))
        {
            case S2C_WORSHIP_KING_SUB_MSG.S2C_WORSHIP_KING_FLOWER:
                UIManager.GetPanelScript<PlayerMainPanel>()?.RefreshWorshipFlower(rest, open: true);
                RewardPanel.ShowAward(false, "", value);
                ShowOnStatue(statue, FlowerEffect);
                break;
            case S2C_WORSHIP_KING_SUB_MSG.S2C_WORSHIP_KING_BOMB:
                RewardPanel.ShowAward(false, "", value);
                UIManager.GetPanelScript<PlayerMainPanel>()?.RefreshWorshipBomb(rest, open: true);
                ShowOnStatue(statue, BombEffect);
                break;
            case S2C_WORSHIP_KING_SUB_MSG.S2C_WORSHIP_KING_WORSHIP:
                UIManager.GetPanelScript<WorshipPanel>()?.OnWorshipAction(value, statue.ToString());
                break;
            case S2C_WORSHIP_KING_SUB_MSG.S2C_WORSHIP_KING_GET_WORSHIP_WORD:
                UIManager.CreatePanel<WorshipPanel>(true, [statue.ToString(), value, ReadWords(args)]);
                break;
        }
    }

    static void ShowOnStatue(ObjectID statue, int effect)
    {
        if (ObjectManager.FindObject(statue.ToString()) is CNpcObject npc)
            Instance.Get<DEffectControl>()?.CreateEffect(effect, npc.Position, hasWeight: true, null);
    }

    /// <summary>None when there are none.</summary>
    static List<WorshipChat>? ReadWords(ValueList args)
    {
        const int first = 4, each = 3;
        // Three arguments per line from index 4: a count of 2 ends at 4 + 3 * 2 = 10, or at the
        // argument count if that is lower. The long keeps a huge count from overflowing.
        var end = Math.Min(first + (long)each * args.GetInt32(3, 0), args.GetCount());
        List<WorshipChat>? words = null;
        for (var at = first; at < end; at += each)
        {
            // Made before the content check, so lines that all have empty content give an empty
            // list, not null.
            words ??= [];
            if (args.GetString(at + 2, "") is { Length: > 0 } content)
                words.Add(new() { name = args.GetString(at, ""), vip = args.GetInt32(at + 1, 0), content = content });
        }
        return words;
    }
}
