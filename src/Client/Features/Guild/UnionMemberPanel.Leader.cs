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
        var left = Child<Text>("Tex_ImpeachTimeDown");
        Show("Tex_ImpeachInfo", !goesOn);
        Show("Tex_ImpeachProgress", goesOn);
        Write("Tex_ImpeachButton", Local(goesOn ? "GuildVote" : "GuildImpeach"));
        Child<Button>("Button").ShowReady(goesOn || !_isLeaderHere);
        left.text = goesOn ? "" : Local("116");
        TimerManager.CountDown(TIMEKEY, goesOn ? info.surplusTime : 0, seconds => left.text = UtilTools.ConvertCountDown(seconds));
        if (goesOn)
            Write("Tex_ImpeachProgress", Local("117", info.impeachName, info.curNum, info.needNum));
    }

    static void OnClickImpeachBtn()
    {
        if (Role?.impeachInfo.state == 0)
            MessageHandler.OnLogicGuildImpeachStart();
        else
            MessageHandler.OnLogicGuildImpeachRespond();
    }
}
