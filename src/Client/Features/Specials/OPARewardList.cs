namespace Vela.Client;

/// <summary>What something brings, as a strip of items: the element <c>itemRow</c>. It opens with a text such as "CapitalCopper:500;200021:3", or with a row of the table of rewards.</summary>
public sealed class OPARewardList : OPAComponentBase
{
    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        var items = Get<ItemRow>()!;
        if (args is [int award, ..])
            items.Show(award);
        else
            items.Show(args is [string reward, ..] ? CRoleObject.GetOPARewardList(reward) ?? [] : []);
    }

    /// <param name="reward">Such a text, or a number of that table.</param>
    public static void Show(UICommonBind names, string place, object reward) => UIManager.ViewOn<OPARewardList>(names.Get<ItemRow>(place)!.sceneObject).Open([reward]);
}
