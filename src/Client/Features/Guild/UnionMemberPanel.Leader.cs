using Vela.Client.Core;
using static Vela.Client.TextManager;

namespace Vela.Client;

/// <summary>What members can do when their leader is never there.</summary>
public sealed partial class UnionMemberPanel
{
    const string TIMEKEY = "UnionManagerPanelTimeKey";

    /// <summary>As the list of members tells it: few ask for another leader then.</summary>
    bool _isLeaderHere;

    void OnImpeachment(Args? args) => DrawImpeachment();

    /// <summary>They come in several answers, and the leader is in one of them.</summary>
    void OnMembers(Args? args)
    {
        if (args is not [ValueList reply, int start] ||
            GuildMemberUnit.ReadAll(reply, start + 3, reply.GetInt32(start + 2, 0)).FirstOrDefault(static member => member.guildPosition == (int)GuildPosition.MASTER) is not { } leader)
            return;
        _isLeaderHere = leader.online == 1;
        DrawImpeachment();
    }

    void DrawImpeachment()
    {
        if (Role?.impeachInfo is not { } info)
            return;
        var goesOn = info.state != 0;
        var left = uiBind.Get<Text>("Tex_ImpeachTimeDown")!;
        Child("Tex_ImpeachInfo").SetActive(!goesOn);
        Child("Tex_ImpeachProgress").SetActive(goesOn);
        uiBind.Get<Text>("Tex_ImpeachButton")!.text = GetString(goesOn ? "GuildVote" : "GuildImpeach", StringType.CommonLocal);
        uiBind.Get<Button>("Button")!.ShowReady(goesOn || !_isLeaderHere);
        left.text = goesOn ? "" : GetString("116", StringType.CommonLocal);
        TimerManager.Destroy(TIMEKEY);
        if (!goesOn)
            return;
        uiBind.Get<Text>("Tex_ImpeachProgress")!.text = GetString("117", StringType.CommonLocal, [info.impeachName, info.curNum, info.needNum]);
        if (info.surplusTime >= 1)
            TimerManager.AddTimerCount(TIMEKEY, info.surplusTime, (seconds, _) => left.text = UtilTools.ConvertCountDown(seconds));
    }

    static void OnClickImpeachBtn()
    {
        if (Role?.impeachInfo.state == 0)
            MessageHandler.OnLogicGuildImpeachStart();
        else
            MessageHandler.OnLogicGuildImpeachRespond();
    }
}
