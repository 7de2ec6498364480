/*
 * Fills two kinds of row on the Keeper's page: a condition for the chair and a place in the
 * ranking. The panel's lists open both through Open, with arguments matched by exact count and
 * type; others leave the row as it was. A condition row keeps its data in a field, because it
 * draws again when the role's level, training or place changes. A ranking row is written once for
 * each opening.
 */
namespace Vela.Client;

/// <summary>Something that whoever wants the Keeper's chair must have.</summary>
public sealed record EmperorConditionParam(int index, int taskType, int taskCondition, string taskDec, int funcResID)
{
    public static EmperorConditionParam Of(GodRoadCoditionTpl row) =>
        new(row.ID, row.Type, TemplateUtilTools.IntParse(row.sValue), GetString(row.sDec, StringType.Null), row.FuncResID);
}

public sealed class EmperorConditionItem : SubPanelLogic
{
    const int Level = 1, Training = 2, Place = 3;
    const string NotYet = "848", Done = "849", PlaceText = "850";

    EmperorConditionParam? data;

    public override void OnOpen(Args? args)
    {
        if (args is not [EmperorConditionParam param] || Role is not { } role)
            return;
        data = param;
        BindIcon(Child<UIImage>("img_Bg"), EmperorRankItem.GroundOf(param.index));
        Write("txt_TaskName", param.taskDec);
        BindButton(Child<Button>("btn_Item"), () => Go(role));
        switch (param.taskType)
        {
            case Level:
                Follow(Draw, role.ChangesOf("Level"));
                break;
            case Training:
                Follow(Draw, role.ChangesOf("TrainStateLevel"));
                break;
            case Place:
                // SelfEmperorRank is a plain property that reports nothing when set, so this row
                // relies on the panel's OnRanking to run the delegate after storing a new place.
                Listeners.Add(role.onSelfEmperorRank, _ => Draw());
                break;
        }
        Draw();
    }

    void Draw()
    {
        if (data is not { } condition || Role is not { } role)
            return;
        static string Met(bool isMet) => Local(isMet ? Done : NotYet);
        // Level and training are met from the wanted value on: with taskCondition 80, level 80 is
        // done and 79 is not. For a place taskCondition isn't compared: rank 3 is written out,
        // while 0 and -1 both read as not yet.
        Write("txt_TaskProgress", condition.taskType switch
        {
            Level => Met(role.mLevel >= condition.taskCondition),
            Training => Met(role.trainStateLevel >= condition.taskCondition),
            Place => role.SelfEmperorRank >= 1 ? Local(PlaceText, role.SelfEmperorRank) : Met(false),
            _ => "",
        });
    }

    void Go(CRoleObject role)
    {
        if (data is { funcResID: not 0 } condition && TemplateManager.GetTemplateData<FuncRecData>()?.GetTemplate(condition.funcResID.ToString()) is { } way
            && role.CheckFuncActivity((CRoleObject.AFMFunction)way.ActivateFunction, showTip: true))
            role.GoToEvent(way, []);
    }
}

/// <summary>A row of the ranking. It opens with an <see cref="EmperorRankParam"/>, and whether it is the role's own place.</summary>
public sealed class EmperorRankItem : SubPanelLogic
{
    /// <summary>Rows alternate.</summary>
    internal static string GroundOf(int number) => number % 2 == 1 ? "common_god_rank1" : "common_god_rank2";

    public override void OnOpen(Args? args)
    {
        if (args is not [EmperorRankParam row, bool isOwn])
            return;
        // The role is found in the list by its name and coloured green there; its own row at the
        // top stays plain, since all of that row is about the role.
        var isMe = !isOwn && row.name == Role?.Name;
        BindIcon(Child<UIImage>("img_Bg"), GroundOf(row.rank));
        foreach (var (name, text) in new[] { ("txt_Rank", row.rank == 0 ? "–" : row.rank.ToString()), ("txt_Name", row.name), ("txt_FightPower", row.fightPower.ToString()) })
            Write(name, isMe ? LabelTool.GreenString(text) : text);
    }
}
