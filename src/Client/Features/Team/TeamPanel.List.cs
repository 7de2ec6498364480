/*
 * Reads the server's answer about teams that look for members and draws it as rows. The answer is
 * one flat ValueList, and ShowTeamList and ReadTeam move a common index through it, so the order
 * of the reads is the format itself. Teams that are kept go into infoList, and the LoopList has
 * UpdateTeamInfo fill a row for each team it draws.
 */
namespace Vela.Client;

public partial class TeamPanel // the teams that look for members
{
    public sealed class MemberInfo
    {
        public string name = "";
        /// <summary>1 for the leader.</summary>
        public int duty;
        public int level, job, sex, power;
    }

    public sealed class TeamInfo
    {
        public int lowLevel, highLevel, target;
        /// <summary>0: the role may ask to be let in.</summary>
        public byte canJoin;
        public List<MemberInfo> memberList { get; } = [];
    }

    List<TeamInfo> infoList = [];

    /// <summary>The server lists the teams with the chosen target.</summary>
    public void ShowTeamList(ValueList args, int index)
    {
        var count = args.GetInt32(index++, 0);
        ChildAt("NoTeamObj").SetActive(count <= 0);
        infoList = [];
        // Ends at the announced count or at the end of the list, whichever comes first. A team
        // with CoupleTarget is still read whole before it is dropped, since reading is what moves
        // index on to the next team.
        while (count-- > 0 && index < args.GetCount())
            if (ReadTeam(args, ref index) is { target: not MessageHandler.CoupleTarget } team)
                infoList.Add(team);
        infoList = [.. infoList.OrderBy(static team => team.canJoin)]; // those that can be joined first
        ChildAt<LoopList>("TeamItemParent").Show(infoList, UpdateTeamInfo, of: currentSelectID);
    }

    /// <summary>
    /// Takes the target, the member count, six values per member and three closing ones, and leaves
    /// index just behind them. A team of two takes 2 + 12 + 3 = 17 values, so index goes from 1 to
    /// 18. Adding or reordering a read shifts whatever follows.
    /// </summary>
    static TeamInfo ReadTeam(ValueList args, ref int index)
    {
        var team = new TeamInfo { target = args.GetInt32(index++, 0) };
        for (var left = args.GetInt32(index++, 0); left > 0 && index < args.GetCount(); left--)
            team.memberList.Add(new()
            {
                name = args.GetWideStr(index++, ""), level = args.GetInt32(index++, 0), job = args.GetInt32(index++, 0), sex = args.GetInt32(index++, 0),
                duty = args.GetInt32(index++, 0), power = args.GetInt32(index++, 0),
            });
        (team.lowLevel, team.highLevel, team.canJoin) = (args.GetInt32(index++, 0), args.GetInt32(index++, 0), (byte)args.GetInt32(index++, 0));
        return team;
    }

    /// <summary>What the server tells of the search for a team has no place here yet.</summary>
    public void ShowTeamLeaderAndMemeberNum(ValueList args, int index) { }

    void UpdateTeamInfo(UICommonBind row, TeamInfo team)
    {
        SceneObject Part(string name) => row.sceneObject.FindChild(name)!;
        // Parts are numbered from 1: a team of two fills Image1, Player1, Image2 and Player2, and
        // the places after them are hidden. Both states are set explicitly, so a row drawn earlier
        // for a larger team keeps none of its members.
        for (var i = 0; i < CRoleObject.MostTeamMembers; i++)
        {
            var member = team.memberList.ElementAtOrDefault(i);
            Part($"Image{i + 1}").SetActive(member is not null);
            var player = Part($"Player{i + 1}");
            player.SetActive(member is not null);
            if (member is null)
                continue;
            BindIcon(player.FindChild<UIImage>("Image"), UtilTools.GetJobIconSpriteName(member.job));
            player.FindChild<Text>("Text")!.text = member.level.ToString();
        }
        // If nobody has duty 1, an empty MemberInfo stands in, and the row shows level 0 instead
        // of failing on null.
        var leader = team.memberList.FindLast(static member => member.duty == 1) ?? new();
        // The team's own target is named only while the chosen target is 0.
        Part("ActivityName").SetActive(currentSelectID == 0);
        Part("ActivityName").Get<Text>()!.text = GetString(team.target, StringType.TeamSubName);
        BindIcon(Part("JobIcon").Get<UIImage>(), UtilTools.GetJobIconSpriteName(leader.job));
        Part("Name").Get<Text>()!.text = leader.name;
        Part("Lv/Text").Get<Text>()!.text = leader.level.ToString();
        Part("LvLimit").Get<Text>()!.text = Local("28", team.lowLevel, team.highLevel);
        Part("BtnApply").SetActive(team.canJoin == 0);
        // Bound to this team's leader, by whose name the application is sent.
        BindButton(Part("BtnApply").Get<Button>(), () => MessageHandler.OnLogicTeamApply(leader.name));
    }

    /// <summary>Asks somebody into a team with the player.</summary>
    public static void InviteFriendCreateTeam(string name) => MessageHandler.OnLogicTeamInvite(name);
}
