namespace Vela.Client;

/// <summary>The page "VIP": the cards for sale, or for whoever is a VIP the own level and what each level has. It changes with the role.</summary>
public sealed partial class VipPanelVip : SubPanelLogic
{
    static bool IsVip => Role?.CheckVip() == true;

    public override void OnInit()
    {
        InitCards();
        InitLevels();
    }

    public override void OnOpen(Args? args)
    {
        (_card, _level) = (0, 0);
        if (Role is { } role)
            Follow(Draw, role.eventTimerRecordData, role.shopUserDelegate, role.ChangesOf("VipLevel"), role.ChangesOf("VipExp"));
        Draw();
    }

    protected override void OnLeave()
    {
        TimerManager.Destroy(Timer);
        _cardTitle.Clear();
        _levelTitle.Clear();
        HideCardEffect();
    }

    void Draw()
    {
        TimerManager.Destroy(Timer);
        Show("page_NoVip", !IsVip);
        Show("page_HasVip", IsVip);
        if (IsVip)
            DrawLevels();
        else
            DrawCards();
    }

    /// <param name="number">Of the card or level that has them.</param>
    void ShowRights(string list, int number, List<PrivilegeParam> rights) =>
        Child<LoopList>(list).Show(rights, static (PrivilegeItem row, PrivilegeParam right) => row.Open([right]), of: number);

    /// <summary>The title that comes with a level or a card, and the power that it adds.</summary>
    static string ShowTitle(TitlePicture picture, int title) => picture.Show(title) && TitleItemData.GetTpl(title) is { } row
        ? Local("601", UtilsProp.GetBattleAbility(TemplateManager.GetTemplateData<TitlePackData>()?.GetTemplate(row.PropID), 1)) : "";
}
