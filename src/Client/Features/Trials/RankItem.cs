/*
 * Fills one row of the damage ranking from the info it is opened with, and sets the player's own
 * row apart by colour and mark.
 */
namespace Vela.Client;

/// <summary>One in the ranking of damage. It is opened with an <see cref="InstanceDamageInfo"/>.</summary>
public sealed class RankItem : SubPanelLogic
{
    const string OwnColor = TextColors.OwnRow, OthersColor = TextColors.OtherRow;

    SceneObject _own = null!;
    Text txt_Rank = null!, txt_Name = null!, txt_Hurt = null!;

    public override void OnInit()
    {
        base.OnInit();
        _own = Child("Own");
        (txt_Rank, txt_Name, txt_Hurt) = (Child<Text>("txt_Rank"), Child<Text>("txt_Name"), Child<Text>("txt_Hurt"));
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        OnRefresh(args);
    }

    public override void OnRefresh(Args? args)
    {
        // Other arguments leave the row with what it showed before.
        if (args is not [InstanceDamageInfo info, ..])
            return;
        txt_Rank.text = info.rank.ToString();
        txt_Name.text = info.roleName;
        // Names are compared, not ids. The result is applied both ways, so a row refreshed with
        // someone else's info loses the mark again.
        var isOwn = info.roleName == Role?.Name;
        txt_Hurt.text = $"<color={(isOwn ? OwnColor : OthersColor)}>{UtilTools.ConvertNumber((long)info.damageValue)}</color>";
        _own.SetActive(isOwn);
    }
}
