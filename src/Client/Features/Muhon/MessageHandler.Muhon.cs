/*
 * Carries the muhon traffic with the server in both directions. The public methods send a sub
 * message with its arguments under one custom header, while OnMsgMuhon takes the replies and tells
 * them apart by their first argument. Wearing and taking off go through the general move between
 * two boxes instead. A reply changes no bag here: it shows a text, opens a panel or calls the
 * listeners of the bag's view.
 */
using static Vela.Client.DataViewRecordNameDefine;

namespace Vela.Client;

/// <summary>What came of a recipe.</summary>
public enum MuhonComposeRet { COMPOSE_RET_FAIL, COMPOSE_RET_SUCC }

public static partial class MessageHandler // muhon, by their places
{
    const int MuhonApart = 160041, MuhonMade = 160045, MuhonNotMade = 630101;

    /// <summary>
    /// The sub message goes first, as an int, and the rest follows it, so a recipe with muhon from
    /// places 3 and 5 goes out as [COMPOSE, id, 3, 5].
    /// </summary>
    static void SendMuhon(C2SMuhonSubMsg what, params Args args) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_MUHON, [(int)what, .. args]);

    /// <param name="pos">Where it is worn.</param>
    public static void OnUpgradeMuhon(int pos) => SendMuhon(C2SMuhonSubMsg.C2S_MUHON_SUBMSG_LEVELUP, pos);

    /// <param name="id">What the recipe makes.</param>
    /// <param name="places">Where the muhon lie that go into it.</param>
    public static void OnComposeMuhon(string id, params ReadOnlySpan<int> places) => SendMuhon(C2SMuhonSubMsg.C2S_MUHON_SUBMSG_COMPOSE, [id, .. places.ToArray().Cast<object>()]);

    /// <param name="vatList">Places in the bag. The caller gives it back.</param>
    public static void OnDecposeMuhon(ValueList vatList) => SendMuhon(C2SMuhonSubMsg.C2S_MUHON_SUBMSG_DECPOSE, vatList);

    public static void OnEquipMuhon(int itemIdx, int muhonIdx) => OnLogicMoveItem(VIEWPORT_MUHON_BOX, itemIdx, VIEWPORT_MUHON, muhonIdx);
    public static void OnUnEquipMuhon(int itemIdx, int muhonIdx) => OnLogicMoveItem(VIEWPORT_MUHON, itemIdx, VIEWPORT_MUHON_BOX, muhonIdx);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_MUHON)]
    static void OnMsgMuhon(int id, ValueList args, object? context)
    {
        switch ((S2CMuhonSubMsg)args.GetInt32(0, -1))
        {
            case S2CMuhonSubMsg.S2C_MUHON_SUBMSG_DECPOSE:
                SystemText.ShowNoneSystemText(MuhonApart, [args.GetInt64(1, 0)]);
                break;
            case S2CMuhonSubMsg.S2C_MUHON_SUBMSG_COMPOSE:
                var (made, result) = (args.GetString(1, ""), (MuhonComposeRet)args.GetInt32(2, 0));
                // Called for a failure too, because MuhonPatternPanel ends its pending request
                // there. The result comes before the id, the reverse of their order in the
                // message.
                Instance.Get<MuhonBagDataView>()!.onMuhonComposeSuccess.ExecuteCalls([result, made]);
                SystemText.ShowNoneSystemText(result == MuhonComposeRet.COMPOSE_RET_SUCC ? MuhonMade : MuhonNotMade, [UtilsItem.GetColorName(made, 0)]);
                break;
            case S2CMuhonSubMsg.S2C_MUHON_SUBMSG_CLEARBOX:
                UIManager.CreatePanel<RoleInfoPanel>(true, [RoleInfoPage.Muhon]);
                break;
        }
    }
}
