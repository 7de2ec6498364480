/*
 * Sends what the player asks of the pets to the server and tells the player when it is done.
 * Requests about a pet go through AskForPet, which puts the sub-message before the arguments;
 * catching and journeys have headers of their own. A request only sends and changes no pet here.
 * The server's answer comes to OnMsgPet, which turns its sub-message into a notice, while
 * PetDataView takes in the new state of the pets by itself.
 */
namespace Vela.Client;

public static partial class MessageHandler // pets
{
    /// <summary>
    /// Numbers of the notices that OnMsgPet picks from. None of them is 0, which stands there for
    /// "say nothing".
    /// </summary>
    const int NewName = 19535, Out = 19538, Resting = 19539, SetFree = 19540, MoreExp = 19541, MoreLife = 19542, NewSkill = 19543,
        PillIn = 19544, PillRaised = 19545, PillOut = 19546, NewAptitude = 19547;

    /// <summary>
    /// The sub-message goes first and the arguments follow in the order given, so each caller below
    /// must keep the order in which the server reads them.
    /// </summary>
    static bool AskForPet(C2S_Pet_Sub_Msg what, params Args arguments) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_PET, [(int)what, .. arguments]);

    /// <summary>Sends it out with the role.</summary>
    public static bool OnRequestFight(int petIndex) => AskForPet(C2S_Pet_Sub_Msg.C2S_PET_SUBMSG_REQUEST_FIGHT, petIndex);
    public static bool OnRequestRest(int petIndex) => AskForPet(C2S_Pet_Sub_Msg.C2S_PET_SUBMSG_REQUEST_REST, petIndex);
    public static bool OnRequestChangeName(int petIndex, string name) => AskForPet(C2S_Pet_Sub_Msg.C2S_PET_SUBMSG_CHANGE_NAME, petIndex, new WideStr(name));
    public static bool OnRequestFree(int petIndex) => AskForPet(C2S_Pet_Sub_Msg.C2S_PET_SUBMSG_SET_FREE, petIndex);
    /// <param name="skillID">The book.</param>
    public static bool OnRequestLearnSkill(int petIndex, string skillID) => AskForPet(C2S_Pet_Sub_Msg.C2S_PET_SUBMSG_LEARN_SKILL, petIndex, skillID);
    public static bool OnRequestAddExp(int petIndex, string expID, int num) => AskForPet(C2S_Pet_Sub_Msg.C2S_PET_SUBMSG_USE_EXP_ITEM, petIndex, expID, num);
    public static bool OnRequestAddLife(int petIndex, string lifeID, int num) => AskForPet(C2S_Pet_Sub_Msg.C2S_PET_SUBMSG_USE_LIFE_ITEM, petIndex, lifeID, num);
    public static bool OnRequestBaptise(int petIndex) => AskForPet(C2S_Pet_Sub_Msg.C2S_PET_SUBMSG_REQUEST_BAPTISE, petIndex);
    public static bool OnRequestPillInlay(int petIndex, int pillIndex, string pillID) => AskForPet(C2S_Pet_Sub_Msg.C2S_PET_SUBMSG_REQUEST_ALCHEMIC_INLAY, petIndex, pillIndex, pillID);
    public static bool OnRequestPillUpgrade(int petIndex, int pillIndex) => AskForPet(C2S_Pet_Sub_Msg.C2S_PET_SUBMSG_REQUEST_ALCHEMIC_UPGRADE, petIndex, pillIndex);
    public static bool OnRequestPillDesert(int petIndex, int pillIndex) => AskForPet(C2S_Pet_Sub_Msg.C2S_PET_SUBMSG_REQUEST_ALCHEMIC_DESERT, petIndex, pillIndex);

    /// <summary>Catches a cub that waits for the role.</summary>
    public static bool OnLogicCatchPet(ObjectID id)
    {
        // Comes before the request so that the time is already running when the cub arrives:
        // FirstPet.Meet shows its panel only within those five seconds.
        FirstPet.Expect();
        return GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_PET_ISLAND, [(int)C2S_ISLAND_ENUM.C2S_PET_ISLAND_CATCH, id]);
    }

    // Journeys: their state is in a record of the role.

    public static bool OnRequestStartTravel(int mapid, int petIndex) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_PET_TRAVEL, [(int)C2SPetTravelMsg.C2S_PET_TRAVEL_BEGIN, mapid, petIndex]);
    public static bool OnRequestEndTravel(int mapid) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_PET_TRAVEL, [(int)C2SPetTravelMsg.C2S_PET_TRAVEL_END, mapid]);

    /// <summary>What was asked for is done: the pets themselves have changed before.</summary>
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_PET)]
    static void OnMsgPet(int id, ValueList args, object? context)
    {
        // Both are the same position because its meaning hangs on the sub-message: a state for
        // one, an amount gained for others.
        const int state = 2, gain = 2;
        // State 1 gives Out and 0 gives Resting; any other state, like a sub-message not listed,
        // gives 0. The experience gained is read as 64 bits and the life gained as 32, as they are
        // kept in PetData.
        var (notice, argument) = (S2C_Pet_SubMsg)args.GetInt32(0, -1) switch
        {
            S2C_Pet_SubMsg.S2C_PET_SUBMSG_CHANGE_NAME => (NewName, null),
            S2C_Pet_SubMsg.S2C_PET_SUBMSG_LEARN_SKILL => (NewSkill, null),
            S2C_Pet_SubMsg.S2C_PET_SUBMSG_STATE => (args.GetInt32(state, -1) switch { 1 => Out, 0 => Resting, _ => 0 }, null),
            S2C_Pet_SubMsg.S2C_PET_SUBMSG_SET_FREE => (SetFree, null),
            S2C_Pet_SubMsg.S2C_PET_SUBMSG_ADD_EXP => (MoreExp, args.GetInt64(gain, 0)),
            S2C_Pet_SubMsg.S2C_PET_SUBMSG_ADD_LIFE => (MoreLife, args.GetInt32(gain, 0)),
            S2C_Pet_SubMsg.S2C_PET_SUBMSG_BAPTISE => (NewAptitude, null),
            S2C_Pet_SubMsg.S2C_PET_SUBMSG_ALC_INLAY => (PillIn, null),
            S2C_Pet_SubMsg.S2C_PET_SUBMSG_ALC_UPGRADE => (PillRaised, null),
            S2C_Pet_SubMsg.S2C_PET_SUBMSG_ALC_DESERT => (PillOut, null),
            _ => (0, (object?)null),
        };
        // Only the two gains carry an argument for the text; the other notices pass null instead
        // of a list.
        if (notice != 0)
            SystemText.ShowNoneSystemText(notice, argument is null ? null : [argument]);
    }
}
