namespace Vela.Client;

/// <summary>Secret places of teams, by the numbers of their targets: stages as in a trial.</summary>
public sealed class TeamSecretData : TemplateDict<int, TeamInstaceBossTpl>
{
    public static TeamInstaceBossTpl? GetTpl(int id) => TemplateManager.GetTemplateData<TeamSecretData>()?.GetTemplate(id, allowNull: true);
}

public static partial class MessageHandler // what a team finds in a secret place
{
    /// <summary>Rolls for one of the things, or leaves it to the others.</summary>
    public static bool OnLogicRoll(int thing, bool wants) =>
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_TEAM, [(int)MessageDefine.SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_ROLL, thing, wants ? 1 : 0]);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_TEAM, MessageDefine.SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_ROLL)]
    static void OnSecretPlace(int id, ValueList args, object? context)
    {
        const int opens = 0, rolled = 1, ends = 2;
        var reader = new ValueReader(args, 2);
        switch (args.GetInt32(1, -1))
        {
            case opens:
                var things = new RollPanelParam { countDownTime = reader.Int() };
                foreach (var thing in reader.Rows(static row => new RollItemParam { index = row.Int(), itemID = row.Text(), color = row.Int(), rollNum = row.Int() }))
                    things.items[thing.index] = thing;
                UIManager.CreatePanel<RollPanel>(true, [things]);
                break;
            case rolled:
                UIManager.GetPanelScript<RollPanel>()?.Decide(reader.Int(), reader.Int());
                break;
            case ends:
                UIManager.HidePanel(nameof(RollPanel));
                var result = ValueList.Get(); // the page reads from the second value on
                result.Copy(args, 1, args.GetCount() - 1);
                UIManager.CreatePanel<TeamZoneOverPanel>(true, [result]);
                break;
        }
    }
}
