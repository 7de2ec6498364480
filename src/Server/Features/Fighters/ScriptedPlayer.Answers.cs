/*
 * Lets a scripted player answer the questions that the server would put to a client. Each method
 * marked ScriptedAnswer takes one such message and hands its answer to Reply, which waits and then
 * calls OnRequest, so the answer is handled as a request. Invitations to battles are accepted,
 * while duels and challenges depend on WantsToDuel.
 */
namespace Vela.Server;

public sealed partial class ScriptedPlayer // is asked whether it would fight
{
    /// <summary>It takes a moment to read the question, and answers as a client would.</summary>
    void Reply(CustomHeader command, params Args arguments) => World.After(.8 + 1.6 * World.Random.NextDouble(), () =>
    {
        // Runs 0.8 to 2.4 seconds after the question. The list is taken here and released once
        // OnRequest is done, so nothing may hold on to it. The sub-message goes in first, and what
        // belongs to it follows from index 1.
        var values = ValueList.Get();
        foreach (var argument in arguments)
            values.AddBoxed(argument);
        OnRequest((int)command, values);
        values.Release();
    });

    /// <summary>Beasts can wait. Whoever acts a scene has other things in mind.</summary>
    bool WantsToDuel => !IsDead && !IsInBattle && Room is { Run: null } && _skit is null;

    [ScriptedAnswer(CallbackDefine.SERVER_CUSTOMMSG_GENIE_BATTLE, S2C_GENIE_BATTLE_SUB_MSG.S2C_GENIE_BATTLE_SUB_MSG_CONFIRM_ENTRY)]
    void ConfirmFlags(Args arguments) =>
        Reply(CustomHeader.CLIENT_CUSTOMMSG_GENIE_BATTLE, (int)C2S_GENIE_BATTLE_SUB_MSG.C2S_GENIE_BATTLE_SUB_MSG_CONFIRM_ENTRY, (int)BattleConfirmType.BATTLE_CONFIM_CONFIRM);

    [ScriptedAnswer(CallbackDefine.SERVER_CUSTOMMSG_CROSS_WASTE, S2C_WASTE_SUB_MSG.S2C_WASTE_SUB_MSG_CONFIRM_ENTRY)]
    void ConfirmCrossFlags(Args arguments) =>
        Reply(CustomHeader.CLIENT_CUSTOMMSG_CROSS_WASTE, (int)C2S_WASTE_SUB_MSG.C2S_WASTE_SUB_MSG_CONFIRM_ENTRY, (int)BattleConfirmType.BATTLE_CONFIM_CONFIRM);

    /// <summary>Its leader has agreed by asking.</summary>
    [ScriptedAnswer(CallbackDefine.SERVER_CUSTOMMSG_CHAOS_BATTLE_APPLY, S2C_Sub_Match_Msg.S2C_SUB_MSG_APPLY_REQUEST_MEMBER_READY)]
    void ConfirmChaos(Args arguments)
    {
        // Without a team the left side is null, so it answers then, too.
        if (Team?.Leader != this)
            Reply(CustomHeader.CLIENT_CUSTOMMSG_CHAOS_BATTLE, (int)C2S_Sub_Match_Msg.C2S_SUB_MSG_AGREE_APPLY, (int)MemberAgreeStatus.MEMBER_AGREE_STATUS_YES);
    }

    [ScriptedAnswer(CallbackDefine.SERVER_CUSTOMMSG_MELTI_ARENA, MultiArenaS2CMsg.S2C_MULTI_ARENA_MSG_REQUEST_ENTRY)]
    void FollowIntoArena(Args arguments) => Reply(CustomHeader.CLIENT_CUSTOMMSG_MULTI_ARENA, (int)MultiArenaC2SMsg.C2S_MULTI_ARENA_MSG_CONFIRM_ENTRY, 1);

    [ScriptedAnswer(CallbackDefine.SERVER_CUSTOMMSG_INFORMAL_PVP, S2C_InformalPVP_SubMsg.S2C_INFORMAL_PVP_SUBMSG_REQUEST)]
    void AnswerDuel(Args arguments)
    {
        // The asker's name is the second argument; without it there is no answer. WantsToDuel is
        // read now, not when the reply goes out, so a change during the wait doesn't alter the
        // answer.
        if (arguments is [_, string asker, ..])
            Reply(CustomHeader.CLIENT_CUSTOMMSG_INFORMAL_PVP, (int)C2S_InformalPVP_SubMsg.C2S_INFORMAL_PVP_SUBMSG_RESPONSE, new WideStr(asker),
                (int)(WantsToDuel ? InformalPVPResponse.INFORMAL_PVP_RESPONSE_AGREE : InformalPVPResponse.INFORMAL_PVP_RESPONSE_REFUSE));
    }

    /// <summary>
    /// Here 1 accepts and 0 refuses, decided as the challenge arrives.
    /// </summary>
    [ScriptedAnswer(CallbackDefine.SERVER_CUSTOMMSG_REVENGE_ARENA, ChallengeCame)]
    void AnswerChallenge(Args arguments) => Reply(CustomHeader.CLIENT_CUSTOMMSG_REVENGE_RING, AnswerToChallenge, WantsToDuel ? 1 : 0);

    const int ChallengeCame = 5, AnswerToChallenge = 3;
}
